#pragma once

#include "game/profile/ProfilePages.h"

namespace k7n::Profile {

/// One of the copies that the player has of a pin. Each lies in one place at most.
struct PinCopy
{
    k7n::PinId PinId{}; ///< 0 for none.
    int Index = 0;
    bool IsSet() const { return PinId != k7n::PinId{}; }
    friend bool operator==(const PinCopy&, const PinCopy&) = default;
};

/// The nine places for pins, of which one is being filled.
class PinPlaces
{
public:
    static constexpr int Count = 9;

    explicit PinPlaces(const PinIds& saved = {});

    const PinCopy& At(int place) const { return places[static_cast<std::size_t>(place)]; }
    int Selected() const { return selected; }
    void Select(int place) { selected = place; }
    /// Where a copy lies, or -1.
    int PlaceOf(const PinCopy& copy) const;
    bool IsEmpty() const;
    PinIds Ids() const;

    /// Selects a place; the selected one is emptied.
    void TapPlace(int place);
    /// Puts a copy into the selected place. One that lies elsewhere changes with what is there; one that is
    /// there already is taken out.
    void TapCopy(const PinCopy& copy);
    /// Moves a place along the row; those in between move on by one.
    void Move(int from, int to);
    void Clear();

private:
    std::array<PinCopy, Count> places;
    int selected = 0;
};

} // namespace k7n::Profile
