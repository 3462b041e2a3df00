/*
 * Checks the rules behind the story lists, mostly without their screens: what a locked section
 * asks for, when a chapter opens, how scores are ranked and how an event's period is written. The
 * first two need a logged-in player, whose progress they change through requests before they ask
 * the rules again. The last two call plain functions and need no game at all. Only the test of
 * chapters goes on into the scenes, to see the opening of a chapter on the screen.
 */
#include "client/frame/TextUtil.h"
#include "client/frame/UtilStore.h"
#include "client/user/ParamUtil.h"
#include "game/storylists/EventStorySelectScene.h"
#include "game/storylists/MainStorySelectScene.h"
#include "game/storylists/StoryTeamSelectScene.h"
#include "game/storylists/StoryWindows.h"
#include "game/storylists/UnlockConditions.h"
#include "schema/ITable.h"
#include "schema/files/SaveData.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Items.h"
#include "tests/storylists/StoryLists.h"

#include <vector>

namespace k7n::Story {

namespace {

using StoryRulesTest = StoryListsTest;

// Spares the cases the wrapped types. What base and chapter stand for depends on the type: main
// stories use them for thread and chapter, while events and cards have base 0 here.
StoryIdentifier Section(StoryTypeCode type, std::uint32_t base, std::uint32_t chapter, std::uint32_t section)
{
    return {type, StoryTargetBaseId{base}, StoryTargetChapterId{chapter}, StoryTargetSectionNo{section}};
}

} // namespace

TEST_F(StoryRulesTest, LockedSectionsNameTheirConditions)
{
    // Made before the sections are read, so it has to look at the player's progress when it is
    // asked, not when it is built.
    const UnlockConditionReader reader(Service<ITable>(), User(), Service<IParamUtil>(),
                                       Service<ITextUtil>());
    for (const std::uint32_t section : {1, 2})
        Read(1, section);
    // One section and what is expected of it. The two strings are parts that the texts must
    // contain, isMet belongs to the requirement and isRead to the section before.
    struct Case
    {
        StoryIdentifier section;
        EventStoryLockedWindowType type;
        std::string requirement;
        bool isMet;
        std::string before;
        bool isRead;
    };
    constexpr auto Default = EventStoryLockedWindowType::Default;
    constexpr auto Pt = EventStoryLockedWindowType::Pt;
    constexpr auto Key = EventStoryLockedWindowType::Key;
    // Sections 1 and 2 of chapter 1 have been read. So section 3 names a section before it that is
    // read, while the first section of chapter 2 names the end of chapter 1, which is not. The
    // player's rank is enough for 1 but not for 5.
    const std::vector<Case> cases{
        // Rank 1 is enough for it; nothing comes before the first one.
        {Section(StoryTypeCode::Main, 1, 1, 1), Default, "プレイヤーランク1になる", true, "", false},
        {Section(StoryTypeCode::Main, 1, 1, 3), Default, "プレイヤーランク1になる", true,
         "「夜明けのフィルム 第1章 明かりのともる街」の「はじめての開演」を読む", true},
        // Over the ends of a chapter and of a thread.
        {Section(StoryTypeCode::Main, 1, 2, 1), Default, "プレイヤーランク5になる", false,
         "「夜明けのフィルム 第1章 明かりのともる街」の「街の音を集めて」を読む", false},
        {Section(StoryTypeCode::Main, 2, 1, 1), Default, "", false, "夜明けのフィルム 第3章", false},
        {Section(StoryTypeCode::Character, 1, 1, 1), Default, "アカネのナイスを0にする", true, "", false},
        {Section(StoryTypeCode::Character, 1, 1, 3), Default, "アカネのナイスを80にする", false,
         "第2話を読む", false},
        {Section(StoryTypeCode::Event, 0, 1, 2), Pt, "1000個", false, "第1話を読む", false},
        // Five keys to begin with, and a campaign that makes them go further.
        {Section(StoryTypeCode::Event, 0, 3, 4), Key, "「ストーリーキー」を2", true, "第3話を読む", false},
        {Section(StoryTypeCode::Card, 0, 1, 1), Default, "", false, "", false},
    };
    for (const Case& c : cases) {
        // Names the row by type and section, as a failure in the loop would otherwise not tell
        // which it was.
        SCOPED_TRACE(std::to_string(static_cast<int>(c.section.Type)) + "-" +
                     std::to_string(static_cast<int>(c.section.Section)));
        const UnlockConditions conditions = reader.Of(c.section, c.type);
        EXPECT_NE(conditions.requirement.text.find(c.requirement), std::string::npos)
            << conditions.requirement.text;
        EXPECT_EQ(conditions.requirement.isMet, c.isMet);
        EXPECT_NE(conditions.sectionBefore.text.find(c.before), std::string::npos)
            << conditions.sectionBefore.text;
        // An empty part is found in any text, so this makes an empty "before" mean that no section
        // before is named at all.
        EXPECT_EQ(conditions.sectionBefore.text.empty(), c.before.empty());
        EXPECT_EQ(conditions.sectionBefore.isMet, c.isRead);
    }
}

// Chapter 1 has five sections: four of them leave chapter 2 closed, the fifth opens it. The
// opening is then to be shown until it has been remembered.
TEST_F(StoryRulesTest, AChapterOpensWithTheLastSectionBeforeItAndIsShownOnce)
{
    const auto chapters = [&] { return ReadChapters(Service<ITable>(), User()); };
    EXPECT_EQ(ChapterShow::Find(chapters()).kind, ChapterShow::Kind::None);
    // Raises the rank first, since the first section of chapter 2 also asks for rank 5 and reading
    // alone would not open it.
    Send<AddRankExpAPI>({.RankExp = 100'000});
    for (std::uint32_t section = 1; section <= 4; ++section)
        Read(1, section);
    EXPECT_FALSE(chapters()[1].isUnlock);
    Read(1, 5);
    // Kept as one state, so that finding and remembering work on the same chapters. Indices count
    // from zero: open[1] is chapter 2.
    const Chapters open = chapters();
    EXPECT_TRUE(open[0].isAllClear);
    EXPECT_TRUE(open[1].isUnlock && open[1].isNewest);
    EXPECT_FALSE(open[2].isUnlock);

    const ChapterShow show = ChapterShow::Find(open);
    EXPECT_EQ(show.kind, ChapterShow::Kind::NewChapter);
    EXPECT_EQ(show.newest, 1);
    show.Remember(open);
    EXPECT_EQ(ChapterShow::Find(open).kind, ChapterShow::Kind::None);

    OpenMenu();
    // Puts the memory back to chapter 1, so that the scene has the opening of chapter 2 to show
    // once more.
    Util::SetObject("shown_main_story", ShownMainStory{MainStoryThreadNo{1}, MainStoryChapterNo{1}});
    Tap("MainStory/Frame");
    WaitForScene("MainStorySelectScene");
    // Short enough to picture the scene before the new chapter appears; the longer wait lets the
    // show end.
    Wait(0.4);
    Screenshot("before");
    Wait(3);
    Screenshot("after");
    Tap("Chapters/ContentBasePrefab[1]"); // Touches work again.
    WaitForScene("MainStorySubSelectScene");
}

TEST(StoryTargets, ScoresAreNamedByTheirShareOfTheHighest)
{
    // The best share has rank 0 and no score rank 6. Of 1000, 833 still gives rank 1 and 832
    // already rank 2.
    const std::pair<int, int> ranks[] = {{1000, 0}, {833, 1}, {832, 2}, {500, 3}, {400, 4}, {167, 5}, {0, 6}};
    for (const auto& [score, rank] : ranks)
        EXPECT_EQ(PuzzleStageTarget::ScoreRank(score, 1000), rank) << score;
}

// The end leaves out its year when the beginning has the same one: 4.15 after 2023.4.1, but
// 2024.1.5 after 2023.12.20. The first and last dates of the calendar stand for an open side,
// which stays blank beside the dash; with both open the text is empty.
TEST(EventStories, APeriodNamesTheSecondYearOnlyWhereItDiffers)
{
    const auto day = [](int year, int month, int date) {
        return engine::DateTime::FromDate(year, month, date);
    };
    EXPECT_EQ(EventPeriodText(day(2023, 4, 1), day(2023, 4, 15)), "2023.4.1 - 4.15");
    EXPECT_EQ(EventPeriodText(day(2023, 12, 20), day(2024, 1, 5)), "2023.12.20 - 2024.1.5");
    // Without a real beginning or end.
    EXPECT_EQ(EventPeriodText(day(1, 1, 1), day(2024, 1, 5)), " - 2024.1.5");
    EXPECT_EQ(EventPeriodText(day(2023, 4, 1), day(9999, 12, 31)), "2023.4.1 - ");
    EXPECT_EQ(EventPeriodText(day(1, 1, 1), day(9999, 12, 31)), "");
}

} // namespace k7n::Story
