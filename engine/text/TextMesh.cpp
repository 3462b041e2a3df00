/*
 * Turns a placed TextBlock into quads for a MeshBuilder. A Writer first asks the atlas for the
 * glyphs, then gathers a quad for each visible letter, sorted into groups that share a style, an
 * atlas page and a fineness. From these quads it draws the shadows, outlines and faces, and after
 * them the pictures and the strokes. The lists it fills are static and emptied by its constructor,
 * so one Writer has to be done before the next begins. The Hold that comes back names the pages
 * the letters were taken from.
 */
#include "engine/text/TextMesh.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

/// How far <i> leans letters to the right; Japanese fonts have no italics of their own.
constexpr float ItalicSlant = 0.2F;
/// Heights above the baseline, in font sizes.
constexpr float LetterMiddle = 0.38F;
// The middle of the stroke, not its upper edge: DrawStroke takes half the width off.
constexpr float Underline = -0.14F;
constexpr float StrokeWidth = 0.06F;

/// Letters that are drawn in one go.
struct Group
{
    // Compared by address: two styles with equal contents still make two groups.
    const FontStyle* style;
    int page;
    GlyphAtlas::Fineness fineness;
    bool operator==(const Group&) const = default;
};

// A letter ready to be drawn. Its place is upright and without offset; DrawPart adds the slant and
// the layer's offset, so one quad serves all three layers.
struct Quad
{
    std::size_t group;
    int line;
    Rect place;
    Rect uv;
    // Slanted letters lean about this height, so their feet stay where they were placed.
    float baseline;
    float slant;
    float size;
    Color color;
};

/// How the letters of a group are drawn for their shadows, their outlines or their faces.
struct Layer
{
    float dilate; ///< In font sizes, as are the next two.
    float softness;
    Vec2 offset;
    Color color;
};
enum class LayerKind
{
    Shadow,
    Outline,
    Face
};

// The shadow is widened by the outline as well, since it is cast by the outlined letter. An
// outline without width gets alpha 0, by which DrawGroup skips it.
Layer LayerOf(const FontStyle& style, LayerKind kind)
{
    switch (kind) {
    case LayerKind::Shadow:
        return {style.dilate + style.outlineWidth, style.shadowSoftness, style.shadowOffset, style.shadow};
    case LayerKind::Outline:
        return {style.dilate + style.outlineWidth,
                0,
                {},
                style.outline.WithAlpha(style.outlineWidth > 0 ? style.outline.a : 0)};
    default:
        // DrawFace brings its own colours, but the alpha here must still be above zero, or
        // DrawGroup would skip the faces.
        return {style.dilate, 0, {}, {}};
    }
}

/// The colours of a face along the height of its line's letters.
struct Gradient
{
    float top;
    float bottom;
    float middleAt;
    // Top, middle and bottom, in this order. Only a reference: the array must outlive the
    // gradient.
    const Color (&colors)[3];

    // Counted from the top down: with top 30, bottom 10 and middleAt 0.25 it lies at 25.
    float Middle() const { return Lerp(top, bottom, middleAt); }
    Color At(float y) const
    {
        // With top 30 and the middle at 25, a height of 27.5 gives an even mix of the two colours.
        // Heights beyond the ends keep the end's colour, and the 0.001 avoids a division by zero
        // where the middle lies on an end.
        if (y >= Middle())
            return Lerp(colors[1], colors[0],
                        std::min((y - Middle()) / std::max(top - Middle(), 0.001F), 1.0F));
        return Lerp(colors[1], colors[2],
                    std::min((Middle() - y) / std::max(Middle() - bottom, 0.001F), 1.0F));
    }
};

class Writer
{
public:
    Writer(const TextBlock& block, const TextPaint& paint, MeshBuilder& mesh)
        : block(block), paint(paint), mesh(mesh), atlas(GlyphAtlas::Get()), hold(atlas)
    {
        quads.clear();
        groups.clear();
        inks.clear();
        keys.clear();
    }

    GlyphAtlas::Hold Write()
    {
        // Letters that are not visible yet are asked for too. KeyOf makes the keys both here and
        // in Collect, so that what is looked up there is what was prepared here.
        for (const auto& glyph : block.Glyphs())
            keys.push_back(KeyOf(glyph, block.Letters()[static_cast<std::size_t>(glyph.character)].size));
        atlas->Prepare(keys);
        for (const auto& glyph : block.Glyphs()) {
            // Ending the loop here, rather than skipping, counts on glyphs that stand in the order
            // of their characters.
            if (glyph.character >= block.VisibleEnd())
                break;
            const auto& letter = block.Letters()[static_cast<std::size_t>(glyph.character)];
            Collect(glyph, letter.x + letter.inset, letter.line, letter.size);
        }
        // The ellipsis ends the last line. It passes through Collect like a letter, so it takes
        // the attributes and the alpha of its glyph's character.
        if (const auto& ellipsis = block.GetEllipsis())
            Collect(ellipsis->glyph, ellipsis->x, static_cast<int>(block.Lines().size()) - 1, ellipsis->size);
        // Layers are the outer loop: with groups outside, the second group's shadows would fall on
        // the first group's faces.
        for (const LayerKind kind : {LayerKind::Shadow, LayerKind::Outline, LayerKind::Face}) {
            for (std::size_t i = 0; i < groups.size(); ++i)
                DrawGroup(kind, i);
        }
        DrawPictures();
        DrawStrokes(&TextAttributes::isUnderlined, Underline);
        DrawStrokes(&TextAttributes::isStruck, LetterMiddle);
        // A member is not moved by a plain return. The Writer has given up its hold after this, so
        // Write is called once.
        return std::move(hold);
    }

private:
    float BaselineOf(int line, const TextAttributes& attributes, float letterSize) const
    {
        // Dividing by the scale gives the size before scaling: a letter of 15 at scale 0.5 has its
        // rise reckoned from 30.
        const float y = paint.origin.y + block.Lines()[static_cast<std::size_t>(line)].baseline +
                        attributes.rise.At(letterSize / attributes.scale);
        // With a grid of 0.25, a height of 10.6 becomes round(10.35) + 0.25 = 10.25.
        return paint.grid ? std::round(y - *paint.grid) + *paint.grid : y;
    }

    Color ColorOf(const TextAttributes& attributes, int character) const
    {
        // The label's own alpha is dropped here, while a colour from a tag keeps its alpha. The
        // character's alpha comes from paint.alpha, which must therefore hold a function.
        Color color = attributes.hasColor ? attributes.color : paint.color.WithAlpha(1);
        color.a *= attributes.alpha * paint.alpha(character);
        return color;
    }

    static GlyphAtlas::Key KeyOf(const TextBlock::Glyph& glyph, float size)
    {
        return {glyph.face, glyph.id, GlyphAtlas::For(size)};
    }

    void Collect(const TextBlock::Glyph& glyph, float x, int line, float size)
    {
        const TextAttributes& attributes = block.AttributesAt(glyph.character);
        const Color color = ColorOf(attributes, glyph.character);
        // Clear letters leave no quad, so they neither hold a page nor count in InkOf.
        if (color.a <= 0)
            return;
        const auto key = KeyOf(glyph, size);
        const GlyphAtlas::Place& place = atlas->Find(key);
        if (place.page < 0)
            return;
        hold.Add(place.page);
        // The label's style must be set wherever a letter has none of its own, as DrawGroup reads
        // it without asking.
        const Group group{attributes.style ? attributes.style : paint.style, place.page, key.fineness};
        // A group that is not found gives the index one past the end, which is just where
        // push_back then puts it.
        const auto index = static_cast<std::size_t>(std::ranges::find(groups, group) - groups.begin());
        if (index == groups.size())
            groups.push_back(group);
        const float baseline = BaselineOf(line, attributes, size);
        // Offset and box are in font sizes: at size 20 and baseline 100, a sum of -0.2 puts the
        // lower edge at 96.
        const Vec2 at = Vec2{paint.origin.x + x, baseline} + (glyph.offset + place.box.Min()) * size;
        const Vec2 extent = place.box.Size() * size;
        quads.push_back({index,
                         line,
                         {at.x, at.y, extent.x, extent.y},
                         place.uv,
                         baseline,
                         attributes.isItalic ? ItalicSlant : 0,
                         size,
                         color});
    }

    void DrawGroup(LayerKind kind, std::size_t index)
    {
        const Group& group = groups[index];
        const Layer layer = LayerOf(*group.style, kind);
        if (layer.color.a <= 0)
            return;
        // Layers measure in font sizes, the glyph drawing in texels: at 32 texels per em a
        // dilation of 0.05 becomes 1.6.
        const float texels = GlyphAtlas::TexelsPerEm(group.fineness);
        mesh.BeginGlyphs(atlas->Page(group.page),
                         {GlyphAtlas::Range(group.fineness), layer.dilate * texels, layer.softness * texels});
        for (const Quad& quad : quads) {
            if (quad.group != index)
                continue;
            // Shadows and outlines keep the style's colour and take only the alpha of the letter,
            // so that they fade along with it.
            if (kind == LayerKind::Face)
                DrawFace(quad, *group.style);
            else
                DrawPart(quad, 0, 1, layer.offset * quad.size,
                         [&](float) { return layer.color.WithAlpha(layer.color.a * quad.color.a); });
        }
    }

    void DrawFace(const Quad& quad, const FontStyle& style)
    {
        // The label's gradient has two colours and the style's three, so the label's is mixed for
        // the height of the style's middle.
        const Color colors[3] = {style.top * paint.top * quad.color,
                                 style.middle * Lerp(paint.top, paint.bottom, style.middleAt) * quad.color,
                                 style.bottom * paint.bottom * quad.color};
        // One colour all over needs no cuts, and no measuring of the line's ink.
        if (colors[0] == colors[1] && colors[1] == colors[2]) {
            DrawPart(quad, 0, 1, {}, [&](float) { return colors[0]; });
            return;
        }
        const Vec2 ink = InkOf(quad.line);
        // InkOf gives the lowest first, the gradient wants the top first.
        const Gradient gradient{ink.y, ink.x, style.middleAt, colors};
        // Between two corners colours only change evenly: the letter is cut where they turn.
        float from = 0;
        // Heights go from low to high and become fractions of the quad. For a quad from 0 to 40
        // with turns at 10, 25 and 30, the cuts are 0.25, 0.625, 0.75 and 1. A turn outside the
        // quad is clamped and leaves an empty part, which is skipped.
        for (const float y : {gradient.bottom, gradient.Middle(), gradient.top, quad.place.Top()}) {
            const float to = std::clamp((y - quad.place.y) / quad.place.height, from, 1.0F);
            if (to > from)
                DrawPart(quad, from, to, {}, [&](float at) { return gradient.At(at); });
            from = to;
        }
    }

    /// A letter, or what lies between two heights of it, given as fractions.
    template <class F>
    void DrawPart(const Quad& quad, float from, float to, Vec2 offset, F&& colorAt)
    {
        // Place and texture use the same fractions, so a part shows just its own strip of the
        // glyph. The colour is taken at the height before the offset is added.
        const auto corner = [&](float x, float height) {
            Vec2 at = quad.place.Min() + quad.place.Size() * Vec2{x, height};
            const Color color = colorAt(at.y);
            // At a slant of 0.2, a corner 10 above the baseline moves 2 to the right, and one
            // below it moves left. This comes before the offset, whose height would otherwise
            // shift the letter sideways too.
            at.x += (at.y - quad.baseline) * quad.slant;
            at += offset;
            return Vertex{at, quad.uv.Min() + quad.uv.Size() * Vec2{x, height}, InRect(at), color};
        };
        // Lower left, upper left, upper right, lower right.
        mesh.AddQuad({corner(0, from), corner(0, to), corner(1, to), corner(1, from)});
    }

    // The place as a fraction of the node's rect: 50 into a width of 200 is 0.25. Letters that
    // stick out go below 0 or above 1, and sides shorter than 1 count as 1.
    Vec2 InRect(Vec2 at) const
    {
        const Vec2 from = at - paint.rect.Min();
        return {from.x / std::max(paint.rect.width, 1.0F), from.y / std::max(paint.rect.height, 1.0F)};
    }

    /// The lowest and the highest ink of a line's letters.
    Vec2 InkOf(int line)
    {
        // Measured at the first call and kept, so all letters must have been collected by then.
        if (inks.empty()) {
            // Lowest and highest start the wrong way round, so that the first letter sets both.
            inks.assign(block.Lines().size(), {1e9F, -1e9F});
            for (const Quad& quad : quads) {
                Vec2& ink = inks[static_cast<std::size_t>(quad.line)];
                // Glyph boxes have a margin around the ink, which is taken off at both ends.
                const float reach = GlyphAtlas::Reach * quad.size;
                ink = {std::min(ink.x, quad.place.y + reach), std::max(ink.y, quad.place.Top() - reach)};
            }
        }
        return inks[static_cast<std::size_t>(line)];
    }

    void DrawPictures()
    {
        for (const auto& [character, sprite, takesColor] : block.Text().sprites) {
            if (character >= block.VisibleEnd())
                break;
            const auto& letter = block.Letters()[static_cast<std::size_t>(character)];
            const TextAttributes& attributes = block.AttributesAt(character);
            const float height = letter.size * TextBlock::PictureHeight;
            // The picture's middle goes to the middle of the letters: at size 20 that is 7.6 above
            // the baseline, so a picture 24 high starts 4.4 below it.
            const float y =
                BaselineOf(letter.line, attributes, letter.size) + letter.size * LetterMiddle - height / 2;
            const Vec2 whole{static_cast<float>(sprite->texture->Width()),
                             static_cast<float>(sprite->texture->Height())};
            const Rect& part = sprite->pixels;
            const Color color = ColorOf(attributes, character);
            mesh.Begin(sprite->texture.Get());
            // Sprite pixels count from the top, texture coordinates from the bottom: in a texture
            // 100 high, a part from 10 to 40 covers 0.6 to 0.9. Pictures that take no colour still
            // fade with the text.
            mesh.AddRect(
                {paint.origin.x + letter.x, y, letter.width, height},
                {part.x / whole.x, 1 - part.Top() / whole.y, part.width / whole.x, part.height / whole.y},
                takesColor ? color : Color{1, 1, 1, color.a});
        }
    }

    /// Lines below or through letters, one for each stretch of like ones.
    void DrawStrokes(bool TextAttributes::*flag, float height)
    {
        const auto& letters = block.Letters();
        // A stretch ends with its line and wherever the colour changes, alpha included, as it does
        // while characters fade in one by one.
        const auto isSame = [&](int a, int b) {
            return letters[static_cast<std::size_t>(a)].line == letters[static_cast<std::size_t>(b)].line &&
                   ColorOf(block.AttributesAt(a), a) == ColorOf(block.AttributesAt(b), b);
        };
        for (const auto& span : block.Text().spans) {
            if (!(span.attributes.*flag))
                continue;
            const int end = std::min(block.SpanEnd(span), block.VisibleEnd());
            // Here last is the stretch's final letter, not one past it: a span from 3 to 10 whose
            // line breaks after 6 gives strokes over 3 to 6 and 7 to 9.
            for (int first = span.start; first < end;) {
                int last = first;
                while (last + 1 < end && isSame(first, last + 1))
                    ++last;
                DrawStroke(letters[static_cast<std::size_t>(first)], letters[static_cast<std::size_t>(last)],
                           span.attributes, ColorOf(span.attributes, first), height);
                first = last + 1;
            }
        }
    }

    void DrawStroke(const TextBlock::Letter& first, const TextBlock::Letter& last,
                    const TextAttributes& attributes, const Color& color, float height)
    {
        // Small letters still get a whole unit: size 10 would give 0.6, size 50 gives 3. The first
        // letter's size sets width and height for the whole stretch.
        const float width = std::max(1.0F, first.size * StrokeWidth);
        const float y = BaselineOf(first.line, attributes, first.size) + height * first.size;
        MeshBuilder::Box box;
        box.place = {paint.origin.x + first.x, y - width / 2, last.x + last.width - first.x, width};
        const FontStyle& style = attributes.style ? *attributes.style : *paint.style;
        // A stroke is too thin for a gradient and takes the style's middle colour.
        std::ranges::fill(box.fill, color * style.middle);
        mesh.AddBox(box);
    }

    const TextBlock& block;
    const TextPaint& paint;
    MeshBuilder& mesh;
    // Must stay before hold, which is made from it: members are initialised in the order they are
    // declared.
    std::shared_ptr<GlyphAtlas> atlas;
    GlyphAtlas::Hold hold;
    // Labels are built one after the other: they share this memory.
    inline static std::vector<Quad> quads;
    // Quads refer to groups by index, so the order must not change once letters are collected.
    inline static std::vector<Group> groups;
    // Empty until InkOf first needs it.
    inline static std::vector<Vec2> inks;
    inline static std::vector<GlyphAtlas::Key> keys;
};

} // namespace

GlyphAtlas::Hold BuildTextMesh(const TextBlock& block, const TextPaint& paint, MeshBuilder& mesh)
{
    return Writer(block, paint, mesh).Write();
}

} // namespace engine
