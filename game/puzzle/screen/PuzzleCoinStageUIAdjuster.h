#pragma once

#include "engine/scene/Component.h"
#include "game/puzzle/rules/play/Part.h"

namespace k7n::Puzzle {

class MoneyPanel;

/// On a coin stage nothing but coins counts, so they take the place of the goals.
class PuzzleCoinStageUIAdjuster final : public engine::Component
{
    COMPONENT(PuzzleCoinStageUIAdjuster)

public:
    void AdjustUI(Play* play);

private:
    std::vector<Ref<engine::Node>> coinStageHiddenObjects;
    Ref<MoneyPanel> coinStageRightPart;
};

} // namespace k7n::Puzzle
