/*
 * Checks the rules that the client reads out of master data, each against a small `ITable` that
 * the test fills by hand with just the rows it needs. Times and ranks are chosen on both sides of
 * a border, so that a comparison that is off by one shows. The rules get the current time as an
 * argument, so nothing here depends on the clock.
 */
#include "client/master/ConstantTable.h"
#include "client/master/MusicTables.h"
#include "client/master/SystemTables.h"
#include "schema/ITable.h"
#include "schema/enums/Cards.h"
#include "schema/enums/Missions.h"
#include "schema/master/Music.h"
#include "schema/master/System.h"
#include "schema/messages/Player.h"
#include "tests/harness/MasterRows.h"

#include <gtest/gtest.h>

using namespace k7n;
using engine::DateTime;

namespace {

// All times fall on one day, so only hour and minute tell the cases apart.
DateTime At(int hour, int minute)
{
    return DateTime::FromDate(2025, 1, 10, hour, minute);
}

} // namespace

TEST(ConstantRules, HoldAtTheirBorders)
{
    ITable table;
    EXPECT_THROW(GetConstant(table), std::logic_error);
    // Until this row is there `GetConstant` throws. The rank of 8 itself is enough, 7 is not.
    Fill<MstConstant>(table.MstConstantTable, {{.ConstantKey = 1, .SpinReleaseRank = 8}});
    const MstConstant& constant = GetConstant(table);
    EXPECT_FALSE(IsSpinReleased(constant, 7));
    EXPECT_TRUE(IsSpinReleased(constant, 8));
}

TEST(ConstantRules, MissionBarsStartWhereTheirMissionStarts)
{
    // Card levels begin at 1, so level 5 of 10 has made 4 of 9 steps; completed stages begin at 0
    // and give 5 of 10. Progress past the goal stays at 1. For a rank counted from 1, a goal of 1
    // would leave 0 / 0 and a progress of 0 would fall below nothing: these must come out as 1 and
    // 0.
    EXPECT_FLOAT_EQ(MissionProgressRate(MissionType::CharacterCardLevel, 5, 10), 4.0F / 9);
    EXPECT_FLOAT_EQ(MissionProgressRate(MissionType::PuzzleStageComplete, 5, 10), 0.5F);
    EXPECT_FLOAT_EQ(MissionProgressRate(MissionType::PuzzleStageComplete, 50, 10), 1);
    EXPECT_FLOAT_EQ(MissionProgressRate(MissionType::UserRankUp, 1, 1), 1);
    EXPECT_FLOAT_EQ(MissionProgressRate(MissionType::UserRankUp, 0, 5), 0);
}

TEST(SystemRules, TitlesShowFromTheirStartUntilBeforeTheirEnd)
{
    ITable table;
    Fill<MstTitle>(
        table.MstTitleTable,
        {{.TitleId = TitleId{1}, .StartTime = At(10, 0), .EndTime = At(12, 0), .TitleFileNames = {"a", "b"}},
         {.TitleId = TitleId{2}, .StartTime = At(11, 0), .EndTime = At(13, 0), .TitleFileNames = {"c"}}});
    using Names = std::vector<std::string>;
    // The start belongs to the period and the end does not: at 12:00 the first title is gone.
    // Where periods overlap, as at 11:00, the files of both are joined in one list.
    EXPECT_EQ(GetTitleFileNames(table, At(9, 59)), Names());
    EXPECT_EQ(GetTitleFileNames(table, At(10, 0)), (Names{"a", "b"}));
    EXPECT_EQ(GetTitleFileNames(table, At(11, 0)), (Names{"a", "b", "c"}));
    EXPECT_EQ(GetTitleFileNames(table, At(12, 0)), (Names{"c"}));
}

TEST(SystemRules, HoursThatNoDivisionNamesAreTheNightOfVoicesOnly)
{
    ITable table;
    // The end minute still belongs to the division, so 4 to 9 means 4:00 up to and including 9:59.
    const auto division = [](std::uint8_t id, std::uint8_t from, std::uint8_t to, std::uint8_t fromMinute = 0,
                             std::uint8_t toMinute = 59) {
        return MstTimeDivision{.TimeDivisionId = TimeDivisionId{id},
                               .StartHour = from,
                               .StartMinutes = fromMinute,
                               .EndHour = to,
                               .EndMinutes = toMinute};
    };
    // Division 2 runs from 10:30 to 12:29 and division 5 over midnight, from 22:00 to 3:59. That
    // leaves 10:00 to 10:29 and 12:30 to 15:59 without a division.
    Fill<MstTimeDivision>(table.MstTimeDivisionTable,
                          {division(1, 4, 9), division(2, 10, 12, 30, 29), division(3, 16, 18),
                           division(4, 19, 21), division(5, 22, 3)});
    // 23:30 needs the wrap over midnight, as its hour is greater than the end hour 3. 14:00 is in
    // a gap: the background reports 0, while the voice falls back to division 5.
    struct
    {
        DateTime time;
        int background;
        int voice;
    } const cases[] = {{At(4, 0), 1, 1},   {At(9, 59), 1, 1},  {At(11, 0), 2, 2},
                       {At(21, 59), 4, 4}, {At(23, 30), 5, 5}, {At(14, 0), 0, 5}};
    for (const auto& [time, background, voice] : cases) {
        SCOPED_TRACE(time.Format("HH:mm"));
        EXPECT_EQ(static_cast<int>(GetBackgroundTimeDivision(table, time)), background);
        EXPECT_EQ(static_cast<int>(GetVoiceTimeDivision(table, time)), voice);
    }
}

TEST(SystemRules, TutorialSlidesComeBackWhenThereAreNewOnes)
{
    ITable table;
    const auto code = TutorialSlideCode::Gacha;
    // The title is the slide's own number, so that the strings built by `titles` show which slides
    // came and in what order.
    const auto slide = [](unsigned no, DateTime release, unsigned order) {
        return MstTutorialSlide{.TutorialSlideCode = code,
                                .TutorialSlideNo = TutorialSlideNo{no},
                                .TitleName = std::to_string(no),
                                .ReleaseDateTime = release,
                                .SortOrder = order};
    };
    Fill<MstTutorialSlide>(table.MstTutorialSlideTable,
                           {slide(1, At(0, 0), 2), slide(2, At(0, 0), 1), slide(3, At(12, 0), 0)});
    const auto titles = [&](const TutorialSlideNos& read, DateTime now) {
        std::string all;
        for (const auto& page : GetTutorialSlideData(table, code, read, now))
            all += page.titleName + "#" + std::to_string(page.index) + " ";
        return all;
    };
    const TutorialSlideNos both{TutorialSlideNo{1}, TutorialSlideNo{2}};
    EXPECT_TRUE(ShouldReadTutorialSlides(table, code, {}, At(11, 0)));
    EXPECT_FALSE(ShouldReadTutorialSlides(table, code, both, At(11, 0)));
    EXPECT_TRUE(ShouldReadTutorialSlides(table, code, both, At(12, 0)));
    // Two numbers are read and two slides are out, yet slide 2 is not among the read ones.
    // Comparing counts would miss that; the numbers themselves have to be compared.
    const TutorialSlideNos withdrawn{TutorialSlideNo{1}, TutorialSlideNo{4}};
    EXPECT_TRUE(ShouldReadTutorialSlides(table, code, withdrawn, At(11, 0))) << "the second is new to him";
    EXPECT_FALSE(ShouldReadTutorialSlides(table, TutorialSlideCode::Profile, {}, At(12, 0)));
    // Slide 2 comes before slide 1 by `SortOrder`, and slide 3 is not out before 12:00. The index
    // is not the place in the returned list: the first page here carries 2, and 1 goes to slide 3
    // once it is released.
    EXPECT_EQ(titles({}, At(11, 0)), "2#2 1#3 ");
    EXPECT_EQ(titles(both, At(12, 0)), "3#1 ");
}

TEST(MusicRules, SongsHaveNamesFilesAndTempo)
{
    ITable table;
    Fill<MstMusic>(table.MstMusicTable, {{.MusicId = MusicId{1},
                                          .MusicType = MusicType::PersonalSong,
                                          .DisplayName = "星の声",
                                          .ArtistName = "ハルト",
                                          .AudioFileName = "song1",
                                          .LyricsFileName = " "},
                                         {.MusicId = MusicId{2}},
                                         {.MusicId = MusicId{3}}});
    Fill<MstMusicOutGame>(table.MstMusicOutGameTable, {{.MusicId = MusicId{1}, .SortOrder = 2},
                                                       {.MusicId = MusicId{2}, .SortOrder = 2},
                                                       {.MusicId = MusicId{3}, .SortOrder = 1}});

    EXPECT_EQ(GetMusicDisplayName(table, MusicId{1}),
              std::pair(std::string("星の声"), std::string("ハルト")));
    // An id without a record gives an empty name and the normal type instead of an exception.
    EXPECT_EQ(GetMusicDisplayName(table, MusicId{9}).first, "");
    EXPECT_EQ(GetMusicType(table, MusicId{9}), MusicType::Normal);
    const MstMusic& song = table.MstMusicTable->FindByMusicId(MusicId{1});
    EXPECT_EQ(GetListedArtistName(song), "ハルト");
    // The extension is added by the rule and is not part of the record. A lyrics name of blanks
    // counts as none.
    EXPECT_EQ(GetAudioFileName(song), "song1.mp3");
    EXPECT_EQ(GetLyricsFileName(song), "");

    std::string order;
    // Song 3 leads with the lowest `SortOrder`. Songs 1 and 2 share order 2 and come out as 1, 2
    // although they were passed as 2, 1, so the order of the argument does not decide. Song 4 has
    // no row in the out-game table and is left out.
    for (const auto* listed :
         GetMusicOutGameList(table, {MusicInfo{.MusicId = MusicId{2}}, MusicInfo{.MusicId = MusicId{1}},
                                     MusicInfo{.MusicId = MusicId{3}}, MusicInfo{.MusicId = MusicId{4}}}))
        order += std::to_string(static_cast<int>(listed->MusicId));
    EXPECT_EQ(order, "312");
}
