#include "schema/messages/GameInfo.h"
#include "schema/messages/Puzzle.h"
#include "tests/sandbox/SandboxGame.h"

#include <algorithm>

using namespace k7n;

namespace {

class SandboxPlays : public SandboxGame
{
protected:
    std::uint32_t CountOf(ItemId id)
    {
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
};

TEST_F(SandboxPlays, CostStaminaAndRewardWhoWins)
{
    player.Call<PuzzleClearOutParam>("PuzzleClear", won);
    EXPECT_EQ(player.status, ErrorStatusCode::UnMatchInGamePlayStatus);

    const std::uint32_t stamina = Stamina();
    const std::uint32_t coins = CountOf(ItemId::Coin);
    player.Call<PuzzleStartOutParam>("PuzzleStart", first);
    ASSERT_EQ(player.status, ErrorStatusCode{});
    EXPECT_EQ(Stamina(), stamina - 10);

    const auto answer = player.Call<PuzzleClearOutParam>("PuzzleClear", won);
    ASSERT_EQ(player.status, ErrorStatusCode{});
    EXPECT_EQ(answer.PuzzleStageInfo->HighScore, 20'000U);
    EXPECT_EQ(answer.PuzzleRewardAchievementInfo->ScoreRewardContents.empty(), false);
    EXPECT_EQ(answer.PuzzleRewardDropInfo->FirstRewardContents.empty(), false);
    EXPECT_FALSE(answer.CharacterCardInfos.empty());
    EXPECT_GE(CountOf(ItemId::Coin), coins + 500 + 30) << "those of the stage, and of three pieces";

    // What is given once doesn't come again.
    player.Call<PuzzleStartOutParam>("PuzzleStart", first);
    const auto second = player.Call<PuzzleClearOutParam>("PuzzleClear", won);
    EXPECT_TRUE(second.PuzzleRewardAchievementInfo->ScoreRewardContents.empty());
    EXPECT_TRUE(second.PuzzleRewardDropInfo->FirstRewardContents.empty());
}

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
    player.Call<PuzzleGiveUpOutParam>("PuzzleGiveUp", PuzzleGiveUpInParam{});
    EXPECT_EQ(player.status, ErrorStatusCode{});

    // Tickets that come back by themselves go first.
    const auto tickets = [&] {
        return CountOf(ItemId::SkipTicketAutoRecovery) + CountOf(ItemId::SkipTicketExchange);
    };
    const std::uint32_t before = tickets();
    player.Call<PuzzleSkipOutParam>("PuzzleSkip", skip);
    EXPECT_EQ(player.status, before >= 2 ? ErrorStatusCode{} : ErrorStatusCode::InvalidPostParameter);
    EXPECT_EQ(tickets(), before >= 2 ? before - 2 : before);
}

} // namespace
