#pragma once

#include "engine/draw/Texture.h"

#include <cstddef>
#include <filesystem>
#include <memory>

namespace engine {

/// Pixels as the device wants them: premultiplied, lowest row first.
struct DevicePixels
{
    int width = 0;
    int height = 0;
    bool isOpaque = false;                ///< No pixel lets anything through.
    std::unique_ptr<std::uint8_t[]> data; ///< Not cleared: whoever makes them sets each one.

    DevicePixels(int width, int height)
        : width(width), height(height),
          data(std::make_unique_for_overwrite<std::uint8_t[]>(static_cast<std::size_t>(width) *
                                                              static_cast<std::size_t>(height) * 4))
    {
    }
    std::uint8_t* At(int x, int y)
    {
        return data.get() +
               (static_cast<std::size_t>(y) * static_cast<std::size_t>(width) + static_cast<std::size_t>(x)) *
                   4;
    }
};

/// A picture that is ready for the device, with its smaller copies. It is made on any thread, so that many
/// pictures can come without holding up a frame: the main thread only hands the pixels over.
class PreparedTexture
{
public:
    /// Small ones go to the atlas unless `canShare` says no: large icons that come and go by the hundred
    /// would only make it grow, and moving it holds up a frame.
    explicit PreparedTexture(Bitmap bitmap, bool canShare = true);
    /// For opaque pictures of which many are kept: in blocks that take an eighth of the memory where the
    /// device knows them.
    static PreparedTexture Compress(const Bitmap& bitmap);
    /// Like `Texture::Make` with the picture.
    Own<Texture> Make() const;

private:
    friend class DeviceTexture;
    friend class TextureStore;
    PreparedTexture(int width, int height) : width(width), height(height) {}
    void MakeLevels(const Bitmap& bitmap);
    int width;
    int height;
    bool isForAtlas = false;
    std::shared_ptr<Bitmap> late;     ///< Then there are no levels yet.
    std::vector<DevicePixels> levels; ///< For the atlas with their padding.
    std::vector<std::uint8_t> blocks;
};

/// Where frames are drawn on demand only, most pictures are never seen. Late ones stay as they are until the
/// first frame that shows them. Called before there is a renderer.
void SetPicturesLate(bool areLate);

/// From a file; throws with the reason. The pixels of a large picture are read when the next frame is drawn,
/// those of a whole screen on several threads: what is never drawn costs nothing.
Own<Texture> LoadTexture(const std::filesystem::path& file);

struct PictureSize
{
    int width = 0;
    int height = 0;
};
/// From the first bytes of a file; 0 for anything but PNG.
PictureSize SizeOfPng(const std::filesystem::path& path);

/// Appends the DXT1 form.
void CompressBlocks(DevicePixels& pixels, std::vector<std::uint8_t>& blocks);

} // namespace engine
