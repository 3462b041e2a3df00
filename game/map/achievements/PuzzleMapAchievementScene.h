/*
 * Declares the screen that lists a puzzle stage's goals side by side, opens the reward behind a
 * goal and plays the steps that follow a finished game. Data goes one way: once everything is
 * bound, the model takes its pack from the scene data and calls its delegate, which the presenter
 * has tied to the view. The view then keeps the stage, the chosen side and that side's stage info
 * as state shared by its methods. The steps that wait are Task coroutines, so other input can
 * arrive between them.
 */
#pragma once

#include "client/frame/IconData.h"
#include "client/frame/packs/Puzzle.h"
#include "client/ui/PopUp.h"
#include "schema/messages/Puzzle.h"

namespace engine {
class CanvasGroup;
class Label;
} // namespace engine

namespace k7n {
class IErrorManager;
class IMusicUtil;
class IPuzzleMapUtil;
class IStageUtil;
class ITable;
class ITextUtil;
class IUserData;
} // namespace k7n

/// What a stage rewards: ranks, combos, and what else it asks for. After a play it celebrates what is new.
namespace k7n::PuzzleMap {

class PuzzleAchievementTile;
// A forward declaration is enough here, because the view takes this type by reference; code that
// fills one in needs the full definition.
struct PuzzleAchievementConditionData;
class SideToggle;

class PuzzleMapAchievementSceneModel : public Model
{
public:
    // Filled by the presenter's BindToModel, which has to happen before AfterBind calls it.
    Delegate<void(const PuzzleMapAchievementSceneDataPack&)> SetPuzzleMapStageData;

    void Initialize() override {}
    void AfterBind() override
    {
        Model::AfterBind();
        // Fetched here and not in Initialize, because the delegate leads to the view and that path
        // exists only after binding.
        SetPuzzleMapStageData(sceneDataPack->GetData<PuzzleMapAchievementSceneDataPack>());
    }
};

class PuzzleMapAchievementSceneView : public PopUpBase
{
    COMPONENT(PuzzleMapAchievementSceneView)

public:
    void Initialize() override;
    void SetPuzzleMapStageData(const PuzzleMapAchievementSceneDataPack& pack);
    void CurtainCallBack() override;

private:
    using Achievements = Own<PuzzleAchievementData>;

    void SetSides(const PuzzleMapStageData& data);
    void MarkSide();
    Task<> ToggleClick(PuzzleType selected);
    void OpenPuzzleTypeLockCondition(PuzzleType type);
    /// By the player's own record, or by another one.
    Task<Achievements> GetPuzzleAchievementData(PuzzleType type, const PuzzleStageInfo* record);
    Task<> ShowSide(PuzzleType type);
    void InitPuzzleStageData(const PuzzleAchievementData& data);
    // Goals and record come in separately, so the same tiles can be filled from the player's own
    // record or from another one.
    void SetScoreRanks(const PuzzleAchievementData& data, const PuzzleStageInfo& record);
    void SetMaxComboRanks(const PuzzleAchievementData& data, const PuzzleStageInfo& record);
    void SetExtraAchivement(const PuzzleAchievementData& data, const PuzzleStageInfo& record);
    void OpenPuzzleAchievementReward(DirectRewardGroupId group,
                                     const PuzzleAchievementConditionData& condition);

    // After a play.
    Task<> SetResultPuzzleStageInfo();
    // Both records are references, and a coroutine doesn't copy what they refer to: the caller has
    // to keep them alive until the task ends.
    Task<> PuzzleAchievementClearAnimetion(const PuzzleStageInfo& actual, const PuzzleStageInfo& result);
    Task<> OpenRewardReceiveLayout();
    void Close();
    void GoBack();

    Inject<IErrorManager> errorManager;
    Inject<IMusicUtil> musicUtil;
    Inject<IPuzzleMapUtil> puzzleMapUtil;
    Inject<IStageUtil> stageUtil;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<IUserData> userData;

    Ref<PopUpContainer> popUpContainer;
    Ref<engine::CanvasGroup> achievementCg; ///< The window with all that there is to reach.
    Ref<engine::Node> rewardReceiveTransform;
    Ref<engine::Label> musicNameText;
    std::vector<Ref<SideToggle>> sideToggles; ///< A to D.
    std::vector<Ref<PuzzleAchievementTile>> scoreRanksToggle;
    std::vector<Ref<PuzzleAchievementTile>> maxComboRanksToggle;
    std::vector<Ref<PuzzleAchievementTile>> extraAchivementsToggle;
    Ref<MainButton> closeBtn;

    Own<PuzzleMapStageData> stage;
    PuzzleType puzzleType{};
    engine::Shared<PuzzlePrototype::StageInfo> stageInfo; ///< Of the side that is shown.
    int wishes = 0; ///< A side that comes late, after the player has gone on, is not shown.
    bool isAnimationPlaying = false;
    bool acceptCurtainTap = true;
};

class PuzzleMapAchievementScenePresenter
    : public Presenter<PuzzleMapAchievementSceneView, PuzzleMapAchievementSceneModel>
{
public:
    explicit PuzzleMapAchievementScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        // The model knows the delegate's signature and not the view, so a change to the view
        // method's parameters has to be made in the delegate too.
        model->SetPuzzleMapStageData = Bind(view, &PuzzleMapAchievementSceneView::SetPuzzleMapStageData);
    }
    void BindToView() override {}
};

class PuzzleMapAchievementSceneLifeTimeScope
    : public MVPLifetimeScope<PuzzleMapAchievementScenePresenter, PuzzleMapAchievementSceneModel,
                              PuzzleMapAchievementSceneView>
{
    COMPONENT(PuzzleMapAchievementSceneLifeTimeScope)
};

} // namespace k7n::PuzzleMap
