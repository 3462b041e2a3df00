#pragma once

#include "engine/scene/Node.h"

#include <vector>

namespace engine {
class Label;
class ScrollView;
} // namespace engine

namespace k7n {

using engine::Ref;

/// Makes a pop-up's window no higher than what its lists hold, or its text. The height in the file is the
/// most it takes. `<FittingWindow lists="Rewards"/>` stands in the pop-up.
class FittingWindow : public engine::Component, public engine::ILateUpdate
{
    COMPONENT(FittingWindow)

public:
    void LateUpdate() override;

private:
    Ref<engine::Node> mainWindow;
    /// They take turns in one place: the longest counts.
    std::vector<engine::Optional<engine::ScrollView>> lists;
    engine::Optional<engine::Label> fittedText;       ///< Stretched from the title to the buttons.
    float minHeight = 420;
    float maxHeight = 0;
};

} // namespace k7n
