/*
 * Binds each picture's asset name to its slot in one walk, Visit. Names uses the walk to list what
 * must be loaded, and Take uses it to fetch the same names into the slots, so the two can't drift
 * apart.
 */
#include "game/puzzle/screen/PuzzleSprites.h"

#include "client/assets/ResourceManager.h"

namespace k7n::Puzzle {

template <class F>
void PuzzleSprites::Visit(F visit)
{
    const auto visitRow = [&](const std::string& name, auto& row, std::size_t first) {
        // The numbers start at `first`: the bases run from block_base_0 to block_base_12, the
        // signs from block_sign_1 to block_sign_6.
        for (std::size_t i = 0; i < row.size(); ++i)
            visit(name + std::to_string(i + first), row[i]);
    };
    visitRow("block_base_", blockBases, 0);
    visitRow("block_edge_", blockEdges, 0);
    visitRow("block_sign_", blockSigns, 1);
    visitRow("block_glow_", blockGlows, 1);
    visitRow("piece_blink_", blinks, 1);
    visitRow("maze_", maze, 1);
    visit("over_coin", coin);
    visit("over_shock", shock);
    visit("over_sleep", sleep);
    visit("over_moyamoya", moyamoya);
}

std::vector<std::string> PuzzleSprites::Names()
{
    std::vector<std::string> names;
    // The walk needs an object, but only the names count here, so an empty temporary will do.
    PuzzleSprites().Visit(
        [&names](const std::string& name, const Own<engine::Sprite>&) { names.push_back(name); });
    return names;
}

void PuzzleSprites::Take()
{
    Visit([](const std::string& name, Own<engine::Sprite>& sprite) {
        sprite = ResourceManager::LoadDirect<engine::Sprite>(name);
    });
}

const engine::Color& PuzzleSprites::BlockColor(PieceColor color)
{
    using engine::Color;
    // Indexed by the colour's number, which must lie within 0 to 6.
    static constexpr std::array BlockColors{Color{1, 1, 1, 1},        Color::FromRgb(0xF5304F),
                                            Color::FromRgb(0xF56BDD), Color::FromRgb(0x3FE0EA),
                                            Color::FromRgb(0x3A6CF4), Color::FromRgb(0xFFC81F),
                                            Color::FromRgb(0x5CCB4C)};
    return BlockColors[static_cast<std::size_t>(color)];
}

} // namespace k7n::Puzzle
