/*
 * Turns the bends into a line of stops with their distance from the start, then moves frames and
 * holes along it. Start must have built the stops before Update can place anything; with fewer
 * than two of them Update does nothing.
 */
#include "game/spinlobby/FilmRun.h"

#include "engine/core/Loop.h"
#include "engine/scene/Templates.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace k7n::Spin {

using engine::Vec2;

REGISTER_COMPONENT(FilmRun, engine::Component, bends, frames, hole, frameDistance, holeDistance, speed)

void FilmRun::Start()
{
    constexpr int Steps = 24;
    const auto add = [this](Vec2 place) {
        const float before = stops.empty() ? 0 : stops.back().along;
        const Vec2 step = stops.empty() ? Vec2{} : place - stops.back().place;
        stops.push_back({place, before + std::hypot(step.x, step.y)});
    };
    if (!bends.empty())
        add(bends.front());
    // Neighbouring curves share a bend, so seven bends make two curves and, with the first point,
    // 49 stops.
    for (std::size_t i = 0; i + 3 < bends.size(); i += 3) {
        for (int step = 1; step <= Steps; ++step) {
            const float t = static_cast<float>(step) / Steps;
            const float u = 1 - t;
            add(bends[i] * (u * u * u) + bends[i + 1] * (3 * u * u * t) + bends[i + 2] * (3 * u * t * t) +
                bends[i + 3] * (t * t * t));
        }
    }
    if (!stops.empty()) {
        // A film 100 long with holes 36 apart gets four, at 0, 36, 72 and 108. Their round of 144
        // exceeds the film, so a hole wraps while hidden.
        for (float along = 0; along < stops.back().along + holeDistance; along += holeDistance)
            holes.emplace_back(engine::Instantiate(*hole, hole->Parent()));
    }
}

void FilmRun::Update()
{
    if (stops.size() < 2)
        return;
    way += speed * static_cast<float>(engine::Loop::Get().DeltaTime());
    Spread(frames, frameDistance);
    Spread(holes, holeDistance);
}

/// What has left the film at its end comes in again at its start.
void FilmRun::Spread(const std::vector<engine::Ref<engine::Node>>& things, float distance) const
{
    const float turn = distance * static_cast<float>(things.size());
    for (std::size_t i = 0; i < things.size(); ++i)
        Put(*things[i], std::fmod(way + distance * static_cast<float>(i), turn));
}

void FilmRun::Put(engine::Node& thing, float along) const
{
    const bool isOnFilm = along < stops.back().along;
    thing.SetActive(isOnFilm);
    if (!isOnFilm)
        return;
    // Finds the first stop beyond along, so the divisor below is above zero even where two stops
    // coincide.
    const auto next = std::ranges::upper_bound(stops, along, {}, &Stop::along);
    const Stop& from = *(next - 1);
    const Vec2 step = next->place - from.place;
    thing.SetAnchoredPosition(from.place + step * ((along - from.along) / (next->along - from.along)));
    thing.SetAngle(std::atan2(step.y, step.x) * 180 / std::numbers::pi_v<float>);
}

} // namespace k7n::Spin
