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
    auto player = Play("music");
    using Clock = std::chrono::steady_clock;
    std::vector<double> offsets; // How late each beat came, apart from the start's own delay.
    const auto start = Clock::now();
    player->beat.Add([&](const BeatInfo& info) {
        const std::chrono::duration<double> now = Clock::now() - start;
        const int count = info.bar * 4 + info.beat;
        ASSERT_EQ(count, static_cast<int>(offsets.size()));
        offsets.push_back(now.count() - (count + info.progress) * 0.05);
    });
    for (int frame = 0; Clock::now() - start < std::chrono::milliseconds(1500); ++frame) {
        std::this_thread::sleep_for(std::chrono::milliseconds(frame % 20 == 7 ? 120 : 8));
        loop.Frame();
    }
    ASSERT_GT(offsets.size(), 20U);
    // The time that a beat tells must agree with the clock, however late its frame was. A busy machine may
    // hold up single ones.
    std::ranges::sort(offsets);
    EXPECT_LT(offsets[offsets.size() * 3 / 4] - offsets[offsets.size() / 4], 0.01);
    EXPECT_LT(offsets[offsets.size() / 2], 0.15);
}
