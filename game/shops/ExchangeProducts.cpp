/*
 * Turns rows of the exchange's master data into products and draws them on the shelf with title,
 * icon, price, stock and corner tag. Make settles names, rewards, stock and the sold-out state
 * once, and ShowData later draws from that. The sale price and whether the player can pay are not
 * stored but worked out afresh at each ShowPrice. While a product is on screen, FollowTime keeps
 * redrawing the tag of a limited one.
 */
#include "game/shops/ExchangeProducts.h"

#include "client/frame/GradientUtil.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "engine/text/Utf.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Home.h"
#include "schema/master/Items.h"
#include "schema/master/Music.h"
#include "schema/master/Profile.h"
#include "schema/master/Shops.h"
#include "schema/messages/Items.h"

#include <algorithm>
#include <tuple>

namespace k7n::Shop {

REGISTER_COMPONENT(ProductTag, engine::Component, tagLabel, tagTitle, newMark)

bool ProductTag::Begin(RecommendTagCode code)
{
    // Does what both Show methods share, and answers whether the caller still has to write a
    // title. That is false for Recommend, whose text is set here, and whenever no gradient is
    // found.
    GetNode().SetActive(code != RecommendTagCode{});
    newMark->SetActive(code == RecommendTagCode::New);
    // Cleared first, so that a code that gets no title does not keep the one of an earlier Show.
    tagTitle->SetText("");
    const GradientType type = code == RecommendTagCode::Sale        ? GradientType::TagSale
                              : code == RecommendTagCode::Recommend ? GradientType::TagOsusume
                              : code == RecommendTagCode::Limited   ? GradientType::TagTimelimit
                                                                    : GradientType::None;
    const TwoColorsGradient* gradient = GradientUtil::GetTwoColorsGradient(type);
    tagLabel->fill = gradient ? gradient->LeftColor : engine::Color();
    tagLabel->fillEnd = gradient ? gradient->RightColor : engine::Color();
    tagLabel->SetDirty();
    if (code == RecommendTagCode::Recommend)
        textUtil->SetLabelText(tagTitle, 80100010);
    return gradient && code != RecommendTagCode::Recommend;
}

void ProductTag::Show(const Exchange::ExchangeProductInfo& product)
{
    if (!Begin(product.tagCode))
        return;
    if (product.tagCode == RecommendTagCode::Sale)
        shopUtil->ApplyCalcSaleDisplayPrice(tagTitle, product);
    else
        shopUtil->ApplyDisplayLimitTime(tagTitle, product);
}

void ProductTag::Show(RecommendTagCode code, engine::DateTime endTime)
{
    if (!Begin(code))
        return;
    // There is no exchange product here to work out a sale price from, so a sale gets a fixed
    // text.
    if (code == RecommendTagCode::Sale)
        textUtil->SetLabelText(tagTitle, 80100011);
    else
        shopUtil->ApplyDisplayLimitTime(tagTitle, endTime);
}

} // namespace k7n::Shop

namespace k7n::Shop::Exchange {

REGISTER_COMPONENT(ExchangeProductContent, LoopContentBase<Product>, productButton, itemContent,
                   rewardContent, notPurchaseMask, productAmountLabel, productAmountText, costIcon,
                   defaultPrice, costText, titleText, tag, costColor, notCostColor)
REGISTER_COMPONENT(ExchangeProductContentLoop, ContentLoopVertical<Product>)

// Products

const MstExchangeProductSale* ExchangeProducts::FindSale(const ExchangeProductInfo& product) const
{
    // A sale belongs to the pair of exchange and product number. IsOnSale and PriceOf both ask
    // here, so the crossed-out price and the price to pay always agree.
    return table->MstExchangeProductSaleTable->TryFindByExchangeIdAndExchangeProductNo(product.exchangeId,
                                                                                       product.productId);
}

std::uint32_t ExchangeProducts::PriceOf(const ExchangeProductInfo& product) const
{
    const MstExchangeProductSale* sale = FindSale(product);
    return sale ? sale->CostItemCount : product.cost;
}

bool ExchangeProducts::CanPay(const ExchangeProductInfo& product) const
{
    // Reckoned for one piece at the price of now, sale included. Ending at exactly 0 is still
    // enough.
    return shopUtil->CalcCost(product, PriceOf(product), 1).after >= 0;
}

/// A pin can be had again, and so can a set with more in it.
bool ExchangeProducts::IsOwned(const std::vector<const MstDirectReward*>& rewards) const
{
    // The size is tested first, so front() is never read from an empty list; without rewards the
    // answer is false.
    return rewards.size() == 1 && rewards.front()->RewardTypeCode != RewardTypeCode::Pin &&
           shopUtil->CheckSingleItem(*rewards.front()) && shopUtil->CheckSingleItemHave(rewards.front());
}

Product ExchangeProducts::Make(const MstExchangeProduct& row, ExchangeCategoryCode category,
                               ItemId costItemId, Own<engine::Sprite> costIcon) const
{
    auto product = engine::New<ExchangeProductInfo>();
    product->exchangeId = row.ExchangeId;
    product->directRewardGroupId = row.DirectRewardGroupId;
    product->tagCode = row.RecommendTagCode;
    product->productId = row.ExchangeProductNo;
    product->categoryCode = category;
    product->costIcon = std::move(costIcon);
    product->costItemId = costItemId;
    product->cost = row.CostItemCount;
    product->totalAmount = row.ProductAllStock;
    product->monthAmount = row.ProductMonthStock;
    product->sortId = row.SortOrder;
    product->productDescription = row.ProductDescription;
    product->endTime = row.EndTime;
    // Names and rewards are filled in before the stock is worked out, as CalcStock gets the whole
    // product and IsOwned needs the reward list.
    std::tie(product->productName, product->productFileName) = GetProductNameInfo(row);
    for (const MstDirectReward& reward :
         table->MstDirectRewardTable->FindByDirectRewardGroupId(row.DirectRewardGroupId))
        product->rewardsList.push_back(&reward);
    const std::uint32_t stock = shopUtil->CalcStock(*product);
    const bool hasLimit = row.ProductMonthStock != 0 || row.ProductAllStock != 0;
    // -1 stands for no limit, and ShowData hides the count for it. With limits of 0 and 0 the
    // stock becomes -1; with a monthly limit of 5 it is what CalcStock says.
    product->stock = hasLimit ? static_cast<std::int32_t>(stock) : -1;
    // Tests the raw stock, not the -1. A single reward the player already owns counts as sold out
    // even with pieces left.
    product->isSoldOut = stock == 0 || IsOwned(product->rewardsList);
    return product;
}

/// The text's blanks are its line breaks; those of the name stay.
std::string ExchangeProducts::Fill(int textId, std::string_view name) const
{
    // The inner call must come first: "A {0}" with the name "B C" becomes "A\nB C". The other way
    // round, the name would be broken too.
    return Util::ReplaceAll(Util::ReplaceAll(textUtil->GetText(textId), " ", "\n"), "{0}", name);
}

std::pair<std::string, std::string> ExchangeProducts::NamesOf(const MstDirectReward& reward) const
{
    // Gives the name and the picture's file. Both are empty when the reward's row is missing or
    // its type has no case here, and callers have to live with that.
    const auto id = reward.RewardTargetId;
    switch (reward.RewardTypeCode) {
    case RewardTypeCode::CharacterCard: {
        const auto* card =
            table->MstCharacterCardTable->TryFindByCharacterCardId(static_cast<CharacterCardId>(id));
        if (!card)
            return {};
        const auto* character = table->MstCharacterTable->TryFindByCharacterId(card->CharacterId);
        // The rarity texts lie one after another in the order of the enum: code 4 gives 80100031.
        // A new rarity needs its text at the matching id.
        const int rarity = 80100027 + static_cast<int>(card->CardRarityCode);
        return {textUtil->GetText(rarity) + (character ? std::string(character->CharacterNameJpn) : "") +
                    " \n[" + std::string(card->CharacterCardName) + "]",
                std::string(card->CharacterCardFileName)};
    }
    case RewardTypeCode::Item:
        if (const MstItem* item = table->MstItemTable->TryFindByItemId(static_cast<ItemId>(id)))
            return {std::string(item->ItemNameMultiLine), std::string(item->ItemFileName)};
        return {};
    case RewardTypeCode::HomeBackground:
        if (const auto* place =
                table->MstHomeBackgroundTable->TryFindByBackgroundId(static_cast<BackgroundId>(id)))
            return {Fill(100059, place->DisplayName), std::string(place->IconFileName)};
        return {};
    case RewardTypeCode::CostumeModel:
        if (const auto* model =
                table->MstCostumeModelTable->TryFindByCostumeModelId(static_cast<CostumeModelId>(id)))
            return {Fill(100020, model->CostumeModelName), std::string(model->CostumeModelFileName)};
        return {};
    case RewardTypeCode::CostumeMini:
        if (const auto* mini =
                table->MstCostumeMiniTable->TryFindByCostumeMiniId(static_cast<CostumeMiniId>(id)))
            return {Fill(100021, mini->CostumeMiniName), std::string(mini->CostumeMiniFileName)};
        return {};
    case RewardTypeCode::Honor:
        // The row is only checked to exist; all honors share one text and one icon.
        if (table->MstHonorTable->TryFindByHonorId(static_cast<HonorId>(id)))
            return {textUtil->GetText(100052), "normal_item_icon_honor"};
        return {};
    case RewardTypeCode::Pin:
        if (const auto* pin = table->MstPinTable->TryFindByPinId(static_cast<PinId>(id)))
            return {textUtil->GetText(100054), std::string(pin->PinFileName)};
        return {};
    case RewardTypeCode::Music:
        if (const auto* music = table->MstMusicTable->TryFindByMusicId(static_cast<MusicId>(id)))
            return {Fill(100056, music->DisplayName), ""};
        return {};
    default:
        return {};
    }
}

std::pair<std::string, std::string> ExchangeProducts::GetProductNameInfo(const MstExchangeProduct& row) const
{
    // Name and picture are filled separately: a row with a name but no file keeps its name and
    // takes only the file from the reward.
    std::pair<std::string, std::string> names(row.ProductName, row.ExchangeProductFileName);
    if (!names.first.empty() && !names.second.empty())
        return names;
    for (const MstDirectReward& reward :
         table->MstDirectRewardTable->FindByDirectRewardGroupId(row.DirectRewardGroupId)) {
        auto [name, file] = NamesOf(reward);
        if (names.first.empty())
            names.first = std::move(name);
        if (names.second.empty())
            names.second = std::move(file);
        // Later rewards are not asked, even if the first one gave nothing.
        break;
    }
    return names;
}

std::vector<Product> ExchangeProducts::Order(std::vector<Product> products)
{
    // What is sold out stays as it is.
    const auto end = std::ranges::stable_partition(products, [](const Product& product) {
                         return !product->isSoldOut;
                     }).begin();
    // Up to end lie those still to be had, since the partition returns the group of sold-out ones.
    // Equal sortIds fall back on the productId: (1, 9) comes before (2, 5), and that before (2,
    // 7).
    std::ranges::stable_sort(products.begin(), end, {}, [](const Product& product) {
        return std::tuple(product->sortId, product->productId);
    });
    return products;
}

// On the shelf

void ExchangeProductContent::Init(const Callbacks& funcList)
{
    // info is read at the press, not when the button is bound, so a content that has been given
    // another product buys the one it shows.
    productButton->OnClick.Set(Bind(this, [this, buy = funcList.front()] { buy(info); }));
}

void ExchangeProductContent::OnEnable()
{
    // Only one loop may run. If the content is switched off and on again during a delay, the old
    // loop carries on and no second one starts.
    if (!std::exchange(isFollowing, true))
        FollowTime().Forget();
}

/// What is told of the time left stays true.
Task<> ExchangeProductContent::FollowTime()
{
    // Clears the flag however the loop ends, or a later OnEnable could not start it again.
    const engine::Finally end([this] { isFollowing = false; });
    while (GetNode().IsActive()) {
        co_await engine::Delay(30'000, DestroyToken());
        // Sold-out products are left out because Show would switch on the tag that ShowData has
        // hidden.
        if (info && info->tagCode == RecommendTagCode::Limited && !info->isSoldOut)
            tag->Show(*info);
    }
}

std::string ExchangeProductContent::TitleOf(const ExchangeProductInfo& product)
{
    // The reward list must not be empty; ShowData checks that beforehand. Only a single item
    // reward of more than one gets its count in the title.
    const std::string& name = product.productName;
    const MstDirectReward& first = *product.rewardsList.front();
    if (first.RewardCount <= 1 || first.RewardTypeCode != RewardTypeCode::Item ||
        product.rewardsList.size() != 1)
        return name;
    constexpr std::size_t oneLine = 10;
    const std::string count = std::to_string(first.RewardCount);
    // Counts the first line, the × and the digits. A name of 7 with a count of 50 makes 10 and
    // stays on one line; a name of 8 makes 11, and the count moves below.
    const std::size_t length = engine::Utf16Length(name.substr(0, name.find('\n'))) + 1 + count.size();
    // The count has the last line for itself, so that it is always seen.
    constexpr int wholeLine = 14;
    // A name of 16 units is cut to 13 and an ellipsis, 14 in all. Names with line breaks of their
    // own are left whole.
    const bool isCut = name.find('\n') == name.npos && engine::Utf16Length(name) > wholeLine;
    const std::string shown = isCut ? std::string(engine::TakeUtf16(name, wholeLine - 1)) + "…" : name;
    return shown + (length <= oneLine ? " " : " \n") + "<font=Number><size=110%>×" + count + "</size></font>";
}

void ExchangeProductContent::ShowIcon(const MstDirectReward& reward)
{
    const bool isItem = reward.RewardTypeCode == RewardTypeCode::Item;
    itemContent->GetNode().SetActive(isItem);
    rewardContent->GetNode().SetActive(!isItem);
    if (!isItem) {
        const RewardContent content{.RewardTypeCode = reward.RewardTypeCode,
                                    .RewardTargetId = reward.RewardTargetId,
                                    .RewardCount = 1};
        // Not waited for, so the rest of the product is drawn while the icon is still loading.
        rewardContent->SetIcon(content, false).Forget();
        return;
    }
    // The file is the row's own if it has one, otherwise that of the first reward, as
    // GetProductNameInfo chose it.
    itemContent->SetInfo(static_cast<ItemId>(reward.RewardTargetId), info->productFileName);
    itemContent->SetShowPossession(false);
    itemContent->SetIconButtonEnabled(false);
}

void ExchangeProductContent::ShowPrice()
{
    costIcon->SetSprite(info->costIcon);
    // With a cost of 1200 and a sale at 900, the 1200 is shown struck through and the 900 as the
    // price. The colour goes by the 900.
    defaultPrice->GetNode().SetActive(products.IsOnSale(*info));
    defaultPrice->SetText("<s>" + Util::GroupDigits(info->cost) + "</s>");
    costText->SetText(Util::GroupDigits(products.PriceOf(*info)));
    costText->SetColor(products.CanPay(*info) ? costColor : notCostColor);
}

void ExchangeProductContent::ShowData()
{
    if (info->rewardsList.empty())
        return GetNode().SetActive(false); // The master data promise at least one.
    titleText->SetText(TitleOf(*info));
    ShowIcon(*info->rewardsList.front());
    ShowPrice();
    productAmountLabel->SetActive(info->stock >= 0 && !info->isSoldOut);
    // Without the max, a stock of -1 would turn into 4294967295 in the cast.
    productAmountText->SetText(Util::GroupDigits(static_cast<std::uint32_t>(std::max(info->stock, 0))));
    tag->Show(*info);
    // Must follow Show, which switches the tag's node on by itself.
    if (info->isSoldOut)
        tag->GetNode().SetActive(false);
    notPurchaseMask->SetActive(info->isSoldOut);
    productButton->SetEnabled(!info->isSoldOut);
}

} // namespace k7n::Shop::Exchange
