#pragma once

#include "client/frame/packs/Events.h"
#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "client/ui/pages/Destinations.h"
#include "schema/Forward.h"

#include <array>
#include <vector>

namespace engine {
class Label;
} // namespace engine

namespace k7n {
class IMusicUtil;
class MainButton;
} // namespace k7n

namespace k7n::Campaign {

/// A way to something that the campaign is about.
class CampaignBannerContent : public engine::Component
{
    COMPONENT(CampaignBannerContent)

public:
    void Init(const MstCampaignBanner& banner, Delegate<void()> action);

private:
    Ref<MainButton> bannerButton;
    Ref<engine::Image> bannerImg;
    Own<engine::Sprite> defaultImg;
    LatePicture picture;
};

/// Banners in two columns; an odd last one stands in the middle.
class CampaignBannerCreator : public engine::Component
{
    COMPONENT(CampaignBannerCreator)

public:
    void Initializer(const std::vector<const MstCampaignBanner*>& banners,
                     const Delegate<void(const MstCampaignBanner&)>& action);

private:
    Ref<engine::Node> parentRect;
    Ref<engine::Node> bannerTemplate;
    engine::Vec2 padding{14, 10};
};

/// What the screens of campaigns share.
class CampaignSceneBase : public View
{
    COMPONENT_BASE(CampaignSceneBase)

public:
    void Initialize() override;
    void Refresh() override { PlayBGM(); }

protected:
    virtual CampaignId GetCampaignId() const = 0;
    /// Whatever is missing: the screen is never left dark.
    void SetUpCampaign();
    void PlayBGM();

    Inject<ITable> table;
    Inject<IMusicUtil> musicUtil;
    Ref<PopUpContainer> popUpContainer;
    Ref<engine::Image> background;
    Ref<engine::Image> logo;
    Ref<engine::Label> limitTimeText;
    Ref<CampaignBannerCreator> bannerCreator;
    Ref<MainButton> campaignDetailButton;
    Ref<MainButton> returnBtn;
    std::array<LatePicture, 2> pictures;

private:
    std::vector<const MstCampaignBanner*> CreateBannerDataList() const;
    void KeepBannerPlace();
    void BannerAction(const MstCampaignBanner& banner);
    void OpenCampaignDetailPopUp();

    Inject<IEventUtil> eventUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Destinations destinations;
};

} // namespace k7n::Campaign
