/*
 * Shows what a series of plays has dropped, each play by itself and all of them summed up. The
 * model numbers the plays and opens the view; on closing it tells the screen below, if that one is
 * an ILoopResultOpener.
 */
#include "game/spinlobby/SpinLoopResultScene.h"

#include "client/frame/TextUtil.h"
#include "client/spinsets/SpinMenus.h"
#include "client/ui/MainButton.h"

namespace k7n::Spin {

REGISTER_COMPONENT(SpinLoopResultSceneView, PopUpBase, totalItemContentLoop, spinPartialResultContentLoop,
                   okButton, explainText, noItemTag, popUpContainer)
REGISTER_COMPONENT(SpinLoopResultSceneLifeTimeScope, MVPLifetimeScope)

// The model

void SpinLoopResultSceneModel::Initialize()
{
    // The pause lasts as long as this object is held; ReturnScene lets go of it.
    if (Pack().LoopResultScenePauseType == LoopResultScenePauseType::Pause)
        pause = std::make_shared<StandStill>();
}

void SpinLoopResultSceneModel::AfterBind()
{
    Plays plays;
    // The size before the insertion gives the number, so the first play is 1.
    for (const DropItems& items : Pack().DropItemDataList)
        plays.push_back({static_cast<int>(plays.size()) + 1, items});
    OpenAction(Pack().LoopResultSceneLayoutType, plays, TotalOf(Pack().DropItemDataList));
    Model::AfterBind();
}

Task<> SpinLoopResultSceneModel::ReturnScene()
{
    // Looked up before leaving, while this screen still lies above it.
    const Ref<IPresenter> below = ScreenBelow();
    if (!co_await LeaveScreen())
        co_return;
    // Released first, so the opener is called without this pause.
    pause = nullptr;
    if (auto* opener = dynamic_cast<ILoopResultOpener*>(below.Get()))
        opener->OnCloseLoopResult();
}

// The view

void SpinLoopResultSceneView::Initialize()
{
    PopUpBase::Initialize();
    popUpContainer->CreatePopup<SpinLoopResultSceneView>({.IsSpin = true});
    okButton->OnClick.Set(Bind(this, &SpinLoopResultSceneView::CurtainCallBack));
}

void SpinLoopResultSceneView::Open(LoopResultSceneLayoutType layout,
                                   const SpinLoopResultSceneModel::Plays& plays, const DropItems& total)
{
    constexpr int FirstExplanation = 40100011; // They are in the order of the reasons.
    // Layout 0 takes text 40100011, layout 1 takes 40100012.
    textUtil->SetLabelText(explainText, FirstExplanation + static_cast<int>(layout));
    noItemTag->SetActive(total.empty());
    totalItemContentLoop->Init(total);
    spinPartialResultContentLoop->Init(plays);
    OpenWindow().Forget();
}

} // namespace k7n::Spin
