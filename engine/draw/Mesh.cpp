#include "engine/draw/Mesh.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <stdexcept>

namespace engine {

namespace {

std::uint32_t Bits(float value)
{
    return std::bit_cast<std::uint32_t>(value);
}

std::uint32_t Half(float value)
{
    const std::uint32_t bits = Bits(value);
    const std::uint32_t sign = bits >> 16 & 0x8000U;
    const int exponent = static_cast<int>(bits >> 23 & 255U) - 112;
    if (exponent <= 0)
        return sign;
    if (exponent >= 31)
        return sign | 0x7BFFU;
    return sign + ((static_cast<std::uint32_t>(exponent) << 10 | (bits >> 13 & 1023U)) + (bits >> 12 & 1U));
}

std::uint32_t Byte(float value)
{
    return static_cast<std::uint32_t>(std::clamp(value, 0.0F, 1.0F) * 255 + 0.5F);
}

std::uint32_t Pack(const Color& color)
{
    return Byte(color.r) | Byte(color.g) << 8 | Byte(color.b) << 16 | Byte(color.a) << 24;
}

/// The gradient runs through the whole box at its angle: from the corner that is first reached to the last.
Vec2 GradientAxis(Vec2 size, float angle)
{
    const Vec2 direction{std::cos(ToRadians(angle)), std::sin(ToRadians(angle))};
    const float length = std::abs(size.x * direction.x) + std::abs(size.y * direction.y);
    return length > 0 ? direction / length : Vec2{};
}

Record BoxRecord(const MeshBuilder::Box& box)
{
    const Vec2 size = box.place.Size();
    const Vec2 axis = GradientAxis(size, box.gradientAngle);
    const float most = std::min(size.x, size.y) / 2;
    const auto radius = [&](int corner) { return std::min(box.radius[corner], most); };
    Record record;
    std::uint32_t* w = record.words;
    w[0] = Bits(size.x / 2);
    w[1] = Bits(size.y / 2);
    w[2] = Bits(box.frameWidth);
    w[3] = Bits(box.shadowBlur / 2); // The blur reaches two standard deviations.
    w[4] = PackHalves(radius(0), radius(1));
    w[5] = PackHalves(radius(2), radius(3));
    w[6] = PackHalves(box.shadowOffset.x, box.shadowOffset.y);
    w[7] = PackHalves(axis.x, axis.y);
    for (int i = 0; i < 3; ++i)
        w[8 + i] = Pack(box.fill[i]);
    w[11] = Pack(box.frame);
    w[12] = Pack(box.frameEnd);
    w[13] = Pack(box.shadow);
    w[14] =
        Byte(box.stops[0]) | Byte(box.stops[1]) << 8 | Byte(box.stops[2]) << 16 | Byte(box.highlight) << 24;
    w[15] = PackHalves(box.highlightWidth, 0);
    return record;
}

/// What a box fills without its round corners.
Rect SolidPart(const MeshBuilder::Box& box)
{
    const auto isOpaque = [](const Color& color) { return color.a >= 1; };
    if (!std::ranges::all_of(box.fill, isOpaque))
        return {};
    const float radius =
        std::min(std::ranges::max(box.radius), std::min(box.place.width, box.place.height) / 2);
    const float corner = radius * CornerOutside;
    return {box.place.x + corner, box.place.y + corner, box.place.width - 2 * corner,
            box.place.height - 2 * corner};
}

/// What a single upright rectangle of triangles fills.
Rect SolidPart(std::span<const Vertex> corners)
{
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
    if (!free.empty()) {
        const std::uint16_t place = free.back();
        free.pop_back();
        return place;
    }
    if (records.size() > 0xFFFF)
        throw std::runtime_error("too many styled shapes are on the screen");
    records.emplace_back();
    return static_cast<std::uint16_t>(records.size() - 1);
}

void RecordStore::Set(std::uint16_t place, const Record& record)
{
    if (records[place] == record)
        return;
    records[place] = record;
    changed = true;
}

void RecordPlace::Set(const Record& record)
{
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
    mesh.vertices.clear();
    mesh.indices.clear();
}

void MeshRecorder::StartRun(Paint paint, Texture* texture, const Record* record)
{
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
    for (const std::uint32_t i : {0U, 1U, 2U, 0U, 2U, 3U})
        mesh.indices.push_back(first + i);
}

void MeshRecorder::AddQuad(const Vertex (&corners)[4])
{
    if (usedRuns == 0)
        Begin(nullptr);
    AddIndices(static_cast<std::uint32_t>(mesh.vertices.size()));
    mesh.vertices.insert(mesh.vertices.end(), std::begin(corners), std::end(corners));
}

void MeshRecorder::AddTriangles(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices)
{
    if (usedRuns == 0)
        Begin(nullptr);
    const auto first = static_cast<std::uint32_t>(mesh.vertices.size());
    for (const std::uint16_t index : indices) {
        if (index >= vertices.size())
            throw std::out_of_range("a triangle names a corner that isn't there");
        mesh.indices.push_back(first + index);
    }
    mesh.vertices.insert(mesh.vertices.end(), vertices.begin(), vertices.end());
}

void MeshRecorder::AddBox(const Box& box)
{
    if (box.place.width <= 0 || box.place.height <= 0)
        return;
    const Record record = BoxRecord(box);
    StartRun(Paint::Box, nullptr, &record);
    // A little more than the box, for its soft edge, and as much as its shadow needs.
    float left = 1;
    float bottom = 1;
    float right = 1;
    float top = 1;
    if (box.shadow.a > 0) {
        const float reach = box.shadowBlur * 1.25F + 1;
        left += std::max(0.0F, reach - box.shadowOffset.x);
        right += std::max(0.0F, reach + box.shadowOffset.x);
        bottom += std::max(0.0F, reach - box.shadowOffset.y);
        top += std::max(0.0F, reach + box.shadowOffset.y);
    }
    const Vec2 size = box.place.Size();
    const auto corner = [&](float x, float y) {
        const Vec2 fromCenter = Vec2{x, y} - size / 2;
        return Vertex{box.place.Min() + Vec2{x, y}, fromCenter, {x / size.x, y / size.y}, Color{}};
    };
    AddQuad({corner(-left, -bottom), corner(-left, size.y + top), corner(size.x + right, size.y + top),
             corner(size.x + right, -bottom)});
    mesh.runs[usedRuns - 1].solid = SolidPart(box);
}

void MeshRecorder::Finish()
{
    EndRun();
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
    if ((run.paint == Paint::Color || run.paint == Paint::Own) &&
        run.endIndex - run.firstIndex == IndicesOfRectangle)
        run.solid = SolidPart(std::span(mesh.vertices).subspan(run.firstVertex));
}

} // namespace engine
