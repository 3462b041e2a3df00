/*
 * Opens the icon gallery without logging in, goes from the cards to the waiting room and the
 * details, and takes pictures on the way.
 */
#include "tests/play/GameTest.h"

using namespace k7n;

TEST_F(GameTest, TheGalleryShowsAllIconsAndTheWaitingRoom)
{
    Start("IconGallery");
    WaitFor("CardList/CardIcon", 20);
    Wait(2);
    Screenshot("Cards");
    Hold("Skill1", 0.5);
    Drag("CardList", {0, 300});
    Wait(1.5);
    Screenshot("Scrolled");

    Tap("WaitingTab");
    Wait(0.5);
    Tap("WaitingList/CardIcon[1]");
    Tap("WaitingList/ExchangeToggle[2]");
    Wait(0.5);
    Screenshot("WaitingRoom");
    Tap("ExchangeButton");
    Wait(0.5);
    Screenshot("Exchanged");
    Tap("OkBtn");
    // The answered question has to be gone before the next tab is tapped.
    WaitUntilGone("OkBtn");

    Tap("DetailTab");
    Wait(0.5);
    Screenshot("Details");
    Tap("Detail0/ChangeButton");
    WaitFor("Detail0/AutoSkill_Desc");
    Screenshot("Skills");
    Scroll("Details", -20);
    Wait(1);
    Screenshot("Bars");
    EXPECT_EQ("-12", TextOf("Use/Left"));
}
