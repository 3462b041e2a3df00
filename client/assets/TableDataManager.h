#pragma once

#include "client/frame/Mvp.h"
#include "client/master/MasterData.h"

#include <filesystem>

namespace k7n {

/// Brings the master-data file into the game's master tables.
class ITableDataManager : public engine::Object
{
public:
    /// Fills the tables from the cached file. A file that can't be used is deleted, and the player is told.
    /// True when the tables are filled.
    virtual Task<bool> Init() = 0;
    /// Takes the cached file or downloads it; with `forceDownload` always the latter. False when the game
    /// still has the tables it had.
    virtual Task<bool> LoadMasterData(bool forceDownload, CancellationToken cancellationToken = {}) = 0;
};

void RegisterTableDataManager(Container& container);

} // namespace k7n
