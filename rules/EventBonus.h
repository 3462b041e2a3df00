#pragma once

#include "schema/Forward.h"

#include <cstdint>

namespace k7n {

/// In which ways a card fits an event.
struct EventMatch
{
    EventMatch(const MstEventA& event, const MstCharacterCard& card);
    explicit operator bool() const { return card || character || attribute; }

    bool card;
    bool character;
    bool attribute;
};

/// By how many percent a card in the team raises what an event gives.
std::uint32_t EventBonus(const MstEventA& event, const MstCharacterCard& card);

} // namespace k7n
