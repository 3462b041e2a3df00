#include "engine/core/DateTime.h"

#include <algorithm>
#include <chrono>
#include <cstring>
#include <ctime>

namespace engine {

using namespace std::chrono;

namespace {

constexpr sys_days yearOne{year{1} / January / 1};

year_month_day Calendar(DateTime time)
{
    return yearOne + days{time.ticks / TimeSpan::TicksPerDay};
}

DateTime FromDays(sys_days day)
{
    return {(day - yearOne).count() * TimeSpan::TicksPerDay};
}

std::string Padded(int value, std::size_t width)
{
    std::string text = std::to_string(value);
    return text.size() < width ? std::string(width - text.size(), '0') + text : text;
}

} // namespace

DateTime DateTime::FromDate(int y, int m, int d, int hour, int minute, int second)
{
    const sys_days day = year{y} / month(m) / d;
    return FromDays(day) + TimeSpan{(hour * 3600LL + minute * 60 + second) * TimeSpan::TicksPerSecond};
}

DateTime DateTime::UtcNow()
{
    const auto now = system_clock::now().time_since_epoch();
    return {UnixEpochTicks + duration_cast<nanoseconds>(now).count() / 100};
}

DateTime DateTime::LocalNow()
{
    const DateTime utc = UtcNow();
    const std::time_t seconds = utc.UnixSeconds();
    std::tm local{};
    localtime_r(&seconds, &local);
    return utc + TimeSpan{local.tm_gmtoff * TimeSpan::TicksPerSecond};
}

int DateTime::Year() const
{
    return static_cast<int>(Calendar(*this).year());
}

int DateTime::Month() const
{
    return static_cast<int>(static_cast<unsigned>(Calendar(*this).month()));
}

int DateTime::Day() const
{
    return static_cast<int>(static_cast<unsigned>(Calendar(*this).day()));
}

DateTime DateTime::AddMonths(int count) const
{
    const year_month_day date = Calendar(*this);
    const year_month target = date.year() / date.month() + months{count};
    const day last = (target / std::chrono::last).day();
    return FromDays(target / std::min(date.day(), last)) + TimeOfDay();
}

std::string DateTime::Format(const char* format) const
{
    std::string out;
    for (const char* at = format; *at;) {
        const std::size_t run = std::strspn(at, std::string(1, *at).c_str());
        switch (*at) {
        case 'y':
            out += run == 2 ? Padded(Year() % 100, 2) : Padded(Year(), run);
            break;
        case 'M':
            out += Padded(Month(), run);
            break;
        case 'd':
            out += Padded(Day(), run);
            break;
        case 'H':
            out += Padded(Hour(), run);
            break;
        case 'm':
            out += Padded(Minute(), run);
            break;
        case 's':
            out += Padded(Second(), run);
            break;
        default:
            out.append(at, run);
        }
        at += run;
    }
    return out;
}

} // namespace engine
