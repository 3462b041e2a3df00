#pragma once

#include "engine/sound/SoundSource.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace engine {

class MediaFile;

/// Compressed sound as the packets of its codec, with the place of each: so any frame can be found exactly,
/// which the usual containers don't allow.
struct EncodedSound
{
    struct Packet
    {
        std::uint32_t size = 0;
        std::uint32_t frames = 0;
    };

    std::string codec; ///< "vorbis", "opus", "flac", "mp3" or "aac".
    int samplingRate = 0;
    int channels = 0;
    std::int64_t skip = 0; ///< Frames that the codec puts before the sound.
    std::int64_t frames = 0;
    std::span<const std::uint8_t> head;
    std::span<const std::uint8_t> data; ///< The packets, one after another.
    std::vector<Packet> packets;

    /// Written as one block, which `Read` looks into. Throws on what can't be.
    std::vector<std::uint8_t> Write() const;
    static EncodedSound Read(std::span<const std::uint8_t> block);

    /// Takes the packets out of an audio file; `memory` holds them from then on.
    static EncodedSound FromFile(const MediaFile& file, std::vector<std::uint8_t>& memory);
};

/// The data must outlive the reader.
std::unique_ptr<WaveReader> OpenEncodedSound(EncodedSound sound);

} // namespace engine
