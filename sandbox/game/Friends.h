#pragma once

#include "sandbox/game/Features.h"
#include "schema/messages/Friends.h"

namespace k7n::sandbox {

/// The other inhabitants of the sandbox: players whom nobody plays. They come once, with the first real one.
void SettleNeighbours(const Call& call);
/// Some of them follow whoever comes.
void GreetByNeighbours(const Call& call, Player& player);

bool IsNeighbour(const Player& player);

/// A player as another one sees him.
FriendInfo SeenBy(const Call& call, const Player& other, const Player& player);

/// Support points for a play with a lent card, to the player and to the card's owner.
void RewardSupport(const Call& call, Player& player, const PuzzleStartInParam& play,
                   RewardCategoryInfo& changed);
/// What a player's own cards have earned since the last time: it is his now.
struct SupportEarnings
{
    std::uint32_t rentals = 0;
    std::uint32_t points = 0;
};
SupportEarnings CollectSupportEarnings(Player& player);

/// All to whom the player has a relation, and the neighbours as recommendations.
engine::List<engine::Shared<FriendInfo>> FriendsOf(const Call& call, const Player& player);

} // namespace k7n::sandbox
