#pragma once

#include "client/player/MediaPlayer.h"

namespace k7n::BackgroundAudio {

/// Stands in a scene that plays its music by the system's player. It leaves word for that player how to show
/// itself, and decides what becomes of the music while the game is in the background.
class BackgroundAudio : public engine::Component
{
    COMPONENT(BackgroundAudio)

public:
    /// What the system's player reads by itself, by the names that it knows.
    struct Setting
    {
        std::string key;
        int value = 0;
        std::string text; ///< In place of the number.
        FIELDS(key, value, text)
    };

protected:
    void Awake() override;
    void OnAppPause(bool paused) override;

private:
    Inject<MediaPlayer> player;
    std::vector<Setting> settings;
    bool enableBackgroundPlay = true;
    bool enableBackgroundControls = true;
    bool wasPlaying = false; ///< When the game went to the background, which has silenced it.
};

} // namespace k7n::BackgroundAudio
