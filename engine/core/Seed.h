#pragma once

#include <cstdint>

namespace engine {

/// Where all chance begins that the app itself decides.
std::uint32_t NewSeed();

/// From here on, the same seeds come in the same order: for plays that are to be the same each time.
void RepeatSeeds(std::uint32_t first);

} // namespace engine
