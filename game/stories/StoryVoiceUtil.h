/*
 * Declares the holder of the current story voice and a test for whether a player is busy. Starting
 * and resetting share Replace, so a voice is never swapped without the old lip movement being
 * stopped.
 */
#pragma once

#include "client/frame/services/Stories.h"

namespace k7n {
class AudioManager;
}

namespace k7n::Story {

/// Also while it still loads.
bool IsSounding(const Ref<engine::AudioPlayer>& player);

class StoryVoiceUtil final : public IStoryVoiceUtil
{
public:
    Ref<engine::AudioPlayer> SoundPlayer() const override { return soundPlayer; }
    Ref<engine::AudioPlayer> PlayVoice(std::string voiceCueSheetName, std::string fileName,
                                       CancellationToken token, Delegate<void()> stopLipSync) override;
    // With no successor, Replace only stops the old voice and leaves SoundPlayer null.
    void ResetSoundPlayer(Delegate<void()> stopLipSync) override { Replace(nullptr, stopLipSync); }

private:
    void Replace(Ref<engine::AudioPlayer> next, const Delegate<void()>& stopLipSync);

    Inject<AudioManager> audio;
    Ref<engine::AudioPlayer> soundPlayer;
};

} // namespace k7n::Story
