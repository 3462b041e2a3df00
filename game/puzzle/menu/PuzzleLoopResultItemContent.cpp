/*
 * Fills one reward cell with its icon and shows at most one of its two tags; basic, drop and rank
 * rewards switch both off, so a reused cell keeps no old mark.
 */
#include "game/puzzle/menu/PuzzleLoopResultItemContent.h"

#include "client/ui/icons/RewardIcons.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleLoopResultItemContent, engine::Component, itemContent, firstRewardTag,
                   eventRewardTag)

void PuzzleLoopResultItemContent::ShowData(const PuzzleLoopResultItemData& data)
{
    firstRewardTag->SetActive(data.Type == PuzzleLoopResultRewardType::First);
    eventRewardTag->SetActive(data.Type == PuzzleLoopResultRewardType::Event);
    itemContent->RewardContentIcon::SetIcon(data.RewardContent, true).Forget();
}

} // namespace k7n::Puzzle
