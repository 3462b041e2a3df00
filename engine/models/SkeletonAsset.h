#pragma once

#include "engine/anim/Curve.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"

#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine {

/// What a small jointed figure is made of: bones, pictures in slots, skins that choose the pictures, and
/// animations. Lengths are in the file's own units, y upwards.
struct SkeletonData
{
    /// Where something lies from its parent. Angles in degrees.
    struct Pose
    {
        Vec2 position;
        float angle = 0;
        Vec2 scale{1, 1};
    };
    /// Parents come before children.
    struct Bone
    {
        std::string name;
        int parent = -1;
        Pose setup;
    };
    /// Shows one picture at a time; later slots lie in front.
    struct Slot
    {
        std::string name;
        int bone = 0;
        std::string picture; ///< At first; may be none.
    };
    struct Picture
    {
        int slot = 0;
        std::string name;
        int atlas = 0;
        Rect uv; ///< In the atlas, from its lower left corner.
        Pose place;
        Vec2 size;
    };
    /// A skin without some picture takes it from the first one.
    struct Skin
    {
        std::string name;
        std::vector<Picture> pictures;
    };
    struct Atlas
    {
        std::string name;
        Bytes file; ///< As PNG.
        Bitmap bitmap;
    };
    struct Animation
    {
        /// Changes a bone on top of how it was set up.
        struct Track
        {
            enum class Kind : std::uint8_t
            {
                X,
                Y,
                Angle,
                ScaleX,
                ScaleY
            };
            int bone = 0;
            Kind kind = Kind::Angle;
            Curve curve;
        };
        struct Change
        {
            float time = 0;
            int slot = 0;
            std::string picture;
        };
        struct Event
        {
            float time = 0;
            std::string name;
        };
        std::string name;
        float length = 0;
        std::vector<Track> tracks;
        std::vector<Change> changes; ///< By time, as the events.
        std::vector<Event> events;
    };

    /// Throws with the reason for anything but a whole file. Any thread.
    static SkeletonData Parse(std::span<const std::uint8_t> file);
    Bytes Write() const;

    int FindBone(std::string_view name) const;
    const Animation* FindAnimation(std::string_view name) const;
    /// None if neither the skin nor the first one has it.
    const Picture* FindPicture(const Skin* skin, int slot, std::string_view picture) const;

    std::string name;
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Skin> skins;
    std::vector<Atlas> atlases;
    std::vector<Animation> animations;
};

/// The same with its pictures on the graphics side, as something that many figures share.
class SkeletonAsset final : public Object, public SkeletonData
{
public:
    explicit SkeletonAsset(SkeletonData data);
    static Own<SkeletonAsset> Read(std::span<const std::uint8_t> file)
    {
        return New<SkeletonAsset>(Parse(file));
    }

    std::vector<Own<Texture>> textures; ///< Of the atlases.
};

} // namespace engine
