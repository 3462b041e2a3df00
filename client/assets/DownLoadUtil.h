#pragma once

#include "client/assets/FileAssetListManager.h"
#include "client/frame/CharacterResourceData.h"
#include "client/frame/services/Downloads.h"

#include <string>
#include <vector>

namespace k7n {

void RegisterDownLoadUtil(Container& container);

class DownLoadUtil
{
public:
    /// Downloads some files of the catalogue; in the background with one worker and without a sign of it.
    static Task<> DownloadTutorial(std::vector<FileAssetList::Info> assetList, bool isBackground,
                                   CancellationToken cancellationToken);
    /// Bits a second that the first connected network adapter claims; 0 if unknown.
    static long GetNetWorkSpeed();
};

class ITable;
class ICostumeUtil;

/// What a new player needs first: the prologue, the first puzzle and the tutorial.
class InitializeDownLoadResourceData
{
public:
    explicit InitializeDownLoadResourceData(Container& container);
    /// Those entries of the catalogue that this device lacks. Throws when there is no catalogue.
    Task<std::vector<FileAssetList::Info>> GetFileAssetList(std::vector<std::string> addDownLoadFileList);

private:
    ITable* table;
    ICostumeUtil* costumeUtil;
};

} // namespace k7n
