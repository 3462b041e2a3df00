/*
 * Keeps the progress of missions, of the beginner days and of the pass, and hands out their
 * rewards. Whatever moves a normal mission, be it an added count, a set total or a completion,
 * goes through Progress, which walks the mission's steps, carries progress into the next one and
 * notes each change in the call's notices. When the last step is reached, CountFinished may move
 * the missions that count others. CatchUp must have begun the first steps, as Progress doesn't do
 * so. Rewards are a separate request: it takes a step from Complete to Received.
 */
#include "sandbox/game/Missions.h"

#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Items.h"
#include "schema/master/Missions.h"
#include "schema/master/System.h"
#include "schema/messages/Missions.h"

#include <functional>
#include <optional>

namespace k7n::sandbox {

namespace {

constexpr std::uint8_t BeginnerMissionDays = 5;

MissionInfo* FindStep(Player& player, const MstMissionSequence& step)
{
    // A mission has one record for each step, so both numbers are needed to find it; null if the
    // step hasn't begun.
    const auto info = FindRecord(player.state.MissionInfos, Key{&MissionInfo::MissionId, step.MissionId},
                                 Key{&MissionInfo::MissionSequenceNo, step.MissionSequenceNo});
    return info.Get();
}

MissionInfo& BeginStep(Player& player, const MstMissionSequence& step)
{
    const auto info = FindOrAdd(player.state.MissionInfos, Key{&MissionInfo::MissionId, step.MissionId},
                                Key{&MissionInfo::MissionSequenceNo, step.MissionSequenceNo});
    // Only a new record still has the empty status. One that is complete or received keeps its
    // status, so beginning a step twice is harmless.
    if (info->MissionStatus == MissionStatus{})
        info->MissionStatus = MissionStatus::InProgress;
    return *info;
}

/// Some missions count others.
bool CountsMissions(const MstMission& mission)
{
    return mission.MissionType == MissionType::CompleteDailyMission ||
           mission.MissionType == MissionType::CompleteSpecialMission ||
           mission.MissionType == MissionType::CompleteEventMission;
}

bool IsOpen(Player& player, const Call& call, const MstMission& mission)
{
    return std::ranges::any_of(call.master.MstMissionSequenceTable().FindByMissionId(mission.MissionId),
                               [&](const MstMissionSequence& step) {
                                   const MissionInfo* info = FindStep(player, step);
                                   // A step that has no record yet lies ahead, so the mission is
                                   // still open. Complete is enough to close it; the reward
                                   // needn't be collected.
                                   return !info || info->MissionStatus == MissionStatus::InProgress;
                               });
}

/// A campaign or an event rewards whoever has done all of its missions.
void CountFinished(const Call& call, Player& player, const MstMission& finished)
{
    // Ends the recursion: finishing a mission leads back here through AddToMissions or
    // CompleteMission, and a counting mission must not count itself.
    if (CountsMissions(finished))
        return;
    if (finished.SpecialTabTypeCode == SpecialTabTypeCode::None) {
        // Outside special tabs only daily missions are counted, one for each mission finished.
        if (finished.MissionDisplayTab == MissionDisplayTab::Daily)
            AddToMissions(call, player, MissionType::CompleteDailyMission);
        return;
    }
    std::vector<MissionId> waiting;
    for (const MstMission& mission : call.master.MstMissionTable().All()) {
        // Only missions with the same tab and the same target belong together, so one event
        // doesn't wait for another.
        if (mission.SpecialTabTypeCode != finished.SpecialTabTypeCode ||
            mission.SpecialTabTargetId != finished.SpecialTabTargetId)
            continue;
        if (CountsMissions(mission))
            waiting.push_back(mission.MissionId);
        else if (IsOpen(player, call, mission))
            return;
    }
    // Reached only when no plain mission of the group is open. The ids were collected first
    // because completing one changes the records that IsOpen reads.
    for (const MissionId id : waiting)
        CompleteMission(call, player, id, MissionSequenceNo{1});
}

/// A step begins where the one before was reached. `next` makes the new progress of a step out of its old
/// one.
void Progress(const Call& call, Player& player, const MstMission& mission,
              const std::function<std::uint32_t(std::uint32_t)>& next)
{
    if (!IsRunning(mission, call.now))
        return;
    // The whole progress that took the last step over its border; empty until this call completes
    // a step.
    std::optional<std::uint32_t> reached;
    // Needs the steps in rising order. With borders 5, 10 and 20, a progress of 4 and a count of
    // 8, the total is 12: the first step ends at 5, the second at 10, and the third begins with
    // 12.
    for (const MstMissionSequence& step :
         call.master.MstMissionSequenceTable().FindByMissionId(mission.MissionId)) {
        MissionInfo* info = reached ? &BeginStep(player, step) : FindStep(player, step);
        // Nothing was reached before this step and it hasn't begun, so there is nothing to move.
        if (!info)
            return;
        // Steps done in earlier calls are passed over without setting `reached`.
        if (info->MissionStatus != MissionStatus::InProgress)
            continue;
        // `next` is asked once, for the first step in progress. Later steps take the same total,
        // or an added count would go in again at each step.
        const std::uint32_t progress = reached ? *reached : next(info->MissionProgress);
        // Progress never falls, and an unchanged total sends no notice.
        if (progress <= info->MissionProgress)
            return;
        // Stored only up to the border; the surplus lives on in `reached`.
        info->MissionProgress = std::min(progress, step.Border);
        if (info->MissionProgress == step.Border)
            info->MissionStatus = MissionStatus::Complete;
        call.notices->NormalMissionProgressNotifications.push_back(
            NormalMissionProgressNotification{.MissionId = info->MissionId,
                                              .MissionSequenceNo = info->MissionSequenceNo,
                                              .MissionProgress = info->MissionProgress,
                                              .MissionStatus = info->MissionStatus});
        if (progress < step.Border)
            return;
        reached = progress;
    }
    // Only a call that completed the last step gets here with a value. A mission done long ago
    // leaves it empty and so isn't counted twice.
    if (reached)
        CountFinished(call, player, mission);
}

/// A mission that names no value counts whatever its kind is about.
void ProgressAll(const Call& call, Player& player, MissionType type, MissionValues values,
                 const std::function<std::uint32_t(std::uint32_t)>& next)
{
    // 0 in the mission is the wildcard, not 0 in the call: a mission that wants 0 takes 7, one
    // that wants 7 doesn't take 0.
    const auto fits = [](std::uint32_t wanted, std::uint32_t value) {
        return wanted == 0 || wanted == value;
    };
    for (const MstMission& mission : call.master.MstMissionTable().All()) {
        if (mission.MissionType == type && fits(mission.Value1, values.value1) &&
            fits(mission.Value2, values.value2) && fits(mission.Value3, values.value3))
            Progress(call, player, mission, next);
    }
}

void CatchUp(const Call& call, Player& player)
{
    GameInfoOutParam& state = player.state;
    // Begins each mission's steps up to the first unfinished one. This also picks up steps that
    // follow on ones the player has done already.
    ForEachActive(call.master.MstMissionTable(), [&](const MstMission& mission) {
        std::uint32_t reached = 0;
        for (const MstMissionSequence& step :
             call.master.MstMissionSequenceTable().FindByMissionId(mission.MissionId)) {
            MissionInfo& info = BeginStep(player, step);
            // A step starts from the border of the one before, since borders count from the very
            // beginning. After a finished step of 5, the next one holds at least 5.
            info.MissionProgress = std::max(info.MissionProgress, reached);
            // Leaves only the lambda; the next mission still gets its turn.
            if (info.MissionStatus == MissionStatus::InProgress)
                return;
            reached = step.Border;
        }
    });
    // Unlike the steps of a mission, all steps of the pass are begun at once and fill side by
    // side.
    ForEachActive(
        call.master.MstZembriPassMissionSequenceTable(), [&](const MstZembriPassMissionSequence& step) {
            const auto info = FindOrAdd(
                state.ZembriPassMissionInfos,
                Key{&ZembriPassMissionInfo::ZembriPassMissionId, step.ZembriPassMissionId},
                Key{&ZembriPassMissionInfo::ZembriPassMissionSequenceNo, step.ZembriPassMissionSequenceNo});
            // A new step has its premium half locked first; the check below opens it in the same
            // run for those who have the pass.
            if (info->NormalMissionStatus == MissionStatus{}) {
                info->NormalMissionStatus = MissionStatus::InProgress;
                info->PremiumMissionStatus = MissionStatus::Locked;
            }
            // Who buys the pass later gets what was reached before, too.
            if (state.PurchaseInfo && state.PurchaseInfo->IsZembriPassUser &&
                info->PremiumMissionStatus == MissionStatus::Locked)
                info->PremiumMissionStatus = info->MissionProgress >= step.Border ? MissionStatus::Complete
                                                                                  : MissionStatus::InProgress;
        });
    // One record a day; a ReceivedNo of 0 in it means that no reward was chosen yet.
    for (std::uint8_t day = 1; day <= BeginnerMissionDays; ++day)
        FindOrAdd(state.BeginnerMissionInfos, Key{&BeginnerMissionInfo::BeginnerMissionDay, day});
}

/// Missions of the day begin anew, done or not.
void StartDay(const Call& call, Player& player, DayChange)
{
    for (const auto& info : player.state.MissionInfos) {
        const MstMission* mission = call.master.MstMissionTable().TryFindByMissionId(info->MissionId);
        if (!mission || mission->MissionDisplayTab != MissionDisplayTab::Daily)
            continue;
        // Every step the player has a record of is reset, also those whose reward was never
        // collected.
        info->MissionProgress = 0;
        info->MissionStatus = MissionStatus::InProgress;
    }
}

MissionCompleteOutParam MissionComplete(Call& call, Player& player, const MissionCompleteInParam& request)
{
    // The answer is empty: the progress reaches the player through the call's notices.
    for (const auto& step : request.MissionIdentifiers)
        CompleteMission(call, player, step->MissionId, step->MissionSequenceNo);
    return {};
}

// Rewards: what isn't done, or was collected before, is refused as a whole.

constexpr auto Wrong = ErrorStatusCode::InvalidPostParameter;

MissionGetRewardOutParam MissionGetReward(Call& call, Player& player, const MissionGetRewardInParam& request)
{
    // Two passes: everything is checked before anything is given, so one wrong step refuses the
    // request with no status changed.
    RecordList<MissionInfo> done;
    for (const auto& step : request.MissionIdentifiers) {
        const auto info = FindRecord(player.state.MissionInfos, Key{&MissionInfo::MissionId, step->MissionId},
                                     Key{&MissionInfo::MissionSequenceNo, step->MissionSequenceNo});
        if (!info || info->MissionStatus != MissionStatus::Complete)
            throw Refusal(Wrong, "there is no such reward to receive");
        Note(done, info);
    }
    RewardCategoryInfo changed;
    for (const auto& info : done) {
        // Received keeps the step from being claimed by a later request, which needs Complete.
        info->MissionStatus = MissionStatus::Received;
        const auto* step = call.master.MstMissionSequenceTable().TryFindByMissionIdAndMissionSequenceNo(
            info->MissionId, info->MissionSequenceNo);
        if (step)
            Grant(call, player, step->DirectRewardGroupId, changed);
    }
    return {.RewardCategoryInfo = changed, .MissionInfos = done};
}

BeginnerMissionGetRewardOutParam BeginnerMissionGetReward(Call& call, Player& player,
                                                          const BeginnerMissionGetRewardInParam& request)
{
    const auto* choice = call.master.MstBeginnerMissionRewardTable().TryFindByBeginnerMissionDayAndRewardNo(
        request.BeginnerMissionDay, request.RewardNo);
    const auto day = FindRecord(player.state.BeginnerMissionInfos,
                                Key{&BeginnerMissionInfo::BeginnerMissionDay, request.BeginnerMissionDay});
    // A day gives one of its rewards, once. The choice must exist in the master data and none may
    // have been taken before.
    if (!choice || !day || day->ReceivedNo != 0)
        throw Refusal(Wrong, "there is no such reward to choose");
    for (const MstMission& mission : call.master.MstMissionTable().All()) {
        // Every step of every mission of that day must be reached; whether the missions' own
        // rewards were collected doesn't matter.
        if (mission.MissionDisplayTab == MissionDisplayTab::Beginner &&
            mission.BeginnerMissionDay == request.BeginnerMissionDay && IsOpen(player, call, mission))
            throw Refusal(Wrong, "the day isn't done yet");
    }
    // The number of the chosen reward is kept, which also bars a second choice.
    day->ReceivedNo = request.RewardNo;
    RewardCategoryInfo changed;
    Grant(call, player, choice->DirectRewardGroupId, changed);
    return {.RewardCategoryInfo = changed, .BeginnerMissionInfo = day};
}

BeginnerMissionCompleteOutParam BeginnerMissionComplete(Call& call, Player& player,
                                                        const BeginnerMissionCompleteInParam&)
{
    ParamInfo& param = *player.state.ParamInfo;
    // The time is still the default until the final reward is given, so it serves as the mark for
    // that. Days count as done once their reward was chosen, not when their missions are finished.
    if (param.BeginnerMissionCompleteTime != engine::DateTime() ||
        std::ranges::any_of(player.state.BeginnerMissionInfos,
                            [](const auto& day) { return day->ReceivedNo == 0; }))
        throw Refusal(Wrong, "some day isn't done yet");
    param.BeginnerMissionCompleteTime = call.now;
    RewardCategoryInfo changed;
    Grant(call, player,
          call.master.MstConstantTable().FindByConstantKey(1).BeginnerMissionCompleteDirectRewardGroupId,
          changed);
    return {.RewardCategoryInfo = changed, .ParamInfo = player.state.ParamInfo};
}

ZembriPassMissionGetRewardOutParam
ZembriPassMissionGetReward(Call& call, Player& player, const ZembriPassMissionGetRewardInParam& request)
{
    struct Claim
    {
        engine::Shared<ZembriPassMissionInfo> info;
        // Points at the normal or the premium half of `info`, so the code below needn't tell them
        // apart. `info` shares the record and keeps it alive.
        MissionStatus* status;
        DirectRewardGroupId reward;
    };
    std::vector<Claim> claims;
    for (const auto& wanted : request.ZembriPassMissionIdentifiers) {
        const bool isPremium = wanted->ZembriPassMissionRewardType == ZembriPassMissionRewardType::Premium;
        // The request names a step but no season, so the step is looked for in the seasons running
        // now.
        for (const auto& info : player.state.ZembriPassMissionInfos) {
            const auto* season = call.master.MstZembriPassMissionTable().TryFindByZembriPassMissionId(
                info->ZembriPassMissionId);
            const auto* step = call.master.MstZembriPassMissionSequenceTable()
                                   .TryFindByZembriPassMissionIdAndZembriPassMissionSequenceNo(
                                       info->ZembriPassMissionId, info->ZembriPassMissionSequenceNo);
            if (season && step && IsRunning(*season, call.now) &&
                info->ZembriPassMissionSequenceNo == wanted->ZembriPassMissionSequenceNo)
                claims.push_back(
                    {info, isPremium ? &info->PremiumMissionStatus : &info->NormalMissionStatus,
                     isPremium ? step->PremiumDirectRewardGroupId : step->NormalDirectRewardGroupId});
        }
    }
    const auto isReady = [](const Claim& claim) { return *claim.status == MissionStatus::Complete; };
    // Each wanted reward must give exactly one claim. An unknown step gives none, and the numbers
    // no longer match. This stands before the first grant, so a refusal gives nothing.
    if (claims.size() != request.ZembriPassMissionIdentifiers.size() || !std::ranges::all_of(claims, isReady))
        throw Refusal(Wrong, "there is no such reward to receive");
    ZembriPassMissionGetRewardOutParam out;
    RewardCategoryInfo changed;
    for (const Claim& claim : claims) {
        // Both claims passed the check above, but they point at the same status, which the first
        // one has set to Received.
        if (!isReady(claim))
            continue; // Named twice.
        *claim.status = MissionStatus::Received;
        Grant(call, player, claim.reward, changed);
        Note(out.ZembriPassMissionInfos, claim.info);
    }
    out.RewardCategoryInfo = changed;
    return out;
}

constexpr Endpoint Rows[] = {
    AnsweredBy<MissionComplete>("api/MissionComplete"),
    AnsweredBy<MissionGetReward>("api/MissionGetReward"),
    AnsweredBy<BeginnerMissionGetReward>("api/BeginnerMissionGetReward"),
    AnsweredBy<BeginnerMissionComplete>("api/BeginnerMissionComplete"),
    AnsweredBy<ZembriPassMissionGetReward>("api/ZembriPassMissionGetReward"),
};

} // namespace

void AddToMissions(const Call& call, Player& player, MissionType type, std::uint32_t count,
                   MissionValues values)
{
    // Adds to what the step in progress has. That works across steps because each one carries the
    // total of those before it.
    ProgressAll(call, player, type, values, [&](std::uint32_t progress) { return progress + count; });
}

void SetMissions(const Call& call, Player& player, MissionType type, std::uint32_t total,
                 MissionValues values)
{
    // The old progress is ignored; a total that isn't higher changes nothing.
    ProgressAll(call, player, type, values, [&](std::uint32_t) { return total; });
}

void SetMission(const Call& call, Player& player, const MstMission& mission, std::uint32_t total)
{
    Progress(call, player, mission, [total](std::uint32_t) { return total; });
}

void EarnPassPoints(const Call& call, Player& player, std::uint32_t points)
{
    std::uint32_t percent = 100;
    ForEachActive(call.master.MstCampaignZembriPassTable(), [&](const MstCampaignZembriPass& campaign) {
        // Campaigns add up instead of multiplying: two running ones of 50 and 20 make 170 percent.
        percent += IsRunning(campaign, call.now) ? campaign.ZembriIncreaseRate : 0;
    });
    // Multiplied before dividing, so that only the end result is rounded down: 15 points at 125
    // percent are 1875 / 100, which gives 18.
    AddPassPoints(call, player, points * percent / 100);
}

void AddPassPoints(const Call& call, Player& player, std::uint32_t points)
{
    // Each step of a running season gets the full points, up to its own border. With 80 so far and
    // 30 more, a step of 100 is complete and one of 200 stands at 110.
    for (const auto& info : player.state.ZembriPassMissionInfos) {
        const MstZembriPassMission* season =
            call.master.MstZembriPassMissionTable().TryFindByZembriPassMissionId(info->ZembriPassMissionId);
        const MstZembriPassMissionSequence* step =
            call.master.MstZembriPassMissionSequenceTable()
                .TryFindByZembriPassMissionIdAndZembriPassMissionSequenceNo(
                    info->ZembriPassMissionId, info->ZembriPassMissionSequenceNo);
        // Full steps are left out, or one whose reward was received would turn Complete again and
        // could be claimed once more.
        if (!season || !IsRunning(*season, call.now) || !step || info->MissionProgress >= step->Border)
            continue;
        info->MissionProgress = std::min(info->MissionProgress + points, step->Border);
        if (info->MissionProgress == step->Border) {
            info->NormalMissionStatus = MissionStatus::Complete;
            // Without the pass the premium half stays locked; CatchUp opens it once the player has
            // the pass.
            if (player.state.PurchaseInfo->IsZembriPassUser)
                info->PremiumMissionStatus = MissionStatus::Complete;
        }
        call.notices->ZembriPassMissionProgressNotifications.push_back(ZembriPassMissionProgressNotification{
            .ZembriPassMissionId = info->ZembriPassMissionId,
            .ZembriPassMissionSequenceNo = info->ZembriPassMissionSequenceNo,
            .MissionProgress = info->MissionProgress,
            .NormalMissionStatus = info->NormalMissionStatus,
            .PremiumMissionStatus = info->PremiumMissionStatus});
    }
}

void CompleteMission(const Call& call, Player& player, MissionId mission, MissionSequenceNo number)
{
    // A mission or step that the master data doesn't have is passed over without a refusal.
    const MstMission* master = call.master.MstMissionTable().TryFindByMissionId(mission);
    const MstMissionSequence* step =
        call.master.MstMissionSequenceTable().TryFindByMissionIdAndMissionSequenceNo(mission, number);
    // Sets the total to the border of the named step and leaves the rest to Progress. So a mission
    // that isn't running doesn't move, and an earlier step still in progress is completed on the
    // way if its border isn't higher.
    if (master && step)
        Progress(call, player, *master, [step](std::uint32_t) { return step->Border; });
}

const Feature MissionFeature{.endpoints = Rows, .catchUp = CatchUp, .startDay = StartDay};

} // namespace k7n::sandbox
