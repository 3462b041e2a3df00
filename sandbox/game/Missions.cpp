#include "sandbox/game/Missions.h"

#include "sandbox/game/Records.h"
#include "schema/master/Missions.h"
#include "schema/messages/Missions.h"

#include <functional>

namespace k7n::sandbox {

namespace {

constexpr std::uint8_t BeginnerMissionDays = 5;

void Progress(const Call& call, Player& player, const MstMissionSequence& step, std::uint32_t progress)
{
    const auto info = FindRecord(player.state.MissionInfos, Key{&MissionInfo::MissionId, step.MissionId},
                                 Key{&MissionInfo::MissionSequenceNo, step.MissionSequenceNo});
    if (!info || info->MissionStatus != MissionStatus::InProgress || progress <= info->MissionProgress)
        return;
    info->MissionProgress = std::min(progress, step.Border);
    if (info->MissionProgress == step.Border)
        info->MissionStatus = MissionStatus::Complete;
    call.notices->NormalMissionProgressNotifications.push_back(
        NormalMissionProgressNotification{.MissionId = info->MissionId,
                                          .MissionSequenceNo = info->MissionSequenceNo,
                                          .MissionProgress = info->MissionProgress,
                                          .MissionStatus = info->MissionStatus});
}

/// `next` makes the new progress of a step out of its old one.
void ProgressAll(const Call& call, Player& player, MissionType type, MissionValues values,
                 const std::function<std::uint32_t(std::uint32_t)>& next)
{
    for (const MstMission& mission :
         call.master.MstMissionTable().FindByMissionTypeAndValue1AndValue2AndValue3(
             type, values.value1, values.value2, values.value3)) {
        for (const MstMissionSequence& step :
             call.master.MstMissionSequenceTable().FindByMissionId(mission.MissionId)) {
            const auto info =
                FindRecord(player.state.MissionInfos, Key{&MissionInfo::MissionId, step.MissionId},
                           Key{&MissionInfo::MissionSequenceNo, step.MissionSequenceNo});
            if (info)
                Progress(call, player, step, next(info->MissionProgress));
        }
    }
}

void CatchUp(const Call& call, Player& player)
{
    GameInfoOutParam& state = player.state;
    ForEachActive(call.master.MstMissionSequenceTable(), [&](const MstMissionSequence& step) {
        const auto info = FindOrAdd(state.MissionInfos, Key{&MissionInfo::MissionId, step.MissionId},
                                    Key{&MissionInfo::MissionSequenceNo, step.MissionSequenceNo});
        if (info->MissionStatus == MissionStatus{})
            info->MissionStatus = MissionStatus::InProgress;
    });
    ForEachActive(
        call.master.MstZembriPassMissionSequenceTable(), [&](const MstZembriPassMissionSequence& step) {
            const auto info = FindOrAdd(
                state.ZembriPassMissionInfos,
                Key{&ZembriPassMissionInfo::ZembriPassMissionId, step.ZembriPassMissionId},
                Key{&ZembriPassMissionInfo::ZembriPassMissionSequenceNo, step.ZembriPassMissionSequenceNo});
            if (info->NormalMissionStatus == MissionStatus{}) {
                info->NormalMissionStatus = MissionStatus::InProgress;
                info->PremiumMissionStatus = MissionStatus::Locked;
            }
        });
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
        info->MissionProgress = 0;
        info->MissionStatus = MissionStatus::InProgress;
    }
}

MissionCompleteOutParam MissionComplete(Call& call, Player& player, const MissionCompleteInParam& request)
{
    for (const auto& step : request.MissionIdentifiers)
        CompleteMission(call, player, step->MissionId, step->MissionSequenceNo);
    return {};
}

constexpr Endpoint Rows[] = {
    AnsweredBy<MissionComplete>("api/MissionComplete"),
};

} // namespace

void AddToMissions(const Call& call, Player& player, MissionType type, std::uint32_t count,
                   MissionValues values)
{
    ProgressAll(call, player, type, values, [&](std::uint32_t progress) { return progress + count; });
}

void SetMissions(const Call& call, Player& player, MissionType type, std::uint32_t total,
                 MissionValues values)
{
    ProgressAll(call, player, type, values, [&](std::uint32_t) { return total; });
}

void AddPassPoints(const Call& call, Player& player, std::uint32_t points)
{
    for (const auto& info : player.state.ZembriPassMissionInfos) {
        const MstZembriPassMission* season =
            call.master.MstZembriPassMissionTable().TryFindByZembriPassMissionId(info->ZembriPassMissionId);
        const MstZembriPassMissionSequence* step =
            call.master.MstZembriPassMissionSequenceTable()
                .TryFindByZembriPassMissionIdAndZembriPassMissionSequenceNo(
                    info->ZembriPassMissionId, info->ZembriPassMissionSequenceNo);
        if (!season || !IsRunning(*season, call.now) || !step || info->MissionProgress >= step->Border)
            continue;
        info->MissionProgress = std::min(info->MissionProgress + points, step->Border);
        if (info->MissionProgress == step->Border) {
            info->NormalMissionStatus = MissionStatus::Complete;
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
    if (const MstMissionSequence* step =
            call.master.MstMissionSequenceTable().TryFindByMissionIdAndMissionSequenceNo(mission, number))
        Progress(call, player, *step, step->Border);
}

const Feature MissionFeature{.endpoints = Rows, .catchUp = CatchUp, .startDay = StartDay};

} // namespace k7n::sandbox
