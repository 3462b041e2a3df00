/*
 * Turns PNG and JPEG files into four-byte pixels and back. Decode picks the library by the first
 * bytes, not by a file name, and checks the size against common limits before memory is taken for
 * the pixels. libpng's simplified interface reports failure by return value, libjpeg by a jump out
 * of its error handler; both end as a std::runtime_error for the caller. SizeOfPng reads just the
 * start of a file and needs no library.
 */
#include "engine/draw/PreparedTexture.h"

#include <jpeglib.h>
#include <png.h>

#include <array>
#include <csetjmp>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <stdexcept>

namespace engine {

namespace {

/// Larger pictures don't fit into a texture anyway.
constexpr unsigned MaxSide = 16384;
// At four bytes each this makes 256 MiB. 16384 x 4096 is just allowed; 16384 x 16384 is not,
// although each side is.
constexpr std::uint64_t MaxPixels = 64U << 20;

void CheckSize(std::uint64_t width, std::uint64_t height)
{
    if (width == 0 || height == 0 || width > MaxSide || height > MaxSide || width * height > MaxPixels)
        throw std::runtime_error("a picture of " + std::to_string(width) + " x " + std::to_string(height) +
                                 " pixels is not allowed");
}

Bitmap DecodePng(std::span<const std::uint8_t> file)
{
    struct Image : png_image
    {
        Image() : png_image{} { version = PNG_IMAGE_VERSION; }
        // Releases what libpng holds on each way out, also when CheckSize or the resize throws.
        ~Image() { png_image_free(this); }
    } image;
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size()))
        throw std::runtime_error(std::string("broken PNG: ") + image.message);
    CheckSize(image.width, image.height);
    // Reading the header has set the file's own format. This asks for four bytes a pixel instead,
    // and has to come before PNG_IMAGE_SIZE, which counts with it.
    image.format = PNG_FORMAT_RGBA;
    Bitmap bitmap{static_cast<int>(image.width), static_cast<int>(image.height), {}};
    bitmap.pixels.resize(PNG_IMAGE_SIZE(image));
    if (!png_image_finish_read(&image, nullptr, bitmap.pixels.data(), 0, nullptr))
        throw std::runtime_error(std::string("broken PNG: ") + image.message);
    return bitmap;
}

/// libjpeg reports errors through a function that must not return.
struct JpegErrors : jpeg_error_mgr
{
    std::jmp_buf jump;
    char text[JMSG_LENGTH_MAX] = "";

    JpegErrors()
    {
        // Fills in all the handlers, so the two replacements have to come after it.
        jpeg_std_error(this);
        error_exit = [](j_common_ptr info) {
            auto* self = static_cast<JpegErrors*>(info->err);
            self->format_message(info, self->text);
            // Goes back to the setjmp on this buffer, which must have run before the library can
            // report an error. The message is already in text by then.
            std::longjmp(self->jump, 1);
        };
        output_message = [](j_common_ptr) {};
    }
};

/// No object with a destructor may be made between `setjmp` and the last call of the library.
bool ReadJpeg(jpeg_decompress_struct& info, JpegErrors& errors, std::span<const std::uint8_t> file,
              Bitmap& bitmap)
{
    // Gives 0 at first. An error in one of the calls below comes back to this line with 1.
    if (setjmp(errors.jump))
        return false;
    jpeg_create_decompress(&info);
    jpeg_mem_src(&info, file.data(), file.size());
    jpeg_read_header(&info, TRUE);
    if (info.image_width > MaxSide || info.image_height > MaxSide ||
        std::uint64_t{info.image_width} * info.image_height > MaxPixels) {
        std::snprintf(errors.text, sizeof errors.text, "the picture is too large");
        return false;
    }
    // jpeg_read_header sets defaults and would overwrite this, while jpeg_start_decompress already
    // needs it. The output size read below is known only after the latter.
    info.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&info);
    bitmap.width = static_cast<int>(info.output_width);
    bitmap.height = static_cast<int>(info.output_height);
    const std::size_t stride = std::size_t{info.output_width} * 4;
    bitmap.pixels.resize(stride * info.output_height);
    while (info.output_scanline < info.output_height) {
        // The library raises output_scanline with each line it reads, which moves the row on and
        // ends the loop.
        JSAMPROW row = bitmap.pixels.data() + stride * info.output_scanline;
        jpeg_read_scanlines(&info, &row, 1);
    }
    jpeg_finish_decompress(&info);
    return true;
}

Bitmap DecodeJpeg(std::span<const std::uint8_t> file)
{
    Bitmap bitmap;
    // Made before info, which points to it, and so still there when ~Reader runs. As info starts
    // zeroed, destroying it does no harm even if creating it has failed.
    JpegErrors errors;
    struct Reader : jpeg_decompress_struct
    {
        ~Reader() { jpeg_destroy_decompress(this); }
    } info{};
    info.err = &errors;
    if (!ReadJpeg(info, errors, file, bitmap))
        throw std::runtime_error(std::string("broken JPEG: ") + errors.text);
    return bitmap;
}

bool StartsWith(std::span<const std::uint8_t> file, std::initializer_list<std::uint8_t> mark)
{
    // The file has to go on after the mark; the mark alone isn't enough.
    return file.size() > mark.size() && std::equal(mark.begin(), mark.end(), file.begin());
}

} // namespace

Bitmap Bitmap::Decode(std::span<const std::uint8_t> file)
{
    if (StartsWith(file, {0x89, 'P', 'N', 'G'}))
        return DecodePng(file);
    if (StartsWith(file, {0xFF, 0xD8}))
        return DecodeJpeg(file);
    throw std::runtime_error("neither PNG nor JPEG");
}

PictureSize SizeOfPng(const std::filesystem::path& path)
{
    // The mark, a length, and the first chunk: "IHDR" with both sizes.
    std::array<std::uint8_t, 24> start{};
    std::ifstream file(path, std::ios::binary);
    file.read(reinterpret_cast<char*>(start.data()), start.size());
    // A missing or short file and one of another kind give an empty size. A PNG whose size is out
    // of bounds throws below instead.
    if (!file || !StartsWith(start, {0x89, 'P', 'N', 'G'}) || std::memcmp(start.data() + 12, "IHDR", 4) != 0)
        return {};
    const auto number = [&start](std::size_t at) {
        // The highest byte comes first: 0, 0, 2, 128 gives 640. The wider type keeps the top byte
        // from being shifted into the sign of an int.
        return std::uint32_t{start[at]} << 24 | std::uint32_t{start[at + 1]} << 16 |
               std::uint32_t{start[at + 2]} << 8 | start[at + 3];
    };
    CheckSize(number(16), number(20));
    return {static_cast<int>(number(16)), static_cast<int>(number(20))};
}

std::vector<std::uint8_t> Bitmap::EncodePng() const
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    // An upper bound for these sizes and this format, so they must be set before. Writing changes
    // it to the bytes really used, to which the file is then cut.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::vector<std::uint8_t> file(size);
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, pixels.data(), 0, nullptr))
        throw std::runtime_error(std::string("cannot write a PNG: ") + image.message);
    file.resize(size);
    return file;
}

std::vector<std::uint8_t> Bitmap::EncodeJpeg(int quality) const
{
    JpegErrors errors;
    jpeg_compress_struct info{};
    info.err = &errors;
    unsigned char* buffer = nullptr;
    unsigned long size = 0;
    if (setjmp(errors.jump)) {
        jpeg_destroy_compress(&info);
        std::free(buffer);
        throw std::runtime_error(std::string("cannot write a JPEG: ") + errors.text);
    }
    jpeg_create_compress(&info);
    jpeg_mem_dest(&info, &buffer, &size);
    info.image_width = static_cast<JDIMENSION>(width);
    info.image_height = static_cast<JDIMENSION>(height);
    info.input_components = 4;
    // The fourth byte is skipped: transparency is dropped, not blended with a background.
    info.in_color_space = JCS_EXT_RGBX;
    // Needs the input colour space and sets a quality of its own, so it belongs after the one and
    // before jpeg_set_quality.
    jpeg_set_defaults(&info);
    jpeg_set_quality(&info, quality, TRUE);
    jpeg_start_compress(&info, TRUE);
    while (info.next_scanline < info.image_height) {
        auto* row =
            const_cast<JSAMPROW>(pixels.data() + std::size_t{info.next_scanline} * info.image_width * 4);
        jpeg_write_scanlines(&info, &row, 1);
    }
    jpeg_finish_compress(&info);
    jpeg_destroy_compress(&info);
    // The pointer and the size are final only after jpeg_finish_compress. The library leaves the
    // buffer to its caller, so it is copied and then freed.
    std::vector<std::uint8_t> file(buffer, buffer + size);
    std::free(buffer);
    return file;
}

} // namespace engine
