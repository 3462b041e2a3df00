#pragma once

#include "engine/draw/Device.h"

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
    /// Whether a picture of this size belongs here.
    static bool Fits(int width, int height);
    Place Take(int width, int height);
    void GiveBack(const Place& place, int width, int height);

    Device::Handle Texture() const { return texture; }
    int LayerCount() const { return static_cast<int>(pages.size()); }

private:
    void Grow();

    Device& device;
    Device::Handle texture = 0;
    int layers = 0;
    std::vector<AtlasPage> pages;
};

} // namespace engine
