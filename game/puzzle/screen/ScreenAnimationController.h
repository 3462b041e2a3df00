#pragma once

#include "engine/scene/Component.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"
#include "game/puzzle/rules/play/Part.h"

#include <string_view>

namespace engine {
class Animator;
}

namespace k7n::Puzzle {

class PuzzleHud;

/// The large words over the board: what begins, what was reached, how it has ended. None of them catches a
/// touch. They are templates whose animation `puzzle_screen` has a state for each.
class ScreenAnimationController : public engine::Component
{
    COMPONENT(ScreenAnimationController)

public:
    void Init(Play* newPlay, PuzzleHud* newHud);

    /// Counts in, for about so many seconds; the first beat ends it.
    Task<> PlayReadyAnimation(float animationSpan);
    /// Nothing of it stays while the play stands still.
    void HideStart();
    Task<> PlayHighScoreAnimation();
    /// The word for a turn. It and the high score take turns.
    Task<> ShowSessionResultWord(PuzzleVoiceType word);
    /// Ends when the word has come up.
    Task<> PlayFinishAnimation();
    Task<> PlayFailureAnimation();

    // From one call to the other.
    void PlayShuffleAnimation();
    void EndShuffleAnimation() { Hide(shuffleAnimation); }
    void PlayPreCameraMoveAnimation();
    void EndCameraMoveAnimation() { Hide(cameraMoveAnimation); }
    void PlayFeverAnimation();
    void StopFeverAnimation() { Hide(feverAnimation); }

private:
    using Shown = Ref<engine::Animator>;
    /// Plays the state that is named like the template.
    Shown Show(std::string_view animation);
    static void Hide(const Shown& shown);
    /// It goes by itself after a while.
    Task<> ShowFor(std::string_view animation, int milliseconds);
    /// Until nobody else needs the player's eyes.
    Task<> WaitForStage();

    Ref<Play> play;
    Ref<PuzzleHud> hud;
    Shown startAnimation;
    Shown shuffleAnimation;
    Shown cameraMoveAnimation;
    Shown feverAnimation;
    bool particularAnimationIsPlaying = false;
};

} // namespace k7n::Puzzle
