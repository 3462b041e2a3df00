/*
 * Plays background music on two players, one for plain cues and one for cues with a selector, with
 * at most one of them current. Play requests and stops each take a number from WishForMusic. A
 * request waits out fades, stops and loading, then starts its music if its number is still the
 * last. StopBGM leaves its number in bgmStopping until its players have ended or CutStopShort
 * clears it for the next music.
 */
#include "client/media/AudioManager.h"
#include "client/media/AudioShared.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <algorithm>

namespace k7n {

using namespace audio;
using engine::AudioPlayer;

bool AudioManager::MusicPlayer::IsPlaying() const
{
    // A player that still prepares counts as playing, as HasEnded accepts just Stopped, PlayEnd
    // and Error.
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
    // Clearing this also ends the wait in WaitForMusicEnd.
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
        // Fades queue up: at time 10 with fadingEnd 12, a fade of 1.5 seconds gives 13.5; with
        // fadingEnd 8 it gives 11.5.
        fadingEnd = std::max(fadingEnd, now) + music.fadeTime;
    } else if (info.HasFaderAttached) {
        info.Player->DetachFader();
    }
    info.HasFaderAttached = music.useFader;
}

Task<SoundPlayerInfo*> AudioManager::PlayBGMWithInfo(Music music)
{
    // Taken before the first wait, so that the order of the calls decides which music wins, not
    // the order in which their waits end.
    const int wish = WishForMusic();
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
    // The same cue goes on instead of starting again. A selector or a start time rules this out,
    // as StartMusic has to apply them.
    if (bgmPlayer.ShouldStop() && bgmPlayer.info->CueName == music.cueName && !hasSelector &&
        !music.useStartTime) {
        if (music.beforePlayAction)
            music.beforePlayAction(bgmPlayer.info->Player.Get());
        co_return bgmPlayer.info.Get();
    }
    co_await engine::WaitUntil([&] { return !loadingSheets.contains(sheetName); }, music.token);
    if (!system->FindCueSheet(sheetName))
        co_return nullptr;
    SoundPlayerInfo& info = *(hasSelector ? bgmPlayerSelector : bgmPlayer).info;
    if (info.HasFaderAttached)
        co_await engine::WaitUntil([&info] { return !info.Player->IsFading(); }, music.token);
    // Looked up again because the sheet may have gone during the wait. Nothing waits between here
    // and the start, so the pointer and the answer of IsLastWish still hold there.
    const engine::CueSheet* sheet = system->FindCueSheet(sheetName);
    if (!sheet || !IsLastWish(wish))
        co_return nullptr;

    const engine::CueInfo* cue = sheet->Find(music.cueName);
    info.CueInfo = cue ? *cue : engine::CueInfo();
    info.CueSheetName = bgmSheet = sheetName;
    info.CueName = music.cueName;
    StartMusic(music);
    // Reserved after the start, as a player that is still stopped counts as ended.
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
    // Selector music that plays already takes its new label and settings without a second Start.
    const bool goesOn = hasSelector && player.IsPlaying();
    if (hasSelector)
        out.SetSelectorLabel(music.selectorName, music.selectorLabel);
    SetFader(player, music);
    out.SetLoop(music.loop);
    out.SetVolume(1);
    out.SetCue(bgmSheet, music.cueName);
    out.SetStartTime(music.useStartTime ? Milliseconds(music.startTime) : 0);
    // Runs after the settings above, so it can override them before the sound starts.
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
    // Taking a number also makes play requests that still wait give up.
    bgmStopping = WishForMusic();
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
    // With nothing stopped the player is null, and ReserveCallback has no end to wait for.
    ReserveCallback(std::move(callback), stopped.empty() ? nullptr : stopped.back(), {}).Forget();
    WaitForMusicEnd(std::move(stopped), bgmStopping).Forget();
}

// The wait of stop 4 leaves bgmStopping alone if a later stop has set it to 5 or CutStopShort to
// 0. With no players all_of is true, so the mark goes at the first check.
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
    // The plain player is used when neither is current.
    const MusicPlayer& music = bgmPlayerSelector.isCurrent ? bgmPlayerSelector : bgmPlayer;
    music.info->Player->StartOnBeat(bgmSheet, actionCueName);
}

void AudioManager::ResetCueTypeState(std::string_view cueName)
{
    if (engine::CueSheet* sheet = FindCueSheet(bgmSheet, false))
        sheet->ResetTurn(cueName);
}

} // namespace k7n
