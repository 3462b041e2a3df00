/*
 * Switches between two toggles, one plain and one for coins, and passes clicks on either to a
 * single handler. SetIsOn acts on whichever toggle SetActive chose last, so SetActive comes first.
 */
#include "game/map/SideToggle.h"

#include "client/ui/SimpleToggle.h"
#include "engine/anim/Animator.h"

namespace k7n::PuzzleMap {

REGISTER_COMPONENT(SideToggle, engine::Component, defaultStageToggle, coinStageToggle, coinSideAnimation)

void SideToggle::SetOnClick(Delegate<void()> action)
{
    onClick = std::move(action);
    for (const auto& toggle : {defaultStageToggle, coinStageToggle})
        toggle->Onclick = {this, [this](bool) { onClick(); }};
}

void SideToggle::SetActive(bool isActive, bool isCoin)
{
    GetNode().SetActive(isActive);
    isCoinStage = isCoin;
    defaultStageToggle->GetNode().SetActive(!isCoinStage);
    coinStageToggle->GetNode().SetActive(isCoinStage);
    coinSideAnimation->GetNode().SetActive(false);
}

void SideToggle::SetIsOn(bool value)
{
    (isCoinStage ? coinStageToggle : defaultStageToggle)->SetIsOn(value);
}

Task<> SideToggle::PlayCoinStageUnlockAnimation()
{
    // Runs the handler that a click would run, so SetOnClick must have been called before.
    onClick();
    coinSideAnimation->GetNode().SetActive(true);
    co_await coinSideAnimation->PlayToEnd("unlock", 0, DestroyToken());
    coinSideAnimation->GetNode().SetActive(false);
}

} // namespace k7n::PuzzleMap
