#include "client/frame/TimeManager.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <optional>

namespace k7n {

namespace {

struct Clock
{
    DateTime serverTime = DateTime::LocalNow();
    double reference = 0;
    bool isFromServer = false;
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
    const std::optional<DateTime> time = DateTime::Parse(text);
    out = time.value_or(out);
    return time.has_value();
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
    State().isFromServer = true;
}

bool TimeManager::HasServerTime()
{
    return State().isFromServer;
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
