/*
 * Lists honours and lets one be chosen. honorDataList keeps them all in sorted order;
 * RefreshInfoListSearchAll builds the visible list from it, so hiding locked ones loses no entry.
 * The rows arrive with OnShowSettingContent, since Initialize gives the loop an empty list.
 * currentHonorId holds the choice until GetHonorSettings reports it.
 */
#include "client/frame/OverScenePopUp.h"
#include "client/user/UserData.h"
#include "game/profile/ProfileSettings.h"
#include "schema/ITable.h"
#include "schema/master/Profile.h"

#include <algorithm>

namespace k7n::Profile {

REGISTER_COMPONENT(HonorContentLoop, ContentLoopVertical<Own<HonorData>>)
REGISTER_COMPONENT(HonorSetting, ProfileSettingItem, honorContentLoop, mainSortFilterButton)

void HonorSetting::Initialize(const ProfileInfo& shown, Honors honors)
{
    honorDataList = std::move(honors);
    currentHonorId = shown.HonorId;
    // The casts are unchecked, so each entry of honors must be a HonorListData.
    honorContentLoop->Init(
        {},
        {Bind(this,
              [this](const Own<HonorData>& honor) { OnIconClick(static_cast<HonorListData&>(*honor)); }),
         Bind(this,
              [this](const Own<HonorData>& honor) { OnIconLongClick(static_cast<HonorListData&>(*honor)); }),
         Bind(this, [this](const Own<HonorData>&) { overScenePopUp->CloseOverScenePopUp(); })});
    mainSortFilterButton->OnClick = Bind(this, [this] {
        mainSortFilterButton->SetIsOn(!mainSortFilterButton->IsOn());
        RefreshInfoListSearchAll();
    });
    mainSortFilterButton->OnDecsChange = Bind(this, &HonorSetting::SetDesc);
}

void HonorSetting::OnShowSettingContent()
{
    // Button and list are reset together, or the button could contradict the order.
    mainSortFilterButton->SetDesc(false);
    SetDesc(false);
}

void HonorSetting::SetDesc(bool isDesc)
{
    std::ranges::stable_sort(honorDataList, {}, [this](const Own<HonorData>& honor) {
        // Needs a master row for each honour; OnIconLongClick uses TryFind and can do without.
        const MstHonor& row = table->MstHonorTable->FindByHonorId(honor->HonorId);
        return std::tuple(row.HonorCategoryType, row.SortOrder, honor->HonorId);
    });
    // The sort above is ascending each time, so reversing gives its exact mirror whatever the
    // order was before.
    if (isDesc)
        std::ranges::reverse(honorDataList);
    RefreshInfoListSearchAll();
}

void HonorSetting::RefreshInfoListSearchAll()
{
    Honors shown;
    for (const Own<HonorData>& honor : honorDataList) {
        auto& listed = static_cast<HonorListData&>(*honor);
        // A zero currentHonorId means no choice and marks nothing.
        listed.IsSelect = currentHonorId != HonorId{} && honor->HonorId == currentHonorId;
        if (!listed.IsLock || !mainSortFilterButton->IsOn())
            shown.push_back(honor);
    }
    honorContentLoop->RefreshInfoList(std::move(shown));
}

void HonorSetting::OnIconClick(HonorListData& honor)
{
    if (honor.IsLock)
        return;
    // Cleared before the rows are redrawn, and remembered so that the reward is asked for only at
    // the first tap.
    const bool wasNew = std::exchange(honor.IsNew, false);
    currentHonorId = honor.HonorId;
    for (const Own<HonorData>& each : honorDataList)
        static_cast<HonorListData&>(*each).IsSelect = each->HonorId == currentHonorId;
    honorContentLoop->UpdateContentList();
    if (wasNew)
        GetNewHonorRewardAction(honor.HonorId);
}

void HonorSetting::OnIconLongClick(const HonorListData& honor)
{
    const MstHonor* row = table->MstHonorTable->TryFindByHonorId(honor.HonorId);
    if (!row)
        return;
    OverScenePopUpData data;
    data.Title = "獲得条件";
    data.Description = row->HonorGetConditionsDescription;
    data.Extra = OverScenePopUpData::HonorGetCondition();
    overScenePopUp->OpenOverScenePopUp(honor.pressPos, data, honor.HonorObj);
}

engine::Shared<HonorSettings> HonorSetting::GetHonorSettings() const
{
    // Null when the choice equals the saved one.
    if (currentHonorId == userData->ProfileInfo->HonorId)
        return nullptr;
    return HonorSettings{.HonorId = currentHonorId};
}

} // namespace k7n::Profile
