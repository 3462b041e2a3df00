#pragma once

#include "client/ui/LatePicture.h"
#include "client/ui/lists/LoopList.h"
#include "game/events/EventPopUps.h"

namespace k7n::Campaign {

/// What a campaign offers, for how long, and the way to its screen.
class CampaignDetailContent : public LoopContentBase<CampaignDetailId>
{
    COMPONENT(CampaignDetailContent)

public:
    void Init(const Callbacks& actions) override;
    void ShowData(CampaignDetailId id, bool canOpenCampaignScene);

private:
    std::string TimeLeft(engine::DateTime end) const;

    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Ref<engine::Image> campaignIcon;
    Own<engine::Sprite> defaultSprite;
    Ref<engine::Label> remainTimeText;
    std::vector<Ref<engine::Node>> campaignTags; ///< In the order of their codes.
    Ref<engine::Label> titleText;
    Ref<engine::Label> descriptionText;
    Ref<MainButton> openCampaignButton;
    LatePicture icon;
};

class CampaignDetailContentLoop : public ContentLoopVertical<CampaignDetailId>
{
    COMPONENT(CampaignDetailContentLoop)

public:
    bool canOpenCampaignScene = false;

protected:
    void ContentSetInfo(Content& item, const CampaignDetailId& id) override
    {
        static_cast<CampaignDetailContent&>(item).ShowData(id, canOpenCampaignScene);
    }
};

/// What the running campaigns offer in one place of the game.
class CampaignDetailPopUp : public Event::EventWindow
{
    COMPONENT(CampaignDetailPopUp)

public:
    /// Without an id, those of all campaigns.
    void Init(CampaignDetailDisplayScene scene, CampaignId campaignId, bool canOpenCampaignScene);

private:
    std::vector<CampaignDetailId> CreateCampaignDetailDataList(CampaignDetailDisplayScene scene,
                                                               CampaignId id) const;
    void OpenCampaignScene(CampaignDetailId id);

    Inject<ITable> table;
    Inject<ICampaignUtil> campaignUtil;
    Ref<CampaignDetailContentLoop> campaignDetailContentLoop;
};

} // namespace k7n::Campaign
