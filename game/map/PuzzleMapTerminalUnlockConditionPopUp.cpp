/*
 * Fills the popup that explains a locked terminal, naming the card that opens it and passing on
 * the way to the exchange.
 */
#include "game/map/PuzzleMapTerminalUnlockConditionPopUp.h"

#include "client/frame/TextUtil.h"
#include "client/frame/services/Cards.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"

#include <array>

namespace k7n::PuzzleMap {

REGISTER_COMPONENT(PuzzleMapTerminalUnlockConditionPopUp, QuestionPopUp, detailsText)

void PuzzleMapTerminalUnlockConditionPopUp::Open(CharacterCardId cardId, Action onExchange)
{
    PlaySE(CommonSE::Open);
    const MstCharacterCard* card = table->MstCharacterCardTable->TryFindByCharacterCardId(cardId);
    // Without a card there is nothing to exchange for, so the button is hidden and the texts stay
    // as the template has them.
    okBtn->GetNode().SetActive(card);
    if (card) {
        const std::array<StringReplaceParam, 3> words{{{"{0}", characterUtil->GetCharacterJpnName(cardId)},
                                                       {"{1}", EnumText(card->CardRarityCode)},
                                                       {"{2}", cardUtil->GetCardFullName(cardId)}}};
        textUtil->SetLabelText(detailsText, 20100002, words);
        textUtil->SetMainButtonText(cancelBtn.Get(), 20100003);
    }
    // Comes last, so that the popup opens with its texts in place.
    QuestionPopUp::Open(std::move(onExchange));
}

} // namespace k7n::PuzzleMap
