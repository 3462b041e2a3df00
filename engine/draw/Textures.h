#pragma once

#include "engine/core/Delegate.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/PreparedTexture.h"
#include "engine/draw/Texture.h"

#include <functional>
#include <memory>
#include <utility>

namespace engine {

class TextureStore;

/// A picture on the device: a place in the atlas, or a texture of its own. Late ones get it when they are
/// first drawn.
class DeviceTexture final : public Texture
{
public:
    DeviceTexture(TextureStore& store, int width, int height);
    ~DeviceTexture() override;

    int Width() const override { return width; }
    int Height() const override { return height; }
    Bitmap Read() const override;
    void Update(const Bitmap& bitmap) override;
    void UpdatePart(int x, int y, int width, int height, std::span<const std::uint8_t> rows) override;

    bool IsCompressed() const override { return home == Home::Compressed; }

    /// Who draws it calls this first.
    DeviceTexture& Ready()
    {
        if (late)
            Bring(*std::exchange(late, nullptr));
        return *this;
    }

    /// See `ShowFilm`.
    void Follow(Delegate<const Bitmap*()> next);

    /// Rises when a picture that may be on the screen has moved to another place on the device.
    static std::uint32_t Moves() { return moves; }

    /// Whether no pixel lets anything through.
    bool IsOpaque() const { return isOpaque; }
    /// Another number, unlike those of all others, whenever its pixels have changed.
    std::uint32_t Content() const { return content; }
    void MarkChanged() { content = ++lastContent; }

    /// What isn't clear of a camera's picture, from its lower left corner.
    const Rect& DrawnPart() const { return drawnPart; }
    void SetDrawnPart(const Rect& part) { drawnPart = part; }
    bool IsInAtlas() const { return home == Home::Atlas; }
    /// 0 for pictures that share one.
    Device::Handle Own() const { return own; }
    /// A texture that shows this picture alone; for materials, which don't know the atlas.
    Device::Handle Plain();
    int Layer() const { return place.layer; }
    /// Where a point of the picture lies on the device's texture.
    Vec2 ToDevice(Vec2 uv) const { return uvOffset + uv * uvScale; }
    Vec2 UvOffset() const { return uvOffset; }
    Vec2 UvScale() const { return uvScale; }

private:
    friend class TextureStore;
    void Bring(const Bitmap& bitmap);
    void PutIntoAtlas(const PreparedTexture& picture);
    void MakeOwn(const PreparedTexture& picture);
    void MakeOwn(const Bitmap& bitmap, bool isSmooth, bool hasSmallerLevels);
    void Release();

    TextureStore* store; ///< None once the device is gone.
    int width;
    int height;
    std::filesystem::path file; ///< That is still to be read.
    enum class Home
    {
        None,
        Atlas,
        Distances,
        Own,
        Compressed,
        Target
    };
    Home home = Home::None;
    std::shared_ptr<Bitmap> late;
    Delegate<const Bitmap*()> film;
    bool canShare = true;
    Device::Handle own = 0;
    Device::Handle plainCopy = 0;
    Atlas::Place place;
    bool isSmooth = true;
    bool hasSmallerLevels = false;
    bool isOpaque = false;
    Vec2 uvOffset;
    Vec2 uvScale{1, 1};
    Rect drawnPart{0, 0, 1, 1};
    std::uint32_t content = ++lastContent;
    inline static std::uint32_t lastContent = 0;
    inline static std::uint32_t moves = 0;
};

/// All pictures of a device.
class TextureStore
{
public:
    explicit TextureStore(Device& device);
    TextureStore(const TextureStore&) = delete;
    TextureStore& operator=(const TextureStore&) = delete;
    ~TextureStore();
    static TextureStore& Get();

    Own<DeviceTexture> Make(const Bitmap& bitmap, Texture::Filter filter);
    Own<DeviceTexture> Make(const PreparedTexture& picture, int width, int height);
    /// Its pixels come with `ReadFiles`.
    Own<DeviceTexture> Load(const std::filesystem::path& file, PictureSize size);
    /// Fills all textures that still wait for their files.
    void ReadFiles();
    /// Brings the new pictures of all films that are seen. Gives whether there were any.
    bool ShowFilms(const std::function<bool(const DeviceTexture&)>& isSeen);
    Own<DeviceTexture> MakeTarget(int width, int height, bool hasStencil);
    Own<DeviceTexture> MakeDistances(int width, int height);

    /// What materials show whose texture isn't set.
    Device::Handle White();

    Device& device;
    Atlas atlas;
    DistancePages distances;

private:
    friend class DeviceTexture;
    static PreparedTexture Read(const DeviceTexture& texture);
    Device::Handle white = 0;
    std::vector<DeviceTexture*> textures;
    std::vector<DeviceTexture*> films;
    std::vector<Ref<DeviceTexture>> waiting; ///< For their files.
};

} // namespace engine
