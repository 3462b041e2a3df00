/*
 * Collects the pictures of a frame and turns them into one mesh, with a new batch wherever the
 * sprite changes. Clear and Add fill the list, Show sorts indices into it, and BuildMesh walks
 * those indices, so the items must stay as they are from Show until the mesh is built.
 */
#include "game/puzzle/screen/BoardLayer.h"

#include <algorithm>
#include <numeric>

namespace k7n::Puzzle {

REGISTER_COMPONENT(BoardLayer, engine::Graphic)

void BoardLayer::Show()
{
    // The first empty frame still goes through, to wipe the last pictures; further empty ones cost
    // nothing.
    if (items.empty() && wasEmpty)
        return;
    wasEmpty = items.empty();
    sorted.resize(items.size());
    std::iota(sorted.begin(), sorted.end(), std::uint16_t{0});
    // The index as the last key keeps equal items in the order they were added, so overlaps don't
    // flicker.
    std::ranges::sort(sorted, [this](std::uint16_t a, std::uint16_t b) {
        return std::tuple(items[a].order, items[a].sprite, a) <
               std::tuple(items[b].order, items[b].sprite, b);
    });
    SetDirty();
}

void BoardLayer::BuildMesh(engine::MeshBuilder& mesh)
{
    const engine::Sprite* current = nullptr;
    engine::Rect uv;
    for (const std::uint16_t index : sorted) {
        const Item& item = items[index];
        if (item.sprite != current) {
            current = item.sprite;
            uv = current->Uv();
            mesh.Begin(current->texture.Get());
        }
        const auto corner = [&](float x, float y) {
            return engine::Vertex{item.place.Apply({x - 0.5F, y - 0.5F}),
                                  uv.Min() + uv.Size() * engine::Vec2{x, y},
                                  {x, y},
                                  item.color};
        };
        mesh.AddQuad({corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)});
    }
}

} // namespace k7n::Puzzle
