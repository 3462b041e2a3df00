/*
 * Decides which mission rows, campaigns and pass steps the mission screen shows, and carries a
 * reward claim from the server call to the screens that follow. Rows come from joining the user's
 * mission records with the master tables, and results reach the view through action delegates.
 * Initialize has to run first, since it sets pack, which other methods read and write. A claim
 * runs through Claim, SendClaim and ShowRewards; AfterItemReceiveScene then starts the steps that
 * end in rebuilding the mission and campaign lists. While the server is asked, the refreshable
 * flag on the user's mission table holds that rebuilding back.
 */
#include "client/frame/CardData.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Events.h"
#include "client/frame/packs/Shops.h"
#include "client/frame/packs/Stories.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/MusicUtil.h"
#include "client/net/Endpoints.h"
#include "client/ui/Sound.h"
#include "client/user/RewardUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Finally.h"
#include "engine/core/Log.h"
#include "engine/core/Once.h"
#include "game/missions/MissionListScene.h"
#include "game/missions/MissionUtil.h"
#include "schema/ITable.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Events.h"
#include "schema/master/Missions.h"
#include "schema/messages/GameInfo.h"

#include <algorithm>
#include <array>

namespace k7n::Home {

void MissionListSceneModel::Initialize()
{
    pack = &sceneDataPack->GetData<MissionListSceneDataPack>();
    // Kept because the daily countdown runs to the end of the game day in which the screen was
    // opened. If the day turns meanwhile, the time left goes below zero instead of jumping to the
    // next day.
    sceneOpenedDateTime = TimeManager::GetActualServerTime();
}

/// Who comes back from where a mission was done wants to see what it has brought.
Task<> MissionListSceneModel::LoadSceneResource()
{
    // LoadMissionPurposeScene and OpenPassShop clear IsFirstOpen just before they leave, so a
    // return from there fetches, while a first opening uses what the user tables hold.
    if (!pack->IsFirstOpen)
        co_await Fetch();
}

Task<> MissionListSceneModel::Fetch()
{
    const GameInfoInParam missions{
        .GameInfoCodes = {GameInfoCode::MissionInfo, GameInfoCode::ZembriPassMissionInfo}};
    co_await apiManager->Send(engine::New<GameInfoAPI>(missions), {.isLoading = false});
}

Task<> MissionListSceneModel::FetchAndShow()
{
    co_await Fetch();
    // The position is saved after the wait, because the player may scroll during it, and before
    // the rebuild, which reads it back.
    SaveContentPosYAction();
    OrganizeAll();
}

void MissionListSceneModel::OrganizeAll()
{
    OrganizeMission();
    OrganizeSpecialMission();
    if (missionUtil->GetActiveZembriPassMissionData())
        OrganizeZembriPassMission();
}

// The order matters. The pass controller gets its delegates before its steps, and rows are handed
// over before InitMissionListWindowAction, which picks a tab and draws from them.
void MissionListSceneModel::AfterBind()
{
    Model::AfterBind();
    if (const auto* season = missionUtil->GetActiveZembriPassMissionData()) {
        std::vector<ZembriPassMissionListData> steps;
        for (const auto& step :
             table->MstZembriPassMissionSequenceTable->FindByZembriPassMissionId(season->ZembriPassMissionId))
            steps.push_back({.ZembriPassMissionId = step.ZembriPassMissionId,
                             .ZembriPassMissionSequenceNo = step.ZembriPassMissionSequenceNo});
        std::ranges::sort(steps, {}, &ZembriPassMissionListData::ZembriPassMissionSequenceNo);
        InitZembriPassMissionControllerAction();
        RefreshZembriPassMissionInfoListAction(std::move(steps));
    }
    OrganizeOnlyMissionData();
    OrganizeSpecialMission();
    InitMissionListWindowAction();
}

// Rows

/// A hidden step shows the next that isn't, until it is done.
Own<MissionItemData> MissionListSceneModel::MakeRow(const MissionInfo& record) const
{
    const auto* step = table->MstMissionSequenceTable->TryFindByMissionIdAndMissionSequenceNo(
        record.MissionId, record.MissionSequenceNo);
    MissionSequenceNo shown = record.MissionSequenceNo;
    if (step && step->IsHidden && record.MissionStatus == MissionStatus::InProgress) {
        // While shown equals the record's own number, nothing has been found yet. From hidden step
        // 2 with steps 3 (hidden), 5 and 4, shown goes 2, 5, 4, whatever order the table gives.
        // Without a visible later step it stays 2, and MakeRows leaves that row out.
        for (const MstMissionSequence& later :
             table->MstMissionSequenceTable->FindByMissionId(record.MissionId)) {
            const bool isNearer = shown == record.MissionSequenceNo || later.MissionSequenceNo < shown;
            if (later.MissionSequenceNo > record.MissionSequenceNo && !later.IsHidden && isNearer)
                shown = later.MissionSequenceNo;
        }
    }
    return engine::New<MissionItemData>(record.MissionId, shown);
}

/// All missions that belong on this screen, in their order.
MissionItems MissionListSceneModel::CurrentMissions() const
{
    std::vector<std::pair<const MstMission*, Own<MissionItemData>>> missions;
    for (const auto& record : userData->UserMissionTable->GetAllData()) {
        const MstMission* mission = table->MstMissionTable->TryFindByMissionId(record->MissionId);
        if (!mission || !TimeManager::ValidTimeCheck(mission->StartTime, mission->EndTime))
            continue;
        // The event screen takes the missions of its own event, the other one all that belong to
        // no event. SpecialTabTargetId is an event id only under the type Event, so the type is
        // tested before the cast.
        const bool isOfEvent = mission->SpecialTabTypeCode == SpecialTabTypeCode::Event;
        if (isOfEvent == IsEvent() &&
            (!isOfEvent || static_cast<EventId>(mission->SpecialTabTargetId) == pack->EventId))
            missions.emplace_back(mission, MakeRow(*record));
    }
    // The step number comes last, to order several records of one mission. MakeRows keeps this
    // order within each of its groups.
    std::ranges::stable_sort(missions, {}, [](const auto& entry) {
        return std::tuple(entry.first->SortOrder, entry.first->MissionId, entry.second->SequenceNo);
    });
    MissionItems items;
    for (auto& [mission, item] : missions)
        items.push_back(std::move(item));
    return items;
}

/// What can be received comes first, surprises before all, and what has been received last. A step whose goal
/// is reached, but which the server hasn't opened, isn't there yet.
MissionItems MissionListSceneModel::MakeRows() const
{
    // The order of these names is the order on screen, as the groups are joined by index.
    // GroupCount sizes the array and has to stay last.
    enum Group
    {
        ReadySecret,
        Ready,
        Open,
        WithoutGoal,
        Done,
        GroupCount
    };
    std::array<MissionItems, GroupCount> groups;
    for (const auto& item : CurrentMissions()) {
        // A row may show a later step than its record has, see MakeRow: a row for step 4 can rest
        // on the record of step 2, whose progress is then held against the border of step 4.
        const auto record =
            userData->UserMissionTable->FindByMissionIdAndClosestLessThanEqualMissionSequenceNo(
                item->MissionId, item->SequenceNo);
        const auto* step = table->MstMissionSequenceTable->TryFindByMissionIdAndMissionSequenceNo(
            item->MissionId, item->SequenceNo);
        if (!record || !step) {
            engine::LogWarning("mission " + std::to_string(static_cast<std::uint32_t>(item->MissionId)) +
                               " has no such step");
            continue;
        }
        // The first match wins. With a border of 10, a visible step in progress at 4 is Open, a
        // complete one is Ready and a received one at 10 is Done. In progress at 10 it fits no
        // branch and is left out. WithoutGoal is reached with progress 0 only if the border isn't
        // above 0.
        if (record->MissionStatus == MissionStatus::Complete)
            groups[step->IsHidden ? ReadySecret : Ready].push_back(item);
        else if (!step->IsHidden && record->MissionProgress < step->Border)
            groups[Open].push_back(item);
        else if (!step->IsHidden && record->MissionProgress == 0)
            groups[WithoutGoal].push_back(item);
        else if (record->MissionStatus == MissionStatus::Received)
            groups[Done].push_back(item);
    }
    MissionItems all;
    for (const MissionItems& group : groups)
        all.insert(all.end(), group.begin(), group.end());
    return all;
}

// Doesn't ask for the refreshable flag and doesn't call for a redraw. AfterBind and the view's
// Refresh use it because they open a tab afterwards, which draws the rows.
void MissionListSceneModel::OrganizeOnlyMissionData()
{
    missionDataList = MakeRows();
    SetMissionInfoListAction(missionDataList);
}

void MissionListSceneModel::OrganizeMission()
{
    // The flag is down while a claim is being sent, so a fetch that ends in that time leaves the
    // rows alone.
    if (!userData->UserMissionTable->GetRefreshable())
        return;
    OrganizeOnlyMissionData();
    RefreshMissionInfoListAction(missionDataList);
}

/// First those that still have something to give, by their ends.
void MissionListSceneModel::OrganizeSpecialMission()
{
    if (!userData->UserMissionTable->GetRefreshable() || IsEvent())
        return;
    std::vector<SpecialMissionData> open, done;
    std::vector<SpecialTabTargetId> seen;
    for (const auto& record : userData->UserMissionTable->GetAllData()) {
        const auto* mission = table->MstMissionTable->TryFindByMissionId(record->MissionId);
        if (!mission || mission->MissionDisplayTab != MissionDisplayTab::Special ||
            mission->SpecialTabTypeCode != SpecialTabTypeCode::Campaign ||
            std::ranges::find(seen, mission->SpecialTabTargetId) != seen.end())
            continue;
        // Many missions can point to one campaign, so its first record stands for it. It is noted
        // before the checks below, so a campaign that fails them isn't looked up again.
        seen.push_back(mission->SpecialTabTargetId);
        const auto* campaign = table->MstCampaignTable->TryFindByCampaignId(
            static_cast<CampaignId>(mission->SpecialTabTargetId));
        const auto data = missionUtil->SpecialTabDataToSpecialMissionData(
            {mission->SpecialTabTargetId, mission->SpecialTabTypeCode});
        // A campaign with 5 of 5 rewards received goes to done, one with 3 of 5 to open.
        if (campaign && data && TimeManager::ValidTimeCheck(campaign->StartTime, campaign->EndTime))
            (data->TotalMissionCount == data->ReceivedRewardMissionCount ? done : open).push_back(*data);
    }
    std::ranges::stable_sort(open, {}, &SpecialMissionData::endTime);
    std::ranges::stable_sort(done, {}, &SpecialMissionData::Id);
    open.insert(open.end(), done.begin(), done.end());
    RefreshSpecialMissionInfoListAction(std::move(open));
}

// Rewards

void MissionListSceneModel::MissionGetRewardAPI(std::vector<MissionIdentifier> steps,
                                                Delegate<void()> afterApi)
{
    // The request and the rewards to show are gathered apart: a step without a master row is still
    // sent, but adds nothing to show.
    MissionGetRewardInParam request;
    std::vector<DirectRewardGroupId> rewards;
    for (const MissionIdentifier& id : steps) {
        request.MissionIdentifiers.push_back(id);
        if (const auto* step = table->MstMissionSequenceTable->TryFindByMissionIdAndMissionSequenceNo(
                id.MissionId, id.MissionSequenceNo))
            rewards.push_back(step->DirectRewardGroupId);
    }
    // With no steps nothing is sent and afterApi isn't called. The claim runs on after this method
    // has returned. The namespace is spelled out because this method hides the class of the same
    // name.
    if (!steps.empty())
        Claim(engine::New<k7n::MissionGetRewardAPI>(std::move(request)), std::move(rewards),
              std::move(afterApi))
            .Forget();
}

void MissionListSceneModel::ZembriPassMissionGetRewardAPI(std::vector<ZembriPassMissionData> steps)
{
    ZembriPassMissionGetRewardInParam request;
    std::vector<DirectRewardGroupId> rewards;
    for (const ZembriPassMissionData& data : steps) {
        const ZembriPassMissionIdentifier& id = data.ZembriPassMissionIdentifier;
        request.ZembriPassMissionIdentifiers.push_back(id);
        const auto* step = table->MstZembriPassMissionSequenceTable
                               ->TryFindByZembriPassMissionIdAndZembriPassMissionSequenceNo(
                                   data.ZembriPassMissionId, id.ZembriPassMissionSequenceNo);
        // One step has two reward groups, and the identifier says which is claimed. Any type but
        // Premium counts as normal.
        if (step)
            rewards.push_back(id.ZembriPassMissionRewardType == ZembriPassMissionRewardType::Premium
                                  ? step->PremiumDirectRewardGroupId
                                  : step->NormalDirectRewardGroupId);
    }
    if (!steps.empty())
        Claim(engine::New<k7n::ZembriPassMissionGetRewardAPI>(std::move(request)), std::move(rewards),
              Bind(this, &MissionListSceneModel::OrganizeZembriPassMission))
            .Forget();
}

// A coroutine of its own, so that the flag is up again as soon as the send ends, even by an
// exception, and before Claim shows the rewards. Left down, it would make OrganizeMission return
// without doing anything at the end of the chain. The guard holds the table itself and reads no
// member of the model.
Task<bool> MissionListSceneModel::SendClaim(Own<ApiCall> api)
{
    userData->UserMissionTable->SetRefreshable(false);
    const engine::Finally end(
        [table = Ref(userData->UserMissionTable.Get())] { table->SetRefreshable(true); });
    co_return static_cast<bool>(co_await apiManager->Send(std::move(api), {}));
}

/// Rows stay as they are until the player has seen the rewards.
Task<> MissionListSceneModel::Claim(Own<ApiCall> api, std::vector<DirectRewardGroupId> rewards,
                                    Delegate<void()> afterApi)
{
    // Held until this coroutine ends, so a second tap during a claim sends nothing.
    const engine::Once turn(isClaiming);
    if (!turn)
        co_return;
    // Both are noted before the send, as its answer may change what the user owns.
    // AfterPersonalSongUnlockPopUp asks for new stories later.
    musicUtil->CacheHaveMusic();
    storyUtil->CacheStory();
    // After a failed send there is no reward screen, no sound and no afterApi, and the rows stay
    // as they were.
    if (!co_await SendClaim(std::move(api)))
        co_return;
    ShowRewards(rewards);
    PlaySE(CommonSE::Achieve);
    afterApi();
}

void MissionListSceneModel::ShowRewards(const std::vector<DirectRewardGroupId>& rewards)
{
    // Kept as a member, because AfterItemReceiveScene searches it for songs later.
    preReceiveDataList = rewardUtil->ReceivedRewards(rewards);
    missionItemReceiveType = MissionItemReceiveType::RewardReceive;
    sceneLoaderManager->OpenItemReceiveScene(
        {.ReceiveDataList = preReceiveDataList,
         .ItemReceiveWindowTextType = Item::ItemReceiveWindowTextType::Mission,
         .updater = this});
}

// Opens the same screen just to look at a reward. The other receive type makes
// AfterItemReceiveScene stop at once, so no songs, stories or rebuilding follow.
void MissionListSceneModel::LoadItemReceiveScene_OfConfirmReward(DirectRewardGroupId group)
{
    missionItemReceiveType = MissionItemReceiveType::RewardConfirm;
    sceneLoaderManager->OpenItemReceiveScene(
        {.ReceiveDataList = missionUtil->ConvertDirectRewardGroupToReceiveData(group),
         .ItemReceiveWindowTextType = Item::ItemReceiveWindowTextType::MissionRewardConfirm,
         .updater = this});
}

/// Songs come first, then stories that have opened, then the list.
void MissionListSceneModel::AfterItemReceiveScene()
{
    // The type is reset as it is read, so a second call without a new reward screen does nothing.
    if (std::exchange(missionItemReceiveType, MissionItemReceiveType::Close) !=
        MissionItemReceiveType::RewardReceive)
        return;
    std::vector<MusicId> songs;
    for (const auto& reward : preReceiveDataList) {
        const auto* music = dynamic_cast<const Item::ReceiveMusicData*>(reward.Get());
        if (music && musicUtil->GetMusicType(music->MusicId) == MusicType::PersonalSong)
            songs.push_back(music->MusicId);
    }
    // Both ways lead to the story check, at once without songs, else when the pop-up closes.
    if (songs.empty())
        AfterPersonalSongUnlockPopUp();
    else
        OnOpenPersonalSongUnlockPopUp(std::move(songs),
                                      Bind(this, &MissionListSceneModel::AfterPersonalSongUnlockPopUp));
}

void MissionListSceneModel::AfterPersonalSongUnlockPopUp()
{
    if (storyUtil->CheckNewStory())
        sceneLoaderManager->OpenStoryUnlockScene(Story::StoryUnlockSceneType::Default);
    else
        AfterStoryUnlockScene();
}

// By now the flag is up again, so both lists are rebuilt, and the view can take out the row that
// was claimed.
void MissionListSceneModel::AfterStoryUnlockScene()
{
    OrganizeMission();
    OrganizeSpecialMission();
}

// Times

void MissionListSceneModel::CalculateDailyRemainingTime()
{
    engine::TimeSpan left = TimeManager::GetTimeDifference(EndOfGameDay(sceneOpenedDateTime));
    auto type = MissionRemainTimeType::Default;
    const auto* event = IsEvent() ? table->MstEventTable->TryFindByEventId(pack->EventId) : nullptr;
    // In an event the nearer end counts. With 5 hours left in the day and 2 until
    // AggregateStartTime, 2 hours are shown with the type Event, which also picks another text
    // once the time is over.
    if (event && left > TimeManager::GetTimeDifference(event->AggregateStartTime)) {
        left = TimeManager::GetTimeDifference(event->AggregateStartTime);
        type = MissionRemainTimeType::Event;
    }
    SetRemainTimeTextAction(left, type);
}

void MissionListSceneModel::CalculateSpecialRemainingTime(engine::DateTime end)
{
    SetRemainTimeTextAction(TimeManager::GetTimeDifference(end), MissionRemainTimeType::Default);
}

// Outside an event nothing is set, and the time area stays hidden, as OpenTab left it.
void MissionListSceneModel::CalculateEventRemainingTimeInCaseOfEvent()
{
    if (const auto* event = IsEvent() ? table->MstEventTable->TryFindByEventId(pack->EventId) : nullptr)
        SetRemainTimeTextAction(TimeManager::GetTimeDifference(event->AggregateStartTime),
                                MissionRemainTimeType::Event);
}

void MissionListSceneModel::UnlockEventExtraMission()
{
    if (!IsEvent() || HistoryManager::GetLastLoadedSceneName() != "MissionListScene")
        return;
    // A main mission in progress keeps the extra tab locked; one that is complete but not yet
    // received doesn't. An empty list counts as unlocked.
    const bool isLocked = std::ranges::any_of(missionDataList, [this](const auto& item) {
        const auto* mission = table->MstMissionTable->TryFindByMissionId(item->MissionId);
        const auto record =
            userData->UserMissionTable->FindByMissionIdAndClosestLessThanEqualMissionSequenceNo(
                item->MissionId, item->SequenceNo);
        return mission && mission->MissionDisplayTab == MissionDisplayTab::Main && record &&
               record->MissionStatus == MissionStatus::InProgress;
    });
    constexpr std::string_view key = "unlock_extra_mission_window_display_status";
    SetExtraTabUnlockTextAction(!isLocked);
    // The window opens once for each event. The mark is saved before it opens, while the lock on
    // the tab is set on each call that gets this far.
    if (isLocked || missionUtil->IsEventEndByMission(pack->EventId) ||
        Util::LoadDictValue<EventId, bool>(key, pack->EventId, false))
        return;
    Util::SaveDictValue<EventId, bool>(key, pack->EventId, true);
    OpenExtraMissionUnlockWindowAction();
}

// Ways from here

void MissionListSceneModel::LoadMissionPurposeScene(Own<MissionItemData> info, MissionSceneTab tab,
                                                    std::optional<SpecialMissionData> special)
{
    // Written before leaving, since the view reads tab, mission and campaign from here to decide
    // what to reopen. If the mission can't be entered, the callback shows the unlock condition
    // instead.
    pack->LastOpenedSpecialMissionData = special;
    pack->IsFirstOpen = false;
    pack->LastOpenedTab = tab;
    pack->LastOpenedMissionItemData = info;
    missionUtil->LoadMissionPurposeScene(
        info, Bind(this, [this](Own<MissionItemData> refused) { OnOpenUnlockConditionRibbon(*refused); }));
}

void MissionListSceneModel::OpenPassShop(bool withPopUp)
{
    pack->IsFirstOpen = false;
    // An older LastOpenedMissionItemData may stay in the pack, because the view decides about the
    // pass tab without looking at it.
    pack->LastOpenedTab = MissionSceneTab::Zembri;
    sceneLoaderManager->OpenCrystalShop(withPopUp ? Shop::Purchase::ShopState::SubscWithPurchasePopUp
                                                  : Shop::Purchase::ShopState::Subsc);
}

void MissionListSceneModel::LoadCardDetailScene(CharacterCardId card)
{
    sceneLoaderManager->OpenCardDetailsScene(engine::New<PresentBoxCardData>(card));
}

void MissionListSceneModel::ReturnScene()
{
    LeaveScreen().Forget();
    if (auto* event = sceneLoader->FindScreen<Event::IEventHomeScenePresenter>())
        event->CloseMissionListScene();
}

} // namespace k7n::Home
