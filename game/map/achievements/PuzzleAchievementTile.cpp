/*
 * Shows one achievement with its reward and plays the moment in which it is reached. Show sets the
 * resting state and the tap; PlayClear animates from there, and Lock takes the tap away until the
 * next Show.
 */
#include "game/map/achievements/PuzzleAchievementTile.h"

#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/RewardIcons.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"

namespace k7n::PuzzleMap {

REGISTER_COMPONENT(PuzzleAchievementTile, engine::Component, button, text, reward, checkedObject,
                   checkedGroup, startScale)

void PuzzleAchievementTile::Show(std::string_view value, bool isCleared, DirectRewardGroupId group,
                                 Delegate<void()> onClick)
{
    GetNode().SetActive(true);
    text->SetText(value);
    checkedObject->SetActive(isCleared);
    button->OnClick.Set(std::move(onClick));
    // Only the group's first reward gets an icon, and an empty group hides it.
    const auto rewards = table->MstDirectRewardTable->FindByDirectRewardGroupId(group);
    reward->GetNode().SetActive(rewards.Any());
    if (!rewards.Any())
        return;
    const MstDirectReward& first = *rewards.begin();
    // The qualified name calls the SetIcon of RewardContentIcon itself.
    reward->RewardContentIcon::SetIcon({first.RewardTypeCode, first.RewardTargetId, first.RewardCount}, false)
        .Forget();
}

void PuzzleAchievementTile::PlayClear()
{
    using engine::Ease;
    using engine::Tweens;
    checkedObject->SetActive(true);
    checkedGroup->SetAlpha(0);
    // The stamp starts transparent and at startScale, 1.5 times by default, and shrinks to 1 while
    // it fades in.
    checkedObject->SetScale(startScale);
    Tweens::Fade(checkedGroup, 1, 0.1F).SetEase(Ease::Linear);
    Tweens::Scale(checkedObject, 1, 0.28F).SetEase(Ease::OutBack);
    engine::Node& gift = reward->GetNode();
    // Read before the icon grows, so it returns to its own size: 0.8 jumps to 1.36 and bounces
    // back to 0.8.
    const float size = gift.Scale().x;
    gift.SetScale(size * 1.7F);
    Tweens::Scale(&gift, size, 0.6F).SetEase(Ease::OutBounce);
    audio->PlaySE("local_se", "puzzle_result_achieve");
}

void PuzzleAchievementTile::Lock()
{
    button->OnClick.Clear();
}

} // namespace k7n::PuzzleMap
