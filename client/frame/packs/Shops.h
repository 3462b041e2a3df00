#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Shops.h"

/// What the exchange and the crystal shop are opened with.
namespace k7n::Shop::Exchange {

struct ExchangeShopHomeSceneDataPack
{
    bool isExchangeTransition = false;
    ExchangeCategoryCode categoryCode{};
    bool isTerminalIgnore = false;
};
struct ExchangeShopSceneDataPack
{
    ExchangeCategoryCode category{};
    int currentPage = 0;
    ExchangeId selectExchangeId{};
    bool isTerminalIgnore = false;
};

} // namespace k7n::Shop::Exchange

namespace k7n::Shop::Purchase {

enum class ShopState : std::int32_t
{
    None = -1,
    Normal = 0,
    Subsc = 1,
    SubscWithPurchasePopUp = 2
};
struct AgeVerificationSceneDataPack
{
    Delegate<void()> CrystalShopSceneTransition; ///< Once the player has told a date of birth.
    Delegate<void()> OnClickedCancelButtonAction;
};
struct CrystalShopSceneDataPack
{
    ShopState state{};
};

} // namespace k7n::Shop::Purchase
