#pragma once

#include "game/puzzle/rules/board/PuzzleUtil.h"
#include "game/puzzle/rules/play/Part.h"

#include <vector>

namespace k7n::Puzzle {

class Piece;

/// Plays in the player's place while `Play::isAutoPlay` holds: a useful move from time to time, no better
/// than that.
class AutoSelectController : public Part
{
public:
    using Part::Part;
    /// One that runs already goes on.
    Task<> StartAutoSelectLoop();

protected:
    /// Milliseconds between two moves.
    struct Pause
    {
        int from, to;
    };
    virtual Pause GetPause() const { return {1000, 2300}; }
    virtual void PlayAuto();
    void TapRandomPiece();

private:
    bool inProcess = false;
};

/// Prefers moves that bring the stage's targets nearer.
class IntelligentAutoSelectController final : public AutoSelectController
{
public:
    explicit IntelligentAutoSelectController(Play* play);

private:
    Pause GetPause() const override { return {800, 2000}; }
    void PlayAuto() override;
    bool IsTarget(const Piece* piece) const;
    bool TapTarget();
    /// Any other move where no swap serves a target.
    void SwapTarget();

    std::vector<PieceId> targetPieceIds; ///< With what has to be deleted to get at them.
};

} // namespace k7n::Puzzle
