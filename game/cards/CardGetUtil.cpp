#include "game/cards/CardGetUtil.h"

#include "client/frame/packs/Gacha.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Log.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"

#include <algorithm>

namespace k7n {

/// The player's data know the cards by now: those that were new have as many spare copies as came after them.
bool CardGetUtil::IsFirstCopy(const std::vector<CharacterCardId>& cardIds, std::size_t place) const
{
    const CharacterCardId id = cardIds[place];
    const auto at = cardIds.begin() + static_cast<std::ptrdiff_t>(place);
    if (std::find(cardIds.begin(), at, id) != at)
        return false;
    const auto owned = userData->UserCharacterCardTable->FindById(id);
    const auto copies = static_cast<std::uint32_t>(std::count(at, cardIds.end(), id));
    return !owned || owned->DuplicatedCardCount < copies;
}

Task<> CardGetUtil::PlayCardGetDirecting(std::vector<CharacterCardId> cardIds, OpenPopUp openCardGetPopUp,
                                         Delegate<void()> onFinishCardGetDirecting)
{
    // A screen that closed in the middle leaves its cards behind.
    gachaCards.clear();
    notGachaCardIds.clear();
    for (std::size_t i = 0; i < cardIds.size(); ++i) {
        const auto* card = table->MstCharacterCardTable->TryFindByCharacterCardId(cardIds[i]);
        if (!card)
            engine::LogWarning("the new card " + EnumText(cardIds[i]) + " is unknown and isn't presented");
        else if (card->CardRouteCode == CardRouteCode::Gacha)
            gachaCards.push_back({cardIds[i], IsFirstCopy(cardIds, i)});
        else
            notGachaCardIds.push_back(cardIds[i]);
    }
    ContinueProcess(std::move(openCardGetPopUp), std::move(onFinishCardGetDirecting));
    return {};
}

void CardGetUtil::ContinueProcess(OpenPopUp openCardGetPopUp, Delegate<void()> onFinishCardGetDirecting)
{
    if (!gachaCards.empty())
        return PlayGachaAnimation();
    if (notGachaCardIds.empty())
        return onFinishCardGetDirecting();
    const CharacterCardId id = notGachaCardIds.front();
    notGachaCardIds.pop_front();
    openCardGetPopUp(id);
}

void CardGetUtil::PlayGachaAnimation()
{
    const NewCard card = gachaCards.front();
    gachaCards.pop_front();
    SceneLoaderManager::Instance->OpenGachaAnimationScene(
        {CharacterCardGetResult{.CharacterCardId = card.id, .IsNew = card.isNew}},
        Gacha::GachaAnimationOpenType::CardGet, {});
}

} // namespace k7n
