#pragma once

#include "engine/draw/Material.h"
#include "engine/scene/Node.h"

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

class Canvas;

/// A corner of what is drawn. The common shader reads `mode`: what else stands here depends on it.
struct Vertex
{
    Vec2 position; ///< In the node's own space.
    Vec2 uv;       ///< In the texture, or the place in the shape, in units.
    Vec2 uv1;      ///< 0 to 1 over the whole graphic.
    Color color;
};

/// What a graphic fills when it is asked for its shape. Runs are drawn in the order of their start; a run has
/// one texture, or is a rounded box.
class MeshBuilder
{
public:
    virtual ~MeshBuilder() = default;

    /// Starts a run of triangles over a texture (none: plain colour).
    virtual void Begin(Texture* texture) = 0;
    /// Starts a run over a page of distances to glyph edges (see `Texture::MakeDistances`), in the vertices'
    /// colours. Outlines and shadows are runs of their own below the letters, so no letter covers its
    /// neighbour. Lengths are texels of that page.
    struct GlyphStyle
    {
        float range = 0;    ///< The distance that the values 0 to 255 span; the edge lies in the middle.
        float dilate = 0;   ///< Moves the edge outwards.
        float softness = 0; ///< The edge fades over this width, at least over one pixel of the screen.
    };
    virtual void BeginGlyphs(Texture* texture, const GlyphStyle& style) = 0;
    virtual void
    AddQuad(const Vertex (&corners)[4]) = 0; ///< Lower left, upper left, upper right, lower right.
    virtual void AddTriangles(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices) = 0;
    void AddRect(const Rect& place, const Rect& uv, const Color& color);

    /// A rounded box from its signed distance: fill gradient, frame, soft shadow, a hairline of light above.
    struct Box
    {
        Rect place;
        float radius[4] = {0, 0, 0, 0}; ///< Lower left, upper left, upper right, lower right.
        Color fill[3];                  ///< Along the gradient; equal colours for a plain fill.
        float stops[3] = {0, 0.5F, 1};
        float gradientAngle = 0; ///< Degrees; 0 runs from left to right, 90 upwards.
        Color frame{0, 0, 0, 0};
        Color frameEnd{0, 0, 0, 0}; ///< The frame's colour at the gradient's end.
        float frameWidth = 0;
        Color shadow{0, 0, 0, 0};
        Vec2 shadowOffset;
        float shadowBlur = 0;
        float highlight = 0; ///< Strength of the light on the upper edge.
    };
    virtual void AddBox(const Box& box) = 0;
};

/// The base of everything that is drawn: images, boxes, labels, particles, character models.
///
/// A graphic belongs to the nearest canvas above it and is drawn in tree order there, or, where it has a
/// sorting of its own (sprites of the game world), by layer and order among the canvases.
class Graphic : public Component
{
    COMPONENT_BASE(Graphic, Component, color, raycastTarget)

public:
    const Color& GetColor() const { return color; }
    void SetColor(const Color& value);
    void SetAlpha(float alpha) { SetColor(color.WithAlpha(alpha)); }
    /// None is the common shader.
    Material* GetMaterial() const { return material.Get(); }
    void SetMaterial(Own<Material> value);
    /// A copy of its material that only this graphic has; for animating properties.
    Material& OwnMaterial();

    /// Whether it catches touches, and where within its rectangle.
    bool IsRaycastTarget() const { return raycastTarget; }
    void SetRaycastTarget(bool value) { raycastTarget = value; }
    virtual bool IsHit(Vec2 local) const;
    float raycastPadding[4] = {0, 0, 0, 0}; ///< Left, bottom, right, top; positive shrinks.

    /// Drawn by layer and order instead of its place in a canvas.
    void SetSorting(std::string_view layer, int order);

    /// Fills the mesh in the node's own space. Called when `SetDirty` was, not every frame.
    virtual void BuildMesh(MeshBuilder& mesh) = 0;
    /// The mesh is built anew before the next drawing.
    void SetDirty();

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnRectChanged() override { SetDirty(); }
    void OnGroupChanged() override;
    void OnDestroy() override;

    Color color;
    bool raycastTarget = true;

private:
    friend class Renderer;
    Own<Material> material;
    bool ownsMaterial = false;
    void* drawState = nullptr; ///< The renderer's own notes on this graphic.
};

} // namespace engine
