#pragma once

#include "game/puzzle/rules/board/PuzzleUtil.h"
#include "schema/files/Stage.h"

#include <array>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace k7n::Puzzle {

/// What new pieces a cell gets, and how often each.
struct Spawner
{
    struct Drop
    {
        PieceId id = PieceId::none;
        int ratio = 0;
    };
    std::vector<Drop> pieces;
    std::vector<Drop> gimmicks;
    std::pair<int, int> ratio; ///< Pieces to gimmicks.
};

/// A phase's board as it begins, cell by cell from the lower left corner: files list the cells the other way
/// round.
struct StageMap
{
    template <class T>
    using Cells = std::array<T, PuzzleUtil::mapSize>;

    Cells<PieceId> map{};
    Cells<PieceId> fixGimmickMap{};
    bool hasFixGimmicks = false;
    std::vector<Spawner> spawners;
    Cells<int> spawnerMap{}; ///< Which of them is the cell's; -1 for a cell that gets no new pieces.

    const Spawner* SpawnerOf(int index) const;
    bool IsPlayable(int index) const { return map[static_cast<std::size_t>(index)] >= PieceId::baseRandom; }
    bool IsUsable(int index) const { return map[static_cast<std::size_t>(index)] != PieceId::unusable; }
    /// The first and the last column that have playable cells, from 0; and the same of the lines.
    std::pair<int, int> PlayableColumns() const;
    std::pair<int, int> PlayableLines() const;

    /// Larger maps have three by three screens, of which a window is shown.
    static StageMap Read(const PuzzlePrototype::StageInfo& stage, int startX = 0, int startY = 0);
};

/// Why a stage can't be played, or none. What the rules rely on is checked before a play begins, for stages
/// come from elsewhere. `measure` is the number of beats in the music's bars.
std::optional<std::string> FindFault(const PuzzlePrototype::StageInfo& stage, int measure);

} // namespace k7n::Puzzle
