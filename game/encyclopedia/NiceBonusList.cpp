/*
 * Shows the rows of bonuses that come with a number of Nice, and passes a tap on a row's button to
 * the list's first callback. ShowData works out from the bonus's type and flags which marks,
 * button and colours the row gets. When a bonus changes, UpdateState draws its row again without a
 * new list.
 */
#include "game/encyclopedia/NiceBonusList.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/RewardIcons.h"

namespace k7n::StaffData {

REGISTER_COMPONENT(StaffDataNiceBonusContent, LoopContentBase<NiceBonus>, completeMark, newMark, shadow,
                   keyText, keyMark, titleText, storyIcon, castSongIcon, rewardIcon, frame, actionButton,
                   greyedButton, activeColor, closeColor, nonCompleteColor)
REGISTER_COMPONENT(StaffDataNiceBonusContentLoop, ContentLoopVertical<NiceBonus>)

void StaffDataNiceBonusContent::Init(const Callbacks& actions)
{
    actionButton->OnClick.Set(Bind(this, [this, act = actions.front()] { act(info); }));
}

void StaffDataNiceBonusContent::ShowData()
{
    if (!info)
        return;
    const bool isReward = info->type == NiceBonusType::Reward;
    const bool isDone = info->IsComplete && info->IsReceived;
    newMark->SetActive(info->isNew);
    completeMark->SetActive(isDone);
    shadow->SetActive(isDone);
    keyText->SetText(info->KeyNiceCount ? Util::GroupDigits(info->KeyNiceCount) : " - ");
    titleText->SetText(info->Text);
    castSongIcon->SetActive(info->type == NiceBonusType::CastSong);
    storyIcon->SetActive(info->type == NiceBonusType::Story);
    rewardIcon->GetNode().SetActive(isReward);
    if (isReward)
        rewardIcon->SetIcon(info->reward, !isDone).Forget();

    // A reward can be acted on once, between completion and receipt, while a song or a story stays
    // open afterwards. With both flags set, a Story row keeps its action button and a Reward row
    // gets the greyed one.
    const bool canAct = info->IsComplete && !(isReward && info->IsReceived);
    actionButton->GetNode().SetActive(canAct);
    greyedButton->GetNode().SetActive(!canAct);
    // In the order of NiceBonusType, which starts at 1: Story is 2, so it takes index 1 and the
    // text 11200039. A new type needs a new entry here.
    constexpr int actions[] = {11200050, 11200039, 11200042};
    textUtil->SetMainButtonText(actionButton.Get(), actions[static_cast<int>(info->type) - 1]);
    textUtil->SetMainButtonText(greyedButton.Get(), isReward && info->IsReceived ? 11200041 : 11200040);
    actionButton->clickSE = isReward ? CommonSE::Select : CommonSE::Decision;

    frame->frame = info->IsComplete ? activeColor : nonCompleteColor;
    frame->SetDirty();
    const engine::Color text = info->IsComplete ? engine::Color() : closeColor;
    titleText->SetColor(text);
    keyText->SetColor(text);
    keyMark->SetColor(text);
}

void StaffDataNiceBonusContentLoop::UpdateState(const NiceBonus& bonus)
{
    for (auto* row : Shown<StaffDataNiceBonusContent>()) {
        if (row->info == bonus)
            row->ShowData();
    }
}

} // namespace k7n::StaffData
