#include "client/models/FreePlace.h"

#include "client/models/PuppetController.h"
#include "client/ui/MainButton.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

namespace k7n {

using engine::Node;
using engine::Rect;
using engine::Vec2;

REGISTER_COMPONENT(InSight)
REGISTER_COMPONENT(NoticePlace, engine::Component, look, notices, rest)

namespace {

float Area(const Rect& rect)
{
    return rect.width * rect.height;
}

/// What a screen shows of a kind, beside the layer.
template <class T>
std::vector<const T*> ShownOn(const engine::Scene& screen, const Node& layer)
{
    std::vector<const T*> shown;
    for (const auto& root : screen.Roots()) {
        for (const T* part : root->template AllInChildren<T>()) {
            const Node* node = &part->GetNode();
            if (engine::CanvasGroup::Of(*node).alpha < 0.5F)
                continue;
            while (node && node != &layer)
                node = node->Parent();
            if (!node)
                shown.push_back(part);
        }
    }
    return shown;
}

/// A model's place is at its throat.
Rect FaceOf(const PuppetController& model)
{
    constexpr Vec2 Size = {300, 320};
    constexpr float AboveThroat = 20;
    const float scale = model.GetScale();
    const Vec2 throat = model.PlaceInPicture();
    return {throat.x - Size.x / 2 * scale, throat.y + AboveThroat * scale, Size.x * scale, Size.y * scale};
}

} // namespace

Rect RectIn(const Node& parent, const Node& node, const Rect& part)
{
    const auto toParent = [&](Vec2 p) {
        return engine::ScreenToLocal(parent, engine::LocalToScreen(node, p));
    };
    const Vec2 one = toParent(part.Min());
    const Vec2 other = toParent({part.Right(), part.Top()}); // Mirrored nodes have it on the other side.
    return {std::min(one.x, other.x), std::min(one.y, other.y), std::abs(other.x - one.x),
            std::abs(other.y - one.y)};
}

Rect RectIn(const Node& parent, const Node& node)
{
    return RectIn(parent, node, node.LocalRect());
}

Rect Widened(const Rect& rect, float by)
{
    return {rect.x - by, rect.y - by, rect.width + 2 * by, rect.height + 2 * by};
}

void FreePlace::AddScreen(const engine::Scene& screen)
{
    constexpr float FaceWorth = 40;
    constexpr float ButtonWorth = 4;
    constexpr float TextWorth = 4;
    const float largestButton = Area(layer.LocalRect()) / 6; // Larger ones are the ground of something.
    for (const auto* model : ShownOn<PuppetController>(screen, layer))
        Add(RectIn(layer, model->Image().GetNode(), FaceOf(*model)), FaceWorth);
    for (const auto* sight : ShownOn<InSight>(screen, layer))
        Add(RectIn(layer, sight->GetNode()), FaceWorth);
    for (const auto* button : ShownOn<MainButton>(screen, layer)) {
        if (const Rect rect = RectIn(layer, button->GetNode()); Area(rect) < largestButton)
            Add(rect, ButtonWorth);
    }
    for (const auto* label : ShownOn<engine::Label>(screen, layer))
        Add(RectIn(layer, label->GetNode()), TextWorth);
}

Vec2 FreePlace::Find() const
{
    constexpr Vec2 Step = {20, 10};
    const Vec2 size = parts.front().Size();
    // The screen may have become smaller since it was wished.
    Vec2 best = {std::max(std::min(wish.x, room.Right() - size.x), room.x),
                 std::max(std::min(wish.y, room.Top() - size.y), room.y)};
    float least = CostOf(best, std::numeric_limits<float>::infinity());
    for (float y = room.y; y + size.y <= room.Top(); y += Step.y) {
        for (float x = room.x; x + size.x <= room.Right(); x += Step.x) {
            if (const float cost = CostOf({x, y}, least); cost < least) {
                least = cost;
                best = {x, y};
            }
        }
    }
    return best;
}

/// Looks no further once it costs as much as a place that is known.
float FreePlace::CostOf(Vec2 place, float known) const
{
    float cost = std::abs(place.y - wish.y) / 300 + std::abs(place.x - wish.x) / 2000;
    for (const Rect& part : parts) {
        const Rect here = {place.x + part.x, place.y + part.y, part.width, part.height};
        for (std::size_t i = 0; i < things.size() && cost < known; ++i)
            cost += things[i].worth * Area(here.Intersection(things[i].rect)) / Area(parts.front());
    }
    return cost;
}

void NoticePlace::LateUpdate()
{
    constexpr double Interval = 0.2;
    constexpr double ShortestWait = 0.6; // Screens fade in.
    constexpr double LongestWait = 1.2;
    const double now = engine::Loop::Get().UnscaledTime();
    if (std::ranges::none_of(notices->Children(), [](const auto& child) { return child->IsActive(); })) {
        look->SetAlpha(0);
        isShown = false;
        start = now;
        nextLook = now;
        return;
    }
    const auto& scenes = engine::SceneManager::Get().Scenes();
    if (now < nextLook || scenes.empty())
        return;
    nextLook = now + Interval;
    const Vec2 way = WayToFreePlace(*scenes.back());
    const Vec2 place = GetNode().LocalPosition() + way;
    if (isShown) { // It gives way when the player goes on to another screen.
        if (way != Vec2{})
            engine::Tweens::LocalMove(&GetNode(), place, 0.15F).SetEase(engine::Ease::OutCubic);
        return;
    }
    GetNode().SetLocalPosition(place);
    isShown = (now > start + ShortestWait && way == Vec2{}) || now > start + LongestWait;
    if (isShown)
        engine::Tweens::Fade(look, 1, 0.1F);
}

/// Once notices are seen, they stay where they are if they can.
Vec2 NoticePlace::WayToFreePlace(const engine::Scene& screen) const
{
    constexpr float Edge = 12;
    const Node& layer = *GetNode().Parent();
    const Rect here = RectIn(layer, *rest);
    const Rect room = Widened(layer.LocalRect(), -Edge);
    const Vec2 corner = {room.Right() - here.width, room.Top() - here.height};
    FreePlace place(layer, room, isShown ? here.Min() : corner, {{0, 0, here.width, here.height}});
    place.AddScreen(screen);
    const Vec2 way = place.Find() - here.Min();
    return way.Length() < 1 ? Vec2{} : way;
}

} // namespace k7n
