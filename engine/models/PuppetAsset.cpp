/*
 * Turns a puppet's data into a file and back, and refuses data that the drawing and animating code
 * could not use. One Fields function per type names its members in order, and both the reader and
 * the writer go through it, so that order is the file's layout. Parse reads the kind, then all
 * fields, then runs Check; Write goes the same way without Check. The two lookups at the end find
 * parameters and motions by name once the data is there.
 */
#include "engine/models/PuppetAsset.h"

#include "engine/models/AssetFile.h"

#include <algorithm>

namespace engine {

namespace {

// Stands first in a file and is compared whole, so changing it shuts out files written before.
constexpr const char* Kind = "puppet 1";

} // namespace

namespace detail {

// Each Fields serves both directions. Adding, removing or reordering a member here changes what is
// read as well as what is written, so existing files no longer fit.
template <class File>
void Fields(File& file, Ramp& ramp)
{
    file(ramp.parameter, ramp.from, ramp.to);
}
template <class File>
void Fields(File& file, PuppetData::Parameter& parameter)
{
    file(parameter.id, parameter.min, parameter.max, parameter.start);
}
template <class File>
void Fields(File& file, PuppetData::Bone::Bend& bend)
{
    file(bend.ramp, bend.angle, bend.move, bend.grow);
}
template <class File>
void Fields(File& file, PuppetData::Bone& bone)
{
    file(bone.parent, bone.pivot, bone.bends);
}
template <class File>
void Fields(File& file, PuppetData::Part::Form& form)
{
    file(form.ramps, form.offsets);
}
template <class File>
void Fields(File& file, PuppetData::Part& part)
{
    file(part.name, part.bone, part.points, part.colors, part.indices, part.forms, part.fades);
}
template <class File>
void Fields(File& file, PuppetData::Motion::Track& track)
{
    file(track.parameter, track.curve);
}
template <class File>
void Fields(File& file, PuppetData::Motion& motion)
{
    file(motion.name, motion.length, motion.loops, motion.next, motion.nextFade, motion.tracks);
}
template <class File>
void Fields(File& file, PuppetData::Harmonic& harmonic)
{
    file(harmonic.parameter, harmonic.reach, harmonic.duration);
}
template <class File>
void Fields(File& file, PuppetData::Sway::Input& input)
{
    file(input.parameter, input.weight);
}
template <class File>
void Fields(File& file, PuppetData::Sway& sway)
{
    file(sway.destination, sway.inputs, sway.stiffness, sway.damping);
}
template <class File>
void Fields(File& file, PuppetData& asset)
{
    file(asset.name, asset.unit, asset.parameters, asset.bones, asset.parts, asset.motions, asset.harmonics,
         asset.sways);
}

} // namespace detail

namespace {

/// Everything that drawing and moving rely on without another look.
void Check(const PuppetData& data)
{
    // Parameter indices are used on the value array without a bounds check, in Ramp::At and in
    // PuppetAnimator::Blend, so a bad one has to be stopped here.
    const auto checkParameter = [&data](int index) {
        detail::CheckIndex(index, data.parameters.size(), "parameter");
    };
    const auto checkRamp = [&](const Ramp& ramp) {
        checkParameter(ramp.parameter);
        // Ramp::At divides by to - from. A ramp that runs downwards is fine: from 1 to 0, a value
        // of 0.25 gives -0.75 / -1 = 0.75.
        if (ramp.from == ramp.to)
            throw codec::InvalidData("a ramp without a length");
    };
    for (const PuppetData::Parameter& parameter : data.parameters) {
        // Written as a negation so that a NaN bound is refused too.
        if (!(parameter.min <= parameter.max))
            throw codec::InvalidData("the bounds of " + parameter.id + " are crossed");
    }
    for (std::size_t i = 0; i < data.bones.size(); ++i) {
        // The limit is the bone's own index, not the number of bones: bone 3 may hang on 0, 1 or
        // 2. This keeps parents before children and rules out circles. A negative parent means
        // none.
        if (data.bones[i].parent >= 0)
            detail::CheckIndex(data.bones[i].parent, i, "parent");
        for (const PuppetData::Bone::Bend& bend : data.bones[i].bends)
            checkRamp(bend.ramp);
    }
    for (const PuppetData::Part& part : data.parts) {
        detail::CheckIndex(part.bone, data.bones.size(), "bone");
        // Each point needs its colour, and the indices are taken in threes: two triangles are 6
        // indices, while 7 are refused.
        if (part.colors.size() != part.points.size() || part.indices.size() % 3 != 0)
            throw codec::InvalidData(part.name + " is not whole");
        for (const std::uint16_t index : part.indices)
            detail::CheckIndex(index, part.points.size(), "point");
        for (const PuppetData::Part::Form& form : part.forms) {
            std::ranges::for_each(form.ramps, checkRamp);
            // Offsets belong to points by position, so a form has one for each point, also for
            // those that it leaves in place.
            if (form.offsets.size() != part.points.size())
                throw codec::InvalidData("a form of " + part.name + " is not whole");
        }
        std::ranges::for_each(part.fades, checkRamp);
    }
    for (const PuppetData::Motion& motion : data.motions) {
        // PuppetAnimator takes a looping motion's time with fmod over the length, which gives NaN
        // for a length of 0.
        if (!(motion.length > 0))
            throw codec::InvalidData("the motion " + motion.name + " has no length");
        for (const PuppetData::Motion::Track& track : motion.tracks)
            checkParameter(track.parameter);
    }
    for (const PuppetData::Harmonic& harmonic : data.harmonics)
        checkParameter(harmonic.parameter);
    for (const PuppetData::Sway& sway : data.sways) {
        checkParameter(sway.destination);
        for (const PuppetData::Sway::Input& input : sway.inputs)
            checkParameter(input.parameter);
    }
}

} // namespace

PuppetData PuppetData::Parse(std::span<const std::uint8_t> file)
{
    detail::AssetReader reader(file);
    std::string kind;
    reader(kind);
    // Tested before the rest is read, so that a file of another kind is named as such instead of
    // failing somewhere in its fields.
    if (kind != Kind)
        throw codec::InvalidData("this is no puppet");
    PuppetData data;
    reader(data);
    reader.End();
    // Comes last because the checks compare lists with each other, such as a part's bone with the
    // number of bones.
    Check(data);
    return data;
}

Bytes PuppetData::Write() const
{
    detail::AssetWriter writer;
    std::string kind = Kind;
    // Fields takes its object by plain reference because the reader has to fill it. The cast holds
    // only as long as writing changes nothing in the data.
    writer(kind, const_cast<PuppetData&>(*this));
    return writer.Take();
}

// The first match counts; Check doesn't refuse two parameters with the same id.
int PuppetData::FindParameter(std::string_view id) const
{
    const auto found = std::ranges::find(parameters, id, &Parameter::id);
    return found == parameters.end() ? -1 : static_cast<int>(found - parameters.begin());
}

// The pointer leads into the motions list and PuppetAnimator keeps it while it plays, so the list
// must not change during that time.
const PuppetData::Motion* PuppetData::FindMotion(std::string_view wanted) const
{
    const auto found = std::ranges::find(motions, wanted, &Motion::name);
    return found == motions.end() ? nullptr : &*found;
}

} // namespace engine
