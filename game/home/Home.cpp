#include "client/frame/Feature.h"
#include "game/home/BackgroundUtil.h"
#include "game/home/HomeVoiceUtil.h"

namespace k7n {

/// What the home screen says and shows.
static const Feature HomeServices([](engine::Container& container) {
    using engine::Lifetime;
    container.Register<HomeVoiceUtil, IHomeVoiceUtil>(Lifetime::Single);
    container.Register<BackgroundUtil, IBackgroundUtil>(Lifetime::Single);
});

} // namespace k7n
