#pragma once

#include "client/frame/services/Stories.h"
#include "engine/core/Dictionary.h"
#include "schema/enums/Items.h"
#include "schema/files/SaveData.h"

#include <optional>
#include <string_view>

namespace k7n {
class IApiManager;
class ITable;
class IUserData;
} // namespace k7n

/// The four kinds of stories have tables, records and calls of their own. Here a section is a section.
namespace k7n::Story {

/// The parts of an identifier as the tables of its kind know them, and back.
template <class T, class Id>
T As(Id id)
{
    return static_cast<T>(static_cast<std::uint32_t>(id));
}

template <class Base, class Chapter, class Section>
StoryIdentifier Identifier(StoryTypeCode type, Base base, Chapter chapter, Section section)
{
    return {type, As<StoryTargetBaseId>(base), As<StoryTargetChapterId>(chapter),
            As<StoryTargetSectionNo>(section)};
}

/// Where the player stopped reading, for each kind of story. They live on this device only.
using Bookmarks = engine::Dictionary<StoryTypeCode, BookmarkData>;
inline constexpr std::string_view BookmarksKey = "story_bookmark";
inline constexpr std::string_view LastStoryKey = "story_last_story";
inline bool IsOf(const BookmarkData& bookmark, StoryIdentifier section)
{
    return bookmark.storyTargetBaseId == section.Thread && bookmark.storyTargetChapterId == section.Chapter &&
           bookmark.storyTargetSectionNo == section.Section;
}

/// What the master data tell of a section.
struct SectionRow
{
    DirectRewardGroupId ReadDirectRewardGroupId{}; ///< For the first reading.
    bool HasVoiceFile = false;
};
std::optional<SectionRow> FindSectionRow(const ITable& table, StoryIdentifier section);

/// What the player has done with it.
struct SectionRecord
{
    bool HasRead = false;
    bool IsFavorite = false;
};
std::optional<SectionRecord> FindSectionRecord(const IUserData& userData, StoryIdentifier section);

/// Tells the server that the story has come to its end. True if there was something for it.
Task<bool> ReportRead(IApiManager& apiManager, StoryIdentifier section, bool isSkipped);
/// Switches the favourite mark. True if that has worked.
Task<bool> SwitchFavorite(IApiManager& apiManager, StoryIdentifier section);

/// The stage of the section's puzzle, or none.
const MstPuzzleStoryStage* FindStage(const ITable& table, StoryIdentifier section);
/// Whether a puzzle belongs to the section.
bool HasPuzzle(const ITable& table, StoryIdentifier section);

} // namespace k7n::Story
