/*
 * Shows what plays have brought: as items that fade in one by one, as a panel for each play, and
 * as a total. The fading list is first filled with hidden items and shows them only when
 * ShowResultItemProcess is called. A panel lays out its own grid and derives its height from the
 * number of items.
 */
#include "game/spinlobby/ResultItems.h"

#include "client/frame/TextUtil.h"
#include "client/ui/icons/ItemContent.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/scene/Templates.h"

#include <algorithm>

namespace k7n::Spin {

REGISTER_COMPONENT(RewardItemContent, LoopContent, itemContent)
REGISTER_COMPONENT(SpinResultItemContentLoop, BasicLoopList)
REGISTER_COMPONENT(SpinLoopResultTotalItemContentLoop, BasicLoopList)
REGISTER_COMPONENT(SpinPartialResultContent, LoopContent, loopCountText, rewardItemContentPrefab,
                   dropItemParent)
REGISTER_COMPONENT(SpinPartialResultContentLoop, MultiSizeList)

void RewardItemContent::Init(const Callbacks& /*funcList*/)
{
    itemContent->InitItemDetailType(ItemDetailType::C_Dash);
}

void RewardItemContent::ShowData(const Own<RewardItemData>& item)
{
    itemContent->SetInfo(item);
    itemContent->SetShowPossession(true);
}

// One after another

void SpinResultItemContentLoop::RefreshInfoList(std::vector<Own<RewardItemData>> infos)
{
    ContentLoopVertical<Own<RewardItemData>>::RefreshInfoList(std::move(infos));
    // Hides the items until they are called, and makes sure of the CanvasGroup that Reveal later
    // takes without a check.
    for (const auto& item : Contents())
        item->GetNode().GetOrAdd<engine::CanvasGroup>()->SetAlpha(0);
}

void SpinResultItemContentLoop::ShowResultItemProcess(CancellationToken token)
{
    int delay = 0;
    for (const auto& item : Contents()) {
        // The waits run side by side, not one after another: the items start at delays of 0, 50,
        // 100 and so on.
        Reveal(item, delay, token).Forget();
        delay += 50;
    }
}

Task<> SpinResultItemContentLoop::Reveal(Ref<LoopContent> item, int delay, CancellationToken token)
{
    engine::Node& node = item->GetNode();
    auto* group = node.Get<engine::CanvasGroup>();
    // The true place is read before the shift of 18, as both the slide and a cancelled wait have
    // to end there.
    const engine::Vec2 place = node.LocalPosition();
    node.SetLocalPosition(place - engine::Vec2{18, 0});
    group->SetAlpha(0);
    try {
        co_await engine::Delay(delay, token);
    } catch (const engine::OperationCanceled&) {
        // The item may have gone during the wait, so its node and group are touched only once the
        // reference proves alive.
        if (item) {
            node.SetLocalPosition(place);
            group->SetAlpha(1);
        }
        co_return;
    }
    if (!item)
        co_return;
    engine::Tweens::LocalMoveX(&node, place.x, 0.2F);
    engine::Tweens::Fade(group, 1, 0.2F);
}

// Several plays

void SpinPartialResultContent::SetSizeByInfo()
{
    const float height = rewardItemContentPrefab->GetNode().Size().y;
    // Counts the rows after the first: six items give 0, seven give 1. The cast to int comes
    // before the subtraction, so an empty list gives -1, raised to 0, and not a huge unsigned
    // number. It still gets the height of one row.
    const int rows = std::max(static_cast<int>(info.DropItemData.size()) - 1, 0) / HorizontalCount;
    const float head = GetNode().Size().y - dropItemParent->Size().y;
    SetSize({GetNode().Size().x, head + height + (height + Space) * static_cast<float>(rows)});
}

void SpinPartialResultContent::ShowData()
{
    const StringReplaceParam count{"{0}", std::to_string(info.LoopCount)};
    textUtil->SetLabelText(loopCountText, 40100021, std::span(&count, 1));
    // Items are made only when there are too few and are kept for later data; the loop below hides
    // those left over.
    while (contentPrefabs.size() < info.DropItemData.size()) {
        auto* item = engine::Instantiate(rewardItemContentPrefab, dropItemParent);
        item->Init({});
        contentPrefabs.emplace_back(item);
    }
    const engine::Vec2 size = rewardItemContentPrefab->GetNode().Size();
    for (std::size_t i = 0; i < contentPrefabs.size(); ++i) {
        engine::Node& node = contentPrefabs[i]->GetNode();
        node.SetActive(i < info.DropItemData.size());
        if (i >= info.DropItemData.size())
            continue;
        const auto column = static_cast<float>(i % HorizontalCount);
        const auto row = static_cast<float>(i / HorizontalCount);
        node.SetAnchors({0, 1}, {0, 1});
        // Measured from the parent's top left corner. With items of 100 by 100, item 7 is in
        // column 1 and row 1 and lands at 180, -170.
        node.SetAnchoredPosition(
            {size.x / 2 + 10 + (size.x + Space) * column, -size.y / 2 - (size.y + Space) * row});
        contentPrefabs[i]->ShowData(info.DropItemData[i]);
    }
    SetSizeByInfo();
}

std::vector<Own<RewardItemData>> TotalOf(const std::vector<std::vector<Own<RewardItemData>>>& plays)
{
    std::vector<Own<RewardItemData>> total;
    for (const auto& play : plays) {
        for (const auto& item : play) {
            const auto same =
                std::ranges::find(total, item->itemId, [](const auto& other) { return other->itemId; });
            // The sum goes into a new object, so the items of the single plays stay as they were.
            // A later play with the same id adds to that entry.
            auto& sum =
                same == total.end() ? total.emplace_back(engine::New<RewardItemData>(item->itemId)) : *same;
            sum->rewardCount += item->rewardCount;
        }
    }
    return total;
}

} // namespace k7n::Spin
