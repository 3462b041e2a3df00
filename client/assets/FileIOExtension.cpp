#include "client/assets/FileIOExtension.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Reason.h"
#include "engine/io/CacheFile.h"

#include <memory>
#include <mutex>
#include <optional>
#include <system_error>
#include <utility>
#include <vector>

namespace k7n {

namespace {

FileIOExtension::ErrorCallback errorCallback;

/// Writes files one after another on the thread pool. Several at once would only wait for each other, since
/// most go to the same folder; and what comes meanwhile needs no thread to be woken.
class Writer
{
public:
    Task<> Run(std::function<void()> work)
    {
        auto job = std::make_unique<Job>(std::move(work));
        const Task<> task = job->done.GetTask();
        {
            const std::lock_guard guard(lock);
            waiting.push_back(std::move(job));
            if (std::exchange(isWorking, true))
                return task;
        }
        // Not under the lock: at the app's end, this does the work itself.
        engine::Loop::Get().RunOnPool(
            [this, &loop = engine::Loop::Get(), hold = engine::Loop::Get().HoldTime()] { Work(loop); });
        return task;
    }

private:
    /// Belongs to the pool while it is worked on, and else to the main thread, on which those who wait go on.
    struct Job
    {
        explicit Job(std::function<void()> work) : work(std::move(work)) {}
        std::function<void()> work;
        std::exception_ptr error;
        engine::CompletionSource<> done;
    };
    using Jobs = std::vector<std::shared_ptr<Job>>;

    Jobs TakeAll()
    {
        const std::lock_guard guard(lock);
        isWorking = !waiting.empty();
        return std::exchange(waiting, {});
    }
    void Work(engine::Loop& loop)
    {
        for (Jobs jobs = TakeAll(); !jobs.empty(); jobs = TakeAll()) {
            for (const auto& job : jobs) {
                try {
                    job->work();
                } catch (...) {
                    job->error = std::current_exception();
                }
            }
            loop.Post([jobs = std::move(jobs)] {
                for (const auto& job : jobs) {
                    if (job->error)
                        job->done.TrySetException(job->error);
                    else
                        job->done.TrySetResult();
                }
            });
        }
    }

    std::mutex lock;
    Jobs waiting;
    bool isWorking = false;
};

/// Logs the failure and asks whether to try again. Files that fail together, as on a full disk, ask once.
Task<bool> AskAfter(std::exception_ptr error)
{
    static std::optional<Task<bool>> question;
    engine::LogError(engine::ReasonOf(error));
    if (!errorCallback)
        co_return false;
    if (!question || question->IsDone())
        question = errorCallback(std::move(error));
    const Task<bool> answer = *question;
    co_return co_await answer;
}

/// Does the work beside the main thread until it succeeds or nobody wants another try. True when it is done.
Task<bool> Insist(std::function<void()> work)
{
    while (true) {
        std::exception_ptr error;
        try {
            static Writer writer;
            co_await writer.Run(work);
            co_return true;
        } catch (const engine::OperationCanceled&) {
            throw; // The app ends.
        } catch (...) {
            error = std::current_exception();
        }
        if (!co_await AskAfter(std::move(error)))
            co_return false;
    }
}

} // namespace

void FileIOExtension::Init(ErrorCallback callback)
{
    errorCallback = std::move(callback);
}

Task<bool> FileIOExtension::WriteAllBytes(std::filesystem::path path, FileBytes bytes,
                                          std::function<void()> written)
{
    if (!bytes || path.empty())
        co_return false;
    co_return co_await Insist([path = std::move(path), bytes = std::move(bytes), written] {
        engine::WriteCacheFile(path, *bytes);
        if (written)
            written();
    });
}

Task<FileBytes> FileIOExtension::ReadAllBytes(std::filesystem::path path)
{
    return engine::InBackground([path = std::move(path)] { return ReadAllBytesDirect(path); });
}

Task<> FileIOExtension::Delete(std::filesystem::path path)
{
    return engine::InBackground([path = std::move(path)] {
        std::error_code error;
        if (!path.empty() && !std::filesystem::remove(path, error) && error)
            engine::LogError("the file " + path.string() + " can't be deleted: " + error.message());
    });
}

Task<bool> FileIOExtension::WriteAllText(std::filesystem::path path, std::string text)
{
    if (text.empty() || path.empty())
        co_return false;
    co_return co_await Insist(
        [path = std::move(path), text = std::move(text)] { engine::WriteFile(path, text); });
}

Task<std::string> FileIOExtension::GetText(std::filesystem::path path)
{
    const auto text = std::make_shared<std::string>();
    co_await Insist([path = std::move(path), text] {
        if (CheckFile(path))
            *text = engine::ReadTextFile(path);
    });
    co_return *text;
}

FileBytes FileIOExtension::ReadAllBytesDirect(const std::filesystem::path& path)
{
    if (path.empty() || !CheckFile(path))
        return nullptr;
    try {
        auto bytes = std::make_shared<const engine::Bytes>(engine::ReadFile(path));
        // After a power cut, a file may be there without its content.
        return bytes->empty() ? nullptr : bytes;
    } catch (const std::exception& e) {
        engine::LogError(e.what());
        return nullptr;
    }
}

std::vector<std::filesystem::path> FileIOExtension::FilesBelow(const std::filesystem::path& folder,
                                                               std::string_view prefix)
{
    std::vector<std::filesystem::path> files;
    std::error_code ignored; // A folder that isn't there has no files.
    for (std::filesystem::recursive_directory_iterator i(folder, ignored), end; i != end;
         i.increment(ignored)) {
        if (i->is_regular_file(ignored) && i->path().filename().string().starts_with(prefix))
            files.push_back(i->path());
    }
    return files;
}

bool FileIOExtension::CheckFile(const std::filesystem::path& path)
{
    if (path.empty())
        engine::LogInfo("ファイル名無し : ");
    std::error_code ignored;
    return std::filesystem::is_regular_file(path, ignored);
}

} // namespace k7n
