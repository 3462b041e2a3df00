#pragma once

#include "engine/draw/Graphic.h"

namespace engine {

/// Catches touches and shows nothing.
class TouchArea : public Graphic
{
    COMPONENT(TouchArea, Graphic)

public:
    void BuildMesh(MeshBuilder&) override {}
};

} // namespace engine
