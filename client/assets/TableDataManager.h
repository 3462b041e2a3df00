#pragma once

#include "client/frame/Mvp.h"
#include "client/master/MasterData.h"

namespace k7n {

/// Brings the master-data file into the game's master tables.
class ITableDataManager : public engine::Object
{
public:
    /// Fills the tables from the cached file or a downloaded one; with `forceDownload` always from the
    /// latter. False when the game still has the tables it had: the player has been told.
    virtual Task<bool> LoadMasterData(bool forceDownload, CancellationToken cancellationToken = {}) = 0;
};

void RegisterTableDataManager(Container& container);

} // namespace k7n
