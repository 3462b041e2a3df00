/*
 * Gives sound tests a bank to fill and a system to hear it on. Waves are computed from functions
 * and stored in the bank as 16-bit samples, cues refer to them by number, and Load hands the whole
 * bank over as the cue sheet "sheet". After that Play starts a cue, and Step or Listen runs the
 * loop's frames, in which the sound is mixed.
 */
#pragma once

#include "engine/core/Loop.h"
#include "engine/sound/Bank.h"
#include "engine/sound/Sound.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <deque>
#include <functional>
#include <numbers>

namespace engine {

/// Builds banks out of functions of time, and a silent sound system on a stepped clock to play them on.
class SoundFixture : public testing::Test
{
protected:
    static constexpr int rate = 48000;

    /// Adds a mono wave and gives its number.
    int AddWave(int frames, const std::function<double(int frame)>& sample, int waveRate = rate)
    {
        auto& data = waves.emplace_back();
        for (int i = 0; i < frames; ++i) {
            // The function must stay within -1 and 1, or the value does not fit 16 bits. 0.5
            // becomes 16384, stored low byte first as 0x00 0x40.
            const auto value = static_cast<std::int16_t>(std::lround(sample(i) * 32767));
            data.push_back(static_cast<std::uint8_t>(value));
            data.push_back(static_cast<std::uint8_t>(value >> 8));
        }
        bank.waves.push_back({BankWave::Format::Pcm16, waveRate, 1, frames, false, data});
        return static_cast<int>(bank.waves.size()) - 1;
    }
    int AddLevel(int frames, double level)
    {
        return AddWave(frames, [level](int) { return level; });
    }
    int AddSine(int frames, double hertz, double level)
    {
        return AddWave(frames,
                       [=](int i) { return level * std::sin(2 * std::numbers::pi * hertz * i / rate); });
    }

    /// A cue of one wave.
    BankCue& AddCue(std::string name, int wave)
    {
        BankCue& cue = bank.cues.emplace_back();
        cue.name = std::move(name);
        cue.samplingRate = bank.waves[static_cast<std::size_t>(wave)].samplingRate;
        cue.length = bank.waves[static_cast<std::size_t>(wave)].frames;
        cue.tracks.emplace_back().wave = wave;
        return cue;
    }

    // Writes the bank as it is now: cues and waves that are changed later need another Load to be
    // heard.
    void Load() { audio->AddCueSheet("sheet", bank.Write().bank); }
    Own<AudioPlayer> Play(std::string_view cue)
    {
        auto player = audio->MakePlayer();
        player->SetCue("sheet", cue);
        player->Start();
        return player;
    }

    void Step(double seconds)
    {
        // Whole frames are run until the time is reached, so the last may go beyond it. The tiny
        // allowance keeps rounding in the summed time from adding one frame too many.
        for (const double end = loop.UnscaledTime() + seconds - 1e-9; loop.UnscaledTime() < end;)
            loop.Frame();
    }
    /// The left side of the mix of the next frames of the app.
    std::vector<float> Listen(double seconds)
    {
        // Throws away what was mixed before, so that the result starts with the first new frame.
        audio->TakeMix();
        Step(seconds);
        std::vector<float> left;
        const std::vector<float> mix = audio->TakeMix();
        for (std::size_t i = 0; i < mix.size(); i += 2)
            left.push_back(mix[i]);
        return left;
    }

    Loop loop;
    Own<AudioSystem> audio = AudioSystem::Make(AudioSystem::Driver::Silent);
    Bank bank;

private:
    // A deque leaves its elements in place as it grows, so references to the bytes of earlier
    // waves stay valid.
    std::deque<std::vector<std::uint8_t>> waves;
};

} // namespace engine
