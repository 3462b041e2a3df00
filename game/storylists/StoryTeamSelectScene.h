/*
 * Lets the player pick a team for a story's puzzle, change its cards and settings, and then start
 * the puzzle or go back. The model owns the state: its own copies of the teams, and a data pack
 * that holds the stage and the number of the chosen team. The view keeps no number of its own
 * among its fields; it passes the player's wishes out through delegates and gets teams, stage and
 * support card through SetTeamStoryInfo. The presenter is the place where the two sets of
 * delegates are joined.
 */
#pragma once

#include "client/frame/packs/Plays.h"
#include "client/frame/packs/Puzzle.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/Teams.h"
#include "client/net/Api.h"
#include "client/ui/Buttons.h"
#include "client/ui/PopUp.h"
#include "client/ui/QuestionPopUp.h"
#include "client/user/TeamCards.h"
#include "game/storylists/StoryTeamPages.h"

namespace k7n {
class AudioManager;
class IUserData;
class SceneLoaderManager;
} // namespace k7n

/// The last stop before the puzzle of a story: who plays it.
namespace k7n::Story {

class StoryTeamSelectSceneModel : public Model
{
public:
    engine::Delegate<void(StoryTeams, Own<StoryStageData>, Own<SupportCardData>)> OnSetTeamStoryInfo;
    engine::Delegate<void(int)> OnSelectTeam;
    engine::Delegate<void()> OnTeamChanged;
    // The one delegate of the model that gives back a task, so the code that calls it can wait
    // until the screen is gone before it goes on.
    engine::Delegate<Task<>()> OnLeaveForPuzzle;

    void Initialize() override {}
    void AfterBind() override;
    void ReceiveData(const std::any& data) override;

    // Counts from 1, as Team() takes one off before it looks into the list. The choice is written
    // to the data pack alone; nothing is redrawn or sent from here.
    void SelectTeam(int teamNo) { Pack().TeamNo = teamNo; }
    void OpenCardSelectorScene(int slot);
    void OpenCardDetailsScene(Own<CardData> card);
    void OpenTeamSelectCostumeChangeScene();
    void OpenTeamSelectSettingScene();
    void OpenTeamSelectManagementScene();
    void SetRecommendParty();
    // Returns at once while the task runs on, so a caller learns nothing of how it ended. Close()
    // works in the same way.
    void Start() { PlayPuzzle().Forget(); }
    void Close() { Leave().Forget(); }

private:
    StoryTeamSelectSceneDataPack& Pack() { return sceneDataPack->GetData<StoryTeamSelectSceneDataPack>(); }
    // The pack must already hold a stage, and one of this very kind: a cast to a reference throws
    // std::bad_cast for another, where a pointer would give null.
    StoryStageData& Stage() { return dynamic_cast<StoryStageData&>(*Pack().StageData); }
    // Team number 1 is teams[0] and number 3 is teams[2]. The list has to be filled first, and the
    // number has to lie between 1 and its size.
    TeamStoryInfo& Team() { return *teams[static_cast<std::size_t>(Pack().TeamNo - 1)]; }
    bool CanLead(CharacterCardId card) const;
    StoryTeams ReadTeams() const;
    void KeepTeam();
    void TakeTeam();
    void ShowTeam(int teamNo);
    Task<> Leave();
    Task<ApiOutcome> SendTeams();
    Task<bool> PuzzleWithStoryStart();
    Task<> PlayPuzzle();
    void RememberStory();

    Inject<IApiManager> apiManager;
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
    Inject<IStageUtil> stageUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<AudioManager> audio;
    StoryTeams teams;                ///< Copies of the player's.
    CharacterId leaderCharacterId{}; ///< Who has to lead; 0 for anybody.
    bool isBusy = false;
};

class StoryTeamSelectSceneView : public PopUpBase
{
    COMPONENT(StoryTeamSelectSceneView)

public:
    engine::Delegate<void(int)> SelectTeam;
    engine::Delegate<void(int)> OpenCardSelector;
    engine::Delegate<void(Own<CardData>)> OpenCardDetails;
    engine::Delegate<void()> OpenCostumes;
    engine::Delegate<void()> OpenSettings;
    engine::Delegate<void()> OpenManagement;
    engine::Delegate<void()> Recommend;
    engine::Delegate<void()> Start;
    engine::Delegate<void()> OnClose;

    void Initialize() override;
    void AfterBind() override { Begin(OpenWindow()); }
    void Refresh() override;
    void SetTeamStoryInfo(StoryTeams teams, Own<StoryStageData> stage, Own<SupportCardData> supportCard);
    void ShowTeam(int teamNo);
    void RefreshTeamStoryInfo();
    Task<> RootClose() { return RootCloseWindow(); }
    // Does nothing on this screen, so a call through the base class neither closes the window nor
    // reaches the model.
    void CurtainCallBack() override {}

private:
    void SetTargets();
    void BindPages();
    void RefreshStartButton();
    void StartBtn_OnClick();

    Inject<ITable> table;
    Inject<ITeamWindows> teamWindows;
    Ref<PopUpContainer> popUpContainer;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<MainButton> leftBtn;
    Ref<MainButton> rightBtn;
    Ref<MainButton> startBtn;
    Ref<MainButton> gimmickTuturialBtn;
    Ref<StoryTeamSelectContentLoop> storyTeamSelectContentLoop;
    Ref<engine::Node> noTargetObj;
    Ref<engine::Node> targets;
    Ref<class PuzzleStageTarget> puzzleStageTarget;
    Own<StoryStageData> stageData;
};

class StoryTeamSelectScenePresenter : public Presenter<StoryTeamSelectSceneView, StoryTeamSelectSceneModel>
{
public:
    explicit StoryTeamSelectScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class StoryTeamSelectSceneLifeTimeScope
    : public MVPLifetimeScope<StoryTeamSelectScenePresenter, StoryTeamSelectSceneModel,
                              StoryTeamSelectSceneView>
{
    COMPONENT(StoryTeamSelectSceneLifeTimeScope)
};

} // namespace k7n::Story
