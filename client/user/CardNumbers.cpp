/*
 * Gathers a card's growth numbers from one of two sources: the support card data itself, or the
 * player's own card table, looked up by card id. Without either the defaults stay, which stand for
 * a fresh card.
 */
#include "client/user/CardNumbers.h"

#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/messages/Player.h"

namespace k7n {

CardNumbers NumbersOf(const CardData& data, const IUserData& userData)
{
    CardNumbers numbers{.id = data.CharacterCardId};
    // Support data brings its numbers along, so no table is asked. isOwn stays false and storyExp
    // 0.
    if (const auto* support = dynamic_cast<const SupportCardData*>(&data)) {
        numbers.hasOwner = true;
        numbers.totalExp = support->supportCardTotalExp;
        numbers.revisionRank = support->supportCardRevisionRank;
        numbers.limitBreakCount = support->supportCardLimitBreakCount;
        numbers.spSkillLevel = support->supportCardSpSkillLevel;
        numbers.autoSkillLevel = support->supportCardAutoSkillLevel;
        numbers.combinationLevel = support->supportCardCombinationLevel;
        return numbers;
    }
    // These are shown as they are when somebody gets them.
    const bool isFresh = dynamic_cast<const GachaCardData*>(&data) ||
                         dynamic_cast<const GachaResultCardData*>(&data) ||
                         dynamic_cast<const PresentBoxCardData*>(&data);
    // A fresh card skips the lookup, so it keeps its start values even when the player already has
    // a raised one.
    const auto own = isFresh ? nullptr : userData.UserCharacterCardTable->FindById(data.CharacterCardId);
    if (!own)
        return numbers;
    numbers.hasOwner = numbers.isOwn = true;
    numbers.totalExp = own->CardLevelTotalExp;
    numbers.storyExp = own->CardStoryLevelTotalExp;
    numbers.revisionRank = own->RevisionRank;
    numbers.limitBreakCount = own->LimitBreakCount;
    numbers.spSkillLevel = own->SpSkillLevel;
    numbers.autoSkillLevel = own->AutoSkillLevel;
    numbers.combinationLevel = own->CombinationLevel;
    return numbers;
}

} // namespace k7n
