#include "sandbox/game/Missions.h"

#include "sandbox/game/Records.h"
#include "schema/master/Missions.h"

#include <functional>

namespace k7n {

namespace {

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

void CompleteMission(const Call& call, Player& player, MissionId mission, MissionSequenceNo number)
{
    if (const MstMissionSequence* step =
            call.master.MstMissionSequenceTable().TryFindByMissionIdAndMissionSequenceNo(mission, number))
        Progress(call, player, *step, step->Border);
}

} // namespace k7n
