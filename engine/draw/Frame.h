#pragma once

#include "engine/draw/DeviceMaterial.h"
#include "engine/draw/DrawOrder.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

/// Triangles that are drawn in one go.
struct DrawCall
{
    const DeviceMaterial* material = nullptr; ///< None is the common shader.
    Device::Handle texture = 0;               ///< Beside the atlas.
    Shader::Variant variant;
    Stencil stencil;
    bool writesColor = true;
    float cutoff = 0;
    std::uint32_t firstIndex = 0;
    std::uint32_t endIndex = 0;
    Rect place; ///< Around all that it draws, in pixels of the picture.

    bool IsLike(const DrawCall& other) const;
};

/// How a part of the world is seen in a picture.
struct Projection
{
    Rect area;
    Vec2 picture; ///< Its size in pixels.
    Rect ToPicture(const Rect& world) const
    {
        const Vec2 scale{picture.x / area.width, picture.y / area.height};
        return {(world.x - area.x) * scale.x, (world.y - area.y) * scale.y, world.width * scale.x,
                world.height * scale.y};
    }
    Rect ToWorld(const Rect& pixels) const
    {
        const Vec2 scale{area.width / picture.x, area.height / picture.y};
        return {area.x + pixels.x * scale.x, area.y + pixels.y * scale.y, pixels.width * scale.x,
                pixels.height * scale.y};
    }
};

/// Turns graphics into few draw calls with cheap pixels, and keeps them for the frames in which nothing
/// changes.
///
/// What doesn't overlap may be drawn in any order: then things of one kind go together, such as all names of
/// a list and all its pictures, and each call's shader does only what they need.
class Frame
{
public:
    explicit Frame(const DrawOrder& order) : order(order) {}

    void Clear();
    /// What follows is seen like this.
    void Look(const Projection& seen) { projection = seen; }
    /// Draws an item on top of all before it, and no more of it than can be seen in this part of the picture.
    /// The stencil is led to the item's masks first.
    void Add(const DrawItem& item, const Rect& place);
    /// Leaves all masks and completes the calls: what is added later comes later.
    void Finish();

    const std::vector<DeviceVertex>& Vertices() const { return vertices; }
    const std::vector<std::uint32_t>& Indices() const { return indices; }
    const std::vector<DrawCall>& Calls() const { return calls; }

    /// A square over the whole picture, as the first triangles of each frame.
    static constexpr std::uint32_t FullSquareIndices = 6;

private:
    /// Places on the picture, each number in a list of its own, so that many are compared at once.
    class Places
    {
    public:
        void Clear();
        void Add(const Rect& place);
        bool Overlap(const Rect& place) const;
        Rect Bounds() const;

    private:
        std::vector<float> left;
        std::vector<float> right;
        std::vector<float> bottom;
        std::vector<float> top;
    };
    /// A draw call that still grows.
    struct Batch
    {
        DrawCall call;
        std::vector<std::uint32_t> indices;
        Places places;
        float pixels = 0;
    };

    void AddSquare(const Rect& world, Paint paint);
    void SwitchMask(int to);
    void DrawMask(int mask, bool enters);
    void AddMesh(Graphic& graphic, const DrawCall& like, const Rect& place);
    Batch& BatchFor(const DrawCall& call, const Rect& place);
    void EndBatches();
    Stencil Inside(int mask) const;

    const DrawOrder& order;
    Projection projection;
    std::vector<DeviceVertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<DrawCall> calls;
    std::vector<std::unique_ptr<Batch>> batches; ///< The open ones in their order, then those to use again.
    std::size_t open = 0;
    int currentMask = -1;
};

/// Builds a graphic's mesh anew if needed and places it in the world. Gives whether that changed what it
/// draws.
struct PlaceResult
{
    bool isChanged = false;
    bool isRebuilt = false;
};
class GraphicPlacer
{
public:
    static PlaceResult Update(const DrawItem& item, const DrawOrder& order);
    static GraphicState& StateOf(const Graphic& graphic) { return *graphic.state; }
    /// A part of the world that it fills without letting anything through.
    static Rect SolidPart(const Graphic& graphic);
    static bool Shows(const Graphic& graphic, const DeviceTexture& texture);
    static bool MarksStencil(const Graphic& graphic);
    /// Another number whenever it would be drawn in another way.
    static std::uint64_t Look(const Graphic& graphic);

private:
    static void Build(Graphic& graphic);
    static void Place(Graphic& graphic, std::uint16_t clip, float opacity);
};

} // namespace engine
