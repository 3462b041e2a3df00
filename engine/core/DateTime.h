#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// A length of time in steps of 100 nanoseconds.
struct TimeSpan
{
    std::int64_t ticks = 0;

    static constexpr std::int64_t TicksPerMillisecond = 10'000;
    static constexpr std::int64_t TicksPerSecond = 10'000'000;
    static constexpr std::int64_t TicksPerDay = 86'400 * TicksPerSecond;

    static constexpr TimeSpan FromSeconds(double seconds)
    {
        return {static_cast<std::int64_t>(seconds * TicksPerSecond)};
    }
    static constexpr TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static constexpr TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static constexpr TimeSpan FromDays(double days) { return FromSeconds(days * 86'400); }

    constexpr double TotalSeconds() const { return static_cast<double>(ticks) / TicksPerSecond; }
    constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
    constexpr double TotalHours() const { return TotalSeconds() / 3600; }
    constexpr double TotalDays() const { return TotalSeconds() / 86'400; }
    constexpr int Days() const { return static_cast<int>(ticks / TicksPerDay); }
    constexpr int Hours() const { return static_cast<int>(ticks / (3600 * TicksPerSecond) % 24); }
    constexpr int Minutes() const { return static_cast<int>(ticks / (60 * TicksPerSecond) % 60); }
    constexpr int Seconds() const { return static_cast<int>(ticks / TicksPerSecond % 60); }

    constexpr auto operator<=>(const TimeSpan&) const = default;
    constexpr TimeSpan operator+(TimeSpan other) const { return {ticks + other.ticks}; }
    constexpr TimeSpan operator-(TimeSpan other) const { return {ticks - other.ticks}; }
    constexpr TimeSpan operator-() const { return {-ticks}; }
};

/// A calendar time without a zone: steps of 100 nanoseconds since the start of the year 1.
/// The default value, year 1, is what the server and the master data use for "none".
struct DateTime
{
    std::int64_t ticks = 0;

    static constexpr std::int64_t UnixEpochTicks = 621'355'968'000'000'000;
    static constexpr std::int64_t MaxTicks = 3'155'378'975'999'999'999;

    static DateTime FromDate(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    static constexpr DateTime FromUnixSeconds(std::int64_t seconds)
    {
        return {UnixEpochTicks + seconds * TimeSpan::TicksPerSecond};
    }
    /// The computer's own clock, as UTC or in its zone.
    static DateTime UtcNow();
    static DateTime LocalNow();

    constexpr std::int64_t UnixSeconds() const
    {
        // Rounds down, also before 1970.
        const std::int64_t t = ticks - UnixEpochTicks;
        return t / TimeSpan::TicksPerSecond - (t % TimeSpan::TicksPerSecond < 0);
    }
    constexpr DateTime Date() const { return {ticks - ticks % TimeSpan::TicksPerDay}; }
    constexpr TimeSpan TimeOfDay() const { return {ticks % TimeSpan::TicksPerDay}; }
    int Year() const;
    int Month() const;
    int Day() const;
    constexpr int Hour() const { return TimeOfDay().Hours(); }
    constexpr int Minute() const { return TimeOfDay().Minutes(); }
    constexpr int Second() const { return TimeOfDay().Seconds(); }
    /// 0 is Sunday.
    constexpr int DayOfWeek() const { return static_cast<int>((ticks / TimeSpan::TicksPerDay + 1) % 7); }
    DateTime AddMonths(int months) const;

    /// Reads "2024-01-31", "2024/1/31 10:00", "2024-01-31T10:00:00.5+09:00"; a time zone is stepped over.
    /// None for anything else, and for days that the calendar doesn't have.
    static std::optional<DateTime> Parse(std::string_view text);

    /// Formats with yyyy MM M dd d HH H mm m ss s; other characters stand for themselves.
    std::string Format(const char* format) const;

    constexpr auto operator<=>(const DateTime&) const = default;
    constexpr DateTime operator+(TimeSpan span) const { return {ticks + span.ticks}; }
    constexpr DateTime operator-(TimeSpan span) const { return {ticks - span.ticks}; }
    constexpr TimeSpan operator-(DateTime other) const { return {ticks - other.ticks}; }
};

} // namespace engine
