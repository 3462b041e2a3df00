#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Frame.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Textures.h"

#include <span>
#include <vector>

namespace engine {

/// What is drawn by one camera, or by none: the canvases above all cameras.
struct View
{
    const Camera* camera = nullptr;
    bool Shows(const DrawItem& item) const;
    Rect Area(Vec2 screen) const;
};
/// A camera and its stack, from back to front; on the screen also the canvases above all cameras.
std::vector<View> ViewsOf(const Camera* base, bool isScreen);

/// Something on the way to a picture.
struct Sight
{
    enum class Kind
    {
        Look, ///< What follows is seen from this view.
        Item,
        Pass
    };
    Kind kind = Kind::Look;
    View view;
    const DrawItem* item = nullptr;
    RenderPass* pass = nullptr;
    Rect place; ///< What can be seen of the item at most, in pixels of the picture.
    bool isHidden = false;
};

/// All that makes up a picture, back to front. What opaque things in front of it hide needn't be drawn.
class Sights
{
public:
    /// What is seen from `ViewsOf` this camera.
    void Collect(const DrawOrder& order, std::span<const Own<RenderPass>> passes, const Camera* base,
                 bool isScreen, Vec2 pictureSize);
    const std::vector<Sight>& All() const { return sights; }
    /// How a view shows the world in this picture.
    Projection Of(const View& view) const { return {view.Area(size), size}; }
    /// The part of the picture in which something is drawn.
    Rect DrawnPart() const;
    /// The last pass that leaves nothing of what lies behind it as it was, or none.
    const Sight* LastCover() const;
    bool Shows(const DeviceTexture& texture) const;
    /// Whether it is shown behind the last cover only.
    bool ShowsBehind(const DeviceTexture& texture) const;
    /// Whether a texture is shown here only, and by nothing that can be seen.
    bool HidesAll(const DeviceTexture& texture) const;

private:
    void AddView(const View& view, std::span<const Own<RenderPass>> passes);
    void FindHidden();
    Rect VisiblePart(const DrawItem& item) const;
    Rect SolidPart(const Sight& sight) const;

    const DrawOrder* order = nullptr;
    Vec2 size;
    std::vector<Sight> sights;
};

/// Where a pass lies among the items.
std::uint64_t PassKey(const RenderPass& pass);

} // namespace engine
