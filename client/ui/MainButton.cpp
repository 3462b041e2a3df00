/*
 * Runs a button's press from finger down to release, and plays what is seen of it. OnPointerDown
 * takes the lock shared by all buttons, swaps the sprite, starts the animation and picks at most
 * one watch: long press, repeats or plain press. A tap, a long press, a finger that leaves,
 * greying out and disabling end in Release, which frees the lock and undoes the looks. A watch
 * compares `press` with the number it started with, so one left over from an earlier press doesn't
 * act on a later one.
 */
#include "client/ui/MainButton.h"

#include "client/ui/Sound.h"
#include "engine/anim/Particles.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"

#include <algorithm>

namespace k7n {

using engine::Graphic;
using engine::Label;
using engine::Loop;
using engine::Node;
using engine::PointerEvent;
using engine::Sequence;
using engine::Tweens;
using engine::Vec2;

COMPONENT_FIELDS(MainButtonAnimationBase, Component)
REGISTER_COMPONENT(MainButton, Button, type, animationBase, clickSE, onClickSpr, grayoutObj, shadow,
                   effectImages, longClick, unlimitedClick, releaseLongPress, LONG_PRESS_TIME,
                   forceSwitchShownStatusOnEnabled)
REGISTER_COMPONENT(PuzzleButtonAnimation, MainButtonAnimationBase, animationTransforms, animationText)
REGISTER_COMPONENT(LongPressEffect, Component, particles)

// ButtonUmpire

Ref<engine::Component> ButtonUmpire::holder;

bool ButtonUmpire::Take(engine::Component* button)
{
    // Even the holder is refused a second time: the lock opens again only through Free or the
    // holder's destruction.
    if (holder)
        return false;
    holder = button;
    return true;
}

void ButtonUmpire::Free(const engine::Component* button)
{
    if (holder.Get() == button)
        holder = nullptr;
}

void KeepTouchArea(Node& button, float shrunkTo, bool isKept)
{
    auto* graphic = button.Get<Graphic>();
    if (!graphic)
        return;
    // Negative padding widens the area. At 0.9, a width of 180 gains 180 * (1 / 0.9 - 1) / 2 = 10
    // on each side, and 200 * 0.9 is 180 again. With isKept false the same amount is taken back,
    // so the calls must come in pairs with the same shrunkTo.
    const Vec2 grown = button.Size() * ((1 / shrunkTo - 1) / 2 * (isKept ? 1.0F : -1.0F));
    for (int side = 0; side < 4; ++side)
        graphic->raycastPadding[side] -= side % 2 == 0 ? grown.x : grown.y;
}

// What a button shows

void MainButton::Awake()
{
    if (IsInteractableSelf())
        return;
    // Otherwise OnEnable would show a button that was laid out as not interactable.
    forceSwitchShownStatusOnEnabled = false;
    HideButton();
}

void MainButton::ShowButton()
{
    if (grayoutObj)
        grayoutObj->SetActive(false);
    if (shadow)
        shadow->SetActive(true);
    isEnabled = true;
    SetInteractable(true);
}

void MainButton::HideButton()
{
    if (grayoutObj)
        grayoutObj->SetActive(true);
    if (shadow)
        shadow->SetActive(false);
    isEnabled = false;
    SetInteractable(false);
    // A button greyed out while it is held must give the lock back, or no other could be pressed.
    Release();
}

void MainButton::SetColor(const engine::Color& color)
{
    if (Graphic* image = TargetImage())
        image->SetColor(color);
}

void MainButton::SetActiveEffectImages(bool isActive)
{
    for (const auto& image : effectImages) {
        if (image)
            image->GetNode().SetActive(isActive);
    }
}

Graphic* MainButton::TargetImage()
{
    if (!targetImageCache)
        targetImageCache = Get<Graphic>();
    return targetImageCache;
}

Label* MainButton::Text()
{
    // A label once found is kept; while there is none, each call searches again.
    if (!targetText)
        targetText = GetInChildren<Label>();
    if (!targetText)
        targetText = GetInChildren<Label>(true);
    return targetText;
}

void MainButton::SetText(std::string_view text)
{
    if (Label* label = Text())
        label->SetText(text);
}

Vec2 MainButton::ButtonScale()
{
    // Read once and kept, because a press may shrink the node later. A zero vector means that it
    // hasn't been read yet.
    if (buttonScale == Vec2{})
        buttonScale = GetNode().Scale();
    return buttonScale;
}

void MainButton::OnEnable()
{
    Button::OnEnable();
    if (forceSwitchShownStatusOnEnabled)
        ShowButton();
}

void MainButton::OnDisable()
{
    Button::OnDisable();
    if (forceSwitchShownStatusOnEnabled)
        HideButton();
    // Nothing is seen of it any more, and it is to come back at rest.
    Release();
    // Release may just have started the way back; this jumps to its end.
    pointerExitSequence.Complete();
}

void MainButton::OnAppPause(bool paused)
{
    // Back in the app, a pending WaitForRelease ends at once and reports the release.
    if (!paused)
        ctsAtWaitingForReleaseLongPress.Cancel();
}

// The way of a press

bool MainButton::GroupsAllowInteraction() const
{
    // One CanvasGroup that isn't interactable, on the button itself or on a parent, is enough to
    // block the press.
    for (const Node* at = &GetNode(); at; at = at->Parent()) {
        const auto* group = at->Get<engine::CanvasGroup>();
        if (group && !group->IsInteractable())
            return false;
    }
    return true;
}

void MainButton::OnPointerDown(PointerEvent& event)
{
    // Take comes last because it changes the lock: a press refused for another reason must not
    // hold it.
    if (!isEnabled || isPressed || !GroupsAllowInteraction() || !ButtonUmpire::Take(this))
        return;
    isPressed = true;
    ++press;
    finger = &event;
    StartPos = event.pressPosition;
    if (auto* image = dynamic_cast<engine::Image*>(TargetImage()); image && onClickSpr) {
        mainSpr = Own<engine::Sprite>(image->GetSprite());
        image->SetSprite(onClickSpr);
    }
    Animate(true);
    if (longClick)
        WatchLongPress().Forget();
    else if (unlimitedClick)
        WatchRepeats().Forget();
    else if (releaseLongPress)
        WatchPlainPress().Forget();
}

void MainButton::OnPointerUp(PointerEvent& event)
{
    // A list that begins to scroll has taken the finger over.
    if (event.isDragging && !longClick && !unlimitedClick)
        Release();
}

void MainButton::OnPointerClick(PointerEvent&)
{
    // After a long press isPressed is already false, so lifting the finger adds no tap.
    if (!isEnabled || !isPressed)
        return;
    OnClick();
    FinishClick();
}

void MainButton::OnPointerExit(PointerEvent&)
{
    Release();
}

void MainButton::FinishClick()
{
    PlaySE(clickSE);
    Release();
}

void MainButton::Release()
{
    // Several ways out can call this for the same press; the first does the work.
    if (!isPressed)
        return;
    isPressed = false;
    ButtonUmpire::Free(this);
    if (auto* image = dynamic_cast<engine::Image*>(TargetImage()); image && onClickSpr)
        image->SetSprite(mainSpr);
    Animate(false);
}

Task<> MainButton::WatchLongPress()
{
    constexpr float DragDistance = 15;
    const int mine = press;
    // Unscaled time, checked frame by frame. With a limit of 0.3 and frames of 0.125 s, the loop
    // ends after three of them.
    for (double held = 0; held < LONG_PRESS_TIME; held += Loop::Get().UnscaledDeltaTime()) {
        co_await engine::NextFrame(DestroyToken());
        if (!IsHeldSince(mine))
            co_return;
    }
    const bool isAway = (finger->position - StartPos).Length() > DragDistance;
    if (isAway && finger->isDragging) {
        Release(); // The finger meant the list below, which scrolls without a sound.
        co_return;
    }
    if (!isAway) {
        OnLongClick();
        if (releaseLongPress)
            WaitForRelease().Forget();
    }
    FinishClick();
}

Task<> MainButton::WatchRepeats()
{
    constexpr int FirstRepeat = 1000;
    constexpr int Interval = 100;
    const int mine = press;
    co_await engine::Delay(FirstRepeat, DestroyToken());
    // A hold of 1250 calls OnClick at about 1000, 1100 and 1200. These repeats are silent, as the
    // sound belongs to FinishClick. A listener that hides the button ends the loop, since
    // HideButton releases the press.
    while (IsHeldSince(mine) && IsActiveAndEnabled()) {
        OnClick();
        co_await engine::Delay(Interval, DestroyToken());
    }
}

/// A forgotten finger doesn't hold the lock for ever.
Task<> MainButton::WatchPlainPress()
{
    constexpr int Patience = 1800;
    const int mine = press;
    co_await engine::Delay(Patience, DestroyToken());
    if (IsHeldSince(mine))
        Release();
}

Task<> MainButton::WaitForRelease()
{
    // The id is copied, so the wait no longer looks at `finger`, which the next press replaces. A
    // touch missing from the list counts as ended.
    const auto isOver = [id = finger->pointerId] {
        const auto& touches = engine::Input::Get().Touches();
        const auto touch = std::ranges::find(touches, id, &engine::Touch::fingerId);
        return touch == touches.end() || touch->phase == engine::TouchPhase::Ended ||
               touch->phase == engine::TouchPhase::Canceled;
    };
    const auto end =
        engine::CancellationSource::Linked({ctsAtWaitingForReleaseLongPress.Renew(), DestroyToken()});
    try {
        co_await engine::WaitUntil(isOver, end.Token());
    } catch (const engine::OperationCanceled&) {
        // What the long press has opened is closed in any case.
    }
    OnReleaseLongClick();
}

// What is seen of a press

MainButton::Feedback MainButton::FeedbackOf() const
{
    switch (type) {
    case BUTTON_TYPE::P:
    case BUTTON_TYPE::P_Info:
        return {0.4F, 1};
    case BUTTON_TYPE::P_Scaling:
        return {0.4F, 0.9F};
    case BUTTON_TYPE::P_SkipOrStop:
        return {0.68F, 0.85F};
    case BUTTON_TYPE::P_Nice:
    case BUTTON_TYPE::N:
    case BUTTON_TYPE::Custom:
        break;
    }
    return {};
}

void MainButton::Animate(bool isPress)
{
    // Both are brought to their ends first, so that an old sequence doesn't pull at the same scale
    // and alpha as the new one.
    pointerDownSequence.Complete();
    pointerExitSequence.Complete();
    Sequence sequence;
    sequence.SetUnscaled().SetTarget(this);
    (isPress ? pointerDownSequence : pointerExitSequence) = sequence;

    if (type == BUTTON_TYPE::P_Nice)
        Pop();
    if (type == BUTTON_TYPE::Custom && animationBase)
        isPress ? animationBase->PlayGrabButtonAnimation(sequence)
                : animationBase->PlayReleaseButtonAnimation(sequence);

    const float seconds = isPress ? 0.1F : 0.2F;
    const Feedback feedback = FeedbackOf();
    if (feedback.alpha > 0) {
        for (const auto& image : effectImages) {
            if (!image)
                continue;
            // The start is set outright and the tween goes on from there: for P, the light rises
            // from 0 to 0.4 in 0.1 s and falls back in 0.2 s.
            image->SetAlpha(isPress ? 0 : feedback.alpha);
            sequence.Join(Tweens::Fade(image.Get(), isPress ? feedback.alpha : 0, seconds));
        }
    }
    if (feedback.scale != 1) {
        KeepTouchArea(GetNode(), feedback.scale, isPress);
        GetNode().SetScale(ButtonScale() * (isPress ? 1 : feedback.scale));
        sequence.Join(Tweens::Scale(&GetNode(), ButtonScale() * (isPress ? feedback.scale : 1), seconds));
    }
}

void MainButton::Pop()
{
    // Down to 0.9 in 1/30 s and back to 1 in 1/15 s, 0.1 s in all, on press and on release alike.
    Tweens::Scale(&GetNode(), 0.9F, 1.0F / 30).OnComplete([node = Ref<Node>(&GetNode())] {
        Tweens::Scale(node, 1, 1.0F / 15);
    });
}

// PuzzleButtonAnimation

void PuzzleButtonAnimation::PlayGrabButtonAnimation(Sequence& sequence)
{
    Join(sequence, 0.96F, 30, 25, 0.05F);
}

void PuzzleButtonAnimation::PlayReleaseButtonAnimation(Sequence& sequence)
{
    Join(sequence, 1, 25, 30, 0.1F);
}

void PuzzleButtonAnimation::Join(Sequence& sequence, float scale, float fromSpacing, float toSpacing,
                                 float seconds)
{
    for (const auto& node : animationTransforms) {
        if (node)
            sequence.Join(Tweens::Scale(node, scale, seconds));
    }
    if (animationText) {
        // On a press, a part of 0.5 gives a spacing of 27.5, halfway from 30 to 25. The label may
        // go before the tween ends, hence the check inside.
        const auto setSpacing = [text = animationText, fromSpacing, toSpacing](float part) {
            if (text)
                text->SetCharacterSpacing(engine::Lerp(fromSpacing, toSpacing, part));
        };
        sequence.Join(Tweens::Progress(setSpacing, seconds));
    }
}

void LongPressEffect::Stop()
{
    for (const auto& system : particles) {
        if (system)
            system->Stop();
    }
}

} // namespace k7n
