#pragma once

#include "client/assets/FileAssetList.h"
#include "client/assets/ResourceManager.h"

#include <functional>
#include <string_view>
#include <vector>

namespace k7n {

/// Owns the file catalogue and runs every bulk download. What a batch has finished is remembered in the cache
/// folder, so that one that was cut short goes on where it stood.
class FileAssetListManager
{
public:
    using UpdateProgressBar = ResourceManager::UpdateProgressBar;

    /// The checked catalogue, loaded when needed. None on failure, after `errorAction`.
    static Task<Own<FileAssetList>> GetFileAssetList(bool isForceDownload,
                                                     std::function<void()> errorAction = {});
    /// None unless it is loaded already.
    static Own<FileAssetList> GetFileAssetListDirect();
    /// Forgets the catalogue, so that the next request downloads it.
    static void Clear();

    /// Downloads, replaces or deletes all files of the catalogue's download set, with so many workers. Ends
    /// with the last of them; throws `OperationCanceled` when it is cancelled, replaced by a newer batch, or
    /// given up by the player. An older batch is stopped.
    static Task<> StartBatchDownload(Own<FileAssetList> fileAssetList, int contemporaryDownloadCount,
                                     CancellationToken cancellationToken, UpdateProgressBar progressMethod);
    static Task<> StartBatchDownload(std::vector<FileAssetList::Info> fileassetInfoList,
                                     int contemporaryDownloadCount, CancellationToken cancellationToken,
                                     UpdateProgressBar progressMethod);
    static bool IsDownloading();
    /// Lets the batch that runs tell its progress here from now on. Without one, nothing happens.
    static void ShowProgress(UpdateProgressBar progressMethod);

    /// Forgets what batches have finished.
    static Task<> DeleteDownloadedFileList();
};

} // namespace k7n
