/*
 * Answers questions about missions for the rest of the game: which steps are still open, where a
 * mission is played, how many rewards wait, and how far the beginners' missions have come. Nearly
 * every answer is worked out at the call by joining the player's records with the master tables
 * over the mission id, so it follows changes in either. Questions about scenes turn a mission into
 * its key of type and three values and go on to MissionPurpose. Reporting progress is the one
 * request sent to the server from here.
 */
#include "game/missions/MissionUtil.h"

#include "client/frame/TimeManager.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/services/EventUtil.h"
#include "client/net/Endpoints.h"
#include "client/user/RewardUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Log.h"
#include "schema/ITable.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Events.h"
#include "schema/master/Home.h"
#include "schema/master/Missions.h"
#include "schema/messages/Login.h"
#include "schema/messages/Player.h"

#include <algorithm>

namespace k7n {

using Home::MissionItemData;

engine::DateTime EndOfGameDay(engine::DateTime time)
{
    // Shifting the time back by the start of the game day lets the calendar date tell game days
    // apart. If the day started at 4:00, then 2:00 on the 10th would shift to 22:00 on the 9th and
    // end at 4:00 on the 10th; 4:00 sharp would already belong to the next game day and end at
    // 4:00 on the 11th.
    const engine::DateTime day = engine::DateTime{time.ticks - GameDay::Start.ticks}.Date();
    return day + engine::TimeSpan::FromDays(1) + GameDay::Start;
}

// What the client itself sees

std::vector<MissionIdentifier> MissionUtil::GetNotCompleteMission(const std::vector<MissionKey>& missionTypes)
{
    std::vector<MissionIdentifier> open;
    for (const MissionKey& key : missionTypes) {
        const auto missions = table->MstMissionTable->FindByMissionTypeAndValue1AndValue2AndValue3(
            key.missionType, key.value1, key.value2, key.value3);
        // A key that no mission has adds nothing. If several missions share a key, the first one
        // stands for it.
        if (missions.begin() == missions.end())
            continue;
        const MissionId id = (*missions.begin()).MissionId;
        for (const MstMissionSequence& step : table->MstMissionSequenceTable->FindByMissionId(id)) {
            const auto record =
                userData->UserMissionTable->FindByMissionIdAndMissionSequenceNo(id, step.MissionSequenceNo);
            // The first step without a record or still in progress is the open one, and the search
            // ends there, so a key yields at most one step. With step 1 received, step 2 complete
            // and step 3 in progress, step 3 is taken; if all are done, none is.
            if (!record || record->MissionStatus == MissionStatus::InProgress) {
                open.push_back({id, step.MissionSequenceNo});
                break;
            }
        }
    }
    return open;
}

/// What the player is doing goes on, whether or not the report arrives.
void MissionUtil::MissionCompleteAPI(std::vector<MissionKey> missionTypes, Delegate<void()> afterApi)
{
    MissionCompleteInParam request;
    for (const MissionIdentifier& step : GetNotCompleteMission(missionTypes))
        request.MissionIdentifiers.push_back(step);
    // With nothing left to report there is no request, but the caller's continuation still has to
    // run.
    if (request.MissionIdentifiers.empty())
        return afterApi();
    // The namespace is spelled out because the plain name would find this method instead of the
    // request class. The continuation is passed for both outcomes, and the task is not awaited.
    apiManager
        ->Post(engine::New<k7n::MissionCompleteAPI>(std::move(request)), afterApi,
               Lasting([afterApi](const ApiResult&) { afterApi(); }))
        .Forget();
}

// Where missions are done

const MstMission* MissionUtil::Find(const MissionItemData& mission) const
{
    return table->MstMissionTable->TryFindByMissionId(mission.MissionId);
}

MissionKey MissionUtil::KeyOf(const MstMission& mission)
{
    return {mission.MissionType, mission.Value1, mission.Value2, mission.Value3};
}

void MissionUtil::LoadMissionPurposeScene(MissionKey key, Delegate<void(MissionKey)> failedCallback)
{
    // The key goes back to the failure callback, so the caller can explain what is missing, for
    // instance with GetUnlockConditionText.
    purpose.CanEnter(key) ? purpose.Enter(key) : failedCallback(key);
}

void MissionUtil::LoadMissionPurposeScene(MissionItem mission, Delegate<void(MissionItem)> failedCallback)
{
    // Find can be dereferenced here because CanTransitionMissionPurposeScene is true only if the
    // mission is in the table.
    CanTransitionMissionPurposeScene(*mission) ? purpose.Enter(KeyOf(*Find(*mission)))
                                               : failedCallback(mission);
}

bool MissionUtil::CanTransitionMissionPurposeScene(const MissionItemData& mission)
{
    const MstMission* master = Find(mission);
    return master && purpose.CanEnter(KeyOf(*master));
}

std::string MissionUtil::GetUnlockConditionText(const MissionItemData& mission)
{
    const MstMission* master = Find(mission);
    return master ? purpose.GetUnlockConditionText(KeyOf(*master)) : std::string();
}

bool MissionUtil::CheckEnableEventMissionStartButton(const MissionItemData& mission)
{
    const MstMission* master = Find(mission);
    // Only event missions are restricted. One whose event is not in the table cannot be started,
    // while a mission unknown to the table is let through.
    if (!master || master->SpecialTabTypeCode != SpecialTabTypeCode::Event)
        return true;
    const auto* event =
        table->MstEventTable->TryFindByEventId(static_cast<EventId>(master->SpecialTabTargetId));
    // Start stays possible up to and including the moment at which the aggregation begins.
    return event && event->AggregateStartTime >= TimeManager::GetActualServerTime();
}

bool MissionUtil::IsEventEndByMission(EventId id)
{
    // Relies on the order of the enum: Aggregate and every status after it count as over.
    return eventUtil->GetEventStatus(id) >= Event::EventStatus::Aggregate;
}

std::vector<Own<Item::ReceiveData>> MissionUtil::ConvertDirectRewardGroupToReceiveData(DirectRewardGroupId id)
{
    return rewardUtil->DirectRewardGroupIdToReceiveData(
        id, {.showOwnedHonorOnly = true, .showOwnedPinOnly = true});
}

// Campaigns and the pass

std::optional<Home::SpecialMissionData>
MissionUtil::SpecialTabDataToSpecialMissionData(const Home::SpecialTabData& tab)
{
    const auto* campaign = tab.specialTabTypeCode == SpecialTabTypeCode::Campaign
                               ? table->MstCampaignTable->TryFindByCampaignId(static_cast<CampaignId>(tab.Id))
                               : nullptr;
    // Tabs other than campaigns, and campaigns missing from the table, give no data.
    if (!campaign)
        return {};
    Home::SpecialMissionData data{
        .Id = tab.Id, .specialTabTypeCode = tab.specialTabTypeCode, .endTime = campaign->EndTime};
    for (const MstHomeBanner& banner : table->MstHomeBannerTable->All()) {
        const bool isOfCampaign = banner.HomeBannerType == HomeBannerType::Campaign ||
                                  banner.HomeBannerType == HomeBannerType::CharacterBirthday;
        // Takes the first banner that fits; without one, homeBannerId keeps its default. The cast
        // brings both ids to one type for the comparison.
        if (isOfCampaign && static_cast<SpecialTabTargetId>(banner.HomeBannerTargetId) == tab.Id) {
            data.homeBannerId = banner.HomeBannerId;
            break;
        }
    }
    for (const auto& record : userData->UserMissionTable->GetAllData()) {
        const auto* mission = table->MstMissionTable->TryFindByMissionId(record->MissionId);
        // The type has to match as well as the id, because the id alone does not say which kind of
        // tab it belongs to.
        if (!mission || mission->SpecialTabTypeCode != tab.specialTabTypeCode ||
            mission->SpecialTabTargetId != tab.Id)
            continue;
        // Each record counts as one and the comparisons add 0 or 1: two received, one complete and
        // one in progress give a total of 4, 2 received and 1 to claim. Steps without a record are
        // not in the total.
        ++data.TotalMissionCount;
        data.ReceivedRewardMissionCount += record->MissionStatus == MissionStatus::Received;
        data.CanGetRewqardCount += record->MissionStatus == MissionStatus::Complete;
    }
    return data;
}

bool MissionUtil::CheckEternalSpecialMission(const Home::SpecialMissionData& mission)
{
    constexpr int eternalYear = 9999;
    // An end in the year 9999 stands for no end at all.
    return mission.endTime.Year() == eternalYear;
}

const MstZembriPassMission* MissionUtil::GetActiveZembriPassMissionData()
{
    for (const MstZembriPassMission& season : table->MstZembriPassMissionTable->All()) {
        // The first season running now wins. The result points at the table's own record, so
        // callers do not own it, and it is null between seasons.
        if (TimeManager::ValidTimeCheck(season.StartTime, season.EndTime))
            return &season;
    }
    return nullptr;
}

// Counts

int MissionUtil::GetReceivableMissionCount(Home::MissionSceneType type, EventId eventId,
                                           const std::vector<MissionDisplayTab>& missionDisplayTabs,
                                           const std::vector<std::uint8_t>& beginnerMissionDays)
{
    const bool isForEvent = type == Home::MissionSceneType::Event;
    // An event count needs to know its event; without an id the call logs a warning and gives 0.
    if (isForEvent && eventId == EventId{}) {
        engine::LogWarning(
            "イベント時の報酬受け取り可能なミッション数を取得したいときは、eventIdを指定してください");
        return 0;
    }
    // Rewards of an event that is over can no longer be claimed, which matches what the mission
    // rows show.
    if (isForEvent && IsEventEndByMission(eventId))
        return 0;
    const auto contains = [](const auto& list, auto value) {
        return std::ranges::find(list, value) != list.end();
    };
    const auto isRunning = [this](const MstMission& mission) {
        const auto* campaign =
            table->MstCampaignTable->TryFindByCampaignId(static_cast<CampaignId>(mission.SpecialTabTargetId));
        return campaign && TimeManager::ValidTimeCheck(campaign->StartTime, campaign->EndTime);
    };
    const std::uint32_t unlockedDay = GetUnlockedBeginnerMissionDay();

    const auto counts = [&](const MissionInfo& record) {
        // Only completed records can be claimed; for the others the master lookup is spared.
        const auto* mission = record.MissionStatus == MissionStatus::Complete
                                  ? table->MstMissionTable->TryFindByMissionId(record.MissionId)
                                  : nullptr;
        if (!mission || !TimeManager::ValidTimeCheck(mission->StartTime, mission->EndTime))
            return false;
        // An empty list of tabs means all of them, and then the limits on the beginners' days are
        // skipped too. With a list, a mission for day 4 is left out while only 3 days are
        // unlocked.
        if (!missionDisplayTabs.empty()) {
            if (!contains(missionDisplayTabs, mission->MissionDisplayTab) ||
                mission->BeginnerMissionDay > unlockedDay)
                return false;
            // The chosen days narrow only the beginners' tab; an empty list keeps every unlocked
            // day.
            if (mission->MissionDisplayTab == MissionDisplayTab::Beginner && !beginnerMissionDays.empty() &&
                !contains(beginnerMissionDays, mission->BeginnerMissionDay))
                return false;
        }
        if (isForEvent)
            return mission->SpecialTabTypeCode == SpecialTabTypeCode::Event &&
                   static_cast<EventId>(mission->SpecialTabTargetId) == eventId;
        // Outside events, missions without a special tab count, and those of a campaign while it
        // runs. Event missions are left out here.
        return mission->SpecialTabTypeCode == SpecialTabTypeCode::None ||
               (mission->SpecialTabTypeCode == SpecialTabTypeCode::Campaign && isRunning(*mission));
    };
    return static_cast<int>(std::ranges::count_if(userData->UserMissionTable->GetAllData(),
                                                  [&](const auto& record) { return counts(*record); }));
}

// The beginners' missions

bool MissionUtil::CanOpenBeginnerMissionScene()
{
    const auto& param = userData->ParamInfoUserTable->ParamInfo;
    // No parameters or a default time mean the beginners' missions are not finished yet, so the
    // scene stays open.
    if (!param || param->BeginnerMissionCompleteTime == engine::DateTime())
        return true;
    // After the last one is finished the scene remains open for the rest of that game day.
    return TimeManager::GetActualServerTime() < EndOfGameDay(param->BeginnerMissionCompleteTime);
}

void MissionUtil::SetBeginnerMissionSceneOpenTime()
{
    beginnerMissionSceneOpenTime = TimeManager::GetActualServerTime();
}

std::uint32_t MissionUtil::GetUnlockedBeginnerMissionDay()
{
    // Before the login data has arrived no day is unlocked. After that one day opens per login
    // day, up to the last.
    return userData->LoginInfo
               ? std::min<std::uint32_t>(userData->LoginInfo->LoginTotalDays, LastDayOfBeginnerMission)
               : 0;
}

IMissionUtil::MissionItems MissionUtil::GetReceivableBeginnerMissionItemDataList()
{
    MissionItems items;
    for (const auto& record : userData->UserMissionTable->GetAllData()) {
        const auto* mission = table->MstMissionTable->TryFindByMissionId(record->MissionId);
        if (mission && mission->MissionDisplayTab == MissionDisplayTab::Beginner &&
            record->MissionStatus == MissionStatus::Complete &&
            mission->BeginnerMissionDay <= GetUnlockedBeginnerMissionDay())
            items.push_back(engine::New<MissionItemData>(record->MissionId, record->MissionSequenceNo));
    }
    return items;
}

MissionStatus MissionUtil::GetDayCompleteMissionStatus(std::uint8_t day)
{
    const auto reward = userData->UserBeginnerMissionTable->FindByBeginnerMissionDay(day);
    if (!reward) {
        // A day without a record of its own reads as in progress, so nothing can be claimed for
        // it.
        engine::LogWarning("Day[" + std::to_string(day) + "]のユーザーミッションが存在しません");
        return MissionStatus::InProgress;
    }
    // A reward already taken settles the matter before the missions are looked at.
    if (reward->ReceivedNo != 0)
        return MissionStatus::Received;
    const bool isOpen =
        std::ranges::any_of(userData->UserMissionTable->GetAllData(), [&](const auto& record) {
            const auto* mission = table->MstMissionTable->TryFindByMissionId(record->MissionId);
            return mission && mission->MissionDisplayTab == MissionDisplayTab::Beginner &&
                   mission->BeginnerMissionDay == day && record->MissionStatus == MissionStatus::InProgress;
        });
    // A single mission of the day in progress holds the reward back; completed ones count as done
    // even if their own rewards are still waiting.
    return isOpen ? MissionStatus::InProgress : MissionStatus::Complete;
}

} // namespace k7n
