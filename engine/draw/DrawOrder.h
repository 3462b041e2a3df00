#pragma once

#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/draw/Mesh.h"

#include <vector>

namespace engine {

/// A rectangle, maybe with round corners, that clips what lies below its node.
struct ClipArea
{
    const Node* node = nullptr;
    Vec2 softness;
    float radius = 0;
    int parent = -1;
    std::uint32_t seenPlace = 0;
    std::uint32_t seenParent = 0;
    std::uint32_t version = 0; ///< Rises when it moves.
    std::uint64_t look = 0;    ///< Another one when it clips in another way.
    Rect bounds;               ///< What it leaves visible, in the world.
    Rect untouched;            ///< Where it changes nothing.
    bool Cuts(const Rect& place) const
    {
        return !untouched.Contains(place.Min()) || !untouched.Contains(place.Min() + place.Size());
    }

    /// One of the shapes that take part in the clipping: this one, and those above it that matter still.
    struct Shape
    {
        Affine toLocal; ///< From the world to a space with the shape's centre as its origin.
        Vec2 halfSize;
        Vec2 softness;
        float radius = 0;
    };
    std::vector<Shape> shapes;
    RecordPlace records[2];
};

/// A graphic whose shape clips what lies below its node, by way of the stencil.
struct MaskArea
{
    Graphic* graphic = nullptr;
    int parent = -1;
    int depth = 1;
    float cutoff = 0;
};

/// The masks of a node, and what they looked like when the order was collected.
struct SeenMasks
{
    const RectMask* rectMask = nullptr;
    const Mask* mask = nullptr;
    const Graphic* shape = nullptr; ///< The mask's.

    struct Look
    {
        Vec2 softness;
        float radius = -1; ///< Below 0 for a shape that is no rounded box.
        float cutoff = 0;
        bool showsGraphic = true;
        bool operator==(const Look&) const = default;
    };
    Look look;
    Look Now() const;
};

struct DrawItem
{
    Graphic* graphic = nullptr;
    std::uint64_t key = 0; ///< Layer, order, canvas.
    std::uint32_t place = 0;
    int clip = -1;
    int mask = -1;
    float opacity = 1;
    const Camera* camera = nullptr; ///< The canvas's; none for the world, which all cameras see.
    bool isOverlay = false;         ///< On a canvas above all cameras.
    bool isVisible = true;          ///< Or a mask's shape that isn't shown itself.
    bool isMaskShape = false;
    bool catchesTouches = true;
};

/// Everything that can be drawn or touched, back to front. It is collected anew when something came, went or
/// changed its place in the order.
class DrawOrder
{
public:
    /// Something about the order has changed: the next look at it collects it anew.
    static void MarkChanged() { isOld = true; }
    /// Sorts by layer, then by order, then by which canvas came first.
    static std::uint64_t Key(std::string_view layer, int order, std::uint32_t group);

    void Refresh();
    const std::vector<DrawItem>& Items() const { return items; }
    const std::vector<ClipArea>& Clips() const { return clips; }
    /// Rises when it was collected anew or a mask has moved.
    std::uint32_t Version() const { return version; }
    const std::vector<MaskArea>& Masks() const { return masks; }

private:
    struct Context;
    struct Found;
    void Collect();
    bool HaveMasksChanged() const;
    void UpdateClips();
    void Visit(const Node& node, Context context);
    void EnterCanvas(const Canvas& canvas, Context& context);
    DrawItem& Add(Graphic& graphic, const Context& context);
    int AddClip(const Node& node, Vec2 softness, float radius, int parent);

    inline static bool isOld = true;
    std::uint32_t seenOrder = 0;
    std::uint32_t version = 0;
    std::uint32_t groups = 0;
    std::vector<DrawItem> items;
    std::vector<ClipArea> clips; ///< Kept from one collection to the next, for their records.
    std::size_t clipCount = 0;
    std::vector<MaskArea> masks;
    std::vector<SeenMasks> seenMasks;
};

} // namespace engine
