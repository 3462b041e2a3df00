/*
 * Turns sorted graphics into the vertices, indices and draw calls of a picture. GraphicPlacer
 * keeps each graphic's mesh and its placed vertices in the graphic's state and renews only what is
 * old; Frame copies these vertices and gathers their runs in batches that can share a call. Clear
 * starts a frame, Add takes the items back to front, and Finish leaves the last masks and turns
 * the open batches into calls. Update must have run for an item before Add, which copies the
 * placed vertices as they stand. Entering or leaving a mask closes all batches, because the
 * stencil must change between the calls before and after it.
 */
#include "engine/draw/Frame.h"

#include "engine/core/Log.h"
#include "engine/draw/Digest.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

/// In this order, what is no number at all ends as `low`.
float Bounded(float value, float low, float high)
{
    // std::max gives its first argument when the comparison fails, as it does with NaN. With the
    // arguments swapped, NaN would get through to the casts to integers, where its result is
    // undefined.
    return std::min(std::max(low, value), high);
}

std::uint8_t ToByte(float value)
{
    // The added half rounds to the nearest: 0.5 becomes 128.
    return static_cast<std::uint8_t>(Bounded(value, 0, 1) * 255 + 0.5F);
}

/// Places in the whole graphic reach from -4 to 4 times its size, for what surrounds it, such as shadows.
std::int16_t ToPlace(float value)
{
    // The place 1 becomes 8191 and -4 becomes -32767.
    return static_cast<std::int16_t>(Bounded(value / 4, -1, 1) * 32767);
}

DeviceMaterial* MaterialOf(const Graphic& graphic)
{
    return static_cast<DeviceMaterial*>(graphic.GetMaterial());
}

/// Up to so many pixels, things of different kinds share a call: it would cost more than a shader that can do
/// all that they need.
constexpr float FewPixels = 3000;
/// With many calls, also larger things do.
constexpr std::size_t ManyCalls = 120;
constexpr float MorePixels = 40000;

/// What the device is to do with a run: pictures may lie in the atlas or not.
Paint PaintFor(Paint paint, const DeviceTexture* texture)
{
    const bool isPicture = texture && paint != Paint::Glyph;
    // A coloured run that has a texture counts as a picture here too; only glyphs keep their paint
    // whatever the texture.
    return !isPicture ? paint : texture->IsInAtlas() ? Paint::Atlas : Paint::Own;
}

DeviceTexture* TextureOf(const MeshRun& run, const DeviceMaterial* material)
{
    // A material's main texture replaces the run's own picture, and also gives one to a coloured
    // run that isn't in a box. Glyphs keep the texture that holds their shapes.
    const bool isPicture = run.paint == Paint::Own || (run.paint == Paint::Color && !run.isInBox);
    DeviceTexture* texture =
        material && isPicture && material->MainTexture() ? material->MainTexture() : run.texture.Get();
    return texture ? &texture->Ready() : nullptr;
}

/// Tells materials where in the texture the picture of a run lies.
void SetPictureArea(MeshRun& run, const Mesh& mesh, const DeviceTexture& texture)
{
    Vec2 min{1e9F, 1e9F};
    Vec2 max{-1e9F, -1e9F};
    for (std::uint32_t i = run.firstVertex; i < run.endVertex; ++i) {
        const Vec2 uv = mesh.vertices[i].uv;
        min = {std::min(min.x, uv.x), std::min(min.y, uv.y)};
        max = {std::max(max.x, uv.x), std::max(max.y, uv.y)};
    }
    const Vec2 corner = texture.ToDevice(min);
    const Vec2 size = texture.ToDevice(max) - corner;
    Record record;
    // The floats' bits go into the record's words unchanged: first the lower corner, then the
    // size, both in the device's texture coordinates.
    const float area[4] = {corner.x, corner.y, size.x, size.y};
    std::copy_n(reinterpret_cast<const std::uint32_t*>(area), 4, record.words);
    run.record.Set(record);
}

/// The smallest upright rectangle around some points.
struct Corners
{
    // The limits start the wrong way round, so the first point sets both. The points (2, 3) and
    // (5, 1) give the bounds {2, 1, 3, 2}; without a point the size is negative.
    Vec2 min{1e30F, 1e30F};
    Vec2 max{-1e30F, -1e30F};
    void Add(Vec2 point)
    {
        min = {std::min(min.x, point.x), std::min(min.y, point.y)};
        max = {std::max(max.x, point.x), std::max(max.y, point.y)};
    }
    void Add(const Corners& other)
    {
        min = {std::min(min.x, other.min.x), std::min(min.y, other.min.y)};
        max = {std::max(max.x, other.max.x), std::max(max.y, other.max.y)};
    }
    Rect Bounds() const { return {min.x, min.y, max.x - min.x, max.y - min.y}; }
};

constexpr Rect Whole{0, 0, 1, 1};

/// Draws no more of a rectangle of one colour than a part of the texture or of the world: `across` and
/// `upwards` name the corners' places there.
void Trim(std::span<DeviceVertex> corners, float DeviceVertex::*across, float DeviceVertex::*upwards,
          const Rect& part)
{
    // The corners must come as lower left, upper left, upper right, lower right, the order that
    // AddSquare uses as well. Anything but four vertices stays whole.
    if (corners.size() != 4)
        return;
    // These are copies because the corners are overwritten one after the other below, while place
    // still reads the old values.
    const DeviceVertex first = corners[0];
    const DeviceVertex up = corners[1];
    const DeviceVertex right = corners[3];
    const bool hasOneColor = std::ranges::all_of(corners, [&first](const DeviceVertex& corner) {
        return std::ranges::equal(corner.color, first.color);
    });
    // Colours aren't interpolated, so they must be the same at all corners. The other checks make
    // sure that `across` changes only along the lower edge and `upwards` only along the left one,
    // and that neither division in `along` is by zero.
    if (!hasOneColor || first.*across != up.*across || first.*upwards != right.*upwards ||
        first.*across == right.*across || first.*upwards == up.*upwards)
        return;
    const auto along = [](float from, float to, float value) {
        // The limits keep the rectangle from growing; one that lies wholly outside the part
        // shrinks to nothing.
        return Bounded((value - from) / (to - from), 0, 1);
    };
    const auto place = [&](float toTheRight, float above) {
        const float x = along(first.*across, right.*across, toTheRight);
        const float y = along(first.*upwards, up.*upwards, above);
        // Each member moves by the same shares. If x runs from 100 to 200 while u runs from 0 to
        // 1, a part that starts at x = 125 starts at u = 0.25. As x and y are interpolated like
        // the rest, a turned rectangle can be trimmed by its texture coordinates too.
        const auto at = [&](auto member) {
            const auto start = static_cast<float>(first.*member);
            return start + (static_cast<float>(right.*member) - start) * x +
                   (static_cast<float>(up.*member) - start) * y;
        };
        DeviceVertex vertex = first;
        vertex.x = at(&DeviceVertex::x);
        vertex.y = at(&DeviceVertex::y);
        vertex.u = at(&DeviceVertex::u);
        vertex.v = at(&DeviceVertex::v);
        vertex.s = static_cast<std::int16_t>(at(&DeviceVertex::s));
        vertex.t = static_cast<std::int16_t>(at(&DeviceVertex::t));
        return vertex;
    };
    corners[0] = place(part.x, part.y);
    corners[1] = place(part.x, part.Top());
    corners[2] = place(part.Right(), part.Top());
    corners[3] = place(part.Right(), part.y);
}

/// Which of a texture's smaller copies shows a rectangle best, for all of it. Between two of them it takes both,
/// but only shortly before the smaller one is due: the larger one is sharp until then, and costs half as much.
void ChooseLevel(std::span<DeviceVertex> corners, const DeviceTexture& texture, const Projection& projection)
{
    // These factors turn lengths in the world into pixels of the picture, and shares of the
    // texture into texels.
    const Vec2 pixels{projection.picture.x / projection.area.width,
                      projection.picture.y / projection.area.height};
    const Vec2 texels{static_cast<float>(texture.Width()), static_cast<float>(texture.Height())};
    const auto shrinks = [&](const DeviceVertex& from, const DeviceVertex& to) {
        const float shown = (Vec2{to.x - from.x, to.y - from.y} * pixels).Length();
        return shown > 0 ? (Vec2{to.u - from.u, to.v - from.v} * texels).Length() / shown : 0;
    };
    // The side that shrinks more decides, and the 1 keeps enlarged pictures at level 0. A side of
    // 256 texels shown on 64 pixels shrinks by 4, which is level 2.
    const float exact =
        std::log2(std::max({shrinks(corners[0], corners[1]), shrinks(corners[0], corners[3]), 1.0F}));
    constexpr float Both = 0.2F;
    const float larger = std::floor(exact);
    // Only the last fifth of the way to the next level blends: 1.7 stays at 1, while 1.9 gives
    // 1.5.
    const float level = larger + std::max(0.0F, (exact - larger - (1 - Both)) / Both);
    for (DeviceVertex& corner : corners) {
        // The highest bit, which Place sets for additive graphics, must survive the change of
        // paint.
        corner.paint = static_cast<std::uint8_t>((corner.paint & 128U) | static_cast<unsigned>(Paint::Even));
        // The level takes the place of the texture's layer, in sixteenths: 1.5 is stored as 24.
        corner.layer = static_cast<std::uint8_t>(Bounded(level * 16 + 0.5F, 0, 255));
    }
}

} // namespace

// GraphicPlacer

PlaceResult GraphicPlacer::Update(const DrawItem& item, const DrawOrder& order)
{
    Graphic& graphic = *item.graphic;
    GraphicState& state = *graphic.state;
    float opacity = item.opacity * graphic.GetColor().a;
    if (item.isMaskShape)
        opacity = std::max(opacity, 1e-4F); // It clips even where it can't be seen.
    // Going out of sight is reported once. The stored 0 also makes sure that the graphic is placed
    // anew when it comes back, because its opacity differs then. A mesh that grows old meanwhile
    // waits until it can be seen.
    if (opacity <= 0) {
        const bool wasVisible = state.opacity > 0;
        state.opacity = 0;
        return {wasVisible, false};
    }
    PlaceResult result;
    if (state.isMeshOld) {
        // A build that fails isn't tried again until the mesh is marked old once more.
        state.isMeshOld = false;
        state.isPlaceOld = true;
        result.isRebuilt = true;
        Build(graphic);
    }
    // The vertices carry the index of the clip's record, not that of the clip, and 0 means that
    // nothing clips.
    const std::uint16_t clip = item.clip < 0
                                   ? std::uint16_t{0}
                                   : order.Clips()[static_cast<std::size_t>(item.clip)].records[0].Index();
    const DeviceMaterial* material = MaterialOf(graphic);
    // Placed vertices hold coordinates in the device's texture, so they are stale as soon as a
    // texture moves or the material shows another one.
    const std::uint32_t textureVersion =
        DeviceTexture::Moves() + (material ? material->MainTextureVersion() : 0);
    if (state.isPlaceOld || state.placeVersion != graphic.GetNode().PlaceVersion() || state.clip != clip ||
        state.opacity != opacity || state.textureVersion != textureVersion) {
        state.textureVersion = textureVersion;
        Place(graphic, clip, opacity);
        result.isChanged = true;
    }
    return result;
}

void GraphicPlacer::Build(Graphic& graphic)
{
    Mesh& mesh = graphic.state->mesh;
    MeshRecorder recorder(mesh);
    try {
        graphic.BuildMesh(recorder);
        recorder.Finish();
        for (const auto& component : graphic.GetNode().Components()) {
            auto* effect = dynamic_cast<IMeshEffect*>(component.Get());
            if (!effect || !component->IsActiveAndEnabled())
                continue;
            // Effects work on the finished mesh in the order of the components, each on what the
            // one before it left. They may move or fade vertices, so no run can be taken as solid
            // after that.
            effect->ModifyMesh(mesh.vertices);
            for (MeshRun& run : mesh.runs)
                run.solid = {};
        }
    } catch (const std::exception& e) {
        LogError("cannot draw " + graphic.GetNode().Name() + ": " + e.what());
        // Without runs nothing of the graphic is drawn, and one that fails doesn't stop the
        // others.
        mesh.runs.clear();
    }
}

void GraphicPlacer::Place(Graphic& graphic, std::uint16_t clip, float opacity)
{
    GraphicState& state = *graphic.state;
    const Affine toWorld = graphic.GetNode().LocalToWorld();
    const DeviceMaterial* material = MaterialOf(graphic);
    // The opacity becomes a 16-bit share: 0.5 is stored as 32767. The limit matters because a
    // colour's alpha may exceed 1 and would overflow.
    const auto deviceOpacity = static_cast<std::uint16_t>(std::min(opacity, 1.0F) * 65535);
    Corners all;
    // Placed vertices match those of the mesh one for one, so a run's range holds for both.
    state.placed.resize(state.mesh.vertices.size());
    for (MeshRun& run : state.mesh.runs) {
        Corners corners;
        const DeviceTexture* texture = TextureOf(run, material);
        if (material && texture && run.paint != Paint::Glyph)
            SetPictureArea(run, state.mesh, *texture);
        const Vec2 uvOffset = texture ? texture->UvOffset() : Vec2{};
        const Vec2 uvScale = texture ? texture->UvScale() : Vec2{1, 1};
        // The highest bit marks additive drawing and the lower ones hold the paint.
        const auto paint = static_cast<std::uint8_t>(static_cast<unsigned>(PaintFor(run.paint, texture)) |
                                                     (graphic.additive ? 128U : 0U));
        const auto layer = static_cast<std::uint8_t>(texture ? texture->Layer() : 0);
        const std::uint16_t record = run.record.Index();
        const std::span<const Vertex> vertices(state.mesh.vertices.data() + run.firstVertex,
                                               run.endVertex - run.firstVertex);
        DeviceVertex* placed = state.placed.data() + run.firstVertex;
        for (const Vertex& from : vertices) {
            const Vec2 position = toWorld.Apply(from.position);
            const Vec2 uv = uvOffset + from.uv * uvScale;
            corners.Add(position);
            *placed++ = {
                position.x,
                position.y,
                uv.x,
                uv.y,
                ToPlace(from.uv1.x),
                ToPlace(from.uv1.y),
                {ToByte(from.color.r), ToByte(from.color.g), ToByte(from.color.b), ToByte(from.color.a)},
                paint,
                layer,
                record,
                clip,
                deviceOpacity};
        }
        run.bounds = corners.Bounds();
        all.Add(corners);
    }
    state.bounds = all.Bounds();
    state.isPlaceOld = false;
    state.placeVersion = graphic.GetNode().PlaceVersion();
    state.clip = clip;
    state.opacity = opacity;
    // One counter serves all graphics, so two placements don't share a number before it wraps
    // around. Look relies on that to tell them apart.
    static std::uint32_t lastVersion = 0;
    state.version = ++lastVersion;
}

// Gives a rectangle in the world that the graphic covers completely, or an empty one when that
// can't be told. Opacity, additive drawing or a material that changes alpha could let things
// behind shine through, and a turned rectangle doesn't fit into a Rect.
Rect GraphicPlacer::SolidPart(const Graphic& graphic)
{
    const GraphicState& state = *graphic.state;
    const DeviceMaterial* material = MaterialOf(graphic);
    const Affine& place = graphic.GetNode().LocalToWorld();
    const bool isUpright = place.xy == 0 && place.yx == 0;
    if (state.opacity < 1 || graphic.additive || !isUpright || (material && !material->KeepsAlpha()))
        return {};
    Rect largest;
    // Only the largest solid part counts; several aren't joined, since together they needn't form
    // a rectangle.
    for (const MeshRun& run : state.mesh.runs) {
        const DeviceTexture* texture = TextureOf(run, material);
        const bool isOpaque = !texture || texture->IsOpaque();
        if (isOpaque && run.solid.width * run.solid.height > largest.width * largest.height)
            largest = run.solid;
    }
    // A negative scale swaps the corners, so the smaller coordinates and the absolute sizes are
    // taken: 0 to 2 mirrored becomes -2 to 0.
    const Vec2 a = place.Apply(largest.Min());
    const Vec2 b = place.Apply(largest.Min() + largest.Size());
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

bool GraphicPlacer::Shows(const Graphic& graphic, const DeviceTexture& texture)
{
    const DeviceMaterial* material = MaterialOf(graphic);
    // Asks TextureOf rather than the run, so a texture that comes from the material is found as
    // well.
    return std::ranges::any_of(graphic.state->mesh.runs,
                               [&](const MeshRun& run) { return TextureOf(run, material) == &texture; });
}

bool GraphicPlacer::MarksStencil(const Graphic& graphic)
{
    const DeviceMaterial* material = MaterialOf(graphic);
    Stencil stencil;
    // True only for a material with a stencil of its own that changes marks; one that merely tests
    // them doesn't count.
    return material && material->OwnStencil(stencil) && stencil.operation != Stencil::Operation::Keep;
}

std::uint64_t GraphicPlacer::Look(const Graphic& graphic)
{
    const GraphicState& state = *graphic.state;
    const DeviceMaterial* material = MaterialOf(graphic);
    Digest look;
    // The version stands for shape, place, clip and opacity. Materials and the contents of
    // textures can change without a new placement, so they are mixed in separately.
    look.Add(std::uint64_t{state.version});
    if (material)
        look.Add(material->Look());
    for (const MeshRun& run : state.mesh.runs) {
        if (const DeviceTexture* texture = TextureOf(run, material))
            look.Add(std::uint64_t{texture->Content()});
    }
    return look.Value();
}

// Frame::Places

void Frame::Places::Clear()
{
    for (std::vector<float>* side : {&left, &right, &bottom, &top})
        side->clear();
}

void Frame::Places::Add(const Rect& place)
{
    // One array for each side lets Overlap run through plain numbers without branches.
    left.push_back(place.x);
    right.push_back(place.Right());
    bottom.push_back(place.y);
    top.push_back(place.Top());
}

bool Frame::Places::Overlap(const Rect& place) const
{
    const float placeRight = place.Right();
    const float placeTop = place.Top();
    unsigned found = 0; // Going on after the first is faster than asking each time.
    // The comparisons are strict: rectangles that merely touch, such as 0 to 10 and 10 to 20,
    // don't overlap and may change their order.
    for (std::size_t i = 0; i < left.size(); ++i)
        found |= static_cast<unsigned>(left[i] < placeRight) & static_cast<unsigned>(right[i] > place.x) &
                 static_cast<unsigned>(bottom[i] < placeTop) & static_cast<unsigned>(top[i] > place.y);
    return found != 0;
}

Rect Frame::Places::Bounds() const
{
    // There must be at least one place. EndBatches can rely on that because BatchFor adds one to
    // each batch that it opens.
    const Vec2 min{*std::ranges::min_element(left), *std::ranges::min_element(bottom)};
    return {min.x, min.y, *std::ranges::max_element(right) - min.x, *std::ranges::max_element(top) - min.y};
}

// Frame

bool DrawCall::IsLike(const DrawCall& other) const
{
    // The paints and clips of the variants are left out, since BatchFor can merge them. A call
    // without a texture of its own, marked by 0, goes with any other.
    return material == other.material && stencil == other.stencil && writesColor == other.writesColor &&
           variant.cuts == other.variant.cuts && cutoff == other.cutoff &&
           (!texture || !other.texture || texture == other.texture);
}

void Frame::Clear()
{
    vertices.clear();
    indices.clear();
    calls.clear();
    open = 0;
    currentMask = -1;
    // This square takes vertices 0 to 3 and indices 0 to 5 of each frame, and no call in the list
    // refers to it. It spans -1 to 1 both ways.
    AddSquare({-1, -1, 2, 2}, Paint::Own);
}

void Frame::AddSquare(const Rect& world, Paint paint)
{
    const auto first = static_cast<std::uint32_t>(vertices.size());
    for (const std::uint32_t corner : {0U, 1U, 2U, 0U, 2U, 3U})
        indices.push_back(first + corner);
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
        DeviceVertex vertex{};
        vertex.x = world.x + corner.x * world.width;
        vertex.y = world.y + corner.y * world.height;
        vertex.u = corner.x;
        vertex.v = corner.y;
        vertex.s = ToPlace(corner.x);
        vertex.t = ToPlace(corner.y);
        std::ranges::fill(vertex.color, std::uint8_t{255});
        vertex.paint = static_cast<std::uint8_t>(paint);
        vertex.opacity = 65535;
        vertices.push_back(vertex);
    }
}

void Frame::Add(const DrawItem& item, const Rect& place)
{
    // Comes first because it may close the batches and draw masks, which must happen before this
    // item's runs are gathered.
    SwitchMask(item.mask);
    DrawCall like;
    like.stencil = Inside(item.mask);
    // In a long list, only the first and the last rows are cut.
    like.variant.clips = item.clip >= 0 && order.Clips()[static_cast<std::size_t>(item.clip)].Cuts(
                                               GraphicPlacer::StateOf(*item.graphic).bounds);
    AddMesh(*item.graphic, like, place);
}

void Frame::AddMesh(Graphic& graphic, const DrawCall& like, const Rect& place)
{
    const GraphicState& state = GraphicPlacer::StateOf(graphic);
    const DeviceMaterial* material = MaterialOf(graphic);
    // The mesh counts its indices from its own first vertex, so they are moved by this base. All
    // vertices are copied, even those of runs that are skipped below, to keep the runs' ranges
    // valid.
    const auto base = static_cast<std::uint32_t>(vertices.size());
    vertices.insert(vertices.end(), state.placed.begin(), state.placed.end());
    constexpr float SoftEdge = 1;
    // The cut is a pixel wider than the place on each side: 10 to 50 becomes 9 to 51. Trimming
    // exactly at the edge would take the pixels of a soft one.
    const Rect cut = projection.ToWorld(
        {place.x - SoftEdge, place.y - SoftEdge, place.width + 2 * SoftEdge, place.height + 2 * SoftEdge});
    for (const MeshRun& run : state.mesh.runs) {
        const Rect seen = place.Intersection(projection.ToPicture(run.bounds));
        if (run.firstIndex == run.endIndex || seen.width <= 0 || seen.height <= 0)
            continue;
        const DeviceTexture* texture = TextureOf(run, material);
        const bool needsTexture = run.paint == Paint::Own || run.paint == Paint::Glyph;
        if (needsTexture && !texture)
            continue; // It was destroyed after the mesh was built.
        const std::span corners(vertices.data() + base + run.firstVertex, run.endVertex - run.firstVertex);
        // A material that changes alpha might show something outside the drawn part, so its
        // pictures stay whole.
        if (texture && texture->DrawnPart() != Whole && (!material || material->KeepsAlpha()))
            Trim(corners, &DeviceVertex::u, &DeviceVertex::v, texture->DrawnPart());
        if (like.variant.clips)
            Trim(corners, &DeviceVertex::x, &DeviceVertex::y, cut);
        Paint paint = PaintFor(run.paint, texture);
        // The texture can't be null here: PaintFor turns a run into Own only if it has one, and a
        // run that was Own without one has been skipped. The level is chosen after trimming, which
        // changes the world and texture lengths by the same shares.
        if (paint == Paint::Own && !material && corners.size() == 4) {
            paint = Paint::Even;
            ChooseLevel(corners, *texture, projection);
        }
        DrawCall call = like;
        call.material = material;
        call.texture = texture ? texture->Own() : 0;
        // One bit for each paint, so that merged calls can collect them.
        call.variant.paints = static_cast<std::uint8_t>(1U << static_cast<unsigned>(paint));
        Batch& batch = BatchFor(call, seen);
        const std::size_t known = batch.indices.size();
        batch.indices.resize(known + run.endIndex - run.firstIndex);
        std::transform(state.mesh.indices.begin() + run.firstIndex, state.mesh.indices.begin() + run.endIndex,
                       batch.indices.begin() + static_cast<std::ptrdiff_t>(known),
                       [base](std::uint32_t index) { return base + index; });
    }
}

/// A run may join the last batch that it overlaps, or any later one; else it gets its own right behind that.
/// The parts of a mask may come in any order.
Frame::Batch& Frame::BatchFor(const DrawCall& call, const Rect& place)
{
    // Finds the last batch that the run overlaps: joining an earlier one would put the run beneath
    // something that it must cover. With the batches A, B and C and a run that overlaps only B,
    // `behind` ends as 2. The run may join B or C, and otherwise gets a new batch between them.
    const float pixels = place.width * place.height;
    std::size_t behind = open;
    while (behind > 0 && !(call.writesColor && batches[behind - 1]->places.Overlap(place)))
        --behind;
    const std::size_t first = behind > 0 ? behind - 1 : 0;
    const float limit = open < ManyCalls ? FewPixels : MorePixels;
    Batch* found = nullptr;
    // A batch with exactly the same variant is preferred, whatever its size, as joining it asks
    // nothing more of the shader.
    for (std::size_t i = first; i < open && !found; ++i) {
        if (batches[i]->call.IsLike(call) && batches[i]->call.variant == call.variant)
            found = batches[i].get();
    }
    // Otherwise a batch with another variant will do while both are small: 1000 and 1500 pixels
    // stay below 3000. The limit rises once many batches are open.
    for (std::size_t i = first; i < open && !found; ++i) {
        if (batches[i]->call.IsLike(call) && batches[i]->pixels + pixels < limit)
            found = batches[i].get();
    }
    if (!found) {
        // Batches beyond `open` are left over from earlier use and keep their memory. The new one
        // is taken from the end and rotated into its place, which moves pointers only.
        if (open == batches.size())
            batches.push_back(std::make_unique<Batch>());
        const auto at = batches.begin() + static_cast<std::ptrdiff_t>(open++);
        found = at->get();
        found->call = call;
        found->indices.clear();
        found->places.Clear();
        found->pixels = 0;
        std::rotate(batches.begin() + static_cast<std::ptrdiff_t>(behind), at, at + 1);
    }
    // Either both textures are the same or one is 0, so the larger number is the one to bind. The
    // variant grows to do all that its runs need.
    found->call.texture = std::max(found->call.texture, call.texture);
    found->call.variant.paints |= call.variant.paints;
    found->call.variant.clips |= call.variant.clips;
    found->places.Add(place);
    found->pixels += pixels;
    return *found;
}

void Frame::EndBatches()
{
    for (std::size_t i = 0; i < open; ++i) {
        Batch& batch = *batches[i];
        // The indices of a batch end up side by side, so a single range draws all its runs in the
        // order in which they joined.
        batch.call.firstIndex = static_cast<std::uint32_t>(indices.size());
        indices.insert(indices.end(), batch.indices.begin(), batch.indices.end());
        batch.call.endIndex = static_cast<std::uint32_t>(indices.size());
        batch.call.place = batch.places.Bounds();
        calls.push_back(batch.call);
    }
    open = 0;
}

void Frame::Finish()
{
    // Wipes the marks of masks that are still entered. Outside all masks it returns at once, so
    // the batches must be closed separately.
    SwitchMask(-1);
    EndBatches();
}

/// The pixels of a mask at depth n have the lowest n bits of the stencil set.
Stencil Frame::Inside(int mask) const
{
    if (mask < 0)
        return {};
    const int depth = order.Masks()[static_cast<std::size_t>(mask)].depth;
    // Depth 3 gives the bits 7: the marks of the mask and of both around it must be there. The
    // stencil's 8 bits are all in use from depth 8 on.
    const auto bits = static_cast<std::uint8_t>((1U << std::min(depth, 8)) - 1);
    return {Stencil::Compare::Equal, Stencil::Operation::Keep, bits, bits, 0};
}

void Frame::SwitchMask(int to)
{
    if (to == currentMask)
        return;
    const auto& masks = order.Masks();
    const auto depth = [&](int mask) { return mask < 0 ? 0 : masks[static_cast<std::size_t>(mask)].depth; };
    const auto parent = [&](int mask) { return masks[static_cast<std::size_t>(mask)].parent; };
    // Up to the innermost mask that both lie in, then down again.
    int common = to;
    // Going from mask 1 to mask 2, both at depth 2 inside mask 0: `common` starts as 2 and moves
    // to 0 in the loop below, while mask 1 is wiped. Then only mask 2 is drawn, and the mark of
    // mask 0 stays untouched.
    while (depth(common) > depth(currentMask))
        common = parent(common);
    while (currentMask != common) {
        // Both sides climb together once they are equally deep. At depth 0 both are -1 and the
        // loop has ended, so no parent of -1 is asked for.
        if (depth(common) == depth(currentMask))
            common = parent(common);
        DrawMask(currentMask, false);
        currentMask = parent(currentMask);
    }
    const auto enter = [&](const auto& self, int mask) -> void {
        if (mask == common)
            return;
        // The outer masks come first, because a mask marks only pixels that already have the marks
        // of those around it.
        self(self, parent(mask));
        DrawMask(mask, true);
    };
    enter(enter, to);
    currentMask = to;
}

void Frame::DrawMask(int mask, bool enters)
{
    const MaskArea& area = order.Masks()[static_cast<std::size_t>(mask)];
    // At depth 3 the mask's own bit is 4 and the bits below are 3. Deeper than 8 there is no bit
    // left, so the call writes nothing.
    const unsigned bit = area.depth > 8 ? 0 : 1U << (area.depth - 1);
    DrawCall call;
    call.writesColor = false;
    // The bits below must be set; writing touches its own bit only.
    call.stencil.compare = Stencil::Compare::Equal;
    call.stencil.readMask = static_cast<std::uint8_t>(bit - 1);
    // The comparison sees only the bits in the read mask, so 255 passes like the lower bits alone
    // would, and it also supplies the mask's own bit for Replace to write.
    call.stencil.reference = enters ? 255 : static_cast<std::uint8_t>(bit - 1);
    call.stencil.operation = enters ? Stencil::Operation::Replace : Stencil::Operation::Zero;
    call.stencil.writeMask = static_cast<std::uint8_t>(bit);
    // What was gathered so far was tested against the old marks, so it must be drawn before they
    // change.
    EndBatches();
    const GraphicState& state = GraphicPlacer::StateOf(*area.graphic);
    if (enters) {
        call.variant.cuts = true;
        call.cutoff = area.cutoff;
        call.variant.clips = state.clip != 0;
        AddMesh(*area.graphic, call, {0, 0, projection.picture.x, projection.picture.y});
        // The marks must be complete before anything inside the mask is drawn.
        EndBatches();
    } else {
        // Where the mask has left no mark, there is none to wipe away: a square around it will do.
        call.variant.paints = 1U << static_cast<unsigned>(Paint::Color);
        // The square goes straight into the lists. No batch is open at this point, so the order of
        // the calls holds.
        call.firstIndex = static_cast<std::uint32_t>(indices.size());
        AddSquare(state.bounds, Paint::Color);
        call.endIndex = static_cast<std::uint32_t>(indices.size());
        call.place = projection.ToPicture(state.bounds);
        calls.push_back(call);
    }
}

} // namespace engine
