/*
 * Declares the scene for the missions of the first days: its rows, model, view and presenter. The
 * view reports what the player does through delegates whose parameters match methods of the model,
 * and the model answers through delegates that match methods of the view. Neither names the other,
 * so the presenter's two Bind methods are the place where they meet. The model holds the selected
 * day, and the view asks it for that day's rows again through OrganizedSelectedDayAction.
 */
#pragma once

#include "client/frame/ReceiveData.h"
#include "client/frame/services/Missions.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/MissionViews.h"
#include "game/missions/MissionRows.h"
#include "game/missions/RewardDetail.h"

namespace engine {
class Animator;
}

namespace k7n {
class DefaultCanvasFadeController;
class IApiManager;
class IMusicUtil;
class IRewardUtil;
class ITutorialUtil;
class LabelReturnButton;
class PopUpContainer;
class SceneLoaderManager;
} // namespace k7n

/// The missions of a player's first days. Each day ends with a reward of the player's choice.
namespace k7n::Home {

struct BeginnerMissionSceneDataPack
{
    bool IsInitialized = false; ///< The day has been chosen.
    std::uint8_t SelectingTab = 1;
};
/// One of a day's rewards to choose from.
struct DayCompleteMissionRewardData
{
    // Day and number together find the reward in the master table; the number alone isn't enough.
    std::uint8_t BeginnerMissionDay = 0;
    std::uint8_t RewardNo = 0;
    // Set by the list's Select, which marks one choice at most as long as the numbers within a day
    // differ.
    bool IsSelect = false;
};
using BeginnerRows = std::vector<MissionRow>;

/// A mission, or the reward for all of the day's.
class BeginnerMissionContent : public MissionContentBase
{
    COMPONENT(BeginnerMissionContent)

public:
    enum MoreActions
    {
        // Goes on where the base's actions end, so the callback list has to hold the base's first
        // and then these two in this order. With three base actions, Explain would be 3, Confirm 4
        // and the count 5.
        Explain = ActionCount,
        Confirm,
        MoreActionCount
    };
    void Init(const Callbacks& funcList) override;
    void ShowData() override;

private:
    // Lets the base fill the row first, then changes what beginner missions show differently.
    void ShowMission();
    // Counts the day's missions for the progress text, but takes frame, badge and buttons from the
    // day's status.
    void ShowDayComplete(std::uint8_t day);
    // Called last, since it overrides what the status has set. With isDay the row keeps its start
    // button and goes without the shadow.
    void SetLocked(bool isDay);
    // Reads the mission and its record without a check of its own; ShowMission makes sure of both
    // before it calls this.
    void SetProgressText(bool isSetColor) override;

    Ref<MainButton> infoButton;
    Ref<engine::Node> checkIcon;
    Ref<engine::Node> lockIcon;
    Ref<engine::Node> readyFrame;
    Ref<engine::Node> dayCompleteMissionBase; ///< How the reward for a day looks.
    Ref<engine::Image> dayCompleteMissionRewardImage;
    // Brings the day's picture into dayCompleteMissionRewardImage, by file name.
    LatePicture picture;
};

class BeginnerMissionContentLoop
    : public ShowingList<FadeInContentLoopHorizontal<MissionRow>, BeginnerMissionContent>
{
    COMPONENT(BeginnerMissionContentLoop)

protected:
    bool CheckEqualContent(const MissionRow& source, const MissionRow& target) const override;
};

class BeginnerMissionSceneModel : public Model, public Item::ItemReceiveSceneUpdater
{
public:
    Delegate<void(std::uint8_t)> OnSetDayToggle;
    Delegate<void(BeginnerRows)> RefreshMissionInfoListAction;
    Delegate<void(BeginnerRows, MissionRow)> ReduceMissionInfoListAction;
    Delegate<void(const MissionItemData&)> OnOpenUnlockConditionRibbon;
    Delegate<void(std::vector<DirectRewardGroupId>)> OnOpenRewardReceivePopUp;
    Delegate<void()> OnOpenBeginnerMissionCompletePopUp;

    void Initialize() override;
    Task<> LoadSceneResource() override;
    void AfterBind() override;

    std::uint8_t GetSelectedDay() const { return selectedDay; }
    const BeginnerRows& GetBeginnerMissions() const { return beginnerMissions; }
    void OrganizedDayMissions(std::uint8_t day);
    /// Shows the day as the server knows it by now.
    void FetchMissions() { FetchAndShow().Forget(); }
    // Runs the same steps for the day that is already chosen.
    void OrganizedSelectedDay() { OrganizedDayMissions(selectedDay); }
    void MissionGetRewardAPI(IMissionUtil::MissionItems rows);
    // Takes what the select window's claim delegate passes on, where afterApi is that window's
    // Close.
    void BeginnerMissionGetRewardAPI(DayCompleteMissionRewardData choice, Delegate<void()> afterApi);
    // Returns without waiting for the task, as FetchMissions does, so the caller can't count on
    // the result yet.
    void BeginnerMissionCompleteAPI() { Complete().Forget(); }
    /// What there is to choose from on that day.
    void OpenItemReceiveScene_CheckRewardBeforeMissionCompletion();
    /// What a reward was that has been received.
    void OpenItemReceiveScene_ConfirmMissionReward(const MissionRow& row);
    // Takes the item over; the caller no longer owns it afterwards.
    void LoadMissionPurposeScene(Own<MissionItemData> row);
    void OpenItemDetailsScene(ItemId item, std::uint32_t count);

    void OnClickItemReceiveSceneOkOrCurtainButton() override;
    // The other button needs nothing done here.
    void OnClickItemReceiveSceneOtherButton() override {}

private:
    Task<> Fetch();
    Task<> FetchAndShow();
    std::uint8_t FindFirstDay() const;
    engine::Shared<MissionInfo> RecordOf(const MissionItemData& item) const;
    void OpenRewards(const std::vector<DirectRewardGroupId>& groups, std::string title, CommonSE sound);
    // The task can outlive the call that started it, so it takes the rows by value and not by
    // reference.
    Task<> Claim(IMissionUtil::MissionItems rows);
    Task<> ClaimDay(DayCompleteMissionRewardData choice, Delegate<void()> afterApi);
    Task<> Complete();

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IApiManager> apiManager;
    Inject<IRewardUtil> rewardUtil;
    Inject<IMissionUtil> missionUtil;
    Inject<ITextUtil> textUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;

    // Null until it is set. A plain pointer: the pack lives outside the model, which doesn't own
    // it.
    BeginnerMissionSceneDataPack* dataPack = nullptr;
    BeginnerRows beginnerMissions;
    BeginnerRows shownMissions;
    MissionRow deleteMission; ///< Whose reward was just received; it changes its place next.
    // Day 1 until another is chosen, the same start as SelectingTab.
    std::uint8_t selectedDay = 1;
    bool hasReceived = false; ///< The open window shows what has just been received.
    bool isCalling = false;
};

class BeginnerMissionSceneView : public View, public IBeginnerMissionSceneView
{
    COMPONENT(BeginnerMissionSceneView)

public:
    Delegate<void(std::uint8_t)> OrganizedDayMissionsAction;
    Delegate<void()> OrganizedSelectedDayAction;
    Delegate<void()> FetchMissionsAction;
    Delegate<void(IMissionUtil::MissionItems)> OnMissionGetRewardAPI;
    Delegate<void()> OnBeginnerMissionCompleteAPI;
    Delegate<void(DayCompleteMissionRewardData, Delegate<void()>)> OnBeginnerMissionGetRewardAPI;
    Delegate<void()> OnOpenItemReceiveScene_CheckRewardBeforeMissionCompletion;
    Delegate<void(const MissionRow&)> OnOpenItemReceiveScene_ConfirmMissionReward;
    Delegate<void(ItemId, std::uint32_t)> OnOpenItemDetailsScene;
    Delegate<void(Own<MissionItemData>)> LoadMissionPurposeSceneAction;

    // Copies the list, so a row that the model adds later is missing here until this is called
    // again.
    void SetMissions(const BeginnerRows& all) { beginnerMissions = all; }
    void Initialize() override;
    void AfterBind() override;
    void Refresh() override;
    // Asks the model by way of the delegate, which has to be bound by then.
    void RefreshMissionList() override { OrganizedSelectedDayAction(); }

    void SetDayToggle(std::uint8_t selectedDay);
    void RefreshMissionInfoList(BeginnerRows rows);
    void ReduceMissionInfoList(BeginnerRows rows, MissionRow leaving);
    void OpenUnlockConditionRibbon(const MissionItemData& mission);
    void OpenRewardReceivePopUp(std::vector<DirectRewardGroupId> groups);
    void OpenBeginnerMissionCompletePopUp();
    void SetCanvas(bool isShown);

private:
    // The parts of one day's toggle, so that one index into dayToggles reaches all of them.
    struct DayToggle
    {
        Ref<SimpleToggle> toggle;
        std::vector<Ref<engine::Label>> texts;
        Ref<engine::Node> lockImage;
        Ref<engine::Node> notificationBadge;
        FIELDS(toggle, texts, lockImage, notificationBadge)
    };
    void SetTexts();
    // By value, like the model's Claim: after the first wait a reference could point to arguments
    // that are gone.
    Task<> Reduce(BeginnerRows rows, MissionRow leaving);
    void AfterRefreshMissionInfoList();
    void UpdateDayToggleNotification();
    void UpdateProgress();
    Task<> OpenTutorialSlide();
    void ReceiveMissionReward(const MissionRow& row);
    void OnClickBeforeMissionClearButton(const MissionRow& row);
    void OnLongClickItemIcon(const MissionRow& row);
    void OpenMissionTutorialSlide(const MissionRow& row);
    void ShowCompleteBanner();
    Task<> OnClickRare();

    Inject<IUserData> userData;
    Inject<IMissionUtil> missionUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<ITextUtil> textUtil;
    Inject<IMusicUtil> musicUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;

    Ref<engine::Image> characterImage;
    std::vector<Own<engine::Sprite>> characterSprites;
    Ref<engine::Animator> rareAnimator;
    Ref<MainButton> rareButton;
    std::vector<DayToggle> dayToggles;
    Ref<BeginnerMissionContentLoop> beginnerMissionContentLoop;
    Ref<MainButton> receiveAllButton;
    Ref<engine::Label> progressText;
    Ref<engine::Node> missionCompleteBanner;
    Ref<engine::Node> visitorBehindBanner;
    Ref<MainButton> infoButton;
    Ref<PopUpContainer> popUpContainer;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;

    RewardDetail rewardDetail;
    BeginnerRows beginnerMissions;
};

// Offers the canvas switch to others through IMissionListScenePresenter, so they needn't know the
// view.
class BeginnerMissionScenePresenter : public Presenter<BeginnerMissionSceneView, BeginnerMissionSceneModel>,
                                      public IMissionListScenePresenter
{
public:
    explicit BeginnerMissionScenePresenter(Container& scope) : Presenter(scope) {}
    void ShowCanvas(bool isShowCanvas) override { view->SetCanvas(isShowCanvas); }
    // The flag is ignored: this scene has nothing to note about the home screen.
    void SetToRefreshHomeOnDestroy(bool) override {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class BeginnerMissionSceneLifeTimeScope
    : public MVPLifetimeScope<BeginnerMissionScenePresenter, BeginnerMissionSceneModel,
                              BeginnerMissionSceneView>
{
    COMPONENT(BeginnerMissionSceneLifeTimeScope)

protected:
    void Configure(Container& builder) override;
};

} // namespace k7n::Home
