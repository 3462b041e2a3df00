#pragma once

#include "client/ui/PopUp.h"
#include "client/ui/lists/MultiSizeList.h"
#include "game/puzzle/menu/PuzzleLoopResultItemContent.h"
#include "schema/messages/Puzzle.h"

#include <span>

namespace engine {
class Label;
}

namespace k7n {
class SimpleToggle;
}

namespace k7n::Puzzle {

/// The rewards of one play of a loop.
struct PuzzlePartialResultData
{
    std::uint32_t LoopCount = 0; ///< 1 for the first play.
    std::vector<PuzzleLoopResultItemData> Items;
};

using PuzzleDrops = std::span<const engine::Shared<PuzzleRewardDropInfo>>;
/// What a loop has brought: rewards that come only once, those of events, all others.
/// Equal ones are added up.
std::vector<PuzzleLoopResultItemData> CreateTotalRewardList(PuzzleDrops drops);
std::vector<PuzzlePartialResultData> CreateDetailRewardList(PuzzleDrops drops);

class PuzzleLoopResultTotalItemContent final : public LoopContentBase<PuzzleLoopResultItemData>
{
    COMPONENT(PuzzleLoopResultTotalItemContent)

public:
    Ref<PuzzleLoopResultItemContent> itemContent;
};

class PuzzleLoopResultTotalItemContentLoop final : public ContentLoopVertical<PuzzleLoopResultItemData>
{
    COMPONENT(PuzzleLoopResultTotalItemContentLoop)

protected:
    void ContentSetInfo(Content& item, const PuzzleLoopResultItemData& info) override
    {
        static_cast<PuzzleLoopResultTotalItemContent&>(item).itemContent->ShowData(info);
    }
    void Build() override;
};

class PuzzleLoopResultDetailItemContent final : public MultiSizeLoopContentBase<PuzzlePartialResultData>
{
    COMPONENT(PuzzleLoopResultDetailItemContent)

public:
    void ShowData();
    void SetSizeByInfo() override;

private:
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> loopCountText;
    Ref<engine::Node> line;
    Ref<PuzzleLoopResultItemContent> rewardItemContentPrefab;
    Ref<engine::Node> dropItemParent;
    std::vector<Ref<PuzzleLoopResultItemContent>> contents; ///< Those that aren't needed are hidden.
};

class PuzzleLoopResultDetailItemContentLoop final
    : public ShowingList<MultiSizeContentLoopVertical<PuzzlePartialResultData>,
                         PuzzleLoopResultDetailItemContent>
{
    COMPONENT(PuzzleLoopResultDetailItemContentLoop)
};

/// What a loop of plays has brought, altogether or play by play.
class PuzzleLoopResultPopup : public PopUpBase
{
    COMPONENT(PuzzleLoopResultPopup)

public:
    /// Ends when it is closed.
    Task<> Open(PuzzleDrops drops);
    void CurtainCallBack() override { Close().Forget(); }

private:
    void SetLayout(bool isTotal);
    Task<> Close();

    Ref<SimpleToggle> totalToggle;
    Ref<SimpleToggle> detailToggle;
    Ref<PuzzleLoopResultTotalItemContentLoop> totalItemContentLoop;
    Ref<PuzzleLoopResultDetailItemContentLoop> detailItemContentLoop;
    Ref<MainButton> okButton;
    engine::CompletionSource<> closed;
};

} // namespace k7n::Puzzle
