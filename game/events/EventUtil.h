/*
 * Declares the event service behind IEventUtil: which events are valid or running, their pictures,
 * their dates as text, and the popups that announce a start or an end. The public queries hand out
 * owned EventData, while the private lookups pass raw pointers to master rows around inside the
 * class. It has no members besides three injected services, so one instance can serve every screen
 * that asks.
 */
#pragma once

#include "client/frame/services/EventUtil.h"

namespace k7n {

class IErrorManager;
class ITable;
class IUserData;
struct MstEvent;
struct MstEventA;

/// Tells from the master data and the server's clock which events there are, and where they stand. Nothing is
/// kept: two questions a moment apart may be answered differently.
class EventUtil final : public IEventUtil
{
public:
    Task<> LoadAllResource(std::vector<std::string> fileNameList) override;
    Task<> LoadHomeEventBannerResource() override;
    // Mind the order of the arguments: here the switch for the time check stands between start and
    // end, in GetValidEventData it comes last.
    std::vector<Own<Event::EventData>> GetValidEventDataList(EventStartTimeType start, bool isTimeCheckIgnore,
                                                             EventEndTimeType end) override;
    Own<Event::EventData> GetValidEventData(EventId id, EventStartTimeType start, EventEndTimeType end,
                                            bool isTimeCheckIgnore) override;
    Own<Event::EventData> GetActiveEventData() override;
    bool CheckValidEvent(EventId id) override;
    Event::EventStatus GetEventStatus(EventId id) override;

    // The pictures come through a Task and have to be awaited. Of these four, only the logo takes
    // a token with which a caller can call the load off.
    Task<Sprite> GetEventCharacterImage(EventId id) override;
    Task<Sprite> GetStaminaIconSprite(EventId id) override;
    Task<Sprite> GetEventItemSprite(EventId id) override;
    Task<Sprite> GetEventLogoSprite(EventId id, CancellationToken token) override;

    Task<> CheckInCommingEvent(DateTime lastAPITime, DateTime nowTime) override;
    int GetNextStoryUnlockPoints(const Event::EventData& event) override;
    std::pair<Own<Event::EventData>, bool> ShouldAnnounceEventEnd() override;
    void OpenEventAnnouncePopup(EventId id, PopUpContainer* container) override;
    void OpenEndAnnouncePopup(EventId id, PopUpContainer* container, Delegate<void()> onClose) override;

    std::string ConvertEventDateTimeToString(DateTime start, DateTime end) override;
    std::string ConvertEventDateTimeToString_Terminal(DateTime start, DateTime end) override;
    std::string ConvertEventDateToString(DateTime start, DateTime end) override;

private:
    // The result is a pointer and not a reference, so test it before use.
    const MstEventA* FindEventA(EventId id) const;
    Own<Event::EventData> DataOf(const MstEvent& event) const;
    const MstEvent* GetLatestPreEventData(DateTime since) const;
    Task<Sprite> LoadItemSprite(ItemId id);

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IErrorManager> errorManager;
};

} // namespace k7n
