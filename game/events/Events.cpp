#include "client/frame/Feature.h"
#include "game/events/CampaignUtil.h"
#include "game/events/EventUtil.h"

namespace k7n {

/// What others want to know of events and campaigns.
static const Feature Events([](engine::Container& container) {
    container.Register<EventUtil, IEventUtil>(engine::Lifetime::Single);
    container.Register<CampaignUtil, ICampaignUtil>(engine::Lifetime::Single);
});

} // namespace k7n
