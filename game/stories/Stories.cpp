#include "client/frame/Feature.h"
#include "client/frame/services/StoryPlayer.h"
#include "engine/scene/Templates.h"
#include "game/stories/StoryController.h"
#include "game/stories/StoryUtil.h"
#include "game/stories/StoryVoiceUtil.h"

namespace k7n::Story {

namespace {

class StoryStages final : public IStoryStages
{
public:
    IStoryController* Create(engine::Node* parent) override
    {
        return engine::Instantiate("storyStage", parent)->Get<StoryController>();
    }
};

const Feature Stories([](Container& container) {
    using engine::Lifetime;
    container.Register<StoryUtil, IStoryUtil>(Lifetime::Single);
    container.Register<StoryVoiceUtil, IStoryVoiceUtil>(Lifetime::Single);
    container.Register<StoryStages, IStoryStages>(Lifetime::Single);
});

} // namespace

} // namespace k7n::Story
