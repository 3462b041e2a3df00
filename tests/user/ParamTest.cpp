/*
 * Checks how stamina, its countdown and the ranks follow from the player's ParamInfo and two small
 * master tables. A test stores a record as a response would, starts the recovery loop where it
 * needs one, moves time on with Step and reads the results through IParamUtil. The loop goes by
 * the record in ParamInfoUserTable, so replacing that record in mid-run changes what the loop
 * counts towards.
 */
#include "schema/master/Profile.h"
#include "schema/master/System.h"
#include "schema/messages/Player.h"
#include "schema/messages/Puzzle.h"
#include "tests/user/UserTest.h"

using namespace k7n;

namespace {

class ParamTest : public UserTest
{
protected:
    ParamTest()
    {
        // A point comes every 5 minutes, which is the 300 seconds in the tests, and recovery ends
        // at 100.
        Fill<MstConstant>(Master().MstConstantTable, {{.ConstantKey = 1,
                                                       .MinutesForStaminaAutoRecovery = 5,
                                                       .AutoRecoveredMaxStamina = 100,
                                                       .MaxStamina = 100}});
        // Experience 0 to 99 is rank 1, 100 to 249 rank 2, and 250 or more the last rank.
        Fill<MstRank>(Master().MstRankTable, {{.Rank = 1, .RankStartExp = 0},
                                              {.Rank = 2, .RankStartExp = 100},
                                              {.Rank = 3, .RankStartExp = 250}});
    }

    /// What a response brings; the next point comes in so many seconds.
    void Receive(std::uint32_t stamina, double nextIn)
    {
        // The record holds a point in time, not a duration, so the seconds count from the moment
        // of this call.
        User().ParamInfoUserTable->SetInfo(
            ParamInfo{.NowStamina = stamina,
                      .NextStaminaAutoRecoveryTime =
                          TimeManager::GetActualServerTime() + engine::TimeSpan::FromSeconds(nextIn)});
    }
    double Countdown() { return params.Time.Get().TotalSeconds(); }

    // Initialised before the constructor's body, so the object is resolved while the tables above
    // are still unfilled.
    IParamUtil& params = root.Resolve<IParamUtil>();
};

} // namespace

TEST_F(ParamTest, StaminaRecoversOnTheClock)
{
    // Three points are missing: the first comes in 60 seconds, the other two take 300 each, so it
    // is full after 660.
    Receive(97, 60);
    std::vector<std::uint32_t> shown;
    params.Stamina.SubscribeChanges(
        engine::Lasting([&shown](const std::uint32_t& value) { shown.push_back(value); }));
    params.RecoveryStamina(500).Forget();
    EXPECT_TRUE(params.IsInRecoveryLoop());
    EXPECT_NEAR(Countdown(), 60, 0.1);
    EXPECT_NEAR(params.FullStaminaRecoveryTime.TotalSeconds(), 60 + 2 * 300, 0.1);

    // The countdown runs evenly and starts over with each point.
    double before = Countdown();
    int restarts = 0;
    // 720 half-second steps make 360 seconds, with points due at 60 and at 360: hence two
    // restarts, and 98 and 99 in shown.
    for (int i = 0; i < 2 * (60 + 300); ++i) {
        Step(0.5);
        // A negative difference means that the countdown jumped back up. The bound of 1.1 also
        // lets through a countdown that moves once a second.
        const double step = before - Countdown();
        if (step < 0)
            ++restarts;
        else
            EXPECT_LT(step, 1.1);
        before = Countdown();
    }
    EXPECT_EQ(restarts, 2);
    EXPECT_EQ(shown, (std::vector<std::uint32_t>{98, 99}));

    Step(301);
    EXPECT_EQ(shown.back(), 100u);
    EXPECT_FALSE(params.IsInRecoveryLoop());
    EXPECT_EQ(Countdown(), 0);
    EXPECT_EQ(params.FullStaminaRecoveryTime, engine::TimeSpan());
}

TEST_F(ParamTest, ResponsesAndRestartsNeitherDoubleNorSkipAPoint)
{
    Receive(50, 30);
    params.RecoveryStamina(500).Forget();
    Step(10);
    // The screen opens again while the loop runs, and a response replaces the record beneath it.
    params.RecoveryStamina(500).Forget();
    Receive(40, 20);
    params.RecoveryStamina(500).Forget();
    Step(1);
    EXPECT_NEAR(Countdown(), 19, 0.6);
    // 21 seconds after the second response its 20 have passed once. Loops running side by side
    // would have added more than one point to the 40.
    Step(20);
    EXPECT_EQ(params.Stamina.Get(), 41u);
    Step(300);
    EXPECT_EQ(params.Stamina.Get(), 42u);

    // What passed while the app slept is the server's to add; the countdown goes on to the next point.
    loop.Frame(3 * 300 + 10);
    // The single long frame covered three intervals, yet no point is added here.
    Step(1);
    EXPECT_EQ(params.Stamina.Get(), 42u);
    EXPECT_GT(Countdown(), 1);
    EXPECT_LE(Countdown(), 300);

    // More than recovers by itself: nothing runs.
    Receive(150, 100);
    // 150 is above the limit of 100, so the loop ends although the record names a next point.
    Step(1);
    EXPECT_FALSE(params.IsInRecoveryLoop());
    EXPECT_EQ(Countdown(), 0);
}

TEST_F(ParamTest, FullStaminaWaitsOnlyWhileAPointIsScheduled)
{
    params.RecoveryStamina(500).Forget(); // Nobody has logged in yet.
    EXPECT_FALSE(params.IsInRecoveryLoop());

    Receive(100, 60);
    params.RecoveryStamina(500).Forget();
    EXPECT_FALSE(params.IsInRecoveryLoop());

    // Without a time for the next point the countdown stands at a whole interval, however long one
    // waits.
    User().ParamInfoUserTable->SetInfo(ParamInfo{.NowStamina = 100});
    params.RecoveryStamina(500).Forget();
    Step(1000);
    EXPECT_EQ(Countdown(), 300);
    EXPECT_EQ(params.FullStaminaRecoveryTime, engine::TimeSpan());
    EXPECT_EQ(params.Stamina.Get(), 100u);
}

TEST_F(ParamTest, RanksFollowExperience)
{
    using Borders = std::pair<std::uint32_t, std::uint32_t>;
    EXPECT_EQ(params.GetRank(), 1u);
    EXPECT_EQ(params.CalRank(99), 1u);
    EXPECT_EQ(params.CalRank(100), 2u);
    // The pair is where the rank of 120 starts and where the next one does. Past the last border
    // the experience itself closes the range, as with 900.
    EXPECT_EQ(params.CalNextRankData(120), Borders(100, 250));
    EXPECT_EQ(params.CalNextRankData(900), Borders(250, 900));

    // Called before there is any record; the second call must still store the 90 and the 7.
    params.CacheRank();
    User().ParamInfoUserTable->SetInfo(ParamInfo{.RankTotalExp = 90, .NowStamina = 7});
    User().RankRewardInfo = RankRewardInfo{.GetCount = 4};
    params.CacheRank();
    EXPECT_FALSE(params.CheckRankUp());
    // From 90 to 110 crosses the border at 100. The old values stay those of the last CacheRank.
    User().ParamInfoUserTable->SetInfo(ParamInfo{.RankTotalExp = 110});
    EXPECT_TRUE(params.CheckRankUp());
    EXPECT_EQ(params.GetOldParam(), Borders(90, 7));
    EXPECT_EQ(params.GetOldRankRewardGetCount(), 4u);
    // Adds to the cached count, 4 + 3 = 7; a null reward adds nothing.
    params.AddPlayReward(PuzzleRewardDropInfo{.RankRewardContent = RewardContent{.RewardCount = 3}});
    params.AddPlayReward(nullptr);
    EXPECT_EQ(params.GetOldRankRewardGetCount(), 7u);
    params.ClearCache();
    EXPECT_EQ(params.GetOldParam(), Borders(0, 0));
}
