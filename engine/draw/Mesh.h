#pragma once

#include "engine/draw/Device.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Textures.h"

#include <bit>
#include <cstdint>
#include <vector>

namespace engine {

/// A number as records hold it.
inline std::uint32_t Bits(float value)
{
    return std::bit_cast<std::uint32_t>(value);
}
/// Two numbers as sixteen-bit floats in one word: eleven binary digits are enough for most.
std::uint32_t PackHalves(float low, float high);

/// The upright rectangle in a round corner's box leaves this part of the radius at each side.
constexpr float CornerOutside = 0.2929F;

/// The records that the shaders read, and which of their places are taken. Place 0 means "none".
class RecordStore
{
public:
    std::uint16_t Take();
    void GiveBack(std::uint16_t place) { free.push_back(place); }
    void Set(std::uint16_t place, const Record& record);
    const std::vector<Record>& All() const { return records; }
    /// Whether something was set since the last call.
    bool TakeChanged() { return std::exchange(changed, false); }
    static RecordStore& Get();

private:
    std::vector<Record> records{1};
    std::vector<std::uint16_t> free;
    bool changed = true;
};

/// A taken place among the records.
class RecordPlace
{
public:
    RecordPlace() = default;
    explicit RecordPlace(const Record& record) : place(RecordStore::Get().Take()) { Set(record); }
    RecordPlace(RecordPlace&& other) noexcept : place(std::exchange(other.place, std::uint16_t{0})) {}
    RecordPlace& operator=(RecordPlace&& other) noexcept
    {
        std::swap(place, other.place);
        return *this;
    }
    ~RecordPlace()
    {
        if (place)
            RecordStore::Get().GiveBack(place);
    }
    void Set(const Record& record);
    std::uint16_t Index() const { return place; }

private:
    std::uint16_t place = 0;
};

/// Triangles of one paint and texture.
struct MeshRun
{
    Paint paint = Paint::Color;
    Ref<DeviceTexture> texture;
    RecordPlace record;
    std::uint32_t firstVertex = 0;
    std::uint32_t endVertex = 0;
    std::uint32_t firstIndex = 0;
    std::uint32_t endIndex = 0;
    /// What it fills without letting anything through, unless its texture does; in the node's space.
    Rect solid;
    Rect bounds;          ///< In the world.
    bool isInBox = false; ///< What a box is filled with: no material puts a picture there.
};

/// What a graphic has built, in its node's space.
struct Mesh
{
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<MeshRun> runs;
};

/// Takes down what a graphic draws.
class MeshRecorder final : public MeshBuilder
{
public:
    explicit MeshRecorder(Mesh& mesh);

    void Begin(Texture* texture) override;
    void BeginGlyphs(Texture* texture, const GlyphStyle& style) override;
    void AddQuad(const Vertex (&corners)[4]) override;
    void AddTriangles(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices) override;
    void AddBox(const Box& box) override;
    void Finish();

private:
    void EndRun();
    void StartRun(Paint paint, Texture* texture, const Record* record);
    void AddIndices(std::uint32_t first);

    Mesh& mesh;
    std::size_t usedRuns = 0;
};

/// The renderer's notes on a graphic: its mesh, and the same placed in the world.
struct GraphicState
{
    Mesh mesh;
    std::vector<DeviceVertex> placed;
    Rect bounds; ///< In the world.
    bool isMeshOld = true;
    bool isPlaceOld = true;
    std::uint32_t placeVersion = 0;
    std::uint32_t textureVersion = 0;
    std::uint16_t clip = 0;
    float opacity = 1;
    std::uint32_t version = 0; ///< Another one, unlike all others, whenever it was placed anew.
};

} // namespace engine
