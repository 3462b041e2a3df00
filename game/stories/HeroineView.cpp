#include "game/stories/HeroineView.h"

#include "engine/anim/Tween.h"
#include "engine/draw/Image.h"

#include <utility>

namespace k7n::Story {

using engine::Tweens;
using engine::Vec2;

REGISTER_COMPONENT(HeroineView, engine::Component, picture)

namespace {

constexpr Vec2 Near{-84, -28}; ///< From the corner that she stands in.
constexpr Vec2 Back{-128, -50};
constexpr engine::Color InTheShade{0.72F, 0.68F, 0.84F, 1};

} // namespace

void HeroineView::Init()
{
    hasSpoken = speaks = standsRight = false;
    hasRoom = true;
    picture->SetAlpha(0);
    Enter(false, 0);
}

void HeroineView::Enter(bool newIsLit, float seconds)
{
    isLit = newIsLit;
    hasSpoken = speaks = false;
    Update(seconds);
}

void HeroineView::Listen(bool isHers, float seconds)
{
    speaks = isHers;
    hasSpoken |= isHers;
    Update(seconds);
}

void HeroineView::Face(const std::vector<float>& others, float seconds)
{
    constexpr float middle = 0.5F;
    hasRoom = others.size() < 2;
    if (others.size() == 1)
        standsRight = others.front() < middle;
    Update(seconds);
}

void HeroineView::Update(float seconds)
{
    const bool isWanted = hasSpoken && isLit && hasRoom;
    if (isSeen && !(isWanted && isSeenRight == standsRight)) {
        isSeen = false;
        Tweens::Kill(picture);
        Tweens::Fade(picture, 0, isWanted ? 0 : seconds);
    }
    if (isWanted)
        Come(seconds);
}

void HeroineView::Come(float seconds)
{
    engine::Node& node = picture->GetNode();
    Tweens::Kill(picture);
    Tweens::Kill(&node);
    const float side = standsRight ? -1 : 1;
    const Vec2 corner{standsRight ? 1.0F : 0.0F, 0};
    const auto at = [side](Vec2 place) { return Vec2{place.x * side, place.y}; };
    if (!std::exchange(isSeen, true)) {
        isSeenRight = standsRight;
        node.SetPivot({});
        node.SetAnchors(corner, corner);
        node.SetScale({side, 1});
        node.SetAnchoredPosition(at(Back));
        picture->SetColor(InTheShade.WithAlpha(0));
    }
    Tweens::Move(&node, at(speaks ? Near : Back), seconds);
    Tweens::ChangeColor(picture, speaks ? engine::Color{} : InTheShade, seconds);
}

} // namespace k7n::Story
