/*
 * Answers the calls of `Device` without a driver and keeps nothing of what it is given except the
 * window's size. Making a texture or a program only counts up one shared number, and uploads,
 * copies, state changes and draws return at once. The size starts from the settings and follows
 * `ResizeWindow`. The class is local to this place, so others get it through `MakeNullDevice`, as
 * a plain `Device`.
 */
#include "engine/draw/Device.h"

namespace engine {

namespace {

/// Draws nothing: for tests of logic, and to measure what drawing costs besides the driver.
class NullDevice final : public Device
{
public:
    explicit NullDevice(const WindowSettings& settings)
        : size{static_cast<float>(settings.width), static_cast<float>(settings.height)}
    {
    }

    // Counts before it returns, so the first handle is 1 and not 0. Programs use the same counter:
    // after two textures, the first program is 3.
    Handle MakeTexture(const TextureShape&) override { return ++last; }
    Handle MakeCompressed(const TextureShape&, std::span<const std::uint8_t>) override { return ++last; }
    void DeleteTexture(Handle) override {}
    void Upload(Handle, int, int, int, int, int, int, const std::uint8_t*) override {}
    void MakeSmallerLevels(Handle) override {}
    void CopyLayers(Handle, Handle, const TextureShape&) override {}
    void CopyPart(Handle, int, int, int, Handle, int, int) override {}
    std::vector<std::uint8_t> ReadPixels(Handle, int width, int height) override
    {
        // The vector starts as zeros, four bytes for each pixel: 2 by 3 pixels give 24. Both
        // factors are widened first, so that the product isn't computed as an `int`.
        return std::vector<std::uint8_t>(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) *
                                         4);
    }
    // None of the three strings is read or changed: any source gives a new handle.
    Handle MakeProgram(const std::string&, const std::string&, std::string&) override { return ++last; }
    void DeleteProgram(Handle) override {}
    int FindUniform(Handle, const char*) override { return -1; }
    void SetTextureUnit(Handle, int, int) override {}
    void SetGeometry(std::span<const DeviceVertex>, std::span<const std::uint32_t>) override {}
    void SetRecords(std::span<const Record>) override {}
    void BeginTarget(Handle, int, int) override {}
    void DrawOnly(const Rect&) override {}
    void Clear(const Color*) override {}
    void UseProgram(Handle) override {}
    void SetUniform(int, int, const float*) override {}
    void UseTexture(int, Handle, bool) override {}
    void SetStencil(const Stencil&) override {}
    void SetBlend(bool, bool) override {}
    void Draw(std::uint32_t, std::uint32_t) override {}
    void CopyTarget(Handle, Handle, const Rect&) override {}
    void Present(Handle, int, int) override {}
    void SetVerticalSync(bool) override {}
    Vec2 WindowSize() const override { return size; }
    void ResizeWindow(int width, int height) override
    {
        size = {static_cast<float>(width), static_cast<float>(height)};
    }

private:
    Handle last = 0;
    Vec2 size;
};

} // namespace

std::unique_ptr<Device> MakeNullDevice(const WindowSettings& settings)
{
    return std::make_unique<NullDevice>(settings);
}

} // namespace engine
