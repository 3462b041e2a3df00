#pragma once

#include "engine/draw/Graphic.h"

#include <vector>

namespace k7n::Puzzle {

/// Many pictures in one graphic, painted anew each frame: a board full of moving pieces costs little more
/// than one that stands still.
class BoardLayer final : public engine::Graphic
{
    COMPONENT(BoardLayer)

public:
    struct Item
    {
        int order = 0;
        const engine::Sprite* sprite = nullptr;
        engine::Affine place; ///< Of a square from -0.5 to 0.5.
        engine::Color color;
    };

    void Clear() { items.clear(); }
    void Add(const Item& item)
    {
        if (item.sprite)
            items.push_back(item);
    }
    /// Back to front; equal pictures of one order lie next to each other, for they are painted together.
    void Show();

    void BuildMesh(engine::MeshBuilder& mesh) override;

private:
    std::vector<Item> items;
    std::vector<std::uint16_t> sorted;
    bool wasEmpty = true;
};

} // namespace k7n::Puzzle
