/*
 * Animates a flat puppet made of parts, bones and parameters, and builds its mesh. Each frame
 * `Advance` sets the parameters back to their start values, then lets the animator, harmonics,
 * blinking, mouth, gaze and springs change them in turn, each working on what the earlier ones
 * left. Bones are placed last, from the finished values. `BuildMesh` then only reads: it bends
 * each part's points by the values, moves them by their bone and fades them. The parameter values,
 * indexed like the asset's parameters, are what links all the steps.
 */
#include "engine/models/Puppet.h"

#include "engine/core/Loop.h"
#include "engine/math/SmoothDamp.h"

#include <cmath>

namespace engine {

REGISTER_COMPONENT(Puppet, Graphic)

namespace {

/// Longer steps would let springs explode.
constexpr float LongestStep = 1.0F / 50;

// Red is in the highest byte and alpha in the lowest: 0xFF800040 gives about 1, 0.5, 0 and 0.25.
Color ToColor(std::uint32_t rgba)
{
    const auto part = [rgba](int shift) { return static_cast<float>(rgba >> shift & 255) / 255; };
    return {part(24), part(16), part(8), part(0)};
}

} // namespace

void GentleSwitch::Update(float seconds)
{
    // Fades in a straight line, so going fully on or off takes one second.
    effect = std::clamp(effect + (isOn ? seconds : -seconds), 0.0F, 1.0F);
}

// Drops all that was derived from the old asset, the animator first since it was built from it.
// Null is allowed and leaves an empty puppet, for which `Advance` and `BuildMesh` do nothing.
void Puppet::SetAsset(Own<PuppetAsset> value)
{
    animator.reset();
    asset = std::move(value);
    values.clear();
    eyes.clear();
    vertices.clear();
    if (!asset)
        return;
    animator.emplace(*asset);
    // Two beside each other don't blink in step.
    random = Random(Random::Common().Next());
    blinkInput.next = random.Range(1.2F, 4.0F);
    for (std::size_t i = 0; i < asset->parameters.size(); ++i) {
        const PuppetAsset::Parameter& parameter = asset->parameters[i];
        values.push_back(parameter.start);
        if (parameter.id == "ParamEyeLOpen" || parameter.id == "ParamEyeROpen")
            eyes.push_back(static_cast<int>(i));
    }
    mouthOpening = asset->FindParameter("ParamMouthOpenY");
    harmonic.durations.clear();
    for (const PuppetAsset::Harmonic& source : asset->harmonics)
        harmonic.durations.push_back(source.duration);
    swings.assign(asset->sways.size(), {});
    swayWeights.assign(asset->sways.size(), 1);
    // The corners of all parts lie end to end in one list, in the order of the parts; `BuildMesh`
    // cuts it up again by the number of points, so each part needs as many colours as points.
    for (const PuppetAsset::Part& part : asset->parts) {
        for (const std::uint32_t color : part.colors)
            vertices.push_back({.color = ToColor(color)});
    }
    isNew = true;
    // Gives `BuildMesh` valid bone places even before the first `Advance`.
    PlaceBones();
    SetDirty();
}

// Keeps the value within the parameter's bounds. The index isn't checked, and there has to be an
// asset.
void Puppet::SetValue(int parameter, float value)
{
    const auto index = static_cast<std::size_t>(parameter);
    values[index] = std::clamp(value, asset->parameters[index].min, asset->parameters[index].max);
}

void Puppet::LateUpdate()
{
    Advance(static_cast<float>(Loop::Get().DeltaTime()));
}

void Puppet::Advance(float seconds)
{
    if (!asset)
        return;
    // Without this, whatever the later steps add would pile up from frame to frame.
    for (std::size_t i = 0; i < values.size(); ++i)
        values[i] = asset->parameters[i].start;
    animator->Update(seconds);
    animator->Apply(values);
    MoveHarmonically(seconds);
    BlinkEyes(seconds);
    // Runs between blinking and the mouth: values changed here still reach the gaze, the springs
    // and the bones of this frame.
    animated();
    MoveMouth();
    LookAround(seconds);
    Swing(seconds);
    PlaceBones();
    SetDirty();
}

void Puppet::MoveHarmonically(float seconds)
{
    // Updated even while disabled, so that the fade goes on.
    harmonic.gentle.Update(seconds);
    if (!harmonic.isEnabled || harmonic.gentle.effect <= 0)
        return;
    harmonic.time += seconds;
    for (std::size_t i = 0; i < asset->harmonics.size(); ++i) {
        const PuppetAsset::Harmonic& source = asset->harmonics[i];
        // The floor of 0.1 prevents a division by zero. With a duration of 4 seconds, `part` is
        // 0.25 after one second, where the sine is 1 and the full reach is added.
        const float part = harmonic.time / std::max(harmonic.durations[i], 0.1F);
        AddToValue(source.parameter,
                   source.reach * std::sin(2 * std::numbers::pi_v<float> * part) * harmonic.gentle.effect);
    }
}

void Puppet::BlinkEyes(float seconds)
{
    constexpr float closing = 0.07F;
    constexpr float closed = 0.05F;
    constexpr float opening = 0.13F;
    blinkInput.gentle.Update(seconds);
    if (blinkInput.isEnabled) {
        blinkInput.time += seconds;
        const float t = blinkInput.time - blinkInput.next;
        // How far the lid is down, from 0 to 1. If `next` is 3, it is half down at 3.035, shut
        // from 3.07 to 3.12 and open again at 3.25.
        const float lid = t < 0                  ? 0
                          : t < closing          ? t / closing
                          : t < closing + closed ? 1
                                                 : 1 - (t - closing - closed) / opening;
        if (t > closing + closed + opening) {
            blinkInput.time = 0;
            blinkInput.next = random.Range(1.8F, 5.2F);
        }
        // The clamp also catches the frame that steps past the end of the blink, where `lid` is
        // below 0. At half effect the eye closes only halfway.
        blink.opening = 1 - std::clamp(lid, 0.0F, 1.0F) * blinkInput.gentle.effect;
    }
    if (!blink.isEnabled)
        return;
    // Multiplies instead of setting, so an eye that the animation holds half shut blinks from
    // there.
    for (const int eye : eyes)
        SetValue(eye, Value(eye) * blink.opening);
}

void Puppet::MoveMouth()
{
    if (mouthInput.isEnabled && mouthInput.loudness)
        mouth.opening = mouthInput.loudness();
    // A negative index means that the asset has no such parameter.
    if (!mouth.isEnabled || mouthOpening < 0)
        return;
    if (mouth.blend == Mouth::Blend::Additive)
        AddToValue(mouthOpening, mouth.opening);
    else
        SetValue(mouthOpening, mouth.opening);
}

void Puppet::LookAround(float seconds)
{
    if (!look.isEnabled || !look.target)
        return;
    const Vec2 to = look.target() + look.offset;
    // The velocities are kept between frames, as the damping needs them to go on smoothly when the
    // target moves.
    look.at = {SmoothDamp(look.at.x, to.x, look.velocity.x, look.damping, seconds),
               SmoothDamp(look.at.y, to.y, look.velocity.y, look.damping, seconds)};
    for (const Look::Follower& follower : look.followers)
        AddToValue(follower.parameter, (follower.isVertical ? look.at.y : look.at.x) * follower.reach);
}

/// A spring pulls each swaying parameter after what it follows; how far it is behind is what shows.
void Puppet::Swing(float seconds)
{
    for (std::size_t i = 0; i < asset->sways.size(); ++i) {
        const PuppetAsset::Sway& sway = asset->sways[i];
        float aim = 0;
        for (const PuppetAsset::Sway::Input& input : sway.inputs)
            aim += Value(input.parameter) * input.weight;
        // `struct` is needed, as the method of the same name hides the type.
        struct Swing& swing = swings[i];
        // Starts the spring at rest on its aim; from zero it would swing visibly at the first
        // frame.
        if (isNew)
            swing = {aim, 0};
        // A frame of 0.05 seconds is split into 0.02, 0.02 and 0.01. After a long stall only a
        // quarter of a second is made up.
        for (float rest = std::min(seconds, 0.25F); rest > 0; rest -= LongestStep) {
            const float step = std::min(rest, LongestStep);
            swing.velocity +=
                ((aim - swing.position) * sway.stiffness - swing.velocity * sway.damping) * step;
            // Uses the velocity just updated, which keeps the spring steadier than the old one
            // would.
            swing.position += swing.velocity * step;
        }
        // With the aim at 10 and the spring at 7, 3 is added; once it has caught up, nothing. A
        // later sway may follow this destination.
        AddToValue(sway.destination, (aim - swing.position) * swayWeights[i]);
    }
    isNew = false;
}

// The shape.

void Puppet::PlaceBones()
{
    places.resize(asset->bones.size());
    const Affine root{asset->unit, 0, 0, asset->unit, 0, 0};
    for (std::size_t i = 0; i < places.size(); ++i) {
        const PuppetAsset::Bone& bone = asset->bones[i];
        float angle = 0;
        Vec2 move = bone.pivot;
        Vec2 scale{1, 1};
        for (const PuppetAsset::Bone::Bend& bend : bone.bends) {
            const float weight = bend.ramp.At(values);
            angle += bend.angle * weight;
            move += bend.move * weight;
            scale += bend.grow * weight;
        }
        const float c = std::cos(ToRadians(angle));
        const float s = std::sin(ToRadians(angle));
        Affine local{c * scale.x, s * scale.x, -s * scale.y, c * scale.y, 0, 0};
        // Chosen so that the pivot lands on `move`: a pivot of (2, 0) turned by 90 degrees goes to
        // (0, 2), so the offset is (2, -2).
        const Vec2 offset = move - local.ApplyVector(bone.pivot);
        local.tx = offset.x;
        local.ty = offset.y;
        // Parents have to stand before their children in the list, or the child would take a place
        // not yet worked out for this frame.
        places[i] = (bone.parent < 0 ? root : places[static_cast<std::size_t>(bone.parent)]) * local;
    }
}

/// Where a part's points are with the current parameters, before its bone moves them.
void Puppet::Bend(const PuppetAsset::Part& part)
{
    points = part.points;
    for (const PuppetAsset::Part::Form& form : part.forms) {
        float weight = 1;
        // Ramps multiply: two at 0.5 give the form a quarter of its effect, and one at 0 switches
        // it off.
        for (const Ramp& ramp : form.ramps)
            weight *= ramp.At(values);
        if (weight == 0)
            continue;
        for (std::size_t i = 0; i < form.offsets.size(); ++i)
            points[i] += form.offsets[i] * weight;
    }
}

void Puppet::BuildMesh(MeshBuilder& mesh)
{
    if (!asset)
        return;
    mesh.Begin();
    std::span<Vertex> rest = vertices;
    for (const PuppetAsset::Part& part : asset->parts) {
        // Taken before the test for opacity: a hidden part must still use up its corners, or the
        // next ones would get the wrong colours.
        const std::span<Vertex> corners = rest.first(part.points.size());
        rest = rest.subspan(corners.size());
        float opacity = 1;
        for (const Ramp& fade : part.fades)
            opacity *= fade.At(values);
        if (opacity <= 0)
            continue;
        Bend(part);
        const Affine place = places[static_cast<std::size_t>(part.bone)];
        for (std::size_t i = 0; i < corners.size(); ++i) {
            corners[i].position = place.Apply(points[i]);
            // Worked out from the asset's alpha each time; multiplying the stored one would fade
            // the part further with every build.
            corners[i].color.a = static_cast<float>(part.colors[i] & 255) / 255 * opacity;
        }
        mesh.AddTriangles(corners, part.indices);
    }
}

} // namespace engine
