#pragma once

#include "client/ui/PopUp.h"

namespace k7n {

class ITable;

namespace Gacha {
class GachaFix;
}

/// Presents a card that the player has just got elsewhere than in a draw.
class CardGetAnimationController : public PopUpBase
{
    COMPONENT(CardGetAnimationController)

public:
    void SetUp(CharacterCardId id, Delegate<void()> closeAction);
    void CurtainCallBack() override;

private:
    Inject<ITable> table;
    Ref<Gacha::GachaFix> newCard;
    Delegate<void()> CloseAction;
};

} // namespace k7n
