/*
 * Builds the board's base as meshes from the stage map: tinted glass with a box per usable cell, a
 * line around them, and a second copy of that line as light. StageController hands the same map to
 * all three, and each SetStage marks its graphic dirty so that BuildMesh runs anew. Positions are
 * in cells, with whole numbers at the cells' centres, until BoardView::ToLocal converts them. The
 * beat touches only the flare's alpha, so it needs no new mesh.
 */
#include "game/puzzle/screen/StageController.h"

#include "client/frame/GradientUtil.h"
#include "game/puzzle/screen/BoardView.h"
#include "game/puzzle/screen/MazeTiles.h"

#include <cmath>
#include <numbers>

namespace k7n::Puzzle {

REGISTER_COMPONENT(MazeGround, engine::Graphic)
REGISTER_COMPONENT(MazeFrame, engine::Graphic, isFlare)
REGISTER_COMPONENT(StageController, engine::Component, ground, frame, flare)

namespace {

using engine::Color;
using engine::Vec2;
using engine::Vertex;

/// How far the frame runs outside of the cells.
constexpr float Rim = 0.176F;

/// From the board's upper left corner to the lower right one.
Color Diagonal(const TwoColorsGradient& gradient, Vec2 cell)
{
    constexpr float width = PuzzleUtil::width;
    constexpr float height = PuzzleUtil::height;
    // Measured from the upper left corner, with y turned to run down. The point is projected on
    // the diagonal: the corner (-0.5, height - 0.5) gives 0 and (width - 0.5, -0.5) gives 1. The
    // rim lies beyond the corners, hence the clamp.
    const Vec2 way{cell.x + 0.5F, height - 0.5F - cell.y};
    const float part = (way.x * width + way.y * height) / (width * width + height * height);
    return engine::Lerp(gradient.LeftColor, gradient.RightColor, std::clamp(part, 0.0F, 1.0F));
}

/// What lies behind another colour, as one.
Color Behind(const Color& front, const Color& back)
{
    // The back counts only as far as the front lets it through: a front alpha of 0.5 over 0.62
    // leaves 0.31 and makes 0.81 in all. The colours are divided by that sum again, so one of the
    // two must not be fully transparent; the ground's shade, at 0.62, sees to that.
    const float rest = back.a * (1 - front.a);
    const float alpha = front.a + rest;
    const auto mix = [&](float f, float b) { return (f * front.a + b * rest) / alpha; };
    return {mix(front.r, back.r), mix(front.g, back.g), mix(front.b, back.b), alpha};
}

} // namespace

// The ground.

void MazeGround::SetStage(const StageMap& value, bool isDarkMode)
{
    map = value;
    isDark = isDarkMode;
    SetDirty();
}

Color MazeGround::ColorAt(Vec2 cell) const
{
    constexpr Color Shade = Color::FromRgb(0x0B0A20, 0.62F);
    const auto* glass = GradientUtil::GetTwoColorsGradient(isDark ? GradientType::MazeBase_basis
                                                                  : GradientType::MazeBase_AllAttribute);
    return Behind(Diagonal(*glass, cell), Shade);
}

void MazeGround::BuildMesh(engine::MeshBuilder& mesh)
{
    mesh.Begin();
    // Goes one cell beyond the board on each side, because the rim of an outer cell lies in its
    // neighbour's place.
    for (int y = -1; y <= PuzzleUtil::height; ++y) {
        for (int x = -1; x <= PuzzleUtil::width; ++x)
            AddGlass(mesh, x, y);
    }
    constexpr float size = 70;
    for (int index = 0; index < PuzzleUtil::mapSize; ++index) {
        if (!map.IsUsable(index))
            continue;
        const int x = PuzzleUtil::Column(index);
        const int y = PuzzleUtil::Row(index);
        const Vec2 center = BoardView::ToLocal({static_cast<float>(x), static_cast<float>(y)});
        // A chequered pattern: cells with an even sum of column and row are the brighter ones. The
        // boxes are added after the glass and lie on it.
        const Color light{1, 1, 1, (x + y) % 2 ? 0.045F : 0.085F};
        mesh.AddBox({.place = {center.x - size / 2, center.y - size / 2, size, size},
                     .radius = {15, 15, 15, 15},
                     .fill = {light, light, light}});
    }
}

/// The part of the glass that lies in this cell: all of it, or the rim of its neighbours. It is cut into nine
/// parts, so that no two lie on each other.
void MazeGround::AddGlass(engine::MeshBuilder& mesh, int x, int y) const
{
    // The bounds are checked first, since the callers ask for cells outside of the board, and a
    // column of -1 would otherwise give the index of a cell in another line.
    const auto isUsable = [this](int column, int line) {
        return column >= 0 && column < PuzzleUtil::width && line >= 0 && line < PuzzleUtil::height &&
               map.IsUsable(line * PuzzleUtil::width + column);
    };
    const auto vertex = [&](Vec2 offset) {
        const Vec2 cell = Vec2{static_cast<float>(x), static_cast<float>(y)} + offset;
        return Vertex{BoardView::ToLocal(cell), {}, {}, ColorAt(cell)};
    };
    // Cuts the cell at -0.5, -0.324, 0.324 and 0.5: a rim-wide strip on each side and the middle
    // between them.
    constexpr std::array Cuts{-0.5F, -0.5F + Rim, 0.5F - Rim, 0.5F};
    for (int up = -1; up <= 1; ++up) {
        for (int right = -1; right <= 1; ++right) {
            // A usable cell fills all nine parts. An unusable one fills only the strips towards
            // usable neighbours, corners included, and its middle stays empty. If just cell (0, 0)
            // is usable, cell (1, 0) fills its three left parts, and cell (1, 1) goes on to the
            // round corner below.
            const bool isWhole =
                isUsable(x, y) || (right && isUsable(x + right, y)) || (up && isUsable(x, y + up));
            const Vec2 low{Cuts[static_cast<std::size_t>(right + 1)], Cuts[static_cast<std::size_t>(up + 1)]};
            const Vec2 high{Cuts[static_cast<std::size_t>(right + 2)],
                            Cuts[static_cast<std::size_t>(up + 2)]};
            if (isWhole) {
                mesh.AddQuad({vertex(low), vertex({low.x, high.y}), vertex(high), vertex({high.x, low.y})});
            } else if (right && up && isUsable(x + right, y + up)) {
                // The frame is round here.
                const Vec2 middle{right < 0 ? low.x : high.x, up < 0 ? low.y : high.y};
                // The fan's centre is the corner shared with the diagonal neighbour, and both
                // signs point from there into this cell. For the lower left part, both are 1.
                const float way = up < 0 ? 1.0F : -1.0F;
                const float side = right < 0 ? 1.0F : -1.0F;
                constexpr int Steps = 6;
                std::array<Vertex, Steps + 2> fan;
                std::array<std::uint16_t, Steps * 3> triangles;
                fan[0] = vertex(middle);
                for (int i = 0; i <= Steps; ++i) {
                    const float angle = static_cast<float>(i) * std::numbers::pi_v<float> / 2 / Steps;
                    fan[static_cast<std::size_t>(i) + 1] =
                        vertex(middle + Vec2{side * std::cos(angle), way * std::sin(angle)} * Rim);
                    // Six triangles need seven points on the arc, 15 degrees apart. The last point
                    // closes the sixth triangle and starts none; a seventh would write past the
                    // end of the array.
                    if (i == Steps)
                        break;
                    const auto first = static_cast<std::size_t>(i) * 3;
                    triangles[first] = 0;
                    triangles[first + 1] = static_cast<std::uint16_t>(i + 1);
                    triangles[first + 2] = static_cast<std::uint16_t>(i + 2);
                }
                mesh.AddTriangles(fan, triangles);
            }
        }
    }
}

// The frame.

void MazeFrame::SetStage(const StageMap& value, const PuzzleSprites& sprites)
{
    map = value;
    tiles = sprites.maze;
    SetDirty();
}

void MazeFrame::BuildMesh(engine::MeshBuilder& mesh)
{
    // The line overlaps, so that no seam is left; light that lay on light would show one.
    const float size = isFlare ? 1 : 1.015F;
    const auto* gradient = GradientUtil::GetTwoColorsGradient(GradientType::MazeFrame_AllAttribute);
    for (const MazeTile& tile : FrameOf(map)) {
        const engine::Sprite* sprite = tiles[static_cast<std::size_t>(tile.kind)].Get();
        if (!sprite)
            continue;
        // Turned and scaled about the tile's centre, which is why the corners below run from -0.5
        // to 0.5. At 1.015 the line reaches 0.0075 cells beyond its tile on each side.
        const engine::Affine place = engine::Affine::Make(tile.position, 0, 0, tile.angle, Vec2{size, size});
        const engine::Rect uv = sprite->Uv();
        const auto corner = [&](float x, float y) {
            const Vec2 cell = place.Apply({x - 0.5F, y - 0.5F});
            return Vertex{BoardView::ToLocal(cell),
                          uv.Min() + uv.Size() * Vec2{x, y},
                          {x, y},
                          isFlare ? Color{} : Diagonal(*gradient, cell).WithAlpha(1)};
        };
        // Begun anew for each tile, since each kind has its own sprite and so may have another
        // texture.
        mesh.Begin(sprite->texture.Get());
        mesh.AddQuad({corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)});
    }
}

// Both.

void StageController::SetStage(const StageMap& map, const PuzzleSprites& sprites, bool isDarkMode)
{
    ground->SetStage(map, isDarkMode);
    frame->SetStage(map, sprites);
    flare->SetStage(map, sprites);
}

void StageController::PlayBeat(float light)
{
    // The light peaks at an alpha of 0.55 on the beat and is gone when `light` reaches 0; halfway
    // it is 0.275.
    flare->SetAlpha(0.55F * light);
}

} // namespace k7n::Puzzle
