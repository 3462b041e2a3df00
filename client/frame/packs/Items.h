#pragma once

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

struct ItemDetailsSceneDataPack
{
    std::vector<ItemId> ItemIdList;
    std::vector<std::uint32_t> ItemRequiredCount;
    k7n::Item::ItemDetailSceneLayout ItemDetailSceneLayout{};
    CharacterCardId SelectCharacterCardIdOnOpenItemGetRouteScene{}; ///< Chosen where the item can be had.
};

} // namespace k7n::Item
