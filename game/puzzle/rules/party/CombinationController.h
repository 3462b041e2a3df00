#pragma once

#include "game/puzzle/rules/party/PuzzleParty.h"

namespace k7n {
class ITable;
}

namespace k7n::Puzzle {

/// Cards that name each other's characters as partners are stronger together, and the leader's partner joins
/// his skill.
class CombinationController
{
public:
    struct CardCombiInfo
    {
        CharacterId characterId{};
        CharacterId combiCharacterId{};
        std::uint32_t effect = 0; ///< 1 aura, 2 visual, 3 charisma.
        float percent = 0;
        CardRarityCode rarity{};
    };
    using Infos = PuzzleParty::ForEach<CardCombiInfo>;

    /// After the leader skills: it multiplies what they have raised.
    static void Init(PuzzleParty& party, const ITable& table);
    static void Apply(PuzzleParty& party, const Infos& infos);
};

} // namespace k7n::Puzzle
