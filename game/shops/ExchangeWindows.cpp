/*
 * Asks the player to confirm an exchange and then shows what came of it. InitPurchase works out
 * the balance for one piece, sets the price, shortage notice and buttons from it, and lets the
 * derived window fill in its product. The purchase button hands the count and a callback to the
 * caller's delegate; the callback runs ShowResult, and where that returns true, SwitchToResult
 * swaps the question for the result in the same window. The data pack belongs to the screen and
 * carries isRebuild, so a window built again after a card's presentation can start at its result.
 */
#include "game/shops/ExchangeWindows.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/Cards.h"
#include "client/frame/packs/Gacha.h"
#include "client/frame/packs/Items.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/ui/ImportantSubjectsPopUp.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/Sound.h"
#include "client/ui/Window.h"
#include "client/ui/icons/CardContent.h"
#include "client/ui/icons/CardDetailContent.h"
#include "client/ui/illust/CardGetAnimationController.h"
#include "client/user/RewardUtil.h"
#include "client/user/UserData.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Home.h"
#include "schema/master/Items.h"
#include "schema/master/Music.h"
#include "schema/messages/Items.h"

#include <algorithm>
#include <array>

namespace k7n::Shop::Exchange {

// PurchaseWindow is abstract, so its fields are listed without registering it, and the windows
// below name it as their base. The lists use the members' names as the header spells them,
// transitonCrystalShop included, so renaming a member means changing it here too.
COMPONENT_FIELDS(PurchaseWindow, PopUpBase, titleText, rootWindow, resultWindow, tag, costIcons, defaultPrice,
                 price, before, after, balanceArea, shortage, shortageText, shortageCount, crystalNote,
                 importantButton, transitonCrystalShop, cancelButton, purchaseButton, confirm, close)
REGISTER_COMPONENT(ItemPurchaseView, PurchaseWindow, exchangeConfirmItemContent, itemName, itemDescription,
                   itemHaveLabel, itemhave, stockLabel, stock, infoButton, quantityArea, slider,
                   itemPurchaseBreakdown, plusButton, minusButton, itemContent, itemConfirmName,
                   transitionGacha)
REGISTER_COMPONENT(CardPurchaseView, PurchaseWindow, cardContent, cardName, cardInfoButton, haveBase,
                   notHaveBase, limitBreakIcons_On, storageCount, directionSkip, confirmCardContent,
                   confirmCardName, cardEnhanceTransitionButton)
REGISTER_COMPONENT(SinglePopUpView, PurchaseWindow, productName, description, content, infoButton,
                   confirmContent, itemConfirmName)
REGISTER_COMPONENT(ExchangeCardDetailPopUpWindow, PopUpBase, closeButton, cardDetailContent)

namespace {

// Drops line breaks without putting a space in their place: "A\nB" becomes "AB".
std::string OneLine(const std::string& name)
{
    return Util::ReplaceAll(name, "\n", "");
}

// Carries over the three values that the icons of SinglePopUpView need from a reward row.
RewardContent ContentOf(const MstDirectReward& reward)
{
    return {.RewardTypeCode = reward.RewardTypeCode,
            .RewardTargetId = reward.RewardTargetId,
            .RewardCount = reward.RewardCount};
}

} // namespace

// What all windows share

void PurchaseWindow::InitPurchase(ExchangeShopPurchaseSceneDataPack& pack, BuyProduct buy)
{
    dataPack = &pack;
    info = pack.info;
    OnPurchaseEvent = std::move(buy);
    // Stays at the cost of one piece for the window's whole life. Whether the player can pay is
    // judged by it, whatever count is chosen later.
    balance = shopUtil->CalcCost(*info, products.PriceOf(*info), 1);
    ShowCost();
    SetUpButtons();
    confirm->GetNode().SetActive(false);
    close->GetNode().SetActive(false);
    resultWindow->SetActive(false);
    ShowBalance(1);
    Fill();
    // Has to follow Fill, which decides whether the button that leads on is active. SwitchToResult
    // reads that state to choose between confirm and close.
    if (pack.isRebuild)
        SwitchToResult();
    OpenWindow().Forget();
}

bool PurchaseWindow::IsPaidInCrystals() const
{
    return info->costItemId == ItemId::FreeCrystal || info->costItemId == ItemId::PaidCrystal;
}

void PurchaseWindow::ShowCost()
{
    // Having exactly the price leaves 0 and still counts as being able to pay. With 300 owned and
    // a price of 500, after is -200 and the shortage takes the balance's place.
    const bool canPay = balance.after >= 0;
    tag->Show(*info);
    costPictures.resize(costIcons.size());
    // The item may have no row. The pictures then get an empty file name, along with the product's
    // own costIcon.
    const MstItem* cost = table->MstItemTable->TryFindByItemId(info->costItemId);
    for (std::size_t i = 0; i < costIcons.size(); ++i)
        costPictures[i].Show(costIcons[i], cost ? std::string(cost->ItemFileName) : std::string(),
                             info->costIcon);
    // The struck-through label holds the full cost and appears just during a sale, while the price
    // label holds what is really charged.
    defaultPrice->GetNode().SetActive(products.IsOnSale(*info));
    defaultPrice->SetText("<s>" + Util::GroupDigits(info->cost) + "</s>");
    price->SetText(Util::GroupDigits(products.PriceOf(*info)));
    price->SetStyle(canPay ? "White" : "Red");

    balanceArea->SetActive(canPay);
    shortage->SetActive(!canPay);
    const StringReplaceParam name{"{0}", CostName()};
    textUtil->SetLabelText(shortageText, 84000013, {&name, 1});
    shortageCount->SetText(Util::GroupDigits(balance.have));
    crystalNote->GetNode().SetActive(IsPaidInCrystals() && canPay);
}

// Who can pay sees the purchase button, with the important notes beside it for crystals. Who lacks
// crystals gets the way to the crystal shop instead of the purchase button. Who lacks another item
// keeps the purchase button's node active, but in the state that HideButton gives it.
void PurchaseWindow::SetUpButtons()
{
    // All three leave the window in the same way; which of them is visible depends on whether the
    // question or the result is showing.
    for (MainButton* button : {cancelButton.Get(), confirm.Get(), close.Get()})
        button->OnClick.Set(Bind(this, &PurchaseWindow::CurtainCallBack));
    purchaseButton->OnClick.Set(Bind(this, &PurchaseWindow::Purchase));
    importantButton->OnClick.Set(Bind(this, &PurchaseWindow::OpenImportantPopUp));
    transitonCrystalShop->OnClick.Set(Bind(this, &PurchaseWindow::OpenCrystalShop));

    const bool canPay = balance.after >= 0;
    const bool isPaidInCrystals = IsPaidInCrystals();
    importantButton->GetNode().SetActive(isPaidInCrystals && canPay);
    transitonCrystalShop->GetNode().SetActive(isPaidInCrystals && !canPay);
    purchaseButton->GetNode().SetActive(canPay || !isPaidInCrystals);
    canPay ? purchaseButton->ShowButton() : purchaseButton->HideButton();
}

// Free and paid crystals share one name here, so their item rows aren't looked up. For other items
// a missing row gives an empty name.
std::string PurchaseWindow::CostName() const
{
    if (IsPaidInCrystals())
        return "クリスタル";
    const MstItem* cost = table->MstItemTable->TryFindByItemId(info->costItemId);
    return cost ? std::string(cost->ItemName) : std::string();
}

// Calculates anew for the given count and leaves the member balance alone. At a price of 100 with
// 1000 owned, a count of 3 shows 1000 before and 700 after.
void PurchaseWindow::ShowBalance(int count)
{
    const auto left = shopUtil->CalcCost(*info, products.PriceOf(*info), count);
    before->SetText(Util::GroupDigits(left.have));
    after->SetText(Util::GroupDigits(left.after));
}

void PurchaseWindow::SwitchToResult()
{
    textUtil->SetLabelText(titleText, 80100007);
    rootWindow->SetActive(false);
    resultWindow->SetActive(true);
    cancelButton->GetNode().SetActive(false);
    purchaseButton->GetNode().SetActive(false);
    importantButton->GetNode().SetActive(false);
    // A button that leads on counts only if its own node is active, so ShowResult or Fill must
    // have set it before this. If it is active, close appears next to it, otherwise confirm stands
    // alone. Windows without a NextStep get confirm.
    const bool leadsOn = NextStep() && NextStep()->GetNode().IsActiveSelf();
    confirm->GetNode().SetActive(!leadsOn);
    close->GetNode().SetActive(leadsOn);
}

// The list must not be empty. In a set, this is just whichever reward stands first.
const MstDirectReward& PurchaseWindow::First() const
{
    return *info->rewardsList.front();
}

// Nothing changes in the window until the delegate's owner calls back. Count is read when the
// button is pressed, and ShowResult of the item window reads it again afterwards, so the slider
// has to keep its value in between.
void PurchaseWindow::Purchase()
{
    OnPurchaseEvent(Count(), Bind(this, [this] {
                        if (ShowResult())
                            SwitchToResult();
                    }));
}

void PurchaseWindow::Refresh()
{
    PlaySE(CommonSE::Open);
    PopUpBase::Refresh();
}

void PurchaseWindow::OpenImportantPopUp()
{
    GetController()->CreatePopup<ImportantSubjectsPopUp>()->Open();
}

void PurchaseWindow::OpenCrystalShop()
{
    sceneLoaderManager->OpenCrystalShop(Purchase::ShopState::Normal);
}

// Multiplies each reward by the number of exchanges: a reward of 5 pieces taken 3 times is listed
// as 15. The window leaves for the reward screen, so callers return false from ShowResult and the
// result view is never switched to.
void PurchaseWindow::ShowRewards(int times)
{
    using enum RewardTypeCode;
    // Copies, because the counts are changed and the rows in rewardsList are shared master data.
    std::vector<MstDirectReward> received;
    for (const MstDirectReward* reward : info->rewardsList)
        received.emplace_back(*reward).RewardCount *= static_cast<std::uint32_t>(times);
    // Filled in a second loop, once received has its final size. Pointers taken while it was still
    // growing would dangle as soon as it moved its elements.
    std::vector<const MstDirectReward*> rows;
    for (const MstDirectReward& reward : received)
        rows.push_back(&reward);
    Item::ItemReceiveSceneDataPack pack{
        .ReceiveDataList = rewardUtil->MstDirectRewardToReceiveData(
            rows, {.shouldShowDetailTypes = {CharacterCard, RewardTypeCode::Item, HomeBackground,
                                             CostumeModel, CostumeMini, Honor, Music}}),
        .ItemReceiveWindowTextType = Item::ItemReceiveWindowTextType::Exchange,
        .WindowType = Item::ItemReceiveWindowType::Multi};
    // The pack is moved into the callback, which goes through SceneLoaderManager::Instance and not
    // the member, so it needs nothing of this window once that has left.
    LeaveWithScreen(engine::Lasting([pack = std::move(pack)] {
        SceneLoaderManager::Instance->OpenItemReceiveScene(pack);
    })).Forget();
}

// Items

const MstDirectReward* ItemPurchaseView::FindItem() const
{
    const auto found =
        std::ranges::find(info->rewardsList, RewardTypeCode::Item, &MstDirectReward::RewardTypeCode);
    return found == info->rewardsList.end() ? nullptr : *found;
}

void ItemPurchaseView::Fill()
{
    const MstDirectReward& reward = *FindItem();
    const auto item = static_cast<ItemId>(reward.RewardTargetId);
    // More than one reward makes the product a set. The same test decides in ShowResult and
    // ShowDetails where the contents are shown.
    const bool isSet = info->rewardsList.size() > 1;
    if (isSet) {
        auto set = engine::New<SetItemData>(item);
        // Counts the kinds of reward and not the pieces: 10 of one item and 5 of another make 2.
        set->setItemCount = static_cast<std::int32_t>(info->rewardsList.size());
        exchangeConfirmItemContent->SetInfo(std::move(set), info->productFileName);
        exchangeConfirmItemContent->SetShowPossession(false);
    } else {
        exchangeConfirmItemContent->SetInfo(item, info->productFileName);
        exchangeConfirmItemContent->SetPossession(reward.RewardCount);
    }
    exchangeConfirmItemContent->SetIconButtonEnabled(false);
    itemName->SetText(OneLine(info->productName));
    itemDescription->SetText(info->productDescription);
    // The item's own description steps in only for a single item whose product has none. A set
    // keeps its empty text, since one item's description wouldn't cover the rest.
    if (const MstItem* row = table->MstItemTable->TryFindByItemId(item);
        row && info->productDescription.empty() && !isSet)
        itemDescription->SetText(row->ItemDescription1);
    itemHaveLabel->SetActive(!isSet);
    itemhave->SetText(Util::GroupDigits(userData->UserItemTable->FindById(item)->ItemCount));
    // A negative stock hides the label; 0 still shows it.
    stockLabel->SetActive(info->stock >= 0);
    stock->SetText(Util::GroupDigits(info->stock));
    // Crystals and coins sold alone get no details button. A set gets one even if its first item
    // is one of these, because its contents have to be listed.
    const bool isMeans = item == ItemId::FreeCrystal || item == ItemId::PaidCrystal || item == ItemId::Coin;
    infoButton->GetNode().SetActive(isSet || !isMeans);
    infoButton->OnClick.Set(Bind(this, &ItemPurchaseView::ShowDetails));
    // Inactive until ShowResult finds a gacha ticket, so that SwitchToResult doesn't take it for a
    // way on.
    transitionGacha->GetNode().SetActive(false);
    InitSlider();
}

int ItemPurchaseView::Count() const
{
    return static_cast<int>(slider->Value());
}

void ItemPurchaseView::InitSlider()
{
    // Limited by the stock as well as by what the player has. The price is the one in force,
    // including a sale.
    maxSliderValue =
        shopUtil->CalcMaxPurchase(shopUtil->CalcStock(*info), balance.have, products.PriceOf(*info));
    quantityArea->SetActive(maxSliderValue > 0);
    // A maximum of 5 gives the range 1 to 5, and 1 gives 1 to 1. A maximum of 0 gives 0 to 1 with
    // the value at 1, so that the price and balance of one piece can still be shown.
    slider->SetRange(std::min(maxSliderValue, 1), static_cast<float>(std::max(maxSliderValue, 1)));
    slider->SetValue(1);
    slider->SetInteractable(maxSliderValue > 1);
    // Set after the first SetValue, so that opening the window doesn't play the adjusting sound.
    // OnValueChanged is called by hand below to fill the texts for the first time.
    slider->onValueChanged.Set(Bind(this, [this](float) {
        PlaySE(CommonSE::Adjust);
        OnValueChanged();
    }));
    // The buttons only move the slider and leave the texts to its change handler. The inner
    // callback copies way and this, so it doesn't depend on step, which ends with this method.
    const auto step = [this](MainButton& button, float way) {
        button.unlimitedClick = true;
        button.OnClick.Set(Bind(this, [this, way] { slider->SetValue(slider->Value() + way); }));
    };
    step(*plusButton, 1);
    step(*minusButton, -1);
    OnValueChanged();
    if (maxSliderValue > 0)
        return;
    ShowBalance(1);
    engine::Node& window = mainWindow->GetNode(); // Needs no place for a choice that there isn't.
    // Takes the height from the window's present one: 800 with an area of 120 becomes 680. Running
    // this a second time on the same window would shrink it again.
    window.SetHeight(window.Size().y - quantityArea->Size().y);
}

void ItemPurchaseView::OnValueChanged()
{
    itemPurchaseBreakdown->SetText(Util::GroupDigits(Count()));
    ShowBalance(Count());
    SliderButtonMask();
}

// Keeps the count between 1 and the maximum by switching off the button at the end that is
// reached. With a maximum of 1 or less both are off.
void ItemPurchaseView::SliderButtonMask()
{
    Count() < maxSliderValue ? plusButton->ShowButton() : plusButton->HideButton();
    Count() > 1 ? minusButton->ShowButton() : minusButton->HideButton();
}

// A single item opens its own details, a set the list of its rewards. The list shows one set's
// contents, whatever count the slider is at.
void ItemPurchaseView::ShowDetails()
{
    if (info->rewardsList.size() == 1) {
        MakeRoom(Bind(this, [this] {
            sceneLoaderManager->OpenItemDetailsScene(Item::ItemDetailsSceneDataPack{
                .ItemIdList = {static_cast<ItemId>(First().RewardTargetId)},
                .ItemDetailSceneLayout = Item::ItemDetailSceneLayout::Exchange});
        }));
        return;
    }
    MakeRoom(Bind(this, [this] {
        using enum RewardTypeCode;
        // With a product name the list is headed by that name, without one by the general title
        // for details.
        const bool hasName = !info->productName.empty();
        sceneLoaderManager->OpenItemReceiveScene(
            {.ReceiveDataList = rewardUtil->MstDirectRewardToReceiveData(
                 info->rewardsList,
                 {.shouldShowDetailTypes = {CharacterCard, RewardTypeCode::Item, HomeBackground, CostumeModel,
                                            CostumeMini, Honor}}),
             .ItemReceiveWindowTextType = hasName ? Item::ItemReceiveWindowTextType::AnyString
                                                  : Item::ItemReceiveWindowTextType::Detail,
             .WindowType = Item::ItemReceiveWindowType::Multi,
             .titleText = OneLine(info->productName)});
    }));
}

// The slider's count still stands from the purchase. A set is shown in the reward screen, a single
// item here: 10 pieces exchanged 3 times appear as 30.
bool ItemPurchaseView::ShowResult()
{
    if (info->rewardsList.size() > 1) {
        ShowRewards(Count());
        return false;
    }
    const auto id = static_cast<ItemId>(First().RewardTargetId);
    itemContent->SetInfo(id, info->productFileName);
    itemContent->SetPossession(First().RewardCount * static_cast<std::uint32_t>(Count()));
    itemContent->SetIconButtonEnabled(false);
    const MstItem* item = table->MstItemTable->TryFindByItemId(id);
    itemConfirmName->SetText(item ? std::string(item->ItemName) : OneLine(info->productName));
    // The button to the gacha menu is activated before this returns, and SwitchToResult then shows
    // close beside it. An item without a row isn't treated as a ticket.
    const bool isTicket = item && item->ItemTypeCode == ItemTypeCode::GachaTicketItem;
    transitionGacha->GetNode().SetActive(isTicket);
    transitionGacha->OnClick.Set(Bind(this, [this, id] {
        LeaveWithScreen(engine::Lasting([id] {
            SceneLoaderManager::Instance->OpenGachaMenuScene({}, id);
        })).Forget();
    }));
    return true;
}

// Cards

/// In a set, other things may stand before it.
CharacterCardId CardPurchaseView::Card() const
{
    const auto card =
        std::ranges::find(info->rewardsList, RewardTypeCode::CharacterCard, &MstDirectReward::RewardTypeCode);
    return static_cast<CharacterCardId>((*card)->RewardTargetId);
}

void CardPurchaseView::Fill()
{
    // Replaces the text that ShowCost has set, which works because InitPurchase calls Fill later.
    shortageText->SetText("必要な" + CostName() + "が不足しています");
    // The question's picture and the result's are filled together, so nothing about the card has
    // to be set again after the purchase.
    for (CardContent* icon : {cardContent.Get(), confirmCardContent.Get()}) {
        icon->SetInfo(Card());
        icon->SetLayout(CardLayoutType::Default);
        icon->NotTap();
        icon->HideKiraKiraParObj();
    }
    PurchaseCardWindowSetUp();
    cardInfoButton->OnClick.Set(Bind(
        this, [this] { GetController()->CreatePopup<ExchangeCardDetailPopUpWindow>()->SetUp(Card(), {}); }));
    // Active from the start only in a rebuilt window, which goes straight to its result. Otherwise
    // ShowResult activates it.
    cardEnhanceTransitionButton->GetNode().SetActive(dataPack->isRebuild);
    cardEnhanceTransitionButton->OnClick.Set(Bind(this, [this] {
        LeaveWithScreen(engine::Lasting([card = Card()] {
            SceneLoaderManager::Instance->OpenCardEnhanceScene(card, k7n::Card::OpenTabType::Status, true);
        })).Forget();
    }));
}

void CardPurchaseView::PurchaseCardWindowSetUp()
{
    const auto owned = userData->UserCharacterCardTable->FindById(Card());
    haveBase->SetActive(owned != nullptr);
    notHaveBase->SetActive(!owned);
    // Skipping the presentation is offered only for a card that the player had when the window was
    // filled.
    directionSkip->GetNode().SetActive(owned != nullptr);
    // Lights the icons from the first on: a LimitBreakCount of 2 lights indexes 0 and 1. Without
    // the card all stay dark.
    for (std::size_t i = 0; i < limitBreakIcons_On.size(); ++i)
        limitBreakIcons_On[i]->SetActive(owned && i < static_cast<std::size_t>(owned->LimitBreakCount));
    storageCount->SetText(owned ? std::to_string(owned->DuplicatedCardCount) : "0");

    const MstCharacterCard& card = table->MstCharacterCardTable->FindByCharacterCardId(Card());
    const MstCharacter* character = table->MstCharacterTable->TryFindByCharacterId(card.CharacterId);
    const std::array<StringReplaceParam, 3> names{
        {{"{rarity}", EnumText(card.CardRarityCode)},
         {"{characterName}", character ? std::string(character->CharacterNameJpn) : std::string()},
         {"{cardName}", std::string(card.CharacterCardName)}}};
    for (engine::Label* label : {cardName.Get(), confirmCardName.Get()})
        textUtil->SetLabelText(label, 84000015, names);
}

/// What a ticket promises gets a presentation of its own.
bool CardPurchaseView::IsSpecialCardGet() const
{
    if (info->categoryCode != ExchangeCategoryCode::SelectTicket ||
        table->MstCharacterCardTable->FindByCharacterCardId(Card()).CardRarityCode == CardRarityCode::R)
        return false;
    const auto* ticket = table->MstItemSelectTicketTable->TryFindByItemId(info->costItemId);
    return ticket && std::ranges::count(ticket->CharacterCardIds, Card()) > 0;
}

/// The presentation may take the screens' place. They come back afterwards, and then only this is left to
/// show.
bool CardPurchaseView::ShowResult()
{
    // Set before a presentation can start, and in the screen's pack, because this window may not
    // outlast it. InitPurchase reads it when the window is built again.
    dataPack->isRebuild = true;
    cardEnhanceTransitionButton->GetNode().SetActive(true);
    // The toggle's value counts only while it is visible, so a first copy gets its presentation
    // even if the hidden toggle is on.
    if (directionSkip->GetNode().IsActiveSelf() && directionSkip->IsOn())
        return true;
    if (IsSpecialCardGet()) {
        sceneLoaderManager->OpenGachaAnimationScene(
            {CharacterCardGetResult{.CharacterCardId = Card(), .IsNew = true}},
            Gacha::GachaAnimationOpenType::SpecialCardGet, {});
        return true;
    }
    const auto owned = userData->UserCharacterCardTable->FindById(Card());
    // The first copy leaves DuplicatedCardCount at 0 and counts as new; with a second it is 1 and
    // the card is not new.
    const bool isNew = !owned || owned->DuplicatedCardCount == 0; // The player has it by now.
    cardGetUtil
        ->PlayCardGetDirecting({CharacterCardGetResult{.CharacterCardId = Card(), .IsNew = isNew}},
                               Bind(this,
                                    [this](CharacterCardId card) {
                                        GetController()->CreatePopup<CardGetAnimationController>()->SetUp(
                                            card, {});
                                    }),
                               {})
        .Forget();
    // Returns without waiting for the presentation, so the result is already in place behind it.
    return true;
}

// Things of which there is one

void SinglePopUpView::Fill()
{
    ApplyProductNameToText();
    description->SetText(info->productDescription);
    content->SetIcon(ContentOf(First()), false).Forget();
    confirmContent->SetIcon(ContentOf(First()), false).Forget();
    using enum RewardTypeCode;
    // Pins and music have no details to open, so OpenSingleItemDetailWindow has no case for them.
    infoButton->GetNode().SetActive(First().RewardTypeCode != Pin && First().RewardTypeCode != Music);
    infoButton->OnClick.Set(Bind(this, &SinglePopUpView::OpenSingleItemDetailWindow));
}

/// The texts after an exchange have numbers that are higher by seven.
void SinglePopUpView::ApplyProductNameToText()
{
    const MstDirectReward& reward = First();
    const auto id = reward.RewardTargetId;
    // Fills both labels at once. A background uses text 80100031 in the question and 80100038 in
    // the result. If its row is missing, show isn't called and both labels keep what they had.
    const auto show = [this](int textId, std::string_view name) {
        const StringReplaceParam value{"{name}", std::string(name)};
        textUtil->SetLabelText(productName, textId - 7, {&value, 1});
        textUtil->SetLabelText(itemConfirmName, textId, {&value, 1});
    };
    switch (reward.RewardTypeCode) {
    case RewardTypeCode::HomeBackground:
        if (const auto* place =
                table->MstBackgroundTable->TryFindByBackgroundId(static_cast<BackgroundId>(id)))
            show(80100038, place->BackgroundName);
        break;
    case RewardTypeCode::CostumeMini:
        if (const auto* mini =
                table->MstCostumeMiniTable->TryFindByCostumeMiniId(static_cast<CostumeMiniId>(id)))
            show(80100039, mini->CostumeMiniName);
        break;
    case RewardTypeCode::CostumeModel:
        if (const auto* model =
                table->MstCostumeModelTable->TryFindByCostumeModelId(static_cast<CostumeModelId>(id)))
            show(80100040, model->CostumeModelName);
        break;
    case RewardTypeCode::Music:
        if (const auto* music = table->MstMusicTable->TryFindByMusicId(static_cast<MusicId>(id)))
            show(80100041, music->DisplayName);
        break;
    case RewardTypeCode::Honor:
        show(80100042, "");
        break;
    default:
        show(80100043, "");
    }
}

void SinglePopUpView::OpenSingleItemDetailWindow()
{
    MakeRoom(Bind(this, [this] {
        const auto id = First().RewardTargetId;
        switch (First().RewardTypeCode) {
        case RewardTypeCode::CostumeModel:
            return sceneLoaderManager->OpenCostumePreviewScene(static_cast<CostumeModelId>(id));
        case RewardTypeCode::CostumeMini:
            return sceneLoaderManager->OpenCostumePreviewScene(static_cast<CostumeMiniId>(id));
        case RewardTypeCode::HomeBackground:
            return sceneLoaderManager->OpenBackgroundPreviewScene(static_cast<BackgroundId>(id));
        // Treats the id as an honor's, so a further type with details of its own needs a case
        // above.
        default: {
            auto honor = engine::New<Item::ReceiveHonorData>();
            honor->HonorId = static_cast<HonorId>(id);
            sceneLoaderManager->OpenItemReceiveScene(
                {.ReceiveDataList = {std::move(honor)},
                 .ItemReceiveWindowTextType = Item::ItemReceiveWindowTextType::Detail,
                 .WindowType = Item::ItemReceiveWindowType::Single});
        }
        }
    }));
}

// Several rewards go to the reward screen, taken once, since this window keeps the default count
// of 1.
bool SinglePopUpView::ShowResult()
{
    if (info->rewardsList.size() == 1)
        return true;
    ShowRewards(1);
    return false;
}

// A card's details

void ExchangeCardDetailPopUpWindow::SetUp(CharacterCardId card, Delegate<void()> closeAction)
{
    // Kept for CurtainCallBack, which passes it to Leave. The windows above give an empty one.
    OnCloseAction = std::move(closeAction);
    cardDetailContent->SetUp(card);
    closeButton->OnClick.Set(Bind(this, &ExchangeCardDetailPopUpWindow::CurtainCallBack));
    OpenWindow().Forget();
}

} // namespace k7n::Shop::Exchange
