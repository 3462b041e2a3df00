/*
 * Walks through the gallery as a user would, taking pictures on the way. First each page is opened
 * and its draw calls are counted; then lists, pop-ups, ribbon, error and confirmation are used in
 * turn. It is one long run in which each step needs the screen as the step before has left it.
 */
#include "client/ui/PopUp.h"
#include "engine/draw/Renderer.h"
#include "tests/gameui/UiFixture.h"

using namespace engine;
using namespace k7n;

using UiGalleryTest = GameUiTest;

TEST_F(UiGalleryTest, ShowsEveryPart)
{
    Open("UiGallery");
    // One name serves for tab, page and picture: Lists gives ListsTab and ListsPage.
    for (const char* page : {"Buttons", "Toggles", "Values", "Lists", "Texts", "Windows", "Palette"}) {
        Tap(std::string(page) + "Tab");
        Wait(1.2);
        EXPECT_TRUE(IsVisible(std::string(page) + "Page"));
        Screenshot(page);
        // Hundreds of parts, drawn in a few goes.
        EXPECT_LE(Renderer::Get().LastFrame().drawCalls, 50) << page;
    }
    Drag("PalettePage", {0, 500}, 0.1);
    Wait(2);
    Screenshot("Gradients");
    Tap("ListsTab");
    Tap("Presents/ReceiveButton[1]");
    Drag("Dial", {-180, 0}, 0.1);
    Wait(2);
    Tap("OpenButton");
    Wait(1.5);
    Screenshot("ListsInUse");
    // The present that was received above has left the list.
    EXPECT_FALSE(IsVisible(WithText("2日目のログインボーナス")));
    Tap("WindowsTab");
    Wait(0.5);
    // Pressed by hand instead of with Tap, so that the picture shows the button while the finger
    // is on it.
    GameUiTest::Press(CenterOf(&Get<MainButton>("PopUpButton")));
    Wait(0.12);
    Screenshot("Touch");
    Release();
    Wait(0.5);
    Screenshot("PopUp");
    Tap("NextButton");
    Wait(0.5);
    Tap("CloseButton");
    Wait(0.5);
    Tap("CloseButton");
    Wait(0.5);
    Tap("RibbonButton");
    Wait(0.5);
    Screenshot("Ribbon");
    // Time for the ribbon to go by itself before the next button is tapped.
    Wait(3);
    Tap("ErrorButton");
    Wait(0.5);
    Screenshot("Error");
    {
        const TouchBlock::Hold hold; // Errors can be answered all the same.
        Tap(WithText("もう一度"));
        Wait(0.5);
    }
    EXPECT_FALSE(IsVisible(WithText("もう一度")));
    Wait(0.1);
    Tap("ConfirmButton");
    Wait(0.5);
    Screenshot("Confirm");
    Tap("CancelBtn");
    Wait(0.5);
    EXPECT_FALSE(IsVisible("CancelBtn"));
}
