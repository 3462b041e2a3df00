#pragma once

#include "client/frame/services/Items.h"

namespace k7n {

class IEventUtil;
class ITable;
class IUserData;

class ItemUtil final : public IItemUtil
{
public:
    Task<> LoadAllResource(std::vector<Own<ItemListData>> itemList) override;
    bool IsOnTab(ItemId id, ItemDisplayTab tab) override;
    const MstItemLimitedTime* CheckIsLimitedTimeItem(ItemId id) override;
    bool CheckIsLastThreeDaysRemainLimitedTimeItem(ItemId id) override;
    bool CheckIsHaveAnyLastThreeDaysRemainLimitedTimeItem() override;
    Routes GetPuzzleStageRouteItemDataList(ItemId id) override;
    Routes GetExchangeShopRouteItemDataList(ItemId id) override;
    Routes GetPuzzleTerminalRouteItemDataList(ItemId id, CharacterCardId card) override;

private:
    /// From when to when the stages of an event can be played.
    std::pair<engine::DateTime, engine::DateTime> PeriodOf(const MstPuzzleStage& stage) const;
    /// The shops that sell the item now, each once.
    std::vector<const MstExchange*> ShopsWith(ItemId id) const;

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IEventUtil> eventUtil;
};

} // namespace k7n
