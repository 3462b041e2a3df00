#pragma once

#include "client/frame/services/EventUtil.h"
#include "client/ui/LatePicture.h"
#include "client/ui/icons/HonorContent.h"
#include "client/ui/lists/FadeInList.h"
#include "schema/messages/Events.h"

#include <array>
#include <vector>

namespace engine {
class Graphic;
}

namespace k7n {
class CardContent;
class IUserData;
class MainButton;
} // namespace k7n

namespace k7n::Event {

/// A line of a ranking.
struct EventRankingInfo
{
    k7n::EventId eventId{};
    engine::Shared<Ranking> ranking; ///< None for a place of which only the score is told.
    bool isHighScore = false;
    bool isMyRanking = false;
    std::uint32_t pickUpRank = 0;
    std::uint32_t pickUpScore = 0;
    bool operator==(const EventRankingInfo&) const = default;
};

/// The places from the first on; then some further down, with nothing but their score.
std::vector<EventRankingInfo> AllRanks(const RankingInfo& info, const IUserData& userData);
/// The player between those next to him. Empty when there is nobody.
std::vector<EventRankingInfo> RanksNearby(const RankingInfo& info, const IUserData& userData,
                                          std::uint32_t playerRank);

/// Somebody in a ranking, in the colour of the character on his card.
class EventRankingContent : public LoopContentBase<EventRankingInfo>
{
    COMPONENT(EventRankingContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData(const EventRankingInfo& value);

private:
    void ShowUser();
    void ShowPlace(std::uint32_t rank);
    void ShowScore(std::uint32_t score);

    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Ref<MainButton> btn;
    Ref<engine::Label> rankText;
    Ref<engine::Image> crown;
    std::vector<Own<engine::Sprite>> crownSprites; ///< Of the first places.
    Ref<engine::Node> userObj;
    Ref<CardContent> cardIcon;
    Ref<engine::Label> userName;
    Ref<engine::Label> userRank;
    Ref<HonorContent> honorContent;
    Ref<engine::Label> eventPtText;
    Ref<engine::Label> highScoreText;
    Ref<engine::Image> ptIcon;
    Own<engine::Sprite> defaultItemSprite;
    Ref<engine::Graphic> ground;
    Ref<engine::Node> ownGround;
    LatePicture itemPicture;
};

class EventRankingContentLoop : public FadeInContentLoopVertical<EventRankingInfo>
{
    COMPONENT(EventRankingContentLoop)

protected:
    void ContentSetInfo(Content& item, const EventRankingInfo& info) override
    {
        static_cast<EventRankingContent&>(item).ShowData(info);
    }
};

} // namespace k7n::Event
