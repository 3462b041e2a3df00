#include "game/gacha/GachaResultScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/TouchBlock.h"
#include "client/user/UserData.h"
#include "engine/anim/Tween.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Gacha.h"
#include "schema/master/Items.h"
#include "schema/master/Shops.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Items.h"

#include <optional>

namespace k7n::Gacha {

using engine::Ease;
using engine::Tweens;

REGISTER_COMPONENT(GachaResultCardIcon, engine::Component, cardIcon, newMark, srEffect, srName, ssrEffect,
                   ssrName, ssrRays, shade)
REGISTER_COMPONENT(GachaResultSceneView, View, defaultCanvasFadeController, ptIcon, exchangePtBefore,
                   exchangePtAfter, exchangePtLabel, iconTemplate, IconParent, lights, guests, panel,
                   leftCurtain, rightCurtain, flash, touch, gachaButton, closeButton, closeButtonShopType,
                   infoBar)
REGISTER_COMPONENT(GachaResultSceneLifeTimeScope, MVPLifetimeScope)

// A card

void GachaResultCardIcon::Init(const CharacterCardGetResult& result, Delegate<void(Own<CardData>)> showDetail)
{
    const auto data = engine::New<GachaResultCardData>(result.CharacterCardId);
    data->isNew = result.IsNew;
    cardIcon->SetInfo(data);
    cardIcon->SetLayout(CardLayoutType::Default);
    cardIcon->HideKiraKiraParObj();
    cardIcon->InitClick(Bind(this, [data, show = std::move(showDetail)](CardData&) { show(data); }));
    cardIcon->SetClickSE(CommonSE::None);
    newMark->SetActive(result.IsNew);
    const auto* card = table->MstCharacterCardTable->TryFindByCharacterCardId(result.CharacterCardId);
    isBest = card && card->CardRarityCode == CardRarityCode::SSR;
    const bool isRare = card && card->CardRarityCode == CardRarityCode::SR;
    srEffect->SetActive(isRare);
    srName->SetActive(isRare);
    ssrEffect->SetActive(isBest);
    ssrName->SetActive(isBest);
}

void GachaResultCardIcon::PutLightInto(engine::Node& layer)
{
    const engine::Node& place = *GetNode().Parent();
    ssrRays->SetParent(&layer);
    ssrRays->SetAnchoredPosition(place.AnchoredPosition());
    ssrRays->SetScale(place.Scale());
}

void GachaResultCardIcon::Appear(bool atOnce)
{
    engine::Node& node = GetNode();
    node.SetActive(true);
    ssrRays->SetActive(isBest);
    const float full = isBest ? 1.16F : 1;
    if (atOnce)
        return node.SetScale(full);
    node.SetScale(isBest ? 2.4F : 0.4F);
    Tweens::Scale(&node, full, isBest ? 0.32F : 0.26F).SetEase(isBest ? Ease::OutQuint : Ease::OutBack);
}

// The model

void GachaResultSceneModel::AfterBind()
{
    GachaResultSceneDataPack& pack = Pack();
    const bool isShop = pack.openType == GachaResultOpenType::Shop;
    const bool isFirst = std::exchange(pack.isOpenAnimationScene, false);
    if (isFirst)
        ShowGachaAnimation();
    if (!isFirst || isShop) {
        userData->InAppNotificationTable->SetShouldDisplayNotification(true);
        if (isShop)
            OnSetShopTypeUI();
        OnInitCharacterIcon(pack.resultList);
        if (!isShop) {
            UpdateUserStatus();
            SetGachaButton();
        }
        ShowPanel(Bind(this, &GachaResultSceneModel::ShowReward));
    }
    Model::AfterBind();
}

void GachaResultSceneModel::ShowGachaAnimation()
{
    sceneLoaderManager->OpenGachaAnimationScene(Pack().resultList, GachaAnimationOpenType::gachaResult,
                                                Pack().gachaButtonId);
}

/// Once for each draw, however often the screen comes back.
void GachaResultSceneModel::ShowReward()
{
    Item::ItemReceiveSceneDataPack rewards;
    rewards.ReceiveDataList = std::exchange(Pack().rewardList, {});
    rewards.ItemReceiveWindowTextType = Item::ItemReceiveWindowTextType::GachaReward;
    if (!rewards.ReceiveDataList.empty())
        sceneLoaderManager->OpenItemReceiveScene(std::move(rewards));
}

void GachaResultSceneModel::UpdateUserStatus()
{
    const auto* button = table->MstGachaButtonTable->TryFindByGachaButtonId(Pack().gachaButtonId);
    const auto* gacha = button ? table->MstGachaTable->TryFindByGachaId(button->GachaId) : nullptr;
    const auto* exchange = gacha ? table->MstExchangeTable->TryFindByExchangeId(gacha->ExchangeId) : nullptr;
    if (!exchange)
        return OnUpdateUserStatus({}, 0, 0);
    const MstItem* item = table->MstItemTable->TryFindByItemId(exchange->CostItemId);
    const std::int64_t count = userData->UserItemTable->FindById(exchange->CostItemId)->ItemCount;
    const auto drawn = static_cast<std::int64_t>(Pack().resultList.size());
    OnUpdateUserStatus(item ? std::string(item->ItemFileName) : std::string(),
                       std::max<std::int64_t>(count - drawn, 0), count);
}

void GachaResultSceneModel::SetGachaButton()
{
    const MstGachaButton* button = options.NextAfter(Pack().gachaButtonId);
    next = button ? button->GachaButtonId : GachaButtonId{};
    OnSetGachaButton(button && button->GachaStepNo != GachaStepNo{}, button != nullptr);
}

void GachaResultSceneModel::ShowGachaConfirmation()
{
    sceneLoaderManager->OpenGachaConfirmScene(next);
}

void GachaResultSceneModel::OpenCardDetails(Own<CardData> card)
{
    sceneLoaderManager->OpenCardDetailsScene(std::move(card));
}

void GachaResultSceneModel::ReceiveData(const std::any& data)
{
    if (const auto* button = std::any_cast<GachaButtonId>(&data))
        GachaRun(*button).Forget();
}

Task<> GachaResultSceneModel::GachaRun(GachaButtonId button)
{
    auto drawn = co_await gachaDraw->Run(button);
    if (!drawn)
        co_return SetGachaButton();
    GachaResultSceneDataPack& pack = Pack();
    pack.gachaButtonId = button;
    pack.resultList = std::move(drawn->cards);
    pack.rewardList = std::move(drawn->rewards);
    ShowGachaAnimation();
}

void GachaResultSceneModel::Close()
{
    LeaveScreen(HistoryManager::RefreshFrontScreen).Forget();
}

// The view

void GachaResultSceneView::Initialize()
{
    for (MainButton* button : {closeButton.Get(), closeButtonShopType.Get()})
        button->OnClick.Set(Bind(this, [this] { OnClose(); }));
    infoBar->Initialize({{.type = Home::HomeInfoBarContentType::SplitCrystal, .isActionButton = true}});
    gachaButton->OnClick.Set(Bind(this, [this] { OnShowGachaConfirm(); }));
    touch->OnClick.Set(Bind(this, [this] { isAtOnce = true; }));
    panel->SetActive(false);
    iconTemplate->SetActive(false);
    gachaButton->GetNode().SetActive(false);
    closeButtonShopType->GetNode().SetActive(false);
    exchangePtLabel->SetActive(false);
}

/// The cards have their moment first.
Task<> GachaResultSceneView::PlayGuide()
{
    co_await engine::Delay(2000, DestroyToken());
    tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::GachaResult,
                                    &defaultCanvasFadeController->GetNode());
}

void GachaResultSceneView::AfterBind()
{
    defaultCanvasFadeController->Show().Forget();
}

void GachaResultSceneView::UpdateUserStatus(const std::string& fileName, std::int64_t before,
                                            std::int64_t after)
{
    exchangePtLabel->SetActive(!fileName.empty());
    picture.Show(ptIcon, fileName);
    exchangePtBefore->SetText(Util::GroupDigits(before));
    exchangePtAfter->SetText(Util::GroupDigits(before));
    points = before;
    pointsAfter = after;
}

void GachaResultSceneView::SetGachaButton(bool isStepGacha, bool isActive)
{
    textUtil->SetMainButtonText(gachaButton.Get(), isStepGacha ? 70000038 : 70000037);
    gachaButton->GetNode().SetActive(isActive);
}

void GachaResultSceneView::SetShopTypeUI()
{
    closeButton->GetNode().SetActive(false);
    infoBar->GetNode().SetActive(false);
    closeButtonShopType->GetNode().SetActive(true);
}

/// Five by two; a few stand in one row in the middle, nearer to the player.
void GachaResultSceneView::InitCharacterIcon(const Results& results)
{
    constexpr int columns = 5;
    const int count = static_cast<int>(results.size());
    const float room =
        std::clamp(static_cast<float>(columns) / static_cast<float>(std::max(count, 1)), 1.0F, 1.6F);
    const engine::Vec2 distance = engine::Vec2{256, 266} * room;
    const int rows = (count + columns - 1) / columns;
    const float lift = rows == 1 ? 36 : 0; // Above the guide, who stands there at the first draw.
    IconParent->DestroyChildren();
    lights->DestroyChildren();
    guests->SetActive(rows == 1);
    icons.clear();
    for (const auto& result : results) {
        engine::Node* place = engine::Instantiate(*iconTemplate, IconParent);
        place->SetActive(true);
        place->SetScale(room);
        const int index = static_cast<int>(icons.size());
        const int inRow = std::min(count - index / columns * columns, columns);
        place->SetAnchoredPosition(
            {distance.x * (static_cast<float>(index % columns) - static_cast<float>(inRow - 1) / 2),
             distance.y * (static_cast<float>(rows - 1) / 2 - static_cast<float>(index / columns)) + lift});
        auto* icon = place->GetInChildren<GachaResultCardIcon>(true);
        icon->Init(*result,
                   Bind(this, [this](Own<CardData> card) { OnShowGachaResultDetail(std::move(card)); }));
        icon->PutLightInto(*lights);
        icon->GetNode().SetActive(false);
        icons.emplace_back(icon);
    }
    if (std::ranges::any_of(icons, [](const auto& icon) { return icon->IsBest(); }))
        std::ranges::for_each(icons, [](const auto& icon) { icon->StandBack(); });
}

Task<bool> GachaResultSceneView::Rest(double seconds)
{
    return engine::WaitUntil([this] { return isAtOnce; }, engine::Within(seconds), DestroyToken());
}

/// The curtain opens, cards come by turns, and the best ones last. A tap shows all at once.
Task<> GachaResultSceneView::Present(Delegate<void()> onShown)
{
    // Nobody leaves before the guide, who has yet to lead on from here.
    std::optional<TouchBlock::Hold> guided;
    if (tutorialUtil->ShouldPlayGuildTutorial())
        guided.emplace();
    panel->SetActive(true);
    isAtOnce = false;
    touch->GetNode().SetActive(true);
    Tweens::MoveX(leftCurtain, -660, 0.4F).SetEase(Ease::OutCubic);
    Tweens::MoveX(rightCurtain, 660, 0.4F).SetEase(Ease::OutCubic);
    co_await Rest(0.35);
    for (const bool isBest : {false, true}) {
        for (const auto& icon : icons) {
            if (icon->IsBest() != isBest)
                continue;
            if (isBest)
                co_await Rest(0.35);
            icon->Appear(isAtOnce);
            if (isBest) {
                icon->GetNode().Parent()->SetAsLastSibling();
                flash->SetAlpha(isAtOnce ? 0.0F : 0.8F);
                Tweens::Kill(flash);
                Tweens::Fade(flash.Get(), 0, 0.4F);
                PlaySE(CommonSE::Achieve);
            }
            co_await Rest(isBest ? 0.25 : 0.06);
        }
    }
    touch->GetNode().SetActive(false);
    CountPoints();
    onShown();
    co_await PlayGuide();
}

void GachaResultSceneView::CountPoints()
{
    Tweens::To<float>([this] { return static_cast<float>(points); },
                      [this](const float& value) {
                          exchangePtAfter->SetText(
                              Util::GroupDigits(static_cast<std::int64_t>(value + 0.5F)));
                      },
                      static_cast<float>(pointsAfter), 0.6F)
        .SetTarget(this);
}

// Connecting

void GachaResultScenePresenter::BindToModel()
{
    using View = GachaResultSceneView;
    model->OnUpdateUserStatus = Bind(view, &View::UpdateUserStatus);
    model->OnSetGachaButton = Bind(view, &View::SetGachaButton);
    model->OnSetShopTypeUI = Bind(view, &View::SetShopTypeUI);
    model->OnInitCharacterIcon = Bind(view, &View::InitCharacterIcon);
    model->ShowPanel = Bind(view, &View::ShowPanel);
}

void GachaResultScenePresenter::BindToView()
{
    view->OnClose = Bind(model, &GachaResultSceneModel::Close);
    view->OnShowGachaConfirm = Bind(model, &GachaResultSceneModel::ShowGachaConfirmation);
    view->OnShowGachaResultDetail = Bind(model, &GachaResultSceneModel::OpenCardDetails);
}

} // namespace k7n::Gacha
