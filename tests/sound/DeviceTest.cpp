#include "tests/sound/SoundFixture.h"

#include <chrono>
#include <cstdlib>
#include <thread>

using namespace engine;

namespace {

class Device : public SoundFixture
{
protected:
    Device()
    {
        // The library's own device that plays nothing, in real time.
        setenv("ALSOFT_DRIVERS", "null", 1);
        audio = nullptr;
        audio = AudioSystem::Make(AudioSystem::Driver::Device);
    }
};

} // namespace

TEST_F(Device, TellsEveryBeatInItsFrameWhileFramesAreUneven)
{
    BankCue& music = AddCue("music", AddSine(rate, 220, 0.2));
    music.length = 10 * rate;
    music.bpm = 1200;
    Load();
    using Clock = std::chrono::steady_clock;
    /// How late each beat came, apart from the start's own delay.
    const auto listen = [&] {
        auto player = Play("music");
        std::vector<double> offsets;
        const auto start = Clock::now();
        player->beat.Add(engine::Lasting([&](const BeatInfo& info) {
            const std::chrono::duration<double> now = Clock::now() - start;
            const int count = info.bar * 4 + info.beat;
            ASSERT_EQ(count, static_cast<int>(offsets.size()));
            offsets.push_back(now.count() - (count + info.progress) * 0.05);
        }));
        for (int frame = 0; Clock::now() - start < std::chrono::milliseconds(1500); ++frame) {
            std::this_thread::sleep_for(std::chrono::milliseconds(frame % 20 == 7 ? 120 : 8));
            loop.Frame();
        }
        std::ranges::sort(offsets);
        return offsets;
    };
    // The time that a beat tells must agree with the clock, however late its frame was. On a machine that is
    // busy with other things the clock itself is uneven, so one of several rounds has to.
    double spread = 1;
    double delay = 1;
    for (int round = 0; round < 40 && (spread >= 0.01 || delay >= 0.15); ++round) {
        const std::vector<double> offsets = listen();
        ASSERT_GT(offsets.size(), 20U);
        spread = offsets[offsets.size() * 3 / 4] - offsets[offsets.size() / 4];
        delay = offsets[offsets.size() / 2];
    }
    EXPECT_LT(spread, 0.01);
    EXPECT_LT(delay, 0.15);
}
