#include "client/frame/Feature.h"
#include "game/bonuses/LoginUtil.h"

namespace k7n {

/// What a day's first login brings.
static const Feature Bonuses([](engine::Container& container) {
    container.Register<LoginUtil, ILoginUtil>(engine::Lifetime::Single);
});

} // namespace k7n
