/*
 * Turns the player's mission records into the ordered rows of one day, and claims what those rows
 * and the day itself bring. LoadSceneResource fills beginnerMissions; AfterBind then picks a day
 * through OnSetDayToggle, and the view's answer to that leads back into OrganizedDayMissions,
 * which sends the rows to the view. The two reward claims share isCalling. Each may leave a row in
 * deleteMission, which the next OrganizedDayMissions takes out, so that the view can let that row
 * go instead of drawing a new list.
 */
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/Items.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/net/Endpoints.h"
#include "client/ui/Sound.h"
#include "client/user/RewardUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Log.h"
#include "engine/core/Once.h"
#include "game/missions/BeginnerMissionScene.h"
#include "schema/ITable.h"
#include "schema/master/Missions.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Missions.h"

#include <algorithm>
#include <map>

namespace k7n::Home {

namespace {

// Both ends are included when rows are chosen; FirstDay is also the day shown when no other can be
// found.
constexpr auto FirstDay = IMissionUtil::FirstDayOfBeginnerMission;
constexpr auto LastDay = IMissionUtil::LastDayOfBeginnerMission;

} // namespace

void BeginnerMissionSceneModel::Initialize()
{
    dataPack = &sceneDataPack->GetData<BeginnerMissionSceneDataPack>();
}

// Gives nothing back: callers read the outcome from the tables in userData.
Task<> BeginnerMissionSceneModel::Fetch()
{
    const GameInfoInParam missions{
        .GameInfoCodes = {GameInfoCode::MissionInfo, GameInfoCode::BeginnerMissionInfo}};
    co_await apiManager->Send(engine::New<GameInfoAPI>(missions), {.isLoading = false});
}

// The wait comes first, so that the day is put together from the new records. The rows in
// beginnerMissions stay as they are; their status is looked up afresh through RecordOf.
Task<> BeginnerMissionSceneModel::FetchAndShow()
{
    co_await Fetch();
    OrganizedSelectedDay();
}

/// Who comes back from where a mission was done wants to see what it has brought.
Task<> BeginnerMissionSceneModel::LoadSceneResource()
{
    // The flag is set at the end of the first opening, so only a later one asks the server again,
    // and does so before rows are made from the records.
    if (dataPack->IsInitialized)
        co_await Fetch();
    // A record becomes a row only if its mission is in the master table, belongs to the beginner
    // tab and has a day in range; the others are passed over.
    for (const auto& record : userData->UserMissionTable->GetAllData()) {
        const auto* mission = table->MstMissionTable->TryFindByMissionId(record->MissionId);
        if (mission && mission->MissionDisplayTab == MissionDisplayTab::Beginner &&
            mission->BeginnerMissionDay >= FirstDay && mission->BeginnerMissionDay <= LastDay)
            beginnerMissions.push_back(
                engine::New<MissionItemData>(record->MissionId, record->MissionSequenceNo));
    }
    // Stable, so records of the same mission keep the order they have in the table.
    std::ranges::stable_sort(beginnerMissions, {}, [](const MissionRow& row) {
        // The cast holds because only MissionItemData is put into this list; the row for a whole
        // day goes into shownMissions alone.
        return static_cast<const MissionItemData&>(*row).MissionId;
    });
    missionUtil->SetBeginnerMissionSceneOpenTime();
}

// OnSetDayToggle must be bound by now. The flag is read before it is set: the other way round,
// FindFirstDay would not be asked and the first opening would take SelectingTab as it stands.
void BeginnerMissionSceneModel::AfterBind()
{
    OnSetDayToggle(dataPack->IsInitialized ? dataPack->SelectingTab : FindFirstDay());
    dataPack->IsInitialized = true;
    Model::AfterBind();
}

// The result can be empty, so callers test it before they read the status.
engine::Shared<MissionInfo> BeginnerMissionSceneModel::RecordOf(const MissionItemData& item) const
{
    return userData->UserMissionTable->FindByMissionIdAndClosestLessThanEqualMissionSequenceNo(
        item.MissionId, item.SequenceNo);
}

/// A day with a reward to take, else the first with something to do.
std::uint8_t BeginnerMissionSceneModel::FindFirstDay() const
{
    struct Day
    {
        // At least one mission of the day is Complete, its reward not yet taken.
        bool isReady = false;
        // At least one mission of the day is InProgress.
        bool isOpen = false;
    };
    // Sorted by day, so both searches below find the lowest day that fits.
    std::map<std::uint8_t, Day> days;
    for (const MissionRow& row : beginnerMissions) {
        const auto& item = static_cast<const MissionItemData&>(*row);
        const auto record = RecordOf(item);
        // Works without a test for null, since each row passed TryFindByMissionId when it was
        // made.
        const std::uint8_t no = table->MstMissionTable->FindByMissionId(item.MissionId).BeginnerMissionDay;
        // A day still locked gets no entry and so cannot be chosen.
        if (!record || no > missionUtil->GetUnlockedBeginnerMissionDay())
            continue;
        Day& day = days[no];
        day.isReady = day.isReady || record->MissionStatus == MissionStatus::Complete;
        day.isOpen = day.isOpen || record->MissionStatus == MissionStatus::InProgress;
    }
    for (const auto& [no, day] : days) {
        const auto reward = userData->UserBeginnerMissionTable->FindByBeginnerMissionDay(no);
        // A day also counts when no mission is in progress and its own reward is untaken. With day
        // 1 fully received and ReceivedNo 1, and day 2 fully received and ReceivedNo 0, the answer
        // is 2.
        if (day.isReady || (!day.isOpen && reward && reward->ReceivedNo == 0))
            return no;
    }
    // Reached only when no day has a reward waiting.
    const auto open = std::ranges::find_if(days, [](const auto& day) { return day.second.isOpen; });
    return open == days.end() ? std::uint8_t{FirstDay} : open->first;
}

/// What is done goes behind what is not; the day's own reward stands between the two until it is received.
void BeginnerMissionSceneModel::OrganizedDayMissions(std::uint8_t day)
{
    selectedDay = day;
    // Kept outside the model, so that the next opening returns to this day.
    dataPack->SelectingTab = day;
    // Holds the received rows back until the others are in place; both groups keep the order of
    // beginnerMissions.
    BeginnerRows received;
    shownMissions.clear();
    for (const MissionRow& row : beginnerMissions) {
        const auto& item = static_cast<const MissionItemData&>(*row);
        const auto* mission = table->MstMissionTable->TryFindByMissionId(item.MissionId);
        const auto record = RecordOf(item);
        if (mission && mission->BeginnerMissionDay == day && record)
            (record->MissionStatus == MissionStatus::Received ? received : shownMissions).push_back(row);
    }
    const auto reward = userData->UserBeginnerMissionTable->FindByBeginnerMissionDay(day);
    const auto dayRow = engine::New<DayCompleteMissionData>();
    dayRow->BeginnerMissionDay = day;
    // No record for the day counts as not taken.
    const bool isTaken = reward && reward->ReceivedNo != 0;
    if (!isTaken)
        shownMissions.push_back(dayRow);
    // With A received, B in progress and C complete, the list is B, C, day row, A. Once the day's
    // reward is taken it becomes B, C, A, day row.
    shownMissions.insert(shownMissions.end(), received.begin(), received.end());
    if (isTaken)
        shownMissions.push_back(dayRow);

    // Emptied as it is read, so a row leaves once and the next call refreshes the list in the
    // plain way.
    if (const MissionRow leaving = std::exchange(deleteMission, nullptr))
        ReduceMissionInfoListAction(shownMissions, leaving);
    else
        RefreshMissionInfoListAction(shownMissions);
}

// Rewards

void BeginnerMissionSceneModel::MissionGetRewardAPI(IMissionUtil::MissionItems rows)
{
    if (!rows.empty())
        Claim(std::move(rows)).Forget();
}

Task<> BeginnerMissionSceneModel::Claim(IMissionUtil::MissionItems rows)
{
    // ClaimDay takes its turn on the same flag. Whoever does not get the turn ends here, before
    // anything is sent.
    const engine::Once turn(isCalling);
    if (!turn)
        co_return;
    MissionGetRewardInParam request;
    std::vector<DirectRewardGroupId> groups;
    for (const auto& row : rows) {
        request.MissionIdentifiers.push_back(MissionIdentifier{row->MissionId, row->SequenceNo});
        // A step missing from the master table is still claimed; only its reward is left out of
        // the window.
        if (const auto* step = table->MstMissionSequenceTable->TryFindByMissionIdAndMissionSequenceNo(
                row->MissionId, row->SequenceNo))
            groups.push_back(step->DirectRewardGroupId);
    }
    // On failure nothing below runs: no row is marked to leave and no window opens.
    if (!co_await apiManager->Send(engine::New<k7n::MissionGetRewardAPI>(std::move(request)), {}))
        co_return;
    // Only a single claim lets its row leave; after several, the list is refreshed as a whole. The
    // mark has to stand before the window opens, because the window's callback puts the day
    // together again.
    if (rows.size() == 1)
        deleteMission = rows.front();
    OnOpenRewardReceivePopUp(std::move(groups));
    PlaySE(CommonSE::Achieve);
}

// Returns at once. afterApi runs only if the claim went through, so a refused or failed one does
// not call it.
void BeginnerMissionSceneModel::BeginnerMissionGetRewardAPI(DayCompleteMissionRewardData choice,
                                                            Delegate<void()> afterApi)
{
    ClaimDay(choice, std::move(afterApi)).Forget();
}

Task<> BeginnerMissionSceneModel::ClaimDay(DayCompleteMissionRewardData choice, Delegate<void()> afterApi)
{
    const engine::Once turn(isCalling);
    if (!turn)
        co_return;
    const BeginnerMissionGetRewardInParam request{choice.BeginnerMissionDay, choice.RewardNo};
    if (!co_await apiManager->Send(engine::New<k7n::BeginnerMissionGetRewardAPI>(request), {}))
        co_return;
    // The day's row is told from the missions by its type; OrganizedDayMissions adds one to each
    // list.
    const auto isOfDay = [](const MissionRow& row) {
        return dynamic_cast<DayCompleteMissionData*>(row.Get()) != nullptr;
    };
    if (const auto row = std::ranges::find_if(shownMissions, isOfDay); row != shownMissions.end())
        deleteMission = *row;
    if (const auto* reward = table->MstBeginnerMissionRewardTable->TryFindByBeginnerMissionDayAndRewardNo(
            choice.BeginnerMissionDay, choice.RewardNo)) {
        OpenRewards({reward->DirectRewardGroupId}, {}, CommonSE::Achieve);
        // Tells the close handler that this window followed a claim. Windows that merely show
        // rewards leave the flag alone.
        hasReceived = true;
    }
    afterApi();
}

// Windows opened by OpenRewards report here, previews included, so the day is put together again
// only after a claim, and once for each.
void BeginnerMissionSceneModel::OnClickItemReceiveSceneOkOrCurtainButton()
{
    if (std::exchange(hasReceived, false))
        OrganizedSelectedDay();
}

Task<> BeginnerMissionSceneModel::Complete()
{
    // A success opens the window directly. Otherwise it opens only if the player's data already
    // carries a completion time; a default DateTime means there is none.
    const Delegate<void(bool)> show = Bind(this, [this](bool isDone) {
        const auto& param = userData->ParamInfoUserTable->ParamInfo;
        if (isDone || (param && param->BeginnerMissionCompleteTime != engine::DateTime()))
            OnOpenBeginnerMissionCompletePopUp();
    });
    const ApiResult result = co_await apiManager->Send(
        engine::New<k7n::BeginnerMissionCompleteAPI>(BeginnerMissionCompleteInParam{}),
        {.findsOutWhatIsLost = true});
    if (result || result.outcome == ApiOutcome::Lost) // The reward may be there all the same.
        show(static_cast<bool>(result));
}

void BeginnerMissionSceneModel::OpenRewards(const std::vector<DirectRewardGroupId>& groups, std::string title,
                                            CommonSE sound)
{
    using Item::ItemReceiveWindowTextType;
    // Decides both the kind of text and the kind of window; the title itself is moved into the
    // last field.
    const bool hasTitle = !title.empty();
    sceneLoaderManager->OpenItemReceiveScene(
        {.ReceiveDataList = rewardUtil->ReceivedRewards(groups),
         .ItemReceiveWindowTextType =
             hasTitle ? ItemReceiveWindowTextType::AnyString : ItemReceiveWindowTextType::ReceivedReward,
         .openSeType = sound,
         .WindowType = hasTitle ? Item::ItemReceiveWindowType::Multi : Item::ItemReceiveWindowType::None,
         .updater = this,
         .titleText = std::move(title)});
}

void BeginnerMissionSceneModel::OpenItemReceiveScene_CheckRewardBeforeMissionCompletion()
{
    std::vector<DirectRewardGroupId> groups;
    for (const auto& reward : table->MstBeginnerMissionRewardTable->All()) {
        if (reward.BeginnerMissionDay == selectedDay)
            groups.push_back(reward.DirectRewardGroupId);
    }
    // Without rewards for the day there is a warning and no window.
    if (groups.empty())
        return engine::LogWarning("初心者ミッションの報酬が設定されていません");
    // For day 3, "{0}" in the text becomes "3".
    OpenRewards(groups, Util::ReplaceAll(textUtil->GetText(10500053), "{0}", std::to_string(selectedDay)),
                CommonSE::Open);
}

void BeginnerMissionSceneModel::OpenItemReceiveScene_ConfirmMissionReward(const MissionRow& row)
{
    if (const auto* item = dynamic_cast<const MissionItemData*>(row.Get())) {
        if (const auto* step = table->MstMissionSequenceTable->TryFindByMissionIdAndMissionSequenceNo(
                item->MissionId, item->SequenceNo))
            OpenRewards({step->DirectRewardGroupId}, {}, CommonSE::None);
        // A mission's row ends here even if its step was not found, so it does not fall through to
        // the day's reward.
        return;
    }
    // ReceivedNo tells which of the day's rewards was chosen, so the window shows that one and not
    // the whole choice.
    const auto day = userData->UserBeginnerMissionTable->FindByBeginnerMissionDay(selectedDay);
    const auto* reward = day ? table->MstBeginnerMissionRewardTable->TryFindByBeginnerMissionDayAndRewardNo(
                                   selectedDay, day->ReceivedNo)
                             : nullptr;
    if (reward)
        OpenRewards({reward->DirectRewardGroupId}, {}, CommonSE::None);
    else
        engine::LogWarning("初心者ミッションのデータがないか、報酬を受け取っていません");
}

void BeginnerMissionSceneModel::LoadMissionPurposeScene(Own<MissionItemData> row)
{
    // The callback gets a mission that cannot be opened yet, and the view then says what unlocks
    // it.
    missionUtil->LoadMissionPurposeScene(
        row, Bind(this, [this](Own<MissionItemData> refused) { OnOpenUnlockConditionRibbon(*refused); }));
}

void BeginnerMissionSceneModel::OpenItemDetailsScene(ItemId item, std::uint32_t count)
{
    // The two lists belong together by position, here one item and its count.
    sceneLoaderManager->OpenItemDetailsScene(
        Item::ItemDetailsSceneDataPack{.ItemIdList = {item}, .ItemRequiredCount = {count}});
}

} // namespace k7n::Home
