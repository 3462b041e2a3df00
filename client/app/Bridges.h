#pragma once

#include "engine/core/Container.h"

namespace k7n {

/// What the frame asks of the folders below it, answered by them.
void RegisterBridges(engine::Container& builder);

} // namespace k7n
