/*
 * Drives a gallery scene in which interface parts can be tried by hand. Tabs switch between pages,
 * and on the pages small components open windows, fill sample texts and run a counter. Each
 * component wires its own buttons in Start or Initialize and keeps no link to the others. What is
 * opened is made anew at each press, either through the PopUpContainer found among the parents or
 * by instantiating a template, so nothing needs resetting between presses.
 */
#include "game/gallery/UiGallery.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/UtilText.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/DotTextAnimation.h"
#include "client/ui/PopUpWindow.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/Sliders.h"
#include "client/ui/TapEffectManager.h"
#include "client/ui/TextScroll.h"
#include "client/ui/TextWidgets.h"
#include "client/ui/Window.h"
#include "engine/core/Loop.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"

#include <algorithm>

namespace k7n {

REGISTER_COMPONENT(UiGallery, Component, pages)
REGISTER_COMPONENT(UiGalleryWindows, Component, popUpButton, ribbonButton, confirmButton, curtainButton,
                   errorButton, confirmWin)
REGISTER_COMPONENT(UiGalleryTexts, Component, movingText, shortText, cutText, dots)
REGISTER_COMPONENT(SamplePopUp, PopUpBase, closeButton, nextButton)
REGISTER_COMPONENT(HeldSample)
REGISTER_COMPONENT(StepCounter, Component, minusButton, plusButton, count)

// UiGallery

void UiGallery::Start()
{
    tapEffects = engine::New<TapEffects>();
    tapEffects->Initialize();
    // Each handler keeps its own copy of the page, so it doesn't depend on the loop variable. The
    // toggle's new state is ignored: a tap shows the page whether the toggle went on or off.
    for (const Page& page : pages)
        page.tab->Onclick = {this, [this, page](bool) { Show(page); }};
    // With screens behind it, the gallery leaves through the history. As the first scene it has
    // nothing to go back to, so it loads the title scene instead, provided that a SceneLoader
    // exists.
    GetNode().GetInChildren<LabelReturnButton>()->SetCallBack(Bind(this, [this] {
        if (!HistoryManager::IsFirstTimeScene())
            HistoryManager::Leave(*this).Forget();
        else if (SceneLoader::Instance) // The game has started with this screen.
            SceneLoader::Instance->LoadSceneAsync("TitleScene", LoadSceneMode::Single).Forget();
    }));
    if (auto* gain = GetNode().GetInChildren<PredicSlider>(true))
        gain->SetValue(0.3F);
}

void UiGallery::Show(const Page& wanted)
{
    // Pages are told apart by their node, not by their position in the list. The wanted node
    // becomes active and the others are switched off in the same pass.
    for (const Page& page : pages)
        page.page->SetActive(page.page.Get() == wanted.page.Get());
}

// UiGalleryWindows

void UiGalleryWindows::Start()
{
    popUpButton->OnClick.Add({this, [this] {
                                  auto* stack = GetInParent<PopUpContainer>();
                                  stack->CreatePopup<SamplePopUp>()->OpenWindow().Forget();
                              }});
    ribbonButton->OnClick.Add(Bind(this, &UiGalleryWindows::ShowRibbon));
    confirmButton->OnClick.Add(Bind(this, &UiGalleryWindows::Ask));
    errorButton->OnClick.Add(Bind(this, &UiGalleryWindows::ShowError));
    curtainButton->OnClick.Add({this, [this] { ShowCurtain().Forget(); }});
}

void UiGalleryWindows::ShowRibbon()
{
    GetInParent<PopUpContainer>()->CreatePopup<BlackRibbon>()->Init("プレイヤーIDをコピーしました", 2);
}

void UiGalleryWindows::Ask()
{
    // The copy is placed under the canvas rather than under this component, so it isn't tied to
    // the page whose button opened it.
    Instantiate(confirmWin, &GetInParent<engine::Canvas>()->GetNode())
        ->Open("このカードを強化しますか？", {});
}

void UiGalleryWindows::ShowError()
{
    PopUpWinInfo info;
    info.wintext = "通信に失敗しました。<br>電波のよい場所で、もう一度お試しください。";
    info.Button1Text = "タイトルへ";
    info.Button2Text = "もう一度";
    engine::Instantiate("popUpWindow", &GetNode())->Get<PopUpWindow>()->SetWindow(PopUpType::Error, info);
}

Task<> UiGalleryWindows::ShowCurtain()
{
    auto* curtain = engine::Instantiate("loadingCurtain", &GetNode())->Get<LoadingCurtain>();
    curtain->Show();
    // The wait hangs on this component's destroy token, because the rest of the function belongs
    // to the gallery page.
    co_await engine::Delay(3000, DestroyToken());
    // The node is destroyed in the callback given to Hide and not right after the call, so the
    // curtain can finish hiding first. The callback holds a Ref to the node and needs nothing from
    // this component.
    curtain->Hide(Lasting([node = Ref<engine::Node>(&curtain->GetNode())] { node->Destroy(); }));
}

// UiGalleryTexts

void UiGalleryTexts::Start()
{
    movingText->SetText("星めぐりシネマ 〜 Midnight Reel (feat. ハルト) ロングバージョン", true);
    shortText->SetText("ここに入る長さです", true);
    cutText->SetText("入りきらない文字は短くします", false, false, true);
    DotTextAnimation::PlayDotAnimation(DestroyToken(), dots).Forget();
}

// SamplePopUp

void SamplePopUp::Initialize()
{
    PopUpBase::Initialize();
    closeButton->OnClick.Set(Bind(this, &SamplePopUp::CurtainCallBack));
    nextButton->OnClick.Set(
        {this, [this] { GetController()->CreatePopup<SamplePopUp>()->OpenWindow().Forget(); }});
}

// The close button and the base class's curtain callback both end here, so the pop-up leaves the
// same way in either case.
void SamplePopUp::CurtainCallBack()
{
    Leave().Forget();
}

void HeldSample::Start()
{
    GetNode().SetScale(0.9F);
    GetNode().Find("Light")->Get<engine::Graphic>()->SetAlpha(0.4F);
}

// StepCounter

void StepCounter::Start()
{
    // A single tap and a held button share one handler, so holding repeats the same step of one.
    for (auto* event : {&plusButton->OnClick, &plusButton->WhileHoldDown})
        event->Add({this, [this] { Step(1); }});
    for (auto* event : {&minusButton->OnClick, &minusButton->WhileHoldDown})
        event->Add({this, [this] { Step(-1); }});
    // A step of zero changes nothing but brings the label and the minus button in line with the
    // starting value of 10.
    Step(0);
}

void StepCounter::Step(int by)
{
    // The value stays within 0 and 999. At 1, a step of -1 gives 0 and disables minus; the next
    // step of +1 gives 1 and enables it again. At 999 a further +1 is clamped back to 999, while
    // plus stays enabled.
    value = std::clamp(value + by, 0, 999);
    minusButton->SetInteractable(value > 0);
    count->SetText(Util::GroupDigits(value));
}

} // namespace k7n
