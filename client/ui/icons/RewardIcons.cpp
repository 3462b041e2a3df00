/*
 * Shows a reward by hiding every part of the icon and then switching on the one that fits its
 * kind. Cards, child icons, honors and the remaining kinds each take their own branch in Show.
 * SetDetail then binds a long press to a balloon with title and description, except for cards and
 * for icons that offer no button. Pictures load asynchronously, and the shared counter `shown`
 * keeps a late one from covering a newer reward. GeneralRewardContentIcon adds live clips and home
 * voices on the same steps, so HideAll has to come first there as well.
 */
#include "client/ui/icons/RewardIcons.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/AssetNames.h"
#include "client/frame/OverScenePopUp.h"
#include "client/frame/TextUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/OptionalParts.h"
#include "client/user/RewardUtil.h"
#include "engine/draw/Image.h"
#include "schema/ITable.h"
#include "schema/master/Profile.h"

#include <stdexcept>

namespace k7n {

using engine::Image;

COMPONENT_FIELDS(RewardChildIcon, Component)
COMPONENT_FIELDS(RewardCardIcon, Component)
REGISTER_COMPONENT(RewardContentIcon, Component, characterCardIcon, itemIcon, backgroundIcon, costumeIcon,
                   pinIcon, musicIcon, honorButton, honorBaseAndFrame, honorIcon, otherIcon,
                   defaultIconSprite, defaultIconSize, honorIconNotSquareSize)
REGISTER_COMPONENT(GeneralRewardContentIcon, RewardContentIcon, liveClipIconButton, liveClipIcon,
                   homeVoiceIconButton, homeVoiceIcon)

namespace {

// The target id has no type of its own; the caller must have checked the reward's kind before
// choosing Id.
template <class Id>
Id As(RewardTargetId target)
{
    return static_cast<Id>(target);
}

} // namespace

// RewardContentIcon

RewardChildIcon* RewardContentIcon::IconOf(RewardTypeCode kind) const
{
    // Both costume kinds share one icon. Null means that the kind has no child icon, or that its
    // optional icon is missing; Show then goes on to its other branches.
    switch (kind) {
    case RewardTypeCode::Item:
        return itemIcon;
    case RewardTypeCode::HomeBackground:
        return backgroundIcon;
    case RewardTypeCode::CostumeModel:
    case RewardTypeCode::CostumeMini:
        return costumeIcon;
    case RewardTypeCode::Pin:
        return pinIcon;
    case RewardTypeCode::Music:
        return musicIcon;
    default:
        return nullptr;
    }
}

// The card icon is not among them because it has another base class, so callers treat it
// separately.
std::array<RewardChildIcon*, 5> RewardContentIcon::ChildIcons() const
{
    return {itemIcon, backgroundIcon, costumeIcon, pinIcon, musicIcon};
}

void RewardContentIcon::InjectContainer(Container& container)
{
    if (characterCardIcon)
        characterCardIcon->InjectContainer(container);
    for (RewardChildIcon* icon : ChildIcons()) {
        if (icon)
            icon->InjectContainer(container);
    }
}

void RewardContentIcon::HideAll()
{
    // Makes every load begun before this moment outdated; LoadIcon compares the number when its
    // sprite arrives.
    ++shown;
    ShowPart(characterCardIcon, false);
    for (const RewardChildIcon* icon : ChildIcons())
        ShowPart(icon, false);
    ShowPart(honorButton, false);
    ShowPart(otherIcon, false);
    // A wide honor may have stretched the node for the previous reward.
    GetNode().SetSizeDelta(defaultIconSize);
}

// The reward is taken by value because this coroutine may outlive the caller's object while a
// picture loads.
Task<> RewardContentIcon::Show(RewardContent reward, bool canTap, Own<CardData> card,
                               Delegate<void(CardData&)> onLongPress, bool honorIconIsSquare)
{
    HideAll();
    // A card returns before SetDetail, so its long press remains the one that the screen passed
    // in.
    if (card) {
        ShowPart(characterCardIcon, true);
        if (characterCardIcon)
            characterCardIcon->ShowReward(std::move(card), canTap, std::move(onLongPress));
        co_return;
    }
    const RewardTypeCode kind = reward.RewardTypeCode;
    MainButton* detailButton = nullptr;
    // Only an honor fills this. It is awaited at the very end, so the button is bound before the
    // wait for the picture.
    Task<> picture;
    if (RewardChildIcon* icon = IconOf(kind)) {
        ShowPart(icon, true);
        icon->ShowReward(reward, canTap);
        detailButton = icon->DetailButton();
    } else if (kind == RewardTypeCode::Honor) {
        detailButton = honorButton;
        picture = ShowHonor(As<HonorId>(reward.RewardTargetId), honorIconIsSquare);
    } else {
        // Kinds other than these two leave the icon blank.
        ShowPart(otherIcon, kind == RewardTypeCode::Information || kind == RewardTypeCode::EventItem);
    }
    // The lambda keeps its own copy of the reward, since the texts are looked up only when the
    // button is held.
    SetDetail(detailButton, canTap, Bind(this, [this, reward] {
                  return rewardUtil->GetTitleAndDescription(reward.RewardTypeCode, reward.RewardTargetId);
              }));
    co_await picture;
}

/// An honor is a square sign, or the wide plate that profiles wear.
Task<> RewardContentIcon::ShowHonor(HonorId honor, bool isSquare)
{
    ShowPart(honorButton, true);
    // The picture and the whole icon take the same size: 112 by 112 for a square, 266 by 42 for a
    // plate, unless the fields are set otherwise.
    const engine::Vec2 size = isSquare ? defaultIconSize : honorIconNotSquareSize;
    honorIcon->GetNode().SetSizeDelta(size);
    GetNode().SetSizeDelta(size);
    for (const auto& part : honorBaseAndFrame) {
        if (part)
            part->SetActive(isSquare);
    }
    // All square honors share one picture; only plates need the honor's record. A missing table or
    // record yields an empty file name.
    if (isSquare)
        return LoadIcon(honorIcon, std::string(Util::NormalItemIconHonor));
    const auto* honors = table->MstHonorTable.Data();
    const MstHonor* record = honors ? honors->TryFindByHonorId(honor) : nullptr;
    return LoadIcon(honorIcon, record ? std::string(record->HonorFileName) : std::string());
}

Task<> RewardContentIcon::LoadIcon(Ref<Image> image, std::string fileName)
{
    // If `shown` is 3 here and another reward raises it to 4 during the load, the sprite is
    // dropped on arrival.
    const int mine = shown;
    const auto sprite =
        co_await ResourceManager::LoadAsync<engine::Sprite>(std::move(fileName), DestroyToken());
    // The image may be gone by now, too. A sprite that couldn't be loaded is replaced by the
    // default one.
    if (image && mine == shown)
        image->SetSprite(sprite ? sprite : defaultIconSprite);
}

void RewardContentIcon::SetDetail(MainButton* button, bool canTap, Delegate<TitleAndDescription()> tell)
{
    if (!button)
        return;
    button->longClick = true;
    button->releaseLongPress = true;
    button->clickSE = CommonSE::None;
    // Clearing comes before the check of canTap, or a reused button would keep telling about its
    // previous reward.
    button->OnLongClick.Clear();
    button->OnReleaseLongClick.Clear();
    if (!canTap) {
        button->HideButton();
        return;
    }
    // Undoes the HideButton of an earlier reward that couldn't be tapped.
    button->ShowButton();
    button->OnLongClick.Set({this, [this, button, tell = std::move(tell)] {
                                 OverScenePopUpData data;
                                 std::tie(data.Title, data.Description) = tell();
                                 overScenePopUp->OpenOverScenePopUp(button->StartPos, data, &GetNode());
                             }});
    button->OnReleaseLongClick.Set({this, [this] { overScenePopUp->CloseOverScenePopUp(); }});
}

// GeneralRewardContentIcon

RewardContentIcon::TitleAndDescription GeneralRewardContentIcon::GetTitleAndDescription(ExtraRewardType extra)
{
    if (extra == ExtraRewardType::LiveClip)
        return {textUtil->GetText(60200055), textUtil->GetText(90000019)};
    if (extra == ExtraRewardType::HomeVoice)
        return {textUtil->GetText(60200056), textUtil->GetText(90000020)};
    return {};
}

void GeneralRewardContentIcon::ShowExtra(ExtraRewardType extra, bool canTap)
{
    const bool isClip = extra == ExtraRewardType::LiveClip;
    const bool isVoice = extra == ExtraRewardType::HomeVoice;
    // Thrown before anything changes, so an unknown value leaves the previous reward on show.
    if (!isClip && !isVoice && extra != ExtraRewardType::None)
        throw std::out_of_range("there is no such extra reward");
    HideAll();
    // HideAll doesn't know these two buttons. Setting both here also hides them for None, after
    // which SetIcon goes on with the ordinary reward.
    ShowPart(liveClipIconButton, isClip);
    ShowPart(homeVoiceIconButton, isVoice);
    if (!isClip && !isVoice)
        return;
    SetDetail(isClip ? liveClipIconButton : homeVoiceIconButton, canTap,
              Bind(this, [this, extra] { return GetTitleAndDescription(extra); }));
    // Has to follow HideAll, whose new count this load takes as its own.
    LoadIcon(isClip ? liveClipIcon : homeVoiceIcon,
             std::string(isClip ? Util::NormalItemIconLiveclip : Util::NormalItemIconVoice))
        .Forget();
}

} // namespace k7n
