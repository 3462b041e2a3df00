#include "sandbox/assets/Drawings.h"

#include "engine/core/DateTime.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <chrono>

namespace k7n {

namespace fs = std::filesystem;
using engine::Rect;

namespace {

/// "card_icon_12" is a part of "card_illust_12": the star stands for the same word or number in both.
struct Cut
{
    std::string_view name;
    std::string_view from; ///< Another picture, which may itself be one of these.
    Rect part{};
    int width = 0;
};
// In a card's illustration, the face's middle lies at (905, 440).
constexpr Cut Cuts[] = {
    {"card_icon_*", "card_illust_*", {636, 164, 540, 540}, 320},
    {"card_puzzle_icon_*", "card_illust_*", {695, 210, 420, 420}, 192},
    {"card_result_icon_*", "card_illust_*", {705, 180, 400, 603}, 276},
    // For the pages of notices: at their head, and three in a row.
    {"card_news_banner_*", "card_illust_*", {100, 150, 1900, 520}, 1240},
    {"card_news_*", "card_illust_*", {270, 130, 1440, 810}, 400},
    {"card_illust_thumbnail_*", "card_illust_*", {270, 130, 1440, 810}, 840},
    {"card_skill_combi_*", "card_skill_cutin_*"},
    {"piece_*", "piece_icon_*"},
    // The first cards follow the cast.
    {"scenario_cutin_eye_*", "card_illust_*", {570, 418, 670, 90}, 1800},
    {"scenario_cutin_mouth_*", "card_illust_*", {570, 494, 670, 90}, 1800},
    {"card_story_banner_*", "card_illust_*", {270, 296, 1560, 260}, 960},
    {"gacha*_home_banner", "gacha*_banner"},
    {"event_story_banner_*", "event*_home_banner"},
    {"eventstory_icon_*", "event_icon*"},
    {"tutorial_evevtbonus_*", "event*_rule_2"},
    {"event_icon*", "event*_home_banner", {480, 8, 330, 348}, 224},
    // What the home screen offers has numbers.
    {"bg_1_*", "bg_room_*"},
    {"bg_2_*", "bg_river_*"},
    {"bg_3_*", "bg_projection_*"},
    {"bg_4_*", "bg_garden_*"},
    {"bg_5_*", "bg_bay_*"},
    {"bg_6_*", "bg_platform_*"},
    {"bg_7_*", "bg_illumination_*"},
    {"bg_8_*", "bg_premiere_*"},
    {"song_info_image_*", "jacket_*"},
    {"zembrimass*_jump_banner", "prepass*_jump_banner"},
    // Small, for the upper edge of the screen: an event's items.
    {"item_icon_2*s", "item_icon_2*"},
    {"bg_icon_*", "bg_*_e", {370, 150, 1360, 765}, 480},
};

/// What stands for the star in a name; none if the name doesn't fit.
std::optional<std::string_view> Match(std::string_view pattern, std::string_view name)
{
    const std::string_view start = pattern.substr(0, pattern.find('*'));
    const std::string_view end = pattern.substr(start.size() + 1);
    if (name.size() <= start.size() + end.size() || !name.starts_with(start) || !name.ends_with(end))
        return {};
    const std::string_view star = name.substr(start.size(), name.size() - start.size() - end.size());
    return star.find('_') != star.npos ? std::nullopt : std::optional(star);
}

std::string Fill(std::string_view pattern, std::string_view star)
{
    return std::string(pattern).replace(pattern.find('*'), 1, star);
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
        const auto star = Match(cut.name, name);
        auto picture = star ? Find(Fill(cut.from, *star)) : std::nullopt;
        if (picture && cut.width > 0)
            return Picture{picture->drawing, cut.part, cut.width};
        if (picture)
            return picture;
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
    for (const auto& [name, file] : drawings)
        names.push_back(name);
    for (std::size_t i = 0; i < names.size(); ++i) {
        for (const Cut& cut : Cuts) {
            // A small icon has no smaller one.
            if (const auto star = Match(cut.from, names[i]); star && !Match(cut.name, names[i]))
                names.push_back(Fill(cut.name, std::string(*star)));
        }
    }
    return names;
}

} // namespace k7n
