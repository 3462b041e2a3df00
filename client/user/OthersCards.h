#pragma once

#include "client/frame/CardData.h"
#include "schema/messages/Friends.h"

namespace k7n {

/// Another player's card as icons show it, with that player's numbers; an empty place when there is none.
template <std::derived_from<SupportCardData> T = NotShowAttributeSupportCardData>
Own<T> CardOfOther(const engine::Shared<SupportCardInfo>& info, engine::Shared<FriendInfo> owner)
{
    auto card = engine::New<T>(info ? info->CharacterCardId : CharacterCardId{});
    card->FriendInfo = std::move(owner);
    if (!info)
        return card;
    card->supportCardTotalExp = info->TotalExp;
    card->supportCardRevisionRank = info->RevisionRank;
    card->supportCardLimitBreakCount = info->LimitBreakCount;
    card->supportCardSpSkillLevel = info->SpSkillLevel;
    card->supportCardAutoSkillLevel = info->AutoSkillLevel;
    card->supportCardCombinationLevel = info->CombinationLevel;
    return card;
}

} // namespace k7n
