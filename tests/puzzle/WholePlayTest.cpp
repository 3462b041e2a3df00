/*
 * Plays whole games without a screen, by the automatic players or by random hands, and checks how
 * they end and that the board stays consistent on the way. Most tests set up a `TestPlay`, let
 * some time pass, interfere with the board and look at it again. The long ones use `WatchedPlay`,
 * which also notes the end of the play and where pieces are drawn. Whatever is random comes from a
 * seed, so a failure can be repeated.
 */
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"
#include "tests/puzzle/TestPlay.h"
#include "tests/puzzle/WholeBoard.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cstdlib>

namespace k7n::Puzzle {
namespace {

constexpr int Bars = 88; ///< Three minutes, and a whole number of sweeps.
// In seconds: at the default 120 bpm a bar of four beats takes 2, so 88 bars take 176.
constexpr double Length = Bars * 2;

// The view is set after the base class has started the play, since `DrawnPieces` copies the places
// of the pieces that exist by then. The handler of `finished` keeps `this`, so a watched play must
// stay where it was made.
struct WatchedPlay : TestPlay
{
    WatchedPlay(PuzzlePrototype::StageInfo stage, std::uint64_t seed, const RuleOptions& options)
        : TestPlay(std::move(stage), seed, options)
    {
        play->board->view = engine::New<DrawnPieces>(*play->board);
        play->finished.Add(engine::Bind(play.Get(), [this] { isOver = true; }));
        StartMusic();
    }
    bool isOver = false;
};

TEST(WholePlay, EndsWithItsMusicAndIsTheSameForTheSameSeed)
{
    // Every call makes a new game, so that nothing but the seed can link two scores. The checks
    // within are `EXPECT`s because a fatal assertion can't leave a function that returns a value.
    const auto scoreOf = [](std::uint64_t seed) {
        WatchedPlay game(TestStage{.lastBar = Bars}.Make(), seed, {});
        const auto player = engine::New<AutoSelectController>(game.play.Get());
        game.play->isAutoPlay = true;
        player->StartAutoSelectLoop().Forget();
        // This stops at 175 seconds, one before the end; the next run goes on to 176.1.
        game.Run(Length - 1);
        EXPECT_FALSE(game.isOver);
        game.Run(1.1);
        EXPECT_TRUE(game.isOver);
        EXPECT_GT(game.play->board->SwapCount, 50U);
        return game.play->score->score;
    };
    const int first = scoreOf(1);
    EXPECT_GT(first, 0);
    EXPECT_EQ(first, scoreOf(1));
    EXPECT_NE(first, scoreOf(2));
}

TEST(WholePlay, NobodyPlaysByItselfBeforeTheMusic)
{
    TestPlay game;
    const auto player = engine::New<AutoSelectController>(game.play.Get());
    game.play->isAutoPlay = true;
    player->StartAutoSelectLoop().Forget();
    game.Run(10);
    EXPECT_EQ(game.play->board->SwapCount, 0U);
    // The loop from above is still waiting and isn't started again.
    game.StartMusic();
    game.Run(10);
    EXPECT_GT(game.play->board->SwapCount, 0U);
}

TEST(WholePlay, ShowsAMoveToWhoeverThinksForLongButNotBeforeTheMusic)
{
    struct Eyes : IBoardView
    {
        void PlayAnimation(Piece&, PieceAnimationType type, Vec2, float, bool, bool) override
        {
            // Counted by piece, so a single hint may add more than one.
            hints += type == PieceAnimationType::Guide;
        }
        int hints = 0;
    };
    TestPlay game;
    const auto eyes = engine::New<Eyes>();
    game.play->board->view = eyes;
    game.Run(10);
    EXPECT_EQ(eyes->hints, 0);
    game.StartMusic();
    // The ten silent seconds must not count as thinking, or a hint would come at once.
    game.Run(0.9);
    EXPECT_EQ(eyes->hints, 0);
    game.Run(2);
    EXPECT_GE(eyes->hints, 3);
}

TEST(WholePlay, AnyOfTheTargetsMayBeTappedFirst)
{
    constexpr int First = 0;
    constexpr int Last = PuzzleUtil::mapSize - 1;
    std::array<int, 2> tapped{};
    for (std::uint64_t seed = 1; seed <= 12; ++seed) {
        const auto bomb = static_cast<int>(PieceId::Bomb);
        TestPlay game({.targets = {PuzzlePrototype::TargetInfo{.targetId = bomb, .value = 9}}}, seed);
        PieceManager& board = *game.play->board;
        // The first and the last cell lie in opposite corners, so that one bomb's end leaves the
        // other alone.
        for (const int index : {First, Last})
            board.ChangePieceAsNew(*board.GetPieceFromIndex(index), PieceId::Bomb);
        const auto isThere = [&](int index) {
            const Piece* piece = board.GetPieceFromIndex(index);
            return piece && piece->id() == PieceId::Bomb && !piece->isDead();
        };
        const auto player = engine::New<IntelligentAutoSelectController>(game.play.Get());
        game.play->isAutoPlay = true;
        game.StartMusic();
        player->StartAutoSelectLoop().Forget();
        // Waits for at most 100 steps of 0.05 seconds, and stops in the step in which one of the
        // bombs is gone.
        for (int i = 0; i < 100 && isThere(First) && isThere(Last); ++i)
            game.Run(0.05);
        ASSERT_NE(isThere(First), isThere(Last));
        // If the first bomb is still there, the last one was tapped, which counts in `tapped[1]`.
        // Over the twelve seeds both must have had their turn.
        ++tapped[isThere(First) ? 1 : 0];
    }
    EXPECT_GT(tapped[0], 0);
    EXPECT_GT(tapped[1], 0);
}

TEST(WholePlay, ASwapThatGoesBackMayMatchThere)
{
    TestPlay game({.board = {"rplgybrplg", "lgrpbylgrp", "rplgbyylgr", "lgrpyplgrp", "rplbygrplb",
                             "lbygrplbyg", "ygrplbygrp", "rplbygrplb"}});
    game.Run(1);
    // This brings a blue from (5, 7) above those in (4, 6) and (4, 5). Three frames later the
    // second swap moves the blue of (4, 5) down and a yellow up beside two others. Once the blue
    // is back in its cell, the column must be a waiting block.
    game.Swap(4, 7, 5, 7);
    game.Run(0.05);
    game.Swap(4, 5, 4, 4); // The first swap takes its partner away, and it goes back.
    game.Run(1);
    for (const int line : {7, 6, 5})
        EXPECT_EQ(game.Line(line)[4], 'B') << "line " << line;
}

TEST(WholePlay, GoesOnWithPiecesThatAreDeletedWhileTheBoardShuffles)
{
    TestPlay game({.board = {"rplbygrplb", "lbygrplbyg", "ygrplbygrp", "rplbygrplb", "lbygrplbyg",
                             "ygrplbygrp", "rplbygrplb", "lbygrplbyg"}});
    PieceManager& board = *game.play->board;
    game.Run(1);
    // Makes sure that the pieces are deleted in the middle of the shuffle, not before or after it.
    ASSERT_EQ(board.puzzleStatus, PuzzleStatus::shuffle);
    for (const int pid : board.mainLayer)
        board.GetPiece(pid)->Delete();
    game.Run(5);
    EXPECT_TRUE(board.isReady());
    for (const int pid : board.mainLayer) {
        ASSERT_GE(pid, 0);
        EXPECT_FALSE(board.GetPiece(pid)->isDead()) << "piece " << pid;
    }
}

TEST(WholePlay, SpRiseWhereOnlyASkillCanHelp)
{
    // No move is left, and coins aren't shuffled.
    TestPlay game({.board = {"rplbygrplb", "lbygrplbyg", "ygrplbygrp", "rplbygrplb", "lbygrplbyg",
                             "ygrplbygrp", "rplbygrplb", "lbygrplbyg"}});
    PieceManager& board = *game.play->board;
    for (const int pid : board.mainLayer) {
        Piece& piece = *board.GetPiece(pid);
        // The coin variant has the same colour, so the board still has no match.
        board.ChangePieceAsNew(piece, piece.id() + PuzzleUtil::pieceId_addition_coin);
    }
    game.StartMusic();
    game.Run(2);
    EXPECT_GT(game.play->spSkill->sp, 10);
}

TEST(WholePlay, AFallingBlockIsNotBlownApart)
{
    TestPlay game({.board = {"rplbygrplb", "lbygrplbyg", "ygrplbygrp", "rplbygrplb", "lbygrplbyg",
                             "ygrplbygrp", "rplbygrplb", "rrbrgyplbl"}});
    PieceManager& board = *game.play->board;
    // Brings a red to (2, 0), next to the two in the corner, for a block of three.
    game.Swap(2, 0, 3, 0);
    game.Run(0.5);
    ASSERT_EQ(board.waitBlockDic.size(), 1U);
    // Set by hand, so that the explosion meets the block while it falls.
    for (const int pid : board.waitBlockDic[0].Pids)
        board.GetPiece(pid)->status = PieceStatus::drop;
    board.Explode({1, 1}, PieceGroupId{1}, 1, true).Forget();
    game.Run(1);
    ExpectWholeBoard(board);
}

/// A hasty child: drags and taps all over the board, several times a second.
class HastyHands : public testing::TestWithParam<RuleOptions>
{
protected:
    static void Play(WatchedPlay& game, std::uint64_t seed, int moves)
    {
        PieceManager& board = *game.play->board;
        engine::Random hand(seed);
        for (int i = 0; i < moves; ++i) {
            // The upper row is left out, so that `cell + width` is still on the board. `cell + 1`
            // may be the start of the next row, so cells that aren't neighbours are tried as well.
            const int cell = hand.Range(0, PuzzleUtil::mapSize - PuzzleUtil::width - 1);
            Piece* first = board.GetPieceFromIndex(cell);
            Piece* second = board.GetPieceFromIndex(cell + (hand.Range(0, 2) ? 1 : PuzzleUtil::width));
            if (first && second && board.isReady())
                board.SwapPiece(*first, *second);
            if (first && hand.Range(0, 4) == 0)
                board.TapPiece(*first);
            game.Run(hand.Range(1, 10) / 60.0);
            ASSERT_NO_FATAL_FAILURE(ExpectWholeBoard(board)) << "seed " << seed << ", move " << i;
        }
    }
};

TEST_P(HastyHands, NeverBreakTheBoardNorStopThePlay)
{
    const TestStage stage{.board = {"##~~~~~~##", "~o~~~-~~~~", "~~~~~x~~~~", "~~~.~~~~~o", "1~~~x~~~~~"},
                          .lastBar = Bars};
    for (std::uint64_t seed = 1; seed <= 25; ++seed) {
        WatchedPlay game(stage.Make(), seed, GetParam());
        ASSERT_NO_FATAL_FAILURE(Play(game, seed, 2000));
        // This is as long as the music itself, so the play must be over however much time the
        // moves took.
        game.Run(Length);
        EXPECT_TRUE(game.isOver);
        EXPECT_TRUE(game.play->board->CheckAllPieceReady());
        EXPECT_FALSE(game.play->board->IsBusy());
        EXPECT_TRUE(game.play->board->isReady());
    }
}

/// So much explodes that pieces are used again while something still wants them as they were. Each play is
/// short; `K7N_PLAYS` makes more of them.
TEST_P(HastyHands, NeverMixUpPiecesAmongBombs)
{
    const char* wanted = std::getenv("K7N_PLAYS");
    // Text that isn't a number gives 0, and then nothing is played.
    const std::uint64_t plays = wanted ? std::strtoull(wanted, nullptr, 10) : 300;
    PuzzlePrototype::StageInfo stage = TestStage{.lastBar = Bars}.Make();
    // Half the ratio of a colour: 15 of 75 for the three together.
    for (const PieceId id : {PieceId::Bomb, PieceId::Arrow_H, PieceId::Arrow_V})
        stage.spawnerType[0]->pieceDrop.push_back(
            PuzzlePrototype::PieceDrop{.id = static_cast<int>(id), .ratio = 5});
    for (std::uint64_t seed = 1; seed <= plays; ++seed) {
        WatchedPlay game(stage, seed, GetParam());
        // At most 150 times 10 frames, or 25 seconds, so the music is still playing at the end.
        ASSERT_NO_FATAL_FAILURE(Play(game, seed, 150));
    }
}

const std::array Variants{RuleOptions{}, RuleOptions{.isFlipMode = false}, RuleOptions{.isPattern1 = true}};
// In the order of `Variants`, as the index of a variant picks its name. A new variant needs a name
// here too.
constexpr std::array Names{"Filling", "Falling", "Growing"};
INSTANTIATE_TEST_SUITE_P(Boards, HastyHands, testing::ValuesIn(Variants),
                         [](const auto& info) { return Names[info.index]; });

} // namespace
} // namespace k7n::Puzzle
