/*
 * Keeps the notes in one set for the whole program, so that repeated ones merge; taking them
 * returns them sorted and leaves the set empty.
 */
#include "engine/anim/Missing.h"

#include <set>
#include <utility>

namespace engine {

namespace {

std::set<std::string>& Missing()
{
    static std::set<std::string> missing;
    return missing;
}

} // namespace

void NoteMissingAnimation(std::string what)
{
    Missing().insert(std::move(what));
}

std::vector<std::string> TakeMissingAnimations()
{
    const auto missing = std::exchange(Missing(), {});
    return {missing.begin(), missing.end()};
}

} // namespace engine
