#pragma once

#include "engine/core/Values.h"
#include "schema/enums/Cards.h"
#include "schema/enums/Characters.h"
#include "schema/messages/Player.h"

#include <array>
#include <string>

namespace k7n::Puzzle {

/// The team in play. Places: 0 the leader, 1 to 3 the members, 4 the support card. Leader skills and
/// combinations change it before the play begins; from then on it is only read.
class PuzzleParty
{
public:
    static constexpr int Places = 5;
    static constexpr int OwnCards = 4; ///< All but the support card.
    static constexpr int SupportPlace = 4;
    template <class T>
    using ForEach = std::array<T, Places>;

    struct Card
    {
        engine::Shared<CharacterCardInfo> info; ///< None for an empty place.
        CardAttributeCode attribute = CardAttributeCode::None;
        k7n::CharacterId CharacterId{};
        std::uint32_t AutoSkillCost = 100;
    };
    ForEach<Card> cards;

    // With and without the effects of skills.
    ForEach<float> Aura{};
    ForEach<float> Visual{};
    ForEach<float> Charisma{};
    ForEach<float> AuraWithoutSkillEffect{};
    ForEach<float> VisualWithoutSkillEffect{};
    ForEach<float> CharismaWithoutSkillEffect{};

    float d = 1.9F;
    float s = 0.000005F;
    float stageAttributeBonusAddition = 20;
    std::uint32_t SpSkillCost = 100;
    int combiCharaIndex = -1; ///< Who joins the leader's SP skill; -1 for nobody.
    std::string CutInFileName_Leader;

    /// How strong it is: the factor of the score.
    float Omega() const;
};

} // namespace k7n::Puzzle
