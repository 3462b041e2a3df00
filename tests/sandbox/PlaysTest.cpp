/*
 * Plays puzzles from start to clear, give-up or skip, and checks what they cost and bring. A start
 * has to come before its clear, and the server remembers which play is running. Most of the tests
 * send the same two messages, one stage and one winning result, and compare counts before and
 * after. Dates matter: the clock moves into campaigns, past the end of an event and over morning
 * borders, and a login follows where the new day has something to give.
 */
#include "schema/messages/Cheats.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/Shops.h"
#include "tests/sandbox/SandboxGame.h"

#include <algorithm>

using namespace k7n;

namespace {

// Gives every test a signed-up player, one stage to start and one result to report. The player
// signs up while the members are being built, which works because the base class with its server
// is ready by then.
class SandboxPlays : public SandboxGame
{
protected:
    std::uint32_t CountOf(ItemId id)
    {
        // An item the player doesn't hold has no entry, which counts as 0.
        const auto items = Info(player, {GameInfoCode::ItemInfo}).ItemInfos;
        const auto found = std::ranges::find_if(items, [id](const auto& item) { return item->ItemId == id; });
        return found == items.end() ? 0 : (*found)->ItemCount;
    }
    std::uint32_t Stamina() { return Info(player, {GameInfoCode::ParamInfo}).ParamInfo->NowStamina; }

    const PuzzleStartInParam first{.PuzzleMapId = PuzzleMapId{2},
                                   .PuzzleStageNo = PuzzleStageNo{1},
                                   .PuzzleType = PuzzleType::A,
                                   .TeamNo = 1};
    const PuzzleClearInParam won{
        .PuzzleScore = 20'000,
        .MaxCombo = 12,
        .PuzzleScoreRank = PuzzleScoreRank::A,
        .PuzzlePlayPieceInfos = {PuzzlePlayPieceInfo{.PieceInfoId = PieceInfoId{101}, .EraseCount = 3}}};
    Caller player = SignUp("phone");
    // The day a test has reached. It has to move along with the sandbox's clock.
    engine::DateTime today = start;
};

TEST_F(SandboxPlays, CostStaminaAndRewardWhoWins)
{
    // A result without a start is refused and must pay nothing.
    player.Call<PuzzleClearOutParam>("PuzzleClear", won);
    EXPECT_EQ(player.status, ErrorStatusCode::UnMatchInGamePlayStatus);

    const std::uint32_t stamina = Stamina();
    const std::uint32_t coins = CountOf(ItemId::Coin);
    player.Call<PuzzleStartOutParam>("PuzzleStart", first);
    ASSERT_EQ(player.status, ErrorStatusCode{});
    // Stamina is taken at the start, not at the clear.
    EXPECT_EQ(Stamina(), stamina - 10);

    const auto answer = player.Call<PuzzleClearOutParam>("PuzzleClear", won);
    ASSERT_EQ(player.status, ErrorStatusCode{});
    EXPECT_EQ(answer.PuzzleStageInfo->HighScore, 20'000U);
    EXPECT_EQ(answer.PuzzleRewardAchievementInfo->ScoreRewardContents.empty(), false);
    EXPECT_EQ(answer.PuzzleRewardDropInfo->FirstRewardContents.empty(), false);
    EXPECT_FALSE(answer.CharacterCardInfos.empty());
    // The stage gives 500 coins and three pieces give 30. It is a lower bound, as other rewards
    // may hold coins too.
    EXPECT_GE(CountOf(ItemId::Coin), coins + 500 + 30) << "those of the stage, and of three pieces";

    // What is given once doesn't come again.
    player.Call<PuzzleStartOutParam>("PuzzleStart", first);
    const auto second = player.Call<PuzzleClearOutParam>("PuzzleClear", won);
    EXPECT_TRUE(second.PuzzleRewardAchievementInfo->ScoreRewardContents.empty());
    EXPECT_TRUE(second.PuzzleRewardDropInfo->FirstRewardContents.empty());
}

// Winning a stage does two things: it opens the next one and allows the won one to be skipped.
// Both are tried before the win and again after it.
TEST_F(SandboxPlays, OpenTheNextStageAndCanThenBeSkipped)
{
    PuzzleStartInParam next = first;
    next.PuzzleStageNo = PuzzleStageNo{2};
    player.Call<PuzzleStartOutParam>("PuzzleStart", next);
    EXPECT_EQ(player.status, ErrorStatusCode::InvalidPostParameter) << "it isn't open yet";
    const PuzzleSkipInParam skip{.PuzzleMapId = first.PuzzleMapId,
                                 .PuzzleStageNo = first.PuzzleStageNo,
                                 .PuzzleType = first.PuzzleType,
                                 .TeamNo = 1,
                                 .SkipTicketCount = 2,
                                 .PuzzleScoreRank = PuzzleScoreRank::D};
    player.Call<PuzzleSkipOutParam>("PuzzleSkip", skip);
    EXPECT_EQ(player.status, ErrorStatusCode::InvalidPostParameter) << "nobody skips what he hasn't won";

    player.Call<PuzzleStartOutParam>("PuzzleStart", first);
    player.Call<PuzzleClearOutParam>("PuzzleClear", won);
    player.Call<PuzzleStartOutParam>("PuzzleStart", next);
    EXPECT_EQ(player.status, ErrorStatusCode{});
    // Ends the play just begun, so that none is running when the skip is sent.
    player.Call<PuzzleGiveUpOutParam>("PuzzleGiveUp", PuzzleGiveUpInParam{});
    EXPECT_EQ(player.status, ErrorStatusCode{});

    // Tickets that come back by themselves go first.
    const auto tickets = [&] {
        return CountOf(ItemId::SkipTicketAutoRecovery) + CountOf(ItemId::SkipTicketExchange);
    };
    const std::uint32_t before = tickets();
    player.Call<PuzzleSkipOutParam>("PuzzleSkip", skip);
    EXPECT_EQ(player.status, ErrorStatusCode{});
    // One ticket for each skipped play, here two.
    EXPECT_EQ(tickets(), before - 2);
}

// The morning fills tickets up to a level and doesn't add to them: 0 becomes 5, but 8 stays 8. The
// season pass lifts the level to 10.
TEST_F(SandboxPlays, FindSkipTicketsFilledUpEachMorning)
{
    // Sets the count by a debug call, goes on one day and logs in, as the tickets come with the
    // login. The new date is kept in today, so the next call goes on from there.
    const auto nextDayWith = [&](std::uint32_t tickets) {
        player.Call<CheatItemCountOutParam>(
            "debug/CheatItemCount",
            CheatItemCountInParam{.ItemIds = {ItemId::SkipTicketAutoRecovery}, .ItemCount = tickets});
        sandbox.SetClock(today = today + engine::TimeSpan::FromDays(1));
        Login(player);
        return CountOf(ItemId::SkipTicketAutoRecovery);
    };
    EXPECT_EQ(CountOf(ItemId::SkipTicketAutoRecovery), 5U);
    EXPECT_EQ(nextDayWith(0), 5U);
    EXPECT_EQ(nextDayWith(8), 8U) << "bought ones stay";
    // Both today and the clock jump ahead. If today stayed behind, nextDayWith would turn the
    // clock back to April.
    today = engine::DateTime::FromDate(2026, 12, 23, 12);
    sandbox.SetClock(today);
    player.Call<PurchaseProductOutParam>(
        "PurchaseProduct",
        PurchaseProductInParam{R"({"TransactionID": "pass", "Payload": "{\"productId\": \"2/101\"}"})"});
    EXPECT_EQ(nextDayWith(0), 10U);
}

// A lent card earns 50 points for the player at the clear, and 50 for its owner, who finds them at
// the next login.
TEST_F(SandboxPlays, EarnSupportPointsForBothWithALentCard)
{
    Caller owner = SignUp("other");
    PuzzleStartInParam lent = first;
    // The friend number in the start is what makes this play one with a lent card.
    lent.FriendNo = Info(owner, {GameInfoCode::ProfileInfo}).ProfileInfo->FriendNo;
    const std::uint32_t before = CountOf(ItemId::SupportPt);
    player.Call<PuzzleStartOutParam>("PuzzleStart", lent);
    player.Call<PuzzleClearOutParam>("PuzzleClear", won);
    EXPECT_EQ(CountOf(ItemId::SupportPt), before + 50);
    sandbox.SetClock(start + engine::TimeSpan::FromDays(1));
    const LoginOutParam morning = Login(owner);
    EXPECT_EQ(morning.SupportRentalCount, 1U);
    EXPECT_EQ(morning.ReceivedSupportPt, 50U);
    // What was reported once isn't reported again.
    EXPECT_EQ(Login(owner).SupportRentalCount, 0U);
}

TEST_F(SandboxPlays, BringWhatCampaignsAndRankingsPromise)
{
    // Plays the stage once at the given time and returns the coins for clearing it. It uses the
    // fixture's current player, which lets the latecomer below play through it too.
    const auto play = [&](engine::DateTime time, bool useBoost = false) {
        sandbox.SetClock(time);
        Login(player);
        PuzzleStartInParam start = first;
        start.UseBoostItem2 = useBoost;
        player.Call<PuzzleStartOutParam>("PuzzleStart", start);
        return player.Call<PuzzleClearOutParam>("PuzzleClear", won)
            .PuzzleRewardOtherInfo->ClearRewardCoinCount;
    };
    // The boost makes 900 of 600, which is 1.5 times as much. On 2 December the same play without
    // it brings 720, or 1.2 times the 600 of November.
    EXPECT_EQ(play(engine::DateTime::FromDate(2026, 11, 25, 12)), 600U);
    EXPECT_EQ(play(engine::DateTime::FromDate(2026, 11, 25, 13), true), 900U) << "half as much again";
    EXPECT_EQ(play(engine::DateTime::FromDate(2026, 12, 2, 12)), 720U);

    // An event has ended in between, and everybody gets a present.
    sandbox.SetClock(engine::DateTime::FromDate(2026, 12, 22, 12));
    // The presents for an event that has ended are looked for after this login.
    Login(player);
    // Counts the presents in the box with this target id, since the same one may come more than
    // once.
    const auto presents = [&](std::uint32_t id) {
        const auto box =
            Info(player, {GameInfoCode::ReceivablePresentBoxRewardInfo}).ReceivablePresentBoxRewardInfo;
        return std::ranges::count(box, id, [](const auto& present) { return present->PresentTargetId; });
    };
    constexpr std::uint32_t topTen = 42, apology = 7;
    EXPECT_EQ(presents(topTen), 2) << "for its points, and for the high score";
    EXPECT_EQ(presents(apology), 1);

    // Who comes during the results has no place in them, whatever he reaches.
    player = SignUp("latecomer");
    play(engine::DateTime::FromDate(2026, 12, 22, 13));
    // Other events may rank the latecomer; event 5 is already at its results and must leave him at
    // 0.
    for (const auto& ranking : Info(player, {GameInfoCode::RankingInfo}).RankingInfos) {
        if (ranking->EventId == EventId{5})
            EXPECT_EQ(ranking->Rank, 0U);
    }
}

// The event a play counts for is settled at its start. This one starts at 11:58 and is cleared at
// 12:01, after the event's end at noon, and still earns its items.
TEST_F(SandboxPlays, CountForTheEventInWhichTheyBegan)
{
    const auto at = [&](int day, int hour, int minute) {
        sandbox.SetClock(engine::DateTime::FromDate(2026, 12, day, hour, minute));
    };
    at(14, 11, 58);
    Login(player);
    Info(player, {GameInfoCode::PuzzleInfo});
    player.Call<PuzzleStartOutParam>("PuzzleStart", first);
    at(14, 12, 1);
    const auto late = player.Call<PuzzleClearOutParam>("PuzzleClear", won);
    ASSERT_EQ(late.EventInfos.size(), 1U);
    EXPECT_EQ(late.EventInfos[0]->EventId, EventId{5});
    ASSERT_EQ(late.PuzzleRewardDropInfo->EventItemRewardContents.size(), 1U);
    // This is the player's first play for the event, so its reward and the total so far are the
    // same number.
    EXPECT_EQ(late.PuzzleRewardDropInfo->EventItemRewardContents[0]->RewardCount,
              late.EventInfos[0]->EventItemTotalGetCount);
    EXPECT_TRUE(late.EventBonusIncreaseRates.Find(ItemId{209}));

    player.Call<PuzzleStartOutParam>("PuzzleStart", first);
    // Started after noon, the same stage no longer counts for the event. The event's own stage
    // can't even be started.
    EXPECT_TRUE(player.Call<PuzzleClearOutParam>("PuzzleClear", won).EventInfos.empty());
    player.Call<PuzzleStartOutParam>("PuzzleStart", PuzzleStartInParam{.PuzzleMapId = PuzzleMapId{105},
                                                                       .PuzzleStageNo = PuzzleStageNo{1},
                                                                       .PuzzleType = PuzzleType::A,
                                                                       .TeamNo = 1});
    EXPECT_EQ(player.status, ErrorStatusCode::EventExpired);

    // A day later the late score stands in the ranking of event 5, and the other high-score
    // rankings stay at 0.
    at(15, 12, 0);
    Login(player);
    for (const auto& ranking : Info(player, {GameInfoCode::RankingInfo}).RankingInfos) {
        if (ranking->RankingType == RankingType::HighScore)
            EXPECT_EQ(ranking->Score, ranking->EventId == EventId{5} ? won.PuzzleScore : 0);
    }
}

} // namespace
