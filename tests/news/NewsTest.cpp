/*
 * Opens news pages written as block text in the running game and checks what the player gets:
 * positions of parts, folding, buttons, links and the read marks of notices. The fixture starts
 * the game at a fixed time, logs in and marks the tutorial as done, since the tests go straight to
 * the news scenes. Most tests then hand a page to OpenPage, look at the nodes below "Page" and tap
 * on them. Calls that reach the device are read back from the phone.
 */
#include "client/frame/packs/News.h"

#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/News.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/pages/PageParts.h"
#include "client/ui/pages/UIContent.h"
#include "client/user/UserData.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Font.h"
#include "engine/text/Label.h"
#include "engine/text/Markup.h"
#include "schema/ITable.h"
#include "schema/master/Home.h"
#include "schema/messages/Profile.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using Pages::UIContent;

namespace {

struct NewsTest : GameTest
{
    NewsTest() : GameTest({.clock = engine::DateTime::FromDate(2026, 12, 24, 12)})
    {
        Start("UiGallery");
        LogIn();
        Service<ITutorialUtil>().SaveTutorialProgress(TutorialProgress::AllTutorial);
    }
    void OpenPage(const std::string& page, NoticeId id = {}, Delegate<void()> onClose = {})
    {
        // The first line of a page is its version, so the texts given to OpenPage begin with their
        // first block.
        Service<SceneLoaderManager>().OpenNewsPreview(id, "1\n" + page, "お知らせ", std::move(onClose));
        WaitForScene("NewsOverviewScene", 30);
        Wait(1);
    }
    void LeavePage()
    {
        Tap("NewsOverviewScene/BackButton");
        WaitUntilGone("NewsOverviewScene");
    }
    // Only direct children of the page are listed. What stands in a row or a fold belongs to that
    // part and is not counted.
    std::vector<UIContent*> Parts()
    {
        std::vector<UIContent*> parts;
        for (const auto& child : Find("Page")->Children())
            parts.push_back(child->Get<UIContent>());
        return parts;
    }
    static float Y(const UIContent* part) { return part->GetNode().AnchoredPosition().y; }
};

TEST_F(NewsTest, EachPartStandsWhereThePagesExpectIt)
{
    OpenPage("##\n- Name: Image\nFileName: event1_home_banner\n##\n- Name: Text\nText: eins\n##\n"
             "- Name: Image\nFileName: card_news_1\nAlign: 3\n##\n- Name: Horizontal\n##\n- Name: "
             "Button\nType: 1\n"
             "Text: a\n##\n- Name: Button\nType: 2\nText: b\n- Name: EndHorizontal\n##\n- Name: "
             "DividingLine\nText: c\n"
             "##\n- Name: Table\nTable: a|b,1|2\nOverrideSize: 110,42|406,42");
    const auto parts = Parts();
    // Eight blocks make six parts, as both buttons belong to the row.
    ASSERT_EQ(parts.size(), 6u);
    const auto height = [&](std::size_t i) { return parts[i]->GetNode().Size().y; };
    EXPECT_EQ(Y(parts[0]), -46);
    EXPECT_EQ(height(0), 360);
    // Y falls on the way down: the first part starts at -46, is 360 high and leaves a gap of 50,
    // which puts the text at -456.
    EXPECT_EQ(Y(parts[1]), -46 - 360 - 50);
    EXPECT_EQ(parts[1]->GetNode().AnchoredPosition().x, 30);
    EXPECT_EQ(parts[1]->GetNode().Size().x, 1300);
    EXPECT_FLOAT_EQ(Y(parts[2]), Y(parts[1]) - height(1) - 50 - 50) << "there is more room below a text";
    EXPECT_EQ(parts[2]->GetNode().AnchoredPosition().x, 750 - 200 - 150);
    EXPECT_EQ(height(3), 84) << "a row is as high as what is in it";
    EXPECT_FLOAT_EQ(Y(parts[4]), Y(parts[3]) - 84 - 25);
    // Columns of 110 and 406 come out 2 wider each with 2 between them, 112 + 2 + 408 = 522, and
    // two rows of 42 with 2 between them are 86 high.
    EXPECT_EQ(parts[5]->GetNode().Size(), (engine::Vec2{112 + 2 + 408, 2 * 42 + 2}));
}

TEST_F(NewsTest, AFoldPushesWhatFollowsHoweverHastilyItIsTapped)
{
    OpenPage("##\n- Name: Accordion\nText: a\n##\n- Name: Text\nText: b\n##\n- Name: Horizontal\n##\n"
             "- Name: Button\nType: 1\nText: c\n- Name: End\n##\n- Name: DividingLine\nText: d");
    const auto parts = Parts();
    // The single End closes the row and the fold around it, so the dividing line stands beside the
    // fold and not in it.
    ASSERT_EQ(parts.size(), 2u);
    const auto* const fold = parts[0]->Get<Pages::AccordionPreSet>();
    const float folded = Y(parts[1]);
    EXPECT_FALSE(fold->IsOpen());
    Tap("OpenButton");
    Wait(0.5);
    const float height = fold->GetFoldingRect().Size().y;
    EXPECT_GT(height, 40 + 84 + 100) << "the last part is a row, which fits in, too";
    EXPECT_FLOAT_EQ(Y(parts[1]), folded - height);
    // The next taps come 0.05 seconds apart, while the fold may still be moving. The line must
    // return exactly to where it was measured before the first tap, without keeping part of a
    // shift.
    Tap("CloseButton");
    Wait(0.05);
    Tap("OpenButton");
    Wait(0.05);
    Tap("CloseButton");
    Wait(0.5);
    EXPECT_FLOAT_EQ(Y(parts[1]), folded);
    EXPECT_FALSE(IsVisible("Body"));
}

TEST_F(NewsTest, APageReachesToTheEndOfItsLastFoldHoweverSlowTheDeviceIs)
{
    // One row "a" and forty rows "b" make a table of 41 rows, enough to carry the page beyond
    // 1000.
    std::string rows = "a";
    for (int i = 0; i < 40; ++i)
        rows += ",b";
    OpenPage("##\n- Name: Accordion\nText: a\n##\n- Name: Table\nTable: " + rows + "\n- Name: End");
    const auto parts = Parts();
    ASSERT_EQ(parts.size(), 1u);
    auto* const fold = parts[0]->Get<Pages::AccordionPreSet>();
    // The fold is opened directly and gets one long frame of 0.3 seconds, so that its first
    // drawing and much of its opening time fall together.
    fold->OnClickSetInfo();
    engine::Loop::Get().Frame(0.3); // What it holds is drawn for the first time.
    Wait(0.5);
    // Y is negative below the top of the page, so its negation is the distance down to the fold,
    // and the opened height leads on to the end.
    const float end = -Y(parts[0]) + fold->GetFoldingRect().Size().y;
    EXPECT_GT(end, 1000);
    EXPECT_FLOAT_EQ(Find("Page")->Size().y, end + Pages::AutoLayoutPaddingLibrary::BOTTOM_PADDING);
}

TEST_F(NewsTest, ButtonsAndLinksLeadOnlyToWebPagesAndScreens)
{
    // The friend number has a blank to show that it is escaped in an address. It, and not the uid,
    // is what {UserId} stands for.
    Service<IUserData>().ProfileInfo->FriendNo = "A 1";
    Util::SetUid("secret");
    OpenPage("##\n- Name: Button\nType: 1\nText: web\nURL: https://example.com/?u={UserId}&x={Other}\n##\n"
             "- Name: Button\nType: 1\nText: file\nURL: file:///etc/passwd\n##\n- Name: Button\nType: "
             "2\nText: nowhere\n"
             "TransitionID: 6\nTargetID: 9999\n##\n- Name: Button\nType: 1\nText: notice\nTransitionID: "
             "6\nTargetID: 1");
    Tap(WithText("web"));
    Tap(WithText("file"));
    Tap(WithText("nowhere"));
    std::vector<std::string> opened;
    // Take also returns other calls to the phone, so only those that open an address are kept.
    for (const auto& call : phone->Take()) {
        if (call.starts_with("OpenUrl"))
            opened.push_back(call);
    }
    ASSERT_EQ(opened.size(), 1u);
    // "A 1" turns into "A%201". What {Other} becomes is left open, as the comparison ends right
    // after "x=".
    EXPECT_NE(opened[0].find("https://example.com/?u=A%201&x="), std::string::npos) << opened[0];
    Tap(WithText("notice"));
    WaitFor(WithText("ようこそ、夜の街へ"));
}

TEST_F(NewsTest, ALinkInATextLooksLikeOneAndOpens)
{
    OpenPage("##\n- Name: Text\nText: まず<link=https://example.com/more>くわしく</link>読む");
    Screenshot("link");
    const auto& label = Get<engine::Label>(WithText("まずくわしく読む"));
    // Touches the middle of one letter and returns what the phone was asked to do. The first Take
    // throws away earlier calls, so the result belongs to this touch alone.
    const auto touch = [&](std::size_t letter) {
        phone->Take();
        const auto& place = label.Characters().at(letter);
        Touch(LocalToScreen(label.GetNode(), {(place.topLeft.x + place.topRight.x) / 2,
                                              (place.topLeft.y + place.baseline) / 2}));
        return phone->Take();
    };
    engine::StyledText shown;
    ParseMarkup(label.Text(), {.font = &engine::Font::Find("Default")}, shown);
    // Underlined spans and spans with a link index of 0 or more must be the same ones.
    for (const auto& span : shown.spans)
        EXPECT_EQ(span.attributes.isUnderlined, span.attributes.link >= 0);
    // Letters count from 0 without the tags: 0 is ま, before the link, and 3 is わ, inside it.
    EXPECT_TRUE(touch(0).empty());
    EXPECT_EQ(touch(3), std::vector<std::string>{"OpenUrl(https://example.com/more)"});
}

TEST_F(NewsTest, ANoticeIsReadOnceItsPageIsOpened)
{
    auto& news = Service<INewsUtil>();
    news.RefreshReadData();
    const int before = news.GetUnReadCount();
    EXPECT_GT(before, 10);
    auto& screens = Service<SceneLoaderManager>();
    screens.OpenNewsTop(NoticeType::Bug);
    WaitForScene("NewsTopScene", 30);
    Wait(1.5);
    EXPECT_TRUE(IsVisible(WithText("確認している不具合")));
    EXPECT_FALSE(IsVisible(WithText("1月6日 メンテナンスのお知らせ"))) << "another tab's";
    Screenshot("Bugs");
    Tap(WithText("確認している不具合"));
    WaitForScene("NewsOverviewScene", 30);
    Wait(1);
    Screenshot("Page");
    LeavePage();
    // Opening one page lowers the count by exactly one.
    EXPECT_EQ(news.GetUnReadCount(), before - 1);
    const MstNotice& notice = Service<ITable>().MstNoticeTable->FindByNoticeId(NoticeId{23});
    EXPECT_FALSE(news.IsUnread(notice.NoticeId));
    // Registering version 3 changes nothing until SaveNewsReadDict runs. After that the notice is
    // unread again, because its page has a newer version.
    news.NewsReadRegister({notice.NoticeId, notice.NoticeType, 3});
    EXPECT_FALSE(news.IsUnread(notice.NoticeId)) << "counts once it is saved";
    news.SaveNewsReadDict();
    EXPECT_TRUE(news.IsUnread(notice.NoticeId)) << "an older page was read";
    Tap("All");
    Wait(1);
    Screenshot("All");
    Tap("NewsTopScene/BackButton");
    WaitUntilGone("NewsTopScene");
}

TEST_F(NewsTest, APageOfNonsenseCanBeLeft)
{
    bool hasTold = false;
    // The blocks lack names, types or values, or carry wrong ones. The dividing line comes last,
    // so seeing it proves that reading and drawing went on past all of them.
    OpenPage(
        "##\n##\n- Name: Image\n##\n- Name: Table\n##\n- Name: Button\nType: x\n##\n- Name: "
        "Accordion\n##\n- Name: End\n"
        "##\n- Name: CardDetail\nID: 4000000\n##\n- Name: MarkDownText\nStyleModeID: 2\n##\n- Name: Image\n"
        "FileName: event1_home_banner\n- Name: RichTextAssist\n- Name: HyperLinkAssistant\nStyle: Link\n"
        "##\n- Name: DividingLine\nText: still here",
        {}, Lasting([&hasTold] { hasTold = true; }));
    WaitFor(WithText("still here"));
    LeavePage();
    EXPECT_TRUE(hasTold);
}

} // namespace
