#pragma once

#include "client/frame/Mvp.h"
#include "engine/core/DateTime.h"
#include "schema/files/Catalogue.h"

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {

/// The catalogue of all files that the asset server offers, and which of them this device still has to fetch,
/// replace or delete.
class FileAssetList final : public engine::Object
{
public:
    using Info = engine::Shared<FileAssetListInfo>;
    static constexpr std::string_view AssetListFileName = "FileAssetList.k7nwexo";
    /// Marks the file name of what is published in advance.
    static constexpr std::string_view reservationName = "_wexoreservation";

    FileAssetList() = default;
    explicit FileAssetList(FileAssetListFile file);

    /// Compares the catalogue with the version and the files of this device, on the thread pool. Entries
    /// whose names could lead out of the cache folder are logged and left out.
    Task<> Initialize(int actualVer, engine::DateTime actualDate, std::filesystem::path cachePath);
    bool IsInitialized() const { return isInitialized; }
    /// The highest version in the catalogue: this device's once all is downloaded.
    int MaxVer() const { return maxVer; }

    /// In megabytes, without what is only deleted.
    float DownloadSize() const;
    /// None for an unknown name.
    Info GetFileInfo(std::string_view filename) const;
    void AddDownloadFile(const Info& info);
    void AddDownloadFile(const std::vector<Info>& infos);
    void RemoveDownloadFile(std::string_view fileName);
    /// In the catalogue's order.
    const std::vector<Info>& GetDownloadFiles() const { return downloadFiles; }
    const std::vector<Info>& GetWaitReservationFiles() const { return waitReservationFiles; }

    static std::string MakeReservationName(std::string_view filename);
    /// The name under which a file is to be loaded now: that of its next form once its time has come.
    void ReplaceFilename(std::string& fileName) const;

    const std::vector<Info>& Files() const { return files; }

private:
    std::vector<Info> files;
    int maxVer = 0;
    std::vector<Info> downloadFiles;
    std::vector<Info> waitReservationFiles;
    engine::DateTime checkedDate;
    bool isInitialized = false;
};

/// Megabytes of the listed files, without what is only deleted.
float DownloadSize(const std::vector<FileAssetList::Info>& list);

} // namespace k7n
