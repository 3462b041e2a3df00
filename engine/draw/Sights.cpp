/*
 * Works out what a picture consists of and what of it needn't be drawn. Collect goes through the
 * views from back to front and merges passes into the items by their keys; then it walks the list
 * the other way, gathers opaque rectangles and marks what lies wholly behind one of them. The
 * queries read this list, so they need a Collect first, and the DrawOrder must live as long as
 * they are used, because the sights point into it.
 */
#include "engine/draw/Sights.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace engine {

namespace {

/// Parts of a picture that opaque things fill, in whole pixels.
class Cover
{
public:
    explicit Cover(Vec2 picture) : picture{0, 0, picture.x, picture.y} {}

    void Clear() { parts = {}; }
    void Add(const Rect& solid)
    {
        const Rect part = picture.Intersection(solid);
        // Rounds inwards, as a pixel that is partly filled hides nothing: 10.3 to 20.7 covers 11
        // to 20. The tolerance lets 10.005 still count as 10.
        const Rect whole =
            Between({std::ceil(part.x - Tolerance), std::ceil(part.y - Tolerance)},
                    {std::floor(part.Right() + Tolerance), std::floor(part.Top() + Tolerance)});
        // The smallest part gives way to a larger one. Losing a part only means that something
        // hidden is drawn after all.
        Rect& least = *std::ranges::min_element(parts, {}, Pixels);
        if (Pixels(least) < Pixels(whole))
            least = whole;
    }
    bool Hides(const Rect& place) const
    {
        // Rounds outwards, opposite to Add: 10.3 to 20.7 needs a cover from 10 to 21. One part
        // must hold it all; two that cover it together don't count.
        const Vec2 min{std::floor(place.x + Tolerance), std::floor(place.y + Tolerance)};
        const Vec2 max{std::ceil(place.Right() - Tolerance), std::ceil(place.Top() - Tolerance)};
        return std::ranges::any_of(
            parts, [&](const Rect& part) { return part.Contains(min) && part.Contains(max); });
    }
    // Needs `Contains` to count the upper edges as inside, or not even a part as large as the
    // picture would do.
    bool HidesAll() const { return Hides(picture); }

private:
    static constexpr float Tolerance = 0.01F;
    static float Pixels(const Rect& rect) { return rect.width * rect.height; }
    static Rect Between(Vec2 min, Vec2 max)
    {
        return {min.x, min.y, std::max(0.0F, max.x - min.x), std::max(0.0F, max.y - min.y)};
    }

    Rect picture;
    std::array<Rect, 12> parts; ///< The largest ones.
};

bool ShowsIn(const Sight& sight, const DeviceTexture& texture)
{
    return sight.kind == Sight::Kind::Item && !sight.isHidden &&
           GraphicPlacer::Shows(*sight.item->graphic, texture);
}

} // namespace

std::uint64_t PassKey(const RenderPass& pass)
{
    // The largest key there is, so the pass comes after the items.
    if (pass.beforeLayer.empty())
        return ~std::uint64_t{0};
    return DrawOrder::Key(pass.beforeLayer, pass.beforeOrder, 0);
}

// View

bool View::Shows(const DrawItem& item) const
{
    // Overlay items and the view without a camera belong to each other only.
    if (item.isOverlay || !camera)
        return item.isOverlay && !camera;
    // An item with a camera of its own shows there, whatever the culling mask says.
    if (item.camera)
        return item.camera == camera;
    return (item.graphic->GetNode().LayerMask() & static_cast<std::uint32_t>(camera->cullingMask)) != 0;
}

Rect View::Area(Vec2 screen) const
{
    // Without a camera, one unit is one pixel.
    return camera ? camera->View() : Rect{0, 0, screen.x, screen.y};
}

std::vector<View> ViewsOf(const Camera* base, bool isScreen)
{
    std::vector<View> views;
    if (base) {
        views.push_back({base});
        for (const auto& overlay : base->Stack()) {
            // Only the overlays are tested for being active; the base is taken as it is.
            if (overlay && overlay->IsActiveAndEnabled())
                views.push_back({overlay.Get()});
        }
    }
    if (isScreen)
        views.push_back({});
    return views;
}

// Sights

void Sights::Collect(const DrawOrder& newOrder, std::span<const Own<RenderPass>> passes, const Camera* base,
                     bool isScreen, Vec2 pictureSize)
{
    order = &newOrder;
    size = pictureSize;
    sights.clear();
    for (const View& view : ViewsOf(base, isScreen))
        AddView(view, passes);
    // Runs once over the sights of all views, since a front view can hide what a view behind it
    // shows.
    FindHidden();
}

void Sights::AddView(const View& view, std::span<const Own<RenderPass>> passes)
{
    std::vector<RenderPass*> due;
    for (const auto& pass : passes) {
        // The view without a camera gets no passes.
        if (view.camera && pass->isActive && pass->material &&
            (pass->rendererIndex < 0 || pass->rendererIndex == view.camera->rendererIndex))
            due.insert(std::ranges::upper_bound(due, PassKey(*pass), {},
                                                [](const auto* at) { return PassKey(*at); }),
                       pass.Get());
    }
    // The reference is good only until the next call, which may move the vector's contents.
    const auto add = [&](Sight::Kind kind) -> Sight& {
        Sight& sight = sights.emplace_back();
        sight.kind = kind;
        sight.view = view;
        return sight;
    };
    auto next = due.begin();
    // Added even if nothing follows; HidesAll finds the views of this picture by these.
    add(Sight::Kind::Look);
    const Projection seenSo = Of(view);
    for (const DrawItem& item : order->Items()) {
        if (!view.Shows(item))
            continue;
        // A pass comes before the first item whose key is not smaller: with items at 40 and 50, a
        // pass at 50 runs between them.
        for (; next != due.end() && PassKey(**next) <= item.key; ++next)
            add(Sight::Kind::Pass).pass = *next;
        const Rect seen = VisiblePart(item).Intersection(seenSo.area);
        if (seen.width <= 0 || seen.height <= 0)
            continue;
        Sight& sight = add(Sight::Kind::Item);
        sight.item = &item;
        sight.place = seenSo.ToPicture(seen);
    }
    // Passes that no item came after, among them those without a layer.
    for (; next != due.end(); ++next)
        add(Sight::Kind::Pass).pass = *next;
}

/// In the world.
Rect Sights::VisiblePart(const DrawItem& item) const
{
    // An empty result makes AddView leave the item out.
    const GraphicState& state = GraphicPlacer::StateOf(*item.graphic);
    if (!item.isVisible || state.opacity <= 0 || state.mesh.runs.empty())
        return {};
    return item.clip < 0
               ? state.bounds
               : state.bounds.Intersection(order->Clips()[static_cast<std::size_t>(item.clip)].bounds);
}

Rect Sights::SolidPart(const Sight& sight) const
{
    const DrawItem& item = *sight.item;
    // A mask may cut holes anywhere, so a masked item never counts as solid.
    Rect solid = item.mask < 0 ? GraphicPlacer::SolidPart(*item.graphic) : Rect{};
    // Takes `untouched`, not the `bounds` that VisiblePart uses: what is seen may be guessed too
    // large, what is solid only too small.
    if (item.clip >= 0)
        solid = solid.Intersection(order->Clips()[static_cast<std::size_t>(item.clip)].untouched);
    return Of(sight.view).ToPicture(solid);
}

void Sights::FindHidden()
{
    Cover cover(size);
    for (auto sight = sights.rbegin(); sight != sights.rend(); ++sight) {
        if (sight->kind == Sight::Kind::Item) {
            // An item that marks the stencil is kept even behind a cover, as its marks would be
            // missing otherwise.
            sight->isHidden =
                cover.Hides(sight->place) && !GraphicPlacer::MarksStencil(*sight->item->graphic);
            if (!sight->isHidden)
                cover.Add(SolidPart(*sight));
        } else if (sight->kind == Sight::Kind::Pass) {
            // It spreads what it finds, also to places beside the cover, or to where materials ask for it.
            sight->isHidden = sight->pass->publishAs.empty() && cover.HidesAll();
            // A pass that runs needs what lies behind it, so covers in front of it no longer count
            // there. A hidden one leaves them in force.
            if (!sight->isHidden)
                cover.Clear();
        }
    }
}

Rect Sights::DrawnPart() const
{
    Vec2 min = size;
    Vec2 max;
    for (const Sight& sight : sights) {
        if (sight.kind == Sight::Kind::Pass)
            return {0, 0, 1, 1};
        if (sight.kind != Sight::Kind::Item)
            continue;
        min = {std::min(min.x, sight.place.x), std::min(min.y, sight.place.y)};
        max = {std::max(max.x, sight.place.Right()), std::max(max.y, sight.place.Top())};
    }
    constexpr float SoftEdge = 2; // Whoever shows it mixes neighbouring pixels.
    min = {(min.x - SoftEdge) / size.x, (min.y - SoftEdge) / size.y};
    max = {(max.x + SoftEdge) / size.x, (max.y + SoftEdge) / size.y};
    return Rect{0, 0, 1, 1}.Intersection({min.x, min.y, max.x - min.x, max.y - min.y});
}

// Searches from the front. The pointer is good until the next Collect.
const Sight* Sights::LastCover() const
{
    const auto found = std::find_if(sights.rbegin(), sights.rend(), [](const Sight& sight) {
        return sight.kind == Sight::Kind::Pass && !sight.isHidden && sight.pass->coversAll &&
               sight.pass->publishAs.empty();
    });
    return found == sights.rend() ? nullptr : &*found;
}

bool Sights::Shows(const DeviceTexture& texture) const
{
    return std::ranges::any_of(sights, [&texture](const Sight& sight) { return ShowsIn(sight, texture); });
}

bool Sights::ShowsBehind(const DeviceTexture& texture) const
{
    const Sight* cover = LastCover();
    // False without a cover. The cover points into the vector, so the range from it to the end is
    // all that lies in front.
    return cover && Shows(texture) &&
           std::none_of(cover, sights.data() + sights.size(),
                        [&](const Sight& sight) { return ShowsIn(sight, texture); });
}

bool Sights::HidesAll(const DeviceTexture& texture) const
{
    if (Shows(texture))
        return false;
    const auto shows = [&texture](const DrawItem& item) {
        return GraphicPlacer::Shows(*item.graphic, texture);
    };
    // Cameras with a target draw pictures of their own, in which the texture may be seen.
    const auto isSeenElsewhere = [](const DrawItem& item) {
        return std::ranges::any_of(Camera::All(), [&item](const Camera* camera) {
            return camera->target && View{camera}.Shows(item);
        });
    };
    bool isShown = false;
    for (const DrawItem& item : order->Items()) {
        if (!shows(item))
            continue;
        isShown = true;
        // An item that belongs to no view of this picture also makes the answer false, as nothing
        // is known about it here. One that lies outside the view or is covered does not.
        if (isSeenElsewhere(item) || std::ranges::none_of(sights, [&item](const Sight& sight) {
                return sight.kind == Sight::Kind::Look && sight.view.Shows(item);
            }))
            return false;
    }
    // False if no item uses the texture at all.
    return isShown;
}

} // namespace engine
