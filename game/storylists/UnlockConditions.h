#pragma once

#include "client/frame/services/Stories.h"
#include "schema/enums/Items.h"

#include <optional>
#include <string>

namespace k7n {
class IParamUtil;
class ITable;
class ITextUtil;
class IUserData;
struct StringReplaceParam;
} // namespace k7n

namespace k7n::Story {

/// What opens a section of an event: its points while it runs, story keys afterwards.
enum class EventStoryLockedWindowType : std::int32_t
{
    Default = 0,
    Pt = 1,
    Key = 2
};

/// A condition as the player reads it; without a text there is none.
struct UnlockCondition
{
    std::string text;
    bool isMet = false;
};
struct UnlockConditions
{
    UnlockCondition requirement;   ///< A rank, a nice count, points or keys.
    UnlockCondition sectionBefore; ///< That has to be read first.
};

class UnlockConditionReader
{
public:
    UnlockConditionReader(const ITable& table, const IUserData& userData, IParamUtil& paramUtil,
                          ITextUtil& textUtil)
        : table(table), userData(userData), paramUtil(paramUtil), textUtil(textUtil)
    {
    }
    UnlockConditions Of(StoryIdentifier section, EventStoryLockedWindowType type = {}) const;

private:
    UnlockConditions OfMainStory(StoryIdentifier section) const;
    UnlockConditions OfCharacter(StoryIdentifier section) const;
    UnlockConditions OfEvent(StoryIdentifier section, EventStoryLockedWindowType type) const;
    UnlockCondition SectionBefore(StoryIdentifier section) const;
    bool HasRead(StoryIdentifier section) const;

    const ITable& table;
    const IUserData& userData;
    IParamUtil& paramUtil;
    ITextUtil& textUtil;
};

/// The section before one of the main story, over the ends of chapters and threads; none before the very
/// first.
std::optional<StoryIdentifier> MainSectionBefore(const ITable& table, StoryIdentifier section);
/// What an event's section costs in story keys now: less while a campaign for the event runs.
std::uint32_t StoryKeyCost(const ITable& table, StoryIdentifier section);
/// A master text with its placeholders filled.
std::string FilledText(ITextUtil& textUtil, int textId, std::initializer_list<StringReplaceParam> values);

} // namespace k7n::Story
