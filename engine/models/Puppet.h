#pragma once

#include "engine/core/Delegate.h"
#include "engine/draw/Graphic.h"
#include "engine/math/Random.h"
#include "engine/models/PuppetAnimator.h"

#include <functional>
#include <optional>

namespace engine {

/// Something automatic that steps back while somebody else does the same by hand: it fades out and in over a
/// second.
struct GentleSwitch
{
    bool isOn = true;
    float effect = 0;
    void Update(float seconds);
};

/// A figure whose planes bend with named parameters. Each frame it is made anew, in this order: the
/// parameters' start values, the animator's layers, harmonic motion, blinks, whatever `animated` writes, the
/// mouth, the look, what sways; then the shape.
class Puppet : public Graphic, public ILateUpdate
{
    COMPONENT(Puppet)

public:
    void SetAsset(Own<PuppetAsset> value);
    const PuppetAsset* Asset() const { return asset.Get(); }

    /// A parameter by its place in the asset.
    float Value(int parameter) const { return values[static_cast<std::size_t>(parameter)]; }
    /// Kept within the parameter's bounds.
    void SetValue(int parameter, float value);
    void AddToValue(int parameter, float value) { SetValue(parameter, Value(parameter) + value); }

    /// The owner's turn, after the animation and before the mouth.
    Delegate<void()> animated;

    std::optional<PuppetAnimator> animator;

    /// Moves the mouth by a sound's loudness instead of by its owner's word.
    struct MouthInput
    {
        bool isEnabled = true;
        std::function<float()> loudness; ///< 0 to 1.
    } mouthInput;
    struct Mouth
    {
        enum class Blend
        {
            Additive,
            Override
        };
        bool isEnabled = true;
        Blend blend = Blend::Additive;
        float opening = 0;
    } mouth;
    struct BlinkInput
    {
        bool isEnabled = true;
        GentleSwitch gentle;
        void Reset() { time = 0; }
        float time = 0;
        float next = 2.5F;
    } blinkInput;
    struct Blink
    {
        bool isEnabled = true;
        float opening = 1;
    } blink;
    struct HarmonicMotion
    {
        bool isEnabled = true;
        GentleSwitch gentle{true, 1};
        std::vector<float> durations; ///< Of each source; seconds.
        float time = 0;
    } harmonic;
    struct Look
    {
        bool isEnabled = false;
        std::function<Vec2()> target; ///< -1 to 1 on each axis.
        float damping = 0.12F;
        Vec2 offset;
        struct Follower
        {
            int parameter;
            bool isVertical;
            float reach;
        };
        std::vector<Follower> followers;
        Vec2 at;
        Vec2 velocity;
    } look;
    /// How much each sway of the asset does.
    std::vector<float> swayWeights;

    void LateUpdate() override;
    /// Makes the figure as it is after this time.
    void Advance(float seconds);
    void BuildMesh(MeshBuilder& mesh) override;
    bool IsHit(Vec2) const override { return false; }

private:
    struct Swing
    {
        float position = 0;
        float velocity = 0;
    };
    void MoveHarmonically(float seconds);
    void BlinkEyes(float seconds);
    void MoveMouth();
    void LookAround(float seconds);
    void Swing(float seconds);
    void PlaceBones();
    void Bend(const PuppetAsset::Part& part);

    Own<PuppetAsset> asset;
    std::vector<float> values;
    std::vector<Affine> places;
    std::vector<struct Swing> swings;
    std::vector<int> eyes; ///< The parameters that open them.
    int mouthOpening = -1;
    Random random;
    bool isNew = true;
    std::vector<Vertex> vertices; ///< Of all parts; their colours stay.
    std::vector<Vec2> points;     ///< Of the part that is being bent.
};

} // namespace engine
