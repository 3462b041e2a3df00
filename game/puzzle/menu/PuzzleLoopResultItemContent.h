#pragma once

#include "client/frame/Mvp.h"
#include "schema/messages/Player.h"

namespace engine {
class Label;
}

namespace k7n {
class GeneralRewardContentIcon;
class ITextUtil;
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
    void Awake() override;

    Inject<ITextUtil> textUtil;
    Ref<GeneralRewardContentIcon> itemContent;
    Ref<engine::Node> firstRewardTag;
    Ref<engine::Node> eventRewardTag;
    Ref<engine::Label> firstRewardText;
    Ref<engine::Label> eventRewardText;
};

} // namespace k7n::Puzzle
