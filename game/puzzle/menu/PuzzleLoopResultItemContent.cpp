#include "game/puzzle/menu/PuzzleLoopResultItemContent.h"

#include "client/frame/TextUtil.h"
#include "client/ui/icons/RewardIcons.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleLoopResultItemContent, engine::Component, itemContent, firstRewardTag,
                   eventRewardTag, firstRewardText, eventRewardText)

void PuzzleLoopResultItemContent::Awake()
{
    textUtil->SetLabelText(firstRewardText, 20000004);
    textUtil->SetLabelText(eventRewardText, 20000005);
}

void PuzzleLoopResultItemContent::ShowData(const PuzzleLoopResultItemData& data)
{
    firstRewardTag->SetActive(data.Type == PuzzleLoopResultRewardType::First);
    eventRewardTag->SetActive(data.Type == PuzzleLoopResultRewardType::Event);
    itemContent->RewardContentIcon::SetIcon(data.RewardContent, true).Forget();
}

} // namespace k7n::Puzzle
