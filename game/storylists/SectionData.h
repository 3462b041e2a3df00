#pragma once

#include "client/frame/services/Stories.h"
#include "client/stories/StoryRecords.h"

#include <string>
#include <vector>

namespace k7n {
class IApiManager;
class ITable;
class ITextUtil;
class IUserData;
} // namespace k7n

namespace k7n::Story {

/// A section of a story as the lists show it, whichever kind of story it belongs to.
struct SectionData : engine::Object
{
    StoryIdentifier section;
    std::string title;
    CharacterId teller{};  ///< Who it is about; nobody alone for the main story,
    int chapter = 0;       ///< of which this is the chapter's place among all.
    std::uint32_t key = 0; ///< The rank, nice count, story level or points that open it.
    bool isUnlock = false; ///< By the game server, which gives the player a record of it.
    bool isUnread = false;
    bool isFavorite = false; ///< As the player wants it; the server may not know yet.
    bool isBookMark = false;
    bool isPuzzleStory = false;
    bool isCardReward = false;
    bool isVoiceStory = false;
    bool isPreSectionRead = true; ///< True for the first one.

    std::uint32_t No() const { return static_cast<std::uint32_t>(section.Section); }
    /// Whether a tap leads to a window before the story.
    bool AsksFirst() const { return isBookMark || isPuzzleStory || !isUnlock || isVoiceStory; }
};
using Sections = std::vector<engine::Own<SectionData>>;

class FavoriteMarks;

/// Reads the sections of stories from the master data, the player's records and this device's bookmarks.
/// What isn't released yet is left out.
class SectionReader
{
public:
    /// `unsent` marks count more than the player's records.
    SectionReader(const ITable& table, const IUserData& userData, ITextUtil& textUtil,
                  const FavoriteMarks* unsent = nullptr);

    Sections OfMainStory(MainStoryThreadNo threadNo, MainStoryChapterNo chapterNo) const;
    Sections OfCharacter(CharacterId characterId) const;
    Sections OfCard(CharacterCardId characterCardId) const;
    Sections OfEvent(EventId eventId) const;
    /// Those with the player's mark, the first one first.
    Sections Favorites(StoryTypeCode type) const;

    /// What a list shows: the newest section first, and above it only the next one that is locked.
    static Sections UpToFirstLocked(const Sections& sections);

    engine::Own<SectionData> Read(StoryIdentifier section, std::string title = {},
                                  std::uint32_t key = 0) const;

private:
    Sections WithPredecessors(Sections sections) const;
    CharacterId TellerOf(const StoryIdentifier& section) const;
    int ChapterOf(const StoryIdentifier& section) const;
    std::string Numbered(StoryIdentifier section) const;

    const ITable& table;
    const IUserData& userData;
    ITextUtil& textUtil;
    const Bookmarks bookmarks;
    const FavoriteMarks* const unsent;
};

/// The favourite marks that the player has changed in a list, until the game server knows them.
class FavoriteMarks final : public engine::Object
{
public:
    /// After the section has got or lost its mark.
    void Note(const engine::Own<SectionData>& section);
    /// None for a section whose mark the player hasn't touched.
    std::optional<bool> Find(const StoryIdentifier& section) const;
    /// Tells the server what differs from what it knows, with one call for each chapter, card or event. False
    /// when that has failed, of which the player has been told; what was refused is forgotten, all else
    /// stays.
    Task<bool> Send(IApiManager& apiManager, const IUserData& userData);
    /// Whether there was anything to tell at the last time.
    bool HasSent() const { return hasSent; }

private:
    Sections changed;
    bool hasSent = false;
};

} // namespace k7n::Story
