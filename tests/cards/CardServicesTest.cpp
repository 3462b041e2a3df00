/*
 * Checks the card services on the base fixture's cards: names, skill texts, the steps a card can
 * take next, event bonuses, spare copies, birthdays and the presentation of new cards. The tests
 * change the player's records, the master tables or the server time and then ask the service
 * again, so the order of change and question matters within a test. Only the skill text test needs
 * no fixture.
 */
#include "client/frame/screens/SceneLoaderManager.h"
#include "game/cards/SkillTexts.h"
#include "schema/messages/Cards.h"
#include "tests/cards/CardsTest.h"

using namespace k7n;

TEST_F(CardsTest, NameCardsAndKeepPicturesInTheirFrames)
{
    EXPECT_EQ(cards.GetCardTitleName(CharacterCardId{1}), "SSR人1 [card 1]");
    EXPECT_EQ(cards.GetCardFullName(CharacterCardId{99}), "");
    const auto at = cards.CalcCardIllustAnimationPos({1000, 600}, 1.5F, {1920, 1080}, {500, -300}, true);
    EXPECT_EQ(at, (engine::Vec2{540, -360}));
    // Card 6 is released just now, and nobody knows card 99.
    User().UserCharacterCardTable->UpdateInfos(CharacterCardInfo{.CharacterCardId = CharacterCardId{99}});
    // The player now holds seven entries; without 6 and 99, cards 1 to 5 remain.
    EXPECT_EQ(cards.GetOnlyReleaseDateCharacterCardInfos().size(), 5u);
}

TEST(SkillTexts, FillEachPlaceholderWithItsOwn)
{
    const SkillTextStyle style{.piece = [](std::uint32_t id) { return "P" + std::to_string(id); },
                               .attribute = [](std::uint32_t id) { return "A" + std::to_string(id); },
                               .combo = "[{0}]"};
    // The number in a placeholder counts the values from 1, so piece_value2 takes 7 and
    // attribute_value6 takes 3. A placeholder inside combo braces is filled as well. What has no
    // value, no known name or no closing brace stays as it was written.
    const std::pair<const char*, const char*> cases[] = {
        {"skill_value1% UP", "15% UP"},
        {"piece_value2 attribute_value6 skill_value1skill_value1", "P7 A3 1515"},
        {"combo:{3}コンボと combo:{skill_value1}コンボ", "[3]コンボと [15]コンボ"},
        {"text:{ABC}", "ABC"},
        {"skill_value7 my_value1 skill_value combo:{open", "skill_value7 my_value1 skill_value combo:{open"},
    };
    for (const auto& [text, filled] : cases)
        EXPECT_EQ(FillSkillText(text, {15, 7, 0, 0, 0, 3}, style), filled);
}

TEST_F(CardsTest, OfferOnlyStepsWhosePriceIsKnown)
{
    GiveItem(ItemId::Coin, 1000);
    GiveItem(ItemId::SSRLimitBreakItem, 3);
    EXPECT_FALSE(cards.IsAnyCardEnhanceable()) << "there are no prices yet";
    EXPECT_TRUE(cards.IsRevisionEnhanceable(CharacterCardId{1}).hasCondition);
    // Card 1 has its auto skill at level one, so a row for level two is the price of its next
    // step.
    Fill<MstItemCardAutoSkillLevelUp>(
        Master().MstItemCardAutoSkillLevelUpTable,
        {{.CharacterCardId = CharacterCardId{1}, .AutoSkillLevel = AutoSkillLevel::Two}});
    EXPECT_TRUE(cards.IsAnyCardEnhanceable());

    const LimitBreakWithItem limit = cards.IsLimitBreakWithItemEnhanceable(CharacterCardId{1});
    EXPECT_FALSE(limit);
    // The player has 3 items and the constant table asks for 5: together 8, and too few for the
    // step.
    EXPECT_EQ(limit.limitBreakItemCount + limit.limitBreakItemCostCount, 8u);
    EXPECT_FALSE(cards.IsRevisionEnhanceable(CharacterCardId{99})) << "a card that the player doesn't have";
}

TEST_F(CardsTest, CountEventBonusesAndSpareCopies)
{
    Fill<MstEvent>(Master().MstEventTable, {{.EventId = EventId{7}}, {.EventId = EventId{8}}});
    // Each source has its own digit, so the sum shows which ones counted: 4000 for SSR, 300 for
    // sun, 20 for the character and 1 for the card make 4321. The 9000 for R would stand out if it
    // were added wrongly.
    Fill<MstEventA>(Master().MstEventATable, {{.EventId = EventId{7},
                                               .CharacterCardIds = {CharacterCardId{1}},
                                               .BonusIncreaseRateByCharacterCard = 1,
                                               .BonusIncreaseRateByR = 9000,
                                               .BonusIncreaseRateBySSR = 4000,
                                               .CharacterIds = {CharacterId{1}},
                                               .BonusIncreaseRateByCharacter = 20,
                                               .CardAttributeCode = CardAttributeCode::Sun,
                                               .BonusIncreaseRateByAttribute = 300}});
    EXPECT_EQ(cards.CalcEventBonus(EventId{7}, CharacterCardId{1}), 4321u);
    EXPECT_EQ(cards.CalcEventBonus(EventId{7}, CharacterCardId{5}), 0u) << "rarity alone is no match";
    EXPECT_EQ(cards.CalcEventBonus(EventId{8}, CharacterCardId{1}), 0u);
    EXPECT_FALSE(cards.IsAnyValidEventCard(CharacterCardId{1}));
    // Event 8 comes first and gives no bonus, so the search has to go on to event 7.
    root.Resolve<StubEvents>().running = {8, 7};
    EXPECT_TRUE(cards.IsAnyValidEventCard(CharacterCardId{1}));

    EXPECT_FALSE(cards.IsActiveWaitingRoomMark());
    Card(3).DuplicatedCardCount = 5;
    Card(3).LimitBreakCount = LimitBreakCount::Two;
    const CharacterCardId third[] = {CharacterCardId{3}};
    // An SR card is worth 10 feathers, so five copies give 50. With true, two copies are kept
    // back: (5 - 2) * 10 = 30.
    EXPECT_EQ(cards.CalPinkFeatherByCardIdList(third, false), 50);
    EXPECT_EQ(cards.CalPinkFeatherByCardIdList(third, true), 30);
    EXPECT_TRUE(cards.IsActiveWaitingRoomMark());
    // Remembers the present surplus as known, which puts the mark out until another one appears.
    cards.SaveCurrentDuplicateCardInfoList();
    EXPECT_FALSE(cards.IsActiveWaitingRoomMark());
    Card(4).DuplicatedCardCount = 5;
    EXPECT_TRUE(cards.IsActiveWaitingRoomMark()) << "a first surplus counts as well";
}

TEST_F(CardsTest, KnowTheNearestBirthday)
{
    auto& characters = root.Resolve<ICharacterUtil>();
    // The first two rows cross the turn of the year. Characters 1 and 4 are both within a day of
    // their birthdays there, and character 1 is expected each time. The day before and the day
    // after count as whole days, up to 23:59:59, and id 0 means that nobody celebrates.
    const struct
    {
        const char* now;
        std::uint32_t character;
        BirthdayStatus status;
        std::uint32_t celebrated;
    } cases[] = {
        {"2025-12-31 23:59:59", 1, BirthdayStatus::DayBefore, 1},
        {"2026-01-01 12:00:00", 4, BirthdayStatus::DayAfter, 1},
        {"2025-02-28 00:00:00", 2, BirthdayStatus::Birthday, 2}, // Born on the 29th.
        {"2024-02-29 00:00:00", 2, BirthdayStatus::Birthday, 2},
        {"2025-05-02 23:59:59", 3, BirthdayStatus::DayAfter, 3},
        {"2025-06-30 12:00:00", 3, BirthdayStatus::None, 0}, // Late in some month.
    };
    for (const auto& one : cases) {
        TimeManager::SetServerTime(one.now);
        EXPECT_EQ(characters.GetBirthdayPassingType(CharacterId{one.character}), one.status) << one.now;
        EXPECT_EQ(characters.CharacterBirthDayExists(), CharacterId{one.celebrated}) << one.now;
    }
}

TEST_F(CardsTest, PresentNewCardsOneAfterAnother)
{
    root.Register<SceneLoaderManager>(engine::Lifetime::Single);
    root.Resolve<SceneLoaderManager>();
    auto& newCards = root.Resolve<ICardGetUtil>();
    // The lambdas below append to this text without capturing anything, so it is static and
    // outlives a single test.
    seen.clear();
    const ICardGetUtil::OpenPopUp popUp = [](CharacterCardId id) {
        seen += std::to_string(static_cast<std::uint32_t>(id)) + " ";
    };
    const Delegate<void()> finish = [] { seen += "end"; };
    const auto play = [&](std::initializer_list<std::uint32_t> ids) {
        std::vector<CharacterCardGetResult> cards;
        for (const std::uint32_t id : ids)
            cards.push_back({.CharacterCardId = CharacterCardId{id}, .IsNew = true});
        newCards.PlayCardGetDirecting(std::move(cards), popUp, finish).Forget();
        Step(0.1);
    };
    play({4}); // Its screen closes before it goes on.
    // Cards 1 and 3 have the gacha route and get the scene first, then card 2 gets the pop-up, and
    // the unknown 99 is skipped. The play itself starts card 1, so three continues lead to card 3,
    // card 2 and the end.
    play({1, 2, 99, 3});
    for (int i = 0; i < 3; ++i) {
        newCards.ContinueProcess(popUp, finish);
        Step(0.1);
    }
    EXPECT_EQ(seen, "4 GachaAnimationScene GachaAnimationScene 2 end");
}
