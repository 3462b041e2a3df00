/*
 * Finds where notices can lie on a screen and moves them there. A few times a second NoticePlace
 * collects what the topmost scene shows into a FreePlace, as rectangles in the layer's units with
 * a worth and a cut. Find then tries a grid of places and returns the cheapest one. The notices
 * stay invisible until that place has settled or the wait has grown too long, and they are hidden
 * again while a window leaves no room.
 */
#include "client/models/FreePlace.h"

#include "client/models/PuppetController.h"
#include "client/ui/MainButton.h"
#include "client/ui/PopUpFrame.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/InAppNotification.h"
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

REGISTER_COMPONENT(InSight, engine::Component, worth)
REGISTER_COMPONENT(NoticePlace, engine::Component, look, notices, rest)

namespace {

float Area(const Rect& rect)
{
    return rect.width * rect.height;
}

Rect Around(const Rect& one, const Rect& other)
{
    const Vec2 low = {std::min(one.x, other.x), std::min(one.y, other.y)};
    return {low.x, low.y, std::max(one.Right(), other.Right()) - low.x,
            std::max(one.Top(), other.Top()) - low.y};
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
            // Climbs until it meets the layer or runs out of parents. Only what ends without a
            // parent lies outside the layer, so the notices never avoid themselves.
            while (node && node != &layer)
                node = node->Parent();
            if (!node)
                shown.push_back(part);
        }
    }
    return shown;
}

/// Labels are often far larger than what stands in them.
Rect LettersOf(const engine::Label& label)
{
    Rect letters;
    for (const auto& letter : label.Characters()) {
        if (!letter.isVisible)
            continue;
        const Rect box = {letter.topLeft.x, letter.baseline, letter.topRight.x - letter.topLeft.x,
                          letter.topLeft.y - letter.baseline};
        // An area of 0 means that no letter has been taken yet; joining with the empty rectangle
        // would stretch the result to the origin. A label without visible letters stays empty, and
        // Add drops it.
        letters = Area(letters) > 0 ? Around(letters, box) : box;
    }
    return letters;
}

/// A model's place is at its throat.
Rect FaceOf(const PuppetController& model)
{
    constexpr Vec2 Size = {300, 320};
    constexpr float AboveThroat = 20;
    const float scale = model.GetScale();
    const Vec2 throat = model.PlaceInPicture();
    // At scale 1 the face is 300 wide, centred on the throat, and reaches from 20 to 340 above it.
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

// A negative amount narrows: 100 by 50 with -12 becomes 76 by 26.
Rect Widened(const Rect& rect, float by)
{
    return {rect.x - by, rect.y - by, rect.width + 2 * by, rect.height + 2 * by};
}

// Costs add up where things overlap, so a button with a label on it counts as both. Worth is paid
// for the share that is hidden, cut once if the thing is touched but not covered.
void FreePlace::AddScreen(const engine::Scene& screen)
{
    constexpr float FaceWorth = 40;
    constexpr float ButtonWorth = 0.3F;
    constexpr float ChosenWorth = 2; // The lit tab tells what the screen is about.
    constexpr float TextSize = 28;   // Larger letters say what matters most on a screen.
    constexpr float ButtonCut = 0.4F;
    constexpr float TextCut = 1;
    constexpr float SightCut = 1;
    const float largestButton = Area(layer.LocalRect()) / 6; // Larger ones are the ground of something.
    for (const auto* model : ShownOn<PuppetController>(screen, layer))
        Add(RectIn(layer, model->Image().GetNode(), FaceOf(*model)), FaceWorth);
    for (const auto* sight : ShownOn<InSight>(screen, layer))
        Add(RectIn(layer, sight->GetNode()), sight->worth, SightCut);
    for (const auto* button : ShownOn<MainButton>(screen, layer)) {
        if (const Rect rect = RectIn(layer, button->GetNode()); Area(rect) < largestButton)
            Add(rect, ButtonWorth, ButtonCut);
    }
    for (const auto* toggle : ShownOn<SimpleToggle>(screen, layer)) {
        if (toggle->IsOn())
            Add(RectIn(layer, toggle->GetNode()), ChosenWorth, ChosenWorth);
        else
            Add(RectIn(layer, toggle->GetNode()), ButtonWorth, ButtonCut);
    }
    for (const auto* label : ShownOn<engine::Label>(screen, layer)) {
        const float size = label->FontSize() / TextSize;
        // Worth grows with the square of the size: letters of 56 get 4 for both values. Letters of
        // 14 get a worth of 0.25, but their cut stays at 1, so small words are rather covered
        // whole than halved.
        Add(RectIn(layer, label->GetNode(), LettersOf(*label)), size * size, std::max(TextCut, size * size));
    }
}

// Tries each place of a grid in which all parts stay inside the room. There must be at least one
// part. If the room is too small, the loops don't run and the result is the room's lower left end.
Vec2 FreePlace::Find() const
{
    constexpr Vec2 Step = {20, 10};
    Rect whole = parts.front();
    for (const Rect& part : parts)
        whole = Around(whole, part);
    // Parts may begin left of or below their corner: with a margin of 8 they start at -8, and the
    // corner stays 8 inside the room.
    const Vec2 least = room.Min() - whole.Min();
    const Vec2 most = {room.Right() - whole.Right(), room.Top() - whole.Top()};
    // The screen may have become smaller since it was wished.
    Vec2 best = {std::max(std::min(wish.x, most.x), least.x), std::max(std::min(wish.y, most.y), least.y)};
    // The wish is priced first and only a strictly lower cost replaces it, so it wins every tie.
    float lowest = CostOf(best, std::numeric_limits<float>::infinity());
    for (float y = least.y; y <= most.y; y += Step.y) {
        for (float x = least.x; x <= most.x; x += Step.x) {
            if (const float cost = CostOf({x, y}, lowest); cost < lowest) {
                lowest = cost;
                best = {x, y};
            }
        }
    }
    return best;
}

/// Looks no further once it costs as much as a place that is known.
float FreePlace::CostOf(Vec2 place, float known) const
{
    // Height matters four times as much as the side: 50 up or down costs 0.1, as do 200 to the
    // left or right.
    float cost = std::abs(place.y - wish.y) / 500 + std::abs(place.x - wish.x) / 2000;
    // Stopping early is right only while no thing has a negative cost. A sum cut short is at least
    // the known cost, so Find rejects it.
    for (std::size_t i = 0; i < things.size() && cost < known; ++i)
        cost += CostOf(things[i], place);
    return cost;
}

// A word of worth 1 and cut 1 costs 1.5 when half of it is hidden, but 1 when the first part
// covers it whole. Something that only comes within the gap hides nothing and still pays the cut.
float FreePlace::CostOf(const Thing& thing, Vec2 place) const
{
    constexpr float Gap = 6; // What is nearer seems to be touched.
    const Rect around = Widened(thing.rect, Gap);
    bool isTouched = false;
    float hidden = 0;
    for (const Rect& part : parts) {
        const Rect here = {place.x + part.x, place.y + part.y, part.width, part.height};
        if (Area(here.Intersection(around)) == 0)
            continue;
        isTouched = true;
        // The largest share counts, not the sum, because parts may overlap. Add keeps empty
        // rectangles out, so the division has an area.
        hidden = std::max(hidden, Area(here.Intersection(thing.rect)) / Area(thing.rect));
    }
    const Rect& paper = parts.front();
    const Rect sheet = {place.x + paper.x, place.y + paper.y, paper.width, paper.height};
    // Only the first part can cover a thing whole; the small tolerance absorbs rounding.
    const bool isCut = isTouched && Area(sheet.Intersection(thing.rect)) < 0.99F * Area(thing.rect);
    return thing.worth * hidden + (isCut ? thing.cut : 0);
}

void NoticePlace::LateUpdate()
{
    constexpr double Interval = 0.2;
    constexpr double ShortestWait = 0.6; // Screens fade in.
    constexpr double LongestWait = 1.2;
    const double now = engine::Loop::Get().UnscaledTime();
    const bool isAnyThere =
        std::ranges::any_of(notices->Children(), [](const auto& child) { return child->IsActive(); });
    if (!isAnyThere || QuietMoment::IsNow()) {
        // Runs each frame while there is nothing to show, which keeps moving the start forward.
        // The waiting times therefore count from the moment when notices may appear.
        Hide();
        nextLook = now;
        return;
    }
    const auto& scenes = engine::SceneManager::Get().Scenes();
    if (now < nextLook || scenes.empty())
        return;
    nextLook = now + Interval;
    const auto way = WayToFreePlace(*scenes.back());
    if (!way) {
        InAppNotification::Instance()->hasRoom = false;
        Hide();
        return;
    }
    const Vec2 place = GetNode().LocalPosition() + *way;
    if (isShown) { // It gives way when the player goes on to another screen.
        // The move takes less than the interval between looks, so the next look doesn't normally
        // measure a node that is still under way.
        if (*way != Vec2{})
            engine::Tweens::LocalMove(&GetNode(), place, 0.15F).SetEase(engine::Ease::OutCubic);
        return;
    }
    GetNode().SetLocalPosition(place);
    // Up to here the node jumps unseen. It appears after 0.6 seconds if this look had no need to
    // move it, or after 1.2 seconds even if the screen is still changing.
    isShown = (now > start + ShortestWait && *way == Vec2{}) || now > start + LongestWait;
    if (!isShown)
        return;
    InAppNotification::Instance()->hasRoom = true;
    look->SetBlocksRaycasts(true);
    engine::Tweens::Fade(look, 1, 0.1F);
}

void NoticePlace::Hide()
{
    // A fade still running would raise the alpha again after it is set to 0.
    if (isShown)
        engine::Tweens::Kill(look);
    look->SetAlpha(0);
    look->SetBlocksRaycasts(false);
    isShown = false;
    start = engine::Loop::Get().UnscaledTime();
}

/// Once notices are seen, they stay where they are if they can.
std::optional<Vec2> NoticePlace::WayToFreePlace(const engine::Scene& screen) const
{
    constexpr float Edge = 12;
    constexpr float Margin = 8; // To whatever else is shown.
    constexpr float WindowCut = 100;
    constexpr float RowCut = 1;  // Whatever stands in it, a notice would seem to belong there.
    constexpr float CardCut = 1; // It can't lie in a narrow one, only over the edge.
    const Node& layer = *GetNode().Parent();
    const Rect here = RectIn(layer, *rest);
    const Rect room = Widened(layer.LocalRect(), -Edge);
    const Vec2 corner = {room.Right() - here.width, room.Top() - here.height};
    // Notices already seen wish for their present place, new ones for the upper right corner. The
    // margin belongs to the part, so the corner found is that of the notice itself.
    FreePlace place(layer, room, isShown ? here.Min() : corner,
                    {Widened({0, 0, here.width, here.height}, Margin)});
    std::vector<Rect> windows;
    for (const auto* window : ShownOn<NoticesKeepOff>(screen, layer)) {
        windows.push_back(RectIn(layer, window->GetNode()));
        // With a worth of 0, only the cut counts: touching a window without covering it costs 100,
        // far more than a word or a button.
        place.Add(windows.back(), 0, WindowCut);
    }
    if (windows.empty()) { // Behind one, all is blurred.
        place.AddScreen(screen);
        for (const auto* box : ShownOn<engine::BoxGraphic>(screen, layer)) {
            const Rect row = RectIn(layer, box->GetNode());
            const bool isWide = row.width > here.width;
            const bool isHigh = row.height >= 4 * here.height;
            // For a notice of 400 by 80, a box of 600 by 100 is a row and one of 300 by 400 is a
            // narrow card. One of 600 by 400 is neither, as the notice fits inside.
            if (box->frameWidth > 0 && isWide != isHigh)
                place.Add(row, 0, isWide ? RowCut : CardCut);
        }
    }
    const Vec2 found = place.Find();
    const Rect there = {found.x, found.y, here.width, here.height};
    // Find returns its cheapest place even when every place touches a window, so this has to be
    // checked. The empty result means no room; a way of zero means to stay.
    if (std::ranges::any_of(windows,
                            [&](const Rect& window) { return Area(there.Intersection(window)) > 0; }))
        return {};
    const Vec2 way = found - here.Min();
    // LateUpdate compares with exactly zero, so a remainder below one unit must not count as a
    // move.
    return way.Length() < 1 ? Vec2{} : way;
}

} // namespace k7n
