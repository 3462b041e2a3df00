/*
 * Draws three kinds of reward icon, for costumes, home backgrounds and profile pins, each from a
 * data object that it keeps in info. A setter or ShowReward wraps an id in such an object, stores
 * it and redraws; the object's class and flags then decide which parts and which picture appear.
 * Taps go through one shared helper that reads info at the moment of the tap, so InitClick needs
 * no repeat when the data change. With null info, costumes and backgrounds keep their last look,
 * while a pin shows its unset state.
 */
#include "client/ui/icons/GoodsContent.h"

#include "client/frame/AssetNames.h"
#include "client/ui/MainButton.h"
#include "client/ui/OptionalParts.h"
#include "client/ui/icons/Silhouette.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/ITable.h"
#include "schema/master/Home.h"
#include "schema/master/Profile.h"

namespace k7n {

REGISTER_COMPONENT(CostumeContent, RewardChildIcon, costumeImg, costumeBtn, isSelectObj, isSettingObj,
                   costumeModelBg, costumeMiniBg, frame, defaultImage)
REGISTER_COMPONENT(CharacterBackgroundSettingContent, RewardChildIcon, iconImage, iconBtn, isSelectObj, frame,
                   defaultImage)
REGISTER_COMPONENT(PinContent, RewardChildIcon, pinImage, notSetImage, pinButton, newTag, lockIcon,
                   questionIcon, selectIcon, organizeIcon, baseImage, frame, defaultImage)

namespace {

/// A button's taps, told with what its icon shows then.
template <class Icon, class Data>
class Clicks
{
public:
    using Action = Delegate<void(Data&)>;
    Clicks(Icon* icon, Own<Data> Icon::*info) : icon(icon), info(info) {}
    void Bind(MainButton& button, Action click, Action longClick, Action release) const
    {
        // Has to run before the moves below, which may leave the delegates empty. A release action
        // alone leaves the button disabled.
        button.SetEnabled(click || longClick);
        Bind(button.OnClick, std::move(click));
        Bind(button.OnLongClick, std::move(longClick));
        Bind(button.OnReleaseLongClick, std::move(release));
    }

private:
    void Bind(engine::Event<>& event, Action action) const
    {
        // Copies both members instead of capturing this, because the Clicks object is a temporary
        // that is gone once InitClick returns. The member pointer, not the data, is kept, so a tap
        // finds whatever the icon shows by then.
        event.Set({icon, [icon = icon, info = info, action = std::move(action)] {
                       // The action may give the icon something else to show.
                       if (const Own<Data> shown = icon->*info)
                           action(*shown);
                   }});
    }
    Icon* icon;
    Own<Data> Icon::*info;
};

} // namespace

// Costumes.

void CostumeContent::InitClick(Action onClick, Action onLongClick, Action onReleaseLongClick)
{
    Clicks(this, &CostumeContent::info)
        .Bind(*costumeBtn, std::move(onClick), std::move(onLongClick), std::move(onReleaseLongClick));
}

void CostumeContent::SetInfo(Own<CostumeData> value)
{
    info = std::move(value);
    ShowInfo();
}

void CostumeContent::ShowInfo()
{
    if (!info)
        return;
    ShowPart(isSelectObj, info->isSelect);
    if (isShowSelectedFlame)
        ShowPart(isSettingObj, info->isSetting);
    const auto* mini = dynamic_cast<const CostumeMiniData*>(info.Get());
    const auto* model = dynamic_cast<const CostumeModelData*>(info.Get());
    // Data that isn't mini gets the large character's ground, even when it is neither of the two
    // classes; only its file name is then empty.
    ShowPart(costumeMiniBg, mini);
    ShowPart(costumeModelBg, !mini);
    picture.Show(costumeImg,
                 mini    ? Util::GetMiniCostumeIconFileName(mini->CostumeId)
                 : model ? Util::GetCostumeIconFileName(model->CostumeId)
                         : std::string(),
                 defaultImage);
}

void CostumeContent::SetFrame(bool isShow)
{
    ShowPart(frame, isShow);
}

void CostumeContent::ShowReward(const RewardContent& reward, bool /*canTap*/)
{
    // The target id is a bare number whose meaning depends on the type code. The cast picks the
    // SetInfo overload, and with it the data class that ShowInfo tests. Whatever isn't CostumeMini
    // counts as a large costume.
    if (reward.RewardTypeCode == RewardTypeCode::CostumeMini)
        SetInfo(static_cast<CostumeMiniId>(reward.RewardTargetId));
    else
        SetInfo(static_cast<CostumeModelId>(reward.RewardTargetId));
}

// Backgrounds.

void CharacterBackgroundSettingContent::InitClick(Action onClick, Action onLongClick,
                                                  Action onReleaseLongClick)
{
    Clicks(this, &CharacterBackgroundSettingContent::info)
        .Bind(*iconBtn, std::move(onClick), std::move(onLongClick), std::move(onReleaseLongClick));
}

void CharacterBackgroundSettingContent::ShowData(Own<BackgroundData> value)
{
    info = std::move(value);
    ShowData();
}

void CharacterBackgroundSettingContent::ShowData()
{
    if (!info)
        return;
    ShowPart(isSelectObj, info->isSelect);
    const auto* backgrounds = table->MstHomeBackgroundTable.Data();
    // A table without data and an id without a row end the same way, with an empty file name next
    // to the default image.
    const MstHomeBackground* record =
        backgrounds ? backgrounds->TryFindByBackgroundId(info->BackgroundId) : nullptr;
    picture.Show(iconImage, record ? std::string(record->IconFileName) : std::string(), defaultImage);
}

void CharacterBackgroundSettingContent::SetFrame(bool isShow)
{
    ShowPart(frame, isShow);
}

void CharacterBackgroundSettingContent::ShowReward(const RewardContent& reward, bool /*canTap*/)
{
    ShowData(static_cast<BackgroundId>(reward.RewardTargetId));
}

// Pins.

void PinContent::InitClick(Action onClick, Action onLongClick, Action onReleaseLongClick)
{
    Clicks(this, &PinContent::info)
        .Bind(*pinButton, std::move(onClick), std::move(onLongClick), std::move(onReleaseLongClick));
}

void PinContent::ShowData(Own<PinData> value)
{
    info = std::move(value);
    ShowData();
}

void PinContent::ShowData()
{
    // A zero id counts as unset, just like null info.
    const bool isSet = info && info->PinId != PinId{};
    pinImage->GetNode().SetActive(isSet);
    ShowPart(notSetImage, !isSet);
    const auto* listed = dynamic_cast<const PinListData*>(info.Get());
    // Runs before the next step on purpose: it hides selectIcon for data that aren't from a list,
    // and the profile editor's place then sets it from its own flag. Swapped, that mark would be
    // lost. Null info needs no check here, since a dynamic_cast of null gives null.
    ShowMarks(listed);
    if (const auto* place = dynamic_cast<const ProfileEditCurrentPinData*>(info.Get()))
        ShowPart(selectIcon, place->IsSelect);
    // An unset place is no riddle, even if its data class hides pins.
    const bool isRiddle = isSet && IsRiddle();
    ShowPart(questionIcon, isRiddle);
    // Set on each draw, in both directions, so a reused icon loses the silhouette of a locked pin
    // it showed before.
    SetSilhouette(*pinImage, isRiddle || (listed && listed->IsLock));
    if (!isSet)
        return;
    const auto* pins = table->MstPinTable.Data();
    const MstPin* record = pins ? pins->TryFindByPinId(info->PinId) : nullptr;
    if (record)
        picture.Show(pinImage, std::string(record->PinFileName), defaultImage);
    else // It may have shown another one before.
        picture.Show(pinImage, defaultImage);
}

void PinContent::ShowMarks(const PinListData* pin)
{
    ShowPart(newTag, pin && pin->IsNew);
    ShowPart(lockIcon, pin && pin->IsLock);
    ShowPart(selectIcon, pin && pin->IsSelect);
    ShowPart(organizeIcon, pin && pin->IsOrganized);
}

bool PinContent::IsRiddle() const
{
    // A reward pin stays a riddle until the user's pin table has a row for its id. HidePinData is
    // a riddle regardless of what the user has.
    if (dynamic_cast<const RewardPinData*>(info.Get()))
        return !userData->UserPinTable->FindById(info->PinId);
    return dynamic_cast<const HidePinData*>(info.Get());
}

void PinContent::SetFrame(bool isShow)
{
    ShowPart(baseImage, isShow);
    ShowPart(frame, isShow);
}

void PinContent::ShowReward(const RewardContent& reward, bool /*canTap*/)
{
    ShowData(static_cast<PinId>(reward.RewardTargetId));
}

} // namespace k7n
