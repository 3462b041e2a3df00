/*
 * Moves a ring of frames by a single growing distance, from which the frame at each place is
 * derived. A turn starts with SetFilmDataList and runs freely through AdvanceReel;
 * SetOrganizeParameter then fixes the target, and OrganizeReel is called until it returns true.
 */
#include "game/spin/Reel.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace k7n::Spin {

void Reel::SetFilmDataList(std::vector<FilmData> newFilms)
{
    // True for an empty list as well. NextReal would never end without a real film, and IndexAt
    // would divide by zero.
    if (std::ranges::all_of(newFilms, &FilmData::IsDummy))
        throw std::runtime_error("a turn was drawn without a film");
    films = std::move(newFilms);
    travel = 0;
    throughHitFilmCountAtAutoStop = 0;
    ++turns;
}

std::int64_t Reel::Passed() const
{
    return static_cast<std::int64_t>(std::floor(travel / double{FilmDist}));
}

std::size_t Reel::IndexAt(int place) const
{
    const auto count = static_cast<std::int64_t>(films.size());
    // The remainder can be negative: with 20 frames, place -3 at the start gives -1, which becomes
    // 19.
    const std::int64_t index = (Passed() + CheckFilm + place) % count;
    return static_cast<std::size_t>(index < 0 ? index + count : index);
}

int Reel::NextReal() const
{
    // Starts right of the gate, so a film that already stands in it or is leaving it isn't chosen.
    int place = 1;
    while (FilmAt(place).IsDummy)
        ++place;
    return place;
}

void Reel::SetOrganizeParameter()
{
    const int next = NextReal();
    filmInterval = next - 1;
    // With 4 frames passed and the next film 3 places away, the target is 7 * 376 = 2632.
    target = static_cast<double>(Passed() + next) * double{FilmDist};
    distanceToHitFilm = target - travel;
    actualMoveDistance = 0;
}

bool Reel::OrganizeReel(float seconds, float speed, ReelOrganizeType type)
{
    double step = double{speed};
    if (type == ReelOrganizeType::Deceleration && filmInterval != 0) {
        // It never comes to a rest before the film has arrived.
        constexpr double slowest = 0.95;
        // Halfway the speed is about 0.71 of the full one; at the limit of 0.95 about 0.08 is
        // left.
        const double part = std::min(actualMoveDistance / distanceToHitFilm, slowest);
        step *= std::cos(part * std::numbers::pi / 2);
    }
    actualMoveDistance += double{seconds} * step;
    // The cut lands exactly on the target, so Hit() reads the right frame and the offset is 0.
    travel = std::min(travel + double{seconds} * step, target);
    return travel >= target;
}

bool Reel::CheckIsAutoStop(int count)
{
    const Seen next{turns, IndexAt(NextReal())};
    // A change of the next film means that the former one has come. The turn is compared too,
    // since a new reel may have its film at the same index.
    if (nextHitFilm && *nextHitFilm != next)
        ++throughHitFilmCountAtAutoStop;
    nextHitFilm = next;
    return throughHitFilmCountAtAutoStop >= count;
}

void Reel::OnReleaseAutoLoop()
{
    nextHitFilm.reset();
    throughHitFilmCountAtAutoStop = 0;
}

} // namespace k7n::Spin
