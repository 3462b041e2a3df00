/*
 * Collects values for a set of properties and puts only the mixed result on them. Find gives a
 * property its index, and Write may then come several times before Show, each call mixing with the
 * one before. Show sets what has changed and clears the marks, so the next round starts from the
 * bases again.
 */
#include "engine/anim/Pose.h"

#include <algorithm>

namespace engine {

int Pose::Find(const BoundProperty& property)
{
    const auto found = std::ranges::find(places, property, &Place::property);
    // Taken before push_back, which invalidates the iterator.
    const auto index = static_cast<int>(found - places.begin());
    if (found == places.end())
        places.push_back({property, property.Get()});
    return index;
}

void Pose::Rebase(int place)
{
    Place& at = places[static_cast<std::size_t>(place)];
    at.base = at.property.Get();
    // Makes the next Show write even a value equal to the last one shown.
    at.isShown = false;
}

void Pose::Write(int place, const Values& value, float weight)
{
    Place& at = places[static_cast<std::size_t>(place)];
    // With base 0, 10 at weight 0.5 gives 5, and 20 at 0.5 over that gives 12.5.
    const Values below = at.isWritten ? at.value : at.base;
    at.isWritten = true;
    if (at.property.IsStepped() || weight >= 1) {
        at.value = weight >= 0.5F ? value : below;
        return;
    }
    for (std::size_t i = 0; i < value.size(); ++i)
        at.value[i] = below[i] + (value[i] - below[i]) * weight;
}

void Pose::Show()
{
    for (std::size_t i = 0; i < places.size(); ++i) {
        Place& place = places[i];
        // A value that doesn't change is written once, so that it costs nothing and bars nobody.
        if (std::exchange(place.isWritten, false) && !(place.isShown && place.shown == place.value)) {
            place.shown = place.value;
            place.isShown = true;
            place.property.Set(place.value);
        }
    }
}

} // namespace engine
