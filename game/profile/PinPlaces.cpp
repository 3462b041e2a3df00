/*
 * Keeps which copy of a pin lies in which place, and which place is selected. Changes swap, fill
 * or empty places in such a way that no copy comes to lie in two.
 */
#include "game/profile/PinPlaces.h"

#include <algorithm>

namespace k7n::Profile {

PinPlaces::PinPlaces(const PinIds& saved)
{
    for (std::size_t i = 0; i < places.size(); ++i) {
        // Saved ids carry no index, so equal ones are numbered from the left: 7, 3, 7 becomes
        // (7,0), (3,0), (7,1).
        if (saved[i] != PinId{})
            places[i] = {saved[i], static_cast<int>(std::count(saved.begin(), saved.begin() + i, saved[i]))};
    }
}

int PinPlaces::PlaceOf(const PinCopy& copy) const
{
    const auto found = std::ranges::find(places, copy);
    return found == places.end() ? -1 : static_cast<int>(found - places.begin());
}

bool PinPlaces::IsEmpty() const
{
    return std::ranges::none_of(places, &PinCopy::IsSet);
}

PinIds PinPlaces::Ids() const
{
    PinIds ids;
    std::ranges::transform(places, ids.begin(), &PinCopy::PinId);
    return ids;
}

void PinPlaces::TapPlace(int place)
{
    if (place == selected)
        places[static_cast<std::size_t>(place)] = {};
    selected = place;
}

void PinPlaces::TapCopy(const PinCopy& copy)
{
    PinCopy& target = places[static_cast<std::size_t>(selected)];
    const int other = PlaceOf(copy);
    if (other == selected) {
        target = {};
        return;
    }
    if (other >= 0)
        places[static_cast<std::size_t>(other)] = target;
    target = copy;
}

void PinPlaces::Move(int from, int to)
{
    const int step = from < to ? 1 : -1;
    // Swaps neighbours step by step, and the selection follows its pin: from 0 to 2, A B C becomes
    // B C A and a selection of 0 becomes 2.
    for (int at = from; at != to; at += step) {
        std::swap(places[static_cast<std::size_t>(at)], places[static_cast<std::size_t>(at + step)]);
        if (selected == at)
            selected = at + step;
        else if (selected == at + step)
            selected = at;
    }
}

void PinPlaces::Clear()
{
    places.fill({});
}

} // namespace k7n::Profile
