/*
 * Builds the names of asset files, cue sheets and voice cues from ids and enum values. Much of it
 * rests on tables whose order is their key, so entries cannot be moved without changing what an id
 * or enum value stands for; the patterns are filled in by number. An unknown character gives an
 * empty string and a warning, while other bad input may throw.
 */
#include "client/frame/AssetNames.h"

#include "client/frame/TimeManager.h"
#include "engine/core/Log.h"

#include <stdexcept>

namespace k7n {

namespace {

// A character's id is its position plus one: "voice_akane" is 1 and "voice_fuji" is 21.
constexpr std::array<std::string_view, 21> castSheets{
    "voice_akane",  "voice_midori", "voice_kohaku", "voice_momoka",  "voice_shion",  "voice_kaede",
    "voice_sora",   "voice_minato", "voice_hikari", "voice_tsukasa", "voice_aoi",    "voice_sumire",
    "voice_haruto", "voice_itsuki", "voice_sakura", "voice_anzu",    "voice_yukari", "voice_wakaba",
    "voice_rinne",  "voice_kanata", "voice_fuji",
};

constexpr std::array<std::string_view, 15> characterCues{
    "vo_training_success_1",
    "vo_training_success_2",
    "vo_training_great_1",
    "vo_training_great_2",
    "vo_training_revision",
    "spin_voice_start",
    "spin_voice_result",
    "vo_setting_normal",
    "vo_setting_special",
    "vo_wexo",
    "vo_title",
    "vo_profile_1",
    "vo_profile_2",
    "vo_profile_3",
    "vo_dl",
};

constexpr std::array<std::string_view, 6> localVoices{
    "vo_dl_{0}", "vo_wexo_{0}", "vo_title_{0}", "vo_profile_1_{0}", "vo_profile_2_{0}", "vo_profile_3_{0}",
};

/// The day on which the service began.
constexpr int releaseYear = 2024;
constexpr int releaseMonth = 5;
constexpr int releaseDay = 9;

// Counts from 1 and steps up on 9 May: 8 May 2025 gives 2025 - 2024 - 1 = 0 and so year 1, 9 May
// 2025 gives year 2. Dates before the release are held at year 1.
int ServiceYear()
{
    const DateTime now = TimeManager::GetActualServerTime();
    const bool isBeforeAnniversary =
        now.Month() < releaseMonth || (now.Month() == releaseMonth && now.Day() < releaseDay);
    return std::max(now.Year() - releaseYear - (isBeforeAnniversary ? 1 : 0), 0) + 1;
}

std::string WithSuffix(std::string sheet, const std::string& suffix)
{
    // An unknown character stays an empty name instead of becoming a bare suffix.
    return sheet.empty() ? sheet : sheet + suffix;
}

} // namespace

std::string Util::FormatFileName(std::string_view pattern, const std::array<std::int64_t, 3>& values)
{
    std::string name;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        // Only one digit fits between the braces, and 0 to 2 are valid: "vo_dl_{0}" with 7 as the
        // first value becomes "vo_dl_7", while {3} makes at() throw. A brace without its partner
        // two places on is copied as it is.
        if (pattern[i] == '{' && i + 2 < pattern.size() && pattern[i + 2] == '}') {
            name += std::to_string(values.at(static_cast<std::size_t>(pattern[i + 1] - '0')));
            i += 2;
        } else {
            name += pattern[i];
        }
    }
    return name;
}

std::string Util::GetHomeBackGroundFileName(std::uint32_t backgroundId, int timeOfDay)
{
    if (timeOfDay < 0 || timeOfDay > 2)
        throw std::invalid_argument("no such time of day for a home background: " +
                                    std::to_string(timeOfDay));
    // Picks one letter, m, e or n, so time 1 ends the name in "e"; the check above keeps out 3,
    // the closing zero of the literal.
    return ConvertFileName("bg_{0}_", backgroundId) + "men"[timeOfDay];
}

std::string Util::GetPuzzleGimmickVoiceCueSheetName(std::string_view gimmickName)
{
    return "voice_" + std::string(gimmickName);
}

std::string Util::GetPuzzleGimmickVoiceFileName(std::string_view gimmickName, int variant)
{
    return "gimmic_voice_" + std::string(gimmickName) + "_" + std::to_string(variant);
}

std::string_view Util::GetRarityString(int rarity)
{
    constexpr std::array<std::string_view, 4> names{"N", "R", "SR", "SSR"};
    return rarity >= 0 && rarity < 4 ? names[static_cast<std::size_t>(rarity)] : std::string_view();
}

CharacterId Util::GetCharacterIdFromName(std::string_view characterName)
{
    for (std::size_t i = 0; i < castSheets.size(); ++i) {
        if (castSheets[i].substr(std::string_view("voice_").size()) == characterName)
            return static_cast<CharacterId>(i + 1);
    }
    return {};
}

std::string Util::GetCharacterCueSheetName(CharacterId character)
{
    // For id 0 the subtraction wraps to the largest value, so the single comparison turns away 0
    // as well as ids above 21.
    const auto index = static_cast<std::uint32_t>(character) - 1;
    if (index < castSheets.size())
        return std::string(castSheets[index]);
    engine::LogWarning("用意されていないキャラクターIdです");
    return {};
}

std::string Util::GetGeneralCharacterCueSheetName(CharacterId character)
{
    return WithSuffix(GetCharacterCueSheetName(character), "_general");
}

std::string Util::GetAnniversaryCharacterCueSheetName(CharacterId character)
{
    return WithSuffix(GetCharacterCueSheetName(character), "_" + std::to_string(ServiceYear()));
}

std::string Util::GetLocalVoiceFileName(localVoiceType type, CharacterId character)
{
    const auto number = static_cast<std::uint32_t>(character);
    if (number < 1 || number > castSheets.size()) {
        engine::LogWarning("指定したID[" + std::to_string(number) +
                           "]が見つかりません。正しいIDを指定してください。");
        return {};
    }
    const auto index = static_cast<std::size_t>(type);
    return index < localVoices.size() ? ConvertFileName(localVoices[index], number) : std::string();
}

std::string_view CueName(CharacterVoiceName voice)
{
    // Throws for a voice beyond the table, where GetLocalVoiceFileName gives an empty name.
    return characterCues.at(static_cast<std::size_t>(voice));
}

std::string_view CueName(CharacterCardVoiceName voice)
{
    return voice == CharacterCardVoiceName::Skill ? "card_vo_skill" : "card_vo_skill_combi";
}

} // namespace k7n
