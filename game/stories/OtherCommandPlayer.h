/*
 * Declares the player for waits, touches and clearings of the stage; its handlers share nothing
 * but the curtain.
 */
#pragma once

#include "game/stories/CommandPlayer.h"

namespace engine {
class Graphic;
}

namespace k7n::Story {

/// Pauses, and curtains behind which the stage is cleared.
class OtherCommandPlayer : public CommandPlayer
{
    COMPONENT(OtherCommandPlayer)

public:
    void Init() override;
    Task<> PlayCommand(const Command& command, CancellationToken token) override;
    /// The window and everybody go.
    Task<> ClearChatAndCharacters(float seconds, CancellationToken token);

private:
    using Core = StoryEngine::OtherCommandType;
    using K7N = StoryEngine::K7NOtherCommandType;

    Task<> Wait(const Core::Wait& wait, CancellationToken token);
    // Only raises flags on the story and returns at once; the waiting happens elsewhere.
    void Touch(const Core::Touch& touch);
    Task<> All(const K7N::All& all, CancellationToken token);
    Task<> CC(const K7N::CC& cc, CancellationToken token);
    Task<> EndScript(const K7N::EndScript& end, CancellationToken token);
    Task<> ClearBehindCurtain(const engine::Color& color, float seconds, CancellationToken token);

    // Inactive from Init on, except while ClearBehindCurtain works.
    Ref<engine::Graphic> darkCurtain;
};

} // namespace k7n::Story
