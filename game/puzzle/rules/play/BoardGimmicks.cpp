/*
 * Runs the gimmicks that act on their own as coroutines, which wait for the session, the timers or
 * the count of deleted pieces and then act through the board and its view. Switches and walkers
 * are mixed by the board; a counter runs in rounds, each ending in `ActivateCounter`; a fitting
 * room changes with each combo session it notices. The token goes into their waits.
 */
#include "engine/core/Loop.h"
#include "game/puzzle/rules/play/GimmickController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleActionTimerController.h"
#include "game/puzzle/rules/play/SessionManager.h"

#include <algorithm>

// Switches, the walker among the bushes, counters and the fitting room.

namespace k7n::Puzzle {

namespace {

using enum PieceId;

constexpr std::string_view GimmickSe = "puzzle_gimmick_general_se";
constexpr std::string_view HiddenAruko = "piece_icon_19"; ///< Like any bush.
constexpr float HideSeconds = 6;
constexpr float ShakeEverySeconds = 2;
constexpr std::uint32_t CountLimit = 50;
constexpr int MostDeleted = 100;
constexpr int AfterCountMs = 1000;
constexpr int CurtainMs = 1000;

// In the order of the colours from 1 on, because `ActivateCounter` looks up a name by the colour
// less one.
constexpr std::array<std::string_view, 6> ColorNames{"red", "pink", "lightblue", "blue", "yellow", "green"};

PieceColor ColorOf(const Piece& counter)
{
    // Relies on the counters' ids following the order of the colours: Counter_Red gives 1, the id
    // after it 2.
    return static_cast<PieceColor>(static_cast<int>(counter.id()) - static_cast<int>(Counter_Red) + 1);
}

/// Large pieces reach from their cell to the right and down.
constexpr Vec2 CounterCenter{0.5F, -0.5F};
constexpr Vec2 RoomCenter{0, -0.5F};

} // namespace

// Switches

/// Nobody knows before the play which ones are awake. Mixing begins a new life for all of them, so it
/// happens once.
Task<> GimmickController::ShuffleSwitch(Token token)
{
    co_await engine::NextFrame(token);
    // Once the play has begun, the switches keep the state they have.
    if (!play->session->isPlaying)
        play->board->ShuffleParticularPieces(std::array{SwitchInactive, SwitchOff});
}

// The walker

/// Walkers and bushes change places; each begins a new life with it, and the next wait.
Task<> GimmickController::HideAruko(Piece& piece, bool calledByShuffle, Token token)
{
    // A walker placed by mixing hides first and moves on after its wait. Any other goes on to the
    // mixing in the next frame.
    if (calledByShuffle) {
        play->board->view->ChangePieceSprite(piece, HiddenAruko);
        // Runs beside the wait below with the same token; awaiting it would hold up the walker's
        // next move until the board is finished.
        ShakeAruko(piece, token).Forget();
        // The seconds of hiding count from the start of the play, not from when the board was laid
        // out.
        co_await engine::WaitUntil([this] { return play->session->isPlaying; }, token);
        co_await play->timers->StartTimerAsync(HideSeconds, token);
    }
    co_await engine::NextFrame(token);
    if (!play->board->IsFinished())
        play->board->ShuffleParticularPieces(std::array{Bush, Aruko});
}

Task<> GimmickController::ShakeAruko(Piece& piece, Token token)
{
    while (!play->board->IsFinished()) {
        co_await play->timers->StartTimerAsync(ShakeEverySeconds, token);
        play->board->view->PlayAnimation(piece, PieceAnimationType::Shake);
    }
}

// Counters

Task<> GimmickController::CountUp(Piece& piece, Token token)
{
    // A reference, so that the waits below see the total grow; a copy would stay at its first
    // value.
    const std::uint32_t& total = play->board->PuzzleDeletedPieceCounter.TotalErasedPieceCount;
    while (true) {
        const std::uint32_t start = total;
        play->board->view->ShowCount(piece, 0);
        for (std::uint32_t count = 0; count < CountLimit;) {
            // Wakes when the count differs from the one shown, or when the board is finished,
            // which would otherwise leave it waiting.
            co_await engine::WaitUntil([&] { return total - start != count || play->board->IsFinished(); },
                                       token);
            if (play->board->IsFinished())
                co_return;
            count = total - start;
            // Many pieces can go at once: from 48 the count may jump to 53. Then 50 is shown and
            // the round ends.
            play->board->view->ShowCount(piece, static_cast<int>(std::min(count, CountLimit)));
        }
        // The next round reads its start after this, so pieces deleted meanwhile, including those
        // the counter deletes itself, don't count towards it.
        co_await ActivateCounter(piece, token);
    }
}

Task<> GimmickController::ActivateCounter(Piece& piece, Token token)
{
    PieceManager& board = *play->board;
    board.view->PlaySE(GimmickSe, "counter_max");
    const PieceColor color = ColorOf(piece);
    board.view->ShowParticle("countup_par", piece.Position() + CounterCenter, color);
    // The colour 1 gives "red" and so the sprite piece_icon_28_red_on.
    const auto name = ColorNames[static_cast<std::size_t>(color) - 1];
    board.view->ChangePieceSprite(piece, std::string("piece_icon_28_").append(name).append("_on"));
    // The colour's number serves as the id of the pieces to delete. The lit sprite stays until
    // they are dealt with and the delay after it has passed.
    co_await board.DeletePieces({static_cast<PieceId>(color)}, MostDeleted, false, true);
    co_await engine::Delay(AfterCountMs, token);
    board.view->ResetPieceSprite(piece);
    board.view->ShowParticle("countreset_par", piece.Position() + CounterCenter, color);
}

// The fitting room

/// All rooms show the same clothes.
void GimmickController::ChooseClothes()
{
    if (std::exchange(fittingRoomSession, play->session->CurrentComboSession) != fittingRoomSession)
        fittingRoomTargetPieceId = Clothes1 + play->random.Range(0, 3);
}

Task<> GimmickController::ActivateFittingRoom(Piece& piece, Token token)
{
    IBoardView& view = *play->board->view;
    bool isOpen = false;
    // Starts from the current session, so the room opens for the first time when that changes.
    for (int session = play->session->CurrentComboSession;;) {
        // The lambda keeps its own copy of `session`, which is renewed after each wait. If the
        // session changes again during the curtain's delay, the next wait ends at once.
        co_await engine::WaitUntil([=, this] { return play->session->CurrentComboSession != session; },
                                   token);
        session = play->session->CurrentComboSession;
        if (play->board->IsFinished())
            co_return;
        ChooseClothes();
        // Taken anew each time, so that the effects appear where the piece lies now.
        const Vec2 place = piece.Position() + RoomCenter;
        // False in the first round, when there is nothing to close. Later the curtain shuts for a
        // second before the new clothes are shown.
        if (std::exchange(isOpen, true)) {
            view.ShowContent(piece, {});
            view.ShowParticle("fittingroom_close", place);
            view.ChangePieceSprite(piece, "piece_icon_29_close");
            co_await engine::Delay(CurtainMs, token);
        }
        const int clothes = static_cast<int>(fittingRoomTargetPieceId) - static_cast<int>(Clothes1);
        view.ChangePieceSprite(piece, "piece_icon_29_open");
        // The number follows from the distance to Clothes1: the first is piece_icon_30, the one
        // two further on piece_icon_32.
        view.ShowContent(piece, "piece_icon_" + std::to_string(30 + clothes));
        view.ShowParticle("fittingroom_open", place);
        view.ShowParticle("appear_fittingroom_par", place);
        if (play->session->isPlaying)
            view.PlaySE(GimmickSe, "fitting_room_open");
    }
}

} // namespace k7n::Puzzle
