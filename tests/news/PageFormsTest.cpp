/*
 * Tests news pages in their XML form, from single numbers up to a whole page in the preview scene.
 * The number test works on a small document without the game. The others start the game, log in
 * and load the scene through Preview, with the XML in its data pack. Part builds one element of
 * such a page, and parts refer to their parents by instance id.
 */
#include "client/frame/SceneLoader.h"
#include "client/frame/packs/News.h"
#include "client/frame/services/News.h"
#include "engine/draw/Image.h"
#include "game/news/NewsDocument.h"
#include "tests/play/GameTest.h"

#include <gtest/gtest.h>

using namespace k7n;

namespace {

TEST(PageNumbers, AreReadWithTheirSignAndWrittenAsShortAsTheyAre)
{
    pugi::xml_document page;
    page.load_string("<Offset><x>+5</x><y> -2.5 </y><z>0</z></Offset>");
    // A pugi node is a handle into its document, so writing through this const copy changes the
    // page, which has to outlive it.
    const pugi::xml_node offset = page.first_child();
    EXPECT_EQ(News::ConvertManager::XMLConvertToVector3(offset), (engine::Vec2{5, -2.5F}));
    News::ConvertManager::Vector3ConvertToXML(offset, {0.1F, -300});
    // Written as short as possible: 0.1F gives "0.1" and not the digits of its nearest binary
    // value.
    EXPECT_STREQ(offset.child_value("x"), "0.1");
    EXPECT_STREQ(offset.child_value("y"), "-300");
    // Only x is spoilt. y still holds "-300" from above, so the exception can only come from x.
    for (const char* const wrong : {"+-5", "+", "5px", ""}) {
        offset.child("x").text().set(wrong);
        EXPECT_THROW(News::ConvertManager::XMLConvertToVector3(offset), std::invalid_argument) << wrong;
    }
}

struct NewsPreviewTest : GameTest
{
    NewsPreviewTest() : GameTest({.clock = engine::DateTime::FromDate(2026, 12, 24, 12)})
    {
        Start("UiGallery");
        LogIn();
    }
    void Preview(const std::string& xml)
    {
        // The task is let go, and the wait for the scene below takes its place.
        Service<ISceneLoader>()
            .LoadSceneAsync("NewsPreViewScene", LoadSceneMode::Additive,
                            News::NewsPreViewSceneDataPack{.xml = xml, .id = NoticeId{1}, .title = "見本"})
            .Forget();
        WaitForScene("NewsPreViewScene", 30);
        Wait(0.5);
    }
};

// Builds one part. A parent of "-1" means the top level with hierarchy 0, and any other parent
// gives 1, so this helper fits only one level of nesting.
std::string Part(int id, const std::string& parent, const std::string& components)
{
    return "<UI name=\"Part" + std::to_string(id) + "\"><SystemInfo><InstanceId>" + std::to_string(id) +
           "</InstanceId><ParentInstanceID>" + parent + "</ParentInstanceID><Hierarchy>" +
           (parent == "-1" ? "0" : "1") + "</Hierarchy></SystemInfo>" + components + "</UI>";
}

TEST_F(NewsPreviewTest, ShowsAnAuthorHisPage)
{
    // Ends inside an open y element. Whoever appends it has to add the number, close y, write z
    // and close the position, as in "-40</y><z>0</z></Position>".
    const std::string place = "<Scale><x>600</x><y>60</y><z>0</z></Scale><Position><x>-300</x><y>";
    // The first part has a second Size, "big", which is no number, and still has to show its
    // heading. Part 4 names part 3 as its parent and so belongs to the fold.
    Preview(
        "<UIPreSet><Setting><Window><width>1500</width><height>900</height></Window><NoticeType>4</"
        "NoticeType>"
        "<Version>7</Version></Setting>" +
        Part(1, "-1",
             "<Component type=\"Text\"><Style>H1</Style><Text>見出し</Text><Size>40</Size>" + place +
                 "-40</y><z>0</z></Position><Size>big</Size></Component>") +
        Part(2, "-1",
             "<Component type=\"Image\"/><Component "
             "type=\"Button\"><ButtonType>1</ButtonType><ButtonText>ひらく"
             "</ButtonText><Path>https://example.com/</Path>" +
                 place + "-200</y><z>0</z></Position></Component>") +
        Part(3, "-1",
             "<Component "
             "type=\"AccordionMenu\"><Create><Name>Fold</Name></Create><FoldingTitle>もっと</FoldingTitle>"
             "<FoldingHeight>200</FoldingHeight>" +
                 place + "-400</y><z>0</z></Position></Component>") +
        Part(4, "3", "<Component type=\"Text\"><Text>中身</Text></Component>") +
        Part(5, "-1",
             "<Component type=\"Text\"><Text>つづき</Text>" + place +
                 "-300</y><z>0</z></Position></Component>"
                 "<Component type=\"URL\"><Path>https://example.com/more</Path></Component>") +
        "</UIPreSet>");
    Screenshot("page");
    EXPECT_TRUE(IsVisible(WithText("見出し")));
    Tap("Part2");
    // Take also empties the record, so the check after the next tap sees only what "Part5" caused.
    EXPECT_FALSE(phone->Take().empty());
    Tap("Part5");
    EXPECT_FALSE(phone->Take().empty());
    EXPECT_TRUE(IsVisible(WithText("もっと")));
    // Type and version come from the page's own settings, 4 and 7, and the id from the data pack:
    // showing the preview marks the notice as read.
    const auto read =
        Service<INewsUtil>().ReadCheck({.id = NoticeId{1}, .type = NoticeType::Other, .version = 7});
    EXPECT_TRUE(read.isRead && read.isSameVersion);
}

TEST_F(NewsPreviewTest, APageThatCannotBeReadLeavesAWayBack)
{
    // The inner element is never closed, so the XML as a whole cannot be parsed.
    Preview("<UIPreSet><UI></UIPreSet>");
    EXPECT_TRUE(IsVisible("NoNews"));
    Tap("NewsPreViewScene/BackButton");
    WaitUntilGone("NewsPreViewScene");
}

} // namespace
