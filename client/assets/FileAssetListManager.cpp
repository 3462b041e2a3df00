#include "client/assets/FileAssetListManager.h"

#include "client/assets/BaseSystem.h"
#include "client/assets/FileIOExtension.h"
#include "client/assets/Loaders.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/GameManager.h"
#include "client/net/WebRequest.h"
#include "engine/core/Finally.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"

#include <fstream>
#include <mutex>

namespace k7n {

namespace {

using Info = FileAssetList::Info;

Own<FileAssetList> fileAssetList;

/// What earlier batches have finished of the present catalogue: "version#name#name#". It spares a batch that
/// was cut short what it has fetched already.
class ResumeList
{
public:
    static constexpr std::string_view downloadedFileName = "notend_download.sasa";
    static constexpr char split_char = '#';

    static std::filesystem::path Path() { return ResourceManager::LocalPath() / downloadedFileName; }

    /// Takes what is finished out of the download set. A list of another version is thrown away.
    static Task<> CheckIfAlreadyDownload(Own<FileAssetList> list)
    {
        const std::string text = co_await FileIOExtension::GetText(Path());
        const std::string version = std::to_string(list->MaxVer());
        std::set<std::string, std::less<>> pieces;
        for (std::size_t at = 0; at < text.size();) {
            const std::size_t end = std::min(text.find(split_char, at), text.size());
            pieces.insert(text.substr(at, end - at));
            at = end + 1;
        }
        if (text.starts_with(version + split_char)) {
            list->RemoveDownloadFiles(pieces);
            co_return;
        }
        if (!text.empty())
            engine::LogInfo("already downloaded version fail " + version);
        co_await FileIOExtension::WriteAllText(Path(), version + split_char);
    }

    /// For the time of a batch: opening it anew for each of thousands of files would take as long as some of
    /// them.
    ResumeList() : file(Path(), std::ios::binary | std::ios::app) {}

    /// On any thread. What can't be noted is fetched again after an interruption.
    void AddDownloadedFile(const std::string& filename)
    {
        const std::lock_guard guard(lock);
        if (!(file << filename << split_char << std::flush))
            engine::LogError("途中ダウンロード済みリスト保存エラー :" + filename);
    }

private:
    std::mutex lock;
    std::ofstream file;
};

ResourceLoader* LoaderOf(AssetType type)
{
    switch (type) {
    case AssetType::Script:
        return ResourceManager::GetLoader<ScriptResource>();
    case AssetType::Table:
        return ResourceManager::GetLoader<TableResource>();
    case AssetType::ColorSet:
        return ResourceManager::GetLoader<ColorSetResource>();
    case AssetType::Movie:
        return ResourceManager::GetLoader<MovieResource>();
    case AssetType::Music:
        return ResourceManager::GetLoader<SoundResource>();
    case AssetType::Jukebox:
        return ResourceManager::GetLoader<JukeboxResource>();
    default:
        return ResourceManager::GetLoader<AssetBundle>();
    }
}

/// The indicator of a short wait.
class LoadingLayer
{
public:
    LoadingLayer() { Show(true); }
    LoadingLayer(const LoadingLayer&) = delete;
    LoadingLayer& operator=(const LoadingLayer&) = delete;
    ~LoadingLayer() { Show(false); }

private:
    static void Show(bool isActive)
    {
        if (auto* game = BaseSystem::Service<IGameManager>())
            game->ShowLoading(isActive, ShortDownLoadType::Loading);
    }
};

/// One bulk download. Whatever ends it, the screen may sleep again, failures of transfers go where they went
/// before, and its progress display goes.
class Batch final : public engine::Object
{
public:
    Batch(Own<FileAssetList> list, CancellationToken token, ResourceManager::UpdateProgressBar progress)
        : list(std::move(list)), source(engine::CancellationSource::Linked({std::move(token)})),
          progress(std::move(progress)), totalCount(this->list->GetDownloadFiles().size())
    {
    }

    /// Throws `OperationCanceled` unless all is done.
    Task<> Run(int workers);
    Task<> Stop()
    {
        source.Cancel();
        return ended.GetTask();
    }
    bool IsCancelled() const { return source.IsCancellationRequested(); }
    void SetProgress(ResourceManager::UpdateProgressBar value)
    {
        progress = std::move(value);
        Report(true);
    }

private:
    struct Environment;

    Task<> Work();
    /// False when the file is still to be done.
    Task<bool> SingleDownloadProcess(Info info);
    Task<bool> Retry(std::exception_ptr error);
    Task<> CheckFreeSpace();
    void Report(bool isActive) const
    {
        if (progress)
            progress(static_cast<float>(count) / static_cast<float>(totalCount), isActive, true);
    }

    Own<FileAssetList> list;
    engine::CancellationSource source;
    ResourceManager::UpdateProgressBar progress;
    std::size_t totalCount;
    std::size_t count = 0;
    std::shared_ptr<ResumeList> finished = std::make_shared<ResumeList>();
    std::optional<Task<bool>> retryTask; ///< The last question to the player; its answer counts for all.
    engine::CompletionSource<> ended;
};

/// The one that runs. A newer one waits for its end.
Ref<Batch> running;

struct Batch::Environment
{
    explicit Environment(Batch& batch) : batch(batch)
    {
        const auto retry = [&batch](std::exception_ptr error) { return batch.Retry(std::move(error)); };
        WebRequest::SetErrorCallback(retry);
        FileIOExtension::Init(retry);
        engine::Phone::Get().system->SetScreenSleep(false);
        batch.Report(true);
    }
    Environment(const Environment&) = delete;
    Environment& operator=(const Environment&) = delete;
    ~Environment()
    {
        batch.Report(false);
        engine::Phone::Get().system->SetScreenSleep(true);
        FileIOExtension::Init(BaseSystem::ShowError);
        WebRequest::SetErrorCallback(BaseSystem::ShowError);
        running = nullptr;
        batch.ended.TrySetResult();
    }
    Batch& batch;
};

Task<> Batch::Run(int workers)
{
    const Environment environment(*this);
    co_await CheckFreeSpace();
    // Files that wait for a connection or are being saved keep the line busy, while the main thread draws a
    // frame.
    constexpr int filesPerWorker = 8;
    const int files = workers > 1 ? workers * filesPerWorker : 1;
    std::vector<Task<>> tasks;
    for (int i = 0; i < files; ++i)
        tasks.push_back(Work());
    co_await engine::WhenAll(std::move(tasks));
    if (IsCancelled()) {
        engine::LogWarning("Download Canceled");
        throw engine::OperationCanceled();
    }
}

/// Better now than after an hour of downloading.
Task<> Batch::CheckFreeSpace()
{
    constexpr double megabyte = 1 << 20;
    const auto free = engine::Phone::Get().system->FreeSpace();
    if (!free || static_cast<double>(*free) > list->DownloadSize() * megabyte)
        co_return;
    source.Cancel();
    const auto error = std::make_error_code(std::errc::no_space_on_device);
    co_await BaseSystem::ShowError(std::make_exception_ptr(std::system_error(error)));
}

Task<> Batch::Work()
{
    try {
        while (!IsCancelled()) {
            const Info info = list->TakeDownloadFile();
            if (!info)
                co_return;
            bool isDone = false;
            const engine::Finally keep([&] {
                if (!isDone)
                    list->AddDownloadFile(info); // For the next batch.
            });
            isDone = co_await SingleDownloadProcess(info);
            if (!isDone)
                co_return;
            ++count;
            Report(true);
            if (retryTask)
                co_await *retryTask;
        }
    } catch (...) {
        source.Cancel();
        throw;
    }
}

/// The old copy stays until the new one takes its place: a batch that is cut short must find it again.
Task<bool> Batch::SingleDownloadProcess(Info info)
{
    ResourceLoader* loader = LoaderOf(info->type);
    const std::string name = info->filename;
    const std::filesystem::path path = loader->Folder() / name;
    const bool isWanted = info->actionType == ActionType::Normal ||
                          (info->actionType == ActionType::Replace && FileIOExtension::CheckFile(path));

    if (isWanted) {
        const auto isSaved = std::make_shared<bool>(false);
        const auto note = [name, isSaved, done = finished] {
            done->AddDownloadedFile(name);
            *isSaved = true;
        };
        const FileBytes bytes = co_await loader->Download(name, true, true, source.Token(), note);
        if (*isSaved)
            co_return true;
        // What can't be saved won't be saved the next time either; the player has been told.
        if (bytes)
            source.Cancel();
    }
    if (IsCancelled())
        co_return false;
    // It is to go, or there is no whole new one: then an old copy is worth nothing. Who needs the file later
    // asks the server again.
    co_await FileIOExtension::Delete(path);
    if (!isWanted || WebRequest::ContainsFailDownloadNames(name))
        finished->AddDownloadedFile(name);
    co_return true;
}

/// Several workers that fail together show one pop-up and follow its answer. The other answer than another
/// try leads to the title screen, and ends the batch.
Task<bool> Batch::Retry(std::exception_ptr error)
{
    if (!retryTask || retryTask->IsDone())
        retryTask = BaseSystem::ShowError(std::move(error));
    const bool isOnceMore = co_await *retryTask;
    if (!isOnceMore)
        source.Cancel();
    co_return isOnceMore;
}

} // namespace

Task<Own<FileAssetList>> FileAssetListManager::GetFileAssetList(bool isForceDownload,
                                                                std::function<void()> errorAction)
{
    if (isForceDownload)
        Clear();
    if (const auto loaded = GetFileAssetListDirect()) {
        co_await ResumeList::CheckIfAlreadyDownload(loaded);
        co_return loaded;
    }
    const LoadingLayer layer;
    try {
        auto list =
            co_await ResourceManager::LoadAsync<FileAssetList>(std::string(FileAssetList::AssetListFileName));
        co_await list->Initialize(Util::FileVer(), TimeManager::GetActualServerTime(),
                                  ResourceManager::LocalPath());
        co_await ResumeList::CheckIfAlreadyDownload(list);
        fileAssetList = list;
        engine::Loop::Get().AtEnd([] { fileAssetList = nullptr; });
        co_return list;
    } catch (const engine::OperationCanceled&) {
        throw; // The app ends.
    } catch (const std::exception& e) {
        engine::LogError(std::string("the file catalogue can't be used: ") + e.what());
    }
    Clear();
    if (errorAction)
        errorAction();
    co_return nullptr;
}

Own<FileAssetList> FileAssetListManager::GetFileAssetListDirect()
{
    return fileAssetList && fileAssetList->IsInitialized() ? fileAssetList : nullptr;
}

void FileAssetListManager::Clear()
{
    std::error_code ignored;
    std::filesystem::remove(ResourceManager::LocalPath() / FileAssetList::AssetListFileName, ignored);
    fileAssetList = nullptr;
}

Task<> FileAssetListManager::StartBatchDownload(Own<FileAssetList> list, int contemporaryDownloadCount,
                                                CancellationToken cancellationToken,
                                                UpdateProgressBar progressMethod)
{
    engine::LogInfo("StartBatchDownload");
    while (const Own<Batch> older{running.Get()})
        co_await older->Stop();
    if (list->GetDownloadFiles().empty())
        co_return;
    const auto batch =
        engine::New<Batch>(std::move(list), std::move(cancellationToken), std::move(progressMethod));
    running = batch;
    co_await batch->Run(contemporaryDownloadCount);
    engine::LogInfo("EndBatchDownload");
}

Task<> FileAssetListManager::StartBatchDownload(std::vector<Info> fileassetInfoList,
                                                int contemporaryDownloadCount,
                                                CancellationToken cancellationToken,
                                                UpdateProgressBar progressMethod)
{
    auto list = engine::New<FileAssetList>();
    list->AddDownloadFile(fileassetInfoList);
    return StartBatchDownload(std::move(list), contemporaryDownloadCount, std::move(cancellationToken),
                              std::move(progressMethod));
}

bool FileAssetListManager::IsDownloading()
{
    return running && !running->IsCancelled();
}

void FileAssetListManager::ShowProgress(UpdateProgressBar progressMethod)
{
    if (running)
        running->SetProgress(std::move(progressMethod));
}

Task<> FileAssetListManager::DeleteDownloadedFileList()
{
    return FileIOExtension::Delete(ResumeList::Path());
}

} // namespace k7n
