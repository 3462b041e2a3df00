/*
 * Shows the day tabs, the rows of the chosen day and the overall progress, and passes touches on
 * to the model. The presenter at the end joins the two with delegates in both directions. A chosen
 * day goes through SetDayToggle to the model, whose rows come back through RefreshMissionInfoList
 * or, when one has just been claimed, ReduceMissionInfoList. Both end in
 * AfterRefreshMissionInfoList, which brings the button, badges and progress up to date and asks
 * for the completion once nothing is left.
 */
#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/RewardReceivePass.h"
#include "client/user/UserData.h"
#include "engine/anim/Animator.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "engine/math/Random.h"
#include "game/missions/BeginnerMissionPopUps.h"
#include "game/missions/BeginnerMissionScene.h"
#include "schema/ITable.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Player.h"

#include <algorithm>

namespace k7n::Home {

REGISTER_COMPONENT(BeginnerMissionSceneView, View, characterImage, characterSprites, rareAnimator, rareButton,
                   dayToggles, beginnerMissionContentLoop, receiveAllButton, progressText,
                   missionCompleteBanner, visitorBehindBanner, infoButton, popUpContainer, labelReturnButton,
                   defaultCanvasFadeController)
REGISTER_COMPONENT(BeginnerMissionSceneLifeTimeScope, MVPLifetimeScope)

void BeginnerMissionSceneView::Initialize()
{
    // Without sprites to choose from, the picture stays as the scene has it.
    if (!characterSprites.empty())
        characterImage->SetSprite(engine::Random::Common().OneOf(characterSprites));
    labelReturnButton->SetCallBack(
        Bind(this, [this] { LeaveScreen(HistoryManager::RefreshFrontScreen).Forget(); }));
    // The list is asked for at the touch, so it holds what can be received then, not what could be
    // when the scene opened.
    receiveAllButton->OnClick.Set(Bind(
        this, [this] { OnMissionGetRewardAPI(missionUtil->GetReceivableBeginnerMissionItemDataList()); }));
    // Shows the slides on demand. Unlike OpenTutorialSlide, it saves no progress and opens no
    // scene afterwards.
    infoButton->OnClick.Set(Bind(this, [this] {
        tutorialUtil->OpenTutorialSlide(TutorialSlideCode::BeginnerMission, popUpContainer.Get(),
                                        {.isOpenPlayingTutorialMode = true,
                                         .shouldPostTutorialSlideAPI = false,
                                         .isForceShowCloseBtn = true});
    }));
    // The callbacks are told apart by position alone: claim, unfinished mission, long press, its
    // end, slides, and a look at a reward. Two of them swapped would still compile, as they take
    // the same argument.
    beginnerMissionContentLoop->Init(
        {},
        {Bind(this, &BeginnerMissionSceneView::ReceiveMissionReward),
         Bind(this, &BeginnerMissionSceneView::OnClickBeforeMissionClearButton),
         Bind(this, &BeginnerMissionSceneView::OnLongClickItemIcon),
         Bind(this, [this](const MissionRow&) { rewardDetail.Close(); }),
         Bind(this, &BeginnerMissionSceneView::OpenMissionTutorialSlide),
         Bind(this, [this](const MissionRow& row) { OnOpenItemReceiveScene_ConfirmMissionReward(row); })});
    rewardDetail.ShowCard = Bind(this, [this](CharacterCardId card) {
        sceneLoaderManager->OpenCardDetailsScene(engine::New<PresentBoxCardData>(card));
    });
    rareButton->OnClick.Set(Bind(this, [this] { OnClickRare().Forget(); }));
    // The same animation that brings the visitor back after OnClickRare.
    rareAnimator->Play("BeginnerMissionRare_in");
    SetTexts();
    musicUtil->PlayHomeMusic().Forget();
}

void BeginnerMissionSceneView::SetTexts()
{
    for (std::size_t i = 0; i < dayToggles.size(); ++i) {
        // Tabs count from 0 and days from 1, so the tab at index 0 gets "1" in its name. All
        // labels of a tab carry the same text.
        const std::string name = Util::ReplaceAll(textUtil->GetText(10500032), "{0}", std::to_string(i + 1));
        for (const auto& text : dayToggles[i].texts)
            text->SetText(name);
    }
}

void BeginnerMissionSceneView::AfterBind()
{
    for (std::size_t i = 0; i < dayToggles.size(); ++i) {
        const auto day = static_cast<std::uint8_t>(i + 1);
        // The day is captured by value, as each tab needs its own. The handler ignores the new
        // state of the toggle, so touching the tab that is already on selects it again.
        dayToggles[i].toggle->Onclick = Bind(this, [this, day](bool) { SetDayToggle(day); });
        // With 3 days unlocked, tabs 1 to 3 are without the lock and 4 has it. This sets the
        // picture only; the handler above is given to locked tabs, too.
        dayToggles[i].lockImage->SetActive(day > missionUtil->GetUnlockedBeginnerMissionDay());
    }
    defaultCanvasFadeController->Show().Forget();
    // Not waited for, so the slides and the fade run side by side.
    OpenTutorialSlide().Forget();
}

// Only asks; the rows arrive later through the delegates bound in BindToModel.
void BeginnerMissionSceneView::Refresh()
{
    musicUtil->PlayHomeMusic().Forget();
    FetchMissionsAction();
}

/// Once in a player's life.
Task<> BeginnerMissionSceneView::OpenTutorialSlide()
{
    // The saved flag ends it here on later openings.
    if (HasAll(tutorialUtil->GetTutorialProgressData(), TutorialProgress::BeginnerMissionTutorialClear))
        co_return;
    // Waited for, so that the progress is saved only after the slides have been read; until then
    // the next opening starts them again.
    co_await tutorialUtil->ReadTutorialSlide(
        TutorialSlideCode::BeginnerMission, popUpContainer.Get(),
        {.isOpenPlayingTutorialMode = true, .shouldPostTutorialSlideAPI = false});
    tutorialUtil->SaveTutorialProgress(TutorialProgress::BeginnerMissionTutorialClear);
    // Additive, so this scene stays loaded beneath the new one.
    sceneLoaderManager->OpenScene("GuidedTutorialEndPopupScene", LoadSceneMode::Additive);
}

// Switches the node at once, without a fade.
void BeginnerMissionSceneView::SetCanvas(bool isShown)
{
    defaultCanvasFadeController->GetNode().SetActive(isShown);
}

// Rows

void BeginnerMissionSceneView::SetDayToggle(std::uint8_t selectedDay)
{
    // Day 3 turns on the tab at index 2 and turns the others off.
    for (std::size_t i = 0; i < dayToggles.size(); ++i)
        dayToggles[i].toggle->SetIsOn(i + 1 == selectedDay);
    // Also reached when the model itself chose the day in its AfterBind; this call is what brings
    // the first rows.
    OrganizedDayMissionsAction(selectedDay);
}

void BeginnerMissionSceneView::RefreshMissionInfoList(BeginnerRows rows)
{
    // ShowAgain gets the first try with the rows. Only if it declines are they moved into a new
    // list, so the move has to come second.
    if (!beginnerMissionContentLoop->ShowAgain(rows))
        beginnerMissionContentLoop->RefreshInfoList(std::move(rows));
    AfterRefreshMissionInfoList();
}

void BeginnerMissionSceneView::ReduceMissionInfoList(BeginnerRows rows, MissionRow leaving)
{
    // The model does not wait for the row to be gone.
    Reduce(std::move(rows), std::move(leaving)).Forget();
}

Task<> BeginnerMissionSceneView::Reduce(BeginnerRows rows, MissionRow leaving)
{
    // Button, badges and progress change only when the row has left the list.
    co_await beginnerMissionContentLoop->ReduceContentInfo(std::move(rows), std::move(leaving));
    AfterRefreshMissionInfoList();
}

void BeginnerMissionSceneView::AfterRefreshMissionInfoList()
{
    // No day is passed, so the button does not depend on which tab is open.
    missionUtil->GetReceivableBeginnerMissionItemDataList().empty() ? receiveAllButton->HideButton()
                                                                    : receiveAllButton->ShowButton();
    UpdateDayToggleNotification();
    UpdateProgress();
}

void BeginnerMissionSceneView::UpdateDayToggleNotification()
{
    for (std::size_t i = 0; i < dayToggles.size(); ++i) {
        const auto day = static_cast<std::uint8_t>(i + 1);
        const bool isOpen = day <= missionUtil->GetUnlockedBeginnerMissionDay();
        // Either a mission of the day has a reward waiting, or the day's own reward does.
        const bool isReady = missionUtil->GetReceivableMissionCount(
                                 MissionSceneType::Default, {}, {MissionDisplayTab::Beginner}, {day}) > 0 ||
                             missionUtil->GetDayCompleteMissionStatus(day) == MissionStatus::Complete;
        // With 2 days unlocked, day 3 gets no badge even if something there is ready.
        dayToggles[i].notificationBadge->SetActive(isOpen && isReady);
    }
}

/// When nothing is left, the last reward is due.
void BeginnerMissionSceneView::UpdateProgress()
{
    const auto& param = userData->ParamInfoUserTable->ParamInfo;
    // Without a record of the player's parameters, the set counts as not complete.
    const bool isComplete = param && param->BeginnerMissionCompleteTime != engine::DateTime();
    const auto days = userData->UserBeginnerMissionTable->GetAllData();
    const auto isReceived = [this](const MissionRow& row) {
        // The cast holds because this list comes from the model's beginnerMissions, which has no
        // rows for whole days.
        const auto& item = static_cast<const MissionItemData&>(*row);
        const auto record =
            userData->UserMissionTable->FindByMissionIdAndClosestLessThanEqualMissionSequenceNo(
                item.MissionId, item.SequenceNo);
        return record && record->MissionStatus == MissionStatus::Received;
    };
    // Missions and day rewards count alike. With 8 of 10 missions received and 2 of 3 day rewards
    // taken, the text reads 10/13.
    const auto done = std::ranges::count_if(beginnerMissions, isReceived) +
                      std::ranges::count_if(days, [](const auto& day) { return day->ReceivedNo != 0; });
    // Signed like the result of count_if, so that the comparison below does not mix signed and
    // unsigned.
    const auto all = static_cast<std::ptrdiff_t>(beginnerMissions.size() + days.size());
    progressText->SetText(std::to_string(done) + "<size=28>/" + std::to_string(all) + "</size>");
    if (isComplete)
        ShowCompleteBanner();
    // Without the test for all > 0, an empty list would count as finished, since 0 >= 0. As long
    // as no completion time has arrived, every refresh with nothing left asks again.
    if (!isComplete && all > 0 && done >= all)
        OnBeginnerMissionCompleteAPI();
}

void BeginnerMissionSceneView::ReceiveMissionReward(const MissionRow& row)
{
    // A mission is claimed at once, as a list of one.
    if (auto* mission = dynamic_cast<MissionItemData*>(row.Get()))
        return OnMissionGetRewardAPI({Own<MissionItemData>(mission)});
    // A day's reward has to be chosen first. The window gets the model's delegates, so the choice
    // goes there without coming back through the view.
    if (const auto* day = dynamic_cast<const DayCompleteMissionData*>(row.Get()))
        popUpContainer->CreatePopup<DayCompleteMissionRewardSelectPopUp>()->Init(
            day->BeginnerMissionDay, OnBeginnerMissionGetRewardAPI, OnOpenItemDetailsScene);
}

// A mission leads to where it can be done; the row for the day shows what the day would bring.
void BeginnerMissionSceneView::OnClickBeforeMissionClearButton(const MissionRow& row)
{
    if (auto* mission = dynamic_cast<MissionItemData*>(row.Get()))
        LoadMissionPurposeSceneAction(Own<MissionItemData>(mission));
    else
        OnOpenItemReceiveScene_CheckRewardBeforeMissionCompletion();
}

void BeginnerMissionSceneView::OnLongClickItemIcon(const MissionRow& row)
{
    // A day's row has no single reward to show, so a long press on it does nothing.
    if (const auto* item = dynamic_cast<const MissionItemData*>(row.Get()))
        rewardDetail.Open(item->DirectRewardGroupId, item->RewardItemPos, item->RewardObj.Get());
}

void BeginnerMissionSceneView::OpenMissionTutorialSlide(const MissionRow& row)
{
    auto* item = dynamic_cast<MissionItemData*>(row.Get());
    if (!item)
        return;
    const auto record = userData->UserMissionTable->FindByMissionIdAndClosestLessThanEqualMissionSequenceNo(
        item->MissionId, item->SequenceNo);
    // Stays empty unless the mission is in progress, so that the slides are given a way to start
    // it only then.
    Delegate<void()> start;
    if (record && record->MissionStatus == MissionStatus::InProgress)
        start = Bind(
            this, [this, mission = Own<MissionItemData>(item)] { LoadMissionPurposeSceneAction(mission); });
    tutorialUtil->OpenMissionSlides(item->MissionId, popUpContainer.Get(), std::move(start));
}

// Windows

void BeginnerMissionSceneView::OpenUnlockConditionRibbon(const MissionItemData& mission)
{
    popUpContainer->CreatePopup<BlackRibbon>()->Init(missionUtil->GetUnlockConditionText(mission));
}

void BeginnerMissionSceneView::OpenRewardReceivePopUp(std::vector<DirectRewardGroupId> groups)
{
    // The callback puts the day together again; that is when a row the model marked after a single
    // claim leaves the list.
    popUpContainer->CreatePopup<ZembriPassRewardReceivePass>()->OpenAchievementRewardPopup(
        groups, RewardReceivePopupType::BeginnerMission, false,
        Bind(this, [this] { OrganizedSelectedDayAction(); }));
}

void BeginnerMissionSceneView::OpenBeginnerMissionCompletePopUp()
{
    // The banner waits for this window's callback; on later openings UpdateProgress shows it
    // directly.
    popUpContainer->CreatePopup<BeginnerMissionCompletePopUp>()->Init(
        Bind(this, [this] { ShowCompleteBanner(); }));
}

/// The small visitor holds it up.
void BeginnerMissionSceneView::ShowCompleteBanner()
{
    // Can run more than once, since UpdateProgress calls it on every refresh after completion.
    missionCompleteBanner->SetActive(true);
    rareAnimator->GetNode().SetParent(visitorBehindBanner, false);
}

/// Whoever touches the small visitor sends it away for a while.
Task<> BeginnerMissionSceneView::OnClickRare()
{
    constexpr int NextAppearanceDuration = 3000;
    // A touch counts only in the loop animation, so one made while the visitor comes or goes does
    // not start a second round.
    if (rareAnimator->Current().name != "BeginnerMissionRare_loop")
        co_return;
    co_await rareAnimator->PlayToEnd("BeginnerMissionRare_out");
    // The token ties the wait to this view, which may be gone before the time is up.
    co_await engine::Delay(NextAppearanceDuration, DestroyToken());
    rareAnimator->Play("BeginnerMissionRare_in");
}

// Who knows whom

void BeginnerMissionScenePresenter::BindToModel()
{
    using View = BeginnerMissionSceneView;
    // What the model calls in the view. The model's AfterBind uses OnSetDayToggle straight away,
    // so this has to be done before it.
    auto* v = view.Get();
    model->OnSetDayToggle = Bind(v, &View::SetDayToggle);
    model->RefreshMissionInfoListAction = Bind(v, &View::RefreshMissionInfoList);
    model->ReduceMissionInfoListAction = Bind(v, &View::ReduceMissionInfoList);
    model->OnOpenUnlockConditionRibbon = Bind(v, &View::OpenUnlockConditionRibbon);
    model->OnOpenRewardReceivePopUp = Bind(v, &View::OpenRewardReceivePopUp);
    model->OnOpenBeginnerMissionCompletePopUp = Bind(v, &View::OpenBeginnerMissionCompletePopUp);
}

void BeginnerMissionScenePresenter::BindToView()
{
    using Model = BeginnerMissionSceneModel;
    auto* m = model.Get();
    // The whole list, not just the chosen day, because UpdateProgress counts over all days.
    view->SetMissions(model->GetBeginnerMissions());
    view->OrganizedDayMissionsAction = Bind(m, &Model::OrganizedDayMissions);
    view->OrganizedSelectedDayAction = Bind(m, &Model::OrganizedSelectedDay);
    view->FetchMissionsAction = Bind(m, &Model::FetchMissions);
    view->OnMissionGetRewardAPI = Bind(m, &Model::MissionGetRewardAPI);
    view->OnBeginnerMissionCompleteAPI = Bind(m, &Model::BeginnerMissionCompleteAPI);
    view->OnBeginnerMissionGetRewardAPI = Bind(m, &Model::BeginnerMissionGetRewardAPI);
    view->OnOpenItemReceiveScene_CheckRewardBeforeMissionCompletion =
        Bind(m, &Model::OpenItemReceiveScene_CheckRewardBeforeMissionCompletion);
    view->OnOpenItemReceiveScene_ConfirmMissionReward =
        Bind(m, &Model::OpenItemReceiveScene_ConfirmMissionReward);
    view->OnOpenItemDetailsScene = Bind(m, &Model::OpenItemDetailsScene);
    view->LoadMissionPurposeSceneAction = Bind(m, &Model::LoadMissionPurposeScene);
}

void BeginnerMissionSceneLifeTimeScope::Configure(Container& builder)
{
    MVPLifetimeScope::Configure(builder);
    // The view is already part of the scene, so it is found and registered as it is, under its
    // class and its interface.
    builder.RegisterInstance<BeginnerMissionSceneView, IBeginnerMissionSceneView>(
        GetScene()->FindComponent<BeginnerMissionSceneView>(true));
}

} // namespace k7n::Home
