/*
 * Turns letter outlines into distance pictures, packs them into shared square textures and
 * remembers where they stand. A single lookup and a batch take the same path: a shape is drawn
 * into its own buffer without touching the atlas, then the calling thread finds room for it on a
 * page and uploads it. Pages count their holders, and one without holders may be emptied for new
 * letters, so a found place is certain to last only while its page is held.
 */
#include "engine/text/GlyphAtlas.h"

#include "engine/core/Loop.h"

#include <algorithm>
#include <atomic>
#include <limits>
#include <utility>

namespace engine {

namespace {

constexpr int PageSide = 2048;
/// So many pages fill up before unused ones are taken again: what was on the screen a moment ago often
/// returns.
constexpr std::size_t KeptPages = 4;

Rect Scaled(const Rect& rect, float factor)
{
    return {rect.x * factor, rect.y * factor, rect.width * factor, rect.height * factor};
}

// Looks at end points only, which is enough for closed contours. No pieces would give an inverted
// rectangle, so Draw returns before asking.
Rect Bounds(const Outline& outline)
{
    Vec2 low{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()};
    Vec2 high = -low;
    for (const auto& piece : outline.pieces) {
        low = {std::min(low.x, piece.to.x), std::min(low.y, piece.to.y)};
        high = {std::max(high.x, piece.to.x), std::max(high.y, piece.to.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

} // namespace

// A new renderer gets a new atlas. Holds on the old one share its ownership and keep it alive
// until they are gone.
const std::shared_ptr<GlyphAtlas>& GlyphAtlas::Get()
{
    // Lives until the process ends: labels may be destroyed later than anything else.
    static auto& atlas = *new std::shared_ptr<GlyphAtlas>;
    static auto& owner = *new Ref<Renderer>;
    Renderer* renderer = &Renderer::Get();
    if (owner.Get() != renderer) {
        atlas = std::make_shared<GlyphAtlas>();
        owner = renderer;
    }
    return atlas;
}

std::size_t GlyphAtlas::Hash::operator()(const Key& key) const
{
    const auto face = static_cast<std::uint64_t>(key.face->Id());
    // Face 2, Title and glyph 5 give 2 << 40 | 1 << 32 | 5.
    return std::hash<std::uint64_t>()(face << 40 | static_cast<std::uint64_t>(key.fineness) << 32 |
                                      key.glyph);
}

const GlyphAtlas::Place& GlyphAtlas::Find(const Key& key)
{
    const auto found = glyphs.find(key);
    if (found != glyphs.end())
        return found->second;
    Shape shape{key, {}, 0, 0, {}};
    shape.Draw();
    return Put(shape);
}

void GlyphAtlas::Prepare(std::span<const Key> keys)
{
    /// Whoever has time takes the next shape. Threads that come too late find nothing left to do.
    struct Work
    {
        std::vector<Shape> shapes;
        std::atomic<std::size_t> next = 0;
        std::atomic<std::size_t> done = 0;
        void Run()
        {
            for (std::size_t i = next++; i < shapes.size(); i = next++) {
                shapes[i].Draw();
                if (++done == shapes.size())
                    done.notify_one();
            }
        }
    };
    std::shared_ptr<Work> work;
    for (const Key& key : keys) {
        // The empty place entered here makes a repeated key drop out; Put overwrites it below.
        if (!glyphs.try_emplace(key).second)
            continue;
        if (!work)
            work = std::make_shared<Work>();
        work->shapes.push_back({key, {}, 0, 0, {}});
    }
    if (!work)
        return;
    constexpr std::size_t ShapesPerThread = 8;
    // Twenty shapes get two helpers beside this thread, fewer than eight get none.
    const std::size_t helpers = std::min<std::size_t>(work->shapes.size() / ShapesPerThread, 3);
    // Helpers share ownership of the work, as one may start after this function has returned.
    for (std::size_t i = 0; i < helpers; ++i)
        Loop::Get().RunOnPool([work] { work->Run(); });
    work->Run();
    // The wait ends at once if the count has moved since it was read, so the last notification
    // can't be missed.
    for (std::size_t done = work->done; done < work->shapes.size(); done = work->done)
        work->done.wait(done);
    for (const Shape& shape : work->shapes)
        Put(shape);
}

void GlyphAtlas::Shape::Draw()
{
    const float texelsPerEm = TexelsPerEm(key.fineness);
    Outline outline = key.face->GlyphOutline(key.glyph, texelsPerEm);
    if (outline.pieces.empty())
        return;
    const Rect ink = Bounds(outline);
    // For Text, 0.16 * 64 = 10.24 is rounded up to 11. Ink from 3.4 to 30.2 then gets the corner
    // floor(-7.6) = -8 and the width ceil(30.2 + 11 + 8) = 50.
    const float reach = Range(key.fineness) / 2;
    corner = {std::floor(ink.x - reach), std::floor(ink.y - reach)};
    width = static_cast<int>(std::ceil(ink.Right() + reach - corner.x));
    height = static_cast<int>(std::ceil(ink.Top() + reach - corner.y));
    for (auto& piece : outline.pieces)
        piece = {piece.from - corner, piece.to - corner};
    texels.resize(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    DrawDistances(outline, 2 * reach, width, height, texels);
}

const GlyphAtlas::Place& GlyphAtlas::Put(const Shape& shape)
{
    // Blank and oversized letters are remembered without a page, so that they aren't drawn again.
    // Take relies on this: it would never find room for a shape larger than a page.
    if (shape.texels.empty() || shape.width > PageSide || shape.height > PageSide)
        return glyphs[shape.key] = {};
    const auto [page, place] = Take(shape.width, shape.height);
    pages[static_cast<std::size_t>(page)].texture->UpdatePart(place.x, place.y, shape.width, shape.height,
                                                              shape.texels);
    const float texelsPerEm = TexelsPerEm(shape.key.fineness);
    constexpr float side = PageSide;
    const Vec2 size{static_cast<float>(shape.width), static_cast<float>(shape.height)};
    const Vec2 at{static_cast<float>(place.x), static_cast<float>(place.y)};
    // The uv counts heights from the page's other end: a shape 50 high at y = 100 starts at (2048
    // - 100 - 50) / 2048.
    return glyphs[shape.key] = {page,
                                Scaled({shape.corner.x, shape.corner.y, size.x, size.y}, 1 / texelsPerEm),
                                Scaled({at.x, side - at.y - size.y, size.x, size.y}, 1 / side)};
}

std::pair<int, AtlasPage::Place> GlyphAtlas::Take(int width, int height)
{
    for (std::size_t i = pages.size(); i-- > 0;) {
        if (const auto place = pages[i].places.Take(width, height))
            return {static_cast<int>(i), *place};
    }
    const auto unused = std::ranges::find(pages, 0, &PageState::users);
    if (pages.size() >= KeptPages && unused != pages.end()) {
        const int page = static_cast<int>(unused - pages.begin());
        // Letters of the emptied page must be forgotten, or their places would show the new ones.
        // References that Find gave for them end here.
        std::erase_if(glyphs, [page](const auto& entry) { return entry.second.page == page; });
        unused->places = AtlasPage(PageSide);
    } else {
        pages.push_back({Texture::MakeDistances(PageSide, PageSide), AtlasPage(PageSide)});
    }
    return Take(width, height);
}

GlyphAtlas::Hold& GlyphAtlas::Hold::operator=(Hold&& other) noexcept
{
    // The old pages move to the other hold together with their own atlas, and are released there.
    std::swap(atlas, other.atlas);
    std::swap(pages, other.pages);
    other.Release();
    return *this;
}

// A page is counted once per hold, however many letters use it, because Release lowers it once. It
// must be a real page, not -1.
void GlyphAtlas::Hold::Add(int page)
{
    const auto number = static_cast<char16_t>(page);
    if (pages.find(number) != std::u16string::npos)
        return;
    pages.push_back(number);
    ++atlas->pages[static_cast<std::size_t>(page)].users;
}

void GlyphAtlas::Hold::Release()
{
    for (const char16_t page : pages)
        --atlas->pages[page].users;
    pages.clear();
}

} // namespace engine
