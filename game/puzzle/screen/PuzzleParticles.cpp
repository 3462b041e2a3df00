/*
 * Plays particle effects from one pool per effect name. Show takes the first system that has died
 * down, or adds a new one when all are busy, so a pool grows to the largest number seen at once.
 */
#include "game/puzzle/screen/PuzzleParticles.h"

#include <algorithm>

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleParticles, engine::Component)

engine::ParticleSystem* PuzzleParticles::Show(std::string_view effect, engine::Vec2 position,
                                              const engine::Color* color)
{
    if (effect.empty())
        return nullptr;
    auto pool = pools.find(effect);
    if (pool == pools.end())
        pool = pools.try_emplace(std::string(effect)).first;
    // A finished system may be handed out again here, so a caller should not hold on to the
    // returned one after its effect has ended.
    auto free = std::ranges::find_if(pool->second, [](const auto& system) { return !system->IsAlive(); });
    if (free == pool->second.end()) {
        engine::Node* node = GetNode().AddChild(std::string(effect));
        auto* system = node->AddComponent<engine::ParticleSystem>();
        // Show starts it, once place and colour are set.
        system->playsByItself = false;
        system->SetRaycastTarget(false);
        system->SetEffect(effect);
        pool->second.emplace_back(system);
        free = pool->second.end() - 1;
    }
    engine::ParticleSystem& system = **free;
    system.GetNode().SetLocalPosition(position);
    if (color)
        system.SetStartColor(*color);
    system.Clear();
    system.Play();
    return &system;
}

} // namespace k7n::Puzzle
