#pragma once

#include "engine/scene/Node.h"

#include <vector>

namespace engine {
class ScrollView;
}

namespace k7n {

/// Lets a panel end where its list ends, so that a short one shows the place behind it instead of emptiness.
/// Without entries the panel keeps its whole height, for the words that stand there then:
///
///     <panel top="136" bottom="36" pivot="top"><FittingPanel lists="Items/Scroll"/>...</panel>
///
/// Whoever stands below it is there while that many units are free.
class FittingPanel : public engine::Component, public engine::ILateUpdate
{
    COMPONENT(FittingPanel)

public:
    void LateUpdate() override;

protected:
    void Awake() override { wholeDelta = GetNode().SizeDelta().y; }

private:
    /// How much lower than in the file the panel can be.
    float FreeHeight() const;

    std::vector<engine::Ref<engine::ScrollView>> lists; ///< Those that are shown count.
    engine::Optional<engine::Node> company;
    float least = 0;
    float wholeDelta = 0;
};

} // namespace k7n
