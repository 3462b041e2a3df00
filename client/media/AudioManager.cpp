#include "client/media/AudioManager.h"

#include "client/frame/UtilStore.h"
#include "client/media/AudioShared.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <algorithm>
#include <filesystem>

namespace k7n {

using engine::AudioPlayer;
using namespace audio;
namespace fs = std::filesystem;

AudioManager* AudioManager::Instance = nullptr;

namespace {

constexpr std::size_t maxSheetCount = 13;
constexpr std::string_view acfFileName = "K7N.acf";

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
