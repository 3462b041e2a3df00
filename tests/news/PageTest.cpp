/*
 * Tests the reader of block-text pages and the paddings between parts, without starting the game.
 * Decrypt turns a text into a flat list of parts in which each names its parent by index, with -1
 * for the top level. The tests compare that list for sound pages, for pages with one mistake and
 * for pages damaged at random. They also fix quirks in joining lines that existing pages rely on.
 */
#include "client/ui/pages/LayoutDocument.h"
#include "client/ui/pages/LayoutText.h"
#include "client/ui/pages/UIContent.h"

#include <gtest/gtest.h>

#include <random>

using namespace k7n::Pages;
using WUNStringOperation::Decrypt;

namespace {

/// The text of a page's first part.
std::string TextOf(const std::string& block)
{
    const WUNFile page = Decrypt("1\n##\n- Name: Text\n" + block);
    return std::get<ComponentNodeDataForText>(page.uiListData.at(0).componentListData.at(0))._text;
}

TEST(PageText, IsReadBlockByBlock)
{
    // Windows line ends, blanks around "##" and a stray line before the first block must not
    // disturb the reading.
    const WUNFile page = Decrypt("3\r\nnothing: here\n ## \n- Name: Image\nFileName: top_banner\n##\n"
                                 "- Name: Text\nText: [\nFirst line\nSecond line]\nStyle: Title\n##\n"
                                 "- Name: Accordion\n##\n- Name: Horizontal\n##\n- Name: Button\nType: 1\n"
                                 "- Name: EndHorizontal\n##\n- Name: Image\n##\n- Name: EndAccordion\n##\n"
                                 "- Name: DividingLine\n##\n");
    const auto& parts = page.uiListData;
    ASSERT_EQ(parts.size(), 7u) << "what only closes a group is none";
    const auto& text = parts[1].componentListData;
    ASSERT_EQ(text.size(), 2u) << "a text gets what measures it";
    EXPECT_EQ(std::get<ComponentNodeDataForText>(text[0])._text, "First line\nSecond line");
    // The row gives no Space, so this is the default.
    EXPECT_EQ(std::get<ComponentNodeDataForHorizontal>(parts[3].componentListData[0])._spacing, -800);
    std::vector<int> parents;
    for (const UIListData& part : parts)
        parents.push_back(part.parent);
    // Indices count parts, not blocks: the row (3) lies in the fold (2), the button (4) in the
    // row, and the second image (5) in the fold again once the row is closed.
    EXPECT_EQ(parents, (std::vector{-1, -1, -1, 2, 3, 2, -1}));
}

TEST(PageText, JoinsBracketsAsPagesRelyOn)
{
    // Lines in brackets are joined without a break, except that one comes before the closing line:
    // a, b and c] give "ab\nc". A bracket closed on its own first line stays in the text, and an
    // unclosed one ends before the next key.
    const std::pair<const char*, const char*> cases[] = {
        {"Text: [a\nb\nc]", "ab\nc"},
        {"Text: [a\nb]", "a\nb"},
        {"Text: [\nb]", "\nb"},
        {"Text: [\n  a  \n\n b ] ", "  a  \n b "},
        {"Text: [abc]\nStyle: H1", "abc]"},
        {"Text: [a\nb\nStyle: H1", "ab\n"},
        {"Text: a\\nb: c", "a\nb: c"},
    };
    for (const auto& [written, read] : cases)
        EXPECT_EQ(TextOf(written), read) << written;
}

TEST(PageText, AMistakeCostsOnlyWhatItConcerns)
{
    const std::string line = "\n##\n- Name: DividingLine\nText: here";
    // Each entry costs its own block and nothing more. The broken row must not become a parent
    // either, or the dividing line after it would not be at the top level.
    const char* const mistakes[] = {
        "",
        "FileName: nameless",
        "- Name: Text",
        "- Name: Button\nText: no type",
        "- Name: Button\nType: 1\nTargetID: x",
        "- Name: CardDetail\nID: eleven",
        "- Name: Horizontal\nSpace: nan\n- Name: EndHorizontal",
        "- Name: Table\nTable: a\nOverrideSize: 1|2",
        "- Text: [a\n- b\nc]",
    };
    for (const char* const mistake : mistakes) {
        SCOPED_TRACE(mistake);
        const WUNFile read = Decrypt("1\n##\n" + std::string(mistake) + line);
        ASSERT_EQ(read.uiListData.size(), 1u);
        EXPECT_TRUE(std::holds_alternative<ComponentNodeDataForDividingLine>(
            read.uiListData[0].componentListData[0]));
        EXPECT_EQ(read.uiListData[0].parent, -1);
    }
    EXPECT_TRUE(Decrypt("").uiListData.empty());
    // An empty text has version 0, but a text whose first line is empty is an error.
    EXPECT_EQ(WUNStringOperation::GetVersion(""), 0);
    EXPECT_THROW(WUNStringOperation::GetVersion("\n1"), BadPage);
}

TEST(PageText, SurvivesAnyDamage)
{
    const std::string whole =
        "2\n##\n- Name: Accordion\nText: 見出し\n##\n- Name: Table\nTable: a|b,c|d\nOverrideSize: 1,2|3,4\n"
        "- Name: EndAccordion\n##\n- Name: Text\nText: [\n<link=\"x\">**y**</link>]\nStyle: 3\n##\n"
        "- Name: Button\nType: 4\nTransitionID: 6\nTargetID: 1\nFileName: z\n- Name: End";
    const std::string pieces[] = {"\n##\n",     "- ",         "[",  "]",    ":", "\n",
                                  "Name: Text", "Horizontal", "　", "\xE3", "|", ","};
    // The fixed seed gives the same thousand pages on each run, so a failure can be repeated.
    std::mt19937 random(1);
    for (int i = 0; i < 1000; ++i) {
        std::string page = whole;
        for (int change = 0; change < 4; ++change) {
            // Four cuts of at most 19 bytes remove no more than 76, less than the page has, so the
            // size never reaches zero here. Cuts go by bytes and may split a Japanese letter, as
            // the lone "\xE3" does.
            const std::size_t at = random() % page.size();
            if (random() % 2)
                page.erase(at, random() % 20);
            else
                page.insert(at, pieces[random() % std::size(pieces)]);
        }
        EXPECT_NO_THROW(Decrypt(page)) << page;
    }
}

TEST(PageText, KeepsDistancesBetweenItsParts)
{
    using enum ObjectIdType;
    using AutoLayoutPaddingLibrary::GetPadding;
    EXPECT_EQ(GetPadding(PaddingType::NORMAL, TEXT, IMAGE), (Padding{50, 0, 0, 30}));
    // A padding of zeros is a real entry, unlike nullopt below, which means that there is none for
    // the pair.
    EXPECT_EQ(GetPadding(PaddingType::NORMAL, DIVIDING_LINE, HORIZONTAL_LAYOUT), (Padding{0, 0, 0, 0}));
    EXPECT_EQ(GetPadding(PaddingType::NORMAL, HORIZONTAL_LAYOUT, TABLE), (Padding{25, 0, 0, 0}));
    EXPECT_EQ(GetPadding(PaddingType::ACCORDION, CARD_DETAIL, CARD_DETAIL), (Padding{-35, 100, 0, 0}));
    EXPECT_EQ(GetPadding(PaddingType::INFO_ACCORDION, TEXT, TABLE), (Padding{50, 0, 65, 0}));
    EXPECT_EQ(GetPadding(PaddingType::INFO_ACCORDION, BUTTON, TEXT), std::nullopt);
    EXPECT_EQ(GetPadding(PaddingType::NORMAL, NONE, TEXT), std::nullopt);
}

} // namespace
