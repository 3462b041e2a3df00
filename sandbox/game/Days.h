#pragma once

#include "engine/core/DateTime.h"

#include <optional>

namespace k7n::sandbox {

/// The day to which a time belongs when days begin at this hour.
engine::DateTime DayOf(engine::DateTime time, int startHour);
/// A day of the game begins at 04:00.
engine::DateTime GameDay(engine::DateTime time);

/// What began since a player's last call, beside the day itself.
struct DayChange
{
    bool isNewWeek = false;
    bool isNewMonth = false;
};
/// None on the same day of the game.
std::optional<DayChange> FindDayChange(engine::DateTime lastCall, engine::DateTime now);

} // namespace k7n::sandbox
