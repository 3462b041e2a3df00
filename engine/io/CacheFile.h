#pragma once

#include <cstdint>
#include <filesystem>
#include <span>

namespace engine {

/// Writes a file that can be fetched again. Like `WriteFile`, it leaves a whole file or none, whenever the
/// app is killed; but it doesn't wait for the disk: after a power cut, a small file may be there without its
/// content.
void WriteCacheFile(const std::filesystem::path& path, std::span<const std::uint8_t> bytes);

} // namespace engine
