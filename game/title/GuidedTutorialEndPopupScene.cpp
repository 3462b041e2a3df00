/*
 * Closing the pop-up ends guided mode, reports the progress and leads to the home screen.
 */
#include "game/title/GuidedTutorialEndPopupScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/ui/MainButton.h"
#include "game/title/GuidedTutorialManager.h"

namespace k7n::Tutorial {

REGISTER_COMPONENT(GuidedTutorialEndPopupSceneView, PopUpBase, popUpContainer, closeButton)
REGISTER_COMPONENT(GuidedTutorialEndPopupSceneLifeTimeScope, MVPLifetimeScope)

void GuidedTutorialEndPopupSceneView::Initialize()
{
    PopUpBase::Initialize();
    popUpContainer->CreatePopup<GuidedTutorialEndPopupSceneView>();
    closeButton->OnClick.Add(Bind(this, &GuidedTutorialEndPopupSceneView::CurtainCallBack));
}

Task<> GuidedTutorialEndPopupSceneView::Close()
{
    // The button's handler and Close both come down to this coroutine, so a second tap during a
    // wait must not report the progress or open the scene again.
    if (std::exchange(hasEnded, true))
        co_return;
    const auto endCallBack = sceneDataPack->GetData<GuidedTutorialEndPopupSceneDataPack>().EndCallBack;
    GuidedTutorialManager::Instance()->EndGuidedTutorialMode();
    tutorialUtil->PosTutorialProgressCheckAPI(TutorialProgressCode::EndSection,
                                              TutorialProgress::SecondHalfTutorial);
    // If home is already the single scene, it is enough to leave and hand on the callback. From
    // elsewhere the window closes first, and home is then loaded.
    if (HistoryManager::GetActualSingleSceneName() == "HomeScene") {
        co_await Leave(endCallBack);
        co_return;
    }
    co_await RootCloseWindow();
    sceneLoaderManager->OpenScene("HomeScene", LoadSceneMode::Single);
}

} // namespace k7n::Tutorial
