/*
 * Declares how the master data loader gets into the container.
 */
#pragma once

#include "client/frame/services/Downloads.h"
#include "client/master/MasterData.h"

namespace k7n {

void RegisterTableDataManager(Container& container);

} // namespace k7n
