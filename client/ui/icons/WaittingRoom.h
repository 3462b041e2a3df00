#pragma once

#include "client/ui/PopUp.h"
#include "client/ui/icons/CardContent.h"
#include "client/ui/lists/LoopList.h"

namespace k7n {

/// A card in the waiting room, where duplicates wait for their exchange.
class WaittingRoomContent : public LoopContentBase<Own<CardData>>
{
    COMPONENT(WaittingRoomContent)

public:
    void Init(const Callbacks& actions) override;
    void ShowData();
    /// Counts only what the card doesn't need for itself.
    void ChangeLimitProtect(bool value);

private:
    Inject<IUserData> userData;
    Ref<CardContent> cardIcon;
    Ref<SimpleToggle> exchangeToggle;
    Ref<engine::Label> duplicatedCardCountText;
};

class WaittingRoomContentLoopVertical
    : public ShowingList<ContentLoopVertical<Own<CardData>>, WaittingRoomContent>
{
    COMPONENT(WaittingRoomContentLoopVertical)

public:
    void UpdateContentList(bool value);

protected:
    void ContentSetInfo(Content& item, const Own<CardData>& card) override;

private:
    bool isLimitProtected = false;
};

/// Tells that the exchange is done.
class ExchangeCompleteWin : public PopUpBase
{
    COMPONENT(ExchangeCompleteWin)

public:
    void Open();
    void CurtainCallBack() override;

private:
    Ref<MainButton> OkBtn;
};

} // namespace k7n
