#pragma once

#include "tools/soundbank/Score.h"

#include <array>

namespace k7n::soundbank {

/// The major scale, in semitones above its first note.
constexpr std::array ScaleSteps{0, 2, 4, 5, 7, 9, 11};

/// "IVm7", "bVI/V": degrees of the scale that begins with the tonic.
Score::Chord ReadChord(std::string_view text, int tonic);
/// "3" is the chord's third, also where the chord has a fourth in its place.
int ToneOf(const Score::Chord& chord, char digit);
/// The same note in the octave that lies nearest.
int Near(int pitch, int target);
/// The chord's tones where the hand finds them with the least movement. It lies there afterwards.
std::vector<int> Voiced(const Score::Part& part, const Score::Chord& chord, std::vector<int>& hand);

} // namespace k7n::soundbank
