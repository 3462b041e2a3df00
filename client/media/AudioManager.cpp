/*
 * Keeps the sound banks: finds their files in the app or in the sound cache, reads them and
 * registers them with the audio system under a resolved name. AddCueSheet fetches what must be
 * downloaded, then Load reads it beside the main thread, and FindCueSheet cuts that short when a
 * bank is needed at once. loadedFileNamesList holds the banks that count towards the limit, and
 * loadingSheets the reads under way. Initialize has to come first, since it sets the cache path
 * and the download function that the others use.
 */
#include "client/media/AudioManager.h"

#include "client/frame/UtilStore.h"
#include "client/media/AudioShared.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/sound/Bank.h"

#include <algorithm>
#include <filesystem>

namespace k7n {

using engine::AudioPlayer;
using namespace audio;
namespace fs = std::filesystem;

AudioManager* AudioManager::Instance = nullptr;

namespace {

// Counts only banks in loadedFileNamesList. Those that Initialize loads or registers directly take
// no place.
constexpr std::size_t maxSheetCount = 13;
constexpr std::string_view acfFileName = "K7N.acf";

/// Banks that ship with the app go by bare names.
bool IsLocal(std::string_view sheetName)
{
    // The disk is asked once for each: a sound in play doesn't wait for it.
    static std::map<std::string, bool, std::less<>> known;
    // A "no" is remembered too. The map has no lock, so keep this out of ReadBank, which may run
    // on any thread.
    if (const auto found = known.find(sheetName); found != known.end())
        return found->second;
    const std::string name(sheetName);
    return known[name] = name.find('/') == name.npos && engine::HasContent("sounds/" + name + ".acb");
}

// An absolute path is a file of its own, as in the cache; any other name is looked up among the
// app's sounds.
engine::Bytes ReadSoundFile(const std::string& name)
{
    return fs::path(name).is_absolute() ? engine::ReadFile(name) : engine::ReadContent("sounds/" + name);
}

bool HasSoundFile(const std::string& name)
{
    // With an error code, a failed query counts as a missing file instead of throwing.
    std::error_code ignored;
    return fs::path(name).is_absolute() ? fs::is_regular_file(name, ignored)
                                        : engine::HasContent("sounds/" + name);
}

/// Gives none, with a warning, for a bank that can't be used. One from the cache is deleted: who wants it
/// next gets it anew. Runs on any thread.
std::shared_ptr<const engine::Bank> ReadBank(const AudioManager::CueSheetFiles& files)
{
    try {
        // A bank whose sounds are all in its first file needs no second one.
        const bool hasWaves = !files.wave.empty() && HasSoundFile(files.wave);
        return engine::Bank::Read(ReadSoundFile(files.bank),
                                  hasWaves ? ReadSoundFile(files.wave) : engine::Bytes());
    } catch (const std::exception& e) {
        engine::LogWarning("the sound bank " + files.bank + " can't be used: " + e.what());
        std::error_code ignored;
        // Shipped files have relative names and are left alone. Both files of a cached bank go,
        // since either may be the damaged one; AddCueSheet relies on this when it fetches them a
        // second time.
        for (const fs::path file : {files.bank, files.wave}) {
            if (file.is_absolute())
                fs::remove(file, ignored);
        }
        return nullptr;
    }
}

} // namespace

void SoundPlayerInfo::Ended()
{
    // The list is emptied before the first call, so a callback may add another without disturbing
    // this loop, and none runs twice.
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
    // A newer manager may have taken the place already; its pointer must stay.
    if (Instance == this)
        Instance = nullptr;
}

void AudioManager::OnDestroy()
{
    if (Instance == this)
        Instance = nullptr;
}

// The cache path must be set before the cached files are looked up, as their names are built from
// it.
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
    // Neither read is waited for. If a sound is wanted earlier, FindCueSheet reads its bank on the
    // spot.
    Load({"local_bgm", "local_bgm.acb", "local_bgm.awb"}).Forget();
    Load({"local_se", "local_se.acb", ""}).Forget();
    // Registered at once, not in the background: RegisterCachedAcb removes this shipped bank if
    // the cache has a usable one. The other way round, both would stay.
    Register({std::string(ControlBank), "ActionControl.acb", ""});
    RegisterCachedAcb();
}

Own<SoundPlayerInfo> AudioManager::MakePlayerInfo() const
{
    return engine::New<SoundPlayerInfo>(system->MakePlayer());
}

// A count below 1 becomes 1. The music and control players are made anew at each call, so the
// manager lets go of those it had.
void AudioManager::SetMaxAudioSourceCount(int maxCount)
{
    maxAudioSourceCount = static_cast<std::size_t>(std::max(maxCount, 1));
    bgmPlayer.info = MakePlayerInfo();
    bgmPlayerSelector.info = MakePlayerInfo();
    soundControlPlayer = system->MakePlayer();
}

// Banks.

std::string AudioManager::Resolve(std::string_view sheetName, bool forceCheckLocal) const
{
    // Banks are found by this very string, so it must equal what InCache gives: with the cache
    // path "/data/snd/", "voice/a" becomes "/data/snd/voice/a".
    if (!forceCheckLocal || IsLocal(sheetName))
        return std::string(sheetName);
    return (fs::path(cachePath) / sheetName).string();
}

// Reads on the calling thread. On failure, a bank already registered under the name stays.
bool AudioManager::Register(const CueSheetFiles& files)
{
    auto bank = ReadBank(files);
    if (bank)
        system->AddCueSheet(files.name, bank);
    return bank != nullptr;
}

Task<bool> AudioManager::Load(CueSheetFiles files)
{
    // The number tells reads of the same name apart. If reads 4 and 5 overlap, the entry holds 5,
    // and 4 drops its bank whether it finishes first or last.
    const int number = ++loadCount;
    loadingSheets.insert_or_assign(files.name, Loading{number, files});
    // The lambda has its own copy of the names and touches no member, because it runs on another
    // thread.
    auto bank = co_await engine::InBackground([files] { return ReadBank(files); });
    // It may have been removed meanwhile, read anew, or needed at once.
    const auto loading = loadingSheets.find(files.name);
    // True means only that this read has nothing to report: the bank was removed or another read
    // took over. False would make AddCueSheet fetch the files again.
    if (loading == loadingSheets.end() || loading->second.number != number)
        co_return true;
    loadingSheets.erase(loading);
    if (bank)
        system->AddCueSheet(files.name, bank);
    co_return bank != nullptr;
}

engine::CueSheet* AudioManager::FindCueSheet(std::string_view sheetName, bool forceCheckLocal)
{
    const std::string name = Resolve(sheetName, forceCheckLocal);
    // While a bank is being reloaded, the old one is still registered and is given without
    // waiting.
    if (engine::CueSheet* sheet = system->FindCueSheet(name))
        return sheet;
    // Taking the entry out makes the background read drop its result, so the bank isn't registered
    // twice. The file is read here on the calling thread.
    if (const auto loading = loadingSheets.extract(name))
        Register(loading.mapped().files);
    return system->FindCueSheet(name);
}

// Forgetting first keeps one entry for a name and moves it to the end, which makes the front the
// oldest use.
void AudioManager::Remember(CueSheetFiles files)
{
    Forget(files.name);
    loadedFileNamesList.push_back(std::move(files));
}

void AudioManager::Forget(std::string_view sheetName)
{
    const auto known = std::ranges::find(loadedFileNamesList, sheetName, &CueSheetFiles::name);
    if (known != loadedFileNamesList.end())
        loadedFileNamesList.erase(known);
}

// Only runs the download function; no bank is registered or counted.
Task<> AudioManager::ImportCueSheet(std::vector<std::string> filenames, CancellationToken token)
{
    return loadTask(std::move(filenames), token);
}

// Makes room, fetches, reads and registers. A bank that can't be read after all loses its place in
// the list again, so it doesn't count towards the limit.
Task<> AudioManager::AddCueSheet(CueSheetFiles fileNames, bool forceCheckLocal, bool forceRemoveOldestSheets,
                                 CancellationToken token)
{
    if (loadedFileNamesList.size() >= maxSheetCount) {
        if (!forceRemoveOldestSheets) {
            engine::LogWarning("No more resources for binding");
            co_return;
        }
        // If the oldest of 13 plays as music, the second oldest goes. The listed names are
        // resolved already, hence the false for RemoveCueSheet.
        const auto oldest = std::ranges::find_if(
            loadedFileNamesList, [this](const CueSheetFiles& files) { return !IsPlayedAsMusic(files.name); });
        if (oldest != loadedFileNamesList.end())
            RemoveCueSheet(std::string(oldest->name), false);
    }

    std::vector<std::string> wanted;
    // Stays empty for shipped banks and for names taken as they stand, so these are neither
    // fetched nor tried again. The download function gets the short file names, which must be
    // collected before the cache paths replace them.
    if (forceCheckLocal && !IsLocal(fileNames.name)) {
        wanted.push_back(fileNames.bank);
        if (!fileNames.wave.empty())
            wanted.push_back(fileNames.wave);
        fileNames = {Resolve(fileNames.name, true), cachePath + fileNames.bank,
                     fileNames.wave.empty() ? "" : cachePath + fileNames.wave};
    }
    co_await Fetch(wanted, token);
    // Listed before the read, so that another call meanwhile counts it towards the limit.
    Remember(fileNames);
    // A bank that is registered already isn't read again; the call has just renewed its place in
    // the list.
    bool isLoaded = system->FindCueSheet(fileNames.name) || co_await Load(fileNames);
    if (!isLoaded && !wanted.empty()) {
        co_await Fetch(wanted, token); // A damaged file is gone by now, and comes anew.
        isLoaded = co_await Load(fileNames);
    }
    if (!isLoaded)
        Forget(fileNames.name);
}

/// Sees to it that files lie in the cache.
Task<> AudioManager::Fetch(std::vector<std::string> filenames, CancellationToken token)
{
    if (filenames.empty())
        co_return;
    // The load is cancelled by the caller's token or by the end of this manager, whichever comes
    // first.
    const auto linked = engine::CancellationSource::Linked({token, DestroyToken()});
    co_await loadTask(std::move(filenames), linked.Token());
    co_await engine::NextFrame(linked.Token());
}

Task<> AudioManager::AddCueSheets(std::vector<CueSheetFiles> fileNamesList, bool forceRemoveOldestSheets)
{
    // One after the other, so each sees the places the earlier ones took. With 14 different banks
    // for an empty list, the last pushes out the first, unless that one plays as music.
    for (const CueSheetFiles& fileNames : fileNamesList)
        co_await AddCueSheet(fileNames, true, forceRemoveOldestSheets);
}

void AudioManager::RemoveCueSheet(std::string_view sheetName, bool forceCheckLocal)
{
    const std::string name = Resolve(sheetName, forceCheckLocal);
    system->RemoveCueSheet(name);
    // Without its entry, a read still under way drops its bank instead of registering it after the
    // removal.
    loadingSheets.erase(name);
    Forget(name);
}

bool AudioManager::IsPlayedAsMusic(const std::string& sheetName) const
{
    // Asks IsPlaying and not ShouldStop, so a player that is no longer current but still sounds
    // also protects its bank.
    return (bgmPlayer.IsPlaying() && bgmPlayer.info->CueSheetName == sheetName) ||
           (bgmPlayerSelector.IsPlaying() && bgmPlayerSelector.info->CueSheetName == sheetName);
}

void AudioManager::ReloadAllCueSheets(bool forceReloadBGM)
{
    RegisterCachedAcf();
    RegisterCachedAcb();
    SetInitialVolume().Forget();
    // Load changes loadingSheets but not this list, so the loop may start it while walking. Banks
    // outside the list, such as "local_se", aren't read again unless they were added too.
    for (const CueSheetFiles& files : loadedFileNamesList) {
        if (forceReloadBGM || !IsPlayedAsMusic(files.name))
            Load(files).Forget(); // It takes the place of the old one.
    }
}

void AudioManager::RegisterCachedAcf()
{
    // The configuration has the form of a bank: it sets the selectors' labels.
    const std::string path = cachePath + std::string(acfFileName);
    // Having no such file in the cache is no error, so ReadBank and its warning are spared.
    if (HasSoundFile(path))
        Register({std::string(acfFileName), path, ""});
}

void AudioManager::RegisterCachedAcb()
{
    const std::string path = cachePath + std::string(ControlBank);
    if (!HasSoundFile(path + ".acb"))
        return;
    // The cached bank has its full path as name and so stands beside the shipped one at first.
    // That one goes only after success: a damaged download leaves the shipped actions in place.
    if (Register({path, path + ".acb", ""}))
        system->RemoveCueSheet(ControlBank);
}

// Banks in the sound cache.

void AudioManager::AddCueSheetInCache(const CueSheetFiles& fileNames, bool forceRemoveOldestSheets)
{
    // The names are full paths by now, so the check for shipped banks is off. With it goes the
    // download, and a bank that can't be read isn't tried a second time.
    AddCueSheet({InCache(fileNames.name), InCache(fileNames.bank), InCache(fileNames.wave)}, false,
                forceRemoveOldestSheets)
        .Forget();
}

void AudioManager::AddCueSheetsInCache(const std::vector<CueSheetFiles>& fileNamesList,
                                       bool forceRemoveOldestSheets)
{
    // Unlike AddCueSheets, doesn't wait for one bank before starting the next.
    for (const CueSheetFiles& fileNames : fileNamesList)
        AddCueSheetInCache(fileNames, forceRemoveOldestSheets);
}

Ref<AudioPlayer> AudioManager::PlaySEInCache(std::string_view sheetName, std::string_view fileName,
                                             Callback callback, CancellationToken token)
{
    // As in the other calls for the cache, false keeps the path from being resolved again.
    return PlaySE(InCache(sheetName), fileName, std::move(callback), false, token);
}

Ref<AudioPlayer> AudioManager::PlayLoopingSEInCache(std::string_view sheetName, std::string_view fileName,
                                                    Callback callback, CancellationToken token)
{
    return PlayLoopingSE(InCache(sheetName), fileName, std::move(callback), false, token);
}

Ref<AudioPlayer> AudioManager::PlayVoiceInCache(std::string_view sheetName, std::string_view fileName,
                                                Callback callback, CancellationToken token)
{
    return PlayVoice(InCache(sheetName), fileName, std::move(callback), false, token);
}

Ref<SoundPlayerInfo> AudioManager::PlayVoiceWithInfoInCache(std::string_view sheetName,
                                                            std::string_view fileName, Callback callback,
                                                            CancellationToken token)
{
    return PlayVoiceWithInfo(InCache(sheetName), fileName, std::move(callback), false, token);
}

Task<AudioPlayer*> AudioManager::PlayBGMInCache(Music music)
{
    // Music carries its own forceCheckLocal, so it is turned off here along with setting the full
    // path. The caller's copy isn't changed.
    music.cueSheetName = InCache(music.cueSheetName);
    music.forceCheckLocal = false;
    return PlayBGM(std::move(music));
}

} // namespace k7n
