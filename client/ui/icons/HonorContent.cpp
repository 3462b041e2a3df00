/*
 * Draws an honor, alone or as a cell of a loop list, from the data object in info. ShowData stores
 * the object and redraws marks, silhouette and picture by its class and flags, and for list data
 * it also writes the cell's node back into the object. Init binds up to three actions to the
 * button; they read info when they fire, so a cell can be given new data without binding again.
 */
#include "client/ui/icons/HonorContent.h"

#include "client/frame/AssetNames.h"
#include "client/ui/OptionalParts.h"
#include "client/ui/icons/Silhouette.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/ITable.h"
#include "schema/master/Profile.h"
#include "schema/messages/Player.h"

namespace k7n {

REGISTER_COMPONENT(HonorContent, LoopContent, honorButton, honorImageDefault, honorImageSquare,
                   rewardImageArea, newTag, lockIcon, questionIcon, selectIcon, baseImage, squareFrame,
                   defaultImage)

void HonorContent::Init(const Callbacks& actions)
{
    // The list may hold fewer than three actions; a missing one becomes an empty callback. With a
    // single entry, index 0 is the tap, while press and release at 1 and 2 come out empty and are
    // skipped when they fire.
    const auto action = [&](std::size_t i) {
        return i < actions.size() ? actions[i] : Callbacks::value_type();
    };
    SetTouchable(!actions.empty());
    honorButton->OnClick.Set(Bind(this, [this, tap = action(0)] {
        if (tap && info)
            tap(info);
    }));
    honorButton->OnLongClick.Set(Bind(this, [this, press = action(1)] {
        // The start position goes into the data before the action runs, so that the action can
        // read it there.
        if (auto* listed = dynamic_cast<HonorListData*>(info.Get()))
            listed->pressPos = honorButton->StartPos;
        if (press && info)
            press(info);
    }));
    honorButton->OnReleaseLongClick.Set(Bind(this, [this, release = action(2)] {
        if (release && info)
            release(info);
    }));
}

void HonorContent::ShowData(Own<HonorData> value)
{
    info = std::move(value);
    ShowData();
}

void HonorContent::ShowData()
{
    if (!info)
        return;
    auto* listed = dynamic_cast<HonorListData*>(info.Get());
    if (listed) {
        listed->HonorObj = &GetNode();
        // Other data classes leave the sound alone, so one chosen through SetSe stays.
        SetSe(listed->IsLock ? CommonSE::Forbidden : CommonSE::Select);
    }
    ShowMarks(listed);
    const bool isRiddle = IsRiddle();
    ShowPart(questionIcon, isRiddle);
    // Both images are treated, because which of them is visible is settled only in SetHonorImage.
    for (engine::Image* image : {honorImageDefault.Get(), honorImageSquare.Get()})
        SetSilhouette(*image, isRiddle || (listed && listed->IsLock));
    SetHonorImage();
}

void HonorContent::ShowMarks(const HonorListData* honor)
{
    ShowPart(newTag, honor && honor->IsNew);
    ShowPart(lockIcon, honor && honor->IsLock);
    ShowPart(selectIcon, honor && honor->IsSelect);
}

bool HonorContent::IsRiddle() const
{
    // For this class its own flag is the whole answer; the user's honors aren't consulted.
    if (const auto* designated = dynamic_cast<const HiddenDesignationHonorData*>(info.Get()))
        return designated->IsHide;
    if (dynamic_cast<const RewardHonorData*>(info.Get()))
        return !userData->UserHonorTable->FindById(info->HonorId);
    return dynamic_cast<const HideHonorData*>(info.Get());
}

void HonorContent::SetHonorImage()
{
    // A normal honor shows the common sign instead of its own plate, unless its id is zero. The
    // two areas are switched as opposites, so a reused cell never shows both.
    const bool isSquare = info->isNormal && info->HonorId != HonorId{};
    honorImageDefault->GetNode().SetActive(!isSquare);
    rewardImageArea->SetActive(isSquare);
    if (isSquare)
        return picture.Show(honorImageSquare, std::string(Util::NormalItemIconHonor), defaultImage);
    const auto* honors = table->MstHonorTable.Data();
    const MstHonor* record = honors ? honors->TryFindByHonorId(info->HonorId) : nullptr;
    if (record)
        picture.Show(honorImageDefault, std::string(record->HonorFileName), defaultImage);
    else // The cell may have shown another one before.
        picture.Show(honorImageDefault, defaultImage);
}

void HonorContent::SetFrame(bool isShow)
{
    ShowPart(baseImage, isShow);
    ShowPart(squareFrame, isShow);
}

/// What can't be tapped doesn't stand before what lies behind it, such as a row.
void HonorContent::SetTouchable(bool value)
{
    honorButton->SetEnabled(value);
    honorButton->GetNode().Get<engine::Graphic>()->SetRaycastTarget(value);
}

void HonorContent::SetButtonEnable(bool enable)
{
    // Init changes only whether the button can be touched; this also switches it between its shown
    // and hidden state.
    SetTouchable(enable);
    enable ? honorButton->ShowButton() : honorButton->HideButton();
}

} // namespace k7n
