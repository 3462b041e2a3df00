/*
 * Hands the listed settings to the store, then sets the player's background mode and controls;
 * later it pauses the music when the app goes to the background, unless background play is
 * enabled, and resumes it afterwards.
 */
#include "client/player/BackgroundAudio.h"

#include "engine/io/Store.h"

namespace k7n::BackgroundAudio {

REGISTER_COMPONENT(BackgroundAudio, Component, settings, enableBackgroundPlay, enableBackgroundControls)

void BackgroundAudio::Awake()
{
    engine::Store& store = engine::Store::Get();
    for (const Setting& setting : settings) {
        if (setting.text.empty())
            store.SetInt(setting.key, setting.value);
        else
            store.SetText(setting.key, setting.text);
    }
    MediaPlayer::SetBackgroundMode(enableBackgroundPlay);
    MediaPlayer::SetBackgroundControls(enableBackgroundControls);
}

void BackgroundAudio::OnAppPause(bool paused)
{
    if (!MediaPlayer::BackgroundPlayEnabled() && paused) {
        // Has to be read before Pause. The exchange below clears it, so only music that was
        // playing starts again, and only once.
        wasPlaying = player->IsPlaying();
        player->Pause();
    } else if (std::exchange(wasPlaying, false)) {
        player->Play();
    }
    // What shows it hasn't heard of the songs that went by meanwhile.
    if (!paused && player->IsInitialized())
        player->Events.OnNativeMessage("ON_PREPARED");
}

} // namespace k7n::BackgroundAudio
