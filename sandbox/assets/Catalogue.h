#pragma once

#include "schema/files/Catalogue.h"
#include "schema/master/Database.h"

namespace k7n {

/// Every file that master data speak of, and master data themselves in this version.
FileAssetListFile MakeCatalogue(const MemoryDatabase& master, int version);

} // namespace k7n
