#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Node.h"

#include <vector>

namespace k7n::Spin {

/// Lets pictures and holes run along the bends of a film.
class FilmRun : public engine::Component, public engine::IUpdate
{
    COMPONENT(FilmRun)

public:
    void Update() override;

protected:
    void Start() override;

private:
    struct Stop
    {
        engine::Vec2 place;
        float along; ///< From the film's start.
    };
    void Spread(const std::vector<engine::Ref<engine::Node>>& things, float distance) const;
    void Put(engine::Node& thing, float along) const;

    std::vector<engine::Vec2> bends; ///< Of cubic curves, each of which begins where the last one ends.
    std::vector<engine::Ref<engine::Node>> frames;
    engine::Ref<engine::Node> hole; ///< As many as the film has room for are made of it.
    float frameDistance = 150;
    float holeDistance = 36;
    float speed = 30;

    std::vector<Stop> stops;
    std::vector<engine::Ref<engine::Node>> holes;
    float way = 0;
};

} // namespace k7n::Spin
