#pragma once

#include "engine/core/Object.h"
#include "engine/math/Math.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Pixels in memory: 8 bits each of red, green, blue and straight alpha, top row first.
struct Bitmap
{
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels;

    /// Reads PNG or JPEG; throws with the reason. Sizes are checked before memory is taken. Any thread.
    static Bitmap Decode(std::span<const std::uint8_t> file);
    std::vector<std::uint8_t> EncodePng() const;
    std::vector<std::uint8_t> EncodeJpeg(int quality = 90) const;
};

/// A picture on the graphics side. Small ones share pages of an atlas, so that they are drawn together.
class Texture : public Object
{
public:
    enum class Filter
    {
        Linear,
        Nearest
    };

    virtual int Width() const = 0;
    virtual int Height() const = 0;
    /// Whether it lies on the device in compressed blocks; see `PreparedTexture::Compress`.
    virtual bool IsCompressed() const = 0;

    static Own<Texture> Make(const Bitmap& bitmap, Filter filter = Filter::Linear);
    /// One that cameras draw into and whose pixels can be read back.
    static Own<Texture> MakeTarget(int width, int height, bool withStencil = false);
    /// A page of single bytes that is filled part by part; all 0 at first. For the distances to glyph edges.
    /// At most 2048 pixels wide and high.
    static Own<Texture> MakeDistances(int width, int height);
    /// Fills a part of such a page, whose upper left corner lies at (x, y) from the page's; top row first.
    virtual void UpdatePart(int x, int y, int width, int height, std::span<const std::uint8_t> rows) = 0;
    virtual Bitmap Read() const = 0;
    /// Replaces the pixels; the size must be the same. For movies and canvases that change every frame.
    virtual void Update(const Bitmap& bitmap) = 0;
};

/// A part of a texture with the borders that keep their size when it is stretched.
class Sprite : public Object
{
public:
    std::string name;
    Own<Texture> texture;
    Rect pixels;    ///< In the texture, from its upper left corner.
    float left = 0; ///< Borders for sliced images, in pixels.
    float bottom = 0;
    float right = 0;
    float top = 0;
    float pixelsPerUnit = 1; ///< Pixels per layout unit; pictures may be stored finer than they are shown.

    Vec2 NativeSize() const { return pixels.Size() / pixelsPerUnit; }
    /// Its place on the texture, as meshes want it.
    Rect Uv() const;

    /// The whole texture as a sprite.
    static Own<Sprite> Make(Own<Texture> texture, std::string name = {});
    /// A picture that ships with the app, by its name below `pictures/` without the ending; sprites of one
    /// name are shared while somebody holds them. A missing or broken file is logged, named, and gives the
    /// visible placeholder.
    static Own<Sprite> Load(std::string_view name);
    /// The same without a placeholder: empty if there is none.
    static Own<Sprite> TryLoad(std::string_view name);
};

} // namespace engine
