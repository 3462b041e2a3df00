#include "client/assets/FileIOExtension.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <fstream>
#include <system_error>

namespace k7n {

namespace {

FileIOExtension::ErrorCallback errorCallback;

std::string Reason(const std::exception_ptr& error)
{
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        return e.what();
    } catch (...) {
        return "unknown failure";
    }
}

/// Logs the failure and asks whether to try again.
Task<bool> AskAfter(std::exception_ptr error)
{
    engine::LogError(Reason(error));
    co_return errorCallback&& co_await errorCallback(std::move(error));
}

/// Does the work on the thread pool until it succeeds or nobody wants another try. True when it is done.
Task<bool> Insist(std::function<void()> work)
{
    while (true) {
        std::exception_ptr error;
        try {
            co_await engine::InBackground(work);
            co_return true;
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
        engine::WriteFile(path, *bytes);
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

bool FileIOExtension::CheckFile(const std::filesystem::path& path)
{
    if (path.empty())
        engine::LogInfo("ファイル名無し : ");
    std::error_code ignored;
    return std::filesystem::is_regular_file(path, ignored);
}

bool FileIOExtension::AppendAllTextDirect(const std::filesystem::path& path, std::string_view text)
{
    if (text.empty() || path.empty())
        return false;
    std::ofstream file(path, std::ios::binary | std::ios::app);
    file << text << std::flush;
    if (!file)
        engine::LogError("the file " + path.string() + " can't be added to");
    return file.good();
}

} // namespace k7n
