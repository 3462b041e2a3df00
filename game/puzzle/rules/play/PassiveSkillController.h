#pragma once

#include "engine/core/Delegate.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"
#include "game/puzzle/rules/party/PuzzleParty.h"
#include "game/puzzle/rules/play/Part.h"

#include <array>

namespace k7n::Puzzle {

/// The automatic skills of the leader and the members. Deleted pieces charge those whose card has their
/// attribute; a full one works by itself, for some seconds or at once, and begins anew.
class PassiveSkillController final : public Part
{
public:
    using Part::Part;

    struct PassiveSkillIcon
    {
        PassiveSkill skill;
        CardAttributeCode attribute = CardAttributeCode::None;
        int cost = 100; ///< 0 for one that never works.
        float skillPoint = 0;
        const PassiveSkill* active = nullptr; ///< Its own, or the one that it repeats.
        bool IsActivated() const { return active != nullptr; }
    };
    using Icons = std::array<PassiveSkillIcon, PuzzleParty::OwnCards>;

    void Init(const PuzzleParty& party);
    const Icons& PassiveSkillIcons() const { return icons; }

    /// A deleted block gives as many points as it has pieces, a piece of its own one.
    void AddPoint(PieceColor color, float point);
    void ChargeAutoSkill(int addition);

    // What the active ones change.

    int AddBonusScore(int score) const;
    float ComboBonusPSCoeff() const;
    bool ShowerIsActive() const;
    float GetShowerRate(PieceColor color) const;
    bool IsTargetSkillContinued(PassiveSkillType type) const;

    engine::Event<int> activated; ///< By its place.

private:
    void AddSkillPoint(std::size_t order, float point);
    Task<> ActivateSkill(std::size_t order);
    Task<> Use(std::size_t order);
    const PassiveSkill* ChooseRepeated(std::size_t order);
    template <class F>
    void VisitActive(PassiveSkillType type, F visit) const;

    Icons icons;
};

} // namespace k7n::Puzzle
