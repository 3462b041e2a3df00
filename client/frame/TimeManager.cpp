#include "client/frame/TimeManager.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <array>
#include <charconv>
#include <chrono>

namespace k7n {

namespace {

struct Clock
{
    DateTime serverTime = DateTime::LocalNow();
    double reference = 0;
    DateTime debugTime;
    TimeSpan debugTimeSpan;
};

Clock& State()
{
    static Clock clock;
    return clock;
}

TimeSpan SinceReference()
{
    const double now = engine::Loop::Exists() ? engine::Loop::Get().RealtimeSinceStartup() : 0;
    return TimeSpan::FromSeconds(now - State().reference);
}

} // namespace

bool TimeManager::TryParse(std::string_view text, DateTime& out)
{
    // Year, month, day, then as much of the time as there is.
    std::array<int, 6> parts{0, 0, 0, 0, 0, 0};
    constexpr std::array<std::string_view, 6> separators{"-/.", "-/.", "T ", ":", ":", ""};
    std::size_t count = 0;
    const char* at = text.data();
    const char* const end = at + text.size();
    while (count < parts.size()) {
        const auto [next, error] = std::from_chars(at, end, parts[count]);
        if (error != std::errc())
            return false;
        at = next;
        const auto allowed = separators[count++];
        if (at == end || allowed.find(*at) == std::string_view::npos)
            break;
        while (at != end && allowed.find(*at) != std::string_view::npos)
            ++at;
    }
    const std::chrono::year_month_day date{std::chrono::year(parts[0]),
                                           std::chrono::month(static_cast<unsigned>(parts[1])),
                                           std::chrono::day(static_cast<unsigned>(parts[2]))};
    const bool isTime =
        parts[3] >= 0 && parts[3] < 24 && parts[4] >= 0 && parts[4] < 60 && parts[5] >= 0 && parts[5] < 60;
    if (count < 3 || parts[0] < 1 || parts[0] > 9999 || !date.ok() || !isTime)
        return false;
    out = DateTime::FromDate(parts[0], parts[1], parts[2], parts[3], parts[4], parts[5]);
    return true;
}

void TimeManager::SetServerTime(std::string_view text)
{
    DateTime time;
    if (!TryParse(text, time)) {
        engine::LogError("error set server time");
        return;
    }
    State().serverTime = time;
    State().reference = engine::Loop::Get().RealtimeSinceStartup();
}

DateTime TimeManager::GetActualServerTime()
{
    return State().serverTime + SinceReference();
}

std::string TimeManager::GetFormattedPeriod(DateTime startTime, DateTime endTime, bool showHourMinute)
{
    const DateTime last = endTime - TimeSpan::FromMinutes(1);
    const std::string time = showHourMinute ? " H:mm" : "";
    const std::string lastDay = last.Year() == startTime.Year() ? "M.d" : "yyyy.M.d";
    return startTime.Format(("yyyy.M.d" + time).c_str()) + " - " + last.Format((lastDay + time).c_str());
}

void TimeManager::SetDebugTime(DateTime time)
{
    State().debugTime = time;
    State().debugTimeSpan = State().debugTimeSpan + (time - State().serverTime);
}

void TimeManager::ResetDebugTime()
{
    State().debugTime = {};
    State().debugTimeSpan = {};
}

DateTime TimeManager::GetDebugTime()
{
    return State().debugTime == DateTime{} ? State().serverTime : State().debugTime + SinceReference();
}

DateTime TimeManager::GetDebugTimeOnSetTimeMachine()
{
    return State().debugTime;
}

TimeSpan TimeManager::GetDebugTimeSpan()
{
    return State().debugTimeSpan;
}

} // namespace k7n
