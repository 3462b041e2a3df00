/*
 * Covers the in-game help from its raw text up to its screens. The plain tests need no running
 * game: they cut marked-up text into segments and table cells, and work out which help page an
 * info button stands for. The HelpTest fixture logs in on the home screen first; its tests then
 * check that the help data is complete and that entries open and close as they should.
 */
#include "client/frame/TextUtil.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/ui/InfoButton.h"
#include "game/menu/HelpInfoData.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using namespace k7n::Help_Info;

TEST(HelpTextTest, IsCutIntoWordsPicturesAndTables)
{
    using enum InfoContentType;
    const std::vector<Segment> parts{
        {Text, "はじめ"}, {Image, "piece_1"}, {Text, "つぎに"}, {Table, "a|b, c"}, {Text, "おわり"}};
    // Dollar signs enclose a picture and asterisks a table, and what lies between them is text.
    // Blanks and line breaks around a part are dropped, so "\n $ piece_1 $ \n" yields just the
    // picture "piece_1".
    EXPECT_EQ(ExtractTutorials("はじめ\n $ piece_1 $ \nつぎに*a|b, c*\n おわり"), parts);
    EXPECT_EQ(ExtractTutorials("$a$ \n *b*"), (std::vector<Segment>{{Image, "a"}, {Table, "b"}}));
    // A dollar sign without a partner still divides the text but makes no picture.
    EXPECT_EQ(ExtractTutorials("1$2"), (std::vector<Segment>{{Text, "1"}, {Text, "2"}}));
    EXPECT_TRUE(ExtractTutorials(" \n ").empty());
    // Commas part the rows and bars the cells, each trimmed. "a | b|, c" gives a first row of "a",
    // "b" and an empty cell, because of the bar at its end, and a second row with "c" alone.
    EXPECT_EQ(ReadTable("a | b|, c"), (std::vector<std::vector<std::string>>{{"a", "b", ""}, {"c"}}));
}

TEST(HelpTextTest, ButtonsKnowTheirScreens)
{
    const auto none = HelpViewScene::None;
    // Each row holds the scene, what the button itself was given and what has to come out. Resolve
    // fills the gaps from the scene's name but keeps a page that was set, as for the story
    // characters. CardSelectorScene serves several sections, so there the section picks the page.
    // Home_Other shows that the section may change too, and a scene without a page leaves the
    // button's target as it was.
    const struct
    {
        const char* scene;
        InfoButton::Target own;
        InfoButton::Target found;
    } rows[] = {
        {"PresentBoxScene", {ViewType::None, none}, {ViewType::Home, HelpViewScene::PresentBox}},
        {"StoryCharacterSelectScene",
         {ViewType::None, HelpViewScene::CharacterStorySelect},
         {ViewType::Story, HelpViewScene::CharacterStorySelect}},
        {"CardSelectorScene", {ViewType::Pazzle, none}, {ViewType::Pazzle, HelpViewScene::CardSelect}},
        {"CardSelectorScene", {ViewType::Menu, none}, {ViewType::Menu, HelpViewScene::GmSupportCardSelect}},
        {"CardSelectorScene", {ViewType::Story, none}, {ViewType::Story, none}},
        {"", {ViewType::Home_Other, none}, {ViewType::Home, HelpViewScene::HomeSetting}},
        {"", {ViewType::Gacha, none}, {ViewType::Gacha, HelpViewScene::GachaPtConfirm}},
        {"GachaConfirmScene", {ViewType::None, none}, {ViewType::None, none}},
    };
    for (const auto& row : rows)
        EXPECT_EQ(InfoButton::Resolve(row.scene, row.own), row.found) << row.scene;
}

struct HelpTest : GameTest
{
    // Being a member, it is built before the constructor's body starts the game, and it lives
    // until the test is over.
    const PlainHome home;
    HelpTest()
    {
        Start("HomeScene");
        LogIn();
    }
};

TEST_F(HelpTest, EveryButtonHasSomethingToSay)
{
    const HelpInfoData& help = HelpInfoData::Get();
    auto& texts = Service<ITextUtil>();
    for (const auto& [section, entries] : help.infoDataMap) {
        for (const InfoContentData& entry : entries) {
            EXPECT_NE(texts.GetText(entry.titleID), "") << entry.titleID;
            EXPECT_NE(texts.GetText(entry.textID), "") << entry.textID;
        }
    }
    for (const auto& [section, pages] : help.sceneInfoDataMap) {
        // FindPage has to return one entry for each title that a page lists. A smaller number
        // means that a title leads to no entry.
        for (const SceneInfoContentData& page : pages)
            EXPECT_EQ(help.FindPage(section, page.sceneName).size(), page.title.size())
                << static_cast<int>(page.sceneName);
    }
}

TEST_F(HelpTest, AScreenIsExplainedOnTopOfIt)
{
    Service<SceneLoaderManager>().OpenPresentBoxScene();
    WaitForScene("PresentBoxScene");
    Wait(1);
    Screenshot("Button");
    Tap("LabelReturnButton/InfoButton");
    WaitForScene("InfoScene");
    Wait(1);
    Screenshot("One");
    // A single entry is open for good.
    EXPECT_TRUE(IsVisible("InfoScene/Entry/Parts"));
    EXPECT_FALSE(IsVisible("InfoScene/Entry/CloseArrow"));
    Tap("InfoScene/CloseButton");
    WaitUntilGone("InfoScene");
    EXPECT_TRUE(IsVisible("PresentBoxScene"));
    // Opened by a direct call this time, with the section and page that a button would otherwise
    // supply.
    Service<SceneLoaderManager>().OpenInfoScene(ViewType::Staff, HelpViewScene::CardEnhance);
    WaitForScene("InfoScene");
    Wait(1);
    Screenshot("Many");
}

TEST_F(HelpTest, OneEntryIsOpenAtATime)
{
    Service<SceneLoaderManager>().OpenHelpScene();
    WaitForScene("HelpScene");
    Wait(1);
    Screenshot("Home");
    Tap(WithText("スタミナ"));
    Wait(1);
    Screenshot("Table");
    EXPECT_TRUE(IsVisible("Entries/Entry[1]/Parts"));
    Tap(WithText("プレイヤーランク"));
    Wait(1);
    Screenshot("Next");
    // Entry[1] is the stamina entry opened before. Opening Entry[2] has to close it.
    EXPECT_FALSE(IsVisible("Entries/Entry[1]/Parts"));
    EXPECT_TRUE(IsVisible("Entries/Entry[2]/Parts"));
    Tap(WithText("パズル"));
    Wait(1);
    Screenshot("Puzzle");
    Tap(WithText("拍手ピース"));
    Wait(1);
    Screenshot("Picture");
    Drag("Sections", {0, -600});
    Wait(1);
    Screenshot("Wheel");
}
