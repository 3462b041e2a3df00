/*
 * Removes a player's traces from the stored keys and from the services that hold player data.
 * DeleteUser is the full wipe: ids, records, part of the tutorial progress and the volumes, all
 * written out by a single save. ForgetPlayer is the part that can also be called alone, and then
 * the caller has to save.
 */
#include "game/title/DeleteUserUtil.h"

#include "client/frame/UtilStore.h"
#include "client/frame/services/CardLists.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/Stories.h"
#include "client/media/AudioManager.h"
#include "client/user/ParamUtil.h"
#include "client/user/ResultUtil.h"
#include "client/user/UserData.h"
#include "schema/messages/Profile.h"

namespace k7n {

namespace {

/// Read marks, unfinished plays and choices.
constexpr std::string_view RecordKeys[] = {
    "user_id",
    "account_deletion",
    "confirmed_pin_data",
    "spin_intermediate_data",
    "spin_auto_state",
    "spin_speed_up_state",
    "home_card_list_index",
    "home_card_no_anime_list",
    "story_bookmark",
    "card_story_group_code",
    "charater_story_group_code",
    "story_last_story",
    "last_story_team_no",
    "LAST_PLAYED_TEAM_NO",
    "shown_main_story",
    "home_viewed_homebanner",
    "staff_data_home_character",
    "staff_data_gallery_open_type",
    "staff_data_gallery_show_unlock",
    "staff_data_costume_data",
    "staff_data_last_select_card_id_list",
    "staff_data_nicebonus_castsong_new",
    "gacha_infos",
    "gacha_arrival_infos",
    "gacha_tutorial",
    "home_played_voice_greeting",
    "home_played_voice",
    "home_character_click_count",
    "unlock_extra_mission_window_display_status",
    "is_show_max_receive_rank_reward_window",
    "waitting_room_duplicate_card_id_list",
    "card_liveclip_played_list",
    "login_out_param",
    "login_bonu_user_birthday_loginbonus_receive_data",
    "login_bonu_character_birthday_loginbonus_receive_data",
    "login_bonu_character_birthday_loginbonus_sequence",
    "first_login_home_popup_data",
    "shown_resault_event",
    "shown_bonus_event",
    "tutorial_slide_event_format_a",
    "tutorial_slide_event_format_a_auto",
    "event_exchange_shop_date_time",
    "sample_voice_play_count",
    "puzzle_boost_item_count",
    "puzzle_boost_item_count_event",
    "puzzle_boost_item_dic",
    "unlocked_personal_song_music_ids",
    "unlocked_coin_stage_infos",
};

} // namespace

void DeleteUserUtil::DeleteUser()
{
    Util::Delete("did");
    Util::SetDid("");
    Util::Delete("uid");
    Util::SetUid("");
    ForgetPlayer();
    // The next player of this device may skip the tutorials, but makes an account and logs in anew. This
    // saves all of the above at once.
    using enum TutorialProgress;
    // The three flags are joined into one mask; progress outside it isn't named here and stays.
    tutorialUtil->RemoveTutorialProgress(TemporaryUserRegister | InitializeTutorialClear | SecondTutorialEnd);
    // Comes before the save because it writes stored values too.
    ResetVolumes();
    Util::Save();
    // A default-built profile replaces the old player's, which would otherwise stay in memory.
    userData->ProfileInfo = ProfileInfo{};
}

/// The caller saves, in one piece with who plays here from now on.
void DeleteUserUtil::ForgetPlayer()
{
    // A key must match letter by letter the one its value was stored under, so odd spellings such
    // as shown_resault_event have to stay; a tidied key would leave the entry behind.
    for (const std::string_view key : RecordKeys)
        Util::Delete(key);
    // Deleting the keys doesn't reach what these services hold themselves, so they are told
    // separately.
    cardLists->DeleteSortFilterData();
    musicUtil->ClearCache();
    paramUtil->ClearCache();
    storyUtil->ClearCache();
    resultUtil->ClearCache();
    userData->Forget();
}

void DeleteUserUtil::ResetVolumes()
{
    constexpr float Full = 1;
    using Setter = void (AudioManager::*)(float, VolumeType);
    struct Volume
    {
        VolumeType type;
        Setter set;
        std::string_view key;
    };
    // Each row pairs a setter and the type to pass with the key to save under. Story has no row
    // for sound effects, which makes eight rows.
    constexpr Volume volumes[] = {
        {VolumeType::Puzzle, &AudioManager::SetBGMVolume, "bgm_volume_puzzle"},
        {VolumeType::Puzzle, &AudioManager::SetVoiceVolume, "voice_volume_puzzle"},
        {VolumeType::Puzzle, &AudioManager::SetSEVolume, "se_volume_puzzle"},
        {VolumeType::Story, &AudioManager::SetBGMVolume, "bgm_volume_story"},
        {VolumeType::Story, &AudioManager::SetVoiceVolume, "voice_volume_story"},
        {VolumeType::System, &AudioManager::SetBGMVolume, "bgm_volume_system"},
        {VolumeType::System, &AudioManager::SetVoiceVolume, "voice_volume_system"},
        {VolumeType::System, &AudioManager::SetSEVolume, "se_volume_system"},
    };
    // The first row calls SetBGMVolume(1, VolumeType::Puzzle) and saves 1 under bgm_volume_puzzle,
    // so the running audio and the stored value agree. The brackets around the member access are
    // needed because a call binds tighter than .* does.
    for (const Volume& volume : volumes) {
        ((*audio).*volume.set)(Full, volume.type);
        Util::SaveFloat(volume.key, Full);
    }
}

} // namespace k7n
