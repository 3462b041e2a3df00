#pragma once

#include "engine/draw/Graphic.h"

namespace engine {

/// Shows a sprite in its node's rectangle. Without one it is a plain rectangle.
class Image : public Graphic
{
    COMPONENT(Image, Graphic, sprite, type, fillMethod, fillAmount, fillReversed, fillStart, preserveAspect)

public:
    enum class Type
    {
        Simple,
        Sliced,
        Tiled,
        Filled
    };
    enum class FillMethod
    {
        Horizontal, ///< From the left.
        Vertical,   ///< From the bottom.
        Radial      ///< Clockwise around the centre.
    };

    Sprite* GetSprite() const { return sprite.Get(); }
    void SetSprite(Own<Sprite> value);
    void SetSprite(std::string_view name) { SetSprite(Sprite::Load(name)); }
    Type GetType() const { return type; }
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float value);
    /// Gives the node the size that the sprite was drawn for.
    void SetNativeSize();

    void BuildMesh(MeshBuilder& mesh) override;
    bool IsRoundedRect(float& radius) const override;

private:
    Rect Place() const;
    void AddSliced(MeshBuilder& mesh, const Rect& place, const Color& tint) const;
    void AddTiled(MeshBuilder& mesh, const Rect& place, const Color& tint) const;
    void AddFilled(MeshBuilder& mesh, const Rect& place, const Color& tint) const;
    void AddRadial(MeshBuilder& mesh, const Rect& place, const Rect& uv, const Color& tint) const;

    Own<Sprite> sprite;
    Type type = Type::Simple;
    FillMethod fillMethod = FillMethod::Horizontal;
    float fillAmount = 1;
    bool fillReversed = false;
    float fillStart = 0; ///< Degrees from the top at which a radial filling starts.
    bool preserveAspect = false;
};

/// Shows a texture, such as a camera's picture or a movie.
class RawImage : public Graphic
{
    COMPONENT(RawImage, Graphic)

public:
    Texture* GetTexture() const { return texture.Get(); }
    void SetTexture(Own<Texture> value);
    void BuildMesh(MeshBuilder& mesh) override;

private:
    Own<Texture> texture;
};

/// A picture in the game's world: it has its sprite's size, around the node's origin, and its own sorting.
class WorldSprite : public Graphic
{
    COMPONENT(WorldSprite, Graphic, sprite, unitsPerWorldUnit, flipX, flipY)

public:
    Sprite* GetSprite() const { return sprite.Get(); }
    void SetSprite(Own<Sprite> value);
    void SetSprite(std::string_view name) { SetSprite(Sprite::Load(name)); }
    /// What it fills, in the node's space.
    Rect Bounds() const;

    void BuildMesh(MeshBuilder& mesh) override;
    bool IsHit(Vec2 local) const override;

private:
    Own<Sprite> sprite;
    float unitsPerWorldUnit = 100; ///< A sprite of this size in layout units is one unit large in the world.
    bool flipX = false;
    bool flipY = false;
};

/// A rounded box: panels, buttons, gauges, badges. No picture is needed for any of them.
class BoxGraphic : public Graphic
{
    COMPONENT(BoxGraphic, Graphic, radius, radiusLeft, radiusRight, fill, fillCenter, fillEnd, stops,
              centerStop, gradientAngle, frame, frameEnd, frameWidth, shadow, shadowOffset, shadowBlur,
              highlight, highlightWidth)

public:
    // After a change from code call `SetDirty`.
    float radius = 20;
    Vec2 radiusLeft{-1, -1};      ///< Of the lower and the upper corner, where they differ from `radius`.
    Vec2 radiusRight{-1, -1};     ///< The same on the right.
    Color fill;                   ///< The gradient's start; multiplied by the graphic's colour.
    Color fillCenter{0, 0, 0, 0}; ///< Unset (transparent): on the way between the ends.
    Color fillEnd{0, 0, 0, 0};    ///< Unset (transparent): as the start.
    Vec2 stops{0, 1};             ///< Where along the box the gradient starts and ends.
    float centerStop = 0.5F;
    float gradientAngle = 0; ///< Degrees; 0 runs from left to right, 90 upwards.
    Color frame{0, 0, 0, 0};
    Color frameEnd{0, 0, 0, 0}; ///< Unset (transparent): as `frame`.
    float frameWidth = 0;
    Color shadow{0, 0, 0, 0};
    Vec2 shadowOffset{0, -6};
    float shadowBlur = 0;
    float highlight = 0; ///< Strength of the light along the upper edge.
    float highlightWidth = 1.5F;

    void BuildMesh(MeshBuilder& mesh) override;
    bool IsRoundedRect(float& cornerRadius) const override;
};

/// Clips what lies below it to its rectangle.
class RectMask : public Component
{
    COMPONENT(RectMask, Component, softness)

public:
    RectMask() : Component(Role::RectMask) {}

    Vec2 softness; ///< Over how many units it fades out at its sides, and at top and bottom.

protected:
    void OnEnable() override;
    void OnDisable() override;
};

/// Clips what lies below it to the shape of the graphic on the same node. Boxes and plain rectangles clip
/// smoothly; pictures clip where they are more transparent than `cutoff`.
class Mask : public Component
{
    COMPONENT(Mask, Component, showGraphic, cutoff)

public:
    Mask() : Component(Role::Mask) {}

    bool showGraphic = true;
    float cutoff = 0.5F;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

} // namespace engine
