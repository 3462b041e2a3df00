#pragma once

#include <string>
#include <vector>

namespace engine {

/// Remembers an animation that was asked for and that no file gives. The game goes on without it.
void NoteMissingAnimation(std::string what);
/// All that was noted since the last call, each once.
std::vector<std::string> TakeMissingAnimations();

} // namespace engine
