#pragma once

#include "client/frame/IconData.h"
#include "client/ui/lists/MultiSizeList.h"
#include "engine/draw/Canvas.h"

namespace engine {
class Label;
}

namespace k7n {
class ItemContent;
class ITextUtil;
} // namespace k7n

/// What plays on the reel have brought.
namespace k7n::Spin {

class RewardItemContent : public LoopContentBase<Own<RewardItemData>>
{
    COMPONENT(RewardItemContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData(const Own<RewardItemData>& item);

private:
    Ref<ItemContent> itemContent;
};

/// Items that come in one after another, once they are called.
class SpinResultItemContentLoop : public ContentLoopVertical<Own<RewardItemData>>
{
    COMPONENT(SpinResultItemContentLoop)

public:
    void RefreshInfoList(std::vector<Own<RewardItemData>> infos) override;
    /// Starts it. Cancelled, all are there at once.
    void ShowResultItemProcess(CancellationToken token);

protected:
    void ContentSetInfo(Content& item, const Own<RewardItemData>& info) override
    {
        static_cast<RewardItemContent&>(item).ShowData(info);
    }

private:
    static Task<> Reveal(Ref<LoopContent> item, int delay, CancellationToken token);
};

class SpinLoopResultTotalItemContentLoop : public ContentLoopVertical<Own<RewardItemData>>
{
    COMPONENT(SpinLoopResultTotalItemContentLoop)

protected:
    void ContentSetInfo(Content& item, const Own<RewardItemData>& info) override
    {
        static_cast<RewardItemContent&>(item).ShowData(info);
    }
};

/// One of several plays in a row.
struct SpinPartialResultData
{
    int LoopCount = 0; ///< From 1.
    std::vector<Own<RewardItemData>> DropItemData;
};

class SpinPartialResultContent : public MultiSizeLoopContentBase<SpinPartialResultData>
{
    COMPONENT(SpinPartialResultContent)

public:
    void ShowData();
    void SetSizeByInfo() override;

private:
    static constexpr int HorizontalCount = 6;
    static constexpr float Space = 20;

    Inject<ITextUtil> textUtil;
    Ref<engine::Label> loopCountText;
    Ref<RewardItemContent> rewardItemContentPrefab;
    Ref<engine::Node> dropItemParent;
    std::vector<Ref<RewardItemContent>> contentPrefabs;
};

class SpinPartialResultContentLoop
    : public ShowingList<MultiSizeContentLoopVertical<SpinPartialResultData>, SpinPartialResultContent>
{
    COMPONENT(SpinPartialResultContentLoop)
};

/// What all plays have brought together, in the order in which each item came first.
std::vector<Own<RewardItemData>> TotalOf(const std::vector<std::vector<Own<RewardItemData>>>& plays);

} // namespace k7n::Spin
