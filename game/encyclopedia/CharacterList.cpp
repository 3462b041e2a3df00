/*
 * An endless list of names that reports the person it comes to rest on. A tap goes from the name's
 * button to OnSelect, which starts a page change; names passing the middle are marked on the way,
 * and OnChangePageFinished settles the choice and calls the listener. The mark is kept in the
 * people themselves, and the names redraw from it.
 */
#include "game/encyclopedia/CharacterList.h"

#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "engine/text/Label.h"

#include <algorithm>

namespace k7n::StaffData {

REGISTER_COMPONENT(StaffDataCharacterContent, LoopContentBase<Person>, nameBtn, selectedName1Line,
                   selectedName2Line, unselectedName, selectedObj, unselectedObj, selectedCircle,
                   unselectedCircle)
REGISTER_COMPONENT(StaffDataCharacterContentLoop, StaggeredPageContentLoopVertical<Person>, lean,
                   markPlace)

// A name

void StaffDataCharacterContent::Init(const Callbacks& actions)
{
    // The person is read at the click, not when bound, since the list may give this item other
    // data in the meantime.
    nameBtn->OnClick.Set(Bind(this, [this, select = actions.front()] { select(info); }));
}

void StaffDataCharacterContent::ShowData()
{
    if (!info)
        return;
    // A name such as "ANNA\nLEE" keeps its break while selected, in the label for two lines, and
    // reads "ANNA LEE" when unselected.
    std::string onOneLine = info->CharacterNameEng;
    std::ranges::replace(onOneLine, '\n', ' ');
    selectedName1Line->SetText(info->CharacterNameEng);
    selectedName2Line->SetText(info->CharacterNameEng);
    unselectedName->SetText(onOneLine);
    selectedName1Line->GetNode().SetActive(!info->CharacterNameIs2Line());
    selectedName2Line->GetNode().SetActive(info->CharacterNameIs2Line());
    selectedObj->SetActive(info->IsSelected);
    unselectedObj->SetActive(!info->IsSelected);
}

void StaffDataCharacterContent::SetContentToIgnoreScale(float scale)
{
    selectedCircle->SetScale(scale);
    unselectedCircle->SetScale(scale);
}

// The list

void StaffDataCharacterContentLoop::Init(std::vector<Person> people, Delegate<void(const Person&)> onSelect)
{
    OnCharacterSelect = std::move(onSelect);
    Base::Init(std::move(people), {Bind(this, &StaffDataCharacterContentLoop::OnSelect)});
}

void StaffDataCharacterContentLoop::OnSelect(const Person& person)
{
    // Taps are dropped while the list moves, and on the name already chosen, so neither restarts a
    // page change.
    if (IsMoving() || person->CharacterId == selectedCharacterId)
        return;
    selectedCharacterId = person->CharacterId;
    Mark(nullptr);
    // In an endless list a person turns up on many pages, so the nearest one is taken to keep the
    // way short.
    ChangePageWithNoneSe(FindNearestPage(IndexOf(selectedCharacterId)), false);
}

void StaffDataCharacterContentLoop::SetCharacterId(CharacterId id)
{
    selectedCharacterId = id;
    CheckAllowToScroll();
    ChangePageWithNoneSe(IndexOf(id), true);
}

void StaffDataCharacterContentLoop::ChangePageWithNoneSe(int page, bool immediately)
{
    // Set before the change starts, as the sound is played from OnChangedShownPage during it. The
    // silence lasts until OnChangePageFinished restores the usual sound.
    onChangedSE = CommonSE::None;
    ChangePage(page, immediately).Forget();
}

int StaffDataCharacterContentLoop::IndexOf(CharacterId id) const
{
    const auto found =
        std::ranges::find(infoList, id, [](const Person& person) { return person->CharacterId; });
    // An id that isn't in the list leads to the first person.
    return found == infoList.end() ? 0 : static_cast<int>(found - infoList.begin());
}

void StaffDataCharacterContentLoop::Mark(const StaffDataCharacaterData* chosen)
{
    // Compared by object, not by id, so at most one entry is marked; null clears them all.
    for (const Person& person : infoList)
        person->IsSelected = person.Get() == chosen;
    UpdateContentList();
}

void StaffDataCharacterContentLoop::OnChangedShownPage(LoopContent& item)
{
    Mark(static_cast<StaffDataCharacterContent&>(item).info.Get());
    PlaySE(onChangedSE);
}

void StaffDataCharacterContentLoop::OnChangePageFinished()
{
    // Page numbers run on beyond the number of people, so they are mapped back to an index. The
    // list must not be empty here.
    const Person chosen = infoList[static_cast<std::size_t>(PageToIndex(ShownPage()))];
    selectedCharacterId = chosen->CharacterId;
    Mark(chosen.Get());
    AdjustALLContent();
    onChangedSE = CommonSE::Adjust;
    // Called last, when id, mark and layout already agree with the new choice.
    OnCharacterSelect(chosen);
}

void StaffDataCharacterContentLoop::AdjustALLContent()
{
    // Has to come first, because the shift below is added to the positions it leaves.
    Base::AdjustALLContent();
    for (const Ref<LoopContent>& item : contents) {
        // Distance from the middle of the view. With a lean of 0.171, a name 100 units below moves
        // 17.1 to the left, and one 100 above moves as far to the right.
        const float below = Along(*item) - Offset() - ViewLength() / 2;
        // A smaller name's mark would move to the edge, away from the line.
        const float inwards = markPlace * (1 - item->GetNode().Scale().x);
        // At a scale of 0.8 and a mark place of 50, a name 100 below gets 10 - 17.1 = -7.1. At
        // full scale only the lean remains.
        item->SetPos(item->GetPos() + engine::Vec2{inwards - below * lean, 0});
    }
}

} // namespace k7n::StaffData
