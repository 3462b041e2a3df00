/*
 * Plays and draws particle effects. `Begin` loads the emitters and prepares one cloud for each;
 * `clouds` and `emitters` are then walked by the same index, so replacing the emitters must drop
 * the clouds. `Animate` first lets `LeaveBehind` make up for the node's movement, then `Step`
 * moves the particles with `Fly` and adds new ones through `Emit` and `Add`, and `BuildMesh` draws
 * what is there. Positions are in the node's own space. The capacity reserved in `Begin` is also
 * the limit on a cloud's particles.
 */
#include "engine/anim/Particles.h"

#include "engine/anim/Missing.h"
#include "engine/anim/ParticleShapes.h"
#include "engine/core/Loop.h"
#include "engine/io/Files.h"
#include "engine/scene/SceneFile.h"

#include <algorithm>
#include <cmath>

namespace engine {

REGISTER_COMPONENT(ParticleSystem, Graphic, effect, unscaled, playsByItself, destroysItself)

namespace {

/// Long frames and jumps ahead are walked in steps of this length at most.
constexpr float LongestStep = 1.0F / 30;
/// Older than this, an effect looks no different.
constexpr float LongestWarmUp = 60;

Vec2 Towards(float degrees)
{
    return {std::cos(ToRadians(degrees)), std::sin(ToRadians(degrees))};
}

float Pick(Random& random, const Range& range)
{
    return random.Range(range.from, range.to);
}

// Estimates how many can be alive at once, unless the emitter sets its own limit. A rate of 20 and
// lives up to 2 seconds need 41; if it loops each second, a burst of 10 may overlap three times
// and adds 30.
int Most(const Emitter& emitter)
{
    constexpr float Limit = 5000;
    if (emitter.most > 0)
        return std::min(emitter.most, static_cast<int>(Limit));
    const float life = std::max(emitter.life.from, emitter.life.to);
    float most = emitter.rate * life + 1;
    const float repeats = emitter.loop ? std::ceil(life / std::max(emitter.duration, 0.1F)) + 1 : 1;
    for (const Emitter::Burst& burst : emitter.bursts)
        most += std::max(burst.count.from, burst.count.to) * repeats;
    return static_cast<int>(std::clamp(most, 0.0F, Limit));
}

} // namespace

ParticleSystem::ParticleSystem() : random(Random::Common().Next())
{
    raycastTarget = false;
}

// The effect.

void ParticleSystem::SetEffect(std::string_view name)
{
    effect = name;
    // Has to come before `SetEmitters`, which may begin at once and must then load the new effect.
    hasLoaded = false;
    SetEmitters({});
}

void ParticleSystem::SetEmitters(std::vector<Emitter> value)
{
    emitters = std::move(value);
    // Clouds match the old emitters by index, so they go, and their particles with them.
    clouds.clear();
    isEmitting = false;
    SetDirty();
    if (IsActiveAndEnabled() && playsByItself)
        Begin();
}

std::span<Emitter> ParticleSystem::Emitters()
{
    // Loads on demand, so that emitters can be changed before the effect first plays. The span
    // holds until the emitters are replaced.
    Load();
    return emitters;
}

void ParticleSystem::Load()
{
    // Marked as loaded before the file is looked for, so a missing one is noted once and not at
    // each start.
    if (std::exchange(hasLoaded, true) || effect.empty())
        return;
    const std::string path = "particles/" + effect + ".xml";
    if (!HasContent(path))
        return NoteMissingAnimation(path + " is not there");
    const auto file = SceneFile::Load(path);
    emitters = ReadEmitters(*file);
    if (file->Root().attribute("additive").as_bool())
        SetAdditive(true);
}

void ParticleSystem::SetStartColor(const Color& one, const Color& other)
{
    for (Emitter& emitter : Emitters()) {
        emitter.colors = {one, other};
        // `Add` now picks a random blend of the two for each new particle; those already flying
        // keep their colour.
        emitter.mixesColors = true;
    }
}

float ParticleSystem::LastEmission() const
{
    float last = 0;
    // A looping emitter never ends, so the whole system then emits until it is stopped.
    for (const Emitter& emitter : emitters)
        last = std::max(last, emitter.loop ? INFINITY : emitter.delay + emitter.duration);
    return last;
}

// Playing.

template <class F>
void ParticleSystem::ForAll(F action) const
{
    // Visits the nodes from this one on, so that an effect built from several systems is
    // controlled as one.
    GetNode().Visit(true, [&action](Node& node) {
        if (auto* system = node.Get<ParticleSystem>())
            action(*system);
        return true;
    });
}

void ParticleSystem::Play()
{
    ForAll([](ParticleSystem& system) {
        // A paused system merely goes on and one that emits is left alone; others start from the
        // beginning.
        if (!std::exchange(system.isPaused, false) && !system.isEmitting)
            system.Begin();
    });
}

void ParticleSystem::Stop()
{
    // Particles already out live to their end, and only then does `Animate` call `finished`.
    ForAll([](ParticleSystem& system) { system.isEmitting = false; });
}

void ParticleSystem::Clear()
{
    ForAll([](ParticleSystem& system) {
        for (Cloud& cloud : system.clouds)
            cloud.particles.clear();
        system.SetDirty();
    });
}

void ParticleSystem::Pause()
{
    ForAll([](ParticleSystem& system) { system.isPaused = true; });
}

void ParticleSystem::Simulate(float seconds)
{
    // `Begin` keeps particles from before, so they have to be cleared first. Being left paused,
    // the picture stands still until `Play` resumes it.
    Clear();
    ForAll([seconds](ParticleSystem& system) {
        system.Begin();
        system.Step(seconds);
        system.isPaused = true;
    });
}

bool ParticleSystem::IsAlive() const
{
    bool isAlive = false;
    ForAll([&isAlive](const ParticleSystem& system) { isAlive |= system.isEmitting || system.Count() > 0; });
    return isAlive;
}

int ParticleSystem::Count() const
{
    std::size_t count = 0;
    for (const Cloud& cloud : clouds)
        count += cloud.particles.size();
    return static_cast<int>(count);
}

Task<> ParticleSystem::WaitForEnd(CancellationToken token)
{
    // The wait may outlast the system, so it holds a `Ref` and also ends when that turns empty.
    const Ref<ParticleSystem> self = this;
    co_await WaitUntil([self] { return !self || !self->IsAlive(); }, std::move(token));
}

void ParticleSystem::OnEnable()
{
    Graphic::OnEnable();
    // Forgets movement from while it was disabled, which `LeaveBehind` would otherwise take for a
    // jump.
    place = GetNode().LocalToWorld();
    StartAnimating();
    if (playsByItself && !isEmitting)
        Begin();
}

void ParticleSystem::OnDisable()
{
    Graphic::OnDisable();
    StopAnimating();
}

void ParticleSystem::Begin()
{
    Load();
    time = 0;
    // Without emitters, as when the file is missing, the next `Animate` finds nothing alive and
    // the effect ends normally.
    isEmitting = !emitters.empty();
    isOver = false;
    clouds.resize(emitters.size());
    float ahead = 0;
    for (std::size_t i = 0; i < emitters.size(); ++i) {
        clouds[i].sprite = ParticlePicture(emitters[i].picture);
        // `Add` takes no more than this room, so the particles are not moved in memory while it
        // adds them.
        clouds[i].particles.reserve(static_cast<std::size_t>(Most(emitters[i])));
        clouds[i].owed = 0;
        if (emitters[i].isWarm)
            ahead = std::max(ahead, std::min(emitters[i].duration, LongestWarmUp));
    }
    if (ahead > 0)
        Step(ahead);
}

void ParticleSystem::Animate(double delta, double unscaledDelta)
{
    if (isPaused || isOver)
        return;
    // Must precede the step: new particles belong to the node's present place and must not be
    // shifted.
    LeaveBehind();
    Step(static_cast<float>(unscaled ? unscaledDelta : delta));
    if (isEmitting || Count() > 0)
        return;
    // Set before `finished` runs, so that a handler may call `Play` and have `Begin` reset it. As
    // the handler may also destroy the system, `keep` holds it until the checks below are done.
    isOver = true;
    const KeepAlive keep(this);
    finished();
    if (destroysItself && !IsDestroyed())
        GetNode().Destroy();
}

void ParticleSystem::LeaveBehind()
{
    const Affine now = GetNode().LocalToWorld();
    if (now == place)
        return;
    // Leads from the old local space through the world into the new one. If the node moved 10 to
    // the right, a particle at x = 4 goes to -6 and so stays put in the world.
    const Affine back = now.Inverse() * place;
    place = now;
    for (std::size_t i = 0; i < clouds.size(); ++i) {
        if (!emitters[i].staysBehind)
            continue;
        for (Particle& particle : clouds[i].particles) {
            particle.position = back.Apply(particle.position);
            particle.velocity = back.ApplyVector(particle.velocity);
        }
    }
}

void ParticleSystem::Step(float seconds)
{
    while (seconds > 0) {
        const float step = std::min(seconds, LongestStep);
        seconds -= step;
        for (std::size_t i = 0; i < clouds.size(); ++i) {
            // Flying comes first, because `Add` already moves new particles by their age within
            // this step.
            Fly(emitters[i], clouds[i], step);
            if (isEmitting && emitters[i].isOn)
                Emit(emitters[i], clouds[i], time - emitters[i].delay, time + step - emitters[i].delay);
        }
        time += step;
        // Emission ends with the last emitter, not with each one; `Emit` itself stops those that
        // are through earlier.
        isEmitting = isEmitting && time < LastEmission();
    }
    SetDirty();
}

void ParticleSystem::Emit(const Emitter& emitter, Cloud& cloud, float from, float to)
{
    // Times count from the end of the delay, so what lies before 0 is cut off.
    from = std::max(from, 0.0F);
    if (!emitter.loop)
        to = std::min(to, emitter.duration);
    if (to <= from)
        return;
    const auto room = static_cast<float>(cloud.particles.capacity());
    // Carries fractions over: at a rate of 20, a step of 1/30 owes 0.67, so the first adds none
    // and the second one. The cap keeps a high rate from piling up more than the cloud can hold.
    cloud.owed = std::min(cloud.owed + emitter.rate * (to - from), room);
    // Random ages within the step keep particles from leaving in clumps.
    for (; cloud.owed >= 1; --cloud.owed)
        Add(emitter, cloud, random.Range(0.0F, to - from), random.Fraction());
    for (const Emitter::Burst& burst : emitter.bursts) {
        // In a loop it comes again after each duration.
        float at = burst.time;
        // With a duration of 2, a burst at 0.5 seen from 3 moves on by two rounds to 4.5.
        if (emitter.loop && emitter.duration > 0 && at < from)
            at += std::ceil((from - at) / emitter.duration) * emitter.duration;
        // The start is included and the end is not, so a burst on the border of two steps comes
        // once.
        if (at < from || at >= to)
            continue;
        // They share the directions among them, so that no side stays empty.
        const auto count = static_cast<int>(std::lround(std::min(Pick(random, burst.count), room)));
        for (int i = 0; i < count; ++i)
            Add(emitter, cloud, to - at,
                (static_cast<float>(i) + random.Fraction()) / static_cast<float>(count));
    }
}

// `turn` from 0 to 1 chooses the direction within the spread: 90 with a spread of 60 gives 60 to
// 120 degrees. In round shapes it covers the full circle instead and the particle flies outwards.
// `age` is how long ago within the step it set off.
void ParticleSystem::Add(const Emitter& emitter, Cloud& cloud, float age, float turn)
{
    if (cloud.particles.size() >= cloud.particles.capacity())
        return;
    Vec2 position;
    float direction = emitter.direction + (turn - 0.5F) * emitter.spread;
    if (emitter.shape == Emitter::Shape::Box) {
        position = emitter.area * Vec2{random.Range(-0.5F, 0.5F), random.Range(-0.5F, 0.5F)};
    } else if (emitter.shape != Emitter::Shape::Point) {
        direction = turn * 360;
        // The root spreads them evenly over the area.
        const float out = emitter.shape == Emitter::Shape::Ring ? 1 : std::sqrt(random.Fraction());
        // `area` is the full width, hence the half: 100 means a radius of 50.
        position = Towards(direction) * emitter.area * (out / 2);
    }
    Particle particle{};
    particle.velocity = Towards(direction) * Pick(random, emitter.speed);
    particle.position = emitter.center + position + particle.velocity * age;
    particle.age = age;
    particle.life = Pick(random, emitter.life);
    particle.size = Pick(random, emitter.size);
    particle.angle = Pick(random, emitter.angle);
    particle.spin = Pick(random, emitter.spin);
    particle.tumble = Pick(random, emitter.tumble);
    // Left at 0 without tumbling, which `Draw` takes as facing the viewer.
    particle.turn = particle.tumble != 0 ? random.Range(0.0F, 360.0F) : 0;
    particle.sway = Pick(random, emitter.sway);
    particle.phase = random.Range(0.0F, 360.0F);
    if (emitter.mixesColors && emitter.colors.size() > 1)
        particle.color = Lerp(emitter.colors[0], emitter.colors[1], random.Fraction());
    else if (!emitter.colors.empty())
        particle.color =
            emitter
                .colors[static_cast<std::size_t>(random.Range(0, static_cast<int>(emitter.colors.size())))];
    cloud.particles.push_back(particle);
}

void ParticleSystem::Fly(const Emitter& emitter, Cloud& cloud, float seconds)
{
    // The exponential makes drag independent of the step's length: two half steps slow down as
    // much as a whole one.
    const float kept = std::exp(-emitter.drag * seconds);
    for (Particle& particle : cloud.particles) {
        particle.age += seconds;
        particle.velocity = (particle.velocity + emitter.gravity * seconds) * kept;
        particle.position += particle.velocity * seconds;
        particle.angle += particle.spin * seconds;
        particle.turn += particle.tumble * seconds;
    }
    std::erase_if(cloud.particles, [](const Particle& particle) { return particle.age >= particle.life; });
}

// Drawing.

void ParticleSystem::BuildMesh(MeshBuilder& mesh)
{
    for (std::size_t i = 0; i < clouds.size(); ++i) {
        // A cloud with particles has been through `Begin`, so its sprite is set.
        if (!clouds[i].particles.empty())
            Draw(mesh, emitters[i], clouds[i]);
    }
}

void ParticleSystem::Draw(MeshBuilder& mesh, const Emitter& emitter, const Cloud& cloud) const
{
    const Sprite& sprite = *cloud.sprite;
    const Vec2 texture{static_cast<float>(sprite.texture->Width()),
                       static_cast<float>(sprite.texture->Height())};
    const float left = sprite.pixels.x / texture.x;
    const float right = sprite.pixels.Right() / texture.x;
    // Pixel rows count from the top, texture coordinates from the bottom. In a texture 100 high,
    // `y` 20 and `Top()` 60 give a top of 0.8 and a bottom of 0.4.
    const float bottom = 1 - sprite.pixels.Top() / texture.y;
    const float top = 1 - sprite.pixels.y / texture.y;
    mesh.Begin(sprite.texture.Get());
    for (const Particle& particle : cloud.particles) {
        const float part = particle.age / particle.life;
        // An empty curve would yield 0 and hide the particle, so it counts as 1; the other curves
        // are skipped likewise.
        const float size = particle.size * (emitter.sizeOverLife.IsEmpty() ? 1 : emitter.sizeOverLife(part));
        // The graphic's own alpha is left out of the tint here.
        Color tint = particle.color * color.WithAlpha(1);
        if (!emitter.colorOverLife.IsEmpty()) {
            const Values over = emitter.colorOverLife.At(part);
            tint = tint * Color{static_cast<float>(over[0]), static_cast<float>(over[1]),
                                static_cast<float>(over[2]), static_cast<float>(over[3])};
        }
        if (!emitter.alphaOverLife.IsEmpty())
            tint.a *= emitter.alphaOverLife(part);

        float angle = particle.angle;
        float length = size * emitter.aspect;
        if (emitter.stretch > 0) {
            // A stretched particle points where it flies, in place of its own angle, and grows
            // with speed: 200 with a stretch of 0.05 adds 10 to its length.
            angle = std::atan2(particle.velocity.y, particle.velocity.x) * 180 / std::numbers::pi_v<float>;
            length += particle.velocity.Length() * emitter.stretch;
        }
        const Vec2 along = Towards(angle) * (length / 2);
        // Narrowing by the cosine looks like turning in depth: edge-on at 90 degrees, mirrored
        // beyond.
        const float flat = particle.turn == 0 ? 1 : std::cos(ToRadians(particle.turn));
        const Vec2 across = Towards(angle + 90) * (size / 2 * flat);
        Vec2 at = particle.position;
        // Sway shifts only the drawn place and never enters the position, so it cannot add up.
        // With a `swayTime` of 2, an age of 0.5 is a quarter of a swing.
        if (particle.sway != 0)
            at.x +=
                particle.sway * std::sin(ToRadians(particle.phase + particle.age / emitter.swayTime * 360));
        mesh.AddQuad({{at - along - across, {left, bottom}, {0, 0}, tint},
                      {at - along + across, {left, top}, {0, 1}, tint},
                      {at + along + across, {right, top}, {1, 1}, tint},
                      {at + along - across, {right, bottom}, {1, 0}, tint}});
    }
}

} // namespace engine
