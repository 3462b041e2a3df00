/*
 * Gives out seeds from the system's random device or, once RepeatSeeds has run, from a generator
 * whose sequence repeats; one mutex guards both paths.
 */
#include "engine/core/Seed.h"

#include <mutex>
#include <optional>
#include <random>

namespace engine {

namespace {

std::mutex lock;
std::optional<std::minstd_rand> repeated;

} // namespace

std::uint32_t NewSeed()
{
    const std::lock_guard guard(lock);
    return repeated ? static_cast<std::uint32_t>((*repeated)()) : std::random_device{}();
}

void RepeatSeeds(std::uint32_t first)
{
    const std::lock_guard guard(lock);
    repeated.emplace(first);
}

} // namespace engine
