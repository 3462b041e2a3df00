/*
 * Checks how TextBlock turns marked-up text into glyphs, lines and letter positions. Set parses
 * into what Next hands out and shapes it; after that a test calls Measure for the size or Place
 * for the lines, letters and ellipsis. Block and format last for the whole test, so a setting made
 * for one check still holds in the next. At the fixture's font size of 20 a full Japanese letter
 * is 20 wide, which most of the expected numbers rest on.
 */
#include "engine/text/TextBlock.h"

#include "engine/io/Files.h"
#include "engine/text/Utf.h"

#include <gtest/gtest.h>

namespace engine {

namespace {

struct TextLayout : testing::Test
{
    TextLayout()
    {
        Folders::Get().content = "content";
        format.fontSize = 20;
    }

    void Set(std::string_view text, const char* font = "Default")
    {
        TextAttributes base;
        base.font = &Font::Find(font);
        ParseMarkup(text, base, block.Next());
        block.Shape();
    }

    /// The lines of a text in a room that is so many full letters wide.
    std::string Lines(std::string_view text, float letters, float height = 0)
    {
        Set(text);
        // The width is counted in full letters: 4 of them at size 20 make a room of 80. Room and
        // wrapping stay in the format afterwards, so a test that goes on with other settings has
        // to change them itself.
        format.room = {letters * format.fontSize, height};
        format.wraps = true;
        block.Place(format);
        std::string all;
        for (const auto& line : block.Lines()) {
            const auto first = static_cast<std::size_t>(line.first);
            // The end is one past the last character. A line keeps the blank or line break that
            // ends it, so both show up in front of the slash.
            all += ToUtf8(block.Text().characters.substr(first, static_cast<std::size_t>(line.end) - first)) +
                   "/";
        }
        return all;
    }

    TextBlock block;
    TextFormat format;
};

} // namespace

TEST_F(TextLayout, EndsJapaneseLinesByTheRules)
{
    // Two rows show how whole words are weighed against the number of lines. At 8 letters the
    // first line could reach into ドリンク, so it ends after five and the word moves down whole. At 6
    // letters, three words of four would need three lines, so they are cut into two lines of six
    // instead. A final line break opens one more, empty line, and an empty text still has one
    // line.
    const struct
    {
        std::string_view text;
        float letters;
        std::string_view lines;
    } cases[] = {
        {"あいうえおかきくけこ", 4, "あいうえ/おかきく/けこ/"},
        {"おかえり。またね", 4, "おかえ/り。/またね/"},        // no full stop at the start of a line
        {"あいう「えお」", 4, "あいう/「えお」/"},             // no opening mark at its end
        {"ステージクリアー", 3, "ステー/ジクリ/アー/"},        // a long vowel stays with its syllable
        {"ミッション", 3, "ミッ/ション/"},                     // so does a small letter
        {"残り1,234,567個", 5, "残り/1,234,567/個/"},          // numbers stay whole
        {"Stage Clear です", 6, "Stage Clear /です/"},         // words too; a blank at the end takes no room
        {"abcdefghijklmnop", 4, "abcdefg/hijklmn/op/"},        // unless they are longer than a line
        {"待って……行くよ", 4, "待っ/て……/行くよ/"},            // dots are not torn apart
        {"さわやかなドリンク。", 8, "さわやかな/ドリンク。/"}, // words stay whole
        {"まとめてまとめてまとめて", 6, "まとめてまと/めてまとめて/"}, // unless that takes another line
        {"ピースが出やすくなる", 8, "ピースが/出やすくなる/"},         // endings belong to their words
        {"ストーリー第1章を読む", 6, "ストーリー/第1章を読む/"},       // so do ordinals to their numbers
        {"パズルを3回クリアする", 10, "パズルを3回/クリアする/"},
        {"一\n\n二", 4, "一\n/\n/二/"},
        {"終わり\n", 4, "終わり\n//"},
        {"", 4, "/"},
    };
    for (const auto& [text, letters, lines] : cases)
        EXPECT_EQ(Lines(text, letters), lines);
}

TEST_F(TextLayout, FitsIntoTheRoomThatItAskedFor)
{
    Set("ストーリーを1話読もう AVA");
    format.wraps = true;
    const Vec2 size = block.Measure(format);
    // The measured width becomes the room with nothing to spare. If Place added up even slightly
    // more than Measure did, the last word would drop to a second line.
    format.room = size;
    block.Place(format);
    EXPECT_EQ(block.Lines().size(), 1U);
    EXPECT_NEAR(size.y, 20 * 1.44F, 0.01F);
}

TEST_F(TextLayout, CutsASingleLineOnly)
{
    format.overflow = TextOverflow::OneLine;
    format.room = {80, 20};
    // The room holds four letters, and the ellipsis takes the place of the fourth, so three stay
    // visible. With a line break in the text nothing is cut: six letters, the break and one more
    // letter make 8.
    const auto shown = [this](const char* text, bool wraps) {
        format.wraps = wraps;
        Set(text);
        block.Place(format);
        return block.VisibleEnd();
    };
    EXPECT_EQ(shown("あいうえおか", false), 3);
    EXPECT_TRUE(block.GetEllipsis());
    EXPECT_EQ(shown("あいうえおか\nき", false), 8);
    EXPECT_EQ(shown("あいうえおか", true), 6) << "it goes on below, whatever the height";
}

TEST_F(TextLayout, CutsWithEllipsis)
{
    format.overflow = TextOverflow::Ellipsis;
    // A line is 28.8 high, so a height of 60 takes two (57.6) but not three (86.4). Four letters
    // on the first line and three on the second make 7, and the ellipsis stands in the fourth
    // place, at 60.
    Lines("あいうえおかきくけこさしすせそ", 4, 60);
    EXPECT_EQ(block.Lines().size(), 2U);
    EXPECT_EQ(block.VisibleEnd(), 7);
    ASSERT_TRUE(block.GetEllipsis());
    EXPECT_NEAR(block.GetEllipsis()->x, 3 * 20, 0.1F);

    Lines("あいうえ", 4, 20);
    EXPECT_FALSE(block.GetEllipsis()) << "all of it fits, even where the line is higher than the room";
    Lines("ああああ", 0.5F, 10);
    EXPECT_EQ(block.VisibleEnd(), 0) << "no room at all";

    // The four letters set last are still in the block and need 80. Of the 70 there are, the
    // ellipsis takes 20, and the 50 left hold two letters.
    format.wraps = false;
    format.room = {70, 20};
    block.Place(format);
    EXPECT_EQ(block.VisibleEnd(), 2);
}

TEST_F(TextLayout, AlignsLines)
{
    format.room = {200, 0};
    Set("<align=right>右</align>\n<align=center>中中</align>\n左");
    block.Place(format);
    // Letters are counted with the line breaks, so 0, 2 and 5 are the first letters of the three
    // lines. They start at 200 - 20, at (200 - 40) / 2, and at 0 where no tag applies.
    EXPECT_NEAR(block.Letters()[0].x, 180, 0.1F);
    EXPECT_NEAR(block.Letters()[2].x, 80, 0.1F);
    EXPECT_NEAR(block.Letters()[5].x, 0, 0.1F);

    format.align = TextAlign::Right;
    // The room is 160 wide and the first line keeps five letters, 100 wide, so it starts at 60. If
    // the three letters that fitted before the break moved back were counted too, it would start
    // at 0.
    EXPECT_EQ(Lines("さわやかなドリンク。", 8), "さわやかな/ドリンク。/");
    EXPECT_NEAR(block.Letters()[0].x, 60, 0.1F) << "what moved to the next line still takes room in this one";
}

TEST_F(TextLayout, SpacesLettersWithoutMovingTheEnds)
{
    // The spacing is in hundredths of the font size: 50 adds 10, between letters but not behind
    // the last, so 20 + 10 + 20 is 50. The tag below adds 4 behind each of its two letters, since
    // another follows: 60 + 8 is 68.
    format.characterSpacing = 50;
    Set("あい");
    EXPECT_NEAR(block.Measure(format).x, 50, 0.1F);
    format.characterSpacing = 0;
    Set("<cspace=4>あい</cspace>う");
    EXPECT_NEAR(block.Measure(format).x, 68, 0.1F);
    Set("あ<space=1em>い");
    EXPECT_NEAR(block.Measure(format).x, 60, 0.1F);
    Set("<mspace=0.6em>1i</mspace>");
    EXPECT_NEAR(block.Measure(format).x, 24, 0.1F);
}

TEST_F(TextLayout, SurvivesAbsurdSizes)
{
    format.room = {100, 100};
    format.wraps = true;
    // A size of -99 is relative and would bring 20 down to -79. What counts here is that positions
    // stay finite and sizes don't fall below zero, not where the letters end up.
    for (const auto* text :
         {"<size=0>あ\tい</size>", "<size=-99>あい\n", "<size=99999>あい", "<cspace=-99>あいう\tえ"}) {
        Set(text);
        block.Place(format);
        for (const auto& letter : block.Letters())
            EXPECT_TRUE(std::isfinite(letter.x) && letter.size >= 0) << text;
    }
}

TEST_F(TextLayout, FiguresOfTheNumberFontAreOneWidth)
{
    Set("1111", "Number");
    const float ones = block.Measure(format).x;
    Set("8088", "Number");
    EXPECT_EQ(block.Measure(format).x, ones);
}

TEST_F(TextLayout, BorrowsLettersThatTheFontLacks)
{
    Set("50個", "Number");
    // The last glyph is read by index below, so the count has to be right first. Glyph 0 is what a
    // font draws for a character it lacks.
    ASSERT_EQ(block.Glyphs().size(), 3U);
    EXPECT_NE(block.Glyphs()[2].face, block.Glyphs()[0].face);
    EXPECT_NE(block.Glyphs()[2].id, 0U);
}

/// What is kept of the text before must not show: a text that grew has to look like one that was set at once.
TEST_F(TextLayout, GrowsAndChangesLikeANewText)
{
    // The same block takes these in turn: a line is added, a tag changes the letters from the
    // middle on, then the text shrinks, empties and comes back.
    const std::string_view texts[] = {"一行目です。\n二行目<b>です。",
                                      "一行目です。\n二行目<b>です。\nAVA",
                                      "一行<size=30>目です。\n二行目です。\nAVA",
                                      "一行",
                                      "",
                                      "一行目です。\n二"};
    format.room = {80, 0};
    format.wraps = true;
    for (const auto text : texts) {
        Set(text);
        block.Place(format);
        TextBlock fresh;
        TextAttributes base;
        base.font = &Font::Find("Default");
        ParseMarkup(text, base, fresh.Next());
        fresh.Shape();
        fresh.Place(format);
        ASSERT_EQ(block.Glyphs().size(), fresh.Glyphs().size()) << text;
        for (std::size_t i = 0; i < fresh.Letters().size(); ++i) {
            EXPECT_EQ(block.Letters()[i].x, fresh.Letters()[i].x) << text << i;
            EXPECT_EQ(block.Letters()[i].line, fresh.Letters()[i].line) << text << i;
        }
        for (std::size_t i = 0; i < fresh.Glyphs().size(); ++i)
            EXPECT_EQ(block.Glyphs()[i].id, fresh.Glyphs()[i].id) << text << i;
    }
}

} // namespace engine
