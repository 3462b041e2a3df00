#pragma once

#include "sandbox/assets/Drawings.h"
#include "schema/files/Catalogue.h"
#include "schema/master/Database.h"

namespace k7n {

/// Every file that master data speak of. Master data themselves have this version, and no file a higher one.
FileAssetListFile MakeCatalogue(const MemoryDatabase& master, const Drawings& drawings, int version);

} // namespace k7n
