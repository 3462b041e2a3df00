#pragma once

#include "client/frame/CardData.h"
#include "client/frame/services/Cards.h"
#include "schema/messages/Friends.h"

#include <array>
#include <functional>

/// What all do who put a team together, for the puzzle as well as for a story.
namespace k7n {

/// The cards of a team by their places: the leader, then the members. 0 is an empty place.
using TeamSlots = std::array<CharacterCardId, 4>;

template <class Team>
TeamSlots SlotsOf(const Team& team)
{
    return {team.TeamLeader, team.TeamMember1, team.TeamMember2, team.TeamMember3};
}
template <class Team>
void SetSlots(Team& team, const TeamSlots& slots)
{
    team.TeamLeader = slots[0];
    team.TeamMember1 = slots[1];
    team.TeamMember2 = slots[2];
    team.TeamMember3 = slots[3];
}

/// Puts a card into a place. One that the team has elsewhere changes places with the card that was there; but
/// only somebody whom `canLead` accepts becomes the leader that way.
TeamSlots PutCard(TeamSlots slots, std::size_t place, CharacterCardId chosen,
                  const std::function<bool(CharacterCardId)>& canLead);

/// What the start of a play tells of the borrowed card. One of the player's own belongs to no friend.
template <class Request>
void DescribeSupport(Request& request, const SupportCardData& card, ICardUtil& cardUtil)
{
    request.FriendNo = card.FriendInfo ? card.FriendInfo->FriendNo : engine::Text("");
    request.SupportCharacterCardId = card.CharacterCardId;
    request.SupportCharacterCardLevel = static_cast<std::uint8_t>(
        cardUtil.CalCardLv(card.CharacterCardId, card.supportCardTotalExp, card.supportCardLimitBreakCount));
    request.SupportSpSkillLevel = card.supportCardSpSkillLevel;
    request.SupportAutoSkillLevel = card.supportCardAutoSkillLevel;
    request.SupportCombinationLevel = card.supportCardCombinationLevel;
    request.SupportRevisionRank = card.supportCardRevisionRank;
}

} // namespace k7n
