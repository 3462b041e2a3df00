#include "client/frame/Feature.h"
#include "game/storylists/StoryVoiceDownloadUtil.h"

namespace k7n::Story {

/// The ways to the stories, and their voices.
static const Feature StoryLists([](engine::Container& container) {
    container.Register<StoryVoiceDownloadUtil, IStoryVoiceDownloadUtil>(engine::Lifetime::Single);
});

} // namespace k7n::Story
