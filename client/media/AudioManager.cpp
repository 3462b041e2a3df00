#include "client/media/AudioManager.h"

#include "client/frame/UtilStore.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <algorithm>
#include <filesystem>

namespace k7n {

using engine::AudioPlayer;
using engine::PlayerStatus;
namespace fs = std::filesystem;

AudioManager* AudioManager::Instance = nullptr;

namespace {

constexpr std::size_t maxSheetCount = 13;
constexpr std::string_view acfFileName = "K7N.acf";
constexpr std::string_view ControlBank = "ActionControl";

enum Category
{
    MusicCategory,
    EffectCategory,
    VoiceCategory
};

int Milliseconds(double seconds)
{
    return static_cast<int>(seconds * 1000);
}

bool HasEnded(const AudioPlayer& player)
{
    const PlayerStatus status = player.Status();
    return status == PlayerStatus::Stopped || status == PlayerStatus::PlayEnd ||
           status == PlayerStatus::Error;
}

/// Banks that ship with the app go by bare names.
bool IsLocal(std::string_view sheetName)
{
    return sheetName.find('/') == sheetName.npos &&
           engine::HasContent("sounds/" + std::string(sheetName) + ".acb");
}

engine::Bytes ReadSoundFile(const std::string& name)
{
    return fs::path(name).is_absolute() ? engine::ReadFile(name) : engine::ReadContent("sounds/" + name);
}

bool HasSoundFile(const std::string& name)
{
    std::error_code ignored;
    return fs::path(name).is_absolute() ? fs::is_regular_file(name, ignored)
                                        : engine::HasContent("sounds/" + name);
}

} // namespace

void SoundPlayerInfo::Ended()
{
    for (const auto& callback : std::exchange(endCallbacks, {}))
        callback();
}

AudioManager::AudioManager()
    : system(&engine::AudioSystem::Get()), lipSyncAnalyzerManager(engine::New<LipSyncAnalyzerManager>())
{
    Instance = this;
}

AudioManager::~AudioManager()
{
    if (Instance == this)
        Instance = nullptr;
}

void AudioManager::OnDestroy()
{
    if (Instance == this)
        Instance = nullptr;
}

void AudioManager::Initialize(int maxCount, LoadTask loadMethod, std::string soundPath,
                              const std::map<VolumeType, VolumeKeys>& additionalVolumePPKeyDict)
{
    SetMaxAudioSourceCount(maxCount);
    loadTask = std::move(loadMethod);
    cachePath = std::move(soundPath);
    RegisterCachedAcf();
    for (const auto& [type, keys] : additionalVolumePPKeyDict)
        AddVolumePPKeys(type, keys);
    SetInitialVolume().Forget();
    Register({"local_bgm", "local_bgm.acb", "local_bgm.awb"});
    Register({"local_se", "local_se.acb", ""});
    Register({std::string(ControlBank), "ActionControl.acb", ""});
    RegisterCachedAcb();
}

Own<SoundPlayerInfo> AudioManager::MakePlayerInfo() const
{
    return engine::New<SoundPlayerInfo>(system->MakePlayer());
}

void AudioManager::SetMaxAudioSourceCount(int maxCount)
{
    const auto count = static_cast<std::size_t>(std::max(maxCount, 1));
    while (playerInfoStack.size() > count)
        playerInfoStack.pop_back();
    while (playerInfoStack.size() < count)
        playerInfoStack.push_back(MakePlayerInfo());
    bgmPlayer.info = MakePlayerInfo();
    bgmPlayerSelector.info = MakePlayerInfo();
    soundControlPlayer = system->MakePlayer();
}

// Banks.

std::string AudioManager::Resolve(std::string_view sheetName, bool forceCheckLocal) const
{
    if (!forceCheckLocal || IsLocal(sheetName))
        return std::string(sheetName);
    return (fs::path(cachePath) / sheetName).string();
}

bool AudioManager::Register(const CueSheetFiles& files)
{
    try {
        // A bank whose sounds are all in its first file needs no second one.
        const bool hasWaves = !files.wave.empty() && HasSoundFile(files.wave);
        system->AddCueSheet(files.name, ReadSoundFile(files.bank),
                            hasWaves ? ReadSoundFile(files.wave) : engine::Bytes());
        return true;
    } catch (const std::exception& e) {
        engine::LogWarning("the sound bank " + files.bank + " can't be used: " + e.what());
        return false;
    }
}

void AudioManager::Remember(CueSheetFiles files)
{
    const auto known = std::ranges::find(loadedFileNamesList, files.name, &CueSheetFiles::name);
    if (known != loadedFileNamesList.end())
        loadedFileNamesList.erase(known);
    loadedFileNamesList.push_back(std::move(files));
}

Task<> AudioManager::ImportCueSheet(std::vector<std::string> filenames, CancellationToken token)
{
    return loadTask(std::move(filenames), token);
}

Task<> AudioManager::AddCueSheet(CueSheetFiles fileNames, bool forceCheckLocal, bool forceRemoveOldestSheets,
                                 CancellationToken token)
{
    if (loadedFileNamesList.size() >= maxSheetCount) {
        if (!forceRemoveOldestSheets) {
            engine::LogWarning("No more resources for binding");
            co_return;
        }
        RemoveCueSheet(std::string(loadedFileNamesList.front().name), false);
    }

    if (forceCheckLocal && !IsLocal(fileNames.name)) {
        std::vector<std::string> wanted{fileNames.bank};
        if (!fileNames.wave.empty())
            wanted.push_back(fileNames.wave);
        fileNames = {Resolve(fileNames.name, true), cachePath + fileNames.bank,
                     fileNames.wave.empty() ? "" : cachePath + fileNames.wave};
        const auto linked = engine::CancellationSource::Linked({token, DestroyToken()});
        co_await loadTask(std::move(wanted), linked.Token());
        co_await engine::NextFrame(linked.Token());
    }
    if (system->FindCueSheet(fileNames.name) || Register(fileNames))
        Remember(std::move(fileNames));
}

Task<> AudioManager::AddCueSheets(std::vector<CueSheetFiles> fileNamesList, bool forceRemoveOldestSheets)
{
    for (const CueSheetFiles& fileNames : fileNamesList)
        co_await AddCueSheet(fileNames, true, forceRemoveOldestSheets);
}

void AudioManager::RemoveCueSheet(std::string_view sheetName, bool forceCheckLocal)
{
    const std::string name = Resolve(sheetName, forceCheckLocal);
    system->RemoveCueSheet(name);
    const auto known = std::ranges::find(loadedFileNamesList, name, &CueSheetFiles::name);
    if (known != loadedFileNamesList.end())
        loadedFileNamesList.erase(known);
}

bool AudioManager::IsPlayedAsMusic(const std::string& sheetName) const
{
    return (bgmPlayer.IsPlaying() && bgmPlayer.info->CueSheetName == sheetName) ||
           (bgmPlayerSelector.IsPlaying() && bgmPlayerSelector.info->CueSheetName == sheetName);
}

void AudioManager::ReloadAllCueSheets(bool forceReloadBGM)
{
    RegisterCachedAcf();
    RegisterCachedAcb();
    SetInitialVolume().Forget();
    for (const CueSheetFiles& files : loadedFileNamesList) {
        if (forceReloadBGM || !IsPlayedAsMusic(files.name))
            Register(files); // It takes the place of the old one.
    }
}

void AudioManager::RegisterCachedAcf()
{
    // The configuration has the form of a bank: it sets the selectors' labels.
    const std::string path = cachePath + std::string(acfFileName);
    if (HasSoundFile(path))
        Register({std::string(acfFileName), path, ""});
}

void AudioManager::RegisterCachedAcb()
{
    const std::string path = cachePath + std::string(ControlBank);
    if (!HasSoundFile(path + ".acb"))
        return;
    if (Register({path, path + ".acb", ""}))
        system->RemoveCueSheet(ControlBank);
}

// Effects and voices.

SoundPlayerInfo* AudioManager::PlaySoundWithInfo(std::string_view sheetName, std::string_view fileName,
                                                 bool loop, Callback callback, SoundType soundType,
                                                 bool forceCheckLocal, CancellationToken token)
{
    return Start({sheetName, fileName, loop, soundType, forceCheckLocal, false}, std::move(callback), token);
}

SoundPlayerInfo* AudioManager::PlaySoundAttachFaderWithInfo(std::string_view sheetName,
                                                            std::string_view fileName, bool loop,
                                                            Callback callback, SoundType soundType,
                                                            bool forceCheckLocal, CancellationToken token)
{
    return Start({sheetName, fileName, loop, soundType, forceCheckLocal, true}, std::move(callback), token);
}

AudioPlayer* AudioManager::PlaySound(std::string_view sheetName, std::string_view fileName, bool loop,
                                     Callback callback, SoundType soundType, bool forceCheckLocal,
                                     CancellationToken token)
{
    const SoundPlayerInfo* info =
        PlaySoundWithInfo(sheetName, fileName, loop, std::move(callback), soundType, forceCheckLocal, token);
    return info ? info->Player.Get() : nullptr;
}

SoundPlayerInfo* AudioManager::Start(const PooledSound& sound, Callback callback, CancellationToken token)
{
    if (playerInfoStack.empty()) {
        engine::LogError("これ以上は同時再生できません");
        if (callback)
            callback();
        return nullptr;
    }
    const std::string sheetName = Resolve(sound.sheetName, sound.forceCheckLocal);
    const engine::CueSheet* sheet = system->FindCueSheet(sheetName);
    if (!sheet)
        return nullptr;
    const engine::CueInfo* cue = sheet->Find(sound.cueName);
    if (!cue) {
        engine::LogWarning("Cue名" + std::string(sound.cueName) + " が存在しません");
        return nullptr;
    }

    Own<SoundPlayerInfo> info = playerInfoStack.back();
    playerInfoStack.pop_back();
    info->CueInfo = *cue;
    info->SoundType = sound.type;
    info->CueSheetName = sheetName;
    info->CueName = sound.cueName;
    SetUp(*info, sound);
    info->Player->Start();

    if (sound.loop) {
        playingLoopingPlayerInfoList.push_back({info, std::move(callback)});
    } else {
        playingPlayerInfoList.push_back(info);
        ReleaseAtEnd(info, std::move(callback), token).Forget();
    }
    return info.Get();
}

void AudioManager::SetUp(SoundPlayerInfo& info, const PooledSound& sound)
{
    AudioPlayer& player = *info.Player;
    const bool isVoice = sound.type == SoundType::Voice;
    if (isVoice)
        GiveAnalyzer(info);
    player.SetVolume(isVoice ? LipSyncAnalyzerManager::Volume : 1);
    player.SetStartTime(isVoice && LipSyncAnalyzerManager::IsVoiceEndOption
                            ? std::max<std::int64_t>(info.CueInfo.lengthMs - 1000, 0)
                            : 0);
    if (sound.hasFader)
        player.AttachFader();
    else if (info.HasFaderAttached)
        player.DetachFader();
    info.HasFaderAttached = sound.hasFader;
    player.SetCue(info.CueSheetName, info.CueName);
    player.SetLoop(sound.loop);
}

void AudioManager::GiveAnalyzer(SoundPlayerInfo& info)
{
    LipsAnalyzer* analyzer = lipSyncAnalyzerManager->GetNextAnalyzer();
    const auto isHolder = [&](const Own<SoundPlayerInfo>& other) {
        return other->Analyzer.Get() == analyzer;
    };
    const auto holder = std::ranges::find_if(playingPlayerInfoList, isHolder);
    if (holder != playingPlayerInfoList.end()) {
        (*holder)->Player->Stop(true);
        (*holder)->Analyzer = nullptr;
    }
    info.Analyzer = analyzer;
    analyzer->AttachToPlayer(info.Player.Get());
    analyzer->SetSamplingRate(info.CueInfo.samplingRate);
}

Task<> AudioManager::ReleaseAtEnd(Own<SoundPlayerInfo> info, Callback callback, CancellationToken token)
{
    AudioPlayer& player = *info->Player;
    try {
        co_await engine::WaitUntil([&player] { return HasEnded(player); }, token);
    } catch (const engine::OperationCanceled&) {
        engine::LogWarning("音声Canceled!");
    }
    if (IsDestroyed())
        co_return;
    player.Stop(true);
    lipSyncAnalyzerManager->DetachFromPlayer(info->Analyzer);
    info->Analyzer = nullptr;
    std::erase(playingPlayerInfoList, info);
    playerInfoStack.push_back(info);
    info->Ended();
    if (callback)
        callback();
}

Task<> AudioManager::ReserveCallback(Callback callback, Own<AudioPlayer> player, CancellationToken token)
{
    if (!callback)
        co_return;
    try {
        co_await engine::WaitUntil([&player] { return !player || HasEnded(*player); }, token);
    } catch (const engine::OperationCanceled&) {
        engine::LogWarning("音声Canceled!");
    }
    callback();
}

void AudioManager::FadeAndStop(SoundPlayerInfo& info, float fadeTime, const Callback& callback)
{
    if (callback)
        info.endCallbacks.push_back(callback);
    if (info.SoundType == SoundType::BGM || info.HasFaderAttached)
        info.Player->SetFadeOut(Milliseconds(fadeTime));
    info.Player->Stop();
}

void AudioManager::EndLoop(const LoopingSoundPlayerInfo& looping)
{
    // It may still fade; its player is free when it is silent.
    playingPlayerInfoList.push_back(looping.SoundPlayerInfo);
    ReleaseAtEnd(looping.SoundPlayerInfo, {}, {}).Forget();
    if (looping.Callback)
        looping.Callback();
}

void AudioManager::StopSound(std::string_view cueName, float fadeTime, SoundType soundType,
                             const Callback& callback)
{
    const auto isMeant = [&](const SoundPlayerInfo& info) {
        return info.SoundType == soundType && info.CueName == cueName;
    };
    for (const Own<SoundPlayerInfo>& info : playingPlayerInfoList) {
        if (isMeant(*info))
            FadeAndStop(*info, fadeTime, callback);
    }
    std::vector<LoopingSoundPlayerInfo> stopped;
    std::erase_if(playingLoopingPlayerInfoList, [&](const LoopingSoundPlayerInfo& looping) {
        if (!isMeant(*looping.SoundPlayerInfo))
            return false;
        stopped.push_back(looping);
        return true;
    });
    for (const LoopingSoundPlayerInfo& looping : stopped) {
        FadeAndStop(*looping.SoundPlayerInfo, fadeTime, callback);
        EndLoop(looping);
    }
}

void AudioManager::StopSound(AudioPlayer* exPlayer, float fadeTime, Callback callback)
{
    for (const Own<SoundPlayerInfo>& info : playingPlayerInfoList) {
        if (info->Player.Get() == exPlayer)
            return FadeAndStop(*info, fadeTime, callback);
    }
    const auto looping =
        std::ranges::find_if(playingLoopingPlayerInfoList, [&](const LoopingSoundPlayerInfo& l) {
            return l.SoundPlayerInfo->Player.Get() == exPlayer;
        });
    if (looping == playingLoopingPlayerInfoList.end())
        return;
    const LoopingSoundPlayerInfo stopped = *looping;
    playingLoopingPlayerInfoList.erase(looping);
    FadeAndStop(*stopped.SoundPlayerInfo, fadeTime, callback);
    EndLoop(stopped);
}

void AudioManager::StopAllTargetSounds(const std::vector<SoundType>& soundTypes, float fadeTime)
{
    for (const Own<SoundPlayerInfo>& info : playingPlayerInfoList) {
        if (std::ranges::find(soundTypes, info->SoundType) == soundTypes.end())
            continue;
        if (info->SoundType == SoundType::BGM)
            info->Player->SetFadeOut(Milliseconds(fadeTime));
        info->Player->Stop();
    }
}

std::vector<AudioPlayer*> AudioManager::GetSoundPlayerList(std::string_view cueName) const
{
    std::vector<AudioPlayer*> players;
    for (const Own<SoundPlayerInfo>& info : playingPlayerInfoList) {
        if (info->CueName == cueName)
            players.push_back(info->Player.Get());
    }
    return players;
}

AudioPlayer* AudioManager::PlaySE(std::string_view sheetName, std::string_view fileName, Callback callback,
                                  bool forceCheckLocal, CancellationToken token)
{
    return PlaySound(sheetName, fileName, false, std::move(callback), SoundType::SE, forceCheckLocal, token);
}

AudioPlayer* AudioManager::PlayLoopingSE(std::string_view sheetName, std::string_view fileName,
                                         Callback callback, bool forceCheckLocal, CancellationToken token)
{
    return PlaySound(sheetName, fileName, true, std::move(callback), SoundType::SE, forceCheckLocal, token);
}

std::string_view AudioManager::GetSEName(CommonSE commonSE)
{
    static constexpr std::array<std::string_view, 13> names{
        "",        "decision",  "big_decision", "select",     "adjust",     "open",  "close",
        "achieve", "forbidden", "title_tap",    "slide_open", "slide_next", "answer"};
    const auto index = static_cast<std::size_t>(commonSE);
    return index < names.size() ? names[index] : std::string_view();
}

AudioPlayer* AudioManager::PlaySE(CommonSE commonSE)
{
    return commonSE == CommonSE::None ? nullptr : PlaySound("local_se", GetSEName(commonSE));
}

Task<> AudioManager::StopSE(CommonSE commonSE, float waitTime)
{
    if (commonSE == CommonSE::None)
        co_return;
    co_await engine::Delay(Milliseconds(waitTime));
    StopSound(GetSEName(commonSE));
}

AudioPlayer* AudioManager::PlayVoice(std::string_view sheetName, std::string_view fileName, Callback callback,
                                     bool forceCheckLocal, CancellationToken token)
{
    return PlaySound(sheetName, fileName, false, std::move(callback), SoundType::Voice, forceCheckLocal,
                     token);
}

SoundPlayerInfo* AudioManager::PlayVoiceWithInfo(std::string_view sheetName, std::string_view fileName,
                                                 Callback callback, bool forceCheckLocal,
                                                 CancellationToken token)
{
    return PlaySoundWithInfo(sheetName, fileName, false, std::move(callback), SoundType::Voice,
                             forceCheckLocal, token);
}

void AudioManager::StopAllVoices(float fadeTime)
{
    lipSyncAnalyzerManager->CancelAll();
    StopAllTargetSounds({SoundType::Voice}, fadeTime);
}

VoiceUserData AudioManager::GetVoiceUserData(std::string_view userData)
{
    const auto valueOf = [&](std::string_view tag) -> std::optional<std::string> {
        const auto start = userData.find(tag);
        if (start == userData.npos)
            return {};
        const std::string_view value = userData.substr(start + tag.size());
        return std::string(value.substr(0, value.find('}')));
    };
    return {.Title = valueOf("title:{"), .Text = valueOf("text:{")};
}

std::string AudioManager::GetUserData(std::string_view cueSheetName, std::string_view cueName,
                                      bool forceCheckLocal)
{
    const std::string name = Resolve(cueSheetName, forceCheckLocal);
    AddCueSheet({name, name + ".acb", name + ".awb"}, false, true).Forget();
    const engine::CueSheet* sheet = system->FindCueSheet(name);
    const engine::CueInfo* cue = sheet ? sheet->Find(cueName) : nullptr;
    return cue ? cue->userData : std::string();
}

// Music.

bool AudioManager::MusicPlayer::IsPlaying() const
{
    return info && !HasEnded(*info->Player);
}

Task<> AudioManager::CutStopShort(CancellationToken token)
{
    for (const MusicPlayer* player : {&bgmPlayer, &bgmPlayerSelector}) {
        if (!player->ShouldStop())
            continue;
        player->info->Player->SetFadeOut(0);
        player->info->Player->Stop(true);
    }
    co_await engine::NextFrame(token); // Those who wait for its end are told before the next music starts.
    bgmStopping = 0;
}

void AudioManager::SetFader(MusicPlayer& player, const Music& music)
{
    SoundPlayerInfo& info = *player.info;
    if (music.useFader) {
        if (!info.HasFaderAttached)
            info.Player->AttachFader();
        info.Player->SetFadeIn(Milliseconds(music.fadeTime));
        const double now = engine::Loop::Get().Time();
        fadingEnd = std::max(fadingEnd, now) + music.fadeTime;
    } else if (info.HasFaderAttached) {
        info.Player->DetachFader();
    }
    info.HasFaderAttached = music.useFader;
}

Task<SoundPlayerInfo*> AudioManager::PlayBGMWithInfo(Music music)
{
    // A fade that has begun is heard to its end.
    const double remaining = std::max(fadingEnd - engine::Loop::Get().Time(), 0.0);
    engine::LogInfo("RemainFadingTime : " + std::to_string(remaining));
    if (remaining > 0)
        co_await engine::Delay(Milliseconds(remaining), music.token);
    if (bgmStopping)
        co_await CutStopShort(music.token);

    engine::LogInfo(music.cueSheetName + " " + music.cueName);
    const std::string sheetName = Resolve(music.cueSheetName, music.forceCheckLocal);
    const bool hasSelector = !music.selectorName.empty();
    if (bgmPlayer.ShouldStop() && bgmPlayer.info->CueName == music.cueName && !hasSelector &&
        !music.useStartTime) {
        if (music.beforePlayAction)
            music.beforePlayAction(bgmPlayer.info->Player.Get());
        co_return bgmPlayer.info.Get();
    }
    if (!system->FindCueSheet(sheetName))
        co_return nullptr;
    SoundPlayerInfo& info = *(hasSelector ? bgmPlayerSelector : bgmPlayer).info;
    if (info.HasFaderAttached)
        co_await engine::WaitUntil([&info] { return !info.Player->IsFading(); }, music.token);
    const engine::CueSheet* sheet = system->FindCueSheet(sheetName);
    if (!sheet)
        co_return nullptr;

    const engine::CueInfo* cue = sheet->Find(music.cueName);
    info.CueInfo = cue ? *cue : engine::CueInfo();
    info.CueSheetName = bgmSheet = sheetName;
    info.CueName = music.cueName;
    StartMusic(music);
    ReserveCallback(std::move(music.callback), info.Player, music.token).Forget();
    co_return &info;
}

void AudioManager::StartMusic(const Music& music)
{
    const bool hasSelector = !music.selectorName.empty();
    MusicPlayer& player = hasSelector ? bgmPlayerSelector : bgmPlayer;
    MusicPlayer& other = hasSelector ? bgmPlayer : bgmPlayerSelector;
    other.info->Player->Stop();
    AudioPlayer& out = *player.info->Player;
    const bool goesOn = hasSelector && player.IsPlaying();
    if (hasSelector)
        out.SetSelectorLabel(music.selectorName, music.selectorLabel);
    SetFader(player, music);
    out.SetLoop(music.loop);
    out.SetVolume(1);
    out.SetCue(bgmSheet, music.cueName);
    out.SetStartTime(music.useStartTime ? Milliseconds(music.startTime) : 0);
    if (music.beforePlayAction)
        music.beforePlayAction(&out);
    if (!goesOn)
        out.Start();
    player.isCurrent = true;
    other.isCurrent = false;
}

Task<AudioPlayer*> AudioManager::PlayBGM(Music music)
{
    const SoundPlayerInfo* info = co_await PlayBGMWithInfo(std::move(music));
    co_return info ? info->Player.Get() : nullptr;
}

void AudioManager::StopBGM(float fadeTime, Callback callback)
{
    bgmStopping = ++bgmStops;
    std::vector<Own<AudioPlayer>> stopped;
    for (const MusicPlayer* player : {&bgmPlayer, &bgmPlayerSelector}) {
        if (!player->ShouldStop())
            continue;
        const Own<AudioPlayer>& out = player->info->Player;
        if (player->info->HasFaderAttached)
            out->SetFadeOut(Milliseconds(fadeTime));
        out->Stop();
        stopped.push_back(out);
    }
    ReserveCallback(std::move(callback), stopped.empty() ? nullptr : stopped.back(), {}).Forget();
    WaitForMusicEnd(std::move(stopped), bgmStopping).Forget();
}

Task<> AudioManager::WaitForMusicEnd(std::vector<Own<AudioPlayer>> players, int stop)
{
    const auto isOver = [&] {
        return bgmStopping != stop ||
               std::ranges::all_of(players, [](const Own<AudioPlayer>& player) { return HasEnded(*player); });
    };
    co_await engine::WaitUntil(isOver, DestroyToken());
    if (bgmStopping == stop)
        bgmStopping = 0;
}

void AudioManager::PauseBGM()
{
    for (const MusicPlayer* player : {&bgmPlayer, &bgmPlayerSelector}) {
        if (player->IsPlaying())
            player->info->Player->Pause(true);
    }
}

void AudioManager::UnPauseBGM()
{
    for (const MusicPlayer* player : {&bgmPlayer, &bgmPlayerSelector}) {
        if (player->info && player->info->Player->IsPaused())
            player->info->Player->Pause(false);
    }
}

void AudioManager::SetBGMSelector(std::string_view selectorName, std::string_view selectorLabel)
{
    bgmPlayer.info->Player->SetSelectorLabel(selectorName, selectorLabel);
}

std::string AudioManager::GetSelectorLabelName(std::string_view selectorName) const
{
    return system->GlobalSelectorLabel(selectorName);
}

void AudioManager::PlayBGMAction(std::string_view actionCueName)
{
    bgmPlayer.info->Player->SetCue(bgmSheet, actionCueName);
    bgmPlayer.info->Player->Start();
}

void AudioManager::ResetCueTypeState(std::string_view cueName)
{
    if (engine::CueSheet* sheet = system->FindCueSheet(bgmSheet))
        sheet->ResetTurn(cueName);
}

// Volumes.

void AudioManager::AddVolumePPKeys(VolumeType volumeType, VolumeKeys volumeKeys)
{
    if (!volumeKeysDict.emplace(volumeType, std::move(volumeKeys)).second)
        throw std::invalid_argument("the volumes of this kind have their keys already");
}

const AudioManager::VolumeKeys& AudioManager::Keys(VolumeType volumeType) const
{
    return volumeKeysDict.at(volumeType);
}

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
    const std::string& name = Keys(volumeType).*key;
    system->SetCategoryVolume(category, volume);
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

// What changes sounds that play.

void AudioManager::PlaySoundControlAction(std::string_view actionCueName)
{
    // A downloaded bank stands in for the one that ships, under another name.
    soundControlPlayer->SetCue(system->FindCueSheet(ControlBank) ? ControlBank : "", actionCueName);
    soundControlPlayer->Start();
}

void AudioManager::PlaySoundControlActions(const std::vector<std::string>& actionCueNames)
{
    for (const std::string& name : actionCueNames)
        PlaySoundControlAction(name);
}

void AudioManager::SetSoundControl(AudioPlayer* player, std::string_view controlName, float value)
{
    player->SetControl(controlName, value);
}

void AudioManager::SetPitch(AudioPlayer* exPlayer, float pitch, CancellationToken token)
{
    if (!exPlayer)
        return;
    exPlayer->SetPitch(pitch);
    WaitForPitchEnd(Own<AudioPlayer>(exPlayer), token).Forget();
}

Task<> AudioManager::WaitForPitchEnd(Own<AudioPlayer> player, CancellationToken token)
{
    const auto hasStarted = [&player] {
        const PlayerStatus status = player->Status();
        return status != PlayerStatus::Stopped && status != PlayerStatus::PlayEnd;
    };
    try {
        co_await engine::WaitUntil(hasStarted, token);
        co_await engine::WaitUntil([&player] { return HasEnded(*player); }, token);
    } catch (const engine::OperationCanceled&) {
        // The next sound of this player has its own pitch, however this one ended.
    }
    player->SetPitch(0);
}

// Banks in the sound cache.

void AudioManager::AddCueSheetInCache(const CueSheetFiles& fileNames, bool forceRemoveOldestSheets)
{
    AddCueSheet({InCache(fileNames.name), InCache(fileNames.bank), InCache(fileNames.wave)}, false,
                forceRemoveOldestSheets)
        .Forget();
}

void AudioManager::AddCueSheetsInCache(const std::vector<CueSheetFiles>& fileNamesList,
                                       bool forceRemoveOldestSheets)
{
    for (const CueSheetFiles& fileNames : fileNamesList)
        AddCueSheetInCache(fileNames, forceRemoveOldestSheets);
}

AudioPlayer* AudioManager::PlaySEInCache(std::string_view sheetName, std::string_view fileName,
                                         Callback callback, CancellationToken token)
{
    return PlaySE(InCache(sheetName), fileName, std::move(callback), false, token);
}

AudioPlayer* AudioManager::PlayLoopingSEInCache(std::string_view sheetName, std::string_view fileName,
                                                Callback callback, CancellationToken token)
{
    return PlayLoopingSE(InCache(sheetName), fileName, std::move(callback), false, token);
}

AudioPlayer* AudioManager::PlayVoiceInCache(std::string_view sheetName, std::string_view fileName,
                                            Callback callback, CancellationToken token)
{
    return PlayVoice(InCache(sheetName), fileName, std::move(callback), false, token);
}

SoundPlayerInfo* AudioManager::PlayVoiceWithInfoInCache(std::string_view sheetName, std::string_view fileName,
                                                        Callback callback, CancellationToken token)
{
    return PlayVoiceWithInfo(InCache(sheetName), fileName, std::move(callback), false, token);
}

Task<AudioPlayer*> AudioManager::PlayBGMInCache(Music music)
{
    music.cueSheetName = InCache(music.cueSheetName);
    music.forceCheckLocal = false;
    return PlayBGM(std::move(music));
}

} // namespace k7n
