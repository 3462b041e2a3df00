#pragma once

#include "engine/core/Task.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"

#include <string_view>
#include <vector>

namespace engine {
class Animator;
class Image;
class Label;
} // namespace engine

namespace k7n::Puzzle {

/// One of the things that a stage wants, before it begins.
class TargetAnimationSlot final : public engine::Component
{
    COMPONENT(TargetAnimationSlot)

public:
    void Set(engine::Own<engine::Sprite> sprite, std::string_view letter, int count);

private:
    engine::Ref<engine::Image> targetImage;
    engine::Ref<engine::Label> rankText;
    engine::Ref<engine::Label> countText;
};

/// Tells before a play what the stage wants.
class TargetAnimation final : public engine::Component
{
    COMPONENT(TargetAnimation)

public:
    /// The next one, as far as there is room: a picture, or the letter of a score's rank. A count below 1
    /// isn't written.
    void SetTarget(engine::Own<engine::Sprite> sprite, std::string_view letter, int count);
    bool willPlay() const { return targetCounts > 0; }
    engine::Task<> Play();

private:
    std::size_t targetCounts = 0;
    std::vector<engine::Ref<TargetAnimationSlot>> targetObjects;
    engine::Ref<engine::Animator> animator;
};

} // namespace k7n::Puzzle
