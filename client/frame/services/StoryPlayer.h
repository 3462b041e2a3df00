#pragma once

#include "client/frame/Mvp.h"

#include <string>

namespace k7n {

class ScriptResource;

enum class StoryLoadStatus : std::int32_t
{
    Fail = 0,
    Success = 1
};

/// A stage on which the short stories within a puzzle play. They go on by themselves: nobody has to tap.
class IStoryController : public engine::Component
{
public:
    /// Fetches what a script needs. It fails if the script can't be read.
    virtual Task<StoryLoadStatus> LoadPuzzleStory(Own<ScriptResource> storyScript,
                                                  std::string voiceCueSheetName) = 0;
    /// Plays a script that was loaded before. The callback comes in any case, however the story ends: the
    /// board has to be handed back.
    virtual Task<> PlayPuzzleStory(Own<ScriptResource> storyScript, Delegate<void()> callBackOnEndStory) = 0;
};

/// Makes such stages: `storyStages->Create(storyCanvas)` puts one below an object of another screen.
class IStoryStages : public engine::Object
{
public:
    /// None where stories can't be played.
    virtual IStoryController* Create(engine::Node* parent) = 0;
};

} // namespace k7n
