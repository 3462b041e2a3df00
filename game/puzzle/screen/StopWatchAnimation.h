#pragma once

#include "engine/core/Task.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace k7n::Puzzle {

/// A small clock for a gimmick with a time: its hand turns once, its dial fills, and it goes.
class StopWatchAnimation final : public engine::Component
{
    COMPONENT(StopWatchAnimation)

public:
    /// In milliseconds.
    engine::Task<> Play(float span);

private:
    engine::Ref<engine::Node> handBase;
    engine::Ref<engine::Image> dial;
};

} // namespace k7n::Puzzle
