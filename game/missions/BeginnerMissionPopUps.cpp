/*
 * Lets the player pick one of a day's rewards, and shows the last reward for everything. The
 * select window makes its choices from the master table and gives the list two callbacks. A tap on
 * a row marks that choice in the list, and the OK button hands the marked one to the claim
 * delegate. Choices carry just day and number, so rows and window look the reward itself up
 * through RewardOf. The last window takes its reward from the constants and fades its parts in by
 * turns.
 */
#include "game/missions/BeginnerMissionPopUps.h"

#include "client/frame/AssetNames.h"
#include "client/master/ConstantTable.h"
#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/RewardIcons.h"
#include "client/user/RewardUtil.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"
#include "schema/master/Missions.h"
#include "schema/master/System.h"

#include <algorithm>

namespace k7n::Home {

REGISTER_COMPONENT(DayCompleteMissionRewardContent, LoopContentBase<DayCompleteMissionRewardData>,
                   rewardContentIcon, itemNameText, infoButton, contentButton, selectFrame, charaIconArea,
                   charaIcons)
REGISTER_COMPONENT(DayCompleteMissionRewardContentLoop, ContentLoopHorizontal<DayCompleteMissionRewardData>)
REGISTER_COMPONENT(DayCompleteMissionRewardSelectPopUp, PopUpBase, dayCompleteMissionRewardContentLoop,
                   closeButton, okButton)
REGISTER_COMPONENT(BeginnerMissionCompletePopUp, PopUpBase, rewardContentIcon, okButton, titleText,
                   itemCanvasGroup, okButtonCanvasGroup)

using engine::Tweens;

namespace {

/// Nothing for a choice whose group doesn't hold exactly one reward.
const MstDirectReward* RewardOf(const ITable& table, const DayCompleteMissionRewardData& choice)
{
    // Two steps: day and number lead to a reward group, and the group to its reward.
    const auto* reward = table.MstBeginnerMissionRewardTable->TryFindByBeginnerMissionDayAndRewardNo(
        choice.BeginnerMissionDay, choice.RewardNo);
    if (!reward)
        return nullptr;
    const auto rewards = table.MstDirectRewardTable->FindByDirectRewardGroupId(reward->DirectRewardGroupId);
    // A group with several rewards gives null just as an empty one does, so callers have to check.
    return std::ranges::distance(rewards) == 1 ? &*rewards.begin() : nullptr;
}

} // namespace

// A choice

std::vector<CharacterId> DayCompleteMissionRewardContent::CharactersOf(ItemId item)
{
    struct Group
    {
        // The lower, even number of the pair. The characters from first to last include both ends.
        std::uint32_t firstItem;
        std::uint32_t first;
        std::uint32_t last;
    };
    // Two items for each department, then one for each character.
    constexpr Group groups[] = {{44, 1, 3},   {46, 4, 7},   {48, 8, 10},
                                {50, 11, 14}, {52, 15, 17}, {54, 18, 21}};
    constexpr std::uint32_t firstOfCharacters = 56, cast = 21;
    const auto id = static_cast<std::uint32_t>(item);
    // One character's own item: 56 gives character 1, and 76, the last, gives 21.
    if (id >= firstOfCharacters && id < firstOfCharacters + cast)
        return {static_cast<CharacterId>(id - firstOfCharacters + 1)};
    std::vector<CharacterId> characters;
    for (const Group& group : groups) {
        // Rounding down to an even number makes one of both items of a pair: 47 / 2 * 2 is 46,
        // which gives characters 4 to 7. The first items have to be even for this. Item 43 becomes
        // 42, fits no group and leaves the list empty.
        for (std::uint32_t c = group.first; c <= group.last && id / 2 * 2 == group.firstItem; ++c)
            characters.push_back(static_cast<CharacterId>(c));
    }
    return characters;
}

void DayCompleteMissionRewardContent::Init(const Callbacks& funcList)
{
    // The order is set by the select window's Init: 0 explains, 1 chooses. The handlers read info
    // at the click, so they go by the choice that the row holds then.
    infoButton->OnClick.Set(Bind(this, [this, explain = funcList.at(0)] { explain(info); }));
    contentButton->OnClick.Set(Bind(this, [this, choose = funcList.at(1)] { choose(info); }));
}

void DayCompleteMissionRewardContent::ShowData()
{
    selectFrame->SetActive(info.IsSelect);
    const MstDirectReward* reward = RewardOf(*table, info);
    if (!reward)
        return;
    const bool isItem = reward->RewardTypeCode == RewardTypeCode::Item;
    rewardContentIcon->SetIcon({reward->RewardTypeCode, reward->RewardTargetId, reward->RewardCount}, false)
        .Forget();
    itemNameText->SetText(rewardUtil->GetRewardName(reward->RewardTypeCode, reward->RewardTargetId));
    infoButton->GetNode().SetActive(isItem);

    // The target id is an item's just when the type says so. Other rewards get an empty list,
    // which hides the icon area.
    const auto characters =
        isItem ? CharactersOf(static_cast<ItemId>(reward->RewardTargetId)) : std::vector<CharacterId>();
    charaIconArea->SetActive(!characters.empty());
    pictures.resize(charaIcons.size());
    for (std::size_t i = 0; i < charaIcons.size(); ++i) {
        // Icons without a character are switched off, since the row may have shown more of them
        // before. With three characters and four icons the fourth goes off; characters beyond the
        // last icon aren't shown.
        charaIcons[i]->GetNode().SetActive(i < characters.size());
        if (i < characters.size())
            pictures[i].Show(charaIcons[i], "chara_combi_icon_mini_" +
                                                std::to_string(static_cast<std::uint32_t>(characters[i])));
    }
}

void DayCompleteMissionRewardContentLoop::Select(std::uint8_t rewardNo)
{
    // Clears the old mark in the same pass. A number that isn't in the list leaves nothing chosen.
    for (DayCompleteMissionRewardData& choice : infoList)
        choice.IsSelect = choice.RewardNo == rewardNo;
    ShowAll();
}

const DayCompleteMissionRewardData* DayCompleteMissionRewardContentLoop::Selected() const
{
    const auto found = std::ranges::find(infoList, true, &DayCompleteMissionRewardData::IsSelect);
    return found == infoList.end() ? nullptr : &*found;
}

void DayCompleteMissionRewardSelectPopUp::Init(std::uint8_t beginnerMissionDay, Claim claim,
                                               Delegate<void(ItemId, std::uint32_t)> itemDetail)
{
    // Both are kept for later: the claim waits for the OK button, the details for a row's info
    // button.
    beginnerMissionGetRewardAPIAction = std::move(claim);
    openItemDetailAction = std::move(itemDetail);
    std::vector<DayCompleteMissionRewardData> choices;
    for (const auto& reward : table->MstBeginnerMissionRewardTable->All()) {
        // IsSelect stays false, so the window starts with nothing chosen.
        if (reward.BeginnerMissionDay == beginnerMissionDay)
            choices.push_back({.BeginnerMissionDay = beginnerMissionDay, .RewardNo = reward.RewardNo});
    }
    dayCompleteMissionRewardContentLoop->Init(
        std::move(choices), {Bind(this, &DayCompleteMissionRewardSelectPopUp::OpenItemDetailsScene),
                             Bind(this, &DayCompleteMissionRewardSelectPopUp::OnSelectItem)});
    // Comes back in OnSelectItem, so there is a choice before anything can be received.
    okButton->HideButton();
    closeButton->OnClick.Set(Bind(this, &DayCompleteMissionRewardSelectPopUp::Close));
    okButton->OnClick.Set(Bind(this, &DayCompleteMissionRewardSelectPopUp::ReceiveReward));
    OpenWindow().Forget();
}

void DayCompleteMissionRewardSelectPopUp::OnSelectItem(const DayCompleteMissionRewardData& choice)
{
    dayCompleteMissionRewardContentLoop->Select(choice.RewardNo);
    okButton->ShowButton();
}

void DayCompleteMissionRewardSelectPopUp::OpenItemDetailsScene(const DayCompleteMissionRewardData& choice)
{
    const MstDirectReward* reward = RewardOf(*table, choice);
    if (reward && reward->RewardTypeCode == RewardTypeCode::Item)
        openItemDetailAction(static_cast<ItemId>(reward->RewardTargetId), reward->RewardCount);
}

void DayCompleteMissionRewardSelectPopUp::ReceiveReward()
{
    // Close goes along with the choice: this method doesn't shut the window but leaves that to the
    // claim.
    if (const auto* choice = dayCompleteMissionRewardContentLoop->Selected())
        beginnerMissionGetRewardAPIAction(*choice, Bind(this, &DayCompleteMissionRewardSelectPopUp::Close));
}

// Everything is done

void BeginnerMissionCompletePopUp::Init(Delegate<void()> closed)
{
    onClose = std::move(closed);
    const DirectRewardGroupId group = GetConstant(*table).BeginnerMissionCompleteDirectRewardGroupId;
    const auto rewards = table->MstDirectRewardTable->FindByDirectRewardGroupId(group);
    // Shows the first reward of the group; an empty group leaves the icon as it is.
    if (const auto first = rewards.begin(); first != rewards.end())
        rewardContentIcon
            ->SetIcon({(*first).RewardTypeCode, (*first).RewardTargetId, (*first).RewardCount}, true)
            .Forget();
    okButton->OnClick.Set(Bind(this, [this] { Leave(onClose).Forget(); }));
    FadeIn().Forget();
    OpenWindow().Forget();
    audio->PlaySE("local_se", "beginner_mission_clear");
}

Task<> BeginnerMissionCompletePopUp::FadeIn()
{
    constexpr float ItemShowDuration = 0.5F;
    // All three start unseen, so that nothing shows up before its turn.
    titleText->SetAlpha(0);
    itemCanvasGroup->SetAlpha(0);
    okButtonCanvasGroup->SetAlpha(0);
    Tweens::Fade(titleText.Get(), 1, ItemShowDuration);
    // The item's fade begins 1000 after the title's, and the button's another 200 later, at 1200.
    // The waits take the DestroyToken, so that no fade is started for a window that has gone.
    co_await engine::Delay(1000, DestroyToken());
    Tweens::Fade(itemCanvasGroup.Get(), 1, ItemShowDuration);
    co_await engine::Delay(200, DestroyToken());
    Tweens::Fade(okButtonCanvasGroup.Get(), 1, ItemShowDuration);
}

} // namespace k7n::Home
