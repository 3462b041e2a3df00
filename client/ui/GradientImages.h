#pragma once

#include "client/frame/GradientUtil.h"
#include "client/frame/Mvp.h"
#include "engine/draw/Graphic.h"

#include <vector>

namespace k7n {

/// Paints the graphic on its node with a gradient of two to six colours, and may slant it. After a change
/// from code call `ForceValidate`.
class GradientImageBase : public engine::Component, public engine::IMeshEffect
{
    COMPONENT_BASE(GradientImageBase)

public:
    enum class ColorType : std::int32_t
    {
        TwoColor,
        ThreeColor,
        FourColor,
        FiveColor,
        SixColor
    };

    ColorType colorType = ColorType::TwoColor;
    GradientType gradientType = GradientType::None; ///< One of the game's own takes the colours' place.
    engine::Color topColor;
    engine::Color centerColor1;
    engine::Color centerColor2;
    engine::Color centerColor3;
    engine::Color centerColor4;
    engine::Color bottomColor;
    bool invertX = false;
    bool invertY = false;
    float topPosition = 1;
    float centerPosition1 = 0.5F;
    float centerPosition2 = 0.4F;
    float centerPosition3 = 0.3F;
    float centerPosition4 = 0.2F;
    float bottomPosition = 0;
    float italic = 0; ///< To the right, for each unit upwards.
    float hue = 0;
    float saturation = 1;
    float value = 1;

    void ForceValidate() { Validate(); }

protected:
    void OnEnable() override;
    void OnDisable() override;
    virtual std::string_view ShaderName() const = 0;
    virtual void Validate();
    /// Mirrors the place in the gradient where it is asked for.
    void InvertPlaces(std::vector<engine::Vertex>& vertices) const;
    void Set(std::string_view property, float number);

    Own<engine::Material> mat;
};

/// With a quiet pattern that moves over it, also while the game stands still.
class PopUpGradientImage : public GradientImageBase
{
    COMPONENT(PopUpGradientImage)

public:
    enum class AnimationType : std::int32_t
    {
        Circle,
        Line,
        Diagonal
    };
    AnimationType animationType = AnimationType::Circle;
    float centerPosition5 = 0.1F;
    float spead = 0;

    void ModifyMesh(std::vector<engine::Vertex>& vertices) override;

protected:
    void OnEnable() override;
    std::string_view ShaderName() const override { return "Unlit/PopUpGradient"; }
    void Validate() override;

private:
    Task<> FollowUnscaledTime();
    bool isFollowing = false;
};

/// In any direction: at an `angle` of 0.5 the top colour lies above, at 0 on the right.
class SimpleGradientImage : public GradientImageBase
{
    COMPONENT(SimpleGradientImage)

public:
    float angle = 0.5F;

    void ModifyMesh(std::vector<engine::Vertex>& vertices) override;

protected:
    std::string_view ShaderName() const override { return "K7N/SimpleVertexGradient"; }
    void Validate() override;

private:
    bool PaintBox();
};

/// Only slants.
class ItalicImage : public engine::Component, public engine::IMeshEffect
{
    COMPONENT(ItalicImage)

public:
    float italic = 0;
    void ModifyMesh(std::vector<engine::Vertex>& vertices) override;
};

} // namespace k7n
