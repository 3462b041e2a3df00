#pragma once

#include "client/frame/CardData.h"

namespace k7n {

class IUserData;

/// A card as its owner has raised it. One that nobody owns is fresh.
struct CardNumbers
{
    CharacterCardId id{};
    bool hasOwner = false;
    bool isOwn = false; ///< The player's.
    std::uint32_t totalExp = 0;
    std::uint32_t storyExp = 0;
    RevisionRank revisionRank{};
    LimitBreakCount limitBreakCount{};
    k7n::SpSkillLevel spSkillLevel = k7n::SpSkillLevel::One;
    k7n::AutoSkillLevel autoSkillLevel = k7n::AutoSkillLevel::One;
    k7n::CombinationLevel combinationLevel = k7n::CombinationLevel::One;
};
/// The class of the data tells whose numbers count.
CardNumbers NumbersOf(const CardData& data, const IUserData& userData);

} // namespace k7n
