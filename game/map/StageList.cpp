/*
 * Shows a map's stages as a vertical list, one table page at a time. The word page has two
 * meanings here: PageNo groups the stages, while ChangePage and ShownPage move along the entries
 * of the group in infoList. Init collects the groups, and SetPuzzleStageNo then fills the list and
 * scrolls to a stage. The choice is kept in IsSelected on the shared stages, where Mark sets it
 * and the rows read it.
 */
#include "game/map/StageList.h"

#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/Puzzle.h"
#include "client/media/VibrationUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/TextScroll.h"
#include "engine/core/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "engine/text/Utf.h"
#include "engine/ui/ScrollView.h"
#include "schema/ITable.h"
#include "schema/master/PuzzleStages.h"

#include <algorithm>
#include <cmath>

namespace k7n::PuzzleMap {

REGISTER_COMPONENT(PuzzleMapStageContent, LoopContentBase<Stage>, selectedObj, unselectedObj,
                   selectedAttributeIcon, unselectedAttributeIcon, attributeSprite, selectedStageNameText,
                   unselectedStageNameText, artistNameText, stageSelectBtn, personalSongLabel)
REGISTER_COMPONENT(PuzzleMapStageContentsLoop, PageContentLoopVertical<Stage>, changeBtn, normalObj, eventObj,
                   lean)

namespace {

// Looks up only the first of the stage's types, so the attribute, page and event all come from
// that side's row.
const MstPuzzleStage* FindRow(const ITable& table, const PuzzleMapStageData& stage)
{
    return table.MstPuzzleStageTable->TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
        stage.PuzzleMapId, stage.PuzzleStageNo,
        stage.PuzzleTypeList.empty() ? PuzzleType{} : stage.PuzzleTypeList.front());
}

/// Only the chosen stage has room for a long name, which runs through there.
std::string ShortName(const std::string& song)
{
    // Counted in UTF-16 units rather than bytes, so that Japanese names aren't cut sooner than
    // Latin ones.
    constexpr int Limit = 20;
    return engine::Utf16Length(song) < Limit ? song : std::string(engine::TakeUtf16(song, Limit)) + "...";
}

} // namespace

// A stage

void PuzzleMapStageContent::Init(const Callbacks& actions)
{
    // The action is copied into the handler, but info is read at the click, so a reused row
    // reports the stage it shows by then.
    stageSelectBtn->OnClick.Set(Bind(this, [this, select = actions.front()] { select(info); }));
}

void PuzzleMapStageContent::ShowData()
{
    if (!info)
        return;
    const auto [song, artist] = musicUtil->GetMusicDisplayName(info->MusicPuzzleStageId);
    selectedStageNameText->SetText(song);
    artistNameText->SetText(artist);
    unselectedStageNameText->SetText(ShortName(song));
    personalSongLabel->SetActive(puzzleMapUtil->GetStageMusicType(info->PuzzleMapId, info->PuzzleStageNo) ==
                                 MusicType::PersonalSong);
    ShowAttribute();
    ShowSelected();
}

void PuzzleMapStageContent::ShowSelected()
{
    selectedObj->SetActive(info && info->IsSelected);
    unselectedObj->SetActive(info && !info->IsSelected);
}

void PuzzleMapStageContent::ShowAttribute()
{
    const MstPuzzleStage* row = FindRow(*table, *info);
    // A missing row gets an index just past the end, so one check covers it and an attribute
    // without a sprite. The icons then keep their sprites.
    const auto attribute = row ? static_cast<std::size_t>(row->CardAttributeCode) : attributeSprite.size();
    if (attribute >= attributeSprite.size())
        return engine::LogWarning("a stage in the list has no attribute");
    selectedAttributeIcon->SetSprite(attributeSprite[attribute]);
    unselectedAttributeIcon->SetSprite(attributeSprite[attribute]);
}

// The list

const MstPuzzleStage* PuzzleMapStageContentsLoop::RowOf(const PuzzleMapStageData& stage) const
{
    return FindRow(*table, stage);
}

std::uint32_t PuzzleMapStageContentsLoop::PageOf(const PuzzleMapStageData& stage) const
{
    const MstPuzzleStage* row = RowOf(stage);
    return row ? row->PageNo : 0;
}

void PuzzleMapStageContentsLoop::Init(std::vector<Stage> stages, Delegate<void(const Stage&)> onSelect)
{
    allStages = std::move(stages);
    onPuzzleMapStageSelect = std::move(onSelect);
    // Of the stages that are shown: a page on which all are hidden would be empty.
    for (const Stage& stage : allStages) {
        // Pages keep the order in which they first appear and aren't sorted: stages on 2, 2, 1
        // give 2, 1.
        if (std::ranges::find(pages, PageOf(*stage)) == pages.end())
            pages.push_back(PageOf(*stage));
    }
    changeBtn->GetNode().SetActive(pages.size() > 1);
    changeBtn->OnClick.Set(Bind(this, &PuzzleMapStageContentsLoop::ChangeBtn_OnClick));
    Scroll().movementType = engine::ScrollView::MovementType::Clamped;
    // The list starts empty, and SetPuzzleStageNo fills it later. A tap on a stage that isn't
    // selected only scrolls to it; OnChangePageFinished then reports it.
    Base::Init({}, {Bind(this, [this](const Stage& stage) {
                   if (IsMoving())
                       return;
                   if (stage->IsSelected)
                       onPuzzleMapStageSelect(stage);
                   else
                       ChangePage(FindIndex(infoList, stage)).Forget();
               })});
}

void PuzzleMapStageContentsLoop::ShowStagePage(std::uint32_t page)
{
    currentStagePageIndex = static_cast<std::size_t>(std::ranges::find(pages, page) - pages.begin());
    std::vector<Stage> shown;
    std::ranges::copy_if(allStages, std::back_inserter(shown),
                         [&](const Stage& stage) { return PageOf(*stage) == page; });
    RefreshInfoList(std::move(shown));

    // The two objects tell where the button leads, not what is shown now. The last page wraps to
    // the first: with 3 pages, index 2 gives (2 + 1) % 3 = 0.
    const std::uint32_t next = pages[(currentStagePageIndex + 1) % pages.size()];
    const auto first =
        std::ranges::find_if(allStages, [&](const Stage& stage) { return PageOf(*stage) == next; });
    const MstPuzzleStage* row = RowOf(**first);
    const bool isOfEvent = row && row->EventId != EventId{};
    eventObj->SetActive(isOfEvent);
    normalObj->SetActive(!isOfEvent);
}

void PuzzleMapStageContentsLoop::ChangeBtn_OnClick()
{
    if (IsMoving())
        return;
    const std::uint32_t next = pages[(currentStagePageIndex + 1) % pages.size()];
    const auto first =
        std::ranges::find_if(allStages, [&](const Stage& stage) { return PageOf(*stage) == next; });
    SetPuzzleStageNo((*first)->PuzzleStageNo).Forget();
}

Task<> PuzzleMapStageContentsLoop::SetPuzzleStageNo(PuzzleStageNo no)
{
    const auto found = std::ranges::find(allStages, no, [](const Stage& s) { return s->PuzzleStageNo; });
    if (found == allStages.end())
        co_return;
    const Stage stage = *found;
    ShowStagePage(PageOf(*stage));
    // Only valid after ShowStagePage, which refills infoList.
    const int entry = FindIndex(infoList, stage);
    Mark(entry);
    co_await ChangePage(entry, true);
    // Set after the first move has ended, so that OnChangePage neither vibrates nor sounds while
    // the list takes its starting place.
    isAlreadySetInitialStage = true;
}

// Clears stages on other pages too, so no old choice is left there. An entry out of range leaves
// none selected.
void PuzzleMapStageContentsLoop::Mark(int entry)
{
    for (const Stage& stage : allStages)
        stage->IsSelected = false;
    if (entry >= 0 && entry < EntryCount())
        infoList[static_cast<std::size_t>(entry)]->IsSelected = true;
    for (auto* item : Shown<PuzzleMapStageContent>())
        item->ShowSelected();
}

void PuzzleMapStageContentsLoop::OnChangePage()
{
    Mark(ShownPage());
    if (!isAlreadySetInitialStage)
        return;
    vibrationUtil->PlayTerminalVibration();
    PlaySE(CommonSE::Adjust);
}

void PuzzleMapStageContentsLoop::OnChangePageFinished()
{
    const int entry = PageToIndex(ShownPage());
    if (entry >= 0 && entry < EntryCount())
        onPuzzleMapStageSelect(infoList[static_cast<std::size_t>(entry)]);
}

void PuzzleMapStageContentsLoop::AdjustOneContent(LoopContent& item)
{
    const float below = Along(item) - Offset() - ViewLength() / 2;
    // Rows lie on a slant through the middle: with a lean of 0.2, a row at 100 from the middle is
    // moved by 20, and one at -100 by as much the other way.
    const float x = contentsParent->Size().x / 2 - below * lean;
    item.SetPos({x, item.GetPos().y});
    const float distance = std::abs(below) / unit;
    // Up to one unit from the middle a row is full size and opaque. At 2.5 units the scale has
    // stopped at 0.92, and the alpha is 1 - 0.14 * 1.5 = 0.79; it ends at 0.72 from 3 units on.
    item.SetScale(1 - 0.08F * std::clamp(distance - 1, 0.0F, 1.0F));
    item.GetNode().GetOrAdd<engine::CanvasGroup>()->SetAlpha(1 -
                                                             0.14F * std::clamp(distance - 1, 0.0F, 2.0F));
}

} // namespace k7n::PuzzleMap
