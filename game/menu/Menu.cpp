#include "client/frame/Feature.h"
#include "game/menu/GlobalMenuUtil.h"

namespace k7n {

/// What the menus do to the rest of the game.
static const Feature Menus([](engine::Container& container) {
    container.Register<GlobalMenuUtil, IGlobalMenuUtil>(engine::Lifetime::Single);
});

} // namespace k7n
