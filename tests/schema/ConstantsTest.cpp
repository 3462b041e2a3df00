/*
 * Compares hand-written constants with the enums and tables they must agree with. The maxima are
 * checked against the largest member found by reflection, and the lookups at their last key, at a
 * missing key and at an unknown one.
 */
#include "schema/Constants.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace k7n;

namespace {

template <class E>
E Largest()
{
    // The value passed is only a tag that selects the enum. The largest value counts, so the order
    // of declaration does not matter.
    const auto members = MembersOf(E{});
    return static_cast<E>(std::ranges::max(members, {}, &EnumMember::value).value);
}

} // namespace

TEST(Constants, ANewMemberRaisesTheMaximum)
{
    using namespace CharacterCardConstants;
    EXPECT_EQ(MaxLimitBreakCount, Largest<LimitBreakCount>());
    EXPECT_EQ(MaxRevisionRank, Largest<RevisionRank>());
    EXPECT_EQ(MaxSpSkillLevel, Largest<SpSkillLevel>());
    EXPECT_EQ(MaxAutoSkillLevel, Largest<AutoSkillLevel>());
    EXPECT_EQ(MaxCombinationLevel, Largest<CombinationLevel>());
}

TEST(Constants, EachCharacterHasItsOwnFirstCards)
{
    const CharacterId last{21};
    EXPECT_EQ(InitialDataConstants::SelectSrDictionary[last], CharacterCardId{42});
    EXPECT_EQ(StoryConstants::CharacterStoryFirstRewardDictionary[last], CharacterCardId{63});
    // Find reports a missing key by an empty result, while the index operator throws.
    EXPECT_FALSE(InitialDataConstants::SelectSrDictionary.Find(CharacterId::NotSetCharacter));
    EXPECT_THROW(InitialDataConstants::SelectSrDictionary[CharacterId{22}], std::out_of_range);
}

TEST(Constants, AMissionOfAnUnknownTypeHasNoStart)
{
    EXPECT_EQ(MissionConstants::MissionTypeDefaultProgress(MissionType::UserRankUp), 1u);
    EXPECT_EQ(MissionConstants::MissionTypeDefaultProgress(MissionType::TotalLogin), 0u);
    // No value differs from 0, which is a real start, as for TotalLogin.
    EXPECT_EQ(MissionConstants::MissionTypeDefaultProgress(MissionType{1016}), std::nullopt);
}
