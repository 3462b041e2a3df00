/*
 * Lets very different hands play the sample stages, without a screen: the automatic player, one
 * that touches at random, and a slow beginner. The plays have to end, to be winnable and to depend
 * on nothing but their seed. The rest feeds short texts to the stage reader and checks its
 * complaints and what it makes of time limits and bosses.
 */
#include "game/puzzle/rules/board/StageMap.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/GimmickController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "tests/stages/SamplePlay.h"
#include "tools/stages/Stage.h"

#include <gtest/gtest.h>

namespace k7n::Puzzle {
namespace {

class SampleStage : public testing::TestWithParam<std::string>
{
};

TEST_P(SampleStage, IsWonByAutoPlayAlwaysWithTheSameScoreForTheSameSeed)
{
    // Each call makes a play of its own, so nothing but the seed can make two results differ.
    const auto play = [](std::uint64_t seed) {
        SamplePlay game(GetParam(), seed);
        EXPECT_EQ(FindFault(*game.play->stage, 4), std::nullopt);
        game.Finish(true);
        EXPECT_TRUE(game.IsOver()) << "the music has ended, the play hasn't";
        return std::pair(game.play->score->isCompleted, game.play->score->score);
    };
    // Tries seeds 1 to 8 until one wins. `seed` then still names the play in `first`, so the last
    // line repeats just that one and wants the same outcome and score.
    std::uint64_t seed = 1;
    auto first = play(seed);
    while (!first.first && seed < 8)
        first = play(++seed);
    EXPECT_TRUE(first.first) << "nobody ever wins it";
    EXPECT_EQ(play(seed), first);
}

/// Drags and taps without sense, with each frame, until the play is over. Gives how often.
int TouchHastily(const std::string& stage, std::uint64_t seed, int most)
{
    SamplePlay game(stage, seed);
    PieceManager& board = *game.play->board;
    engine::Random hand(seed);
    int touches = 0;
    for (; touches < most && !game.IsOver(); ++touches) {
        // Leaves out the last row, so that the neighbour to the right and the one a row further
        // are both on the board. With 64 cells in rows of 8, the bound is 55, and 55 + 8 is still
        // below 64.
        const int cell = hand.Range(0, PuzzleUtil::mapSize - PuzzleUtil::width - 1);
        Piece* first = board.GetPieceFromIndex(cell);
        // Next to the last cell of a row this is the first of the following one; such senseless
        // pairs are welcome here.
        Piece* second = board.GetPieceFromIndex(cell + (hand.Range(0, 2) ? 1 : PuzzleUtil::width));
        // Swaps wait until the board is ready, but taps may come at any moment, even right after a
        // swap.
        if (first && second && board.isReady())
            board.SwapPiece(*first, *second);
        if (first && hand.Range(0, 4) == 0)
            board.TapPiece(*first);
        game.Run(1 / 60.0);
    }
    // If the touches ran out before the play did, the rest goes by untouched. If the play is over,
    // this does nothing.
    game.Run(game.Length() + 5);
    EXPECT_TRUE(game.IsOver());
    game.play->session->Clear();
    const auto end = board.FinishGame();
    // Ten seconds for the board to come to rest. The loop is driven directly, because Run makes no
    // more frames once the play is over.
    for (int i = 0; i < 600; ++i)
        game.loop.Frame(1 / 60.0);
    EXPECT_TRUE(end.IsDone()) << "something on the board never ends";
    EXPECT_FALSE(board.IsBusy());
    return touches;
}

TEST_P(SampleStage, EndsHoweverItIsTouched)
{
    // Counted over all plays of a stage: if the first ends after 7,000 touches, the next may have
    // 3,000. After a failure no further play begins, which would mostly repeat it.
    constexpr int Touches = 10'000;
    int done = 0;
    // Who loses all hearts plays again.
    for (std::uint64_t seed = 1; done < Touches && !HasFailure(); ++seed)
        done += TouchHastily(GetParam(), seed, Touches - done);
}

// The names serve as names of tests here too, so they may hold only letters, digits and
// underscores.
INSTANTIATE_TEST_SUITE_P(All, SampleStage, testing::ValuesIn(SampleStages()),
                         [](const auto& stage) { return stage.param; });

/// Thinks for a while before each move.
struct Beginner final : AutoSelectController
{
    using AutoSelectController::AutoSelectController;
    Pause GetPause() const override { return {2200, 3800}; }
};

TEST(FirstPuzzle, ItsTaskOfTenCombosIsWithinReachOfBeginners)
{
    for (std::uint64_t seed = 1; seed <= 10; ++seed) {
        SamplePlay game("prologue_stage", seed);
        // Started by hand instead of by Finish, so that the time stops with the music: combos from
        // the seconds after it wouldn't count.
        const auto player = engine::New<Beginner>(game.play.Get());
        game.play->isAutoPlay = true;
        player->StartAutoSelectLoop().Forget();
        game.Run(game.Length());
        EXPECT_GE(game.play->combo->MaxComboCount, 10) << "seed " << seed;
    }
}

TEST(StageText, TellsEachMistakeWithItsPlace)
{
    // Gives the reader's complaint, or an empty string if it accepts the text. Other exceptions
    // pass through and fail the test.
    const auto complaint = [](std::string_view text) -> std::string {
        try {
            stages::ReadStage(text, "x.txt", {});
        } catch (const stages::StageMistakes& mistakes) {
            return mistakes.what();
        }
        return "";
    };
    // The smallest text that is accepted. The cases below depart from one like it, so that each
    // complaint is due to its own mistake.
    EXPECT_EQ(complaint("rank 100\ntarget score 5\n"), "");
    const struct
    {
        std::string_view text, mistake;
    } cases[] = {
        {"rank 100\ntarget dragon 5", "x.txt:2: there is no piece \"dragon\""},
        {"rank 100\ntarget boss 1", "x.txt:2: \"boss\" never comes to the board"},
        {"rank 100\ntarget red 0", "x.txt:2: a target wants nothing"},
        {"target red 1", "x.txt:1: there is no rank"},
        {"rank 100\ntarget red 1\nchapter 0 round 2", "x.txt:3: a bar can't go \"round\""},
        {"rank 100\ntarget red 1\nchapter 0 up 0.1",
         "x.txt:3: a bar takes 1/4, 1/2, 1, 2, 4, 8 or 16 beats for a cell"},
        {"rank 100\ntarget red 1\nchapter 0 up 2\nchapter 63/64 down 8", "x.txt:4: the chapter is too short"},
        {"rank 100\ntarget red 1\nboard\n~~~", "x.txt:3: a board has eight lines"},
        {"rank 100\ntarget red 1\nseconds ten", "x.txt:3: \"ten\" is no number"},
        {"rank 100\ntarget red 1\nphase\ntarget blue 1\nphase\ntarget score 1",
         "x.txt:6: a phase only wants pieces"},
    };
    // Looks for the mistake within the message, which may therefore say more than that.
    for (const auto& [text, mistake] : cases)
        EXPECT_NE(complaint(text).find(mistake), std::string::npos) << text << "\n-> " << complaint(text);
}

TEST(StageText, LetsTheSongWarnOnlyOfAnEndThatIsNear)
{
    // The song is the same each time and only the seconds change, so they alone decide whether the
    // marker is set.
    const auto warns = [](const std::string& seconds) {
        const auto stage =
            stages::ReadStage("rank 100\ntarget score 5\nseconds " + seconds, "x.txt", {.bars = 100});
        return stage.attributeInfo->callBackMarker;
    };
    EXPECT_TRUE(warns("120"));
    EXPECT_FALSE(warns("170"));
}

TEST(StageText, TellsABossItsMood)
{
    // A gimmick belongs to the chapter above it. The second chapter starts halfway, and both ask
    // for the same boss in a different mood, so a mix-up between the chapters would show.
    const auto stage = stages::ReadStage("rank 100\ntarget red 1\nchapter 0 up 2\ngimmick boss normal\n"
                                         "chapter 1/2 down 2\ngimmick boss hard",
                                         "x.txt", {});
    const auto& chapters = stage.phaseList[0]->chapterInfo->chapter;
    EXPECT_EQ(chapters[0]->chapterGimmickParamList[0], GimmickController::Boss1Normal);
    EXPECT_EQ(chapters[1]->chapterGimmickParamList[0], GimmickController::Boss1Hard);
}

} // namespace
} // namespace k7n::Puzzle
