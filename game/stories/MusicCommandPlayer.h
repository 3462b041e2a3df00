#pragma once

#include "game/stories/CommandPlayer.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {
class AudioPlayer;
}

namespace k7n {
class AudioManager;
} // namespace k7n

namespace k7n::Story {

/// Music, sounds, and voices outside of lines.
class MusicCommandPlayer : public CommandPlayer
{
    COMPONENT(MusicCommandPlayer)

public:
    void Init() override;
    /// Fetches the banks of the story, and these pieces of music.
    Task<> AddCueSheet(std::vector<std::string> bgmList);
    Task<> PlayCommand(const Command& command, CancellationToken token) override;
    /// Starts what would be heard at a bookmark.
    void Restore();
    /// Sounds that repeat would go on without the story.
    void StopLoops();

protected:
    void OnDestroy() override { StopLoops(); }

private:
    using Core = StoryEngine::MusicCommandType;
    using K7N = StoryEngine::K7NMusicCommandType;

    Task<> BGMPlay(const K7N::BGMPlay& play, CancellationToken token);
    void BGMStop(const Core::BGMStop& stop);
    void BGMPause(const K7N::BGMPause& pause);
    void BGMUnPause(const K7N::BGMUnPause& unPause);
    Task<> SE(const K7N::SE& se, CancellationToken token);
    void StopSE(const K7N::StopSE& stop);
    Task<> Voice(const Core::Voice& voice, CancellationToken token);
    void StopVoice(const Core::StopVoice& stop);
    void LoadSE(const K7N::LoadSE&) {}

    /// The puzzle has music of its own.
    bool HasMusic() const;
    Task<> RestoreMusic();
    void PlayLoop(const std::string& fileName);

    Inject<AudioManager> audio;
    Ref<engine::AudioPlayer> lastSe;
    Ref<engine::AudioPlayer> lastVoice;
    std::string lastSeFileName;
    std::vector<std::string> loopSeFileNames; ///< That play now, or would.
    std::string music;                        ///< The same; empty for none.
    bool isPaused = false;
};

} // namespace k7n::Story
