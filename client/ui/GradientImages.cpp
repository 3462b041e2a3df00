/*
 * Paints graphics with gradients and leans their meshes. Enabling a gradient component makes a
 * material, hands it to the graphic on its node and calls the virtual Validate, which copies the
 * fields into shader properties; disabling drops the material again. ModifyMesh works apart from
 * this, moving vertices and mirroring the gradient's coordinates in uv1. SimpleGradientImage first
 * tries to let a BoxGraphic paint, and fills the material only if that fails. Colours changed
 * later show only after another Validate.
 */
#include "client/ui/GradientImages.h"

#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "engine/draw/Material.h"

#include <algorithm>
#include <limits>

namespace k7n {

using engine::Color;
using engine::Graphic;
using engine::Loop;
using engine::Vertex;

COMPONENT_FIELDS(GradientImageBase, Component, colorType, gradientType, topColor, centerColor1, centerColor2,
                 centerColor3, centerColor4, bottomColor, invertX, invertY, topPosition, centerPosition1,
                 centerPosition2, centerPosition3, centerPosition4, bottomPosition, italic, hue, saturation,
                 value)
REGISTER_COMPONENT(PopUpGradientImage, GradientImageBase, animationType, centerPosition5, spead)
REGISTER_COMPONENT(SimpleGradientImage, GradientImageBase, angle)
REGISTER_COMPONENT(ItalicImage, Component, italic)

namespace {

/// How high a mesh reaches.
struct Height
{
    // The limits start the wrong way round, so the first vertex replaces both. Without vertices
    // Size() stays negative and PartAt gives 0.
    float min = std::numeric_limits<float>::max();
    float max = std::numeric_limits<float>::lowest();

    explicit Height(const std::vector<Vertex>& vertices)
    {
        for (const Vertex& vertex : vertices) {
            min = std::min(min, vertex.position.y);
            max = std::max(max, vertex.position.y);
        }
    }
    float Size() const { return max - min; }
    /// From 0 at the lower edge to 1 at the upper one; 0 in a flat mesh.
    float PartAt(float y) const { return Size() > 0 ? std::clamp((y - min) / Size(), 0.0F, 1.0F) : 0; }
};

/// Leans the mesh like italic type; the line of its origin stays where it is.
void Slant(std::vector<Vertex>& vertices, float italic)
{
    // A height in the mesh's own units. In a mesh from -50 to 50 it lies at part 0.505, so an
    // italic of 0.2 moves the top 9.9 to the right and the bottom 10.1 to the left. If the whole
    // mesh lies above it, the clamp in PartAt makes the lower edge rest.
    constexpr float RestingLine = 0.5F;
    if (vertices.empty() || italic == 0)
        return;
    const Height height(vertices);
    for (Vertex& vertex : vertices)
        vertex.position.x +=
            italic * height.Size() * (height.PartAt(vertex.position.y) - height.PartAt(RestingLine));
}

} // namespace

// GradientImageBase

void GradientImageBase::OnEnable()
{
    mat = engine::Material::Make(ShaderName());
    if (auto* graphic = Get<Graphic>())
        graphic->SetMaterial(mat);
    Validate();
}

void GradientImageBase::OnDisable()
{
    if (auto* graphic = Get<Graphic>())
        graphic->SetMaterial({});
    // An empty mat also tells the base Validate and the loop in FollowUnscaledTime that the
    // component is off.
    mat = {};
}

void GradientImageBase::Set(std::string_view property, float number)
{
    mat->SetFloat(property, number);
}

void GradientImageBase::Validate()
{
    if (!mat)
        return;
    // A preset replaces only colours, its left one going to the top and its right one to the
    // bottom. The positions and colorType still come from the fields.
    if (const auto* two = GradientUtil::GetTwoColorsGradient(gradientType)) {
        mat->SetColor("_TopColor", two->LeftColor);
        mat->SetColor("_BottomColor", two->RightColor);
    } else if (const auto* three = GradientUtil::GetThreeColorsGradient(gradientType)) {
        mat->SetColor("_TopColor", three->LeftColor);
        mat->SetColor("_CenterColor1", three->CenterColor);
        mat->SetColor("_BottomColor", three->RightColor);
    } else {
        mat->SetColor("_TopColor", topColor);
        mat->SetColor("_CenterColor1", centerColor1);
        mat->SetColor("_CenterColor2", centerColor2);
        mat->SetColor("_CenterColor3", centerColor3);
        mat->SetColor("_CenterColor4", centerColor4);
        mat->SetColor("_BottomColor", bottomColor);
    }
    Set("_GradientType", static_cast<float>(colorType));
    Set("_TopPos", topPosition);
    Set("_CenterPos1", centerPosition1);
    Set("_CenterPos2", centerPosition2);
    Set("_CenterPos3", centerPosition3);
    Set("_CenterPos4", centerPosition4);
    Set("_BottomPos", bottomPosition);
    Set("_Hue", hue);
    Set("_Sat", saturation);
    Set("_Val", value);
    if (auto* graphic = Get<Graphic>())
        graphic->SetDirty();
}

void GradientImageBase::InvertPlaces(std::vector<Vertex>& vertices) const
{
    // A place of 0.2 becomes 0.8; the vertices themselves stay put.
    for (Vertex& vertex : vertices) {
        if (invertX)
            vertex.uv1.x = 1 - vertex.uv1.x;
        if (invertY)
            vertex.uv1.y = 1 - vertex.uv1.y;
    }
}

// PopUpGradientImage

void PopUpGradientImage::OnEnable()
{
    GradientImageBase::OnEnable();
    if (!isFollowing)
        FollowUnscaledTime().Forget();
}

void PopUpGradientImage::Validate()
{
    if (!mat)
        return;
    GradientImageBase::Validate();
    Set("_CenterPos5", centerPosition5);
    Set("_AnimationType", static_cast<float>(animationType));
    Set("_Spead", spead);
}

/// While the game is slowed or stopped, the pattern moves by a clock that goes on.
Task<> PopUpGradientImage::FollowUnscaledTime()
{
    isFollowing = true;
    // Ends at full speed or once the component is disabled. If it is enabled again before the next
    // frame, this loop carries on with the new mat, and isFollowing keeps OnEnable from starting a
    // second one.
    while (mat && Loop::Get().TimeScale() < 1) {
        Set("_IsPause", 1);
        Set("_UnscaledTime", static_cast<float>(Loop::Get().UnscaledTime() / 20));
        co_await engine::NextFrame(DestroyToken());
    }
    if (mat)
        Set("_IsPause", 0);
    isFollowing = false;
}

void PopUpGradientImage::ModifyMesh(std::vector<Vertex>& vertices)
{
    if (!vertices.empty() && italic != 0) {
        const Height height(vertices);
        for (Vertex& vertex : vertices) {
            // Unlike in Slant, the lower edge rests, or with invertY the upper one. At a height of
            // 100 and an italic of 0.2 the top moves 20 to the right; with invertY the bottom
            // moves 20 to the left instead.
            const float up = height.PartAt(vertex.position.y);
            vertex.position.x += (invertY ? up - 1 : up) * height.Size() * italic;
        }
    }
    InvertPlaces(vertices);
}

// SimpleGradientImage

void SimpleGradientImage::Validate()
{
    if (PaintBox())
        return;
    GradientImageBase::Validate();
    if (mat)
        Set("_Angle", angle);
}

/// A box can paint most gradients by itself. Then it is drawn together with its neighbours.
bool SimpleGradientImage::PaintBox()
{
    auto* box = Get<engine::BoxGraphic>();
    // The box is handed no hue, saturation, value or slant, so these must be neutral, and it takes
    // one centre colour at most. Otherwise it is left untouched and the material paints.
    const bool isPlain = hue == 0 && saturation == 1 && value == 1 && italic == 0;
    if (!box || !isPlain || colorType > ColorType::ThreeColor)
        return false;
    Color top = topColor;
    Color center = centerColor1;
    Color bottom = bottomColor;
    if (const auto* two = GradientUtil::GetTwoColorsGradient(gradientType)) {
        top = two->LeftColor;
        bottom = two->RightColor;
    } else if (const auto* three = GradientUtil::GetThreeColorsGradient(gradientType)) {
        top = three->LeftColor;
        center = three->CenterColor;
        bottom = three->RightColor;
    }
    // To a box, a fully transparent colour means "none".
    const auto given = [](const Color& color) { return color.WithAlpha(std::max(color.a, 1.0F / 255)); };
    box->fill = given(bottom);
    box->fillCenter = colorType == ColorType::ThreeColor ? given(center) : Color{0, 0, 0, 0};
    box->fillEnd = given(top);
    box->stops = {bottomPosition, topPosition};
    box->centerStop = centerPosition1;
    // An angle of 0.5 gives 90 degrees. With invertX 0 becomes 180 and 90 stays; invertY then
    // turns 90 into -90.
    const float degrees = angle * 180;
    box->gradientAngle = (invertY ? -1.0F : 1.0F) * (invertX ? 180 - degrees : degrees);
    // Takes off the material that OnEnable has put on the graphic.
    box->SetMaterial({});
    box->SetDirty();
    return true;
}

void SimpleGradientImage::ModifyMesh(std::vector<Vertex>& vertices)
{
    Slant(vertices, italic);
    InvertPlaces(vertices);
}

void ItalicImage::ModifyMesh(std::vector<Vertex>& vertices)
{
    Slant(vertices, italic);
}

} // namespace k7n
