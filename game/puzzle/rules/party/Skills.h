#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

namespace k7n::Puzzle {

/// What the numbers of a skill mean is told by its kind.
using SkillValues = std::array<int, 6>;

/// What a leader's skill does: the number of its effect in master data.
enum class SpSkillType : std::int32_t
{
    None = 0,
    PieceUp = 1,
    PieceUpAttribute,
    ChangePieceRandom,
    ChangePieceAttribute,
    AbnormalToCoin, ///< Does nothing, like `TouchPieceChange` and `RecoverPiece`.
    EraseCoin,
    MakeCombo,
    ScoreGet,
    ChargeAuto,
    ChangeUnit,
    ChangeUnitAttribute,
    TouchPieceChange,
    ContinueCombo,
    GetLife,
    ErasePiece,
    ErasePieceTwin,
    ErasePieceAttribute,
    ChangePiece,
    PieceToCoin,
    ErasePieceRandom,
    RecoverCurrent,
    RecoverSleep,
    EraseGlass,
    MakeBomb,
    MakeArrowH,
    MakeArrowV,
    MakeArrowRandom,
    RecoverPiece
};

struct SpSkill
{
    SpSkillType SkillType = SpSkillType::None;
    SkillValues values{};
    std::string Description;
    std::string IconFileName;
    std::uint32_t ComboCount = 0; ///< Given when it is used.
};

/// What a partner adds to the leader's skill.
struct AdditionalSpSkill : SpSkill
{
    float AdditionalSpStartTime = 0; ///< Seconds after the leader's.
};

/// The leader's skill with all that belongs to it: a partner may replace it or add to it.
struct SpSkillSet
{
    SpSkill spSkill;
    std::optional<AdditionalSpSkill> additionalSpSkill;
    float supportVoiceStartTime = 0; ///< Seconds until the partner speaks.
    // Of the cut-in.
    int animationEndMilliSec = 4000;
    int combiAnimationStartMilliSec = 0;
};

/// What a card does by itself when its gauge is full, likewise.
enum class PassiveSkillType : std::int32_t
{
    None = 0,
    Score = 1,
    ComboBonus,
    SunShower,
    MoonShower,
    StarShower,
    Recovery,
    DamageGuard,
    Recast,
    Haste,
    Repeat
};

struct PassiveSkill
{
    PassiveSkillType passiveSkillType = PassiveSkillType::None;
    SkillValues values{};
    std::string skillName;
    std::string iconFileName; ///< The card.
    std::string SkillIconFileName;
};

} // namespace k7n::Puzzle
