#pragma once

#include "engine/core/Values.h"

#include <string_view>

namespace cast {

/// The file of a small jointed character by its name, such as "akane_mini_2", or of a thing that moves by
/// itself and that somebody may hold: "bg003_balloon_01". Empty for anything else.
engine::Bytes MakeSkeleton(std::string_view name);

} // namespace cast
