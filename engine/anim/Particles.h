#pragma once

#include "engine/anim/Animated.h"
#include "engine/anim/Curve.h"
#include "engine/core/Delegate.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Texture.h"
#include "engine/math/Random.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class SceneFile;

/// Each particle draws its own value from between the two.
struct Range
{
    float from = 0;
    float to = 0;
};

/// Where particles come from and what becomes of them. Files name these members as they stand here; what is
/// "over life" is a curve from 0 (birth) to 1 (end). Lengths are layout units, angles degrees, 90 upwards.
struct Emitter
{
    /// One of "dot", "glow", "ring", "bokeh", "sparkle", "star", "square", "heart", or a picture of the app.
    std::string picture = "dot";
    int most = 0; ///< That live at a time; 0 is as many as come together.
    bool isOn = true;

    // When.
    float duration = 1;
    float delay = 0;
    bool loop = false;
    bool isWarm = false; ///< Starts as if it had run for its duration.
    float rate = 0;      ///< Particles a second.
    struct Burst
    {
        float time = 0;
        Range count;
    };
    std::vector<Burst> bursts; ///< As "0: 12; 0.5: 3 6".

    // Where.
    enum class Shape
    {
        Point,
        Circle, ///< Out from the middle, whatever `direction` says.
        Ring,   ///< The same from its edge.
        Box
    } shape = Shape::Point;
    Vec2 center;              ///< Of the shape, from the node's.
    Vec2 area;                ///< Width and height of the shape.
    bool staysBehind = false; ///< When the node moves on.

    // How they start.
    Range life{1, 1};
    Range speed;
    float direction = 90;
    float spread = 0; ///< Of the fan about the direction; 360 is every way.
    Range size{16, 16};
    float aspect = 1; ///< Width by height.
    Range angle;
    std::vector<Color> colors; ///< One of them; none is white.
    bool mixesColors = false;  ///< Anything between the first two.

    // How they go on.
    Vec2 gravity;
    float drag = 0; ///< The part of the speed that is lost in a second, at first.
    Range spin;
    Range tumble; ///< Turns about their own axis, like paper, in degrees a second.
    Range sway;   ///< How far they swing to the sides.
    float swayTime = 2;
    float stretch = 0; ///< Length added for each unit of speed a second, along the way.
    Curve sizeOverLife;
    Curve alphaOverLife;
    Curve colorOverLife; ///< Multiplied with the colour it started with.
};

/// Reads the `<emitter>` elements of a file; what can't be read is logged with its line.
std::vector<Emitter> ReadEmitters(const SceneFile& file);

/// Many small pictures that fly. An effect is a file below `particles/` with one or more emitters;
/// with `additive="true"` it shines.
class ParticleSystem : public Graphic, private Animated
{
    COMPONENT(ParticleSystem)

public:
    ParticleSystem();

    const std::string& Effect() const { return effect; }
    void SetEffect(std::string_view name);
    void SetEmitters(std::vector<Emitter> value);
    /// What the file gave, to be changed before it plays.
    std::span<Emitter> Emitters();
    void SetStartColor(const Color& color) { SetStartColor(color, color); }
    void SetStartColor(const Color& one, const Color& other); ///< Each particle is something between the two.

    // These reach the systems below this node too.
    void Play(); ///< From the start, unless it is playing or was paused.
    void Stop(); ///< Nothing new comes; what lives fades as it would.
    void Clear();
    void Pause();
    /// Shows it as it is after this time, and pauses.
    void Simulate(float seconds);
    /// Something flies, or is still to come.
    bool IsAlive() const;

    bool IsEmitting() const { return isEmitting; }
    int Count() const;
    /// The last particle of a played effect has gone.
    Event<> finished;
    Task<> WaitForEnd(CancellationToken token = {});

    bool playsByItself = true;
    bool destroysItself = false; ///< With its node, once it has finished.

    void BuildMesh(MeshBuilder& mesh) override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Particle
    {
        Vec2 position;
        Vec2 velocity;
        float age;
        float life;
        float size;
        float angle;
        float spin;
        float turn; ///< How far it has tumbled.
        float tumble;
        float sway;
        float phase;
        Color color;
    };
    struct Cloud
    {
        Own<Sprite> sprite;
        std::vector<Particle> particles;
        float owed = 0; ///< Parts of a particle that the rate has earned.
    };

    template <class F>
    void ForAll(F action) const;
    void Load();
    void Begin();
    void Animate(double delta, double unscaledDelta) override;
    void Step(float seconds);
    void LeaveBehind();
    void Emit(const Emitter& emitter, Cloud& cloud, float from, float to);
    /// `turn` tells which of all the possible directions it takes, from 0 to 1.
    void Add(const Emitter& emitter, Cloud& cloud, float age, float turn);
    static void Fly(const Emitter& emitter, Cloud& cloud, float seconds);
    void Draw(MeshBuilder& mesh, const Emitter& emitter, const Cloud& cloud) const;
    float LastEmission() const;

    std::string effect;
    bool unscaled = false;
    std::vector<Emitter> emitters;
    std::vector<Cloud> clouds;
    Random random;
    Affine place; ///< Where the node was when it last moved.
    float time = 0;
    bool hasLoaded = false;
    bool isEmitting = false;
    bool isPaused = false;
    bool isOver = true;
};

} // namespace engine
