/*
 * Plays a story's music, effects and voices through the audio manager. The commands note the
 * current piece, its pause and the running loops even when nothing may sound, so that Restore can
 * bring the sound back from these notes. AddCueSheet loads the banks for effects, voices and music
 * one after another. Init stops the loops and clears the notes on music and effects.
 */
#include "game/stories/MusicCommandPlayer.h"

#include "client/media/AudioManager.h"
#include "engine/core/Loop.h"
#include "game/stories/StoryController.h"
#include "game/stories/StoryVoiceUtil.h"

namespace k7n::Story {

using engine::Loop;

REGISTER_COMPONENT(MusicCommandPlayer, CommandPlayer)

namespace {

constexpr float LeaveFade = 0.3F;

AudioManager::CueSheetFiles Bank(const std::string& name, bool isStream)
{
    return {name, name + ".acb", isStream ? name + ".awb" : ""};
}

} // namespace

void MusicCommandPlayer::Init()
{
    StopLoops();
    music.clear();
    lastSeFileName.clear();
    isPaused = false;
}

// The list is taken by value because the coroutine goes on reading it after each wait.
Task<> MusicCommandPlayer::AddCueSheet(std::vector<std::string> bgmList)
{
    const CancellationToken token = DestroyToken();
    co_await audio->AddCueSheet(Bank(std::string(StorySounds::Effects), false), true, true, token);
    if (const std::string& voices = Story().Sounds().voices; !voices.empty())
        co_await audio->AddCueSheet(Bank(voices, false), true, true, token);
    for (const std::string& bgm : bgmList)
        co_await audio->AddCueSheet(Bank(bgm, true), true, true, token);
}

Task<> MusicCommandPlayer::PlayCommand(const Command& command, CancellationToken token)
{
    return Play(*this, command, token, &MusicCommandPlayer::BGMPlay, &MusicCommandPlayer::BGMStop,
                &MusicCommandPlayer::BGMPause, &MusicCommandPlayer::BGMUnPause, &MusicCommandPlayer::SE,
                &MusicCommandPlayer::StopSE, &MusicCommandPlayer::Voice, &MusicCommandPlayer::StopVoice,
                &MusicCommandPlayer::LoadSE);
}

bool MusicCommandPlayer::HasMusic() const
{
    return !Story().IsPuzzleStory() && !Story().IsSkipping();
}

/// Pieces that end start anew: a reader may take his time.
Task<> MusicCommandPlayer::BGMPlay(const K7N::BGMPlay& play, CancellationToken token)
{
    // Noted before the check, so that a piece called for while skipping can still be started by
    // RestoreMusic.
    music = play.filename;
    isPaused = false;
    if (!HasMusic())
        co_return;
    // Copied before the first wait, as the coroutine holds the command only by reference.
    const std::string name = play.filename;
    const float startTime = play.startTime;
    const float fadeTime = play.time;
    co_await audio->AddCueSheet(Bank(name, true), true, true, token);
    // BGMStop empties the name, so a piece stopped while loading is dropped here too.
    if (music != name)
        co_return; // Another piece has been called for while this one was on its way.
    co_await audio->PlayBGM({.cueSheetName = name,
                             .cueName = name,
                             .useStartTime = true,
                             .startTime = startTime,
                             .fadeTime = fadeTime,
                             .token = token});
}

void MusicCommandPlayer::BGMStop(const Core::BGMStop& stop)
{
    music.clear();
    if (HasMusic())
        audio->StopBGM(stop.time);
}

void MusicCommandPlayer::BGMPause(const K7N::BGMPause&)
{
    isPaused = true;
    if (HasMusic())
        audio->PauseBGM();
}

void MusicCommandPlayer::BGMUnPause(const K7N::BGMUnPause&)
{
    isPaused = false;
    if (HasMusic())
        audio->UnPauseBGM();
}

Task<> MusicCommandPlayer::SE(const K7N::SE& se, CancellationToken token)
{
    const bool loops = se.loop == "True";
    lastSeFileName = se.filename;
    // Noted even when hurrying keeps it silent, so that Restore starts it later.
    if (loops)
        loopSeFileNames.push_back(se.filename);
    if (Story().IsHurrying())
        co_return;
    if (loops)
        PlayLoop(se.filename);
    else
        lastSe = audio->PlaySE(StorySounds::Effects, se.filename, {}, true, token);
    const bool waitsForEnd = se.waitEnd == "True";
    // A time alone holds the story only for a sound that doesn't loop; waitEnd holds it for either
    // kind.
    if (!waitsForEnd && (se.time <= 0 || loops))
        co_return;
    // A tap ends the sound. Where nobody can tap, it has its time.
    Story().touched = false;
    const double end = Loop::Get().Time() + se.time;
    // With waitEnd the time doesn't count. A loop has no end of its own, so auto mode goes on
    // without one. Without waitEnd, a time of 1.5 begun at 20 is over at 21.5.
    co_await engine::WaitUntil(
        [this, waitsForEnd, loops, end] {
            const bool isOver = waitsForEnd ? !IsSounding(lastSe) : Loop::Get().Time() >= end;
            return isOver || Story().MayGoOn() || (loops && Story().isAuto);
        },
        token);
    // When merely the time has run out, the sound plays on.
    if (Story().touched && lastSe)
        audio->StopSound(lastSe, 0);
}

// Bound to the player's life and not to the command's token, so the loop outlasts the command that
// began it.
void MusicCommandPlayer::PlayLoop(const std::string& fileName)
{
    lastSe = audio->PlayLoopingSE(StorySounds::Effects, fileName, {}, true, DestroyToken());
}

void MusicCommandPlayer::StopSE(const K7N::StopSE& stop)
{
    const std::string name = stop.fileName.empty() ? lastSeFileName : stop.fileName;
    // Takes out all entries of that name, so Restore won't start the loop again.
    const bool wasLooping = std::erase(loopSeFileNames, name) > 0;
    if (wasLooping)
        audio->StopLoopingSE(name, stop.time);
    else
        audio->StopSE(name, stop.time);
}

Task<> MusicCommandPlayer::Voice(const Core::Voice& voice, CancellationToken token)
{
    if (!Story().IsHurrying() && Story().IsVoice())
        lastVoice = audio->PlayVoice(Story().Sounds().voices, voice.filename, {}, true, token);
    return {};
}

void MusicCommandPlayer::StopVoice(const Core::StopVoice& stop)
{
    if (IsSounding(lastVoice))
        audio->StopSound(lastVoice, stop.time);
}

void MusicCommandPlayer::Restore()
{
    RestoreMusic().Forget();
    for (const std::string& name : loopSeFileNames)
        PlayLoop(name);
}

Task<> MusicCommandPlayer::RestoreMusic()
{
    K7N::BGMPlay play;
    play.filename = music;
    // Kept aside because BGMPlay resets isPaused; the pause is put back once the piece has
    // started.
    const bool wasPaused = isPaused;
    if (music.empty())
        co_return;
    co_await BGMPlay(play, DestroyToken());
    if (wasPaused)
        BGMPause({});
}

void MusicCommandPlayer::StopLoops()
{
    for (const std::string& name : std::exchange(loopSeFileNames, {}))
        audio->StopLoopingSE(name, LeaveFade);
}

} // namespace k7n::Story
