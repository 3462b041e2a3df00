#pragma once

#include "engine/core/DateTime.h"

#include <string>
#include <string_view>

namespace k7n {

using engine::DateTime;
using engine::TimeSpan;

/// The game server's clock: the time that its last answer gave, and what has passed since on a clock that the
/// player can't change. All periods and days of the game go by it.
class TimeManager
{
public:
    /// Takes the server's text; one that is no date is logged and changes nothing.
    static void SetServerTime(std::string_view text);
    static DateTime GetActualServerTime();
    /// False before the server's first answer: until then, the time is this device's.
    static bool HasServerTime();
    static TimeSpan GetTimeDifference(DateTime target) { return target - GetActualServerTime(); }
    static bool ValidTimeCheck(DateTime startTime, DateTime endTime)
    {
        const DateTime now = GetActualServerTime();
        return startTime <= now && now < endTime;
    }
    static bool ValidTimeCheckWithoutEndTime(DateTime startTime)
    {
        return GetActualServerTime() >= startTime;
    }
    /// "2024.3.1 15:00 - 3.15 14:59": the last minute, not the end itself.
    static std::string GetFormattedPeriod(DateTime startTime, DateTime endTime, bool showHourMinute);

    /// The makers' time machine.
    static void SetDebugTime(DateTime time);
    static void ResetDebugTime();
    static DateTime GetDebugTime();
    static DateTime GetDebugTimeOnSetTimeMachine();
    static TimeSpan GetDebugTimeSpan();

    /// Reads "2024-03-01T15:00:00", "2024/3/1 15:00" and the like; a time zone is stepped over.
    static bool TryParse(std::string_view text, DateTime& out);
};

} // namespace k7n
