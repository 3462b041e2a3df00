/*
 * A palette of compile-time colours, with lookups that choose one by card attribute or by
 * character. Everything is static and constexpr, so there is no state and the results can be used
 * in constant expressions. Both character lookups go through Of, which reads one of two parallel
 * tables of 21 raw RGB values. Codes outside a table don't fail: the lookups check the index first
 * and return a fallback colour.
 */
#pragma once

#include "engine/math/Math.h"

#include <array>
#include <cstdint>

namespace k7n {

// The underlying types are given so that the lookups below can cast these enums without including
// their definitions.
enum class CardAttributeCode : std::int32_t;
enum class CharacterId : std::uint32_t;

/// The game's fixed colours: the same meaning has the same colour everywhere.
class ColorUtil
{
public:
    using Color = engine::Color;

    // Shares its RGB value with Greenyou_Black, but is the only colour here with an explicit
    // second argument, so the two aren't interchangeable.
    static constexpr Color BaseColor = Color::FromRgb(0x14142B, 0);
    static constexpr Color ListBase = Color::FromRgb(0x21213E);
    static constexpr Color ListFlame = Color::FromRgb(0x5A48BF);
    static constexpr Color MainColor = Color::FromRgb(0x6F59F0);
    static constexpr Color SubColor_1 = Color::FromRgb(0x229FFF);
    static constexpr Color SubColor_2 = Color::FromRgb(0xFF58FD);
    static constexpr Color AccentColor = Color::FromRgb(0x33FFCC);
    static constexpr Color GlobalColor = Color::FromRgb(0xD5D5FF);
    static constexpr Color GrayColor = Color::FromRgb(0x4A4571);
    static constexpr Color WhiteColor = Color::FromRgb(0xFFFFFF);
    static constexpr Color SuppressionColor = Color::FromRgb(0xFF6991);
    static constexpr Color Whiteyou_Gray = Color::FromRgb(0x4C5589);
    static constexpr Color OFFColor = Color::FromRgb(0xABAEF7);
    static constexpr Color Greenyou_Black = Color::FromRgb(0x14142B);
    static constexpr Color CurtainBlack = Color::FromRgb(0x101017);
    static constexpr Color RARE = Color::FromRgb(0xFFFFFF);
    static constexpr Color SupportColor = Color::FromRgb(0x37C9AD);
    static constexpr Color ReaderColor = Color::FromRgb(0xE662CA);
    static constexpr Color FavoriteColor = Color::FromRgb(0xFF87C8);
    static constexpr Color FavoriteColorOFF = Color::FromRgb(0xA6AAC4);
    static constexpr Color MainOffice = Color::FromRgb(0x2384DE);
    static constexpr Color SimulationDept = Color::FromRgb(0xF17EB3);
    static constexpr Color AdministrativeDept = Color::FromRgb(0xE0A82B);
    static constexpr Color WatchdogDept = Color::FromRgb(0xBB3838);
    static constexpr Color NegotiationDept = Color::FromRgb(0x9A21B1);
    static constexpr Color STDept = Color::FromRgb(0x6BAA3D);
    static constexpr Color LimitBreakON = Color::FromRgb(0xE340FF);
    static constexpr Color LimitBreakOFF = Color::FromRgb(0x5F5F5F);
    // The same value as MainColor under a separate name: changing one leaves the other as it is.
    // RARE and WhiteColor are such a pair, too.
    static constexpr Color GuestColor = Color::FromRgb(0x6F59F0);
    static constexpr Color ComprehensiveAura = Color::FromRgb(0xCA4699);
    static constexpr Color ComprehensiveVisual = Color::FromRgb(0xE39A50);
    static constexpr Color ComprehensiveCharism = Color::FromRgb(0x568EEC);
    static constexpr Color Comprehensive = Color::FromRgb(0x6C5AE7);
    static constexpr Color AttributeSun = Color::FromRgb(0xFF719C);
    static constexpr Color AttributeMoon = Color::FromRgb(0x468CF4);
    static constexpr Color AttributeStar = Color::FromRgb(0xB3CF52);
    static constexpr Color ScoreE = Color::FromRgb(0xA87EFF);
    static constexpr Color ScoreD = Color::FromRgb(0x7E9CFF);
    static constexpr Color ScoreC = Color::FromRgb(0x51D1F6);
    static constexpr Color ScoreB = Color::FromRgb(0x6FDF6F);
    static constexpr Color ScoreA = Color::FromRgb(0xFF7EAF);
    static constexpr Color ScoreS = Color::FromRgb(0xFFC274);
    static constexpr Color StoryBookmark = Color::FromRgb(0xE8B630);
    // This and the next two are close to ComprehensiveAura, ComprehensiveVisual and
    // ComprehensiveCharism without being equal, so exchanging them changes what is drawn.
    static constexpr Color aura = Color::FromRgb(0xDA389B);
    static constexpr Color visual = Color::FromRgb(0xF0963F);
    static constexpr Color Charisma = Color::FromRgb(0x4190F3);
    static constexpr Color ShopCoin = Color::FromRgb(0xEDC12A);
    static constexpr Color ShopSupport = Color::FromRgb(0x47AAFB);
    static constexpr Color ShopRankreward = Color::FromRgb(0x8A73FF);
    static constexpr Color ShopCrystal = Color::FromRgb(0xB746FF);
    static constexpr Color ShopPinkwing = Color::FromRgb(0xF563D7);
    static constexpr Color ShopEvent = Color::FromRgb(0xF26990);
    static constexpr Color ShopGacha = Color::FromRgb(0x4BF0E6);
    static constexpr Color ShopTicket = Color::FromRgb(0xF68933);

    /// What has no attribute of its own has the game's colour.
    static constexpr Color GetAttributeColor(CardAttributeCode attribute)
    {
        // The order follows the attribute codes, with the fallback at 0: code 2 gives
        // AttributeMoon. The cast to unsigned lets one comparison catch both ends, since -1
        // becomes 4294967295 and falls back to index 0 just as 4 does.
        constexpr std::array colors{MainColor, AttributeSun, AttributeMoon, AttributeStar};
        const auto index = static_cast<std::uint32_t>(attribute);
        return colors[index < colors.size() ? index : 0];
    }
    /// A character's own colour; white for anybody else.
    static constexpr Color GetCharacterColor(CharacterId character) { return Of(themes, character); }
    /// The same, as the stage selection of the puzzle shows it.
    static constexpr Color GetCharacterStageColor(CharacterId character) { return Of(stages, character); }

private:
    using Cast = std::array<std::uint32_t, 21>;
    // The position is the key: the entry at index i belongs to character id i + 1. A new character
    // goes at the end, in both tables, and the size in Cast has to grow with them.
    static constexpr Cast themes{0xB22222, 0x7DA852, 0xFFC02D, 0xFD1493, 0xA553EB, 0xFE8A23, 0x6495ED,
                                 0x8BCCD6, 0xE9DC69, 0x9A98C1, 0x3F60BE, 0xC437BC, 0xE04D21, 0x388138,
                                 0xDF507F, 0xF09C65, 0x7043BB, 0x61C892, 0x13BFFC, 0x5E76BC, 0xDE7DF3};
    // Keeps the order of themes, so the same index serves both. Nine entries differ, such as the
    // first, 0xD92727 instead of 0xB22222; the other twelve are repeated unchanged.
    static constexpr Cast stages{0xD92727, 0x34C738, 0xFFC02D, 0xFD1493, 0xA553EB, 0xFE8A23, 0x6495ED,
                                 0xB1F5FF, 0xE9DC69, 0xC5C3E7, 0x3F60BE, 0xD14AB0, 0xE04D21, 0x55C155,
                                 0xF2498D, 0xF09C65, 0x9865EE, 0x61C892, 0x13BFFC, 0x86A5FF, 0xDE7DF3};

    static constexpr Color Of(const Cast& colors, CharacterId character)
    {
        // Ids count from 1. Id 21 reaches index 20, the last entry, while id 0 wraps around to
        // 4294967295, so the single check below turns away both 0 and anything above 21.
        const auto index = static_cast<std::uint32_t>(character) - 1;
        return index < colors.size() ? Color::FromRgb(colors[index]) : Color{};
    }
};

} // namespace k7n
