#pragma once

#include "engine/math/Math.h"

#include <string>
#include <vector>

namespace engine {
class App;
}

namespace k7n {

/// Something that a touch would reach right now.
struct ReachableControl
{
    std::string name; ///< "HomeScene/OkButton"
    engine::Vec2 place;
};
/// With `areToggles`, also what is switched on and off.
std::vector<ReachableControl> ReachableControls(engine::App& app, bool areToggles = false);

/// Something that stands on the screen: a text, what is switched on or off, a button that can be touched.
struct SeenThing
{
    std::string what;
    engine::Vec2 place;
};
using ScreenLook = std::vector<SeenThing>;
ScreenLook LookAt(engine::App& app, const std::string& sceneName);
/// Also when it has moved a little.
bool Shows(const ScreenLook& look, const SeenThing& thing);

} // namespace k7n
