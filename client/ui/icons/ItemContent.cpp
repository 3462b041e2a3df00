/*
 * Draws icons for items, music and characters and answers their taps. The item icon keeps its
 * state in members: setters change one and call Redraw, which derives the visible parts from all
 * of them and from the class of the data. Its button is bound once in Start to methods that look
 * up the current action on each event; without an action, itemDetailType decides whether a detail
 * scene or a pop-up opens. Music and character icons are simpler and only pass events on to the
 * given actions.
 */
#include "client/ui/icons/ItemContent.h"

#include "client/frame/AssetNames.h"
#include "client/frame/OverScenePopUp.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/Items.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Items.h"
#include "client/ui/MainButton.h"
#include "client/ui/OptionalParts.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Log.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/Items.h"
#include "schema/messages/Items.h"

#include <algorithm>

namespace k7n {

REGISTER_COMPONENT(ItemContent, RewardChildIcon, itemIcon, shadowObj, baseIcon, baseFrameList, baseFrame,
                   iconBtn, countText, countObj, selectBorder, limitedTimeWarningObj, rewardTagRootObj,
                   rewardTags, defaultImage)
REGISTER_COMPONENT(MusicContent, RewardChildIcon, iconButton, iconImage, baseImage, frame)
REGISTER_COMPONENT(CharaIconContent, engine::Component, charaIcon, shadowObj, iconBtn, selectBorder,
                   defaultImage)

namespace {

constexpr std::uint32_t maxShownCount = 9'999'999;

// Exactly 9999999 is still shown in full; from 10000000 on, the text stays at that limit with a
// plus behind it.
std::string CountText(std::uint32_t count)
{
    return count > maxShownCount ? Util::GroupDigits(maxShownCount) + "+" : Util::GroupDigits(count);
}

} // namespace

// Items.

void ItemContent::InitClick(Action onClickAction, Action onLongClickAction, Action onReleaseLongClickAction)
{
    OnClickAction = std::move(onClickAction);
    OnLongClickAction = std::move(onLongClickAction);
    OnReleaseLongClickAction = std::move(onReleaseLongClickAction);
    // Reads the members, since the parameters have been moved from. Without a tap or long press
    // action the button goes off, so an icon that should open its details by itself needs
    // SetIconButtonEnabled(true) afterwards.
    SetIconButtonEnabled(OnClickAction || OnLongClickAction);
}

bool ItemContent::Opens(ItemDetailType type) const
{
    // For a combined mask, one shared bit is enough: asking for C and C_Dash together is true when
    // either is set.
    return (static_cast<std::uint32_t>(itemDetailType) & static_cast<std::uint32_t>(type)) != 0;
}

void ItemContent::InitItemDetailType(ItemDetailType type, CharacterCardId selectedCard)
{
    selectCharacterCardIdOnOpenItemGetRouteScene = selectedCard;
    // The new type is stored first because Opens reads the member. C and C_Dash exclude each
    // other, so if both are set, the former type comes back.
    const ItemDetailType before = std::exchange(itemDetailType, type);
    if (Opens(ItemDetailType::C) && Opens(ItemDetailType::C_Dash)) {
        engine::LogWarning("ItemDetailType.C と ItemDetailType.C_Dash を両立使用することができません。");
        itemDetailType = before;
    }
}

void ItemContent::SetInfo(Own<ItemData> value, std::string name)
{
    info = std::move(value);
    const MstItem* item = info ? table->MstItemTable->TryFindByItemId(info->itemId) : nullptr;
    // A given name wins over the table's. With neither a name nor data, the former file name
    // stays.
    if (!name.empty())
        fileName = std::move(name);
    else if (info)
        fileName = item ? std::string(item->ItemFileName) : std::string();
    if (info) {
        // Overwrites a count set earlier, so SetPossession has to follow SetInfo, as it does in
        // ShowReward.
        possession = userData->UserItemTable->FindById(info->itemId)->ItemCount;
        const auto* set = dynamic_cast<const SetItemData*>(info.Get());
        const std::size_t rarity = item ? static_cast<std::size_t>(item->ItemRarityCode) - 1 : 3;
        // Rarity codes start at 1 and the frames at 0, so code 2 lights frame 1. Frame 3 is the
        // last choice: it serves code 4 and above, items without a row, and sets with a count. A
        // code of 0 would wrap to a huge unsigned number and end there too.
        const std::size_t shown = set && set->setItemCount != 0 ? 3 : std::min<std::size_t>(rarity, 3);
        for (std::size_t i = 0; i < baseFrameList.size(); ++i)
            baseFrameList[i]->SetActive(i == shown);
    }
    Redraw();
}

void ItemContent::SetPossession(std::uint32_t count)
{
    possession = count;
    // Giving a count also turns its display on; to keep it hidden, call SetShowPossession(false)
    // afterwards.
    isShowPossession = true;
    Redraw();
}

void ItemContent::SetShadow(bool value)
{
    isShowShadow = value;
    Redraw();
}

void ItemContent::SetShowPossession(bool value)
{
    isShowPossession = value;
    Redraw();
}

void ItemContent::SetShowFrame(bool value)
{
    isFrame = value;
    ShowPart(baseFrame, value);
    Redraw();
}

void ItemContent::SetCountText(bool value)
{
    if (countText)
        countText->GetNode().SetActive(value);
}

void ItemContent::SetIconButtonEnabled(bool canTap)
{
    iconBtn->SetEnabled(canTap);
}

void ItemContent::SetRewardTag(RewardTagType type)
{
    ShowPart(rewardTagRootObj, true);
    // The type's number is the index of its tag; a number beyond the list leaves all tags off.
    for (std::size_t i = 0; i < rewardTags.size(); ++i)
        rewardTags[i]->SetActive(i == static_cast<std::size_t>(type));
}

/// A large one shrinks with its ground, so that it keeps clear of the next icon's.
void ItemContent::ShowCount(const std::string& text)
{
    if (!countText)
        return;
    // The text goes in first, because the width measured below depends on it.
    countText->SetText(text);
    constexpr float Room = 104;
    // A text 208 wide is scaled by 104 / 208 = 0.5; one 80 wide would get 1.3 and is held at 1, so
    // short counts never grow.
    if (countObj)
        countObj->SetScale(std::min(1.0F, Room / countText->PreferredWidth()));
}

void ItemContent::Redraw()
{
    // These two don't depend on the data and are brought up to date even while there is none.
    ShowPart(baseIcon, isFrame);
    ShowPart(countObj, isShowPossession);
    if (!info)
        return;
    const auto* reward = dynamic_cast<const RewardItemData*>(info.Get());
    const auto* used = dynamic_cast<const CardEnhanceUsedItemData*>(info.Get());
    const auto* listed = dynamic_cast<const ItemListData*>(info.Get());
    // A reward shows the amount granted, without the upper limit, instead of what is owned.
    ShowCount(reward ? "×" + Util::GroupDigits(reward->rewardCount) : CountText(possession));
    // For an item spent on enhancing a card, the shadow also needs a shortage: at a cost of 5,
    // owning 3 darkens it and owning 5 doesn't. For other data the flag alone decides.
    ShowPart(shadowObj, isShowShadow && (!used || possession < used->costCount));
    const bool isSelected = listed && listed->isSelected;
    ShowPart(selectBorder, isSelected);
    // The selection border takes precedence over the time warning, so the two aren't shown
    // together.
    ShowPart(limitedTimeWarningObj,
             listed && !isSelected && itemUtil->CheckIsLimitedTimeItem(listed->itemId));
    // A zero id drops the file name, even one passed to SetInfo.
    picture.Show(itemIcon, info->itemId == ItemId{} ? std::string() : fileName, defaultImage);
}

void ItemContent::Start()
{
    // Binds the methods, not the actions, so a later InitClick takes effect without binding again.
    iconBtn->OnClick.Set(Bind(this, &ItemContent::Tap));
    iconBtn->OnLongClick.Set(Bind(this, &ItemContent::LongPress));
    iconBtn->OnReleaseLongClick.Set(Bind(this, &ItemContent::Release));
}

void ItemContent::Tap()
{
    if (!info)
        return;
    // An action of the owner replaces the built-in detail scene.
    if (OnClickAction)
        OnClickAction(*info);
    else if (Opens(ItemDetailType::B | ItemDetailType::CardEnhance |
                   ItemDetailType::CardEnhanceWithItemRequiredCount))
        OpenDetails();
}

void ItemContent::OpenDetails()
{
    using Layout = Item::ItemDetailSceneLayout;
    const auto* used = dynamic_cast<const CardEnhanceUsedItemData*>(info.Get());
    Item::ItemDetailsSceneDataPack pack;
    pack.ItemIdList = {info->itemId};
    // Runs parallel to the id list, one count for one item; zero when the data carry no cost.
    pack.ItemRequiredCount = {used ? used->costCount : 0};
    // If several bits are set, B wins, then CardEnhance. The last layout needs no test, since Tap
    // comes here only with one of the three set.
    pack.ItemDetailSceneLayout = Opens(ItemDetailType::B) ? Layout::Default
                                 : Opens(ItemDetailType::CardEnhance)
                                     ? Layout::CardEnhance
                                     : Layout::CardEnhanceWithItemRequiredCount;
    pack.SelectCharacterCardIdOnOpenItemGetRouteScene = selectCharacterCardIdOnOpenItemGetRouteScene;
    PlaySE(CommonSE::Open);
    SceneLoaderManager::Instance->OpenItemDetailsScene(std::move(pack));
}

void ItemContent::LongPress()
{
    // Checked first, so with this flag a separate long press action is not called.
    if (onLongClickIsSameAsOnClick)
        Tap();
    else if (info && OnLongClickAction)
        OnLongClickAction(*info);
    else if (info && Opens(ItemDetailType::C | ItemDetailType::C_Dash))
        OpenHeldDetail();
}

void ItemContent::OpenHeldDetail()
{
    const MstItem* item = table->MstItemTable->TryFindByItemId(info->itemId);
    if (!item)
        return;
    const MstItemLimitedTime* limited = itemUtil->CheckIsLimitedTimeItem(info->itemId);
    // An item without a time limit passes a default DateTime as its end.
    const engine::DateTime end = limited ? limited->EndTime : engine::DateTime();
    OverScenePopUpData data;
    data.Title = item->ItemName;
    data.Description = item->ItemDescription3;
    // C carries only the end time, C_Dash the owned amount as well. That amount is read from the
    // user's table and not from possession, which holds the reward's count after ShowReward.
    if (Opens(ItemDetailType::C))
        data.Extra = OverScenePopUpData::ItemDetailC{end};
    else
        data.Extra = OverScenePopUpData::ItemDetailC_Dash{
            userData->UserItemTable->FindById(info->itemId)->ItemCount, end};
    overScenePopUp->OpenOverScenePopUp(iconBtn->StartPos, data, &GetNode());
}

void ItemContent::Release()
{
    // An owner's release action takes the place of closing the pop-up, so it has to do any closing
    // itself.
    if (info && OnReleaseLongClickAction)
        OnReleaseLongClickAction(*info);
    else if (Opens(ItemDetailType::C | ItemDetailType::C_Dash))
        overScenePopUp->CloseOverScenePopUp();
}

void ItemContent::ShowReward(const RewardContent& reward, bool canTap)
{
    SetInfo(static_cast<ItemId>(reward.RewardTargetId));
    // Replaces the owned amount, which SetInfo has just stored, with the reward's count.
    SetPossession(reward.RewardCount);
    InitItemDetailType(ItemDetailType::C_Dash);
    SetIconButtonEnabled(canTap);
}

// Music.

void MusicContent::InitClick(Action onClickAction, Action onLongClickAction, Action onReleaseLongClickAction)
{
    // Worked out before the actions are moved into the handlers.
    const bool canTap = onClickAction || onLongClickAction;
    iconButton->SetEnabled(canTap);
    if (!canTap)
        return;
    const auto bind = [this](engine::Event<>& event, Action action) {
        event.Set({this, [this, action = std::move(action)] {
                       if (action && Info)
                           action(*Info);
                   }});
    };
    bind(iconButton->OnClick, std::move(onClickAction));
    bind(iconButton->OnLongClick, std::move(onLongClickAction));
    bind(iconButton->OnReleaseLongClick, std::move(onReleaseLongClickAction));
}

void MusicContent::SetInfo(Own<MusicData> value)
{
    Info = std::move(value);
    // The id plays no part here: all music shares one picture.
    picture.Show(iconImage, std::string(Util::NormalItemIconBgm));
}

void MusicContent::SetFrame(bool isShow)
{
    ShowPart(baseImage, isShow);
    ShowPart(frame, isShow);
}

void MusicContent::ShowReward(const RewardContent& reward, bool /*canTap*/)
{
    SetInfo(static_cast<MusicId>(reward.RewardTargetId));
}

// Characters.

void CharaIconContent::InitClick(Action onClickAction, Action onLongClickAction,
                                 Action onReleaseLongClickAction)
{
    // Only stores the actions; unlike the other icons' InitClick, it doesn't enable or disable the
    // button.
    OnClickAction = std::move(onClickAction);
    OnLongClickAction = std::move(onLongClickAction);
    OnReleaseLongClickAction = std::move(onReleaseLongClickAction);
}

void CharaIconContent::Start()
{
    // Takes the action by reference, so the handlers see the member itself and InitClick may run
    // before or after Start. The captured reference stays valid after this helper returns, because
    // it refers to the member and not to the parameter.
    const auto bind = [this](engine::Event<>& event, Action& action) {
        event.Set({this, [this, &action] {
                       if (action)
                           action(CharacterId);
                   }});
    };
    bind(iconBtn->OnClick, OnClickAction);
    bind(iconBtn->OnLongClick, OnLongClickAction);
    bind(iconBtn->OnReleaseLongClick, OnReleaseLongClickAction);
}

// The parameter's type is qualified because the member CharacterId hides the type's name inside
// the class.
void CharaIconContent::SetInfo(k7n::CharacterId id, CharaIconType type)
{
    CharacterId = id;
    const MstCharacter* character = table->MstCharacterTable->TryFindByCharacterId(id);
    // An id without a row gives an empty name. The high score icon's name is built from the id,
    // the others come from the row, and a type not named here gets the large character's icon.
    const std::string name =
        !character                                      ? std::string()
        : type == CharaIconType::PuzzleAchievementChara ? Util::GetCharacterHighScoreIconFileName(id)
        : type == CharaIconType::MiniChara              ? std::string(character->MiniCharaIconFileName)
                                                        : std::string(character->IconFileName);
    picture.Show(charaIcon, name, defaultImage);
}

void CharaIconContent::SetShadow(bool value)
{
    ShowPart(shadowObj, value);
}

void CharaIconContent::SetShowIsSelected(bool value)
{
    ShowPart(selectBorder, value);
}

} // namespace k7n
