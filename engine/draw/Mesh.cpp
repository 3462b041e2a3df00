/*
 * Records what a graphic draws as vertices and indices, split into runs of one paint and texture.
 * A MeshRecorder empties the mesh, each Begin closes the run before and opens the next, and Finish
 * must come last to close the final one. Styled runs hold a place in the one RecordStore that all
 * meshes share; the place returns to the store when its run goes away or no longer needs it.
 */
#include "engine/draw/Mesh.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace engine {

namespace {

// Moves the exponent from a bias of 127 to one of 15, hence 112: for 1.0 it is 127 - 112 = 15,
// which gives 0x3C00. Anything smaller than 2^-14 becomes a zero with its sign, and from 65536 on
// the result is 0x7BFF, which is 65504.
std::uint32_t Half(float value)
{
    const std::uint32_t bits = Bits(value);
    const std::uint32_t sign = bits >> 16 & 0x8000U;
    const int exponent = static_cast<int>(bits >> 23 & 255U) - 112;
    if (exponent <= 0)
        return sign;
    if (exponent >= 31)
        return sign | 0x7BFFU;
    // The highest bit that is cut off rounds up. The sum may carry into the exponent, which is
    // right: 0x3FFF + 1 is 0x4000, exactly 2.0.
    return sign + ((static_cast<std::uint32_t>(exponent) << 10 | (bits >> 13 & 1023U)) + (bits >> 12 & 1U));
}

/// What a single upright rectangle of triangles fills.
Rect SolidPart(std::span<const Vertex> corners)
{
    // Expects the corners in AddRect's order: lower left, upper left, upper right, lower right. An
    // empty result means that nothing is known to be covered, as for mirrored or translucent
    // rectangles.
    if (corners.size() != 4)
        return {};
    const Vec2 min = corners[0].position;
    const Vec2 max = corners[2].position;
    const bool isUpright =
        corners[1].position == Vec2{min.x, max.y} && corners[3].position == Vec2{max.x, min.y};
    const bool isOpaque = std::ranges::all_of(corners, [](const Vertex& v) { return v.color.a >= 1; });
    if (!isUpright || !isOpaque || max.x <= min.x || max.y <= min.y)
        return {};
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

Record GlyphRecord(const MeshBuilder::GlyphStyle& style)
{
    return {{Bits(style.range), Bits(style.dilate), Bits(style.softness)}};
}

} // namespace

std::uint32_t PackHalves(float low, float high)
{
    return Half(low) | Half(high) << 16;
}

RecordStore& RecordStore::Get()
{
    static RecordStore store;
    return store;
}

std::uint16_t RecordStore::Take()
{
    // A returned place still holds its old record until Set is called.
    if (!free.empty()) {
        const std::uint16_t place = free.back();
        free.pop_back();
        return place;
    }
    // Places have sixteen bits: with 65536 records the last one is 65535, and another wouldn't
    // fit.
    if (records.size() > 0xFFFF)
        throw std::runtime_error("too many styled shapes are on the screen");
    records.emplace_back();
    return static_cast<std::uint16_t>(records.size() - 1);
}

void RecordStore::Set(std::uint16_t place, const Record& record)
{
    // An equal record doesn't count as a change.
    if (records[place] == record)
        return;
    records[place] = record;
    changed = true;
}

void RecordPlace::Set(const Record& record)
{
    // The place is taken on first use and then kept, so later calls overwrite the same record.
    if (!place)
        place = RecordStore::Get().Take();
    RecordStore::Get().Set(place, record);
}

void MeshBuilder::AddRect(const Rect& place, const Rect& uv, const Color& color)
{
    const auto corner = [&](float x, float y) {
        return Vertex{
            place.Min() + place.Size() * Vec2{x, y}, uv.Min() + uv.Size() * Vec2{x, y}, {x, y}, color};
    };
    AddQuad({corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)});
}

MeshRecorder::MeshRecorder(Mesh& mesh) : mesh(mesh)
{
    // The runs stay, since StartRun uses them again; Finish drops those left over.
    mesh.vertices.clear();
    mesh.indices.clear();
}

void MeshRecorder::StartRun(Paint paint, Texture* texture, const Record* record)
{
    // Must come before anything is added, because the old run ends where the vertices and indices
    // end now.
    EndRun();
    if (usedRuns == mesh.runs.size())
        mesh.runs.emplace_back();
    // Runs of the mesh before are used again, with their places among the records.
    MeshRun& run = mesh.runs[usedRuns++];
    run.paint = paint;
    run.texture = static_cast<DeviceTexture*>(texture);
    run.firstVertex = static_cast<std::uint32_t>(mesh.vertices.size());
    run.firstIndex = static_cast<std::uint32_t>(mesh.indices.size());
    run.solid = {};
    run.isInBox = false;
    // Assigning an empty place swaps it with the old one, and the temporary gives that back to the
    // store as it is destroyed.
    if (record)
        run.record.Set(*record);
    else
        run.record = {};
}

void MeshRecorder::Begin(Texture* texture)
{
    StartRun(texture ? Paint::Own : Paint::Color, texture, nullptr);
}

void MeshRecorder::BeginGlyphs(Texture* texture, const GlyphStyle& style)
{
    const Record record = GlyphRecord(style);
    StartRun(Paint::Glyph, texture, &record);
}

void MeshRecorder::AddIndices(std::uint32_t first)
{
    // Two triangles that share the diagonal from the first corner to the third: with first = 4
    // they are 4, 5, 6 and 4, 6, 7.
    for (const std::uint32_t i : {0U, 1U, 2U, 0U, 2U, 3U})
        mesh.indices.push_back(first + i);
}

void MeshRecorder::AddQuad(const Vertex (&corners)[4])
{
    // Without a Begin, the shapes go into a run of plain colour.
    if (usedRuns == 0)
        Begin(nullptr);
    // The indices come first, while the number of vertices is still the index of the first new
    // corner.
    AddIndices(static_cast<std::uint32_t>(mesh.vertices.size()));
    mesh.vertices.insert(mesh.vertices.end(), std::begin(corners), std::end(corners));
}

void MeshRecorder::AddTriangles(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices)
{
    if (usedRuns == 0)
        Begin(nullptr);
    const auto first = static_cast<std::uint32_t>(mesh.vertices.size());
    // Checked before the lists grow, so a throw leaves no half-added triangles. The test for
    // emptiness is needed because an empty range has no maximum.
    if (!indices.empty() && std::ranges::max(indices) >= vertices.size())
        throw std::out_of_range("a triangle names a corner that isn't there");
    const std::size_t firstIndex = mesh.indices.size();
    mesh.indices.resize(firstIndex + indices.size());
    std::ranges::transform(indices, mesh.indices.begin() + static_cast<std::ptrdiff_t>(firstIndex),
                           [first](std::uint16_t index) { return first + index; });
    mesh.vertices.insert(mesh.vertices.end(), vertices.begin(), vertices.end());
}

void MeshRecorder::Finish()
{
    EndRun();
    // Cuts off runs of a longer mesh before, which also returns their record places.
    mesh.runs.resize(usedRuns);
}

void MeshRecorder::EndRun()
{
    if (usedRuns == 0)
        return;
    MeshRun& run = mesh.runs[usedRuns - 1];
    run.endVertex = static_cast<std::uint32_t>(mesh.vertices.size());
    run.endIndex = static_cast<std::uint32_t>(mesh.indices.size());
    constexpr int IndicesOfRectangle = 6;
    // Six indices are one quad. Other runs keep the empty rectangle that StartRun gave them.
    if ((run.paint == Paint::Color || run.paint == Paint::Own) &&
        run.endIndex - run.firstIndex == IndicesOfRectangle)
        run.solid = SolidPart(std::span(mesh.vertices).subspan(run.firstVertex));
}

} // namespace engine
