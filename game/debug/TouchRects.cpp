/*
 * Draws an outline over each graphic that takes touches, in all loaded scenes. Show only flips a
 * shared flag when switching on, and Update then adds outlines at intervals; switching off removes
 * them at once. No list of outlines is kept: they are found again by their node name.
 */
#include "game/debug/TouchRects.h"

#include "engine/core/Loop.h"
#include "engine/draw/Graphic.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Pointer.h"

#include <algorithm>

namespace k7n::DebugMode {

REGISTER_COMPONENT(TouchRects, engine::Component)

bool TouchRects::isShown = false;

namespace {

// Marks a node as an outline, both to avoid adding a second one and to remove it. Any other node
// of this name would be removed as well.
constexpr std::string_view Name = "TouchRect";

bool TakesTouches(const engine::Graphic& graphic)
{
    const engine::Node& node = graphic.GetNode();
    return graphic.IsRaycastTarget() &&
           (node.GetInParent<engine::IPointerDown>() || node.GetInParent<engine::IPointerClick>() ||
            node.GetInParent<engine::IDrag>());
}

/// Around what a finger reaches, which may be less than what is seen.
void Outline(const engine::Graphic& graphic)
{
    engine::Node& node = graphic.GetNode();
    if (std::ranges::any_of(node.Children(), [](const auto& child) { return child->Name() == Name; }))
        return;
    engine::Node& outline = *engine::Instantiate("touchRect", &node);
    outline.SetName(std::string(Name));
    // Positive padding shrinks the outline and moves its centre. With left 10, bottom 0, right 30
    // and top 20 the size changes by -40, -20 and the position becomes -10, -10.
    const auto& [left, bottom, right, top] = graphic.raycastPadding;
    outline.SetSizeDelta({-left - right, -bottom - top});
    outline.SetAnchoredPosition({(left - right) / 2, (bottom - top) / 2});
}

template <class F>
void VisitAll(F visit)
{
    for (const auto& scene : engine::SceneManager::Get().Scenes()) {
        for (const auto& root : scene->Roots())
            visit(*root);
    }
}

} // namespace

void TouchRects::Show(bool value)
{
    isShown = value;
    if (value)
        return;
    VisitAll([](const engine::Node& root) {
        // Collected first, so that the tree doesn't change while it is being visited.
        std::vector<engine::Node*> outlines;
        root.Visit(true, [&](engine::Node& node) {
            if (node.Name() == Name)
                outlines.push_back(&node);
            return true;
        });
        for (engine::Node* outline : outlines)
            outline->Destroy();
    });
}

void TouchRects::Update()
{
    constexpr double Interval = 0.5;
    // Unscaled time keeps the scans going when game time is slowed or stopped.
    const double now = engine::Loop::Get().UnscaledTime();
    if (!isShown || now < next)
        return;
    next = now + Interval;
    VisitAll([](const engine::Node& root) {
        for (const auto* graphic : root.AllInChildren<engine::Graphic>()) {
            if (TakesTouches(*graphic))
                Outline(*graphic);
        }
    });
}

} // namespace k7n::DebugMode
