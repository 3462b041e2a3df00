#pragma once

#include "engine/core/Object.h"
#include "schema/enums/Events.h"

#include <cstdint>
#include <string>
#include <vector>

/// How the player wants a list of cards.
namespace k7n {

namespace Card {

/// Each list of cards keeps settings of its own, stored by these names.
enum class SortFilterWinType : std::int32_t
{
    CardList = 0,
    WaittingList = 1,
    TeamSelect = 2,
    TeamLeader = 3,
    ProfileRecommended = 4,
    ProfileSunSupport = 5,
    ProfileMoonSupport = 6,
    ProfileStarSupport = 7,
    SpinSelect = 8,
    HomeCardSetting = 9,
    CharacterCardStory = 10,
    ProfileBackground = 11
};
enum class SortType : std::int32_t
{
    Rarity = 0,
    Level = 1,
    Obtain = 2,
    Character = 3,
    TotalParam = 4,
    Aura = 5,
    Visual = 6,
    Charisma = 7,
    StoryLv = 8,
    RevisionRank = 9,
    LimitBreakCount = 10,
    SpSkillLv = 11,
    AutoSkillLv = 12,
    CombinationlLv = 13
};
enum class FilterType : std::int32_t
{
    Favorite = 0,
    Rarity = 1,
    Attribute = 2,
    EventUp = 3,
    Affiliation = 4,
    Story = 5,
    Revision = 6,
    SpSkillType = 7,
    AutoSkillType = 8
};

} // namespace Card

/// What one kind of filter leaves out.
struct FilterKey
{
    std::int32_t key = 0; ///< A `FilterType`.
    std::vector<std::int32_t> filterList;
};

/// The events whose bonus cards the event filter means.
struct EventsFilter
{
    bool isAllFilter = false;
    std::vector<EventId> filterEventIdList;
};

/// The settings of one list. Changes count once they are saved.
struct SortFilterData : engine::Object
{
    std::int32_t sortType = 0; ///< A `SortType`.
    bool isRevert = false;
    std::vector<FilterKey> filterList; ///< One for each `FilterType`, in their order.
    std::string freeWordFilter;
    k7n::EventsFilter EventsFilter;
};

} // namespace k7n
