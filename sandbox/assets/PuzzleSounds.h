#pragma once

#include "schema/master/Database.h"

#include <string>

namespace k7n {

/// The text form of "puzzle_music_central", the sounds that a stage plays in time and in tune with its music;
/// empty for other names.
std::string PuzzleSheet(const MemoryDatabase& master, const std::string& name);

} // namespace k7n
