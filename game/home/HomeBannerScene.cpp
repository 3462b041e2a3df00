/*
 * Shows the home banners that are valid now in a panel that slides in, and leads the player to
 * what the chosen one points at. The model fetches the banners and notes them as viewed, then the
 * view lists them. A choice or a plain close comes back through OnClose, and the target opens only
 * after this screen has left.
 */
#include "game/home/HomeBannerScene.h"

#include "client/frame/UtilStore.h"
#include "client/frame/packs/Home.h"
#include "client/frame/services/Cards.h"
#include "client/ui/MainButton.h"
#include "engine/anim/Tween.h"
#include "engine/device/Phone.h"
#include "engine/text/Label.h"
#include "game/home/HomeBanners.h"
#include "schema/ITable.h"
#include "schema/master/Home.h"

namespace k7n::Home {

using engine::Tweens;

REGISTER_COMPONENT(HomebannerContent, LoopContent, btn, image, newMark, defaultSprite)
REGISTER_COMPONENT(HomeBannerContentLoop, ContentLoopVertical<const MstHomeBanner*>)
REGISTER_COMPONENT(HomeBannerBrowserConfirmPopUp, QuestionPopUp)
REGISTER_COMPONENT(HomeBannerSceneView, View, popUpContainer, homeBannerContentLoop, panel, closeBtn, curtain)
REGISTER_COMPONENT(HomeBannerSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// In seconds, the same for coming and going.
constexpr float SlideTime = 0.3F;

} // namespace

void HomebannerContent::Init(const Callbacks& funcList)
{
    btn->OnClick.Set({this, [this, tell = funcList.front()] { tell(info); }});
}

void HomebannerContent::ShowData()
{
    picture.Show(image, std::string(info->HomeBannerFileName), defaultSprite);
    newMark->SetActive(info->IsNew);
}

void HomeBannerBrowserConfirmPopUp::Init(Action onOk)
{
    Open(std::move(onOk));
}

void HomeBannerSceneModel::AfterBind()
{
    auto banners = GetValidHomeBannerList(*table, *characterUtil);
    engine::List<HomeBannerId> viewed;
    // The ids are collected before the list is moved away. They replace the saved list, so banners
    // that are no longer valid drop out of it, and opening the screen is enough to count as
    // viewed.
    for (const MstHomeBanner* banner : banners)
        viewed.push_back(banner->HomeBannerId);
    Util::SaveList("home_viewed_homebanner", viewed);
    OnSetHomeBanner(std::move(banners));
    Model::AfterBind();
}

Task<> HomeBannerSceneModel::Leave(const MstHomeBanner* chosen)
{
    // Keeps the model alive across the wait, because destinations is a member and is used after
    // the screen has left.
    const Own<HomeBannerSceneModel> keep(this);
    const Ref<IPresenter> below = ScreenBelow();
    if (!co_await LeaveScreen())
        co_return;
    // The canvas animation is requested before the refresh, and only from a home screen; the
    // refresh goes to whatever lies below.
    if (auto* home = dynamic_cast<IHomeScenePresenter*>(below.Get()))
        home->SetShowDefaultCanvasAnimation();
    if (below)
        below->Refresh();
    if (!chosen)
        co_return;
    if (chosen->HomeBannerType == HomeBannerType::External)
        engine::Phone::Get().system->OpenUrl(chosen->Url);
    else
        destinations.Open(chosen->HomeBannerType, static_cast<std::uint32_t>(chosen->HomeBannerTargetId));
}

void HomeBannerSceneView::Initialize()
{
    closeBtn->OnClick.Set(Bind(this, [this] { OnClose(nullptr); }));
    curtain->OnClick.Set(Bind(this, [this] { OnClose(nullptr); }));
}

void HomeBannerSceneView::SetHomeBanner(std::vector<const MstHomeBanner*> banners)
{
    homeBannerContentLoop->Init(std::move(banners), {Bind(this, [this](const MstHomeBanner* const& banner) {
                                    SelectBanner(banner);
                                })});
    // The panel starts one width to the left of where it was laid out: with rest at 40 and a width
    // of 600 it moves from -560 to 40.
    const float rest = panel->AnchoredPosition().x;
    panel->SetAnchoredPosition({rest - panel->Size().x, panel->AnchoredPosition().y});
    Tweens::MoveX(panel, rest, SlideTime).SetEase(engine::Ease::OutCubic);
}

void HomeBannerSceneView::SelectBanner(const MstHomeBanner* banner)
{
    // Targets within the game close the screen at once. An external one is asked about first, and
    // without a yes this screen stays open.
    if (banner->HomeBannerType != HomeBannerType::External)
        return OnClose(banner);
    popUpContainer->CreatePopup<HomeBannerBrowserConfirmPopUp>()->Init(
        Bind(this, [this, banner] { OnClose(banner); }));
}

Task<> HomeBannerSceneView::BeforeLeaving()
{
    // The way out is the same distance back to the left; the task is done when the panel has
    // arrived.
    return Tweens::MoveX(panel, panel->AnchoredPosition().x - panel->Size().x, SlideTime)
        .SetEase(engine::Ease::OutQuint)
        .Wait();
}

} // namespace k7n::Home
