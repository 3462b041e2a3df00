#include "client/frame/Feature.h"
#include "game/missions/MissionUtil.h"

namespace k7n {

/// What others report for missions, and ask about them.
static const Feature Missions([](engine::Container& container) {
    container.Register<MissionUtil, IMissionUtil>(engine::Lifetime::Single);
});

} // namespace k7n
