#pragma once

#include "engine/core/Values.h"
#include "game/puzzle/rules/party/Skills.h"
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
        PassiveSkill autoSkill; ///< The support card has none.
        std::string CutInFileName;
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
    SpSkillSet skills;
    int combiCharaIndex = -1; ///< Who joins the leader's SP skill; -1 for nobody.

    /// How strong it is: the factor of the score.
    float Omega() const;

    // Leader skills add to what the cards have by themselves; `All` means every card.
    void RaiseAura(CardAttributeCode attribute, float percent);
    void RaiseVisual(CardAttributeCode attribute, float percent);
    void RaiseCharisma(CardAttributeCode attribute, float percent);
    /// No cost falls below 1.
    void CutAutoSkillCost(CardAttributeCode attribute, std::uint32_t value);
    void CutSpSkillCost(CardAttributeCode attribute, std::uint32_t value);

    // Combinations multiply what a card has by then.
    void RaiseSingleAura(std::size_t index, float percent);
    void RaiseSingleVisual(std::size_t index, float percent);
    void RaiseSingleCharisma(std::size_t index, float percent);
    /// Only a leader who masters his skill lets somebody join.
    void SetSpSkillCombiCharacter(int index);

    const Card* CombiCard() const
    {
        return combiCharaIndex > 0 ? &cards[static_cast<std::size_t>(combiCharaIndex)] : nullptr;
    }
    k7n::CharacterId GetCombiCharacterId() const
    {
        return CombiCard() ? CombiCard()->CharacterId : k7n::CharacterId{};
    }
    std::string GetCombiCharaCutInFileName() const { return CombiCard() ? CombiCard()->CutInFileName : ""; }

private:
    using Params = ForEach<float>;
    void Raise(Params& params, const Params& base, CardAttributeCode attribute, float percent);
};

} // namespace k7n::Puzzle
