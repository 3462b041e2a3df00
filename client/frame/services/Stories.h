#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Characters.h"
#include "schema/enums/Events.h"
#include "schema/enums/Stories.h"

#include <functional>
#include <span>
#include <string>
#include <vector>

/// The rules of stories and of the spin mode.
namespace k7n {

/// Which part of a tutorial a story belongs to.
enum class TutorialStoryType : std::int32_t
{
    NotTutorial = 0,
    PrologueTutorial = 1,
    SpinTutorial = 2
};

/// What a story shows and plays, by the names that its script uses.
struct StoryResources
{
    std::vector<std::string> Puppet;
    std::vector<std::string> Image;
    std::vector<std::string> BGM;
    std::vector<std::string> Effect;
};

class IStoryUtil : public engine::Object
{
public:
    /// Plays a story file as a screen of its own.
    virtual void PlayStory(std::string /*fileName*/, bool /*isVoice*/, std::function<void()> callback,
                           TutorialStoryType)
    {
        if (callback)
            callback();
    }
    /// Of the bytes of a script file.
    virtual StoryResources GetResourceList(std::span<const std::uint8_t> /*script*/) { return {}; }
    /// Fetches the pictures of an event's stories.
    virtual Task<> EventStoryResourceLoad(EventId) { return {}; }
    /// Remembers how far the player is, so that what a play unlocks can be told afterwards.
    virtual void CacheStory() {}
    virtual void ClearCache() {}
    virtual bool CheckNewStory() { return false; }
    virtual std::string GetStoryTitleName(StoryTypeCode, StoryTargetBaseId, StoryTargetChapterId,
                                          StoryTargetSectionNo)
    {
        return {};
    }
};

class IStoryVoiceUtil : public engine::Object
{
};

class IStoryVoiceDownloadUtil : public engine::Object
{
};

class ISpinUtil : public engine::Object
{
public:
    /// Whether files of the mode are still to be downloaded.
    virtual bool CheckExistDownLoadResource() { return false; }
    virtual Task<> DownLoadSpinGameResource() { return {}; }
    virtual void ReleaseAllTexture() {}
};

} // namespace k7n
