/*
 * Tells a test what the screen offers at this moment. ReachableControls lists what a touch would
 * hit in all scenes, the persistent one included, while LookAt writes down the texts, toggles and
 * buttons of a single scene. Both pass over parts that aren't active and enabled, and judge a node
 * by its middle in screen coordinates. Shows looks for a thing of one look in another, which lets
 * a caller compare two moments; nothing is remembered here between calls.
 */
#include "tests/trials/ScreenLook.h"

#include "client/ui/SimpleToggle.h"
#include "client/ui/lists/AutoSwipeList.h"
#include "engine/app/App.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace k7n {

namespace {

Vec2 MiddleOf(const Node& node)
{
    return LocalToScreen(node, node.LocalRect().Center());
}

bool IsOnScreen(Vec2 place)
{
    const Vec2 size = Renderer::Get().ScreenSize();
    return Rect{0, 0, size.x, size.y}.Contains(place);
}

bool IsReachable(const Node& node)
{
    const Vec2 place = MiddleOf(node);
    if (!IsOnScreen(place))
        return false;
    // A touch may hit something inside the control, such as its label, so the way up from there
    // has to meet the node. If something else lies on top, it doesn't.
    for (const Node* at = Input::Get().NodeAt(place); at; at = at->Parent()) {
        if (at == &node)
            return true;
    }
    return false;
}

/// Neither scrolled away nor faded out.
bool IsSeen(const Component& part)
{
    if (!IsOnScreen(MiddleOf(part.GetNode())))
        return false;
    // One group with an alpha of exactly 0 anywhere above hides the part; a faint one doesn't.
    for (const Node* at = &part.GetNode(); at; at = at->Parent()) {
        if (const auto* group = at->Get<CanvasGroup>(); group && group->Alpha() == 0)
            return false;
    }
    const auto* list = part.GetInParent<ScrollView>();
    if (!list)
        return true;
    const Node& view = list->ViewRect();
    const Rect local = view.LocalRect();
    const Vec2 middle = MiddleOf(view);
    const Vec2 corner = LocalToScreen(view, local.Min());
    const Vec2 place = MiddleOf(part.GetNode());
    // The distance from middle to corner is half the view, whichever corner it is. With the middle
    // at 400 and the corner at 250, a place at 540 is seen (140 of 150), one at 560 isn't.
    return std::abs(place.x - middle.x) <= std::abs(corner.x - middle.x) &&
           std::abs(place.y - middle.y) <= std::abs(corner.y - middle.y);
}

/// Such a banner or film shows something else whenever one looks.
bool TurnsByItself(const Component& part)
{
    return part.GetInParent<AutoSwipeList>() || part.GetNode().Name().starts_with("MovieContent");
}

template <class F>
void ForEachScene(App& app, F look)
{
    for (const auto& scene : app.Scenes().Scenes())
        look(*scene);
    look(app.Scenes().Persistent());
}

template <class T, class F>
void ForEach(const Scene& scene, F look)
{
    for (const auto& root : scene.Roots()) {
        for (T* part : root->AllInChildren<T>()) {
            if (part->IsActiveAndEnabled())
                look(*part);
        }
    }
}

} // namespace

std::vector<ReachableControl> ReachableControls(App& app, bool areToggles)
{
    std::vector<ReachableControl> found;
    ForEachScene(app, [&](const Scene& scene) {
        const auto add = [&](const Component& control) {
            // Nodes of the same name in one scene get the same control name; only their places
            // tell them apart.
            const Node& node = control.GetNode();
            if (IsReachable(node))
                found.push_back({scene.Name() + "/" + node.Name(), MiddleOf(node)});
        };
        ForEach<Button>(scene, add);
        if (areToggles)
            ForEach<SimpleToggle>(scene, add);
    });
    return found;
}

ScreenLook LookAt(App& app, const std::string& sceneName)
{
    ScreenLook look;
    const Scene* scene = app.Scenes().Find(sceneName);
    // A scene that isn't loaded gives an empty look, not an error.
    if (!scene)
        return look;
    const auto add = [&look](const char* kind, const Node& node, const std::string& value) {
        look.push_back({std::string(kind) + " " + node.Name() + ": " + value, MiddleOf(node)});
    };
    ForEach<Label>(*scene, [&](const Label& label) {
        if (!label.Text().empty() && IsSeen(label) && !TurnsByItself(label))
            add("text", label.GetNode(), label.Text());
    });
    ForEach<SimpleToggle>(*scene, [&](const SimpleToggle& toggle) {
        if (IsSeen(toggle))
            add("toggle", toggle.GetNode(), toggle.IsOn() ? "on" : "off");
    });
    // Stricter than for texts: a button that something covers is left out, though its label may
    // still be listed.
    ForEach<Button>(*scene, [&](const Button& button) {
        if (IsReachable(button.GetNode()) && !TurnsByItself(button))
            add("button", button.GetNode(), "can be touched");
    });
    return look;
}

bool Shows(const ScreenLook& look, const SeenThing& thing)
{
    // For each axis by itself, and the limit is excluded: moved by 11 it is still the same thing,
    // by 12 it isn't.
    constexpr float ALittle = 12;
    return std::ranges::any_of(look, [&thing](const SeenThing& other) {
        const Vec2 way = other.place - thing.place;
        return other.what == thing.what && std::abs(way.x) < ALittle && std::abs(way.y) < ALittle;
    });
}

} // namespace k7n
