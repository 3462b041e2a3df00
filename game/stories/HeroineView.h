#pragma once

#include "engine/scene/Component.h"

#include <vector>

namespace engine {
class Image;
}

namespace k7n::Story {

using engine::Ref;

/// The player's character, whose face nobody sees: she stands in front with her back to us, where she talks
/// with somebody alone or looks at a place. She comes with her first words there, and makes room for others.
class HeroineView : public engine::Component
{
    COMPONENT(HeroineView)

public:
    /// Nobody has come yet.
    void Init();
    /// A new place; in some, nobody can be seen.
    void Enter(bool isLit, float seconds);
    /// Each line is somebody's: hers brings her nearer, into the light.
    void Listen(bool isHers, float seconds);
    /// Where the others stand, from 0 to 1.
    void Face(const std::vector<float>& others, float seconds);

private:
    void Update(float seconds);
    void Come(float seconds);

    Ref<engine::Image> picture;
    bool hasSpoken = false; ///< At this place.
    bool speaks = false;
    bool isLit = false;
    bool hasRoom = true;
    bool standsRight = false; ///< Where she belongs now;
    bool isSeen = false;
    bool isSeenRight = false; ///< and where she is.
};

} // namespace k7n::Story
