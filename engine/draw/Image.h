#pragma once

#include "engine/draw/Graphic.h"

namespace engine {

/// Shows a sprite.
class Image : public Graphic
{
    COMPONENT(Image, Graphic, sprite, type, fillMethod, fillAmount, fillReversed, preserveAspect)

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
        Horizontal,
        Vertical,
        Radial
    };

    Sprite* GetSprite() const { return sprite.Get(); }
    void SetSprite(Own<Sprite> value);
    void SetSprite(std::string_view name) { SetSprite(Sprite::Load(name)); }
    void SetType(Type value);
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float value);
    void SetPreserveAspect(bool value);
    void SetNativeSize();

    void BuildMesh(MeshBuilder& mesh) override;

private:
    Own<Sprite> sprite;
    Type type = Type::Simple;
    FillMethod fillMethod = FillMethod::Horizontal;
    float fillAmount = 1;
    bool fillReversed = false;
    bool preserveAspect = false;
};

/// Shows a texture, such as a camera's picture or a movie.
class RawImage : public Graphic
{
    COMPONENT(RawImage, Graphic)

public:
    Texture* GetTexture() const { return texture.Get(); }
    void SetTexture(Own<Texture> value);
    void SetUvRect(const Rect& value);
    void BuildMesh(MeshBuilder& mesh) override;

private:
    Own<Texture> texture;
    Rect uvRect{0, 0, 1, 1};
};

/// A rounded box: panels, buttons, gauges, badges. No picture is needed for any of them.
class BoxGraphic : public Graphic
{
    COMPONENT(BoxGraphic, Graphic, radius, fill, fillCenter, fillEnd, gradientAngle, frame, frameEnd,
              frameWidth, shadow, shadowOffset, shadowBlur, highlight)

public:
    float radius = 20;
    Color fill;                   ///< The gradient's start; multiplied by the graphic's colour.
    Color fillCenter{0, 0, 0, 0}; ///< Unset (transparent): halfway between the ends.
    Color fillEnd{0, 0, 0, 0};    ///< Unset (transparent): as the start.
    float gradientAngle = 0;
    Color frame{0, 0, 0, 0};
    Color frameEnd{0, 0, 0, 0};
    float frameWidth = 0;
    Color shadow{0, 0, 0, 0};
    Vec2 shadowOffset{0, -6};
    float shadowBlur = 0;
    float highlight = 0;

    void BuildMesh(MeshBuilder& mesh) override;
};

/// Clips what lies below it to its rectangle.
class RectMask : public Component
{
    COMPONENT(RectMask, Component, softness)

public:
    Vec2 softness;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnRectChanged() override;
};

/// Clips what lies below it to the shape of the graphic on the same node.
class Mask : public Component
{
    COMPONENT(Mask, Component, showGraphic)

public:
    bool showGraphic = true;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

} // namespace engine
