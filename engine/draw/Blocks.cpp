/*
 * Compresses a picture of four bytes per pixel into DXT1 blocks of 4 x 4 pixels, row by row from
 * its row 0, and appends them to the caller's buffer.
 */
#include "engine/draw/Device.h"
#include "engine/draw/PreparedTexture.h"

#include <algorithm>
#include <array>
#include <cstring>

// Needs what stands above.
#define STB_DXT_IMPLEMENTATION
#define STB_DXT_STATIC
#include <stb/stb_dxt.h>

namespace engine {

void CompressBlocks(DevicePixels& pixels, std::vector<std::uint8_t>& blocks)
{
    constexpr int side = 4;
    constexpr std::size_t blockSize = 8;
    // Rounded up, so that a remainder gets a block of its own: a width of 5 gives (5 + 3) / 4 = 2
    // columns, and the second repeats pixel 4 in place of 5 to 7.
    const int columns = (pixels.width + side - 1) / side;
    const int rows = (pixels.height + side - 1) / side;
    const std::size_t before = blocks.size();
    blocks.resize(before + Device::BlocksSize(pixels.width, pixels.height));
    std::array<std::uint8_t, std::size_t{4} * side * side> block{};
    // Taken after the resize, which may move the buffer.
    std::uint8_t* out = blocks.data() + before;
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column, out += blockSize) {
            for (int i = 0; i < side * side; ++i) {
                // What lies beyond the edge isn't seen, but takes part in the choice of colours.
                const int x = std::min(column * side + i % side, pixels.width - 1);
                const int y = std::min(row * side + i / side, pixels.height - 1);
                std::memcpy(block.data() + std::ptrdiff_t{4} * i, pixels.At(x, y), 4);
            }
            stb_compress_dxt_block(out, block.data(), 0, STB_DXT_HIGHQUAL);
        }
    }
}

} // namespace engine
