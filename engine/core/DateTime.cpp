/*
 * Converts tick counts to and from calendar dates, clock readings and text. Calendar fields go
 * through whole days since year 1, while the time of day is the remainder within a day. Parsing
 * takes the text apart from left to right with a scanner whose -1 for a missing number fails the
 * range checks; formatting walks the pattern in runs of equal characters.
 */
#include "engine/core/DateTime.h"

#include <algorithm>
#include <chrono>
#include <cstring>
#include <ctime>

namespace engine {

using namespace std::chrono;

namespace {

constexpr sys_days YearOne{year{1} / January / 1};

year_month_day Calendar(DateTime time)
{
    // The division drops the time of day: UnixEpochTicks gives 719162 days, which is 1970-01-01.
    return YearOne + days{time.ticks / TimeSpan::TicksPerDay};
}

DateTime FromDays(sys_days day)
{
    return {(day - YearOne).count() * TimeSpan::TicksPerDay};
}

std::string Padded(int value, std::size_t width)
{
    // Pads but never cuts: 7 at width 2 gives "07", while 2024 at width 1 stays whole.
    std::string text = std::to_string(value);
    return text.size() < width ? std::string(width - text.size(), '0') + text : text;
}

/// Takes a text apart from the left.
struct Scanner
{
    std::string_view rest;

    bool Take(std::string_view signs)
    {
        const bool isNext = !rest.empty() && signs.find(rest[0]) != std::string_view::npos;
        rest.remove_prefix(isNext);
        return isNext;
    }
    /// A number of at most `digits` digits, or -1.
    int Number(std::size_t digits)
    {
        std::size_t used = 0;
        int number = 0;
        while (used < digits && used < rest.size() && rest[used] >= '0' && rest[used] <= '9')
            number = number * 10 + (rest[used++] - '0');
        rest.remove_prefix(used);
        return used ? number : -1;
    }
    /// ":00", or -1 for anything else.
    int AfterColon() { return Take(":") ? Number(2) : -1; }
};

std::optional<TimeSpan> ParseTimeOfDay(Scanner& scan)
{
    const int hour = scan.Number(2);
    const int minute = scan.AfterColon();
    // Seconds may be left out, but a colon without digits gives -1 and fails below.
    const int second = scan.rest.starts_with(':') ? scan.AfterColon() : 0;
    std::int64_t fraction = 0;
    // ".5" adds 5 * 1,000,000 ticks. From the eighth digit on the unit is 0, so further digits are
    // read but add nothing.
    if (scan.Take("."))
        for (std::int64_t unit = TimeSpan::TicksPerSecond / 10; !scan.rest.empty(); unit /= 10) {
            const int digit = scan.Number(1);
            if (digit < 0)
                break;
            fraction += digit * unit;
        }
    if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59)
        return {};
    return TimeSpan{(hour * 3600LL + minute * 60 + second) * TimeSpan::TicksPerSecond + fraction};
}

} // namespace

std::optional<DateTime> DateTime::Parse(std::string_view text)
{
    Scanner scan{text};
    const int y = scan.Number(4);
    const int m = scan.Take("-/.") ? scan.Number(2) : -1;
    const int d = scan.Take("-/.") ? scan.Number(2) : -1;
    // A missing part or separator is -1 and must be caught here, since FromDate checks nothing.
    if (y < 1 || m < 1 || d < 1 || !(year{y} / m / d).ok())
        return {};
    DateTime time = FromDate(y, m, d);
    if (scan.Take("T ")) {
        const std::optional<TimeSpan> timeOfDay = ParseTimeOfDay(scan);
        if (!timeOfDay)
            return {};
        time = time + *timeOfDay;
        // The offset isn't applied: 10:00+09:00 stays 10:00, and the text after the sign is not
        // read.
        if (scan.Take("Z+-"))
            return time;
    }
    if (!scan.rest.empty())
        return {};
    return time;
}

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
    // The offset is in seconds east of UTC, summer time included: 32,400 for +09:00.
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
    // Month arithmetic carries into the year, and the day is cut to the month's last: 2024-01-31
    // plus one month gives 2024-02-29.
    const year_month target = date.year() / date.month() + months{count};
    const day last = (target / std::chrono::last).day();
    return FromDays(target / std::min(date.day(), last)) + TimeOfDay();
}

std::string DateTime::Format(const char* format) const
{
    std::string out;
    for (const char* at = format; *at;) {
        // At least 1, since the character matches itself, so the loop always advances.
        const std::size_t run = std::strspn(at, std::string(1, *at).c_str());
        switch (*at) {
        case 'y':
            // Two letters give the last two digits, 24 for 2024; other lengths give the whole
            // year.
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
