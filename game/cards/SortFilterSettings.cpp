/*
 * Keeps the sort and filter choice of every card list as JSON text in the Util store, each under
 * its own key, and the history of free words under one more. Loading turns key into text, text
 * into Json, and Json into settings with one entry for each filter type, however little the text
 * holds. Saving writes the settings whole, so a change to one field loads, alters and saves
 * everything. The support lists also get their attribute forced on each load.
 */
#include "client/frame/UtilStore.h"
#include "engine/core/Log.h"
#include "engine/io/Json.h"
#include "game/cards/CardLists.h"

#include <algorithm>
#include <array>

namespace k7n {

using Card::FilterType;
using Card::SortFilterWinType;
using engine::Json;

namespace {

constexpr std::string_view FreeWords = "LAST_WORD";
// Counts from CombinationlLv: a sort type with a higher value would be read back as 0.
constexpr int SortTypes = static_cast<int>(Card::SortType::CombinationlLv) + 1;
// Read makes this many filter entries and drops stored keys at or above it.
constexpr int FilterTypes = static_cast<int>(FilterType::AutoSkillType) + 1;

/// In the order of their values.
constexpr std::array<std::string_view, 12> Lists{
    "CardList",           "WaittingList",      "TeamSelect",         "TeamLeader",
    "ProfileRecommended", "ProfileSunSupport", "ProfileMoonSupport", "ProfileStarSupport",
    "SpinSelect",         "HomeCardSetting",   "CharacterCardStory", "ProfileBackground"};

// The type's value is the place in Lists, so 0 gives "SORT_FILTER_CardList"; at() throws for a
// value past the end. The names are part of the stored keys: with a changed spelling, settings
// already saved are no longer found.
std::string KeyOf(SortFilterWinType type)
{
    return "SORT_FILTER_" + std::string(Lists.at(static_cast<std::size_t>(type)));
}

// Gives an empty list when the array is missing, and skips single elements that aren't whole
// numbers: [1, "x", 2.5, 3] becomes 1 and 3.
template <class T>
std::vector<T> ReadNumbers(const Json& object, std::string_view name)
{
    std::vector<T> numbers;
    const auto found = object.is_object() ? object.find(name) : object.end();
    if (found == object.end() || !found->is_array())
        return numbers;
    for (const Json& value : *found) {
        if (value.is_number_integer())
            numbers.push_back(static_cast<T>(value.get<std::int64_t>()));
    }
    return numbers;
}

/// What an entry lacks, or holds in another form, is as if the player had chosen nothing there.
Own<SortFilterData> Read(const Json& object)
{
    auto settings = engine::New<SortFilterData>();
    settings->sortType = engine::JsonValue<std::int32_t>(object, "sortType");
    if (settings->sortType < 0 || settings->sortType >= SortTypes)
        settings->sortType = 0;
    settings->isRevert = engine::JsonValue<bool>(object, "isRevert");
    settings->freeWordFilter = engine::JsonValue<std::string>(object, "freeWordFilter");
    // Every type gets its entry first, at the place equal to its value. The stored filters below
    // and ShowOnly index by type and rely on this.
    for (std::int32_t type = 0; type < FilterTypes; ++type)
        settings->filterList.push_back({.key = type});
    if (const auto filters = object.find("filterList"); filters != object.end() && filters->is_array()) {
        for (const Json& filter : *filters) {
            // An entry without a key becomes -1 and is passed over. Of two entries with the same
            // key, the later one wins.
            const auto key = engine::JsonValue<std::int32_t>(filter, "key", -1);
            if (key >= 0 && key < FilterTypes)
                settings->filterList[static_cast<std::size_t>(key)].filterList =
                    ReadNumbers<std::int32_t>(filter, "filterList");
        }
    }
    if (const auto events = object.find("EventsFilter"); events != object.end()) {
        settings->EventsFilter.isAllFilter = engine::JsonValue<bool>(*events, "isAllFilter");
        settings->EventsFilter.filterEventIdList = ReadNumbers<EventId>(*events, "filterEventIdList");
    }
    return settings;
}

// The names written here must stay those that Read asks for, or the field comes back as its
// default.
std::string Write(const SortFilterData& settings)
{
    Json filters = Json::array();
    for (const FilterKey& filter : settings.filterList)
        filters.push_back(Json{{"key", filter.key}, {"filterList", filter.filterList}});
    const Json events{{"isAllFilter", settings.EventsFilter.isAllFilter},
                      {"filterEventIdList", settings.EventsFilter.filterEventIdList}};
    return Json{{"sortType", settings.sortType},
                {"isRevert", settings.isRevert},
                {"filterList", filters},
                {"freeWordFilter", settings.freeWordFilter},
                {"EventsFilter", events}}
        .dump();
}

/// What is stored under a key; an empty object when that is nothing, or damaged.
Json LoadJson(std::string_view key)
{
    const std::string text = Util::LoadString(key);
    if (text.empty())
        return Json::object();
    // With these arguments a parse error throws nothing and gives a discarded value, which isn't
    // an object. Valid text of another kind, such as [1], is also treated as damaged.
    Json stored = Json::parse(text, nullptr, false);
    if (stored.is_object())
        return stored;
    engine::LogWarning("the stored \"" + std::string(key) + "\" is damaged and starts afresh");
    return Json::object();
}

/// The attribute whose cards alone a list shows; 0 for most.
std::int32_t OnlyAttribute(SortFilterWinType type)
{
    // Relies on the sun, moon and star lists having consecutive values: they give 1, 2 and 3. The
    // neighbours ProfileRecommended and SpinSelect give 0 and 4, and both end as 0.
    const int attribute = static_cast<int>(type) - static_cast<int>(SortFilterWinType::ProfileSunSupport) + 1;
    return attribute >= 1 && attribute <= 3 ? attribute : 0;
}

// The attribute filter lists what is hidden, so the other two go in and the wanted one comes out.
// For attribute 2, a stored {2} grows to {2, 1, 3} and ends as {1, 3}.
void ShowOnly(std::int32_t attribute, SortFilterData& settings)
{
    auto& leftOut = settings.filterList[static_cast<std::size_t>(FilterType::Attribute)].filterList;
    for (const std::int32_t other : {1, 2, 3}) {
        if (other != attribute && std::ranges::find(leftOut, other) == leftOut.end())
            leftOut.push_back(other);
    }
    std::erase(leftOut, attribute);
    std::ranges::sort(leftOut);
}

} // namespace

// Stored settings

Own<SortFilterData> CardLists::LoadSortFilterData(SortFilterWinType type)
{
    const std::string key = KeyOf(type);
    Own<SortFilterData> settings = Read(LoadJson(key));
    if (const std::int32_t attribute = OnlyAttribute(type); attribute > 0)
        ShowOnly(attribute, *settings);
    // On the first visit the starting settings are stored at once. Damaged text isn't empty, so it
    // stays until the next save.
    if (Util::LoadString(key).empty())
        SaveSortFilterData(*settings, type);
    return settings;
}

void CardLists::SaveSortFilterData(const SortFilterData& settings, SortFilterWinType type)
{
    Util::SaveString(KeyOf(type), Write(settings));
}

void CardLists::UpdateSortFilterDesc(SortFilterWinType type, bool isDesc)
{
    const auto settings = LoadSortFilterData(type);
    settings->isRevert = isDesc;
    SaveSortFilterData(*settings, type);
}

// The free words have a key outside Lists and survive this.
void CardLists::DeleteSortFilterData()
{
    for (std::size_t type = 0; type < Lists.size(); ++type)
        Util::Delete(KeyOf(static_cast<SortFilterWinType>(type)));
}

// Loading may itself have just stored the starting settings; when they count as empty, the key
// goes again.
void CardLists::ResetSortAndFilterIfEmpty(SortFilterWinType type)
{
    if (CheckSortAndFilterEmpty(*LoadSortFilterData(type)))
        Util::Delete(KeyOf(type));
}

std::deque<std::string> CardLists::LoadFreeWordHistoryData()
{
    std::deque<std::string> words;
    const Json stored = LoadJson(FreeWords);
    if (const auto found = stored.find("freeWordQueue"); found != stored.end() && found->is_array()) {
        for (const Json& word : *found) {
            if (word.is_string())
                words.push_back(word.get<std::string>());
        }
    }
    return words;
}

// Wrapped in an object because LoadJson accepts nothing else.
void CardLists::SaveFreeWordHistoryData(const std::deque<std::string>& words)
{
    Util::SaveString(FreeWords, Json{{"freeWordQueue", words}}.dump());
}

} // namespace k7n
