/*
 * Turns the XML description of the help into lists ordered as in the file, and cuts the help's
 * texts into pieces that can be shown. Parse is strict and throws on an unknown name or a repeated
 * key; Get calls it once, and turns a failure into a log line and empty data. Lookups then go by
 * section, and a page is a section's entries filtered by title number. ExtractTutorials works on
 * the texts later, and what it cuts out as a table is what ReadTable splits.
 */
#include "game/menu/HelpInfoData.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/io/Files.h"
#include "engine/scene/EnumNames.h"

#include <algorithm>
#include <pugixml.hpp>
#include <stdexcept>

namespace k7n::Help_Info {

namespace {

// Finds the enumerator whose name equals the attribute's text. The table's length is taken from
// HelpViewScene even when E is ViewType, so both enums have to fit into it.
template <class E>
E Named(const pugi::xml_attribute& name)
{
    // As many as there are pages.
    static constexpr auto values = engine::detail::MakeEnumValues<E>(
        std::make_index_sequence<static_cast<int>(HelpViewScene::SkipTicketPopup) + 2>());
    const auto found = std::ranges::find(values, std::string_view(name.value()), &engine::EnumValue::name);
    // A missing attribute reads as an empty string, which could match a number without an
    // enumerator. The check for an empty name turns that into an error too.
    if (found == values.end() || found->name.empty())
        throw std::runtime_error(std::string(name.name()) + " \"" + name.value() + "\" is unknown");
    return static_cast<E>(found->value);
}

// The pointer leads into the vector, so it is good only until the vector grows.
template <class T>
T* Find(std::vector<std::pair<ViewType, T>>& map, ViewType key)
{
    const auto found = std::ranges::find(map, key, &std::pair<ViewType, T>::first);
    return found == map.end() ? nullptr : &found->second;
}
template <class T>
const T* Find(const std::vector<std::pair<ViewType, T>>& map, ViewType key)
{
    const auto found = std::ranges::find(map, key, &std::pair<ViewType, T>::first);
    return found == map.end() ? nullptr : &found->second;
}

// A missing list is a null node without children, so its map simply stays empty.
template <class T, class F>
void ReadMap(const pugi::xml_node& list, std::vector<std::pair<ViewType, T>>& map, const F& read)
{
    for (const pugi::xml_node& pair : list.children("pair")) {
        const auto key = Named<ViewType>(pair.attribute("key"));
        // Find stops at the first match, so a second pair with the same key could never be
        // reached.
        if (Find(map, key))
            throw std::runtime_error(std::string(list.name()) + " has \"" + pair.attribute("key").value() +
                                     "\" twice");
        map.emplace_back(key, read(pair));
    }
}

} // namespace

HelpInfoData HelpInfoData::Parse(std::string_view xml)
{
    pugi::xml_document document;
    if (const auto result = document.load_buffer(xml.data(), xml.size()); !result)
        throw std::runtime_error(result.description());
    const pugi::xml_node root = document.document_element();

    HelpInfoData data;
    // The section is stored in the value as well as in the key, because the menu's rows are later
    // handed the value alone.
    ReadMap(root.child("helpMenuDataMap"), data.helpMenuDataMap, [](const pugi::xml_node& pair) {
        return HelpMenuInfo{pair.attribute("titleId").as_int(), Named<ViewType>(pair.attribute("key"))};
    });
    ReadMap(root.child("infoDataMap"), data.infoDataMap, [](const pugi::xml_node& pair) {
        std::vector<InfoContentData> entries;
        for (const pugi::xml_node& info : pair.children("info"))
            entries.push_back({info.attribute("titleID").as_int(), info.attribute("textID").as_int()});
        return entries;
    });
    ReadMap(root.child("sceneInfoDataMap"), data.sceneInfoDataMap, [](const pugi::xml_node& pair) {
        std::vector<SceneInfoContentData> pages;
        for (const pugi::xml_node& page : pair.children("page")) {
            SceneInfoContentData& made = pages.emplace_back();
            made.sceneName = Named<k7n::HelpViewScene>(page.attribute("sceneName"));
            // The numbers stay text: "12, 15" becomes "12" and "15". FindPage compares them as
            // text, so "012" would not match entry 12.
            for (const std::string_view title : engine::Words(page.attribute("title").value(), ","))
                made.title.emplace_back(engine::Trim(title));
        }
        return pages;
    });
    return data;
}

const HelpInfoData& HelpInfoData::Get()
{
    // A static local is initialised once, even with several threads. That holds for a failure too:
    // the empty data then stays until the program ends.
    static const HelpInfoData data = [] {
        constexpr const char* file = "texts/HelpInfoData.xml";
        try {
            const engine::Bytes bytes = engine::ReadContent(file);
            return Parse({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
        } catch (const std::exception& e) {
            engine::LogError(std::string(file) + ": " + e.what());
            return HelpInfoData();
        }
    }();
    return data;
}

const std::vector<InfoContentData>* HelpInfoData::FindEntries(ViewType section) const
{
    return Find(infoDataMap, section);
}

// Either part missing gives an empty page. If a screen is listed twice, the second batch follows
// the first.
std::vector<InfoContentData> HelpInfoData::FindPage(ViewType section, k7n::HelpViewScene page) const
{
    std::vector<InfoContentData> found;
    const auto* entries = FindEntries(section);
    const auto* pages = Find(sceneInfoDataMap, section);
    if (!entries || !pages)
        return found;
    for (const SceneInfoContentData& wanted : *pages) {
        if (wanted.sceneName != page)
            continue;
        // Walks the entries rather than the titles, which keeps the section's order: titles "7",
        // "3" against entries 3, 5, 7 give 3, 7.
        std::ranges::copy_if(*entries, std::back_inserter(found), [&](const InfoContentData& entry) {
            return std::ranges::find(wanted.title, std::to_string(entry.titleID)) != wanted.title.end();
        });
    }
    return found;
}

// For example "See $a$ now" gives the text "See", the image "a" and the text "now". The segments
// own their words, so the source may go afterwards.
std::vector<Segment> ExtractTutorials(std::string_view text)
{
    std::vector<Segment> segments;
    while (!text.empty()) {
        const char sign = text.front();
        if (sign == '$' || sign == '*') {
            // Only the same sign closes a piece, so a "$" between two "*" stays part of the table.
            const std::size_t end = text.find(sign, 1);
            if (end != text.npos)
                segments.emplace_back(sign == '$' ? InfoContentType::Image : InfoContentType::Table,
                                      engine::Trim(text.substr(1, end - 1)));
            // Without a partner only the sign itself is dropped, and what follows is read on: "5$
            // each" gives the texts "5" and "each".
            text.remove_prefix(end == text.npos ? 1 : end + 1);
            continue;
        }
        // The first character is no sign here, so the end is at least 1 and each turn shortens the
        // text.
        const std::size_t end = std::min(text.find_first_of("$*"), text.size());
        if (const std::string_view words = engine::Trim(text.substr(0, end)); !words.empty())
            segments.emplace_back(InfoContentType::Text, words);
        text.remove_prefix(end);
    }
    return segments;
}

// "a|b,c|d" gives the rows {a, b} and {c, d}. Nothing evens out rows of different length.
std::vector<std::vector<std::string>> ReadTable(std::string_view text)
{
    std::vector<std::vector<std::string>> rows;
    for (const std::string_view row : engine::Split(text, ",")) {
        auto& cells = rows.emplace_back();
        for (const std::string_view cell : engine::Split(row, "|"))
            cells.emplace_back(engine::Trim(cell));
    }
    return rows;
}

} // namespace k7n::Help_Info
