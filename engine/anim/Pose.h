#pragma once

#include "engine/anim/Property.h"

#include <deque>

namespace engine {

/// The properties that an animator works on. Its states write to them each frame, the upper layers over the
/// lower ones, and `Show` puts the result on the screen.
class Pose
{
public:
    /// The place of a property; a new one if nothing has used it yet.
    int Find(const BoundProperty& property);
    /// Takes what the property is now as that with which a part-weight mixes.
    void Rebase(int place);
    void Write(int place, const Values& value, float weight);
    void Show();

private:
    struct Place
    {
        BoundProperty property;
        Values base{};
        Values value{};
        Values shown{};
        bool isWritten = false;
        bool isShown = false;
    };
    std::deque<Place> places; ///< Showing one may lead to more, which must not move it.
};

} // namespace engine
