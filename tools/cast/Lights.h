#pragma once

#include "engine/core/Values.h"

#include <string>

namespace cast {

/// The lighting set of a place by its file's name: "lighting_m", "_e" and "_n" are day, evening and night,
/// "_stage" is a show; any other is the soft light of a room.
engine::Bytes MakeLighting(const std::string& name);

} // namespace cast
