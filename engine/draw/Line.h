#pragma once

#include "engine/draw/Graphic.h"

#include <vector>

namespace engine {

/// A line through points of its node's own space.
class Line : public Graphic
{
    COMPONENT(Line, Graphic, width)

public:
    Line() { raycastTarget = false; }

    void SetPoints(std::vector<Vec2> value);
    void SetWidth(float value);

    void BuildMesh(MeshBuilder& mesh) override;

private:
    /// From the line's middle to its left edge at a point, so that both parts that meet there share an edge.
    Vec2 Edge(std::size_t point) const;

    std::vector<Vec2> points;
    float width = 2;
};

} // namespace engine
