/*
 * Checks the arithmetic of cards, experience items and support points against small tables made by
 * hand. The fixture fills the tables anew for every test that uses it, and `CardRules` reads them.
 * Most expectations are rows of `Check`, with a few words that say what a row is about. Many
 * numbers are chosen so that the order of rounding, a cap or a row left out changes the result, so
 * a change in the tables has to be followed through to the rows that use them.
 */
#include "rules/CardRules.h"

#include "rules/ExpItems.h"
#include "rules/Numbers.h"
#include "rules/SupportPoints.h"
#include "schema/ITable.h"
#include "schema/enums/Profile.h"
#include "schema/master/CardItems.h"
#include "schema/master/CardSkills.h"
#include "schema/master/Cards.h"
#include "schema/master/Stories.h"
#include "schema/master/System.h"
#include "schema/messages/Player.h"
#include "tests/harness/MasterRows.h"

#include <gtest/gtest.h>

using namespace k7n;

namespace {

constexpr CharacterCardId Akane{1}; // SSR, sun; her partner is character 2.
constexpr CharacterCardId Botan{2}; // SR, moon; partner: character 1.
constexpr CharacterCardId Chika{3}; // R, star.
constexpr CharacterCardId Twin{4};  // Character 2, too, without a partner.

// Entry `level - 1` belongs to `level`. The first levels start at 0, 100 and 250, from level 4 on
// it is 1000 times the level, so level 80 starts at 80,000. The end of this list is also the
// highest level there can be.
std::vector<MstCharacterCardLevel> Curve()
{
    std::vector<MstCharacterCardLevel> rows{{.CardLevel = 1, .StartExp = 0},
                                            {.CardLevel = 2, .StartExp = 100},
                                            {.CardLevel = 3, .StartExp = 250}};
    for (std::uint32_t level = 4; level <= 80; ++level)
        rows.push_back({.CardLevel = level, .StartExp = 1000 * level});
    return rows;
}

struct CardRulesTest : testing::Test
{
    ITable table;

    CardRulesTest()
    {
        using enum CardRarityCode;
        using enum CardAttributeCode;
        // A partner of 0 means that the card has none.
        const auto card = [](CharacterCardId id, std::uint32_t character, CardRarityCode rarity,
                             CardAttributeCode attribute, std::uint32_t partner) {
            return MstCharacterCard{.CharacterCardId = id,
                                    .CharacterId = CharacterId{character},
                                    .CardRarityCode = rarity,
                                    .CardAttributeCode = attribute,
                                    .CombiCharacterId = CharacterId{partner}};
        };
        Fill<MstCharacterCard>(table.MstCharacterCardTable,
                               {card(Akane, 1, SSR, Sun, 2), card(Botan, 2, SR, Moon, 1),
                                card(Chika, 3, R, Star, 0), card(Twin, 2, SR, Moon, 0)});
        Fill<MstCharacterCardLevel>(table.MstCharacterCardLevelTable, Curve());
        // The last cap of SR, 200, lies beyond the 80 rows of the curve, so there the curve ends
        // the level and not the cap. The first cap of R, 5, is also the level that the first rank
        // of an SSR card asks for below.
        Fill<MstCharacterCardRarity>(
            table.MstCharacterCardRarityTable,
            {{.CardRarityCode = R, .MaxCardLevelInLimitBreak0 = 5, .MaxCardLevelInLimitBreak4 = 15},
             {.CardRarityCode = SR,
              .MaxCardLevelInLimitBreak0 = 2,
              .MaxCardLevelInLimitBreak1 = 3,
              .MaxCardLevelInLimitBreak4 = 200},
             {.CardRarityCode = SSR,
              .MaxCardLevelInLimitBreak0 = 40,
              .MaxCardLevelInLimitBreak3 = 70,
              .MaxCardLevelInLimitBreak4 = 80}});
        // The levels begin at 1, so an SR card with less than 50 is at story level 0.
        Fill<MstCharacterCardStoryLevel>(table.MstCharacterCardStoryLevelTable,
                                         {{.CardRarityCode = SR, .CardStoryLevel = 1, .StartExp = 50},
                                          {.CardRarityCode = SR, .CardStoryLevel = 2, .StartExp = 90},
                                          {.CardRarityCode = SSR, .CardStoryLevel = 1, .StartExp = 10}});
        // Akane's aura grows by 2000 over 79 steps: at level 40 it is 1000 + 2000 * 39 / 79 =
        // 1987.3, cut to 1987. Where both values are the same, the level doesn't matter. Values
        // that are left out count as 0, as in Chika's aura, which grows from 0 to 62.
        Fill<MstCharacterCardParameter>(
            table.MstCharacterCardParameterTable,
            {{.CharacterCardId = Akane, .AuraInitialValue = 1000, .AuraMaxValue = 3000},
             {.CharacterCardId = Botan, .VisualInitialValue = 10001, .VisualMaxValue = 10001},
             {.CharacterCardId = Chika,
              .AuraMaxValue = 62,
              .CharismaInitialValue = 999,
              .CharismaMaxValue = 999},
             {.CharacterCardId = Twin, .AuraInitialValue = 1234, .AuraMaxValue = 1234}});
        // Rank two has no row on purpose. A card of rank three gets the sum of what is there up to
        // its rank, 10 + 5, and not yet the 100 of rank four.
        Fill<MstCharacterCardRevision>(
            table.MstCharacterCardRevisionTable,
            {{.CharacterCardId = Akane, .RevisionRank = RevisionRank::One, .AuraAdditionalValue = 10},
             {.CharacterCardId = Akane, .RevisionRank = RevisionRank::Three, .AuraAdditionalValue = 5},
             {.CharacterCardId = Akane, .RevisionRank = RevisionRank::Four, .AuraAdditionalValue = 100}});
        FillSkills();
        FillPrices();
    }

    void FillSkills()
    {
        const auto leads = [](CharacterCardId id, std::uint32_t effect, std::uint32_t value1,
                              std::uint32_t value2 = 0) {
            return MstCharacterCardLeaderSkill{.CharacterCardId = id,
                                               .LeaderSkillEffectId = LeaderSkillEffectId{effect},
                                               .SkillValue1 = value1,
                                               .SkillValue2 = value2};
        };
        // Akane's 15 percent go by visual: of 10,001 that is 1500.15, cut to 1500. Botan's skill
        // takes its percentage from the second value, 10.
        Fill<MstCharacterCardLeaderSkill>(
            table.MstCharacterCardLeaderSkillTable,
            {leads(Akane, 2, 15), leads(Botan, 16, 2, 10), leads(Chika, 5, 50), leads(Twin, 4, 50)});
        // The effect of the last one is unknown.
        Fill<MstLeaderSkillEffect>(table.MstLeaderSkillEffectTable,
                                   {{.LeaderSkillEffectId = LeaderSkillEffectId{2}},
                                    {.LeaderSkillEffectId = LeaderSkillEffectId{5}},
                                    {.LeaderSkillEffectId = LeaderSkillEffectId{16}}});
        // With a value of 10, Akane's effect gives 100 for an aura of 1000, and Botan's 1000 for a
        // visual of 10,001.
        const auto pairs = [](CharacterCardId id, std::uint32_t effect) {
            return MstCharacterCardCombinationLevel{.CharacterCardId = id,
                                                    .CombinationLevel = CombinationLevel::One,
                                                    .CombinationEffectId = CombinationEffectId{effect},
                                                    .SkillValue1 = 10};
        };
        Fill<MstCharacterCardCombinationLevel>(table.MstCharacterCardCombinationLevelTable,
                                               {pairs(Akane, 1), pairs(Botan, 2)});
        Fill<MstCombinationEffect>(table.MstCombinationEffectTable,
                                   {{.CombinationEffectId = CombinationEffectId{1}},
                                    {.CombinationEffectId = CombinationEffectId{2}}});
    }

    void FillPrices()
    {
        // The amounts all differ where coins are meant, so a price read from the wrong field shows
        // up in a test.
        Fill<MstConstant>(table.MstConstantTable, {{.ConstantKey = 1,
                                                    .ConsumeLimitBreakItem = 5,
                                                    .CardLevelExpMatchAttributeIncreaseRate = 5,
                                                    .CostCoinForSpSkillLevel4 = 44,
                                                    .CostCoinForAutoSkillLevel2 = 22,
                                                    .CostCoinForCombinationLevel2 = 2,
                                                    .CostCoinForRevisionRank1 = 100,
                                                    .CostCoinForRevisionRank4 = 400}});
        // The first place for an item is empty and the second one is filled, so the step must list
        // one item and not two. Rank four has a row without items: it costs coins alone.
        Fill<MstItemCardRevision>(table.MstItemCardRevisionTable,
                                  {{.CharacterCardId = Akane,
                                    .RevisionRank = RevisionRank::One,
                                    .ItemId2 = ItemId{700},
                                    .CostItemCount2 = 3},
                                   {.CharacterCardId = Akane, .RevisionRank = RevisionRank::Four}});
        Fill<MstItemCardAutoSkillLevelUp>(
            table.MstItemCardAutoSkillLevelUpTable,
            {{.CharacterCardId = Akane, .AutoSkillLevel = AutoSkillLevel::Two},
             {.CharacterCardId = Akane, .AutoSkillLevel = AutoSkillLevel::Four}});
        // Left empty, so that the price of the next special skill level is unknown. That is
        // something else than a price of nothing, and such a step can't be taken.
        Fill<MstItemCardSpSkillLevelUp>(table.MstItemCardSpSkillLevelUpTable, {});
        Fill<MstItemCardCombinationLevelUp>(
            table.MstItemCardCombinationLevelUpTable,
            {{.CharacterCardId = Botan, .CombinationLevel = CombinationLevel::Two}});
        // The item is worth 200. For a sun card 5 percent are added, which would make 210, but
        // 1.05 in single precision is a little less, and the product is cut to 209.
        Fill<MstItemCardLevelExp>(
            table.MstItemCardLevelExpTable,
            {{.ItemId = ItemId{701}, .AddExp = 200, .CardAttributeCode = CardAttributeCode::Sun}});
    }
};

// Both values are unsigned 64-bit numbers, so that counts, flags and levels fit into one list.
// Flags turn into 0 or 1 by themselves, enum values are cast.
struct Case
{
    const char* what;
    std::uint64_t is;
    std::uint64_t shouldBe;
};

// Goes on after a failure, so one run shows all rows that are wrong. The text is needed to find
// them, as the reported line is the same for each.
void Check(const std::vector<Case>& cases)
{
    for (const Case& one : cases)
        EXPECT_EQ(one.is, one.shouldBe) << one.what;
}

// `level` must be from 1 to 80, as it picks a row of the curve. The card gets just the experience
// at which that level starts. The default limit break is the last one, so that a lower cap doesn't
// interfere unless a test asks for it.
CardState State(CharacterCardId id, std::uint32_t level = 1, int rank = 0, int limitBreak = 4)
{
    CardState card;
    card.id = id;
    card.totalExp = Curve()[level - 1].StartExp;
    card.revisionRank = static_cast<RevisionRank>(rank);
    card.limitBreakCount = static_cast<LimitBreakCount>(limitBreak);
    return card;
}

} // namespace

TEST_F(CardRulesTest, CountAsTheServerDoes)
{
    const CardRules rules(table);
    using enum LimitBreakCount;
    const auto aura = [&](const CardState& card) { return rules.ParamsOf(card)[0]; };
    const auto level = [&](CharacterCardId id, std::uint32_t exp, LimitBreakCount count) {
        return rules.Level(id, exp, count);
    };
    const auto bounds = [&](CharacterCardId id, std::uint32_t exp, LimitBreakCount count) {
        return rules.BoundsOfLevel(id, exp, count);
    };
    constexpr std::uint32_t none = CardRules::NoNextLevel;
    // Akane's partner is character 2 and Botan's is character 1, so each finds the other.
    const std::vector<CardState> pair{State(Akane), State(Botan)};
    // Character 2 is there twice, as Botan and as Twin. Akane still counts as one combination and
    // Botan as the other, while Twin looks at nobody.
    const std::vector<CardState> three{State(Botan), State(Twin), State(Akane)};
    // The empty card in the middle must count as nothing and not fail. Both Akanes find their
    // partner in Twin, so there are two combinations.
    const std::vector<CardState> five{State(Twin), State(Chika), State(CharacterCardId{}), State(Akane),
                                      State(Akane, 80)};

    // The attribute bonus is cut card by card: 20 percent of 1234, 999, 1000 and 3000 give 246 +
    // 199 + 200 + 600 = 1245, where 20 percent of the sum would give 1246. Chika's aura at level 8
    // is 62 * 7 / 14, exactly 31; the expected 30 fits a gain per level in single precision, as
    // seven times 62 / 14 then comes to 30.999998. At limit break three Akane's aura still grows
    // towards level 80: 1000 + 2000 * 69 / 79 = 2746.
    Check({
        {"the cap holds the level", level(Botan, 300, Zero), 2},
        {"the last row ends it", level(Botan, 999'999, Four), 80},
        {"start of the level at the cap", bounds(Botan, 300, Zero).first, 100},
        {"none beyond the cap", bounds(Botan, 300, Zero).second, none},
        {"start of the next level", bounds(Botan, 100, One).second, 250},
        {"room to the cap", rules.ExpToLevel(2, 30), 70},
        {"no room beyond it", rules.ExpToLevel(2, 150), 0},

        {"no story level yet", rules.StoryLevel(Botan, 49), 0},
        {"a story level", rules.StoryLevel(Botan, 95), 2},
        {"the last story level", rules.MaxStoryLevel(Botan), 2},
        {"none beyond it", rules.BoundsOfStoryLevel(Botan, 95).second, none},
        {"room to it", rules.ExpToMaxStoryLevel(Botan, 40), 50},

        {"level 1 has the first value", aura(State(Akane, 1)), 1000},
        {"half way", aura(State(Akane, 40)), 1987},
        {"the last level has the last value", aura(State(Akane, 80)), 3000},
        {"the cap of a lower limit break doesn't", aura(State(Akane, 70, 0, 3)), 2746},
        {"single precision decides", aura(State(Chika, 8)), 30},
        {"ranks add what they have", aura(State(Akane, 1, 3)), 1015},
        {"an empty place", aura(State(CharacterCardId{})), 0},

        {"20 percent of each card, cut", rules.StageAttributeBonus(CardAttributeCode::All, five),
         246 + 199 + 0 + 200 + 600},
        {"of one attribute", rules.StageAttributeBonus(CardAttributeCode::Moon, five), 246},
        {"of none", rules.StageAttributeBonus(CardAttributeCode::None, five), 0},
        {"15 percent of all visuals", rules.LeaderBonus(Akane, pair), 1500},
        {"10 percent of the moon's sum", rules.LeaderBonus(Botan, three), (10'001 + 1234) / 10},
        {"an effect that raises nothing", rules.LeaderBonus(Chika, pair), 0},
        {"an unknown effect", rules.LeaderBonus(Twin, pair), 0},
        {"no leader", rules.LeaderBonus(CharacterCardId{}, pair), 0},
        {"two who look at each other", rules.Combinations(pair).size(), 2},
        {"a partner who is there twice", rules.Combinations(three).size(), 2},
        {"two of the same look at the same one", rules.Combinations(five).size(), 2},
        {"nobody to look at", rules.Combinations(std::vector{State(Twin), State(Chika)}).size(), 0},
        {"10 percent of aura and of visual", rules.CombinationBonus(pair), 100 + 1000},
        {"the sum of all", rules.TotalParams(pair)[3], 11'001},

        {"an item of the card's attribute", rules.ExpOfItem(ItemId{701}, Akane), 209},
        {"of another one", rules.ExpOfItem(ItemId{701}, Botan), 200},
        {"below nothing", Truncate(-1), 0},
        {"beyond everything", Truncate(1e20F), 0xFFFFFFFF},
    });
    // A limit break past the last one is an error, and so is the level of an empty card, though
    // its parameters and its leader bonus are simply 0.
    EXPECT_THROW(rules.MaxLevel(Akane, LimitBreakCount{5}), std::invalid_argument);
    EXPECT_THROW(rules.Level(CharacterCardId{}, 0, Zero), KeyNotFound);
}

// Here `One` to `Four` are revision ranks, while in the test above they are limit breaks. A step
// tells its condition as a number, which is 0 when nothing stands in the way, and its price apart
// from that.
TEST_F(CardRulesTest, NameThePriceAndTheConditionOfEachStep)
{
    const CardRules rules(table);
    using enum RevisionRank;
    const auto card = [](CharacterCardId id, int rank, int limitBreak, std::uint32_t level) {
        return CharacterCardInfo{.CharacterCardId = id,
                                 .LimitBreakCount = static_cast<LimitBreakCount>(limitBreak),
                                 .CardLevelTotalExp = Curve()[level - 1].StartExp,
                                 .RevisionRank = static_cast<RevisionRank>(rank),
                                 .SpSkillLevel = SpSkillLevel::One,
                                 .AutoSkillLevel = AutoSkillLevel::One,
                                 .CombinationLevel = CombinationLevel::One};
    };
    // Level 4 is one below the 5 that the first rank asks for, so the step is closed even to
    // someone who can pay.
    const CardStep first = rules.NextRevision(card(Akane, 0, 0, 4));
    // Rank three with the third limit break: the last rank waits for the fourth one, but its price
    // of 400 is known already. The next card has that limit break and may take the step.
    const CardStep closed = rules.NextRevision(card(Akane, 3, 3, 70));
    const CardStep opened = rules.NextRevision(card(Akane, 3, 4, 80));
    // At the highest rank there is still a step, but with no price, no items and no condition, and
    // it must not be possible. A condition of 0 alone therefore doesn't open a step.
    const CardStep last = rules.NextRevision(card(Akane, 4, 4, 80));
    // At rank one the fourth level of the auto skill is out of reach, as it asks for rank two. The
    // special skill stands at three so that its next price is looked up in the empty table.
    CharacterCardInfo skilled = card(Akane, 1, 0, 1);
    skilled.AutoSkillLevel = AutoSkillLevel::Three;
    skilled.SpSkillLevel = SpSkillLevel::Three;
    CharacterCardInfo pair = card(Botan, 2, 0, 1);
    pair.SpSkillLevel = SpSkillLevel::Three;

    // 1000 of everything pays for any step here. With the other one coins suffice for the 100, but
    // there are 2 items where 3 are needed.
    const auto rich = [](ItemId) { return 1000U; };
    const auto poor = [](ItemId item) { return item == ItemId::Coin ? 1000U : 2U; };
    // The same step with its condition met, so that the two rows that use it depend on the price
    // alone.
    CardStep free = first;
    free.condition = 0;
    Check({
        {"the first rank needs the level cap of R cards", first.condition, 5},
        {"it has a price", first.costCoin, 100},
        {"empty places are no items", first.items->size(), 1},
        {"level too low", first.IsPossible(rich), false},
        {"level reached", free.IsPossible(rich), true},
        {"too few items", free.IsPossible(poor), false},
        {"the last rank needs the last limit break", closed.isLast, true},
        {"and tells its price before", closed.costCoin, 400},
        {"opened by it", opened.IsPossible(rich), true},
        {"nothing after the last rank", last.costCoin + last.items->size() + last.condition, 0},
        {"and no step", last.IsPossible(rich), false},

        {"a skill's fourth level needs rank 2", rules.NextAutoSkillLevel(skilled).condition, 2},
        {"a skill's second level needs none", rules.NextAutoSkillLevel(card(Akane, 0, 0, 1)).condition, 0},
        {"a price that isn't told", rules.NextSpSkillLevel(skilled).items.has_value(), false},
        {"can't be paid", rules.NextSpSkillLevel(card(Akane, 4, 0, 1)).IsPossible(rich), false},
        {"the special skill comes before the combination", rules.NextCombinationLevel(pair).condition, 4},
        {"R cards have no second combination level", rules.NextCombinationLevel(card(Chika, 1, 0, 1)).isLast,
         true},
        {"what breaks a limit", static_cast<std::uint64_t>(rules.LimitBreakItem(Chika).first), 15},

        {"highest rank of SSR",
         static_cast<std::uint64_t>(rules.MaxRevisionRank(Akane, LimitBreakCount::Three)), 3},
        {"skill cap of SSR at rank 4", static_cast<std::uint64_t>(rules.MaxAutoSkillLevel(Akane, Four)), 5},
        {"the next rank's level, whatever the limit break", rules.LevelForNextRank(Akane, Three), 80},
        {"none after the highest", rules.LevelForNextRank(Chika, One), 0},
    });
    // An R card can't reach the second rank, so asking for its skill cap there is an error and not
    // 0.
    EXPECT_THROW(rules.MaxSpSkillLevel(Chika, Two), std::out_of_range);
}

// Tries the two halves of choosing items: `ChooseMost` raises the count of one item as far as
// room, stock and coins allow, and `TakeBackSurplus` lowers the counts of smaller ones when there
// is too much. The last item may go over the room: with 2500 left and 1000 each, three are taken.
TEST(ExpItems, FillTheRoomAndNoMore)
{
    // The second item is there to spend coins first. Three of it cost 300 of the 250 coins, so
    // nothing is left for the first one. `room` is what is still open after the count so far: with
    // one chosen already, three more make 4.
    const auto most = [](ExpItem item, std::int64_t room, std::uint64_t coins, std::uint32_t others = 0) {
        std::vector<ExpItem> items{item, {.count = others, .exp = 100, .coins = 100}};
        ChooseMost(items, 0, room, coins);
        return items[0].count;
    };
    // Writes the counts as the digits of one number, so {3, 4} becomes 34. This holds as long as
    // every count is below 10.
    const auto left = [](std::vector<ExpItem> items, std::size_t chosen, std::uint64_t room) {
        TakeBackSurplus(items, chosen, room);
        std::uint64_t counts = 0;
        for (const ExpItem& item : items)
            counts = counts * 10 + item.count;
        return counts;
    };
    // Together 5500. For a room of 5000 one of the small ones goes. For 4800 the surplus is 700,
    // and still just one goes, as two would take away 1000. With the small one as the chosen item
    // nothing changes, since neither it nor a larger one is taken back.
    const std::vector<ExpItem> both{{.count = 3, .exp = 1000}, {.count = 5, .exp = 500}};
    // In the last row 2300 have to fit into 1000. The chosen 900 stays, the 500 goes, and of the
    // nine small ones eight follow, which leaves 1, 0 and 1.
    Check({
        {"the last one may be too much", most({.owned = 10, .exp = 1000}, 2500, 0), 3},
        {"no more than there are", most({.owned = 2, .exp = 1000}, 2500, 0), 2},
        {"those that are chosen count", most({.count = 1, .owned = 9, .exp = 1000}, 2500, 0), 4},
        {"what it costs", most({.owned = 10, .exp = 1000, .coins = 100}, 2500, 250), 2},
        {"others have taken the coins", most({.owned = 10, .exp = 1000, .coins = 100}, 2500, 250, 3), 0},
        {"an item without experience", most({.owned = 7}, 2500, 0), 7},
        {"no room", most({.count = 1, .owned = 7, .exp = 10}, 0, 0), 1},

        {"one small one makes room", left(both, 0, 5000), 34},
        {"only whole ones go", left(both, 0, 4800), 34},
        {"larger ones stay", left(both, 1, 1000), 35},
        {"down the ladder",
         left({{.count = 1, .exp = 900}, {.count = 1, .exp = 500}, {.count = 9, .exp = 100}}, 0, 1000), 101},
    });
}

// A follower whom the player doesn't follow back counts as a guest and gives 5. A status that
// isn't known gives nothing and doesn't throw.
TEST(SupportPoints, GoByWhetherThePlayerFollowsTheOwner)
{
    const MstConstant constant{.SupportPtFollow = 10, .SupportPtGuest = 5};
    EXPECT_EQ(SupportPt(constant, FriendStatus::MutualFollow), 10u);
    EXPECT_EQ(SupportPt(constant, FriendStatus::Follower), 5u);
    EXPECT_EQ(SupportPt(constant, FriendStatus{9}), 0u);
}
