#pragma once

#include "client/frame/services/Social.h"
#include "client/ui/icons/CardContent.h"
#include "client/ui/icons/HonorContent.h"
#include "client/ui/lists/FadeInList.h"

namespace k7n::Friend {

using Info = engine::Shared<FriendInfo>;

/// The player follows somebody, whether he is followed back or not.
inline bool IsFollowed(const FriendInfo& info)
{
    return info.FriendStatus == FriendStatus::Follow || info.FriendStatus == FriendStatus::MutualFollow;
}

/// Another player, in a row. It wears the colour of the character on his card.
class FriendContent : public LoopContentBase<Info>
{
    COMPONENT(FriendContent)

public:
    /// What its buttons do: the profile, follow, follow no longer.
    void Init(const Callbacks& funcList) override;
    void ShowData(const Info& value);
    /// Shows the relation anew, if this is the row of that player.
    void ContentStateChange(const FriendInfo& changed);

private:
    std::string TimeSinceLogin() const;

    Inject<ITextUtil> textUtil;
    Inject<ITable> table;
    Ref<CardContent> cardIcon;
    engine::Optional<engine::Graphic> ground;
    Ref<engine::Label> userName;
    Ref<engine::Label> rankLabel;
    Ref<engine::Label> lastLoginTime;
    Ref<engine::Node> mutualFollowMark;
    Ref<HonorContent> honorContent;
    Ref<MainButton> profileBtn;
    engine::Optional<MainButton> followBtn;
    engine::Optional<engine::Node> followObj; ///< Not followed yet.
    engine::Optional<engine::Node> followedObj;
};

class FriendContentLoop : public FadeInContentLoopVertical<Info>
{
    COMPONENT(FriendContentLoop)

public:
    void ChangeContentState(const FriendInfo& changed);

protected:
    void ContentSetInfo(Content& item, const Info& info) override
    {
        static_cast<FriendContent&>(item).ShowData(info);
    }
};

} // namespace k7n::Friend
