/*
 * Brings the bytes of one kind of file from the cache folder or the server to the caller. A
 * download runs through the download processes, is written to the cache in that state, and then
 * goes through the load processes; a cached file needs only the latter. `LoadFromCacheOrServer`
 * joins callers by filename, and `Fetch` tries the cache before the server. The batch methods put
 * a loading overlay around many such loads. `Init` has to come before any of this, since it
 * supplies the server path and the functions.
 */
#include "client/assets/ResourceLoader.h"

#include "client/assets/ResourceManager.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <algorithm>
#include <set>

namespace k7n {

namespace {

/// The loading overlay for the time of a batch. It goes with the batch, however that ends.
class ProgressDisplay
{
public:
    ProgressDisplay(bool isShown, bool hasBar) : isShown(isShown), hasBar(hasBar) {}
    // A copy would take the overlay down a second time when it is destroyed.
    ProgressDisplay(const ProgressDisplay&) = delete;
    ProgressDisplay& operator=(const ProgressDisplay&) = delete;
    ~ProgressDisplay()
    {
        // Repeats the last value, so the bar doesn't jump while the overlay closes. Without any
        // `Show` that value is 1.
        if (isShown)
            ResourceManager::ShowProgress(last, false, hasBar);
    }
    void Show(std::size_t count, std::size_t total)
    {
        // An empty batch counts as complete, which also avoids dividing by zero. Otherwise 3 of 8
        // gives 0.375.
        last = total == 0 ? 1 : static_cast<float>(count) / static_cast<float>(total);
        if (isShown)
            ResourceManager::ShowProgress(last, true, hasBar);
    }

private:
    bool isShown;
    bool hasBar;
    float last = 1;
};

/// Files that are wanted together. Several tasks can load them, each one after another.
struct FileGroup
{
    std::function<Task<>(const std::string&)> load;
    const std::vector<std::string>& names;
    CancellationToken token;
    ProgressDisplay display;
    // The next file to start, shared by all tasks of the group.
    std::size_t count = 0;
    // Set by the first task that fails or is cancelled. The others finish the file they are at and
    // then stop.
    bool isOver = false;

    Task<> LoadOneByOne()
    {
        while (!isOver && count < names.size()) {
            const std::string& name = names[count];
            // Counted before the wait, so that the next task takes another file. The bar therefore
            // shows files begun: with three files and three tasks it goes to 1/3, 2/3 and 1 as
            // they start.
            display.Show(++count, names.size());
            try {
                co_await load(name);
                token.ThrowIfCancellationRequested();
            } catch (...) {
                isOver = true;
                // A cancelled token ends the batch with no more than a warning. Any other
                // exception goes on to whoever waits for the batch.
                if (!token.IsCancellationRequested())
                    throw;
                engine::LogWarning(name + "ロードがキャンセルされました");
            }
        }
    }
};

} // namespace

void ResourceLoader::Init(std::string serverAssetPath, Operations value)
{
    serverPath = std::move(serverAssetPath);
    operations = std::move(value);
}

bool ResourceLoader::CheckResourceType(const ResourceType& type) const
{
    // Compares exact type ids: a class derived from a listed type doesn't match.
    return std::ranges::find(resourceType, type.id) != resourceType.end();
}

std::filesystem::path ResourceLoader::Folder() const
{
    return subFolder.empty() ? ResourceManager::LocalPath() : ResourceManager::LocalPath() / subFolder;
}

bool ResourceLoader::IsFileName(std::string_view name)
{
    // The rest of what a file system allows goes to a name that is only there while the file is written. '#'
    // separates names in the list of finished downloads.
    constexpr std::size_t longest = 200;
    // The length is in bytes, not characters. An empty name would stand for the folder itself, and
    // "." and ".." for folders, too.
    return !name.empty() && name.size() <= longest && name != "." && name != ".." &&
           std::ranges::none_of(name, [](unsigned char c) {
               // `unsigned char` matters here: where plain `char` is signed, a UTF-8 byte such as
               // 0xE3 would be -29, less than 0x20, and the name would be refused.
               return c < 0x20 || c == 0x7F || c == '/' || c == '\\' || c == '#';
           });
}

Task<FileBytes> ResourceLoader::Process(Processes processes, FileBytes bytes, std::string failure)
{
    // With nothing to do the bytes go back as they are, without a trip to the background.
    if (processes.empty() || !bytes)
        co_return bytes;
    try {
        co_return co_await engine::InBackground([processes = std::move(processes), bytes]() -> FileBytes {
            // Each process works on the result of the one before: A and B give B(A(bytes)). The
            // input is only read, since others may share it.
            engine::Bytes result = processes.front()(*bytes);
            for (std::size_t i = 1; i < processes.size(); ++i)
                result = processes[i](result);
            return std::make_shared<const engine::Bytes>(std::move(result));
        });
    } catch (const engine::OperationCanceled&) {
        // A cancellation has to reach the caller as such. Other standard exceptions are logged and
        // become none.
        throw;
    } catch (const std::exception& e) {
        engine::LogError(failure + ": " + e.what());
        co_return nullptr;
    }
}

Task<FileBytes> ResourceLoader::Download(std::string filename, bool save, bool waitEndSave,
                                         CancellationToken cancellationToken, std::function<void()> saved)
{
    if (!IsFileName(filename)) {
        engine::LogError("\"" + filename + "\" is no name for a file of the cache");
        co_return nullptr;
    }
    FileBytes bytes = co_await operations.downloadMethod(filename, serverPath, cancellationToken);
    bytes = co_await Process(operations.downloadByteProcesses, std::move(bytes),
                             filename + "　のダウンロード用復号、解凍処理に失敗しました");
    // Checked before the write, so a failed or empty download leaves the cached file alone.
    if (!bytes || bytes->empty())
        co_return nullptr;
    if (save) {
        // Written before the load processes run, because `LoadFromCache` applies these to what it
        // reads.
        const auto written = operations.writeBytesMethod(Folder() / filename, bytes, std::move(saved));
        if (waitEndSave)
            co_await written;
    }
    co_return co_await Process(operations.loadByteProcesses, std::move(bytes),
                               filename + "　のロード用復号、解凍処理に失敗しました");
}

Task<FileBytes> ResourceLoader::LoadFromCache(std::string filename)
{
    if (!IsFileName(filename))
        co_return nullptr;
    FileBytes bytes = co_await operations.readBytesMetod(Folder() / filename);
    co_return co_await Process(operations.loadByteProcesses, std::move(bytes),
                               filename + "　のロード用復号、解凍処理に失敗しました");
}

Task<FileBytes> ResourceLoader::LoadFromCacheOrServer(std::string filename, bool save,
                                                      CancellationToken cancellationToken)
{
    // The filename alone is the key under which loads are joined; `save` isn't part of it.
    const auto fetch = [&](CancellationToken shared) { return Fetch(filename, save, std::move(shared)); };
    return loads.Join(filename, fetch, std::move(cancellationToken));
}

Task<FileBytes> ResourceLoader::Fetch(std::string filename, bool save, CancellationToken cancellationToken)
{
    // None also when the load processes failed on the cached bytes; the file is then fetched from
    // the server.
    if (const FileBytes cached = co_await LoadFromCache(filename))
        co_return cached;
    // Waits for the write, so with `save` the attempt to store the file is over before the callers
    // go on.
    co_return co_await Download(filename, save, true, std::move(cancellationToken));
}

Task<> ResourceLoader::LoadAsync(ResourceType type, std::vector<std::string> filenames, bool isShowLoading,
                                 bool isShowProgress, bool isPermanent, bool save,
                                 CancellationToken cancellationToken)
{
    std::set<std::string> seen;
    // Keeps the first of equal names and the order: a, b, a becomes a, b. The progress total thus
    // counts distinct files.
    std::erase_if(filenames, [&](const std::string& name) { return !seen.insert(name).second; });

    FileGroup group{[&](const std::string& name) {
                        return engine::WithoutResult(
                            LoadAsync(type, name, isPermanent, save, cancellationToken));
                    },
                    filenames, cancellationToken, ProgressDisplay(isShowLoading, isShowProgress)};
    constexpr std::size_t AtOnce = 8; // So many lie in the memory before they are unpacked.
    std::vector<Task<>> tasks;
    // Three files get three tasks, twenty get eight, and none get none.
    for (std::size_t i = 0; i < std::min(AtOnce, filenames.size()); ++i)
        tasks.push_back(group.LoadOneByOne());
    co_await engine::WhenAll(std::move(tasks));
}

void ResourceLoader::UnloadResource(const std::vector<std::string>& filenames)
{
    for (const std::string& name : filenames)
        UnloadResource(name);
}

void ResourceLoader::Discard(std::string_view filename)
{
    // Memory first, or a loader that still holds the file could answer with it again. The removal
    // reports through `ignored`, so a file that isn't there does no harm.
    UnloadResource(filename);
    std::error_code ignored;
    if (IsFileName(filename))
        std::filesystem::remove(Folder() / filename, ignored);
}

Task<> ResourceLoader::DownloadNotCachedResources(std::vector<std::string> filenames, bool showProgress,
                                                  CancellationToken cancellationToken)
{
    // Only what is neither nameless nor already in the folder is left to download.
    std::erase_if(filenames, [this](const std::string& name) {
        if (name.empty())
            engine::LogWarning("ファイル名が空です！");
        return name.empty() || std::filesystem::exists(Folder() / name);
    });
    {
        ProgressDisplay display(true, showProgress);
        display.Show(0, filenames.size());
        std::vector<Task<>> downloads;
        for (const std::string& name : filenames)
            downloads.push_back(engine::WithoutResult(Download(name, true, true, cancellationToken)));
        // Waited for in list order: if the second file is done first, the bar moves only once the
        // first is done, too. A file that couldn't be had counts as well.
        for (std::size_t done = 0; done < downloads.size();) {
            co_await downloads[done];
            display.Show(++done, downloads.size());
        }
    }
    // The block above has ended, so the overlay is told to close before this wait.
    co_await engine::NextFrame();
}

} // namespace k7n
