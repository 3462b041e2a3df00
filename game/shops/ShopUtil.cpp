#include "game/shops/ShopUtil.h"

#include "client/assets/FileNames.h"
#include "client/assets/LoadFiles.h"
#include "client/assets/ResourceManager.h"
#include "client/assets/Resources.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/user/UserData.h"
#include "engine/core/Log.h"
#include "schema/ITable.h"
#include "schema/enums/Home.h"
#include "schema/master/Items.h"
#include "schema/master/Missions.h"
#include "schema/master/Shops.h"
#include "schema/messages/Items.h"
#include "schema/messages/Shops.h"

#include <algorithm>
#include <limits>

namespace k7n {

using Shop::Purchase::ShopState;

namespace {

const engine::DateTime Never = engine::DateTime::FromDate(9999, 12, 31);

std::int32_t Clamp(std::int64_t value)
{
    using Limits = std::numeric_limits<std::int32_t>;
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(value, Limits::min(), Limits::max()));
}

std::uint32_t LeftOf(std::uint32_t limit, std::uint32_t used)
{
    return limit - std::min(limit, used); // The limit may have been lowered since.
}

} // namespace

std::uint32_t ShopUtil::CountOf(ItemId id) const
{
    return userData->UserItemTable->FindById(id)->ItemCount;
}

// Fetching ahead

Task<> ShopUtil::ExchangeResourceLoad()
{
    std::vector<std::string> pictures;
    for (const MstExchange& shop : table->MstExchangeTable->All())
        AddOnce(pictures, std::string(shop.ExchangeFileName));
    for (const MstExchangeProduct& product : table->MstExchangeProductTable->All())
        AddOnce(pictures, std::string(product.ExchangeProductFileName));
    for (const MstExchange& shop : table->MstExchangeTable->All()) {
        if (const MstItem* cost = table->MstItemTable->TryFindByItemId(shop.CostItemId))
            AddOnce(pictures, std::string(cost->ItemFileName));
    }
    std::vector<const MstExchangeBanner*> banners;
    for (const MstExchangeBanner& banner : table->MstExchangeBannerTable->All()) {
        if (TimeManager::ValidTimeCheck(banner.StartTime, banner.EndTime))
            banners.push_back(&banner);
    }
    std::ranges::stable_sort(banners, {}, &MstExchangeBanner::SortOrder);
    std::vector<std::string> movies;
    for (const MstExchangeBanner* banner : banners)
        AddOnce(movies, std::string(banner->BannerFileName));
    engine::LogInfo("=============== ファイルロードの開始 ===============");
    std::vector<Task<>> loads;
    loads.push_back(LoadFiles<engine::Sprite>(std::move(pictures)));
    loads.push_back(LoadFiles<MovieResource>(std::move(movies)));
    co_await engine::WhenAll(std::move(loads));
    engine::LogInfo("=============== ファイルロードの終了 ===============");
}

Task<> ShopUtil::PurchaseResourceLoad(Delegate<void()> SuccessCallBack)
{
    std::vector<std::string> pictures;
    for (const MstPurchaseProductDetail& detail : table->MstPurchaseProductDetailTable->All())
        AddOnce(pictures, std::string(detail.PurchaseProductFileName));
    for (const MstZembriPass& pass : table->MstZembriPassTable->All())
        AddOnce(pictures, std::string(pass.ZembriPassBannerFileName));
    engine::LogInfo("=============== ファイルロードの開始 ===============");
    co_await LoadFiles<engine::Sprite>(std::move(pictures), LoadingSign::Progress);
    engine::LogInfo("=============== ファイルロードの終了 ===============");
    SuccessCallBack();
}

// What is paid with

Task<ShopUtil::Sprite> ShopUtil::GetSpriteByItemId(ItemId exchangeCostId)
{
    const MstItem* item = table->MstItemTable->TryFindByItemId(exchangeCostId);
    if (!item || item->ItemFileName.empty())
        co_return nullptr;
    co_return co_await ResourceManager::LoadAsync<engine::Sprite>(std::string(item->ItemFileName));
}

ShopUtil::Sprite ShopUtil::Fallback(ExchangeCategoryCode type) const
{
    const auto index = static_cast<std::size_t>(type) - 1;
    return index < generalCostIcons.size() ? generalCostIcons[index] : nullptr;
}

ShopUtil::Sprite ShopUtil::FindByExchangeCategoryCode(ExchangeCategoryCode type, ItemId exchangeCostId)
{
    using enum ExchangeCategoryCode;
    const bool isOfShop =
        type == SelectTicket || type == GachaPt || type == Event; // Each has an item of its own.
    const MstItem* item = table->MstItemTable->TryFindByItemId(exchangeCostId);
    if (!item)
        return isOfShop ? nullptr : Fallback(type);
    Sprite icon = ResourceManager::LoadDirect<engine::Sprite>(item->ItemFileName);
    return icon || !isOfShop || item->ItemFileName.empty() ? icon : Fallback(type);
}

bool ShopUtil::IsCostItem(ExchangeCategoryCode category)
{
    for (const MstExchange& shop : table->MstExchangeTable->FindByExchangeCategoryCode(category))
        return CountOf(shop.CostItemId) != 0; // All of a category take the same, or each its own.
    return false;
}

std::vector<Own<ShopUtil::ShopInfo>>
ShopUtil::FindExchangeShopInfoByExchangeCategoryCode(ExchangeCategoryCode code)
{
    std::vector<Own<ShopInfo>> shops;
    for (const MstExchange& shop : table->MstExchangeTable->FindByExchangeCategoryCode(code)) {
        if (TimeManager::ValidTimeCheck(shop.StartTime, shop.EndTime))
            shops.push_back(engine::New<ShopInfo>(shop.ExchangeId, shop.CostItemId, shop.SortOrder,
                                                  std::string(shop.ExchangeFileName)));
    }
    std::ranges::sort(shops, {}, [](const Own<ShopInfo>& shop) { return shop->shopId; });
    return shops;
}

// Prices and stocks

ShopUtil::Balance ShopUtil::CalcCost(const ProductInfo& info, std::uint32_t cost, std::int32_t purchaseCount)
{
    std::int64_t have = CountOf(info.costItemId);
    if (info.costItemId == ItemId::FreeCrystal) // Paid ones pay for the same.
        have += CountOf(ItemId::PaidCrystal);
    const std::int64_t count = purchaseCount == 0 ? 1 : purchaseCount;
    return {Clamp(have), Clamp(have - cost * count)};
}

std::uint32_t ShopUtil::CalcStock(const ProductInfo& info)
{
    const auto counts = userData->UserExchangeTable->FindById(info.exchangeId, info.productId);
    if (info.monthAmount != 0)
        return LeftOf(info.monthAmount, counts ? counts->MonthExchangedCount : 0);
    if (info.totalAmount != 0)
        return LeftOf(info.totalAmount, counts ? counts->TotalExchangedCount : 0);
    return Unlimited;
}

std::int32_t ShopUtil::CalcMaxPurchase(std::uint32_t stock, std::int32_t currentHaveCostValue,
                                       std::uint32_t cost)
{
    if (currentHaveCostValue < 0)
        return 0;
    const auto have = static_cast<std::uint32_t>(currentHaveCostValue);
    return Clamp(cost == 0 ? stock : std::min(stock, have / cost));
}

std::uint32_t ShopUtil::DiscountRate(std::uint32_t price, std::uint32_t salePrice)
{
    if (salePrice >= price)
        return 0;
    const auto saved = static_cast<float>(price - salePrice);
    return static_cast<std::uint32_t>(saved / static_cast<float>(price) * 100);
}

bool ShopUtil::ApplyCalcSaleDisplayPrice(Label* label, const ProductInfo& info)
{
    const auto* sale = table->MstExchangeProductSaleTable->TryFindByExchangeIdAndExchangeProductNo(
        info.exchangeId, info.productId);
    const std::uint32_t rate = sale ? DiscountRate(info.cost, sale->CostItemCount) : 0;
    const StringReplaceParam value{"{price}", Util::GroupDigits(rate)};
    textUtil->SetLabelText(label, 80100012, {&value, 1});
    return sale != nullptr;
}

// Things that one has or hasn't

bool ShopUtil::CheckSingleItem(const MstDirectReward& directReward)
{
    return directReward.RewardTypeCode >= RewardTypeCode::HomeBackground &&
           directReward.RewardTypeCode <= RewardTypeCode::Music;
}

bool ShopUtil::CheckSingleItemHave(const MstDirectReward* directReward)
{
    if (!directReward)
        return false;
    const auto target = directReward->RewardTargetId;
    switch (directReward->RewardTypeCode) {
    case RewardTypeCode::HomeBackground:
        return std::ranges::any_of(userData->HomeBackgroundInfos, [target](const auto& info) {
            return info->BackgroundId == static_cast<BackgroundId>(target);
        });
    case RewardTypeCode::CostumeModel:
        return userData->UserCostumeModelTable->FindById(static_cast<CostumeModelId>(target)) != nullptr;
    case RewardTypeCode::CostumeMini:
        return userData->UserCostumeMiniTable->FindById(static_cast<CostumeMiniId>(target)) != nullptr;
    case RewardTypeCode::Honor:
        return userData->UserHonorTable->FindById(static_cast<HonorId>(target)) != nullptr;
    case RewardTypeCode::Pin:
        return userData->UserPinTable->FindById(static_cast<PinId>(target)) != nullptr;
    case RewardTypeCode::Music:
        return userData->UserMusicTable->FindByMusicId(static_cast<MusicId>(target)) != nullptr;
    default:
        return false;
    }
}

ShopState ShopUtil::ConvertPurchaseProductTypeToShopState(PurchaseProductType type)
{
    return type == PurchaseProductType::ZembriPass ? ShopState::Subsc : ShopState::Normal;
}

// Ends

engine::DateTime ShopUtil::GetSaleEndTime(ExchangeId exchange, ExchangeProductNo product) const
{
    const auto* price =
        table->MstExchangeProductSaleTable->TryFindByExchangeIdAndExchangeProductNo(exchange, product);
    const auto* sale =
        price ? table->MstExchangeSaleTable->TryFindByExchangeSaleId(price->ExchangeSaleId) : nullptr;
    return sale ? sale->EndTime : DateTime();
}

/// Monthly stocks fill up at four in the morning of the first. It only counts as a change in the hours
/// before: no shop should look as if it closed each month.
engine::DateTime ShopUtil::GetNextMonthEndTime(std::uint32_t monthStock)
{
    const DateTime now = TimeManager::GetActualServerTime();
    return monthStock != 0 && now.Day() == 1 ? now.Date() + engine::TimeSpan::FromHours(4) : DateTime();
}

engine::DateTime ShopUtil::FindEarliestFutureDate(std::span<const DateTime> dates, bool isLimitTime)
{
    const DateTime now = TimeManager::GetActualServerTime();
    DateTime earliest = Never;
    for (const DateTime date : dates) {
        if (date > now)
            earliest = std::min(earliest, date);
    }
    return isLimitTime && earliest.Year() == Never.Year() ? Never : earliest;
}

void ShopUtil::ApplyDisplayLimitTime(Label* label, const ProductInfo& info)
{
    const DateTime ends[] = {GetSaleEndTime(info.exchangeId, info.productId),
                             GetNextMonthEndTime(info.monthAmount), info.endTime};
    ApplyDisplayLimitTime(label, FindEarliestFutureDate(ends, false));
}

void ShopUtil::ApplyDisplayLimitTime(Label* label, DateTime endTime)
{
    const engine::TimeSpan left = TimeManager::GetTimeDifference(endTime);
    const auto show = [&](int textId, int number) {
        const StringReplaceParam value{"{0}", std::to_string(number)};
        textUtil->SetLabelText(label, textId, {&value, 1});
    };
    constexpr int mostDays = 999;
    if (left.Days() >= 1)
        show(100039, std::min(left.Days(), mostDays));
    else if (left.Hours() >= 1)
        show(100040, left.Hours());
    else if (left.Minutes() >= 1)
        show(100041, left.Minutes());
    else
        textUtil->SetLabelText(label, 100042);
}

engine::DateTime ShopUtil::GetExchangeRelatedEndTimes(const ShopInfo& info, bool isLimitTime)
{
    std::vector<DateTime> ends;
    for (const MstExchangeProduct& product : table->MstExchangeProductTable->FindByExchangeId(info.shopId)) {
        if (!TimeManager::ValidTimeCheck(product.StartTime, product.EndTime))
            continue;
        ends.push_back(product.EndTime);
        ends.push_back(GetNextMonthEndTime(product.ProductMonthStock));
        ends.push_back(GetSaleEndTime(product.ExchangeId, product.ExchangeProductNo));
    }
    if (const MstExchange* shop = table->MstExchangeTable->TryFindByExchangeId(info.shopId))
        ends.push_back(shop->EndTime);

    const DateTime now = TimeManager::GetActualServerTime();
    const std::string months[] = {now.Format("yyyyM"), now.Format("yyyyMM")};
    std::vector<const MstExchangeDisplay*> displays;
    for (const MstExchangeDisplay& display : table->MstExchangeDisplayTable->FindByExchangeId(info.shopId)) {
        if (std::ranges::count(months, std::string(display.Period)) > 0)
            displays.push_back(&display);
    }
    const auto first = std::ranges::min_element(displays, {}, &MstExchangeDisplay::ExchangeDisplayTimeNo);
    if (first != displays.end())
        ends.push_back((*first)->DisplayTime);
    return FindEarliestFutureDate(ends, isLimitTime);
}

std::string ShopUtil::GetShopTextId(ShopType type, std::string_view diffId)
{
    std::string id = type == ShopType::Crystal ? "80000000" : "84000000";
    if (diffId.size() <= id.size())
        id.replace(id.size() - diffId.size(), diffId.size(), diffId);
    return id;
}

} // namespace k7n
