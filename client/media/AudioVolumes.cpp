/*
 * Applies volumes for music, effects and voices, and saves them under the keys registered for a
 * kind of volume. AddVolumePPKeys has to register a kind before a setter is called for it: setters
 * throw for an unknown kind, while getters fall back to a default. SwitchVolumeType makes a kind
 * the audible one by reading its saved values and passing them back through the setters.
 */
#include "client/frame/UtilStore.h"
#include "client/media/AudioManager.h"
#include "engine/core/Loop.h"

#include <stdexcept>

namespace k7n {

namespace {

// These numbers go to the sound system as they are, 0 to 2, so reordering them would change which
// category a call reaches.
enum Category
{
    MusicCategory,
    EffectCategory,
    VoiceCategory
};

} // namespace

void AudioManager::AddVolumePPKeys(VolumeType volumeType, VolumeKeys volumeKeys)
{
    if (!volumeKeysDict.emplace(volumeType, std::move(volumeKeys)).second)
        throw std::invalid_argument("the volumes of this kind have their keys already");
}

const AudioManager::VolumeKeys& AudioManager::Keys(VolumeType volumeType) const
{
    return volumeKeysDict.at(volumeType);
}

// The member pointer picks one key of the kind. An unknown kind or an empty key gives the default
// without a look into the store.
float AudioManager::Stored(VolumeType volumeType, std::string VolumeKeys::*key, float defaultValue) const
{
    const auto keys = volumeKeysDict.find(volumeType);
    if (keys == volumeKeysDict.end() || (keys->second.*key).empty())
        return defaultValue;
    return Util::LoadFloat(keys->second.*key, defaultValue);
}

void AudioManager::SetCategory(int category, float volume, VolumeType volumeType,
                               std::string VolumeKeys::*key)
{
    // Looked up first, so that an unknown kind throws before any volume has changed.
    const std::string& name = Keys(volumeType).*key;
    system->SetCategoryVolume(category, volume);
    // A kind with no key for this category is heard but not saved.
    if (!name.empty())
        Util::SaveFloat(name, volume);
}

void AudioManager::SetBGMVolume(float volume, VolumeType volumeType)
{
    SetCategory(MusicCategory, volume, volumeType, &VolumeKeys::bgmPPKey);
}
void AudioManager::SetSEVolume(float volume, VolumeType volumeType)
{
    SetCategory(EffectCategory, volume, volumeType, &VolumeKeys::sePPKey);
}
void AudioManager::SetVoiceVolume(float volume, VolumeType volumeType)
{
    SetCategory(VoiceCategory, volume, volumeType, &VolumeKeys::voicePPKey);
}
void AudioManager::SetMasterVolume(float volume, VolumeType volumeType)
{
    // Only saved: no category's volume changes here.
    Util::SaveFloat(Keys(volumeType).masterPPKey, volume);
}

void AudioManager::SetVolume(float bgmVolume, float seVolume, float voiceVolume, float masterVolume,
                             VolumeType volumeType)
{
    SetBGMVolume(bgmVolume, volumeType);
    SetSEVolume(seVolume, volumeType);
    SetVoiceVolume(voiceVolume, volumeType);
    SetMasterVolume(masterVolume, volumeType);
}

float AudioManager::GetBGMVolume(VolumeType volumeType) const
{
    return Stored(volumeType, &VolumeKeys::bgmPPKey);
}
float AudioManager::GetSEVolume(VolumeType volumeType) const
{
    return Stored(volumeType, &VolumeKeys::sePPKey);
}
float AudioManager::GetVoiceVolume(VolumeType volumeType) const
{
    return Stored(volumeType, &VolumeKeys::voicePPKey);
}
float AudioManager::GetMasterVolume(VolumeType volumeType) const
{
    return Stored(volumeType, &VolumeKeys::masterPPKey);
}

void AudioManager::SwitchVolumeType(VolumeType volumeType, float masterDefault)
{
    if (!volumeKeysDict.contains(volumeType))
        return;
    // The setters save what was read, so a default used here becomes the saved value.
    SetVolume(GetBGMVolume(volumeType), GetSEVolume(volumeType), GetVoiceVolume(volumeType),
              Stored(volumeType, &VolumeKeys::masterPPKey, masterDefault), volumeType);
}

Task<> AudioManager::SetInitialVolume()
{
    co_await engine::NextFrame(DestroyToken());
    SwitchVolumeType(VolumeType::System);
}

void AudioManager::SetSEMute(bool mute)
{
    system->SetCategoryMute(EffectCategory, mute);
}

} // namespace k7n
