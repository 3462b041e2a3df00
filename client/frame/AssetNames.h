/*
 * Turns numeric ids and small enums into the names under which pictures, cue sheets and cues are
 * known. Most of the names come from one-line templates that ASSET_NAME generates: each hands its
 * pattern and ids to ConvertFileName, which packs them into an array of three 64-bit numbers for
 * FormatFileName. Names that depend on something else, such as a time of day, a gimmick's name or
 * the cast, have ordinary functions, and names without a variable part are constants. The
 * templates keep no state and don't check that anything exists under the name they return.
 */
#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>

namespace k7n {

// Declared with its underlying type, which is enough to pass it by value and to cast it, so this
// header doesn't need the schema's enums. The type has to match the one in the full definition, or
// the two won't compile together.
enum class CharacterId : std::uint32_t;

/// Where a built-in voice belongs.
enum class localVoiceType
{
    DL,
    Wexo,
    Title,
    Profile_1,
    Profile_2,
    Profile_3
};

/// Each kind of downloaded picture, cue sheet and cue has its name pattern; it is written here and nowhere
/// else.
namespace Util {

/// Puts plain decimal numbers into "{0}", "{1}" and "{2}".
std::string FormatFileName(std::string_view pattern, const std::array<std::int64_t, 3>& values);

// Takes any id that static_cast can turn into a 64-bit integer, so scoped enums such as
// CharacterId need no cast at the call. Ids that aren't given become 0, because the rest of the
// array is zero-initialised: the single id 1001 arrives at FormatFileName as {1001, 0, 0}.
template <class... Ids>
std::string ConvertFileName(std::string_view pattern, Ids... ids)
{
    // A fourth id wouldn't fit the array, and a call without ids has no name to build, so both are
    // stopped at compile time with a clear place to look.
    static_assert(sizeof...(Ids) >= 1 && sizeof...(Ids) <= 3);
    return FormatFileName(pattern, {static_cast<std::int64_t>(ids)...});
}

// Defines one function template for each name; being templates, they can stand in a header that
// many sources include. The number of ids isn't compared with the placeholders, so a caller has to
// pass as many as the pattern uses: GetExchangeBannerFileName(5, 2) stands for
// "exchangebanner_5_2", while a lone 5 would leave 0 in the second place. Several functions share
// a pattern, such as the six for pins, so changing the picture of one purpose means giving that
// function its own pattern. The macro is undefined again after the last name.
#define ASSET_NAME(Function, pattern)                                                                        \
    template <class... Ids>                                                                                  \
    std::string Function(Ids... ids)                                                                         \
    {                                                                                                        \
        return ConvertFileName(pattern, ids...);                                                             \
    }

// Events, exchange and pass
ASSET_NAME(GetEventHomeBannerFileName, "event{0}_home_banner")
ASSET_NAME(GetEventExchangeBannerFileName, "event{0}_exchange_banner")
ASSET_NAME(GetEventStoryBannerFileName, "event_story_banner_{0}")
ASSET_NAME(GetEventLoginBonusBaseFileName, "event{0}_login_bonus_base")
ASSET_NAME(GetEventLoginBonusStampFileName, "event{0}_login_bonus_stamp")
ASSET_NAME(GetExchangeBannerFileName, "exchangebanner_{0}_{1}")
ASSET_NAME(GetZembriPassInfoBannerFileName, "prepass{0}_info_banner")
ASSET_NAME(GetZembriPassPurchaseConfirmBannerFileName, "prepass{0}_jump_banner")
ASSET_NAME(GetExchangeSelectBannerFileName, "seletike{0}_banner")
ASSET_NAME(GetPuzzleMapEventIconFileName, "event_icon{0}")
ASSET_NAME(GetCampaignHomeBannerFileName, "camp{0}_home_banner")
ASSET_NAME(GetCampaignInfoFileName, "camp{0}_info")

// Gacha and missions
ASSET_NAME(GetGachaBannerFileName, "gacha{0}_banner")
ASSET_NAME(GetGachaLogoFileName, "gacha{0}_logo")
ASSET_NAME(GetGachaBgFileName, "gacha{0}_bg")
ASSET_NAME(GetGachaStepInfoFileName, "gacha{0}_step_info")
ASSET_NAME(GetGachaPtIconFileName, "gachapt_icon_{0}")
ASSET_NAME(GetGachaTopBgFileName, "gametop_bg_{0}")
ASSET_NAME(GetDayCompleteMissionRewardFileName, "beginner_mission_day{0}_complete")

// Cards and skills
ASSET_NAME(GetCardIconFileName, "card_icon_{0}")
ASSET_NAME(GetCardSkillCutInFileName, "card_skill_cutin_{0}")
ASSET_NAME(GetCardPuzzleIconFileName, "card_puzzle_icon_{0}")
ASSET_NAME(GetCardIllustFileName, "card_illust_{0}")
ASSET_NAME(GetCardIllustNormalFileName, "card_illust_normal_{0}")
ASSET_NAME(GetCardIllustHomeFileName, "card_illust_home_{0}")
ASSET_NAME(GetCardIllustProfileFileName, "card_illust_prof_{0}")
ASSET_NAME(GetCardIllustDetailFileName, "card_illust_card_{0}")
ASSET_NAME(GetCardIllustPuzzleFileName, "card_illust_puzzle_{0}")
ASSET_NAME(GetCardIllustIconFileName, "card_illust_icon_{0}")
ASSET_NAME(GetCardThumbnailFileName, "card_illust_thumbnail_{0}")
ASSET_NAME(GetCardStoryBannerFileName, "card_story_banner_{0}")
ASSET_NAME(GetCardGachaCutinFileName, "card_gacha_cutin_{0}")
ASSET_NAME(GetCardRevisionEffectFileName, "card_revision_effect_{0}_{1}")
ASSET_NAME(GetCardLiveclipFileName, "liveclip_{0}")
ASSET_NAME(GetCardStoryIconFileName, "card_icon_{0}")
ASSET_NAME(GetCardSkillIconFileName, "skill_icon_{0}_{1}")
ASSET_NAME(GetAutoSkillIconFileName, "skill_icon_{0}_{0}")

// Characters, costumes, pins and backgrounds
ASSET_NAME(GetCharacterCombiIconFileName, "chara_combi_icon_{0}")
ASSET_NAME(GetPersonalStoryIconFileName, "chara_combi_icon_{0}")
ASSET_NAME(GetCharacterMiniCombiIconFileName, "chara_combi_mini_icon_{0}")
ASSET_NAME(GetCharacterHighScoreIconFileName, "chara_highscore_icon_{0}")
ASSET_NAME(GetSocialInfoBannerFileName, "social_info_banner_{0}")
ASSET_NAME(GetCharacterStoryUIIllustFileName, "chara_story_uiillust_{0}")
ASSET_NAME(GetCostumeIconFileName, "cos_icon_{0}")
ASSET_NAME(GetMiniCostumeIconFileName, "cos_mini_icon_{0}")
ASSET_NAME(GetSpinCutinLFileName, "cos_mini_cutin_{0}_l")
ASSET_NAME(GetSpinCutinRFileName, "cos_mini_cutin_{0}_r")
ASSET_NAME(GetSpinEffectNormalFileName, "normal_spin_effect_{0}")
ASSET_NAME(GetPinIconFileName, "pin_icon_{0}")
ASSET_NAME(GetPinLoginIconFileName, "pin_icon_{0}")
ASSET_NAME(GetPinStealthIconFileName, "pin_icon_{0}")
ASSET_NAME(GetPinEventIconFileName, "pin_icon_{0}")
ASSET_NAME(GetPinNiceIconFileName, "pin_icon_{0}")
ASSET_NAME(GetPinGimmickIconFileName, "pin_icon_{0}")
ASSET_NAME(GetBgIconFileName, "bg_icon_{0}")

// Puzzle, stories, items and others
ASSET_NAME(GetCommonPieceIconFileName, "piece_icon_{0}")
ASSET_NAME(GetPuzzleGimmickPiceIconFileName, "piece_icon_{0}")
ASSET_NAME(GetBossPieceIconFileName, "piece_icon_{0}")
ASSET_NAME(GetGimmickTutorialSlideFileName, "piece_tutorial_{0}_{1}")
ASSET_NAME(GetMainStoryIconFileName, "mainstory_icon_{0}")
ASSET_NAME(GetEventStoryIconFileName, "eventstory_icon_{0}")
ASSET_NAME(GetPersonalSongUnlockImageFileName, "song_info_image_{0}")
ASSET_NAME(GetItemIconFileName, "item_icon_{0}")
ASSET_NAME(GetTutrialSlideFileName, "{0}_tutorial_{1}")
ASSET_NAME(GetEmojiFileName, "font_icon_{0}")

// Sound cue sheets and cues
ASSET_NAME(GetCardVoiceCueSheetName, "voice_{0}")
ASSET_NAME(GetMainStoryCueSheetAndVoiceFileName, "voice_story_{0}_{1}_{2}")
ASSET_NAME(GetCharacterHomeVoiceFileName, "vo_home_{0}")
ASSET_NAME(GetCharacterHomeDuoVoiceFileName, "vo_home_duo_{0}_{1}")
ASSET_NAME(GetCharacterPuzzleVoiceFileName, "vo_puzzle_{0}")
ASSET_NAME(GetCharacterCostumeChangeVoiceFileName, "vo_costume_change_{0}")
ASSET_NAME(GetCharacterCardHomeVoiceFileName, "card_vo_home_{0}")
ASSET_NAME(GetCharacterCardPuzzleResultVoiceFileName, "card_vo_puzzle_result_{0}")

#undef ASSET_NAME

/// Morning (0), evening (1) or night (2) of a home background.
std::string GetHomeBackGroundFileName(std::uint32_t backgroundId, int timeOfDay);
// Keyed by the gimmick's name instead of an id, so it can't be made with ASSET_NAME, whose
// templates accept only what converts to a number.
std::string GetPuzzleGimmickVoiceCueSheetName(std::string_view gimmickName);
std::string GetPuzzleGimmickVoiceFileName(std::string_view gimmickName, int variant);
/// "N", "R", "SR", "SSR" for 0 to 3, else nothing.
std::string_view GetRarityString(int rarity);

/// The sheet of a character's voices, and those with a suffix; empty, and logged, for anybody who is not of
/// the cast.
std::string GetCharacterCueSheetName(CharacterId character);
/// By the name with which the files of one of the cast begin, such as "akane"; 0 for anybody else.
CharacterId GetCharacterIdFromName(std::string_view characterName);
std::string GetGeneralCharacterCueSheetName(CharacterId character);
/// The voices of the service's present year, which changes on its anniversary.
std::string GetAnniversaryCharacterCueSheetName(CharacterId character);
/// A cue of the built-in sheet "local_voice".
std::string GetLocalVoiceFileName(localVoiceType type, CharacterId character);

// These constants are views of string literals, so they stay valid for the whole run and may be
// stored without a copy. They hold no placeholder and are used as they stand.
inline constexpr std::string_view NormalItemIconBgm = "normal_item_icon_bgm";
inline constexpr std::string_view NormalItemIconHonor = "normal_item_icon_honor";
inline constexpr std::string_view NormalItemIconLiveclip = "normal_item_icon_liveclip";
inline constexpr std::string_view NormalItemIconVoice = "normal_item_icon_voice";

inline constexpr std::string_view LocalSe = "local_se";
// The sheet to which the cues from GetLocalVoiceFileName belong; a cue name alone doesn't say
// where to look for it.
inline constexpr std::string_view LocalVoice = "local_voice";
inline constexpr std::string_view ActionControl = "ActionControl";
// The names from here on come in pairs that differ only in their ending, on and off, for music and
// for voices. Renaming one half of a pair calls for the same change in the other.
inline constexpr std::string_view BgmFilterActionOn = "bgm_filter_action_on";
inline constexpr std::string_view BgmFilterActionOff = "bgm_filter_action_off";
inline constexpr std::string_view BgmTutorialPuzzleActionOn = "bgm_tutorial_puzzle_action_on";
inline constexpr std::string_view BgmTutorialPuzzleActionOff = "bgm_tutorial_puzzle_action_off";
inline constexpr std::string_view VoiceFilterActionOn = "voice_filter_action_on";
inline constexpr std::string_view VoiceFilterActionOff = "voice_filter_action_off";
inline constexpr std::string_view VoiceTutorialPuzzleActionOn = "voice_tutorial_puzzle_action_on";
inline constexpr std::string_view VoiceTutorialPuzzleActionOff = "voice_tutorial_puzzle_action_off";

} // namespace Util

// Shares six names with localVoiceType, but not their order or values: DL is 0 there and 14 here,
// Wexo 1 there and 9 here. Casting one enum to the other would therefore pick another voice;
// convert by name.
enum class CharacterVoiceName
{
    TrainingSuccess_1,
    TrainingSuccess_2,
    TrainingGreat_1,
    TrainingGreat_2,
    TrainingRevision,
    SpinStart,
    SpinResult,
    SettingNormal,
    SettingSpecial,
    Wexo,
    Title,
    Profile_1,
    Profile_2,
    Profile_3,
    DL,
};
// A type of its own, so that the argument decides which CueName overload runs. Scoped enums don't
// convert into each other, which keeps a card's cue from being asked for where a character's is
// expected.
enum class CharacterCardVoiceName
{
    Skill,
    SkillCombi
};

/// The cues that all character sheets, and all card sheets, have in common.
std::string_view CueName(CharacterVoiceName voice);
std::string_view CueName(CharacterCardVoiceName voice);

} // namespace k7n
