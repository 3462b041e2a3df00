/*
 * Carries out a skill: Apply reads its type and passes its values to the board, the score, the
 * combo, the passive skills or the life. Work that takes time on the board is started and not
 * awaited, so Apply returns before it is over. Showers change no piece themselves: StartShower
 * keeps a colour mask and a percentage in the controller for some seconds, and GetShowerRate turns
 * them into a factor for whoever asks.
 */
#include "engine/core/Loop.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/PassiveSkillController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleLifeController.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"

// What each kind of special skill does.

namespace k7n::Puzzle {

namespace {

using enum PieceId;

constexpr std::string_view ChangeEffect = "change_piece_par";
constexpr std::string_view MakeEffect = "make_piece_par";
constexpr std::string_view RecoverEffect = "recovery_piece_par";
constexpr std::array Colors{PinkPiece, RedPiece, LightBluePiece, BluePiece, YellowPiece, GreenPiece};
constexpr std::array Glass{Glass1, Glass2, Glass3};

// Relies on each changed kind lying at the same distance from its plain colour as the others, so
// one addition serves all six.
std::array<PieceId, Colors.size()> ColorsWith(int addition)
{
    std::array<PieceId, Colors.size()> ids = Colors;
    for (PieceId& id : ids)
        id = id + addition;
    return ids;
}

// Colour 1 has the lowest bit: 1 gives 1, 3 gives 4. Zero and below give no bit, so such a colour
// is in no mask.
constexpr int Bit(int color)
{
    return color > 0 ? 1 << (color - 1) : 0;
}

// A code may stand for several pieces; ids 1 and 3 would give 1 | 4 = 5.
int BitsOf(CardAttributeCode attribute)
{
    int bits = 0;
    for (const PieceId id : PuzzleUtil::GetPieceIdsFromAttributeCode(attribute))
        bits |= Bit(static_cast<int>(id));
    return bits;
}

} // namespace

void SpSkillController::Apply(const SpSkill& skill)
{
    PieceManager& board = *play->board;
    // What a value means depends on the type: for ErasePiece the first is the piece, for
    // ChangePiece it is a number and the pieces come second and third. The binding compiles only
    // while values has exactly six elements.
    const auto [first, second, third, fourth, fifth, sixth] = skill.values;
    const auto effect = [](std::string_view name) { return std::string(name); };
    const auto attribute = [](int value) { return static_cast<CardAttributeCode>(value); };
    const auto idsOf = [&](int value) {
        const auto ids = PuzzleUtil::GetPieceIdsFromAttributeCode(attribute(value));
        return std::vector<PieceId>(ids.begin(), ids.end());
    };
    switch (skill.SkillType) {
    case SpSkillType::PieceUp:
        return StartShower(Bit(first), second, third).Forget();
    case SpSkillType::PieceUpAttribute:
        return StartShower(BitsOf(attribute(first)), second, third).Forget();
    case SpSkillType::ChangePieceRandom:
        return board.ChangePieces(baseRandom, first, PieceId{second}, effect(ChangeEffect), true, true)
            .Forget();
    case SpSkillType::ChangePieceAttribute:
        return board.ChangePieces(baseRandom, first, attribute(second), effect(ChangeEffect), true, true)
            .Forget();
    case SpSkillType::EraseCoin:
        return board.DeleteCoinPieces(first, true).Forget();
    case SpSkillType::MakeCombo:
        // 1 to 3 lead from Clap_R to the two ids after it; another value would reach a foreign id,
        // so it makes nothing.
        if (second >= 1 && second <= 3)
            MakeSpecialPieces(Clap_R + (second - 1), first);
        return;
    case SpSkillType::ScoreGet:
        return play->score->AddScoreDirect(first);
    case SpSkillType::ChargeAuto:
        return play->passiveSkill->ChargeAutoSkill(first);
    case SpSkillType::ChangeUnit:
        return board.ChangeWaitingBlocks(first, PieceId{second}, ChangeEffect, true);
    case SpSkillType::ChangeUnitAttribute:
        return board.ChangeWaitingBlocks(first, attribute(second), ChangeEffect, true);
    case SpSkillType::ContinueCombo:
        return play->combo->AddComboContinueSessionCount(first);
    case SpSkillType::GetLife:
        return play->life->Recover(static_cast<float>(first));
    case SpSkillType::ErasePiece:
        return board.DeletePieces({PieceId{first}}, second, true, true).Forget();
    case SpSkillType::ErasePieceTwin:
        return board.DeletePieces({PieceId{first}, PieceId{second}}, third, true, true).Forget();
    case SpSkillType::ErasePieceAttribute:
        return board.DeletePieces(idsOf(first), second, true, true).Forget();
    case SpSkillType::ErasePieceRandom:
        return board.DeletePieces({Colors.begin(), Colors.end()}, second, true, true).Forget();
    case SpSkillType::ChangePiece:
        return board.ChangePieces(PieceId{second}, first, PieceId{third}, effect(ChangeEffect), true, true)
            .Forget();
    case SpSkillType::PieceToCoin:
        return board.ChangeRandomPiecesToMoney(first, true, ChangeEffect);
    case SpSkillType::RecoverCurrent:
        return board.ChangePiecesToNormal(ColorsWith(PuzzleUtil::pieceId_addition_shock), first,
                                          RecoverEffect);
    case SpSkillType::RecoverSleep:
        return board.ChangePiecesToNormal(ColorsWith(PuzzleUtil::pieceId_addition_sleep), first,
                                          RecoverEffect);
    case SpSkillType::EraseGlass:
        return board.DamagePieces(Glass, first, 1);
    case SpSkillType::MakeBomb:
        return MakeSpecialPieces(Bomb, first);
    case SpSkillType::MakeArrowH:
        return MakeSpecialPieces(Arrow_H, first);
    case SpSkillType::MakeArrowV:
        return MakeSpecialPieces(Arrow_V, first);
    case SpSkillType::MakeArrowRandom: {
        // The vertical arrows take what the horizontal ones leave, so both calls together ask for
        // first pieces: of 5, with 2 across, 3 go upright.
        const int across = play->random.Range(0, first + 1);
        MakeSpecialPieces(Arrow_H, across);
        return MakeSpecialPieces(Arrow_V, first - across);
    }
    case SpSkillType::None:
    case SpSkillType::AbnormalToCoin:
    case SpSkillType::TouchPieceChange:
    case SpSkillType::RecoverPiece:
        return;
    }
}

void SpSkillController::MakeSpecialPieces(PieceId id, int count)
{
    play->board->ChangePiecesToSpecialPiece(baseRandom, count, id, std::string(MakeEffect), true).Forget();
}

// Showers

/// A new shower takes the colours of one that runs, but both end with the first.
Task<> SpSkillController::StartShower(int flags, int percent, int seconds)
{
    // The mask and the percentage are replaced, not joined, and the timers know nothing of each
    // other: with two showers of 10 seconds begun 6 apart, the second lasts 4.
    ShowerIsActive = true;
    showerFlag = flags;
    showerPercent = percent;
    co_await engine::Delay(seconds * 1000, DestroyToken());
    // The percentage may stay, since an empty mask already makes GetShowerRate return 1.
    showerFlag = 0;
    ShowerIsActive = false;
}

float SpSkillController::GetShowerRate(PieceColor color) const
{
    // The percentage is what comes on top: 50 gives 1.5. Colours outside the mask keep 1.
    return (showerFlag & Bit(static_cast<int>(color))) != 0 ? static_cast<float>(showerPercent + 100) / 100
                                                            : 1;
}

} // namespace k7n::Puzzle
