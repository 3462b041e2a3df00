/*
 * Opens waves of a bank and whole audio files as readers that give stereo floats and can seek.
 * Plain 16-bit samples are converted here; other formats go to the decoder for encoded sound. A
 * reader for a file also carries the bytes that the decoder works on, so it needs nothing from its
 * caller afterwards.
 */
#include "engine/sound/Bank.h"
#include "engine/sound/EncodedSound.h"
#include "engine/sound/MediaFile.h"
#include "engine/sound/SoundSource.h"

#include <algorithm>
#include <cstring>

namespace engine {

namespace {

class PcmWave final : public WaveReader
{
public:
    explicit PcmWave(const BankWave& wave) : wave(wave) {}

    int SamplingRate() const override { return wave.samplingRate; }
    std::int64_t Length() const override { return wave.frames; }
    // Kept within the wave, so that Read never counts a negative rest; at the very end it gives 0
    // frames.
    void Seek(std::int64_t frame) override { at = std::clamp<std::int64_t>(frame, 0, wave.frames); }

    int Read(float* out, int frames) override
    {
        const auto count = static_cast<int>(std::min<std::int64_t>(frames, wave.frames - at));
        // Two bytes per sample: frame 100 of a stereo wave begins at byte 400.
        const std::uint8_t* from = wave.data.data() + at * wave.channels * 2;
        // With one channel the same sample goes to both sides.
        const int second = wave.channels == 2 ? 2 : 0;
        for (int i = 0; i < count; ++i, from += wave.channels * 2) {
            *out++ = Sample(from);
            *out++ = Sample(from + second);
        }
        at += count;
        return count;
    }

private:
    static float Sample(const std::uint8_t* from)
    {
        std::int16_t value;
        // Copied bytewise, since the data needn't be aligned for 16-bit access.
        std::memcpy(&value, from, sizeof value);
        // The range becomes -1 to just below 1: 16384 gives 0.5.
        return static_cast<float>(value) / 32768;
    }

    BankWave wave;
    std::int64_t at = 0;
};

/// A reader together with the bytes that it reads.
class FileWave final : public WaveReader
{
public:
    explicit FileWave(const MediaFile& file) : wave(OpenEncodedSound(EncodedSound::FromFile(file, memory))) {}
    int SamplingRate() const override { return wave->SamplingRate(); }
    std::int64_t Length() const override { return wave->Length(); }
    void Seek(std::int64_t frame) override { wave->Seek(frame); }
    int Read(float* out, int frames) override { return wave->Read(out, frames); }

private:
    // Must stay declared before `wave`: it has to exist when the reader is made from it, and to
    // outlast it on destruction.
    std::vector<std::uint8_t> memory;
    std::unique_ptr<WaveReader> wave;
};

} // namespace

std::unique_ptr<WaveReader> OpenWave(const BankWave& wave)
{
    if (wave.format == BankWave::Format::Pcm16)
        return std::make_unique<PcmWave>(wave);
    return OpenEncodedSound(EncodedSound::Read(wave.data));
}

std::unique_ptr<WaveReader> OpenAudioFile(std::span<const std::uint8_t> file)
{
    return std::make_unique<FileWave>(MediaFile(file));
}

std::unique_ptr<WaveReader> OpenAudioFile(const std::filesystem::path& file)
{
    return std::make_unique<FileWave>(MediaFile(file));
}

} // namespace engine
