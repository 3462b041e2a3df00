#include "client/assets/FileAssetList.h"

#include "client/assets/FileIOExtension.h"
#include "client/assets/ResourceLoader.h"
#include "client/frame/TimeManager.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <algorithm>
#include <numeric>

namespace k7n {

namespace {

template <class Infos>
float SizeOf(const Infos& infos)
{
    return std::accumulate(infos.begin(), infos.end(), 0.0F, [](float sum, const FileAssetList::Info& info) {
        return info->actionType == ActionType::Delete ? sum : sum + info->size;
    });
}

auto IsNamed(std::string_view name)
{
    return [name](const FileAssetList::Info& info) { return std::string_view(info->filename) == name; };
}

/// What the check found, as places in the catalogue: its entries are counted on the main thread only.
struct Findings
{
    int maxVer = 0;
    std::vector<std::size_t> download;
    std::vector<std::size_t> reserved;
};

Findings Check(const std::vector<FileAssetList::Info>& files, int actualVer,
               const std::filesystem::path& cache)
{
    Findings findings{actualVer, {}, {}};
    const auto cached = FileNamesBelow(cache);
    std::set<std::string_view> names;
    for (std::size_t i = 0; i < files.size(); ++i) {
        const FileAssetListInfo& file = *files[i];
        findings.maxVer = std::max(findings.maxVer, file.ver);
        if (file.reservationDate) {
            findings.reserved.push_back(i);
            continue;
        }
        const bool isWanted = file.actionType != ActionType::Replace || cached.contains(file.filename);
        if (file.ver > actualVer && isWanted && names.insert(file.filename).second)
            findings.download.push_back(i);
    }
    return findings;
}

} // namespace

std::set<std::string, std::less<>> FileNamesBelow(const std::filesystem::path& folder)
{
    std::set<std::string, std::less<>> names;
    for (const auto& file : FileIOExtension::FilesBelow(folder))
        names.insert(file.filename());
    return names;
}

FileAssetList::FileAssetList(FileAssetListFile file)
{
    for (Info& info : file.Files) {
        if (info && ResourceLoader::IsFileName(info->filename))
            files.push_back(std::move(info));
        else if (info)
            engine::LogError("the file catalogue lists an impossible name: " + info->filename);
    }
}

Task<> FileAssetList::Initialize(int actualVer, engine::DateTime actualDate, std::filesystem::path cachePath)
{
    const auto findings = co_await engine::InBackground(
        [this, actualVer, cachePath = std::move(cachePath)] { return Check(files, actualVer, cachePath); });
    const auto pick = [this](const std::vector<std::size_t>& places) {
        std::vector<Info> infos;
        for (const std::size_t place : places)
            infos.push_back(files[place]);
        return infos;
    };
    maxVer = findings.maxVer;
    engine::LogInfo("max ver " + std::to_string(maxVer));
    const auto download = pick(findings.download);
    downloadFiles.assign(download.begin(), download.end());
    waitReservationFiles = pick(findings.reserved);
    isInitialized = true;
    checkedDate = actualDate;
}

float FileAssetList::DownloadSize() const
{
    return SizeOf(downloadFiles);
}

float DownloadSize(const std::vector<FileAssetList::Info>& list)
{
    return SizeOf(list);
}

FileAssetList::Info FileAssetList::GetFileInfo(std::string_view filename) const
{
    const auto found = std::ranges::find_if(files, IsNamed(filename));
    return found == files.end() ? Info() : *found;
}

void FileAssetList::AddDownloadFile(const std::vector<Info>& infos)
{
    std::set<std::string_view> names;
    for (const Info& info : downloadFiles)
        names.insert(info->filename);
    for (const Info& info : infos) {
        if (info && names.insert(info->filename).second)
            downloadFiles.push_back(info);
    }
}

void FileAssetList::RemoveDownloadFile(std::string_view fileName)
{
    std::erase_if(downloadFiles, IsNamed(fileName));
}

void FileAssetList::RemoveDownloadFiles(const std::set<std::string, std::less<>>& fileNames)
{
    std::erase_if(downloadFiles, [&](const Info& info) { return fileNames.contains(info->filename); });
}

FileAssetList::Info FileAssetList::TakeDownloadFile()
{
    if (downloadFiles.empty())
        return {};
    Info first = std::move(downloadFiles.front());
    downloadFiles.pop_front();
    return first;
}

std::string FileAssetList::MakeReservationName(std::string_view filename)
{
    const bool isReserved = filename.find(reservationName) != std::string_view::npos;
    return std::string(filename) + std::string(isReserved ? "" : reservationName);
}

void FileAssetList::ReplaceFilename(std::string& fileName) const
{
    const std::string reserved = MakeReservationName(fileName);
    const engine::DateTime now = TimeManager::GetActualServerTime();
    const auto due = std::ranges::find_if(waitReservationFiles, [&](const Info& info) {
        return IsNamed(reserved)(info) && *info->reservationDate <= now;
    });
    if (due == waitReservationFiles.end())
        return;
    const Info ordinary = GetFileInfo(fileName);
    if (!ordinary || ordinary->ver < (*due)->ver)
        fileName = reserved;
}

} // namespace k7n
