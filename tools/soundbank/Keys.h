#pragma once

#include <string>
#include <string_view>

namespace k7n::soundbank {

/// Of a note, whatever its octave: 0 is "C", 3 "Eb".
std::string_view KeyName(int pitch);

/// The label of the selector "combo_se_tonality" for music in a major key, counted in semitones from C:
/// "Amin_Cmaj".
std::string Tonality(int key);

} // namespace k7n::soundbank
