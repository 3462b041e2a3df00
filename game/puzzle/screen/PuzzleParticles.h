#pragma once

#include "engine/anim/Particles.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace k7n::Puzzle {

/// Effects that come and go all the time: a played one waits here to be played again.
class PuzzleParticles final : public engine::Component
{
    COMPONENT(PuzzleParticles)

public:
    /// At a place of this node, in the colours of the effect or in another one. An empty name shows nothing.
    engine::ParticleSystem* Show(std::string_view effect, engine::Vec2 position,
                                 const engine::Color* color = nullptr);

private:
    std::map<std::string, std::vector<engine::Ref<engine::ParticleSystem>>, std::less<>> pools;
};

} // namespace k7n::Puzzle
