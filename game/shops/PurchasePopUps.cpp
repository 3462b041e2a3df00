/*
 * Fills the pop-ups around a purchase for money: the question before it, the result after it and
 * the offer to retry interrupted ones. Both questions set their own contents first and then go
 * through PaidQuestionPopUp::Open, which passes the buy and leave delegates on. The result works
 * in two halves: SetUp gathers the rewards and the ticket's shop while the window is prepared, and
 * Close uses them once the player is done. In between, BeforeLeaving claims steps of a pass and
 * leaves their groups in steps, which Close reads after Leave.
 */
#include "game/shops/PurchasePopUps.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/MusicUtil.h"
#include "client/net/Endpoints.h"
#include "client/ui/ImportantSubjectsPopUp.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/icons/RewardReceivePass.h"
#include "client/user/UserData.h"
#include "game/shops/Purchaser.h"
#include "schema/ITable.h"
#include "schema/master/Missions.h"
#include "schema/master/Shops.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Items.h"
#include "schema/messages/Missions.h"

#include <algorithm>

namespace k7n::Shop {

// Uses whatever shop holds at the time of the click, so it has to be set before;
// PurchaseResultPopUp::SetUp does that.
void TicketShop::OnClickItemReceiveSceneOtherButton()
{
    SceneLoaderManager::Instance->OpenExchange(ExchangeCategoryCode::SelectTicket, shop).Forget();
}

} // namespace k7n::Shop

namespace k7n::Shop::Purchase {

// The lists name the Ref fields of each class; injected services and plain members aren't among
// them.
REGISTER_COMPONENT(PurchaseResultContent, LoopContentBase<PurchaseRewardInfo>, itemContent, name, value)
REGISTER_COMPONENT(PurchaseResultContentLoop, ContentLoopVertical<PurchaseRewardInfo>)
COMPONENT_FIELDS(PaidQuestionPopUp, QuestionPopUp, price, importantSubjectsButton)
REGISTER_COMPONENT(CrystalPurchasePopUp, PaidQuestionPopUp, productName, picture, purchaseResultContentLoop)
REGISTER_COMPONENT(SubscPurchasePopUp, PaidQuestionPopUp, banner)
REGISTER_COMPONENT(PurchaseResultPopUp, PopUpBase, purchaseText, crystals, paidDiaCurrent, paidDiaChange,
                   freeDiaCurrent, freeDiaChange, pass, okButton)
REGISTER_COMPONENT(FinishAllPurchaseConfirmationPopup, QuestionPopUp)

// The question

void PurchaseResultContent::ShowData()
{
    const ItemId item = info.itemData->ItemId;
    itemContent->SetInfo(item);
    itemContent->SetShowPossession(false);
    itemContent->SetIconButtonEnabled(false);
    // Both kinds of crystal take their name from the texts, all other items from their master row.
    name->SetText(item == ItemId::FreeCrystal   ? textUtil->GetText(80000014)
                  : item == ItemId::PaidCrystal ? textUtil->GetText(80000013)
                                                : std::string(info.itemData->ItemName));
    value->SetText("×" + Util::GroupDigits(info.rewardData.RewardCount));
}

// The window opens last, so the price and the button are ready when it shows. For the same reason
// the SetUp methods of the derived classes fill their own parts before they call this.
void PaidQuestionPopUp::Open(const PurchaseProductData& product, Delegate<void()> buy, Delegate<void()> leave)
{
    const StringReplaceParam yen{"{price}", Util::GroupDigits(product.price)};
    textUtil->SetLabelText(price, 80000005, {&yen, 1});
    // Opens on top of the question and leaves it unanswered: neither buy nor leave runs.
    importantSubjectsButton->OnClick.Set(
        Bind(this, [this] { GetController()->CreatePopup<ImportantSubjectsPopUp>()->Open(); }));
    PlaySE(CommonSE::Open);
    QuestionPopUp::Open(std::move(buy), std::move(leave));
}

void CrystalPurchasePopUp::SetUp(const PurchaseProductData& product, Delegate<void()> buy,
                                 Delegate<void()> leave)
{
    productName->SetText(product.name);
    latePicture.Show(picture, product.productFileName);
    purchaseResultContentLoop->Init(product.rewardMap);
    Open(product, std::move(buy), std::move(leave));
}

void SubscPurchasePopUp::SetUp(const PurchaseProductData& product, Delegate<void()> buy,
                               Delegate<void()> leave)
{
    // Without a running season the banner isn't touched, and the question opens all the same.
    if (const MstZembriPass* season = products.ActivePass())
        latePicture.Show(banner, std::string(season->ZembriPassBannerFileName));
    Open(product, std::move(buy), std::move(leave));
}

// What has come

Task<> PurchaseResultPopUp::SetUp(const PurchaseProductData& product)
{
    // Kept for later: it chooses the visible block here, what goes into the list of rewards, and
    // whether BeforeLeaving claims anything.
    isPass = product.type == PurchaseProductType::ZembriPass;
    crystals->SetActive(!isPass);
    pass->SetActive(isPass);
    const StringReplaceParam name{"{ProductName}", product.name};
    textUtil->SetLabelText(purchaseText, 84000019, {&name, 1});
    okButton->OnClick.Set(Bind(this, &PurchaseResultPopUp::CurtainCallBack));
    for (const PurchaseRewardInfo& entry : product.rewardMap) {
        const ItemId item = entry.itemData->ItemId;
        // Crystals are left out of the list when the window shows their balance itself. With a
        // pass that block is hidden, so they are listed too. A set of 500 paid crystals and a
        // ticket gives one entry, the ticket; a pass with the same contents gives two.
        if (isPass || (item != ItemId::FreeCrystal && item != ItemId::PaidCrystal))
            reciveItemDataList.push_back(
                engine::New<Item::ReceiveItemData>(item, static_cast<int>(entry.rewardData.RewardCount)));
    }
    // Written even if no shop is found: the empty id is what Close takes as "no ticket".
    ticketShop->shop = FindTicketShop(product);
    ShowCrystals(product);
    if (isPass) {
        // The window waits for this, because SuccessMissionReward reads the user's pass steps on
        // the way out and has to see them as they are after the purchase. The reference to product
        // isn't used past the wait.
        const GameInfoInParam changed{.GameInfoCodes = {GameInfoCode::ZembriPassMissionInfo,
                                                        GameInfoCode::PurchaseInfo,
                                                        GameInfoCode::PurchaseProductInfo}};
        co_await api->Send(engine::New<GameInfoAPI>(changed), {});
    }
    OpenWindow().Forget();
}

// The table holds only the balance after the purchase, so the one before is worked out backwards:
// with 1500 now and 500 in the product, the labels read 1000 and 1500. This is right only once the
// bought crystals have been added to UserItemTable.
void PurchaseResultPopUp::ShowCrystals(const PurchaseProductData& product)
{
    const auto show = [&](ItemId item, engine::Label* before, engine::Label* after) {
        const std::int64_t now = userData->UserItemTable->FindById(item)->ItemCount;
        before->SetText(Util::GroupDigits(now - product.CountOf(item)));
        after->SetText(Util::GroupDigits(now));
    };
    show(ItemId::PaidCrystal, paidDiaCurrent, paidDiaChange);
    show(ItemId::FreeCrystal, freeDiaCurrent, freeDiaChange);
}

/// A ticket leads to the shop that takes it.
ExchangeId PurchaseResultPopUp::FindTicketShop(const PurchaseProductData& product) const
{
    // The first shop that is open now and whose cost item is in the product wins; CountOf gives 0
    // for items it doesn't hold.
    for (const MstExchange& shop :
         table->MstExchangeTable->FindByExchangeCategoryCode(ExchangeCategoryCode::SelectTicket)) {
        if (product.CountOf(shop.CostItemId) > 0 && TimeManager::ValidTimeCheck(shop.StartTime, shop.EndTime))
            return shop.ExchangeId;
    }
    return {};
}

// Collects each completed step of the running seasons and claims them in one request. The result
// is empty if nothing was sent or the request failed, so the caller can show every group it gets
// as received.
Task<std::vector<DirectRewardGroupId>> PurchaseResultPopUp::SuccessMissionReward()
{
    std::vector<DirectRewardGroupId> groups;
    ZembriPassMissionGetRewardInParam request;
    for (const auto& step : userData->UserZembriPassMissionTable->GetAllData()) {
        const auto* season =
            table->MstZembriPassMissionTable->TryFindByZembriPassMissionId(step->ZembriPassMissionId);
        const auto* row = table->MstZembriPassMissionSequenceTable
                              ->TryFindByZembriPassMissionIdAndZembriPassMissionSequenceNo(
                                  step->ZembriPassMissionId, step->ZembriPassMissionSequenceNo);
        if (!season || !row || !TimeManager::ValidTimeCheck(season->StartTime, season->EndTime))
            continue;
        // Adds to the request and to groups together, so both have the same length and order. One
        // step can add two entries, a normal and a premium one.
        const auto claim = [&](MissionStatus status, ZembriPassMissionRewardType type,
                               DirectRewardGroupId group) {
            if (status != MissionStatus::Complete)
                return;
            request.ZembriPassMissionIdentifiers.push_back(
                ZembriPassMissionIdentifier{.ZembriPassMissionSequenceNo = step->ZembriPassMissionSequenceNo,
                                            .ZembriPassMissionRewardType = type});
            groups.push_back(group);
        };
        claim(step->NormalMissionStatus, ZembriPassMissionRewardType::Normal, row->NormalDirectRewardGroupId);
        claim(step->PremiumMissionStatus, ZembriPassMissionRewardType::Premium,
              row->PremiumDirectRewardGroupId);
    }
    const auto isOfPass = [](const auto& step) {
        return step->ZembriPassMissionRewardType == ZembriPassMissionRewardType::Premium;
    };
    // Completed normal steps alone don't send anything. Two normal entries without a premium one
    // end here with an empty list; a single premium entry sends all that were collected, the
    // normal ones included.
    if (std::ranges::none_of(request.ZembriPassMissionIdentifiers, isOfPass))
        co_return std::vector<DirectRewardGroupId>();
    musicUtil->CacheHaveMusic();
    const ApiResult result =
        co_await api->Send(engine::New<ZembriPassMissionGetRewardAPI>(request), {.findsOutWhatIsLost = true});
    if (!result)
        groups.clear(); // The player knows, and can fetch them among the missions.
    co_return groups;
}

void PurchaseResultPopUp::LoadItemReceiveScene(const std::vector<Own<Item::ReceiveData>>& rewards,
                                               bool hasTicket)
{
    // Nothing to receive, so no scene: this is the case for a product that holds only crystals and
    // isn't a pass.
    if (rewards.empty())
        return;
    using enum Item::ItemReceiveWindowTextType;
    Item::ItemReceiveSceneDataPack pack{.ReceiveDataList = rewards,
                                        .ItemReceiveWindowTextType = Shop,
                                        .WindowType = rewards.size() == 1
                                                          ? Item::ItemReceiveWindowType::Single
                                                          : Item::ItemReceiveWindowType::Multi};
    if (!hasTicket)
        return SceneLoaderManager::Instance->OpenItemReceiveScene(std::move(pack));
    pack.ItemReceiveWindowTextType = ShopPurchaseWithOpenExchangeSceneButton;
    SceneLoaderManager::Instance->OpenItemReceiveSceneWithOtherButton(std::move(pack));
}

// For other products steps stays empty, and Close goes straight on to leaving the screen.
Task<> PurchaseResultPopUp::BeforeLeaving()
{
    if (isPass)
        steps = co_await SuccessMissionReward();
}

Task<> PurchaseResultPopUp::Close()
{
    // Fetched before the pop-up leaves, since both the next pop-up and the leaving of the screen
    // need the stack afterwards.
    const Ref<PopUpContainer> stack = GetController();
    // Holds copies of the rewards and the flag instead of this, so it can still run when the
    // pop-up is gone.
    const Delegate<void()> receive =
        engine::Lasting([rewards = reciveItemDataList, hasTicket = ticketShop->shop != ExchangeId{}] {
            LoadItemReceiveScene(rewards, hasTicket);
        });
    // If Leave says no, nothing follows: no further pop-up and no scene.
    if (!co_await Leave())
        co_return;
    const Delegate<void()> leaveScreen =
        Bind(stack, [stack, receive] { HistoryManager::Leave(*stack, receive).Forget(); });
    if (steps.empty())
        co_return leaveScreen();
    // The rewards of the steps come first. leaveScreen goes along as the continuation, and the
    // bought items follow from there through receive.
    stack->CreatePopup<ZembriPassRewardReceivePass>()->OpenAchievementRewardPopup(
        steps, RewardReceivePopupType::Shop, true, leaveScreen);
}

// Interrupted purchases

void FinishAllPurchaseConfirmationPopup::SetUp()
{
    // The answer may come late, so the delegate keeps a Ref to the manager, not to this pop-up,
    // and tests it before use.
    const Ref<K7NPurchaserManager> manager = &*purchaser;
    Open(engine::Lasting([manager] {
        if (manager)
            manager->Refresh().Forget();
    }));
}

} // namespace k7n::Shop::Purchase
