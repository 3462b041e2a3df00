/*
 * Notes the cue that is playing when Keep is called and has the AudioManager play it again,
 * looped, at BringBack, so Keep must run before the music is changed.
 */
#pragma once

#include "client/media/AudioManager.h"
#include "engine/core/Loop.h"

namespace k7n::DebugMode {

/// The music of before, for screens that silence or replace it.
class KeptMusic
{
public:
    void Keep()
    {
        if (const SoundPlayerInfo* info = audio->CurrentMusic())
            music = {.cueSheetName = info->CueSheetName,
                     .cueName = info->CueName,
                     .loop = true,
                     .forceCheckLocal = false};
    }
    void BringBack() const
    {
        // Nothing is started if no music was kept or the engine's loop is gone.
        if (!music.cueName.empty() && engine::Loop::Exists())
            engine::WithoutResult(audio->PlayBGM(music)).Forget();
    }

private:
    Inject<AudioManager> audio;
    AudioManager::Music music;
};

} // namespace k7n::DebugMode
