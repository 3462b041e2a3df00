#pragma once

#include "client/frame/Sounds.h"
#include "client/media/LipSync.h"
#include "engine/core/Delegate.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {

using engine::CancellationToken;
using engine::Own;
using engine::Ref;
using engine::Task;

enum class SoundType : std::int32_t
{
    BGM,
    SE,
    Voice
};

/// What a voice brings with it: its title in lists, and the spoken line. None where it doesn't say.
struct VoiceUserData
{
    std::optional<std::string> Title;
    std::optional<std::string> Text;
};

/// A sound with its player. Whoever keeps it, or the player, keeps this one sound: the next has others.
class SoundPlayerInfo : public engine::Object
{
public:
    explicit SoundPlayerInfo(Own<engine::AudioPlayer> player) : Player(std::move(player)) {}

    const Own<engine::AudioPlayer> Player;
    engine::CueInfo CueInfo;
    k7n::SoundType SoundType = k7n::SoundType::BGM;
    std::string CueSheetName;
    std::string CueName;
    Ref<LipsAnalyzer> Analyzer; ///< While a voice plays.
    bool HasFaderAttached = false;

private:
    friend class AudioManager;
    void Ended();
    std::vector<engine::Delegate<void()>> endCallbacks; ///< Of those who stopped it.
};

/// All the sound of the game: music on two players of its own, effects and voices on one for each, up to a
/// limit.
///
/// A bank is named by its file without the ending. It ships with the app, or it is downloaded into the sound
/// cache first; with `forceCheckLocal` off, its name is taken as it stands.
class AudioManager : public engine::Object
{
public:
    using Callback = engine::Delegate<void()>;
    /// Brings the files into the sound cache.
    using LoadTask = std::function<Task<>(std::vector<std::string> fileNames, CancellationToken token)>;
    /// The keys of one context's stored volumes. An empty one isn't stored.
    struct VolumeKeys
    {
        std::string masterPPKey;
        std::string bgmPPKey;
        std::string sePPKey;
        std::string voicePPKey;
    };
    struct CueSheetFiles
    {
        std::string name;
        std::string bank;
        std::string wave; ///< Empty: all sounds are in the bank.
    };

    AudioManager();
    ~AudioManager() override;
    /// For the models, which also stand where there are no services. All others inject it.
    static AudioManager* Instance;

    void Initialize(int maxCount, LoadTask loadMethod, std::string soundPath,
                    const std::map<VolumeType, VolumeKeys>& additionalVolumePPKeyDict = {});
    void SetMaxAudioSourceCount(int maxCount);

    // Banks.

    Task<> ImportCueSheet(std::vector<std::string> filenames, CancellationToken token);
    /// At most 13 at a time: the oldest gives way, unless its music plays. Without `forceRemoveOldestSheets`,
    /// the new one stays out.
    Task<> AddCueSheet(CueSheetFiles fileNames, bool forceCheckLocal = true,
                       bool forceRemoveOldestSheets = true, CancellationToken token = {});
    Task<> AddCueSheets(std::vector<CueSheetFiles> fileNamesList, bool forceRemoveOldestSheets = true);
    void RemoveCueSheet(std::string_view sheetName, bool forceCheckLocal = true);
    /// After a download has replaced files. Music that plays keeps its bank, unless forced.
    void ReloadAllCueSheets(bool forceReloadBGM = false);
    void RegisterCachedAcf();
    void RegisterCachedAcb();
    /// None when it wasn't added. One that is still being read is there at once for those who need it now.
    engine::CueSheet* FindCueSheet(std::string_view sheetName, bool forceCheckLocal = true);

    // Effects and voices. They give nothing when the sound can't start.

    Ref<SoundPlayerInfo> PlaySoundWithInfo(std::string_view sheetName, std::string_view fileName,
                                           bool loop = false, Callback callback = {},
                                           SoundType soundType = SoundType::SE, bool forceCheckLocal = true,
                                           CancellationToken token = {});
    Ref<engine::AudioPlayer> PlaySound(std::string_view sheetName, std::string_view fileName,
                                       bool loop = false, Callback callback = {},
                                       SoundType soundType = SoundType::SE, bool forceCheckLocal = true,
                                       CancellationToken token = {});
    Ref<SoundPlayerInfo> PlaySoundAttachFaderWithInfo(std::string_view sheetName, std::string_view fileName,
                                                      bool loop = false, Callback callback = {},
                                                      SoundType soundType = SoundType::SE,
                                                      bool forceCheckLocal = true,
                                                      CancellationToken token = {});
    void StopSound(std::string_view cueName, float fadeTime = 0.3F, SoundType soundType = SoundType::SE,
                   const Callback& callback = {});
    void StopSound(engine::AudioPlayer* exPlayer, float fadeTime = 0.3F, Callback callback = {});
    /// Looping sounds go on.
    void StopAllTargetSounds(const std::vector<SoundType>& soundTypes, float fadeTime = 0.3F);
    std::vector<Ref<engine::AudioPlayer>> GetSoundPlayerList(std::string_view cueName) const;

    Ref<engine::AudioPlayer> PlaySE(std::string_view sheetName, std::string_view fileName,
                                    Callback callback = {}, bool forceCheckLocal = true,
                                    CancellationToken token = {});
    Ref<engine::AudioPlayer> PlaySE(CommonSE commonSE);
    /// The cue behind a common sound; empty for none.
    static std::string_view GetSEName(CommonSE commonSE);
    Task<> StopSE(CommonSE commonSE, float waitTime);
    Ref<engine::AudioPlayer> PlayLoopingSE(std::string_view sheetName, std::string_view fileName,
                                           Callback callback = {}, bool forceCheckLocal = true,
                                           CancellationToken token = {});
    void StopSE(std::string_view cueName, float fadeTime = 0.3F, const Callback& callback = {})
    {
        StopSound(cueName, fadeTime, SoundType::SE, callback);
    }
    void StopLoopingSE(std::string_view cueName, float fadeTime = 0.3F, const Callback& callback = {})
    {
        StopSound(cueName, fadeTime, SoundType::SE, callback);
    }
    void StopAllSEs(float fadeTime = 0.3F) { StopAllTargetSounds({SoundType::SE}, fadeTime); }

    Ref<engine::AudioPlayer> PlayVoice(std::string_view sheetName, std::string_view fileName,
                                       Callback callback = {}, bool forceCheckLocal = true,
                                       CancellationToken token = {});
    /// Also when it has never sounded, or is over already.
    static Task<> WaitUntilEnd(Ref<engine::AudioPlayer> player, CancellationToken token);
    Ref<SoundPlayerInfo> PlayVoiceWithInfo(std::string_view sheetName, std::string_view fileName,
                                           Callback callback = {}, bool forceCheckLocal = true,
                                           CancellationToken token = {});
    void StopVoice(std::string_view cueName, float fadeTime = 0.3F, const Callback& callback = {})
    {
        StopSound(cueName, fadeTime, SoundType::Voice, callback);
    }
    void StopAllVoices(float fadeTime = 0.3F);

    static VoiceUserData GetVoiceUserData(std::string_view userData);
    static VoiceUserData GetVoiceUserData(const SoundPlayerInfo& info)
    {
        return GetVoiceUserData(info.CueInfo.userData);
    }
    VoiceUserData GetVoiceUserData(std::string_view cueSheetName, std::string_view cueName,
                                   bool forceCheckLocal = true)
    {
        return GetVoiceUserData(GetUserData(cueSheetName, cueName, forceCheckLocal));
    }
    /// Registers the bank if need be. Empty when there is no such cue.
    std::string GetUserData(std::string_view cueSheetName, std::string_view cueName,
                            bool forceCheckLocal = true);

    // Music.

    struct Music
    {
        std::string cueSheetName;
        std::string cueName;
        bool useStartTime = false; ///< Starts anew even if it plays already.
        float startTime = 0;       ///< Seconds, like all times here.
        float fadeTime = 0.7F;
        std::string selectorName = {}; ///< Chooses the arrangement.
        std::string selectorLabel = {};
        bool loop = false;
        bool useFader = true;
        Callback callback = {};
        engine::Delegate<void(engine::AudioPlayer*)> beforePlayAction = {};
        bool forceCheckLocal = true;
        CancellationToken token = {};
    };
    /// What plays already goes on.
    Task<SoundPlayerInfo*> PlayBGMWithInfo(Music music);
    Task<engine::AudioPlayer*> PlayBGM(Music music);
    void StopBGM(float fadeTime = 0.7F, Callback callback = {});
    /// None while it is silent.
    const SoundPlayerInfo* CurrentMusic() const
    {
        return bgmPlayer.ShouldStop() ? bgmPlayer.info.Get() : nullptr;
    }
    /// What was asked for last is heard, music or silence; what comes later was wished before, and is dropped.
    /// `PlayBGM` sees to it by itself. Who has to fetch the music first makes his wish before that, and plays
    /// only what is still wanted then.
    int WishForMusic() { return ++musicWishes; }
    bool IsLastWish(int wish) const { return wish == musicWishes; }
    void PauseBGM();
    void UnPauseBGM();
    void SetBGMSelector(std::string_view selectorName, std::string_view selectorLabel);
    /// Empty when there is no such selector.
    std::string GetSelectorLabelName(std::string_view selectorName) const;
    void PlayBGMAction(std::string_view actionCueName);
    void ResetCueTypeState(std::string_view cueName);

    // Volumes, 0 to 1.

    void AddVolumePPKeys(VolumeType volumeType, VolumeKeys volumeKeys);
    void SetBGMVolume(float volume, VolumeType volumeType = VolumeType::System);
    void SetSEVolume(float volume, VolumeType volumeType = VolumeType::System);
    void SetVoiceVolume(float volume, VolumeType volumeType = VolumeType::System);
    /// Kept for the option screen; changes no sound.
    void SetMasterVolume(float volume, VolumeType volumeType = VolumeType::System);
    void SetVolume(float bgmVolume, float seVolume, float voiceVolume, float masterVolume,
                   VolumeType volumeType = VolumeType::System);
    float GetBGMVolume(VolumeType volumeType = VolumeType::System) const;
    float GetSEVolume(VolumeType volumeType = VolumeType::System) const;
    float GetVoiceVolume(VolumeType volumeType = VolumeType::System) const;
    float GetMasterVolume(VolumeType volumeType = VolumeType::System) const;
    /// Sounds have the volumes of this context from now on.
    void SwitchVolumeType(VolumeType volumeType, float masterDefault = 1);
    void SetSEMute(bool mute);

    // What changes sounds that play.

    /// Starts a cue of the bank "ActionControl", which changes how whole categories sound.
    void PlaySoundControlAction(std::string_view actionCueName);
    void PlaySoundControlActions(const std::vector<std::string>& actionCueNames);
    static void SetSoundControl(engine::AudioPlayer* player, std::string_view controlName, float value);
    /// Until that sound ends.
    void SetPitch(engine::AudioPlayer* exPlayer, float pitch, CancellationToken token = {});

    LipSyncAnalyzerManager& GetLipSyncAnalyzerManager() { return *lipSyncAnalyzerManager; }

    // Banks that are in the sound cache already: nothing is downloaded.

    std::string InCache(std::string_view name) const { return cachePath + std::string(name); }
    void AddCueSheetInCache(const CueSheetFiles& fileNames, bool forceRemoveOldestSheets = true);
    void AddCueSheetsInCache(const std::vector<CueSheetFiles>& fileNamesList,
                             bool forceRemoveOldestSheets = true);
    engine::CueSheet* FindCueSheetInCache(std::string_view sheetName)
    {
        return FindCueSheet(InCache(sheetName), false);
    }
    void RemoveCueSheetInCache(std::string_view sheetName) { RemoveCueSheet(InCache(sheetName), false); }
    Ref<engine::AudioPlayer> PlaySEInCache(std::string_view sheetName, std::string_view fileName,
                                           Callback callback = {}, CancellationToken token = {});
    Ref<engine::AudioPlayer> PlayLoopingSEInCache(std::string_view sheetName, std::string_view fileName,
                                                  Callback callback = {}, CancellationToken token = {});
    Ref<engine::AudioPlayer> PlayVoiceInCache(std::string_view sheetName, std::string_view fileName,
                                              Callback callback = {}, CancellationToken token = {});
    Ref<SoundPlayerInfo> PlayVoiceWithInfoInCache(std::string_view sheetName, std::string_view fileName,
                                                  Callback callback = {}, CancellationToken token = {});
    Task<engine::AudioPlayer*> PlayBGMInCache(Music music);

protected:
    void OnDestroy() override;

private:
    struct LoopingSoundPlayerInfo
    {
        Own<SoundPlayerInfo> SoundPlayerInfo;
        AudioManager::Callback Callback;
    };
    struct MusicPlayer
    {
        Own<SoundPlayerInfo> info;
        bool isCurrent = false;
        bool IsPlaying() const;
        bool ShouldStop() const { return isCurrent && IsPlaying(); }
    };
    struct PooledSound
    {
        std::string_view sheetName;
        std::string_view cueName;
        bool loop;
        SoundType type;
        bool forceCheckLocal;
        bool hasFader;
    };

    std::string Resolve(std::string_view sheetName, bool forceCheckLocal) const;
    bool Register(const CueSheetFiles& files);
    /// Reads the bank beside the main thread. What was there before stays until then.
    Task<> Fetch(std::vector<std::string> filenames, CancellationToken token);
    Task<bool> Load(CueSheetFiles files);
    void Remember(CueSheetFiles files);
    void Forget(std::string_view sheetName);
    bool IsPlayedAsMusic(const std::string& sheetName) const;
    Own<SoundPlayerInfo> MakePlayerInfo() const;

    Ref<SoundPlayerInfo> Start(const PooledSound& sound, Callback callback, CancellationToken token);
    void SetUp(SoundPlayerInfo& info, const PooledSound& sound);
    void GiveAnalyzer(SoundPlayerInfo& info);
    /// Waits until the player has fallen silent, then makes room for another sound.
    Task<> ReleaseAtEnd(Own<SoundPlayerInfo> info, Callback callback, CancellationToken token);
    Task<> ReserveCallback(Callback callback, Own<engine::AudioPlayer> player, CancellationToken token);
    void FadeAndStop(SoundPlayerInfo& info, float fadeTime, const Callback& callback);
    void EndLoop(const LoopingSoundPlayerInfo& looping);
    Task<> WaitForPitchEnd(Own<engine::AudioPlayer> player, CancellationToken token);

    Task<> CutStopShort(CancellationToken token);
    Task<> WaitForMusicEnd(std::vector<Own<engine::AudioPlayer>> players, int stop);
    void StartMusic(const Music& music);
    void SetFader(MusicPlayer& player, const Music& music);

    const VolumeKeys& Keys(VolumeType volumeType) const;
    float Stored(VolumeType volumeType, std::string VolumeKeys::*key, float defaultValue = 1) const;
    void SetCategory(int category, float volume, VolumeType volumeType, std::string VolumeKeys::*key);
    Task<> SetInitialVolume();

    Own<engine::AudioSystem> system;
    LoadTask loadTask;
    std::string cachePath; ///< Ends with a separator.
    std::map<VolumeType, VolumeKeys> volumeKeysDict;

    std::size_t maxAudioSourceCount = 1;
    std::vector<Own<SoundPlayerInfo>> playingPlayerInfoList;
    std::vector<LoopingSoundPlayerInfo> playingLoopingPlayerInfoList;
    Own<engine::AudioPlayer> soundControlPlayer;
    std::vector<CueSheetFiles> loadedFileNamesList; ///< Oldest use first.
    struct Loading
    {
        int number;
        CueSheetFiles files;
    };
    std::map<std::string, Loading, std::less<>> loadingSheets;
    int loadCount = 0;

    MusicPlayer bgmPlayer;
    MusicPlayer bgmPlayerSelector;
    std::string bgmSheet;
    int bgmStopping = 0; ///< The number of the stop under way; 0 for none.
    int musicWishes = 0;
    double fadingEnd = 0; ///< When the fades that were started are over, in game time.

    Own<LipSyncAnalyzerManager> lipSyncAnalyzerManager;
};

} // namespace k7n
