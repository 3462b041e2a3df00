/*
 * Slides a left and a right picture of the heroine in and out of view. Each public call that
 * changes something sets some of the four flags and then has Update send both pictures to where
 * all the flags together put them, so at most one is in view once they have arrived.
 */
#include "game/stories/HeroineView.h"

#include "engine/anim/Tween.h"
#include "engine/draw/Image.h"

namespace k7n::Story {

using engine::Tweens;
using engine::Vec2;

REGISTER_COMPONENT(HeroineView, engine::Component, onLeft, onRight)

namespace {

constexpr Vec2 Near{-104, -28}; ///< From the corner that she stands in.
constexpr Vec2 Back{-128, -50};
constexpr Vec2 Outside{-600, -70};
constexpr engine::Color InTheShade{0.72F, 0.68F, 0.84F, 1};

} // namespace

void HeroineView::Init()
{
    isHere = speaks = standsRight = false;
    hasRoom = true;
    Update(0);
}

void HeroineView::Enter(bool newIsHere, float seconds)
{
    isHere = newIsHere;
    speaks = false;
    Update(seconds);
}

void HeroineView::Listen(bool isHers, float seconds)
{
    speaks = isHers;
    Update(seconds);
}

void HeroineView::Face(const std::vector<float>& others, float seconds)
{
    constexpr float besideHer = 0.41F; // Further left, somebody would stand behind her.
    hasRoom = others.size() < 2;
    // With nobody or with several people, the side stays as it was.
    if (others.size() == 1)
        standsRight = others.front() < besideHer;
    Update(seconds);
}

void HeroineView::Update(float seconds) const
{
    Show(onLeft, IsSeen() && !standsRight, 1, seconds);
    Show(onRight, IsSeen() && standsRight, -1, seconds);
}

void HeroineView::Show(engine::Image* picture, bool isSeen, float side, float seconds) const
{
    engine::Node& node = picture->GetNode();
    Tweens::Kill(picture);
    Tweens::Kill(&node);
    // The places are given for the left; a side of -1 mirrors them, so x = -104 becomes 104 on the
    // right.
    const Vec2 place = !isSeen ? Outside : speaks ? Near : Back;
    Tweens::Move(&node, {place.x * side, place.y}, seconds);
    Tweens::ChangeColor(picture, speaks ? engine::Color{} : InTheShade, seconds);
}

} // namespace k7n::Story
