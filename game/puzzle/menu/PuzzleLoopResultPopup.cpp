/*
 * Turns the drops of a loop of plays into two lists, one over all plays and one play by play, and
 * shows one of them at a time. Both lists are built once when the window opens; the toggles only
 * switch which of them is active. The task given to the caller belongs to `closed`, so it ends
 * after the window has left and not when it has opened.
 */
#include "game/puzzle/menu/PuzzleLoopResultPopup.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/RewardUtil.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleLoopResultTotalItemContent, LoopContent, itemContent)
REGISTER_COMPONENT(PuzzleLoopResultTotalItemContentLoop, BasicLoopList)
REGISTER_COMPONENT(PuzzleLoopResultDetailItemContent, LoopContent, loopCountText, line,
                   rewardItemContentPrefab, dropItemParent)
REGISTER_COMPONENT(PuzzleLoopResultDetailItemContentLoop, MultiSizeList)
REGISTER_COMPONENT(PuzzleLoopResultPopup, PopUpBase, totalToggle, detailToggle, totalItemContentLoop,
                   detailItemContentLoop, okButton)

namespace {

// Of a play's rewards.
constexpr int Columns = 10;
// Placing the cells and computing the row's height both count with these gaps; changed in one
// place only, cells would stick out of their row.
constexpr float Space = 20;
constexpr float TopSpace = 18;
constexpr float BottomSpace = 10;

using Items = std::vector<PuzzleLoopResultItemData>;
using Rewards = engine::List<engine::Shared<RewardContent>>;

void Add(Items& items, PuzzleLoopResultRewardType type, const engine::Shared<RewardContent>& reward)
{
    // A play without this reward has a null pointer here and adds no entry.
    if (reward)
        items.push_back({.Type = type, .RewardContent = *reward});
}

void Add(Items& items, PuzzleLoopResultRewardType type, const Rewards& rewards)
{
    for (const auto& reward : rewards)
        Add(items, type, reward);
}

void AddEvent(Items& items, const PuzzleRewardDropInfo& drop)
{
    Add(items, PuzzleLoopResultRewardType::Event, drop.EventItemLotteryRewardContents);
    Add(items, PuzzleLoopResultRewardType::Event, drop.EventItemRewardContents);
}

/// Equal rewards become one.
Items Merged(const Items& items)
{
    return CombineRewards(items, &PuzzleLoopResultItemData::RewardContent);
}

void Append(Items& items, const Items& more)
{
    items.insert(items.end(), more.begin(), more.end());
}

} // namespace

// Gathers each kind over all plays first, so that the kinds stay together in the result however
// many plays there were: first, event, basic with lottery, rank.
std::vector<PuzzleLoopResultItemData> CreateTotalRewardList(PuzzleDrops drops)
{
    using enum PuzzleLoopResultRewardType;
    Items first;
    Items event;
    Items basic;
    Items lottery;
    Items rank;
    for (const auto& drop : drops) {
        Add(first, First, drop->FirstRewardContents);
        AddEvent(event, *drop);
        Add(basic, BasicReward, drop->BasicRewardContents);
        Add(lottery, DropReward, drop->LotteryRewardContents);
        Add(rank, RankReward, drop->RankRewardContent);
    }
    // Lottery rewards join the basic ones before merging, so that equal rewards of both kinds can
    // become one entry.
    Append(basic, lottery);
    Append(first, Merged(event));
    Append(first, Merged(basic));
    Append(first, rank);
    return first;
}

std::vector<PuzzlePartialResultData> CreateDetailRewardList(PuzzleDrops drops)
{
    using enum PuzzleLoopResultRewardType;
    std::vector<PuzzlePartialResultData> plays;
    for (const auto& drop : drops) {
        // The size is read before this play is added: the first play gets 0 + 1 = 1, the third 2 +
        // 1 = 3.
        PuzzlePartialResultData play{.LoopCount = static_cast<std::uint32_t>(plays.size()) + 1, .Items = {}};
        Add(play.Items, First, drop->FirstRewardContents);
        // Event rewards come from two lists of the drop, so they are merged on their own, within
        // this play only.
        Items event;
        AddEvent(event, *drop);
        Append(play.Items, Merged(event));
        Add(play.Items, BasicReward, drop->BasicRewardContents);
        Add(play.Items, DropReward, drop->LotteryRewardContents);
        Add(play.Items, RankReward, drop->RankRewardContent);
        plays.push_back(std::move(play));
    }
    return plays;
}

// The rows

/// Few stand in the middle.
void PuzzleLoopResultTotalItemContentLoop::Build()
{
    // With 5 columns and 2 entries, 3 places are missing and the row moves right by 1.5 cells with
    // their gaps. An empty list counts as one entry, a full row gives 0.
    const int missing = std::max(horizontalContentCount - std::max(EntryCount(), 1), 0);
    leftSpace = (contentBasePrefab->Size().x + horizontalSpace) * static_cast<float>(missing) / 2;
    ContentLoopVertical<PuzzleLoopResultItemData>::Build();
}

void PuzzleLoopResultDetailItemContent::ShowData()
{
    loopCountText->SetText(
        Util::ReplaceAll(textUtil->GetText(20000008), "{0}", std::to_string(info.LoopCount)));
    line->SetActive(info.LoopCount != 1);
    const engine::Vec2 size = rewardItemContentPrefab->GetNode().Size();
    // Cells are only added, never removed. A cell's place depends on its index alone, so it stays
    // right when the row is reused: index 12 stands in column 2 of the second line.
    while (contents.size() < info.Items.size()) {
        const int place = static_cast<int>(contents.size());
        auto* cell = engine::Instantiate(rewardItemContentPrefab, dropItemParent);
        cell->GetNode().SetAnchoredPosition(
            {size.x / 2 + (size.x + Space) * static_cast<float>(place % Columns),
             -TopSpace - size.y / 2 - (size.y + Space) * static_cast<float>(place / Columns)});
        contents.emplace_back(cell);
    }
    for (std::size_t i = 0; i < contents.size(); ++i) {
        contents[i]->GetNode().SetActive(i < info.Items.size());
        if (i < info.Items.size())
            contents[i]->ShowData(info.Items[i]);
    }
    SetSizeByInfo();
}

void PuzzleLoopResultDetailItemContent::SetSizeByInfo()
{
    const float height = rewardItemContentPrefab->GetNode().Size().y;
    // Lines beyond the first: 10 items give 9 / 10 = 0, 11 give 1. The cast to int comes before
    // the subtraction, as an unsigned 0 - 1 would wrap; an empty play keeps the height of one
    // line.
    const int rows = std::max(static_cast<int>(info.Items.size()) - 1, 0) / Columns;
    SetSize(
        {GetNode().Size().x, height + TopSpace + BottomSpace + (height + Space) * static_cast<float>(rows)});
}

// The window

Task<> PuzzleLoopResultPopup::Open(PuzzleDrops drops)
{
    okButton->OnClick.Set(Bind(this, &PuzzleLoopResultPopup::CurtainCallBack));
    totalToggle->Onclick = Bind(this, [this](bool) { SetLayout(true); });
    detailToggle->Onclick = Bind(this, [this](bool) { SetLayout(false); });
    totalItemContentLoop->Init(CreateTotalRewardList(drops));
    detailItemContentLoop->Init(CreateDetailRewardList(drops));
    SetLayout(true);
    OpenWindow().Forget();
    return closed.GetTask();
}

void PuzzleLoopResultPopup::SetLayout(bool isTotal)
{
    totalItemContentLoop->GetNode().SetActive(isTotal);
    detailItemContentLoop->GetNode().SetActive(!isTotal);
}

Task<> PuzzleLoopResultPopup::Close()
{
    // Whoever awaits `Open` goes on only if `Leave` reports true.
    if (co_await Leave())
        closed.TrySetResult();
}

} // namespace k7n::Puzzle
