#pragma once

#include "engine/scene/Component.h"

#include <vector>

namespace k7n::Puzzle {

/// The play lies in the middle of any screen. On a wide one, what stands at its sides moves outwards a
/// little.
class PuzzleScaleAndPositionAdjuster final : public engine::Component
{
    COMPONENT(PuzzleScaleAndPositionAdjuster)

protected:
    void OnRectChanged() override;

private:
    std::vector<engine::Ref<engine::Node>> leftParts;
    std::vector<engine::Ref<engine::Node>> rightParts;
    float shift = 0;
};

} // namespace k7n::Puzzle
