#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>
#include <vector>

namespace engine {

struct BankWave;

/// Frames that are asked for at once, as a rule. Taking memory later would hold up the sound.
inline constexpr std::size_t UsualRead = 2048;

/// Gives samples one after another: a wave, a cue, a movie's sound. The mixer reads it on its own thread.
class SoundSource
{
public:
    virtual ~SoundSource() = default;
    virtual int SamplingRate() const = 0;
    /// Fills interleaved stereo and tells how many frames there were; fewer than asked means the end.
    virtual int Read(float* out, int frames) = 0;
};

/// Samples that can be read from any place, exact to the frame.
class WaveReader : public SoundSource
{
public:
    virtual std::int64_t Length() const = 0; ///< In frames.
    virtual void Seek(std::int64_t frame) = 0;
};

/// Throws with the reason when the data can't be decoded. The data must outlive the reader.
std::unique_ptr<WaveReader> OpenWave(const BankWave& wave);
/// A whole audio file of any common kind, or a movie's sound. What is needed of it is copied.
std::unique_ptr<WaveReader> OpenAudioFile(std::span<const std::uint8_t> file);
std::unique_ptr<WaveReader> OpenAudioFile(const std::filesystem::path& file);

} // namespace engine
