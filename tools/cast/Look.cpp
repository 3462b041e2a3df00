#include "tools/cast/Look.h"

#include <algorithm>
#include <array>

namespace cast {

using engine::Color;
using engine::Lerp;

namespace {

constexpr std::array<std::uint32_t, 3> Skins{0xFFE6D6, 0xF8D5BC, 0xEDBB97};
constexpr std::array<std::uint32_t, 4> HairTints{0x2B2146, 0xF6EFFF, 0x4A2C2A, 0x1C2A4A};
constexpr std::array<float, 4> HairMix{0.2F, 0.2F, 0.18F, 0.14F};

struct Person
{
    std::string_view name;
    std::string_view family;
    std::uint32_t theme;
    Bottom bottom;
    Stance stance;
    float eyeTilt;
    float height;
};
constexpr std::array<Person, CastSize> People{{
    {"akane", "hiura", 0xB22222, Bottom::Skirt, Stance::HandOnHip, 5, 1.02F},
    {"midori", "aoba", 0x7DA852, Bottom::Trousers, Stance::HandAtHeart, -3, 1.01F},
    {"kohaku", "mitsui", 0xFFC02D, Bottom::Shorts, Stance::Easy, 0, 0.95F},
    {"momoka", "otowa", 0xFD1493, Bottom::Skirt, Stance::Easy, 2, 0.97F},
    {"shion", "amagi", 0xA553EB, Bottom::Trousers, Stance::HandsJoined, 4, 1.02F},
    {"kaede", "akishima", 0xFE8A23, Bottom::Shorts, Stance::HandOnHip, 1, 0.98F},
    {"sora", "hinata", 0x6495ED, Bottom::Trousers, Stance::Easy, 0, 1},
    {"minato", "shiomi", 0x8BCCD6, Bottom::Trousers, Stance::Easy, -4, 1.05F},
    {"hikari", "hoshino", 0xE9DC69, Bottom::Skirt, Stance::HandsJoined, -2, 0.96F},
    {"tsukasa", "kitamura", 0x9A98C1, Bottom::Trousers, Stance::HandOnHip, 5, 1.05F},
    {"aoi", "asagiri", 0x3F60BE, Bottom::Skirt, Stance::HandsJoined, 3, 1},
    {"sumire", "kagami", 0xC437BC, Bottom::Skirt, Stance::HandAtHeart, -3, 0.98F},
    {"haruto", "tachibana", 0xE04D21, Bottom::Trousers, Stance::HandOnHip, 3, 1.04F},
    {"itsuki", "morino", 0x388138, Bottom::Trousers, Stance::Easy, 2, 1.05F},
    {"sakura", "hanamura", 0xDF507F, Bottom::Skirt, Stance::HandsJoined, -4, 0.95F},
    {"anzu", "tachikawa", 0xF09C65, Bottom::Shorts, Stance::HandAtHeart, -1, 0.96F},
    {"yukari", "fumizuki", 0x7043BB, Bottom::Skirt, Stance::HandOnHip, 5, 1.03F},
    {"wakaba", "sonoda", 0x61C892, Bottom::Shorts, Stance::Easy, 0, 0.95F},
    {"rinne", "", 0x13BFFC, Bottom::Skirt, Stance::Easy, 4, 0.99F},
    {"kanata", "tomari", 0x5E76BC, Bottom::Trousers, Stance::HandsJoined, -2, 1.03F},
    {"fuji", "shirakawa", 0xDE7DF3, Bottom::Skirt, Stance::HandAtHeart, -3, 0.97F},
}};

} // namespace

Look LookOf(std::uint32_t id)
{
    const Person& person = People[(id + CastSize - 1) % CastSize];
    const Color theme = Color::FromRgb(person.theme);
    return {.id = id,
            .name = person.name,
            .theme = theme,
            .skin = Color::FromRgb(Skins[id % Skins.size()]),
            .hair =
                Lerp(theme, Color::FromRgb(HairTints[id % HairTints.size()]), HairMix[id % HairMix.size()]),
            .accessory = static_cast<Accessory>(id * 3 % 5),
            .bottom = person.bottom,
            .stance = person.stance,
            .eyeTilt = person.eyeTilt,
            .height = person.height};
}

std::uint32_t FindId(std::string_view fileName)
{
    const std::string_view name = fileName.substr(0, fileName.find('_'));
    const auto found = std::ranges::find_if(People, [name](const Person& person) {
        return !name.empty() && (person.name == name || person.family == name);
    });
    return found == People.end() ? 0 : static_cast<std::uint32_t>(found - People.begin()) + 1;
}

} // namespace cast
