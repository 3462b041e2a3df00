#pragma once

#include "engine/device/PlaylistPlayer.h"

/// The system's music player on a phone that is busy: it starts when it is told to.
class LateMusic : public engine::PlaylistPlayer
{
public:
    LateMusic() : PlaylistPlayer(engine::New<Silence>()) {}

    bool IsInitialized() const override { return comes && PlaylistPlayer::IsInitialized(); }
    bool IsAsked() const { return PlaylistPlayer::IsInitialized(); }

    bool comes = false;

private:
    struct Silence : engine::MusicOutput
    {
        engine::Task<std::int64_t> Load(std::string) override { co_return 180'000; }
        void SetPlaying(bool) override {}
        void SeekTo(std::int64_t) override {}
        std::int64_t Position() const override { return 0; }
        bool HasEnded() const override { return false; }
        void SetVolume(float) override {}
    };
};
