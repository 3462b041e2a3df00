/*
 * Gives special colour pieces their behaviour over time: numb ones recover, clouds drift off or
 * pay a bonus when matched, and clap pieces go off in time with the music. A bar that meets a clap
 * piece starts Clap, which sends the extra claps off on their own and deletes the piece with the
 * main one. Waits can outlast a piece, so its state is tested again after them, or its cell is
 * remembered instead.
 */
#include "engine/core/Loop.h"
#include "game/puzzle/rules/play/BeatSounds.h"
#include "game/puzzle/rules/play/GimmickController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleActionTimerController.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SessionManager.h"

// Colour pieces that carry something, and the clap pieces that large blocks leave.

namespace k7n::Puzzle {

namespace {

constexpr float ShockSeconds = 5;
constexpr float MoyamoyaSp = 10;
constexpr PieceGroupId ClapGroup{3};
/// A clap hits a little before its beat, as blocks do.
constexpr float HitMs = 900;

constexpr int ClapCount(PieceId id)
{
    // The clap kinds have consecutive ids: Clap_R claps once, the next one twice.
    return static_cast<int>(id) - static_cast<int>(PieceId::Clap_R) + 1;
}

} // namespace

// Numb pieces recover.

Task<> GimmickController::SetShockPiece(Piece& piece, Token token)
{
    const PieceId plain = piece.id() - PuzzleUtil::pieceId_addition_shock;
    co_await engine::WaitUntil([this] { return play->session->isPlaying; }, token);
    if (play->board->FindInfo(plain))
        piece.Recover(plain, ShockSeconds).Forget();
}

// A cloud of worries drifts away after a while. Who matches its piece before that is rewarded.

Task<> GimmickController::SetMoyamoyaPiece(Piece& piece, Token token)
{
    co_await play->timers->StartTimerAsync(static_cast<float>(moyamoyaCreationSpan) / 1000, token);
    // A piece that has joined a waiting block by now keeps its cloud, so the block can still earn
    // the bonus.
    if (piece.blockId >= 0 || piece.isDead() || play->board->IsFinished())
        co_return;
    play->board->view->ShowParticle("stress_disappear_par", piece.Position());
    play->board->ChangePieceToNormal(piece, {});
}

void GimmickController::OnMatch(Piece& piece)
{
    if (!CountsOnStatusChange(piece.id()))
        return;
    IBoardView& view = *play->board->view;
    view.RemoveParticles(piece);
    play->score->AddTarget(piece.id(), 1, true);
    GetMoyamoyaBonus();
    view.ShowParticle("stress_delete_par_bg", piece.Position());
    view.ShowParticle("stress_delete_par", piece.Position());
}

void GimmickController::GetMoyamoyaBonus()
{
    play->board->AddSp(MoyamoyaSp);
}

// A clap piece claps in time with the music: first those that only count, then the one that takes it away.

void GimmickController::OnDetectSeekBar(Piece& piece)
{
    // Switched off before the claps start, so that another bar can't set the same piece off twice.
    piece.seekBarDetector->canDetect = false;
    piece.seekBarDetector->hasDetected = true;
    const BeatShift shift = play->session->sounds->PlayClapPieceSe(piece.id());
    Clap(piece, ClapCount(piece.id()), play->session->GetTimesToPlayClapSE(shift)).Forget();
}

Task<> GimmickController::Clap(Piece& piece, int count, std::array<float, 3> times)
{
    const LivingPiece living(piece);
    // Remembered for the extra claps, which go by the cell and not by the piece.
    const int mapIndex = piece.Index();
    for (int k = 1; k < count; ++k)
        AdditionalClap(k, times[static_cast<std::size_t>(k)], mapIndex).Forget();
    // The count must not exceed the three times there are.
    play->board->view->PlayClapAnimation(piece, std::span(times).first(static_cast<std::size_t>(count)));
    // The factor turns seconds into milliseconds and takes off a tenth: 0.5 s gives 450 ms.
    co_await engine::Delay(static_cast<int>(times[0] * HitMs), DestroyToken());
    if (!living || piece.isDead())
        co_return;
    // Marked before DeleteProcess, which comes last so that the hit is dealt first.
    play->board->AddNextDeletePiece(piece);
    play->board->view->ShowClapComboParticle(1, piece.Position());
    play->board->HitDamage(piece.Index(), ClapGroup);
    play->board->DeleteProcess();
}

Task<> GimmickController::AdditionalClap(int count, float seconds, int mapIndex)
{
    co_await engine::Delay(static_cast<int>(seconds * HitMs), DestroyToken());
    const Vec2 position = PuzzleUtil::GetPosFromIndex(mapIndex);
    play->board->AddCombo(1, position);
    // The main clap shows 1, so extra clap 1 shows 2 and extra clap 2 shows 3.
    play->board->view->ShowClapComboParticle(count + 1, position);
    play->board->HitDamage(mapIndex, ClapGroup);
}

void GimmickController::DeleteClapPieceAfterClearAnimation(Piece& piece)
{
    const int count = ClapCount(piece.id());
    // Adds the combos of all its claps in one go, without waiting for the music.
    play->board->AddCombo(count, piece.Position(), piece.id(), count);
}

} // namespace k7n::Puzzle
