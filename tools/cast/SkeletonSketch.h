#pragma once

#include "engine/models/SkeletonAsset.h"
#include "tools/cast/Look.h"

#include <string>
#include <string_view>
#include <vector>

namespace cast {

std::string Hex(const engine::Color& color);
/// Part of an SVG text.
std::string Shape(std::string_view path, const engine::Color& fill, std::string_view more = {});
std::string Stroke(std::string_view path, const engine::Color& color, float width);
std::string Disc(engine::Vec2 centre, engine::Vec2 radius, const engine::Color& fill);

/// Puts a jointed figure together from drawings in the space of `Look.h`, whose ground lies at a given
/// height.
class SkeletonSketch
{
public:
    /// Units of the finished figure for each unit of the drawings.
    static constexpr float Size = 8;

    SkeletonSketch(std::string name, float ground) : ground(ground) { asset.name = std::move(name); }

    /// `pivot` is its place in the drawings. The parent comes first; the first bone has none.
    void Bone(std::string name, std::string_view parent, engine::Vec2 pivot, float angle = 0);

    /// A place for pictures on a bone, in front of all that came before.
    void Slot(std::string name, std::string_view bone, std::string picture, bool isHead = false);
    /// A picture for that slot: what the drawing shows within the rectangle.
    void Picture(std::string_view slot, std::string name, const engine::Rect& area, std::string svg);
    /// A slot with an atlas of its own, empty until something is put there.
    void Holder(std::string slot, std::string_view bone, std::string atlas, float size);

    /// Each line moves something. "Head.angle 0: 0; 1: 5" turns a bone (also: x, y, scaleX, scaleY), "eyes =
    /// 1 closed; 1.1 open" changes pictures, "! 4 idle_loop" tells an event.
    void Animation(std::string name, float length, std::string_view tracks);

    /// The figure at a moment of an animation, in the space of the drawings: part of an SVG text.
    std::string Svg(std::string_view animation, float time) const;

    /// With skins in which the head, the body, or both are mirrored, if wanted.
    engine::Bytes Finish(bool canTurn);

private:
    struct Drawn
    {
        std::size_t slot;
        std::string name;
        engine::Rect area;
        std::string svg;
    };
    void AddMirroredSkin(std::string name, bool turnsHead, bool turnsBody);
    int BoneIndex(std::string_view name) const;
    int SlotIndex(std::string_view name) const;
    std::string Placed(int bone, const engine::SkeletonData::Animation& animation, float time,
                       std::string svg) const;
    void Pack();
    void AddPicture(const Drawn& drawn, engine::Rect pixels, engine::Vec2 atlasSize);
    void AddTrack(engine::SkeletonData::Animation& animation, std::string_view line) const;

    engine::SkeletonData asset;
    float ground;
    std::vector<engine::Vec2> pivots; ///< Of the bones.
    std::vector<bool> isHead;         ///< Of the slots.
    std::vector<Drawn> drawn;
};

} // namespace cast
