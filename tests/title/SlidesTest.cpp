/*
 * Tries the tutorials on the screen and in the records behind them. The fixture opens the home
 * screen, logs in and marks all tutorials as done, so that a test only takes back or sets what it
 * needs. One test pages through slides while the server refuses their report, one plays the end of
 * the guided tutorials until the server has answered, and one checks how steps are kept as bits
 * and read back from saved text.
 */
#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/PopUp.h"
#include "game/title/GuidedTutorialEndPopupScene.h"
#include "game/title/TutorialProgressData.h"
#include "game/title/TutorialSlideView.h"
#include "schema/messages/Errors.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using enum TutorialProgress;

namespace {

struct SlidesTest : GameTest
{
    const PlainHome home;
    SlidesTest() : GameTest({.catalogueLength = 10})
    {
        Start("HomeScene");
        LogIn();
        Tutorials().SetTutorialProgress(AllTutorial);
        popUps = Find("BlankScreen")->AddComponent<PopUpContainer>();
    }
    ITutorialUtil& Tutorials() { return Service<ITutorialUtil>(); }
    PopUpContainer* popUps = nullptr;
};

} // namespace

TEST_F(SlidesTest, AreShownOnce)
{
    constexpr auto Code = TutorialSlideCode::Gacha;
    EXPECT_TRUE(Tutorials().ShouldReadTutorialSlides(Code));
    EXPECT_TRUE(Tutorials().OpenTutorialSlide(Code, popUps));
    Wait(1);
    Screenshot("first");
    EXPECT_FALSE(IsVisible("LeftBtn"));
    EXPECT_FALSE(IsVisible("CloseBtn"));
    Tap("NextBtn");
    WaitFor("CloseBtn");
    Wait(0.5);
    Screenshot("last");
    EXPECT_FALSE(IsVisible("RightBtn"));
    // Has to be set before the tap, as closing the slides is what sends this call. After a refusal
    // they must still count as unread.
    sandbox.Fail("api/TutorialSlideCheck", {.status = ErrorStatusCode::SameRecordInsert});
    Tap("CloseBtn");
    WaitFor("Description");
    EXPECT_TRUE(Tutorials().ShouldReadTutorialSlides(Code)) << "the game server has said no";
}

TEST_F(SlidesTest, TheEndOfTheTutorialsIsTold)
{
    Tutorials().RemoveTutorialProgress(SecondTutorialEnd);
    bool hasEnded = false;
    Tutorials().PlayGuildTutorial(GuidedTutorialScene::Home, nullptr, nullptr,
                                  engine::Lasting([&] { hasEnded = true; }));
    WaitForScene("GuidedTutorialEndPopupScene");
    Wait(0.5);
    Screenshot("end");
    Tap("CloseButton");
    WaitForScene("HomeScene");
    // The callback writes to a local variable by reference, so the test mustn't end before it has
    // been called.
    WaitUntil("the end", [&] { return hasEnded; });
    EXPECT_FALSE(Tutorials().IsPlayingGuidedTutorialMode());
    WaitUntil("the server's answer",
              [&] { return HasAll(Tutorials().GetTutorialProgressData(), SecondHalfTutorial); });
}

TEST_F(SlidesTest, StepsAreCountedUpToOne)
{
    struct Case
    {
        TutorialProgress last;
        int steps;
    };
    for (const auto& [last, steps] : {Case{None, 0}, Case{SrCardSelect, 3}, Case{OpeningMovie, 63},
                                      Case{SecondTutorialEnd, 32767}, Case{AllTutorial, 32767}}) {
        // Each case starts from the same step, so None must really bring the number back to 0. A
        // last step stands for itself and those before it: SrCardSelect gives 3, which is two
        // bits, OpeningMovie 63, which is six.
        Tutorials().SetTutorialProgress(FirstHomeTutorialClear);
        Tutorials().SetTutorialProgress(last);
        EXPECT_EQ(static_cast<int>(Tutorials().GetTutorialProgressData()), steps);
    }
    // What was chosen on the way survives the steps, and damaged records start afresh.
    SaveTutorialProgressData({PrologueB, "ほし\"の", "ひより", CharacterId::Character07});
    Tutorials().SaveTutorialProgress(PrologueC);
    const TutorialProgressData data = LoadTutorialProgressData();
    EXPECT_EQ(data.userName, "ほし\"の");
    EXPECT_EQ(data.selectCharacterId, CharacterId::Character07);
    EXPECT_EQ(data.tutorialProgress, PrologueB | PrologueC);
    // The text breaks off after the key, so there is no value to read.
    Util::SaveString("tutorial_clear", "{\"tutorialProgress\":");
    EXPECT_EQ(LoadTutorialProgressData().tutorialProgress, None);
}
