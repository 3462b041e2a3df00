/*
 * Declares the effect of a pressed answer button, and the player that holds the script until the
 * reader has chosen.
 */
#pragma once

#include "client/ui/MainButton.h"
#include "game/stories/CommandPlayer.h"

#include <string>
#include <vector>

namespace engine {
class CanvasGroup;
}

namespace k7n::Story {

/// The answer under the finger lights up.
class StoryChoiceAnimation : public MainButtonAnimationBase
{
    COMPONENT(StoryChoiceAnimation, MainButtonAnimationBase, light)

public:
    void PlayGrabButtonAnimation(engine::Sequence& sequence) override { Play(sequence, true); }
    void PlayReleaseButtonAnimation(engine::Sequence& sequence) override { Play(sequence, false); }

private:
    // Press and release share this: holding lights the button up and shrinks it slightly, letting
    // go reverses both.
    void Play(engine::Sequence& sequence, bool isHeld);
    Ref<engine::CanvasGroup> light;
};

/// Lets the reader answer.
class SelectionCommandPlayer : public CommandPlayer
{
    COMPONENT(SelectionCommandPlayer)

public:
    void Init() override { HideAnswers(); }
    Task<> PlayCommand(const Command& command, CancellationToken token) override;
    void HideAnswers();

protected:
    void Awake() override;

private:
    Task<> Show(const StoryEngine::SelectionCommandType::Show& show, CancellationToken token);
    void SelectButton(int position);

    // At most three, one for each message of a command.
    std::vector<Ref<MainButton>> selectContents;
    std::vector<int> order; ///< Which answer each button shows.
    // Kept from Show, because the press that needs it comes later.
    std::string selectParamName;
    // True only while an answer is awaited.
    bool selectFlag = false;
};

} // namespace k7n::Story
