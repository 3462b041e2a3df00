/*
 * Hides a change of screens behind an animation: it plays until the screen is covered, stops while
 * the pack's callback works, and then plays to its end. If no other scene has opened by then, this
 * one leaves by itself. Otherwise it stays until the scene above closes, when Refresh passes the
 * refresh on to the screen below and leaves.
 */
#include "client/app/TransitionScene.h"

#include "client/frame/HistoryManager.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"

namespace k7n {

REGISTER_COMPONENT(AdditiveSceneTransitionAnimationSceneView, View, transitionAnimator, blockRaycastImage)
REGISTER_COMPONENT(AdditiveSceneTransitionAnimationSceneLifeTimeScope, MVPLifetimeScope)

Task<> AdditiveSceneTransitionAnimationSceneView::Cover()
{
    blockRaycastImage->SetRaycastTarget(true);
    transitionAnimator->Play("Transition");
    co_await engine::WaitUntil([this] { return transitionAnimator->Current().normalisedTime >= Covered; },
                               DestroyToken());
    // Speed 0 holds the cover in place, however long the callback takes.
    transitionAnimator->SetSpeed(0);
    // Failures of the callback end here because the lines after it must run: they set the
    // animation going again and let touches through.
    try {
        const auto& pack = sceneDataPack->GetData<AdditiveSceneTransitionAnimationSceneDataPack>();
        if (pack.OnScreenHidden)
            co_await pack.OnScreenHidden();
    } catch (const engine::OperationCanceled&) {
        // What was to happen behind the cover didn't, and the player has been told.
    } catch (const std::exception& e) {
        engine::LogError(std::string("what a transition covered has failed: ") + e.what());
    }
    transitionAnimator->SetSpeed(1);
    blockRaycastImage->SetRaycastTarget(false);
    co_await transitionAnimator->WaitForEnd(0, DestroyToken());
    // Nothing has opened: unseen on top, this would only swallow the player's next way back.
    if (HistoryManager::GetLastLoadedSceneName() == GetScene()->Name())
        co_await HistoryManager::Leave(sceneDataPack, {}, {.shouldCheckMaintenance = false});
}

void AdditiveSceneTransitionAnimationScenePresenter::Refresh()
{
    // Done before leaving, while this scene's container can still name its parent.
    if (const auto& below = container.Resolve<ParentPresenter>().Presenter())
        below->Refresh();
    HistoryManager::Leave(*view).Forget();
}

} // namespace k7n
