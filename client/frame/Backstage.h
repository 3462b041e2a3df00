#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Scene.h"

#include <vector>

namespace k7n {

/// Where a screen waits until it has its texts and pictures, so that nobody sees it half made: its canvases
/// stand before a camera that draws nowhere. Pop-ups that it opens meanwhile are seen.
class Backstage : public engine::Component
{
    COMPONENT(Backstage)

public:
    static void Enter(engine::Scene& scene);
    /// The screen is ready, or it never will be.
    static void Leave(engine::Scene& scene);

private:
    struct Waiting
    {
        engine::Ref<engine::Canvas> canvas;
        engine::Ref<engine::Camera> camera; ///< None if the scene's file names none.
    };
    engine::Ref<engine::Camera> nowhere;
    std::vector<Waiting> waiting;
};

} // namespace k7n
