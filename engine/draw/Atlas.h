#pragma once

#include "engine/draw/Device.h"

#include <algorithm>
#include <optional>
#include <vector>

namespace engine {

/// Divides a square into places for smaller rectangles: rows of like height, filled from the left. Places
/// that are given back are used again.
class AtlasPage
{
public:
    explicit AtlasPage(int side) : side(side) {}

    struct Place
    {
        int x = 0;
        int y = 0;
    };
    std::optional<Place> Take(int width, int height);
    void GiveBack(Place place);

private:
    struct Span
    {
        int x;
        int width;
        bool isFree;
    };
    struct Row
    {
        int y;
        int height;
        std::vector<Span> spans;
        bool IsFree() const { return spans.size() == 1 && spans.front().isFree; }
    };

    int side;
    int top = 0;
    std::vector<Row> rows;
};

/// The pages on which small pictures lie together, as the layers of one texture: whatever uses them can be
/// drawn in one go.
class Atlas
{
public:
    explicit Atlas(Device& device) : device(device) {}
    Atlas(const Atlas&) = delete;
    Atlas& operator=(const Atlas&) = delete;
    ~Atlas() { device.DeleteTexture(texture); }

    static constexpr int PageSide = 1024;
    /// Smaller copies for shrinking, the full size among them. Places are aligned so that they halve evenly.
    static constexpr int Levels = 3;
    static constexpr int Grain = 1 << (Levels - 1);
    /// Repeats of the edge around a picture, so that its neighbours never shine in.
    static constexpr int Padding = Grain;

    struct Place
    {
        int layer = 0;
        int x = 0; ///< Of the picture itself, without its padding.
        int y = 0;
    };
    /// Larger pictures get a texture of their own.
    static bool Fits(int width, int height) { return std::max(width, height) <= PageSide / 2; }
    Place Take(int width, int height);
    void GiveBack(const Place& place);

    Device::Handle Texture() const { return texture; }

private:
    void Grow();

    Device& device;
    Device::Handle texture = 0;
    int layers = 0;
    std::vector<AtlasPage> pages;
};

/// Pages of distances to glyph edges, as the layers of one texture too.
class DistancePages
{
public:
    explicit DistancePages(Device& device) : device(device) {}
    DistancePages(const DistancePages&) = delete;
    DistancePages& operator=(const DistancePages&) = delete;
    ~DistancePages() { device.DeleteTexture(texture); }

    static constexpr int PageSide = 2048;
    int Take();
    void GiveBack(int page) { used[static_cast<std::size_t>(page)] = false; }
    Device::Handle Texture() const { return texture; }

private:
    Device::TextureShape Shape() const
    {
        Device::TextureShape shape{PageSide, PageSide, static_cast<int>(used.size())};
        shape.isSingle = true;
        return shape;
    }

    Device& device;
    Device::Handle texture = 0;
    std::vector<bool> used;
};

} // namespace engine
