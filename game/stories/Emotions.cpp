/*
 * Turns a short emotion tag into four names: motion, expression, eyes and blush. The tag is cut at
 * its slashes, a motion and expression written together are parted, and left-out eyes are filled
 * in, so that each part sits at its fixed place before the tables are searched. The character
 * matters only in that search, where some codes give another name.
 */
#include "game/stories/Emotions.h"

#include "client/frame/AssetNames.h"

#include <algorithm>
#include <iterator>
#include <span>
#include <vector>

namespace k7n::Story {

namespace {

/// A code and what it stands for; some have something else in its place. 22 to 24 stand beside the cast, and
/// the last of them moves in his own way.
struct Code
{
    std::string_view code;
    std::string_view name;
    std::string_view otherName = {};
    std::uint32_t others = 0; ///< A bit for each character.
};

// Sets one bit for each id: Only(3, 5, 9) is 8 + 32 + 512 = 552. Ids must stay below 32, the width
// of the mask.
template <class... Ids>
constexpr std::uint32_t Only(Ids... ids)
{
    return ((1U << ids) | ...);
}

// Where the name is empty, only character 24 has a motion: "h" gives him ac_angry02 and the others
// an empty name.
constexpr Code Motions[] = {
    {"a", "idle_basic"},
    {"b", "ac_koutei01"},
    {"b2", "ac_koutei02"},
    {"b3", "ac_koutei03"},
    {"c", "ac_hitei01"},
    {"c2", "ac_hitei02"},
    {"c3", "ac_hitei03"},
    {"d", "ac_jushin01", "ac_hitei02", Only(24)},
    {"d2", "ac_jushin02"},
    {"d3", "ac_jushin03"},
    {"e", "ac_mae01", "ac_jushin01", Only(24)},
    {"e2", "ac_mae02"},
    {"e3", "ac_mae03"},
    {"f", "ac_ushiro01", "ac_jushin02", Only(24)},
    {"f2", "ac_ushiro02"},
    {"f3", "ac_ushiro03"},
    {"g", "ac_relax01", "ac_angry01", Only(24)},
    {"g2", "ac_relax02"},
    {"l", "ac_focus01_l", "ac_stretch01", Only(24)},
    {"r", "ac_focus01_r"},
    {"h", "", "ac_angry02", Only(24)},
    {"i", "", "ac_happy01", Only(24)},
    {"j", "", "ac_happy02", Only(24)},
    {"k", "", "ac_sleep01", Only(24)},
    {"m", "", "ac_surprise01", Only(24)},
    {"n", "", "ac_tired01", Only(24)},
};
constexpr Code Expressions[] = {
    {"a", "exp_normal01", "exp_normal02", Only(3, 5, 9)},
    {"a2", "exp_normal02", "exp_normal01", Only(3, 5, 9)},
    {"b", "exp_laugh01", "exp_smile01", Only(3, 8, 9, 15, 20, 22, 23)},
    {"b2", "exp_smile01", "exp_wink01", Only(3, 4)},
    {"b3", "exp_laugh02", "exp_wink02", Only(4)},
    {"c", "exp_kime01"},
    {"c2", "exp_kime02"},
    {"d", "exp_suggestive01"},
    {"e", "exp_angry01"},
    {"e2", "exp_angry02"},
    {"f", "exp_sad01"},
    {"f2", "exp_sad02"},
    {"g", "exp_wow01"},
    {"g2", "exp_wow02"},
    {"h", "exp_special01"},
    {"i", "exp_serious01", "exp_angry02", Only(8)},
    {"o", "exp_off"},
};
constexpr Code Eyes[] = {{"r", "eye_r"}, {"l", "eye_l"}};
constexpr Code Blushes[] = {{"01", "tere_on"}, {"02", "tere_mimi_on"}, {"tere_mini_on", "tere_mimi_on"}};

/// What is no code is a name already.
std::string Decode(std::string_view code, std::span<const Code> codes, CharacterId id)
{
    const auto found = std::ranges::find(codes, code, &Code::code);
    if (found == codes.end())
        return std::string(code);
    // With others = 552 and id 5, the shift gives 17, whose lowest bit is set, so otherName is
    // taken.
    const bool isOther = found->others >> static_cast<std::uint32_t>(id) & 1U;
    return std::string(isOther ? found->otherName : found->name);
}

bool IsLetter(char sign)
{
    return (sign >= 'a' && sign <= 'z') || (sign >= 'A' && sign <= 'Z');
}

/// How many characters of the first part are the motion, where the expression follows without a slash; else
/// 0.
std::size_t MotionLength(std::string_view both)
{
    // Digits tell where the motion ends: "bc" and "bc2" give 1, "b2c" and "b2c2" give 2. "b2" is a
    // motion alone and gives 0.
    switch (both.size()) {
    case 2:
        return IsLetter(both[1]) ? 1 : 0;
    case 3:
        if (!IsLetter(both[1]))
            return 2;
        return IsLetter(both[2]) ? 0 : 1;
    case 4:
        return IsLetter(both[1]) || IsLetter(both[3]) ? 0 : 2;
    default:
        return 0;
    }
}

bool IsBlush(std::string_view code)
{
    return code == "01" || code == "02";
}

} // namespace

EmotionNames ConvertEmotionTag(std::string_view tag, CharacterId characterId)
{
    std::vector<std::string_view> parts;
    // Because of <=, an empty tag still gives one empty part, so parts[0] exists below.
    for (std::size_t start = 0; start <= tag.size();) {
        const std::size_t end = std::min(tag.find('/', start), tag.size());
        parts.push_back(tag.substr(start, end - start));
        start = end + 1;
    }
    if (const std::size_t length = MotionLength(parts[0]); length > 0) {
        // The expression has to be taken out before parts[0] is cut short, or it would be lost.
        parts.insert(parts.begin() + 1, parts[0].substr(length));
        parts[0] = parts[0].substr(0, length);
    }
    // The eyes may be left out before a blush.
    if (parts.size() > 2 && IsBlush(parts[2]))
        parts.insert(parts.begin() + 2, std::string_view());
    // Missing parts become empty, match no code and give empty names; parts beyond the fourth are
    // dropped.
    parts.resize(4);
    return {Decode(parts[0], Motions, characterId), Decode(parts[1], Expressions, characterId),
            Decode(parts[2], Eyes, characterId), Decode(parts[3], Blushes, characterId)};
}

EmotionNames ConvertEmotionTag(std::string_view tag, std::string_view modelName)
{
    return ConvertEmotionTag(tag, Util::GetCharacterIdFromName(CharacterNameOf(modelName)));
}

std::string_view CharacterNameOf(std::string_view modelName)
{
    // Without an underscore, find gives npos and the whole name comes back. The view points into
    // the caller's text, which must outlive it.
    return modelName.substr(0, modelName.find('_'));
}

} // namespace k7n::Story
