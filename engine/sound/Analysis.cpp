/*
 * Measures sound in two ways: as the strength of frequency bands, and as the shape of a mouth that
 * speaks. MeasureSpectrum weights the newest samples with a window and runs them through a
 * Transform that each thread keeps for each size. MeasureVoice takes the loudness first, and only
 * for sound that is loud and long enough lets Prepare thin out the samples, Tract find two
 * formants in them, and the Vowels table turn these into vowel shares and lips. VoiceShape::Follow
 * then smooths such shapes over time.
 */
#include "engine/sound/Analysis.h"

extern "C" {
#include <libavutil/mem.h>
#include <libavutil/tx.h>
}

#include <algorithm>
#include <cmath>
#include <complex>
#include <map>
#include <memory>
#include <numbers>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace engine {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

/// A Fourier transform of real samples, with room for them.
class Transform
{
public:
    // A real transform of `size` samples gives size / 2 + 1 complex values, so 128 samples need
    // room for 65. The buffers come from av_malloc because the transform expects aligned memory.
    explicit Transform(std::size_t size)
        : in(static_cast<float*>(av_malloc(size * sizeof(float)))),
          out(static_cast<std::complex<float>*>(av_malloc((size / 2 + 1) * sizeof(std::complex<float>))))
    {
        const float scale = 1;
        if (av_tx_init(&context, &run, AV_TX_FLOAT_RDFT, 0, static_cast<int>(size), &scale, 0) < 0)
            throw std::invalid_argument("no spectrum of " + std::to_string(size / 2) + " bands");
    }
    ~Transform()
    {
        av_tx_uninit(&context);
        av_free(in);
        av_free(out);
    }
    Transform(const Transform&) = delete;
    Transform& operator=(const Transform&) = delete;

    void Run() { run(context, out, in, sizeof(float)); }

    float* const in;
    std::complex<float>* const out;

    /// They are made once for each size: that takes far longer than to use them.
    static Transform& Get(std::size_t size)
    {
        // Each thread has its own transforms, so two threads never write into the same buffers. If
        // the constructor throws, the entry stays null and the next call for that size tries
        // again.
        thread_local std::map<std::size_t, std::unique_ptr<Transform>> made;
        auto& transform = made[size];
        if (!transform)
            transform = std::make_unique<Transform>(size);
        return *transform;
    }

private:
    AVTXContext* context = nullptr;
    av_tx_fn run = nullptr;
};

// Dividing by size and not by size - 1 makes the window periodic: it starts near 0 (0.00006) and
// reaches 1 at i = size / 2.
float WindowAt(SpectrumWindow window, std::size_t i, std::size_t size)
{
    if (window == SpectrumWindow::Rectangular)
        return 1;
    const float angle = 2 * Pi * static_cast<float>(i) / static_cast<float>(size);
    return 0.35875F - 0.48829F * std::cos(angle) + 0.14128F * std::cos(2 * angle) -
           0.01168F * std::cos(3 * angle);
}

/// A voice as a row of tubes, which is what linear prediction finds: its resonances are the vowel's formants.
class Tract
{
public:
    static constexpr int Order = 12;
    static constexpr float Rate = 12'000; ///< Enough for the first formants.

    // Compares the samples with themselves, shifted by 0 to 12 places, and solves for the weights
    // that best predict a sample from the 12 before it.
    explicit Tract(std::span<const float> samples)
    {
        std::array<double, Order + 1> likeness{};
        for (std::size_t lag = 0; lag <= Order; ++lag) {
            for (std::size_t i = lag; i < samples.size(); ++i)
                likeness[lag] += static_cast<double>(samples[i]) * samples[i - lag];
        }
        // Raising the value for no shift keeps the recursion stable, and the small constant keeps
        // `rest` from being zero, by which the first round divides.
        likeness[0] = likeness[0] * 1.0001 + 1e-9;
        // The recursion of Levinson and Durbin.
        double rest = likeness[0];
        // Each round adds one weight and corrects the earlier ones. It needs the copy in `before`,
        // as the correction mixes weight j with weight i - j, which may already be overwritten.
        for (std::size_t i = 1; i <= Order; ++i) {
            double reflection = -likeness[i];
            for (std::size_t j = 1; j < i; ++j)
                reflection -= weights[j] * likeness[i - j];
            reflection /= rest;
            const auto before = weights;
            for (std::size_t j = 1; j < i; ++j)
                weights[j] += reflection * before[i - j];
            weights[i] = reflection;
            rest *= 1 - reflection * reflection;
        }
    }

    // The strength of the tubes at one frequency: one over the power of the weights' own spectrum
    // there. The lower bound prevents a division by zero at a perfect resonance.
    double Resonance(double hertz) const
    {
        const std::complex<double> step = std::polar(1.0, -2 * std::numbers::pi * hertz / Rate);
        std::complex<double> turn = 1;
        std::complex<double> sum = 0;
        for (const double weight : weights) {
            sum += weight * turn;
            turn *= step;
        }
        return 1 / std::max(std::norm(sum), 1e-12);
    }

    /// The first two formants in hertz.
    std::array<float, 2> Formants() const
    {
        // These values stay for formants that aren't found. With a single peak at 700 Hz the
        // result is 700 and 1500.
        std::array<float, 2> found{500, 1500};
        std::size_t count = 0;
        constexpr double step = 25;
        double before = Resonance(200 - step);
        double here = Resonance(200);
        for (double hertz = 200; hertz < 3400 && count < found.size(); hertz += step) {
            const double after = Resonance(hertz + step);
            // Strictly above the left side but only not below the right one, so that a flat top of
            // two equal steps counts once, at its lower frequency.
            if (here > before && here >= after)
                found[count++] = static_cast<float>(hertz);
            before = std::exchange(here, after);
        }
        return found;
    }

private:
    // The first weight is 1 and is never changed; the recursion fills in the others.
    std::array<double, Order + 1> weights{1};
};

// This is the size of the buffer that Prepare fills without a check of its own, so its caller must
// cut the samples to this length first.
constexpr std::size_t MostSamples = 2048;

/// Every so-manieth sample, smoothed, with the heights raised as speech needs it.
std::span<const float> Prepare(std::span<const float> samples, int samplingRate,
                               std::array<float, MostSamples>& room)
{
    // At 48000 Hz this is 4, so 2048 samples become 512. It is at least 1, so low rates are taken
    // as they are.
    const auto step =
        static_cast<std::size_t>(std::max(std::lround(static_cast<float>(samplingRate) / Tract::Rate), 1L));
    std::size_t count = 0;
    float before = 0;
    for (std::size_t i = 0; i + step <= samples.size(); i += step) {
        float sum = 0;
        for (std::size_t k = 0; k < step; ++k)
            sum += samples[i + k];
        const float value = sum / static_cast<float>(step);
        // Subtracting most of the previous value weakens low frequencies: a constant 1 becomes 1,
        // then 0.06, 0.06 and so on.
        room[count++] = value - 0.94F * std::exchange(before, value);
    }
    for (std::size_t i = 0; i < count; ++i)
        room[i] *=
            0.54F - 0.46F * std::cos(2 * Pi * (static_cast<float>(i) + 0.5F) / static_cast<float>(count));
    return std::span(room).first(count);
}

/// Where the vowels lie, and how the lips stand for them.
struct Vowel
{
    float first;
    float second;
    float spread; ///< How far the second formant may lie off, in octaves.
    float width;
    float height;
};
// The order must be that of VoiceShape::vowels, as both are read with the same index.
constexpr std::array<Vowel, 5> Vowels{{
    {850, 1350, 0.35F, 0.55F, 1},
    {320, 2500, 0.35F, 1, 0.25F},
    {340, 1150, 0.55F, 0.25F, 0.25F}, // With round lips or without, as speakers like.
    {530, 2150, 0.35F, 0.8F, 0.5F},
    {540, 900, 0.35F, 0.2F, 0.6F},
}};

constexpr float Quietest = -50; ///< Below this a mouth is closed.

} // namespace

void MeasureSpectrum(std::span<const float> samples, std::span<float> bands, SpectrumWindow window)
{
    const std::size_t size = bands.size() * 2;
    Transform& transform = Transform::Get(size);
    const std::size_t count = std::min(samples.size(), size);
    // Missing samples become silence before the given ones, so the newest sample is last in the
    // buffer.
    std::fill_n(transform.in, size - count, 0.0F);
    std::ranges::copy(samples.last(count), transform.in + (size - count));
    // A full sine gives half the sum of the weights in its band. Doubling and dividing by the sum
    // brings that to 1 for either window.
    float sum = 0;
    for (std::size_t i = 0; i < size; ++i) {
        const float weight = WindowAt(window, i, size);
        transform.in[i] *= weight;
        sum += weight;
    }
    transform.Run();
    for (std::size_t i = 0; i < bands.size(); ++i)
        bands[i] = std::abs(transform.out[i]) * 2 / sum;
}

VoiceShape MeasureVoice(std::span<const float> samples, int samplingRate)
{
    VoiceShape shape;
    samples = samples.last(std::min(samples.size(), MostSamples));
    float power = 0;
    for (const float sample : samples)
        power += sample * sample;
    // This also catches an empty span, before the division by its size below.
    if (power <= 0)
        return shape;
    shape.decibels = std::max(10 * std::log10(power / static_cast<float>(samples.size())), -96.0F);
    // Too quiet or too short: the caller gets the decibels, with the vowels and lips left at 0.
    if (shape.decibels < Quietest || samples.size() < 256)
        return shape;
    // Left unfilled on purpose: Prepare returns just the part that it has written, and Tract reads
    // no more than that.
    std::array<float, MostSamples> room;
    const auto [first, second] = Tract(Prepare(samples, samplingRate, room)).Formants();
    float sum = 0;
    for (std::size_t i = 0; i < Vowels.size(); ++i) {
        // Ears compare frequencies by their ratio.
        const float one = std::log2(first / Vowels[i].first) / 0.3F;
        const float two = std::log2(second / Vowels[i].second) / Vowels[i].spread;
        // A bell curve around each vowel: a formant that is off by its whole spread leaves a
        // factor of 0.61. The tiny addition keeps the sum above zero when no vowel is near.
        sum += shape.vowels[i] = std::exp(-(one * one + two * two) / 2) + 1e-6F;
    }
    // 0 at -50 decibels and 1 from -15 up. It scales only the height: a quiet voice opens the
    // mouth less but keeps its width.
    const float openness = std::clamp((shape.decibels - Quietest) / 35, 0.0F, 1.0F);
    for (std::size_t i = 0; i < Vowels.size(); ++i) {
        shape.vowels[i] /= sum;
        shape.width += shape.vowels[i] * Vowels[i].width;
        shape.height += shape.vowels[i] * Vowels[i].height * openness;
    }
    return shape;
}

void VoiceShape::Follow(const VoiceShape& next, float seconds, float window)
{
    // After `window` seconds about 95 % of the way is done, as 1 - exp(-3) is 0.95. Because of the
    // exponential, two short steps toward the same shape come as far as one long one. A window of
    // 0 jumps there at once; the decibels are never smoothed.
    const float share = window > 0 ? 1 - std::exp(-seconds * 3 / window) : 1;
    decibels = next.decibels;
    for (std::size_t i = 0; i < Vowels.size(); ++i)
        vowels[i] = std::lerp(vowels[i], next.vowels[i], share);
    width = std::lerp(width, next.width, share);
    height = std::lerp(height, next.height, share);
}

} // namespace engine
