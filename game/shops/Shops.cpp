#include "client/frame/Feature.h"
#include "game/shops/ShopUtil.h"

namespace k7n {

/// The rules of both shops.
static const Feature Shops([](engine::Container& container) {
    container.Register<ShopUtil, IShopUtil>(engine::Lifetime::Single);
});

} // namespace k7n
