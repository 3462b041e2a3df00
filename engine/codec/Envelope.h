#pragma once

#include "engine/codec/Writer.h"

#include <memory>
#include <span>

namespace engine::codec {

/// How a document's bytes are wrapped. Readers accept all three, whichever the writer chose.
enum class Compression
{
    None,
    Lz4Block,      ///< One compressed block: what the game server and the master data use.
    Lz4BlockArray, ///< Blocks of a limited size, one after another: what the puzzle's stage files use.
};

/// Documents shorter than this stay plain: there is nothing to win.
constexpr std::size_t MinCompressedSize = 64;

/// Appends a document in its envelope.
void Wrap(Writer& out, std::span<const std::uint8_t> plain, Compression compression);

/// A document out of its envelope: a view into the wrapped bytes, or bytes of its own.
class Unwrapped
{
public:
    static constexpr std::size_t DefaultLimit = std::size_t{1} << 30;

    /// Throws `InvalidCompression` when a block is broken, or would grow beyond the limit.
    explicit Unwrapped(std::span<const std::uint8_t> wrapped, std::size_t limit = DefaultLimit);

    std::span<const std::uint8_t> View() const { return view; }

private:
    std::unique_ptr<std::uint8_t[]> own;
    std::span<const std::uint8_t> view;
};

} // namespace engine::codec
