/*
 * Opens a window with one card marked as new, and on closing runs the caller's action before it
 * starts to leave.
 */
#include "client/ui/illust/CardGetAnimationController.h"

#include "client/ui/illust/GachaFix.h"
#include "schema/ITable.h"

namespace k7n {

REGISTER_COMPONENT(CardGetAnimationController, PopUpBase, newCard)

void CardGetAnimationController::SetUp(CharacterCardId id, Delegate<void()> closeAction)
{
    CloseAction = std::move(closeAction);
    GetNode().SetActive(true);
    newCard->Init(Gacha::GachaResultData::Of(*table, id, true));
    OpenWindow().Forget();
}

void CardGetAnimationController::CurtainCallBack()
{
    // Keeps a repeated close from running the action again during the leaving.
    if (IsLeaving())
        return;
    CloseAction();
    Leave().Forget();
}

} // namespace k7n
