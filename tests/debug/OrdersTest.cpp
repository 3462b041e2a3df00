/*
 * Fills a team of four slots, starts orders with it and reads back their times. Start needs a full
 * team and a free place, and empties the team when it succeeds. The texts for times are checked on
 * their own.
 */
#include "game/debug/Orders.h"

#include <gtest/gtest.h>

using namespace k7n::DebugMode;

TEST(OrdersTest, TeamsHaveFourPeopleWhoMayCome)
{
    Orders orders;
    const auto choose = [&](std::size_t id) { orders.Choose(orders.People()[id - 1]); };
    for (const std::size_t id : {1, 2, 4, 3})
        choose(id);
    EXPECT_EQ(orders.Team(), (std::array{1U, 2U, 3U, 0U})); // The fourth is away.
    EXPECT_FALSE(orders.Start(0, 0, 0));
    choose(2); // Is there already.
    // SendAway takes a slot, not a person: slot 1 held person 2. Person 5 fills that gap, 6 the
    // last slot, and 9 finds no room.
    orders.SendAway(1);
    choose(5);
    choose(6);
    choose(9);
    EXPECT_EQ(orders.Team(), (std::array{1U, 5U, 3U, 6U}));
    EXPECT_TRUE(orders.Start(0, 0, 0));
    EXPECT_EQ(orders.At(0).team, (std::vector{1U, 3U, 5U, 6U}));
    EXPECT_EQ(orders.Team(), (std::array{0U, 0U, 0U, 0U}));

    orders.ChooseByChance();
    EXPECT_TRUE(orders.IsTeamComplete());
    EXPECT_FALSE(orders.Start(0, 1, 0)); // Somebody is there.
    EXPECT_TRUE(orders.Start(1, 5, 10));
    orders.ChooseByChance();
    EXPECT_FALSE(orders.Start(2, 5, 20)); // Once only.
    // Order 5 lasts 14400 seconds; after 1.5 of them 14398.5 are left, rounded up.
    EXPECT_EQ(orders.SecondsLeft(1, 11.5), 14399);
    EXPECT_DOUBLE_EQ(orders.Progress(1, 10 + 3600), 0.25);
    EXPECT_EQ(orders.SecondsLeft(1, 99999), 0);
}

TEST(OrdersTest, TellsTimesAsPeopleDo)
{
    EXPECT_EQ(RemainingText(14399), "あと3時間59分59秒");
    EXPECT_EQ(RemainingText(3600), "あと1時間0分0秒");
    EXPECT_EQ(RemainingText(60), "あと1分0秒");
    EXPECT_EQ(RemainingText(59), "あと59秒");
    EXPECT_EQ(DurationText(22800), "6時間20分");
}
