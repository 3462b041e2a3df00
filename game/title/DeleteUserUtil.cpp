#include "game/title/DeleteUserUtil.h"

#include "client/frame/UtilStore.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/Stories.h"
#include "client/media/AudioManager.h"
#include "client/net/AccountUtil.h"
#include "client/user/ParamUtil.h"
#include "client/user/ResultUtil.h"
#include "client/user/UserData.h"
#include "schema/messages/Profile.h"

namespace k7n {

void DeleteUserUtil::DeleteUser()
{
    Util::Delete("did");
    Util::SetDid("");
    Util::Delete("uid");
    Util::SetUid("");
    DeletePlayerRecords();

    musicUtil->ClearCache();
    paramUtil->ClearCache();
    storyUtil->ClearCache();
    resultUtil->ClearCache();
    cardUtil->DeleteSortFilterData();
    // The next player of this device may skip the tutorials, but makes an account and logs in anew.
    using enum TutorialProgress;
    tutorialUtil->RemoveTutorialProgress(TemporaryUserRegister | InitializeTutorialClear | SecondTutorialEnd);
    ResetVolumes();
    Util::Save();

    if (userData->UserCharacterCardTable)
        userData->UserCharacterCardTable->SetInfos({});
    userData->ProfileInfo = ProfileInfo{};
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
    for (const Volume& volume : volumes) {
        ((*audio).*volume.set)(Full, volume.type);
        Util::SaveFloat(volume.key, Full);
    }
}

} // namespace k7n
