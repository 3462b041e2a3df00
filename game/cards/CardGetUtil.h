/*
 * Declares the service that presents new cards step by step; its queues carry what is left from
 * one call of ContinueProcess to the next.
 */
#pragma once

#include "client/frame/services/Cards.h"
#include "schema/messages/Cards.h"

#include <deque>

namespace k7n {

class ITable;

class CardGetUtil final : public ICardGetUtil
{
public:
    Task<> PlayCardGetDirecting(std::vector<CharacterCardGetResult> cards, OpenPopUp openCardGetPopUp,
                                Delegate<void()> onFinishCardGetDirecting) override;
    void ContinueProcess(OpenPopUp openCardGetPopUp, Delegate<void()> onFinishCardGetDirecting) override;

private:
    void PlayGachaAnimation();

    // Emptied completely before a popup from the other queue opens.
    std::deque<CharacterCardGetResult> gachaCards;
    std::deque<CharacterCardId> notGachaCardIds;

    Inject<ITable> table;
};

} // namespace k7n
