/*
 * Counts how many pieces and waiting blocks of each kind were created and erased, and how many of
 * them by an SP skill. Each adding method gets its record from `Of`, which enters an empty one for
 * a new kind, and raises the counts in it. The two getters hand out the records as lists.
 */
#include "game/puzzle/rules/board/PuzzleDeletedPieceCounter.h"

#include <algorithm>

namespace k7n::Puzzle {

namespace {

/// The record that matches, which is added when there is none yet.
template <class Record, class F>
Record& FindOrAdd(std::vector<Record>& records, Record fresh, F matches)
{
    // `fresh` must itself satisfy `matches`, or every call would add another record. The returned
    // reference holds only until the next record is added, since the vector may then move its
    // contents.
    const auto found = std::ranges::find_if(records, matches);
    return found == records.end() ? records.emplace_back(std::move(fresh)) : *found;
}

template <class Record>
engine::List<engine::Shared<Record>> ToList(const std::vector<Record>& records)
{
    return {records.begin(), records.end()};
}

} // namespace

PuzzlePlayPieceInfo& PuzzleDeletedPieceCounter::Of(PieceId id)
{
    const auto piece = static_cast<PieceInfoId>(id);
    return FindOrAdd(pieces, {.PieceInfoId = piece},
                     [piece](const PuzzlePlayPieceInfo& info) { return info.PieceInfoId == piece; });
}

PuzzlePlayWaitingPieceInfo& PuzzleDeletedPieceCounter::Of(PieceColor color, std::uint32_t pieceCount,
                                                          WaitingPieceType type)
{
    // All three values together are the key: the same colour and type with piece counts 4 and 5
    // make two records.
    return FindOrAdd(blocks, {.PieceColor = color, .PieceCount = pieceCount, .WaitingPieceType = type},
                     [=](const PuzzlePlayWaitingPieceInfo& info) {
                         return info.PieceColor == color && info.PieceCount == pieceCount &&
                                info.WaitingPieceType == type;
                     });
}

void PuzzleDeletedPieceCounter::AddCreatedPieceInfoCount(PieceId id, std::uint32_t count, bool bySpSkill)
{
    PuzzlePlayPieceInfo& info = Of(id);
    info.CreateCount += count;
    // A part of the total, not an addition to it: 3 pieces created by the skill raise both counts
    // by 3.
    info.CreateCountSpSkill += bySpSkill ? count : 0;
}

void PuzzleDeletedPieceCounter::AddErasedPieceInfoCount(PieceId id, std::uint32_t count, bool bySpSkill)
{
    PuzzlePlayPieceInfo& info = Of(id);
    info.EraseCount += count;
    info.EraseCountSpSkill += bySpSkill ? count : 0;
    // Only pieces are summed up here; erased waiting blocks don't add to it.
    TotalErasedPieceCount += count;
}

void PuzzleDeletedPieceCounter::AddCreatedWaitingPieceInfoCount(PieceColor color, std::uint32_t pieceCount,
                                                                WaitingPieceType type, bool bySpSkill,
                                                                std::uint32_t count)
{
    PuzzlePlayWaitingPieceInfo& info = Of(color, pieceCount, type);
    info.CreateCount += count;
    info.CreateCountSpSkill += bySpSkill ? count : 0;
}

void PuzzleDeletedPieceCounter::AddErasedWaitingPieceInfoCount(PieceColor color, std::uint32_t pieceCount,
                                                               WaitingPieceType type, bool bySpSkill,
                                                               std::uint32_t count)
{
    PuzzlePlayWaitingPieceInfo& info = Of(color, pieceCount, type);
    info.EraseCount += count;
    info.EraseCountSpSkill += bySpSkill ? count : 0;
}

// Reading resets nothing, so counting can go on and a later call gives the totals up to then.
engine::List<engine::Shared<PuzzlePlayPieceInfo>>
PuzzleDeletedPieceCounter::GetPuzzlePlayPieceInfoList() const
{
    return ToList(pieces);
}

engine::List<engine::Shared<PuzzlePlayWaitingPieceInfo>>
PuzzleDeletedPieceCounter::GetPuzzlePlayWaitingPieceInfoList() const
{
    return ToList(blocks);
}

} // namespace k7n::Puzzle
