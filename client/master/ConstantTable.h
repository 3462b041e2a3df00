#pragma once

#include "schema/Forward.h"

#include <cstdint>

/// The game's tuning numbers, and the small rules that are made of them alone.
namespace k7n {

class ITable;

/// Throws when the master data lack their one row.
const MstConstant& GetConstant(const ITable& table);

bool IsSpinReleased(const MstConstant& constant, std::uint32_t userRank);

/// How far a mission's bar is filled, from 0 to 1. Levels begin at 1, everything else at 0.
float MissionProgressRate(MissionType type, std::uint32_t progress, std::uint32_t border);

} // namespace k7n
