#include "engine/io/Files.h"
#include "tests/harness/TemporaryFolder.h"
#include "tests/sound/SoundFixture.h"

#include <chrono>
#include <cstdlib>
#include <thread>

using namespace engine;

namespace {

class Device : public SoundFixture
{
protected:
    using Clock = std::chrono::steady_clock;
    using Seconds = std::chrono::duration<double>;

    /// The library's own device that plays nothing, in real time. Its settings are read once in a program.
    void Open(std::string_view settings)
    {
        const auto file = folder / "alsoft.conf";
        WriteFile(file, settings);
        setenv("ALSOFT_CONF", file.c_str(), 1);
        setenv("ALSOFT_DRIVERS", "null", 1);
        audio = nullptr;
        audio = AudioSystem::Make(AudioSystem::Driver::Device);
        BankCue& music = AddCue("music", AddSine(rate, 220, 0.2));
        music.length = 10 * rate;
        music.bpm = 1200;
        Load();
    }
    static int CountOf(const BeatInfo& beat) { return beat.bar * 4 + beat.beat; }
    /// In seconds, as the music tells.
    static double TimeOf(const BeatInfo& beat) { return (CountOf(beat) + beat.progress) * 0.05; }
    /// Real time, in frames of milliseconds, of which one in twenty is longer. Returns how many seconds have
    /// passed.
    double Pass(double seconds, int frame, int longFrame)
    {
        const auto start = Clock::now();
        const auto passed = [&] { return Seconds(Clock::now() - start).count(); };
        for (int i = 0; passed() < seconds; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(i % 20 == 7 ? longFrame : frame));
            loop.Frame();
        }
        return passed();
    }

private:
    const k7n::TemporaryFolder folder;
};

} // namespace

TEST_F(Device, TellsEveryBeatInItsFrameWhileFramesAreUneven)
{
    Open("");
    /// How late each beat came, apart from the start's own delay.
    const auto listen = [&] {
        auto player = Play("music");
        std::vector<double> offsets;
        const auto start = Clock::now();
        player->beat.Add(engine::Lasting([&](const BeatInfo& info) {
            ASSERT_EQ(CountOf(info), static_cast<int>(offsets.size()));
            offsets.push_back(Seconds(Clock::now() - start).count() - TimeOf(info));
        }));
        Pass(1.5, 8, 120);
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

TEST_F(Device, IsNeverLeftWithoutSoundThoughItTakesMuchAtOnce)
{
    Open("[general]\nperiod_size = 2232\n");
    // What is missing makes the music slower. So does a busy machine, but not in each round.
    double speed = 0;
    for (int round = 0; round < 10 && speed < 0.97; ++round) {
        auto player = Play("music");
        double place = 0;
        player->beat.Add(engine::Lasting([&](const BeatInfo& info) { place = TimeOf(info); }));
        Pass(0.5, 4, 4);
        const double before = place;
        const double passed = Pass(3, 4, 4);
        speed = std::max(speed, (place - before) / passed);
    }
    EXPECT_GT(speed, 0.97);
}
