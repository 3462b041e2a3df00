#pragma once

#include "sandbox/game/Features.h"

namespace k7n::sandbox {

/// What a mission wants to know of a deed; says the same as the values of its MstMission.
struct MissionValues
{
    std::uint32_t value1 = 0;
    std::uint32_t value2 = 0;
    std::uint32_t value3 = 0;
};

/// Missions of this type count something up, or are told a new total. The answer reports what changed.
void AddToMissions(const Call& call, Player& player, MissionType type, std::uint32_t count = 1,
                   MissionValues values = {});
void SetMissions(const Call& call, Player& player, MissionType type, std::uint32_t total,
                 MissionValues values = {});
/// The same for a single mission.
void SetMission(const Call& call, Player& player, const MstMission& mission, std::uint32_t total);

/// Points for the season pass that runs now, if any.
void AddPassPoints(const Call& call, Player& player, std::uint32_t points);
/// Those of a play, which a campaign may raise.
void EarnPassPoints(const Call& call, Player& player, std::uint32_t points);

/// A step that the client itself saw done.
void CompleteMission(const Call& call, Player& player, MissionId mission, MissionSequenceNo step);

} // namespace k7n::sandbox
