#pragma once

#include "client/frame/EventData.h"
#include "schema/enums/Characters.h"

#include <string>

/// What events and campaigns are opened with.
namespace k7n::Event {

struct EventHomeSceneDataPack
{
    EventId eventId{};
    engine::Own<EventData> eventData;
    bool IsInitialPlayBgm = true;
};
/// The event home's presenter, for the screens that lie on it.
class IEventHomeScenePresenter
{
public:
    virtual ~IEventHomeScenePresenter() = default;
    /// False when another screen comes at once, with music of its own.
    virtual void SetInitialPlayEventHomeBgm(bool isPlay) = 0;
    /// The event's missions were closed: what they brought is fetched and shown.
    virtual void CloseMissionListScene() = 0;
};
struct RankingDataPack
{
    engine::Own<EventData> eventData;
    // What the player looks at, for the way back.
    bool isAllRanking = false;
    bool isHighScoreRanking = false;
};

} // namespace k7n::Event

namespace k7n::Campaign {

struct CampaignDataPack
{
    CampaignId id{};
    std::string xml; ///< The page's layout.
};
struct Campaign_BirthDaySceneDataPack
{
    CharacterId id{};
    CampaignId campaignId{};
    bool isOverrideSelecteId = false;
};

} // namespace k7n::Campaign
