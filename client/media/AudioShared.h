#pragma once

#include "engine/sound/Sound.h"

/// What the files of the audio service share.
namespace k7n::audio {

inline constexpr std::string_view ControlBank = "ActionControl";

inline int Milliseconds(double seconds)
{
    return static_cast<int>(seconds * 1000);
}

inline bool HasEnded(const engine::AudioPlayer& player)
{
    using engine::PlayerStatus;
    const PlayerStatus status = player.Status();
    return status == PlayerStatus::Stopped || status == PlayerStatus::PlayEnd ||
           status == PlayerStatus::Error;
}

} // namespace k7n::audio
