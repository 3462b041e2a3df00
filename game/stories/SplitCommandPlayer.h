#pragma once

#include "game/stories/CommandPlayer.h"
#include "game/stories/PuppetCommandPlayer.h"

#include <string>

namespace engine {
class Image;
}

namespace k7n::Story {

/// A second place with somebody in it slides over the left of the screen.
class SplitCommandPlayer : public CommandPlayer
{
    COMPONENT(SplitCommandPlayer)

public:
    void Init() override;
    Task<> PlayCommand(const Command& command, CancellationToken token) override;

private:
    using Split = StoryEngine::K7NSplitCommandType;

    Task<> On(const Split::On& on, CancellationToken token);
    Task<> Off(const Split::Off& off, CancellationToken token);
    Task<> ShowCharacter(CancellationToken token);
    Task<> SlideTwoWaySplit(bool isOn, float seconds, CancellationToken token);

    static constexpr float twoWaySplitFadeTime = 0.3F;
    Ref<engine::Node> splitStage; ///< The second place, cut along a slanted line.
    Ref<engine::Image> newBgImage;
    Ref<engine::Node> characterParent;
    SplitMode splitMode = SplitMode::None;
    std::string twoWaySplitCharacter;
};

} // namespace k7n::Story
