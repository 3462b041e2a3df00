#pragma once

#include "engine/io/Files.h"

#include <cstdint>

namespace k7n {

enum class CompressionType : std::int32_t
{
    Deflate = 1,
    LZMA = 2
};

/// Unpacks what the asset server sends. No file may become larger than `MaxSize`: whoever sends one isn't the
/// asset server.
class CompressionManager
{
public:
    static constexpr std::size_t MaxSize = 512U << 20;

    /// These throw when the bytes are damaged.
    static engine::Bytes DecompressLZMABytes(const engine::Bytes& lzma_bytes);
    static engine::Bytes DecompressTableBytes(const engine::Bytes& bytes) { return DecompressDeflate(bytes); }
    static engine::Bytes DecompressDeflate(const engine::Bytes& data);
    /// Damaged bytes are logged and given back as they are; so is what has another type than `Deflate`.
    static engine::Bytes Decompress(CompressionType type, const engine::Bytes& data);
};

} // namespace k7n
