/*
 * Opens the card list, its sort and filter window, the waiting room and the card selector, and
 * checks how they treat the user's cards and the stored sort settings. The first two tests work
 * mainly by screenshots. The third stores settings through ICardLists before it opens the list,
 * because opening already adapts them, and loads them again after each step to see what the screen
 * has stored.
 */
#include "client/frame/services/CardLists.h"
#include "client/ui/icons/WaittingRoom.h"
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
    auto& waiting = Get<WaittingRoomContentLoopVertical>("ContentLoop");
    const auto last = waiting.InfoList().back();
    // This changes the client's table alone, without a request. Handing the same entry to
    // SetSpecifiedInfo afterwards makes the list show it with the new count.
    Service<IUserData>().UserCharacterCardTable->FindById(last->CharacterCardId)->DuplicatedCardCount = 99;
    waiting.SetSpecifiedInfo(last);
    Wait(0.5);
    // 99 duplicates less 4 give 95; a card can take four limit breaks, and this one has had none.
    EXPECT_TRUE(IsVisible(WithText("×95"))) << "four are still of use";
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

TEST_F(CardScreensTest, AQuickViewHasItsOwnOrderAndFollowsTheEvents)
{
    using enum Card::SortFilterWinType;
    Begin();
    GiveCards();
    auto& lists = Service<ICardLists>();
    // Loads the settings anew at each call, so it sees what the screen has stored and not the
    // local copy below.
    const auto sortType = [&] {
        return static_cast<Card::SortType>(lists.LoadSortFilterData(CardList)->sortType);
    };
    constexpr EventId longOver{999};
    const auto settings = lists.LoadSortFilterData(CardList);
    settings->sortType = static_cast<std::int32_t>(Card::SortType::Level);
    // The filters are indexed by the number of their FilterType, so the order of that enumeration
    // matters here.
    settings->filterList[static_cast<std::size_t>(Card::FilterType::EventUp)].filterList = {2};
    settings->EventsFilter = {.isAllFilter = true, .filterEventIdList = {longOver}};
    lists.SaveSortFilterData(*settings, CardList);

    Screens().OpenCardListSceneAtNotReturnHome();
    WaitForScene("CardListScene", 30);
    Wait(1);
    // The filter stored above must not leave the list empty, although the only event it names is
    // dropped.
    EXPECT_FALSE(IsVisible("CardListScene/EmptyObj"));
    EXPECT_EQ(
        std::ranges::count(lists.LoadSortFilterData(CardList)->EventsFilter.filterEventIdList, longOver), 0);
    // Opening the list removes the event but keeps the stored order; only the toggle changes that.
    EXPECT_EQ(sortType(), Card::SortType::Level);
    Tap("CombinationToggle");
    Wait(0.3);
    EXPECT_EQ(sortType(), Card::SortType::CombinationlLv);
    Tap("CombinationToggle");
    Wait(0.3);
    // Switching the quick view off leads to Rarity and not back to Level, which was stored before
    // it was switched on.
    EXPECT_EQ(sortType(), Card::SortType::Rarity);
}
