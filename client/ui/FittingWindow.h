#pragma once

#include "engine/scene/Node.h"

#include <vector>

namespace engine {
class ScrollView;
}

namespace k7n {

using engine::Ref;

/// Makes a pop-up's window no higher than what its lists hold. The height in the file is the most it takes.
/// `<FittingWindow lists="Rewards"/>` stands in the pop-up.
class FittingWindow : public engine::Component, public engine::ILateUpdate
{
    COMPONENT(FittingWindow)

public:
    void LateUpdate() override;

private:
    Ref<engine::Node> mainWindow;
    std::vector<Ref<engine::ScrollView>> lists; ///< They take turns in one place: the longest counts.
    float minHeight = 420;
    float maxHeight = 0;
};

} // namespace k7n
