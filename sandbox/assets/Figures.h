#pragma once

#include "engine/core/Values.h"

#include <string>
#include <string_view>

namespace k7n {

/// A drawing in parts that hang on bones, with what these do, as a figure that moves.
/// sandbox/pictures/draw/stages-things.js tells how it is written. Throws with the reason when something is
/// wrong with it.
engine::Bytes MakeFigure(std::string_view name, const std::string& svg);

/// The same figure with further motions: "motion NAME SECONDS", and below it a line for each bone that moves.
engine::Bytes AddMotions(const engine::Bytes& skeleton, std::string_view motions);

} // namespace k7n
