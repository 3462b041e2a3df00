/*
 * Turns sprites, textures and box settings into quads, triangle fans or rounded boxes in the
 * node's own space. Setters that change the shape mark the mesh old, and a later `BuildMesh`
 * starts a run with its texture before it adds any corners. An image then takes one of four ways:
 * filled, sliced, tiled or one plain rectangle. Masks have no shape here; switching them only
 * marks the draw order as changed.
 */
#include "engine/draw/Image.h"

#include "engine/draw/DrawOrder.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace engine {

REGISTER_COMPONENT(Image)
REGISTER_COMPONENT(RawImage)
REGISTER_COMPONENT(WorldSprite)
REGISTER_COMPONENT(BoxGraphic)
REGISTER_COMPONENT(RectMask)
REGISTER_COMPONENT(Mask)

namespace {

// The point as a share of the rectangle, for the second texture coordinates. An empty side gives 0
// instead of a division by zero.
Vec2 PartOf(const Rect& whole, Vec2 point)
{
    return {whole.width > 0 ? (point.x - whole.x) / whole.width : 0,
            whole.height > 0 ? (point.y - whole.y) / whole.height : 0};
}

/// Adds a part of a graphic that fills `whole`.
void AddPart(MeshBuilder& mesh, const Rect& whole, const Rect& part, const Rect& uv, const Color& tint)
{
    const auto corner = [&](float x, float y) {
        const Vec2 position = part.Min() + part.Size() * Vec2{x, y};
        return Vertex{position, uv.Min() + uv.Size() * Vec2{x, y}, PartOf(whole, position), tint};
    };
    mesh.AddQuad({corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)});
}

/// Where a stretched side is cut: its ends, and between them the borders, which shrink if there is no room.
std::array<float, 4> Cuts(float start, float length, float first, float last)
{
    // Both borders shrink by the same factor. With a length of 10 and borders of 8 and 12 it is
    // 0.5: the cuts are 0, 4, 4 and 10, and the middle is empty.
    const float room = first + last > length && first + last > 0 ? length / (first + last) : 1;
    return {start, start + first * room, start + length - last * room, start + length};
}

} // namespace

// Image

void Image::SetSprite(Own<Sprite> value)
{
    if (sprite == value)
        return;
    sprite = std::move(value);
    SetDirty();
}

void Image::SetFillAmount(float value)
{
    // Clamped before the comparison, so setting 1.5 on a full image builds no new mesh.
    value = std::clamp(value, 0.0F, 1.0F);
    if (fillAmount == value)
        return;
    fillAmount = value;
    SetDirty();
}

void Image::SetNativeSize()
{
    if (sprite)
        GetNode().SetSize(sprite->NativeSize());
}

bool Image::IsRoundedRect(float& radius) const
{
    radius = 0;
    return !sprite && type != Type::Filled;
}

Rect Image::Place() const
{
    Rect place = GetNode().LocalRect();
    if (!preserveAspect || !sprite)
        return place;
    const Vec2 native = sprite->NativeSize();
    if (native.x <= 0 || native.y <= 0)
        return place;
    // The smaller scale makes the whole sprite fit, and the pivot shares out the spare room. A
    // sprite of 100 by 50 in a place of 200 by 200 becomes 200 by 100; a pivot of 0.5 leaves 50
    // below it.
    const float scale = std::min(place.width / native.x, place.height / native.y);
    const Vec2 size = native * scale;
    const Vec2 corner = place.Min() + (place.Size() - size) * GetNode().Pivot();
    return {corner.x, corner.y, size.x, size.y};
}

void Image::BuildMesh(MeshBuilder& mesh)
{
    // Alpha stays out of the mesh because it is multiplied in afterwards; here it would count
    // twice.
    const Color tint = color.WithAlpha(1);
    const Rect place = Place();
    mesh.Begin(sprite ? sprite->texture.Get() : nullptr);
    // Filling comes first since it also works without a sprite. The other two need one and
    // otherwise end as a plain rectangle.
    if (type == Type::Filled)
        AddFilled(mesh, place, tint);
    else if (sprite && type == Type::Sliced)
        AddSliced(mesh, place, tint);
    else if (sprite && type == Type::Tiled)
        AddTiled(mesh, place, tint);
    else
        mesh.AddRect(place, sprite ? sprite->Uv() : Rect{}, tint);
}

void Image::AddSliced(MeshBuilder& mesh, const Rect& place, const Color& tint) const
{
    const Sprite& s = *sprite;
    const Rect uv = s.Uv();
    const float scale = 1 / s.pixelsPerUnit;
    const auto xs = Cuts(place.x, place.width, s.left * scale, s.right * scale);
    const auto ys = Cuts(place.y, place.height, s.bottom * scale, s.top * scale);
    // The same borders as shares of the sprite's pixels: 8 of 32 take a quarter of the uv width.
    // Borders that shrink on the place are therefore squeezed, not cropped.
    const auto us =
        Cuts(uv.x, uv.width, s.left / s.pixels.width * uv.width, s.right / s.pixels.width * uv.width);
    const auto vs =
        Cuts(uv.y, uv.height, s.bottom / s.pixels.height * uv.height, s.top / s.pixels.height * uv.height);
    for (std::size_t row = 0; row < 3; ++row) {
        for (std::size_t column = 0; column < 3; ++column) {
            const Rect part{xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]};
            if (part.width > 0 && part.height > 0)
                AddPart(mesh, place, part,
                        {us[column], vs[row], us[column + 1] - us[column], vs[row + 1] - vs[row]}, tint);
        }
    }
}

void Image::AddTiled(MeshBuilder& mesh, const Rect& place, const Color& tint) const
{
    const Rect uv = sprite->Uv();
    const Vec2 tile = sprite->NativeSize();
    constexpr float mostTiles = 4096;
    // A tile without size would keep the loops below from ending. Too many tiles become one
    // stretched picture: 10 by 10 in 1000 by 1000 would be 10000.
    if (tile.x <= 0 || tile.y <= 0 || place.width / tile.x * place.height / tile.y > mostTiles) {
        mesh.AddRect(place, uv, tint);
        return;
    }
    for (float y = 0; y < place.height; y += tile.y) {
        for (float x = 0; x < place.width; x += tile.x) {
            // The last column and row are cropped, and their uv with them: a width of 25 with
            // tiles of 10 gives 10, 10 and 5, the last showing half the picture.
            const Vec2 size{std::min(tile.x, place.width - x), std::min(tile.y, place.height - y)};
            AddPart(mesh, place, {place.x + x, place.y + y, size.x, size.y},
                    {uv.x, uv.y, uv.width * size.x / tile.x, uv.height * size.y / tile.y}, tint);
        }
    }
}

void Image::AddFilled(MeshBuilder& mesh, const Rect& place, const Color& tint) const
{
    if (fillAmount <= 0)
        return;
    const Rect uv = sprite ? sprite->Uv() : Rect{};
    if (fillMethod == FillMethod::Radial) {
        AddRadial(mesh, place, uv, tint);
        return;
    }
    const bool isHorizontal = fillMethod == FillMethod::Horizontal;
    const Vec2 size = isHorizontal ? Vec2{fillAmount, 1} : Vec2{1, fillAmount};
    // Reversed filling keeps the far end: a horizontal 0.3 covers 0.7 to 1.
    const Vec2 start = fillReversed ? Vec2{1, 1} - size : Vec2{};
    const auto cut = [&](const Rect& rect) {
        const Vec2 corner = rect.Min() + rect.Size() * start;
        return Rect{corner.x, corner.y, rect.width * size.x, rect.height * size.y};
    };
    // Place and uv are cut alike, so the picture is uncovered rather than squeezed.
    AddPart(mesh, place, cut(place), cut(uv), tint);
}

// Builds a fan around the centre: the stops are angles where its rim starts, turns a corner or
// ends, and each neighbouring pair makes a triangle.
void Image::AddRadial(MeshBuilder& mesh, const Rect& place, const Rect& uv, const Color& tint) const
{
    const auto vertex = [&](Vec2 part) {
        return Vertex{place.Min() + place.Size() * part, uv.Min() + uv.Size() * part, part, tint};
    };
    // Where the ray at an angle, clockwise from the top, leaves the unit square around the centre.
    const auto edge = [](float degrees) {
        const Vec2 ray{std::sin(ToRadians(degrees)), std::cos(ToRadians(degrees))};
        // Stretches the ray until its longer side is 0.5. At 45 degrees both are, which gives the
        // corner (1, 1).
        return Vec2{0.5F, 0.5F} + ray * (0.5F / std::max(std::abs(ray.x), std::abs(ray.y)));
    };
    const float sweep = 360 * fillAmount * (fillReversed ? -1 : 1);
    // Between two corners of the square the edge is straight: a corner needs a point of its own.
    std::array<float, 6> stops{fillStart};
    std::size_t count = 1;
    const float step = fillReversed ? -90.0F : 90.0F;
    // Corners lie at 45 degrees plus multiples of 90; this is the last one not after the start.
    // From 0 it is -45, right for a reversed sweep, while a forward one steps on to 45. A corner
    // exactly at the start is skipped, as the start is already a stop.
    float corner = std::floor((fillStart - 45) / 90) * 90 + 45;
    if (!fillReversed || corner == fillStart)
        corner += step;
    // A full turn passes at most four corners, which leaves the sixth place for the end. Half a
    // turn from 0 gives the stops 0, 45, 135 and 180.
    for (; std::abs(corner - fillStart) < std::abs(sweep) && count < 5; corner += step)
        stops[count++] = corner;
    stops[count++] = fillStart + sweep;

    // The centre is vertex 0 and stop i is vertex i + 1. Six stops at most need seven vertices and
    // five triangles, hence 15 indices.
    std::array<Vertex, 7> vertices{vertex({0.5F, 0.5F})};
    std::array<std::uint16_t, 15> indices{};
    std::size_t used = 0;
    for (std::size_t i = 0; i < count; ++i) {
        vertices[i + 1] = vertex(edge(stops[i]));
        if (i == 0)
            continue;
        indices[used++] = 0;
        indices[used++] = static_cast<std::uint16_t>(i);
        indices[used++] = static_cast<std::uint16_t>(i + 1);
    }
    mesh.AddTriangles({vertices.data(), count + 1}, {indices.data(), used});
}

// RawImage

void RawImage::SetTexture(Own<Texture> value)
{
    if (texture == value)
        return;
    texture = std::move(value);
    SetDirty();
}

void RawImage::BuildMesh(MeshBuilder& mesh)
{
    mesh.Begin(texture.Get());
    mesh.AddRect(GetNode().LocalRect(), {0, 0, 1, 1}, color.WithAlpha(1));
}

// WorldSprite

void WorldSprite::SetSprite(Own<Sprite> value)
{
    if (sprite == value)
        return;
    sprite = std::move(value);
    SetDirty();
}

Rect WorldSprite::Bounds() const
{
    // Centred on the node's origin, whatever the node's rectangle is; without a sprite it has no
    // size.
    const Vec2 size = sprite ? sprite->NativeSize() / unitsPerWorldUnit : Vec2{};
    return {-size.x / 2, -size.y / 2, size.x, size.y};
}

void WorldSprite::BuildMesh(MeshBuilder& mesh)
{
    if (!sprite)
        return;
    Rect uv = sprite->Uv();
    // A negative width swaps left and right: x 0.25 with width 0.5 becomes x 0.75 with width -0.5.
    if (flipX)
        uv = {uv.Right(), uv.y, -uv.width, uv.height};
    if (flipY)
        uv = {uv.x, uv.Top(), uv.width, -uv.height};
    mesh.Begin(sprite->texture.Get());
    mesh.AddRect(Bounds(), uv, color.WithAlpha(1));
}

bool WorldSprite::IsHit(Vec2 local) const
{
    // Touches count where the sprite is drawn, so `raycastPadding` has no effect here.
    return Bounds().Contains(local);
}

// BoxGraphic

void BoxGraphic::BuildMesh(MeshBuilder& mesh)
{
    const Color tint = color.WithAlpha(1);
    // An alpha of 0 means that a colour isn't set.
    const auto orElse = [](const Color& wanted, const Color& fallback) {
        return wanted.a > 0 ? wanted : fallback;
    };
    // A negative radius takes the shared one, while 0 is a sharp corner.
    const auto corner = [this](float own) { return own < 0 ? radius : own; };
    MeshBuilder::Box box;
    box.place = GetNode().LocalRect();
    box.radius[0] = corner(radiusLeft.x);
    box.radius[1] = corner(radiusLeft.y);
    // The box goes around clockwise from the lower left, so on the right side the upper corner, y,
    // comes before x.
    box.radius[2] = corner(radiusRight.y);
    box.radius[3] = corner(radiusRight.x);
    const Color end = orElse(fillEnd, fill);
    box.fill[0] = fill * tint;
    // Without a centre colour the middle is the mean of both ends, halfway between their stops:
    // 0.2 and 0.8 give 0.5. Only the fill takes the tint; frame and shadow keep their own colours.
    box.fill[1] = orElse(fillCenter, Lerp(fill, end, 0.5F)) * tint;
    box.fill[2] = end * tint;
    box.stops[0] = stops.x;
    box.stops[1] = fillCenter.a > 0 ? centerStop : (stops.x + stops.y) / 2;
    box.stops[2] = stops.y;
    box.gradientAngle = gradientAngle;
    box.frame = frame;
    box.frameEnd = orElse(frameEnd, frame);
    box.frameWidth = frame.a > 0 ? frameWidth : 0;
    box.shadow = shadow;
    box.shadowOffset = shadowOffset;
    box.shadowBlur = shadowBlur;
    box.highlight = highlight;
    box.highlightWidth = highlightWidth;
    mesh.AddBox(box);
}

bool BoxGraphic::IsRoundedRect(float& cornerRadius) const
{
    // Written whatever the result is. Corners with radii of their own make it false, even if these
    // are equal.
    cornerRadius = radius;
    return radiusLeft == Vec2{-1, -1} && radiusRight == Vec2{-1, -1};
}

// Masks

void RectMask::OnEnable()
{
    // Drawn items are tied to their masks, so switching one concerns the order, not a mesh.
    DrawOrder::MarkChanged();
}
void RectMask::OnDisable()
{
    DrawOrder::MarkChanged();
}
void Mask::OnEnable()
{
    DrawOrder::MarkChanged();
}
void Mask::OnDisable()
{
    DrawOrder::MarkChanged();
}

} // namespace engine
