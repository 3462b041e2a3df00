#pragma once

#include "engine/core/Task.h"

#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using Bytes = std::vector<std::uint8_t>;

/// Where the app's own content lies and where the player's files go. The content is found from the program's
/// place; the player's folder is set once at the start.
struct Folders
{
    std::filesystem::path content; ///< Read only: scenes, templates, pictures, fonts, shaders, sounds.
    /// What the build has made of the content's sources, such as pictures of drawings: read as if it lay in
    /// `content`.
    std::filesystem::path builtContent;
    std::filesystem::path data; ///< The player's: settings, cache.
    static Folders& Get();
};

enum class FileAccess
{
    Normal,
    OwnerOnly ///< Nobody else on the machine can read it.
};

/// Whole files. Writing makes the folders that are missing, goes to a temporary file first and then renames
/// it: a reader never meets half a file, and a kill in the middle leaves the old one. Errors name the file
/// and the reason.
Bytes ReadFile(const std::filesystem::path& path);
std::string ReadTextFile(const std::filesystem::path& path);
void WriteFile(const std::filesystem::path& path, std::span<const std::uint8_t> bytes,
               FileAccess access = FileAccess::Normal);
inline void WriteFile(const std::filesystem::path& path, std::string_view text,
                      FileAccess access = FileAccess::Normal)
{
    WriteFile(path, std::span(reinterpret_cast<const std::uint8_t*>(text.data()), text.size()), access);
}

/// Removes what killed runs left of files that they were writing. Any thread.
void RemoveTemporaryFiles(const std::filesystem::path& folder);

/// Reading and writing on the thread pool.
Task<Bytes> ReadFileAsync(std::filesystem::path path);
Task<> WriteFileAsync(std::filesystem::path path, Bytes bytes);

/// A file of the app's content, by its path below the content folder. Paths that lead out of it are refused.
Bytes ReadContent(std::string_view path);
/// Where such a file lies, for libraries that open files themselves.
std::filesystem::path ContentPath(std::string_view path);
bool HasContent(std::string_view path);

/// Raw DEFLATE and the .lzma container. `maxSize` bounds the result before memory is taken; errors say what
/// is wrong.
Bytes Inflate(std::span<const std::uint8_t> data, std::size_t maxSize);
Bytes Deflate(std::span<const std::uint8_t> data);
Bytes DecodeLzma(std::span<const std::uint8_t> data, std::size_t maxSize);
Bytes EncodeLzma(std::span<const std::uint8_t> data);

std::string ToBase64(std::span<const std::uint8_t> data);
/// Throws on anything that is not Base64.
Bytes FromBase64(std::string_view text);

} // namespace engine
