/*
 * Drives the card details screen by taps and checks it through screenshots, visibility and the
 * user's data. Each test logs in, gives itself cards by cheats, opens the scene through
 * SceneLoaderManager and waits for it by name before it taps anything. The last two tests raise
 * card 11 to the same revision rank and limit break before they press PlayBtn, one without a fault
 * and one with the movie file failing.
 */
#include "schema/messages/Friends.h"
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

TEST_F(CardScreensTest, ChoicesOnDetailsSurviveEveryWayOut)
{
    constexpr CharacterCardId card{11};
    Begin();
    GiveCards(1, {card});
    Send(engine::New<CheatCharacterCardStatusAPI>(
        CheatCharacterCardStatusInParam{.CharacterCardIds = {card},
                                        .RevisionRank = {RevisionRank::Three},
                                        .LimitBreakCount = {LimitBreakCount::Two}}));
    const auto open = [&] {
        Screens().OpenCardDetailsScene(engine::New<CardListData>(card));
        WaitForScene("CardDetailsScene", 30);
        Wait(1);
    };
    open();
    Tap("PlayBtn");
    // The three pictures are taken about 0.45, 4.45 and 5.45 seconds after the tap, so they show
    // different moments of the playback.
    Wait(0.45);
    Screenshot("Covered");
    Wait(4);
    Screenshot("Moving1");
    Wait(1);
    Screenshot("Moving2");
    Tap("FavToggle");
    Wait(0.5);
    // The way to the enhancement is a way out like any other.
    Tap("LvUpBtn");
    WaitForScene("CardEnhanceScene", 30);
    // Polled rather than read once, since the change may reach the user table later than the next
    // scene appears.
    WaitUntil("the favourite", [&] { return CardOf(11)->IsFavorite; });
    EXPECT_TRUE(Service<ICardUtil>().GetLiveClipIsPlayed(card));

    // Somebody else's copy of the same card changes nothing about it.
    const auto support = engine::New<SupportCardData>();
    support->CharacterCardId = card;
    Screens().OpenCardDetailsScene(support);
    WaitForScene("CardDetailsScene", 30);
    Wait(1);
    EXPECT_FALSE(IsVisible("PlayBtn"));
    EXPECT_FALSE(IsVisible("FavToggle"));
    Tap("CardDetailsScene/BackBtn");
    // Back leads to the enhancement scene, from which this second details screen was opened, and
    // not to the first details screen.
    WaitForScene("CardEnhanceScene", 30);
    EXPECT_TRUE(Service<ICardUtil>().GetLiveClipIsPlayed(card));
}

TEST_F(CardScreensTest, ALiveClipThatCantBeHadLeavesThePicture)
{
    constexpr CharacterCardId card{11};
    Begin();
    GiveCards(1, {card});
    Send(engine::New<CheatCharacterCardStatusAPI>(
        CheatCharacterCardStatusInParam{.CharacterCardIds = {card},
                                        .RevisionRank = {RevisionRank::Three},
                                        .LimitBreakCount = {LimitBreakCount::Two}}));
    ExpectError("can't play the movie");
    AllowErrors("can't play the movie"); // One that has failed by the time it is to play is tried once more.
    // The fault is in place before the scene opens, so that no earlier load of the clip can
    // succeed.
    sandbox.Fail("assets/Movies/liveclip_11.usm", {.httpStatus = 404, .times = -1});
    Screens().OpenCardDetailsScene(engine::New<CardListData>(card));
    WaitForScene("CardDetailsScene", 30);
    Wait(1);
    Tap("PlayBtn");
    Wait(4);
    Screenshot("NoClip");
    EXPECT_FALSE(IsVisible("MoviePlayer"));
}
