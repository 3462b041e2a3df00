#include "client/frame/SceneLoaderManager.h"
#include "client/frame/packs/Gacha.h"
#include "client/frame/UtilStore.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/user/UserData.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/Items.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct GachaTest : GameTest
{
    GachaTest() : GameTest({.clock = engine::DateTime::FromDate(2026, 12, 23, 12)}) {}

    void OpenGacha(GachaId gacha = {})
    {
        Start("UiGallery");
        LogIn();
        Service<ITutorialUtil>().SaveTutorialProgress(TutorialProgress::AllTutorial);
        Util::SaveBool("gacha_tutorial", false);
        const Task<> slides = Service<ITutorialUtil>().PostTutorialSlideAPI(TutorialSlideCode::Gacha);
        WaitUntil("the slides", [&] { return slides.IsDone(); });
        Service<SceneLoaderManager>().OpenGachaMenuSceneAtNotReturnHome(gacha);
        WaitForScene("GachaHomeScene", 30);
        Wait(1);
    }
};

TEST_F(GachaTest, TheHomeOffersWhatIsOpen)
{
    OpenGacha();
    Screenshot("Home");
}

TEST_F(GachaTest, TenCardsAreDrawnByTaps)
{
    OpenGacha();
    Tap("DrawButton22");
    WaitFor("GachaRunButton");
    Wait(0.6);
    Screenshot("Confirm");
    Tap("GachaRunButton");
    WaitForScene("GachaAnimationScene", 30);
    Wait(1.5);
    Screenshot("Opening");
    Tap("Touch");
    Wait(0.5);
    Screenshot("Curtain");
    Wait(1.5);
    Screenshot("Film");
    WaitFor("Announce", 20);
    Wait(1.6);
    Screenshot("Board");
    Tap("Touch");
    for (int i = 0; i < 10; ++i) {
        WaitFor("NewCard", 30);
        Wait(0.9);
        Screenshot("Card" + std::to_string(i));
        Tap("Touch");
        Wait(0.1);
    }
    WaitForScene("GachaResultScene", 30);
    Wait(0.6);
    Screenshot("Landing");
    Wait(5);
    Screenshot("Result");
}

TEST_F(GachaTest, WindowsAroundTheGachaOpenAndClose)
{
    OpenGacha();
    Tap("CostumeButton");
    WaitForScene("GachaCostumeScene");
    Wait(2);
    Screenshot("Costume");
    Tap("TypeButton");
    Wait(2);
    Screenshot("SmallCostume");
    Tap("GachaCostumeScene/CloseButton");
    WaitUntilGone("GachaCostumeScene");

    Tap("HistoryButton");
    WaitForScene("GachaHistoryScene");
    Wait(0.5);
    Screenshot("NoHistory");
    Tap("GachaHistoryScene/CloseButton");
    WaitUntilGone("GachaHistoryScene");

    auto& screens = Service<SceneLoaderManager>();
    screens.OpenGachaStepUpInfoScene(GachaId{3});
    WaitForScene("GachaStepUpInfoScene");
    Wait(1);
    Screenshot("Steps");
    Tap("CloseBtn");
    WaitUntilGone("GachaStepUpInfoScene");

    screens.OpenGachaPtConfirmScene(5, {ItemCount{.ItemId = ItemId{301}, .Count = 12}, ItemCount{.ItemId = ItemId{302}, .Count = 3}});
    WaitForScene("GachaPtConfirmScene");
    Wait(1);
    Screenshot("Points");
    Tap("CloseBtn");
    WaitUntilGone("GachaPtConfirmScene");

    screens.OpenSpecialTicketGachaAttentionScene({{GachaId{2}, "冬のガチャチケット", engine::TimeSpan::FromHours(53)}});
    WaitForScene("SpecialTicketGachaAttentionScene");
    Wait(1);
    Screenshot("Tickets");
    Tap("CloseBtn");
    WaitUntilGone("SpecialTicketGachaAttentionScene");
}

} // namespace
