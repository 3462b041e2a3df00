/*
 * Carries a click on the home button to the view's delegate, and lets the model leave the screen.
 */
#include "client/app/CommunicationScene.h"

#include "client/ui/MainButton.h"

namespace k7n::Communication {

REGISTER_COMPONENT(CommunicationSceneView, View, homeBtn)
REGISTER_COMPONENT(CommunicationSceneLifeTimeScope, MVPLifetimeScope)

void CommunicationSceneView::Initialize()
{
    // The delegate is looked up at the click, so it may be set after this.
    homeBtn->OnClick.Set(Bind(this, [this] { ReturnToHomeScene(); }));
}

void CommunicationSceneModel::ReturnScene()
{
    LeaveScreen().Forget();
}

} // namespace k7n::Communication
