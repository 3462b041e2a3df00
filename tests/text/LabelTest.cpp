/*
 * Checks the text label both by what it measures and by what it paints. Tests add a label to a
 * canvas, change it and ask at once for lines, sizes or characters, without drawing first. Others
 * draw the canvas and look for the bright pixels within a region. Full-width letters are as wide
 * as the font size, so most expected numbers follow from the count of letters.
 */
#include "engine/text/Label.h"

#include "engine/core/Log.h"
#include "engine/text/Utf.h"
#include "tests/draw/DrawFixture.h"

#include <algorithm>
#include <functional>

namespace engine {

namespace {

struct LabelTest : DrawTest
{
    Node* canvas = AddCanvas();

    Label* AddLabel(Rect place, std::string_view text, float size = 20)
    {
        auto* label = Add<Label>(canvas, place);
        label->SetFontSize(size);
        label->SetText(text);
        return label;
    }

    /// What of a picture is painted, from its lower left corner.
    static Rect InkOf(const Bitmap& picture, Rect within)
    {
        // Both corners start beyond the picture on the wrong side, so the first bright pixel sets
        // them. If none is found, high stays negative and the result is an empty Rect.
        Vec2 low{1e9F, 1e9F};
        Vec2 high{-1, -1};
        for (float y = within.y; y < within.Top(); ++y) {
            for (float x = within.x; x < within.Right(); ++x) {
                // Only bright pixels count as ink. Black letters and those faded to 0.4 are
                // therefore as good as absent.
                if (At(picture, static_cast<int>(x), static_cast<int>(y)).r < 0.5F)
                    continue;
                low = {std::min(low.x, x), std::min(low.y, y)};
                // The upper corner is the pixel's far edge, so a single pixel has a width and
                // height of 1.
                high = {std::max(high.x, x + 1), std::max(high.y, y + 1)};
            }
        }
        return high.x < 0 ? Rect{} : Rect{low.x, low.y, high.x - low.x, high.y - low.y};
    }
    // Draws anew on each call, so it sees the changes made since the last one.
    Rect Ink(Rect within = {0, 0, 400, 300}) { return InkOf(Draw(), within); }
};

} // namespace

TEST_F(LabelTest, LettersStandInTheMiddle)
{
    for (const char* font : {"Default", "Medium", "Black", "Number"}) {
        auto* label = AddLabel({100, 100, 200, 60}, font == std::string("Number") ? "808" : "回回", 40);
        label->SetAlign(TextAlign::Center);
        label->SetFont(font);
        const Rect ink = Ink();
        // The label begins at 100 in both directions and measures 200 by 60, so its middle is at
        // 200 and 130.
        EXPECT_NEAR(ink.Center().x, 200, 1) << font;
        EXPECT_NEAR(ink.Center().y, 130, 1) << font;
        EXPECT_GT(ink.height, 28) << font;
        // The next font is drawn in the same place, and the old letters would be measured with it.
        label->GetNode().Destroy();
    }
}

TEST_F(LabelTest, MeasuresWhatWasJustSet)
{
    auto* label = AddLabel({0, 0, 100, 100}, "あいうえおか");
    // Six letters of 20 need 120, and a width of 100 holds five of them. At size 10 they need 60
    // and fit on one line, until the width of 30 breaks them after three.
    EXPECT_EQ(label->LineCount(), 2);
    EXPECT_NEAR(label->PreferredWidth(), 120, 0.1F);
    label->SetFontSize(10);
    EXPECT_EQ(label->LineCount(), 1);
    EXPECT_NEAR(label->PreferredWidth(), 60, 0.1F);
    label->GetNode().SetWidth(30);
    EXPECT_EQ(label->LineCount(), 2);
    EXPECT_NEAR(label->PreferredSize(30).y, 2 * label->LineHeight(), 0.1F);
    label->SetText("");
    EXPECT_EQ(label->LineCount(), 0);
    EXPECT_EQ(label->PreferredSize(), Vec2{});
}

TEST_F(LabelTest, TellsWhereCharactersStand)
{
    auto* label = AddLabel({0, 0, 100, 100}, "<b>あ</b>い<br>うえ");
    label->SetAlign(TextAlign::Right);
    const auto& characters = label->Characters();
    // Tags are no characters, but the line break is one: it has index 2 and is invisible, which
    // puts う at index 3 on the second line.
    ASSERT_EQ(characters.size(), 5U);
    EXPECT_EQ(characters[3].code, U'う');
    EXPECT_EQ(characters[3].line, 1);
    EXPECT_FALSE(characters[2].isVisible);
    // The first line ends at the right edge, 100, so its last letter reaches from 80 to 100.
    EXPECT_NEAR(characters[1].topLeft.x, 80, 0.1F);
    EXPECT_NEAR(characters[1].topRight.x, 100, 0.1F);
    EXPECT_GT(characters[1].topLeft.y, characters[3].topLeft.y);

    // Five characters have six cursor places, the last one behind the final letter. A touch on
    // each must lead back to the same index.
    for (int i = 0; i <= 5; ++i)
        EXPECT_EQ(label->IndexAt(label->CursorAt(i).Center()), i);
}

TEST_F(LabelTest, FadesCharactersOneByOne)
{
    auto* label = AddLabel({0, 100, 200, 40}, "国国国", 40);
    label->SetAllCharacterAlphas(0);
    EXPECT_EQ(Ink(), Rect{});
    label->SetCharacterAlpha(1, 1);
    const Rect second = Ink();
    // Each letter is 40 wide, so the second one lies between 40 and 80.
    EXPECT_GT(second.x, 40);
    EXPECT_LT(second.Right(), 80);
    label->SetCharacterAlpha(1, 0.4F);
    EXPECT_EQ(Ink(), Rect{});
    // The new text must not take over the alphas that were set for the letters of the old one.
    label->SetText("国国");
    EXPECT_GT(Ink().width, 70) << "a new text is visible";
    label->SetMaxVisibleCharacters(1);
    EXPECT_LT(Ink().Right(), 40);
}

TEST_F(LabelTest, ShrinksToItsRoom)
{
    auto* label = AddLabel({0, 0, 100, 24}, "あいうえおかきくけこ");
    label->SetWraps(false);
    label->SetAutoSize(true, 8, 24);
    const auto width = [&] {
        return label->Characters().back().topRight.x - label->Characters().front().topLeft.x;
    };
    // Ten letters share a width of 100, so the size has to sink from 24 to about 10, still above
    // the lower limit of 8.
    EXPECT_GT(width(), 94);
    EXPECT_LE(width(), 100.1F);
    label->SetText("あい");
    // Two letters at the largest size, 24, make 48.
    EXPECT_NEAR(width(), 48, 0.1F) << "not larger than asked for, and the line's air doesn't count";
}

TEST_F(LabelTest, FindsTheTouchedLink)
{
    auto* label = AddLabel({0, 0, 200, 20}, "あ<link=https://a.example/>い</link>う");
    // Half a letter to the right of the cursor before character i, which is the middle of that
    // character.
    const auto at = [&](int i) { return label->LinkAt(label->CursorAt(i).Center() + Vec2{10, 0}); };
    EXPECT_EQ(at(0), "");
    EXPECT_EQ(at(1), "https://a.example/");
    EXPECT_EQ(at(2), "");
    EXPECT_EQ(label->LinkAt({30, 300}), "");
}

TEST_F(LabelTest, PlayersCantWriteTags)
{
    auto* label = AddLabel({0, 0, 400, 20}, "");
    label->SetPlainText("<size=99>a");
    // As plain text the nine characters of the tag are kept and shown, ten with the letter. As
    // marked text only the letter remains.
    EXPECT_EQ(label->Characters().size(), 10U);
    label->SetText("<size=99>a");
    EXPECT_EQ(label->Characters().size(), 1U);
    label->SetPreprocessor([](const std::string& text) { return text + "b"; });
    // Setting the preprocessor must lay out the present text again, without another SetText.
    EXPECT_EQ(label->Characters().size(), 2U);
}

TEST_F(LabelTest, DrawsShadowsBelowAllLetters)
{
    // A spacing of -0.2em is -12 at this size, so the second letter overlaps the first.
    auto* label = AddLabel({0, 100, 200, 60}, "<cspace=-0.2em>国国", 60);
    const Rect plain = Ink();
    label->SetStyle("Outline");
    const Rect outlined = Ink();
    EXPECT_NEAR(outlined.width, plain.width, 1)
        << "the dark outline of the second letter lies below the first";
}

TEST_F(LabelTest, ShowsPicturesBetweenLetters)
{
    auto* label = AddLabel({0, 100, 200, 40}, "<sprite name=heart>", 40);
    EXPECT_TRUE(label->Characters()[0].isVisible);
    const Rect ink = Ink();
    EXPECT_GT(ink.width, 20);
    EXPECT_NEAR(ink.Center().y, 120, 4);
    label->SetText("<color=#000000><sprite name=heart>");
    EXPECT_EQ(Ink(), Rect{}) << "icons take the text's colour";
    label->SetText("<sprite name=../icons/heart>");
    // A name with a path in it is not taken for a picture; the tag stays in the text as ordinary
    // characters.
    EXPECT_GT(label->Characters().size(), 1U);
}

/// Letters that leave the screen make room for new ones, but never those that still stand there.
TEST_F(LabelTest, KeepsVisibleLettersWhileOthersComeAndGo)
{
    AddLabel({0, 280, 400, 20}, "変わらない文字");
    auto* label = AddLabel({0, 0, 400, 280}, "", 12);
    // Page n holds the 600 letters that follow those of page n - 1, so no two pages share one.
    const auto textOf = [](int page) {
        std::u32string text;
        for (int i = 0; i < 600; ++i)
            text += static_cast<char32_t>(0x4E00 + page * 600 + i);
        return ToUtf8(text);
    };
    label->SetText(textOf(0));
    const Bitmap before = Draw();
    for (int page = 1; page < 10; ++page) {
        label->SetText(textOf(page));
        // Each page is drawn, as this is what brings its letters into the atlas. With page 0 that
        // makes 6000 different letters, besides those of the upper label, which stay in use all
        // the time.
        Draw();
    }
    label->SetText(textOf(0));
    const Bitmap after = Draw();
    // Letters that lie elsewhere in the atlas may differ by a shade.
    const auto isOther = [](int a, int b) { return std::abs(a - b) > 8; };
    // Compares the pictures value by value and allows a difference of up to 8, which covers both
    // the lasting label and the page that was set again.
    EXPECT_TRUE(std::ranges::equal(after.pixels, before.pixels, std::not_fn(isOther)));
}

TEST_F(LabelTest, UnknownFontsAndStylesAreNamedAndReplaced)
{
    std::vector<std::string> lines;
    const int listener = AddLogListener([&](LogLevel, std::string_view line) { lines.emplace_back(line); });
    auto* label = AddLabel({0, 100, 200, 40}, "国", 40);
    label->SetFont("Nowhere");
    label->SetStyle("Nothing");
    EXPECT_GT(Ink().width, 30);
    // The listener holds a reference to lines, so it has to go before the test ends.
    RemoveLogListener(listener);
    // One message for each unknown name, in the order in which they were set. The letter is
    // painted nevertheless.
    ASSERT_EQ(lines.size(), 2U);
    EXPECT_NE(lines[0].find("Nowhere"), std::string::npos);
    EXPECT_NE(lines[1].find("Nothing"), std::string::npos);
}

} // namespace engine
