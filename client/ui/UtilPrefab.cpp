/*
 * Puts copies of window templates into the scene and numbers the canvases that lie over
 * everything. A copy gets a root with a canvas of its own, hangs under a given parent, or hangs
 * there with its own sorting; a null template or parent gives null. The overlay canvases share two
 * static counters, one for those alive and one for the last order given out.
 */
#include "client/ui/UtilPrefab.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Scene.h"

#include <array>

namespace k7n {

using engine::Canvas;
using engine::Node;

REGISTER_COMPONENT(OverlayCanvas)

namespace {

std::string_view NameOf(SortingLayer layer)
{
    // The names stand in the order of SortingLayer, whose value is the index: Effect is 2. A value
    // past the end throws.
    constexpr std::array<std::string_view, 5> names{"Default", "UI", "Effect", "Top", "Error"};
    return names.at(static_cast<std::size_t>(layer));
}

} // namespace

Node* UtilPrefab::Make(const Node* prefab, int orderInLayer, SortingLayer layerName)
{
    engine::Scene* scene = engine::SceneManager::Get().Active();
    if (!prefab || !scene)
        return nullptr;
    // The canvas takes the whole screen; the window keeps its own size in it.
    Node* root = scene->AddRoot(prefab->Name());
    auto* canvas = root->AddComponent<Canvas>();
    canvas->SetCamera(engine::Camera::Main());
    canvas->SetSorting(NameOf(layerName), orderInLayer);
    return Instantiate(*prefab, root);
}

Node* UtilPrefab::Make(const Node* prefab, Node* parent)
{
    if (!prefab || !parent)
        return nullptr;
    Node* made = Instantiate(*prefab, parent);
    made->SetLocalPosition({});
    made->SetScale(1);
    return made;
}

Node* UtilPrefab::Make(const Node* prefab, Node* parent, int orderInLayer, SortingLayer layerName)
{
    if (!prefab || !parent)
        return nullptr;
    Node* made = Instantiate(*prefab, parent);
    auto* canvas = made->GetOrAdd<Canvas>();
    canvas->SetOverrideSorting(true);
    canvas->SetSorting(NameOf(layerName), orderInLayer);
    return made;
}

Node* UtilPrefab::InstantiateWindow(std::string_view templateName, Node* parent)
{
    return parent && engine::HasTemplate(templateName) ? engine::Instantiate(templateName, parent) : nullptr;
}

// OverlayCanvas

int OverlayCanvas::popupCount = 0;
int OverlayCanvas::sortingOrder = 1000;

int OverlayCanvas::AddCanvas()
{
    ++popupCount;
    return ++sortingOrder;
}

void OverlayCanvas::DecrementPopup()
{
    // The orders start again only when the last overlay has gone. With 1001 and 1002 open, closing
    // 1001 makes the next one 1003, still above 1002.
    if (--popupCount == 0)
        sortingOrder = 1000;
}

void OverlayCanvas::Start()
{
    isCounted = true;
    Get<Canvas>()->SetSortingOrder(AddCanvas());
}

void OverlayCanvas::OnDestroy()
{
    // One destroyed before its Start was never counted, so it must not lower the count.
    if (isCounted)
        DecrementPopup();
}

} // namespace k7n
