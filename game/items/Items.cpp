#include "client/frame/Feature.h"
#include "game/items/ItemUtil.h"

namespace k7n {

/// The rules of items.
static const Feature Items([](engine::Container& container) {
    container.Register<ItemUtil, IItemUtil>(engine::Lifetime::Single);
});

} // namespace k7n
