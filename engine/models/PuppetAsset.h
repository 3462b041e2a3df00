#pragma once

#include "engine/anim/Curve.h"
#include "engine/core/Object.h"
#include "engine/io/Files.h"
#include "engine/math/Math.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace engine {

/// How far a parameter is on its way between two of its values: 0 at `from` and before, 1 at `to` and beyond.
struct Ramp
{
    std::uint16_t parameter = 0;
    float from = 0;
    float to = 1;

    float At(std::span<const float> values) const
    {
        return std::clamp((values[parameter] - from) / (to - from), 0.0F, 1.0F);
    }
};

/// What a puppet is made of. All lengths are in the file's own units, y upwards.
struct PuppetData
{
    struct Parameter
    {
        std::string id;
        float min = 0;
        float max = 1;
        float start = 0;
    };

    /// A joint: it turns, moves and scales what hangs on it about its pivot. Parents come before children.
    struct Bone
    {
        struct Bend
        {
            Ramp ramp;
            float angle = 0; ///< Degrees.
            Vec2 move;
            Vec2 grow; ///< Added to the scale.
        };
        int parent = -1;
        Vec2 pivot;
        std::vector<Bend> bends;
    };

    /// One plane of the figure: triangles of plain colours. Later parts lie in front.
    struct Part
    {
        /// Where the points go with certain parameters. With several ramps their product counts.
        struct Form
        {
            std::vector<Ramp> ramps;
            std::vector<Vec2> offsets; ///< As many as the part has points.
        };
        std::string name;
        int bone = 0;
        std::vector<Vec2> points;
        std::vector<std::uint32_t> colors; ///< 0xRRGGBBAA of each point.
        std::vector<std::uint16_t> indices;
        std::vector<Form> forms;
        std::vector<Ramp> fades; ///< It shows as much as their product says.
    };

    struct Motion
    {
        struct Track
        {
            std::uint16_t parameter = 0;
            Curve curve;
        };
        std::string name;
        float length = 1;
        bool loops = false;
        std::string next; ///< What follows by itself at its end, or nothing.
        float nextFade = 0.5F;
        std::vector<Track> tracks; ///< By parameter.
    };

    /// A parameter that swings by itself around its value.
    struct Harmonic
    {
        std::uint16_t parameter = 0;
        float reach = 1;
        float duration = 4; ///< Seconds of one swing.
    };

    /// A parameter that trails behind others, as hair behind the head.
    struct Sway
    {
        struct Input
        {
            std::uint16_t parameter = 0;
            float weight = 1;
        };
        std::uint16_t destination = 0;
        std::vector<Input> inputs;
        float stiffness = 60;
        float damping = 6;
    };

    /// Throws with the reason for anything but a whole file. Any thread.
    static PuppetData Parse(std::span<const std::uint8_t> file);
    Bytes Write() const;

    /// -1 if there is none.
    int FindParameter(std::string_view id) const;
    const Motion* FindMotion(std::string_view name) const;

    std::string name;
    float unit = 1; ///< In the world.
    std::vector<Parameter> parameters;
    std::vector<Bone> bones;
    std::vector<Part> parts;
    std::vector<Motion> motions;
    std::vector<Harmonic> harmonics;
    std::vector<Sway> sways;
};

/// The same as something that many puppets share.
class PuppetAsset final : public Object, public PuppetData
{
public:
    explicit PuppetAsset(PuppetData data) : PuppetData(std::move(data)) {}
    static Own<PuppetAsset> Read(std::span<const std::uint8_t> file) { return New<PuppetAsset>(Parse(file)); }
};

} // namespace engine
