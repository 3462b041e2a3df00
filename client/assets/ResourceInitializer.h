#pragma once

#include "client/assets/Loaders.h"

namespace k7n {

/// Makes the nine loaders and connects them with the asset server and the disk.
class ResourceInitializer
{
public:
    /// In the order in which they are asked whether they serve a type.
    static std::vector<Own<ResourceLoader>> GetResourceLoader();
    /// After the server has changed.
    static void ResetServerAssetPath();
    /// None when the file isn't to be had or the download is cancelled.
    static Task<FileBytes> DownloadTask(std::string filename, std::string serverPath,
                                        CancellationToken cancellationToken);

    /// What is easily fetched again and seldom needed twice: story voices, gacha movies and stages.
    static void ClearAllCache();
    static void ClearVoiceCache();
};

} // namespace k7n
