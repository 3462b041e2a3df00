#pragma once

#include "engine/draw/Texture.h"
#include "game/puzzle/rules/board/BlockShape.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"

#include <array>
#include <string>
#include <vector>

namespace k7n::Puzzle {

using engine::Own;

/// The pictures that every board needs. They are loaded before a play begins.
class PuzzleSprites
{
public:
    static constexpr std::size_t Colors = 6;
    static constexpr std::size_t BlockShapes = 13;
    template <std::size_t Count>
    using Row = std::array<Own<engine::Sprite>, Count>;

    static std::vector<std::string> Names();
    /// Takes what has been loaded.
    void Take();

    Row<BlockShapes> blockBases; ///< White: they are tinted.
    Row<BlockShapes> blockEdges;
    Row<Colors> blockSigns;
    Row<Colors> blockGlows;
    Row<Colors> blinks;
    Row<5> maze; ///< The frame's pieces.
    Own<engine::Sprite> coin;
    Own<engine::Sprite> shock;
    Own<engine::Sprite> sleep;
    Own<engine::Sprite> moyamoya;

    static const engine::Color& BlockColor(PieceColor color);

private:
    /// Calls `visit` with each picture's name and place.
    template <class F>
    void Visit(F visit);
};

} // namespace k7n::Puzzle
