/*
 * Checks how the card lists are sorted, filtered, searched and stored, using the six known cards
 * of the base fixture. A test saves settings for one kind of window, and Show then builds a list,
 * has it sorted and filtered by the stored settings, and returns the remaining ids as one string.
 * Settings reach the sort only through the store, so a change to a local copy has no effect until
 * it is saved.
 */
#include "client/frame/UtilStore.h"
#include "tests/cards/CardsTest.h"

using namespace k7n;
using Card::FilterType;
using Card::SortFilterWinType;
using Card::SortType;

namespace {

class CardListsTest : public CardsTest
{
protected:
    /// The ids of a list of all cards after the player's settings.
    std::string Show(SortFilterWinType type = SortFilterWinType::CardList)
    {
        std::vector<Own<CardListData>> list;
        // The ids are shuffled, so an order in the result is the sort's own work. Card 99 has no
        // master data and is always missing from the expected strings, while id 0 stays in front
        // and passes every filter used here.
        for (const std::uint32_t id : {99, 3, 6, 0, 1, 5, 2, 4})
            list.push_back(engine::New<CardListData>(CharacterCardId{id}));
        isFiltered = lists.SortAndFilter(list, type).isFiltered;
        std::string ids;
        for (const auto& card : list)
            ids += std::to_string(static_cast<std::uint32_t>(card->CharacterCardId));
        return ids;
    }
    // Overwritten by each Show, so it speaks for the latest one only.
    bool isFiltered = false;
};

} // namespace

TEST_F(CardListsTest, SortTheSameWayEachTime)
{
    // Ties show in both columns. Reverting the rarity puts 5 and 6 first, yet each pair keeps its
    // ascending ids. Aura and visual add up to 600 for each card, so TotalParam gives one order
    // both ways, the lowest rarity first.
    const struct
    {
        SortType type;
        const char* order;
        const char* reverted;
    } cases[] = {
        {SortType::Rarity, "0123456", "0563412"},         {SortType::Level, "0413625", "0253614"},
        {SortType::Obtain, "0265431", "0134562"},         {SortType::Character, "0132546", "0642513"},
        {SortType::TotalParam, "0563412", "0563412"},     {SortType::Aura, "0654321", "0123456"},
        {SortType::Visual, "0123456", "0654321"},         {SortType::StoryLv, "0321456", "0145623"},
        {SortType::CombinationlLv, "0123456", "0123456"},
    };
    for (const auto& one : cases) {
        const auto settings = lists.LoadSortFilterData(SortFilterWinType::CardList);
        settings->sortType = static_cast<std::int32_t>(one.type);
        settings->isRevert = false;
        lists.SaveSortFilterData(*settings, SortFilterWinType::CardList);
        EXPECT_EQ(Show(), one.order) << "sort " << settings->sortType;
        // Works on the stored settings, so they must have been saved before.
        lists.UpdateSortFilterDesc(SortFilterWinType::CardList, true);
        EXPECT_EQ(Show(), one.reverted) << "sort " << settings->sortType << " reverted";
    }
    EXPECT_FALSE(isFiltered);
}

TEST_F(CardListsTest, LeaveOutWhatThePlayerSwitchedOff)
{
    // Events 7 and 8 both favour character 1, event 8 star cards, too.
    Fill<MstEvent>(Master().MstEventTable, {{.EventId = EventId{7}}, {.EventId = EventId{8}}});
    Fill<MstEventA>(Master().MstEventATable, {{.EventId = EventId{7}, .CharacterIds = {CharacterId{1}}},
                                              {.EventId = EventId{8},
                                               .CharacterIds = {CharacterId{1}},
                                               .CardAttributeCode = CardAttributeCode::Star}});
    // The codes name what is left out: Favorite 1 drops the favorites 1 and 3. For events a card
    // stays if one chosen event puts it on a side that is still on. Card 4 is favoured by event 8
    // but not by 7, so it stays with either code, while cards 1 and 3, favoured by both, go with
    // code 1. In the same way card 2 survives SpSkillType 1 through its second category.
    const struct
    {
        FilterType type;
        std::vector<std::int32_t> codes;
        const char* left;
        std::vector<EventId> events = {};
    } cases[] = {
        {FilterType::Favorite, {1}, "02456"},
        {FilterType::Favorite, {2}, "013"},
        {FilterType::Rarity, {1, 3}, "034"},
        {FilterType::Attribute, {2}, "01346"},
        {FilterType::EventUp, {1}, "0123456"},
        {FilterType::EventUp, {2}, "0"},
        {FilterType::EventUp, {1}, "02456", {EventId{7}, EventId{8}}},
        {FilterType::EventUp, {2}, "01346", {EventId{7}, EventId{8}}},
        {FilterType::Affiliation, {1}, "046"},
        {FilterType::Story, {1}, "023"},
        {FilterType::Revision, {1}, "0"},
        {FilterType::SpSkillType, {1}, "02"}, // Cards without such a skill go, too.
        {FilterType::AutoSkillType, {9}, "012456"},
    };
    for (const auto& one : cases) {
        const auto settings = lists.LoadSortFilterData(SortFilterWinType::TeamSelect);
        // Empties the other filters, so that no earlier case has a say in this one.
        for (FilterKey& filter : settings->filterList)
            filter.filterList = filter.key == static_cast<int>(one.type) ? one.codes : std::vector<int>{};
        settings->EventsFilter.filterEventIdList = one.events;
        lists.SaveSortFilterData(*settings, SortFilterWinType::TeamSelect);
        EXPECT_EQ(Show(SortFilterWinType::TeamSelect), one.left) << "filter " << static_cast<int>(one.type);
        // Holds even for the event case that removes no card: the flag tells that a filter is set,
        // not that it took something away.
        EXPECT_TRUE(isFiltered);
        EXPECT_EQ(lists.CheckSortAndFilterEmpty(*settings), std::string(one.left) == "0");
    }
    lists.ResetSortAndFilterIfEmpty(SortFilterWinType::TeamSelect);
    EXPECT_EQ(Show(SortFilterWinType::TeamSelect), "012456") << "what shows cards stays";
}

TEST_F(CardListsTest, FindWordsInNamesAndSkills)
{
    const auto settings = engine::New<SortFilterData>();
    // The first word spans the character's and the card's name. "12 Pieces" is found only in the
    // skill text after its value is filled in, and the search minds upper and lower case.
    const std::pair<const char*, const char*> cases[] = {
        {"人1 [card 3]", "03"}, {"ヒト", "0123456"}, {"12 Pieces", "012"}, {"12 pieces", "0"}};
    for (const auto& [word, left] : cases) {
        settings->freeWordFilter = word;
        lists.SaveSortFilterData(*settings, SortFilterWinType::CardList);
        EXPECT_EQ(Show(), left) << word;
    }
    lists.SaveFreeWordHistoryData({"older", "newer"});
    EXPECT_EQ(lists.LoadFreeWordHistoryData().front(), "older");
}

TEST_F(CardListsTest, KeepSettingsAndSurviveDamagedOnes)
{
    const std::string fresh =
        R"({"sortType":0,"isRevert":false,"filterList":[{"key":0,"filterList":[]},{"key":1,"filterList":[]},)"
        R"({"key":2,"filterList":[1,3]},{"key":3,"filterList":[]},{"key":4,"filterList":[]},)"
        R"({"key":5,"filterList":[]},{"key":6,"filterList":[]},{"key":7,"filterList":[]},)"
        R"({"key":8,"filterList":[]}],"freeWordFilter":"","EventsFilter":{"isAllFilter":false,)"
        R"("filterEventIdList":[]}})";
    // Nothing was saved for this window, so Show stores the default settings itself. Their key 2
    // switches off two attributes, which leaves the moon cards 2 and 5.
    EXPECT_EQ(Show(SortFilterWinType::ProfileMoonSupport), "025");
    EXPECT_FALSE(isFiltered) << "the list's own choice isn't the player's";
    EXPECT_EQ(Util::LoadString("SORT_FILTER_ProfileMoonSupport"), fresh);

    // Broken syntax, a wrong root, missing fields, unknown numbers and wrong value types must all
    // still give the full list.
    for (const char* damaged : {"{", "[1]", "{}", R"({"sortType":99,"filterList":[{"key":77},{"key":1}]})",
                                R"({"sortType":"x","filterList":3,"EventsFilter":[]})"}) {
        Util::SaveString("SORT_FILTER_CardList", damaged);
        EXPECT_EQ(Show(), "0123456") << damaged;
    }
    lists.DeleteSortFilterData();
    EXPECT_FALSE(Util::CheckPP("SORT_FILTER_ProfileMoonSupport"));
}
