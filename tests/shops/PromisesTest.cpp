#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Cards.h"
#include "engine/device/PurchaseStore.h"
#include "game/items/StaminaRecovery.h"
#include "game/shops/ExchangeProducts.h"
#include "game/shops/PurchaseProducts.h"
#include "game/storylists/UnlockConditions.h"
#include "schema/ITable.h"
#include "schema/master/CardItems.h"
#include "schema/master/Cards.h"
#include "schema/master/Events.h"
#include "schema/master/Items.h"
#include "schema/master/Shops.h"
#include "schema/master/Stories.h"
#include "schema/messages/CardGrowth.h"
#include "schema/messages/Stories.h"
#include "tests/shops/ShopsFixture.h"

using namespace k7n;

namespace {

/// What a player reads before he pays is what the server takes and gives. The screens' own rules tell the
/// one, his belongings the other.
struct PromisesTest : ShopsTest
{
    /// By how much each item grows.
    using Changes = std::map<ItemId, std::int64_t>;

    void BeRich()
    {
        Enter();
        engine::List<ItemId> items;
        for (const MstItem& item : Master().MstItemTable->All())
            items.push_back(item.ItemId);
        Send<CheatItemCountAPI>({.ItemIds = items, .ItemCount = 1'000'000});
    }
    ITable& Master() { return Service<ITable>(); }

    Changes Items()
    {
        Changes items;
        for (const MstItem& item : Master().MstItemTable->All())
            items[item.ItemId] = Owned(item.ItemId);
        return items;
    }
    template <class F>
    void ExpectChanges(Changes promised, F deed)
    {
        const Changes before = Items();
        deed();
        Changes real = Items();
        for (auto& [item, count] : real)
            count -= before.at(item);
        const auto isNothing = [](const auto& change) { return change.second == 0; };
        std::erase_if(real, isNothing);
        std::erase_if(promised, isNothing);
        EXPECT_EQ(real, promised);
    }

    /// How many of a thing that is no item the player has.
    std::uint32_t CountOf(const MstDirectReward& thing)
    {
        const IUserData& user = Service<IUserData>();
        if (thing.RewardTypeCode == RewardTypeCode::CharacterCard) {
            const auto card =
                user.UserCharacterCardTable->FindById(static_cast<CharacterCardId>(thing.RewardTargetId));
            return card ? 1 + card->DuplicatedCardCount : 0;
        }
        if (thing.RewardTypeCode == RewardTypeCode::Pin) {
            const auto pin = user.UserPinTable->FindById(static_cast<PinId>(thing.RewardTargetId));
            return pin ? pin->GotCount : 0;
        }
        return Service<IShopUtil>().CheckSingleItemHave(&thing) ? 1 : 0;
    }

    void Exchange(const Shop::Exchange::ExchangeProductInfo& product, std::uint32_t price)
    {
        Changes promised{{product.costItemId, -std::int64_t{price}}};
        std::vector<std::pair<const MstDirectReward*, std::uint32_t>> things;
        for (const MstDirectReward* reward : product.rewardsList) {
            if (reward->RewardTypeCode == RewardTypeCode::Item)
                promised[static_cast<ItemId>(reward->RewardTargetId)] += reward->RewardCount;
            else
                things.emplace_back(reward, CountOf(*reward) + reward->RewardCount);
        }
        EXPECT_FALSE(promised.contains(ItemId::SkipTicketExchange)) << "the team screen takes the others";
        ExpectChanges(promised, [&] {
            Send<ExchangeBuyAPI>({.ExchangeId = product.exchangeId,
                                  .ExchangeProductNo = product.productId,
                                  .ExchangeCount = 1});
        });
        for (const auto& [thing, count] : things)
            EXPECT_EQ(CountOf(*thing), count) << "not given";
    }

    /// Takes all steps of one kind that a card can take now.
    template <class Api>
    int Grow(CharacterCardId card, EnhanceStep (ICardUtil::*next)(CharacterCardId),
             ItemCounts (ICardUtil::*itemsOf)(CharacterCardId))
    {
        auto& cards = Service<ICardUtil>();
        int steps = 0;
        for (EnhanceStep step = (cards.*next)(card); step; step = (cards.*next)(card)) {
            Changes promised{{ItemId::Coin, -std::int64_t{step.costCoin}}};
            for (const auto& [item, count] : (cards.*itemsOf)(card))
                promised[item] -= count;
            if constexpr (std::same_as<Api, CardRevisionAPI>) {
                const auto rank = static_cast<std::uint32_t>(cards.GetCardRevisionRank(card)) + 1;
                for (const auto& reward :
                     cards.GetRevisionRewardList(card, static_cast<RevisionRank>(rank))) {
                    if (reward.RewardTypeCode == RewardTypeCode::Item)
                        promised[static_cast<ItemId>(reward.RewardTargetId)] += reward.RewardCount;
                }
            }
            ExpectChanges(promised, [&] { Send<Api>({.CharacterCardId = card}); });
            ++steps;
        }
        return steps;
    }

    /// Raises a card with all the items that suit it, as far as it can rise now.
    void RaiseLevel(CharacterCardId card)
    {
        const CardRules rules(Master());
        for (const MstItemCardLevelExp& item : Master().MstItemCardLevelExpTable->All()) {
            const auto attribute = rules.Card(card).CardAttributeCode;
            if (item.CardAttributeCode != CardAttributeCode::All && item.CardAttributeCode != attribute)
                continue;
            auto call = engine::New<CardLevelExpGiveWithItemAPI>(CardLevelExpGiveWithItemInParam{
                .CharacterCardId = card, .ConsumeItems = {ItemCount{.ItemId = item.ItemId, .Count = 1}}});
            const std::uint32_t before = ExpOf(card).first;
            ExpectChanges({{item.ItemId, -1}, {ItemId::Coin, -std::int64_t{item.CostCoin}}},
                          [&] { Send(call); });
            EXPECT_GE(ExpOf(card).first - before, rules.ExpOfItem(item.ItemId, card));
        }
    }
    void RaiseStoryLevel(CharacterCardId card)
    {
        for (const MstItemCardStoryLevelExp& item : Master().MstItemCardStoryLevelExpTable->All()) {
            const auto countIf = [&](ItemId wanted) { return item.ItemId == wanted ? 1U : 0U; };
            const std::uint32_t before = ExpOf(card).second;
            const std::uint32_t room = CardRules(Master()).ExpToMaxStoryLevel(card, before);
            ExpectChanges({{item.ItemId, -1}, {ItemId::Coin, -std::int64_t{item.CostCoin}}}, [&] {
                Send<CardStoryLevelExpGiveWithItemAPI>(
                    {.CharacterCardId = card,
                     .SmallCardStoryLevelExpItemCount = countIf(ItemId::SmallCardStoryLevelExpItem),
                     .MediumCardStoryLevelExpItemCount = countIf(ItemId::MediumCardStoryLevelExpItem),
                     .LargeCardStoryLevelExpItemCount = countIf(ItemId::LargeCardStoryLevelExpItem)});
            });
            EXPECT_GE(ExpOf(card).second - before, std::min(item.AddExp, room));
        }
    }
    /// Of its level, and of its story.
    std::pair<std::uint32_t, std::uint32_t> ExpOf(CharacterCardId id)
    {
        const auto card = Service<IUserData>().UserCharacterCardTable->FindById(id);
        return {card->CardLevelTotalExp, card->CardStoryLevelTotalExp};
    }
};

TEST_F(PromisesTest, EveryExchangeTakesAndGivesWhatItSays)
{
    BeRich();
    const engine::Container::Use use(&root.GetContainer());
    const Shop::Exchange::ExchangeProducts products;
    int count = 0;
    for (const MstExchange& shop : Master().MstExchangeTable->All()) {
        for (const MstExchangeProduct& row :
             Master().MstExchangeProductTable->FindByExchangeId(shop.ExchangeId)) {
            if (!TimeManager::ValidTimeCheck(shop.StartTime, shop.EndTime) ||
                !TimeManager::ValidTimeCheck(row.StartTime, row.EndTime))
                continue;
            const auto product = products.Make(row, shop.ExchangeCategoryCode, shop.CostItemId, nullptr);
            SCOPED_TRACE(EnumText(shop.ExchangeId) + "/" + EnumText(row.ExchangeProductNo));
            if (product->isSoldOut)
                continue;
            Exchange(*product, products.PriceOf(*product));
            ++count;
        }
    }
    EXPECT_GT(count, 100);
}

TEST_F(PromisesTest, WhatCostsMoneyHoldsWhatItSays)
{
    BeRich();
    const engine::Container::Use use(&root.GetContainer());
    const Shop::Purchase::PurchaseProducts products;
    auto offers = products.Goods();
    offers.push_back(products.GetZembriPassPurchaseProductData());
    for (const auto& product : offers) {
        SCOPED_TRACE(product->name);
        Changes promised;
        for (const auto& content : product->rewardMap)
            promised[content.itemData->ItemId] += content.rewardData.RewardCount;
        const std::string id = std::to_string(static_cast<int>(product->type)) + "/" + EnumText(product->id);
        ExpectChanges(promised, [&] {
            Send<PurchaseProductAPI>({.PurchaseReceipt = engine::MakeReceipt("test", id, id, "")});
        });
        // "クリスタル1,100個"
        const std::string named = Util::ReplaceAll(product->name, ",", "");
        constexpr std::string_view crystals = "クリスタル";
        if (named.starts_with(crystals))
            EXPECT_EQ(promised[ItemId::FreeCrystal] + promised[ItemId::PaidCrystal],
                      std::stoi(named.substr(crystals.size())));
    }
    EXPECT_GT(offers.size(), 5U);
}

TEST_F(PromisesTest, CardsGrowForWhatTheirTabsAskFor)
{
    BeRich();
    // Two of each rarity: the first ones, and those that came later.
    const engine::List<CharacterCardId> cards{CharacterCardId{1},  CharacterCardId{70}, CharacterCardId{22},
                                              CharacterCardId{72}, CharacterCardId{43}, CharacterCardId{44}};
    Send<CheatCharacterCardAPI>({.CharacterCardIds = cards, .CardGiveCount = 3});
    auto& rules = Service<ICardUtil>();
    for (const CharacterCardId card : cards) {
        SCOPED_TRACE(EnumText(card));
        ExpectChanges({}, [&] {
            Send<CardLimitBreakWithCharacterCardAPI>(
                {.CharacterCardId = card, .LimitBreakCount = LimitBreakCount::One});
        });
        for (const auto count : {LimitBreakCount::Two, LimitBreakCount::Three, LimitBreakCount::Four}) {
            const auto [item, price] = rules.GetLimitBreakItemList(card).front();
            ExpectChanges({{item, -std::int64_t{price}}}, [&] {
                Send<CardLimitBreakWithItemAPI>({.CharacterCardId = card, .LimitBreakCount = count});
            });
        }
        RaiseLevel(card);
        RaiseStoryLevel(card);
        Send<CheatCharacterCardStatusAPI>(
            {.CharacterCardIds = {card}, .CardLevel = {rules.GetCardMaxLevel(card)}});
        EXPECT_GT(
            Grow<CardRevisionAPI>(card, &ICardUtil::IsRevisionEnhanceable, &ICardUtil::GetRevisionItemList),
            0);
        EXPECT_GT(Grow<CardSpSkillLevelUpAPI>(card, &ICardUtil::IsSpSkillLevelUpEnhanceable,
                                              &ICardUtil::GetSpSkillLevelUpItemList),
                  0);
        EXPECT_GT(Grow<CardAutoSkillLevelUpAPI>(card, &ICardUtil::IsAutoSkillLevelUpEnhanceable,
                                                &ICardUtil::GetAutoSkillLevelUpItemList),
                  0);
        Grow<CardCombinationLevelUpAPI>(card, &ICardUtil::IsCombinationLevelUpEnhanceable,
                                        &ICardUtil::GetCombinationLevelUpItemList);
    }
}

TEST_F(PromisesTest, KeysOpenStoriesForTheirPrice)
{
    BeRich();
    const EventId past{3};
    for (const MstEventStorySection& row : Master().MstEventStorySectionTable->FindByEventId(past)) {
        const std::uint32_t price = Story::StoryKeyCost(
            Master(), {.Type = StoryTypeCode::Event,
                       .Chapter = static_cast<StoryTargetChapterId>(past),
                       .Section = static_cast<StoryTargetSectionNo>(row.EventStorySectionNo)});
        ExpectChanges({{ItemId::StoryKey, -std::int64_t{price}}}, [&] {
            Send<EventStoryUnlockeAPI>({.EventId = past, .EventStorySectionNo = row.EventStorySectionNo});
        });
        Send<EventStoryReadAPI>({.EventId = past, .EventStorySectionNo = row.EventStorySectionNo});
    }
}

TEST_F(PromisesTest, StaminaComesBackForWhatTheWindowsSay)
{
    BeRich();
    const engine::Container::Use use(&root.GetContainer());
    const Stamina::StaminaRules rules;
    auto means = rules.Items();
    EXPECT_EQ(means.size(), 3U);
    means.push_back(rules.Crystals().value());
    for (const Stamina::StaminaRecoveryInfo& info : means) {
        SCOPED_TRACE(EnumText(info.id));
        Send<CheatStaminaAPI>({.StaminaCount = 200});
        ExpectChanges({{info.id, -std::int64_t{info.costAmount}}},
                      [&] { EXPECT_TRUE(Await(rules.Recover(info.id))); });
        EXPECT_EQ(rules.Now(), 200 + info.recoveryStamina);
    }
}

} // namespace
