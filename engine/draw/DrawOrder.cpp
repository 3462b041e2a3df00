/*
 * Walks the scenes' node trees and turns their graphics into one list of items, back to front,
 * with tables of clip areas and stencil masks that the items name by index. Refresh collects the
 * list anew only when something asks for it, but brings the clips up to date each time. While
 * collecting, Visit hands a Context by value from node to children, so what a node sets holds for
 * its subtree only. Clips and masks name their parents by index too, and -1 stands for none.
 */
#include "engine/draw/DrawOrder.h"

#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"

#include <algorithm>

namespace engine {

/// What a node hands down to those below it.
struct DrawOrder::Context
{
    std::uint64_t key = 0;
    bool isInCanvas = false;
    bool isOverlay = false;
    const Camera* camera = nullptr;
    int clip = -1;
    int mask = -1;
    float opacity = 1;
    bool catchesTouches = true;
};

std::uint64_t DrawOrder::Key(std::string_view layer, int order, std::uint32_t group)
{
    // The rank has the top 8 bits, the order 24 and the group the lower 32, so one comparison of
    // numbers sorts by all three. The shift keeps negative orders below positive ones: -1 becomes
    // 0x7FFFFF and 0 becomes 0x800000. Without the clamp a large order would spill into the rank.
    const auto rank = static_cast<std::uint64_t>(SortingLayerRank(layer));
    const auto shifted = static_cast<std::uint64_t>(std::clamp(order, -0x800000, 0x7FFFFF) + 0x800000);
    return rank << 56 | shifted << 32 | group;
}

void DrawOrder::Refresh()
{
    if (isOld || seenOrder != Node::OrderVersion() || HaveMasksChanged()) {
        isOld = false;
        seenOrder = Node::OrderVersion();
        Collect();
    }
    UpdateClips();
}

/// A mask may get its picture late, or change while it is seen.
bool DrawOrder::HaveMasksChanged() const
{
    return std::ranges::any_of(seenMasks, [](const SeenMasks& seen) { return seen.look != seen.Now(); });
}

SeenMasks::Look SeenMasks::Now() const
{
    Look now;
    if (rectMask)
        now.softness = rectMask->softness;
    if (mask) {
        // The shape is looked at only together with a mask, and Visit passes a mask only for a
        // node that has a graphic.
        now.cutoff = mask->cutoff;
        now.showsGraphic = mask->showGraphic;
        // A negative radius would read as "no rounded box" and send the mask to the stencil, hence
        // the lower limit of 0.
        if (float radius = 0; shape->IsRoundedRect(radius))
            now.radius = std::max(radius, 0.0F);
    }
    return now;
}

void DrawOrder::Collect()
{
    ++version;
    items.clear();
    // Only the count goes back: the entries stay until the resize below, so that AddClip can use
    // them again with their records.
    clipCount = 0;
    masks.clear();
    seenMasks.clear();
    groups = 0;
    SceneManager::Get().VisitRoots([this](const Node& root) { Visit(root, {}); });
    clips.resize(clipCount);
    // The sort isn't stable, but places are unique and rise in the order of visiting, so they
    // settle equal keys.
    std::ranges::sort(items, [](const DrawItem& a, const DrawItem& b) {
        return a.key != b.key ? a.key < b.key : a.place < b.place;
    });
}

/// The components of a node that matter here.
struct DrawOrder::Found
{
    const Canvas* canvas = nullptr;
    const CanvasGroup* group = nullptr;
    const RectMask* rectMask = nullptr;
    const Mask* mask = nullptr;
    Graphic* graphics[4] = {};
    int graphicCount = 0;

    explicit Found(const Node& node)
    {
        for (const auto& component : node.Components()) {
            const Component::Role role = component->GetRole();
            if (role == Component::Role::Other || !component->IsActiveAndEnabled())
                continue;
            switch (role) {
            case Component::Role::Canvas:
                canvas = static_cast<Canvas*>(component.Get());
                break;
            case Component::Role::CanvasGroup:
                group = static_cast<CanvasGroup*>(component.Get());
                break;
            case Component::Role::RectMask:
                rectMask = static_cast<RectMask*>(component.Get());
                break;
            case Component::Role::Mask:
                mask = static_cast<Mask*>(component.Get());
                break;
            case Component::Role::Graphic:
                // Graphics beyond the fourth don't get into the list.
                if (graphicCount < 4)
                    graphics[graphicCount++] = static_cast<Graphic*>(component.Get());
                break;
            case Component::Role::Other:
                break;
            }
        }
    }
};

void DrawOrder::Visit(const Node& node, Context context)
{
    if (!node.IsActive())
        return;
    const Found found(node);
    if (found.canvas)
        EnterCanvas(*found.canvas, context);
    if (found.group) {
        // With 0.5 from above and an alpha of 0.8, what lies below gets 0.4, or 0.8 if the group
        // ignores its parents.
        const bool isAlone = found.group->IgnoresParentGroups();
        context.opacity = (isAlone ? 1 : context.opacity) * found.group->Alpha();
        context.catchesTouches = (isAlone || context.catchesTouches) && found.group->BlocksRaycasts();
    }
    SeenMasks::Look look;
    const bool hasMask = found.mask && found.graphicCount > 0;
    if (found.rectMask || hasMask) {
        SeenMasks& seen =
            seenMasks.emplace_back(found.rectMask, hasMask ? found.mask : nullptr, found.graphics[0]);
        look = seen.look = seen.Now();
    }
    // The node's own graphics are added before its clip and mask enter the context: these hold for
    // the children only.
    for (int i = 0; i < found.graphicCount; ++i) {
        DrawItem& item = Add(*found.graphics[i], context);
        item.isMaskShape = found.mask && i == 0;
        item.isVisible = !item.isMaskShape || look.showsGraphic;
    }

    if (found.rectMask)
        context.clip = AddClip(node, look.softness, 0, context.clip);
    // A rounded box becomes a clip area and needs no stencil. Any other shape becomes a stencil
    // mask, one deeper than the mask around it.
    if (hasMask && look.radius >= 0) {
        context.clip = AddClip(node, {}, look.radius, context.clip);
    } else if (hasMask) {
        const int depth = context.mask < 0 ? 1 : masks[static_cast<std::size_t>(context.mask)].depth + 1;
        masks.push_back({found.graphics[0], context.mask, depth, look.cutoff});
        context.mask = static_cast<int>(masks.size()) - 1;
    }
    for (const auto& child : node.Children())
        Visit(*child, context);
}

void DrawOrder::EnterCanvas(const Canvas& canvas, Context& context)
{
    const bool isRoot = !context.isInCanvas;
    if (isRoot) {
        context.isInCanvas = true;
        context.camera = canvas.ShownBy();
        context.isOverlay = !context.camera;
    } else if (!canvas.OverridesSorting()) {
        return;
    }
    // The new group number keeps canvases of the same layer and order apart: all that one of them
    // holds is drawn before the next one begins.
    context.key = Key(canvas.SortingLayer(), canvas.SortingOrder(), ++groups);
    // What leaves the order of its surroundings, such as a button lifted above a curtain, leaves their masks.
    context.clip = -1;
    context.mask = -1;
}

DrawItem& DrawOrder::Add(Graphic& graphic, const Context& context)
{
    DrawItem& item = items.emplace_back();
    item.graphic = &graphic;
    item.key = context.key;
    item.place = static_cast<std::uint32_t>(items.size());
    item.clip = context.clip;
    item.mask = context.mask;
    item.opacity = context.opacity;
    item.camera = context.camera;
    item.isOverlay = context.isOverlay;
    // An own layer, or standing outside all canvases, gives the graphic a key and group of its
    // own, while clip, mask and opacity still come from the context.
    item.catchesTouches = context.catchesTouches && graphic.IsRaycastTarget();
    if (!graphic.SortingLayer().empty())
        item.key = Key(graphic.SortingLayer(), graphic.SortingOrder(), ++groups);
    else if (!context.isInCanvas)
        item.key = Key("Default", graphic.SortingOrder(), ++groups);
    return item;
}

int DrawOrder::AddClip(const Node& node, Vec2 softness, float radius, int parent)
{
    if (clipCount == clips.size())
        clips.emplace_back();
    ClipArea& area = clips[clipCount];
    area.node = &node;
    area.softness = softness;
    area.radius = radius;
    area.parent = parent;
    // The entry may have served another node before. Its records and version stay as they were.
    area.seenPlace = 0;
    return static_cast<int>(clipCount++);
}

} // namespace engine
