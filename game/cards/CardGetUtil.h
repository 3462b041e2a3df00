#pragma once

#include "client/frame/services/Cards.h"

#include <deque>

namespace k7n {

class ITable;
class IUserData;

class CardGetUtil final : public ICardGetUtil
{
public:
    Task<> PlayCardGetDirecting(std::vector<CharacterCardId> cardIds, OpenPopUp openCardGetPopUp,
                                Delegate<void()> onFinishCardGetDirecting) override;
    void ContinueProcess(OpenPopUp openCardGetPopUp, Delegate<void()> onFinishCardGetDirecting) override;

private:
    void PlayGachaAnimation();
    bool IsFirstCopy(const std::vector<CharacterCardId>& cardIds, std::size_t place) const;

    struct NewCard
    {
        CharacterCardId id;
        bool isNew;
    };
    std::deque<NewCard> gachaCards;
    std::deque<CharacterCardId> notGachaCardIds;

    Inject<ITable> table;
    Inject<IUserData> userData;
};

} // namespace k7n
