#include "tests/cardscreens/CardScreensTest.h"

using namespace k7n;

TEST_F(CardScreensTest, DetailsShowTheCard)
{
    Begin();
    GiveCards(3);
    GiveItems(5000);
    Screens().OpenCardDetailsScene(engine::New<CardListData>(CharacterCardId{12}));
    WaitForScene("CardDetailsScene", 30);
    Wait(1);
    Screenshot("Details");
    Tap("FullScreenBtn");
    WaitForScene("CardFullScreenScene", 30);
    Wait(1);
    Screenshot("FullScreen");
    Tap("CardFullScreenScene/Area");
    WaitForScene("CardDetailsScene", 30);
    Wait(1);
    Tap("CostumeLockBtn");
    Wait(0.5);
    Screenshot("Locked");
}
