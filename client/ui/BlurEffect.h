#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/RenderFeatures.h"

namespace k7n {

/// Blurs all that the main camera shows, for as long as it is active.
class BlurEffect : public engine::Component
{
    COMPONENT(BlurEffect, Component, ScaleDown, BlurSize)

public:
    int ScaleDown = 1;  ///< The blur works on a picture that is so many times smaller.
    float BlurSize = 1; ///< How far it reaches, in half units of the layout.

protected:
    void OnEnable() override;
    void OnDisable() override { feature = {}; }

private:
    Own<RendererFeature> feature;
};

} // namespace k7n
