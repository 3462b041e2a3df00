/*
 * Enter moves the canvases on a scene's root nodes to a separate overlay camera and notes which
 * camera each had; Leave finds that record, hands the cameras back and destroys the helper node.
 */
#include "client/frame/Backstage.h"

namespace k7n {

using engine::Camera;

REGISTER_COMPONENT(Backstage, Component)

void Backstage::Enter(engine::Scene& scene)
{
    auto* backstage = scene.AddRoot("Backstage")->AddComponent<Backstage>();
    backstage->nowhere = backstage->GetNode().AddComponent<Camera>();
    backstage->nowhere->isOverlay = true; // And in no other camera's stack.
    for (const auto& root : scene.Roots()) {
        if (auto* canvas = root->Get<engine::Canvas>()) {
            backstage->waiting.push_back({canvas, canvas->GetCamera()});
            canvas->SetCamera(backstage->nowhere);
        }
    }
}

void Backstage::Leave(engine::Scene& scene)
{
    auto* backstage = scene.FindComponent<Backstage>();
    if (!backstage)
        return;
    for (const auto& [canvas, camera] : backstage->waiting) {
        // Empty references are skipped, and a canvas that began without a camera gets the main
        // one.
        if (canvas && canvas->GetCamera() == backstage->nowhere) // Else a window has taken it.
            canvas->SetCamera(camera ? camera.Get() : Camera::Main());
    }
    backstage->GetNode().Destroy();
}

} // namespace k7n
