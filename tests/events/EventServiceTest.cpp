/*
 * Runs the event service against hand-made master tables and a server clock that the tests set,
 * and compares what it reports around the moments where an event changes. The fixture registers
 * the real services, resolves the event utility and fills the tables; a test then sets the time or
 * the user's data and asks. Answers about status and validity depend on the shared server time, so
 * the clock must be set before each such question.
 */
#include "client/frame/Feature.h"
#include "client/frame/services/EventUtil.h"
#include "client/user/UserTables.h"
#include "schema/master/Events.h"
#include "schema/messages/Events.h"
#include "tests/harness/FakeErrors.h"
#include "tests/user/UserTest.h"

using namespace k7n;
using enum EventStartTimeType;

namespace {

DateTime At(int day, int hour = 0, int minute = 0, int second = 0)
{
    return DateTime::FromDate(2027, 3, day, hour, minute, second);
}

// Stands in for the error manager and counts one code, so that a test can tell how often the
// player was told of a new event.
struct Warnings : FakeErrors
{
    int newEvents = 0;
    void CheckOtherStatusCode(OtherStatusCode code) override
    {
        // The comparison gives 0 or 1, so other codes leave the count as it is.
        newEvents += code == OtherStatusCode::InCommingEvent;
    }
};

/// Event 5 is told of on the 1st, opens on the 3rd, is counted on the 10th, gives its results on the 11th and
/// is over on the 15th. 7 and 9 open later, 9 before 7; 8 lacks its further data.
struct EventServiceTest : UserTest
{
    static constexpr EventId Five{5};

    EventServiceTest()
    {
        Feature::RegisterAll(root);
        events = &root.Resolve<IEventUtil>();
        root.Register<Warnings, Warnings, IErrorManager>(engine::Lifetime::Single);
        // All later moments are derived from the start. With a start on the 1st at 12:00, the
        // event opens on the 3rd, is counted on the 10th and ends on the 15th, each at 12:00.
        const auto event = [](std::uint32_t id, DateTime start) {
            return MstEvent{.EventId = EventId{id},
                            .EventFormat = EventFormat::A,
                            .StartTime = start,
                            .OpenStartTime = start + TimeSpan::FromDays(2),
                            .AggregateStartTime = start + TimeSpan::FromDays(9),
                            .AnnouncementStartTime = start + TimeSpan::FromDays(10),
                            .EndTime = start + TimeSpan::FromDays(14)};
        };
        // Event 8 has the same times as 5, so the two differ just in the missing row below. 9
        // starts on the 20th and 7 on the 25th, both after the last step of the life test, so they
        // don't disturb its counts.
        Fill<MstEvent>(Master().MstEventTable, {event(5, At(1, 12)), event(7, At(25, 12)),
                                                event(8, At(1, 12)), event(9, At(20, 12))});
        // The accent colour is deliberately no hex number; the last test reads it back and expects
        // the default colour.
        const auto more = [](std::uint32_t id) {
            return MstEventA{.EventId = EventId{id}, .MainColor = "FF0000", .AccentColor = "no colour"};
        };
        Fill<MstEventA>(Master().MstEventATable, {more(5), more(7), more(9)});
    }
    void SetTime(DateTime time) { TimeManager::SetServerTime(time.Format("yyyy-MM-dd HH:mm:ss")); }

    Ref<IEventUtil> events;
};

TEST_F(EventServiceTest, AnEventGoesThroughItsLifeToTheSecond)
{
    using enum Event::EventStatus;
    struct Step
    {
        DateTime time;
        Event::EventStatus before;
        Event::EventStatus from;
        bool isShown; ///< From then on.
        bool isPlayable;
        bool endsSoon;
    };
    // Each row holds the status just before and from a moment on. On the 8th at 4:00 the status
    // stays Open and just the end warning turns on, 56 hours before the counting starts on the
    // 10th at 12:00.
    const Step steps[] = {
        {At(1, 12), BeforeStart, Start, true, false, false},
        {At(3, 12), Start, Open, true, true, false},
        {At(8, 4), Open, Open, true, true, true},
        {At(10, 12), Open, Aggregate, true, false, false},
        {At(11, 12), Aggregate, Announcement, true, false, false},
        {At(15, 12), Announcement, End, false, false, false},
    };
    bool wasShown = false, wasPlayable = false, endedSoon = false;
    for (const Step& step : steps) {
        const auto check = [&](DateTime time, Event::EventStatus status, bool isShown, bool isPlayable,
                               bool endsSoon) {
            SCOPED_TRACE(time.Format("d HH:mm:ss"));
            SetTime(time);
            EXPECT_EQ(events->GetEventStatus(Five), status);
            EXPECT_EQ(events->CheckValidEvent(Five), isShown);
            // The result is dereferenced even when the event is over, so the service must give an
            // object with a default id then, not null.
            EXPECT_EQ(events->GetValidEventData(Five, EventNotice, EventEndTimeType::EventEnd, true)->EventId,
                      isShown ? Five : EventId{});
            EXPECT_EQ(static_cast<bool>(events->GetActiveEventData()), isPlayable);
            // Event 8 is open at the same times, so a list that let it in would have 2 entries
            // here.
            EXPECT_EQ(
                events->GetValidEventDataList(EventStart, true, EventEndTimeType::EventRankingAggregation)
                    .size(),
                isPlayable ? 1u : 0u)
                << "an event without its further data counts for nothing";
            EXPECT_EQ(events->ShouldAnnounceEventEnd().second, endsSoon);
        };
        // One second earlier the answers of the row before must still hold. For the first row
        // these are the three false values set above the loop.
        check(step.time - TimeSpan::FromSeconds(1), step.before, wasShown, wasPlayable, endedSoon);
        check(step.time, step.from, step.isShown, step.isPlayable, step.endsSoon);
        // What held from this moment on becomes what is expected just before the next one.
        std::tie(wasShown, wasPlayable, endedSoon) = std::tuple(step.isShown, step.isPlayable, step.endsSoon);
    }
    // An unknown id is answered in two ways: the status falls back to BeforeStart, while asking
    // for the data throws.
    EXPECT_EQ(events->GetEventStatus(EventId{99}), BeforeStart);
    EXPECT_THROW(events->GetValidEventData(EventId{99}, EventNotice, EventEndTimeType::EventEnd, true),
                 std::invalid_argument);
}

TEST_F(EventServiceTest, ACallAfterAnOpeningIsGivenUpOnce)
{
    const DateTime opening = At(3, 12), before = opening - TimeSpan::FromSeconds(1);
    const DateTime after = opening + TimeSpan::FromSeconds(1);
    // An opening that falls exactly on either of the two times doesn't count. Just the span from
    // 11:59:59 to 12:00:01, with the opening at 12:00:00 strictly inside, cancels the call and
    // warns once.
    EXPECT_EQ(events->CheckInCommingEvent(before, opening).Status(), engine::TaskStatus::Succeeded);
    EXPECT_EQ(events->CheckInCommingEvent(opening, after).Status(), engine::TaskStatus::Succeeded);
    EXPECT_EQ(root.Resolve<Warnings>().newEvents, 0);
    EXPECT_EQ(events->CheckInCommingEvent(before, after).Status(), engine::TaskStatus::Canceled);
    EXPECT_EQ(root.Resolve<Warnings>().newEvents, 1) << "the player is told";
}

TEST_F(EventServiceTest, StoriesOpenWithAllPointsThatWereEverCollected)
{
    const auto section = [](int number, std::uint32_t points) {
        return MstEventStorySection{.EventId = Five,
                                    .EventStorySectionNo = static_cast<EventStorySectionNo>(number),
                                    .KeyEventItemCount = points};
    };
    // The sections are out of order on purpose: the next one has to be found by its points, not by
    // its place in the table.
    Fill<MstEventStorySection>(Master().MstEventStorySectionTable,
                               {section(2, 500), section(1, 0), section(3, 900)});
    Event::EventData event;
    event.EventId = Five;
    EXPECT_EQ(events->GetNextStoryUnlockPoints(event), -1) << "who hasn't taken part";
    // The thresholds are 0, 500 and 900. With 499 points 1 is missing; 500 opens the second
    // section, so the distance is now 900 - 500 = 400; with 900 nothing is left and the answer is
    // 0, not the -1 of a player without a record.
    for (const auto& [points, missing] : {std::pair{0u, 500}, {499u, 1}, {500u, 400}, {900u, 0}}) {
        User().UserEventTable->UpdateInfo(EventInfo{.EventId = Five, .EventItemTotalGetCount = points});
        EXPECT_EQ(events->GetNextStoryUnlockPoints(event), missing) << points;
    }
}

TEST_F(EventServiceTest, PeriodsNameTheYearOnce)
{
    const DateTime december = DateTime::FromDate(2026, 12, 30, 10),
                   january = DateTime::FromDate(2027, 1, 5, 9, 59);
    // The end repeats the year just when it differs from the start's. Months, days and hours have
    // no leading zero, as 2027.1.5 9:59 shows.
    EXPECT_EQ(events->ConvertEventDateTimeToString(december, january), "2026.12.30 10:00 - 2027.1.5 9:59");
    EXPECT_EQ(events->ConvertEventDateTimeToString(At(1, 15), At(10, 23, 59)), "2027.3.1 15:00 - 3.10 23:59");
    // This form drops the time of day from the start but keeps it at the end; the one below drops
    // both.
    EXPECT_EQ(events->ConvertEventDateTimeToString_Terminal(At(1, 15), At(10, 23, 59)),
              "2027.3.1 - 3.10 23:59");
    EXPECT_EQ(events->ConvertEventDateToString(At(1), At(10)), "2027.3.1 - 3.10");
    // On the 4th event 5 is open, so there is an active event to dereference in the next lines.
    SetTime(At(4));
    const auto event = events->GetActiveEventData();
    EXPECT_EQ(event->mainColor, engine::Color::FromRgb(0xFF0000));
    EXPECT_EQ(event->accentColor, engine::Color()) << "white for what is no colour";
}

} // namespace
