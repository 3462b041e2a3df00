#pragma once

#include "engine/scene/Component.h"

#include <vector>

namespace engine {
class Image;
}

namespace k7n::Story {

using engine::Ref;

/// The player's character, whose face nobody sees: she stands in front with her back to us, where she talks
/// with somebody alone or looks at a place, and makes room for others.
class HeroineView : public engine::Component
{
    COMPONENT(HeroineView)

public:
    /// Nobody has come yet.
    void Init();
    /// A new place, and whether she is seen there.
    void Enter(bool newIsHere, float seconds);
    /// Each line is somebody's: hers brings her nearer, into the light.
    void Listen(bool isHers, float seconds);
    /// Where the others stand, from 0 to 1.
    void Face(const std::vector<float>& others, float seconds);

    /// She may be here and have made room.
    bool IsSeen() const { return isHere && hasRoom; }

private:
    void Update(float seconds) const;
    void Show(engine::Image* picture, bool isSeen, float side, float seconds) const;

    Ref<engine::Image> onLeft;
    Ref<engine::Image> onRight;
    bool isHere = false;
    bool speaks = false;
    bool hasRoom = true;
    bool standsRight = false;
};

} // namespace k7n::Story
