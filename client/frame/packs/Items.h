#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Cards.h"
#include "schema/enums/Items.h"

#include <vector>

/// What the windows about items are opened with.
namespace k7n::Item {

enum class ItemDetailSceneLayout : std::int32_t
{
    Default,
    CardEnhanceWithItemRequiredCount,
    CardEnhance,
    Exchange
};
enum class ItemDetailScenePauseStatus : std::int32_t
{
    Default = 0,
    Pause = 1 ///< Shown while the game stands still.
};
struct ItemDetailsSceneDataPack
{
    std::vector<ItemId> ItemIdList; ///< A page for each.
    std::vector<std::uint32_t> ItemRequiredCount;
    k7n::Item::ItemDetailSceneLayout ItemDetailSceneLayout{};
    CharacterCardId SelectCharacterCardIdOnOpenItemGetRouteScene{}; ///< Chosen where the item can be had.
    ItemDetailScenePauseStatus ItemDetailSceneType{};
    Delegate<void()> OnCloseAction;
};
struct ItemGetRouteSceneDataPack
{
    k7n::ItemId ItemId{};
    CharacterCardId SelectCharacterCardId{};
};

} // namespace k7n::Item
