/*
 * Declares the model, view, presenter and scope of the mission list, for the normal missions as
 * well as those of an event. The view asks through its Action delegates; the model makes the rows,
 * keeps track of claims and remaining times, and answers through delegates of its own. Each side
 * keeps a list of rows, so a change in the model is seen only after the rows are handed over. The
 * choice of tab and campaign stays in the view, which passes it along where the model needs it.
 */
#pragma once

#include "client/frame/ReceiveData.h"
#include "client/frame/services/Missions.h"
#include "client/frame/services/Stories.h"
#include "client/ui/NotificationBadge.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/MissionViews.h"
#include "game/missions/MissionRows.h"
#include "game/missions/PassMissions.h"
#include "game/missions/RewardDetail.h"

namespace k7n {
// Used below only inside Inject, Ref and Own, so their names are enough here; code that calls them
// needs their headers.
class ApiCall;
class DefaultCanvasFadeController;
class IApiManager;
class IErrorManager;
class IEventUtil;
class IMusicUtil;
class IRewardUtil;
class ISceneLoader;
class IStoryUtil;
class ITutorialUtil;
class LabelReturnButton;
class PopUpContainer;
class SceneLoaderManager;
} // namespace k7n

/// The missions: of the day, of the game, of campaigns and the season pass; or those of an event.
namespace k7n::Home {

// Stands apart from the names above because it belongs to this inner namespace.
class HomeInfoBar;

// Travels with the time left, so that one text function and one delegate serve both kinds.
enum class MissionRemainTimeType : std::int32_t
{
    Default = 0,
    Event = 1
};
enum class MissionItemReceiveType : std::int32_t
{
    Close = 0,         ///< No window with rewards is open,
    RewardReceive = 1, ///< one with what was just received,
    RewardConfirm = 2  ///< or one that only shows.
};
using MissionItems = IMissionUtil::MissionItems;

/// The text for the time that is left, and the number in it.
std::pair<int, int> MissionTimeText(engine::TimeSpan left, MissionRemainTimeType type);

// Also an ItemReceiveSceneUpdater, so that the reward window can report its buttons straight to
// the model, without the view in between.
class MissionListSceneModel : public Model, public Item::ItemReceiveSceneUpdater
{
public:
    // The model's way to the view, which it does not know by type. A delegate added here also
    // needs its binding in the presenter's BindToModel.
    Delegate<void()> InitMissionListWindowAction;
    Delegate<void()> InitZembriPassMissionControllerAction;
    Delegate<void(engine::TimeSpan, MissionRemainTimeType)> SetRemainTimeTextAction;
    Delegate<void(const MissionItemData&)> OnOpenUnlockConditionRibbon;
    Delegate<void()> OpenExtraMissionUnlockWindowAction;
    // The window gets a callback, so the model can go on when it is closed instead of waiting for
    // it.
    Delegate<void(std::vector<MusicId>, Delegate<void()> onClose)> OnOpenPersonalSongUnlockPopUp;
    Delegate<void(bool)> SetExtraTabUnlockTextAction;
    // Hands the rows over for keeping; the next delegate is the one for showing them.
    Delegate<void(const MissionItems&)> SetMissionInfoListAction;
    Delegate<void(const MissionItems&)> RefreshMissionInfoListAction;
    Delegate<void(std::vector<SpecialMissionData>)> RefreshSpecialMissionInfoListAction;
    Delegate<void(std::vector<ZembriPassMissionListData>)> RefreshZembriPassMissionInfoListAction;
    Delegate<void()> UpdateZembriPassMissionAction;
    Delegate<void()> SaveContentPosYAction;

    void Initialize() override;
    Task<> LoadSceneResource() override;
    void AfterBind() override;

    /// Shows the missions as the server knows them by now.
    void FetchMissions() { FetchAndShow().Forget(); }
    /// Makes the rows anew; the view takes them.
    void OrganizeOnlyMissionData();
    /// The same, and the view shows them; unless a reward is on its way.
    void OrganizeMission();
    void OrganizeSpecialMission();
    // Makes no rows here; the call goes straight on to the view.
    void OrganizeZembriPassMission() { UpdateZembriPassMissionAction(); }

    // Takes a list of steps, so a single row and everything receivable use the same way in.
    void MissionGetRewardAPI(std::vector<MissionIdentifier> steps, Delegate<void()> afterApi);
    void ZembriPassMissionGetRewardAPI(std::vector<ZembriPassMissionData> steps);
    void LoadItemReceiveScene_OfConfirmReward(DirectRewardGroupId group);
    // The OK button and a touch beside the window count as the same.
    void OnClickItemReceiveSceneOkOrCurtainButton() override { AfterItemReceiveScene(); }
    // Has to be there for the interface, but this list gives the other button no work.
    void OnClickItemReceiveSceneOtherButton() override {}
    // Reached through the presenter, which offers it under the same name to the scene that unlocks
    // stories.
    void AfterStoryUnlockScene();

    void CalculateDailyRemainingTime();
    // The end comes from the caller, because the chosen campaign is kept in the view and not here.
    void CalculateSpecialRemainingTime(engine::DateTime end);
    void CalculateEventRemainingTimeInCaseOfEvent();
    /// Decides whether the event's last tab is open, and announces that once.
    void UnlockEventExtraMission();

    // The tab and campaign are passed along, since the model holds neither; special can be empty.
    void LoadMissionPurposeScene(Own<MissionItemData> info, MissionSceneTab tab,
                                 std::optional<SpecialMissionData> special);
    // Differs from the next one only in the flag given to OpenPassShop.
    void LoadPurchaseZembriPassScene() { OpenPassShop(false); }
    void LoadPurchaseZembriPassSceneWithPopUp() { OpenPassShop(true); }
    void LoadCardDetailScene(CharacterCardId card);
    void ReturnScene();

private:
    // Reads pack without a test, so it must not be asked before pack is set; until then the
    // pointer is null.
    bool IsEvent() const { return pack->MissionSceneType == MissionSceneType::Event; }
    Task<> Fetch();
    Task<> FetchAndShow();
    void OrganizeAll();
    // Const like the next two, so it can only give rows back; putting them into missionDataList is
    // up to the caller.
    MissionItems CurrentMissions() const;
    MissionItems MakeRows() const;
    Own<MissionItemData> MakeRow(const MissionInfo& record) const;
    // Takes any ApiCall, so claims of missions and of the pass can share one path, with the result
    // as a plain yes or no.
    Task<bool> SendClaim(Own<ApiCall> api);
    // The rewards come in along with the request, so they are worked out before it is sent.
    Task<> Claim(Own<ApiCall> api, std::vector<DirectRewardGroupId> rewards, Delegate<void()> afterApi);
    void ShowRewards(const std::vector<DirectRewardGroupId>& rewards);
    void AfterItemReceiveScene();
    void AfterPersonalSongUnlockPopUp();
    void OpenPassShop(bool withPopUp);

    Inject<IApiManager> apiManager;
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IMissionUtil> missionUtil;
    Inject<IMusicUtil> musicUtil;
    Inject<IStoryUtil> storyUtil;
    Inject<IRewardUtil> rewardUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<ISceneLoader> sceneLoader;

    // A plain pointer: the model uses the pack but does not own it, and has none until it is set.
    MissionListSceneDataPack* pack = nullptr;
    engine::DateTime sceneOpenedDateTime;
    // Starts as Close, as no window is open yet.
    MissionItemReceiveType missionItemReceiveType = MissionItemReceiveType::Close;
    // The view has a list of the same name. After this one is made anew, the two differ until the
    // rows are handed over.
    MissionItems missionDataList;
    std::vector<Own<Item::ReceiveData>> preReceiveDataList;
    // False at the start, so the first claim is not held back.
    bool isClaiming = false;
};

class MissionListSceneView : public View, public IMissionListSceneView
{
    COMPONENT(MissionListSceneView)

public:
    // The view's way to the model. The arguments have to fit the model's method of the same
    // purpose, as BindToView joins the two directly.
    Delegate<void()> CalculateDailyRemainingTimeAction;
    Delegate<void(engine::DateTime)> CalculateSpecialRemainingTimeAction;
    Delegate<void()> CalculateEventRemainingTimeInCaseOfEventAction;
    Delegate<void()> UnlockEventExtraMissionAction;
    Delegate<void(std::vector<MissionIdentifier>, Delegate<void()>)> MissionGetRewardAPIAction;
    Delegate<void()> FetchMissionsAction;
    Delegate<void()> OrganizeMissionAction;
    Delegate<void()> OrganizeOnlyMissionDataAction;
    Delegate<void()> OrganizeSpecialMissionAction;
    Delegate<void()> OrganizeZembriPassMissionAction;
    // Carries the tab and the campaign, too, because only the view knows which ones are open.
    Delegate<void(Own<MissionItemData>, MissionSceneTab, std::optional<SpecialMissionData>)>
        LoadMissionPurposeSceneAction;
    Delegate<void(DirectRewardGroupId)> LoadItemReceiveScene_OfConfirmRewardAction;
    Delegate<void()> LoadPurchaseZembriPassShopAction;
    Delegate<void()> LoadPurchaseZembriPassSceneWithPopUpAction;
    Delegate<void(CharacterCardId)> LoadCardDetailSceneAction;
    Delegate<void()> ReturnSceneAction;
    Delegate<void(std::vector<ZembriPassMissionData>)> ZembriPassMissionGetRewardAPIAction;

    void Initialize() override;
    void AfterBind() override;
    void Refresh() override;
    void RefreshMissionList() override;

    void InitMissionListWindow();
    void InitZembriPassMissionController();
    void SetRemainTimeText(engine::TimeSpan left, MissionRemainTimeType type);
    void OpenUnlockConditionRibbon(const MissionItemData& info);
    void OpenExtraMissionUnlockWindow();
    void OpenPersonalSongUnlockPopUp(std::vector<MusicId> songs, Delegate<void()> onClose);
    void SetExtraTabUnlockText(bool isUnlocked);
    // Keeps the rows and draws nothing, so a caller who wants them seen has to go through a
    // refresh.
    void SetMissionInfoList(const MissionItems& rows) { missionDataList = rows; }
    void RefreshMissionInfoList(const MissionItems& rows);
    void RefreshSpecialMissionInfoList(std::vector<SpecialMissionData> campaigns);
    void RefreshZembriPassMissionInfoList(std::vector<ZembriPassMissionListData> steps);
    void UpdateZembriPassMission();
    void SaveContentPosY();
    // Called by the presenter's ShowCanvas, so other scenes can hide this one without knowing the
    // view.
    void SetCanvas(bool isShown);
    void SetToRefreshHomeOnDestroy(bool value) { isRefreshHome = value; }

protected:
    void OnDestroy() override;

private:
    /// A tab, and what it needs to know.
    struct MissionDisplayToggle
    {
        Ref<SimpleToggle> toggle;
        Ref<NotificationBadge> badge;
        // The braces give it the value 0 until it is filled; without them it would be undefined.
        MissionSceneTab tab{};
        // Names the members above, so renaming one means changing it here as well.
        FIELDS(toggle, badge, tab)
    };
    // The model has its own under this name; each side reads the pack through its own pointer.
    bool IsEvent() const;
    bool IsEventEnd() const;
    // Gives a reference and so cannot answer with nothing: the tab asked for has to be one of
    // those in tabs.
    MissionDisplayToggle& TabOf(MissionSceneTab tab);
    void InitText();
    void InitInfoBar();
    Task<> SetBg();

    void OnClickTab(MissionSceneTab tab);
    void OpenTab(MissionSceneTab tab);
    void SetOpenedTab();
    void ShowCampaigns();
    void OnClickSpecialMissionContent(const SpecialMissionData& campaign);
    void SetContentOfMissionDisplayTab();
    void ShowAreas(bool isPass, bool isCampaigns);
    /// Without anything over it, the list takes that place, too.
    void ShowHead();

    // This and the following questions are const, so asking them leaves the open tab and the
    // chosen campaign unchanged.
    bool IsOpenSpecialMission() const;
    bool IsOpenZembriPass() const;
    bool IsRunning(const MstMission& mission) const;
    bool IsOpenTargetMission(const MissionItemData& info) const;
    bool IsOpenCampaign(SpecialTabTargetId id) const;
    bool CanReopen(MissionSceneTab tab) const;

    /// The rows of a tab; of the special one, those of a campaign.
    using Campaign = std::optional<SpecialMissionData>;
    // Gives back a list of its own, so showing a part of the missions does not shorten
    // missionDataList.
    MissionItems RowsOf(MissionSceneTab tab, const Campaign& campaign) const;
    // Turns rows into the identifiers that MissionGetRewardAPIAction takes.
    std::vector<MissionIdentifier> Receivable(const MissionItems& rows) const;
    void SetReceiveAllButtonEnable(bool isEnabled);
    void UpdateAllTabClearCount();
    void UpdateZembriPassMissionClearCount(int count);

    // Rows arrive as the general MissionRow, so a handler has to find out which kind it got before
    // it uses a mission's fields.
    void OnClickSingleMissionGetRewardButton(const MissionRow& row);
    void OnClickReceiveAllButton();
    void ShowTabAnew();
    void LoadMissionPurposeScene(const MissionRow& row);
    void OnLongClickItemIcon(const MissionRow& row);
    // Only a view of the text, which has to last for the whole call.
    void OpenBlackRibbon(std::string_view text);

    // No IApiManager is among these: what needs the server goes through the Action delegates to
    // the model.
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<IMissionUtil> missionUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<IMusicUtil> musicUtil;
    Inject<IEventUtil> eventUtil;
    Inject<IErrorManager> errorManager;

    Ref<LabelReturnButton> labelReturnButton;
    Ref<HomeInfoBar> homeInfoBar;
    Ref<MainButton> receiveAllButton;
    // One entry for each tab, with its toggle and badge; TabOf gives access to a single one.
    std::vector<MissionDisplayToggle> tabs;
    Ref<engine::Node> extraTabLock;
    Ref<MissionContentLoop> missionContentLoop;
    Ref<SpecialMissionContentLoop> specialMissionContentLoop;
    Ref<ZembriPassMissionController> zembriPassMissionController;
    Ref<engine::Node> missionArea;
    Ref<engine::Node> head;
    Ref<engine::Node> emptyText;
    Ref<engine::Node> defaultBg;
    Ref<engine::Image> eventBg;
    Ref<engine::Node> remainTimeArea;
    Ref<engine::Label> remainTimeText;
    Ref<PopUpContainer> popUpContainer;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;

    // Held by value, so it lives exactly as long as the view.
    RewardDetail rewardDetail;
    // Not owned, and null until it is set; it must not be read before that.
    MissionListSceneDataPack* dataPack = nullptr;
    MissionItems missionDataList;
    MissionRow completeMission; ///< Whose reward was just received; it leaves the list next.
    // Empty as long as no campaign is chosen.
    Campaign currentSelectingSpecialMission;
    // The daily tab is the one assumed until another is opened.
    MissionSceneTab currentOpenTab = MissionSceneTab::Daily;
    bool isUnlockEventExtraMission = false;
    bool isReturning = false; ///< Until its list is there again.
    // True from the start; others can turn it off through the presenter.
    bool isRefreshHome = true;
    Ref<IPresenter> below;
};

// The two interfaces are what other scenes see of this one. Each call goes straight on to the view
// or the model, and the presenter keeps no state of its own for them.
class MissionListScenePresenter : public Presenter<MissionListSceneView, MissionListSceneModel>,
                                  public IMissionListScenePresenter,
                                  public IStoryUnlockSceneUpdater
{
public:
    explicit MissionListScenePresenter(Container& scope) : Presenter(scope) {}
    void ShowCanvas(bool isShowCanvas) override { view->SetCanvas(isShowCanvas); }
    void SetToRefreshHomeOnDestroy(bool value) override { view->SetToRefreshHomeOnDestroy(value); }
    void AfterStoryUnlockScene() override { model->AfterStoryUnlockScene(); }

protected:
    // Gives the model's delegates their targets in the view; BindToView does the reverse. Both are
    // needed, since a question from one side is answered through a delegate of the other.
    void BindToModel() override;
    void BindToView() override;
};

// Names the three classes that make up the scene, so that the base knows which presenter, model
// and view belong together.
class MissionListSceneLifeTimeScope
    : public MVPLifetimeScope<MissionListScenePresenter, MissionListSceneModel, MissionListSceneView>
{
    COMPONENT(MissionListSceneLifeTimeScope)

protected:
    // The place to register what this scene adds for injection.
    void Configure(Container& builder) override;
};

} // namespace k7n::Home
