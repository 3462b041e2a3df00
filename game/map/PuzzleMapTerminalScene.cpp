/*
 * Decides what the terminal screen starts with and links its model to its view. Resources and
 * records are loaded first; then AfterBind hands the view the maps and the one to begin on,
 * through delegates that the presenter has to set beforehand. In the other direction the view's
 * delegates lead to the model when a map is confirmed or the exchange is wanted.
 */
#include "game/map/PuzzleMapTerminalScene.h"

#include "client/assets/ResourceUtil.h"
#include "client/frame/GameInfo.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/Shops.h"
#include "client/media/VibrationUtil.h"
#include "schema/enums/System.h"

#include <algorithm>

namespace k7n::PuzzleMap {

REGISTER_COMPONENT(PuzzleMapTerminalSceneLifeTimeScope, MVPLifetimeScope)

void PuzzleMapTerminalSceneLifeTimeScope::Configure(Container& builder)
{
    MVPLifetimeScope::Configure(builder);
    builder.Register<VibrationUtil, IVibrationUtil>(engine::Lifetime::Single);
}

/// Without the newest records the screen shows those that the player had.
Task<> PuzzleMapTerminalSceneModel::LoadSceneResource()
{
    const Task<bool> records = gameInfo->Refresh({GameInfoCode::PuzzleInfo});
    co_await resourceUtil->LoadPuzzleMapResource(true);
    // The bool is dropped, so a refresh that yields false doesn't keep the screen from opening.
    co_await records;
}

void PuzzleMapTerminalSceneModel::AfterBind()
{
    std::vector<Terminal> maps = puzzleMapUtil->GetPuzzleMapDataList();
    if (maps.empty())
        throw std::runtime_error("the master data have no puzzle map");
    // PlayOut is left alone here, since PlaySelection needs it to tell a return from a play.
    if (Pack().PuzzleMapTerminalStage == PuzzleMapTerminalStage::None)
        Pack().PuzzleMapTerminalStage = PuzzleMapTerminalStage::PlayIn; // Made anew, it comes up once more.
    // Works on a copy: the pack keeps its old id until TerminalSelect writes the one shown.
    PuzzleMapId chosen = Pack().PuzzleMapId;
    if (std::ranges::find(maps, chosen, [](const Terminal& t) { return t->PuzzleMapId; }) == maps.end())
        chosen = maps.front()->PuzzleMapId; // The event is over.
    // This empties maps, so the choice has to be made above.
    SetParsonalMapList(std::move(maps));
    SetTerminal(chosen);
    Model::AfterBind();
}

Task<> PuzzleMapTerminalSceneModel::SelectPuzzleMapData(PuzzleMapId id)
{
    Pack().PuzzleMapId = id;
    return sceneLoaderManager->OpenPuzzleMapStagesScene(id, {}, {}, false);
}

void PuzzleMapTerminalSceneModel::OpenExchange()
{
    sceneLoaderManager->OpenExchange(ExchangeCategoryCode::Coin, IShopUtil::EXCHANGE_ID_CARD).Forget();
}

void PuzzleMapTerminalScenePresenter::BindToModel()
{
    model->SetParsonalMapList = Bind(view, &PuzzleMapTerminalSceneView::SetParsonalMapList);
    model->SetTerminal = Bind(view, &PuzzleMapTerminalSceneView::SetTerminal);
}

void PuzzleMapTerminalScenePresenter::BindToView()
{
    view->SelectPuzzleMapData = Bind(model, &PuzzleMapTerminalSceneModel::SelectPuzzleMapData);
    view->OpenExchange = Bind(model, &PuzzleMapTerminalSceneModel::OpenExchange);
}

} // namespace k7n::PuzzleMap
