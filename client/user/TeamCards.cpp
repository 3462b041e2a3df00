/*
 * Puts a card into a team without ever having it there twice.
 */
#include "client/user/TeamCards.h"

#include <algorithm>

namespace k7n {

TeamSlots PutCard(TeamSlots slots, std::size_t place, CharacterCardId chosen,
                  const std::function<bool(CharacterCardId)>& canLead)
{
    const CharacterCardId before = slots[place];
    const auto old = std::ranges::find(slots, chosen);
    if (chosen != CharacterCardId{} && old != slots.end()) {
        // With {5, 7, 0, 0}, putting 5 into place 1 gives {7, 5, 0, 0} if 7 can lead, otherwise
        // {0, 5, 0, 0}.
        const bool stays = old != slots.begin() || (before != CharacterCardId{} && canLead(before));
        *old = stays ? before : CharacterCardId{};
    }
    slots[place] = chosen;
    return slots;
}

} // namespace k7n
