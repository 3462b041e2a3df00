/*
 * Encodes a computed stereo sweep as FLAC and Ogg and reads it back through the engine. One test
 * compares every frame read with the original, in sequence and after seeks, the others feed in
 * data that is no sound or is damaged. Damaged data may give wrong samples or a
 * std::runtime_error, but nothing worse.
 */
#include "engine/sound/EncodedSound.h"
#include "engine/sound/MediaFile.h"
#include "tools/media/MediaWriter.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>
#include <random>

using namespace engine;

namespace {

/// Tones whose pitch rises steadily: each place sounds different. Pauses make codecs change their packets.
std::vector<float> MakeSweep(int frames, int rate)
{
    std::vector<float> samples;
    for (int i = 0; i < frames; ++i) {
        const double time = static_cast<double>(i) / rate;
        // The phase grows with the square of the time, so the pitch is 200 + 300 * time: 200 Hz at
        // first and 500 Hz after a second.
        const auto value =
            static_cast<float>(0.5 * std::sin(2 * std::numbers::pi * (200 + 150 * time) * time));
        samples.push_back(value);
        // The right side is the left one turned over and halved, so swapped or merged channels
        // would be noticed.
        samples.push_back(-value / 2);
    }
    return samples;
}

struct Kind
{
    const char* name;
    std::vector<std::uint8_t> (*encode)(std::span<const float>, int);
    int rate;
    // The largest error allowed in a sample: tiny for lossless FLAC, wide for Ogg, which only
    // comes close to the original.
    double tolerance;
};

// GoogleTest finds this by its name and shows the kind by its codec instead of as raw bytes.
void PrintTo(const Kind& kind, std::ostream* out)
{
    *out << kind.name;
}

class EncodedWave : public testing::TestWithParam<Kind>
{
};

} // namespace

TEST_P(EncodedWave, IsReadExactlyFromAnyPlace)
{
    const Kind& kind = GetParam();
    constexpr int frames = 300'000;
    const std::vector<float> original = MakeSweep(frames, kind.rate);
    const auto wave = OpenAudioFile(kind.encode(original, kind.rate));
    EXPECT_EQ(wave->SamplingRate(), kind.rate);
    EXPECT_EQ(wave->Length(), frames);
    const auto expectFrom = [&](int start) {
        std::vector<float> read(10'000 * 2);
        const int count = wave->Read(read.data(), 10'000);
        // Near the end fewer frames are left than asked for: from 299'000 there are 1000, and from
        // 299'999 just one.
        ASSERT_EQ(count, std::min(10'000, frames - start)) << start;
        for (int i = 0; i < count * 2; ++i)
            ASSERT_NEAR(read[static_cast<std::size_t>(i)], original[static_cast<std::size_t>(start * 2 + i)],
                        kind.tolerance)
                << "frame " << i / 2 << " after " << start;
    };
    expectFrom(0);
    // There is no seek before this one: a second read must go on where the first ended.
    expectFrom(10'000);
    // Forwards and backwards, to both ends and to odd places in between, so that a seek cannot
    // rely on where the last read stopped.
    for (const int place : {0, 1, 777, 8191, 150'001, 299'000, 20'000, 12, 299'999}) {
        wave->Seek(place);
        expectFrom(place);
    }
}

INSTANTIATE_TEST_SUITE_P(Codecs, EncodedWave,
                         testing::Values(Kind{"flac", k7n::EncodeFlac, 48000, 1e-4},
                                         Kind{"ogg", k7n::EncodeOgg, 44100, 0.1}),
                         [](const auto& info) { return info.param.name; });

TEST(EncodedWave, RefusesWhatIsNoSound)
{
    EXPECT_THROW(OpenAudioFile(std::vector<std::uint8_t>()), std::runtime_error);
    EXPECT_THROW(OpenAudioFile(std::vector<std::uint8_t>(1000, 7)), std::runtime_error);
    // A list of other files must not make the app open them.
    constexpr std::string_view list =
        "#EXTM3U\n#EXT-X-TARGETDURATION:10\n#EXTINF:10,\nfile:///etc/passwd\n#EXT-X-ENDLIST\n";
    EXPECT_THROW(OpenAudioFile({reinterpret_cast<const std::uint8_t*>(list.data()), list.size()}),
                 std::runtime_error);
}

TEST(EncodedWave, DamagedDataIsReadOrRefused)
{
    std::vector<std::uint8_t> memory;
    std::vector<std::vector<std::uint8_t>> sounds;
    for (const auto encode : {k7n::EncodeFlac, k7n::EncodeOgg})
        sounds.push_back(
            EncodedSound::FromFile(MediaFile(encode(MakeSweep(20'000, 48000), 48000)), memory).Write());
    // The seed is fixed, so a round that fails can be repeated.
    std::mt19937 random(3);
    for (int round = 0; round < 600; ++round) {
        auto damaged = sounds[static_cast<std::size_t>(round % 2)];
        // Damages 1 to 20 bytes. Even rounds take the FLAC sound and odd ones the Ogg.
        for (int i = 0; i < 1 + round % 20; ++i)
            damaged[random() % damaged.size()] = static_cast<std::uint8_t>(random());
        try {
            const auto wave = OpenEncodedSound(EncodedSound::Read(damaged));
            std::vector<float> samples(2 * 30'000);
            // Asks for more than the 20'000 frames that there are, so the end is passed in damaged
            // data too.
            wave->Read(samples.data(), 30'000);
            wave->Seek(static_cast<std::int64_t>(random() % 20'000));
            wave->Read(samples.data(), 1000);
        } catch (const std::runtime_error&) {
        }
    }
}
