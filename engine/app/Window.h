#pragma once

#include "engine/scene/Component.h"

#include <functional>
#include <vector>

union SDL_Event;

namespace engine {

class Input;

/// Brings what the player does with the window to the engine's input.
class Window
{
public:
    explicit Window(Input& input);

    std::function<void(bool)> setPaused;
    std::function<void()> quit;

    /// Handles what has happened; waits up to so long for something to happen.
    void Pump(int waitMilliseconds = 0);

private:
    void Handle(const SDL_Event& event);
    void FollowTextTarget();
    int FingerOf(std::int64_t id);

    Input& input;
    Ref<Component> textTarget;         ///< What is typed into.
    std::vector<std::int64_t> fingers; ///< The system's numbers of the fingers that are down.
};

} // namespace engine
