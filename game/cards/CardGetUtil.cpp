/*
 * Presents newly won cards one at a time, those from the gacha by its animation and the others by
 * a popup. PlayCardGetDirecting sorts them into two queues and takes the first step; each later
 * step needs another call of ContinueProcess, until both queues are empty and the finishing
 * delegate runs.
 */
#include "game/cards/CardGetUtil.h"

#include "client/frame/packs/Gacha.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "engine/core/Log.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"

namespace k7n {

Task<> CardGetUtil::PlayCardGetDirecting(std::vector<CharacterCardGetResult> cards,
                                         OpenPopUp openCardGetPopUp,
                                         Delegate<void()> onFinishCardGetDirecting)
{
    // A screen that closed in the middle leaves its cards behind.
    gachaCards.clear();
    notGachaCardIds.clear();
    // Within each queue the cards keep the order in which they came.
    for (const CharacterCardGetResult& card : cards) {
        const auto* row = table->MstCharacterCardTable->TryFindByCharacterCardId(card.CharacterCardId);
        if (!row)
            engine::LogWarning("the new card " + EnumText(card.CharacterCardId) +
                               " is unknown and isn't presented");
        else if (row->CardRouteCode == CardRouteCode::Gacha)
            gachaCards.push_back(card);
        else
            notGachaCardIds.push_back(card.CharacterCardId);
    }
    ContinueProcess(std::move(openCardGetPopUp), std::move(onFinishCardGetDirecting));
    return {};
}

// Neither delegate is stored, so each call must bring them again. With gacha cards A and B and
// another card C, four calls play A, play B, open C and finish.
void CardGetUtil::ContinueProcess(OpenPopUp openCardGetPopUp, Delegate<void()> onFinishCardGetDirecting)
{
    if (!gachaCards.empty())
        return PlayGachaAnimation();
    if (notGachaCardIds.empty())
        return onFinishCardGetDirecting();
    const CharacterCardId id = notGachaCardIds.front();
    // Taken out before the popup opens, so a call from within it finds the next card.
    notGachaCardIds.pop_front();
    openCardGetPopUp(id);
}

void CardGetUtil::PlayGachaAnimation()
{
    // The queue must not be empty here. The card is copied because pop_front destroys the
    // original.
    const CharacterCardGetResult card = gachaCards.front();
    gachaCards.pop_front();
    SceneLoaderManager::Instance->OpenGachaAnimationScene({card}, Gacha::GachaAnimationOpenType::CardGet, {});
}

} // namespace k7n
