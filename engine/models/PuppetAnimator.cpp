#include "engine/models/PuppetAnimator.h"

#include "engine/core/Log.h"

#include <cmath>

namespace engine {

void PuppetAnimator::CrossFade(std::string_view name, float seconds, int index)
{
    const PuppetAsset::Motion* motion = asset.FindMotion(name);
    if (!motion) {
        LogWarning(asset.name + " has no motion " + std::string(name));
        return;
    }
    Layer& layer = At(index);
    if (seconds <= 0 || !layer.current.motion) {
        layer.current = {motion, 0};
        layer.next = {};
        return;
    }
    // A fade that is cut off goes on from the nearer of its two motions.
    if (layer.next.motion && layer.fade > 0.5F)
        layer.current = layer.next;
    layer.next = {motion, 0};
    layer.fade = 0;
    layer.fadeTime = seconds;
}

void PuppetAnimator::State::Advance(float seconds)
{
    if (!motion)
        return;
    time += seconds;
    time = motion->loops ? std::fmod(time, motion->length) : std::min(time, motion->length);
}

void PuppetAnimator::Update(float seconds)
{
    if (!isEnabled)
        return;
    for (int i = 0; i < Layers; ++i) {
        Layer& layer = At(i);
        layer.current.Advance(seconds * speed);
        layer.next.Advance(seconds * speed);
        if (layer.next.motion) {
            layer.fade += seconds * speed / layer.fadeTime;
            if (layer.fade >= 1) {
                layer.current = layer.next;
                layer.next = {};
            }
        }
        const PuppetAsset::Motion* ended = layer.current.motion;
        if (ended && !layer.next.motion && !ended->next.empty() && layer.current.time >= ended->length)
            CrossFade(ended->next, ended->nextFade, i);
    }
}

void PuppetAnimator::Blend(const State& state, float weight, std::span<float> values) const
{
    if (!state.motion || weight <= 0)
        return;
    for (const PuppetAsset::Motion::Track& track : state.motion->tracks)
        values[track.parameter] += (track.curve(state.time) - below[track.parameter]) * weight;
}

void PuppetAnimator::Apply(std::span<float> values)
{
    for (const Layer& layer : layers) {
        // Both motions start from what lies below the layer: so what both know goes straight across, and what
        // only one of them knows comes or goes with it.
        below.assign(values.begin(), values.end());
        const float t = layer.next.motion ? Evaluate(Ease::InOutSine, layer.fade) : 0;
        Blend(layer.current, layer.weight * (1 - t), values);
        Blend(layer.next, layer.weight * t, values);
    }
}

} // namespace engine
