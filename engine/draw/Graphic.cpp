/*
 * Notes what has changed in a graphic instead of drawing it: a setter marks the mesh old, the
 * placing old, or the shared draw order changed. The marks are kept in the state and in
 * `DrawOrder`, so several changes before the next drawing add no mesh work here.
 */
#include "engine/draw/Graphic.h"

#include "engine/draw/DrawOrder.h"

namespace engine {

Graphic::Graphic() : Component(Role::Graphic), state(std::make_unique<GraphicState>()) {}
Graphic::~Graphic() = default;

void Graphic::OnEnable()
{
    DrawOrder::MarkChanged();
}

void Graphic::OnDisable()
{
    DrawOrder::MarkChanged();
}

void Graphic::SetDirty()
{
    state->isMeshOld = true;
}

void Graphic::SetColor(const Color& value)
{
    // The old alpha is put into the new colour, so only red, green and blue are compared: going
    // from (1, 0, 0, 1) to (1, 0, 0, 0.5) keeps the mesh.
    if (value.WithAlpha(color.a) != color)
        SetDirty();
    else if (value.a != color.a)
        state->isPlaceOld = true;
    color = value;
}

void Graphic::SetMaterial(Own<Material> value)
{
    material = std::move(value);
    ownsMaterial = false;
    state->isMeshOld = true;
}

Material& Graphic::OwnMaterial()
{
    if (!ownsMaterial) {
        SetMaterial(material ? material->Copy() : Material::Make("Plain"));
        // Has to follow `SetMaterial`, which clears this flag.
        ownsMaterial = true;
    }
    return *material;
}

void Graphic::SetRaycastTarget(bool value)
{
    if (raycastTarget == value)
        return;
    raycastTarget = value;
    DrawOrder::MarkChanged();
}

bool Graphic::IsHit(Vec2 local) const
{
    const Rect rect = GetNode().LocalRect();
    const float(&padding)[4] = raycastPadding;
    return local.x >= rect.x + padding[0] && local.y >= rect.y + padding[1] &&
           local.x <= rect.Right() - padding[2] && local.y <= rect.Top() - padding[3];
}

void Graphic::SetAdditive(bool value)
{
    additive = value;
    state->isPlaceOld = true;
}

void Graphic::SetSorting(std::string_view layer, int order)
{
    if (sortingLayer == layer && sortingOrder == order)
        return;
    sortingLayer = layer;
    sortingOrder = order;
    DrawOrder::MarkChanged();
}

} // namespace engine
