#pragma once

#include "engine/core/Object.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"

#include <string_view>

namespace k7n::Puzzle {

/// Everything around the board that a play shows and says. This base does nothing, so that a play also runs
/// without a screen.
class IPuzzleScreen : public engine::Object
{
public:
    virtual void ShowSessionResultWord(PuzzleVoiceType) {}
    virtual void HideSessionResultWord() {}
    virtual void PlayShuffleAnimation() {}
    virtual void EndShuffleAnimation() {}
    virtual void PlayFeverAnimation() {}
    virtual void StopFeverAnimation() {}
    /// The leader speaks and moves.
    virtual void PlayVoiceAndAnimation(PuzzleVoiceType) {}
    virtual void AllowToPlayVoice(bool) {}
    /// A cue of the puzzle's own sheet.
    virtual void PlayPuzzleSE(std::string_view /*cue*/) {}
};

} // namespace k7n::Puzzle
