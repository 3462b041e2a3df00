#pragma once

#include "game/puzzle/rules/PuzzleScreen.h"
#include "game/puzzle/screen/Announcement.h"

namespace k7n::Puzzle {

/// Hands what a play wants to show to the parts of the screen.
class PuzzleScreen final : public IPuzzleScreen
{
public:
    explicit PuzzleScreen(Announcement* announcement) : announcement(announcement) {}

    Task<> PlayTargetAnimation() override;
    void PlayReadyAnimation(float seconds) override;
    Task<> PlayFinishAnimation() override;
    Task<> PlayFailureAnimation() override;
    void PlayHighScoreAnimation() override;
    void PlayPreCameraMoveAnimation() override;
    void PlayShuffleAnimation() override;
    void PlayPuzzleSE(std::string_view cue) override;

private:
    Ref<Announcement> announcement;
};

} // namespace k7n::Puzzle
