/*
 * Implements the campaign service through which a campaign's screen and its details are opened; it
 * keeps no state of its own and works through the injected table, services and scene loader.
 */
#pragma once

#include "client/frame/services/EventUtil.h"

namespace k7n {

class ICharacterUtil;
class IErrorManager;
class ITable;
class ITextUtil;
class SceneLoaderManager;

class CampaignUtil final : public ICampaignUtil
{
public:
    void CampaignSceneTransition(CampaignId id) override;
    bool CanOpenCampaignDetail(CampaignDetailDisplayScene scene) override;
    void OpenCampaignDetail(PopUpContainer* container, CampaignDetailDisplayScene scene) override;

private:
    Inject<ITable> table;
    Inject<ICharacterUtil> characterUtil;
    Inject<IErrorManager> errorManager;
    Inject<ITextUtil> textUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

} // namespace k7n
