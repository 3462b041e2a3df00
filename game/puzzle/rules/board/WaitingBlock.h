#pragma once

#include "game/puzzle/rules/board/CellList.h"

namespace k7n::Puzzle {

struct BarLineRowInfo;
struct CurrentBarLineRowInfoCollection;

/// Matched pieces that wait until a seek bar sweeps over one of their lines or rows. These count from 1.
struct WaitingBlock
{
    int id = 0;
    k7n::WaitingPieceType WaitingPieceType = k7n::WaitingPieceType::Straight;
    k7n::PieceColor PieceColor = k7n::PieceColor::None;
    bool isMatchable = true;
    int startPid = -1; ///< The piece that made the match.
    CellList Pids;
    CellList lineList;
    CellList rowList;

    int deleteBarId = -1;   ///< Set once a bar has marked it.
    int deleteBarType = -1; ///< That bar's effect.
    bool isPreDelete = false;
    bool isCleared = false; ///< At the end of a board: nobody else deletes it any more.
    bool readyToBeDeleted = false;
    float AnimationSpan = 0; ///< Seconds from the mark to the bar's deletion.

    bool CanMatch() const { return isMatchable && !isPreDelete; }
    void AddPid(int pid, int x, int y);
    void UpdateLineAndRowList(int xAdd, int yAdd);
    /// The first of the bars that stands on it, or none.
    const BarLineRowInfo* FindBar(const CurrentBarLineRowInfoCollection& bars) const;
};

} // namespace k7n::Puzzle
