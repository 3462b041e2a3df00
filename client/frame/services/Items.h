#pragma once

#include "client/frame/IconData.h"
#include "schema/Forward.h"

#include <concepts>
#include <vector>

namespace k7n {

class IItemUtil : public engine::Object
{
public:
    /// Fetches the icons of these items.
    virtual Task<> LoadAllResource(std::vector<Own<ItemListData>> itemList) = 0;

    virtual bool IsOnTab(ItemId, ItemDisplayTab) = 0;
    /// Leaves what belongs to this tab.
    template <std::derived_from<ItemData> T>
    void Filter(std::vector<Own<T>>& itemList, ItemDisplayTab itemDisplayTab)
    {
        std::erase_if(itemList, [&](const auto& item) { return !IsOnTab(item->itemId, itemDisplayTab); });
    }

    /// The item's period, for those that have one.
    virtual const MstItemLimitedTime* CheckIsLimitedTimeItem(ItemId) = 0;
    /// Such an item whose end is less than four days away, or past.
    virtual bool CheckIsLastThreeDaysRemainLimitedTimeItem(ItemId) = 0;
    /// Of all that the player has.
    virtual bool CheckIsHaveAnyLastThreeDaysRemainLimitedTimeItem() = 0;

    // Where an item can be had now. What a card needs drops in stages that suit the card.
    using Routes = std::vector<Own<RouteItemData>>;
    virtual Routes GetPuzzleStageRouteItemDataList(ItemId) = 0;
    virtual Routes GetExchangeShopRouteItemDataList(ItemId) = 0;
    virtual Routes GetPuzzleTerminalRouteItemDataList(ItemId, CharacterCardId) = 0;
};

} // namespace k7n
