#pragma once

#include "client/assets/Resources.h"
#include "client/frame/Mvp.h"

#include <exception>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {

/// The cache's files. Awaited operations work on the thread pool and never throw: what fails is logged, and
/// failed writes ask whether to try again. A file is replaced whole or not at all.
class FileIOExtension
{
public:
    /// True: once more.
    using ErrorCallback = std::function<Task<bool>(std::exception_ptr)>;
    static void Init(ErrorCallback callback);

    /// `written` is called on the thread pool, right after the file is in its place.
    static Task<bool> WriteAllBytes(std::filesystem::path path, FileBytes bytes,
                                    std::function<void()> written = {});
    /// None for a missing or unreadable file.
    static Task<FileBytes> ReadAllBytes(std::filesystem::path path);
    static Task<> Delete(std::filesystem::path path);
    static Task<bool> WriteAllText(std::filesystem::path path, std::string text);
    /// Empty for a missing file.
    static Task<std::string> GetText(std::filesystem::path path);

    /// At once, on the caller's thread.
    static FileBytes ReadAllBytesDirect(const std::filesystem::path& path);
    static bool CheckFile(const std::filesystem::path& path);
    /// The files of a folder and of all below it whose names begin like this.
    static std::vector<std::filesystem::path> FilesBelow(const std::filesystem::path& folder,
                                                         std::string_view prefix = {});
};

} // namespace k7n
