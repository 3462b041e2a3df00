/*
 * Checks the reader that makes a master database out of a folder of text files. A test puts files
 * into a temporary folder, has the whole folder read, and then either looks records up in the
 * database or compares the message of the mistake. The start of a file's name says which record
 * type it holds, and several files can fill one table.
 */
#include "tools/masterdata/MasterText.h"

#include "engine/io/Files.h"
#include "schema/master/Cards.h"
#include "schema/master/Database.h"
#include "schema/master/Spin.h"
#include "schema/master/System.h"
#include "tests/harness/TemporaryFolder.h"

#include <gtest/gtest.h>

using namespace k7n;

namespace {

/// A folder of text files that goes with the test.
class MasterText : public testing::Test
{
protected:
    void Put(const std::string& name, std::string_view text)
    {
        engine::WriteFile(folder / name, {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
    }
    // Gives the message of the mistake, or "none" if the folder can be read. The file is removed
    // after a mistake, so that the next case finds the folder empty and a second call doesn't meet
    // the first one's text.
    std::string MistakeIn(const std::string& name, std::string_view text)
    {
        Put(name, text);
        try {
            ReadMasterText(folder);
        } catch (const MasterTextError& error) {
            std::filesystem::remove(folder / name);
            return error.what();
        }
        return "none";
    }

    // Each test gets a folder of its own, as the fixture is made anew for each.
    const TemporaryFolder folder;
};

} // namespace

TEST_F(MasterText, ReadsEveryKindOfValue)
{
    // Values without a name fill the columns in turn, and named ones may follow. An indented line
    // goes on with the record above it. After the bar comes a text of several lines, which loses
    // the indent of its first line but keeps any deeper one and the empty line between. The second
    // default changes FontSize alone, so IsActive still holds for record 6.
    Put("MstText.txt", R"(# Texts.
default IsActive=true FontSize=28
columns Id Text
7 "one \"line\"\n" FontColor="#ff0000"  # behind it
-1 none
    CharacterSpacing=-0.5
5 |
    first

      second

default FontSize=30
Id=6
)");
    // The file lies in a subfolder and has a further part in its name, yet its record joins the
    // same table.
    Put("more/MstText.home.txt", "Id=8 Text=\"\"");
    // The card below refers to character 3, and a reference to a missing record would be a
    // mistake.
    Put("MstCharacter.txt", "CharacterId=3");
    // There is no character 0, so a reference of 0 passes without a record behind it.
    Put("MstCharacterCard.txt", "CharacterCardId=22 CardRarityCode=SSR CharacterId=3 CombiCharacterId=0 "
                                "ReleaseDateTime=2024-01-31T04:00");
    Put("MstCampaignSpin.txt", "CampaignId=0 SpinDropRewardGroupId=0");
    const auto database = ReadMasterText(folder);

    const MstTextTable& texts = database->MstTextTable();
    EXPECT_EQ(texts.FindById(7).Text, "one \"line\"\n");
    EXPECT_EQ(texts.FindById(7).FontColor, "#ff0000");
    EXPECT_EQ(texts.FindById(7).FontSize, 28);
    // The word none gives null, which differs from the empty text of record 8.
    EXPECT_TRUE(texts.FindById(-1).Text.IsNull());
    EXPECT_EQ(texts.FindById(-1).CharacterSpacing, -0.5);
    EXPECT_EQ(texts.FindById(5).Text, "first\n\n  second");
    EXPECT_EQ(texts.FindById(6).FontSize, 30);
    EXPECT_TRUE(texts.FindById(6).IsActive);
    EXPECT_EQ(texts.FindById(8).Text, "");
    EXPECT_EQ(texts.All().First().Id, -1) << "the order in the text doesn't matter";

    const MstCharacterCard& card =
        database->MstCharacterCardTable().FindByCharacterCardId(CharacterCardId{22});
    EXPECT_EQ(card.CardRarityCode, CardRarityCode::SSR);
    EXPECT_EQ(card.ReleaseDateTime, engine::DateTime::FromDate(2024, 1, 31, 4));
}

TEST_F(MasterText, MakesRecordsFromFormulas)
{
    // The formula in the default is worked out for each record with its own Text and Id.
    Put("MstText.txt", "default IsActive=true FontSize=-1 FontColor=\"$Text of $Id\"\ncolumns Id Text");
    // Record 100 stands before the second default and keeps the FontSize of the main file, -1. The
    // ranges n and m are crossed and give the ids 15, 16, 25 and 26.
    Put("MstText.home.txt", R"(100 "a"
    FontColor=""
default FontSize=$((Id-1)%4*(2+3)-Id/7)
each n=1..2 m=5..6 $(n*10+m) "$n and $m")");
    const auto database = ReadMasterText(folder);

    const MstTextTable& texts = database->MstTextTable();
    ASSERT_EQ(texts.Count(), 5);
    EXPECT_EQ(texts.FindById(100).FontColor, "");
    EXPECT_EQ(texts.FindById(100).FontSize, -1);
    EXPECT_TRUE(texts.FindById(100).IsActive) << "the table's main file speaks for the others";
    EXPECT_EQ(texts.FindById(26).Text, "2 and 6");
    EXPECT_EQ(texts.FindById(26).FontColor, "2 and 6 of 26");
    // (26-1)%4 is 1, times 5 is 5. 26/7 is cut to 3, which leaves 2.
    EXPECT_EQ(texts.FindById(26).FontSize, 2);
}

TEST_F(MasterText, NamesFileAndLineOfEachMistake)
{
    // Each case is read as the only file in the folder, so a reference to another table finds
    // nothing there.
    const struct
    {
        const char* file;
        const char* text;
        // Lines count from 1, empty ones included. A missing reference is reported at the line
        // where its record starts. A division by 0 in a default is reported at the record that
        // uses it, but a stray value at the default itself. The open text gives two messages,
        // since reading goes on after the first mistake.
        const char* mistake;
    } cases[] = {
        {"MstText.txt", "\nId=5 Colour=1", "MstText.txt:2: MstText has no field Colour"},
        {"MstText.txt", "columns Id\n5\n6 7", "MstText.txt:3: \"7\" belongs to no column"},
        {"MstText.txt", "Id=2147483648",
         "MstText.txt:1: Id: 2147483648 is out of range: -2147483648 to 2147483647"},
        {"MstText.txt", "Id=5 Text=word", "MstText.txt:1: Text: a text stands in quotes, not like word"},
        {"MstText.txt", "Id=5\n  Text=\"open",
         "MstText.txt:2: the text has no end: \"open\n"
         "MstText.txt:2: Text: a value is missing"},
        {"MstText.txt", "Id=5\n\nId=5", "MstText.txt:3: Unique failed: Id, value = 5"},
        {"MstText.txt", "Id=5 Id=6", "MstText.txt:1: Id stands twice in one record"},
        {"MstCharacterCard.txt", "CardRarityCode=UR",
         "MstCharacterCard.txt:1: CardRarityCode: \"UR\" is neither a member nor a number"},
        {"MstCharacterCard.txt", "CardRarityCode=256",
         "MstCharacterCard.txt:1: CardRarityCode: 256 is out of range: 0 to 255"},
        {"MstCharacterCard.txt", "CharacterCardId=22\n    CharacterId=5",
         "MstCharacterCard.txt:1: CharacterId: MstCharacter has no record 5"},
        {"MstCharacterCard.txt", "ReleaseDateTime=2023-02-29",
         "MstCharacterCard.txt:1: ReleaseDateTime: \"2023-02-29\" is no time: write 2024-01-31 or "
         "2024-01-31T04:00:00"},
        {"MstSpinReelArray.txt", "SpinFrameRarities=[1 2]",
         "MstSpinReelArray.txt:1: SpinFrameRarities: expected , or ] in the list"},
        {"MstText.txt", "columns Id\neach $n",
         "MstText.txt:2: a repeated record starts with a range: each card=1..3"},
        {"MstText.txt", "\neach n=1..2 Id=$(n+)", "MstText.txt:2: the formula can't be read from \")\" on"},
        {"MstText.txt", "Id=1\neach n=1..2 Id=$(99999999999999999999)",
         "MstText.txt:2: the formula can't be read from \"99999999999999999999)\" on"},
        {"MstText.txt", "each n=1..2 Id=$m", "MstText.txt:1: there is nothing to put in place of $m"},
        {"MstText.txt", "default FontSize=$(1/Id)\nId=0", "MstText.txt:2: a formula divides by 0"},
        {"MstText.txt", "default FontSize=$Id 5\nId=0", "MstText.txt:1: \"5\" belongs to no column"},
        {"MstCard.txt", "", "MstCard.txt: there is no such record type"},
    };
    for (const auto& [file, text, mistake] : cases)
        EXPECT_EQ(MistakeIn(file, text), mistake);
}
