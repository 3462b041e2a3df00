#pragma once

#include "engine/sound/Sound.h"
#include "game/puzzle/rules/play/BeatSounds.h"
#include "schema/files/Stage.h"

#include <string>

namespace k7n {
class AudioManager;
class ITable;
} // namespace k7n

namespace k7n::Puzzle {

class SessionManager;

/// A stage's music, and the sounds that wait for their place in it. Its beats are the clock of the play.
class PuzzleMusic final : public IMusicActions
{
public:
    explicit PuzzleMusic(AudioManager& audio);
    ~PuzzleMusic() override;

    /// Brings the banks of the song and of its sounds into use.
    Task<> Load(const PuzzlePrototype::BGMInfo& info, const ITable& table, CancellationToken token);
    /// From now on the session hears each beat.
    Task<> Start(SessionManager* session);
    void StopListening();
    void Pause();
    void Restart();
    bool HasEnded() const;

    void PlayAction(std::string_view cue) override;
    void ResetCueTypeState(std::string_view cue) override;
    void SetBGMSelector(std::string_view selector, std::string_view label) override;
    std::string GetSelectorLabelName(std::string_view selector) override;

private:
    const Ref<AudioManager> audio;
    std::string sheetName_bgm;
    std::string cueName_bgm;
    Ref<engine::AudioPlayer> player;
    int beatListener = 0;
    int markerListener = 0;
};

} // namespace k7n::Puzzle
