/*
 * Turns a figure sketched as bones, slots, SVG pictures and lines of animation text into the bytes
 * of a skeleton asset. Bones come first, then the slots on them, then the pictures and animations
 * that name both, because names are looked up at once and an unknown one throws. Pictures are only
 * noted until Finish draws them into one atlas and builds the skins, while Svg puts the same notes
 * together as a still of an animation. Sketch places count downwards and asset places upwards, so
 * y changes its sign between them.
 */
#include "tools/cast/SkeletonSketch.h"

#include "engine/core/Strings.h"
#include "engine/svg/Svg.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <stdexcept>

namespace cast {

using engine::Color;
using engine::Rect;
using engine::SkeletonData;
using engine::Trim;
using engine::Vec2;
using engine::Words;

namespace {

constexpr float PixelsPerUnit = 1.5F;
constexpr int AtlasWidth = 1024;
/// Keeps neighbours out of each other's smaller copies.
constexpr int Gap = 4;

// Two decimals are all that reaches the SVG text: a scale of 1.004 is written as 1.00.
std::string Number(float value)
{
    char text[24];
    std::snprintf(text, sizeof text, "%.2f", static_cast<double>(value));
    return text;
}

/// Takes the time off a text such as "1.5 closed".
float TakeTime(std::string_view& text)
{
    float time = 0;
    // from_chars doesn't skip leading spaces, so callers trim the text first. It stops behind the
    // number, and "closed" is what remains of "1.5 closed".
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), time);
    if (error != std::errc())
        throw std::invalid_argument("a time is missing: " + std::string(text));
    text = Trim(text.substr(static_cast<std::size_t>(end - text.data())));
    return time;
}

} // namespace

// Alpha isn't part of the result; the shapes below write it as an opacity of its own. Components
// should lie within 0 to 1, because the mask wraps larger values. It also keeps each to two
// digits, which with '#' and the closing zero fill the 8 characters. For example, 0.5 gives 127.5,
// rounded to 128, or "80".
std::string Hex(const Color& color)
{
    char text[8];
    const auto byte = [](float value) { return static_cast<unsigned>(std::lround(value * 255)) & 255U; };
    std::snprintf(text, sizeof text, "#%02x%02x%02x", byte(color.r), byte(color.g), byte(color.b));
    return text;
}

// The last argument goes into the tag as it stands, so it has to consist of whole attributes.
std::string Shape(std::string_view path, const Color& fill, std::string_view more)
{
    return "<path d=\"" + std::string(path) + "\" fill=\"" + Hex(fill) + "\" fill-opacity=\"" +
           Number(fill.a) + "\" " + std::string(more) + "/>";
}

std::string Stroke(std::string_view path, const Color& color, float width)
{
    return "<path d=\"" + std::string(path) + "\" fill=\"none\" stroke=\"" + Hex(color) +
           "\" stroke-opacity=\"" + Number(color.a) + "\" stroke-width=\"" + Number(width) +
           "\" stroke-linecap=\"round\" stroke-linejoin=\"round\"/>";
}

std::string Disc(Vec2 centre, Vec2 radius, const Color& fill)
{
    return "<ellipse cx=\"" + Number(centre.x) + "\" cy=\"" + Number(centre.y) + "\" rx=\"" +
           Number(radius.x) + "\" ry=\"" + Number(radius.y) + "\" fill=\"" + Hex(fill) +
           "\" fill-opacity=\"" + Number(fill.a) + "\"/>";
}

int SkeletonSketch::BoneIndex(std::string_view name) const
{
    const int index = asset.FindBone(name);
    if (index < 0)
        throw std::logic_error("there is no bone " + std::string(name));
    return index;
}

// Finds the first slot of that name, so a second one with the same name could never be reached.
int SkeletonSketch::SlotIndex(std::string_view name) const
{
    const auto found = std::ranges::find(asset.slots, name, &SkeletonData::Slot::name);
    if (found == asset.slots.end())
        throw std::logic_error("there is no slot " + std::string(name));
    return static_cast<int>(found - asset.slots.begin());
}

void SkeletonSketch::Bone(std::string name, std::string_view parent, Vec2 pivot, float angle)
{
    SkeletonData::Bone bone;
    bone.name = std::move(name);
    Vec2 from{0, ground};
    // The first bone is the root: its parent's name is ignored and it is measured from the ground.
    // Others need a parent that was added before them. A pivot at (10, 60) under a parent at (0,
    // 100) gets the position (10, 40), times Size.
    if (!asset.bones.empty()) {
        bone.parent = BoneIndex(parent);
        from = pivots[static_cast<std::size_t>(bone.parent)];
    }
    bone.setup.position = Vec2{pivot.x - from.x, from.y - pivot.y} * Size;
    bone.setup.angle = angle;
    asset.bones.push_back(std::move(bone));
    // Stays in step with asset.bones: the same index gives a bone's place in the sketch, which the
    // asset holds only relative to the parent.
    pivots.push_back(pivot);
}

void SkeletonSketch::AddMirroredSkin(std::string name, bool turnsHead, bool turnsBody)
{
    // Works on a copy of the first skin, which therefore has to be complete and still unmirrored.
    SkeletonData::Skin skin = asset.skins.front();
    skin.name = std::move(name);
    for (SkeletonData::Picture& picture : skin.pictures) {
        const auto slot = static_cast<std::size_t>(picture.slot);
        // Only pictures on bones exactly in the middle are turned over; those on bones to either
        // side, such as limbs, keep their pictures. The comparison is exact, so a pivot at 0.01
        // already counts as beside the middle.
        const bool isInTheMiddle = pivots[static_cast<std::size_t>(asset.slots[slot].bone)].x == 0;
        if (isInTheMiddle && (isHead[slot] ? turnsHead : turnsBody)) {
            picture.place.position.x = -picture.place.position.x;
            picture.place.scale.x = -1;
        }
    }
    asset.skins.push_back(std::move(skin));
}

// The order of the calls matters, as Svg paints the first slot first and later ones over it.
// isHead grows along with asset.slots and shares its indices.
void SkeletonSketch::Slot(std::string name, std::string_view bone, std::string picture, bool belongsToHead)
{
    asset.slots.push_back({std::move(name), BoneIndex(bone), std::move(picture)});
    isHead.push_back(belongsToHead);
}

void SkeletonSketch::Picture(std::string_view slot, std::string name, const Rect& area, std::string svg)
{
    drawn.push_back({static_cast<std::size_t>(SlotIndex(slot)), std::move(name), area, std::move(svg)});
}

std::string SkeletonSketch::Svg(std::string_view name, float time) const
{
    const SkeletonData::Animation* animation = asset.FindAnimation(name);
    if (!animation)
        throw std::invalid_argument("there is no animation " + std::string(name));
    std::string svg;
    for (std::size_t i = 0; i < asset.slots.size(); ++i) {
        std::string_view shown = asset.slots[i].picture;
        // The changes are sorted by time, so the last one that fits wins: with changes at 0.5 and
        // 1.2, a time of 1 shows the first. Without any, the slot's own picture stays.
        for (const SkeletonData::Animation::Change& change : animation->changes) {
            if (change.slot == static_cast<int>(i) && change.time <= time)
                shown = change.picture;
        }
        // A name without a drawing adds nothing, so a slot can be emptied by changing to such a
        // name.
        for (const Drawn& one : drawn) {
            if (one.slot == i && one.name == shown)
                svg += Placed(asset.slots[i].bone, *animation, time, one.svg);
        }
    }
    return svg;
}

/// With what the animation makes of a bone and of all on which it hangs.
std::string SkeletonSketch::Placed(int bone, const SkeletonData::Animation& animation, float time,
                                   std::string svg) const
{
    // Goes from the bone up to the root and wraps one more group around the text each time, so the
    // bone's own movement is innermost and its parents carry it along.
    for (; bone >= 0; bone = asset.bones[static_cast<std::size_t>(bone)].parent) {
        // Values at rest, for whatever has no track: no shift, no turn, and a scale of 1, since 0
        // would make the picture vanish.
        std::array<float, 5> change{0, 0, 0, 1, 1}; // In the order of `Kind`.
        for (const SkeletonData::Animation::Track& track : animation.tracks) {
            if (track.bone == bone)
                change[static_cast<std::size_t>(track.kind)] = track.curve(time);
        }
        const Vec2 pivot = pivots[static_cast<std::size_t>(bone)];
        const auto [x, y, angle, scaleX, scaleY] = change;
        // SVG applies these from right to left: the pivot goes to the origin, the picture is
        // scaled and turned there, then put back with the shift added. Dividing by Size returns to
        // sketch units. The y shift and the angle are negated because SVG counts downwards and
        // clockwise.
        svg = "<g transform=\"translate(" + Number(pivot.x + x / Size) + ' ' + Number(pivot.y - y / Size) +
              ") rotate(" + Number(-angle) + ") scale(" + Number(scaleX) + ' ' + Number(scaleY) +
              ") translate(" + Number(-pivot.x) + ' ' + Number(-pivot.y) + ")\">" + svg + "</g>";
    }
    return svg;
}

/// Rows of pictures, the tallest first.
void SkeletonSketch::Pack()
{
    std::vector<std::pair<const Drawn*, engine::Bitmap>> order;
    for (const Drawn& one : drawn) {
        const Rect& area = one.area;
        // The view box cuts the drawing to its area. At 1.5 pixels per unit, an area of 100 by 40
        // becomes a bitmap of 150 by 60. The pointers into drawn hold only as long as nothing is
        // added to it.
        order.emplace_back(&one, engine::DrawSvg("<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" +
                                                     Number(area.width) + "\" height=\"" +
                                                     Number(area.height) + "\" viewBox=\"" + Number(area.x) +
                                                     ' ' + Number(area.y) + ' ' + Number(area.width) + ' ' +
                                                     Number(area.height) + "\">" + one.svg + "</svg>",
                                                 PixelsPerUnit));
    }
    // With the tallest first, the first picture of a row sets its height and little space is lost.
    // Equal heights keep the order in which they were noted, so the same sketch gives the same
    // atlas.
    std::ranges::stable_sort(order, std::greater(), [](const auto& one) { return one.second.height; });
    std::vector<std::pair<int, int>> places;
    int x = 0;
    int y = 0;
    int row = 0;
    for (const auto& [one, bitmap] : order) {
        // The gap to the right isn't counted: at x 604 a bitmap of 420 still fits, as it ends at
        // 1024, and one of 421 starts a new row. A single picture may be at most 1024 pixels wide,
        // about 682 units.
        if (x + bitmap.width > AtlasWidth) {
            x = 0;
            y += row + Gap;
            row = 0;
        }
        places.emplace_back(x, y);
        x += bitmap.width + Gap;
        row = std::max(row, bitmap.height);
    }
    engine::Bitmap atlas{AtlasWidth, y + row, {}};
    // Four bytes for each pixel, all zero, so the gaps between pictures are transparent.
    atlas.pixels.resize(static_cast<std::size_t>(atlas.width * atlas.height * 4));
    const Vec2 size{static_cast<float>(atlas.width), static_cast<float>(atlas.height)};
    // Goes to the front because AddPicture fills the first skin. The skin from Holder, if there is
    // one, moves to index 1, where Finish looks for it.
    asset.skins.insert(asset.skins.begin(), {"Default", {}});
    for (std::size_t i = 0; i < order.size(); ++i) {
        const engine::Bitmap& from = order[i].second;
        const auto [left, top] = places[i];
        for (int line = 0; line < from.height; ++line) {
            // Copied line by line, since a line of the atlas is longer than one of the bitmap.
            std::copy_n(
                from.pixels.begin() + static_cast<std::ptrdiff_t>(line) * from.width * 4, from.width * 4,
                atlas.pixels.begin() + (static_cast<std::ptrdiff_t>(top + line) * atlas.width + left) * 4);
        }
        AddPicture(*order[i].first,
                   {static_cast<float>(left), static_cast<float>(top), static_cast<float>(from.width),
                    static_cast<float>(from.height)},
                   size);
    }
    asset.atlases.insert(asset.atlases.begin(), {asset.name, atlas.EncodePng(), {}});
}

void SkeletonSketch::AddPicture(const Drawn& one, Rect pixels, Vec2 atlasSize)
{
    SkeletonData::Picture picture;
    picture.slot = static_cast<int>(one.slot);
    picture.name = one.name;
    // Texture coordinates count from the bottom: in an atlas 1024 high, a picture of 256 at the
    // very top starts at 1 - 256 / 1024 = 0.75 and is 0.25 high.
    picture.uv = {pixels.x / atlasSize.x, 1 - (pixels.y + pixels.height) / atlasSize.y,
                  pixels.width / atlasSize.x, pixels.height / atlasSize.y};
    const Vec2 pivot = pivots[static_cast<std::size_t>(asset.slots[one.slot].bone)];
    // From the bone's pivot to the middle of the picture, not to its corner.
    picture.place.position = Vec2{one.area.Center().x - pivot.x, pivot.y - one.area.Center().y} * Size;
    // The bitmap is as large as the next whole pixels.
    picture.size = Vec2{pixels.width, pixels.height} * (Size / PixelsPerUnit);
    asset.skins.front().pictures.push_back(std::move(picture));
}

void SkeletonSketch::Holder(std::string slot, std::string_view bone, std::string atlas, float size)
{
    Slot(slot, bone, "item");
    // The 64 bytes are 4 by 4 pixels of four bytes each, all transparent, so nothing of this atlas
    // can be seen as it is written.
    const engine::Bitmap empty{4, 4, std::vector<std::uint8_t>(64)};
    asset.atlases.push_back({std::move(atlas), empty.EncodePng(), {}});
    // All holders share this one skin. They have to come before Finish, which merges it into the
    // figure's own.
    if (asset.skins.empty())
        asset.skins.push_back({"items", {}});
    SkeletonData::Picture picture;
    picture.slot = SlotIndex(slot);
    picture.name = "item";
    // For the first holder the size is 1 by now, and 1 is where its atlas lies once Pack has put
    // the figure's at 0.
    picture.atlas = static_cast<int>(asset.atlases.size()); // The figure's own atlas will come first.
    picture.uv = {0, 0, 1, 1};
    picture.size = Vec2{size, size} * Size;
    // Hands point along their x axis.
    picture.place.angle = -90;
    asset.skins.back().pictures.push_back(std::move(picture));
}

void SkeletonSketch::AddTrack(SkeletonData::Animation& animation, std::string_view line) const
{
    // Needs a trimmed line that isn't empty, which Animation sees to. There are three kinds: "!
    // 0.5 step" is an event, "eyes = 0 open; 1.5 closed" changes pictures, and "arm.angle"
    // followed by keys is a curve.
    if (line.front() == '!') {
        line.remove_prefix(1);
        line = Trim(line);
        const float time = TakeTime(line);
        animation.events.push_back({time, std::string(line)});
        return;
    }
    // The name ends at the first space, so bones and slots with spaces in their names can't be
    // addressed, and "=" needs a space before it.
    const std::string_view what = line.substr(0, line.find(' '));
    std::string_view values = Trim(line.substr(what.size()));
    if (values.starts_with('=')) {
        values.remove_prefix(1);
        for (const std::string_view entry : Words(values, ";")) {
            std::string_view change = Trim(entry);
            // Allows a semicolon at the end of the list.
            if (change.empty())
                continue;
            const float time = TakeTime(change);
            animation.changes.push_back({time, SlotIndex(what), std::string(change)});
        }
        return;
    }
    using Kind = SkeletonData::Animation::Track::Kind;
    const std::size_t dot = what.find('.');
    const std::string_view kind = what.substr(dot + 1);
    std::vector<engine::Curve::Key> keys = engine::Curve::Parse(values).Keys();
    for (engine::Curve::Key& key : keys) {
        // Keys without an ease of their own start and stop softly; one that names another ease
        // keeps it.
        if (key.ease == engine::Ease::Default)
            key.ease = engine::Ease::InOutSine;
    }
    // The last branch isn't tested: whatever isn't one of the four endings before it becomes
    // ScaleY, so a new kind needs its branch above that.
    animation.tracks.push_back({BoneIndex(what.substr(0, dot)),
                                kind == "x"        ? Kind::X
                                : kind == "y"      ? Kind::Y
                                : kind == "angle"  ? Kind::Angle
                                : kind == "scaleX" ? Kind::ScaleX
                                                   : Kind::ScaleY,
                                engine::Curve(std::move(keys))});
}

void SkeletonSketch::Animation(std::string name, float length, std::string_view tracks)
{
    SkeletonData::Animation& animation = asset.animations.emplace_back();
    animation.name = std::move(name);
    animation.length = length;
    for (const std::string_view line : Words(tracks, "\n")) {
        if (!Trim(line).empty())
            AddTrack(animation, Trim(line));
    }
    // Svg relies on this order. Changes at the same time stay as written, so the lower line wins.
    std::ranges::stable_sort(animation.changes, {}, &SkeletonData::Animation::Change::time);
    std::ranges::stable_sort(animation.events, {}, &SkeletonData::Animation::Event::time);
}

// Meant to be called once, at the end, as Pack puts in another skin and another atlas each time.
engine::Bytes SkeletonSketch::Finish(bool canTurn)
{
    Pack();
    // What is held was noted first, in a skin of its own.
    if (asset.skins.size() > 1) {
        // The held pictures join the figure's own skin before any mirrored copy is made, so each
        // of the copies contains them too.
        const auto& items = asset.skins[1].pictures;
        asset.skins.front().pictures.insert(asset.skins.front().pictures.end(), items.begin(), items.end());
        asset.skins.pop_back();
    }
    if (canTurn) {
        AddMirroredSkin("Head_Re", true, false);
        AddMirroredSkin("Body_Re", false, true);
        AddMirroredSkin("HeadBody_Re", true, true);
    }
    return asset.Write();
}

} // namespace cast
