/*
 * Fills three small windows of the home screen and carries out what follows when they close: the
 * support points earned, the text of a present, and the question whether an interrupted play goes
 * on. The models hand over their data in AfterBind, the views put it into labels, and the buttons
 * lead back to the models, which leave the screen before they call on anything else.
 */
#include "game/home/HomeWindows.h"

#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/net/RestartUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/TextWidgets.h"
#include "client/user/UserData.h"
#include "engine/text/Label.h"
#include "schema/messages/Player.h"

#include <array>

namespace k7n::Home {

COMPONENT_FIELDS(HomeWindow, PopUpBase, popUpContainer)
REGISTER_COMPONENT(SupportPtSceneView, HomeWindow, resultText, supportPtText, closeBtn)
REGISTER_COMPONENT(SupportPtSceneLifeTimeScope, MVPLifetimeScope)
REGISTER_COMPONENT(PresentPopUpSceneView, HomeWindow, titleText, longTextScrollView, closeBtn)
REGISTER_COMPONENT(PresentPopUpSceneLifeTimeScope, MVPLifetimeScope)
REGISTER_COMPONENT(RestartConfirmSceneView, HomeWindow, okButton, cancelButton)
REGISTER_COMPONENT(RestartConfirmSceneLifeTimeScope, MVPLifetimeScope)

// Support points

void SupportPtSceneModel::AfterBind()
{
    const auto& pack = sceneDataPack->GetData<SupportPtDatapack>();
    OnSetSupportPt(pack.supportRentalCount, pack.newSupportPt,
                   userData->UserItemTable->FindById(ItemId::SupportPt)->ItemCount);
    Model::AfterBind();
}

Task<> SupportPtSceneModel::Leave()
{
    // Fetched before leaving, so that nothing after the wait reads a member of a model that may
    // have gone with its screen. Answer does the same.
    const Ref<ISceneLoader> screens = &*sceneLoader;
    if (!co_await LeaveScreen())
        co_return;
    // Null when no home screen is found; then nothing more opens.
    if (auto* home = screens->FindScreen<IHomeScenePresenter>())
        home->OpenSpecialGachaTicketAttentionScene();
}

void SupportPtSceneView::Initialize()
{
    SetUpWindow<SupportPtSceneView>();
    closeBtn->OnClick.Set(Bind(this, [this] { CurtainCallBack(); }));
}

void SupportPtSceneView::SetNewSupportPt(std::uint32_t rentals, std::uint32_t points, std::uint32_t total)
{
    const StringReplaceParam times{"<val>", std::to_string(rentals)};
    textUtil->SetLabelText(resultText, 10900045, {&times, 1});
    // The first value is the total held, the second what was just earned: 30 new points in a total
    // of 500 put 500 into <val1> and 30 into <val2>.
    const std::array sums{StringReplaceParam{"<val1>", std::to_string(total)},
                          StringReplaceParam{"<val2>", std::to_string(points)}};
    textUtil->SetLabelText(supportPtText, 10900047, sums);
}

// About a present

void PresentPopUpSceneModel::AfterBind()
{
    OnSetPopUpWindow(sceneDataPack->GetData<PresentPopUpSceneDataPack>());
    Model::AfterBind();
}

void PresentPopUpSceneView::Initialize()
{
    SetUpWindow<PresentPopUpSceneView>();
    closeBtn->OnClick.Set(Bind(this, [this] { CurtainCallBack(); }));
}

// The pack is a copy because the coroutine outlasts the call that brought the reference.
Task<> PresentPopUpSceneView::Show(PresentPopUpSceneDataPack pack)
{
    titleText->SetText(pack.title);
    // Awaited before the window opens, so that it doesn't appear without its text.
    co_await longTextScrollView->SetLongText(&*textUtil, 0, pack.infoButtonDescription, 100);
    co_await OpenWindow();
}

// An interrupted play

Task<> RestartConfirmSceneModel::Answer(bool goesOn)
{
    const Ref<IRestartUtil> plays = &*restartUtil;
    if (!co_await LeaveScreen())
        co_return;
    // Reached after the screen has really been left; a refused leave calls neither.
    goesOn ? plays->OnRestart() : plays->OnRestartCancel();
}

void RestartConfirmSceneView::Initialize()
{
    SetUpWindow<RestartConfirmSceneView>();
    okButton->OnClick.Set(Bind(this, [this] { OnRestart(); }));
    cancelButton->OnClick.Set(Bind(this, [this] { OnClose(); }));
}

} // namespace k7n::Home
