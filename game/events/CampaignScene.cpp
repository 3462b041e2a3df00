/*
 * Fills the page first and then starts the fade that shows it, without waiting for its end.
 */
#include "game/events/CampaignScene.h"

namespace k7n::Campaign {

REGISTER_COMPONENT(CampaignSceneView, CampaignSceneBase, defaultCanvasFadeController)
REGISTER_COMPONENT(CampaignSceneLifeTimeScope, MVPLifetimeScope)

void CampaignSceneView::AfterBind()
{
    SetUpCampaign();
    defaultCanvasFadeController->Show().Forget();
}

} // namespace k7n::Campaign
