/*
 * Keeps one story voice at a time. PlayVoice and a reset both go through Replace, which swaps the
 * player, stops the old one and ends the lip movement.
 */
#include "game/stories/StoryVoiceUtil.h"

#include "client/media/AudioManager.h"

namespace k7n::Story {

bool IsSounding(const Ref<engine::AudioPlayer>& player)
{
    using enum engine::PlayerStatus;
    // No player counts as a stopped one.
    const auto status = player ? player->Status() : Stopped;
    return status == Playing || status == Preparing;
}

Ref<engine::AudioPlayer> StoryVoiceUtil::PlayVoice(std::string voiceCueSheetName, std::string fileName,
                                                   CancellationToken token, Delegate<void()> stopLipSync)
{
    Replace(audio->PlayVoice(voiceCueSheetName, fileName, {}, true, token), stopLipSync);
    return soundPlayer;
}

void StoryVoiceUtil::Replace(Ref<engine::AudioPlayer> next, const Delegate<void()>& stopLipSync)
{
    const Ref<engine::AudioPlayer> old = std::exchange(soundPlayer, next);
    // If the same player comes back, it must not be stopped, or the new voice would be cut off.
    if (old && old != next)
        audio->StopSound(old, 0);
    stopLipSync();
}

} // namespace k7n::Story
