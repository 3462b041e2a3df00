#pragma once

#include "engine/draw/Atlas.h"
#include "engine/draw/Renderer.h"
#include "engine/text/Font.h"

#include <cmath>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

/// The shapes of all letters on the screen, as distances to their edges: one picture serves many sizes, and
/// outlines and soft shadows too. Shapes are drawn when a label first needs them. Pages that no label uses
/// any more are taken for new letters.
class GlyphAtlas
{
public:
    /// Belongs to the present renderer.
    static const std::shared_ptr<GlyphAtlas>& Get();

    /// Large letters need finer shapes, or their corners get round.
    enum class Fineness : std::uint8_t
    {
        Text,
        Title
    };
    static Fineness For(float fontSize) { return fontSize > 48 ? Fineness::Title : Fineness::Text; }
    static float TexelsPerEm(Fineness fineness) { return fineness == Fineness::Title ? 128 : 64; }
    /// Distances reach this far to both sides of the edge, in font sizes: the limit of outlines and softness.
    static constexpr float Reach = 0.16F;

    /// The distance that the texels' values span; see `MeshBuilder::GlyphStyle`.
    static float Range(Fineness fineness) { return 2 * std::ceil(Reach * TexelsPerEm(fineness)); }

    struct Place
    {
        int page = -1; ///< None for letters without ink.
        Rect box;      ///< Around the letter's origin, in font sizes.
        Rect uv;
    };
    struct Key
    {
        const FontFace* face;
        std::uint32_t glyph;
        Fineness fineness;
        bool operator==(const Key&) const = default;
    };
    const Place& Find(const Key& key);
    /// Draws those that are missing, many at once on several threads: a screen full of new letters opens
    /// without a jerk.
    void Prepare(std::span<const Key> keys);
    Texture* Page(int page) const { return pages[static_cast<std::size_t>(page)].texture.Get(); }

    /// Keeps pages as they are for as long as a label shows letters from them.
    class Hold
    {
    public:
        Hold() = default;
        explicit Hold(std::shared_ptr<GlyphAtlas> atlas) : atlas(std::move(atlas)) {}
        Hold(Hold&& other) noexcept : atlas(std::move(other.atlas)), pages(std::exchange(other.pages, {})) {}
        Hold& operator=(Hold&& other) noexcept;
        ~Hold() { Release(); }
        void Add(int page);
        void Release();

    private:
        std::shared_ptr<GlyphAtlas> atlas;
        std::u16string pages; ///< Up to seven need no memory of their own.
    };

private:
    struct PageState
    {
        Own<Texture> texture;
        AtlasPage places;
        int users = 0;
    };
    struct Hash
    {
        std::size_t operator()(const Key& key) const;
    };
    /// A letter's distances, before they have a place.
    struct Shape
    {
        Key key;
        Vec2 corner; ///< Lower left, from the letter's origin, in texels.
        int width = 0;
        int height = 0;
        std::vector<std::uint8_t> texels;
        void Draw();
    };
    const Place& Put(const Shape& shape);
    std::pair<int, AtlasPage::Place> Take(int width, int height);

    std::vector<PageState> pages;
    std::unordered_map<Key, Place, Hash> glyphs;
};

} // namespace engine
