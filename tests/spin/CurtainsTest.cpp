/*
 * Shows and hides the curtains before the spin mode and checks which one is seen. Requests go
 * through the download view's service as tasks that end when the curtain has done its part, and
 * the checks come after that.
 */
#include "client/frame/AppParts.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

using enum ShortDownLoadType;

struct CurtainsTest : GameTest
{
    Task<> Switch(ShortDownLoadType type, bool isOn)
    {
        return Service<IShortDownLoadView>().Show(type, isOn);
    }
    // For a change that must be complete before the next line looks at the screen.
    void SwitchAndWait(ShortDownLoadType type, bool isOn)
    {
        const Task<> done = Switch(type, isOn);
        WaitUntil(
            "the curtain", [&] { return done.IsDone(); }, 120);
    }
    std::string Tip() { return TextOf("SpinCurtains/TipsText"); }
};

TEST_F(CurtainsTest, EachWayIntoTheModeHasItsOwn)
{
    Start("UiGallery");
    LogIn();
    // The way to the lobby comes before everything else.
    SwitchAndWait(SpinTopTransition, true);
    // Both are asked for now, but only the transition is seen. The tips stay requested and remain
    // when it goes.
    SwitchAndWait(SpinTips, true);
    EXPECT_TRUE(IsVisible("SpinCurtains/TopTransition"));
    EXPECT_FALSE(IsVisible("SpinCurtains/Tips"));
    Wait(0.2);
    Screenshot("TopTransition");
    SwitchAndWait(SpinTopTransition, false);
    EXPECT_FALSE(IsVisible("SpinCurtains/TopTransition"));

    // The same tip stays for as long as it is shown.
    const std::string tip = Tip();
    EXPECT_NE(tip, "");
    SwitchAndWait(SpinTips, true);
    EXPECT_EQ(Tip(), tip);
    Wait(1);
    Screenshot("Tips");
    SwitchAndWait(SpinTips, false);
    SwitchAndWait(SpinTips, false);
    EXPECT_FALSE(IsVisible("SpinCurtains/Tips"));

    // The task is kept and not waited for at once, so that a picture can be taken while it is
    // still running.
    const Task<> announced = Switch(SpinTutorial_LoadTop, true);
    Wait(2.8);
    Screenshot("Tutorial");
    WaitUntil(
        "the mode's files", [&] { return announced.IsDone(); }, 300);
    Screenshot("Download");
    SwitchAndWait(SpinTutorial_LoadTop, false);
    EXPECT_FALSE(IsVisible("SpinCurtains/Tutorial"));
}

} // namespace
