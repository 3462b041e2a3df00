/*
 * Lets other screens open the team screen's windows through an interface, without knowing the
 * window classes. The caller supplies the pop-up stack, so each window opens on the caller's own
 * screen, and nothing is remembered between calls.
 */
#include "client/frame/services/Teams.h"

#include "client/frame/Feature.h"
#include "client/ui/GimmickTutorialListPopUp.h"
#include "game/teams/TeamPopUps.h"
#include "schema/ITable.h"
#include "schema/files/Stage.h"
#include "schema/master/PuzzleStages.h"
#include "schema/master/Stories.h"

namespace k7n::TeamSetting {

/// The windows of the team screen, for those who put teams together elsewhere.
class TeamWindows : public ITeamWindows
{
public:
    void OpenSumParamDetails(PopUpContainer& stack, const Cards& cards, const k7n::StageData& stage) override
    {
        stack.CreatePopup<TeamSelectSumParamDetails>()->Open(cards, AttributeOf(stage));
    }
    void OpenCombination(PopUpContainer& stack, std::vector<CombinationContentData> content,
                         Delegate<void(CardData&)> onLongClick) override
    {
        stack.CreatePopup<TeamSelectCombination>()->Open(content, std::move(onLongClick));
    }
    void OpenGimmickTutorials(PopUpContainer& stack, const k7n::StageData& stage) override
    {
        // A stage without a file has no tutorials to look up, so no window opens.
        if (stage.StageInfo)
            stack.CreatePopup<GimmickTutorialListPopUp>()
                ->Open(stageUtil->GetStageGimmickTutorialList(*stage.StageInfo, {}, false))
                .Forget();
    }

private:
    // Puzzle and story stages keep their attribute in different tables, so the real type of the
    // stage decides where to look. A missing row gives All instead of an error.
    CardAttributeCode AttributeOf(const k7n::StageData& stage) const
    {
        if (const auto* puzzle = dynamic_cast<const PuzzleStageData*>(&stage)) {
            const MstPuzzleStage* row = FindStage(*table, *puzzle);
            return row ? row->CardAttributeCode : CardAttributeCode::All;
        }
        // For any other type of stage this is null, the row stays null as well, and the result is
        // All.
        const auto* story = dynamic_cast<const StoryStageData*>(&stage);
        const MstPuzzleStoryStage* row =
            story
                ? table->MstPuzzleStoryStageTable
                      ->TryFindByStoryTypeCodeAndStoryTargetBaseIdAndStoryTargetChapterIdAndStoryTargetSectionNo(
                          story->StoryTypeCode, story->StoryTargetBaseId, story->StoryTargetChapterId,
                          story->StoryTargetSectionNo)
                : nullptr;
        return row ? row->CardAttributeCode : CardAttributeCode::All;
    }

    Inject<ITable> table;
    Inject<IStageUtil> stageUtil;
};

// Registered under the interface with a single lifetime, which suits a class that holds only
// injected services.
static const Feature Teams([](engine::Container& container) {
    container.Register<TeamWindows, ITeamWindows>(engine::Lifetime::Single);
});

} // namespace k7n::TeamSetting
