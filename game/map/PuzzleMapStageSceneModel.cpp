/*
 * Runs the opening of the stage screen and opens the screens that can be reached from it. Once
 * bound, it builds the stage list from the master table and the player's unlocks, lets the view
 * show map and list, and then announces what is new. The steps await the view's tasks, so pop-ups
 * and list movements set the pace. Songs and coin stages are told before the fade-in, stories
 * after it has begun.
 */
#include "client/frame/GameInfo.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/Stories.h"
#include "client/media/VibrationUtil.h"
#include "client/user/ResultUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserPuzzleMapTable.h"
#include "engine/core/Log.h"
#include "game/map/PuzzleMapStageScene.h"
#include "game/map/PuzzleMapTerminalScene.h"
#include "schema/ITable.h"
#include "schema/enums/System.h"
#include "schema/master/PuzzleStages.h"

#include <algorithm>

namespace k7n::PuzzleMap {

REGISTER_COMPONENT(PuzzleMapStageSceneLifeTimeScope, MVPLifetimeScope)

namespace {

/// What can't be told keeps nobody from the stages.
Task<bool> TryTo(Task<bool> tell)
{
    try {
        co_return co_await tell;
    } catch (const engine::OperationCanceled&) {
        // Cancellation has to pass through, or the later steps of the opening would still run.
        // Other errors end up as false, as if there had been nothing to tell.
        throw;
    } catch (const std::exception& error) {
        engine::LogWarning(std::string("what is new was not announced: ") + error.what());
    }
    co_return false;
}

} // namespace

void PuzzleMapStageSceneLifeTimeScope::Configure(Container& builder)
{
    MVPLifetimeScope::Configure(builder);
    builder.Register<VibrationUtil, IVibrationUtil>(engine::Lifetime::Single);
}

/// After a play the records are old, unless the terminals below have just fetched them.
Task<> PuzzleMapStageSceneModel::LoadSceneResource()
{
    // The cast gives null for a different screen below as well as for none, and in both cases the
    // records are fetched here.
    if (sceneDataPack->hasComeBack && !dynamic_cast<PuzzleMapTerminalScenePresenter*>(ScreenBelow().Get()))
        co_await gameInfo->Refresh({GameInfoCode::PuzzleInfo});
}

void PuzzleMapStageSceneModel::AfterBind()
{
    // An empty list stops here with an error, because the view takes the first stage of the list
    // without asking.
    std::vector<Stage> stages = ListStages();
    if (stages.empty())
        throw std::runtime_error("the map " + EnumText(Pack().PuzzleMapId) + " has no stage to show");
    // Model::AfterBind is not called here but inside this task, once the list is open.
    Begin(InitPuzzleStageList(std::move(stages)));
}

/// A hidden side is listed once it is open.
std::vector<Stage> PuzzleMapStageSceneModel::ListStages()
{
    // Goes through the stage numbers in the map's own order and gathers the sides of each. With
    // rows A, B and a hidden C, the stage lists A and B until C is unlocked, then all three. A
    // stage whose rows are all hidden and locked is left out.
    const PuzzleMapId map = Pack().PuzzleMapId;
    const Own<PuzzleMapData> data = puzzleMapUtil->GetPuzzleMapData(map);
    std::vector<Stage> stages;
    for (const PuzzleStageNo no : data->PuzzleStageNoList) {
        auto stage = engine::New<PuzzleMapStageData>();
        stage->PuzzleMapId = map;
        stage->PuzzleStageNo = no;
        for (const MstPuzzleStage& row : table->MstPuzzleStageTable->FindByPuzzleMapId(map)) {
            if (row.PuzzleStageNo != no)
                continue;
            // The first row with a music id supplies it. This comes before the check for hidden
            // sides, so a locked row may supply it, too.
            if (stage->MusicPuzzleStageId == MusicPuzzleStageId{})
                stage->MusicPuzzleStageId = row.MusicPuzzleStageId;
            if (!row.IsHidden || puzzleMapUtil->IsUnlockStage(map, no, row.PuzzleType))
                stage->PuzzleTypeList.push_back(row.PuzzleType);
        }
        // The view falls back to the first entry, so sorting makes that the lowest open side,
        // whatever the order of the rows.
        std::ranges::sort(stage->PuzzleTypeList);
        if (!stage->PuzzleTypeList.empty())
            stages.push_back(std::move(stage));
    }
    return stages;
}

Task<> PuzzleMapStageSceneModel::InitPuzzleStageList(std::vector<Stage> stages)
{
    co_await OnShowMap(table->MstPuzzleMapTable->FindByPuzzleMapId(Pack().PuzzleMapId));
    // Read before the list opens, since the first selection there already writes a stage and a
    // side back to this table.
    const auto [no, side] = userData->UserPuzzleMapTable->GetLastSelectStageStatus(Pack().PuzzleMapId);
    co_await OnOpenPuzzleMapStageList(std::move(stages), no, side);
    // The base step runs between the list and the announcements, so it doesn't wait for any
    // pop-up.
    Model::AfterBind();
    co_await InitStageListDirecting();
}

// What is new

Task<> PuzzleMapStageSceneModel::InitStageListDirecting()
{
    // The coin stage comes second and so moves the list last. Its side is then the chosen one when
    // the unlock animation looks for a toggle.
    const bool hasSong = co_await TryTo(InitPersonalSongUnlockPopUp());
    const bool hasCoinStage = co_await TryTo(InitCoinStageUnlockPopUp());
    // The fade-in runs from here on. Without a coin stage nobody waits for it, and the stories are
    // checked meanwhile.
    const Task<> coming = OnFadeIn(hasSong || hasCoinStage);
    if (hasCoinStage) {
        // The toggle must be visible before its animation plays.
        co_await coming;
        co_await OnPlayCoinStageUnlockAnimation();
    }
    co_await TryTo(InitStoryUnlockPopUp());
}

Task<bool> PuzzleMapStageSceneModel::InitPersonalSongUnlockPopUp()
{
    const PuzzleMapId map = Pack().PuzzleMapId;
    const auto songs = puzzleMapUtil->GetMusicIdsOfNewlyUnlockedPersonalSongs(map);
    if (songs.empty())
        co_return false;
    // Of several new songs only the first is announced and scrolled to.
    const MusicId song = *songs.begin();
    // The pop-up comes up first and the list moves while it is open; both have to finish before
    // the next announcement.
    const Task<> told = OnTellPersonalSong(song);
    const auto stage = puzzleMapUtil->GetPuzzleStageInfosByPuzzleMapIdAndMusicId(map, song).front();
    co_await OnSetPuzzleStageNo(stage->PuzzleStageNo, stage->PuzzleType);
    co_await told;
    co_return true;
}

Task<bool> PuzzleMapStageSceneModel::InitCoinStageUnlockPopUp()
{
    const auto stages = puzzleMapUtil->GetStageInfosOfNewlyUnlockedCoinStage(Pack().PuzzleMapId);
    if (stages.empty())
        co_return false;
    // The view gets a reference into stages, which stays alive in this coroutine until the pop-up
    // has closed.
    const Task<> told = OnTellCoinStage(*stages.front());
    co_await OnSetPuzzleStageNo(stages.front()->PuzzleStageNo, stages.front()->PuzzleType);
    co_await told;
    co_return true;
}

/// After a play there may be stories, too.
Task<bool> PuzzleMapStageSceneModel::InitStoryUnlockPopUp()
{
    // Without a play before, the check for new stories is not even made.
    const bool hasStory = resultUtil->GetPuzzlPlay() && storyUtil->CheckNewStory();
    if (hasStory)
        resultUtil->LoadResultProcess({ResultSceneType::StoryUnlock}, false);
    co_return hasStory;
}

// Where one can go

void PuzzleMapStageSceneModel::OpenPuzzleMapAchievementScene(Stage stage, PuzzleType side)
{
    // Not awaited: the view keeps its UI shown for this screen, unlike for a play.
    sceneLoaderManager
        ->OpenPuzzleMapAchievementScene(std::move(stage), side, nullptr, nullptr, nullptr, {}, false, true)
        .Forget();
}

// The task goes back to the view, which shows its UI again if opening the screen throws.
Task<> PuzzleMapStageSceneModel::OpenSupportCardSelectScene(Own<PuzzleStageData> stage)
{
    // Looked up before the stage is moved away. A map without a row gives an empty character id.
    const auto* map = table->MstPuzzleMapTable->TryFindByPuzzleMapId(stage->PuzzleMapId);
    return sceneLoaderManager->OpenSupportCardSelectScene(SupportCard::SupportCardSelectSceneDataPack{
        .CharacterId = map ? map->CharacterId : CharacterId{}, .StageData = std::move(stage)});
}

void PuzzleMapStageSceneModel::OpenEventHome()
{
    constexpr const char* home = "EventHomeScene";
    // If the event's home is already in the history, the player returns to that one instead of
    // getting a second on top. Otherwise it is opened for the event of this map, or not at all if
    // the map has no row.
    const auto& opened = HistoryManager::Entries();
    if (std::ranges::find(opened, home, &HistoryManager::Entry::sceneName) != opened.end())
        return HistoryManager::ReturnSceneDirect(home, true, true).Forget();
    if (const auto* map = table->MstPuzzleMapTable->TryFindByPuzzleMapId(Pack().PuzzleMapId))
        sceneLoaderManager->OpenEventHomeSceneDirect(map->EventId);
}

// Connecting

void PuzzleMapStageScenePresenter::BindToModel()
{
    using V = PuzzleMapStageSceneView;
    // Calls from the model to the view; the opening sequence goes through these.
    model->OnShowMap = Bind(view, &V::ShowMap);
    model->OnOpenPuzzleMapStageList = Bind(view, &V::OpenPuzzleMapStageList);
    model->OnSetPuzzleStageNo = Bind(view, &V::SetPuzzleStageNo);
    model->OnTellPersonalSong = Bind(view, &V::TellPersonalSong);
    model->OnTellCoinStage = Bind(view, &V::TellCoinStage);
    model->OnPlayCoinStageUnlockAnimation = Bind(view, &V::PlayCoinStageUnlockAnimation);
    model->OnFadeIn = Bind(view, &V::FadeIn);
}

void PuzzleMapStageScenePresenter::BindToView()
{
    using M = PuzzleMapStageSceneModel;
    // Calls from the view to the model, all caused by a tap.
    view->OpenPuzzleMapAchievement = Bind(model, &M::OpenPuzzleMapAchievementScene);
    view->PlayPuzzleStageData = Bind(model, &M::OpenSupportCardSelectScene);
    view->OnTransToEventHome = Bind(model, &M::OpenEventHome);
}

} // namespace k7n::PuzzleMap
