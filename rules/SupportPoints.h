#pragma once

#include "schema/Forward.h"

#include <cstdint>

namespace k7n {

/// What a play with a lent card brings to the player, and to the card's owner.
std::uint32_t SupportPt(const MstConstant& constant, FriendStatus ownerStatus);

} // namespace k7n
