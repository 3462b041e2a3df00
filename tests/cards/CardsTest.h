/*
 * Provides the world that the card tests share: a master database in memory, a player with six
 * cards, and the real services on top, with only the events stubbed. The member initializers run
 * first and start the services on an empty database; the constructor's body then fills the master
 * tables, the skills and the player's cards. Tests reach the services through cards and lists and
 * change the data in place. Many expected strings and sums rest on the numbers here, so a changed
 * value can break tests in several files.
 */
#pragma once

#include "client/frame/Feature.h"
#include "client/frame/services/CardLists.h"
#include "client/frame/services/Cards.h"
#include "client/user/UserTables.h"
#include "schema/master/CardItems.h"
#include "schema/master/CardSkills.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Database.h"
#include "schema/master/Events.h"
#include "schema/master/Stories.h"
#include "schema/master/System.h"
#include "schema/messages/Player.h"
#include "tests/harness/NoServices.h"
#include "tests/user/UserTest.h"

namespace k7n {

/// The events that run, as a test says.
class StubEvents final : public NoEvents
{
public:
    std::vector<std::uint32_t> running;
    std::vector<Own<Event::EventData>> GetValidEventDataList(EventStartTimeType, bool,
                                                             EventEndTimeType) override
    {
        // Built anew on each call, so a change to running shows at the next question. The time
        // types are ignored, the order of running is kept, and only the id is filled in.
        std::vector<Own<Event::EventData>> events;
        for (const std::uint32_t id : running)
            events.emplace_back(engine::New<Event::EventData>())->EventId = EventId{id};
        return events;
    }
};

/// Eight cards of four characters, which the player has raised to different heights. Card 99 is unknown.
///
///     id  rarity  attribute  character  level  got   story  favorite
///     1   SSR     sun        1          3      first  0      yes
///     2   SSR     moon       2          1      last   1
///     3   SR      sun        1          2             2      yes
///     4   SR      star       3          4             0
///     5   R       moon       2          1             0
///     6   R       star       4          2             0
class CardsTest : public UserTest
{
protected:
    CardsTest()
    {
        FillMaster();
        FillSkills();
        GiveCards();
    }

    // Called from the initializer of cards, so it runs before the constructor's body. It has to,
    // because the body fills the tables of the database that is set here.
    engine::Container& Start()
    {
        Master().SetData(MemoryDatabase(DatabaseBuilder().Build()));
        // One single instance serves both types, so a test that resolves StubEvents sets the
        // events that the services see through IEventUtil.
        root.Register<StubEvents, StubEvents, IEventUtil>(engine::Lifetime::Single);
        Feature::RegisterAll(root);
        return root;
    }
    void FillMaster()
    {
        using enum CardRarityCode;
        using enum CardAttributeCode;
        const auto card = [](std::uint32_t id, CardRarityCode rarity, CardAttributeCode attribute,
                             std::uint32_t character) {
            // Odd ids come from the gacha and even ones from event rewards, which decides how a
            // new card is presented. Card 6 is released nine days after the others.
            return MstCharacterCard{.CharacterCardId = CharacterCardId{id},
                                    .CharacterId = CharacterId{character},
                                    .CharacterCardName = "card " + std::to_string(id),
                                    .ReleaseDateTime = DateTime::FromDate(2025, 1, id == 6 ? 10 : 1, 12),
                                    .CardRarityCode = rarity,
                                    .CardAttributeCode = attribute,
                                    .CardRouteCode =
                                        id % 2 ? CardRouteCode::Gacha : CardRouteCode::EventReward};
        };
        Fill<MstCharacterCard>(Master().MstCharacterCardTable,
                               {card(1, SSR, Sun, 1), card(2, SSR, Moon, 2), card(3, SR, Sun, 1),
                                card(4, SR, Star, 3), card(5, R, Moon, 2), card(6, R, Star, 4)});
        // The characters differ in their Japanese names but share the other three, so a search for
        // the katakana name finds all the cards.
        const auto character = [](std::uint32_t id, CharacterGroupCode group, int month, int day) {
            return MstCharacter{.CharacterId = CharacterId{id},
                                .CharacterNameJpn = "人" + std::to_string(id),
                                .CharacterNameEng = "Given Family",
                                .CharacterNameHiragana = "ひと",
                                .CharacterNameKatakana = "ヒト",
                                .BirthMonth = static_cast<std::uint8_t>(month),
                                .BirthDay = static_cast<std::uint8_t>(day),
                                .CharacterGroupCode = group};
        };
        // The birthdays sit on the edges: both ends of the year and the leap day. Characters 1 and
        // 2 share a group, which covers cards 1, 2, 3 and 5.
        Fill<MstCharacter>(Master().MstCharacterTable, {character(1, CharacterGroupCode::MainOffice, 1, 1),
                                                        character(2, CharacterGroupCode::MainOffice, 2, 29),
                                                        character(3, CharacterGroupCode::WatchdogDept, 5, 1),
                                                        character(4, CharacterGroupCode::Other, 12, 31)});
        std::vector<MstCharacterCardLevel> levels;
        // Level 1 starts at 0 and level 10 at 900, and 10 is also the highest level that the
        // rarities below allow.
        for (std::uint32_t level = 1; level <= 10; ++level)
            levels.push_back({.CardLevel = level, .StartExp = 100 * (level - 1)});
        Fill<MstCharacterCardLevel>(Master().MstCharacterCardLevelTable, std::move(levels));
        // Level caps are the same for each rarity, so rarities differ only in the feathers that a
        // spare copy brings.
        const auto rarity = [](CardRarityCode code, std::uint32_t feathers) {
            return MstCharacterCardRarity{.CardRarityCode = code,
                                          .MaxCardLevelInLimitBreak0 = 5,
                                          .MaxCardLevelInLimitBreak1 = 6,
                                          .MaxCardLevelInLimitBreak2 = 7,
                                          .MaxCardLevelInLimitBreak3 = 8,
                                          .MaxCardLevelInLimitBreak4 = 10,
                                          .AcquiredPinkFeatherCount = feathers};
        };
        Fill<MstCharacterCardRarity>(Master().MstCharacterCardRarityTable,
                                     {rarity(R, 1), rarity(SR, 10), rarity(SSR, 50)});
        // Card 3 (SR) has 2 points and reaches level 2, card 2 (SSR) has 1 point and reaches level
        // 1. The others have 0 points, below the first start, and stay at level 0. R has no rows
        // at all.
        Fill<MstCharacterCardStoryLevel>(Master().MstCharacterCardStoryLevelTable,
                                         {{.CardRarityCode = SR, .CardStoryLevel = 1, .StartExp = 1},
                                          {.CardRarityCode = SR, .CardStoryLevel = 2, .StartExp = 2},
                                          {.CardRarityCode = SSR, .CardStoryLevel = 1, .StartExp = 1}});
        std::vector<MstCharacterCardParameter> parameters;
        // Aura rises with the id while visual falls, card 1 having 100 and 500, card 6 having 600
        // and 0. The sum is 600 for each card, which makes the total a tie on purpose for the sort
        // test. Initial and maximum values are equal, so the card's level doesn't matter. An id
        // above 6 would wrap around, as the numbers are unsigned.
        for (const std::uint32_t id : {1, 2, 3, 4, 5, 6})
            parameters.push_back({.CharacterCardId = CharacterCardId{id},
                                  .AuraInitialValue = 100 * id,
                                  .AuraMaxValue = 100 * id,
                                  .VisualInitialValue = 600 - 100 * id,
                                  .VisualMaxValue = 600 - 100 * id});
        Fill<MstCharacterCardParameter>(Master().MstCharacterCardParameterTable, std::move(parameters));
    }

    void FillSkills()
    {
        // Both effects share one category and only the second has another, so a filter on the
        // shared one can tell cards 1 and 2 apart.
        Fill<MstSpSkillEffect>(
            Master().MstSpSkillEffectTable,
            {{.SpSkillEffectId = SpSkillEffectId{1},
              .SpSkillCategoryCodeList = {SpSkillCategoryCode::Delete}},
             {.SpSkillEffectId = SpSkillEffectId{2},
              .SpSkillCategoryCodeList = {SpSkillCategoryCode::Delete, SpSkillCategoryCode::Recovery}}});
        // Filled in, the text reads "erases 12 Pieces", which the word search looks for.
        const auto special = [](std::uint32_t card, std::uint32_t effect) {
            return MstCharacterCardSpSkillLevel{.CharacterCardId = CharacterCardId{card},
                                                .SpSkillLevel = SpSkillLevel::One,
                                                .SpSkillEffectId = SpSkillEffectId{effect},
                                                .SkillDescription = "erases skill_value1 Pieces",
                                                .SkillValue1 = 12};
        };
        Fill<MstCharacterCardSpSkillLevel>(Master().MstCharacterCardSpSkillLevelTable,
                                           {special(1, 1), special(2, 2)});
        Fill<MstAutoSkillEffect>(Master().MstAutoSkillEffectTable,
                                 {{.AutoSkillEffectId = AutoSkillEffectId{1},
                                   .AutoSkillCategoryCodeList = {AutoSkillCategoryCode::Haste}}});
        // Card 3 alone has an auto skill here. The player's other cards carry a skill level
        // without a master row, a case that the services have to bear.
        Fill<MstCharacterCardAutoSkillLevel>(Master().MstCharacterCardAutoSkillLevelTable,
                                             {{.CharacterCardId = CharacterCardId{3},
                                               .AutoSkillLevel = AutoSkillLevel::One,
                                               .AutoSkillEffectId = AutoSkillEffectId{1}}});
        Fill<MstConstant>(Master().MstConstantTable, {{.ConstantKey = 1, .ConsumeLimitBreakItem = 5}});
    }

    void GiveCards()
    {
        // The experience lands exactly on the start of the wanted level: level 4 gives 300. The
        // level must be at least 1, since 0 would wrap around. Spare copies and limit breaks keep
        // their defaults until a test sets them.
        const auto give = [this](std::uint32_t id, std::uint32_t level, int day, std::uint32_t story,
                                 bool isFavorite) {
            User().UserCharacterCardTable->UpdateInfos(
                CharacterCardInfo{.CharacterCardId = CharacterCardId{id},
                                  .FirstGotTime = DateTime::FromDate(2025, 1, day),
                                  .CardLevelTotalExp = 100 * (level - 1),
                                  .CardStoryLevelTotalExp = story,
                                  .SpSkillLevel = SpSkillLevel::One,
                                  .AutoSkillLevel = AutoSkillLevel::One,
                                  .CombinationLevel = CombinationLevel::One,
                                  .IsFavorite = isFavorite});
        };
        // Given from 6 down to 1, so an ascending list can't come from the order of insertion.
        // Card 1 was got on day 1, card 2 on day 3 and the rest on day 2, which leaves four equal
        // dates for the sort to settle.
        give(6, 2, 2, 0, false);
        give(5, 1, 2, 0, false);
        give(4, 4, 2, 0, false);
        give(3, 2, 2, 2, true);
        give(2, 1, 3, 1, false);
        give(1, 3, 1, 0, true);
    }
    void GiveItem(ItemId id, std::uint32_t count)
    {
        User().UserItemTable->UpdateInfos(ItemInfo{.ItemId = id, .ItemCount = count});
    }
    // Gives the player's own record, so a test's change to it is seen by the next call to a
    // service. The card must be among the player's, as the result of the search is dereferenced at
    // once.
    CharacterCardInfo& Card(std::uint32_t id)
    {
        return *User().UserCharacterCardTable->FindById(CharacterCardId{id});
    }

    // Has to stay above lists: members are initialized in the order of declaration, and Start
    // registers what both of them resolve from root.
    ICardUtil& cards = Start().Resolve<ICardUtil>();
    ICardLists& lists = root.Resolve<ICardLists>();
};

} // namespace k7n
