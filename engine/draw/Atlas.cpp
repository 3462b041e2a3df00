/*
 * Packs small pictures onto pages that are the layers of one array texture, and hands out whole
 * layers for glyph distances. Atlas pads a picture and tries its pages in turn, while AtlasPage
 * finds the spot in rows that are divided into spans. When the layers run out, a texture with
 * twice as many replaces the old one. Places stay valid then, but the handle changes, so Texture()
 * has to be read again after a Take.
 */
#include "engine/draw/Atlas.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

constexpr int FirstLayers = 2;

/// Doubles the layers of an array texture and keeps what they show.
void GrowArray(Device& device, Device::Handle& texture, const Device::TextureShape& before)
{
    constexpr int mostLayers = 256; // A vertex names its layer in a byte.
    Device::TextureShape after = before;
    after.layers = before.layers ? before.layers * 2 : FirstLayers;
    // The count goes 2, 4, 8 up to 256. The next doubling throws before anything has changed, so
    // the old texture stays in use.
    if (after.layers > mostLayers)
        throw std::runtime_error("there are too many small pictures in memory");
    const Device::Handle larger = device.MakeTexture(after);
    if (texture) {
        device.CopyLayers(texture, larger, before);
        device.DeleteTexture(texture);
    }
    texture = larger;
}

} // namespace

std::optional<AtlasPage::Place> AtlasPage::Take(int width, int height)
{
    // The lowest row that is high enough wastes the least.
    Row* best = nullptr;
    Span* bestSpan = nullptr;
    for (Row& row : rows) {
        if (row.height < height || (best && row.height >= best->height))
            continue;
        // A small picture doesn't take a high row, unless nothing stands in it.
        if (row.height > height * 2 && !row.IsFree())
            continue;
        for (Span& span : row.spans) {
            if (span.isFree && span.width >= width) {
                best = &row;
                bestSpan = &span;
                break;
            }
        }
    }
    // A row more than half again as high is taken only if no new row fits. For a height of 20, a
    // row of 30 will do, while one of 32 gives way to a new row.
    if (!best || best->height > height * 3 / 2) {
        if (top + height <= side) {
            rows.push_back({top, height, {{0, side, true}}});
            top += height;
            // push_back may have moved the rows, so earlier pointers into them no longer count.
            best = &rows.back();
            bestSpan = &best->spans.front();
        } else if (!best) {
            return std::nullopt;
        }
    }
    const Place place{bestSpan->x, best->y};
    const int rest = bestSpan->width - width;
    bestSpan->width = width;
    bestSpan->isFree = false;
    if (rest > 0) {
        const auto next = best->spans.begin() + (bestSpan - best->spans.data()) + 1;
        // Taking 100 from a free span of 1024 leaves 924 to its right; an exact fit leaves nothing
        // to insert. The insertion may move the spans, so bestSpan must not be used after it.
        best->spans.insert(next, {place.x + width, rest, true});
    }
    return place;
}

// The place must come from Take and still be in use, since the searches take a hit for granted.
// Free neighbours are merged, so an empty row is a single span again, as IsFree expects. Empty
// rows at the end are dropped; those further up keep their height.
void AtlasPage::GiveBack(Place place)
{
    const auto row = std::ranges::find(rows, place.y, &Row::y);
    auto span = std::ranges::find(row->spans, place.x, &Span::x);
    span->isFree = true;
    if (const auto next = span + 1; next != row->spans.end() && next->isFree) {
        span->width += next->width;
        row->spans.erase(next);
    }
    if (span != row->spans.begin() && (span - 1)->isFree) {
        (span - 1)->width += span->width;
        row->spans.erase(span);
    }
    while (!rows.empty() && rows.back().IsFree()) {
        top = rows.back().y;
        rows.pop_back();
    }
}

namespace {

int WithPadding(int length)
{
    // Rounds up to a multiple of Grain: 10 is 18 with its padding and becomes 20. As all sizes are
    // multiples of 4, so are all places.
    return (length + 2 * Atlas::Padding + Atlas::Grain - 1) / Atlas::Grain * Atlas::Grain;
}

} // namespace

Atlas::Place Atlas::Take(int width, int height)
{
    const int fullWidth = WithPadding(width);
    const int fullHeight = WithPadding(height);
    // Ends only when a page accepts, so the caller has to ask Fits first: a side of 512 becomes
    // 520, for which an empty page has room. Growing comes before the new page, so a throw leaves
    // no page without a layer.
    for (std::size_t i = 0;; ++i) {
        if (i == pages.size()) {
            if (static_cast<int>(i) == layers)
                Grow();
            pages.emplace_back(PageSide);
        }
        if (const auto place = pages[i].Take(fullWidth, fullHeight))
            return {static_cast<int>(i), place->x + Padding, place->y + Padding};
    }
}

void Atlas::GiveBack(const Place& place)
{
    pages[static_cast<std::size_t>(place.layer)].GiveBack({place.x - Padding, place.y - Padding});
}

void Atlas::Grow()
{
    GrowArray(device, texture, {PageSide, PageSide, layers, Levels});
    layers = layers ? layers * 2 : FirstLayers;
}

// DistancePages

int DistancePages::Take()
{
    const auto free = std::ranges::find(used, false);
    // With nothing free this is the old count, and so the first layer that growing adds: if both
    // of 2 are used, it is 2.
    const int page = static_cast<int>(free - used.begin());
    if (free == used.end()) {
        // Shape() reads the old count from used, so this must come before the resize.
        GrowArray(device, texture, Shape());
        used.resize(used.empty() ? FirstLayers : used.size() * 2);
    }
    used[static_cast<std::size_t>(page)] = true;
    return page;
}

} // namespace engine
