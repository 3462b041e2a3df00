/*
 * Declares the story service behind IStoryUtil. Its only state of its own is the snapshot of old
 * values, which CacheStory fills, ClearCache empties and GetNewStory reads. Everything else is
 * taken from the injected services at each call, so playing a story does not touch the snapshot.
 */
#pragma once

#include "client/frame/services/Stories.h"
#include "client/stories/StoryRecords.h"

#include <map>

namespace k7n {
class ICardUtil;
class IParamUtil;
class ITable;
class ITextUtil;
class IUserData;
class SceneLoaderManager;
struct MstEvent;
} // namespace k7n

namespace k7n::Story {

// A declaration is enough although Open takes it by value. Code that calls or defines Open needs
// the full type.
struct StorySceneDataPack;

class StoryUtil final : public IStoryUtil
{
public:
    void PlayStory(StoryIdentifier identifier, StoryPlay play, Delegate<void()> callback) override;
    void PlayStory(std::string fileName, bool isVoice, Delegate<void()> callback,
                   TutorialStoryType type) override;
    void DebugPlayStory(StoryIdentifier identifier) override;
    void DebugPlayStory(std::string fileName) override;
    StoryResources GetResourceList(std::span<const std::uint8_t> script) override;
    Task<> EventStoryResourceLoad(EventId eventId) override;

    void CacheStory() override;
    void ClearCache() override;
    bool CheckNewStory() override;
    NewStories GetNewStory() override;

    std::string GetStoryTitleName(StoryTypeCode type, StoryTargetBaseId baseId,
                                  StoryTargetChapterId chapterId, StoryTargetSectionNo sectionNo) override;
    bool IsStoryFavorite(StoryIdentifier identifier) override;
    LetterSpeed GetStoryTextSpeedType() override;

private:
    std::string GetStoryScriptFileName(StoryIdentifier section, PuzzleStoryStatus part);
    // Takes the pack by value because the coroutine may still run after its caller has returned,
    // when a reference would point at nothing.
    Task<> Open(StorySceneDataPack pack);
    EventStorySectionNo GetLastOpendEventStory(const MstEvent& event);

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<IParamUtil> paramUtil;
    Inject<ICardUtil> cardUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;

    // How far the player was when somebody asked to remember it.
    std::uint32_t oldRank = 0;
    // These maps hold only what existed at the snapshot; a missing id is read as zero.
    std::map<CharacterCardId, std::uint8_t> oldCardStoryLvDic;
    std::map<CharacterId, std::uint32_t> oldNiceCountDic;
    std::map<EventId, EventStorySectionNo> oldEventStoryDic;
};

} // namespace k7n::Story
