#include "engine/models/PuppetAsset.h"

#include "engine/models/AssetFile.h"

#include <algorithm>

namespace engine {

namespace {

constexpr const char* Kind = "puppet 1";

} // namespace

namespace detail {

template <class File>
void Fields(File& file, Ramp& ramp)
{
    file(ramp.parameter, ramp.from, ramp.to);
}
template <class File>
void Fields(File& file, PuppetAsset::Parameter& parameter)
{
    file(parameter.id, parameter.min, parameter.max, parameter.start);
}
template <class File>
void Fields(File& file, PuppetAsset::Bone::Bend& bend)
{
    file(bend.ramp, bend.angle, bend.move, bend.grow);
}
template <class File>
void Fields(File& file, PuppetAsset::Bone& bone)
{
    file(bone.parent, bone.pivot, bone.bends);
}
template <class File>
void Fields(File& file, PuppetAsset::Part::Form& form)
{
    file(form.ramps, form.offsets);
}
template <class File>
void Fields(File& file, PuppetAsset::Part& part)
{
    file(part.name, part.bone, part.points, part.colors, part.indices, part.forms, part.fades);
}
template <class File>
void Fields(File& file, PuppetAsset::Motion::Track& track)
{
    file(track.parameter, track.curve);
}
template <class File>
void Fields(File& file, PuppetAsset::Motion& motion)
{
    file(motion.name, motion.length, motion.loops, motion.next, motion.nextFade, motion.tracks);
}
template <class File>
void Fields(File& file, PuppetAsset::Harmonic& harmonic)
{
    file(harmonic.parameter, harmonic.reach, harmonic.duration);
}
template <class File>
void Fields(File& file, PuppetAsset::Sway::Input& input)
{
    file(input.parameter, input.weight);
}
template <class File>
void Fields(File& file, PuppetAsset::Sway& sway)
{
    file(sway.destination, sway.inputs, sway.stiffness, sway.damping);
}
template <class File>
void Fields(File& file, PuppetAsset& asset)
{
    file(asset.name, asset.unit, asset.parameters, asset.bones, asset.parts, asset.motions, asset.harmonics,
         asset.sways);
}

} // namespace detail

Own<PuppetAsset> PuppetAsset::Read(std::span<const std::uint8_t> file)
{
    detail::AssetReader reader(file);
    std::string kind;
    reader(kind);
    if (kind != Kind)
        throw codec::InvalidData("this is no puppet");
    auto asset = New<PuppetAsset>();
    reader(*asset);
    reader.End();
    asset->Check();
    return asset;
}

Bytes PuppetAsset::Write() const
{
    detail::AssetWriter writer;
    std::string kind = Kind;
    writer(kind, const_cast<PuppetAsset&>(*this));
    return writer.Take();
}

/// Everything that drawing and moving rely on without another look.
void PuppetAsset::Check() const
{
    const auto checkParameter = [this](int index) {
        detail::CheckIndex(index, parameters.size(), "parameter");
    };
    const auto checkRamp = [&](const Ramp& ramp) {
        checkParameter(ramp.parameter);
        if (ramp.from == ramp.to)
            throw codec::InvalidData("a ramp without a length");
    };
    for (const Parameter& parameter : parameters) {
        if (!(parameter.min <= parameter.max))
            throw codec::InvalidData("the bounds of " + parameter.id + " are crossed");
    }
    for (std::size_t i = 0; i < bones.size(); ++i) {
        if (bones[i].parent >= 0)
            detail::CheckIndex(bones[i].parent, i, "parent");
        for (const Bone::Bend& bend : bones[i].bends)
            checkRamp(bend.ramp);
    }
    for (const Part& part : parts) {
        detail::CheckIndex(part.bone, bones.size(), "bone");
        if (part.colors.size() != part.points.size() || part.indices.size() % 3 != 0)
            throw codec::InvalidData(part.name + " is not whole");
        for (const std::uint16_t index : part.indices)
            detail::CheckIndex(index, part.points.size(), "point");
        for (const Part::Form& form : part.forms) {
            std::ranges::for_each(form.ramps, checkRamp);
            if (form.offsets.size() != part.points.size())
                throw codec::InvalidData("a form of " + part.name + " is not whole");
        }
        std::ranges::for_each(part.fades, checkRamp);
    }
    for (const Motion& motion : motions) {
        if (!(motion.length > 0))
            throw codec::InvalidData("the motion " + motion.name + " has no length");
        for (const Motion::Track& track : motion.tracks)
            checkParameter(track.parameter);
    }
    for (const Harmonic& harmonic : harmonics)
        checkParameter(harmonic.parameter);
    for (const Sway& sway : sways) {
        checkParameter(sway.destination);
        for (const Sway::Input& input : sway.inputs)
            checkParameter(input.parameter);
    }
}

int PuppetAsset::FindParameter(std::string_view id) const
{
    const auto found = std::ranges::find(parameters, id, &Parameter::id);
    return found == parameters.end() ? -1 : static_cast<int>(found - parameters.begin());
}

const PuppetAsset::Motion* PuppetAsset::FindMotion(std::string_view wanted) const
{
    const auto found = std::ranges::find(motions, wanted, &Motion::name);
    return found == motions.end() ? nullptr : &*found;
}

} // namespace engine
