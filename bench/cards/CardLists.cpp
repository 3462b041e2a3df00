// What it costs to sort and filter the cards of a player who has 3,000: less than a frame, whatever he wants.

#include "bench/Ratios.h"
#include "tests/cards/CardsTest.h"

namespace {

using namespace k7n;
constexpr std::uint32_t CardCount = 3000;

// Borrows the tables and services of the test fixture and fills them with 3,000 cards. Each
// benchmark makes its own Collection before the timed loop, so the filling isn't measured.
class Collection : public CardsTest
{
public:
    Collection()
    {
        std::vector<MstCharacterCard> master;
        std::vector<MstCharacterCardParameter> parameters;
        std::vector<MstCharacterCardSpSkillLevel> specials;
        // The remainders spread the cards evenly: card 5 gets character 2, rarity 3 and attribute
        // 3.
        for (std::uint32_t i = 1; i <= CardCount; ++i) {
            const CharacterCardId id{i};
            master.push_back({.CharacterCardId = id,
                              .CharacterId = CharacterId{i % 4 + 1},
                              .CharacterCardName = "card " + std::to_string(i),
                              .CardRarityCode = static_cast<CardRarityCode>(i % 3 + 1),
                              .CardAttributeCode = static_cast<CardAttributeCode>(i % 3 + 1)});
            // 7919 and 4000 share no factor, so all 3,000 values differ and don't follow the ids:
            // card 1 has 3919, card 2 has 3838.
            parameters.push_back({.CharacterCardId = id, .AuraMaxValue = i * 7919 % 4000});
            specials.push_back({.CharacterCardId = id,
                                .SpSkillLevel = SpSkillLevel::One,
                                .SpSkillEffectId = SpSkillEffectId{1},
                                .SkillDescription = "attribute_value2のピースを skill_value1 個消す",
                                .SkillValue1 = 12});
            User().UserCharacterCardTable->UpdateInfos(
                CharacterCardInfo{.CharacterCardId = id,
                                  .CardLevelTotalExp = i * 31 % 900,
                                  .SpSkillLevel = SpSkillLevel::One,
                                  .AutoSkillLevel = AutoSkillLevel::One});
            list.push_back(engine::New<CardData>(id));
        }
        Fill<MstCharacterCard>(Master().MstCharacterCardTable, std::move(master));
        Fill<MstCharacterCardParameter>(Master().MstCharacterCardParameterTable, std::move(parameters));
        Fill<MstCharacterCardSpSkillLevel>(Master().MstCharacterCardSpSkillLevelTable, std::move(specials));
        // As many levels as the game has.
        std::vector<MstCharacterCardLevel> levels;
        // The cards have at most 899 points, which reaches level 90, as that one starts at 890.
        for (std::uint32_t level = 1; level <= 100; ++level)
            levels.push_back({.CardLevel = level, .StartExp = 10 * (level - 1)});
        Fill<MstCharacterCardLevel>(Master().MstCharacterCardLevelTable, std::move(levels));
    }
    // The fixture's test body must be defined before a Collection can be made; it is never run
    // here.
    void TestBody() override {}

    // Saves the settings once, untimed, since SortAndFilter is given only the window they belong
    // to.
    void Show(const SortFilterData& settings, benchmark::State& state)
    {
        lists.SaveSortFilterData(settings, Card::SortFilterWinType::CardList);
        for (auto _ : state) {
            // SortAndFilter changes the list it gets, so each round needs a fresh copy; otherwise
            // later rounds would work on cards already sorted and filtered. The copying counts in
            // the time.
            ICardLists::Cards shown = list;
            lists.SortAndFilter(shown, Card::SortFilterWinType::CardList);
            state.counters["shown"] = static_cast<double>(shown.size());
        }
    }
    using CardsTest::lists;

private:
    ICardLists::Cards list;
};

void Sort(benchmark::State& state)
{
    Collection collection;
    const auto settings = collection.lists.LoadSortFilterData(Card::SortFilterWinType::CardList);
    settings->sortType = static_cast<std::int32_t>(state.range(0));
    collection.Show(*settings, state);
}
// Each of the 14 sort types is a benchmark of its own. The one for 0 runs first, so the ratios of
// all others refer to it.
BENCHMARK(Sort)->DenseRange(0, 13)->Unit(benchmark::kMillisecond);

void FilterByAll(benchmark::State& state)
{
    Collection collection;
    const auto settings = collection.lists.LoadSortFilterData(Card::SortFilterWinType::CardList);
    // Every filter key gets a choice, so none stays as it was loaded.
    for (FilterKey& filter : settings->filterList)
        filter.filterList = {9};
    collection.Show(*settings, state);
}
BENCHMARK(FilterByAll)->Unit(benchmark::kMillisecond);

void FindWord(benchmark::State& state)
{
    Collection collection;
    const auto settings = collection.lists.LoadSortFilterData(Card::SortFilterWinType::CardList);
    settings->freeWordFilter = "12 個";
    collection.Show(*settings, state);
}
BENCHMARK(FindWord)->Unit(benchmark::kMillisecond);

} // namespace

int main(int count, char** arguments)
{
    return RunWithRatios(count, arguments);
}
