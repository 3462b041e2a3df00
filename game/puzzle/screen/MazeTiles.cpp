/*
 * Works out which frame pieces to draw, where and at what angle, so that a line runs round the
 * usable cells of a stage. FrameOf runs a Frame once over the map. Cut-out cells come first and
 * get pieces by their usable neighbours, then the four borders get their outer line, and last come
 * the board's own corners. All of it rests on IsUsable, which counts cells outside the board as
 * unusable.
 */
#include "game/puzzle/screen/MazeTiles.h"

namespace k7n::Puzzle {

namespace {

using engine::Vec2;
using enum MazeTile::Kind;

/// How far the line of the frame runs from the middle of a cell that is cut out, and from that of a cell
/// within.
constexpr float near = 0.324F;
// Both name the same line from its two sides: with cell 3 cut out and cell 4 usable, it lies at 3
// + 0.324 = 4 - 0.676.
constexpr float far = 1 - near;

class Frame
{
public:
    explicit Frame(const StageMap& map) : map(map) {}

    std::vector<MazeTile> Build()
    {
        for (int y = 0; y < PuzzleUtil::height; ++y) {
            for (int x = 0; x < PuzzleUtil::width; ++x) {
                if (!IsUsable(x, y))
                    FrameCutOut(x, y);
            }
        }
        for (int x = 0; x < PuzzleUtil::width; ++x) {
            FrameBorder(x, 0, 0, -1);
            FrameBorder(x, PuzzleUtil::height - 1, 0, 1);
        }
        for (int y = 0; y < PuzzleUtil::height; ++y) {
            FrameBorder(0, y, -1, 0);
            FrameBorder(PuzzleUtil::width - 1, y, 1, 0);
        }
        FrameBoardCorners();
        return std::move(tiles);
    }

private:
    bool IsUsable(int x, int y) const
    {
        // The bounds have to be tested before the index is made: (-1, 1) would otherwise become
        // width - 1, the last cell of row 0.
        return x >= 0 && x < PuzzleUtil::width && y >= 0 && y < PuzzleUtil::height &&
               map.IsUsable(y * PuzzleUtil::width + x);
    }
    void Add(MazeTile::Kind kind, int x, int y, Vec2 offset = {}, float angle = 0)
    {
        tiles.push_back({kind, Vec2{static_cast<float>(x), static_cast<float>(y)} + offset, angle});
    }
    /// A small corner for a usable cell that is reached in this diagonal direction.
    void AddCorner(int x, int y, int right, int up)
    {
        if (!IsUsable(x + right, y + up))
            return;
        // Unturned, the piece belongs at the lower left; each quarter turn to the left takes it to
        // the next corner.
        const float angle = right < 0 ? (up > 0 ? -90.0F : 0.0F) : (up > 0 ? 180.0F : 90.0F);
        Add(Corner, x, y, Vec2{static_cast<float>(right), static_cast<float>(up)} * near, angle);
    }

    void FrameCutOut(int x, int y)
    {
        const bool up = IsUsable(x, y + 1);
        const bool left = IsUsable(x - 1, y);
        const bool right = IsUsable(x + 1, y);
        const bool down = IsUsable(x, y - 1);
        switch (up + left + right + down) {
        case 4:
            return Add(Closed, x, y);
        case 3:
            return Add(ThreeSides, x, y, {}, !up ? 0.0F : !left ? 90.0F : !down ? 180.0F : -90.0F);
        case 2:
            // With two usable sides, exactly one of up and down means that they meet at a corner.
            // Opposite sides go on to get two plain edges.
            if (up != down)
                return AddInnerCorner(x, y, up, left);
            break;
        default:
            break;
        }
        if (up)
            Add(Edge, x, y, {0, near});
        if (down)
            Add(Edge, x, y, {0, -near});
        if (left)
            Add(Edge, x, y, {-near, 0}, 90);
        if (right)
            Add(Edge, x, y, {near, 0}, 90);
        if ((up && down) || (left && right))
            return;
        // The corners that no edge covers.
        for (const int side : {-1, 1}) {
            for (const int height : {-1, 1}) {
                if (!(side < 0 ? left : right) && !(height < 0 ? down : up))
                    AddCorner(x, y, side, height);
            }
        }
    }

    void AddInnerCorner(int x, int y, bool up, bool left)
    {
        constexpr float shift = 0.01F;
        const float angle = up ? (left ? -90.0F : 180.0F) : (left ? 0.0F : 90.0F);
        // Moves the piece a little away from its two usable sides. The corner across from them may
        // still touch a usable cell, so it is tried as well.
        Add(InnerCorner, x, y, {left ? shift : -shift, up ? -shift : shift}, angle);
        AddCorner(x, y, left ? 1 : -1, up ? -1 : 1);
    }

    /// The side of a border cell that faces outwards.
    void FrameBorder(int x, int y, int right, int up)
    {
        if (IsUsable(x, y))
            return Add(Edge, x, y, Vec2{static_cast<float>(right), static_cast<float>(up)} * far,
                       right ? 90.0F : 0.0F);
        // A cut-out border cell has no outer edge, so the line must bend in beside it. For (0, y)
        // this looks from (-1, y) at (0, y - 1) and (0, y + 1).
        for (const int along : {-1, 1})
            AddCorner(x + right, y + up, right ? -right : along, right ? along : -up);
    }

    void FrameBoardCorners()
    {
        struct BoardCorner
        {
            int x, y;
            float angle;
        };
        constexpr int right = PuzzleUtil::width - 1;
        constexpr int top = PuzzleUtil::height - 1;
        // The offsets start from the usable cell here, not from the one outside, but the angles
        // agree with AddCorner: the top right of this cell is the lower left of its diagonal
        // neighbour.
        for (const auto& [x, y, angle] :
             {BoardCorner{0, 0, 180}, {right, 0, -90}, {0, top, 90}, {right, top, 0}}) {
            if (IsUsable(x, y))
                Add(Corner, x, y, {x ? far : -far, y ? far : -far}, angle);
        }
    }

    const StageMap& map;
    std::vector<MazeTile> tiles;
};

} // namespace

std::vector<MazeTile> FrameOf(const StageMap& map)
{
    return Frame(map).Build();
}

} // namespace k7n::Puzzle
