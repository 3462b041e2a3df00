#pragma once

#include "sandbox/game/Features.h"

namespace k7n::sandbox {

/// Lays a new snapshot of these costumes with those that wait for an album; refuses it when there are enough.
void KeepSnapshot(const Call& call, Player& player, SnapshotId snapshot,
                  const engine::List<CostumeMiniId>& costumes);
/// The oldest ones go when there are too many.
void MakeRoomForSnapshot(Player& player);

} // namespace k7n::sandbox
