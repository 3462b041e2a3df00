/*
 * Plays effects and voices, each with a SoundPlayerInfo of its own, and stops them by name, player
 * or type. The play calls end in Start, which files the sound in one of two lists:
 * playingPlayerInfoList, where a ReleaseAtEnd task waits for its end, or
 * playingLoopingPlayerInfoList, where it stays until a StopSound. Stopping asks the player to stop
 * and leaves the info listed; a stopped loop moves to the first list, so that ReleaseAtEnd cleans
 * up after both kinds. The rest reads user data from cues and changes sounds that play.
 */
#include "client/media/AudioManager.h"
#include "client/media/AudioShared.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <algorithm>
#include <array>

namespace k7n {

using namespace audio;
using engine::AudioPlayer;
using engine::PlayerStatus;

Ref<SoundPlayerInfo> AudioManager::PlaySoundWithInfo(std::string_view sheetName, std::string_view fileName,
                                                     bool loop, Callback callback, SoundType soundType,
                                                     bool forceCheckLocal, CancellationToken token)
{
    return Start({sheetName, fileName, loop, soundType, forceCheckLocal, false}, std::move(callback), token);
}

// Differs from PlaySoundWithInfo in the last flag alone. The fader is what lets FadeAndStop fade a
// sound that is not BGM.
Ref<SoundPlayerInfo> AudioManager::PlaySoundAttachFaderWithInfo(std::string_view sheetName,
                                                                std::string_view fileName, bool loop,
                                                                Callback callback, SoundType soundType,
                                                                bool forceCheckLocal, CancellationToken token)
{
    return Start({sheetName, fileName, loop, soundType, forceCheckLocal, true}, std::move(callback), token);
}

Ref<AudioPlayer> AudioManager::PlaySound(std::string_view sheetName, std::string_view fileName, bool loop,
                                         Callback callback, SoundType soundType, bool forceCheckLocal,
                                         CancellationToken token)
{
    const Ref<SoundPlayerInfo> info =
        PlaySoundWithInfo(sheetName, fileName, loop, std::move(callback), soundType, forceCheckLocal, token);
    return info ? Ref<AudioPlayer>(info->Player) : nullptr;
}

// Gives null if the limit is reached or the sheet or cue is missing. At the limit the callback
// runs at once, so whoever waits for the sound can go on.
Ref<SoundPlayerInfo> AudioManager::Start(const PooledSound& sound, Callback callback, CancellationToken token)
{
    // Loops and sounds that still fade out count too: with a limit of 32, 30 single sounds and 2
    // loops refuse the next one.
    if (playingPlayerInfoList.size() + playingLoopingPlayerInfoList.size() >= maxAudioSourceCount) {
        engine::LogError("これ以上は同時再生できません");
        if (callback)
            callback();
        return nullptr;
    }
    const engine::CueSheet* sheet = FindCueSheet(sound.sheetName, sound.forceCheckLocal);
    if (!sheet)
        return nullptr;
    const engine::CueInfo* cue = sheet->Find(sound.cueName);
    if (!cue) {
        engine::LogWarning("Cue名" + std::string(sound.cueName) + " が存在しません");
        return nullptr;
    }

    const Own<SoundPlayerInfo> info = MakePlayerInfo();
    info->CueInfo = *cue;
    info->SoundType = sound.type;
    info->CueSheetName = sheet->Name();
    info->CueName = sound.cueName;
    // SetUp reads the cue and both names from the info, so they are filled in before.
    SetUp(*info, sound);
    info->Player->Start();

    if (sound.loop) {
        // A loop has no task that waits for its end, so the token plays no part; its callback is
        // kept here for EndLoop.
        playingLoopingPlayerInfoList.push_back({info, std::move(callback)});
    } else {
        playingPlayerInfoList.push_back(info);
        // Comes after Start, because a player that has not started may count as ended and would be
        // released at once.
        ReleaseAtEnd(info, std::move(callback), token).Forget();
    }
    return info;
}

void AudioManager::SetUp(SoundPlayerInfo& info, const PooledSound& sound)
{
    AudioPlayer& player = *info.Player;
    const bool isVoice = sound.type == SoundType::Voice;
    if (isVoice)
        GiveAnalyzer(info);
    player.SetVolume(isVoice ? LipSyncAnalyzerManager::Volume : 1);
    // With IsVoiceEndOption set, a voice plays just its last second: 3500 ms starts at 2500. One
    // of 600 ms would give -400, so it starts at 0.
    player.SetStartTime(isVoice && LipSyncAnalyzerManager::IsVoiceEndOption
                            ? std::max<std::int64_t>(info.CueInfo.lengthMs - 1000, 0)
                            : 0);
    if (sound.hasFader)
        player.AttachFader();
    info.HasFaderAttached = sound.hasFader;
    player.SetCue(info.CueSheetName, info.CueName);
    player.SetLoop(sound.loop);
}

// An analyzer serves one voice at a time. If the next one is still held by a voice in the list,
// that voice is stopped and loses it before the new voice takes it. Without clearing the old
// pointer, ReleaseAtEnd of the old voice would later detach the analyzer from the new one. CueInfo
// must be set, as the sampling rate comes from it.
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

// Owns the info, so the player outlives the wait even if the lists drop it. A cancelled wait goes
// through the same steps as a natural end: the sound is stopped, its analyzer given back, its
// place in the list freed and the callback called.
Task<> AudioManager::ReleaseAtEnd(Own<SoundPlayerInfo> info, Callback callback, CancellationToken token)
{
    AudioPlayer& player = *info->Player;
    try {
        co_await engine::WaitUntil([&player] { return HasEnded(player); }, token);
    } catch (const engine::OperationCanceled&) {
        engine::LogWarning("音声Canceled!");
    }
    // The manager may have been destroyed during the wait; its analyzers and lists must not be
    // touched then, and the callback is dropped.
    if (IsDestroyed())
        co_return;
    // Needed after a cancel, when the sound may still be playing.
    player.Stop(true);
    lipSyncAnalyzerManager->DetachFromPlayer(info->Analyzer);
    info->Analyzer = nullptr;
    // Removed before the callbacks run, so that a callback which starts another sound finds this
    // place free.
    std::erase(playingPlayerInfoList, info);
    info->Ended();
    if (callback)
        callback();
}

// Waits for a player without owning its clean-up, as the music players are used again. A null
// player counts as ended, and a cancelled wait still calls the callback.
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

// Queues the callback on the info instead of calling it, since the sound may still fade. The fade
// time is used for BGM or with a fader attached; other sounds just stop. The lists stay as they
// are, so callers may walk them around this call.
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
    // It may still fade.
    playingPlayerInfoList.push_back(looping.SoundPlayerInfo);
    // Gets no callback, as the one given at the start of the loop is called right below, without
    // waiting for the fade. Callbacks given to StopSound wait on the info.
    ReleaseAtEnd(looping.SoundPlayerInfo, {}, {}).Forget();
    if (looping.Callback)
        looping.Callback();
}

// Stops every sound that matches both name and type. The callback is queued once for each of them:
// two matching sounds queue it twice.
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
    // Matching loops are first moved out of their list and ended afterwards, because EndLoop runs
    // callbacks, and one that starts or stops a loop would change the list while erase_if walks
    // it. Single sounds are handled before, so a loop that EndLoop adds to their list is not
    // stopped a second time.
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

// Compares players by identity, so at most one sound is stopped, and one that is in neither list
// is left alone.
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
    // A copy, because erase makes the iterator invalid and EndLoop still needs the info and the
    // callback.
    const LoopingSoundPlayerInfo stopped = *looping;
    playingLoopingPlayerInfoList.erase(looping);
    FadeAndStop(*stopped.SoundPlayerInfo, fadeTime, callback);
    EndLoop(stopped);
}

// Walks playingPlayerInfoList alone, so running loops go on. Unlike FadeAndStop, it goes by the
// type and not by an attached fader when it sets the fade.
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

// A running loop is not found here; one that has been stopped is, until it is released.
std::vector<Ref<AudioPlayer>> AudioManager::GetSoundPlayerList(std::string_view cueName) const
{
    std::vector<Ref<AudioPlayer>> players;
    for (const Own<SoundPlayerInfo>& info : playingPlayerInfoList) {
        if (info->CueName == cueName)
            players.emplace_back(info->Player);
    }
    return players;
}

Ref<AudioPlayer> AudioManager::PlaySE(std::string_view sheetName, std::string_view fileName,
                                      Callback callback, bool forceCheckLocal, CancellationToken token)
{
    return PlaySound(sheetName, fileName, false, std::move(callback), SoundType::SE, forceCheckLocal, token);
}

// The callback is called when the loop is stopped through StopSound, as a loop has no end of its
// own.
Ref<AudioPlayer> AudioManager::PlayLoopingSE(std::string_view sheetName, std::string_view fileName,
                                             Callback callback, bool forceCheckLocal, CancellationToken token)
{
    return PlaySound(sheetName, fileName, true, std::move(callback), SoundType::SE, forceCheckLocal, token);
}

// The order of the names has to follow the values of CommonSE: 1 gives "decision" and 12 gives
// "answer". From 13 on, or for a negative value, which the cast turns into a huge one, the name is
// empty.
std::string_view AudioManager::GetSEName(CommonSE commonSE)
{
    static constexpr std::array<std::string_view, 13> names{
        "",        "decision",  "big_decision", "select",     "adjust",     "open",  "close",
        "achieve", "forbidden", "title_tap",    "slide_open", "slide_next", "answer"};
    const auto index = static_cast<std::size_t>(commonSE);
    return index < names.size() ? names[index] : std::string_view();
}

Ref<AudioPlayer> AudioManager::PlaySE(CommonSE commonSE)
{
    return commonSE == CommonSE::None ? nullptr : PlaySound("local_se", GetSEName(commonSE));
}

Task<> AudioManager::StopSE(CommonSE commonSE, float waitTime)
{
    if (commonSE == CommonSE::None)
        co_return;
    co_await engine::Delay(Milliseconds(waitTime));
    // Goes by name, so it also reaches a sound of this name that was started during the delay.
    StopSound(GetSEName(commonSE));
}

Ref<AudioPlayer> AudioManager::PlayVoice(std::string_view sheetName, std::string_view fileName,
                                         Callback callback, bool forceCheckLocal, CancellationToken token)
{
    return PlaySound(sheetName, fileName, false, std::move(callback), SoundType::Voice, forceCheckLocal,
                     token);
}

// A null player is over at once. Every status but Preparing and Playing ends the wait.
Task<> AudioManager::WaitUntilEnd(Ref<AudioPlayer> player, CancellationToken token)
{
    const auto isOver = [player] {
        const auto status = player ? player->Status() : PlayerStatus::Stopped;
        return status != PlayerStatus::Preparing && status != PlayerStatus::Playing;
    };
    co_await engine::WaitUntil(isOver, std::move(token));
}

Ref<SoundPlayerInfo> AudioManager::PlayVoiceWithInfo(std::string_view sheetName, std::string_view fileName,
                                                     Callback callback, bool forceCheckLocal,
                                                     CancellationToken token)
{
    return PlaySoundWithInfo(sheetName, fileName, false, std::move(callback), SoundType::Voice,
                             forceCheckLocal, token);
}

// The voices stay in their list until ReleaseAtEnd finds them ended.
void AudioManager::StopAllVoices(float fadeTime)
{
    lipSyncAnalyzerManager->CancelAll();
    StopAllTargetSounds({SoundType::Voice}, fadeTime);
}

VoiceUserData AudioManager::GetVoiceUserData(std::string_view userData)
{
    // Takes the text from the tag to the next closing brace: "title:{Hello}" gives "Hello".
    // Without that brace it runs to the end of the data, and a value can't hold one itself. A
    // missing tag gives no value, while "title:{}" gives an empty string.
    const auto valueOf = [&](std::string_view tag) -> std::optional<std::string> {
        const auto start = userData.find(tag);
        if (start == userData.npos)
            return {};
        const std::string_view value = userData.substr(start + tag.size());
        return std::string(value.substr(0, value.find('}')));
    };
    return {.Title = valueOf("title:{"), .Text = valueOf("text:{")};
}

// Asks for the sheet without waiting for it. If the sheet is not there by the lookup, or lacks the
// cue, the result is empty.
std::string AudioManager::GetUserData(std::string_view cueSheetName, std::string_view cueName,
                                      bool forceCheckLocal)
{
    const std::string name = Resolve(cueSheetName, forceCheckLocal);
    AddCueSheet({name, name + ".acb", name + ".awb"}, false, true).Forget();
    const engine::CueSheet* sheet = FindCueSheet(name, false);
    const engine::CueInfo* cue = sheet ? sheet->Find(cueName) : nullptr;
    return cue ? cue->userData : std::string();
}

// What changes sounds that play.

void AudioManager::PlaySoundControlAction(std::string_view actionCueName)
{
    // A downloaded bank stands in for the one that ships, under another name.
    soundControlPlayer->SetCue(system->FindCueSheet(ControlBank) ? ControlBank : "", actionCueName);
    soundControlPlayer->Start();
}

// All the actions share soundControlPlayer, so each is set and started before the next one
// replaces its cue.
void AudioManager::PlaySoundControlActions(const std::vector<std::string>& actionCueNames)
{
    for (const std::string& name : actionCueNames)
        PlaySoundControlAction(name);
}

// The player must not be null here, unlike in SetPitch.
void AudioManager::SetSoundControl(AudioPlayer* player, std::string_view controlName, float value)
{
    player->SetControl(controlName, value);
}

// Holds for one sound: the pitch is set now, and WaitForPitchEnd puts it back to 0 after the end
// or a cancel.
void AudioManager::SetPitch(AudioPlayer* exPlayer, float pitch, CancellationToken token)
{
    if (!exPlayer)
        return;
    exPlayer->SetPitch(pitch);
    WaitForPitchEnd(Own<AudioPlayer>(exPlayer), token).Forget();
}

Task<> AudioManager::WaitForPitchEnd(Own<AudioPlayer> player, CancellationToken token)
{
    // The pitch may be set before the sound starts. Without this first wait the stopped player
    // would count as ended, and the pitch would be gone before it was heard. Error counts as
    // started, so that a failed sound doesn't hold up the task.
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

} // namespace k7n
