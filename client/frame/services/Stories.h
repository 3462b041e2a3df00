#pragma once

#include "client/frame/packs/StoryScene.h"
#include "schema/Forward.h"
#include "schema/enums/Characters.h"
#include "schema/enums/Events.h"
#include "schema/enums/Stories.h"

#include <functional>
#include <span>
#include <string>
#include <vector>

namespace engine {
class AudioPlayer;
}

/// The rules of stories.
namespace k7n {

/// What a story shows and plays, by the names that its script uses.
struct StoryResources
{
    std::vector<std::string> Puppet;
    std::vector<std::string> Image;
    std::vector<std::string> BGM;
    std::vector<std::string> Effect;
};

/// How a section is to be played.
struct StoryPlay
{
    bool isVoice = false;
    bool isSkipPuzzle = false;
    bool isPuzzleStory = false;     ///< A puzzle belongs to the section.
    bool isCallReadAPIAtEnd = true; ///< Its end is reported, if it is the first time.
    bool hasRead = false;
    PuzzleStoryStatus puzzleStoryStatus = PuzzleStoryStatus::BeforePuzzle;
};

/// Sections that have opened since the player's progress was remembered.
struct NewStories
{
    std::vector<const MstMainStorySection*> main;
    std::vector<const MstCharacterCardStorySection*> card;
    std::vector<const MstCharacterStorySection*> character;
    std::vector<const MstEventStorySection*> event;
};

/// A screen that wants to know when the player has seen which sections have opened.
class IStoryUnlockSceneUpdater
{
public:
    virtual ~IStoryUnlockSceneUpdater() = default;
    virtual void AfterStoryUnlockScene() = 0;
};

class IStoryUtil : public engine::Object
{
public:
    /// Plays a section as a screen of its own, from its bookmark if there is one. Without a callback the
    /// story leads back to the screen before.
    virtual void PlayStory(Story::StoryIdentifier, StoryPlay, Delegate<void()> callback) = 0;
    /// Plays a story file as a screen of its own.
    virtual void PlayStory(std::string fileName, bool isVoice, Delegate<void()> callback,
                           TutorialStoryType) = 0;
    /// For makers: a section's first part, or any file, with its voices. No bookmark or other record of the
    /// player's changes.
    virtual void DebugPlayStory(Story::StoryIdentifier) = 0;
    virtual void DebugPlayStory(std::string fileName) = 0;
    /// Of the bytes of a script file.
    virtual StoryResources GetResourceList(std::span<const std::uint8_t> script) = 0;
    /// Fetches the pictures of an event's stories.
    virtual Task<> EventStoryResourceLoad(EventId) = 0;
    /// Remembers how far the player is, so that what a play unlocks can be told afterwards.
    virtual void CacheStory() = 0;
    virtual void ClearCache() = 0;
    virtual bool CheckNewStory() = 0;
    virtual NewStories GetNewStory() = 0;
    virtual std::string GetStoryTitleName(StoryTypeCode, StoryTargetBaseId, StoryTargetChapterId,
                                          StoryTargetSectionNo) = 0;
    virtual bool IsStoryFavorite(Story::StoryIdentifier) = 0;
    /// How fast the player wants to read.
    virtual LetterSpeed GetStoryTextSpeedType() = 0;
    /// For each letter.
    static float GetStoryTextDelayFrames(LetterSpeed speed)
    {
        return speed == LetterSpeed::Slow ? 8 : speed == LetterSpeed::Fast ? 0 : 4;
    }
};

/// One voice speaks at a time in a story.
class IStoryVoiceUtil : public engine::Object
{
public:
    /// What is heard now.
    virtual Ref<engine::AudioPlayer> SoundPlayer() const = 0;
    /// Ends the voice before, and tells so. None if there is no such voice.
    virtual Ref<engine::AudioPlayer> PlayVoice(std::string voiceCueSheetName, std::string fileName,
                                               CancellationToken, Delegate<void()> stopLipSync) = 0;
    virtual void ResetSoundPlayer(Delegate<void()> stopLipSync) = 0;
};

/// The voices of a section that aren't on this device.
struct StoryVoiceToDownload
{
    std::vector<std::string> FilesToDownload; ///< Empty when nothing is missing.
    std::string DisplayedSize;
};

class IStoryVoiceDownloadUtil : public engine::Object
{
public:
    virtual Task<StoryVoiceToDownload> GetVoiceToDownload(Story::StoryIdentifier) = 0;
    /// Fetches what is missing, and lets it be heard. False when that has failed, of which the player has
    /// been told. Throws when it is cancelled.
    virtual Task<bool> LoadStoryVoice(std::vector<std::string> downloadList, CancellationToken = {},
                                      Delegate<void(float)> onProgress = {}) = 0;
};

} // namespace k7n
