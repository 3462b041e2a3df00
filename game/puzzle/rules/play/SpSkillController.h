#pragma once

#include "engine/core/Delegate.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"
#include "game/puzzle/rules/party/Skills.h"
#include "game/puzzle/rules/play/Part.h"

namespace k7n::Puzzle {

/// The leader's skill and the SP that charge it. A full gauge waits until the player taps it, or fires at
/// once; what comes meanwhile is lost.
class SpSkillController final : public Part
{
public:
    using Part::Part;

    void Init(const SpSkillSet& skills, float cost, float newSpCostCoef);

    float sp = 0;
    float spMax = 100;
    float spCostCoef = 1; ///< The stage's, for what blocks give.
    SpSkillSet skills;
    bool isReady = false; ///< The gauge is full, and the skill waits or works.
    bool inSkillAnimation = false;
    std::uint32_t skillActivatedCount = 0;
    // As the player has set it.
    bool isAutoActivation = false;
    bool isCutInOnce = false;

    void AddSp(float addition, bool playRiseParticle = true);
    /// For the end of the turn.
    void StoreSessionSp(float addition) { session_sp += addition; }
    void AddSessionSpAll();
    bool IsExpectedToReachMax() const { return !isReady && sp + session_sp * spCostCoef >= spMax; }

    bool CanActivate() const;
    Task<> ActivateSpSkill();

    /// Some colours come more often for a while.
    bool ShowerIsActive = false;
    float GetShowerRate(PieceColor color) const;

    /// While no move is left, SP rise by themselves.
    void StartAutoSpIncrease();
    void StopAutoSpIncrease();
    bool IsAutoSpAddActive = false;
    /// Not while a story is told.
    bool IsAutoSpAddShown() const;

    engine::Event<> rose; ///< So much that it shows.
    engine::Event<> activated;

private:
    void PlayReadyAnimation();
    Task<> Use();
    Task<> PlayVoices();
    Task<> UseAdditionalSkill();
    Task<> RaiseSp();

    // SpSkillEffects.cpp
    void Apply(const SpSkill& skill);
    void MakeSpecialPieces(PieceId id, int count);
    Task<> StartShower(int flags, int percent, int seconds);

    float session_sp = 0;
    int showerFlag = 0; ///< A bit for each colour.
    int showerPercent = 0;
    std::optional<engine::CancellationSource> autoSpAddCts;
};

} // namespace k7n::Puzzle
