/*
 * Connects the play's model with its screen and lifts the curtain when the results open. Touches
 * and menu choices reach the model through the delegates set here, while the model answers through
 * its screen reference, which BindToModel sets.
 */
#include "game/spin/SpinScene.h"

namespace k7n::Spin {

REGISTER_COMPONENT(SpinSceneLifeTimeScope, MVPLifetimeScope)

void SpinScenePresenter::BindToView()
{
    SpinSceneModel* play = model;
    view->SwitchIsPlayReelAction = Bind(play, &SpinSceneModel::SwitchIsPlayReel);
    view->TakeSnapAction = Bind(play, &SpinSceneModel::TakeSnap);
    view->SetDirectingStartTimeAction = Bind(play, &SpinSceneModel::SetDirectingStartTime);
    view->SetIsAutoAction = Bind(play, &SpinSceneModel::SetIsAuto);
    view->SetIsLoopAction = Bind(play, &SpinSceneModel::SetIsLoop);
    view->OnSaveSpeedUpStateAction = Bind(play, &SpinSceneModel::OnSaveSpeedUpState);
    view->LoadSpinLoopResultSceneAction = Bind(play, &SpinSceneModel::LoadSpinLoopResultScene);
    view->SpinGiveUpAPIAction = Bind(play, &SpinSceneModel::SpinGiveUpAPI);
    view->OpenSpinSelectSceneAction = Bind(play, &SpinSceneModel::OpenSpinSelectScene);
}

void SpinScenePresenter::OnOpenSpinResult(Delegate<void()> onOpened)
{
    // It captures nothing and takes its data as parameters, because the lambda object is gone
    // before the coroutine ends.
    const auto uncover = [](Ref<SpinSceneView> screen, Delegate<void()> then) -> Task<> {
        co_await screen->ShowTransitionCurtain(false);
        then();
        // The callback may have closed the screen, so it is tested again.
        if (screen)
            screen->HideUiCanvas();
    };
    uncover(view, std::move(onOpened)).Forget();
}

} // namespace k7n::Spin
