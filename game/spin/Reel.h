#pragma once

#include "game/spin/Films.h"

#include <optional>

namespace k7n::Spin {

enum class ReelOrganizeType : std::int32_t
{
    Constant = 0,
    Deceleration = 1
};

/// The film that runs through the gate from right to left, as a ring of frames. Once it is stopped it runs on
/// to the next frame that can be hit, never back.
class Reel
{
public:
    static constexpr float FilmDist = 376; ///< From one frame to the next, in units of the interface.
    static constexpr int CheckFilm = 2;    ///< Of the frames, this one stands in the gate at first.

    /// A new turn. Throws when nothing could be hit.
    void SetFilmDataList(std::vector<FilmData> newFilms);
    void AdvanceReel(float distance) { travel += static_cast<double>(distance); }

    /// From now on it settles.
    void SetOrganizeParameter();
    /// True when the film that is hit stands in the gate.
    bool OrganizeReel(float seconds, float speed, ReelOrganizeType type);
    const FilmData& Hit() const { return FilmAt(0); }

    /// Whether so many films that can be hit have come to the gate. The count goes on from the turn before,
    /// where the last one had not come yet.
    bool CheckIsAutoStop(int count);
    void OnReleaseAutoLoop();

    /// The frame that stands so many places right of the gate, or left of it.
    const FilmData& FilmAt(int place) const { return films[IndexAt(place)]; }
    /// How far the film has run since the turn began.
    double Travel() const { return travel; }
    /// Frames that have passed, and how far the next one is on its way.
    std::int64_t Passed() const;
    float Offset() const
    {
        return static_cast<float>(travel - static_cast<double>(Passed()) * double{FilmDist});
    }

private:
    std::size_t IndexAt(int place) const;
    /// Places from the gate to the next frame that can be hit.
    int NextReal() const;

    std::vector<FilmData> films;
    double travel = 0;
    double target = 0;
    double distanceToHitFilm = 0;
    double actualMoveDistance = 0;
    int filmInterval = 0; ///< Frames before the film that is hit; without any there is no time to slow down.

    struct Seen
    {
        int turn;
        std::size_t index;
        bool operator==(const Seen&) const = default;
    };
    int turns = 0;
    std::optional<Seen> nextHitFilm;
    int throughHitFilmCountAtAutoStop = 0;
};

} // namespace k7n::Spin
