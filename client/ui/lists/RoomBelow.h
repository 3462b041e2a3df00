#pragma once

#include "engine/scene/Node.h"

namespace engine {
class ScrollView;
}

namespace k7n {

/// Shows who waits at the foot of a list for as long as its entries leave room. Where that is less than the
/// whole picture, they stand lower:
///
///     <node bottom="0" height="340"><RoomBelow list="Friends/Scroll" least="150"/><image name="Company"
///     .../></node>
class RoomBelow : public engine::Component, public engine::ILateUpdate
{
    COMPONENT(RoomBelow)

public:
    void LateUpdate() override;

private:
    engine::Ref<engine::ScrollView> list;
    engine::Ref<engine::Node> company;
    engine::Optional<engine::Node> instead; ///< Shown while they aren't.
    float least = 0;
};

} // namespace k7n
