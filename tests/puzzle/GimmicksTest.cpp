/*
 * Puts gimmick pieces on a board without matches, advances time in short runs and compares ids,
 * counts, score, skill points and hearts. GimmickPlay supplies that board and the dictionary
 * entries the gimmicks need; some tests attach a view or screen of their own to record what the
 * play shows or sounds. Timed effects are measured from StartMusic, so the runs before and after
 * it are not interchangeable, and their lengths bracket the expected moment.
 */
#include "game/puzzle/rules/play/ChapterGimmicks.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/GimmickController.h"
#include "game/puzzle/rules/play/PuzzleLifeController.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"
#include "tests/puzzle/TestPlay.h"

#include <gtest/gtest.h>

#include <map>

namespace k7n::Puzzle {
namespace {

using enum PieceId;

/// A board on which nothing matches by itself, in play, with all kinds of gimmicks known.
struct GimmickPlay : TestPlay
{
    explicit GimmickPlay(TestStage stage = {}) : TestPlay(WithBoard(std::move(stage)), 3)
    {
        PieceManager& board = *play->board;
        for (int color = 1; color <= 6; ++color) {
            PieceInfo info = *board.FindInfo(PieceId{color});
            info.id = info.id + PuzzleUtil::pieceId_addition_moyamoya;
            board.PieceInfoDic[info.id] = info;
        }
        // Whole entries are assigned here, which leaves ConvertPieceIds empty, so the conversions
        // below must follow this loop. They form the chain SwitchInactive, SwitchOff, SwitchOn.
        for (const PieceId id : {SwitchOn, SwitchOff, SwitchInactive, Bush, Aruko, Counter_Red, FittingRoom,
                                 Clothes1, Clothes2, Clothes3, Donut, Boss1})
            board.PieceInfoDic[id] = {.id = id, .race = PieceRace::gimmick, .HitGroup = {PieceGroupId{0}}};
        board.PieceInfoDic[SwitchOff].ConvertPieceIds = {SwitchOn};
        board.PieceInfoDic[SwitchInactive].ConvertPieceIds = {SwitchOff};
    }
    static TestStage WithBoard(TestStage stage)
    {
        // The caller's other fields, such as targets, are kept. The last string is the bottom row,
        // y = 0: its start "rrbr" holds three reds side by side once x = 2 and x = 3 are swapped.
        stage.board = {"rplbygrplb", "lbygrplbyg", "ygrplbygrp", "rplbygrplb",
                       "lbygrplbyg", "ygrplbygrp", "rplbygrplb", "rrbrgyplbl"};
        stage.lastBar = 64;
        return stage;
    }
    Piece& Put(int x, int y, PieceId id)
    {
        Piece& piece = At(x, y);
        play->board->ChangePieceAsNew(piece, id);
        return piece;
    }
    int Count(PieceId id) const { return play->board->GetPieceListFromPieceId(id).Size(); }
    int CountMoyamoyas() const
    {
        int count = 0;
        for (int color = 1; color <= 6; ++color)
            count += Count(PieceId{color + PuzzleUtil::pieceId_addition_moyamoya});
        return count;
    }
};

TEST(Gimmicks, BurdensGoAfterTheirTime)
{
    GimmickPlay game;
    const Piece& numb = game.Put(0, 7, PieceId{201});
    const Piece& worried = game.Put(9, 7, PieceId{404});
    // These seconds must not count. At the first check after StartMusic 5.8 seconds have run in
    // all but 2.8 of play, and 404 is still there. It goes by 3.3; 201 lasts longer, but not to
    // 5.3.
    game.Run(3);
    EXPECT_EQ(numb.id(), PieceId{201}) << "before the play, nothing recovers";
    game.StartMusic();
    game.Run(2.8);
    EXPECT_EQ(worried.id(), PieceId{404});
    game.Run(0.5);
    EXPECT_EQ(worried.id(), BluePiece);
    EXPECT_EQ(numb.id(), PieceId{201});
    game.Run(2);
    EXPECT_EQ(numb.id(), RedPiece);
}

TEST(Gimmicks, AMatchedCloudCountsOnceAndGivesSp)
{
    GimmickPlay game({.targets = {PuzzlePrototype::TargetInfo{.targetId = 401, .value = 2}}});
    game.Put(0, 0, PieceId{401});
    // Brings the red from x = 3 next to the cloud and the red at x = 1, where 401 matches as red.
    // Target and points count when the block forms, before its deletion.
    game.Swap(2, 0, 3, 0);
    game.Run(0.5);
    EXPECT_EQ(game.At(0, 0).status, PieceStatus::massed);
    EXPECT_EQ(game.play->score->Targets()[0].currentValue, 1);
    EXPECT_EQ(game.play->spSkill->sp, 10);
    game.StartMusic();
    game.Run(20);
    EXPECT_EQ(game.play->score->Targets()[0].currentValue, 1) << "its deletion doesn't count again";
}

TEST(Gimmicks, ClapPiecesClapAsOftenAsTheyHaveStars)
{
    for (const PieceId id : {Clap_R, Clap_SR, Clap_SSR}) {
        GimmickPlay game;
        const int claps = static_cast<int>(id) - static_cast<int>(Clap_R) + 1;
        Piece& clap = game.Put(5, 3, id);
        clap.seekBarDetector->canDetect = true;
        Piece& neighbour = game.Put(4, 3, Bush);
        game.play->board->PieceInfoDic[Bush].HitGroup = {PieceGroupId{3}};
        neighbour.hp = 9;
        const int life = clap.Life();
        game.StartMusic();
        // The clap piece's Life changes when it is used up. Steps of 0.05 stop soon after that,
        // before later events can alter combo or hp. After 400 steps, 20 seconds, the loop gives
        // up and the next check fails.
        for (int i = 0; i < 400 && clap.Life() == life; ++i)
            game.Run(0.05);
        EXPECT_NE(clap.Life(), life);
        EXPECT_EQ(game.play->combo->comboCount, claps - 1);
        EXPECT_EQ(neighbour.hp, 9 - claps);
    }
}

TEST(Gimmicks, ASwitchWakesTheNextOne)
{
    GimmickPlay game;
    game.StartMusic();
    game.Run(0.1);
    Piece& awake = game.Put(0, 5, SwitchOff);
    game.Put(3, 5, SwitchInactive);
    game.Put(6, 5, SwitchInactive);
    // While a SwitchOff is on the board, the inactive ones stay asleep. Damage makes it SwitchOn,
    // then one of the two wakes; the counts leave open which.
    game.Run(0.1);
    EXPECT_EQ(game.Count(SwitchInactive), 2);
    awake.ForceDamage();
    game.Run(1);
    EXPECT_EQ(awake.id(), SwitchOn);
    EXPECT_EQ(game.Count(SwitchInactive), 1);
    EXPECT_EQ(game.Count(SwitchOff), 1);
}

TEST(Gimmicks, WalkersHideAmongTheBushesAgainAndAgain)
{
    // Keeps the last picture of each piece by pid. OnChange resets it and a later sprite replaces
    // it, so a sprite set before the change would be lost.
    struct Eyes : IBoardView
    {
        void OnChange(Piece& piece) override { pictures[piece.pid] = "its own"; }
        void ChangePieceSprite(Piece& piece, std::string_view sprite) override
        {
            pictures[piece.pid] = sprite;
        }
        std::map<int, std::string> pictures;
    };
    GimmickPlay game;
    const auto eyes = engine::New<Eyes>();
    game.play->board->view = eyes;
    std::vector<Piece*> places;
    for (int x = 0; x < 8; ++x)
        places.push_back(&game.Put(x, 6, x < 2 ? Aruko : Bush));
    const auto lives = [&] {
        int sum = 0;
        for (const Piece* piece : places)
            sum += piece->Life();
        return sum;
    };
    int before = lives();
    // Eight places renewed once raise the sum by 8; if each walker mixed them on its own, it would
    // be 16.
    game.Run(0.2);
    EXPECT_EQ(lives() - before, 8) << "both walkers together mix the bushes once";
    game.StartMusic();
    before = lives();
    game.Run(5.8);
    EXPECT_EQ(lives(), before);
    game.Run(0.6);
    EXPECT_EQ(lives() - before, 8);
    EXPECT_EQ(game.Count(Aruko), 2);
    EXPECT_EQ(game.Count(Bush), 6);
    for (const Piece* piece : places)
        EXPECT_EQ(eyes->pictures[piece->pid], piece->id() == Aruko ? "piece_icon_19" : "its own");
}

TEST(Gimmicks, AFullCounterTakesItsColour)
{
    GimmickPlay game;
    game.Put(9, 0, Counter_Red);
    game.StartMusic();
    game.Run(0.1);
    const int reds = game.Count(RedPiece);
    ASSERT_GT(reds, 5);
    // A reference into the live counter lets the test pretend that pieces were erased. 49 are too
    // few to set the counter piece off; with 4 more, 53, the reds go.
    std::uint32_t& total = game.play->board->PuzzleDeletedPieceCounter.TotalErasedPieceCount;
    total += 49;
    game.Run(0.5);
    EXPECT_EQ(game.Count(RedPiece), reds);
    const std::uint32_t before = total += 4;
    game.Run(1.2);
    EXPECT_GE(total - before, static_cast<std::uint32_t>(reds));
}

TEST(Gimmicks, ClothesInTheFittingRoomAreWorthMore)
{
    GimmickPlay game;
    game.Put(9, 7, FittingRoom);
    game.Put(0, 7, Clothes1).ForceDamage();
    game.Run(1);
    EXPECT_EQ(game.play->score->score, 100);
    // Raised by hand in place of a turn's end, so the first Clothes1 belongs to an earlier session
    // than the next three. Of those, one brings 10000 and two bring 100 each, 10300 in all with
    // the first.
    ++game.play->session->CurrentComboSession;
    game.Run(0.1);
    for (int i = 0; i < 3; ++i)
        game.Put(2 * i, 5, Clothes1 + i).ForceDamage();
    game.Run(1);
    EXPECT_EQ(game.play->score->score, 100 + 10000 + 2 * 100);
}

TEST(Gimmicks, ABossMakesCloudsAsItsChapterTells)
{
    GimmickPlay game;
    game.Put(4, 4, Boss1);
    // The last number is how many clouds come at once. ChangeBoss1State, used further down, takes
    // the same two numbers in the other order, 4 before 3000.
    const std::array params{GimmickController::Boss1Hard, 3000, 4};
    game.play->chapterGimmick->StartChapterGimmick(static_cast<int>(Boss1), 1, params);
    game.StartMusic();
    game.Run(0.8);
    EXPECT_EQ(game.CountMoyamoyas(), 0);
    game.Run(0.2);
    EXPECT_EQ(game.CountMoyamoyas(), 4);
    game.Run(2.5);
    EXPECT_EQ(game.CountMoyamoyas(), 4);
    game.Run(0.6);
    EXPECT_EQ(game.CountMoyamoyas(), 4) << "the old ones have gone when the new ones come";
    game.play->chapterGimmick->ClearChapterGimmick();
    game.Run(8);
    EXPECT_EQ(game.CountMoyamoyas(), 0);
}

TEST(Gimmicks, ABossIsThereWhenTheFirstChapterSpeaksToIt)
{
    struct Ears : IBoardView
    {
        void PlaySE(std::string_view, std::string_view cue) override { heard = cue; }
        std::string heard;
    };
    using namespace PuzzlePrototype;
    TestStage stage{.board = {"~~~~B"}};
    stage.chapters.push_back(Chapter{.seekBarInfo = SeekBarInfo{},
                                     .quantize = {1},
                                     .chapterGimmick = static_cast<int>(Boss1),
                                     .chapterGimmickParamList = {GimmickController::Boss1Hard}});
    TestPlay game(stage);
    const auto ears = engine::New<Ears>();
    // Attached after the play is built but before its first run, so the cue is recorded only if
    // the chapter starts inside Run, with the boss already on the board.
    game.play->board->view = ears;
    game.Run(1);
    EXPECT_EQ(ears->heard, "gimmick_se_boss1_b_start");
}

TEST(Gimmicks, AnAngryBossStaysAngryOnTheNextBoard)
{
    struct Eyes : IBoardView
    {
        void ChangePieceSprite(Piece&, std::string_view sprite) override { seen = sprite; }
        std::string seen;
    };
    GimmickPlay game;
    game.Put(4, 4, Boss1);
    // Comes before the view is attached, so the recorded sprite can only stem from what happens
    // afterwards, the new boss at (5, 5).
    game.play->gimmicks->ChangeBoss1State(GimmickController::Boss1Hard, 4, 3000);
    const auto eyes = engine::New<Eyes>();
    game.play->board->view = eyes;
    game.Put(5, 5, Boss1);
    EXPECT_EQ(eyes->seen, "piece_icon_34_hard");
}

// Turns and hearts

TEST(Turns, EndWithAWordAndARewardOrCostAHeart)
{
    using enum PuzzleVoiceType;
    // Both ends of a range are listed, such as 10 and 14 for Cool. The first entry names std::pair
    // because the list's type is deduced from it.
    for (const auto& [combo, word] : {std::pair{0, Sad},
                                      {1, OK},
                                      {9, OK},
                                      {10, Cool},
                                      {14, Cool},
                                      {15, Great},
                                      {19, Great},
                                      {20, Stylish},
                                      {24, Stylish},
                                      {25, Marvelous}})
        EXPECT_EQ(ComboCounter::WordFor(combo), word) << combo;

    GimmickPlay game;
    ComboCounter& combo = *game.play->combo;
    game.play->life->Init(7, 1, 0.5F);
    EXPECT_EQ(game.play->life->Life, 5);
    const auto endTurn = [&] {
        combo.ResetComboCount().Forget();
        game.Run(1);
    };
    endTurn();
    EXPECT_EQ(game.play->life->Life, 4);
    combo.AddCombo(20);
    // Stored points wait until the combo really ends. The continue count lets one turn's end pass
    // with the combo at 20 and sp at 0; the next end clears the combo, pays the 12 points and
    // leaves ten coins.
    game.play->spSkill->StoreSessionSp(12);
    combo.AddComboContinueSessionCount(1);
    endTurn();
    EXPECT_EQ(combo.comboCount, 20);
    EXPECT_EQ(combo.MaxComboCount, 20) << "the music may end before the combo does";
    EXPECT_EQ(game.play->spSkill->sp, 0);
    endTurn();
    EXPECT_EQ(combo.comboCount, 0);
    EXPECT_EQ(combo.MaxComboCount, 20);
    EXPECT_EQ(game.play->spSkill->sp, 12);
    int coins = 0;
    for (int color = 101; color <= 106; ++color)
        coins += game.Count(PieceId{color});
    EXPECT_EQ(coins, 10);
}

TEST(Turns, TheLastOfAWonStageIsOnlyAPityIfItTakesTheLastHeart)
{
    struct Eyes : IPuzzleScreen
    {
        void ShowSessionResultWord(PuzzleVoiceType word) override { seen.push_back(word); }
        std::vector<PuzzleVoiceType> seen;
    };
    GimmickPlay game;
    const auto eyes = engine::New<Eyes>();
    game.play->screen = eyes;
    // With two hearts, the first turn's end costs one and shows no word; the second takes the last
    // and shows one. The list isn't cleared between them, hence 0, then 1.
    game.play->life->Init(2, 1, 0.5F);
    game.play->score->isCompleted = true;
    game.play->session->Finish();
    for (const std::size_t words : {0U, 1U}) {
        game.play->combo->ResetComboCount().Forget();
        game.Run(0.1);
        EXPECT_EQ(eyes->seen.size(), words);
    }
}

TEST(Turns, ALostLastHeartEndsThePlay)
{
    GimmickPlay game;
    int failures = 0;
    game.play->failed.Add(engine::Bind(game.play.Get(), [&failures](GameOverType) { ++failures; }));
    PuzzleLifeController& life = *game.play->life;
    life.Init(2, 1, 0.5F);
    life.DamageGuard(1000).Forget();
    life.SessionDamage();
    EXPECT_EQ(life.Life, 2);
    game.Run(1.1);
    life.SessionDamage();
    life.RecoverOnDeletePiece(1);
    EXPECT_EQ(life.Life, 1);
    life.RecoverOnDeletePiece(4);
    EXPECT_EQ(life.Life, 3);
    // Five from three stops at 0, and that is final: another hit reports no second failure, and
    // Recover gives nothing back.
    life.Damage(5);
    life.Damage(1);
    life.Recover(3);
    EXPECT_EQ(life.Life, 0);
    EXPECT_EQ(failures, 1);
}

} // namespace
} // namespace k7n::Puzzle
