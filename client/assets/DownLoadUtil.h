#pragma once

#include "client/assets/CharacterResourceData.h"
#include "client/assets/FileAssetListManager.h"

#include <string>
#include <vector>

namespace k7n {

/// The normal data update, and what download screens and curtains show meanwhile.
class IDownLoadUtil : public engine::Object
{
public:
    /// Brings this device's files up to the catalogue, then loads master data and sounds anew. Without a
    /// catalogue only the latter. Throws `OperationCanceled` like the batch; nothing counts as updated then.
    virtual Task<> StartBatchDownload(Own<FileAssetList> fileAssetList,
                                      ResourceManager::UpdateProgressBar progressMethod,
                                      CancellationToken cancellationToken) = 0;
    /// A random one.
    virtual std::string GetTips() = 0;
    virtual void SetDownLoadResourceData(Own<CharacterResourceData> data) = 0;
    virtual CharacterResourceData* GetCharacterResourceData() = 0;
    /// "12.34MB", "1.54GB".
    virtual std::string GetDownloadSizeDisplayText(float size) = 0;
};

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
