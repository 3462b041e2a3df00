#pragma once

#include "engine/models/PuppetAsset.h"

#include <array>

namespace engine {

/// Plays a puppet's motions in two layers: the second one has the last word on the parameters that it knows.
class PuppetAnimator
{
public:
    static constexpr int Layers = 2;

    explicit PuppetAnimator(const PuppetAsset& asset) : asset(asset) {}

    bool isEnabled = true;
    float speed = 1;

    /// From its start, at once. What the puppet doesn't know is logged and changes nothing.
    void Play(std::string_view motion, int layer) { CrossFade(motion, 0, layer); }
    void CrossFade(std::string_view motion, float seconds, int layer);
    float LayerWeight(int layer) const { return At(layer).weight; }
    void SetLayerWeight(int layer, float weight) { At(layer).weight = weight; }

    /// What a layer shows, and what it is fading to; null for nothing.
    const PuppetAsset::Motion* Current(int layer) const { return At(layer).current.motion; }
    const PuppetAsset::Motion* Next(int layer) const { return At(layer).next.motion; }
    float Time(int layer) const { return At(layer).current.time; }

    void Update(float seconds);
    /// Writes the parameters that the motions know.
    void Apply(std::span<float> values);

private:
    struct State
    {
        const PuppetAsset::Motion* motion = nullptr;
        float time = 0;
        void Advance(float seconds);
    };
    struct Layer
    {
        State current;
        State next;
        float fade = 0; ///< Of the way to the next one.
        float fadeTime = 0;
        float weight = 1;
    };
    const Layer& At(int layer) const { return layers.at(static_cast<std::size_t>(layer)); }
    Layer& At(int layer) { return layers.at(static_cast<std::size_t>(layer)); }
    void Blend(const State& state, float weight, std::span<float> values) const;

    const PuppetAsset& asset;
    std::array<Layer, Layers> layers;
    std::vector<float> below; ///< What a layer finds.
};

} // namespace engine
