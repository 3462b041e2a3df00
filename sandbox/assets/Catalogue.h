#pragma once

#include "sandbox/assets/Drawings.h"
#include "schema/files/Catalogue.h"
#include "schema/master/Database.h"

namespace k7n {

/// Of everything with music: that of the song that was changed last, or of the code that plays them all.
int VersionOfMusic(const std::filesystem::path& songs);
/// Of all stories: the build writes them together.
int VersionOfScripts(const std::filesystem::path& stories);

/// Every file that master data speak of. Master data themselves have this version, and no file a higher one.
FileAssetListFile MakeCatalogue(const MemoryDatabase& master, const Drawings& drawings, int version,
                                int versionOfMusic);

} // namespace k7n
