#pragma once

#include "client/frame/CardData.h"
#include "client/frame/StageData.h"

#include <vector>

namespace k7n {

class PopUpContainer;

/// Windows that explain a team, for all screens on which one is put together. They open on the caller's
/// stack.
class ITeamWindows : public engine::Object
{
public:
    using Cards = std::vector<Own<CardData>>;
    /// Where the team's strength comes from.
    virtual void OpenSumParamDetails(PopUpContainer& stack, const Cards& cards, const StageData& stage) = 0;
    /// Which cards strengthen each other. A long press on one opens its details.
    virtual void OpenCombination(PopUpContainer& stack, std::vector<CombinationContentData> content,
                                 Delegate<void(CardData&)> onLongClick) = 0;
    /// What is special on the stage.
    virtual void OpenGimmickTutorials(PopUpContainer& stack, const StageData& stage) = 0;
};

} // namespace k7n
