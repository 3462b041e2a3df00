/*
 * Maps times to game days and tells which periods began between two calls.
 */
#include "sandbox/game/Days.h"

#include "schema/Constants.h"

namespace k7n::sandbox {

using engine::DateTime;
using engine::TimeSpan;

namespace {

/// The day on which the limits of its week began.
DateTime WeekOf(DateTime day)
{
    // Adding 7 keeps the remainder from going negative: day 0 with a reset on day 1 gives 6 days
    // past.
    const int past = (day.DayOfWeek() - SharedConstants::RankRewardResetDayOfWeek + 7) % 7;
    return day - TimeSpan::FromDays(past);
}

} // namespace

DateTime DayOf(DateTime time, int startHour)
{
    const auto start = TimeSpan::FromHours(startHour);
    // A time too early to subtract from yields the empty day.
    return time.ticks < start.ticks ? DateTime{} : (time - start).Date();
}

DateTime GameDay(DateTime time)
{
    return DayOf(time, SharedConstants::DateChangeHour);
}

std::optional<DayChange> FindDayChange(DateTime lastCall, DateTime now)
{
    const DateTime before = GameDay(lastCall);
    const DateTime today = GameDay(now);
    if (before == today)
        return std::nullopt;
    // The year counts too, or the same month a year later would seem unchanged.
    return DayChange{.isNewWeek = WeekOf(before) != WeekOf(today),
                     .isNewMonth = before.Year() != today.Year() || before.Month() != today.Month()};
}

} // namespace k7n::sandbox
