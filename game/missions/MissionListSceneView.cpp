/*
 * Draws the mission screen: it picks the tab to open, filters the model's rows for it, keeps
 * badges and remaining time up to date, and turns taps into claims or changes of screen. OpenTab
 * and RefreshMissionInfoList lead to SetContentOfMissionDisplayTab, which fills the list from
 * missionDataList. What has to outlast the screen is kept in the scene data pack, and the scroll
 * position in the user's mission table, where a drawing of the list uses it up. The presenter ties
 * view and model together by delegates in both directions, and these must be bound before either
 * side calls an action.
 */
#include "client/assets/ResourceManager.h"
#include "client/frame/ErrorManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/packs/Menu.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/HomeInfoBar.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "game/missions/MissionListScene.h"
#include "schema/ITable.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Events.h"
#include "schema/master/Missions.h"

#include <algorithm>

namespace k7n::Home {

REGISTER_COMPONENT(MissionListSceneView, View, labelReturnButton, homeInfoBar, receiveAllButton, tabs,
                   extraTabLock, missionContentLoop, specialMissionContentLoop, zembriPassMissionController,
                   missionArea, head, emptyText, defaultBg, eventBg, remainTimeArea, remainTimeText,
                   popUpContainer, defaultCanvasFadeController)
REGISTER_COMPONENT(MissionListSceneLifeTimeScope, MVPLifetimeScope)

using Tab = MissionSceneTab;

namespace {

/// The two number their tabs alike, but for one.
MissionDisplayTab DisplayTabOf(Tab tab)
{
    // The cast relies on equal numbers in both enums, so a value added to one needs its match in
    // the other. RowsOf turns the pass tab away before it asks here, so Daily never stands in for
    // it there.
    return tab == Tab::Zembri ? MissionDisplayTab::Daily : static_cast<MissionDisplayTab>(tab);
}

} // namespace

// Gives a text id and the number to put into it, using the largest unit that fits and dropping the
// rest. 1 day 23 hours gives {100039, 1}, 23 hours 59 minutes {100040, 23} and 40 seconds {100041,
// 0}.
std::pair<int, int> MissionTimeText(engine::TimeSpan left, MissionRemainTimeType type)
{
    constexpr int aYear = 365;
    // From 365 days on no number is given: 364 days still gives {100039, 364}, 365 gives {100038,
    // 0}.
    if (left.Days() >= aYear)
        return {100038, 0};
    if (left.Days() >= 1)
        return {100039, left.Days()};
    if (left.Hours() >= 1)
        return {100040, left.Hours()};
    // Asked in ticks, because 30 seconds past the end is still 0 in minutes and would pass for
    // time left.
    if (left.ticks < 0)
        return {type == MissionRemainTimeType::Event ? 70100023 : 100042, 0};
    return {100041, left.Minutes()};
}

// The screen

void MissionListSceneView::Initialize()
{
    dataPack = &sceneDataPack->GetData<MissionListSceneDataPack>();
    below = ScreenBelow();
    // Stays true until the mission list is first drawn without a claimed row. Until then the pass
    // doesn't jump to its current step and the list isn't scrolled from here.
    isReturning = sceneDataPack->hasComeBack;
    labelReturnButton->SetCallBack(Bind(this, [this] { ReturnSceneAction(); }));
    receiveAllButton->OnClick.Set(Bind(this, &MissionListSceneView::OnClickReceiveAllButton));
    // The handlers go by position: claim, go to the mission, long press on the icon, and release,
    // which closes what the long press opened.
    missionContentLoop->Init({}, {Bind(this, &MissionListSceneView::OnClickSingleMissionGetRewardButton),
                                  Bind(this, &MissionListSceneView::LoadMissionPurposeScene),
                                  Bind(this, &MissionListSceneView::OnLongClickItemIcon),
                                  Bind(this, [this](const MissionRow&) { rewardDetail.Close(); })});
    specialMissionContentLoop->Init({}, {Bind(this, &MissionListSceneView::OnClickSpecialMissionContent)});
    rewardDetail.ShowAll =
        Bind(this, [this](DirectRewardGroupId group) { LoadItemReceiveScene_OfConfirmRewardAction(group); });
    // The position is saved before the card screen covers the list, so that it can be put back
    // later.
    rewardDetail.ShowCard = Bind(this, [this](CharacterCardId card) {
        SaveContentPosY();
        LoadCardDetailSceneAction(card);
    });
    // Each callback holds its own copy of the tab. The toggle's new state is ignored, since
    // OpenTab sets all toggles itself.
    for (MissionDisplayToggle& each : tabs)
        each.toggle->Onclick = Bind(this, [this, tab = each.tab](bool) { OnClickTab(tab); });
    InitText();
    InitInfoBar();
}

void MissionListSceneView::InitText()
{
    textUtil->SetLabelText(labelReturnButton->TitleText(), IsEvent() ? 10500029 : 10500003);
    // OpenTab sets this label again, because an opened campaign puts its title there.
    textUtil->SetLabelText(labelReturnButton->LabelText(), IsEvent() ? 10500030 : 10500004);
    if (IsEvent()) {
        labelReturnButton->UpdateButtonType(ViewType::Event, HelpViewScene::EventMission);
        labelReturnButton->RefreshButtonCallBack();
    }
}

void MissionListSceneView::InitInfoBar()
{
    using Type = HomeInfoBarContentType;
    if (IsEvent())
        homeInfoBar->InitializeForEvent();
    else
        homeInfoBar->Initialize({{.type = Type::Stamina, .isActionButton = true},
                                 {.type = Type::Crystal, .isActionButton = true},
                                 {.type = Type::Money, .isActionButton = true}});
}

void MissionListSceneView::AfterBind()
{
    if (!IsEvent())
        tutorialUtil->OpenTutorialSlide(TutorialSlideCode::Shop, popUpContainer.Get());
    defaultCanvasFadeController->Show().Forget();
}

bool MissionListSceneView::IsEvent() const
{
    return dataPack->MissionSceneType == MissionSceneType::Event;
}

// The screen can stay open past the end of its event. Rewards are then no longer offered:
// Receivable gives nothing and the button for receiving all is hidden.
bool MissionListSceneView::IsEventEnd() const
{
    return IsEvent() && missionUtil->IsEventEndByMission(dataPack->EventId);
}

// A tab that isn't in the list gives the first one, so callers need no check of their own. The
// list itself must not be empty.
MissionListSceneView::MissionDisplayToggle& MissionListSceneView::TabOf(MissionSceneTab tab)
{
    const auto found = std::ranges::find(tabs, tab, &MissionDisplayToggle::tab);
    return found == tabs.end() ? tabs.front() : *found;
}

// Called at the end of the model's AfterBind, when rows and campaigns have been handed over. Which
// toggles show is settled first, then a tab is opened.
void MissionListSceneView::InitMissionListWindow()
{
    const auto show = [this](MissionSceneTab tab, bool isShown) {
        TabOf(tab).toggle->GetNode().SetActive(isShown);
    };
    show(MissionSceneTab::Special, !IsEvent() && IsOpenSpecialMission());
    show(MissionSceneTab::Zembri, !IsEvent() && IsOpenZembriPass());
    show(MissionSceneTab::Extra, IsEvent());
    defaultBg->SetActive(!IsEvent());
    eventBg->GetNode().SetActive(IsEvent());
    if (IsEvent())
        SetBg().Forget();
    SetOpenedTab();
    // Can come after the tab is opened, because OnClickTab reads the lock and OpenTab doesn't.
    UnlockEventExtraMissionAction();
}

// Runs beside the rest, so the screen is usable before the picture arrives. Without an event row,
// a file name or a loaded picture the present background stays. The name is copied, so the load
// doesn't depend on the master row during the wait.
Task<> MissionListSceneView::SetBg()
{
    const auto* event = table->MstEventATable->TryFindByEventId(dataPack->EventId);
    if (!event || event->BackGroundFileName.empty())
        co_return;
    const auto picture = co_await ResourceManager::LoadAsync<engine::Sprite>(
        std::string(event->BackGroundFileName), DestroyToken());
    if (picture)
        eventBg->SetSprite(picture);
}

void MissionListSceneView::Refresh()
{
    // Has to come first, since SetOpenedTab redraws the list and takes the position from the
    // table.
    SaveContentPosY();
    OrganizeOnlyMissionDataAction();
    OrganizeSpecialMissionAction();
    // The last campaign may have ended while another screen was in front, so the toggle is decided
    // anew before a tab is chosen.
    TabOf(MissionSceneTab::Special).toggle->GetNode().SetActive(!IsEvent() && IsOpenSpecialMission());
    SetOpenedTab();
    UnlockEventExtraMissionAction();
    FetchMissionsAction();
    if (!IsEvent()) {
        musicUtil->PlayHomeMusic().Forget();
        return;
    }
    const auto event = eventUtil->GetValidEventData(dataPack->EventId, EventStartTimeType::EventNotice,
                                                    EventEndTimeType::EventEnd, true);
    // An event that isn't valid now or has no cue starts no music here.
    if (event && event->event_A_MusicCueId != MusicCueId{})
        musicUtil->PlayMusicAudio(event->event_A_MusicCueId, std::string(), std::string()).Forget();
}

void MissionListSceneView::SetCanvas(bool isShown)
{
    defaultCanvasFadeController->GetNode().SetActive(isShown);
    defaultBg->SetActive(isShown && !IsEvent());
    eventBg->GetNode().SetActive(isShown && IsEvent());
}

/// In a moment: the screen below may be on its way out, too.
static Task<> RefreshLater(Ref<IPresenter> below)
{
    // A free function with its own reference, because the view that starts it is being destroyed
    // and can't be used after the wait. The reference is tested once the frame has passed.
    co_await engine::NextFrame();
    if (below)
        below->Refresh();
}

void MissionListSceneView::OnDestroy()
{
    if (isRefreshHome && below)
        RefreshLater(below).Forget();
}

// Tabs

void MissionListSceneView::OnClickTab(MissionSceneTab tab)
{
    // The tap may have switched the toggles already, so both are put back. Pack, position and open
    // tab stay as they were.
    if (tab == MissionSceneTab::Extra && !isUnlockEventExtraMission) {
        TabOf(currentOpenTab).toggle->SetIsOn(true);
        TabOf(tab).toggle->SetIsOn(false);
        return OpenBlackRibbon(textUtil->GetText(10500052));
    }
    // A tap starts the tab afresh, so all that could be reopened is dropped first. That is also
    // how a tap on the special tab leads from one campaign back to the list of campaigns.
    userData->UserMissionTable->SetContentPosY(0);
    dataPack->LastOpenedTab = tab;
    dataPack->LastOpenedMissionItemData = nullptr;
    dataPack->LastOpenedSpecialMissionData.reset();
    currentSelectingSpecialMission.reset();
    OpenTab(tab);
}

// Shared by taps, by reopening and by ShowTabAnew. It doesn't touch the pack and doesn't ask
// whether the tab may be opened; the callers do that.
void MissionListSceneView::OpenTab(MissionSceneTab tab)
{
    for (MissionDisplayToggle& other : tabs)
        other.toggle->SetIsOn(other.tab == tab);
    // Set before the branches, since the pass controller's callback and
    // SetContentOfMissionDisplayTab both read it.
    currentOpenTab = tab;
    textUtil->SetLabelText(labelReturnButton->LabelText(), IsEvent() ? 10500030 : 10500004);
    // Hidden for every tab at first; SetRemainTimeText shows it again where there is a time to
    // tell.
    remainTimeArea->SetActive(false);
    receiveAllButton->GetNode().SetActive(tab != MissionSceneTab::Achievement);
    if (tab == MissionSceneTab::Zembri) {
        ShowAreas(true, false);
        zembriPassMissionController->SetReceiveAllButtonEnable();
    } else if (tab == MissionSceneTab::Special && !currentSelectingSpecialMission) {
        ShowCampaigns();
    } else if (tab == MissionSceneTab::Special) {
        OnClickSpecialMissionContent(*currentSelectingSpecialMission);
    } else {
        ShowAreas(false, false);
        SetContentOfMissionDisplayTab();
        // The time is asked for before ShowHead, which looks at whether the time area is on. On
        // the achievement tab outside an event there is neither button nor time, so the head goes.
        tab == MissionSceneTab::Daily ? CalculateDailyRemainingTimeAction()
                                      : CalculateEventRemainingTimeInCaseOfEventAction();
        ShowHead();
    }
    UpdateAllTabClearCount();
}

void MissionListSceneView::ShowHead()
{
    head->SetActive(receiveAllButton->GetNode().IsActiveSelf() || remainTimeArea->IsActiveSelf());
}

void MissionListSceneView::ShowAreas(bool isPass, bool isCampaigns)
{
    // Shows one of three: the pass, the list of campaigns, or the mission rows when both flags are
    // false. The text for an empty list belongs to the rows, so the other two switch it off.
    missionArea->SetActive(!isPass);
    zembriPassMissionController->GetNode().SetActive(isPass);
    missionContentLoop->GetNode().SetActive(!isPass && !isCampaigns);
    specialMissionContentLoop->GetNode().SetActive(isCampaigns);
    if (isPass || isCampaigns)
        emptyText->SetActive(false);
}

void MissionListSceneView::ShowCampaigns()
{
    // There is nothing to receive at once until a campaign is chosen; OnClickSpecialMissionContent
    // brings the button back.
    receiveAllButton->GetNode().SetActive(false);
    ShowAreas(false, true);
}

void MissionListSceneView::OnClickSpecialMissionContent(const SpecialMissionData& campaign)
{
    if (campaign.specialTabTypeCode != SpecialTabTypeCode::Campaign)
        return;
    // Kept here to filter rows and in the pack for a later return. OpenTab passes in the very
    // value this member holds, so the member must not be reset while campaign is still used below.
    currentSelectingSpecialMission = campaign;
    dataPack->LastOpenedSpecialMissionData = campaign;
    const auto* master = table->MstCampaignTable->TryFindByCampaignId(static_cast<CampaignId>(campaign.Id));
    labelReturnButton->LabelText()->SetText(master ? std::string(master->CampaignTitle) : std::string());
    receiveAllButton->GetNode().SetActive(true);
    ShowHead();
    ShowAreas(false, false);
    SetContentOfMissionDisplayTab();
    // For an eternal campaign the time area stays hidden, as OpenTab left it.
    if (!missionUtil->CheckEternalSpecialMission(campaign))
        CalculateSpecialRemainingTimeAction(campaign.endTime);
}

/// A row whose reward was just received leaves; else the list stands where it was left.
void MissionListSceneView::SetContentOfMissionDisplayTab()
{
    const MissionItems items = RowsOf(currentOpenTab, currentSelectingSpecialMission);
    emptyText->SetActive(items.empty());
    SetReceiveAllButtonEnable(!Receivable(items).empty());
    std::vector<MissionRow> rows(items.begin(), items.end());
    // Taken and cleared in one step, so the row leaves once and the next drawing is an ordinary
    // one.
    if (const MissionRow received = std::exchange(completeMission, nullptr)) {
        missionContentLoop->ReduceContentInfo(std::move(rows), received).Forget();
    } else {
        if (!missionContentLoop->ShowAgain(rows))
            missionContentLoop->RefreshInfoList(std::move(rows));
        if (!std::exchange(isReturning, false)) // Then the list does so by itself.
            missionContentLoop->SetContentPosY(userData->UserMissionTable->GetContentPosY());
    }
    // The position serves one drawing. Whoever redraws and wants the list to stay in place has to
    // call SaveContentPosY before, as Refresh, ShowTabAnew and the model's FetchAndShow do.
    userData->UserMissionTable->SetContentPosY(0);
}

/// What was open may be over by now.
void MissionListSceneView::SetOpenedTab()
{
    const MissionSceneTab last = dataPack->LastOpenedTab;
    currentSelectingSpecialMission.reset();
    if (!CanReopen(last)) {
        // The saved position belongs to the list that can't be reopened, so the daily tab starts
        // at its top.
        userData->UserMissionTable->SetContentPosY(0);
        return OpenTab(MissionSceneTab::Daily);
    }
    // Without a campaign in the pack the special tab opens with the list of campaigns.
    if (last == MissionSceneTab::Special)
        currentSelectingSpecialMission = dataPack->LastOpenedSpecialMissionData;
    OpenTab(last);
}

bool MissionListSceneView::CanReopen(MissionSceneTab tab) const
{
    if (tab == MissionSceneTab::None)
        return false;
    // The pass is settled before the mission in the pack is looked at, as that may stem from an
    // earlier visit to another tab.
    if (tab == MissionSceneTab::Zembri)
        return !IsEvent() && IsOpenZembriPass();
    const auto& item = dataPack->LastOpenedMissionItemData;
    if (item && !IsOpenTargetMission(*item))
        return false;
    const auto& campaign = dataPack->LastOpenedSpecialMissionData;
    // If campaign 7 was open and has ended while campaign 8 still runs, the special tab exists but
    // isn't reopened, and the daily one comes instead. With no campaign noted, one that runs is
    // enough.
    return tab != MissionSceneTab::Special ||
           (IsOpenSpecialMission() && (!campaign || IsOpenCampaign(campaign->Id)));
}

bool MissionListSceneView::IsRunning(const MstMission& mission) const
{
    return TimeManager::ValidTimeCheck(mission.StartTime, mission.EndTime);
}

// The id must come from something of the type Campaign, as the same field holds an event id for
// event missions.
bool MissionListSceneView::IsOpenCampaign(SpecialTabTargetId id) const
{
    const auto* campaign = table->MstCampaignTable->TryFindByCampaignId(static_cast<CampaignId>(id));
    return campaign && TimeManager::ValidTimeCheck(campaign->StartTime, campaign->EndTime);
}

// Mission and campaign must both be within their times: a mission that runs until day 10 in a
// campaign that ended on day 5 doesn't keep the tab on day 7.
bool MissionListSceneView::IsOpenSpecialMission() const
{
    return std::ranges::any_of(userData->UserMissionTable->GetAllData(), [this](const auto& record) {
        const auto* mission = table->MstMissionTable->TryFindByMissionId(record->MissionId);
        return mission && mission->MissionDisplayTab == MissionDisplayTab::Special &&
               mission->SpecialTabTypeCode == SpecialTabTypeCode::Campaign && IsRunning(*mission) &&
               IsOpenCampaign(mission->SpecialTabTargetId);
    });
}

bool MissionListSceneView::IsOpenZembriPass() const
{
    return missionUtil->GetActiveZembriPassMissionData() != nullptr;
}

bool MissionListSceneView::IsOpenTargetMission(const MissionItemData& info) const
{
    const auto* mission = table->MstMissionTable->TryFindByMissionId(info.MissionId);
    if (!mission || !IsRunning(*mission))
        return false;
    // The type says which table the target id belongs to. Missions of neither type have no second
    // period to check, so their own times decide.
    if (mission->SpecialTabTypeCode == SpecialTabTypeCode::Campaign)
        return IsOpenCampaign(mission->SpecialTabTargetId);
    if (mission->SpecialTabTypeCode != SpecialTabTypeCode::Event)
        return true;
    const auto* event =
        table->MstEventTable->TryFindByEventId(static_cast<EventId>(mission->SpecialTabTargetId));
    return event && TimeManager::ValidTimeCheck(event->StartTime, event->EndTime);
}

void MissionListSceneView::SetExtraTabUnlockText(bool isUnlocked)
{
    // The flag stops taps in OnClickTab and the picture shows the lock, so the two are set
    // together.
    isUnlockEventExtraMission = isUnlocked;
    extraTabLock->SetActive(!isUnlocked);
}

void MissionListSceneView::SetRemainTimeText(engine::TimeSpan left, MissionRemainTimeType type)
{
    const auto [textId, number] = MissionTimeText(left, type);
    // For 2 days and 5 hours the text is 100039 and 2 takes the place of {0}, with its size and
    // colour around it.
    const StringReplaceParam value{"{0}", "<space=8><color=#FFFFFF><size=26>" + std::to_string(number) +
                                              "</size></color><space=8>"};
    remainTimeArea->SetActive(true);
    textUtil->SetLabelText(remainTimeText, textId, {&value, 1});
}

// Rows

void MissionListSceneView::RefreshMissionList()
{
    // The pass has its own data, so on its tab the mission rows are not rebuilt.
    if (currentOpenTab == MissionSceneTab::Zembri)
        return OrganizeZembriPassMissionAction();
    OrganizeMissionAction();
    OrganizeSpecialMissionAction();
}

void MissionListSceneView::RefreshMissionInfoList(const MissionItems& rows)
{
    // Stored even when the rows aren't in front, because the badges and the next tab to be opened
    // read them.
    missionDataList = rows;
    // On the pass or the list of campaigns the rows are hidden, and drawing them could switch the
    // text for an empty list on over the other content. Just the badges are counted then.
    const bool isListShown = currentOpenTab != MissionSceneTab::Zembri &&
                             (currentOpenTab != MissionSceneTab::Special || currentSelectingSpecialMission);
    if (isListShown)
        SetContentOfMissionDisplayTab();
    UpdateAllTabClearCount();
}

void MissionListSceneView::RefreshSpecialMissionInfoList(std::vector<SpecialMissionData> campaigns)
{
    specialMissionContentLoop->RefreshInfoList(std::move(campaigns));
}

/// On the special tab those of one campaign, or without any those of all.
MissionItems MissionListSceneView::RowsOf(MissionSceneTab tab, const Campaign& campaign) const
{
    MissionItems rows;
    for (const auto& item : missionDataList) {
        const auto* mission = table->MstMissionTable->TryFindByMissionId(item->MissionId);
        if (!mission || tab == MissionSceneTab::Zembri || mission->MissionDisplayTab != DisplayTabOf(tab))
            continue;
        // Id and type are both compared, because an event and a campaign may have the same number.
        // The rows keep the order the model gave them.
        if (tab != MissionSceneTab::Special || !campaign ||
            (mission->SpecialTabTargetId == campaign->Id &&
             mission->SpecialTabTypeCode == campaign->specialTabTypeCode))
            rows.push_back(item);
    }
    return rows;
}

std::vector<MissionIdentifier> MissionListSceneView::Receivable(const MissionItems& rows) const
{
    std::vector<MissionIdentifier> steps;
    if (IsEventEnd())
        return steps;
    for (const auto& item : rows) {
        const auto record =
            userData->UserMissionTable->FindByMissionIdAndClosestLessThanEqualMissionSequenceNo(
                item->MissionId, item->SequenceNo);
        // The step claimed is the one in the record, not the one in the row, which may be a later
        // step shown in place of a hidden one.
        if (record && record->MissionStatus == MissionStatus::Complete)
            steps.push_back({record->MissionId, record->MissionSequenceNo});
    }
    return steps;
}

void MissionListSceneView::SetReceiveAllButtonEnable(bool isEnabled)
{
    isEnabled && !IsEventEnd() ? receiveAllButton->ShowButton() : receiveAllButton->HideButton();
}

void MissionListSceneView::UpdateAllTabClearCount()
{
    for (MissionDisplayToggle& each : tabs) {
        if (each.tab == MissionSceneTab::Zembri)
            continue; // The pass counts by itself.
        // Passing no campaign counts the whole special tab, whichever campaign is open. Missions
        // whose campaign is over are then taken out, since the player can't get to them any more.
        MissionItems rows = RowsOf(each.tab, {});
        if (each.tab == MissionSceneTab::Special)
            std::erase_if(rows, [this](const auto& item) { return !IsOpenTargetMission(*item); });
        each.badge->Show(static_cast<int>(Receivable(rows).size()));
    }
}

void MissionListSceneView::UpdateZembriPassMissionClearCount(int count)
{
    TabOf(MissionSceneTab::Zembri).badge->Show(count);
}

void MissionListSceneView::OnClickSingleMissionGetRewardButton(const MissionRow& row)
{
    const auto* item = dynamic_cast<const MissionItemData*>(row.Get());
    const MissionItems one{Own<MissionItemData>(dynamic_cast<MissionItemData*>(row.Get()))};
    // A row of another kind leaves a null entry in one, so Receivable, which reads each entry, is
    // called just for mission rows.
    auto steps = item ? Receivable(one) : std::vector<MissionIdentifier>();
    if (steps.empty())
        return ShowTabAnew();
    // The callback runs after a successful claim only. It holds the row until then and notes it in
    // completeMission, so that the next drawing of the list takes it out.
    MissionGetRewardAPIAction(std::move(steps), Bind(this, [this, row] {
                                  completeMission = row;
                                  UpdateAllTabClearCount();
                              }));
}

void MissionListSceneView::OnClickReceiveAllButton()
{
    if (currentOpenTab == MissionSceneTab::Zembri)
        return zembriPassMissionController->OnClickReceiveAllButton();
    if (currentOpenTab == MissionSceneTab::Achievement)
        return;
    // Worked out again at the tap, as things may have changed since the button was shown. It
    // covers the rows of the open tab, and within the special tab those of the open campaign.
    auto steps = Receivable(RowsOf(currentOpenTab, currentSelectingSpecialMission));
    if (steps.empty())
        return ShowTabAnew();
    MissionGetRewardAPIAction(std::move(steps), Bind(this, &MissionListSceneView::UpdateAllTabClearCount));
}

/// The event has ended while its rewards were in sight.
void MissionListSceneView::ShowTabAnew()
{
    // Saved first, because OpenTab redraws the list and would otherwise start it at the top.
    SaveContentPosY();
    OpenTab(currentOpenTab);
}

void MissionListSceneView::OnLongClickItemIcon(const MissionRow& row)
{
    if (const auto* item = dynamic_cast<const MissionItemData*>(row.Get()))
        rewardDetail.Open(item->DirectRewardGroupId, item->RewardItemPos, item->RewardObj.Get());
}

/// Another list starts at its top.
void MissionListSceneView::SaveContentPosY()
{
    const bool isShown = missionContentLoop->GetNode().IsActiveSelf();
    userData->UserMissionTable->SetContentPosY(isShown ? missionContentLoop->GetContentPosY() : 0);
}

void MissionListSceneView::LoadMissionPurposeScene(const MissionRow& row)
{
    auto* item = dynamic_cast<MissionItemData*>(row.Get());
    if (!item)
        return;
    // The list is still in front here, so its position can be read. Tab and campaign go along for
    // the model to put into the pack.
    SaveContentPosY();
    LoadMissionPurposeSceneAction(Own<MissionItemData>(item), currentOpenTab, currentSelectingSpecialMission);
}

// The pass

void MissionListSceneView::InitZembriPassMissionController()
{
    ZembriPassMissionController& pass = *zembriPassMissionController;
    // The controller may report while another tab is open. The button is shared by the tabs, so
    // such a report must not change it.
    pass.SetReceiveAllButtonEnableAction = Bind(this, [this](bool isEnabled) {
        if (currentOpenTab == MissionSceneTab::Zembri)
            SetReceiveAllButtonEnable(isEnabled);
    });
    pass.UpdateZembriPassMissionClearCountAction =
        Bind(this, &MissionListSceneView::UpdateZembriPassMissionClearCount);
    // These are handed on as they are now, so BindToView must have run before, and binding them
    // anew later wouldn't reach the controller.
    pass.ZembriPassMissionGetRewardAPIAction = ZembriPassMissionGetRewardAPIAction;
    pass.LoadPurchaseZembriPassShopAction = LoadPurchaseZembriPassShopAction;
    pass.LoadPurchaseZembriPassSceneWithPopUpAction = LoadPurchaseZembriPassSceneWithPopUpAction;
    pass.OnLongClickItemIconAction =
        Bind(this, [this](DirectRewardGroupId group, engine::Vec2 position, engine::Node* pressed) {
            rewardDetail.Open(group, position, pressed);
        });
    pass.OnReleaseLongClickItemIconAction = Bind(this, [this] { rewardDetail.Close(); });
    // Comes last, so that the controller starts with all its callbacks in place.
    pass.Init();
}

void MissionListSceneView::RefreshZembriPassMissionInfoList(std::vector<ZembriPassMissionListData> steps)
{
    zembriPassMissionController->RefreshInfoList(std::move(steps));
    // On a return the pass isn't moved to its current step. The flag is still set at this point,
    // because the model sends the steps before a tab is opened.
    if (!isReturning)
        zembriPassMissionController->ShowCurrentStep();
}

void MissionListSceneView::UpdateZembriPassMission()
{
    // The season may end while the screen is open; then there is nothing to update.
    if (IsOpenZembriPass())
        zembriPassMissionController->UpdateZembriPassMission();
}

// Notices

void MissionListSceneView::OpenBlackRibbon(std::string_view text)
{
    popUpContainer->CreatePopup<BlackRibbon>()->Init(text);
}

void MissionListSceneView::OpenUnlockConditionRibbon(const MissionItemData& info)
{
    OpenBlackRibbon(missionUtil->GetUnlockConditionText(info));
}

void MissionListSceneView::OpenExtraMissionUnlockWindow()
{
    constexpr int title = 100009, unlocked = 10400016, ok = 100045;
    errorManager->ShowWindow(PopUpType::Default, {.titleText = textUtil->GetText(title),
                                                  .wintext = textUtil->GetText(unlocked),
                                                  .Button2Text = textUtil->GetText(ok),
                                                  .Button2Se = CommonSE::Close});
}

void MissionListSceneView::OpenPersonalSongUnlockPopUp(std::vector<MusicId> songs, Delegate<void()> onClose)
{
    // onClose carries on the model's chain after a claim. If it were dropped, the story check and
    // the rebuilding of the lists would not follow.
    musicUtil->OpenPersonalSongUnlockPopUp(popUpContainer.Get(), std::move(songs), std::move(onClose),
                                           PersonalSongUnlockPopUpLayout::Mission);
}

// Who knows whom

void MissionListScenePresenter::BindToModel()
{
    // The model calls these without testing them, so a new action needs its line here before the
    // model's AfterBind runs.
    auto* v = view.Get();
    model->InitMissionListWindowAction = Bind(v, &MissionListSceneView::InitMissionListWindow);
    model->InitZembriPassMissionControllerAction =
        Bind(v, &MissionListSceneView::InitZembriPassMissionController);
    model->SetRemainTimeTextAction = Bind(v, &MissionListSceneView::SetRemainTimeText);
    model->OnOpenUnlockConditionRibbon = Bind(v, &MissionListSceneView::OpenUnlockConditionRibbon);
    model->OpenExtraMissionUnlockWindowAction = Bind(v, &MissionListSceneView::OpenExtraMissionUnlockWindow);
    model->OnOpenPersonalSongUnlockPopUp = Bind(v, &MissionListSceneView::OpenPersonalSongUnlockPopUp);
    model->SetExtraTabUnlockTextAction = Bind(v, &MissionListSceneView::SetExtraTabUnlockText);
    model->SetMissionInfoListAction = Bind(v, &MissionListSceneView::SetMissionInfoList);
    model->RefreshMissionInfoListAction = Bind(v, &MissionListSceneView::RefreshMissionInfoList);
    model->RefreshSpecialMissionInfoListAction =
        Bind(v, &MissionListSceneView::RefreshSpecialMissionInfoList);
    model->RefreshZembriPassMissionInfoListAction =
        Bind(v, &MissionListSceneView::RefreshZembriPassMissionInfoList);
    model->UpdateZembriPassMissionAction = Bind(v, &MissionListSceneView::UpdateZembriPassMission);
    model->SaveContentPosYAction = Bind(v, &MissionListSceneView::SaveContentPosY);
}

void MissionListScenePresenter::BindToView()
{
    using Model = MissionListSceneModel;
    // The other direction, from taps and redraws to the model. InitZembriPassMissionController
    // passes three of these on to the pass controller.
    auto* m = model.Get();
    view->CalculateDailyRemainingTimeAction = Bind(m, &Model::CalculateDailyRemainingTime);
    view->CalculateSpecialRemainingTimeAction = Bind(m, &Model::CalculateSpecialRemainingTime);
    view->CalculateEventRemainingTimeInCaseOfEventAction =
        Bind(m, &Model::CalculateEventRemainingTimeInCaseOfEvent);
    view->UnlockEventExtraMissionAction = Bind(m, &Model::UnlockEventExtraMission);
    view->MissionGetRewardAPIAction = Bind(m, &Model::MissionGetRewardAPI);
    view->FetchMissionsAction = Bind(m, &Model::FetchMissions);
    view->OrganizeMissionAction = Bind(m, &Model::OrganizeMission);
    view->OrganizeOnlyMissionDataAction = Bind(m, &Model::OrganizeOnlyMissionData);
    view->OrganizeSpecialMissionAction = Bind(m, &Model::OrganizeSpecialMission);
    view->OrganizeZembriPassMissionAction = Bind(m, &Model::OrganizeZembriPassMission);
    view->LoadMissionPurposeSceneAction = Bind(m, &Model::LoadMissionPurposeScene);
    view->LoadItemReceiveScene_OfConfirmRewardAction = Bind(m, &Model::LoadItemReceiveScene_OfConfirmReward);
    view->LoadPurchaseZembriPassShopAction = Bind(m, &Model::LoadPurchaseZembriPassScene);
    view->LoadPurchaseZembriPassSceneWithPopUpAction = Bind(m, &Model::LoadPurchaseZembriPassSceneWithPopUp);
    view->LoadCardDetailSceneAction = Bind(m, &Model::LoadCardDetailScene);
    view->ReturnSceneAction = Bind(m, &Model::ReturnScene);
    view->ZembriPassMissionGetRewardAPIAction = Bind(m, &Model::ZembriPassMissionGetRewardAPI);
}

void MissionListSceneLifeTimeScope::Configure(Container& builder)
{
    MVPLifetimeScope::Configure(builder);
    // Registers the view that already stands in the scene, under its class and its interface,
    // instead of having one made.
    builder.RegisterInstance<MissionListSceneView, IMissionListSceneView>(
        GetScene()->FindComponent<MissionListSceneView>(true));
}

} // namespace k7n::Home
