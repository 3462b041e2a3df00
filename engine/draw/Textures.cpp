/*
 * Turns pictures in memory into textures on the device and keeps track of where each one lies. A
 * picture enters through Make or Load, becomes premultiplied rows with the bottom one first, and
 * ends in a padded place of the atlas, a texture of its own or compressed blocks. Late pictures
 * keep their bitmap until Ready, and files wait in the store until ReadFiles. The store and its
 * textures point at each other, and whichever goes first unhooks itself. A store must exist before
 * the makers of Texture are called, since they go through TextureStore::Get.
 */
#include "engine/draw/Textures.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Film.h"
#include "engine/io/Files.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <bit>
#include <cassert>
#include <cstring>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>

namespace engine {

namespace {

TextureStore* current = nullptr;
/// Pictures are prepared on any thread.
std::atomic<bool> arePicturesLate = false;

/// Gives whether all of them are opaque.
bool Premultiply(const std::uint8_t* from, std::uint8_t* to, int count)
{
    const std::size_t bytes = static_cast<std::size_t>(count) * 4;
    // Anding the pixels leaves 255 in the alpha byte only if each alpha is 255: 255 and 254 give
    // 254. The bytes stay in memory order, so index 3 is alpha on any machine.
    std::uint32_t common = ~0U;
    for (std::size_t i = 0; i < bytes; i += 4) {
        std::uint32_t pixel;
        std::memcpy(&pixel, from + i, 4);
        common &= pixel;
    }
    // As each row of a film, many times a second.
    if (std::bit_cast<std::array<std::uint8_t, 4>>(common)[3] == 255) {
        std::memcpy(to, from, bytes);
        return true;
    }
    for (int i = 0; i < count; ++i, from += 4, to += 4) {
        const unsigned alpha = from[3];
        // Adding 127 rounds to the nearest value: colour 200 at alpha 128 gives (25600 + 127) /
        // 255 = 100.
        for (int c = 0; c < 3; ++c)
            to[c] = static_cast<std::uint8_t>((from[c] * alpha + 127) / 255);
        to[3] = from[3];
    }
    return false;
}

/// With `padding`, the edges are repeated around the picture.
DevicePixels ToDevicePixels(const Bitmap& bitmap, int padding = 0)
{
    DevicePixels pixels(bitmap.width + 2 * padding, bitmap.height + 2 * padding);
    const std::size_t stride = static_cast<std::size_t>(bitmap.width) * 4;
    pixels.isOpaque = true;
    for (int y = 0; y < pixels.height; ++y) {
        // Turns the picture upside down, and the clamp repeats the outer rows. With height 4 and
        // padding 2, y = 0 to 2 take row 3 and y = 5 to 7 take row 0.
        const int fromRow = std::clamp(pixels.height - 1 - y - padding, 0, bitmap.height - 1);
        // The operator &= evaluates its right side even when the flag is already false, so the
        // remaining rows are still converted.
        pixels.isOpaque &= Premultiply(bitmap.pixels.data() + static_cast<std::size_t>(fromRow) * stride,
                                       pixels.At(padding, y), bitmap.width);
        // Comes after the row is premultiplied, as it copies finished pixels from its two ends.
        for (int x = 0; x < padding; ++x) {
            std::memcpy(pixels.At(x, y), pixels.At(padding, y), 4);
            std::memcpy(pixels.At(padding + bitmap.width + x, y), pixels.At(padding + bitmap.width - 1, y),
                        4);
        }
    }
    return pixels;
}

/// Each pixel is the mean of four.
DevicePixels Halve(DevicePixels& from)
{
    DevicePixels half(std::max(1, from.width / 2), std::max(1, from.height / 2));
    for (int y = 0; y < half.height; ++y) {
        for (int x = 0; x < half.width; ++x) {
            // The limits matter for a side of 1, where the same pixel counts twice. An odd last
            // column or row is left out: width 5 becomes 2, made of columns 0 to 3. As colours are
            // premultiplied, clear pixels add none to the mean.
            const int x1 = std::min(2 * x + 1, from.width - 1);
            const int y1 = std::min(2 * y + 1, from.height - 1);
            for (int c = 0; c < 4; ++c) {
                const int sum = from.At(2 * x, 2 * y)[c] + from.At(x1, 2 * y)[c] + from.At(2 * x, y1)[c] +
                                from.At(x1, y1)[c];
                half.At(x, y)[c] = static_cast<std::uint8_t>((sum + 2) / 4);
            }
        }
    }
    return half;
}

/// Does all the jobs, with the help of the pool's threads.
void DoTogether(std::size_t count, const std::function<void(std::size_t)>& job)
{
    struct Round
    {
        std::atomic<std::size_t> next = 0;
        std::atomic<std::size_t> done = 0;
    };
    const auto round = std::make_shared<Round>();
    // A helper that comes late finds nothing left, and doesn't touch what is gone by then.
    const auto work = [round, count, &job] {
        // The counter hands each index to one thread only. As done rises after a job has returned,
        // a job must keep its exceptions to itself, as TextureStore::Read does.
        for (std::size_t i = round->next++; i < count; i = round->next++) {
            job(i);
            ++round->done;
            round->done.notify_all();
        }
    };
    for (std::size_t i = 1; i < count; ++i)
        Loop::Get().RunOnPool(work);
    // The caller works too, so the jobs get finished even if no pool thread is free. With a count
    // of 0 nothing runs and nothing is waited for.
    work();
    for (std::size_t done = round->done; done < count; done = round->done)
        round->done.wait(done);
}

// The copying that follows relies on these sizes: a 2 x 3 picture must bring exactly 24 bytes.
void CheckPixels(const Bitmap& bitmap)
{
    const auto count = static_cast<std::size_t>(bitmap.width) * static_cast<std::size_t>(bitmap.height) * 4;
    if (bitmap.width <= 0 || bitmap.height <= 0 || bitmap.pixels.size() != count)
        throw std::invalid_argument("a picture's size and pixels don't match");
}

} // namespace

// DeviceTexture

DeviceTexture::DeviceTexture(TextureStore& store, int width, int height)
    : store(&store), width(width), height(height)
{
    // A plain pointer that owns nothing; through it the store can release textures that outlive
    // it.
    store.textures.push_back(this);
}

DeviceTexture::~DeviceTexture()
{
    if (!store)
        return;
    Release();
    std::erase(store->textures, this);
    std::erase(store->films, this);
}

// Gives back what the texture holds on the device and forgets late pixels and a pending file.
// Needs the store. Handles become 0 and home None, so a second call gives nothing back twice.
void DeviceTexture::Release()
{
    late = nullptr;
    file.clear();
    if (own)
        store->device.DeleteTexture(std::exchange(own, 0));
    if (plainCopy)
        store->device.DeleteTexture(std::exchange(plainCopy, 0));
    if (home == Home::Atlas)
        store->atlas.GiveBack(place);
    else if (home == Home::Distances)
        store->distances.GiveBack(place.layer);
    home = Home::None;
}

// Only smooth pictures that may share and are small enough go into the atlas. Of the others,
// smooth ones get smaller levels and those with Nearest do not.
void DeviceTexture::Bring(const Bitmap& bitmap)
{
    if (isSmooth && canShare && Atlas::Fits(width, height)) {
        PreparedTexture picture(width, height);
        picture.isForAtlas = true;
        picture.MakeLevels(bitmap);
        PutIntoAtlas(picture);
    } else {
        MakeOwn(bitmap, isSmooth, isSmooth);
    }
}

void DeviceTexture::PutIntoAtlas(const PreparedTexture& picture)
{
    place = store->atlas.Take(width, height);
    home = Home::Atlas;
    isOpaque = picture.levels.front().isOpaque;
    constexpr float side = Atlas::PageSide;
    // Offset and scale leave out the padding, so that ToDevice maps 0 to 1 onto the picture's own
    // pixels.
    uvOffset = Vec2{static_cast<float>(place.x), static_cast<float>(place.y)} / side;
    uvScale = Vec2{static_cast<float>(width), static_cast<float>(height)} / side;

    constexpr int padding = Atlas::Padding;
    for (int level = 0; level < Atlas::Levels; ++level) {
        const DevicePixels& pixels = picture.levels[static_cast<std::size_t>(level)];
        // The padding lies around the place, so the upload starts before it. The position halves
        // with the level: a corner at 64 lies at 32 on level 1 and at 16 on level 2.
        store->device.Upload(store->atlas.Texture(), level, place.layer, (place.x - padding) >> level,
                             (place.y - padding) >> level, pixels.width, pixels.height, pixels.data.get());
    }
}

// Meant for fresh textures, from Make and ReadFiles: uvOffset and uvScale keep their defaults,
// which show the whole texture.
void DeviceTexture::MakeOwn(const PreparedTexture& picture)
{
    Device::TextureShape shape{width, height};
    shape.levels = static_cast<int>(picture.levels.size());
    own = store->device.MakeTexture(shape);
    home = Home::Own;
    isOpaque = picture.levels.front().isOpaque;
    hasSmallerLevels = shape.levels > 1;
    for (int level = 0; level < shape.levels; ++level) {
        const DevicePixels& pixels = picture.levels[static_cast<std::size_t>(level)];
        store->device.Upload(own, level, 0, 0, 0, pixels.width, pixels.height, pixels.data.get());
    }
}

void DeviceTexture::MakeOwn(const Bitmap& bitmap, bool smooth, bool withSmallerLevels)
{
    isSmooth = smooth;
    hasSmallerLevels = withSmallerLevels;
    Device::TextureShape shape{width, height};
    shape.isSmooth = smooth;
    // The levels go down to 1 x 1: 256 x 100 gives bit_width(256) = 9 of them.
    if (withSmallerLevels)
        shape.levels = std::bit_width(static_cast<unsigned>(std::max(width, height)));
    own = store->device.MakeTexture(shape);
    home = Home::Own;
    // Update may come here from a place in the atlas, whose offset and scale no longer hold.
    uvOffset = {};
    uvScale = {1, 1};
    const DevicePixels pixels = ToDevicePixels(bitmap);
    isOpaque = pixels.isOpaque;
    store->device.Upload(own, 0, 0, 0, 0, width, height, pixels.data.get());
    if (withSmallerLevels)
        store->device.MakeSmallerLevels(own);
}

void DeviceTexture::Update(const Bitmap& bitmap)
{
    CheckPixels(bitmap);
    if (bitmap.width != width || bitmap.height != height)
        throw std::invalid_argument("a texture can't change its size");
    // Finishes the loading first; otherwise home would still be None and the call would throw
    // below.
    if (!file.empty())
        store->ReadFiles();
    MarkChanged();
    if (late) {
        // The bitmap may be shared with a PreparedTexture and other textures made from it. Then it
        // stays as it is and this texture gets its own.
        if (late.use_count() > 1)
            late = std::make_shared<Bitmap>();
        *late = bitmap; // The pictures of a film follow each other in the same memory.
        return;
    }
    if (home != Home::Atlas && home != Home::Own)
        throw std::logic_error("only textures made of a picture can be given another one");
    const bool wasOpaque = isOpaque;
    if (IsInAtlas() || hasSmallerLevels) {
        // What changes as a whole does so often: then the copies for shrinking cost more than they are worth.
        Release();
        // Later updates find a texture without smaller levels and only upload. The old handles are
        // deleted by now, which those who keep them learn from Moves.
        MakeOwn(bitmap, isSmooth, false);
        ++moves;
    } else {
        const DevicePixels pixels = ToDevicePixels(bitmap);
        isOpaque = pixels.isOpaque;
        store->device.Upload(own, 0, 0, 0, 0, width, height, pixels.data.get());
    }
    if (isOpaque != wasOpaque)
        DrawOrder::MarkChanged(); // What lies behind it may be seen now, or no longer.
}

void DeviceTexture::Follow(Delegate<const Bitmap*()> next)
{
    // Enters the list once; a later call only swaps the source.
    if (store && !film)
        store->films.push_back(this);
    film = std::move(next);
}

void DeviceTexture::UpdatePart(int x, int y, int partWidth, int partHeight,
                               std::span<const std::uint8_t> rows)
{
    const std::size_t size = static_cast<std::size_t>(partWidth) * static_cast<std::size_t>(partHeight);
    if (x < 0 || y < 0 || partWidth < 0 || partHeight < 0 || x + partWidth > width ||
        y + partHeight > height || rows.size() < size)
        throw std::invalid_argument("a part doesn't fit its page");
    if (home != Home::Distances)
        throw std::logic_error("only pages of distances are filled part by part");
    // Rows come top first but go to the device bottom first, and the position turns with them: on
    // a page 100 high, a part 20 high at y = 10 is uploaded at 100 - 10 - 20 = 70.
    std::vector<std::uint8_t> flipped(size);
    const auto stride = static_cast<std::ptrdiff_t>(partWidth);
    for (std::ptrdiff_t row = 0; row < partHeight; ++row)
        std::copy_n(rows.begin() + row * stride, stride, flipped.begin() + (partHeight - 1 - row) * stride);
    store->device.Upload(store->distances.Texture(), 0, place.layer, x, height - y - partHeight, partWidth,
                         partHeight, flipped.data());
}

Device::Handle DeviceTexture::Plain()
{
    // A late picture has no place yet, so it is brought first. Outside the atlas, or once the
    // store is gone, own is the answer, in the latter case 0.
    Ready();
    if (!store || home != Home::Atlas)
        return own;
    // Made at the first call and kept until Release. Only level 0 is copied, without the padding.
    if (!plainCopy) {
        plainCopy = store->device.MakeTexture({width, height});
        store->device.CopyPart(store->atlas.Texture(), place.layer, place.x, place.y, plainCopy, width,
                               height);
    }
    return plainCopy;
}

Bitmap DeviceTexture::Read() const
{
    if (home != Home::Target)
        throw std::logic_error("only textures that cameras draw into can be read");
    Bitmap bitmap{width, height, {}};
    const std::size_t stride = static_cast<std::size_t>(width) * 4;
    bitmap.pixels.resize(stride * static_cast<std::size_t>(height));
    const auto pixels = store->device.ReadPixels(own, width, height);
    for (int y = 0; y < height; ++y) {
        const std::uint8_t* from = pixels.data() + stride * static_cast<std::size_t>(height - 1 - y);
        std::uint8_t* to = bitmap.pixels.data() + stride * static_cast<std::size_t>(y);
        for (int x = 0; x < width; ++x, from += 4, to += 4) {
            // Undoes the premultiplying, with half of alpha added for rounding: 100 at alpha 128
            // gives (25500 + 64) / 128 = 199. A colour above its alpha, such as 101 at 100, would
            // give 258 and is held at 255.
            const unsigned alpha = from[3];
            for (int c = 0; c < 3; ++c)
                to[c] = static_cast<std::uint8_t>(alpha ? std::min(255U, (from[c] * 255U + alpha / 2) / alpha)
                                                        : 0);
            to[3] = from[3];
        }
    }
    return bitmap;
}

// TextureStore

TextureStore::TextureStore(Device& device) : device(device), atlas(device), distances(device)
{
    assert(!current);
    current = this;
}

TextureStore::~TextureStore()
{
    // Release needs the device, so it comes before the pointer is cleared. The atlas and the
    // distances are members and outlive this body, so they can still take places back.
    for (DeviceTexture* texture : textures) {
        texture->Release();
        texture->store = nullptr;
    }
    device.DeleteTexture(white);
    current = nullptr;
}

Device::Handle TextureStore::White()
{
    if (!white) {
        constexpr std::uint8_t pixel[4] = {255, 255, 255, 255};
        white = device.MakeTexture({1, 1});
        device.Upload(white, 0, 0, 0, 0, 1, 1, pixel);
    }
    return white;
}

TextureStore& TextureStore::Get()
{
    if (!current)
        throw std::logic_error("pictures need a renderer");
    return *current;
}

Own<DeviceTexture> TextureStore::Make(const Bitmap& bitmap, Texture::Filter filter)
{
    CheckPixels(bitmap);
    auto texture = New<DeviceTexture>(*this, bitmap.width, bitmap.height);
    texture->isSmooth = filter == Texture::Filter::Linear;
    if (arePicturesLate)
        texture->late = std::make_shared<Bitmap>(bitmap);
    else
        texture->Bring(bitmap);
    return texture;
}

Own<DeviceTexture> TextureStore::Make(const PreparedTexture& picture, int width, int height)
{
    auto texture = New<DeviceTexture>(*this, width, height);
    // The bitmap is shared, not copied. What was decided about the atlas travels along in
    // canShare, for Bring to follow later.
    if (picture.late) {
        texture->late = picture.late;
        texture->canShare = picture.isForAtlas;
        return texture;
    }
    Device::TextureShape shape{width, height};
    shape.levels = static_cast<int>(picture.levels.size());
    // MakeCompressed gives 0 where the hardware doesn't know the blocks; then the plain levels,
    // which Compress keeps beside them, are used.
    if (!picture.blocks.empty() && (texture->own = device.MakeCompressed(shape, picture.blocks))) {
        texture->home = DeviceTexture::Home::Compressed;
        texture->isOpaque = true;
    } else if (picture.isForAtlas) {
        texture->PutIntoAtlas(picture);
    } else {
        texture->MakeOwn(picture);
    }
    return texture;
}

Own<DeviceTexture> TextureStore::Load(const std::filesystem::path& file, PictureSize size)
{
    auto texture = New<DeviceTexture>(*this, size.width, size.height);
    texture->file = file;
    waiting.emplace_back(texture.Get());
    return texture;
}

/// What turns out to be broken is seen at once.
PreparedTexture TextureStore::Read(const DeviceTexture& texture)
{
    // Runs on several threads at once, so it only decodes and builds levels and leaves the device
    // to ReadFiles. A file that is broken or has another size than promised gives a picture of one
    // colour in the promised size.
    PreparedTexture picture(texture.width, texture.height);
    try {
        const Bitmap bitmap = Bitmap::Decode(ReadFile(texture.file));
        if (bitmap.width != texture.width || bitmap.height != texture.height)
            throw std::runtime_error("it has changed its size");
        picture.MakeLevels(bitmap);
    } catch (const std::exception& e) {
        LogError("the picture " + texture.file.string() + ": " + e.what());
        Bitmap visible{texture.width, texture.height, {}};
        for (int i = 0; i < texture.width * texture.height; ++i)
            visible.pixels.insert(visible.pixels.end(), {255, 88, 253, 255});
        picture.MakeLevels(visible);
    }
    return picture;
}

void TextureStore::ReadFiles()
{
    constexpr std::size_t AtOnce = 4; // Each takes some thirty megabytes while it is read.
    while (!waiting.empty()) {
        std::vector<Ref<DeviceTexture>> next;
        // Takes groups from the back: ten files go as 4, 4 and 2. Entries that are empty or whose
        // file is no longer pending are dropped.
        for (; !waiting.empty() && next.size() < AtOnce; waiting.pop_back()) {
            if (waiting.back() && !waiting.back()->file.empty())
                next.push_back(waiting.back());
        }
        std::vector<std::optional<PreparedTexture>> pictures(next.size());
        DoTogether(next.size(), [&](std::size_t i) { pictures[i] = Read(*next[i]); });
        for (std::size_t i = 0; i < next.size(); ++i) {
            // The calling thread uploads once the group is decoded. An empty file marks the
            // texture as read.
            next[i]->file.clear();
            next[i]->MakeOwn(*pictures[i]);
        }
    }
}

bool TextureStore::ShowFilms(const std::function<bool(const DeviceTexture&)>& isSeen)
{
    bool isAnyNew = false;
    for (DeviceTexture* texture : films) {
        // A film out of sight isn't even asked for its next picture; null means that there is
        // nothing new.
        const Bitmap* picture = isSeen(*texture) ? texture->film() : nullptr;
        if (!picture)
            continue;
        texture->Update(*picture);
        isAnyNew = true;
    }
    return isAnyNew;
}

Own<DeviceTexture> TextureStore::MakeTarget(int width, int height, bool hasStencil)
{
    if (width <= 0 || height <= 0 || width > 8192 || height > 8192)
        throw std::invalid_argument("a target of " + std::to_string(width) + " x " + std::to_string(height) +
                                    " pixels is not possible");
    auto texture = New<DeviceTexture>(*this, width, height);
    Device::TextureShape shape{width, height};
    shape.isTarget = true;
    shape.hasStencil = hasStencil;
    texture->own = device.MakeTexture(shape);
    texture->home = DeviceTexture::Home::Target;
    return texture;
}

Own<DeviceTexture> TextureStore::MakeDistances(int width, int height)
{
    constexpr int side = DistancePages::PageSide;
    if (width <= 0 || height <= 0 || width > side || height > side)
        throw std::invalid_argument("a page of distances has at most " + std::to_string(side) +
                                    " pixels a side");
    auto texture = New<DeviceTexture>(*this, width, height);
    texture->place.layer = distances.Take();
    texture->home = DeviceTexture::Home::Distances;
    // The page takes a whole layer but uses only a corner of it: a width of 512 on a side of 2048
    // gives 0.25.
    texture->uvScale = Vec2{static_cast<float>(width), static_cast<float>(height)} / side;
    // The layer may still hold a page that was given back, so it is overwritten with 0. This needs
    // home to be set, as UpdatePart refuses other textures.
    const std::vector<std::uint8_t> empty(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    texture->UpdatePart(0, 0, width, height, empty);
    return texture;
}

// PreparedTexture

PreparedTexture::PreparedTexture(Bitmap bitmap, bool canShare)
    : width(bitmap.width), height(bitmap.height), isForAtlas(canShare && Atlas::Fits(width, height))
{
    // Members are initialised in the order of their declaration, so width and height must be
    // declared before isForAtlas, which is computed from them.
    CheckPixels(bitmap);
    if (arePicturesLate)
        late = std::make_shared<Bitmap>(std::move(bitmap));
    else
        MakeLevels(bitmap);
}

void PreparedTexture::MakeLevels(const Bitmap& bitmap)
{
    // The atlas has a fixed number of levels. Otherwise they go down to 1 x 1: 300 x 20 gives 9,
    // with widths 300, 150, 75, 37, 18, 9, 4, 2 and 1.
    const int count =
        isForAtlas ? Atlas::Levels : std::bit_width(static_cast<unsigned>(std::max(width, height)));
    levels.push_back(ToDevicePixels(bitmap, isForAtlas ? Atlas::Padding : 0));
    while (static_cast<int>(levels.size()) < count)
        levels.push_back(Halve(levels.back()));
}

PreparedTexture PreparedTexture::Compress(const Bitmap& bitmap)
{
    CheckPixels(bitmap);
    PreparedTexture picture(bitmap.width, bitmap.height);
    picture.levels.push_back(ToDevicePixels(bitmap));
    while (picture.levels.back().width > 1 || picture.levels.back().height > 1)
        picture.levels.push_back(Halve(picture.levels.back()));
    // The blocks of all levels share one array, largest level first, the order in which
    // MakeCompressed cuts them apart.
    for (DevicePixels& level : picture.levels)
        CompressBlocks(level, picture.blocks);
    return picture;
}

// Counts for pictures made afterwards; those already late stay so until they are brought or
// dropped.
void SetPicturesLate(bool areLate)
{
    arePicturesLate = areLate;
}

Own<Texture> PreparedTexture::Make() const
{
    return TextureStore::Get().Make(*this, width, height);
}

// Texture

void ShowFilm(Texture& texture, Delegate<const Bitmap*()> next)
{
    // Relies on the texture being a DeviceTexture, as those from the makers here are.
    static_cast<DeviceTexture&>(texture).Follow(std::move(next));
}

Own<Texture> Texture::Make(const Bitmap& bitmap, Filter filter)
{
    return TextureStore::Get().Make(bitmap, filter);
}

Own<Texture> LoadTexture(const std::filesystem::path& file)
{
    // Pictures for the atlas, and files for which SizeOfPng gives a width of 0, are decoded now,
    // and a broken one throws here. Larger ones wait for ReadFiles, where a broken one becomes a
    // placeholder.
    const PictureSize size = SizeOfPng(file);
    if (size.width == 0 || Atlas::Fits(size.width, size.height))
        return TextureStore::Get().Make(Bitmap::Decode(ReadFile(file)), Texture::Filter::Linear);
    return TextureStore::Get().Load(file, size);
}

Own<Texture> Texture::MakeDistances(int width, int height)
{
    return TextureStore::Get().MakeDistances(width, height);
}

Own<Texture> Texture::MakeTarget(int width, int height, bool withStencil)
{
    return TextureStore::Get().MakeTarget(width, height, withStencil);
}

} // namespace engine
