#pragma once

#include "client/frame/Mvp.h"
#include "schema/messages/Player.h"

namespace k7n {
class GeneralRewardContentIcon;
} // namespace k7n

namespace k7n::Puzzle {

enum class PuzzleLoopResultRewardType : std::int32_t
{
    First,
    Event,
    BasicReward,
    DropReward,
    RankReward
};

/// What a play has brought, and why.
struct PuzzleLoopResultItemData
{
    PuzzleLoopResultRewardType Type = PuzzleLoopResultRewardType::BasicReward;
    k7n::RewardContent RewardContent;
};

/// A reward with a mark when it comes only once, or from an event.
class PuzzleLoopResultItemContent final : public engine::Component
{
    COMPONENT(PuzzleLoopResultItemContent)

public:
    void ShowData(const PuzzleLoopResultItemData& data);

private:
    Ref<GeneralRewardContentIcon> itemContent;
    Ref<engine::Node> firstRewardTag;
    Ref<engine::Node> eventRewardTag;
};

} // namespace k7n::Puzzle
