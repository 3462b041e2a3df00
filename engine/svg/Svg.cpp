/*
 * Turns SVG text into straight RGBA pixels. Each public function parses the text anew into a
 * handle, and SizeOf checks that it has a usable size before anything is drawn. Draw then renders
 * the wanted part onto a cairo surface, and Copy converts that surface row by row into the bitmap.
 * Failures surface as std::runtime_error, while the smart pointers free the library objects on
 * every way out.
 */
#include "engine/svg/Svg.h"

#include <librsvg/rsvg.h>

#include <cmath>
#include <cstring>
#include <memory>
#include <stdexcept>
#include <string>

namespace engine {

namespace {

struct Release
{
    void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
    void operator()(GFile* file) const { g_object_unref(file); }
    void operator()(GInputStream* stream) const { g_object_unref(stream); }
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* context) const { cairo_destroy(context); }
};
using Handle = std::unique_ptr<RsvgHandle, Release>;

// Takes over the error. The message is copied first, since clearing the error frees it.
[[noreturn]] void Fail(GError* error)
{
    const std::string reason = error ? error->message : "unknown reason";
    g_clear_error(&error);
    throw std::runtime_error("broken SVG: " + reason);
}

// The stream reads the caller's bytes in place, without a copy. That holds because the handle is
// read to the end before this returns. The base file is what relative references in the text are
// resolved against.
Handle Parse(std::string_view svg, const std::filesystem::path& file = {})
{
    const std::unique_ptr<GFile, Release> base(
        file.empty() ? nullptr : g_file_new_for_path(std::filesystem::absolute(file).c_str()));
    const std::unique_ptr<GInputStream, Release> stream(
        g_memory_input_stream_new_from_data(svg.data(), static_cast<gssize>(svg.size()), nullptr));
    GError* error = nullptr;
    Handle handle(
        rsvg_handle_new_from_stream_sync(stream.get(), base.get(), RSVG_HANDLE_FLAGS_NONE, nullptr, &error));
    if (!handle)
        Fail(error);
    return handle;
}

Vec2 SizeOf(RsvgHandle* handle)
{
    double width = 0;
    double height = 0;
    if (!rsvg_handle_get_intrinsic_size_in_pixels(handle, &width, &height) || width <= 0 || height <= 0)
        throw std::runtime_error("broken SVG: it needs a width and a height");
    return {static_cast<float>(width), static_cast<float>(height)};
}

/// The drawing library stores premultiplied pixels as words of alpha, red, green, blue.
void Copy(const std::uint8_t* from, std::uint8_t* to, int count)
{
    for (int i = 0; i < count; ++i, from += 4, to += 4) {
        std::uint32_t word = 0;
        std::memcpy(&word, from, 4);
        const std::uint32_t alpha = word >> 24;
        const auto straight = [&](int shift) {
            // Rounds to nearest: a premultiplied 64 at alpha 128 gives (64 * 255 + 64) / 128 =
            // 128. Alpha 0 has no colour to recover and would divide by zero.
            return static_cast<std::uint8_t>(alpha ? ((word >> shift & 255) * 255 + alpha / 2) / alpha : 0);
        };
        to[0] = straight(16);
        to[1] = straight(8);
        to[2] = straight(0);
        to[3] = static_cast<std::uint8_t>(alpha);
    }
}

Bitmap Draw(RsvgHandle* handle, const Rect& part, float pixelsPerUnit)
{
    const Vec2 units = SizeOf(handle);
    Bitmap bitmap{static_cast<int>(std::lround(part.width * pixelsPerUnit)),
                  static_cast<int>(std::lround(part.height * pixelsPerUnit)),
                  {}};
    if (bitmap.width < 1 || bitmap.height < 1 || bitmap.width > 8192 || bitmap.height > 8192)
        throw std::runtime_error("an SVG of this size can't be drawn");

    const std::unique_ptr<cairo_surface_t, Release> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, bitmap.width, bitmap.height));
    const std::unique_ptr<cairo_t, Release> context(cairo_create(surface.get()));
    // Scales by the rounded size instead of pixelsPerUnit, so that the part fills the bitmap
    // exactly: 10.3 units at 2 pixels each become 21 pixels, and the scale 21 / 10.3.
    cairo_scale(context.get(), bitmap.width / static_cast<double>(part.width),
                bitmap.height / static_cast<double>(part.height));
    // Shifts the whole picture so that the part's corner lands on the origin; the surface cuts off
    // the rest.
    const RsvgRectangle whole{-part.x, -part.y, units.x, units.y};
    GError* error = nullptr;
    if (!rsvg_handle_render_document(handle, context.get(), &whole, &error))
        Fail(error);

    // Cairo may still hold back drawing; its pixels may be read directly only after a flush.
    cairo_surface_flush(surface.get());
    const std::uint8_t* pixels = cairo_image_surface_get_data(surface.get());
    const int stride = cairo_image_surface_get_stride(surface.get());
    const std::size_t rowSize = static_cast<std::size_t>(bitmap.width) * 4;
    bitmap.pixels.resize(rowSize * static_cast<std::size_t>(bitmap.height));
    // Rows on the surface may be padded, so source and target advance by different widths.
    for (int y = 0; y < bitmap.height; ++y)
        Copy(pixels + static_cast<std::ptrdiff_t>(y) * stride,
             bitmap.pixels.data() + static_cast<std::size_t>(y) * rowSize, bitmap.width);
    return bitmap;
}

} // namespace

Vec2 SvgSize(std::string_view svg)
{
    return SizeOf(Parse(svg).get());
}

Bitmap DrawSvg(std::string_view svg, float pixelsPerUnit, const std::filesystem::path& file)
{
    const Handle handle = Parse(svg, file);
    const Vec2 size = SizeOf(handle.get());
    return Draw(handle.get(), {0, 0, size.x, size.y}, pixelsPerUnit);
}

Bitmap DrawSvgPart(std::string_view svg, const Rect& part, int width)
{
    // The width fixes the scale for both directions: a part of 200 by 100 units at width 50 gets
    // 0.25 pixels per unit and becomes 25 pixels high.
    return Draw(Parse(svg).get(), part, static_cast<float>(width) / part.width);
}

} // namespace engine
