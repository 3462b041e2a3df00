/*
 * Checks skills from two sides: tables of cases run special and automatic skills in a fresh play
 * each and compare one measured number, while the party tests apply leader skills and combinations
 * to plain data without a play. SkillPlay gives the board, fills and fires the gauge through Use,
 * and reads the deleted-piece counter to tell pieces changed by a skill from others. One long test
 * mixes random moves, taps and skills with gimmicks and checks that the board stays whole and
 * comes to rest.
 */
#include "game/puzzle/rules/party/CombinationController.h"
#include "game/puzzle/rules/party/LeaderSkillController.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/GimmickController.h"
#include "game/puzzle/rules/play/PassiveSkillController.h"
#include "game/puzzle/rules/play/PuzzleLifeController.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"
#include "tests/puzzle/TestPlay.h"
#include "tests/puzzle/WholeBoard.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <initializer_list>

namespace k7n::Puzzle {
namespace {

using enum PieceId;

/// A board without matches, on which only a few moves are possible, and everything that skills may meet.
struct SkillPlay : TestPlay
{
    SkillPlay()
        : TestPlay({.board = {"rplbygrplb", "lbygrplbyg", "ygrplbygrp", "rplbygrplb", "lbygrplbyg",
                              "ygrplbygrp", "rplbygrplb", "rrbrgyplbl"}})
    {
        PieceManager& board = *play->board;
        for (int color = 1; color <= 6; ++color) {
            for (const int addition :
                 {PuzzleUtil::pieceId_addition_sleep, PuzzleUtil::pieceId_addition_moyamoya}) {
                PieceInfo info = *board.FindInfo(PieceId{color});
                info.id = info.id + addition;
                board.PieceInfoDic[info.id] = info;
            }
        }
        // Glass3 converts to Glass2 and Glass2 to Glass1, which needs the three ids to be
        // consecutive. Glass1 has no conversion and ends the chain.
        for (const PieceId id : {Glass1, Glass2, Glass3}) {
            board.PieceInfoDic[id] = {.id = id, .race = PieceRace::gimmick, .HitGroup = {PieceGroupId{0}}};
            if (id != Glass1)
                board.PieceInfoDic[id].ConvertPieceIds = {id - 1};
        }
    }
    void Put(int x, int y, PieceId id) { play->board->ChangePieceAsNew(At(x, y), id); }
    /// In the upper left corner.
    void PutRow(PieceId id, int count)
    {
        // Kinds with colours step through x % 3, so no three alike lie side by side: 101 with a
        // count of 5 gives 101, 102, 103, 101, 102. Other kinds repeat the same id.
        for (int x = 0; x < count; ++x)
            Put(x, 7, id + (PuzzleUtil::IsNormalOrCoinPiece(id) || id < PieceId{1000} ? x % 3 : 0));
    }
    int Count(PieceId id) const { return play->board->GetPieceListFromPieceId(id).Size(); }
    // Takes the offset of a family of pieces and sums its six colours. PieceId doesn't convert to
    // int by itself, so the argument's type picks the overload.
    int Count(int addition) const
    {
        int count = 0;
        for (int color = 1; color <= 6; ++color)
            count += Count(PieceId{color + addition});
        return count;
    }
    // Returns void because ASSERT_TRUE needs that; if it fails, it leaves this method but not the
    // test. The gauge must be full before CanActivate is asked. Ready flag and points are checked
    // straight after the call, without a run, so they have to be cleared at once, not when the
    // effect ends.
    void Use(SpSkillType type, const SkillValues& values)
    {
        SpSkillController& skill = *play->spSkill;
        skill.skills.spSkill = {.SkillType = type, .values = values};
        skill.AddSp(skill.spMax);
        ASSERT_TRUE(skill.CanActivate());
        skill.ActivateSpSkill().Forget();
        EXPECT_FALSE(skill.isReady);
        EXPECT_EQ(skill.sp, 0);
    }
    /// Of these kinds, by skills.
    int Sum(std::uint32_t PuzzlePlayPieceInfo::*count, std::initializer_list<int> ids) const
    {
        // The member pointer picks which counter is added up, so Made and Erased share this loop.
        // Both pass counters for special skills, which leaves out ordinary matches.
        std::uint32_t sum = 0;
        for (const auto& info : play->board->PuzzleDeletedPieceCounter.GetPuzzlePlayPieceInfoList()) {
            if (std::ranges::find(ids, static_cast<int>(info->PieceInfoId)) != ids.end())
                sum += (*info).*count;
        }
        return static_cast<int>(sum);
    }
    int Made(std::initializer_list<int> ids) const
    {
        return Sum(&PuzzlePlayPieceInfo::CreateCountSpSkill, ids);
    }
    int Erased(std::initializer_list<int> ids) const
    {
        return Sum(&PuzzlePlayPieceInfo::EraseCountSpSkill, ids);
    }
    /// A waiting block of three.
    void MakeBlock()
    {
        Swap(2, 0, 3, 0);
        Run(0.5);
    }
};

struct SpCase
{
    SpSkillType type;
    SkillValues values;
    // For GetLife with 2 this is 4: five hearts, less the three that prepare takes, plus two.
    int expected;
    int (*measure)(const SkillPlay&);
    // Sets up what the skill needs to work on. RecoverCurrent gets three numb pieces, cures two
    // and leaves the expected one. Null means that the plain board will do.
    void (*prepare)(SkillPlay&) = nullptr;
};

TEST(Skills, EachSpecialSkillDoesWhatItSays)
{
    using enum SpSkillType;
    // Adds up score, pieces made and pieces erased, so any of them shows up as a number other than
    // 0. It serves the cases in which a skill is expected to leave the board alone.
    const auto nothing = [](const SkillPlay& p) {
        return p.play->score->score + p.Made({1, 2, 3, 4, 5, 6}) + p.Erased({1, 2, 3, 4, 5, 6});
    };
    const auto putCoins = [](SkillPlay& p) { p.PutRow(PieceId{101}, 5); };
    const auto makeBlock = [](SkillPlay& p) { p.MakeBlock(); };
    // The values are what the skill is given, often a kind or an amount first. PieceUp with 50
    // raises a rate of 1 to 1.5, read as 150. Some cases expect 0 because a value names nothing
    // usable, such as MakeCombo with 4 or ErasePieceAttribute with 9; such a skill must still
    // start, end and count as activated.
    const std::array cases{
        SpCase{PieceUp,
               {1, 50, 3},
               150,
               [](const SkillPlay& p) { return int(100 * p.play->spSkill->GetShowerRate(PieceColor::Red)); }},
        SpCase{PieceUpAttribute,
               {3, 100, 3},
               221,
               [](const SkillPlay& p) {
                   // Weights keep the three rates apart in one number: yellow and green are
                   // doubled and red isn't, so 200 + 20 + 1 = 221.
                   const SpSkillController& skill = *p.play->spSkill;
                   return int(100 * skill.GetShowerRate(PieceColor::Yellow) +
                              10 * skill.GetShowerRate(PieceColor::Green) +
                              skill.GetShowerRate(PieceColor::Red));
               }},
        SpCase{ChangePieceRandom,
               {5, 1},
               5,
               [](const SkillPlay& p) {
                   return p.Made({1, 101});
               }},
        SpCase{ChangePieceAttribute,
               {6, 2},
               6,
               [](const SkillPlay& p) {
                   // An attribute n covers the colours 2n - 1 and 2n: here 2 means 3 and 4, and in
                   // the cases with 3 it means 5 and 6. A changed piece may be plain or a coin, so
                   // both ids count.
                   return p.Made({3, 4, 103, 104});
               }},
        SpCase{AbnormalToCoin, {5}, 0, nothing},
        SpCase{EraseCoin,
               {3},
               3,
               [](const SkillPlay& p) {
                   return p.Erased({101, 102, 103});
               },
               putCoins},
        SpCase{MakeCombo, {2, 3}, 2, [](const SkillPlay& p) { return p.Count(Clap_SSR); }},
        SpCase{MakeCombo,
               {2, 4},
               0,
               [](const SkillPlay& p) { return p.Count(Clap_R) + p.Count(Clap_SR) + p.Count(Clap_SSR); }},
        SpCase{ScoreGet, {5000}, 5000, [](const SkillPlay& p) { return p.play->score->score; }},
        SpCase{
            ChargeAuto,
            {20},
            20,
            [](const SkillPlay& p) { return int(p.play->passiveSkill->PassiveSkillIcons()[2].skillPoint); },
            [](SkillPlay& p) {
                PuzzleParty party;
                party.cards[2].autoSkill.passiveSkillType = PassiveSkillType::Score;
                p.play->passiveSkill->Init(party);
            }},
        SpCase{ChangeUnit, {4, 6}, 3, [](const SkillPlay& p) { return p.Made({6}); }, makeBlock},
        SpCase{ChangeUnitAttribute,
               {4, 3},
               3,
               [](const SkillPlay& p) {
                   return p.Made({5, 6});
               },
               makeBlock},
        SpCase{TouchPieceChange, {5}, 0, nothing},
        SpCase{ContinueCombo,
               {1},
               3,
               [](const SkillPlay& p) {
                   // Measuring ends a turn itself. The combo of 3 must outlive that end, because
                   // the skill has granted one continuation.
                   p.play->combo->ResetComboCount().Forget();
                   return p.play->combo->comboCount;
               },
               [](SkillPlay& p) { p.play->combo->AddCombo(3); }},
        SpCase{GetLife,
               {2},
               4,
               [](const SkillPlay& p) { return p.play->life->Life; },
               [](SkillPlay& p) { p.play->life->Damage(3); }},
        SpCase{ErasePiece, {4, 3}, 3, [](const SkillPlay& p) { return p.Erased({4}); }},
        SpCase{ErasePieceTwin,
               {1, 2, 7},
               7,
               [](const SkillPlay& p) {
                   // The 7 is shared by both colours, not counted for each.
                   return p.Erased({1, 2});
               }},
        SpCase{ErasePieceAttribute,
               {3, 6},
               6,
               [](const SkillPlay& p) {
                   return p.Erased({5, 6});
               }},
        SpCase{ErasePieceAttribute, {9, 6}, 0, nothing},
        SpCase{ChangePiece, {3, 1, 2}, 3, [](const SkillPlay& p) { return p.Made({2}); }},
        SpCase{PieceToCoin,
               {4},
               4,
               [](const SkillPlay& p) { return p.Count(PuzzleUtil::pieceId_addition_coin); }},
        SpCase{ErasePieceRandom,
               {0, 8},
               8,
               [](const SkillPlay& p) {
                   return p.Erased({1, 2, 3, 4, 5, 6});
               }},
        SpCase{RecoverCurrent,
               {2},
               1,
               [](const SkillPlay& p) { return p.Count(PuzzleUtil::pieceId_addition_shock); },
               [](SkillPlay& p) { p.PutRow(PieceId{201}, 3); }},
        SpCase{RecoverSleep,
               {2},
               1,
               [](const SkillPlay& p) { return p.Count(PuzzleUtil::pieceId_addition_sleep); },
               [](SkillPlay& p) { p.PutRow(PieceId{301}, 3); }},
        SpCase{EraseGlass,
               {3},
               1,
               [](const SkillPlay& p) { return p.Count(Glass2); },
               [](SkillPlay& p) { p.PutRow(Glass2, 4); }},
        SpCase{MakeBomb, {2}, 2, [](const SkillPlay& p) { return p.Count(Bomb); }},
        SpCase{MakeArrowH, {2}, 2, [](const SkillPlay& p) { return p.Count(Arrow_H); }},
        SpCase{MakeArrowV, {2}, 2, [](const SkillPlay& p) { return p.Count(Arrow_V); }},
        SpCase{
            MakeArrowRandom, {4}, 4, [](const SkillPlay& p) { return p.Count(Arrow_H) + p.Count(Arrow_V); }},
        SpCase{
            MakeArrowRandom, {0}, 0, [](const SkillPlay& p) { return p.Count(Arrow_H) + p.Count(Arrow_V); }},
        SpCase{RecoverPiece, {5}, 0, nothing},
    };
    for (const SpCase& test : cases) {
        SkillPlay game;
        if (test.prepare)
            test.prepare(game);
        game.Use(test.type, test.values);
        // After two seconds instant effects are done while the showers, given 3, still run and can
        // be measured. Three more seconds bring them past their end, so shower and board must be
        // at rest.
        game.Run(2);
        EXPECT_EQ(test.measure(game), test.expected) << "skill " << static_cast<int>(test.type);
        game.Run(3);
        EXPECT_FALSE(game.play->spSkill->ShowerIsActive);
        EXPECT_FALSE(game.play->board->IsBusy());
        EXPECT_EQ(game.play->spSkill->skillActivatedCount, 1U);
    }
}

TEST(Skills, TheGaugeWaitsForATapAndLosesWhatComesMeanwhile)
{
    SkillPlay game;
    SpSkillController& skill = *game.play->spSkill;
    skill.skills.spSkill = {.SkillType = SpSkillType::ScoreGet, .values = {100}};
    // With this coefficient 30 stored points are too few and 50 fill the gauge. AddSp isn't
    // affected by it: further down it takes 10 and then 90.
    skill.spCostCoef = 2;
    skill.StoreSessionSp(30);
    EXPECT_FALSE(skill.IsExpectedToReachMax());
    skill.StoreSessionSp(20);
    EXPECT_TRUE(skill.IsExpectedToReachMax());
    skill.AddSessionSpAll();
    EXPECT_TRUE(skill.isReady);
    // Arrives while the gauge is full and is lost, which shows later: after the skill has fired,
    // AddSp(10) gives exactly 10. The second activation finds the gauge empty and adds no score.
    skill.StoreSessionSp(10);
    skill.AddSessionSpAll();
    skill.ActivateSpSkill().Forget();
    skill.ActivateSpSkill().Forget();
    game.Run(0.1);
    EXPECT_EQ(game.play->score->score, 100);
    skill.AddSp(10);
    EXPECT_EQ(skill.sp, 10);

    game.play->isAutoPlay = true;
    skill.AddSp(90);
    game.Run(0.1);
    EXPECT_EQ(game.play->score->score, 200);
    // With the board finished, a full gauge no longer fires on its own, although auto play is
    // still on.
    game.play->board->Finish();
    skill.AddSp(100);
    game.Run(0.1);
    EXPECT_EQ(game.play->score->score, 200);
}

// Automatic skills

PuzzleParty PartyWith(PassiveSkill first, PassiveSkill second = {})
{
    // The two cards differ in attribute, so points of one colour can fill the first without
    // touching the second.
    PuzzleParty party;
    party.cards[0] = {
        .attribute = CardAttributeCode::Moon, .AutoSkillCost = 10, .autoSkill = std::move(first)};
    party.cards[1] = {
        .attribute = CardAttributeCode::Star, .AutoSkillCost = 50, .autoSkill = std::move(second)};
    return party;
}

struct AutoCase
{
    PassiveSkillType type;
    SkillValues values;
    int expected;
    int after;
    int (*measure)(const Play&);
};

TEST(Skills, EachAutomaticSkillWorksForItsTime)
{
    using enum PassiveSkillType;
    // The first of two values is a time in seconds: 3 is still running at the first check, after
    // 0.1, and over at the second, after 4.1. Score with 25 adds 250 to 1000, ComboBonus with 50
    // gives 1.5, and a shower of 2 raises the rate from 1 to 3. Recovery, Recast and Haste act
    // once, so their number stays.
    const std::array cases{
        AutoCase{Score, {3, 25}, 250, 0, [](const Play& p) { return p.passiveSkill->AddBonusScore(1000); }},
        AutoCase{ComboBonus,
                 {3, 50},
                 150,
                 100,
                 [](const Play& p) { return int(100 * p.passiveSkill->ComboBonusPSCoeff()); }},
        AutoCase{SunShower,
                 {3, 2},
                 3,
                 1,
                 [](const Play& p) { return int(p.passiveSkill->GetShowerRate(PieceColor::Pink)); }},
        AutoCase{MoonShower,
                 {3, 2},
                 3,
                 1,
                 [](const Play& p) { return int(p.passiveSkill->GetShowerRate(PieceColor::Blue)); }},
        AutoCase{StarShower,
                 {3, 2},
                 3,
                 1,
                 [](const Play& p) { return int(p.passiveSkill->GetShowerRate(PieceColor::Green)); }},
        AutoCase{Recovery, {2}, 4, 4, [](const Play& p) { return p.life->Life; }},
        AutoCase{DamageGuard,
                 {3},
                 2,
                 1,
                 [](const Play& p) {
                     // Measuring deals a hit each time. The guard absorbs the first, so 2 hearts
                     // stay; by the second the guard is over and 1 is left.
                     p.life->Damage(1);
                     return p.life->Life;
                 }},
        AutoCase{Recast,
                 {30},
                 30,
                 30,
                 [](const Play& p) { return int(p.passiveSkill->PassiveSkillIcons()[1].skillPoint); }},
        AutoCase{Haste, {100}, 100, 100, [](const Play& p) { return int(p.spSkill->sp); }},
        // The other card has a bonus for the score.
        AutoCase{Repeat, {}, 400, 0, [](const Play& p) { return p.passiveSkill->AddBonusScore(1000); }},
    };
    for (const AutoCase& test : cases) {
        SkillPlay game;
        Play& play = *game.play;
        // Leaves 2 of 5 hearts, so that Recovery has room to add 2.
        play.life->Damage(3);
        play.passiveSkill->Init(PartyWith({.passiveSkillType = test.type, .values = test.values},
                                          {.passiveSkillType = Score, .values = {2, 40}}));
        // Red doesn't feed a Moon card, whatever the amount. Light blue does, but 9 is one short
        // of the cost of 10.
        play.passiveSkill->AddPoint(PieceColor::Red, 100);
        EXPECT_EQ(play.passiveSkill->PassiveSkillIcons()[0].skillPoint, 0);
        play.passiveSkill->AddPoint(PieceColor::LightBlue, 9);
        EXPECT_FALSE(play.passiveSkill->PassiveSkillIcons()[0].IsActivated());
        // Which one is repeated is left to chance, and may be none.
        const int fills = test.type == Repeat ? 20 : 1;
        // One fill fires the other skills: 9 + 10 passes the cost of 10, and the surplus is
        // dropped, as the points read 0 at the end. Repeat gets up to 20 tries and stops once the
        // other card's Score is running.
        for (int i = 0; i < fills && !play.passiveSkill->IsTargetSkillContinued(Score); ++i)
            play.passiveSkill->AddPoint(PieceColor::Blue, 10);
        game.Run(0.1);
        EXPECT_EQ(test.measure(play), test.expected) << "skill " << static_cast<int>(test.type);
        game.Run(4);
        EXPECT_EQ(test.measure(play), test.after) << "skill " << static_cast<int>(test.type);
        EXPECT_EQ(play.passiveSkill->PassiveSkillIcons()[0].skillPoint, 0);
    }
}

TEST(Skills, OneWithoutACostNeverWorksHoweverMuchIsCut)
{
    PuzzleParty party = PartyWith({.passiveSkillType = PassiveSkillType::Score, .values = {3, 25}});
    // A cost of 0 must mean that the skill never fires. The cut comes before Init on purpose: case
    // 8 of the leader skills shows costs stopping at 1, and if 0 were lifted to 1 as well, the 100
    // points below would set the skill off.
    party.cards[0].AutoSkillCost = 0;
    party.CutAutoSkillCost(CardAttributeCode::Moon, 5);
    SkillPlay game;
    PassiveSkillController& skills = *game.play->passiveSkill;
    skills.Init(party);
    skills.AddPoint(PieceColor::Blue, 100);
    skills.ChargeAutoSkill(100);
    EXPECT_EQ(skills.AddBonusScore(1000), 0);
}

// Everything at once

/// A board full of gimmicks, skills that fire all the time, and a child that drags and taps.
TEST(Skills, NothingStopsAPlayWithAllOfThem)
{
    constexpr int Bars = 88;
    const std::array gimmicks{Bush,    Aruko,       SwitchOff, SwitchInactive, Bomb,     Arrow_V,
                              Arrow_H, Clap_R,      Clap_SSR,  Donut,          Clothes1, Clothes2,
                              Clap_SR, Counter_Red, Boss1,     FittingRoom};
    // Lightning, a fever, sleep.
    using namespace PuzzlePrototype;
    engine::List<engine::Shared<Chapter>> chapters;
    for (const auto& [bar, effect] : {std::pair{1, 0}, {17, 1}, {33, 777}, {49, 3}, {65, 2}})
        chapters.push_back(Chapter{
            .firstBar = bar, .seekBarInfo = SeekBarInfo{.seekBarEffect = {effect, 40}}, .quantize = {1}});
    for (std::uint64_t seed = 1; seed <= 20; ++seed) {
        // Pieces fall in every third play.
        TestPlay game({.lastBar = Bars, .chapters = chapters}, seed, {.isFlipMode = seed % 3 != 2});
        PieceManager& board = *game.play->board;
        board.view = engine::New<DrawnPieces>(board);
        for (const PieceId id : gimmicks) {
            // Kinds that the stage already knows keep their own entries; just the missing ones get
            // a plain gimmick entry.
            if (!board.FindInfo(id))
                board.PieceInfoDic[id] = {
                    .id = id, .race = PieceRace::gimmick, .HitGroup = {PieceGroupId{0}}};
        }
        board.PieceInfoDic[SwitchInactive].ConvertPieceIds = {SwitchOff};
        for (int color = 1; color <= 6; ++color) {
            for (const int addition :
                 {PuzzleUtil::pieceId_addition_sleep, PuzzleUtil::pieceId_addition_moyamoya}) {
                PieceInfo info = *board.FindInfo(PieceId{color});
                info.id = info.id + addition;
                board.PieceInfoDic[info.id] = info;
            }
        }
        // Every fifth cell gets one: 16 kinds end at index 75, within the 80 cells of a 10 by 8
        // board.
        for (std::size_t i = 0; i < gimmicks.size(); ++i)
            board.ChangePieceAsNew(*board.GetPieceFromIndex(static_cast<int>(i) * 5), gimmicks[i]);
        bool isOver = false;
        game.play->finished.Add(engine::Bind(game.play.Get(), [&isOver] { isOver = true; }));
        game.StartMusic();

        // Seeded like the play, so the seed in a failure message is enough to repeat the same
        // moves.
        engine::Random hand(seed);
        for (int i = 0; i < 2000; ++i) {
            // Leaves out the top row, since a partner one row up is looked for at cell + width: 69
            // + 10 = 79 is the last index.
            const int cell = hand.Range(0, PuzzleUtil::mapSize - PuzzleUtil::width - 1);
            Piece* first = board.GetPieceFromIndex(cell);
            Piece* second = board.GetPieceFromIndex(cell + (hand.Range(0, 2) ? 1 : PuzzleUtil::width));
            if (first && second && board.isReady())
                board.SwapPiece(*first, *second);
            if (first && hand.Range(0, 4) == 0)
                board.TapPiece(*first);
            if (hand.Range(0, 20) == 0) {
                SpSkillController& skill = *game.play->spSkill;
                // Type and values are drawn independently, so skills also meet values that name no
                // colour or attribute. Activation is tried without asking CanActivate first, so
                // calls at awkward moments are part of the test.
                skill.skills.spSkill = {.SkillType = static_cast<SpSkillType>(hand.Range(1, 29)),
                                        .values = {hand.Range(1, 12), hand.Range(1, 7), hand.Range(1, 7)}};
                skill.AddSp(skill.spMax);
                skill.ActivateSpSkill().Forget();
            }
            game.Run(hand.Range(1, 10) / 60.0);
            // Checked after every step and ends the whole test at the first broken board, since
            // later steps would only repeat the damage.
            ASSERT_NO_FATAL_FAILURE(ExpectWholeBoard(board)) << "seed " << seed << ", tap " << i;
        }
        game.Run(Bars * 2);
        EXPECT_TRUE(isOver) << "seed " << seed;
        EXPECT_FALSE(board.IsBusy()) << "seed " << seed;
        EXPECT_TRUE(board.isReady()) << "seed " << seed;
        EXPECT_FALSE(game.play->spSkill->inSkillAnimation) << "seed " << seed;
        // Nothing is left in the middle of a change: gaps fill, and matches wait as blocks.
        EXPECT_FALSE(board.CheckNullPiece()) << "seed " << seed;
        // Follows two minutes and more without input, so a status other than these two means that
        // some change never finished.
        for (const int pid : board.mainLayer) {
            const Piece& piece = *board.GetPiece(pid);
            EXPECT_TRUE(piece.status == PieceStatus::ready || piece.status == PieceStatus::massed)
                << "seed " << seed << ", piece " << static_cast<int>(piece.id()) << " is "
                << static_cast<int>(piece.status);
        }
    }
}

// Before the play

TEST(Skills, LeaderSkillsAddToTheBaseAndCutCosts)
{
    const auto make = [] {
        PuzzleParty party;
        for (std::size_t i = 0; i < party.cards.size(); ++i) {
            party.cards[i].attribute = static_cast<CardAttributeCode>(i % 3 + 1);
            party.Aura[i] = party.Visual[i] = party.Charisma[i] = 1000;
        }
        // One array can serve for all three, as Aura, Visual and Charisma hold the same 1000 for
        // each card.
        party.AuraWithoutSkillEffect = party.VisualWithoutSkillEffect = party.CharismaWithoutSkillEffect =
            party.Aura;
        return party;
    };
    struct Case
    {
        std::uint32_t effect, first, second;
        float aura, visual, charisma; ///< Of the leader, a sun card.
        std::uint32_t autoCost, spCost;
    };
    // Percentages are taken from the base and added: 10 twice makes 1000 into 1200, and 30 twice
    // makes 1600. Costs fall the same way, 100 to 80 or 70, but not below 1. In 13 and 14 the
    // first number is an attribute; 14 names 2, which the leader isn't, so nothing changes for it.
    const std::array cases{
        Case{1, 10, 0, 1200, 1000, 1000, 100, 100},  Case{2, 10, 0, 1000, 1200, 1000, 100, 100},
        Case{3, 10, 0, 1000, 1000, 1200, 100, 100},  Case{4, 10, 0, 1200, 1200, 1200, 100, 100},
        Case{5, 10, 0, 1000, 1000, 1000, 80, 100},   Case{6, 10, 0, 1000, 1000, 1000, 100, 100},
        Case{8, 99, 0, 1000, 1000, 1000, 1, 100},    Case{9, 15, 0, 1000, 1000, 1000, 100, 70},
        Case{11, 15, 0, 1000, 1000, 1000, 100, 100}, Case{12, 500, 0, 1000, 1000, 1000, 100, 1},
        Case{13, 1, 30, 1600, 1000, 1000, 100, 100}, Case{14, 2, 30, 1000, 1000, 1000, 100, 100},
        Case{16, 1, 30, 1600, 1600, 1600, 100, 100}, Case{17, 1, 30, 1000, 1000, 1000, 100, 100},
    };
    for (const Case& test : cases) {
        PuzzleParty party = make();
        // Twice, because a single use can't tell adding from compounding, which would give 1210
        // instead of 1200.
        for (int i = 0; i < 2; ++i)
            LeaderSkillController::Apply(party, test.effect, test.first, test.second);
        EXPECT_FLOAT_EQ(party.Aura[0], test.aura) << test.effect;
        EXPECT_FLOAT_EQ(party.Visual[0], test.visual) << test.effect;
        EXPECT_FLOAT_EQ(party.Charisma[0], test.charisma) << test.effect;
        EXPECT_EQ(party.cards[0].AutoSkillCost, test.autoCost) << test.effect;
        EXPECT_EQ(party.SpSkillCost, test.spCost) << test.effect;
    }
}

TEST(Skills, PartnersStrengthenEachOtherAndTheRarestJoinsTheLeader)
{
    const auto character = [](unsigned id) { return static_cast<CharacterId>(id); };
    // An entry holds the card's character, its partner, the value raised, the percentage and the
    // rarity. Cards 0 and 1 name each other and gain 20 percent Aura and 50 percent Visual. Card 2
    // waits for character 9, who isn't there, and cards 3 and 4 name 0, so they gain nothing.
    CombinationController::Infos infos;
    infos[0] = {character(1), character(2), 1, 20, CardRarityCode::SSR};
    infos[1] = {character(2), character(1), 2, 50, CardRarityCode::R};
    infos[2] = {character(3), character(9), 1, 50, CardRarityCode::SR};
    infos[3] = {character(2), character(0), 1, 50, CardRarityCode::SR};
    infos[4] = {character(2), character(0), 1, 50, CardRarityCode::SR};
    // The level changes who joins the leader, not the bonuses. At Five the leader's partner,
    // character 2, is found on cards 1, 3 and 4; SR beats R, and the first of two equals wins, so
    // 3. At Four nobody joins and the index is -1.
    for (const SpSkillLevel level : {SpSkillLevel::Four, SpSkillLevel::Five}) {
        PuzzleParty party;
        party.Aura.fill(100);
        party.Visual.fill(100);
        party.cards[0].info = CharacterCardInfo{.SpSkillLevel = level};
        CombinationController::Apply(party, infos);
        for (std::size_t i = 0; i < party.cards.size(); ++i) {
            EXPECT_FLOAT_EQ(party.Aura[i], i == 0 ? 120.0F : 100.0F);
            EXPECT_FLOAT_EQ(party.Visual[i], i == 1 ? 150.0F : 100.0F);
        }
        EXPECT_EQ(party.combiCharaIndex, level == SpSkillLevel::Five ? 3 : -1);
    }
}

} // namespace
} // namespace k7n::Puzzle
