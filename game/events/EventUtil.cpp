/*
 * Answers questions about events from the master tables: which ones exist or are running, which
 * phase one is in, how its period reads and which pictures belong to it. Most queries find a
 * MstEvent row, compare its times with the clock and let DataOf merge it with the matching
 * MstEventA row into an EventData. The phases follow each other through the times for notice,
 * opening, aggregation, announcement and end. Lookups that find nothing mostly return null, but
 * some return an empty EventData or throw, so callers need to know which they are using. It also
 * opens two of the event windows and loads pictures.
 */
#include "game/events/EventUtil.h"

#include "client/assets/LoadFiles.h"
#include "client/assets/ResourceManager.h"
#include "client/frame/ErrorManager.h"
#include "client/frame/TimeManager.h"
#include "client/ui/lists/HomeEventBanners.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Log.h"
#include "game/events/EventPopUps.h"
#include "schema/ITable.h"
#include "schema/master/Events.h"
#include "schema/master/Items.h"
#include "schema/messages/Events.h"

#include <algorithm>
#include <stdexcept>

namespace k7n {

using Event::EventData;
using Event::EventStatus;

namespace {

// Maps each kind of start to its column. Any other value throws, so a new kind needs a case here.
DateTime StartOf(const MstEvent& event, EventStartTimeType type)
{
    switch (type) {
    case EventStartTimeType::EventNotice:
        return event.StartTime;
    case EventStartTimeType::EventStart:
        return event.OpenStartTime;
    case EventStartTimeType::EventRankingAggregation:
        return event.AggregateStartTime;
    case EventStartTimeType::EventRankingAnnounced:
        return event.AnnouncementStartTime;
    }
    throw std::out_of_range("no such start of an event: " + std::to_string(static_cast<int>(type)));
}

bool IsWithin(const MstEvent& event, EventStartTimeType start, EventEndTimeType end)
{
    // The ranking aggregation is the one end with its own time. Any other value of `end` means the
    // end of the whole event.
    return TimeManager::ValidTimeCheck(StartOf(event, start), end == EventEndTimeType::EventRankingAggregation
                                                                  ? event.AggregateStartTime
                                                                  : event.EndTime);
}

engine::Color ColorOf(const std::string& code)
{
    engine::Color color;
    // Accepts codes with or without the leading sign: "FF8800" becomes "#FF8800". A code that
    // can't be parsed gives the default colour instead of an error.
    return engine::Color::TryParse(code.find('#') == code.npos ? "#" + code : code, color) ? color
                                                                                           : engine::Color();
}

std::string Period(DateTime start, DateTime end, const char* startFormat, const char* endFormat)
{
    // The end carries a year only when it differs from the start's. With the formats for dates
    // alone, this gives "2024.3.1 - 3.9", but "2023.12.28 - 2024.1.5" across New Year.
    const std::string year = start.Year() == end.Year() ? "" : end.Format("yyyy.");
    return start.Format(startFormat) + " - " + year + end.Format(endFormat);
}

} // namespace

const MstEventA* EventUtil::FindEventA(EventId id) const
{
    return table->MstEventATable->TryFindByEventId(id);
}

/// None for an event that lacks its further data.
Own<EventData> EventUtil::DataOf(const MstEvent& event) const
{
    // Asked for first and for every format, so an event without this row yields nothing, not even
    // the common fields.
    const MstEventA* const more = FindEventA(event.EventId);
    if (!more)
        return nullptr;
    const auto data = engine::New<EventData>();
    data->EventId = event.EventId;
    data->Title = event.EventTitle;
    data->BannerFileName = event.LogoFileName;
    data->StartTime = event.StartTime;
    data->AnnounceStartTime = event.AnnouncementStartTime;
    data->openStartTime = event.OpenStartTime;
    data->aggregateStartTime = event.AggregateStartTime;
    data->EndTime = event.EndTime;
    data->formatType = event.EventFormat;
    // Other formats stop here with the common fields filled and the rest at their defaults.
    if (event.EventFormat != EventFormat::A)
        return data;
    data->exchangeId = more->ExchangeId;
    data->cardId = more->PickUpCharacterCardId;
    data->bgFileName = more->BackGroundFileName;
    data->bgCharacterFileName = more->BackGroundCharacterFileName;
    data->accentColor = ColorOf(more->AccentColor);
    data->mainColor = ColorOf(more->MainColor);
    data->spectrumColor = ColorOf(more->SpectrumColor);
    data->eventType_A = more->EventAType;
    data->eventPtItem = more->EventItemId;
    data->eventStamina = more->EventStaminaItemId;
    data->event_A_MusicCueId = more->EventTerminalMusicCueId;
    return data;
}

// Which events there are

std::vector<Own<EventData>> EventUtil::GetValidEventDataList(EventStartTimeType start, bool isTimeCheckIgnore,
                                                             EventEndTimeType end)
{
    std::vector<Own<EventData>> events;
    for (const MstEvent& event : table->MstEventTable->All()) {
        // The times are compared when isTimeCheckIgnore is true. With false, every event of format
        // A passes this line, whether it is over or yet to come.
        if (event.EventFormat != EventFormat::A || (isTimeCheckIgnore && !IsWithin(event, start, end)))
            continue;
        if (Own<EventData> data = DataOf(event))
            events.push_back(std::move(data));
    }
    return events;
}

Own<EventData> EventUtil::GetValidEventData(EventId id, EventStartTimeType start, EventEndTimeType end,
                                            bool isTimeCheckIgnore)
{
    const MstEvent* const event = table->MstEventTable->TryFindByEventId(id);
    // Comes before the check of the format: an event outside its time gives an empty EventData,
    // whatever its format. An unknown ID reaches the exception below in either mode.
    if (event && isTimeCheckIgnore && !IsWithin(*event, start, end))
        return engine::New<EventData>();
    if (!event || event->EventFormat != EventFormat::A) {
        throw std::invalid_argument(
            "対象の[ ID : " + std::to_string(static_cast<std::uint32_t>(id)) +
            "]で検索をかけましたが見つかりませんでした...\r\n"
            "考えられる原因を列挙します。\r\n"
            "◻︎ [EventId]がそもそも違う\r\n"
            "◻︎ [MstEvent]に対象IDが登録されていない\r\n"
            "◻︎ イベント形式の[MstEventX]に対象のIDが登録されていない\r\n"
            "◻︎ カラムに値が一部欠損している");
    }
    Own<EventData> data = DataOf(*event);
    // Missing further data also becomes an empty object, so callers can't tell by a null pointer
    // that nothing was found. They have to look at its fields.
    return data ? data : engine::New<EventData>();
}

Own<EventData> EventUtil::GetActiveEventData()
{
    const auto all = table->MstEventTable->All();
    // Takes the first match in table order, between opening and aggregation. If that one lacks its
    // further data, the result is null, even if another event is running too.
    const auto active = std::ranges::find_if(all, [](const MstEvent& event) {
        return IsWithin(event, EventStartTimeType::EventStart, EventEndTimeType::EventRankingAggregation);
    });
    return active == all.end() ? nullptr : DataOf(*active);
}

bool EventUtil::CheckValidEvent(EventId id)
{
    const MstEvent* const event = table->MstEventTable->TryFindByEventId(id);
    // Covers the whole span from notice to end, including the time before opening and after
    // aggregation begins. An unknown ID isn't valid.
    return event && TimeManager::ValidTimeCheck(event->StartTime, event->EndTime);
}

EventStatus EventUtil::GetEventStatus(EventId id)
{
    const MstEvent* const event = table->MstEventTable->TryFindByEventId(id);
    const DateTime now = TimeManager::GetActualServerTime();
    // An unknown ID reads as an event that hasn't started.
    if (!event || now < event->StartTime)
        return EventStatus::BeforeStart;
    // Each time belongs to what it begins.
    if (now < event->OpenStartTime)
        return EventStatus::Start;
    // The tests build on each other and need the times in ascending order. With an opening at
    // 10:00 and aggregation at 20:00, 19:59 is still Open and 20:00 sharp is Aggregate.
    if (now < event->AggregateStartTime)
        return EventStatus::Open;
    if (now < event->AnnouncementStartTime)
        return EventStatus::Aggregate;
    if (now < event->EndTime)
        return EventStatus::Announcement;
    return EventStatus::End;
}

/// The next to open after a time. Of several, the one with the lowest number counts, not the earliest.
const MstEvent* EventUtil::GetLatestPreEventData(DateTime since) const
{
    // A default DateTime stands for no time given, and the search then starts from the server's
    // present time.
    const DateTime time = since == DateTime() ? TimeManager::GetActualServerTime() : since;
    const auto all = table->MstEventTable->All();
    const auto next =
        std::ranges::find_if(all, [time](const MstEvent& event) { return event.OpenStartTime > time; });
    // Just the first match is examined. If it lacks its further data, the result is null and no
    // later event is tried.
    return next != all.end() && FindEventA(next->EventId) ? &*next : nullptr;
}

Task<> EventUtil::CheckInCommingEvent(DateTime lastAPITime, DateTime nowTime)
{
    const MstEvent* const next = GetLatestPreEventData(lastAPITime);
    // Goes on only if an event opened strictly between the two times. With a last call at 9:58 and
    // an opening at 10:00, a present time of 10:01 raises the error, while 10:00 sharp doesn't.
    if (!next || lastAPITime >= next->OpenStartTime || next->OpenStartTime >= nowTime)
        co_return;
    errorManager->CheckOtherStatusCode(OtherStatusCode::InCommingEvent);
    // Ends the task as cancelled, so that a caller awaiting it doesn't carry on as if nothing had
    // changed.
    throw engine::OperationCanceled();
}

std::pair<Own<EventData>, bool> EventUtil::ShouldAnnounceEventEnd()
{
    const auto all = table->MstEventTable->All();
    const auto running = std::ranges::find_if(all, [](const MstEvent& event) {
        return TimeManager::ValidTimeCheck(event.StartTime, event.EndTime);
    });
    // Without a running event, or without its further data, the pair returned is null and false.
    Own<EventData> data = running == all.end() ? nullptr : DataOf(*running);
    if (!data)
        return {};
    // The game's day begins at four, and two of them are left.
    const DateTime first = data->aggregateStartTime.Date() + TimeSpan::FromHours(4) - TimeSpan::FromDays(2);
    // With aggregation on 10 May at 14:00, the date alone is 10 May 0:00. Four hours more and two
    // days less give 8 May 4:00, and the notice is due from then until aggregation.
    const bool isNear = TimeManager::ValidTimeCheck(first, data->aggregateStartTime);
    // The event is returned even when its end isn't near, so the caller must look at the flag. The
    // flag is computed first because the data is moved away here.
    return {std::move(data), isNear};
}

int EventUtil::GetNextStoryUnlockPoints(const EventData& event)
{
    const auto info = userData->UserEventTable->TryFindEventByEventId(event.EventId);
    // -1 means that the player has no record for this event, as distinct from 0 for nothing left
    // to unlock.
    if (!info)
        return -1;
    for (const auto& section : table->MstEventStorySectionTable->FindByEventId(event.EventId)) {
        // Signed, so that a part already reached comes out negative. With 620 points collected, a
        // part at 500 gives -120 and is passed over, and one at 800 gives 180, which is returned.
        // The first positive value wins, so the sections must come in ascending order for it to be
        // the nearest.
        const auto missing =
            static_cast<std::int32_t>(section.KeyEventItemCount - info->EventItemTotalGetCount);
        if (missing > 0)
            return missing;
    }
    // Also the answer for an event that has no story sections.
    return 0;
}

void EventUtil::OpenEventAnnouncePopup(EventId id, PopUpContainer* container)
{
    container->CreatePopup<Event::EventAnnouncePopup>()->InitPopup(id);
}

void EventUtil::OpenEndAnnouncePopup(EventId id, PopUpContainer* container, Delegate<void()> onClose)
{
    // The window's setup is a task that nobody awaits, so this returns before it has necessarily
    // finished. What should follow the closing belongs in onClose.
    container->CreatePopup<Event::EndAnnouncePopup>()->InitPopup(id, std::move(onClose)).Forget();
}

// Texts

std::string EventUtil::ConvertEventDateTimeToString(DateTime start, DateTime end)
{
    return Period(start, end, "yyyy.M.d H:mm", "M.d H:mm");
}
std::string EventUtil::ConvertEventDateTimeToString_Terminal(DateTime start, DateTime end)
{
    // The start has no time of day here, but the end keeps it, as in "2024.3.1 - 3.9 12:00".
    return Period(start, end, "yyyy.M.d", "M.d H:mm");
}
std::string EventUtil::ConvertEventDateToString(DateTime start, DateTime end)
{
    return Period(start, end, "yyyy.M.d", "M.d");
}

// Pictures

Task<> EventUtil::LoadAllResource(std::vector<std::string> fileNameList)
{
    engine::LogInfo("=============== ファイルロードの開始 ===============");
    // All loads are created first and then awaited together, so that one needn't finish before the
    // next is requested. The sprites themselves aren't handed back.
    std::vector<Task<>> loads;
    for (std::string& fileName : fileNameList) {
        engine::LogInfo("FileName : " + fileName);
        loads.push_back(
            engine::WithoutResult(ResourceManager::LoadAsync<engine::Sprite>(std::move(fileName))));
    }
    co_await engine::WhenAll(std::move(loads));
    engine::LogInfo("=============== ファイルロードの終了 ===============");
}

Task<> EventUtil::LoadHomeEventBannerResource()
{
    std::vector<std::string> names;
    for (const auto& banner : Home::GetEventBanners(*table)) {
        // Banners may share a picture. Each name is kept once, in the order of its first
        // appearance.
        if (std::ranges::count(names, banner->PictureFileName) == 0)
            names.push_back(banner->PictureFileName);
    }
    engine::LogInfo("=============== HomeEventBannerファイルロードの開始 ===============");
    co_await LoadFiles<engine::Sprite>(std::move(names));
    engine::LogInfo("=============== ファイルロードの終了 ===============");
}

Task<EventUtil::Sprite> EventUtil::GetEventLogoSprite(EventId id, CancellationToken token)
{
    const MstEvent* const event = table->MstEventTable->TryFindByEventId(id);
    if (!event)
        co_return nullptr;
    co_return co_await ResourceManager::LoadAsync<engine::Sprite>(event->LogoFileName, token);
}

Task<EventUtil::Sprite> EventUtil::GetEventCharacterImage(EventId id)
{
    const MstEventA* const event = FindEventA(id);
    if (!event)
        co_return nullptr;
    // Takes no token, unlike the logo above. Callers check their own image after awaiting, before
    // they use the result.
    co_return co_await ResourceManager::LoadAsync<engine::Sprite>(event->BackGroundCharacterFileName);
}

Task<EventUtil::Sprite> EventUtil::LoadItemSprite(ItemId id)
{
    const MstItem* const item = table->MstItemTable->TryFindByItemId(id);
    if (!item)
        co_return nullptr;
    co_return co_await ResourceManager::LoadAsync<engine::Sprite>(item->ItemFileName);
}

Task<EventUtil::Sprite> EventUtil::GetEventItemSprite(EventId id)
{
    const MstEventA* const event = FindEventA(id);
    // An event without further data falls back to a default ID, and the lookup decides: if the
    // item table has no such entry, the result is null. The method isn't a coroutine itself but
    // passes on the task from LoadItemSprite.
    return LoadItemSprite(event ? event->EventItemId : ItemId{});
}

Task<EventUtil::Sprite> EventUtil::GetStaminaIconSprite(EventId id)
{
    const MstEventA* const event = FindEventA(id);
    return LoadItemSprite(event ? event->EventStaminaItemId : ItemId{});
}

} // namespace k7n
