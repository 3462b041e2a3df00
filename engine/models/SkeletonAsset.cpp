/*
 * Reads and writes skeleton files, checks them, and prepares their atlases for drawing. The Fields
 * functions give the layout for both directions, as each type lists its members once. Parse reads
 * everything, checks it and then decodes the atlas images into bitmaps; the SkeletonAsset
 * constructor makes textures of these and lets go of the image data. SkeletonAnimationState and
 * FindPicture index and search without further tests, relying on what Check has made sure of.
 */
#include "engine/models/SkeletonAsset.h"

#include "engine/models/AssetFile.h"

#include <algorithm>

namespace engine {

namespace {

// Parse accepts only this exact text at the start of a file.
constexpr const char* Kind = "skeleton 1";
/// A frame must not have to tell the events of a million rounds.
constexpr float ShortestAnimation = 0.01F;

} // namespace

namespace detail {

// The order of members is the order in the file, for reading and writing alike, so a change here
// makes existing files unreadable.
template <class File>
void Fields(File& file, SkeletonData::Pose& pose)
{
    file(pose.position, pose.angle, pose.scale);
}
template <class File>
void Fields(File& file, SkeletonData::Bone& bone)
{
    file(bone.name, bone.parent, bone.setup);
}
template <class File>
void Fields(File& file, SkeletonData::Slot& slot)
{
    file(slot.name, slot.bone, slot.picture);
}
template <class File>
void Fields(File& file, SkeletonData::Picture& picture)
{
    file(picture.slot, picture.name, picture.atlas, picture.uv, picture.place, picture.size);
}
template <class File>
void Fields(File& file, SkeletonData::Skin& skin)
{
    file(skin.name, skin.pictures);
}
// Only the encoded image is stored. The bitmap is left out because Parse makes it anew from these
// bytes.
template <class File>
void Fields(File& file, SkeletonData::Atlas& atlas)
{
    file(atlas.name, atlas.file);
}
template <class File>
void Fields(File& file, SkeletonData::Animation::Track& track)
{
    file(track.bone, track.kind, track.curve);
}
template <class File>
void Fields(File& file, SkeletonData::Animation::Change& change)
{
    file(change.time, change.slot, change.picture);
}
template <class File>
void Fields(File& file, SkeletonData::Animation::Event& event)
{
    file(event.time, event.name);
}
template <class File>
void Fields(File& file, SkeletonData::Animation& animation)
{
    file(animation.name, animation.length, animation.tracks, animation.changes, animation.events);
}
template <class File>
void Fields(File& file, SkeletonData& asset)
{
    file(asset.name, asset.bones, asset.slots, asset.skins, asset.atlases, asset.animations);
}

} // namespace detail

namespace {

/// Everything that drawing and moving rely on without another look.
void Check(const SkeletonData& data)
{
    for (std::size_t i = 0; i < data.bones.size(); ++i) {
        // A parent has to come before its child: bone 3 may name 0, 1 or 2. So one pass from front
        // to back meets every parent first. Negative means no parent.
        if (data.bones[i].parent >= 0)
            detail::CheckIndex(data.bones[i].parent, i, "parent");
    }
    for (const SkeletonData::Slot& slot : data.slots)
        detail::CheckIndex(slot.bone, data.bones.size(), "bone");
    // FindPicture falls back on the first skin and takes it without asking whether there is one.
    if (data.skins.empty())
        throw codec::InvalidData("there is no skin");
    for (const SkeletonData::Skin& skin : data.skins) {
        for (const SkeletonData::Picture& picture : skin.pictures) {
            detail::CheckIndex(picture.slot, data.slots.size(), "slot");
            detail::CheckIndex(picture.atlas, data.atlases.size(), "atlas");
        }
    }
    for (const SkeletonData::Animation& animation : data.animations) {
        // The negation refuses NaN as well. At the shortest length a frame of 0.1 s makes
        // SkeletonAnimationState::TellEvents go through about ten rounds, not thousands.
        if (!(animation.length >= ShortestAnimation))
            throw codec::InvalidData("the animation " + animation.name + " has no length");
        for (const SkeletonData::Animation::Track& track : animation.tracks) {
            detail::CheckIndex(track.bone, data.bones.size(), "bone");
            // The kind comes from the file as it is, so it may be a number that the enum doesn't
            // have. This test needs ScaleY to stay the last kind; one added behind it would be
            // refused.
            if (track.kind > SkeletonData::Animation::Track::Kind::ScaleY)
                throw codec::InvalidData("no such kind of track");
        }
        for (const SkeletonData::Animation::Change& change : animation.changes)
            detail::CheckIndex(change.slot, data.slots.size(), "slot");
        // TellEvents calls its listeners in list order, and Blend lets the last change that has
        // been reached win; both need rising times. Equal times are allowed and keep their order.
        if (!std::ranges::is_sorted(animation.events, {}, &SkeletonData::Animation::Event::time) ||
            !std::ranges::is_sorted(animation.changes, {}, &SkeletonData::Animation::Change::time))
            throw codec::InvalidData("the animation " + animation.name + " is out of order");
    }
}

} // namespace

SkeletonData SkeletonData::Parse(std::span<const std::uint8_t> file)
{
    detail::AssetReader reader(file);
    std::string kind;
    reader(kind);
    if (kind != Kind)
        throw codec::InvalidData("this is no skeleton");
    SkeletonData data;
    reader(data);
    reader.End();
    // Runs before the images are decoded, so that faulty data is refused without that work.
    Check(data);
    for (Atlas& atlas : data.atlases)
        atlas.bitmap = Bitmap::Decode(atlas.file);
    return data;
}

// Textures are added in the order of the atlases, so a picture's atlas index finds its texture
// too. The encoded bytes and the pixels are released afterwards; whoever wants to write the data
// with its images has to do so before handing it over.
SkeletonAsset::SkeletonAsset(SkeletonData data) : SkeletonData(std::move(data))
{
    for (Atlas& atlas : atlases) {
        textures.push_back(Texture::Make(atlas.bitmap));
        atlas.file = {};
        atlas.bitmap = {};
    }
}

Bytes SkeletonData::Write() const
{
    detail::AssetWriter writer;
    std::string kind = Kind;
    // Fields needs a changeable object for the sake of the reader; here the data must only be
    // read.
    writer(kind, const_cast<SkeletonData&>(*this));
    return writer.Take();
}

// Bones with the same name are not refused by Check; the first one is found.
int SkeletonData::FindBone(std::string_view wanted) const
{
    const auto found = std::ranges::find(bones, wanted, &Bone::name);
    return found == bones.end() ? -1 : static_cast<int>(found - bones.begin());
}

// Null if there is none, which SkeletonAnimationState::SetAnimation turns into an exception. Track
// entries keep the pointer, so the list must stay unchanged while they play.
const SkeletonData::Animation* SkeletonData::FindAnimation(std::string_view wanted) const
{
    const auto found = std::ranges::find(animations, wanted, &Animation::name);
    return found == animations.end() ? nullptr : &*found;
}

const SkeletonData::Picture* SkeletonData::FindPicture(const Skin* skin, int slot,
                                                       std::string_view picture) const
{
    // The wanted skin goes first and the first skin fills its gaps: a skin that only brings
    // another hat needs no pictures for the other slots. A null skin means the first one alone.
    for (const Skin* from : {skin, &skins.front()}) {
        if (!from)
            continue;
        const auto found = std::ranges::find_if(
            from->pictures, [&](const Picture& p) { return p.slot == slot && p.name == picture; });
        if (found != from->pictures.end())
            return &*found;
    }
    return nullptr;
}

} // namespace engine
