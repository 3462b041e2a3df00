#include "engine/models/SkeletonAsset.h"

#include "engine/models/AssetFile.h"

#include <algorithm>

namespace engine {

namespace {

constexpr const char* Kind = "skeleton 1";

} // namespace

namespace detail {

template <class File>
void Fields(File& file, SkeletonAsset::Pose& pose)
{
    file(pose.position, pose.angle, pose.scale);
}
template <class File>
void Fields(File& file, SkeletonAsset::Bone& bone)
{
    file(bone.name, bone.parent, bone.setup);
}
template <class File>
void Fields(File& file, SkeletonAsset::Slot& slot)
{
    file(slot.name, slot.bone, slot.picture);
}
template <class File>
void Fields(File& file, SkeletonAsset::Picture& picture)
{
    file(picture.slot, picture.name, picture.atlas, picture.uv, picture.place, picture.size);
}
template <class File>
void Fields(File& file, SkeletonAsset::Skin& skin)
{
    file(skin.name, skin.pictures);
}
template <class File>
void Fields(File& file, SkeletonAsset::Atlas& atlas)
{
    file(atlas.name, atlas.file);
}
template <class File>
void Fields(File& file, SkeletonAsset::Animation::Track& track)
{
    file(track.bone, track.kind, track.curve);
}
template <class File>
void Fields(File& file, SkeletonAsset::Animation::Change& change)
{
    file(change.time, change.slot, change.picture);
}
template <class File>
void Fields(File& file, SkeletonAsset::Animation::Event& event)
{
    file(event.time, event.name);
}
template <class File>
void Fields(File& file, SkeletonAsset::Animation& animation)
{
    file(animation.name, animation.length, animation.tracks, animation.changes, animation.events);
}
template <class File>
void Fields(File& file, SkeletonAsset& asset)
{
    file(asset.name, asset.bones, asset.slots, asset.skins, asset.atlases, asset.animations);
}

} // namespace detail

Own<SkeletonAsset> SkeletonAsset::Read(std::span<const std::uint8_t> file)
{
    detail::AssetReader reader(file);
    std::string kind;
    reader(kind);
    if (kind != Kind)
        throw codec::InvalidData("this is no skeleton");
    auto asset = New<SkeletonAsset>();
    reader(*asset);
    reader.End();
    asset->Check();
    for (const Atlas& atlas : asset->atlases)
        asset->decoded.push_back(Bitmap::Decode(atlas.file));
    return asset;
}

void SkeletonAsset::MakeTextures()
{
    for (std::size_t i = 0; i < decoded.size(); ++i)
        atlases[i].texture = Texture::Make(decoded[i]);
    decoded.clear();
}

Bytes SkeletonAsset::Write() const
{
    detail::AssetWriter writer;
    std::string kind = Kind;
    writer(kind, const_cast<SkeletonAsset&>(*this));
    return writer.Take();
}

/// Everything that drawing and moving rely on without another look.
void SkeletonAsset::Check() const
{
    for (std::size_t i = 0; i < bones.size(); ++i) {
        if (bones[i].parent >= 0)
            detail::CheckIndex(bones[i].parent, i, "parent");
    }
    for (const Slot& slot : slots)
        detail::CheckIndex(slot.bone, bones.size(), "bone");
    if (skins.empty())
        throw codec::InvalidData("there is no skin");
    for (const Skin& skin : skins) {
        for (const Picture& picture : skin.pictures) {
            detail::CheckIndex(picture.slot, slots.size(), "slot");
            detail::CheckIndex(picture.atlas, atlases.size(), "atlas");
        }
    }
    for (const Animation& animation : animations) {
        if (!(animation.length >= 0))
            throw codec::InvalidData("the animation " + animation.name + " has no length");
        for (const Animation::Track& track : animation.tracks) {
            detail::CheckIndex(track.bone, bones.size(), "bone");
            if (track.kind > Animation::Track::Kind::ScaleY)
                throw codec::InvalidData("no such kind of track");
        }
        for (const Animation::Change& change : animation.changes)
            detail::CheckIndex(change.slot, slots.size(), "slot");
        if (!std::ranges::is_sorted(animation.events, {}, &Animation::Event::time) ||
            !std::ranges::is_sorted(animation.changes, {}, &Animation::Change::time))
            throw codec::InvalidData("the animation " + animation.name + " is out of order");
    }
}

int SkeletonAsset::FindBone(std::string_view wanted) const
{
    const auto found = std::ranges::find(bones, wanted, &Bone::name);
    return found == bones.end() ? -1 : static_cast<int>(found - bones.begin());
}

const SkeletonAsset::Animation* SkeletonAsset::FindAnimation(std::string_view wanted) const
{
    const auto found = std::ranges::find(animations, wanted, &Animation::name);
    return found == animations.end() ? nullptr : &*found;
}

const SkeletonAsset::Picture* SkeletonAsset::FindPicture(const Skin* skin, int slot,
                                                         std::string_view picture) const
{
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
