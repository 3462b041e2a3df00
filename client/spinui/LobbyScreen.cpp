/*
 * Lays a screen over another: AfterBind hides the one below, SetBg borrows the top screen's reels
 * or makes its own, and ReturnScene hands everything back.
 */
#include "client/spinui/LobbyScreen.h"

#include "client/frame/packs/Home.h"
#include "client/frame/packs/Spin.h"
#include "client/ui/Curtains.h"
#include "engine/scene/Templates.h"

namespace k7n::Spin {

COMPONENT_FIELDS(LobbyView, View, defaultCanvasFadeController, bgParent)

Task<> LobbyModel::ReturnScene()
{
    if (IsLeaving())
        co_return;
    const Ref<IPresenter> below = ScreenBelow();
    if (auto* home = dynamic_cast<Home::IHomeScenePresenter*>(below.Get()))
        home->SetInitialPlayHomeBgm(true);
    if (below)
        below->Refresh(); // Takes its reels back before they go with this screen.
    // The screen below is shown only if leaving succeeded, and is tested again because it may have
    // gone during the wait.
    if (co_await LeaveScreen() && below)
        below->SetShow(true);
}

void LobbyView::AfterBind()
{
    if (const auto below = ScreenBelow())
        below->SetShow(false);
    defaultCanvasFadeController->GetNode().SetActive(!IsHideUI());
}

void LobbyView::SetShow(bool value)
{
    // Kept as well as applied, so that AfterBind can restore it.
    KeepIsHideUI(!value);
    defaultCanvasFadeController->GetNode().SetActive(value);
}

void LobbyView::SetBg()
{
    if (auto* top = sceneLoader->FindScreen<ISpinTopScenePresenter>())
        top->SetBgParent(bgParent);
    else if (!spinBg)
        spinBg = engine::Instantiate("spinReels", bgParent);
}

} // namespace k7n::Spin
