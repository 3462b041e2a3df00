/*
 * Walks through the tabs of the card enhancement screen and checks what it shows for a step that
 * is chosen but not confirmed. No confirming button is tapped here, so nothing is spent. The first
 * test leaves a screenshot of each of its six tabs, the second counts limit break items.
 */
#include "tests/cardscreens/CardScreensTest.h"

using namespace k7n;

TEST_F(CardScreensTest, EveryTabShowsWhatItWouldChange)
{
    Begin();
    GiveCards(3);
    GiveItems(5000);
    Screens().OpenCardEnhanceScene(CharacterCardId{12}, Card::OpenTabType::Status, true);
    WaitForScene("CardEnhanceScene", 30);
    Wait(1);
    Screenshot("Status");
    Tap("T1");
    Wait(0.3);
    Tap("LevelView/PlusBtn[0]");
    Tap("LevelView/MaxBtn[1]");
    Wait(0.5);
    Screenshot("Level");
    Tap("T2");
    Wait(0.5);
    Screenshot("Story");
    Tap("T3");
    Wait(1);
    Screenshot("Skill");
    Tap("T4");
    Wait(1);
    Screenshot("Revision");
    Tap("T5");
    Wait(0.3);
    Tap("LimitBreakView/PlusBtn");
    Wait(0.5);
    Screenshot("LimitBreak");
}

TEST_F(CardScreensTest, OnlyWhoWantsMoreThanThereIsHearsOfMissingItems)
{
    Begin();
    GiveCards(1, {CharacterCardId{12}});
    // With exactly one item, the first tap on plus costs 1 and shows no ribbon; the second asks
    // for more than is owned and brings the ribbon up.
    Send(engine::New<CheatItemCountAPI>(
        CheatItemCountInParam{.ItemIds = {ItemId::SSRLimitBreakItem}, .ItemCount = 1}));
    Screens().OpenCardEnhanceScene(CharacterCardId{12}, Card::OpenTabType::LimitBreak, false);
    WaitForScene("CardEnhanceScene", 30);
    Wait(0.5);
    Tap("LimitBreakWithItemToggle");
    Wait(0.3);
    Tap("LimitBreakView/PlusBtn");
    Wait(0.3);
    EXPECT_EQ(TextOf("LimitBreakView/CostCountText"), "1");
    EXPECT_FALSE(IsVisible("LimitBreakView/Ribbon"));
    Tap("LimitBreakView/PlusBtn");
    Wait(0.3);
    EXPECT_TRUE(IsVisible("LimitBreakView/Ribbon"));
}
