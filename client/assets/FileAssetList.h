#pragma once

#include "client/frame/Mvp.h"
#include "engine/core/DateTime.h"
#include "schema/files/Catalogue.h"

#include <deque>
#include <filesystem>
#include <set>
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
    /// Entries whose names could lead out of the cache folder are logged and left out.
    explicit FileAssetList(FileAssetListFile file);

    /// Compares the catalogue with the version and the files of this device, on the thread pool.
    Task<> Initialize(int actualVer, engine::DateTime actualDate, std::filesystem::path cachePath);
    bool IsInitialized() const { return isInitialized; }
    /// The highest version in the catalogue: this device's once all is downloaded.
    int MaxVer() const { return maxVer; }

    /// In megabytes, without what is only deleted.
    float DownloadSize() const;
    /// None for an unknown name.
    Info GetFileInfo(std::string_view filename) const;
    /// A name is in the set once.
    void AddDownloadFile(const Info& info) { AddDownloadFile(std::vector{info}); }
    void AddDownloadFile(const std::vector<Info>& infos);
    void RemoveDownloadFile(std::string_view fileName);
    void RemoveDownloadFiles(const std::set<std::string, std::less<>>& fileNames);
    /// Takes the first out of the set; none when it is empty.
    Info TakeDownloadFile();
    /// In the catalogue's order.
    const std::deque<Info>& GetDownloadFiles() const { return downloadFiles; }
    const std::vector<Info>& GetWaitReservationFiles() const { return waitReservationFiles; }
    const std::vector<Info>& Files() const { return files; }

    static std::string MakeReservationName(std::string_view filename);
    /// Gives the name under which a file is to be loaded now: that of its next form once its time has come.
    void ReplaceFilename(std::string& fileName) const;

private:
    std::vector<Info> files;
    int maxVer = 0;
    std::deque<Info> downloadFiles;
    engine::DateTime checkedDate;
    bool isInitialized = false;
    std::vector<Info> waitReservationFiles;
};

/// Megabytes of the listed files, without what is only deleted.
float DownloadSize(const std::vector<FileAssetList::Info>& list);

/// The names of all files below a folder, without where they lie. Any thread.
std::set<std::string, std::less<>> FileNamesBelow(const std::filesystem::path& folder);

} // namespace k7n
