/*
 * Builds the page of a campaign and leads on from its banners. Initialize sets the buttons and the
 * music; SetUpCampaign, which the derived view has to call, fills in the period and the pictures,
 * lays the running banners out in two columns and restores the scroll position. A press on a
 * banner travels from its button through the creator's action to BannerAction, which picks the
 * screen by the banner's type.
 */
#include "game/events/CampaignSceneBase.h"

#include "client/frame/TimeManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/MusicUtil.h"
#include "client/ui/MainButton.h"
#include "engine/device/Phone.h"
#include "engine/device/System.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"
#include "game/events/CampaignDetailPopUp.h"
#include "schema/ITable.h"
#include "schema/master/Campaigns.h"

namespace k7n::Campaign {

REGISTER_COMPONENT(CampaignBannerContent, Component, bannerButton, bannerImg, defaultImg)
REGISTER_COMPONENT(CampaignBannerCreator, Component, parentRect, bannerTemplate, padding)
COMPONENT_FIELDS(CampaignSceneBase, View, popUpContainer, background, logo, limitTimeText, bannerCreator,
                 campaignDetailButton, returnBtn)

// Banners

void CampaignBannerContent::Init(const MstCampaignBanner& banner, Delegate<void()> action)
{
    picture.Show(bannerImg, banner.BannerFileName, defaultImg);
    if (banner.CampaignBannerType == CampaignBannerType::None)
        bannerButton->SetEnabled(false); // It only tells something.
    else
        bannerButton->OnClick.Set(std::move(action));
}

void CampaignBannerCreator::Initializer(const std::vector<const MstCampaignBanner*>& banners,
                                        const Delegate<void(const MstCampaignBanner&)>& action)
{
    constexpr float FadingEdge = 10;
    const engine::Vec2 step = bannerTemplate->Size() + padding;
    for (std::size_t i = 0; i < banners.size(); ++i) {
        engine::Node* const banner = engine::Instantiate(*bannerTemplate, parentRect);
        // With five banners, index 4 has no neighbour and goes to the middle. A sole banner is
        // left out by i > 0 and takes the left column.
        const bool isAlone = i > 0 && i + 1 == banners.size() && i % 2 == 0; // In the last row.
        const float column = isAlone ? 0 : i % 2 == 0 ? -0.5F : 0.5F;
        // The whole division i / 2 gives the row: banners 2 and 3 are both in row 1, one step
        // down. Half a step to either side of the middle gives the column.
        banner->SetAnchoredPosition({column * step.x, -step.y * static_cast<float>(i / 2) - FadingEdge});
        banner->SetActive(true);
        // The row's pointer is captured, not the index, because the list passed in is a temporary
        // of SetUpCampaign and is gone by the time of a press.
        banner->Get<CampaignBannerContent>()->Init(*banners[i],
                                                   Lasting([action, row = banners[i]] { action(*row); }));
    }
    // An odd count is rounded up to a full row: five banners make (5 + 1) / 2 = 3 rows. The last
    // row needs no padding below it, and both ends get room for the fading edge.
    parentRect->SetHeight(step.y * static_cast<float>((banners.size() + 1) / 2) - padding.y + 2 * FadingEdge);
}

// The screen

void CampaignSceneBase::Initialize()
{
    campaignDetailButton->OnClick.Set(Bind(this, &CampaignSceneBase::OpenCampaignDetailPopUp));
    returnBtn->OnClick.Set(Bind(this, [this] { LeaveScreen().Forget(); }));
    PlayBGM();
}

void CampaignSceneBase::PlayBGM()
{
    engine::WithoutResult(musicUtil->PlayHomeMusic()).Forget();
}

void CampaignSceneBase::SetUpCampaign()
{
    // If the table has no such campaign, the period and the pictures stay as they are, and the
    // banners are still set up.
    if (const MstCampaign* const campaign = table->MstCampaignTable->TryFindByCampaignId(GetCampaignId())) {
        limitTimeText->SetText(
            eventUtil->ConvertEventDateTimeToString(campaign->StartTime, campaign->EndTime));
        pictures[0].Show(background, campaign->BackgroundFileName);
        pictures[1].Show(logo, campaign->LogoFileName);
    }
    bannerCreator->Initializer(CreateBannerDataList(), Bind(this, &CampaignSceneBase::BannerAction));
    // Comes after the banners, because the position is a share of the content's height, which the
    // creator has just set.
    KeepBannerPlace();
}

void CampaignSceneBase::KeepBannerPlace()
{
    struct Place
    {
        // Measured from the end, so a page without a kept place starts at the top.
        float fromEnd = 1;
    };
    auto* const scroll = bannerCreator->Get<engine::ScrollView>();
    scroll->SetNormalizedPosition(sceneDataPack->Kept<Place>().fromEnd, true);
    scroll->onValueChanged.Add(
        Bind(this, [this](const engine::Vec2& now) { sceneDataPack->Kept<Place>().fromEnd = now.y; }));
}

std::vector<const MstCampaignBanner*> CampaignSceneBase::CreateBannerDataList() const
{
    std::vector<const MstCampaignBanner*> banners;
    for (const MstCampaignBanner& banner : table->MstCampaignBannerTable->FindByCampaignId(GetCampaignId())) {
        // Only banners within their time are kept, in the order the table gives them. The pointers
        // lead into the table, so its rows must outlive the page's buttons.
        if (TimeManager::ValidTimeCheck(banner.StartTime, banner.EndTime))
            banners.push_back(&banner);
    }
    return banners;
}

/// Most lead where banners of the home lead; from some of them, the way back leads here.
void CampaignSceneBase::BannerAction(const MstCampaignBanner& banner)
{
    // One number serves all types, and the type decides what it is an id of: a gacha for one
    // banner, a puzzle map for another. Some types ignore it.
    const auto target = static_cast<std::uint32_t>(banner.CampaignBannerTargetId);
    const auto open = [&](HomeBannerType type) { destinations.Open(type, target); };
    switch (banner.CampaignBannerType) {
    case CampaignBannerType::None:
        return;
    case CampaignBannerType::Gacha:
        return sceneLoaderManager->OpenGachaMenuSceneAtNotReturnHome(GachaId{target});
    case CampaignBannerType::Exchange:
        // Without a target there is no single exchange to open, so the crystal category is shown
        // instead.
        if (target == 0)
            return sceneLoaderManager->OpenExchange(ExchangeCategoryCode::Crystal, {}).Forget();
        return open(HomeBannerType::Exchange);
    case CampaignBannerType::Shop:
        return destinations.Open(HomeBannerType::Shop, 0);
    case CampaignBannerType::Puzzle:
        return sceneLoaderManager->OpenPuzzleMapTerminalsSceneAtNotReturnHome(PuzzleMapId{target}).Forget();
    case CampaignBannerType::Mission:
        return sceneLoaderManager->OpenMissionListScene({});
    case CampaignBannerType::Notice:
        return open(HomeBannerType::Notice);
    case CampaignBannerType::External:
        return engine::Phone::Get().system->OpenUrl(banner.Url);
    case CampaignBannerType::ZembriPass:
        return open(HomeBannerType::ZembriPass);
    // A birthday banner is handled as a campaign, so its target has to be a campaign's id too.
    case CampaignBannerType::CharacterBirthday:
    case CampaignBannerType::Campaign:
        return open(HomeBannerType::Campaign);
    case CampaignBannerType::Event: // It is played where the player was last.
        return sceneLoaderManager->OpenPuzzleMapTerminalsSceneAtNotReturnHome({}).Forget();
    case CampaignBannerType::Spin:
        return sceneLoaderManager->OpenSpinTopSceneAtNotReturnHome().Forget();
    case CampaignBannerType::Staff:
        return sceneLoaderManager->OpenCardListSceneAtNotReturnHome();
    }
}

void CampaignSceneBase::OpenCampaignDetailPopUp()
{
    // The false hides each row's button to the campaign's page, since the player is already on it.
    popUpContainer->CreatePopup<CampaignDetailPopUp>()->Init(CampaignDetailDisplayScene::CampaignPage,
                                                             GetCampaignId(), false);
}

} // namespace k7n::Campaign
