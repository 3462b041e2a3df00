/*
 * Plays a pure tone through the real audio system and checks the heights of the bars that the
 * visualizer draws from the spectrum. Each test starts a tone of one second, gives its player to
 * the visualizer and waits, since levels build up and fall over several frames.
 */
#include "client/media/AudioSpectrum.h"

#include "engine/sound/SoundSource.h"
#include "tests/harness/AppTest.h"
#include "tests/media/Build.h"

#include <cmath>
#include <numbers>

using namespace k7n;

namespace {

/// Sounds for one second.
class Sine final : public engine::SoundSource
{
public:
    explicit Sine(double hertz) : hertz(hertz) {}
    int SamplingRate() const override { return 48000; }
    int Read(float* out, int frames) override
    {
        // The position is kept between calls, so the wave continues without a jump. Near the end
        // fewer frames are returned than asked for, and after 48000 none, which ends the sound.
        const int count = std::min(frames, 48000 - at);
        for (int i = 0; i < count; ++i, ++at)
            out[i * 2] = out[i * 2 + 1] =
                static_cast<float>(std::sin(2 * std::numbers::pi * hertz * at / 48000));
        return count;
    }

private:
    double hertz;
    int at = 0;
};

class AudioSpectrumTest : public AppTest
{
protected:
    engine::Own<engine::AudioPlayer> Play(double hertz)
    {
        auto player = engine::AudioSystem::Get().MakePlayer();
        player->SetSource(std::make_unique<Sine>(hertz));
        player->Start();
        return player;
    }
    float HeightOf(int bar) const { return node->Find("Metar_" + std::to_string(bar))->Size().y; }

    engine::Node* node = Build(R"(<template><node at="center" pos="0 0" size="1000 100">
            <AudioSpectrum samplingRate="48000"/>
            <AudioSpectrumVisualizer spacing="10" strength="4"/>
        </node></template>)",
                               app.Scenes().Persistent().AddRoot("Screen"));
    // Both references are taken from the built tree, so they must stay declared after node.
    AudioSpectrum& spectrum = *node->Get<AudioSpectrum>();
    AudioSpectrumVisualizer& bars = *node->Get<AudioSpectrumVisualizer>();
};

TEST_F(AudioSpectrumTest, ATonesBarStandsAboveTheOthersAndFallsWhenItEnds)
{
    const auto player = Play(1000);
    bars.SetSoundPlayer(player.Get());
    Wait(0.5);
    ASSERT_EQ(spectrum.Levels().size(), 10U);
    constexpr int octaveOf1000 = 5;
    // A full tone: four times the logarithm of two, on a unit of 90.
    EXPECT_NEAR(HeightOf(octaveOf1000), 4 * 0.301F * 90, 12);
    // Bars 4 and 6 are left out, since the test makes no claim about the direct neighbours of the
    // tone.
    for (const int other : {0, 1, 2, 3, 7, 8, 9})
        EXPECT_LT(HeightOf(other), 3) << other;

    // With the 0.5 s above this makes 1.1 s, so the tone has ended. The bar drops quickly, while
    // the peak sinks by just 0.08 a second.
    Wait(0.6);
    EXPECT_LT(HeightOf(octaveOf1000), 0.5F);
    const float peak = spectrum.PeakLevels()[octaveOf1000];
    Wait(1);
    EXPECT_NEAR(peak - spectrum.PeakLevels()[octaveOf1000], 0.08F, 0.005F);
}

TEST_F(AudioSpectrumTest, ItsStrengthMovesBetweenATenthAndTen)
{
    const auto player = Play(1000);
    bars.SetSoundPlayer(player.Get());
    Wait(0.3);
    const float full = HeightOf(5);
    // The strength moves by 10 a second from the 4 of the template. After 0.2 s it is 2, half the
    // height. The goal of 0 is raised to 0.1, reached after 0.39 s, and 0.1 / 4 leaves a fortieth
    // of the height.
    const auto hidden = bars.SetStrength(0, 10);
    Wait(0.2);
    EXPECT_FALSE(hidden.IsDone());
    EXPECT_NEAR(HeightOf(5), full / 2, full / 8);
    Wait(0.25);
    EXPECT_TRUE(hidden.IsDone());
    EXPECT_NEAR(HeightOf(5), full / 40, 1);
}

} // namespace
