/*
 * Makes a screen of its own out of the shared campaign base. The view only supplies the campaign's
 * id and the fade, while the base reads the tables itself, so the model and both binding hooks
 * stay empty.
 */
#pragma once

#include "client/ui/Curtains.h"
#include "game/events/CampaignSceneBase.h"

/// The page of a campaign: since when, until when, and the ways to what it offers.
namespace k7n::Campaign {

class CampaignSceneModel : public Model
{
public:
    void Initialize() override {}
};

class CampaignSceneView : public CampaignSceneBase
{
    COMPONENT(CampaignSceneView)

public:
    void AfterBind() override;

protected:
    // The base asks for the id again for the campaign, its banners and the detail popup, so the
    // pack must stay a CampaignDataPack while the page is open.
    CampaignId GetCampaignId() const override { return sceneDataPack->GetData<CampaignDataPack>().id; }

private:
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
};

class CampaignScenePresenter : public Presenter<CampaignSceneView, CampaignSceneModel>
{
public:
    explicit CampaignScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override {}
};

class CampaignSceneLifeTimeScope
    : public MVPLifetimeScope<CampaignScenePresenter, CampaignSceneModel, CampaignSceneView>
{
    COMPONENT(CampaignSceneLifeTimeScope)
};

} // namespace k7n::Campaign
