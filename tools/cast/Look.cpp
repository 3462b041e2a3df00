#include "tools/cast/Look.h"

#include <algorithm>
#include <array>

namespace cast {

using engine::Color;
using engine::Lerp;

namespace {

constexpr std::array<Hair, 4> Hairs{{
    {"M-84 -20 C-96 -110 -44 -150 4 -148 C60 -148 100 -108 86 -16 L92 40 L70 22 L-70 22 L-90 44Z",
     "M-82 -14 C-98 -108 -40 -150 6 -146 C62 -146 98 -104 84 -12 L74 10 C74 -22 66 -44 54 -60 L42 -26 L30 "
     "-66 "
     "L2 -22 L-4 -68 L-34 -26 L-36 -66 L-60 -28 C-68 -20 -72 -6 -74 12Z",
     false},
    {"M-86 0 C-104 -110 -50 -152 2 -150 C58 -150 106 -108 88 0 C104 70 106 150 122 232 C126 276 104 300 92 "
     "330 "
     "C84 300 70 318 56 340 C40 300 20 320 0 312 C-20 320 -40 300 -56 340 C-70 318 -84 300 -92 330 "
     "C-104 300 -126 276 -122 232 C-106 150 -104 70 -86 0Z",
     "M-84 20 C-102 -100 -46 -150 2 -148 C56 -148 104 -100 86 20 L70 44 C76 -10 68 -44 40 -74 "
     "C22 -40 -16 -24 -58 -30 C-68 -12 -70 16 -70 44Z",
     true},
    {"M-84 -20 C-110 -60 -88 -84 -104 -116 L-66 -106 L-70 -148 L-24 -128 L2 -166 L28 -128 L74 -150 L68 -106 "
     "L108 -112 C88 -80 108 -54 86 -16 L76 24 L-76 24Z",
     "M-84 -16 C-96 -90 -50 -134 2 -134 C56 -134 96 -90 84 -14 L74 14 C74 -14 68 -34 58 -50 L46 -18 L34 -56 "
     "L14 -16 L-6 -58 L-26 -18 L-40 -54 L-58 -20 C-66 -12 -72 0 -74 14Z",
     false},
    {"M-90 10 C-112 -104 -56 -156 0 -154 C58 -154 112 -104 92 10 C96 40 92 66 82 86 L-82 86 C-94 64 -96 38 "
     "-90 10Z",
     "M-88 46 C-110 -96 -54 -154 0 -152 C56 -152 112 -96 90 46 C84 60 76 66 66 66 C78 10 66 -40 22 -86 "
     "C-6 -50 -46 -36 -66 -26 C-76 0 -74 40 -64 66 C-76 66 -84 60 -88 46Z",
     false},
}};

constexpr std::array<std::uint32_t, 3> Skins{0xFFE6D6, 0xF8D5BC, 0xEDBB97};
constexpr std::array<std::uint32_t, 4> HairTints{0x2B2146, 0xF6EFFF, 0x4A2C2A, 0x1C2A4A};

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
            .hair = Lerp(theme, Color::FromRgb(HairTints[id % HairTints.size()]), 0.3F),
            .cut = &Hairs[(id * 7 + (id >> 2)) % Hairs.size()],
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
