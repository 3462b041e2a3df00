#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Cards.h"
#include "schema/enums/Items.h"

namespace k7n {
class HonorContent;
class IOverScenePopUp;
class IRewardUtil;
class ITable;
class IUserData;
class MainButton;
class RewardContentIcon;
} // namespace k7n

namespace k7n::Home {

/// Tells what a held reward is: a balloon for one, a window for several, a screen for a card.
class RewardDetail
{
public:
    Delegate<void(DirectRewardGroupId)> ShowAll;
    Delegate<void(CharacterCardId)> ShowCard;

    void Open(DirectRewardGroupId group, engine::Vec2 position, engine::Node* pressed) const;
    void Close() const;

private:
    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IRewardUtil> rewardUtil;
    Inject<IOverScenePopUp> overScenePopUp;
};

/// How an honor stands among rewards: as the sign of all honors, as a riddle, or as its own plate.
enum class HonorLook
{
    Sign,
    Riddle,
    Plate
};

/// The first reward of a group, or the picture that stands for it.
class MissionRewardContent : public engine::Component
{
    COMPONENT(MissionRewardContent)

public:
    /// Held, and let go of.
    void Init(Delegate<void()> onLongClick, Delegate<void()> onRelease, Delegate<void()> onClick = {});
    void ShowReward(DirectRewardGroupId group, std::string_view pictureName, HonorLook look);
    MainButton& Button() const { return *rewardImageButton; }

private:
    Task<> LoadPicture(std::string fileName, CancellationToken token);

    Inject<ITable> table;
    Ref<RewardContentIcon> rewardIcon;
    Ref<HonorContent> honorContent;
    Ref<engine::Image> rewardFileImage;
    Own<engine::Sprite> defaultRewardImage;
    Ref<MainButton> rewardImageButton; ///< Lies over it.
    engine::CancellationSource loading;
};

} // namespace k7n::Home
