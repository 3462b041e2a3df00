#pragma once

#include "client/frame/EventData.h"
#include "client/frame/Mvp.h"
#include "engine/draw/Texture.h"
#include "schema/enums/Events.h"
#include "schema/enums/Home.h"

#include <string>
#include <utility>
#include <vector>

namespace k7n {

using engine::DateTime;
class PopUpContainer;

enum class EventStartTimeType : std::int32_t
{
    EventNotice = 0,
    EventStart = 1,
    EventRankingAggregation = 2,
    EventRankingAnnounced = 3
};
enum class EventEndTimeType : std::int32_t
{
    EventEnd = 0,
    EventRankingAggregation = 1
};

/// Which events there are, and where they stand. The types choose the span in which an event counts.
class IEventUtil : public engine::Object
{
public:
    using Sprite = Own<engine::Sprite>;
    // Fetches pictures ahead: these, or the logos of all events.
    virtual Task<> LoadAllResource(std::vector<std::string> fileNameList) = 0;
    virtual Task<> LoadHomeEventBannerResource() = 0;
    virtual std::vector<Own<Event::EventData>>
    GetValidEventDataList(EventStartTimeType, bool isTimeCheckIgnore, EventEndTimeType) = 0;
    /// Those that have begun and still count points: their cards have a bonus.
    std::vector<Own<Event::EventData>> GetRunningEvents()
    {
        return GetValidEventDataList(EventStartTimeType::EventStart, true,
                                     EventEndTimeType::EventRankingAggregation);
    }
    /// A blank record when there is none.
    virtual Own<Event::EventData> GetValidEventData(EventId, EventStartTimeType, EventEndTimeType,
                                                    bool isTimeCheckIgnore) = 0;
    /// The event that can be played now, or none.
    virtual Own<Event::EventData> GetActiveEventData() = 0;
    /// Announced, and not over.
    virtual bool CheckValidEvent(EventId) = 0;
    virtual Event::EventStatus GetEventStatus(EventId) = 0;

    // Pictures; none when there is no such event.
    virtual Task<Sprite> GetEventCharacterImage(EventId) = 0;
    virtual Task<Sprite> GetStaminaIconSprite(EventId) = 0;
    virtual Task<Sprite> GetEventItemSprite(EventId) = 0;
    virtual Task<Sprite> GetEventLogoSprite(EventId, CancellationToken) = 0;

    /// Ends cancelled, with its pop-up on screen, when an event has opened between the two times.
    virtual Task<> CheckInCommingEvent(DateTime lastAPITime, DateTime nowTime) = 0;
    /// How many points the player still lacks for the next story: 0 when there is none, -1 for a player who
    /// hasn't taken part.
    virtual int GetNextStoryUnlockPoints(const Event::EventData&) = 0;
    /// The event that can be played now, or none; and whether it ends soon enough to say so.
    virtual std::pair<Own<Event::EventData>, bool> ShouldAnnounceEventEnd() = 0;

    // Windows of the home screen.
    virtual void OpenEventAnnouncePopup(EventId, PopUpContainer*) = 0;
    /// `onClose` is called when the player stays.
    virtual void OpenEndAnnouncePopup(EventId, PopUpContainer*, Delegate<void()> onClose) = 0;

    // A period as screens write it: with times, for the puzzle's terminal, or with days only.
    virtual std::string ConvertEventDateTimeToString(DateTime start, DateTime end) = 0;
    virtual std::string ConvertEventDateTimeToString_Terminal(DateTime start, DateTime end) = 0;
    virtual std::string ConvertEventDateToString(DateTime start, DateTime end) = 0;
};

class ICampaignUtil : public engine::Object
{
public:
    /// Opens the campaign's screen. A birthday has one of its own, as long as it lasts.
    virtual void CampaignSceneTransition(CampaignId) = 0;
    /// Whether there is something to tell about running campaigns on such a screen.
    virtual bool CanOpenCampaignDetail(CampaignDetailDisplayScene) = 0;
    virtual void OpenCampaignDetail(PopUpContainer*, CampaignDetailDisplayScene) = 0;
};

} // namespace k7n
