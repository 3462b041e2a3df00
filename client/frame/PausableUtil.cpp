/*
 * Keeps the decorations of the newest listed scene running. Adding pauses the listed scenes before
 * the new one is resumed; deleting resumes whichever scene is last then.
 */
#include "client/frame/PausableUtil.h"

namespace k7n {

COMPONENT_FIELDS(Pausable, engine::Component)

namespace {

void ForEachPausable(const Ref<engine::Scene>& scene, void (IPausable::*call)())
{
    if (!scene)
        return;
    for (const auto& root : scene->Roots()) {
        for (IPausable* pausable : root->AllInChildren<IPausable>())
            (pausable->*call)();
    }
}

} // namespace

void PausableUtil::Add(engine::Scene* scene)
{
    for (const auto& covered : scenes)
        ForEachPausable(covered, &IPausable::Pause);
    scenes.emplace_back(scene);
    ForEachPausable(scenes.back(), &IPausable::Resume);
}

void PausableUtil::Delete(engine::Scene* scene)
{
    // The scene may be gone already: then its reference reads as empty.
    std::erase_if(scenes, [scene](const auto& entry) { return !entry || entry.Get() == scene; });
    // When a scene below the top was deleted, the top runs already, and resuming it again changes
    // nothing for a `Pausable`.
    if (!scenes.empty())
        ForEachPausable(scenes.back(), &IPausable::Resume);
}

} // namespace k7n
