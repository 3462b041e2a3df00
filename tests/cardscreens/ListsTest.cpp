#include "tests/cardscreens/CardScreensTest.h"

using namespace k7n;

TEST_F(CardScreensTest, ListsOfCards)
{
    Begin();
    GiveCards(7);
    GiveItems(5000);
    Screens().OpenCardListSceneAtNotReturnHome();
    WaitForScene("CardListScene", 30);
    Wait(1.5);
    Screenshot("List");
    Tap("SortFilterBtn");
    WaitForScene("CardSortFilterScene", 30);
    Wait(1);
    Screenshot("Sort");
    Tap("FilterTab");
    Wait(0.5);
    Screenshot("Filter");
    Tap("FreeWordTab");
    Wait(0.5);
    Screenshot("FreeWord");
    Tap("CloseBtn");
    WaitForScene("CardListScene", 30);
    Wait(0.5);
    Screens().OpenScene("WaittingRoomScene",
                        LoadSceneMode::Additive); // The button goes by way of the home screen.
    WaitForScene("WaittingRoomScene", 30);
    Wait(1);
    Tap("AllToggle");
    Wait(0.3);
    Screenshot("WaitingRoom");
    Tap("ExchangeBtn");
    Wait(0.7);
    Screenshot("Exchange");
}

TEST_F(CardScreensTest, TheSelectorComparesCards)
{
    Begin();
    GiveCards(1);
    Screens().OpenCardSelectorScene(CharacterCardId{12}, Card::CardSelectorLayout::Default,
                                    Card::SortFilterWinType::TeamSelect,
                                    {CharacterCardId{12}, CharacterCardId{5}, CharacterCardId{30}}, {}, {},
                                    {}, false, Card::CardSelectorSceneHeaderTextType::Default);
    WaitForScene("CardSelectorScene", 30);
    Wait(1);
    Tap("CardIcon[3]");
    Wait(2);
    Screenshot("Selector");
}
