/*
 * Turns a gradient's enumeration value into its colours or its name by position in two constant
 * tables, one for two colours and one for three. The public lookups go through FindTwo and
 * FindThree, which share Find: it subtracts the marker value that opens a kind and uses the rest
 * as an index. The tables carry no enumeration values themselves, so an entry's place is its key.
 * Adding, removing or moving one has to be done at the same place in the enumeration, or later
 * values show the wrong colours and names. Nothing here changes at run time.
 */
#include "client/frame/GradientUtil.h"

#include <array>

namespace k7n {

namespace {

// One table row. Being a template, it lets the same Find serve both kinds of gradient. Two and
// Three fill it by position, so the order of its fields matters.
template <class T>
struct Named
{
    // Views a string literal from the tables, so it stays valid for the whole run and GetName can
    // hand it out without a copy.
    std::string_view name;
    T gradient;
};

// Builds a row at compile time. The one alpha goes to both ends and is opaque when left out:
// MazeBase_sun passes 0.8157F, so its left and right colours are equally see-through.
constexpr Named<TwoColorsGradient> Two(std::string_view name, std::uint32_t left, std::uint32_t right,
                                       float alpha = 1)
{
    using engine::Color;
    return {name, {Color::FromRgb(left, alpha), Color::FromRgb(right, alpha)}};
}

// The same for three colours, again with one alpha for all of them. A flat colour is written by
// repeating it, as AutoSkill_boost does.
constexpr Named<ThreeColorsGradient> Three(std::string_view name, std::uint32_t left, std::uint32_t center,
                                           std::uint32_t right, float alpha = 1)
{
    using engine::Color;
    return {name, {Color::FromRgb(left, alpha), Color::FromRgb(center, alpha), Color::FromRgb(right, alpha)}};
}

// In the order of the enumeration, from its first value of each kind on.
// clang-format off
constexpr std::array twoColors{
    Two("Sun", 0xFF90E6, 0xFF456C),
    Two("Moon", 0x6FF6F4, 0x3B80FE),
    Two("Star", 0xFFF221, 0x25CF64),
    Two("AllAttributes", 0x229FFF, 0xFF58FD),
    Two("SupportStar", 0xFFF221, 0x25CF64),
    Two("x2", 0xA0A0F5, 0x629AE5),
    Two("UserRankGauge_2color", 0xE662CA, 0x6A83F7),
    Two("LevelExpGauge", 0xFF8978, 0xFF4B94),
    Two("StoryLevelExpGauge", 0x5FD0B9, 0x98DEFF),
    Two("OKButton", 0x229FFF, 0xFF58FD),
    Two("MoneyButton2", 0xFF954E, 0xFF589F),
    Two("ListButton", 0x6883FF, 0xBB62FF),
    Two("WhiteButton", 0xD5D5FF, 0xEBEBFF),
    Two("WindowGrade", 0x7784FF, 0xB767F5),
    Two("UtilPopUpWindow", 0x14142B, 0x2C2963),
    Two("ScoreE", 0xD3AFFF, 0xA87EFF),
    Two("ScoreD", 0xAFCBFF, 0x7E9CFF),
    Two("ScoreC", 0xAFEFFF, 0x51D1F6),
    Two("ScoreB", 0xB8E68F, 0x6FDF6F),
    Two("ScoreA", 0xFFAFCD, 0xFF7EAF),
    Two("ScoreS", 0xFFE9AF, 0xFFC274),
    Two("ScoreSS", 0xFFA1F9, 0x54E9FF),
    Two("SPGauge_Sun", 0xFFABE2, 0xED5558),
    Two("SPGauge_Moon", 0x5CD9FF, 0x4379D3),
    Two("SPGauge_Star", 0xF2DE38, 0x37B365),
    Two("SPGauge_AllAttribute", 0x229FFF, 0xFF58FD),
    Two("ComboBg_Sun", 0xFF7171, 0xFFB8F9),
    Two("ComboBg_Moon", 0x468CF4, 0x50D3FB),
    Two("ComboBg_Star", 0x3ED08A, 0xFFE13E),
    Two("ComboBg_AllAttribute", 0xFF8ADF, 0x68BDFF),
    Two("MazeBase_AllAttribute", 0x112E46, 0x3F1B3F, 0.8157F),
    Two("MazeBase_sun", 0x3A1D41, 0x411F1F, 0.8157F),
    Two("MazeBase_moon", 0x1B324F, 0x222754, 0.8157F),
    Two("MazeBase_star", 0x253022, 0x223024, 0.8157F),
    Two("MazeFrame_AllAttribute", 0x448CCA, 0xC562C5, 0.8431F),
    Two("MazeFrame_sun", 0x984FB4, 0xBE5564, 0.8431F),
    Two("MazeFrame_moon", 0x4B88B7, 0x5261C3, 0.8431F),
    Two("MazeFrame_star", 0x7C8051, 0x4A7652, 0.8431F),
    Two("ssssssfefe", 0xFFFFFF, 0xFFFFFF),
    Two("TagOsusume", 0x6F59F0, 0x229FFF),
    Two("TagSale", 0x229FFF, 0x1ED3E8),
    Two("TagTimelimit", 0xFF6991, 0xFF58FD),
    Two("EventBonus", 0xFFAD39, 0xFF7461),
    Two("Notification_mission", 0xC569FF, 0x6F59F0),
    Two("Notification_work", 0x55A9FF, 0x6F59F0),
    Two("Notification_news", 0x64EF88, 0x6F59F0),
    Two("ListSquareButton", 0xB066FF, 0x717FFF),
    Two("MoneyButton2overlay", 0xEF7F42, 0xDA5F7B),
    Two("ItemRare_none", 0xAAAEF7, 0x7059F0),
    Two("ItemRare_S", 0xBFD8DA, 0x90B2D0),
    Two("ItemRare_M", 0xF9DF77, 0xF3AE5A),
    Two("ItemRare_L", 0x1CB9FF, 0xFF60E7),
    Two("Rare_SSR", 0x1CB9FF, 0xFF60E7),
    Two("Rare_SR", 0xF9DF77, 0xF3AE5A),
    Two("Rare_R", 0xBFD8DA, 0x90B2D0),
    Two("Skill_1", 0xB22222, 0xB93939),
    Two("Skill_2", 0xA2CF76, 0x7DA852),
    Two("Skill_3", 0xFFCF61, 0xFFBF2C),
    Two("Skill_4", 0xFF5DB5, 0xE7268E),
    Two("Skill_5", 0xBF7AFA, 0xA553EB),
    Two("Skill_6", 0xFFA353, 0xFE8A23),
    Two("Skill_7", 0x6495ED, 0x6495EC),
    Two("Skill_8", 0x8BCCD6, 0x8BCCD6),
    Two("Skill_9", 0xE9DC69, 0xE9DD69),
    Two("Skill_10", 0x9A98C1, 0x9B98C1),
    Two("Skill_11", 0x3F60BE, 0x3F60BE),
    Two("Skill_12", 0xC437BC, 0xC436BC),
    Two("Skill_13", 0xE04D21, 0xE04E21),
    Two("Skill_14", 0x388138, 0x398138),
    Two("Skill_15", 0xDF507F, 0xDF507F),
    Two("Skill_16", 0xF09C65, 0xF09C66),
    Two("Skill_17", 0x7043BB, 0x7043BC),
    Two("Skill_18", 0x61C892, 0x61C892),
    Two("Skill_19", 0x13BFFC, 0x13BFFC),
    Two("Skill_20", 0x5E76BC, 0x5E76BC),
    Two("Skill_21", 0xDE7DF3, 0xDE7DF3),
    Two("LinesMain", 0x6883FF, 0xBB62FF),
    Two("LinesSelf", 0xDB74FD, 0x8893FE),
    Two("LinesMob", 0x4C5589, 0x757CB9),
    Two("ItemRare_spin", 0xF6A3EF, 0xC09BF8),
    Two("MazeBase_basis", 0x101017, 0x101017, 0.6F),
    Two("Puzzle_dimmer", 0x0A0A29, 0x0A0A29, 0.349F),
    Two("CoinStage", 0xFFBB29, 0xFFBB29),
};
// Row 0 belongs to the value right after ThreeColor, so the 29 rows run from OkButton to
// AutoSkill_noskill. OkButton here and OKButton among the two-coloured ones differ in case alone,
// yet are separate gradients with separate values.
constexpr std::array threeColors{
    Three("OkButton", 0x229FFF, 0x229FFF, 0xFF58FD),
    Three("NormalButton", 0x5C5C81, 0x7979A8, 0x7979A8),
    Three("MoneyButton", 0xFC6B92, 0x2A2A2A, 0xF2B322),
    Three("HighLightButton", 0xB06AF7, 0x6A83F7, 0x6A83F7),
    Three("EviButton", 0xFFFFFF, 0xCDCDFF, 0xCDCDFF),
    Three("SpinFrame", 0x8490FE, 0xC378FE, 0xFEA687),
    Three("Diagonai_AllAttribute", 0xAD6399, 0xDA72FF, 0x68C0FF, 0.7059F),
    Three("Diagonai_sun", 0xC865C1, 0xC865C1, 0xC865C1, 0.7059F),
    Three("Diagonai_moon", 0x0082E0, 0x0082E0, 0x0082E0, 0.7059F),
    Three("Diagonai_star", 0x55B533, 0x54B532, 0x54B532, 0.7059F),
    Three("Horizontal_AllAttribute", 0x4D83FD, 0x4D83FD, 0xBF8AFF, 0.5882F),
    Three("Horizontal_sun", 0xFFB0FA, 0xFFB0FA, 0xFFB0FA, 0.5882F),
    Three("Horizontal_moon", 0x468CF4, 0x478CF4, 0x478CF4, 0.5882F),
    Three("Horizontal_star", 0x89CD5A, 0x89CD5A, 0x89CD5A, 0.5882F),
    Three("UserRankGauge_3color", 0xC867FF, 0x6790FF, 0x4EF8DA),
    Three("AutoSkill_score_up", 0xEE8FEB, 0xEE8FEB, 0xEE8FEB),
    Three("AutoSkill_combo_bonus", 0xFE844E, 0xFE844E, 0xFE844E),
    Three("AutoSkill_damage_guard", 0x3CD588, 0x3CD588, 0x3CD588),
    Three("AutoSkill_sun_shower", 0xFF719C, 0xFF719C, 0xFF719C),
    Three("AutoSkill_moon_shower", 0x468CF4, 0x468CF4, 0x468CF4),
    Three("AutoSkill_star_shower", 0xB3CF52, 0xB3CF52, 0xB3CF52),
    Three("AutoSkill_replace", 0x9C59F0, 0x9C59F0, 0x9C59F0),
    Three("AutoSkill_boost", 0xE7C129, 0xE7C129, 0xE7C129),
    Three("Diagonai_scoreUPx2", 0xFFFFFF, 0xFFFFFF, 0xFFFFFF, 0.7059F),
    Three("Horizontal__scoreUPx2", 0x776EE7, 0x776EE7, 0x776EE7, 0.7059F),
    Three("CP_tag_Puzzule", 0xF773FC, 0x7248FF, 0x50D4FF),
    Three("CP_tag_Staff", 0x7EC4FF, 0xC099FB, 0xE466F7),
    Three("CP_tag_Spin", 0xFF76ED, 0xFE97B5, 0xFFAF6E),
    Three("AutoSkill_noskill", 0x3F3D5E, 0x3F3D5E, 0x3F3D5E),
};
// clang-format on

template <class T>
const typename T::value_type* Find(const T& gradients, GradientType kind, GradientType type)
{
    // The marker itself has no row, hence the 1: Moon is 0x1002, and 0x1002 - 0x1000 - 1 gives row
    // 1. The arithmetic is unsigned on purpose of the check below: the marker itself, None and any
    // value below the marker wrap round to a huge index instead of a negative one.
    const auto index = static_cast<std::uint32_t>(type) - static_cast<std::uint32_t>(kind) - 1;
    // This one comparison therefore turns away values on both sides of the table. OkButton looked
    // up among two colours gives 0x10001 - 0x1000 - 1 = 0xF000, far beyond the 83 rows.
    return index < gradients.size() ? &gradients[index] : nullptr;
}

// Ties the table to its marker, since a table paired with the other marker would find nothing.
const auto* FindTwo(GradientType type)
{
    return Find(twoColors, GradientType::TwoColor, type);
}

// The counterpart for three colours; a value found here is not found by FindTwo, because the two
// ranges lie apart.
const auto* FindThree(GradientType type)
{
    return Find(threeColors, GradientType::ThreeColor, type);
}

} // namespace

const TwoColorsGradient* GradientUtil::GetTwoColorsGradient(GradientType type)
{
    // Null when the value has three colours, is a bare marker or is None, so callers have to check
    // before reading a colour. Otherwise the pointer leads into the constant table: it stays
    // valid, and nobody has to free it.
    const auto* found = FindTwo(type);
    return found ? &found->gradient : nullptr;
}

const ThreeColorsGradient* GradientUtil::GetThreeColorsGradient(GradientType type)
{
    // The same null rule and lifetime as for two colours.
    const auto* found = FindThree(type);
    return found ? &found->gradient : nullptr;
}

std::string_view GradientUtil::GetName(GradientType type)
{
    // Tries both tables, as the caller need not know the kind. The order makes no difference,
    // because no value has a row in both.
    if (const auto* two = FindTwo(type))
        return two->name;
    // Markers such as FourColor and values without a row end up here with null, and the result is
    // an empty view.
    const auto* three = FindThree(type);
    return three ? three->name : std::string_view();
}

GradientType GradientUtil::GetSkillGradient(CharacterId character)
{
    // Counts on from Skill_1: character 1 gets Skill_1 itself, character 5 gets Skill_1 + 5 - 1 =
    // Skill_5. This holds for ids 1 to 21 and relies on the Skill values being consecutive. The
    // result isn't checked against that range: 0 would give Rare_R and 22 LinesMain.
    return static_cast<GradientType>(static_cast<std::uint32_t>(GradientType::Skill_1) +
                                     static_cast<std::uint32_t>(character) - 1);
}

} // namespace k7n
