/*
 * Lets the player lay pins into the profile's places, by tapping or by carrying them along the
 * row. places decides what lies where; currentPinList holds the cells and must stay in the same
 * order, so that cell i draws place i. After a change OrganizedPinList redraws the cells and marks
 * the list. A carry runs from OnLongClickCurrentPinIcon through OnDragCurrentPinIcon to
 * OnReleaseCurrentPinIcon, which puts currentSlidingPinIndex back to -1.
 */
#include "client/user/UserData.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "game/profile/ProfileSettings.h"
#include "schema/ITable.h"
#include "schema/master/Profile.h"

#include <algorithm>

namespace k7n::Profile {

using engine::Tweens;

REGISTER_COMPONENT(PinListContent, LoopContent, pinContent)
REGISTER_COMPONENT(PinContentLoop, ContentLoopVertical<Own<PinData>>)
REGISTER_COMPONENT(PinPlaceContent, Component, pinContent)
REGISTER_COMPONENT(PinSetting, ProfileSettingItem, currentPinList, pinContentLoop, pinsParent, descButton,
                   resetButton)
REGISTER_COMPONENT(PinRemoveConfirmWindow, QuestionPopUp)

// Cells

void PinListContent::Init(const Callbacks& funcList)
{
    pinContent->InitClick(Bind(this, [this, tap = funcList.front()](PinData&) { tap(info); }));
}

void PinPlaceContent::Init()
{
    pinContent->InitClick(Bind(this, [this](PinData&) { OnTap(); }),
                          Bind(this, [this](PinData&) { OnLift(); }),
                          Bind(this, [this](PinData&) { OnDrop(); }));
    pinContent->SetFrame(false);
}

void PinPlaceContent::Show(const PinCopy& copy, bool isSelected)
{
    // A new object each time, so no flag of the pin that lay here before is left.
    auto data = engine::New<ProfileEditCurrentPinData>(copy.PinId);
    data->Index = copy.Index;
    data->IsSelect = isSelected;
    pinContent->ShowData(std::move(data));
}

// The page

void PinSetting::Initialize(const ProfileInfo& shown, Pins pins)
{
    pinDataList = std::move(pins);
    places = PinPlaces(shown.PinSettings ? GetPinSettingsToPinIdList(*shown.PinSettings) : PinIds());
    for (const auto& place : currentPinList) {
        // Places change their order while pins are carried.
        const auto indexOf = [this, place] {
            return static_cast<int>(std::ranges::find(currentPinList, place) - currentPinList.begin());
        };
        place->Init();
        place->OnTap = Bind(this, [this, indexOf] {
            places.TapPlace(indexOf());
            OrganizedPinList();
        });
        place->OnLift = Bind(this, [this, indexOf] { OnLongClickCurrentPinIcon(indexOf()); });
        place->OnSlide = Bind(this, &PinSetting::OnDragCurrentPinIcon);
        place->OnDrop = Bind(this, &PinSetting::OnReleaseCurrentPinIcon);
        // These are the x positions of the places, not of the cells: they stay fixed while
        // currentPinList is reordered. Initialize must run only once, or they would be added
        // again.
        initialPinPosition.push_back(place->GetNode().AnchoredPosition().x);
    }
    pinContentLoop->Init({}, {Bind(this, [this](const Own<PinData>& pin) {
                             OnClickPinListIcon(static_cast<PinListData&>(*pin));
                         })});
    descButton->OnClick.Set(Bind(this, [this] { SetDesc(!isDesc); }));
    resetButton->OnClick.Set(Bind(this, [this] { OpenPinResetPopUpAction(); }));
}

void PinSetting::OnShowSettingContent()
{
    // Ends a carry that was left open; without one it does nothing.
    OnReleaseCurrentPinIcon();
    places.Select(0);
    SetDesc(false);
}

void PinSetting::SetDesc(bool value)
{
    isDesc = value;
    descButton->GetNode().FindDeep("Icon")->SetAngle(isDesc ? 180.0F : 0.0F);
    Sort();
    OrganizedPinList();
    // Comes last, so the list takes entries that are already sorted and marked.
    pinContentLoop->RefreshInfoList({pinDataList.begin(), pinDataList.end()});
}

void PinSetting::Sort()
{
    std::ranges::stable_sort(pinDataList, {}, [this](const Own<PinListData>& pin) {
        const MstPin& row = table->MstPinTable->FindByPinId(pin->PinId);
        // Index is the last key, to keep the copies of one pin in a fixed order.
        return std::tuple(row.PinCategoryType, row.SortOrder, pin->PinId, pin->Index);
    });
    if (isDesc)
        std::ranges::reverse(pinDataList);
}

/// Shows the places, and marks in the list what lies in them.
void PinSetting::OrganizedPinList()
{
    for (std::size_t i = 0; i < currentPinList.size(); ++i)
        currentPinList[i]->Show(places.At(static_cast<int>(i)), static_cast<int>(i) == places.Selected());
    for (const Own<PinListData>& pin : pinDataList) {
        // A copy that lies nowhere gives -1, which is not the selected place, so both marks stay
        // off. With place 2 selected, a copy in 2 gets IsSelect and one in 5 gets IsOrganized.
        const int place = places.PlaceOf({pin->PinId, pin->Index});
        pin->IsSelect = place == places.Selected();
        pin->IsOrganized = place >= 0 && !pin->IsSelect;
    }
    pinContentLoop->UpdateContentList();
    places.IsEmpty() ? resetButton->HideButton() : resetButton->ShowButton();
}

void PinSetting::OnClickPinListIcon(PinListData& pin)
{
    // Clears the mark at once, so that its removal is saved only with the first tap.
    if (std::exchange(pin.IsNew, false))
        SaveRemovePinNewTagAction(pin.PinId);
    places.TapCopy({pin.PinId, pin.Index});
    OrganizedPinList();
}

void PinSetting::ResetAllPin()
{
    places.Clear();
    OrganizedPinList();
}

// Carrying a pin along the row

void PinSetting::OnLongClickCurrentPinIcon(int place)
{
    currentSlidingPinIndex = place;
    engine::Node& cell = currentPinList[static_cast<std::size_t>(place)]->GetNode();
    cell.SetAsLastSibling();
    Tweens::Scale(&cell, 1.12F, 0.1F);
}

void PinSetting::OnDragCurrentPinIcon(engine::Vec2 screenPosition)
{
    constexpr float pinSlideLimitPosition = 20;
    if (currentSlidingPinIndex < 0)
        return;
    const auto at = static_cast<std::size_t>(currentSlidingPinIndex);
    engine::Node& cell = currentPinList[at]->GetNode();
    // The pin may go 20 past the first and last place but no further. This needs
    // initialPinPosition to rise from front to back.
    const float x = std::clamp(engine::ScreenToLocal(*pinsParent, screenPosition).x,
                               initialPinPosition.front() - pinSlideLimitPosition,
                               initialPinPosition.back() + pinSlideLimitPosition);
    cell.SetAnchoredPosition({x, cell.AnchoredPosition().y});

    // It belongs where the nearest place is. The pins on the way there make room.
    const auto distance = [x](float place) { return std::abs(place - x); };
    // With places at 0, 100 and 200, an x of 140 gives 1; at exactly 150 the earlier place wins,
    // again 1.
    const int target = static_cast<int>(std::ranges::min_element(initialPinPosition, {}, distance) -
                                        initialPinPosition.begin());
    if (target == currentSlidingPinIndex)
        return;
    places.Move(currentSlidingPinIndex, target);
    // Here at is still the old index. Erasing and then inserting at target mirrors
    // PinPlaces::Move: taking B from 1 to 3 turns A B C D into A C D B.
    const auto carried = currentPinList[at];
    currentPinList.erase(currentPinList.begin() + currentSlidingPinIndex);
    currentPinList.insert(currentPinList.begin() + target, carried);
    currentSlidingPinIndex = target;
    for (std::size_t i = 0; i < currentPinList.size(); ++i) {
        // The carried cell follows the finger, so only the others glide.
        if (static_cast<int>(i) != target)
            Tweens::MoveX(&currentPinList[i]->GetNode(), initialPinPosition[i], 0.2F);
    }
    OrganizedPinList();
}

void PinSetting::OnReleaseCurrentPinIcon()
{
    // Set back first, so that a later drag or a second release has no effect.
    const int place = std::exchange(currentSlidingPinIndex, -1);
    if (place < 0)
        return;
    engine::Node& cell = currentPinList[static_cast<std::size_t>(place)]->GetNode();
    Tweens::MoveX(&cell, initialPinPosition[static_cast<std::size_t>(place)], 0.15F);
    Tweens::Scale(&cell, 1, 0.15F);
}

engine::Shared<PinSettings> PinSetting::GetPinSettings() const
{
    const auto& saved = userData->ProfileInfo->PinSettings;
    // Only ids are compared, place by place: the same pins in another order are a change, two
    // copies of one pin that changed places are not.
    if (places.Ids() == (saved ? GetPinSettingsToPinIdList(*saved) : PinIds()))
        return nullptr;
    return SettingsOf(places.Ids());
}

} // namespace k7n::Profile
