#pragma once

#include "client/frame/AppParts.h"
#include "client/frame/CharacterResourceData.h"

#include <string>

namespace k7n {

class FileAssetList;

/// The normal data update, and what download screens and curtains show meanwhile.
class IDownLoadUtil : public engine::Object
{
public:
    /// Brings this device's files up to the catalogue, then loads master data and sounds anew. Without a
    /// catalogue only the latter. Throws `OperationCanceled` like the batch; nothing counts as updated then.
    virtual Task<> StartBatchDownload(Own<FileAssetList> fileAssetList, UpdateProgressBar progressMethod,
                                      CancellationToken cancellationToken) = 0;
    /// A random one.
    virtual std::string GetTips() = 0;
    virtual void SetDownLoadResourceData(Own<CharacterResourceData> data) = 0;
    virtual CharacterResourceData* GetCharacterResourceData() = 0;
    /// "12.34MB", "1.54GB".
    virtual std::string GetDownloadSizeDisplayText(float size) = 0;
};

/// Brings the master-data file into the game's master tables.
class ITableDataManager : public engine::Object
{
public:
    /// Fills the tables from the cached file or a downloaded one; with `forceDownload` always from the
    /// latter. False when the game still has the tables it had: the player has been told.
    virtual Task<bool> LoadMasterData(bool forceDownload, CancellationToken cancellationToken = {}) = 0;
};

} // namespace k7n
