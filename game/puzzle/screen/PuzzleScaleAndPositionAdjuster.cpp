/*
 * Moves the parts at both sides outwards on a wide rect, by the difference from the last shift
 * alone, so that repeated changes never add up.
 */
#include "game/puzzle/screen/PuzzleScaleAndPositionAdjuster.h"

#include "engine/scene/Node.h"

#include <algorithm>

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleScaleAndPositionAdjuster, engine::Component, leftParts, rightParts)

void PuzzleScaleAndPositionAdjuster::OnRectChanged()
{
    constexpr float FieldWidth = 1600;
    constexpr float Farthest = 69;
    // Each side gets half the extra width: 50 at 1700, and 69 from 1738 on.
    const float wanted = std::clamp((GetNode().Size().x - FieldWidth) / 2, 0.0F, Farthest);
    const float change = wanted - shift;
    if (change == 0 || (leftParts.empty() && rightParts.empty()))
        return;
    shift = wanted;
    const auto move = [](const auto& parts, float by) {
        for (engine::Node* part : parts)
            part->SetAnchoredPosition(part->AnchoredPosition() + engine::Vec2{by, 0});
    };
    move(leftParts, -change);
    move(rightParts, change);
}

} // namespace k7n::Puzzle
