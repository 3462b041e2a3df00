/*
 * Names the app's colour gradients and gives access to their colours. Each value of GradientType
 * lies behind a marker for its number of colours, and GradientUtil uses the distance from that
 * marker to find the colours and the name. A caller picks the lookup that fits the kind and gets
 * null from the other one. The order of the values is thus tied to the tables in the source file,
 * and both have to change together.
 */
#pragma once

#include "engine/math/Math.h"

#include <cstdint>
#include <string_view>

namespace k7n {

// The fixed underlying type lets the class below take it by value without the full definition.
enum class CharacterId : std::uint32_t;

/// The named gradients. The first bits tell how many colours one has.
enum class GradientType : std::uint32_t
{
    None = 0,
    // A marker, not a gradient: the values after it count up from 0x1001.
    TwoColor = 0x1000,
    Sun,
    Moon,
    Star,
    AllAttributes,
    SupportStar,
    x2,
    UserRankGauge_2color,
    LevelExpGauge,
    StoryLevelExpGauge,
    OKButton,
    MoneyButton2,
    ListButton,
    WhiteButton,
    WindowGrade,
    UtilPopUpWindow,
    ScoreE,
    ScoreD,
    ScoreC,
    ScoreB,
    ScoreA,
    ScoreS,
    ScoreSS,
    SPGauge_Sun,
    SPGauge_Moon,
    SPGauge_Star,
    SPGauge_AllAttribute,
    ComboBg_Sun,
    ComboBg_Moon,
    ComboBg_Star,
    ComboBg_AllAttribute,
    MazeBase_AllAttribute,
    MazeBase_sun,
    MazeBase_moon,
    MazeBase_star,
    MazeFrame_AllAttribute,
    MazeFrame_sun,
    MazeFrame_moon,
    MazeFrame_star,
    ssssssfefe,
    TagOsusume,
    TagSale,
    TagTimelimit,
    EventBonus,
    Notification_mission,
    Notification_work,
    Notification_news,
    ListSquareButton,
    MoneyButton2overlay,
    ItemRare_none,
    ItemRare_S,
    ItemRare_M,
    ItemRare_L,
    Rare_SSR,
    Rare_SR,
    Rare_R,
    // Skill_1 to Skill_21 must stay together and in order, since GetSkillGradient computes them
    // from the character's number.
    Skill_1,
    Skill_2,
    Skill_3,
    Skill_4,
    Skill_5,
    Skill_6,
    Skill_7,
    Skill_8,
    Skill_9,
    Skill_10,
    Skill_11,
    Skill_12,
    Skill_13,
    Skill_14,
    Skill_15,
    Skill_16,
    Skill_17,
    Skill_18,
    Skill_19,
    Skill_20,
    Skill_21,
    LinesMain,
    LinesSelf,
    LinesMob,
    ItemRare_spin,
    MazeBase_basis,
    Puzzle_dimmer,
    CoinStage,
    // Starts the count anew, so the first gradient of this kind is 0x10001.
    ThreeColor = 0x10000,
    OkButton,
    NormalButton,
    MoneyButton,
    HighLightButton,
    EviButton,
    SpinFrame,
    Diagonai_AllAttribute,
    Diagonai_sun,
    Diagonai_moon,
    Diagonai_star,
    Horizontal_AllAttribute,
    Horizontal_sun,
    Horizontal_moon,
    Horizontal_star,
    UserRankGauge_3color,
    AutoSkill_score_up,
    AutoSkill_combo_bonus,
    AutoSkill_damage_guard,
    AutoSkill_sun_shower,
    AutoSkill_moon_shower,
    AutoSkill_star_shower,
    AutoSkill_replace,
    AutoSkill_boost,
    Diagonai_scoreUPx2,
    Horizontal__scoreUPx2,
    CP_tag_Puzzule,
    CP_tag_Staff,
    CP_tag_Spin,
    AutoSkill_noskill,
    // This marker and the two after it have no gradients behind them; both lookups return null for
    // them.
    FourColor = 0x100000,
    FiveColor = 0x1000000,
    SixColor = 0x10000000,
};

/// From left to right, or from top to bottom.
struct TwoColorsGradient
{
    engine::Color LeftColor;
    engine::Color RightColor;
};
struct ThreeColorsGradient
{
    engine::Color LeftColor;
    engine::Color CenterColor;
    engine::Color RightColor;
};

class GradientUtil
{
public:
    /// None for a value of another kind.
    static const TwoColorsGradient* GetTwoColorsGradient(GradientType type);
    // Null likewise when the value isn't one of three colours.
    static const ThreeColorsGradient* GetThreeColorsGradient(GradientType type);
    /// Empty for a value that stands for no gradient.
    static std::string_view GetName(GradientType type);
    /// The gradient behind a character's skill.
    static GradientType GetSkillGradient(CharacterId character);
};

} // namespace k7n
