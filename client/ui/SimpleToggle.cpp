/*
 * Drives an on/off control and the group that keeps such controls exclusive. A tap passes the
 * guards in OnPointerClick and goes to SetIsOn, which flips the state, has the group switch the
 * others off and redraws through UpdateState; Onclick comes after that. The group switches its
 * members with SwitchToggleByToggleGroup, which redraws but does not report back, so the calls
 * cannot circle. Two flags tie the steps together: isBusy turns taps away until UpdateState has
 * run to its end, and isJustEnabled makes changes show at once.
 */
#include "client/ui/SimpleToggle.h"

#include "client/ui/GradientImages.h"
#include "client/ui/Sound.h"
#include "engine/text/Label.h"
#include "engine/ui/Layout.h"

#include <algorithm>
#include <cmath>

namespace k7n {

using engine::Ease;
using engine::Graphic;
using engine::Label;
using engine::Node;
using engine::Sequence;
using engine::Tweens;
using engine::Vec2;

REGISTER_COMPONENT(SimpleToggle, Selectable, clickSE, type, animationType, canSlideBothWays,
                   animationSlideValue, isGradient, checkedBase, uncheckedBase, checkedShadow,
                   uncheckedShadow, baseImage, shadowImage, uncheckedObject, checkedObject, offObject,
                   onObject, onOffToggle, grayoutObj, grayoutTargetTexts, checkImage, pressLight,
                   animationTargetCg, fadeInTime, fadeOutTime, isOn, extendRaycastToText0, group)
REGISTER_COMPONENT(SimpleToggleGroup, Component, toggles, allowAllSwitchOff)
REGISTER_COMPONENT(SimpleToggleWithNewBadge, SimpleToggle, newBadge, newBadgeLocalXPos)

namespace {

Label* FindLabel(Ref<Label>& cache, const Node* below)
{
    // Searched for on first use and then kept. As long as nothing has been found, each call
    // searches again.
    if (!cache && below)
        cache = below->GetInChildren<Label>(true);
    return cache;
}

} // namespace

// SimpleToggle

Label* SimpleToggle::Text()
{
    return FindLabel(targetText, &GetNode());
}
Label* SimpleToggle::OnText()
{
    return FindLabel(onText, checkedObject);
}
Label* SimpleToggle::OffText()
{
    return FindLabel(offText, uncheckedObject);
}

Graphic* SimpleToggle::RootImage()
{
    if (!rootImage)
        rootImage = Get<Graphic>();
    return rootImage;
}

void SimpleToggle::Awake()
{
    // A group named in the fields comes first; the search upwards only fills a gap.
    if (!group)
        group = GetInParent<SimpleToggleGroup>();
    if (group)
        group->AddToggle(this);
    if (extendRaycastToText0)
        ExtendRaycastToText();
    // A toggle that starts out disabled is brought into its grey state by hand.
    if (!IsEnabled())
        OnDisable();
}

void SimpleToggle::OnEnable()
{
    Selectable::OnEnable();
    SetGrayout(false);
    // Set before UpdateState, which reads it: fades then take no time and no highlight slides in.
    isJustEnabled = true;
    UpdateState().Forget();
}

void SimpleToggle::OnDisable()
{
    Selectable::OnDisable();
    SetGrayout(true);
    isJustEnabled = true;
    UpdateState().Forget();
}

void SimpleToggle::ShowState(bool /*isUsable*/, bool isHeld)
{
    // Only the press is shown here; the grey look belongs to SetGrayout.
    if (pressLight)
        pressLight->SetAlpha(isHeld ? 0.16F : 0);
}

void SimpleToggle::SetGrayout(bool isGray)
{
    // Without a grayoutObj, or for the Color type, the captions keep their colour, too.
    if (type == TOGGLE_TYPE::Color || !grayoutObj)
        return;
    grayoutObj->SetActive(isGray);
    for (const auto& text : grayoutTargetTexts) {
        if (text)
            text->SetColor(isGray ? engine::Color::FromRgb(0x939396) : engine::Color());
    }
}

/// A finger on the caption means the toggle, too.
void SimpleToggle::ExtendRaycastToText()
{
    if (grayoutTargetTexts.empty() || !grayoutTargetTexts[0] || !RootImage())
        return;
    const Label& label = *grayoutTargetTexts[0];
    // The sum is how far the text, counted from the label's x, runs past half the image's width.
    // With x at 30, an image 100 wide and a text 80 wide it is 30 - 50 + 80 = 60, stored as -60
    // because negative padding widens the area.
    RootImage()->raycastPadding[2] =
        -(label.GetNode().LocalPosition().x - RootImage()->GetNode().Size().x / 2 + label.PreferredWidth());
}

void SimpleToggle::OnPointerClick(engine::PointerEvent&)
{
    // Refused while an earlier tap is still being shown, and when it would switch off the last
    // toggle that a group has to keep on.
    if (isBusy || !IsInteractable() || (isOn && group && !group->AllowSwitchOff()))
        return;
    // SetIsOn below always gets a changed value, so UpdateState is sure to run and clear this
    // again.
    isBusy = true;
    PlaySE(clickSE);
    // Has to be cleared before SetIsOn, or the first tap would show without its animation.
    isJustEnabled = false;
    SetIsOn(!isOn);
    Onclick(isOn);
}

void SimpleToggle::SetIsOn(bool value)
{
    if (value == isOn)
        return;
    isOn = value;
    // Must come before NotifyToggleOn: the side is measured against the toggle that was on until
    // now, and that call switches it off.
    if (Slides() && group) {
        // Only the sign changes, the distance stays. A value of 40 becomes -40 when this toggle
        // lies left of the selected one, so SlideIn starts the light 40 to the right of its place
        // instead of to the left.
        if (canSlideBothWays)
            animationSlideValue =
                std::copysign(animationSlideValue, group->IsLeftOfSelectedToggle(this) ? -1.0F : 1.0F);
        group->ChangeOrderOfChildren(this);
    }
    if (isOn && group)
        group->NotifyToggleOn(this);
    UpdateState().Forget();
}

void SimpleToggle::SwitchToggleByToggleGroup(bool value)
{
    if (value == isOn)
        return;
    isOn = value;
    UpdateState().Forget();
}

// What is seen of its state

Task<> SimpleToggle::UpdateState()
{
    if (type == TOGGLE_TYPE::Color) {
        PaintImage(baseImage, isOn ? checkedBase : uncheckedBase);
        PaintImage(shadowImage, isOn ? checkedShadow : uncheckedShadow);
    } else {
        if (checkedObject)
            checkedObject->SetActive(isOn);
        // In this case the off face keeps whatever state it has, and only checkedObject comes and
        // goes.
        const bool isFading = type == TOGGLE_TYPE::Image && animationType != TOGGLE_ANIMATION_TYPE::None;
        if (uncheckedObject && !isFading)
            uncheckedObject->SetActive(!isOn);
        // Only the tick is waited for, so taps are refused while it fades. Knob and highlight are
        // started without waiting, and isBusy is cleared right after.
        if (type == TOGGLE_TYPE::AdditionalImage && checkImage)
            co_await ShowTick();
        PlayToggleAnimation(isOn);
    }
    isBusy = false;
}

void SimpleToggle::PaintImage(Graphic* image, const Paint& paint) const
{
    if (!image)
        return;
    // A plain colour ends here. For a gradient the component is added to the image's node if it is
    // not there yet, and validated once all its fields are set.
    if (!isGradient) {
        image->SetColor(paint.color);
        return;
    }
    auto* gradient = image->GetNode().GetOrAdd<SimpleGradientImage>();
    gradient->topColor = paint.topColor;
    gradient->bottomColor = paint.bottomColor;
    gradient->gradientType = paint.gradientType;
    gradient->angle = paint.gradientAngle;
    gradient->invertY = paint.gradientInvert;
    gradient->ForceValidate();
}

Task<> SimpleToggle::ShowTick()
{
    Node* tick = &checkImage->GetNode();
    // Brings a tween that is still running to its end, so that two of them never pull at the same
    // tick.
    animationSeq.Complete();
    Sequence sequence;
    sequence.SetUnscaled().SetTarget(checkImage.Get());
    animationSeq = sequence;
    const float seconds = isJustEnabled ? 0 : isOn ? fadeInTime : fadeOutTime;
    sequence.Join(Tweens::Fade(checkImage.Get(), isOn ? 1 : 0, seconds));
    if (isOn) {
        // The tick starts at one and a half times its size and shrinks to 1 while it fades in.
        // Fading out leaves the size alone.
        tick->SetScale(1.5F);
        sequence.Join(Tweens::Scale(tick, 1, seconds));
    }
    if (isJustEnabled)
        sequence.Complete();
    return sequence.Wait();
}

void SimpleToggle::PlayToggleAnimation(bool value)
{
    if (type == TOGGLE_TYPE::Color)
        return;
    // The knob needs all three of its parts. The highlight slides only for a toggle that goes on;
    // going off starts nothing.
    if (animationType == TOGGLE_ANIMATION_TYPE::OnOff && offObject && onObject && onOffToggle)
        SwitchKnob(value);
    else if (SlidesHighlight() && value && !isJustEnabled)
        SlideIn();
}

/// The knob stands on the right while the switch is on.
void SimpleToggle::SwitchKnob(bool value)
{
    // Comes first for two reasons: the old tween's OnComplete hides one of the faces, which are
    // both shown again below, and the knob has to stand at its end before its distance is read.
    animationSeq.Complete();
    const float seconds = isJustEnabled ? 0 : 1.0F / 6;
    // Both faces have to be active while one fades into the other; OnComplete then switches off
    // the one that has faded out.
    offObject->GetNode().SetActive(true);
    onObject->GetNode().SetActive(true);
    Sequence sequence;
    sequence.SetTarget(this);
    animationSeq = sequence;
    // Only the distance from the centre is taken from the scene. A knob at 24 or at -24 goes to 24
    // for on and to -24 for off.
    const float side = std::abs(onOffToggle->LocalPosition().x) * (value ? 1.0F : -1.0F);
    sequence.Join(Tweens::Fade(offObject.Get(), value ? 0 : 1, seconds))
        .Join(Tweens::Fade(onObject.Get(), value ? 1 : 0, seconds))
        .Join(Tweens::LocalMoveX(onOffToggle, side, seconds).SetEase(Ease::OutQuad));
    sequence.OnComplete([this, value] {
        offObject->GetNode().SetActive(!value);
        onObject->GetNode().SetActive(value);
    });
    if (isJustEnabled)
        sequence.Complete();
}

void SimpleToggle::SlideIn()
{
    constexpr float Seconds = 0.2F;
    // Must come before the position is read, or a light caught halfway would take that spot for
    // its resting place.
    animationSeq.Complete();
    Node* light = &animationTargetCg->GetNode();
    const Vec2 place = light->LocalPosition();
    // With the light at 100 and a slide value of 40 it starts at 60, transparent, and moves back
    // to 100.
    light->SetLocalPosition({place.x - animationSlideValue, place.y});
    animationTargetCg->SetAlpha(0);
    Sequence sequence;
    sequence.SetUnscaled().SetTarget(this);
    animationSeq = sequence;
    sequence.Join(Tweens::Fade(animationTargetCg.Get(), 1, Seconds))
        .Join(Tweens::LocalMoveX(light, place.x, Seconds));
}

// SimpleToggleGroup

void SimpleToggleGroup::AddToggle(SimpleToggle* toggle)
{
    // Entries whose toggle is gone are dropped on the way; one that is already listed is not added
    // again.
    std::erase_if(toggles, [](const auto& entry) { return !entry; });
    if (std::ranges::find(toggles, toggle, &engine::Optional<SimpleToggle>::Get) == toggles.end())
        toggles.emplace_back(toggle);
}

void SimpleToggleGroup::RemoveToggle(SimpleToggle* toggle)
{
    std::erase_if(toggles, [toggle](const auto& entry) { return entry.Get() == toggle; });
}

void SimpleToggleGroup::NotifyToggleOn(const SimpleToggle* toggle)
{
    // The loop runs over a copy, so it holds even if the list changes while toggles are being
    // switched.
    const auto all = toggles;
    for (const auto& other : all) {
        if (other && other.Get() != toggle && other->IsOn())
            other->SwitchToggleByToggleGroup(false);
    }
}

bool SimpleToggleGroup::AllowSwitchOff() const
{
    // With two toggles on, one may go because the other stays. With one on, the count is not above
    // 1 and only allowAllSwitchOff lets it go.
    return allowAllSwitchOff ||
           std::ranges::count_if(toggles, [](const auto& toggle) { return toggle && toggle->IsOn(); }) > 1;
}

bool SimpleToggleGroup::IsLeftOfSelectedToggle(const SimpleToggle* toggle) const
{
    // Stays 0 when no other toggle is on, which counts as not left. If several are on, the last in
    // the list decides.
    float way = 0;
    for (const auto& other : toggles) {
        if (other && other.Get() != toggle && other->IsOn())
            way = other->GetNode().WorldPosition().x - toggle->GetNode().WorldPosition().x;
    }
    return way > 0;
}

void SimpleToggleGroup::ChangeOrderOfChildren(SimpleToggle* toggle)
{
    using Corner = engine::GridLayoutGroup::Corner;
    const bool isLeft = IsLeftOfSelectedToggle(toggle);
    bool isChanged = false;
    if (auto* line = Get<engine::LineLayoutGroup>()) {
        isChanged = line->IsReversed() != isLeft;
        line->SetReverse(isLeft);
    } else if (auto* grid = Get<engine::GridLayoutGroup>()) {
        const Corner before = grid->StartCorner();
        const bool isUpper = before == Corner::UpperLeft || before == Corner::UpperRight;
        // Only left and right are exchanged; an upper corner stays upper and a lower one lower.
        const Corner now = isUpper ? (isLeft ? Corner::UpperRight : Corner::UpperLeft)
                                   : (isLeft ? Corner::LowerRight : Corner::LowerLeft);
        isChanged = before != now;
        grid->SetStartCorner(now);
    } else if (!Get<engine::LayoutGroup>()) {
        // No layout depends on the order of the children here, so it is enough to move this one
        // toggle to the end.
        toggle->GetNode().SetAsLastSibling();
    }
    if (!isChanged)
        return;
    // Follows the reversed layout direction: in a line, A B C become C B A as children, so each
    // keeps its place on screen while the drawing order turns round. Doing this without a change
    // of direction would make them swap places.
    auto all = GetNode().AllInChildren<SimpleToggle>();
    std::ranges::reverse(all);
    for (SimpleToggle* each : all)
        each->GetNode().SetAsLastSibling();
}

// SimpleToggleWithNewBadge

void SimpleToggleWithNewBadge::SetActiveNewBadge(bool value)
{
    newBadge->SetActive(value);
}

void SimpleToggleWithNewBadge::PlayToggleAnimation(bool value)
{
    SimpleToggle::PlayToggleAnimation(value);
    Label* caption = value ? OnText() : OffText();
    // Only tabs with a sliding highlight move the badge; it goes to the caption of the face now
    // showing, and keeps its height there.
    if (!SlidesHighlight() || !caption)
        return;
    newBadge->SetParent(&caption->GetNode(), true);
    newBadge->SetLocalPosition({newBadgeLocalXPos, newBadge->LocalPosition().y});
}

} // namespace k7n
