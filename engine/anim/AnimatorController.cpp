/*
 * Turns a parsed animation file into a controller of parameters, clips and layers, and finds
 * things in it by name. Loading goes through a cache by path and hands a new file to a reader that
 * is used once. The reader takes parameters first, then clips, then layers, because states refer
 * to the first two by name and a lookup sees only what has been read already. A name it can't
 * resolve is reported to the file, and reading goes on.
 */
#include "engine/anim/AnimatorController.h"

#include "engine/core/Strings.h"
#include "engine/io/Files.h"
#include "engine/scene/SceneFile.h"

#include <algorithm>
#include <map>

namespace engine {

namespace {

using Condition = AnimatorController::Condition;

// Leaves `out` as it was when the text isn't a number, so that the caller's default stays in
// force.
bool ReadNumber(std::string_view text, float& out)
{
    const auto number = ToNumber<float>(text);
    out = number.value_or(out);
    return number.has_value();
}

// Good for one `Read`, which moves the finished controller out of it.
class Reader
{
public:
    explicit Reader(const SceneFile& file) : file(file) {}

    std::shared_ptr<const AnimatorController> Read()
    {
        const auto root = file.Root();
        controller.name = file.Name();
        for (const auto element : root.children("parameter")) {
            controller.parameters.push_back({element.attribute("name").value(), ReadValue(element),
                                             element.attribute("trigger").as_bool()});
        }
        for (const auto element : root.children("clip"))
            controller.clips.push_back(std::make_shared<AnimationClip>(AnimationClip::Read(file, element)));
        // A file without any `layer` element still gets a first layer, even an empty one. One that
        // has only `layer` elements gets no extra layer for its root.
        if (root.child("state") || !root.child("layer"))
            ReadLayer(root);
        for (const auto element : root.children("layer"))
            ReadLayer(element);
        return std::make_shared<AnimatorController>(std::move(controller));
    }

private:
    static float ReadValue(pugi::xml_node element)
    {
        const auto value = element.attribute("value");
        // Only "true" needs a case of its own; "false" and a missing value both come out of
        // `as_float` as 0.
        return std::string_view(value.value()) == "true" ? 1 : value.as_float();
    }

    void ReadLayer(pugi::xml_node element)
    {
        AnimatorController::Layer layer;
        layer.weight = element.attribute("weight").as_float(1);
        for (const auto inner : element.children("state"))
            layer.states.push_back(ReadState(inner));
        // With -1, such a transition doesn't wait for a part of the state's length unless it has
        // an `after` of its own.
        for (const auto inner : element.child("any").children("next"))
            ReadTransition(layer.fromAny, inner, -1);
        layer.starts = element.attribute("starts").value();
        // `controller.layers` is still empty only while the first layer is read, since a layer is
        // added at the end of this method.
        if (layer.starts.empty() && controller.layers.empty() && !layer.states.empty())
            layer.starts = layer.states.front().name;
        // Targets are checked once the whole layer is known, because a state may lead to one
        // further down. The exchange also empties the list for the next layer.
        for (const auto& [from, state] : std::exchange(transitions, {})) {
            if (!layer.Find(state))
                file.Report(from, "there is no state \"" + state + "\"");
        }
        controller.layers.push_back(std::move(layer));
    }

    AnimatorController::State ReadState(pugi::xml_node element)
    {
        AnimatorController::State state;
        state.name = element.attribute("name").value();
        if (const auto clip = element.attribute("clip")) {
            const auto found =
                std::ranges::find(controller.clips, std::string_view(clip.value()), &AnimationClip::name);
            if (found != controller.clips.end())
                state.clip = *found;
            else
                file.Report(element, "there is no clip \"" + std::string(clip.value()) + "\"");
        }
        // Without a clip of that name, the state's own element is read as one, so `clip` is never
        // null from here on. It joins the list, where later states can name it too.
        if (!state.clip) {
            state.clip = std::make_shared<AnimationClip>(AnimationClip::Read(file, element));
            controller.clips.push_back(state.clip);
        }
        // "1.5" sets the speed itself. "Pace" leaves it at 1 and stores that parameter's index, or
        // -1 for none if there is no such parameter.
        if (const auto speed = element.attribute("speed"); speed && !ReadNumber(speed.value(), state.speed))
            state.speedParameter = Parameter(element, speed.value());
        for (const auto inner : element.children("next"))
            ReadTransition(state.next, inner, 1);
        return state;
    }

    // `after` is the default for an element that has neither conditions nor an `after` attribute.
    void ReadTransition(std::vector<AnimatorController::Transition>& list, pugi::xml_node element,
                        float after)
    {
        AnimatorController::Transition transition;
        transition.state = element.attribute("state").value();
        transition.fade = std::max(element.attribute("fade").as_float(), 0.0F);
        std::string_view when = element.attribute("when").value();
        // One with a condition doesn't also wait for the end, unless it says so.
        transition.after = element.attribute("after").as_float(when.empty() ? after : -1);
        // "IsExit, Count > 2" is cut at 6 into "IsExit" and then " Count > 2". The last piece has
        // no comma, so the whole rest is taken and the loop ends.
        while (!when.empty()) {
            const auto comma = std::min(when.find(','), when.size());
            // One unknown parameter drops the whole transition; with a condition fewer it would
            // happen too early.
            if (!AddCondition(transition.when, element, Trim(when.substr(0, comma))))
                return;
            when.remove_prefix(std::min(comma + 1, when.size()));
        }
        transitions.emplace_back(element, transition.state);
        list.push_back(std::move(transition));
    }

    /// "IsExit", "!IsExit" or "Count > 2".
    bool AddCondition(std::vector<Condition>& conditions, pugi::xml_node element, std::string_view text)
    {
        using Test = Condition::Test;
        // By default it tests for different from 0, which is what a bare "IsExit" means. A leading
        // "!" turns that into equal to 0.
        Condition condition;
        if (text.starts_with('!')) {
            condition.test = Test::Equal;
            text.remove_prefix(1);
        }
        // "Count > 2" becomes Above with the value 2, and the text shrinks to "Count", which is
        // the name to look up below.
        for (const auto& [sign, test] : {std::pair<std::string_view, Test>{"==", Test::Equal},
                                         {"!=", Test::Different},
                                         {">", Test::Above},
                                         {"<", Test::Below}}) {
            const auto at = text.find(sign);
            if (at == std::string_view::npos)
                continue;
            condition.test = test;
            if (!ReadNumber(Trim(text.substr(at + sign.size())), condition.value))
                file.Report(element, "\"" + std::string(text) + "\" doesn't end with a number");
            text = Trim(text.substr(0, at));
        }
        const int parameter = Parameter(element, text);
        if (parameter < 0)
            return false;
        // Converted only after the check, as -1 would turn into a huge index.
        condition.parameter = static_cast<std::size_t>(parameter);
        conditions.push_back(condition);
        return true;
    }

    int Parameter(pugi::xml_node element, std::string_view name)
    {
        const int parameter = controller.FindParameter(name);
        if (parameter < 0)
            file.Report(element, "there is no parameter \"" + std::string(name) + "\"");
        return parameter;
    }

    // Only borrowed, so the file has to outlive the reader.
    const SceneFile& file;
    AnimatorController controller;
    std::vector<std::pair<pugi::xml_node, std::string>> transitions; ///< Of the layer that is being read.
};

} // namespace

// Compares exactly, which suits bools, as they are set as 0 or 1.
bool AnimatorController::Condition::Holds(float now) const
{
    switch (test) {
    case Test::Equal:
        return now == value;
    case Test::Different:
        return now != value;
    case Test::Above:
        return now > value;
    default:
        return now < value;
    }
}

const AnimatorController::State* AnimatorController::Layer::Find(std::string_view name) const
{
    const auto found = std::ranges::find(states, name, &State::name);
    return found == states.end() ? nullptr : &*found;
}

// The index is what conditions and speeds store, so the order of `parameters` must not change
// after reading.
int AnimatorController::FindParameter(std::string_view parameter) const
{
    const auto found = std::ranges::find(parameters, parameter, &Parameter::name);
    return found == parameters.end() ? -1 : static_cast<int>(found - parameters.begin());
}

// Also finds the clips that states brought along themselves, as the reader lists those too.
const AnimationClip* AnimatorController::FindClip(std::string_view clip) const
{
    const auto found = std::ranges::find(clips, clip, &AnimationClip::name);
    return found == clips.end() ? nullptr : found->get();
}

std::shared_ptr<const AnimatorController> AnimatorController::Read(const SceneFile& file)
{
    return Reader(file).Read();
}

std::shared_ptr<const AnimatorController> AnimatorController::Load(std::string_view name)
{
    struct Entry
    {
        std::shared_ptr<const SceneFile> file;
        std::shared_ptr<const AnimatorController> controller;
    };
    static std::map<std::string, Entry, std::less<>> read;
    const std::string path = "animations/" + std::string(name) + ".xml";
    if (name.empty() || !HasContent(path))
        return nullptr;
    const auto file = SceneFile::Load(path);
    Entry& entry = read[path];
    // Read again only when `SceneFile::Load` gives another object than last time. The entry holds
    // on to its file, so a new one can't turn up at the same address and pass for it. Whoever
    // still holds the old controller keeps it alive.
    if (entry.file != file)
        entry = {file, Read(*file)};
    return entry.controller;
}

} // namespace engine
