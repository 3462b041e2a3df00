#pragma once

#include "client/ui/QuestionPopUp.h"
#include "schema/enums/Cards.h"

namespace engine {
class Label;
}

namespace k7n {
class ICardUtil;
class ICharacterUtil;
class ITable;
class ITextUtil;
} // namespace k7n

namespace k7n::PuzzleMap {

/// Why a terminal is locked: a character's opens with his first card, which can be had at the exchange. An
/// event's is over; for it, and for a card that there isn't, the template says all.
class PuzzleMapTerminalUnlockConditionPopUp : public QuestionPopUp
{
    COMPONENT(PuzzleMapTerminalUnlockConditionPopUp)

public:
    void Open(CharacterCardId cardId, Action onExchange);

private:
    Inject<ITable> table;
    Inject<ICardUtil> cardUtil;
    Inject<ICharacterUtil> characterUtil;
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> detailsText;
};

} // namespace k7n::PuzzleMap
