#pragma once

#include "schema/Forward.h"
#include "schema/enums/Items.h"

#include <cstdint>
#include <map>

namespace k7n::sandbox {

struct Call;
struct Player;

/// Sees what a call changes in a player's belongings, and tells the missions that count it.
class MissionWatch
{
public:
    MissionWatch(const Call& call, Player& player);
    void TellMissions() const;

private:
    void CompareItems() const;

    const Call& call;
    Player& player;
    std::map<ItemId, std::uint32_t> items;
};

} // namespace k7n::sandbox
