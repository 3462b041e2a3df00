#include "client/frame/GradientUtil.h"

#include <array>

namespace k7n {

namespace {

constexpr TwoColorsGradient Two(std::uint32_t left, std::uint32_t right, float alpha = 1)
{
    return {engine::Color::FromRgb(left, alpha), engine::Color::FromRgb(right, alpha)};
}

constexpr ThreeColorsGradient Three(std::uint32_t left, std::uint32_t center, std::uint32_t right,
                                    float alpha = 1)
{
    return {engine::Color::FromRgb(left, alpha), engine::Color::FromRgb(center, alpha),
            engine::Color::FromRgb(right, alpha)};
}

// In the order of the enumeration, from its first value of each kind on.
// clang-format off
constexpr std::array twoColors{
    Two(0xFF90E6, 0xFF456C), // Sun
    Two(0x6FF6F4, 0x3B80FE), // Moon
    Two(0xFFF221, 0x25CF64), // Star
    Two(0x229FFF, 0xFF58FD), // AllAttributes
    Two(0xFFF221, 0x25CF64), // SupportStar
    Two(0xA0A0F5, 0x629AE5), // x2
    Two(0xE662CA, 0x6A83F7), // UserRankGauge_2color
    Two(0xFF8978, 0xFF4B94), // LevelExpGauge
    Two(0x5FD0B9, 0x98DEFF), // StoryLevelExpGauge
    Two(0x229FFF, 0xFF58FD), // OKButton
    Two(0xFF954E, 0xFF589F), // MoneyButton2
    Two(0x6883FF, 0xBB62FF), // ListButton
    Two(0xD5D5FF, 0xEBEBFF), // WhiteButton
    Two(0x7784FF, 0xB767F5), // WindowGrade
    Two(0x14142B, 0x2C2963), // UtilPopUpWindow
    Two(0xD3AFFF, 0xA87EFF), // ScoreE
    Two(0xAFCBFF, 0x7E9CFF), // ScoreD
    Two(0xAFEFFF, 0x51D1F6), // ScoreC
    Two(0xB8E68F, 0x6FDF6F), // ScoreB
    Two(0xFFAFCD, 0xFF7EAF), // ScoreA
    Two(0xFFE9AF, 0xFFC274), // ScoreS
    Two(0xFFA1F9, 0x54E9FF), // ScoreSS
    Two(0xFFABE2, 0xED5558), // SPGauge_Sun
    Two(0x5CD9FF, 0x4379D3), // SPGauge_Moon
    Two(0xF2DE38, 0x37B365), // SPGauge_Star
    Two(0x229FFF, 0xFF58FD), // SPGauge_AllAttribute
    Two(0xFF7171, 0xFFB8F9), // ComboBg_Sun
    Two(0x468CF4, 0x50D3FB), // ComboBg_Moon
    Two(0x3ED08A, 0xFFE13E), // ComboBg_Star
    Two(0xFF8ADF, 0x68BDFF), // ComboBg_AllAttribute
    Two(0x112E46, 0x3F1B3F, 0.8157F), // MazeBase_AllAttribute
    Two(0x3A1D41, 0x411F1F, 0.8157F), // MazeBase_sun
    Two(0x1B324F, 0x222754, 0.8157F), // MazeBase_moon
    Two(0x253022, 0x223024, 0.8157F), // MazeBase_star
    Two(0x448CCA, 0xC562C5, 0.8431F), // MazeFrame_AllAttribute
    Two(0x984FB4, 0xBE5564, 0.8431F), // MazeFrame_sun
    Two(0x4B88B7, 0x5261C3, 0.8431F), // MazeFrame_moon
    Two(0x7C8051, 0x4A7652, 0.8431F), // MazeFrame_star
    Two(0xFFFFFF, 0xFFFFFF), // ssssssfefe
    Two(0x6F59F0, 0x229FFF), // TagOsusume
    Two(0x229FFF, 0x1ED3E8), // TagSale
    Two(0xFF6991, 0xFF58FD), // TagTimelimit
    Two(0xFFAD39, 0xFF7461), // EventBonus
    Two(0xC569FF, 0x6F59F0), // Notification_mission
    Two(0x55A9FF, 0x6F59F0), // Notification_work
    Two(0x64EF88, 0x6F59F0), // Notification_news
    Two(0xB066FF, 0x717FFF), // ListSquareButton
    Two(0xEF7F42, 0xDA5F7B), // MoneyButton2overlay
    Two(0xAAAEF7, 0x7059F0), // ItemRare_none
    Two(0xBFD8DA, 0x90B2D0), // ItemRare_S
    Two(0xF9DF77, 0xF3AE5A), // ItemRare_M
    Two(0x1CB9FF, 0xFF60E7), // ItemRare_L
    Two(0x1CB9FF, 0xFF60E7), // Rare_SSR
    Two(0xF9DF77, 0xF3AE5A), // Rare_SR
    Two(0xBFD8DA, 0x90B2D0), // Rare_R
    Two(0xB22222, 0xB93939), // Skill_1
    Two(0xA2CF76, 0x7DA852), // Skill_2
    Two(0xFFCF61, 0xFFBF2C), // Skill_3
    Two(0xFF5DB5, 0xE7268E), // Skill_4
    Two(0xBF7AFA, 0xA553EB), // Skill_5
    Two(0xFFA353, 0xFE8A23), // Skill_6
    Two(0x6495ED, 0x6495EC), // Skill_7
    Two(0x8BCCD6, 0x8BCCD6), // Skill_8
    Two(0xE9DC69, 0xE9DD69), // Skill_9
    Two(0x9A98C1, 0x9B98C1), // Skill_10
    Two(0x3F60BE, 0x3F60BE), // Skill_11
    Two(0xC437BC, 0xC436BC), // Skill_12
    Two(0xE04D21, 0xE04E21), // Skill_13
    Two(0x388138, 0x398138), // Skill_14
    Two(0xDF507F, 0xDF507F), // Skill_15
    Two(0xF09C65, 0xF09C66), // Skill_16
    Two(0x7043BB, 0x7043BC), // Skill_17
    Two(0x61C892, 0x61C892), // Skill_18
    Two(0x13BFFC, 0x13BFFC), // Skill_19
    Two(0x5E76BC, 0x5E76BC), // Skill_20
    Two(0xDE7DF3, 0xDE7DF3), // Skill_21
    Two(0x6883FF, 0xBB62FF), // LinesMain
    Two(0xDB74FD, 0x8893FE), // LinesSelf
    Two(0x4C5589, 0x757CB9), // LinesMob
    Two(0xF6A3EF, 0xC09BF8), // ItemRare_spin
    Two(0x101017, 0x101017, 0.6F), // MazeBase_basis
    Two(0x0A0A29, 0x0A0A29, 0.349F), // Puzzle_dimmer
    Two(0xFFBB29, 0xFFBB29), // CoinStage
};
constexpr std::array threeColors{
    Three(0x229FFF, 0x229FFF, 0xFF58FD), // OkButton
    Three(0x5C5C81, 0x7979A8, 0x7979A8), // NormalButton
    Three(0xFC6B92, 0x2A2A2A, 0xF2B322), // MoneyButton
    Three(0xB06AF7, 0x6A83F7, 0x6A83F7), // HighLightButton
    Three(0xFFFFFF, 0xCDCDFF, 0xCDCDFF), // EviButton
    Three(0x8490FE, 0xC378FE, 0xFEA687), // SpinFrame
    Three(0xAD6399, 0xDA72FF, 0x68C0FF, 0.7059F), // Diagonai_AllAttribute
    Three(0xC865C1, 0xC865C1, 0xC865C1, 0.7059F), // Diagonai_sun
    Three(0x0082E0, 0x0082E0, 0x0082E0, 0.7059F), // Diagonai_moon
    Three(0x55B533, 0x54B532, 0x54B532, 0.7059F), // Diagonai_star
    Three(0x4D83FD, 0x4D83FD, 0xBF8AFF, 0.5882F), // Horizontal_AllAttribute
    Three(0xFFB0FA, 0xFFB0FA, 0xFFB0FA, 0.5882F), // Horizontal_sun
    Three(0x468CF4, 0x478CF4, 0x478CF4, 0.5882F), // Horizontal_moon
    Three(0x89CD5A, 0x89CD5A, 0x89CD5A, 0.5882F), // Horizontal_star
    Three(0xC867FF, 0x6790FF, 0x4EF8DA), // UserRankGauge_3color
    Three(0xEE8FEB, 0xEE8FEB, 0xEE8FEB), // AutoSkill_score_up
    Three(0xFE844E, 0xFE844E, 0xFE844E), // AutoSkill_combo_bonus
    Three(0x3CD588, 0x3CD588, 0x3CD588), // AutoSkill_damage_guard
    Three(0xFF719C, 0xFF719C, 0xFF719C), // AutoSkill_sun_shower
    Three(0x468CF4, 0x468CF4, 0x468CF4), // AutoSkill_moon_shower
    Three(0xB3CF52, 0xB3CF52, 0xB3CF52), // AutoSkill_star_shower
    Three(0x9C59F0, 0x9C59F0, 0x9C59F0), // AutoSkill_replace
    Three(0xE7C129, 0xE7C129, 0xE7C129), // AutoSkill_boost
    Three(0xFFFFFF, 0xFFFFFF, 0xFFFFFF, 0.7059F), // Diagonai_scoreUPx2
    Three(0x776EE7, 0x776EE7, 0x776EE7, 0.7059F), // Horizontal__scoreUPx2
    Three(0xF773FC, 0x7248FF, 0x50D4FF), // CP_tag_Puzzule
    Three(0x7EC4FF, 0xC099FB, 0xE466F7), // CP_tag_Staff
    Three(0xFF76ED, 0xFE97B5, 0xFFAF6E), // CP_tag_Spin
    Three(0x3F3D5E, 0x3F3D5E, 0x3F3D5E), // AutoSkill_noskill
};
// clang-format on

template <class T>
const typename T::value_type* Find(const T& gradients, GradientType kind, GradientType type)
{
    const auto index = static_cast<std::uint32_t>(type) - static_cast<std::uint32_t>(kind) - 1;
    return index < gradients.size() ? &gradients[index] : nullptr;
}

} // namespace

const TwoColorsGradient* GradientUtil::GetTwoColorsGradient(GradientType type)
{
    return Find(twoColors, GradientType::TwoColor, type);
}

const ThreeColorsGradient* GradientUtil::GetThreeColorsGradient(GradientType type)
{
    return Find(threeColors, GradientType::ThreeColor, type);
}

GradientType GradientUtil::GetSkillGradient(CharacterId character)
{
    return static_cast<GradientType>(static_cast<std::uint32_t>(GradientType::Skill_1) +
                                     static_cast<std::uint32_t>(character) - 1);
}

} // namespace k7n
