/*
 * Checks how goods are paid for, counted and handed out. The first tests call the rules directly,
 * without a server: Pay on a player's items, FindDayChange on two times, and Luck on a seed. The
 * rest go through requests and compare the state before and after, since prices, missions and the
 * season pass show in what the player holds. They move the clock to reach a new day or the end of
 * a season.
 */
#include "sandbox/game/Costs.h"
#include "sandbox/game/Luck.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/Items.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Shops.h"
#include "tests/sandbox/SandboxGame.h"

#include <algorithm>

using namespace k7n;
using engine::DateTime;

namespace {

/// Counts of free crystals, bought crystals and coins.
using Purse = std::array<std::uint32_t, 3>;
// In the order of Purse: entry i there counts the item at place i here, so the two have to change
// together.
constexpr ItemId PurseItems[] = {ItemId::FreeCrystal, ItemId::PaidCrystal, ItemId::Coin};

// Pay either takes every cost or throws Refusal and leaves the player as he was. A cost in free
// crystals may fall back on bought ones, but not the other way round.
TEST(SandboxCosts, TakesAllOrNothing)
{
    struct Case
    {
        const char* what;
        std::vector<sandbox::Cost> costs;
        bool isGranted;
        Purse after;
    };
    // A price of 130 free crystals takes the 100 there are and 30 of the 50 bought ones, leaving
    // 20. Two costs of 600 coins would each fit into 1,000, but their sum of 1,200 doesn't. In
    // "one of two" the coins would do, but 151 crystals are one more than 100 + 50, so the coins
    // stay as well. The last amount would become 0 if it were cut to 32 bits.
    const Case cases[] = {
        {"nothing", {}, true, {100, 50, 1000}},
        {"free crystals first", {{ItemId::FreeCrystal, 100}}, true, {0, 50, 1000}},
        {"then bought ones", {{ItemId::FreeCrystal, 130}}, true, {0, 20, 1000}},
        {"bought ones only", {{ItemId::PaidCrystal, 50}}, true, {100, 0, 1000}},
        {"bought ones are not free ones", {{ItemId::PaidCrystal, 51}}, false, {100, 50, 1000}},
        {"an empty place", {{ItemId{}, 7}, {ItemId::Coin, 10}}, true, {100, 50, 990}},
        {"the same item twice", {{ItemId::Coin, 600}, {ItemId::Coin, 600}}, false, {100, 50, 1000}},
        {"one of two", {{ItemId::Coin, 10}, {ItemId::FreeCrystal, 151}}, false, {100, 50, 1000}},
        {"more than 32 bits", {{ItemId::Coin, std::uint64_t{1} << 32}}, false, {100, 50, 1000}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        sandbox::Player player;
        const Purse before{100, 50, 1000};
        for (std::size_t i = 0; i < before.size(); ++i)
            player.state.ItemInfos.push_back(ItemInfo{.ItemId = PurseItems[i], .ItemCount = before[i]});
        RewardCategoryInfo changed;
        if (c.isGranted)
            EXPECT_NO_THROW(sandbox::Pay(player, c.costs, changed));
        else
            EXPECT_THROW(sandbox::Pay(player, c.costs, changed), sandbox::Refusal);
        for (std::size_t i = 0; i < before.size(); ++i) {
            // Found by its place, so an item has to stay in the list even when its count falls to
            // 0.
            const auto& item = player.state.ItemInfos[i];
            EXPECT_EQ(item->ItemCount, c.after[i]);
            // What changed is reported once per item, and an untouched item not at all. After a
            // refusal the report is empty for these three.
            EXPECT_EQ(std::ranges::count(changed.ItemInfos, item), before[i] != c.after[i] ? 1 : 0);
        }
    }
}

// Days begin at 4:00, and so do weeks, on Monday, and months, on the first. A new week or month
// comes with a new day, never without one.
TEST(SandboxDays, KnowWhatBegins)
{
    const auto at = [](int month, int day, int hour) { return DateTime::FromDate(2026, month, day, hour); };
    struct Case
    {
        const char* what;
        DateTime from;
        DateTime to;
        bool isNewDay;
        bool isNewWeek;
        bool isNewMonth;
    };
    // From 23:00 to 3:00 the date changes but the day doesn't; an hour later it does. 6 April 2026
    // is a Monday. On 1 May at 3:00 it is still April for the game. A time that was never set
    // makes everything new.
    const Case cases[] = {
        {"the same night", at(4, 1, 23), at(4, 2, 3), false, false, false},
        {"the next morning", at(4, 1, 23), at(4, 2, 4), true, false, false},
        {"Monday", at(4, 5, 12), at(4, 6, 4), true, true, false},
        {"before dawn of the first", at(4, 30, 12), at(5, 1, 3), false, false, false},
        {"the first", at(4, 30, 12), at(5, 1, 4), true, false, true},
        {"the first call at all", {}, at(4, 1, 12), true, true, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        // Empty when no new day has begun, which is why the flags are read behind a check.
        const auto change = sandbox::FindDayChange(c.from, c.to);
        EXPECT_EQ(change.has_value(), c.isNewDay);
        EXPECT_EQ(change && change->isNewWeek, c.isNewWeek);
        EXPECT_EQ(change && change->isNewMonth, c.isNewMonth);
    }
}

TEST(SandboxLuck, FollowsFromTheSeed)
{
    const MemoryDatabase master(engine::Bytes{0x80});
    sandbox::Players players({});
    const SandboxRequest request;
    // Draws five numbers for a new player with the given seed. Both runs with seed 1 share the
    // same players object and still have to agree.
    const auto draws = [&](std::uint32_t seed) {
        const sandbox::Call call{.request = request, .players = players, .master = master, .seed = seed};
        sandbox::Player player;
        std::vector<std::uint32_t> numbers;
        for (int i = 0; i < 5; ++i)
            numbers.push_back(sandbox::Luck(call, player).Below(1000));
        return numbers;
    };
    EXPECT_EQ(draws(1), draws(1));
    EXPECT_NE(draws(1), draws(2));
    EXPECT_NE(draws(1)[0], draws(1)[1]);
}

TEST_F(SandboxGame, RecoversStaminaForItsPrice)
{
    Caller caller = SignUp("phone");
    const auto recovered =
        caller.Call<StaminaRecoverOutParam>("StaminaRecover", StaminaRecoverInParam{ItemId::FreeCrystal});
    // Recovery may lift stamina above 120.
    EXPECT_GT(recovered.ParamInfo->NowStamina, 120U);
    // The answer lists the one item that was spent, not the whole purse.
    ASSERT_EQ(recovered.ItemInfos.size(), 1U);
    EXPECT_EQ(recovered.ItemInfos[0]->ItemCount, 15'000U - 10U);
    // Goes on until the server refuses. The refusal has to come from the limit on stamina; at 10 a
    // time, 15,000 crystals last much longer.
    while (caller.status == ErrorStatusCode{})
        caller.Call<StaminaRecoverOutParam>("StaminaRecover", StaminaRecoverInParam{ItemId::FreeCrystal});
    EXPECT_EQ(caller.status, ErrorStatusCode::StaminaRecoveryOverLimit);
}

TEST_F(SandboxGame, CountsForMissionsWhatPlayersGetAndSpend)
{
    Caller caller = SignUp("phone");
    // Asks for the missions anew and gives the progress of one. The id has to be among them, as
    // the result of the search is used directly.
    const auto progress = [&](std::uint32_t id) {
        const auto missions = Info(caller, {GameInfoCode::MissionInfo}).MissionInfos;
        return (*std::ranges::find(missions, MissionId{id}, [](const auto& m) { return m->MissionId; }))
            ->MissionProgress;
    };
    constexpr std::uint32_t coins = 247, recoveries = 248, cardsOfHaruto = 211;
    EXPECT_EQ(progress(coins), 0U); // Those of the start don't count.
    // Unlike coins, cards owned from the start do count.
    EXPECT_EQ(progress(cardsOfHaruto), 1U);
    caller.Call<StaminaRecoverOutParam>("StaminaRecover",
                                        StaminaRecoverInParam{ItemId::SmallStaminaRecoveryItem});
    EXPECT_EQ(progress(recoveries), 1U);
}

TEST_F(SandboxGame, BeginsDailyMissionsAnew)
{
    Caller caller = SignUp("phone");
    // Fetched again at each call and returned by value, because the list it was found in ends with
    // the lambda.
    const auto mission = [&] {
        const auto missions = Info(caller, {GameInfoCode::MissionInfo}).MissionInfos;
        return *std::ranges::find(missions, MissionId{2}, [](const auto& m) { return m->MissionId; });
    };
    caller.Call<MissionCompleteOutParam>(
        "MissionComplete", MissionCompleteInParam{{MissionIdentifier{MissionId{2}, MissionSequenceNo{1}}}});
    EXPECT_EQ(mission()->MissionStatus, MissionStatus::Complete);
    // One day later the same mission is open again, without any login in between.
    sandbox.SetClock(start + engine::TimeSpan::FromDays(1));
    EXPECT_EQ(mission()->MissionStatus, MissionStatus::InProgress);
}

/// It was paid in time, but the receipt came late: what was reached pays out at once.
TEST_F(SandboxGame, GivesThePassOfASeasonThatIsOver)
{
    // The points are earned while the season runs, the clock then passes its end, and the receipt
    // arrives after that.
    sandbox.SetClock(DateTime::FromDate(2027, 2, 28, 12));
    Caller caller = SignUp("phone");
    caller.Call<ZembriAddOutParam>("debug/ZembriAdd", ZembriAddInParam{.ZembriCount = 250});
    // The return type is written out because the count and the plain 0 would otherwise give two
    // different ones.
    const auto crystals = [&]() -> std::uint32_t {
        for (const auto& item : Info(caller, {GameInfoCode::ItemInfo}).ItemInfos) {
            if (item->ItemId == ItemId::FreeCrystal)
                return item->ItemCount;
        }
        return 0;
    };
    sandbox.SetClock(DateTime::FromDate(2027, 3, 2, 12));
    // Comes before the count, so that what the login brings isn't taken for a reward of the pass.
    Login(caller);
    const std::uint32_t before = crystals();
    const auto out = caller.Call<PurchaseProductOutParam>(
        "PurchaseProduct",
        PurchaseProductInParam{R"({"TransactionID": "late", "Payload": "{\"productId\": \"2/101\"}"})"});
    EXPECT_FALSE(out.PurchaseInfo->IsZembriPassUser) << "of the new season";
    EXPECT_EQ(crystals(), before + 300 + 50) << "the pass's own, and those of the first step";
}

} // namespace
