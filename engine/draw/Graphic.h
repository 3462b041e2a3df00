#pragma once

#include "engine/draw/Material.h"
#include "engine/scene/Node.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine {

struct GraphicState;

/// A corner of what is drawn.
struct Vertex
{
    Vec2 position; ///< In the node's own space.
    Vec2 uv;       ///< In the texture: (0, 0) is its lower left corner, (1, 1) the upper right one.
    Vec2 uv1;      ///< 0 to 1 over the whole graphic, from its lower left corner.
    Color color;   ///< Without the alpha of the graphic and of the groups above it.
};

/// What a graphic fills when it is asked for its shape. Runs are drawn in the order of their start; a run has
/// one texture, or is a rounded box.
class MeshBuilder
{
public:
    virtual ~MeshBuilder() = default;

    /// Starts a run of triangles over a texture (none: plain colour).
    virtual void Begin(Texture* texture = nullptr) = 0;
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
        float highlightWidth = 1.5F;
    };
    virtual void AddBox(const Box& box) = 0;
};

/// A component that changes the shape of the graphics on its node: slants, second texture coordinates.
class IMeshEffect
{
public:
    virtual ~IMeshEffect() = default;
    virtual void ModifyMesh(std::vector<Vertex>& vertices) = 0;
};

/// The base of everything that is drawn: images, boxes, labels, particles, character models.
///
/// A graphic belongs to the nearest canvas above it and is drawn in tree order there. With a sorting of its
/// own, or outside of all canvases (the game's world), it is drawn by layer and order among the canvases.
class Graphic : public Component
{
    COMPONENT_BASE(Graphic, Component, color, raycastTarget, additive, sortingLayer, sortingOrder)

public:
    Graphic();
    ~Graphic() override;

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
    void SetRaycastTarget(bool value);
    virtual bool IsHit(Vec2 local) const;
    float raycastPadding[4] = {0, 0, 0, 0}; ///< Left, bottom, right, top; positive shrinks.

    /// Adds its light to what lies behind instead of covering it.
    void SetAdditive(bool value);

    /// Drawn by layer and order instead of its place in a canvas; an empty layer gives the place back.
    void SetSorting(std::string_view layer, int order);
    const std::string& SortingLayer() const { return sortingLayer; }
    int SortingOrder() const { return sortingOrder; }

    /// Fills the mesh in the node's own space. Called when `SetDirty` was, not every frame. The colour's
    /// red, green and blue are the graphic's own business; its alpha is multiplied in afterwards, so that
    /// fading costs no new mesh.
    virtual void BuildMesh(MeshBuilder& mesh) = 0;
    /// The mesh is built anew before the next drawing.
    void SetDirty();

    /// Whether its shape is a rectangle with corners of one radius: then it clips smoothly as a mask.
    virtual bool IsRoundedRect(float& /*radius*/) const { return false; }

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnRectChanged() override { SetDirty(); }

    Color color;
    bool raycastTarget = true;

private:
    friend class GraphicPlacer;
    Own<Material> material;
    bool ownsMaterial = false;
    bool additive = false;
    std::string sortingLayer;
    int sortingOrder = 0;
    std::unique_ptr<GraphicState> state; ///< The renderer's own notes on this graphic.
};

} // namespace engine
