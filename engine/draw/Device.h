#pragma once

#include "engine/math/Math.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine {

/// What the common shader makes of a triangle.
enum class Paint : std::uint8_t
{
    Color, ///< The vertices' colour.
    Atlas, ///< A picture from the atlas.
    Own,   ///< A picture with a texture of its own.
    Box,   ///< A rounded box; the record tells how it looks.
    Glyph, ///< Distances to a letter's edge; the record gives the style.
    Fill,  ///< What a box has within its frame: the record's gradient.
    Even,  ///< Like `Own`, shrunk alike everywhere: the layer tells which of the smaller copies serves.
};

/// A corner as the graphics hardware gets it, in the world.
struct DeviceVertex
{
    float x, y;
    float u, v;
    std::int16_t s, t; ///< Place in the whole graphic: the range stands for -4 to 4 times its size.
    std::uint8_t color[4];
    std::uint8_t paint;
    std::uint8_t layer;    ///< Page of the atlas; or the texture's level, in sixteenths.
    std::uint16_t record;  ///< Further data of the run, by its place among the records.
    std::uint16_t clip;    ///< The record of what clips it; 0: nothing.
    std::uint16_t opacity; ///< 0 to 65535.
};
static_assert(sizeof(DeviceVertex) == 32);

/// Data that all corners of a run share. The shaders read floats, halves and colours from it, as the paint
/// demands.
struct Record
{
    std::uint32_t words[16] = {};
    bool operator==(const Record&) const = default;
};

/// How a draw treats the stencil: it is drawn where `(reference & readMask) compare (stencil & readMask)`.
struct Stencil
{
    enum class Compare : std::uint8_t
    {
        Off,
        Never,
        Less,
        Equal,
        LessEqual,
        Greater,
        NotEqual,
        GreaterEqual,
        Always
    };
    enum class Operation : std::uint8_t
    {
        Keep,
        Zero,
        Replace,
        Increment,
        Decrement,
        Invert,
        IncrementWrap,
        DecrementWrap
    };
    Compare compare = Compare::Off;
    Operation operation = Operation::Keep;
    std::uint8_t reference = 0;
    std::uint8_t readMask = 255;
    std::uint8_t writeMask = 255;
    bool operator==(const Stencil&) const = default;
};

/// The little that drawing needs of the graphics hardware. Behind it stands OpenGL ES or, for tests of logic,
/// nothing. All calls belong to the main thread.
class Device
{
public:
    virtual ~Device() = default;

    /// Names a thing on the device; 0 is none.
    using Handle = unsigned;

    struct TextureShape
    {
        int width = 0;
        int height = 0;
        int layers = 0; ///< 0: a plain texture; else an array.
        int levels = 1; ///< Ever smaller copies for shrinking, the full picture among them.
        bool isSmooth = true;
        bool isSingle = false; ///< One byte for each pixel instead of four.
        bool isTarget = false;
        bool hasStencil = false;
    };
    virtual Handle MakeTexture(const TextureShape& shape) = 0;
    /// What a level takes in DXT1 blocks: 8 bytes for each 4 x 4 pixels.
    static constexpr std::size_t BlocksSize(int width, int height)
    {
        return static_cast<std::size_t>((width + 3) / 4) * static_cast<std::size_t>((height + 3) / 4) * 8;
    }
    /// A plain texture of DXT1 blocks, all levels one after another, lowest rows first; 0 if the device
    /// doesn't know them.
    virtual Handle MakeCompressed(const TextureShape& shape, std::span<const std::uint8_t> blocks) = 0;
    virtual void DeleteTexture(Handle texture) = 0;
    /// Pixels with premultiplied alpha, or single bytes; lowest row first.
    virtual void Upload(Handle texture, int level, int layer, int x, int y, int width, int height,
                        const std::uint8_t* pixels) = 0;
    virtual void MakeSmallerLevels(Handle texture) = 0;
    /// Copies the first layers of one array to another.
    virtual void CopyLayers(Handle from, Handle to, const TextureShape& fromShape) = 0;
    /// Copies a part of an array's layer over a whole plain texture.
    virtual void CopyPart(Handle from, int layer, int x, int y, Handle to, int width, int height) = 0;
    /// The same form as in `Upload`.
    virtual std::vector<std::uint8_t> ReadPixels(Handle target, int width, int height) = 0;

    /// Gives 0 and says why if it doesn't compile.
    virtual Handle MakeProgram(const std::string& vertexSource, const std::string& fragmentSource,
                               std::string& error) = 0;
    virtual void DeleteProgram(Handle program) = 0;
    /// -1 if the program doesn't use it.
    virtual int FindUniform(Handle program, const char* name) = 0;

    /// Replaces what the following draws take their triangles from.
    virtual void SetGeometry(std::span<const DeviceVertex> vertices,
                             std::span<const std::uint32_t> indices) = 0;
    virtual void SetRecords(std::span<const Record> records) = 0;

    virtual void BeginTarget(Handle target, int width, int height) = 0;
    /// In whole pixels. Leaves the rest of the target as it is, until the next one begins.
    virtual void DrawOnly(const Rect& part) = 0;
    virtual void Clear(const Color* color) = 0; ///< The stencil, and the picture if a colour is given.
    virtual void UseProgram(Handle program) = 0;
    virtual void SetUniform(int location, int components, const float* values) = 0;
    /// Tells a program, once, from which unit one of its textures comes.
    virtual void SetTextureUnit(Handle program, int location, int unit) = 0;
    virtual void UseTexture(int unit, Handle texture, bool isArray) = 0;
    virtual void SetStencil(const Stencil& stencil) = 0;
    virtual void SetBlend(bool blends, bool writesColor) = 0;
    virtual void Draw(std::uint32_t firstIndex, std::uint32_t indexCount) = 0;

    /// Copies the same part, in whole pixels, of one target to another of its size.
    virtual void CopyTarget(Handle from, Handle to, const Rect& part) = 0;
    /// Shows a target in the window.
    virtual void Present(Handle target, int width, int height) = 0;
    virtual void SetVerticalSync(bool on) = 0;
    /// The window's size in pixels; the wanted one for a device without a window.
    virtual Vec2 WindowSize() const = 0;
    virtual void ResizeWindow(int width, int height) = 0;
};

/// Units on which the common shader expects its textures; those of materials follow. One is for filling
/// textures: a material may make its second picture when its first one is in place.
enum TextureUnit
{
    AtlasUnit,
    DistanceUnit,
    MainUnit,
    RecordUnit,
    EditingUnit,
    FirstMaterialUnit
};

struct WindowSettings
{
    std::string title;
    int width = 1600;
    int height = 900;
    bool isHeadless = false;
};
/// Throws with the reason.
std::unique_ptr<Device> MakeGlDevice(const WindowSettings& settings);
std::unique_ptr<Device> MakeNullDevice(const WindowSettings& settings);

} // namespace engine
