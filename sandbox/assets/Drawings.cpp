#include "sandbox/assets/Drawings.h"

#include "engine/core/DateTime.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <chrono>

namespace k7n {

namespace fs = std::filesystem;
using engine::Rect;

namespace {

/// "card_icon_12" is a part of "card_illust_12".
struct Cut
{
    std::string_view start; ///< Of the name. What follows is the same in the drawing's name.
    std::string_view from;
    Rect part{};
    int width = 0;
};
constexpr Rect Face{636, 164, 540, 540};
constexpr Cut Cuts[] = {
    {"card_icon_", "card_illust_", Face, 320},
};

bool StartsWith(std::string_view name, std::string_view start)
{
    return name.size() > start.size() && name.starts_with(start);
}

std::string Exchange(std::string_view name, std::string_view start, std::string_view other)
{
    return std::string(other) + std::string(name.substr(start.size()));
}

} // namespace

int VersionOf(const fs::path& file)
{
    std::error_code error;
    const auto time = std::chrono::file_clock::to_sys(fs::last_write_time(file, error)).time_since_epoch();
    if (error)
        return 1;
    const auto seconds = std::chrono::duration_cast<std::chrono::seconds>(time).count();
    const std::int64_t start = engine::DateTime::FromDate(2024, 1, 1).UnixSeconds();
    // Versions near a million have a meaning of their own.
    return static_cast<int>(std::clamp<std::int64_t>((seconds - start) / 300, 1, 999'000));
}

Drawings::Drawings(const fs::path& folder)
{
    if (!fs::is_directory(folder))
        return;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        const fs::path& file = entry.path();
        if (file.extension() == ".svg" && !drawings.emplace(file.stem(), file).second)
            engine::LogWarning("there are two drawings " + file.filename().string());
    }
}

std::optional<Drawings::Picture> Drawings::Find(std::string_view name) const
{
    if (const auto whole = drawings.find(name); whole != drawings.end())
        return Picture{whole->second, {}, 0};
    for (const Cut& cut : Cuts) {
        if (!StartsWith(name, cut.start))
            continue;
        if (const auto found = drawings.find(Exchange(name, cut.start, cut.from)); found != drawings.end())
            return Picture{found->second, cut.part, cut.width};
    }
    return {};
}

int Drawings::NewestVersion() const
{
    int newest = 1;
    for (const auto& [name, file] : drawings)
        newest = std::max(newest, VersionOf(file));
    return newest;
}

std::vector<std::string> Drawings::Names() const
{
    std::vector<std::string> names;
    for (const auto& [name, file] : drawings) {
        names.push_back(name);
        for (const Cut& cut : Cuts) {
            if (StartsWith(name, cut.from))
                names.push_back(Exchange(name, cut.from, cut.start));
        }
    }
    return names;
}

} // namespace k7n
