#pragma once

#include "client/frame/packs/Menu.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace k7n::Help_Info {

/// An entry of the help: its title, and what unfolds below it.
struct InfoContentData
{
    int titleID = 0;
    int textID = 0;
    bool operator==(const InfoContentData&) const = default;
};
struct HelpMenuInfo
{
    int titleId = 0;
    ViewType type{};
};
/// Which entries of a section a screen's help button shows, by their titles' numbers.
struct SceneInfoContentData
{
    k7n::HelpViewScene sceneName{};
    std::vector<std::string> title;
};

/// What the help consists of. Its words are master texts.
struct HelpInfoData
{
    template <class T>
    using Map = std::vector<std::pair<ViewType, T>>;
    Map<std::vector<InfoContentData>> infoDataMap;
    Map<HelpMenuInfo> helpMenuDataMap; ///< In the order of the menu.
    Map<std::vector<SceneInfoContentData>> sceneInfoDataMap;

    /// Read once, when it is first asked for.
    static const HelpInfoData& Get();
    static HelpInfoData Parse(std::string_view xml);

    /// None for a section without any.
    const std::vector<InfoContentData>* FindEntries(ViewType section) const;
    /// The entries that belong to a screen, in the section's order.
    std::vector<InfoContentData> FindPage(ViewType section, k7n::HelpViewScene page) const;
};

enum class InfoContentType : std::int32_t
{
    None = -1,
    Text = 0,
    Image = 1,
    Table = 2
};
using Segment = std::pair<InfoContentType, std::string>;
/// Cuts a text of the help into what it shows: "$picture$", "*cell|cell,cell|cell*" and words. A sign that
/// stands alone is left out.
std::vector<Segment> ExtractTutorials(std::string_view text);
/// Rows of cells.
std::vector<std::vector<std::string>> ReadTable(std::string_view text);

} // namespace k7n::Help_Info
