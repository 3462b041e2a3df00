#include "client/frame/Feature.h"
#include "game/gacha/GachaUtil.h"

namespace k7n {

/// What others want to know of gachas.
static const Feature Gachas([](engine::Container& container) {
    container.Register<GachaUtil, IGachaUtil>(engine::Lifetime::Single);
});

} // namespace k7n
