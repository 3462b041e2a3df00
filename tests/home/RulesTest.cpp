/*
 * Checks rules that decide by date, rank or chance: seasons, the reward for a new rank, the
 * background by time of day and the choice of voices. The first two are plain calls on rows made
 * here; the others need the app and a login, and set the phone's local time themselves.
 */
#include "client/frame/services/Home.h"
#include "game/home/HomeVoiceUtil.h"
#include "game/home/RankUpScene.h"
#include "schema/ITable.h"
#include "schema/master/Profile.h"
#include "schema/master/System.h"
#include "tests/harness/MasterRows.h"
#include "tests/play/GameTest.h"

#include <set>

using namespace k7n;
using engine::DateTime;

TEST(Season, LastsFromDayToDayAndOverTheEndOfTheYear)
{
    const auto isIn = [](const MstSeason& season, int month, int day) {
        return IsInSeason(season, DateTime::FromDate(2026, month, day, 12));
    };
    // Both ends belong to the season: 20 March and 10 May are in, 11 May is out.
    const MstSeason spring{.StartMonth = 3, .StartDay = 20, .EndMonth = 5, .EndDay = 10};
    EXPECT_TRUE(isIn(spring, 3, 20));
    EXPECT_TRUE(isIn(spring, 4, 1));
    EXPECT_TRUE(isIn(spring, 5, 10));
    EXPECT_FALSE(isIn(spring, 5, 11));
    EXPECT_FALSE(isIn(spring, 12, 25));
    // The start month is later than the end month, so the season runs over New Year: 31 December
    // and 15 January are in, 1 June is not.
    const MstSeason winter{.StartMonth = 12, .StartDay = 1, .EndMonth = 2, .EndDay = 28};
    EXPECT_TRUE(isIn(winter, 12, 31));
    EXPECT_TRUE(isIn(winter, 1, 15));
    EXPECT_FALSE(isIn(winter, 6, 1));
}

TEST(RankReward, FitsIntoWhatTheWeekAllows)
{
    ITable table;
    Fill<MstConstant>(table.MstConstantTable, {{.ConstantKey = 1, .RankRewardLimit = 30}});
    Fill<MstRank>(table.MstRankTable, {{.Rank = 2, .RankRewardCount = 1}, {.Rank = 3, .RankRewardCount = 2}});
    const struct
    {
        // From rank 1 to 3 the rewards add up to 1 + 2 = 3, but with 28 already given just 30 - 28
        // = 2 are left. With 31 given the result must be 0; these are unsigned numbers, and a
        // plain 30 - 31 would wrap around.
        std::uint32_t newRank, before, reward;
    } rows[] = {{2, 0, 1}, {3, 0, 3}, {2, 29, 1}, {3, 28, 2}, {3, 30, 0}, {3, 31, 0}};
    for (const auto& row : rows)
        EXPECT_EQ(Rank::RankReward(table, 1, row.newRank, row.before), row.reward)
            << row.newRank << " " << row.before;
}

class HomeRulesTest : public GameTest
{
protected:
    HomeRulesTest() { Start("UiGallery"); }
};

TEST_F(HomeRulesTest, TheSamePlaceHasThreePicturesADay)
{
    LogIn();
    auto& backgrounds = Service<IBackgroundUtil>();
    const auto at = [&](int hour, int minute) {
        phone->localTime = DateTime::FromDate(2026, 4, 1, hour, minute);
        return backgrounds.GetHomeBackgroundFileName(BackgroundId{1});
    };
    // The minute before and the full hour are tried at 4 and at 16, since the picture changes
    // exactly there. The night picture runs on over midnight.
    EXPECT_EQ(at(3, 59), "bg_1_n");
    EXPECT_EQ(at(4, 0), "bg_1_m");
    EXPECT_EQ(at(15, 59), "bg_1_m");
    EXPECT_EQ(at(16, 0), "bg_1_e");
    EXPECT_EQ(at(19, 0), "bg_1_n");
    EXPECT_EQ(at(0, 30), "bg_1_n");
}

TEST_F(HomeRulesTest, NobodySaysTheSameTwiceInARow)
{
    LogIn();
    phone->localTime = DateTime::FromDate(2026, 4, 1, 12);
    auto& voices = Service<IHomeVoiceUtil>();
    std::set<std::string> said;
    std::string last;
    for (int i = 0; i < 80; ++i) {
        const auto line =
            voices.GetHomeVoiceInfo(HomeSettingTypeCode::Model, CharacterCardId{3}, CharacterCardId{5})
                .HomeVoiceCueInfo1;
        EXPECT_FALSE(line.CueName.empty());
        // Sheet and cue together, so equal cue names from different sheets count as different
        // lines.
        const std::string name = line.CueSheetName + "/" + line.CueName;
        EXPECT_NE(name, last);
        // Also remembers the name as last for the next round. At the start last is empty, which no
        // name can equal because of the slash.
        said.insert(last = name);
    }
    EXPECT_GT(said.size(), 8U);
}
