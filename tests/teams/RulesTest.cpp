/*
 * Checks the rules of teams without opening a screen: where a chosen card goes, how far a boost
 * can be paid, which rank a score goal stands for, and how the last chosen teams are stored. The
 * first three are plain functions tried with tables of values. The last one reads and writes the
 * stored settings, so it alone uses the fixture with the app.
 */
#include "client/frame/UtilStore.h"
#include "client/ui/icons/TargetPieceContent.h"
#include "game/teams/TeamRules.h"
#include "tests/harness/AppTest.h"

using namespace k7n;
using namespace k7n::TeamSetting;

namespace {

// The first slot is the leader's, and id 0 stands for an empty slot.
TeamSlots Team(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d)
{
    return {CharacterCardId{a}, CharacterCardId{b}, CharacterCardId{c}, CharacterCardId{d}};
}

struct TeamRulesTest : AppTest
{
};

} // namespace

TEST(TeamRules, ACardIsInATeamOnce)
{
    // Cards from 10 on are those of the character who must lead.
    const auto canLead = [](CharacterCardId id) { return id >= CharacterCardId{10}; };
    struct Case
    {
        TeamSlots before;
        std::size_t place;
        std::uint32_t chosen;
        TeamSlots after;
    };
    // A card already in the team changes places with the one it replaces. Putting 10 in place 3 of
    // 10, 1, 2, 11 gives 11, 1, 2, 10. With 3 instead of 11 the leader's slot stays empty, since 3
    // can't lead.
    const Case cases[] = {
        {Team(10, 1, 2, 3), 3, 4, Team(10, 1, 2, 4)},    {Team(10, 1, 2, 3), 1, 1, Team(10, 1, 2, 3)},
        {Team(10, 11, 2, 3), 0, 11, Team(11, 10, 2, 3)}, {Team(10, 1, 2, 11), 3, 10, Team(11, 1, 2, 10)},
        {Team(10, 1, 2, 3), 3, 10, Team(0, 1, 2, 10)},   {Team(10, 1, 2, 0), 3, 10, Team(0, 1, 2, 10)},
        {Team(10, 1, 0, 3), 2, 3, Team(10, 1, 3, 0)},    {Team(10, 1, 2, 3), 2, 0, Team(10, 1, 0, 3)},
        {Team(10, 1, 2, 3), 1, 3, Team(10, 3, 2, 1)},    {Team(10, 0, 0, 3), 1, 0, Team(10, 0, 0, 3)},
    };
    for (const Case& c : cases) {
        // Names the failing case by its position in the table.
        SCOPED_TRACE(&c - cases);
        EXPECT_EQ(PutCard(c.before, c.place, CharacterCardId{c.chosen}, canLead), c.after);
    }
}

TEST(TeamRules, TheLastBoostComesBackAsFarAsStaminaAllows)
{
    // 25 pays for two plays of 10, so a wish for 3 becomes 2. The result stays between 1 and 3,
    // and is 1 even when a single play can't be paid.
    const PlayCost cost{.each = 10, .available = 25};
    EXPECT_EQ(AffordableBoost(cost, 3), 2U);
    EXPECT_EQ(AffordableBoost(cost, 1), 1U);
    EXPECT_EQ(AffordableBoost(cost, -4), 1U);
    EXPECT_EQ(AffordableBoost({.each = 1, .available = 99}, 200), 3U);
    EXPECT_EQ(AffordableBoost({.each = 30, .available = 25}, 3), 1U);
}

TEST(TeamRules, AScoreGoalHasTheRankThatItReaches)
{
    // The bounds are sixths of the goal, rounded to the nearest whole number: 833, 667, 500, 333
    // and 167. Each bound belongs to the better rank, so 833 has rank 1 and 832 rank 2.
    const std::pair<int, std::size_t> cases[] = {{1000, 0}, {999, 1}, {833, 1}, {832, 2}, {667, 2},
                                                 {666, 3},  {500, 3}, {499, 4}, {333, 4}, {332, 5},
                                                 {167, 5},  {166, 6}, {0, 6}};
    for (const auto& [value, rank] : cases)
        EXPECT_EQ(TargetPieceContent::RankOf(value, 1000), rank) << value;
}

TEST_F(TeamRulesTest, TheChosenTeamsComeBackAndDamagedOnesStartAfresh)
{
    TeamSelection selection = TeamSelection::Load();
    EXPECT_EQ(selection.Of(CharacterId{3}).TeamNo, 1);
    selection.Of(CharacterId{3}).TeamNo = 2;
    // Asking for an unknown character is enough to add an entry with team 1, which is why id 0
    // appears in the saved text.
    selection.Of(CharacterId{});
    selection.Save();
    EXPECT_EQ(Util::LoadString("LAST_PLAYED_TEAM_NO"),
              R"({"SelectedTeamPuzzleList":[{"CharacterId":3,"TeamNo":2},{"CharacterId":0,"TeamNo":1}]})");
    EXPECT_EQ(TeamSelection::Load().Of(CharacterId{3}).TeamNo, 2);
    // The last text is sound JSON, but holds a number where an entry belongs and a team 0. Both
    // must lead to team 1, as the broken texts do.
    for (const char* damaged : {"{", "[]", R"({"SelectedTeamPuzzleList":7})",
                                R"({"SelectedTeamPuzzleList":[1,{"CharacterId":3,"TeamNo":0}]})"}) {
        Util::SaveString("LAST_PLAYED_TEAM_NO", damaged);
        EXPECT_EQ(TeamSelection::Load().Of(CharacterId{3}).TeamNo, 1) << damaged;
    }
}
