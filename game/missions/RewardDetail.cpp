/*
 * Explains a held reward and draws the icon that stands for a reward group. RewardDetail::Open
 * picks the way to explain by the number of rewards and then by type: a window, a card screen or a
 * balloon. MissionRewardContent::ShowReward switches between three nodes, a picture from a file,
 * an honor plate and the common icon, and a picture arrives later through LoadPicture. Each
 * ShowReward renews the loading token, so the icon can be reused for another reward at any time.
 */
#include "game/missions/RewardDetail.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/OverScenePopUp.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/GoodsContent.h"
#include "client/ui/icons/HonorContent.h"
#include "client/ui/icons/RewardIcons.h"
#include "client/user/RewardUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Log.h"
#include "engine/draw/Image.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"

namespace k7n::Home {

REGISTER_COMPONENT(MissionRewardContent, engine::Component, rewardIcon, honorContent, rewardFileImage,
                   defaultRewardImage, rewardImageButton)

void RewardDetail::Open(DirectRewardGroupId group, engine::Vec2 position, engine::Node* pressed) const
{
    const auto rewards = table->MstDirectRewardTable->FindByDirectRewardGroupId(group);
    const auto first = rewards.begin();
    // The iterators are only compared here. The first row may be read only after this line, since
    // a group without rows has none.
    if (group == DirectRewardGroupId{} || first == rewards.end())
        return;
    const MstDirectReward& reward = *first;
    // Two rows or more go to the window, which gets the whole group; the position and the pressed
    // node matter only for the balloon. With one row the checks below decide.
    if (std::next(rewards.begin()) != rewards.end())
        return ShowAll(group);
    if (reward.RewardTypeCode == RewardTypeCode::CharacterCard)
        return ShowCard(static_cast<CharacterCardId>(reward.RewardTargetId));

    OverScenePopUpData data;
    const auto item = static_cast<ItemId>(reward.RewardTargetId);
    // Ids are looked up as items only for the type Item. A Music reward with target 5 must not be
    // described as item 5, so master stays null for it.
    const MstItem* master =
        reward.RewardTypeCode == RewardTypeCode::Item ? table->MstItemTable->TryFindByItemId(item) : nullptr;
    if (master) {
        // May be null: an item without a time limit gets a default DateTime as its end.
        const auto* period = table->MstItemLimitedTimeTable->TryFindByItemId(item);
        data.Title = master->ItemName;
        data.Description = master->ItemDescription3;
        data.Extra = OverScenePopUpData::ItemDetailC_Dash{userData->UserItemTable->FindById(item)->ItemCount,
                                                          period ? period->EndTime : engine::DateTime()};
    } else {
        std::tie(data.Title, data.Description) =
            rewardUtil->GetTitleAndDescription(reward.RewardTypeCode, reward.RewardTargetId);
        data.Extra = OverScenePopUpData::ItemDetailC{};
    }
    overScenePopUp->OpenOverScenePopUp(position, data, pressed);
}

void RewardDetail::Close() const
{
    overScenePopUp->CloseOverScenePopUp();
}

// The icon

void MissionRewardContent::Init(Delegate<void()> onLongClick, Delegate<void()> onRelease,
                                Delegate<void()> onClick)
{
    rewardImageButton->longClick = true;
    rewardImageButton->OnLongClick.Set(std::move(onLongClick));
    rewardImageButton->OnReleaseLongClick.Set(std::move(onRelease));
    rewardImageButton->OnClick.Set(std::move(onClick));
}

void MissionRewardContent::ShowReward(DirectRewardGroupId group, std::string_view pictureName, HonorLook look)
{
    // Comes before everything else, even the return for an empty group, so that a picture still on
    // its way for the former reward is called off.
    const CancellationToken token = loading.Renew();
    const auto rewards = table->MstDirectRewardTable->FindByDirectRewardGroupId(group);
    const bool isThere = rewards.begin() != rewards.end();
    // Relies on the order of the enum: a type placed after Music counts as unknown and gets the
    // default picture until this bound is raised. isThere is tested first because an empty range
    // can't be dereferenced.
    const bool isKnown = isThere && (*rewards.begin()).RewardTypeCode <= RewardTypeCode::Music;
    const bool isPicture = !pictureName.empty() || !isKnown;
    if (isThere && !isKnown && pictureName.empty())
        engine::LogWarning("アイテム表示処理が作られていません。");
    // With a reward, exactly one of the three nodes is active; with an empty group, none.
    // isPicture is also true for an empty group, hence the second condition.
    rewardFileImage->GetNode().SetActive(isPicture && isThere);
    // An honor with HonorLook::Sign falls through to the common icon.
    const bool isPlate = !isPicture && isThere && look != HonorLook::Sign &&
                         (*rewards.begin()).RewardTypeCode == RewardTypeCode::Honor;
    rewardIcon->GetNode().SetActive(!isPicture && isThere && !isPlate);
    honorContent->GetNode().SetActive(isPlate);
    if (!isThere)
        return;
    if (isPicture) {
        // Set first, so a reused icon doesn't show the former picture while the new one loads, and
        // something stands there if none comes.
        rewardFileImage->SetSprite(defaultRewardImage);
        // Copied into a string because the view may end before the coroutine does.
        if (!pictureName.empty())
            LoadPicture(std::string(pictureName), token).Forget();
        return;
    }
    const MstDirectReward& reward = *rewards.begin();
    if (isPlate) {
        const auto honor =
            engine::New<HiddenDesignationHonorData>(static_cast<HonorId>(reward.RewardTargetId));
        honor->IsHide = look == HonorLook::Riddle;
        return honorContent->ShowData(honor);
    }
    rewardIcon->SetIcon({reward.RewardTypeCode, reward.RewardTargetId, reward.RewardCount}, false).Forget();
    if (reward.RewardTypeCode == RewardTypeCode::Pin) // A riddle, as in the window with all rewards.
        rewardIcon->GetInChildren<PinContent>(true)->ShowData(
            engine::New<HidePinData>(static_cast<PinId>(reward.RewardTargetId)));
}

Task<> MissionRewardContent::LoadPicture(std::string fileName, CancellationToken token)
{
    // A null picture changes nothing, so the default one stays.
    if (const auto picture = co_await ResourceManager::LoadAsync<engine::Sprite>(std::move(fileName), token))
        rewardFileImage->SetSprite(picture);
}

} // namespace k7n::Home
