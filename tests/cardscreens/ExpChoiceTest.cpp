/*
 * Checks the choice of experience items without any screen, with lambdas giving the owned counts,
 * the experience and the coin price.
 */
#include "game/cardscreens/enhance/ExpChoice.h"

#include "client/frame/IconData.h"

#include <gtest/gtest.h>

using namespace k7n;
using namespace k7n::CardScreens;

TEST(ExpChoice, FollowsThreeButtons)
{
    const auto large = engine::New<CardEnhanceExpItemData>(ItemId{1});
    const auto small = engine::New<CardEnhanceExpItemData>(ItemId{2});
    ExpItems chosen;
    const ExpItemFacts facts{
        .getOwnedCount = [](ItemId id) { return id == ItemId::Coin ? 1000U
                                                : id == ItemId{1}  ? 2U
                                                                   : 9U; },
        .getAddExp = [](ItemId id) { return id == ItemId{1} ? 1000U : 500U; },
        .getCostCoin = [](ItemId) { return 1U; }};
    const auto room = [&] {
        return 2400 - static_cast<std::int32_t>(1000 * large->costCount + 500 * small->costCount);
    };

    // Four small items give 2000 of the 2400, so a fifth of the nine owned is taken and the room
    // falls to -100.
    EXPECT_TRUE(MaxLevelUpItem(small, room(), facts, chosen));
    EXPECT_EQ(small->costCount, 5u);
    EXPECT_FALSE(PlusLevelUpItem(large, room(), facts, chosen)) << "the card is full";
    EXPECT_EQ(large->costCount, 0u);
    EXPECT_TRUE(MinusLevelUpItem(small, chosen));
    // After the minus, four small items leave room for 400. The large one brings 1000, and one
    // small one can go: 1000 + 3 * 500 = 2500 still fills the card, hence 1 * 10 + 3 = 13.
    EXPECT_TRUE(PlusLevelUpItem(large, room(), facts, chosen));
    EXPECT_EQ(large->costCount * 10 + small->costCount, 13u) << "a large one takes the place of small ones";
}
