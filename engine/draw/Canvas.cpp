/*
 * Fits root canvases to what their camera sees, converts between screen pixels and a node's space,
 * and combines the groups around a node. A node's camera is that of its outermost canvas, or the
 * main one if it has no canvas; if there is none, world units are screen pixels. Setters that
 * affect drawing mark the draw order as changed, and those that affect a canvas's place or size
 * also call Fit, which leaves nested and inactive canvases alone.
 */
#include "engine/draw/Canvas.h"

#include "engine/core/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Renderer.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace engine {

REGISTER_COMPONENT(Canvas, Component, mode, sortingLayer, sortingOrder, overrideSorting, camera,
                   referenceSize)
REGISTER_COMPONENT(CanvasGroup)

namespace {

std::vector<Canvas*> active;

/// The outermost canvas around a node, or none for the game's world.
const Canvas* RootCanvas(const Node& node)
{
    const Canvas* root = nullptr;
    for (const Node* at = &node; at; at = at->Parent()) {
        for (const auto& component : at->Components()) {
            // Each match replaces the one before, so the outermost is left at the end. Disabled
            // canvases count, too.
            if (component->GetRole() == Component::Role::Canvas)
                root = static_cast<const Canvas*>(component.Get());
        }
    }
    return root;
}

const Camera* CameraOf(const Node& node)
{
    const Canvas* canvas = RootCanvas(node);
    return canvas ? canvas->ShownBy() : Camera::Main();
}

float LengthOr1(float x, float y)
{
    const float length = std::hypot(x, y);
    // The result is used as a divisor, so a scale of 0 mustn't come through.
    return length > 0 ? length : 1;
}

} // namespace

int SortingLayerRank(std::string_view layer)
{
    struct Rank
    {
        std::string_view layer;
        int rank;
    };
    constexpr std::array<Rank, 7> ranks{{{"Default", 0},
                                         {"StoryScene", 0},
                                         {"UI", 1},
                                         {"Effect", 2},
                                         {"Top", 3},
                                         {"Tutorial", 4},
                                         {"Error", 5}}};
    const auto found = std::ranges::find(ranks, layer, &Rank::layer);
    if (found != ranks.end())
        return found->rank;
    // An unknown layer gets the same rank as "Default".
    LogWarning("there is no sorting layer \"" + std::string(layer) + "\"");
    return 0;
}

Vec2 ScreenToLocal(const Node& node, Vec2 screen)
{
    const Camera* camera = CameraOf(node);
    return node.ToLocal(camera ? camera->ScreenToWorld(screen) : screen);
}

Vec2 LocalToScreen(const Node& node, Vec2 local)
{
    const Camera* camera = CameraOf(node);
    const Vec2 world = node.ToWorld(local);
    return camera ? camera->WorldToScreen(world) : world;
}

// Canvas

void Canvas::OnEnable()
{
    active.push_back(this);
    DrawOrder::MarkChanged();
    Fit();
}

void Canvas::OnDisable()
{
    std::erase(active, this);
    DrawOrder::MarkChanged();
}

bool Canvas::IsRoot() const
{
    return RootCanvas(GetNode()) == this;
}

Camera* Canvas::ShownBy() const
{
    if (mode == Mode::Overlay)
        return nullptr;
    // Null in this mode, too, while there is no main camera.
    return camera ? camera.Get() : Camera::Main();
}

void Canvas::SetMode(Mode value)
{
    mode = value;
    DrawOrder::MarkChanged();
    Fit();
}

void Canvas::SetCamera(Camera* value)
{
    camera = value;
    DrawOrder::MarkChanged();
    Fit();
}

void Canvas::SetSorting(std::string_view layer, int order)
{
    if (sortingLayer == layer && sortingOrder == order)
        return;
    sortingLayer = layer;
    sortingOrder = order;
    DrawOrder::MarkChanged();
}

void Canvas::SetOverrideSorting(bool value)
{
    overrideSorting = value;
    DrawOrder::MarkChanged();
}

void Canvas::SetReferenceSize(Vec2 size)
{
    referenceSize = size;
    Fit();
}

void Canvas::Fit()
{
    if (!IsActiveAndEnabled() || !IsRoot())
        return;
    const Camera* shownBy = ShownBy();
    // Without a camera the screen's size counts, and without a renderer the reference size, which
    // leads to a scale of 1 before the parent's is divided out.
    const Vec2 pixels = shownBy              ? shownBy->PictureSize()
                        : Renderer::Exists() ? Renderer::Get().ScreenSize()
                                             : referenceSize;
    const Rect view = shownBy ? shownBy->View() : Rect{0, 0, pixels.x, pixels.y};
    // The smaller ratio lets the reference size fit both ways, and the other direction gains
    // units: 1920 x 1200 pixels against 1600 x 900 give min(1.2, 1.33) = 1.2, so 1600 x 1000
    // units.
    const float pixelsPerUnit = std::min(pixels.x / referenceSize.x, pixels.y / referenceSize.y);
    const Vec2 size = pixels / pixelsPerUnit;

    Node& node = GetNode();
    Vec2 parentScale{1, 1};
    if (const Node* parent = node.Parent()) {
        // The canvas needs its scale in world terms, so the parent's has to be divided out. The
        // lengths of the transformed axes give it even if the parent is turned.
        const Affine& place = parent->LocalToWorld();
        parentScale = {LengthOr1(place.xx, place.xy), LengthOr1(place.yx, place.yy)};
    }
    // If the camera sees 10 world units of height, a canvas 1000 units high gets 10 / 1000 = 0.01.
    const float scale = view.height / size.y;
    node.SetAnchors({0.5F, 0.5F}, {0.5F, 0.5F});
    node.SetPivot({0.5F, 0.5F});
    node.SetSizeDelta(size);
    node.SetScale({scale / parentScale.x, scale / parentScale.y});
    // With its pivot in the middle, the node covers the view once it stands at the view's centre.
    node.SetWorldPosition(view.Center());
}

void Canvas::FitAll()
{
    // An index still works if the list grows while a canvas adapts; an iterator might not.
    for (std::size_t i = 0; i < active.size(); ++i)
        active[i]->Fit();
}

// CanvasGroup

void CanvasGroup::OnEnable()
{
    DrawOrder::MarkChanged();
    GetNode().NotifyGroupChanged();
}

void CanvasGroup::OnDisable()
{
    DrawOrder::MarkChanged();
    GetNode().NotifyGroupChanged();
}

void CanvasGroup::SetAlpha(float value)
{
    if (alpha == value)
        return;
    alpha = value;
    // The draw order is marked even if the group is inactive; only the notice to the node depends
    // on that.
    DrawOrder::MarkChanged();
    if (IsActiveAndEnabled())
        GetNode().NotifyGroupChanged();
}

void CanvasGroup::SetInteractable(bool value)
{
    if (interactable == value)
        return;
    interactable = value;
    if (IsActiveAndEnabled())
        GetNode().NotifyGroupChanged();
}

void CanvasGroup::SetBlocksRaycasts(bool value)
{
    if (blocksRaycasts == value)
        return;
    blocksRaycasts = value;
    DrawOrder::MarkChanged();
}

CanvasGroup::Effect CanvasGroup::Of(const Node& node)
{
    Effect effect;
    for (const Node* at = &node; at; at = at->Parent()) {
        for (const auto& component : at->Components()) {
            // A disabled group has no say, not even through ignoreParentGroups.
            if (component->GetRole() != Role::CanvasGroup || !component->IsActiveAndEnabled())
                continue;
            const auto* group = static_cast<const CanvasGroup*>(component.Get());
            // Alphas multiply, so 0.5 within 0.5 gives 0.25, while one false is enough to settle a
            // flag.
            effect.alpha *= group->alpha;
            effect.interactable = effect.interactable && group->interactable;
            effect.blocksRaycasts = effect.blocksRaycasts && group->blocksRaycasts;
            // This group's own share is already in; only those further up are left out.
            if (group->ignoreParentGroups)
                return effect;
        }
    }
    return effect;
}

} // namespace engine
