#pragma once

#include "client/frame/packs/Puzzle.h"
#include "client/ui/lists/PageList.h"
#include "engine/draw/Image.h"

namespace engine {
class Label;
}

namespace k7n {
class IMusicUtil;
class IPuzzleMapUtil;
class ITable;
class IVibrationUtil;
class MainButton;
class TextScroll;
} // namespace k7n

namespace k7n::PuzzleMap {

using Stage = Own<PuzzleMapStageData>;

/// A stage by its song.
class PuzzleMapStageContent : public LoopContentBase<Stage>
{
    COMPONENT(PuzzleMapStageContent)

public:
    void Init(const Callbacks& actions) override;
    void ShowData();
    void ShowSelected();

private:
    void ShowAttribute();

    Inject<ITable> table;
    Inject<IMusicUtil> musicUtil;
    Inject<IPuzzleMapUtil> puzzleMapUtil;
    Ref<engine::Node> selectedObj;
    Ref<engine::Node> unselectedObj;
    Ref<engine::Image> selectedAttributeIcon;
    Ref<engine::Image> unselectedAttributeIcon;
    std::vector<Own<engine::Sprite>> attributeSprite; ///< By `CardAttributeCode`.
    Ref<TextScroll> selectedStageNameText;
    Ref<engine::Label> unselectedStageNameText;
    Ref<engine::Label> artistNameText;
    Ref<MainButton> stageSelectBtn;
    Ref<engine::Node> personalSongLabel;
};

/// The stages of a map, in a list that leans back: each stands a little further to the side. Those of an
/// event may have a page of their own.
class PuzzleMapStageContentsLoop : public ShowingList<PageContentLoopVertical<Stage>, PuzzleMapStageContent>
{
    COMPONENT(PuzzleMapStageContentsLoop)

public:
    using Base = PageContentLoopVertical<Stage>;

    /// `onSelect` is told when the list has come to rest on a stage, and when that is tapped again.
    void Init(std::vector<Stage> stages, Delegate<void(const Stage&)> onSelect);
    /// Shows this stage at once, on whichever page it is.
    Task<> SetPuzzleStageNo(PuzzleStageNo no);

protected:
    void AdjustOneContent(LoopContent& item) override;
    void OnChangePage() override;
    void OnChangePageFinished() override;

private:
    const MstPuzzleStage* RowOf(const PuzzleMapStageData& stage) const;
    std::uint32_t PageOf(const PuzzleMapStageData& stage) const;
    void ShowStagePage(std::uint32_t page);
    void ChangeBtn_OnClick();
    void Mark(int entry);

    Inject<ITable> table;
    Inject<IVibrationUtil> vibrationUtil;
    Ref<MainButton> changeBtn; ///< Names the kind of the page that it leads to.
    Ref<engine::Node> normalObj;
    Ref<engine::Node> eventObj;
    float lean = 0.375F; ///< To the left, for each unit downwards.

    std::vector<Stage> allStages;
    std::vector<std::uint32_t> pages;
    std::size_t currentStagePageIndex = 0;
    Delegate<void(const Stage&)> onPuzzleMapStageSelect;
    bool isAlreadySetInitialStage = false;
};

} // namespace k7n::PuzzleMap
