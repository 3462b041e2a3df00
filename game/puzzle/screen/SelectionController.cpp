/*
 * Follows one finger from press to lift and turns its way into a swap or a tap on the board. A
 * press stores the piece, the finger and the place in firstSelect; from then on Update looks that
 * finger up among the touches and hands its position to Follow. LetGo ends the hold, and until
 * then further presses are ignored.
 */
#include "game/puzzle/screen/SelectionController.h"

#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/screen/BoardView.h"

#include <cmath>

namespace k7n::Puzzle {

REGISTER_COMPONENT(SelectionController, engine::Component)

void SelectionController::Init(Play* newPlay, BoardView* newView)
{
    play = newPlay;
    view = newView;
}

bool SelectionController::IsPlayable() const
{
    // Behind a menu, time stands still.
    return play && play->board->isReady() && !play->isAutoPlay && engine::Loop::Get().TimeScale() > 0;
}

Vec2 SelectionController::ToCells(Vec2 screen) const
{
    return engine::ScreenToLocal(GetNode(), screen) * (1 / BoardView::CellSize);
}

Piece* SelectionController::PieceAt(Vec2 cells) const
{
    // floor, not a plain cast: -0.3 must become -1 and fall outside, where a cast would give 0 and
    // hit the first column.
    const int x = static_cast<int>(std::floor(cells.x));
    const int y = static_cast<int>(std::floor(cells.y));
    const bool isInside = x >= 0 && x < PuzzleUtil::width && y >= 0 && y < PuzzleUtil::height;
    return isInside ? play->board->GetPieceFromIndex(y * PuzzleUtil::width + x) : nullptr;
}

void SelectionController::OnPointerDown(engine::PointerEvent& event)
{
    if (firstSelect || !IsPlayable())
        return;
    const Vec2 from = ToCells(event.position);
    if (Piece* piece = PieceAt(from))
        firstSelect = Selection{LivingPiece(*piece), event.pointerId, from, from};
}

void SelectionController::Update()
{
    if (!firstSelect)
        return;
    Piece* piece = firstSelect->piece.Get();
    if (!IsPlayable() || !piece)
        return LetGo();
    for (const engine::Touch& touch : engine::Input::Get().Touches()) {
        if (touch.fingerId == firstSelect->finger && touch.phase != engine::TouchPhase::Canceled)
            return Follow(*piece, ToCells(touch.position), touch.phase == engine::TouchPhase::Ended);
    }
    // Reached when the touch is canceled or no longer listed: the hold ends without a tap.
    LetGo();
}

/// A fast finger may have passed several pieces since the last frame.
Piece* SelectionController::FirstOtherPiece(Vec2 to) const
{
    constexpr float Step = 0.1F;
    const Vec2 way = to - firstSelect->at;
    // A way of 0.35 cells gives 4 samples, the last at `to` itself. A resting finger gives 0, so
    // the loop and its division are skipped.
    const int steps = static_cast<int>(std::ceil(way.Length() / Step));
    for (int i = 1; i <= steps; ++i) {
        Piece* piece = PieceAt(firstSelect->at + way * (static_cast<float>(i) / static_cast<float>(steps)));
        if (piece && piece != firstSelect->piece.Get())
            return piece;
    }
    return nullptr;
}

void SelectionController::Follow(Piece& piece, Vec2 to, bool isReleased)
{
    // Comes before the release, so that a finger that reaches another piece and lifts within one
    // frame still swaps. While the piece isn't ready, a lift counts as a tap wherever the finger
    // is.
    if (piece.status == PieceStatus::ready) {
        if (Piece* other = FirstOtherPiece(to)) {
            LetGo();
            return play->board->SwapPiece(piece, *other);
        }
    }
    if (isReleased) {
        LetGo();
        if (play->session->isPlaying)
            play->board->TapPiece(piece);
        return;
    }
    firstSelect->at = to;
    if (piece.isSwap())
        view->Lean(piece, to - firstSelect->pressedAt);
}

void SelectionController::LetGo()
{
    // Needs a set firstSelect. The piece itself may be gone by now, and then there is nothing to
    // straighten.
    if (const Piece* piece = firstSelect->piece.Get())
        view->StraightenUp(*piece);
    firstSelect.reset();
}

} // namespace k7n::Puzzle
