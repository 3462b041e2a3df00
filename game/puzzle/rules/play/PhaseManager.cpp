/*
 * Moves a stage on to its next phase: an announcement, a new board if the phase lies elsewhere on
 * the map, then the new targets. isChanging covers the whole sequence, so calls that arrive during
 * its waits do nothing. currentPhase indexes phaseList and is raised before the board is replaced,
 * as the new map is chosen by it.
 */
#include "game/puzzle/rules/play/PhaseManager.h"

#include "engine/core/Loop.h"
#include "game/puzzle/rules/board/StageMap.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/ScoreManager.h"

namespace k7n::Puzzle {

namespace {

constexpr int AnnouncementMs = 500;

bool LieInOnePlace(const PuzzlePrototype::Phase& a, const PuzzlePrototype::Phase& b)
{
    return a.StartAxisX == b.StartAxisX && a.StartAxisY == b.StartAxisY;
}

} // namespace

void PhaseManager::Init()
{
    currentPhase = 0;
    // A stage with a single phase sets no phase targets.
    if (play->stage->phaseList.size() > 1)
        SetPhaseTarget();
}

bool PhaseManager::HasNextPhase() const
{
    return currentPhase + 1 < play->stage->phaseList.size();
}

void PhaseManager::SetPhaseTarget()
{
    play->score->SetPhaseTargets(play->stage->phaseList[currentPhase]->targetInfoList);
}

Task<> PhaseManager::StartNextPhase()
{
    if (!HasNextPhase() || isChanging)
        co_return;
    isChanging = true;
    play->screen->PlayPreCameraMoveAnimation();
    co_await engine::Delay(AnnouncementMs, DestroyToken());
    co_await ChangePhase();
    play->screen->EndCameraMoveAnimation();
    isChanging = false;
}

Task<> PhaseManager::ChangePhase()
{
    const auto& phases = play->stage->phaseList;
    // The second index is valid only because StartNextPhase has asked HasNextPhase.
    const bool isElsewhere = !LieInOnePlace(*phases[currentPhase], *phases[currentPhase + 1]);
    ++currentPhase;
    if (isElsewhere)
        co_await ChangeBoard();
    SetPhaseTarget();
}

/// What waited for the bars still scores before the board goes.
Task<> PhaseManager::ChangeBoard()
{
    if (!co_await play->board->WaitForStartStory(PuzzleStatus::init, DestroyToken()))
        co_return;
    // The board must be at rest and emptied before SetMapData replaces its map; a finished board
    // keeps its old one.
    co_await engine::WaitUntil([this] { return !play->board->IsBusy(); }, DestroyToken());
    co_await play->board->DeleteAllRemains();
    if (!play->board->IsFinished()) {
        const StageMap map = play->MapOfPhase(currentPhase);
        play->board->SetMapData(map);
        play->boardChanged(map);
    }
    play->board->FinishStory();
}

} // namespace k7n::Puzzle
