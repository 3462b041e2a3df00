#pragma once

#include <cstdint>
#include <filesystem>
#include <string_view>
#include <vector>

namespace k7n::movies {

/// Makes a movie out of its text form: pictures that sway, lights that rise, and named moments. Every
/// movement ends where it started, so the movie loops without a seam. `folder` is where the files lie that it
/// names. Throws with what is wrong.
std::vector<std::uint8_t> BuildMovie(std::string_view xml, const std::filesystem::path& folder = {});

} // namespace k7n::movies
