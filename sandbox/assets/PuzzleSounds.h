#pragma once

#include "schema/master/Database.h"

#include <string>
#include <string_view>

namespace k7n {

/// The text form of "puzzle_music_central", the sounds that a stage plays in time and in tune with its music;
/// empty for other names.
std::string PuzzleSheet(const MemoryDatabase& master, const std::string& name);

/// Of a note, whatever its octave; 0 is C.
std::string_view KeyName(int pitch);
/// The label of the selector "combo_se_tonality" for music in a major key, counted in semitones from C:
/// "Amin_Cmaj".
std::string Tonality(int key);

} // namespace k7n
