/*
 * Finds the part of a picture that differs from an earlier one. ListShown reduces what is seen to
 * a list of looks and places in drawing order, and DifferingPart compares two such lists. Whatever
 * affects an item's pixels has to enter its look or its place, or a change goes unnoticed.
 */
#include "engine/draw/Changes.h"

#include "engine/draw/Digest.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

std::uint64_t LookOf(const DrawItem& item, const DrawOrder& order)
{
    Digest look;
    look.Add(GraphicPlacer::Look(*item.graphic));
    if (item.clip >= 0)
        look.Add(order.Clips()[static_cast<std::size_t>(item.clip)].look);
    // The masks form a chain through parent that ends below 0. A change in an outer one alters the
    // item's look, too.
    for (int at = item.mask; at >= 0;) {
        const MaskArea& mask = order.Masks()[static_cast<std::size_t>(at)];
        look.Add(GraphicPlacer::Look(*mask.graphic), mask.cutoff);
        at = mask.parent;
    }
    return look.Value();
}

std::uint64_t LookOf(const Camera* camera)
{
    Digest look;
    if (camera)
        look.Add(camera->background.r, camera->background.g, camera->background.b, camera->background.a);
    return look.Value();
}

/// The smallest rectangle around both; an empty one adds nothing.
void Include(Rect& all, const Rect& place)
{
    if (place.width <= 0 || place.height <= 0)
        return;
    // Nothing is included yet, and a union with the empty rectangle would stretch to the origin.
    if (all.width <= 0) {
        all = place;
        return;
    }
    const Vec2 min{std::min(all.x, place.x), std::min(all.y, place.y)};
    all = {min.x, min.y, std::max(all.Right(), place.Right()) - min.x,
           std::max(all.Top(), place.Top()) - min.y};
}

/// Pixels that are covered in part change, too.
Rect WithSoftEdge(const Rect& part)
{
    if (part.width <= 0 || part.height <= 0)
        return {};
    constexpr float SoftEdge = 1;
    // Rounds outwards to whole pixels: 10.4 to 20.2 becomes 9.4 to 21.2 and then 9 to 22.
    const Vec2 min{std::floor(part.x - SoftEdge), std::floor(part.y - SoftEdge)};
    return {min.x, min.y, std::ceil(part.Right() + SoftEdge) - min.x,
            std::ceil(part.Top() + SoftEdge) - min.y};
}

} // namespace

void ListShown(std::span<const Sight> sights, const DrawOrder& order, Vec2 pictureSize,
               std::vector<Shown>& list)
{
    const Rect whole{0, 0, pictureSize.x, pictureSize.y};
    list.clear();
    for (const Sight& sight : sights) {
        if (sight.isHidden)
            continue;
        // Only an item has a place of its own; a change in a pass or a view counts for the whole
        // picture.
        if (sight.kind == Sight::Kind::Item)
            list.push_back({LookOf(*sight.item, order), sight.place});
        else if (sight.kind == Sight::Kind::Pass)
            list.push_back({static_cast<const DeviceMaterial&>(*sight.pass->material).Look(), whole});
        else
            list.push_back({LookOf(sight.view.camera), whole});
    }
}

Rect DifferingPart(std::span<const Shown> before, std::span<const Shown> now)
{
    if (before.size() != now.size()) {
        // Something came or went: all between the first and the last difference may lie in another order.
        while (!before.empty() && !now.empty() && before.front() == now.front()) {
            before = before.subspan(1);
            now = now.subspan(1);
        }
        // From A B C D to A C D, the first loop drops A and this one D and C, which leaves only B.
        while (!before.empty() && !now.empty() && before.back() == now.back()) {
            before = before.first(before.size() - 1);
            now = now.first(now.size() - 1);
        }
    }
    Rect part;
    // Both lists lose equally many entries above, so unequal ones stay unequal. They have no pairs
    // then, and all that is left of them counts as changed.
    const std::size_t pairs = before.size() == now.size() ? now.size() : 0;
    for (std::size_t i = 0; i < pairs; ++i) {
        if (before[i] == now[i])
            continue;
        // Something that moved changes the picture both where it was and where it is now.
        Include(part, before[i].place);
        Include(part, now[i].place);
    }
    for (const auto& rest : {before.subspan(pairs), now.subspan(pairs)})
        for (const Shown& shown : rest)
            Include(part, shown.place);
    return WithSoftEdge(part);
}

} // namespace engine
