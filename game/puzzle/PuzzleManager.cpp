#include "game/puzzle/PuzzleManager.h"

#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "game/puzzle/PuzzleMusic.h"
#include "game/puzzle/rules/AutoSelectController.h"
#include "game/puzzle/rules/PuzzleScreen.h"
#include "game/puzzle/rules/board/PieceManager.h"
#include "game/puzzle/rules/session/ScoreManager.h"
#include "game/puzzle/rules/session/SessionManager.h"
#include "game/puzzle/screen/BoardLayer.h"
#include "game/puzzle/screen/BoardView.h"
#include "game/puzzle/screen/PuzzleParticles.h"
#include "game/puzzle/screen/ScorePanel.h"
#include "game/puzzle/screen/SeekBarView.h"
#include "game/puzzle/screen/SelectionController.h"
#include "game/puzzle/screen/SessionBar.h"
#include "game/puzzle/screen/StageController.h"
#include "game/puzzle/screen/TargetPanel.h"
#include "schema/ITable.h"
#include "schema/master/Home.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleManager, engine::Component, stageController, selectionController, seekBarView,
                   particles, scorePanel, targetPanel, sessionBar, backgroundImage, layers)

PuzzleManager::PuzzleManager() = default;
PuzzleManager::~PuzzleManager() = default;

void PuzzleManager::OnDestroy()
{
    // Whatever comes next must not stand still.
    engine::Loop::Get().SetTimeScale(1);
}

// From the first beat to the last

Task<> PuzzleManager::StartPuzzle()
{
    ChangeAutoMode(Pack().isAuto);
    selectionController->Init(play.Get(), boardView.Get());
    co_await music->Start(play->session.Get());
}

void PuzzleManager::StartBeat() {}

void PuzzleManager::FinishPuzzle()
{
    End(play->score->isCompleted).Forget();
}

Task<> PuzzleManager::End(bool isClear)
{
    if (isClear)
        play->session->Clear();
    else
        play->session->Finish();
    co_await play->board->FinishGame();
    if (isClear)
        co_await play->board->DeleteAllRemains();
    leavePuzzleSceneAction(isClear);
}

void PuzzleManager::LateUpdate()
{
    if (!boardView)
        return;
    boardView->Update();
    seekBarView->Update();
    stageController->PlayBeat(boardView->Beat());
}

// Standing still

void PuzzleManager::Pause()
{
    if (std::exchange(IsPaused, true))
        return;
    music->Pause();
    engine::Loop::Get().SetTimeScale(0);
}

void PuzzleManager::Unpause(bool restartBgm)
{
    if (restartBgm)
        music->Restart();
    engine::Loop::Get().SetTimeScale(1);
    IsPaused = false;
}

void PuzzleManager::OnAppPause(bool paused)
{
    if (!play || !play->session->isPlaying)
        return;
    if (paused)
        Pause();
    else if (IsPaused)
        Unpause(true);
}

void PuzzleManager::ChangeAutoMode(bool value)
{
    isAuto = value;
    play->isAutoPlay = isAuto || isLoop;
    if (!play->isAutoPlay)
        return;
    if (!autoSelectController)
        autoSelectController = engine::New<AutoSelectController>(play.Get());
    autoSelectController->StartAutoSelectLoop().Forget();
}

void PuzzleManager::PlayPuzzleSE(std::string_view seName)
{
    play->screen->PlayPuzzleSE(seName);
}

// What the stage is

const MstPuzzleStage* PuzzleManager::GetMstPuzzleStage() const
{
    const auto* stage = dynamic_cast<const PuzzleStageData*>(Pack().stageData.Get());
    return stage ? table->MstPuzzleStageTable->TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
                       stage->PuzzleMapId, stage->PuzzleStageNo, stage->PuzzleType)
                 : nullptr;
}

CardAttributeCode PuzzleManager::GetStageAttribute() const
{
    if (const MstPuzzleStage* stage = GetMstPuzzleStage())
        return stage->CardAttributeCode;
    using enum k7n::Puzzle::PuzzleCategory;
    if (PuzzleCategory == Tutorial || PuzzleCategory == Debug)
        return CardAttributeCode::All;
    return std::clamp(StageInfo().attributeInfo->stageAttibute, CardAttributeCode::All,
                      CardAttributeCode::Star);
}

std::string PuzzleManager::GetStageBackgroundName() const
{
    const MstPuzzleStage* stage = GetMstPuzzleStage();
    const MstBackgroundDetail* background =
        stage ? table->MstBackgroundDetailTable->TryFindByBackgroundDetailId(stage->BackgroundDetailId)
              : nullptr;
    return background ? background->BackgroundDetailFileName : "";
}

} // namespace k7n::Puzzle
