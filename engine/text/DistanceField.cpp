/*
 * Builds outlines out of straight pieces and turns them into a signed distance picture. The
 * Outline methods append pieces from a current point, cutting curves up as they go. DrawDistances
 * first lowers a grid of squared distances piece by piece, then has CountWindings mark where rows
 * cross the outline. A last pass along each row joins the two: the root gives the distance, the
 * running winding sum its sign.
 */
#include "engine/text/DistanceField.h"

namespace engine {

namespace {

/// How many straight pieces keep within a twentieth of a texel of a curve that bends this much.
int PiecesFor(float bend)
{
    // A bend of 10 gives sqrt(25) = 5 pieces; a straight curve still gets one, and 32 is the
    // limit.
    return std::clamp(static_cast<int>(std::ceil(std::sqrt(bend * 2.5F))), 1, 32);
}

/// Lowers the squared distances of all texels that lie within `reach` of the piece.
void ApplyPiece(const Outline::Piece& piece, float reach, int width, int height, float* squares)
{
    const Vec2 a = piece.from;
    const Vec2 d = piece.to - piece.from;
    // The lower bound keeps a piece of almost no length from dividing by zero.
    const float inverse = 1 / std::max(d.x * d.x + d.y * d.y, 1e-12F);
    const auto first = [reach](float p, float q) {
        return std::max(0, static_cast<int>(std::min(p, q) - reach));
    };
    const auto last = [reach](float p, float q, int size) {
        return std::min(size, static_cast<int>(std::max(p, q) + reach) + 1);
    };
    const int left = first(a.x, piece.to.x);
    const int right = last(a.x, piece.to.x, width);
    const int top = last(a.y, piece.to.y, height);
    for (int y = first(a.y, piece.to.y); y < top; ++y) {
        float* row = squares + static_cast<std::ptrdiff_t>(y) * width;
        const float py = static_cast<float>(y) + 0.5F - a.y;
        for (int x = left; x < right; ++x) {
            const float px = static_cast<float>(x) + 0.5F - a.x;
            // Where the texel's centre projects onto the piece: 0 at its start, 1 at its end.
            // Clamping makes the nearer end count for texels beyond it.
            const float along = (px * d.x + py * d.y) * inverse;
            const float t = std::min(std::max(along, 0.0F), 1.0F);
            const float ex = px - t * d.x;
            const float ey = py - t * d.y;
            const float square = ex * ex + ey * ey;
            row[x] = square < row[x] ? square : row[x];
        }
    }
}

/// Counts for each texel how often the outline winds around it: what is left of an upward edge counts +1 from
/// there on, of a downward edge -1. Summed up along the row it tells inside from outside.
void CountWindings(const Outline& outline, int width, int height, std::vector<std::int8_t>& changes)
{
    // One column more than the picture has: crossings right of it land there and are never summed.
    changes.assign(static_cast<std::size_t>(width + 1) * static_cast<std::size_t>(height), 0);
    for (const auto& [from, to] : outline.pieces) {
        if (from.y == to.y)
            continue;
        const bool isUpward = to.y > from.y;
        const Vec2 low = isUpward ? from : to;
        const Vec2 high = isUpward ? to : from;
        const float slope = (high.x - low.x) / (high.y - low.y);
        // Takes the rows whose centre lies at or above the low end and below the high end. An edge
        // from 1.5 to 3.5 covers rows 1 and 2, so a corner shared by two edges isn't counted
        // twice.
        const int end = std::min(height, static_cast<int>(std::ceil(high.y - 0.5F)));
        for (int y = std::max(0, static_cast<int>(std::ceil(low.y - 0.5F))); y < end; ++y) {
            const float x = low.x + (static_cast<float>(y) + 0.5F - low.y) * slope;
            // The first texel whose centre isn't left of the crossing: 2.5 gives 2, 2.6 gives 3.
            // Crossings left of the picture go to column 0, as they still affect the whole row.
            const int at = std::clamp(static_cast<int>(std::ceil(x - 0.5F)), 0, width);
            changes[static_cast<std::size_t>(y * (width + 1) + at)] += isUpward ? 1 : -1;
        }
    }
}

} // namespace

void Outline::MoveTo(Vec2 to)
{
    // The windings only add up for closed contours, so the one before is closed first.
    Close();
    start = at = to;
}

void Outline::LineTo(Vec2 to)
{
    if (to == at)
        return;
    pieces.push_back({at, to});
    at = to;
}

void Outline::CurveTo(Vec2 control, Vec2 to)
{
    const Vec2 from = at;
    const int count = PiecesFor((from - control * 2 + to).Length());
    for (int i = 1; i < count; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(count);
        LineTo(Lerp(Lerp(from, control, t), Lerp(control, to, t), t));
    }
    // Ends on the exact point, free of the interpolation's rounding.
    LineTo(to);
}

void Outline::CurveTo(Vec2 control1, Vec2 control2, Vec2 to)
{
    const Vec2 from = at;
    const float bend =
        std::max((from - control1 * 2 + control2).Length(), (control1 - control2 * 2 + to).Length());
    // A cubic's second derivative reaches 6 times this bend, a quadratic's is 2 times its own,
    // hence the 3.
    const int count = PiecesFor(bend * 3);
    for (int i = 1; i < count; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(count);
        const Vec2 middle = Lerp(control1, control2, t);
        LineTo(Lerp(Lerp(Lerp(from, control1, t), middle, t), Lerp(middle, Lerp(control2, to, t), t), t));
    }
    LineTo(to);
}

void Outline::Close()
{
    LineTo(start);
}

void DrawDistances(const Outline& outline, float range, int width, int height, std::span<std::uint8_t> rows)
{
    const float reach = range / 2;
    // Kept per thread, so that repeated calls reuse the memory and threads don't share it.
    thread_local std::vector<float> squares;
    thread_local std::vector<std::int8_t> windings;
    // Starting at the greatest distance caps all results, so the byte below stays within 0 to 255.
    squares.assign(static_cast<std::size_t>(width) * static_cast<std::size_t>(height), reach * reach);
    for (const auto& piece : outline.pieces)
        ApplyPiece(piece, reach, width, height, squares.data());
    CountWindings(outline, width, height, windings);

    for (int y = 0; y < height; ++y) {
        const float* row = squares.data() + static_cast<std::ptrdiff_t>(y) * width;
        const std::int8_t* changes = windings.data() + static_cast<std::ptrdiff_t>(y) * (width + 1);
        // The outline has y upwards, but the top row is stored first.
        std::uint8_t* out = rows.data() + static_cast<std::ptrdiff_t>(height - 1 - y) * width;
        int winding = 0;
        for (int x = 0; x < width; ++x) {
            winding += changes[x];
            // Any winding other than 0 is inside, whichever way the contour runs.
            const float distance = std::sqrt(row[x]) * (winding != 0 ? 1.0F : -1.0F);
            // With a range of 8, the outline itself gives 128, a texel 2 inside (0.25 + 0.5) * 255
            // + 0.5, cut to 191.
            out[x] = static_cast<std::uint8_t>((distance / range + 0.5F) * 255 + 0.5F);
        }
    }
}

} // namespace engine
