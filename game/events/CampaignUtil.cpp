/*
 * Leads from a campaign to its screen and tells whether there are details to show. Campaigns of
 * birthdays open with the character who has one at present, the others by their id alone. An id
 * that the table doesn't know is passed over in silence.
 */
#include "game/events/CampaignUtil.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "game/events/CampaignDetailPopUp.h"
#include "schema/ITable.h"
#include "schema/master/Campaigns.h"

#include <algorithm>

namespace k7n {

void CampaignUtil::CampaignSceneTransition(CampaignId id)
{
    const MstCampaign* const campaign = table->MstCampaignTable->TryFindByCampaignId(id);
    if (!campaign)
        return;
    if (campaign->CampaignType != CampaignType::CharacterBirthday)
        return sceneLoaderManager->OpenCampaignScene(id);
    const CharacterId character = characterUtil->CharacterBirthDayExists();
    // The default id stands for nobody, so a message takes the place of the screen.
    if (character == CharacterId{})
        return errorManager->ShowWindow(PopUpType::Default, {.titleText = textUtil->GetText(70300000),
                                                             .wintext = textUtil->GetText(2000370003),
                                                             .Button1Text = textUtil->GetText(100028)});
    sceneLoaderManager->OpenCampaignBirthDayScene(character, id, false);
}

bool CampaignUtil::CanOpenCampaignDetail(CampaignDetailDisplayScene scene)
{
    // One detail that names this scene and is within its time is enough; an empty table gives
    // false.
    return std::ranges::any_of(table->MstCampaignDetailTable->All(),
                               [scene](const MstCampaignDetail& detail) {
                                   return std::ranges::count(detail.DisplayScenes, scene) > 0 &&
                                          TimeManager::ValidTimeCheck(detail.StartTime, detail.EndTime);
                               });
}

void CampaignUtil::OpenCampaignDetail(PopUpContainer* container, CampaignDetailDisplayScene scene)
{
    container->CreatePopup<Campaign::CampaignDetailPopUp>()->Init(scene, {}, true);
}

} // namespace k7n
