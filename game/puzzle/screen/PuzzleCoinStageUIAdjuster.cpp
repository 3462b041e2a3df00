/*
 * Clears the listed objects off the screen for a coin stage and starts the money panel with true,
 * where PuzzleHud passes false to its own.
 */
#include "game/puzzle/screen/PuzzleCoinStageUIAdjuster.h"

#include "engine/scene/Node.h"
#include "game/puzzle/screen/MoneyPanel.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleCoinStageUIAdjuster, engine::Component, coinStageHiddenObjects, coinStageRightPart)

void PuzzleCoinStageUIAdjuster::AdjustUI(Play* play)
{
    for (const auto& object : coinStageHiddenObjects)
        object->SetActive(false);
    coinStageRightPart->Initialize(play, true);
}

} // namespace k7n::Puzzle
