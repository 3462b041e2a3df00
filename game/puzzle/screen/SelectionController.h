#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Pointer.h"
#include "game/puzzle/rules/play/Piece.h"

#include <optional>

namespace k7n::Puzzle {

class BoardView;

/// Turns touches into moves. Who presses a piece and goes on to another swaps the two; who lets go where he
/// began taps it. The held piece leans towards the finger.
class SelectionController final : public engine::Component,
                                  public engine::IPointerDown,
                                  public engine::IUpdate
{
    COMPONENT(SelectionController)

public:
    void Init(Play* play, BoardView* view);
    void OnPointerDown(engine::PointerEvent& event) override;
    void Update() override;

private:
    struct Selection
    {
        LivingPiece piece; ///< Another one may lie there before the finger is lifted.
        int finger = 0;
        Vec2 pressedAt; ///< In cells.
        Vec2 at;
    };

    bool IsPlayable() const;
    Vec2 ToCells(Vec2 screen) const;
    Piece* PieceAt(Vec2 cells) const;
    Piece* FirstOtherPiece(Vec2 to) const;
    void Follow(Piece& piece, Vec2 to, bool isReleased);
    void LetGo();

    Ref<Play> play;
    Ref<BoardView> view;
    std::optional<Selection> firstSelect;
};

} // namespace k7n::Puzzle
