/*
 * Ties together the screen on which a team is chosen and a puzzle is then played or skipped. The
 * model talks to the server and the user's tables and reports through its delegates; the view
 * holds the widgets and sends the player's wishes through delegates of its own. Neither names the
 * other: the presenter is typed on both and has a binding step for each side. The model's
 * AfterBind already fires delegates, so they must be bound before it runs. Team, borrowed card and
 * stage travel in the scene's data pack.
 */
#pragma once

#include "client/frame/packs/Plays.h"
#include "client/frame/packs/Puzzle.h"
#include "client/net/Api.h"
#include "client/ui/PopUp.h"
#include "game/teams/TeamPages.h"
#include "schema/messages/Puzzle.h"

#include <array>

namespace k7n {
// Names are enough here, since this header uses these types only through Ref and Inject; files
// that call them need the full headers.
class AudioManager;
class DefaultCanvasFadeController;
class ICampaignUtil;
class ICharacterUtil;
class IMissionUtil;
class IOverScenePopUp;
class IParamUtil;
class IResultUtil;
class ISceneLoader;
class IStoryUtil;
class ITutorialUtil;
class LabelReturnButton;
class SceneLoaderManager;
class TargetPieceContent;
namespace Home {
class HomeInfoBar;
}
} // namespace k7n

/// The last screen before a puzzle: the team, what it brings, and the start.
namespace k7n::TeamSetting {

class TeamSelectItemBoostContent;

/// What a skipped play counts and pays as, whatever the player has reached on that stage.
inline constexpr PuzzleScoreRank RankOfSkips = PuzzleScoreRank::D;

/// A play as the player has put it together.
struct PlayChoice
{
    // Shared, so the team outlives the waiting for the server even if the pages are rebuilt
    // meanwhile.
    engine::Shared<TeamPuzzleInfo> team;
    // By place: {true, false, true} brings in the first and the third item.
    std::array<bool, 3> items{};
    // The multiple of the stage's cost to be spent; 1 is a plain play.
    std::uint32_t boost = 1;
};

// Owns the course of a play or skip: it saves the team, asks the server, and only then stores the
// choice and moves on. It has no widgets, so all that should be seen goes out through the
// delegates.
class TeamSelectSceneModel : public Model
{
public:
    // Fired first in AfterBind, followed by SetSupportCard and then SetTeamPuzzleInfoList.
    Delegate<void(Own<k7n::StageData>)> SetStageData;
    Delegate<void(Own<SupportCardData>)> SetSupportCard;
    using Teams = engine::List<engine::Shared<TeamPuzzleInfo>>;
    Delegate<void(const Teams&)> SetTeamPuzzleInfoList;
    // Fired when another screen hands back a team number; the pack already names that team by
    // then.
    Delegate<void(const Teams&)> RefreshTeamPuzzleInfoList;
    // Passes on the card that another screen handed back. The model changes no team for it.
    Delegate<void(CharacterCardId)> SetNewCharacterCardId;
    // Fired once the pack's LastTeamInfo holds the figures from before and after the skip.
    Delegate<void(const PuzzleSkipOutParam&)> OnShowSkipResult;
    // Fired after the server has agreed and before the change to the puzzle begins.
    Delegate<void()> OnLeaveForPlay;

    void Initialize() override {}
    void AfterBind() override;
    // Takes a team number or a card id, told apart by type; anything else is ignored.
    void ReceiveData(const std::any& data) override;

    /// Only when the server agrees does anything change.
    Task<> StartPlay(PlayChoice choice);
    // Saves the team, then skips `count` times in one request. `team` should be the one selected
    // in the pack, whose number the request carries.
    Task<> PuzzleSkip(std::uint32_t count, engine::Shared<TeamPuzzleInfo> team);
    // Makes the figures after the last skip the starting point for whatever is shown next.
    void ResetSkipTeam();

    // `index` is the place in the team, 0 being the leader; it decides who may be picked.
    void OpenCardSelectorScene(CharacterCardId pre, int index, const TeamSlots& members);
    void OpenCardDetailsScene(CardData& card);
    void OpenTeamSelectManagementScene();
    void OpenTeamSelectCostumeChangeScene();
    void OpenTeamSelectSettingScene();
    void OpenStaminaRecoveryScene();

private:
    TeamSelectSceneDataPack& Pack() { return sceneDataPack->GetData<TeamSelectSceneDataPack>(); }
    // False if the server refused, in which case the local table is left alone.
    Task<bool> TeamPuzzleSetAPI(engine::Shared<TeamPuzzleInfo> team);
    Task<bool> PuzzleStartAPI(const PlayChoice& choice);
    // Takes a reference across its waits, which holds because StartPlay keeps the choice until
    // this is done.
    Task<bool> RequestPlay(const PlayChoice& choice);
    Task<> LeaveForPuzzle(const PlayChoice& choice);
    Task<> Skip(std::uint32_t count, const TeamPuzzleInfo& team);
    Teams TeamsOfMap() const;
    // Called only once a play or skip is granted, so merely leafing through the teams isn't
    // stored.
    void SaveSelection();
    // Has to run before the skip is sent, since the answer brings only the new figures.
    void RememberTeam(const TeamPuzzleInfo& team);
    void TakeResult(const PuzzleSkipOutParam& result);
    // For any request that has the stage's and the borrowed card's fields. It is defined in the
    // model's source file, so it can be used only there.
    template <class Request>
    void FillSupport(Request& request);

    Inject<IApiManager> apiManager;
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
    Inject<IStoryUtil> storyUtil;
    Inject<IResultUtil> resultUtil;
    Inject<IMissionUtil> missionUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<ISceneLoader> sceneLoader;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<AudioManager> audio;

    // A copy of what the device keeps, read in AfterBind. The pack's SelectedTeamPuzzle is the
    // current choice and is written back on saving.
    TeamSelection selection;
    // Not null once AfterBind has passed; the methods below it rely on that without asking.
    Own<PuzzleStageData> stageData;
    CharacterId characterId{}; ///< Whose map it is; 0 for those of events.
    // Shared by playing and skipping, so that neither can begin while the other is still under
    // way.
    bool isStarting = false;
};

// Shows the teams and the price of a play, and turns presses into calls of its delegates. It has
// no access to the server interface, so saving, starting and skipping go through OnStart and
// OnPuzzleSkip.
class TeamSelectSceneView : public PopUpBase
{
    COMPONENT(TeamSelectSceneView)

public:
    // Hands back a task, so the caller can wait for the end of the start or let it run on.
    Delegate<Task<>(PlayChoice)> OnStart;
    Delegate<Task<>(std::uint32_t, engine::Shared<TeamPuzzleInfo>)> OnPuzzleSkip;
    Delegate<void()> OnResetSkipTeam;
    Delegate<void(CharacterCardId, int, const TeamSlots&)> OpenCardSelector;
    Delegate<void(CardData&)> OpenCardDetails;
    Delegate<void()> OpenTeamSelectManagementScene;
    Delegate<void()> OpenTeamSelectCostumeChangeScene;
    Delegate<void()> OpenTeamSelectSettingScene;
    Delegate<void()> OpenStaminaRecoveryScene;

    void Initialize() override;
    void AfterBind() override;
    void Refresh() override;

    void SetStageData(Own<k7n::StageData> data);
    void SetSupportCard(Own<SupportCardData> card) { supportCardData = std::move(card); }
    void SetTeamPuzzleInfoList(const TeamSelectSceneModel::Teams& teams);
    // Takes the same list as SetTeamPuzzleInfoList, which allows the first filling and a later
    // refresh to differ.
    void RefreshTeamDataList(const TeamSelectSceneModel::Teams& teams);
    void SetNewCharacterCardId(CharacterCardId id);
    void ShowSkipResult(const PuzzleSkipOutParam& result);
    void LeaveForPlay();

private:
    TeamSelectSceneDataPack& Pack() { return sceneDataPack->GetData<TeamSelectSceneDataPack>(); }
    PlayDraft& Draft() { return sceneDataPack->Kept<PlayDraft>(); }
    PlayDraft LastPlay() const;
    // A bare pointer that owns nothing; don't keep it after teamDataList changes.
    TeamSelectTopData* Current() const;
    PlayCost Cost() const;

    void SetUpButtons();
    TeamPageHandlers PageHandlers();
    void ShowTitle();
    void ShowTargets();
    void ShowResources();
    void ShowItems();
    void ShowBoost();
    Task<> ShowEventIcon();
    void CheckSkills();
    void RefreshView();
    bool IsLeaderAllowed(CharacterCardId id) const;
    void CheckSkipBtnMask();

    // The slots are passed apart from the team, so a new line-up can be given along with the team
    // it belongs to.
    void SetCards(const engine::Shared<TeamPuzzleInfo>& team, const TeamSlots& slots);
    void Card_OnClick(int slot, CardData& card);
    void Card_OnLongClick(CardData& card);
    void CombinationBtn_OnClick();
    void SumParamDetailsBtn_OnClick();
    void RecommendBtn_OnClick();
    void BoostBtn_OnClick();
    void ChangeBoostCount(std::uint32_t count);
    void GimmickViewBtn_OnClick();

    void StartBtn_OnClick();
    void StartPlay();
    void SkipBtn_OnClick();
    void SkipPuzzle(std::uint32_t count);
    void ShowRankResult(int page, engine::Shared<ParamInfo> param);
    void EndSkip();
    void Close();

    Inject<ICampaignUtil> campaignUtil;
    Inject<IUserData> userData;
    Inject<IStageUtil> stageUtil;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<IEventUtil> eventUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<ICharacterUtil> characterUtil;
    Inject<IParamUtil> paramUtil;
    Inject<IOverScenePopUp> overScenePopUp;

    Ref<k7n::PopUpContainer> popUpContainer;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<Home::HomeInfoBar> homeInfoBar;
    Ref<MainButton> gimmickTuturialBtn;
    Ref<TeamSelectTopContentLoop> teamSelectTopContentLoop;
    Ref<MainButton> leftBtn;
    Ref<MainButton> rightBtn;
    std::vector<Ref<TargetPieceContent>> TargetPieceContents;
    Ref<engine::Node> noTargetObj;
    std::vector<Ref<TeamSelectItemBoostContent>> useItemData;
    Ref<engine::Node> noBoostObj;
    Ref<MainButton> boostBtn;
    Ref<engine::Label> boostCountText;
    Ref<MainButton> startBtn;
    Ref<engine::Label> startBtnCostText;
    Ref<MainButton> skipBtn;
    Ref<engine::Node> skipBtnMask;
    Ref<engine::Label> skipTicketText;
    Ref<engine::Image> staminaBoostIcon;
    Ref<engine::Image> staminaStartIcon;
    Ref<MainButton> passBtn;
    Ref<MainButton> campaignBtn;

    Own<PuzzleStageData> puzzleStageData;
    Own<SupportCardData> supportCardData;
    // Null until it is set. The row belongs to the master table, not to the view.
    const MstPuzzleStage* puzzleStageMst = nullptr;
    std::vector<Own<TeamSelectTopData>> teamDataList;
    bool isPuzzleClear = false;
};

// The one place where view and model meet; a delegate added to either needs its counterpart in
// these bindings.
class TeamSelectScenePresenter : public Presenter<TeamSelectSceneView, TeamSelectSceneModel>
{
public:
    explicit TeamSelectScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class TeamSelectSceneLifeTimeScope
    : public MVPLifetimeScope<TeamSelectScenePresenter, TeamSelectSceneModel, TeamSelectSceneView>
{
    COMPONENT(TeamSelectSceneLifeTimeScope)
};

} // namespace k7n::TeamSetting
