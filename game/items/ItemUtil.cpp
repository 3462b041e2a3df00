/*
 * Answers questions about items from the master tables: which tab shows them, whether they run out
 * soon and where the player can get them. The stage and shop routes scan whole tables, keep what
 * is open at the moment and put what ends first at the top, while the terminal route is worked out
 * from the item's type and one card. No result is kept between calls, so the same item can give
 * other routes once a period starts or ends.
 */
#include "game/items/ItemUtil.h"

#include "client/assets/LoadFiles.h"
#include "client/frame/TimeManager.h"
#include "client/frame/services/EventUtil.h"
#include "client/user/UserData.h"
#include "engine/draw/Texture.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Events.h"
#include "schema/master/Items.h"
#include "schema/master/PuzzleStages.h"
#include "schema/master/Shops.h"
#include "schema/messages/Items.h"

#include <algorithm>
#include <map>
#include <tuple>

namespace k7n {

namespace {

// As an end, this sorts behind the stages of events that end earlier. As a start, it marks a
// period that has not begun.
constexpr engine::DateTime Forever{engine::DateTime::MaxTicks};

/// Shops of these kinds have a tab that shows all of them together.
constexpr bool HasTabOfAllShops(ExchangeCategoryCode category)
{
    switch (category) {
    case ExchangeCategoryCode::Crystal:
    case ExchangeCategoryCode::PinkFeather:
    case ExchangeCategoryCode::SupportPt:
    case ExchangeCategoryCode::Coin:
    case ExchangeCategoryCode::RankReward:
    case ExchangeCategoryCode::GuerrillaEvent:
        return true;
    default:
        return false;
    }
}

/// Shops of these kinds are called by their own names, too.
constexpr bool HasNameOfItsOwn(ExchangeCategoryCode category)
{
    return category == ExchangeCategoryCode::GachaPt || category == ExchangeCategoryCode::Event ||
           category == ExchangeCategoryCode::GuerrillaEvent;
}

constexpr int FirstShopNameTextId = 60200060;

int ShopNameTextId(ExchangeCategoryCode category)
{
    // Codes 1 to 9 lead to nine text ids in a row: code 3 gives number 2 and so 60200062. Codes
    // outside that range fall back to the first name, 60200060.
    const int number = static_cast<int>(category) - 1;
    return FirstShopNameTextId + (number >= 0 && number <= 8 ? number : 0);
}

/// The first of each department leads its map.
CharacterId LeaderOf(CharacterId character)
{
    // The order must stay falling, because the first leader not above the id wins: 13 passes over
    // 18 and 15 and stops at 11. Were it rising, 4 would win for every id from 4 to 21. Ids below
    // 4 or above 21 match no leader and get 1.
    constexpr std::array leaders{18, 15, 11, 8, 4};
    const int id = static_cast<int>(character);
    const auto found = std::ranges::find_if(leaders, [id](int leader) { return id >= leader && id <= 21; });
    return static_cast<CharacterId>(found == leaders.end() ? 1 : *found);
}

} // namespace

Task<> ItemUtil::LoadAllResource(std::vector<Own<ItemListData>> itemList)
{
    std::vector<std::string> names;
    // Items without a master row are left out, so there can be fewer file names than items.
    for (const auto& item : itemList) {
        if (const MstItem* master = table->MstItemTable->TryFindByItemId(item->itemId))
            names.emplace_back(master->ItemFileName);
    }
    return LoadFiles<engine::Sprite>(std::move(names), LoadingSign::None);
}

bool ItemUtil::IsOnTab(ItemId id, ItemDisplayTab tab)
{
    const MstItem* item = table->MstItemTable->TryFindByItemId(id);
    return item && item->ItemDisplayTab == tab;
}

const MstItemLimitedTime* ItemUtil::CheckIsLimitedTimeItem(ItemId id)
{
    return table->MstItemLimitedTimeTable->TryFindByItemId(id);
}

bool ItemUtil::CheckIsLastThreeDaysRemainLimitedTimeItem(ItemId id)
{
    const MstItemLimitedTime* period = CheckIsLimitedTimeItem(id);
    // An item without a period row has no end and so does not count as running out.
    return period && TimeManager::GetTimeDifference(period->EndTime).Days() < 4;
}

bool ItemUtil::CheckIsHaveAnyLastThreeDaysRemainLimitedTimeItem()
{
    return std::ranges::any_of(userData->UserItemTable->GetAllData(), [this](const auto& item) {
        return CheckIsLastThreeDaysRemainLimitedTimeItem(item->ItemId);
    });
}

// Where an item can be had.

std::pair<engine::DateTime, engine::DateTime> ItemUtil::PeriodOf(const MstPuzzleStage& stage) const
{
    // A stage outside of events is open from the default time on, without an end.
    if (stage.EventId == EventId{})
        return {{}, Forever};
    const MstEvent* event = table->MstEventTable->TryFindByEventId(stage.EventId);
    // An event id without a row gives a period that starts at the end of time, so the stage counts
    // as not yet open instead of as unlimited.
    return event ? std::pair{event->StartTime, event->EndTime} : std::pair{Forever, Forever};
}

IItemUtil::Routes ItemUtil::GetPuzzleStageRouteItemDataList(ItemId id)
{
    struct Stage
    {
        const MstPuzzleStage* row;
        engine::DateTime end;
    };
    std::vector<Stage> stages;
    for (const MstPuzzleStage& stage : table->MstPuzzleStageTable->All()) {
        if (std::ranges::count(stage.DisplayGetRouteItemIds, id) == 0)
            continue;
        const auto [start, end] = PeriodOf(stage);
        // A stage of an event must be within the event's time and also pass the event check. Other
        // stages skip that check, as they have no event to ask about.
        if (TimeManager::ValidTimeCheck(start, end) &&
            (stage.EventId == EventId{} || eventUtil->CheckValidEvent(stage.EventId)))
            stages.push_back({&stage, end});
    }
    // What ends first comes first. Stages outside of events carry the latest possible end and so
    // come last, and stages with the same end are ordered by map, number and type.
    std::ranges::stable_sort(stages, {}, [](const Stage& stage) {
        return std::tuple(stage.end, stage.row->PuzzleMapId, stage.row->PuzzleStageNo, stage.row->PuzzleType);
    });

    Routes routes;
    for (const Stage& stage : stages) {
        const auto route = engine::New<PuzzleStageRouteItemData>();
        const MstPuzzleMap* map = table->MstPuzzleMapTable->TryFindByPuzzleMapId(stage.row->PuzzleMapId);
        const auto* character =
            map ? table->MstCharacterTable->TryFindByCharacterId(map->CharacterId) : nullptr;
        // A missing map or character costs the route only its icon; the stage is still listed.
        if (character)
            route->TitleIconFileName = character->IconFileName;
        route->PuzzleMapId = stage.row->PuzzleMapId;
        route->PuzzleStageNo = stage.row->PuzzleStageNo;
        route->PuzzleType = stage.row->PuzzleType;
        routes.emplace_back(route);
    }
    return routes;
}

std::vector<const MstExchange*> ItemUtil::ShopsWith(ItemId id) const
{
    // The way from item to shop has three steps: reward groups that contain the item, products
    // that give one of these groups, and the shops of these products. A group may be noted twice,
    // which does no harm, as only its presence is asked for.
    std::vector<DirectRewardGroupId> groups;
    for (const MstDirectReward& reward : table->MstDirectRewardTable->All()) {
        // The target id is a plain number whose meaning depends on the reward type, so the type is
        // compared as well. Otherwise another kind of reward with the same number would match.
        if (reward.RewardTypeCode == RewardTypeCode::Item && static_cast<ItemId>(reward.RewardTargetId) == id)
            groups.push_back(reward.DirectRewardGroupId);
    }
    std::vector<const MstExchange*> shops;
    for (const MstExchangeProduct& product : table->MstExchangeProductTable->All()) {
        if (std::ranges::count(groups, product.DirectRewardGroupId) == 0 ||
            !TimeManager::ValidTimeCheck(product.StartTime, product.EndTime))
            continue;
        const MstExchange* shop = table->MstExchangeTable->TryFindByExchangeId(product.ExchangeId);
        // Product and shop have periods of their own, and both must be running. A shop with
        // several fitting products is taken at the first one and skipped after that.
        if (shop && std::ranges::count(shops, shop) == 0 &&
            TimeManager::ValidTimeCheck(shop->StartTime, shop->EndTime))
            shops.push_back(shop);
    }
    return shops;
}

IItemUtil::Routes ItemUtil::GetExchangeShopRouteItemDataList(ItemId id)
{
    const std::vector<const MstExchange*> all = ShopsWith(id);
    // Counted over all shops before any are dropped, so that the one shop left for a tab is still
    // known to stand for several.
    std::map<ExchangeCategoryCode, int> counts;
    for (const MstExchange* shop : all)
        ++counts[shop->ExchangeCategoryCode];
    const auto isOneOfMany = [&](const MstExchange* shop) {
        return HasTabOfAllShops(shop->ExchangeCategoryCode) && counts[shop->ExchangeCategoryCode] > 1;
    };
    // Of several shops on a common tab, the first one stands for all.
    std::vector<const MstExchange*> shops;
    // With three Coin shops and two Event shops, one Coin shop and both Event shops remain. The
    // one that stays is the first that ShopsWith found, not the one that ends first, because
    // sorting comes later.
    for (const MstExchange* shop : all) {
        const bool isSeen =
            std::ranges::count(shops, shop->ExchangeCategoryCode, &MstExchange::ExchangeCategoryCode) > 0;
        if (!isSeen || !isOneOfMany(shop))
            shops.push_back(shop);
    }
    std::ranges::stable_sort(
        shops, {}, [](const MstExchange* shop) { return std::tuple(shop->EndTime, shop->ExchangeId); });

    Routes routes;
    for (const MstExchange* shop : shops) {
        const auto route = engine::New<ShopRouteItemData>();
        route->ShopNameTextId = ShopNameTextId(shop->ExchangeCategoryCode);
        if (HasNameOfItsOwn(shop->ExchangeCategoryCode))
            route->EventShopName = shop->ExchangeName;
        route->ExchangeCategoryCode = shop->ExchangeCategoryCode;
        // An empty id stands for the common tab; a shop that is alone in its category keeps its
        // own id.
        route->ExchangeId = isOneOfMany(shop) ? ExchangeId{} : shop->ExchangeId;
        routes.emplace_back(route);
    }
    return routes;
}

IItemUtil::Routes ItemUtil::GetPuzzleTerminalRouteItemDataList(ItemId id, CharacterCardId cardId)
{
    const MstItem* item = table->MstItemTable->TryFindByItemId(id);
    const MstCharacterCard* card = table->MstCharacterCardTable->TryFindByCharacterCardId(cardId);
    const MstCharacter* character =
        card ? table->MstCharacterTable->TryFindByCharacterId(card->CharacterId) : nullptr;
    // The card alone is not enough: its character must have a row too, as the group code is read
    // from it below.
    if (!item || !character)
        return {};
    const auto route = engine::New<PuzzleTerminalRouteItemData>();
    route->CharacterId = card->CharacterId;
    route->CharacterCardId = cardId;
    switch (item->ItemTypeCode) {
    case ItemTypeCode::CardSlotAllStageDropItem:
        // Such items drop in all stages, so the route keeps the stage type it was created with and
        // the card's own character.
        break;
    case ItemTypeCode::CardSlotSpecificCardAttributeStageDropItem:
        route->StageType = DropStageType::Attribute;
        route->CardAttributeCode = card->CardAttributeCode;
        break;
    case ItemTypeCode::CardSlotSpecificCharacterGroupStageDropItem:
        route->StageType = DropStageType::CharacterGroup;
        // Replaces the card's own character, set above, by the one that leads the map: a card of
        // character 13 leads to 11. The group code still comes from the card's character.
        route->CharacterId = LeaderOf(card->CharacterId);
        route->CharacterGroupCode = character->CharacterGroupCode;
        break;
    default:
        // Items of other types have no terminal route, and the caller gets an empty list.
        return {};
    }
    return {Own<RouteItemData>(route)};
}

} // namespace k7n
