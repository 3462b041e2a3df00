/*
 * Checks ParseMarkup, which splits tagged text into plain characters, spans of attributes and a
 * list of links. The fixture parses every text into the same result, so a reference that AtX
 * returned holds good only until the next parse. Plain looks at the characters alone, AtX at the
 * attributes that apply where the first X stands.
 */
#include "engine/text/Markup.h"

#include "engine/io/Files.h"
#include "engine/text/Utf.h"

#include <gtest/gtest.h>

#include <functional>

namespace engine {

namespace {

struct Markup : testing::Test
{
    Markup()
    {
        Folders::Get().content = "content";
        base.font = &Font::Find("Default");
    }

    std::string Plain(std::string_view text)
    {
        ParseMarkup(text, base, parsed);
        return ToUtf8(parsed.characters);
    }

    /// The attributes of the first X.
    const TextAttributes& AtX(std::string_view text)
    {
        ParseMarkup(text, base, parsed);
        const auto x = static_cast<int>(parsed.characters.find(U'X'));
        const TextAttributes* found = nullptr;
        // The last span that starts at or before the X wins, which counts on spans sorted by
        // start. Positions are those of the text without its tags, and the text has to hold an X.
        for (const auto& span : parsed.spans) {
            if (span.start <= x)
                found = &span.attributes;
        }
        return *found;
    }

    TextAttributes base;
    StyledText parsed;
};

} // namespace

TEST_F(Markup, TakesKnownTagsOutAndLeavesTheRest)
{
    // A tag goes only if its value can be read: five colour digits or a size beyond float leave it
    // standing as text, while the end tag behind it still goes.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"<b>a</b><COLOR=#fff>b</color><size=80%>c", "abc"},
        {"a<br>b", "a\nb"},
        {"残り<val>個 {0} <val1>", "残り<val>個 {0} <val1>"},
        {"1 < 2 > 0 <3", "1 < 2 > 0 <3"},
        {"<color=#12345>a</color>", "<color=#12345>a"},
        {"<size=big>a", "<size=big>a"},
        {"<size=>a<size=1e99>b", "<size=>a<size=1e99>b"},
        {"<noparse><b>a</b></noparse><b>b</b>", "<b>a</b>b"},
        {"<sprite name=\"no_such_picture\">", "<sprite name=\"no_such_picture\">"},
        {"<<b>a", "<a"},
        {"", ""},
    };
    for (const auto& [text, plain] : cases)
        EXPECT_EQ(Plain(text), plain);
}

TEST_F(Markup, GivesLettersTheirAttributes)
{
    // The first number of a Length is a fixed amount, the second a share of the font size. A
    // signed size is relative, so -4 keeps the whole size and takes 4 off.
    EXPECT_EQ(AtX("<size=40>X").size, (Length{40, 0}));
    EXPECT_EQ(AtX("<size=80%>X").size, (Length{0, 0.8F}));
    EXPECT_EQ(AtX("<size=-4>X").size, (Length{-4, 1}));
    EXPECT_EQ(AtX("<cspace=-0.1em>X").spacing, (Length{0, -0.1F}));
    EXPECT_EQ(AtX("<mspace=0.6em>X").monospace, (Length{0, 0.6F}));
    EXPECT_EQ(AtX("<color=#33FFCC80>X").color, Color::FromRgb(0x33FFCC, 128 / 255.0F));
    EXPECT_EQ(AtX("<alpha=#80>X").alpha, 128 / 255.0F);
    EXPECT_EQ(AtX("<font=\"Urbanist-Bold SDF\">X").font->name, "Number");
    EXPECT_EQ(AtX("<material=Materials/NotoSansJP-Medium_Green>X").style->name, "Green");
    EXPECT_EQ(
        AtX("<font=\"Assets/NotoSansJP-Bold SDF\" material=\"Urbanist-Bold Atlas_DarkBlue\">X").style->name,
        "DarkBlue");
    EXPECT_EQ(AtX("<b><font=Medium>X").font->name, "Default") << "the bolder one of the font";
    EXPECT_TRUE(AtX("<style=Link>X").isUnderlined);
}

TEST_F(Markup, EndsOnlyWhatTheTagNames)
{
    // This refers into parsed, so it has to be read before the next AtX.
    const TextAttributes& crossed = AtX("<b><i><color=red>a</b>X</i></color>");
    EXPECT_FALSE(crossed.isBold);
    EXPECT_TRUE(crossed.isItalic);
    EXPECT_TRUE(crossed.hasColor);
    EXPECT_EQ(AtX("<size=10><size=20>a</size>X").size, (Length{10, 0})) << "the one before counts again";
    EXPECT_EQ(AtX("<b>a</b></b></i>X"), base) << "an end without a beginning has no effect";
}

TEST_F(Markup, KeepsLinksApart)
{
    EXPECT_EQ(Plain("<link=\"https://a.example/?b=c\">a</link><link=second>b</link>"), "ab");
    ASSERT_EQ(parsed.links, (std::vector<std::string>{"https://a.example/?b=c", "second"}));
    // The attribute is an index into parsed.links.
    EXPECT_EQ(parsed.spans[0].attributes.link, 0);
    EXPECT_EQ(parsed.spans[1].attributes.link, 1);
}

} // namespace engine
