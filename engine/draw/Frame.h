#pragma once

#include "engine/draw/DeviceMaterial.h"
#include "engine/draw/DrawOrder.h"

#include <cstdint>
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

    bool IsLike(const DrawCall& other) const;
};

/// Turns graphics into as few draw calls as their order allows, and keeps them for the frames in which
/// nothing changes.
class Frame
{
public:
    explicit Frame(const DrawOrder& order) : order(order) {}

    void Clear();
    /// Draws an item on top of all before it. The stencil is led to the item's masks first. One that fills
    /// much of the picture gets a draw call whose shader can do no more than the item needs.
    void Add(const DrawItem& item, bool isLarge);
    /// Leaves all masks; at the end of each picture.
    void LeaveMasks() { SwitchMask(-1); }
    /// The next item starts a new draw call.
    void Cut() { isCut = true; }

    const std::vector<DeviceVertex>& Vertices() const { return vertices; }
    const std::vector<std::uint32_t>& Indices() const { return indices; }
    const std::vector<DrawCall>& Calls() const { return calls; }

    /// A square over the whole picture, as the first triangles of each frame.
    static constexpr std::uint32_t FullSquareIndices = 6;

private:
    void SwitchMask(int to);
    void DrawMask(int mask, bool enters);
    void AddMesh(Graphic& graphic, const GraphicState& state, const DrawCall& like, bool isLarge);
    Stencil Inside(int mask) const;

    const DrawOrder& order;
    std::vector<DeviceVertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<DrawCall> calls;
    int currentMask = -1;
    bool isCut = true;
    bool isLastLarge = false;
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

private:
    static void Build(Graphic& graphic);
    static void Place(Graphic& graphic, std::uint16_t clip, float opacity);
};

} // namespace engine
