/*
 * Draws members of the cast as still pictures and puts them into SVG texts. WithPortraits first
 * turns "small:" images into nested vector figures, then swaps "cast:" names for PNG data, which
 * Embedded keeps by name under a lock. Such a name is parsed into the arguments of MakePortrait,
 * which poses a puppet and lets it build its mesh into a Painter. The Painter fills the triangles
 * at three times the size and averages them down to a bitmap.
 */
#include "tools/cast/Portraits.h"

#include "engine/io/Files.h"
#include "engine/models/Puppet.h"
#include "engine/svg/Svg.h"
#include "tools/cast/Look.h"
#include "tools/cast/Poses.h"
#include "tools/cast/Puppets.h"
#include "tools/cast/Skeletons.h"
#include "tools/cast/Sketch.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <map>
#include <mutex>

namespace cast {

namespace {

using engine::Color;
using engine::Vec2;
using engine::Vertex;

/// Each pixel of the picture is the mean of so many, across and down.
constexpr int Fineness = 3;
constexpr int Width = 760;
constexpr int Height = 1200;
/// So much is painted on both sides, for whoever reaches out of the picture on one of them.
constexpr int Spare = 90;
/// What of the model is seen, in its own units; the origin lies at the throat.
constexpr Vec2 TopLeft{-302, 512};
constexpr Vec2 TopLeftOfClothes{-302, 40};
// 760 units across on 760 pixels make one pixel per unit, so the view reaches from 560 down to
// -640. The 604 units of the other two make about 1.26 pixels per unit, and 954 units downwards.
constexpr Vec2 TopLeftFromTheHips{-380, 560};

Portrait ViewOf(const std::string& name)
{
    // The view must come last in the name, after the expression: "1-exp_tease01-quiet".
    return name.ends_with("-clothes") ? Portrait::Clothes
           : name.ends_with("-cheer") ? Portrait::Cheer
           : name.ends_with("-calm")  ? Portrait::Calm
           : name.ends_with("-quiet") ? Portrait::Quiet
                                      : Portrait::Bust;
}

/// Paints triangles of plain and blended colours over one another.
class Painter final : public engine::MeshBuilder
{
public:
    /// `unit` is that of the model in the space of the triangles.
    Painter(Vec2 topLeft, float unit)
        : pixelsPerUnit(Width / (-2 * topLeft.x) * Fineness / unit),
          start(topLeft * unit - Vec2{Spare * Fineness / pixelsPerUnit, 0})
    {
    }

    // Glyphs, quads and boxes leave no mark here; what is seen comes through AddTriangles, from
    // the colours of the vertices.
    void Begin(engine::Texture*) override {}
    void BeginGlyphs(engine::Texture*, const GlyphStyle&) override {}
    void AddQuad(const Vertex (&)[4]) override {}
    void AddBox(const Box&) override {}
    void AddTriangles(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices) override
    {
        // One or two indices left over at the end are ignored. The order counts, as later
        // triangles cover earlier ones.
        for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
            Fill({vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]});
    }

    // Shrinking must be at least 1 and should divide 760 and 1200, or a strip at the edge is lost;
    // 4 gives 190 x 300.
    engine::Bitmap Picture(int shrinking) const;

private:
    static constexpr int Columns = (Width + 2 * Spare) * Fineness;
    static constexpr int Rows = Height * Fineness;

    void Fill(std::array<Vertex, 3> corners);
    int FirstColumn() const;

    struct Pixel
    {
        float r = 0, g = 0, b = 0, a = 0; ///< Premultiplied.
    };
    // Must be declared before start, which is computed from it during initialization.
    float pixelsPerUnit;
    Vec2 start;
    // 2820 x 3600 samples of 16 bytes, about 162 MB for as long as a Painter lives.
    std::vector<Pixel> pixels = std::vector<Pixel>(std::size_t{Columns} * Rows);
};

void Painter::Fill(std::array<Vertex, 3> corners)
{
    for (Vertex& corner : corners)
        corner.position = Vec2{corner.position.x - start.x, start.y - corner.position.y} * pixelsPerUnit;
    const Vec2 a = corners[0].position;
    const Vec2 ab = corners[1].position - a;
    const Vec2 ac = corners[2].position - a;
    // Twice the area, with a sign for the winding. The divisions below cancel that sign, so both
    // windings are painted; a flat triangle would divide by zero.
    const float area = Cross(ab, ac);
    if (area == 0)
        return;
    const auto [left, right] = std::minmax({0.0F, ab.x, ac.x});
    const auto [top, bottom] = std::minmax({0.0F, ab.y, ac.y});
    // Cutting to the buffer lets triangles reach beyond it; the index below has no other check.
    const int lastRow = std::min(static_cast<int>(a.y + bottom), Rows - 1);
    const int lastColumn = std::min(static_cast<int>(a.x + right), Columns - 1);
    for (int y = std::max(static_cast<int>(a.y + top), 0); y <= lastRow; ++y) {
        for (int x = std::max(static_cast<int>(a.x + left), 0); x <= lastColumn; ++x) {
            const Vec2 p = Vec2{static_cast<float>(x) + 0.5F, static_cast<float>(y) + 0.5F} - a;
            // Shares of the second and third corner; the first gets the rest. With ab = (4, 0), ac
            // = (0, 4) and p = (1.5, 0.5) the area is 16, toB is 6 / 16 = 0.375, toC is 2 / 16 =
            // 0.125, and 0.5 remains.
            const float toB = Cross(p, ac) / area;
            const float toC = Cross(ab, p) / area;
            // Neighbours share an edge; its pixels belong to one of them.
            if (toB < 0 || toC < 0 || toB + toC >= 1)
                continue;
            const auto mix = [&](float Color::*part) {
                return corners[0].color.*part * (1 - toB - toC) + corners[1].color.*part * toB +
                       corners[2].color.*part * toC;
            };
            const float alpha = mix(&Color::a);
            Pixel& pixel = pixels[static_cast<std::size_t>(y) * Columns + static_cast<std::size_t>(x)];
            // The new colour is multiplied by its alpha, the old one already is. Alpha 0.5 painted
            // twice on an empty pixel gives 0.5, then 0.5 + 0.5 x 0.5 = 0.75.
            pixel = {mix(&Color::r) * alpha + pixel.r * (1 - alpha),
                     mix(&Color::g) * alpha + pixel.g * (1 - alpha),
                     mix(&Color::b) * alpha + pixel.b * (1 - alpha), alpha + pixel.a * (1 - alpha)};
        }
    }
}

/// Of what is shown: the middle, unless an elbow or a plait would be cut off there that fits in.
int Painter::FirstColumn() const
{
    constexpr int Margin = 4 * Fineness;
    constexpr int Middle = Spare * Fineness;
    // If nothing was painted, left stays at 2820 and right at 0, which allows the middle below.
    int left = Columns;
    int right = 0;
    for (std::size_t i = 0; i < pixels.size(); ++i) {
        if (pixels[i].a == 0)
            continue;
        const int column = static_cast<int>(i % Columns);
        left = std::min(left, column);
        right = std::max(right, column + 1);
    }
    // The window is 2280 columns wide. Starting after last would cut the left side, starting
    // before first the right one. Painted columns 200 to 2299 give last = 188 and first = 32, so
    // the window moves from 270 to 188. When first exceeds last, the figure is too wide and the
    // window stays in the middle.
    const int last = left - Margin;
    const int first = right + Margin - Width * Fineness;
    return first <= last ? std::clamp(Middle, first, last) : Middle;
}

engine::Bitmap Painter::Picture(int shrinking) const
{
    const int firstColumn = FirstColumn();
    engine::Bitmap picture{Width / shrinking, Height / shrinking, {}};
    const int fineness = Fineness * shrinking;
    const auto byte = [](float part) {
        return static_cast<std::uint8_t>(std::lround(std::clamp(part, 0.0F, 1.0F) * 255));
    };
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            Pixel sum;
            for (int i = 0; i < fineness * fineness; ++i) {
                const int row = y * fineness + i / fineness;
                const int column = firstColumn + x * fineness + i % fineness;
                const Pixel& p =
                    pixels[static_cast<std::size_t>(row) * Columns + static_cast<std::size_t>(column)];
                sum = {sum.r + p.r, sum.g + p.g, sum.b + p.b, sum.a + p.a};
            }
            // The sums are premultiplied, so dividing by the summed alpha restores the plain
            // colour and edges don't darken. Three opaque red samples among nine give red 3 / 3,
            // or 255, and alpha 3 / 9, or 85. The tiny minimum keeps empty pixels from dividing
            // zero by zero.
            const float whole = std::max(sum.a, 1e-6F);
            picture.pixels.insert(picture.pixels.end(),
                                  {byte(sum.r / whole), byte(sum.g / whole), byte(sum.b / whole),
                                   byte(sum.a / static_cast<float>(fineness * fineness))});
        }
    }
    return picture;
}

/// "exp_tease01" in "1-exp_tease01-quiet"
std::string_view ExpressionOf(std::string_view name)
{
    const std::size_t at = name.find("exp_");
    // Without a further dash the length is huge, and substr cuts it at the end of the name.
    return at == std::string_view::npos ? "" : name.substr(at, name.find('-', at) - at);
}

/// "13_2/4"
std::string Large(const std::string& name)
{
    int id = 0;
    int costume = 1;
    int shrinking = 1;
    // Reading stops at the first mismatch and the rest keeps its 1: "13-quiet" gives the id alone,
    // and "13/4" isn't shrunk, since a costume must stand before the slash.
    std::sscanf(name.c_str(), "%d_%d/%d", &id, &costume, &shrinking);
    return engine::ToBase64(
        MakePortrait(static_cast<std::uint32_t>(id), costume, shrinking, ViewOf(name), ExpressionOf(name))
            .EncodePng());
}

/// "13_2 Wave 0.4"
std::string Small(const std::string& name)
{
    int id = 0;
    int costume = 1;
    std::sscanf(name.c_str(), "%d_%d", &id, &costume);
    const std::size_t pose = name.find(' ');
    return SmallFigureSvg(static_cast<std::uint32_t>(id), costume,
                          pose == std::string::npos ? "Idle_Loop 0" : name.substr(pose));
}

/// The room that a text gives them tells their place and scale: whoever leaps, leans or has much hair reaches
/// out of it, and isn't cut off.
void ShowSmallOnes(std::string& svg)
{
    constexpr std::string_view image = "<image href=\"small:";
    constexpr std::string_view room = R"(<svg viewBox="-176 -182 352 440" overflow="visible")";
    for (std::size_t at = 0; (at = svg.find(image, at)) != std::string::npos;) {
        const std::size_t name = at + image.size();
        // The attributes between the name and "/>" move to the nested svg, so href must come first
        // and the image must close itself.
        const std::size_t place = svg.find('"', name) + 1;
        const std::size_t end = svg.find("/>", place);
        const std::string figure = std::string(room) + svg.substr(place, end - place) + ">" +
                                   Small(svg.substr(name, place - 1 - name)) + "</svg>";
        svg.replace(at, end + 2 - at, figure);
        at += figure.size();
    }
}

/// Many texts ask for the same.
std::string Embedded(const std::string& name)
{
    static std::mutex mutex;
    static std::map<std::string, std::string> made;
    {
        // Released before the drawing, so that a slow picture doesn't hold up other threads. Two
        // may then draw the same one; emplace keeps the first and drops the second.
        const std::lock_guard lock(mutex);
        if (const auto found = made.find(name); found != made.end())
            return found->second;
    }
    std::string picture = "data:image/png;base64," + Large(name);
    const std::lock_guard lock(mutex);
    return made.emplace(name, std::move(picture)).first->second;
}

} // namespace

engine::Bitmap MakePortrait(std::uint32_t id, int costume, int shrinking, Portrait view,
                            std::string_view expression)
{
    const bool hasHead = view != Portrait::Clothes;
    const auto puppet = engine::New<engine::Puppet>();
    puppet->SetAsset(engine::PuppetAsset::Read(
        MakePuppet(std::string(LookOf(id).name) + "_" + std::to_string(costume), hasHead)));
    // Skips parameters that the puppet lacks, so the same calls serve a puppet without a head.
    const auto set = [&](std::string_view parameter, float value) {
        if (const int place = puppet->Asset()->FindParameter(parameter); place >= 0)
            puppet->SetValue(place, value);
    };
    const engine::PuppetData::Motion* face = puppet->Asset()->FindMotion(expression);
    // Everybody smiles, each third with an open mouth.
    puppet->animated = engine::Lasting([&] {
        set("ParamMouthForm2", 1);
        set("ParamMouthOpenY", id % 3 == 1 && view == Portrait::Bust ? 0.7F : 0);
        set("ParamBrowLY", 0.35F);
        set("ParamBrowRY", 0.35F);
        // Later values replace earlier ones: the laugh comes after the smile, a named expression
        // after both, and Quiet closes the lips last, whatever the expression did.
        if (view == Portrait::Cheer)
            set("ParamMouthOpenY", 0.9F);
        if (face) {
            // The expression is held as it is at time 0. Its tracks carry the places of
            // parameters, so no search by name is needed.
            for (const engine::PuppetData::Motion::Track& track : face->tracks)
                puppet->SetValue(track.parameter, track.curve.At(0)[0]);
        }
        if (view == Portrait::Quiet)
            set("ParamMouthOpenY", 0);
        if (view != Portrait::Clothes && view != Portrait::Cheer)
            return;
        // Values and ArmParameters are matched by index and must keep the same order.
        const auto hold = [&](char side, std::string_view pose) {
            const ArmValues values = ArmValuesOf(FindArmPose(pose));
            for (std::size_t i = 0; i < values.size(); ++i)
                set(IdOf(ArmParameters[i], side), values[i]);
        };
        hold('L', view == Portrait::Cheer ? "up" : "swing");
        hold('R', view == Portrait::Cheer ? "hip" : "swing");
    });
    puppet->blinkInput.isEnabled = false;
    // No time passes, but this must come before BuildMesh for the mesh to show the pose.
    puppet->Advance(0);
    const Vec2 corner = view == Portrait::Clothes                           ? TopLeftOfClothes
                        : view == Portrait::Cheer || view == Portrait::Calm ? TopLeftFromTheHips
                                                                            : TopLeft;
    Painter painter(corner, puppet->Asset()->unit);
    puppet->BuildMesh(painter);
    return painter.Picture(shrinking);
}

std::string WithPortraits(std::string svg)
{
    ShowSmallOnes(svg);
    constexpr std::string_view start = "\"cast:";
    for (std::size_t at = 0; (at = svg.find(start, at)) != std::string::npos;) {
        const std::size_t name = at + start.size();
        const std::size_t end = svg.find('"', name);
        const std::string picture = Embedded(svg.substr(name, end - name));
        // Both quotes stay. The search goes on from the last character of the picture, and base64
        // contains no quote that could match.
        svg.replace(at + 1, end - at - 1, picture);
        at += picture.size();
    }
    return svg;
}

} // namespace cast
