#pragma once

#include "engine/scene/Component.h"

#include <vector>

namespace engine {
class CanvasGroup;
class Image;
} // namespace engine

namespace k7n::Home {

using engine::Ref;

struct LoginBonusInfo;

/// Where the tickets are steps of one way: a line with a dot above each, and arrows between them.
class BonusSteps : public engine::Component
{
    COMPONENT(BonusSteps)

public:
    /// `distance` lies between the middles of two tickets.
    void Init(const std::vector<LoginBonusInfo>& days, float distance);
    /// From left to right.
    void Draw();
    /// For who doesn't wait.
    void Finish();

private:
    Ref<engine::Node> line;
    Ref<engine::CanvasGroup> dot;
    Ref<engine::CanvasGroup> todayDot;
    Ref<engine::Image> arrow;

    std::vector<Ref<engine::CanvasGroup>> dots;
    float length = 0;
};

} // namespace k7n::Home
