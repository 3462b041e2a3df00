/*
 * Seeds the generator from the server's seed and a count per player that rises with each Luck.
 */
#include "sandbox/game/Luck.h"

namespace k7n::sandbox {

Luck::Luck(const Call& call, Player& player)
{
    std::seed_seq seeds{call.seed, ++player.counts["luck"]};
    source.seed(seeds);
}

std::uint32_t Luck::Below(std::uint32_t limit)
{
    return std::uniform_int_distribution<std::uint32_t>(0, limit - 1)(source);
}

} // namespace k7n::sandbox
