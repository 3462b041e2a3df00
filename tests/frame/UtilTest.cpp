/*
 * Checks the client's small helpers: server time, stored settings, text conversions, device ids
 * and screen shapes, asset names and gradients. The helpers are reached through static calls, so a
 * test that needs a running clock or saved settings first creates an engine::Loop or engine::Store
 * as a local and keeps it until its end. The expected values mostly sit on the edges of ranges,
 * where a change of rule shows first.
 */
#include "client/frame/AssetNames.h"
#include "client/frame/ColorUtil.h"
#include "client/frame/GradientUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilDevice.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "engine/core/Loop.h"
#include "schema/enums/System.h"
#include "tests/harness/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <set>

using namespace k7n;

TEST(TimeManager, GoesOnFromTheServersLastWord)
{
    engine::Loop loop;
    TimeManager::SetServerTime("2024-03-01T03:59:30");
    // Forty-five frames of one second each carry 03:59:30 over the hour to 04:00:15, with no
    // further word from the server.
    for (int i = 0; i < 45; ++i)
        loop.Frame(1);
    EXPECT_EQ(TimeManager::GetActualServerTime().Format("yyyy-MM-dd HH:mm:ss"), "2024-03-01 04:00:15");
    // A text that can't be read leaves the clock as it was.
    TimeManager::SetServerTime("soon");
    EXPECT_EQ(TimeManager::GetActualServerTime().Format("HH:mm:ss"), "04:00:15");

    const DateTime now = TimeManager::GetActualServerTime();
    const TimeSpan hour = TimeSpan::FromHours(1);
    // The start belongs to the period and the end doesn't: now passes as a start and fails as an
    // end.
    EXPECT_TRUE(TimeManager::ValidTimeCheck(now, now + hour));
    EXPECT_FALSE(TimeManager::ValidTimeCheck(now - hour, now));
}

TEST(TimeManager, ReadsTheUsualFormsAndRefusesTheRest)
{
    DateTime time;
    // Separators, one-digit parts, absent seconds and a closing Z make no difference; the Z shifts
    // no hours.
    for (const char* good :
         {"2024-03-01T15:00:00", "2024/3/1 15:00", "2024-03-01 15:00:00Z", "2024.3.1 15:0:0"}) {
        EXPECT_TRUE(TimeManager::TryParse(good, time)) << good;
        EXPECT_EQ(time, DateTime::FromDate(2024, 3, 1, 15)) << good;
    }
    // Besides malformed texts there are well-formed ones that no calendar has: month 13, hour 25,
    // and 30 February even in a leap year.
    for (const char* bad : {"", "2024", "2024-13-01", "2024-02-30", "2024-03-01T25:00", "x2024-03-01"})
        EXPECT_FALSE(TimeManager::TryParse(bad, time)) << bad;
}

TEST(TimeManager, PeriodsEndAMinuteEarly)
{
    const auto date = [](int year, int month, int day, int hour) {
        return DateTime::FromDate(year, month, day, hour);
    };
    const auto format = TimeManager::GetFormattedPeriod;
    // The end is exclusive, so 15:00 is shown as 14:59. The year is left out of the end when both
    // shown dates share it.
    EXPECT_EQ(format(date(2024, 3, 1, 15), date(2024, 3, 15, 15), true), "2024.3.1 15:00 - 3.15 14:59");
    EXPECT_EQ(format(date(2024, 12, 20, 0), date(2025, 1, 5, 0), false), "2024.12.20 - 2025.1.4");
    // The minute is taken off before the years are compared: midnight of 1 January 2025 becomes 31
    // December 2024, and the year isn't repeated.
    EXPECT_EQ(format(date(2024, 12, 20, 0), date(2025, 1, 1, 0), false), "2024.12.20 - 12.31");
}

TEST(UtilStore, KeepsTypedValuesAndForgetsDamagedOnes)
{
    const TemporaryFolder folder;
    // Declared after the folder, so it is destroyed before it.
    const auto store = engine::New<engine::Store>(folder / "settings");

    Util::SaveInt("flag", 2);
    // The default stands in only for an absent key. A stored 2 is no true, and reads as false
    // although the default is true.
    EXPECT_FALSE(Util::LoadBool("flag", true));
    EXPECT_TRUE(Util::LoadBool("absent", true));
    EXPECT_EQ(Util::FileVer(), -1);

    using Played = std::pair<std::uint8_t, std::int32_t>;
    Util::SaveDictValue<CharacterId, Played>("home_played_voice", CharacterId(7), {2, 31});
    // A second key under the same name must not displace the first, which is read back below.
    Util::SaveDictValue<CharacterId, Played>("home_played_voice", CharacterId(9), {1, 5});
    EXPECT_EQ((Util::LoadDictValue<CharacterId, Played>("home_played_voice", CharacterId(7), {})),
              Played(2, 31));

    // Damaged text gives an empty list instead of an exception. CheckPP is asked after the load,
    // and no longer finds the key.
    Util::SaveString("home_viewed_homebanner", "not base64!");
    EXPECT_TRUE(Util::LoadList<std::uint32_t>("home_viewed_homebanner").empty());
    EXPECT_FALSE(Util::CheckPP("home_viewed_homebanner"));

    Util::SetUid("player");
    // An empty id doesn't replace the one in use; only deleting the key clears it.
    Util::SetUid("");
    EXPECT_EQ(Util::Uid(), "player");
    Util::Delete("uid");
    EXPECT_EQ(Util::Uid(), "");
}

TEST(UtilText, SmallConversions)
{
    using Function = std::vector<ApiFunctionCode>;
    // Names are matched whatever their case, numbers are taken as values, and a repeated value is
    // kept once.
    EXPECT_EQ(Util::GetEnumListFromString<ApiFunctionCode>("[Gacha, 3, gacha]"),
              (Function{ApiFunctionCode::Gacha, ApiFunctionCode::Puzzle}));
    EXPECT_EQ(Util::GetEnumValueFromInt<ApiFunctionCode>(99), ApiFunctionCode::Other);
    EXPECT_EQ(Util::GetEnumValueFromInt<ApiFunctionCode>(77), ApiFunctionCode::All);
    EXPECT_EQ(Util::SplitArryString("[1, 2,,3]"), (std::vector<std::string>{"1", "2", "", "3"}));
    // Unlike SplitArryString, which keeps the empty entry, this drops what isn't a number. The
    // wide blank before the 2 does no harm.
    EXPECT_EQ(Util::GetIntListFromString("[1,　2,,x3,4]"), (std::vector<int>{1, 2, 4}));
    EXPECT_EQ(Util::ReplaceColorCodeTagsInString("<color={ColorCode}>A</color>", "ff0000"),
              "<color=#ff0000>A</color>");
    // Both sides of the borders at 6 and 16 are tried; 20 and 5 share a suffix, as the night runs
    // over midnight.
    for (const auto& [hour, suffix] : {std::pair{5, "_3"}, {6, "_1"}, {15, "_1"}, {16, "_2"}, {20, "_3"}})
        EXPECT_EQ(Util::GetBGTimeString(hour), suffix) << hour;
    EXPECT_EQ(Util::GroupDigits(-1234567), "-1,234,567");
    EXPECT_EQ(Util::GroupDigits(999), "999");
    // Counted in UTF-16 units: one for each of the first two characters and two for the emoji.
    EXPECT_EQ(Util::TextLength("aあ😀"), 4U);
    // The order is random, so it is sorted first: each number from 0 to 79 must turn up exactly
    // once.
    auto order = Util::GetRandomInt(80);
    std::ranges::sort(order);
    for (int i = 0; i < 80; ++i)
        ASSERT_EQ(order[static_cast<std::size_t>(i)], i);
}

TEST(UtilDevice, DeviceIdsKeepTheirFormAndDiffer)
{
    std::set<std::string> ids;
    for (int i = 0; i < 50; ++i) {
        const std::string id = Util::DIDGenerate();
        ASSERT_EQ(id.size(), 64U);
        // The 43 characters from position 21 on are upper-case hex digits; the 21 before them are
        // not looked at.
        ASSERT_EQ(id.substr(21).find_first_not_of("0123456789ABCDEF"), std::string::npos);
        ids.insert(id);
    }
    EXPECT_EQ(ids.size(), 50U);
    using enum Util::DisplayShape;
    // Width over height decides: about 2.22, 2.37, 1.33, 1.43 and 1.78 in the order below.
    EXPECT_EQ(Util::ShapeOf({2400, 1080}), Long);
    EXPECT_EQ(Util::ShapeOf({2560, 1080}), Long_21_9);
    EXPECT_EQ(Util::ShapeOf({2048, 1536}), Large);
    EXPECT_EQ(Util::ShapeOf({2000, 1400}), SemiLarge);
    EXPECT_EQ(Util::ShapeOf({1600, 900}), Ordinary);
}

TEST(AssetNames, FollowTheirPatterns)
{
    EXPECT_EQ(Util::GetCardIconFileName(100123), "card_icon_100123");
    // The second number isn't copied into the name: 7 comes out as 3.
    EXPECT_EQ(Util::GetAutoSkillIconFileName(3, 7), "skill_icon_3_3");
    EXPECT_EQ(Util::GetHomeBackGroundFileName(12, 2), "bg_12_n");
    EXPECT_EQ(Util::GetCharacterHomeDuoVoiceFileName(CharacterId(4), 2), "vo_home_duo_4_2");
    EXPECT_EQ(Util::GetLocalVoiceFileName(localVoiceType::Title, CharacterId(22)), "");
    EXPECT_EQ(Util::GetRarityString(4), "");

    const engine::Loop loop;
    // The suffix changes exactly at midnight: one second before 9 May 2025 it is still the first.
    const std::string sheet = Util::GetCharacterCueSheetName(CharacterId(1));
    TimeManager::SetServerTime("2025-05-08T23:59:59");
    EXPECT_EQ(Util::GetAnniversaryCharacterCueSheetName(CharacterId(1)), sheet + "_1");
    TimeManager::SetServerTime("2025-05-09T00:00:00");
    EXPECT_EQ(Util::GetAnniversaryCharacterCueSheetName(CharacterId(1)), sheet + "_2");
}

TEST(Palette, GradientsAreFoundByKind)
{
    EXPECT_EQ(ColorUtil::BaseColor.a, 0);
    // Numbers outside the two-colour kind give null, not a neighbour: 4179 is found and 4180 is
    // not.
    EXPECT_EQ(GradientUtil::GetTwoColorsGradient(GradientType(4096)), nullptr);
    EXPECT_EQ(GradientUtil::GetTwoColorsGradient(GradientType(4180)), nullptr);
    EXPECT_EQ(GradientUtil::GetTwoColorsGradient(GradientType(65537)), nullptr);
    EXPECT_EQ(GradientUtil::GetTwoColorsGradient(GradientType(4179))->LeftColor,
              ColorUtil::Color::FromRgb(0xFFBB29));
    EXPECT_EQ(GradientUtil::GetThreeColorsGradient(GradientType::CP_tag_Spin)->RightColor,
              ColorUtil::Color::FromRgb(0xFFAF6E));
    EXPECT_EQ(GradientUtil::GetThreeColorsGradient(GradientType(65566)), nullptr);
    EXPECT_EQ(static_cast<int>(GradientUtil::GetSkillGradient(CharacterId(21))), 4172);
}
