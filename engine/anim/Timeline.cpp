/*
 * Reads timelines from files and plays them on the objects their tracks are bound to. Load runs
 * once, on first need: it reads the curves and clips, measures the length and binds tracks to
 * nodes of the same name, each property getting a place in the pose. Animate or FixedUpdate then
 * drives Move, which advances the time and calls Evaluate. That asks ValueAt for the value of each
 * binding, writes it to the pose and shows the result.
 */
#include "engine/anim/Timeline.h"

#include "engine/anim/Missing.h"
#include "engine/core/Loop.h"
#include "engine/io/Files.h"
#include "engine/scene/Node.h"
#include "engine/scene/SceneFile.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

REGISTER_COMPONENT(Director, Component, timeline, playsByItself, hasFixedSteps)

namespace {

Vec2 ToSize(const Values& value)
{
    return {static_cast<float>(value[0]), static_cast<float>(value[1])};
}

TimelineClip ReadClip(const SceneFile& file, pugi::xml_node element)
{
    TimelineClip clip;
    clip.name = element.attribute("name").value();
    // A missing attribute reads as 0, so a clip without a length is a jump at its start.
    clip.start = element.attribute("at").as_float();
    clip.length = element.attribute("length").as_float();
    if (const auto ease = element.attribute("ease"); ease && !TryParse(ease.value(), clip.ease))
        file.Report(element, "there is no ease \"" + std::string(ease.value()) + "\"");
    for (const auto change : element.children()) {
        const Property* property = Property::Find(change.name());
        if (!property) {
            file.Report(change, "nothing can animate \"" + std::string(change.name()) + "\"");
            continue;
        }
        const auto read = [property](const char* text) { return ParseValues(text, property->readWord); };
        try {
            // Both texts are read before anything is added, so a bad one leaves out just this
            // change and the clip keeps the others.
            clip.changes.push_back({change.name(), read(change.attribute("from").value()),
                                    read(change.attribute("to").value())});
        } catch (const std::invalid_argument& e) {
            file.Report(change, e.what());
        }
    }
    return clip;
}

TimelineTrack ReadTrack(const SceneFile& file, pugi::xml_node element)
{
    TimelineTrack track;
    track.name = element.attribute("name").value();
    track.curves = ReadTracks(file, element);
    for (const auto inner : element.children("clip")) {
        TimelineClip clip = ReadClip(file, inner);
        // Goes after clips with the same start, so of two that change the same property the later
        // one in the file wins in ValueAt.
        const auto place = std::ranges::upper_bound(track.clips, clip.start, {}, &TimelineClip::start);
        track.clips.insert(place, std::move(clip));
    }
    return track;
}

float LengthOf(const TimelineTrack& track)
{
    float length = 0;
    for (const AnimationTrack& curve : track.curves)
        length = std::max(length, curve.curve.Length());
    // A clip at 0.3 that lasts 0.4 ends at 0.7. Load measures this once, so clips changed
    // afterwards don't alter Duration.
    for (const TimelineClip& clip : track.clips)
        length = std::max(length, clip.start + clip.length);
    return length;
}

/// What a track makes of a property at some time.
Values ValueAt(const TimelineTrack& track, std::string_view property, float time)
{
    Values value{};
    bool isFirst = true;
    for (const AnimationTrack& curve : track.curves) {
        if (curve.property == property) {
            value = curve.curve.At(time);
            isFirst = false;
        }
    }
    // Relies on the order by start: the last clip that has begun overwrites those before it. Take
    // clips at 0 (from 0 to 10) and at 1 (from 10 to 30), each 0.5 long: time 0.75 skips the
    // second, and 1.25 with a linear ease gives 20. A clip still to come counts only if no curve
    // or earlier clip has given a value.
    for (const TimelineClip& clip : track.clips) {
        const auto change = std::ranges::find(clip.changes, property, &TimelineClip::Change::property);
        if (change == clip.changes.end() || (clip.start > time && !isFirst))
            continue;
        isFirst = false;
        // Below 0 before the clip and above 1 after its end; Evaluate gets it unclamped. Without a
        // length it goes from 0 to 1 at the start.
        const float part = clip.length > 0 ? (time - clip.start) / clip.length : time >= clip.start;
        const double way = Evaluate(clip.ease, part);
        for (std::size_t i = 0; i < value.size(); ++i)
            value[i] = change->from[i] + (change->to[i] - change->from[i]) * way;
    }
    return value;
}

} // namespace

// TimelineClip

Vec2 TimelineClip::StartSize() const
{
    const auto size = std::ranges::find(changes, "size", &Change::property);
    return size == changes.end() ? Vec2() : ToSize(size->from);
}

Vec2 TimelineClip::EndSize() const
{
    const auto size = std::ranges::find(changes, "size", &Change::property);
    return size == changes.end() ? Vec2() : ToSize(size->to);
}

void TimelineClip::SetStartSize(Vec2 size)
{
    // A clip that doesn't change "size" stays as it is; no change is added.
    for (Change& change : changes) {
        if (change.property == "size")
            change.from = {size.x, size.y};
    }
}

void TimelineClip::SetEndSize(Vec2 size)
{
    for (Change& change : changes) {
        if (change.property == "size")
            change.to = {size.x, size.y};
    }
}

TimelineClip* TimelineTrack::FindClip(std::string_view clip)
{
    // Points into a vector, so adding or removing clips can invalidate it.
    const auto found = std::ranges::find(clips, clip, &TimelineClip::name);
    return found == clips.end() ? nullptr : &*found;
}

// Director

void Director::SetTimeline(std::string_view name)
{
    timeline = name;
    hasLoaded = false;
    Load();
}

void Director::Load()
{
    if (std::exchange(hasLoaded, true))
        return;
    // Bindings hold indices into the pose, so both are emptied together. What Bind has set up goes
    // too.
    tracks.clear();
    bindings.clear();
    pose = {};
    length = 0;
    const std::string path = "timelines/" + timeline + ".xml";
    isMissing = timeline.empty() || !HasContent(path);
    if (isMissing) {
        if (!timeline.empty()) // Else the code names it later.
            NoteMissingAnimation(path + " is not there");
        return;
    }
    const auto file = SceneFile::Load(path);
    for (const auto element : file->Root().children("track")) {
        tracks.push_back(ReadTrack(*file, element));
        length = std::max(length, LengthOf(tracks.back()));
    }
    // Wins over the measured length, even when it is shorter.
    if (const auto given = file->Root().attribute("length"))
        length = given.as_float();
    for (const TimelineTrack& track : tracks) {
        if (Node* node = GetNode().FindDeep(track.name))
            BindTrack(track, *node);
    }
}

std::deque<TimelineTrack>& Director::Tracks()
{
    Load();
    return tracks;
}

float Director::Duration()
{
    Load();
    return length;
}

TimelineTrack* Director::FindTrack(std::string_view name)
{
    Load();
    const auto found = std::ranges::find(tracks, name, &TimelineTrack::name);
    if (found != tracks.end())
        return &*found;
    // Without a file the track is made here, empty, so Bind neither throws nor finds anything to
    // bind.
    if (!isMissing)
        return nullptr;
    tracks.push_back({std::string(name), {}, {}});
    return &tracks.back();
}

void Director::Bind(std::string_view track, Object* object)
{
    const TimelineTrack* found = FindTrack(track);
    if (!found)
        throw std::invalid_argument("timelines/" + timeline + ".xml has no track \"" + std::string(track) +
                                    "\"");
    // Has to come before BindTrack, which skips names already bound for this track. With a null
    // object the track simply ends up unbound.
    std::erase_if(bindings, [found](const Binding& binding) { return binding.track == found; });
    if (object)
        BindTrack(*found, *object);
}

void Director::BindTrack(const TimelineTrack& track, Object& object)
{
    const auto bind = [&](const std::string& name) {
        const bool isBound = std::ranges::any_of(bindings, [&](const Binding& binding) {
            return binding.track == &track && binding.property == name;
        });
        if (isBound)
            return;
        // Tracks bound to the same property share one place; Evaluate writes at full weight, so
        // the later binding wins.
        if (const auto property = BoundProperty::Find(object, name))
            bindings.push_back({&track, name, pose.Find(property)});
        else
            NoteMissingAnimation(timeline + ": " + track.name + " is bound to something without " + name);
    };
    for (const AnimationTrack& curve : track.curves)
        bind(curve.property);
    for (const TimelineClip& clip : track.clips) {
        for (const TimelineClip::Change& change : clip.changes)
            bind(change.property);
    }
}

void Director::Evaluate()
{
    Load();
    for (const Binding& binding : bindings) {
        pose.Write(binding.place, ValueAt(*binding.track, binding.property, static_cast<float>(time)), 1);
    }
    pose.Show();
}

void Director::Play()
{
    // At or past the end it starts over; a paused one goes on where it was.
    if (time >= Duration())
        time = 0;
    isPlaying = true;
    Evaluate();
}

void Director::Stop()
{
    time = 0;
    // Fires only if it was playing. The flag is cleared first, so a handler can call Play.
    if (std::exchange(isPlaying, false))
        stopped();
}

Task<> Director::PlayToEnd(CancellationToken token)
{
    Play();
    // The director may be destroyed during the wait, so the lambda holds a Ref instead of `this`.
    // Pause and Stop end the wait too.
    const Ref<Director> self = this;
    co_await WaitUntil([self] { return !self || !self->IsPlaying(); }, std::move(token));
}

void Director::OnEnable()
{
    StartAnimating();
    if (playsByItself)
        Play();
}

void Director::Animate(double delta, double /*unscaledDelta*/)
{
    // Either this or FixedUpdate moves the time, never both, or it would run too fast.
    if (!hasFixedSteps)
        Move(delta);
}

void Director::FixedUpdate()
{
    if (hasFixedSteps)
        Move(Loop::FixedStep);
}

void Director::Move(double delta)
{
    if (!isPlaying)
        return;
    time += delta;
    // The end is shown before the event fires. The time stays there, which makes the next Play
    // start over.
    Evaluate();
    if (time < Duration())
        return;
    isPlaying = false;
    stopped();
}

} // namespace engine
