#include "client/frame/Feature.h"
#include "game/shops/Purchaser.h"
#include "game/shops/ShopUtil.h"

namespace k7n {

/// The rules of both shops, and who takes the payments.
static const Feature Shops([](engine::Container& container) {
    container.Register<ShopUtil, IShopUtil>(engine::Lifetime::Single);
    container.Register<K7NPurchaserManager, K7NPurchaserManager>(engine::Lifetime::Single);
});

} // namespace k7n
