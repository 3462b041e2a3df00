#include "game/puzzle/PuzzleSceneLifeTimeScope.h"

#include "client/frame/ErrorPopUps.h"
#include "client/frame/HistoryManager.h"
#include "game/puzzle/PuzzleManager.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleSceneView, View)
REGISTER_COMPONENT(PuzzleSceneLifeTimeScope, MVPLifetimeScope)

void PuzzleSceneModel::Initialize()
{
    sceneDataPack->GetData<PuzzleSceneDataPack>();
}

Task<> PuzzleSceneModel::Play()
{
    const Ref<PuzzleManager> manager = PuzzleManager::Instance();
    manager->leavePuzzleSceneAction = Bind(this, &PuzzleSceneModel::LeavePuzzleScene);
    std::exception_ptr fault;
    try {
        co_await manager->Init(sceneDataPack);
    } catch (const BadStage&) {
        fault = std::current_exception();
    }
    Model::AfterBind();
    if (fault) {
        co_await errorPopUps->ShowError(fault);
        co_return LeavePuzzleScene(false);
    }
    co_await manager->StartPuzzle();
}

void PuzzleSceneModel::LeavePuzzleScene(bool /*isClear*/)
{
    const auto& pack = sceneDataPack->GetData<PuzzleSceneDataPack>();
    if (pack.leavePuzzleSceneActionWithoutClearAnimation)
        return pack.leavePuzzleSceneActionWithoutClearAnimation();
    HistoryManager::ReturnScene(false, true).Forget();
}

} // namespace k7n::Puzzle
