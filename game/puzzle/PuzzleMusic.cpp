/*
 * Loads a stage's song and a shared sheet of action sounds, plays the song, and passes the beats
 * and markers of its player on to the session. Load stores the names that Start plays from, so it
 * has to end before Start. The player becomes known only when playback is about to begin. Before
 * that, and again after StopListening, action sounds are dropped and HasEnded answers true.
 */
#include "game/puzzle/PuzzleMusic.h"

#include "client/master/MusicTables.h"
#include "client/media/AudioManager.h"
#include "game/puzzle/rules/play/SessionManager.h"

namespace k7n::Puzzle {

namespace {

constexpr std::string_view sheetName_sync = "puzzle_music_central";

Task<> AddSheet(AudioManager& audio, std::string name, CancellationToken token)
{
    // The name "puzzle_music_central" gives "puzzle_music_central.acb" and
    // "puzzle_music_central.awb". Both are imported before the sheet is added, because it is added
    // by their paths in the cache.
    const std::string bank = name + ".acb";
    const std::string wave = name + ".awb";
    co_await audio.ImportCueSheet({bank, wave}, token);
    co_await audio.AddCueSheet({audio.InCache(name), audio.InCache(bank), audio.InCache(wave)}, false, true,
                               token);
}

} // namespace

PuzzleMusic::PuzzleMusic(AudioManager& audio) : audio(&audio) {}

PuzzleMusic::~PuzzleMusic()
{
    StopListening();
}

Task<> PuzzleMusic::Load(const PuzzlePrototype::BGMInfo& info, const ITable& table, CancellationToken token)
{
    const MusicCueData cue = GetMusicCue(table, info.MusicCueId);
    sheetName_bgm = cue.cueSheetName;
    cueName_bgm = cue.cueName;
    co_await AddSheet(*audio, std::string(sheetName_sync), token);
    co_await AddSheet(*audio, sheetName_bgm, token);
}

Task<> PuzzleMusic::Start(SessionManager* session)
{
    // Nobody may miss the first beat.
    const auto listen = Bind(this, [this, session = Ref(session)](engine::AudioPlayer* newPlayer) {
        // The two listener ids are overwritten below. A player still held from an earlier start
        // has to lose its listeners first, or they could no longer be removed.
        StopListening();
        player = newPlayer;
        beatListener = player->beat.Add(engine::Bind(session, &SessionManager::OnBeatSync));
        markerListener = player->marker.Add(engine::Bind(session, &SessionManager::OnSequence));
    });
    co_await audio->PlayBGMInCache({.cueSheetName = sheetName_bgm,
                                    .cueName = cueName_bgm,
                                    .useStartTime = true,
                                    .useFader = false,
                                    .beforePlayAction = listen,
                                    .token = DestroyToken()});
}

/// The player goes on to play other music.
void PuzzleMusic::StopListening()
{
    // This also makes a second call harmless, such as the destructor's after an explicit stop.
    if (!player)
        return;
    player->beat.Remove(beatListener);
    player->marker.Remove(markerListener);
    player = nullptr;
}

void PuzzleMusic::Pause()
{
    audio->PauseBGM();
}

void PuzzleMusic::Restart()
{
    audio->UnPauseBGM();
}

bool PuzzleMusic::HasEnded() const
{
    // A paused song hasn't ended, whatever else its status says, so the pause is asked for
    // separately.
    return !player || (player->Status() != engine::PlayerStatus::Playing && !player->IsPaused());
}

void PuzzleMusic::PlayAction(std::string_view cue)
{
    if (player)
        player->StartOnBeat(audio->InCache(sheetName_sync), cue);
}

void PuzzleMusic::ResetCueTypeState(std::string_view cue)
{
    if (engine::CueSheet* sheet = audio->FindCueSheetInCache(sheetName_sync))
        sheet->ResetTurn(cue);
}

void PuzzleMusic::SetBGMSelector(std::string_view selector, std::string_view label)
{
    audio->SetBGMSelector(selector, label);
}

std::string PuzzleMusic::GetSelectorLabelName(std::string_view selector)
{
    return audio->GetSelectorLabelName(selector);
}

} // namespace k7n::Puzzle
