#pragma once

#include "engine/math/Math.h"

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

/// A closed shape, its curves cut into straight pieces.
class Outline
{
public:
    void MoveTo(Vec2 to);
    void LineTo(Vec2 to);
    void CurveTo(Vec2 control, Vec2 to);
    void CurveTo(Vec2 control1, Vec2 control2, Vec2 to);
    void Close();

    struct Piece
    {
        Vec2 from;
        Vec2 to;
    };
    std::vector<Piece> pieces;

private:
    Vec2 start;
    Vec2 at;
};

/// Writes for each texel how far its centre lies from the outline, which is given in texels with y upwards:
/// 0 is `range` / 2 or more outside, 255 as much inside. The top row comes first.
void DrawDistances(const Outline& outline, float range, int width, int height, std::span<std::uint8_t> rows);

} // namespace engine
