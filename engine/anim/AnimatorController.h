#pragma once

#include "engine/anim/Clip.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// What a file below `animations/` says:
///
///     <animator>
///         <parameter name="IsExit" />
///         <state name="start">
///             <track alpha="0: 0; 0.3: 1" />
///             <next state="loop" />
///         </state>
///         <state name="loop" length="2" loop="true">
///             <next state="end" when="IsExit" fade="0.1" />
///         </state>
///         <state name="end">...</state>
///         <layer>...</layer>
///     </animator>
///
/// States outside of a layer make the first one. That layer starts with its first state, others with the one
/// that `starts` names, or with none. `<any>` holds what may follow every state of its layer.
struct AnimatorController
{
    struct Parameter
    {
        std::string name;
        float value = 0;
        bool isTrigger = false; ///< Goes back to 0 once it has led somewhere.
    };
    struct Condition
    {
        std::size_t parameter = 0;
        enum class Test
        {
            Equal,
            Different,
            Above,
            Below
        } test = Test::Different;
        float value = 0;
        bool Holds(float now) const;
    };
    struct Transition
    {
        std::string state;
        std::vector<Condition> when;
        /// The part of the state's length at which it happens; below 0 as soon as the conditions hold.
        float after = 1;
        float fade = 0;
    };
    struct State
    {
        std::string name;
        std::shared_ptr<const AnimationClip> clip;
        float speed = 1;
        int speedParameter = -1; ///< Multiplies the speed; below 0 for none.
        std::vector<Transition> next;
    };
    struct Layer
    {
        std::string starts;
        float weight = 1;
        std::vector<State> states;
        std::vector<Transition> fromAny;
        const State* Find(std::string_view name) const;
    };

    std::string name;
    std::vector<Parameter> parameters;
    std::vector<std::shared_ptr<const AnimationClip>> clips;
    std::vector<Layer> layers;

    int FindParameter(std::string_view parameter) const;
    const AnimationClip* FindClip(std::string_view clip) const;

    /// None if there is no such file. What can't be read in it is logged with its line and left out.
    static std::shared_ptr<const AnimatorController> Load(std::string_view name);
    static std::shared_ptr<const AnimatorController> Read(const SceneFile& file);
};

} // namespace engine
