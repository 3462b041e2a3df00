/*
 * Plays the states of a controller file on a tree of nodes, layer by layer. Begin puts a state
 * into a layer; once a frame Animate moves the layers on, follows transitions, writes the blended
 * pose and then fires the calls that clips have passed. The file is loaded on first need, and
 * parameters steer transitions and speeds. A layer that has come to rest is skipped until
 * something wakes it.
 */
#include "engine/anim/Animator.h"

#include "engine/anim/AnimatorController.h"
#include "engine/anim/Missing.h"
#include "engine/anim/Pose.h"
#include "engine/core/Loop.h"
#include "engine/scene/Node.h"

#include <algorithm>
#include <cmath>

namespace engine {

REGISTER_COMPONENT(Animator, Component, controller, speed, unscaled, playsByItself)

namespace {

// Absorbs rounding, in seconds, where a clip, a fade or a wait is compared with its end.
constexpr float Tolerance = 1e-5F;

} // namespace

/// A state at some point of its time; or the name of one that the file lacks, which has ended.
struct Animator::Playing
{
    // Points into the loaded file, so it must not outlive data.
    const AnimatorController::State* state = nullptr;
    std::string name;
    // Not wrapped for loops: 5 in a clip of 2 seconds means the middle of the third round.
    double time = 0;     ///< In seconds of the clip.
    bool isFresh = true; ///< Calls at its very start are still due.
    // One entry per track of the clip, in the same order; -1 where the track found nothing to
    // move.
    std::vector<int> places;

    // A looping clip without length counts as not looping, which spares the divisions by length
    // elsewhere.
    bool Loops() const { return state && state->clip->isLooping && state->clip->length > 0; }
    bool HasEnded() const { return !state || (!Loops() && time >= state->clip->length); }
};

struct Animator::Layer
{
    // Null for a layer that LayerAt has added beyond those of the file; no state can be found
    // there.
    const AnimatorController::Layer* data = nullptr;
    float weight = 1;
    Playing current;
    Playing next; ///< What it changes over to, if it has a name.
    float fade = 0;
    float fadeTime = 0;
    bool isSettled = false;      ///< Its end is on the screen.
    std::uint64_t startedIn = 0; ///< The frame, whose time doesn't count yet.
};

struct Animator::Handler
{
    std::string call;
    Delegate<void(float)> action;
};

Animator::Animator() : pose(std::make_unique<Pose>()) {}
Animator::~Animator() = default;

// The file.

void Animator::SetController(std::string_view name)
{
    // Drops what belongs to the old file, while handlers set with On stay. The new file is read at
    // the next Load.
    controller = name;
    data = nullptr;
    layers.clear();
    *pose = {};
    hasLoaded = false;
    isChosen = false;
    if (IsActiveAndEnabled() && playsByItself)
        Play();
}

void Animator::Load()
{
    // Marked before the attempt, so a missing file is reported once and not looked for again until
    // SetController.
    if (std::exchange(hasLoaded, true))
        return;
    data = AnimatorController::Load(controller);
    if (!data) {
        if (!controller.empty())
            NoteMissing("there is no such file");
        return;
    }
    // Working copies of the file's starting values; data itself stays as loaded.
    parameters.clear();
    for (const auto& parameter : data->parameters)
        parameters.push_back(parameter.value);
    for (const auto& layer : data->layers) {
        layers.push_back(std::make_unique<Layer>());
        layers.back()->data = &layer;
        layers.back()->weight = layer.weight;
    }
}

void Animator::NoteMissing(std::string_view what) const
{
    const std::string name = controller.empty() ? "an animator of " + GetNode().Name() : controller;
    NoteMissingAnimation(name + ": " + std::string(what));
}

// Starting states.

Animator::Layer& Animator::LayerAt(int index)
{
    constexpr int MaxLayers = 32;
    // Comes first so that the file's layers take the lowest places. Index 2 with one layer in the
    // file adds two empty ones; -1 means 0, and 40 means 31.
    Load();
    const auto at = static_cast<std::size_t>(std::clamp(index, 0, MaxLayers - 1));
    while (layers.size() <= at)
        layers.push_back(std::make_unique<Layer>());
    return *layers[at];
}

const Animator::Layer* Animator::FindLayer(int index) const
{
    const auto at = static_cast<std::size_t>(index);
    return index >= 0 && at < layers.size() ? layers[at].get() : nullptr;
}

void Animator::Play(std::string_view state, int layer, float normalisedTime)
{
    // Keeps OnEnable from replacing the caller's choice with the starting states.
    isChosen = true;
    Begin(LayerAt(layer), state, normalisedTime, 0);
    ShowPose();
}

// Shows nothing yet: at this moment the new state would have no weight, and the next Animate
// begins the blend.
void Animator::CrossFade(std::string_view state, float seconds, int layer, float normalisedTime)
{
    isChosen = true;
    Begin(LayerAt(layer), state, normalisedTime, seconds);
}

void Animator::Play()
{
    Load();
    isChosen = true;
    for (const auto& layer : layers) {
        if (layer->data && !layer->data->starts.empty())
            Begin(*layer, layer->data->starts, 0, 0);
    }
    ShowPose();
}

void Animator::Stop()
{
    isChosen = true;
    for (const auto& layer : layers)
        layer->current = layer->next = {};
}

void Animator::Begin(Layer& layer, std::string_view state, float normalisedTime, float fade)
{
    Playing playing;
    playing.name = state;
    playing.state = layer.data ? layer.data->Find(state) : nullptr;
    if (playing.state) {
        const AnimationClip& clip = *playing.state->clip;
        // 0.5 of a clip of 2 seconds starts at 1 second.
        playing.time = normalisedTime * clip.length;
        Bind(clip, playing.places);
    } else {
        // The layer takes the name nevertheless, with no state behind it, so it counts as ended.
        NoteMissing(state);
    }
    layer.isSettled = false;
    // The time of the current frame passed before this start, so Animate gives the layer 0 seconds
    // in it.
    layer.startedIn = Loop::Get().FrameCount();
    layer.fade = fade;
    layer.fadeTime = 0;
    // Fading needs something to fade from; otherwise the state begins at once. A second fade
    // during a first one replaces next and leaves current.
    if (fade > 0 && !layer.current.name.empty()) {
        layer.next = std::move(playing);
    } else {
        layer.current = std::move(playing);
        layer.next = {};
    }
}

void Animator::Bind(const AnimationClip& clip, std::vector<int>& places)
{
    for (const AnimationTrack& track : clip.tracks) {
        Node* node = track.node.empty() ? &GetNode() : GetNode().Find(track.node);
        const auto property = node ? BoundProperty::Find(*node, track.property) : BoundProperty();
        if (!property) {
            NoteMissing(clip.name + " finds no " + track.property + " of \"" + track.node + "\"");
            // Holds the track's place, since ShowPose pairs places and tracks by index.
            places.push_back(-1);
            continue;
        }
        places.push_back(pose->Find(property));
        pose->Rebase(places.back());
    }
}

void Animator::OnEnable()
{
    // An object that comes back plays from the start; a component that was only switched off goes on.
    if (std::exchange(startsAnew, false) && !isChosen && playsByItself)
        Play();
    StartAnimating();
}

void Animator::OnDisable()
{
    // True when the object went out of sight, false when just this component was switched off.
    // OnEnable restarts in the first case.
    startsAnew = !GetNode().IsActive();
    isChosen = false;
    StopAnimating();
}

// Running.

void Animator::Animate(double delta, double unscaledDelta)
{
    const double seconds = (unscaled ? unscaledDelta : delta) * speed;
    const std::uint64_t frame = Loop::Get().FrameCount();
    for (const auto& layer : layers) {
        if (!layer->isSettled)
            Step(*layer, layer->startedIn == frame ? 0 : static_cast<float>(seconds));
    }
    // The pose comes before the calls, so handlers find the nodes where this frame puts them. The
    // calls come last because a handler may destroy the animator.
    ShowPose();
    FireCalls();
}

void Animator::Step(Layer& layer, float seconds)
{
    // What is left of a frame in which a state ends belongs to the state that follows. States without length
    // may follow one another in a circle.
    constexpr int MaxChanges = 8;
    // With 0.1 seconds to spend and a state that ends in 0.04, the old state moves 0.04 and its
    // follower gets the other 0.06. The bound ends a circle of states without length.
    for (int i = 0; i < MaxChanges; ++i) {
        float wait = 0;
        const auto* transition = FindTransition(layer, seconds, wait);
        if (!transition)
            break;
        Move(layer.current, wait);
        seconds -= wait;
        // A trigger is used up by the change it causes; other parameters keep their values.
        for (const auto& condition : transition->when) {
            if (data->parameters[condition.parameter].isTrigger)
                parameters[condition.parameter] = 0;
        }
        // Begin stamps this frame as the start, but a follower has its share of the frame's time
        // coming right here, so the old stamp is put back.
        const auto startedIn = layer.startedIn;
        Begin(layer, transition->state, 0, transition->fade);
        layer.startedIn = startedIn;
    }
    Move(layer.current, seconds);
    if (layer.next.name.empty())
        return;
    // Both states go on during a fade, and the new one becomes current when the fade is over.
    Move(layer.next, seconds);
    layer.fadeTime += seconds;
    if (layer.fadeTime >= layer.fade - Tolerance)
        layer.current = std::exchange(layer.next, {});
}

const AnimatorController::Transition* Animator::FindTransition(const Layer& layer, float seconds,
                                                               float& wait) const
{
    // No new change begins while another is under way.
    if (!layer.data || !layer.next.name.empty())
        return nullptr;
    const AnimatorController::Transition* first = nullptr;
    const auto consider = [&](const AnimatorController::Transition& transition) {
        const bool holds = std::ranges::all_of(transition.when, [this](const auto& condition) {
            return condition.Holds(parameters[condition.parameter]);
        });
        const float due = holds ? TimeUntil(layer.current, transition.after) : INFINITY;
        // The earliest transition wins. On a tie the one considered first stays, and those from
        // fromAny come before the state's own. The wait is cut to the seconds left, so what
        // remains can't turn negative.
        if (due <= seconds + Tolerance && (!first || due < wait)) {
            first = &transition;
            wait = std::min(due, seconds);
        }
    };
    for (const auto& transition : layer.data->fromAny) {
        // A state isn't started again by a transition that leads to itself.
        if (transition.state != layer.current.name)
            consider(transition);
    }
    if (layer.current.state)
        std::ranges::for_each(layer.current.state->next, consider);
    return first;
}

float Animator::TimeUntil(const Playing& playing, float part) const
{
    // A negative part means there is nothing to wait for.
    if (part < 0 || !playing.state)
        return 0;
    const double length = playing.state->clip->length;
    double left = part * length - playing.time;
    // Looks for the next round. For part 0.5 of a 2-second loop at time 4.5, left is -3.5; two
    // lengths are added and 0.5 seconds remain. Without a loop, a point already passed is due at
    // once.
    if (playing.Loops() && left < -Tolerance)
        left += std::ceil(-left / length) * length;
    const float rate = Rate(playing);
    // A state that stands still or runs backwards doesn't reach the point.
    return left <= 0 ? 0 : rate > 0 ? static_cast<float>(left) / rate : INFINITY;
}

float Animator::Rate(const Playing& playing) const
{
    const auto& state = *playing.state;
    return state.speedParameter < 0
               ? state.speed
               : state.speed * parameters[static_cast<std::size_t>(state.speedParameter)];
}

void Animator::Move(Playing& playing, float seconds)
{
    if (!playing.state)
        return;
    const AnimationClip& clip = *playing.state->clip;
    const double from = playing.time;
    double to = from + seconds * Rate(playing);
    // Snaps to the end, so that HasEnded holds and a call at the very end isn't missed by a
    // rounding error.
    if (std::abs(to - clip.length) < Tolerance)
        to = clip.length;
    playing.time = to;
    const bool isFresh = std::exchange(playing.isFresh, false);
    const int loops = playing.Loops() ? static_cast<int>(to / clip.length) : 0;
    // Goes through the rounds touched by this step. From 0.9 to 2.1 in a 1-second loop, a call at
    // 0 is due twice, at 1 and at 2. The start of the step is left out because the step before has
    // covered it, except for a fresh state.
    for (int loop = playing.Loops() ? static_cast<int>(from / clip.length) : 0; loop <= loops; ++loop) {
        for (const AnimationEvent& event : clip.events) {
            const double at = event.time + static_cast<double>(loop) * clip.length;
            if ((at > from || (isFresh && at == from)) && at <= to)
                due.push_back(event);
        }
    }
}

void Animator::ShowPose()
{
    const auto write = [this](const Playing& playing, float weight) {
        if (!playing.state)
            return;
        const AnimationClip& clip = *playing.state->clip;
        const auto time =
            static_cast<float>(playing.Loops() ? std::fmod(playing.time, clip.length) : playing.time);
        for (std::size_t i = 0; i < playing.places.size(); ++i) {
            if (playing.places[i] >= 0)
                pose->Write(playing.places[i], clip.tracks[i].curve.At(time), weight);
        }
    };
    for (const auto& layer : layers) {
        if (layer->isSettled)
            continue;
        write(layer->current, layer->weight);
        // With 0.1 of a 0.4-second fade gone, the new state gets a quarter of the layer's weight.
        // The division holds because Begin fills next just when fade is above 0.
        if (!layer->next.name.empty())
            write(layer->next, layer->weight * layer->fadeTime / layer->fade);
        // Decided after the writing, so the end pose has been put out once. A fresh state must
        // wait for its first Move; otherwise a clip without length would settle in Play and its
        // calls would be lost.
        layer->isSettled = layer->next.name.empty() && layer->current.HasEnded() && !layer->current.isFresh;
    }
    pose->Show();
}

void Animator::FireCalls()
{
    if (due.empty())
        return;
    const KeepAlive keep(this);
    // Emptied before the handlers run, so the loop walks a list that they can't change.
    const auto calls = std::exchange(due, {});
    for (const AnimationEvent& event : calls) {
        const auto handler = std::ranges::find(handlers, event.name, &Handler::call);
        // An earlier handler may have destroyed the animator; the remaining calls are then
        // dropped.
        if (IsDestroyed())
            return;
        if (handler == handlers.end()) {
            NoteMissing("nobody answers " + event.name);
            continue;
        }
        const auto action = handler->action; // It may set another handler.
        action(event.value);
    }
}

void Animator::On(std::string_view call, Delegate<void()> handler)
{
    OnValue(call, Lasting([handler = std::move(handler)](float) { handler(); }));
}

void Animator::OnValue(std::string_view call, Delegate<void(float)> handler)
{
    // One handler per name: a new one replaces the old.
    std::erase_if(handlers, [call](const Handler& old) { return old.call == call; });
    handlers.push_back({std::string(call), std::move(handler)});
}

// Asking.

Animator::StateInfo Animator::Describe(const Playing& playing) const
{
    StateInfo info;
    info.name = playing.name;
    if (!playing.state)
        return info;
    const AnimationClip& clip = *playing.state->clip;
    // Speed 2 makes a 3-second clip last 1.5. The animator's own speed isn't counted in.
    const float rate = std::abs(Rate(playing));
    info.clip = clip.name;
    info.length = rate > 0 ? clip.length / rate : INFINITY;
    // Counts the rounds of a loop too: 5 seconds of a 2-second clip give 2.5. A clip without
    // length is at its end.
    info.normalisedTime = clip.length > 0 ? static_cast<float>(playing.time / clip.length) : 1;
    info.isLooping = clip.isLooping;
    return info;
}

Animator::StateInfo Animator::Current(int layer) const
{
    const Layer* at = FindLayer(layer);
    return at ? Describe(at->current) : StateInfo();
}

Animator::StateInfo Animator::Next(int layer) const
{
    const Layer* at = FindLayer(layer);
    return at ? Describe(at->next) : StateInfo();
}

void Animator::SetFloat(std::string_view parameter, float value)
{
    Load();
    const int index = data ? data->FindParameter(parameter) : -1;
    if (index < 0)
        return NoteMissing("there is no parameter " + std::string(parameter));
    parameters[static_cast<std::size_t>(index)] = value;
    // A state that has ended may now be followed by another one.
    for (const auto& layer : layers)
        layer->isSettled = false;
}

float Animator::GetFloat(std::string_view parameter) const
{
    // Doesn't load the file, so the answer is 0 before the first Load, as for an unknown name.
    const int index = data ? data->FindParameter(parameter) : -1;
    return index < 0 ? 0 : parameters[static_cast<std::size_t>(index)];
}

void Animator::SetLayerWeight(int layer, float weight)
{
    Layer& at = LayerAt(layer);
    at.weight = weight;
    // Lets a layer at rest be written once more with the new weight.
    at.isSettled = false;
}

// Waiting.

Task<> Animator::WaitForEnd(int layer, CancellationToken token)
{
    // The Ref lets the wait end when the animator is gone.
    const Ref<Animator> self = this;
    co_await WaitUntil(
        [self, layer] { return !self || (!self->IsInTransition(layer) && self->Current(layer).HasEnded()); },
        std::move(token));
}

Task<> Animator::WaitForState(std::string name, int layer, CancellationToken token)
{
    Load();
    const Layer* at = FindLayer(layer);
    const bool isThere = at && at->data && std::ranges::any_of(at->data->states, [&name](const auto& state) {
                             return state.name == name || state.clip->name == name;
                         });
    // Returns at once for a name that fits neither a state nor a clip, as the wait might otherwise
    // have no end.
    if (!isThere) {
        NoteMissing(name);
        co_return;
    }
    const Ref<Animator> self = this;
    co_await WaitUntil(
        [self, layer, name] {
            const StateInfo info = self ? self->Current(layer) : StateInfo();
            return !self || ((info.name == name || info.clip == name) && info.HasEnded());
        },
        std::move(token));
}

Task<> Animator::PlayToEnd(std::string_view state, int layer, CancellationToken token)
{
    // Starts at the call itself, since this function is no coroutine; the name is copied below
    // because the view may not last through the wait.
    Play(state, layer);
    const Ref<Animator> self = this;
    // At its end another one may follow in the same moment.
    return WaitUntil(
        [self, layer, name = std::string(state)] {
            // A different current state counts as the end too, because a follower may have taken
            // over within the frame.
            const StateInfo info = self ? self->Current(layer) : StateInfo();
            return !self || info.name != name || info.HasEnded();
        },
        std::move(token));
}

} // namespace engine
