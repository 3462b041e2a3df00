/*
 * Runs the mode's entrance screen: music, a random picture, two buttons onward and a way back. The
 * presenter ties the view's delegates to the model, so a tap passes through OnClickButton and its
 * animation to the delegate, and from there to the model, which opens the next scene. View and
 * model share SpinTopSceneDataPack, whose IsSpinUnlockRank decides between the full screen and a
 * bare lock notice. The reels are a single node that SetBgParent can lend to another screen and
 * Refresh takes back.
 */
#include "game/spinlobby/SpinTopScene.h"

#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Spin.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/net/RestartUtil.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/Curtains.h"
#include "client/ui/HistoryBackButton.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/TouchBlock.h"
#include "engine/core/Loop.h"
#include "engine/core/Once.h"
#include "engine/draw/Image.h"
#include "engine/math/Random.h"
#include "engine/scene/Templates.h"

#include <utility>

namespace k7n::Spin {

REGISTER_COMPONENT(SpinTopSceneView, LobbyView, returnButton, spinAlbumButton, spinSelectButton, charaImage,
                   charaImages, popUpContainer, bgCanvasObj)
REGISTER_COMPONENT(SpinTopSceneLifeTimeScope, MVPLifetimeScope)

Task<> PlaySpinMusic(Ref<AudioManager> audio, std::string cue)
{
    const std::string sheet(ISpinUtil::SpinBgmCueSheetName);
    // The wish is taken before the load, so that music wished for while the sheet is loading wins
    // over this one.
    const int wish = audio->WishForMusic();
    co_await audio->AddCueSheet({sheet, sheet + ".acb", sheet + ".awb"}, true, true);
    if (audio->IsLastWish(wish))
        co_await audio->PlayBGM({.cueSheetName = sheet, .cueName = std::move(cue)});
}

// The model

void SpinTopSceneModel::AfterBind()
{
    Begin(Start());
}

Task<> SpinTopSceneModel::Start()
{
    auto& pack = sceneDataPack->GetData<SpinTopSceneDataPack>();
    // Reading the flag also clears it, so one request hides the curtain once. The base class's
    // AfterBind waits until that is done.
    if (std::exchange(pack.IsSetCurtainAnimationAtSelf, false))
        co_await gameManager->HideLoadingCurtain();
    Model::AfterBind();
    // The login couldn't, if the mode alone was under maintenance then.
    if (pack.IsSpinUnlockRank)
        co_await restartUtil->ReportSpin();
}

void SpinTopSceneModel::OpenSpinSelectScene()
{
    sceneLoaderManager->OpenSpinSelectScene().Forget();
}

void SpinTopSceneModel::OpenSpinAlbumTerminalScene()
{
    sceneLoaderManager->OpenSpinAlbumTerminalScene();
}

// The view

void SpinTopSceneView::Initialize()
{
    // Comes first because the lock check, AfterBind and IsHideUI all read the pack through this
    // pointer.
    dataPack = &sceneDataPack->GetData<SpinTopSceneDataPack>();
    if (!dataPack->IsSpinUnlockRank)
        return ShowLock();
    SetBg();
}

void SpinTopSceneView::ShowLock()
{
    bgCanvasObj->SetActive(false);
    defaultCanvasFadeController->GetNode().SetActive(false);
    popUpContainer->CreatePopup<BlackRibbon>()->Init(BlackRibbonTextCode::SpinLock, 1,
                                                     Bind(this, [this] { ReturnSceneAction(); }));
}

void SpinTopSceneView::AfterBind()
{
    // A locked screen gets no music, buttons or tutorial; the popup from ShowLock is its way back.
    if (!dataPack->IsSpinUnlockRank)
        return;
    returnButton->InitClick(Bind(this, [this] { ReturnSceneAction(); }));
    const auto bind = [this](const Ref<MainButton>& button, Delegate<void()>& action) {
        // The delegate is captured by reference to the view's own member, so it is read at the tap
        // and not when the button is bound.
        button->OnClick.Set(Bind(this, [this, button, &action] { OnClickButton(button, action).Forget(); }));
    };
    bind(spinAlbumButton, OpenSpinAlbumTerminalSceneAction);
    bind(spinSelectButton, OpenSpinSelectSceneAction);

    if (!charaImages.empty())
        charaImage->SetSprite(engine::Random::Common().OneOf(charaImages));
    PlaySpinMusic(&*audio, std::string(ISpinUtil::SpinBgmMenu)).Forget();
    defaultCanvasFadeController->GetNode().SetActive(!IsHideUI());
    SetButtonEnable(!IsHideUI());
    tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::SpinTop, &defaultCanvasFadeController->GetNode());
}

void SpinTopSceneView::OnDestroy()
{
    // Mirrors AfterBind, which asks for the sheet only when the mode is unlocked. The pointer is
    // still null if the view goes before Initialize.
    if (dataPack && dataPack->IsSpinUnlockRank)
        audio->RemoveCueSheet(ISpinUtil::SpinBgmCueSheetName);
    if (spinBg)
        spinBg->Destroy(); // It may turn behind another screen.
    LobbyView::OnDestroy();
}

/// Only a screen that has come takes the buttons away: one that fails to open leaves them to the player.
void SpinTopSceneView::SetShow(bool value)
{
    LobbyView::SetShow(value);
    SetButtonEnable(value);
}

void SpinTopSceneView::Refresh()
{
    SetButtonEnable(true);
    SetBg();
}

/// A screen that was closed while it had the reels has taken them with it.
void SpinTopSceneView::SetBgParent(engine::Node* parent)
{
    if (!spinBg)
        spinBg = engine::Instantiate("spinReels", parent);
    else
        spinBg->SetParent(parent);
}

void SpinTopSceneView::SetButtonEnable(bool enable)
{
    for (const auto& button : {spinAlbumButton, spinSelectButton})
        enable ? button->ShowButton() : button->HideButton();
}

Task<> SpinTopSceneView::OnClickButton(Ref<MainButton> button, Delegate<void()> action)
{
    // Both buttons share this flag, so while one animation runs, a tap on either button ends here.
    // The turn lasts until the coroutine is over, action included.
    const engine::Once turn(isTransitioning);
    if (!turn)
        co_return;
    const TouchBlock::Hold hold;
    PlaySE(CommonSE::Select);
    co_await PlayButtonAnimation(button->GetNode());
    action();
}

Task<> SpinTopSceneView::PlayButtonAnimation(engine::Node& button)
{
    using engine::Ease;
    using engine::Tweens;
    // Times are counted in frames of a sixtieth of a second: the scaling takes 7 + 8 + 7 = 22
    // frames, the height 7 + 8 = 15. Both end on the values read here, so repeated taps don't make
    // the button drift.
    constexpr float Down = 7.0F / 60;
    constexpr float Up = 8.0F / 60;
    const float scale = button.Scale().x;
    const float y = button.LocalPosition().y;
    engine::Sequence scaling;
    scaling.Append(Tweens::Scale(&button, 0.92F * scale, Down).SetEase(Ease::Linear))
        .Append(Tweens::Scale(&button, 1.04F * scale, Up).SetEase(Ease::Linear))
        .Append(Tweens::Scale(&button, scale, Down).SetEase(Ease::Linear))
        .SetTarget(this);
    engine::Sequence height;
    height.Append(Tweens::LocalMoveY(&button, y - 7, Down).SetEase(Ease::Linear))
        .Append(Tweens::LocalMoveY(&button, y, Up).SetEase(Ease::Linear))
        .SetTarget(this);
    // Both are awaited, so the scene changes only after the button is back in place.
    co_await scaling.Wait();
    co_await height.Wait();
}

// Connecting

void SpinTopScenePresenter::BindToView()
{
    view->OpenSpinSelectSceneAction = Bind(model, &SpinTopSceneModel::OpenSpinSelectScene);
    view->OpenSpinAlbumTerminalSceneAction = Bind(model, &SpinTopSceneModel::OpenSpinAlbumTerminalScene);
    view->ReturnSceneAction = Bind(model, [model = model] { model->ReturnScene().Forget(); });
}

} // namespace k7n::Spin
