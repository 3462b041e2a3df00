/*
 * Turns touches into clicks, repeats and changes of sort order, and runs the head of a screen. A
 * hold button claims the shared ButtonUmpire when pressed, repeats from a coroutine while held,
 * and frees the claim only once it is back at rest or disabled. The header and the sort button
 * wrap inner buttons and pass their clicks on; their optional parts are checked before use.
 */
#include "client/ui/Buttons.h"

#include "client/ui/SimpleToggle.h"
#include "engine/core/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"

namespace k7n {

using engine::Ease;
using engine::Loop;
using engine::PointerEvent;
using engine::Tween;
using engine::Tweens;

REGISTER_COMPONENT(HoldDownButton, Component, interactable, curtain, callBothEvents, interval, eventInterval,
                   poyo)
COMPONENT_FIELDS(InfoButtonBase, Component)
REGISTER_COMPONENT(LabelReturnButton, Component, returnBtn, titleText, labelText, infoButton, gradationMask,
                   gradationObj)
REGISTER_COMPONENT(MainSortFilterButton, Component, sortFilterBtn, sortToggle, descBtn, arrow, sortText)

// HoldDownButton

namespace {

constexpr float PressedScale = 0.95F;

} // namespace

void HoldDownButton::SetInteractable(bool value)
{
    interactable = value;
    if (curtain)
        curtain->SetActive(!value);
}

void HoldDownButton::OnPointerDown(PointerEvent&)
{
    // The claim comes last, so that a press refused for another reason takes nothing that would
    // have to be freed. A press during the way back to rest is ignored, as isPressed still holds.
    if (!interactable || isPressed || !ButtonUmpire::Take(this))
        return;
    isPressed = true;
    isHeld = true;
    ++press;
    // Read at rest, before the button shrinks; reading it while pressed would shrink it further
    // each time, 0.95 * 0.95 = 0.9025.
    restScale = GetNode().Scale();
    KeepTouchArea(GetNode(), PressedScale, true);
    ScaleTo(PressedScale);
    Hold().Forget();
}

void HoldDownButton::OnPointerUp(PointerEvent&)
{
    StopHolding();
}

/// A finger that slips off has meant the button.
void HoldDownButton::OnPointerExit(PointerEvent&)
{
    StopHolding();
}

Task<> HoldDownButton::Hold()
{
    // If the button is released and pressed again before this loop wakes, isHeld is true once
    // more; the number tells the old loop to end.
    const int mine = press;
    double last = Loop::Get().Time();
    while (isHeld && press == mine) {
        // The first repeat waits for the longer interval, the rest for the shorter one. There is
        // at most one a frame: at 30 frames a second, 0.05 s becomes two frames, about 0.067 s.
        if (Loop::Get().Time() - last > (inLongTap ? eventInterval : interval)) {
            last = Loop::Get().Time();
            inLongTap = true;
            WhileHoldDown();
        }
        co_await engine::NextFrame(DestroyToken());
    }
}

void HoldDownButton::StopHolding()
{
    // Slipping off and lifting the finger may both come for one press; only the first counts.
    if (!isHeld)
        return;
    isHeld = false;
    // Has to be worked out before inLongTap is cleared. With the defaults a release after 0.2 s is
    // a click, and one after 0.5 s is not.
    const bool isTap = !inLongTap || callBothEvents;
    inLongTap = false;
    ScaleTo(1).OnComplete([this] { Settle(); });
    if (isTap)
        OnClick();
}

void HoldDownButton::Settle()
{
    // Both the end of the scaling and OnDisable lead here. The check sees to it that the claim is
    // freed once, and only by a button that had taken it. Disabling in mid-press raises no click.
    if (!isPressed)
        return;
    scaling.Kill();
    GetNode().SetScale(restScale);
    KeepTouchArea(GetNode(), PressedScale, false);
    isHeld = false;
    inLongTap = false;
    isPressed = false;
    ButtonUmpire::Free(this);
}

/// On while the game stands still: else no button would answer any more.
Tween HoldDownButton::ScaleTo(float factor)
{
    scaling.Kill();
    // A button that does not give way still gets a tween, with factor 1 and no duration, because
    // StopHolding hangs Settle on its end.
    scaling = Tweens::Scale(&GetNode(), restScale * (poyo ? factor : 1), poyo ? 0.1F : 0.0F);
    scaling.SetEase(Ease::InOutSine).SetUnscaled(Loop::Get().TimeScale() != 1);
    return scaling;
}

// LabelReturnButton

void LabelReturnButton::Awake()
{
    returnBtn->OnClick.Set({this, [this] { OnClick(); }});
    if (infoButton && GetScene())
        infoButton->InfoButtonSetUp(GetScene()->Name());
}

void LabelReturnButton::Start()
{
    if (gradationObj)
        MoveGradation();
}

void LabelReturnButton::MoveGradation()
{
    constexpr float Seconds = 14;
    // The light runs from just outside the left edge to the full width: with a mask of 1000 and a
    // light of 200, from -200 to 1000 in 14 s.
    const float way = gradationMask ? gradationMask->Size().x : GetNode().Size().x;
    gradationObj->SetLocalPosition({-gradationObj->Size().x, gradationObj->LocalPosition().y});
    Tweens::LocalMoveX(gradationObj, way, Seconds).SetEase(Ease::Linear).SetLoops(-1);
}

void LabelReturnButton::SetTitle(const std::pair<std::string, float>& title)
{
    titleText->SetText(title.first);
    titleText->SetCharacterSpacing(title.second);
}

void LabelReturnButton::UpdateButtonType(ViewType viewType, HelpViewScene helpViewScene)
{
    if (!infoButton)
        return;
    infoButton->UpdateButtonType(viewType, helpViewScene);
    infoButton->InfoButtonSetUp(GetScene()->Name());
}

void LabelReturnButton::RefreshButtonCallBack()
{
    if (infoButton)
        infoButton->RefreshButtonCallBack();
}

void LabelReturnButton::AddCallBack(engine::Delegate<void()> action)
{
    returnBtn->OnClick.Add(std::move(action));
}

void LabelReturnButton::SetCallBack(engine::Delegate<void()> action)
{
    // Replaces the handler from Awake as well, so the header's own OnClick is no longer raised;
    // AddCallBack keeps it.
    returnBtn->OnClick.Set(std::move(action));
}

void LabelReturnButton::SetHelpBtn()
{
    if (infoButton)
        infoButton->GetNode().SetActive(true);
}

// MainSortFilterButton

void MainSortFilterButton::Start()
{
    sortFilterBtn->OnClick.Add({this, [this] { OnClick(); }});
    descBtn->OnClick.Add({this, [this] {
                              // Flipped first, so that the listener gets the new direction.
                              // SetDesc called from outside turns the arrow without telling the
                              // listener.
                              SetDesc(!isDesc);
                              OnDecsChange(isDesc);
                          }});
}

void MainSortFilterButton::SetDesc(bool value)
{
    isDesc = value;
    (arrow ? *arrow : descBtn->GetNode()).SetAngle(value ? 180 : 0);
}

bool MainSortFilterButton::IsOn() const
{
    // Without a toggle this is false, and SetIsOn does nothing.
    return sortToggle && sortToggle->IsOn();
}

void MainSortFilterButton::SetIsOn(bool value)
{
    if (sortToggle)
        sortToggle->SetIsOn(value);
}

} // namespace k7n
