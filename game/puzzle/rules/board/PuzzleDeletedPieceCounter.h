#pragma once

#include "game/puzzle/rules/board/PuzzleUtil.h"
#include "schema/messages/Puzzle.h"

#include <cstdint>

namespace k7n::Puzzle {

/// What a play has made and erased: the server is told when the stage is cleared.
class PuzzleDeletedPieceCounter
{
public:
    void AddCreatedPieceInfoCount(PieceId id, std::uint32_t count, bool bySpSkill);
    void AddErasedPieceInfoCount(PieceId id, std::uint32_t count, bool bySpSkill);
    void AddCreatedWaitingPieceInfoCount(PieceColor color, std::uint32_t pieceCount, WaitingPieceType type,
                                         bool bySpSkill, std::uint32_t count);
    void AddErasedWaitingPieceInfoCount(PieceColor color, std::uint32_t pieceCount, WaitingPieceType type,
                                        bool bySpSkill, std::uint32_t count);

    /// In the order in which the kinds were first met.
    engine::List<engine::Shared<PuzzlePlayPieceInfo>> GetPuzzlePlayPieceInfoList() const;
    engine::List<engine::Shared<PuzzlePlayWaitingPieceInfo>> GetPuzzlePlayWaitingPieceInfoList() const;
    std::uint32_t TotalErasedPieceCount = 0;

private:
    PuzzlePlayPieceInfo& Of(PieceId id);
    PuzzlePlayWaitingPieceInfo& Of(PieceColor color, std::uint32_t pieceCount, WaitingPieceType type);

    std::vector<PuzzlePlayPieceInfo> pieces;
    std::vector<PuzzlePlayWaitingPieceInfo> blocks;
};

} // namespace k7n::Puzzle
