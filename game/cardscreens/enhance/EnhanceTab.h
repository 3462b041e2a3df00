#pragma once

#include "client/frame/IconData.h"
#include "client/frame/Mvp.h"
#include "client/frame/services/Cards.h"
#include "game/cardscreens/CardFacts.h"
#include "game/cardscreens/Packs.h"

namespace k7n::CardScreens {

/// A tab of the enhancement screen. All tabs show the same card; what they show is read anew each time that
/// they are refreshed, for only the server changes a card.
class ViewBaseInCardEnhance : public View
{
    COMPONENT_BASE(ViewBaseInCardEnhance)

public:
    virtual void SetEnhanceCardData(Own<EnhanceCardData> card) { enhanceCardData = std::move(card); }
    /// When the tab is shown, and after each step that the server has taken.
    virtual void RefreachCardInfo();

protected:
    CharacterCardId CardId() const { return enhanceCardData->CharacterCardId; }
    std::uint32_t CountOf(ItemId item) const;

    Inject<SceneDataPack> screen; ///< Keeps what the player has chosen.
    Inject<IUserData> userData;
    Inject<ICardUtil> cardUtil;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;

    Own<EnhanceCardData> enhanceCardData;
    engine::Shared<CharacterCardInfo> cardUserInfo;
    std::uint32_t userCoin = 0;
};

using UsedItems = std::vector<Own<CardEnhanceUsedItemData>>;
using ExpItems = std::vector<Own<CardEnhanceExpItemData>>;

} // namespace k7n::CardScreens
