#pragma once

#include "schema/files/Stage.h"

#include <stdexcept>
#include <string>
#include <string_view>

namespace k7n::stages {

/// The music to which a stage is played. Its numbers are those of master data.
struct Song
{
    MusicInfoId track{1};
    MusicCueId cue{1};
    int bpm = 120;
    int bars = 64;
    int measure = 4; ///< Beats in a bar.
};

/// All that is wrong with a stage's text: a line for each mistake, with file and line.
class StageMistakes : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// Makes a stage of its text; sandbox/stages/README.md tells how one is written. `file` is for the mistakes.
PuzzlePrototype::StageInfo ReadStage(std::string_view text, const std::string& file, const Song& song);

/// The number of a piece, or 0 for a name that none has.
int PieceOf(std::string_view name);

} // namespace k7n::stages
