/*
 * Holds the model, view, presenter and scope of the screen on which a puzzle map is picked. The
 * model gives the view its list and the map to start on, and the view calls back with the map that
 * was confirmed. Both share the scene data pack, which keeps the chosen map and the state of the
 * change between this screen and the stages. The view ties late work to the choice it was started
 * for, by way of a token.
 */
#pragma once

#include "client/frame/packs/Puzzle.h"
#include "client/models/PuppetController.h"
#include "client/ui/LatePicture.h"
#include "game/map/TerminalList.h"

namespace engine {
class Animator;
class CanvasGroup;
} // namespace engine

namespace k7n {
class AudioManager;
class IGameInfo;
class IMusicUtil;
class IPuzzleMapUtil;
class IResourceUtil;
class ITutorialUtil;
class PopUpContainer;
class PuppetCharacterPosAndScaleData;
class SceneLoaderManager;
class SwipeCurtain;
} // namespace k7n

namespace k7n::PuzzleMap {

class PuzzleMapTerminalLabelInfo;

/// Where the player chooses whose stages to play.
class PuzzleMapTerminalSceneModel : public Model
{
public:
    // This and SetTerminal must be bound before AfterBind, which calls both.
    Delegate<void(std::vector<Terminal>)> SetParsonalMapList;
    Delegate<void(PuzzleMapId)> SetTerminal;

    void Initialize() override {}
    Task<> LoadSceneResource() override;
    void AfterBind() override;
    /// Opens the stages of a map.
    Task<> SelectPuzzleMapData(PuzzleMapId id);
    void OpenExchange();

private:
    // A reference, so that what is written here is seen by the view, whose Pack() asks for the
    // same type.
    PuzzleMapTerminalSceneDataPack& Pack()
    {
        return sceneDataPack->GetData<PuzzleMapTerminalSceneDataPack>();
    }

    Inject<IGameInfo> gameInfo;
    Inject<IPuzzleMapUtil> puzzleMapUtil;
    Inject<IResourceUtil> resourceUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class PuzzleMapTerminalSceneView : public View
{
    COMPONENT(PuzzleMapTerminalSceneView)

public:
    // Gives back a task, so that OpenStages can wait for the opening and react when it fails.
    Delegate<Task<>(PuzzleMapId)> SelectPuzzleMapData;
    Delegate<void()> OpenExchange;

    void Initialize() override;
    void SetParsonalMapList(std::vector<Terminal> maps);
    void SetTerminal(PuzzleMapId id);
    /// The stages above have closed, or somebody wants to see this screen again.
    void Refresh() override;

protected:
    void OnDestroy() override;

private:
    /// The ground of a department.
    struct PuzzleTerminalBgData
    {
        CharacterGroupCode GroupCode{};
        Own<engine::Sprite> BgSprite;
        FIELDS(GroupCode, BgSprite)
    };

    PuzzleMapTerminalSceneDataPack& Pack()
    {
        return sceneDataPack->GetData<PuzzleMapTerminalSceneDataPack>();
    }
    // Null before the first choice and for an id without a row in the master data; callers have to
    // check.
    const MstPuzzleMap* Map() const;
    std::uint64_t TotalHighScore(PuzzleMapId id) const;

    // Called by the list; isNextPage only picks the direction of the swipe animation.
    void TerminalSelect(const Terminal& terminal, bool isNextPage);
    void PlaySelection(bool isNextPage);
    void ShowCharacter(CharacterId id);
    Task<> ShowEvent(EventId id, CancellationToken token);
    void ShowGround(CharacterGroupCode group);
    void ShowButton(bool isOpen);
    /// No tap on it while something moves.
    Task<> BlockOkButton(float seconds);

    Task<> GeneratePuppet(CharacterId id, CancellationToken token);
    // Must come before GeneratePuppet, as it empties the field that the next puppet goes into.
    Task<> SendPuppetAway();

    Task<> PlayBgm(CancellationToken token);
    void OkButton_OnClick();
    Task<> OpenStages();
    Task<> Leave();
    Task<> LeaveToEvent();
    void UnloackConditionButton_OnClick();
    Task<> ReturnBtn_OnClick();

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ICharacterUtil> characterUtil;
    Inject<IPuzzleMapUtil> puzzleMapUtil;
    Inject<IMusicUtil> musicUtil;
    Inject<IEventUtil> eventUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<AudioManager> audio;

    Ref<engine::Node> baseObj; ///< Hidden until there is a list.
    Ref<PuzzleMapTerminalContentsLoop> puzzleMapTerminalContentsLoop;
    Ref<PuzzleMapTerminalLabelInfo> staffInfo;
    Ref<k7n::PopUpContainer> popUpContainer;
    Ref<engine::Animator> animator;
    Ref<engine::Animator> eventTransitionAnimator;
    Ref<engine::Image> bgImage;
    std::vector<PuzzleTerminalBgData> bgData;
    Ref<engine::CanvasGroup> eventCanvasGroup;
    Ref<engine::Image> eventBackground;
    Ref<engine::Image> eventCharacterImage;
    Ref<SwipeCurtain> swipeCurtain;
    // On from the tap on okButton until Refresh, whereas blockOkButtonObj lasts for one animation.
    Ref<engine::Node> blockObj;
    Ref<engine::Graphic> charaColorUi;
    // The new puppet stands here; the leaving one is moved to puppetOutParent, so both can be on
    // screen at once.
    Ref<engine::Node> puppetInParent;
    Ref<engine::Node> puppetOutParent;
    Ref<PuppetCharacterPosAndScaleData> puppetCharacterPosAndScaleData;
    Ref<MainButton> okButton;
    Ref<MainButton> okLockedButton;
    Ref<MainButton> returnButton;
    Ref<engine::Node> blockOkButtonObj;

    // Empty until the list reports its first terminal.
    Terminal selected;
    // The default value means that no ground was shown yet, and ShowGround then skips the fade.
    CharacterGroupCode shownGroup{};
    // Null for an event, while the next puppet loads, and when none could be made.
    Ref<PuppetController> puppet;
    LatePicture eventBg;
    LatePicture eventCharacter;
    engine::CancellationSource choice; ///< What comes late for an earlier choice is dropped.
    // Apart from choice, so that a new wait for the button doesn't drop pictures or music on their
    // way.
    engine::CancellationSource block;
};

class PuzzleMapTerminalScenePresenter
    : public Presenter<PuzzleMapTerminalSceneView, PuzzleMapTerminalSceneModel>
{
public:
    explicit PuzzleMapTerminalScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class PuzzleMapTerminalSceneLifeTimeScope
    : public MVPLifetimeScope<PuzzleMapTerminalScenePresenter, PuzzleMapTerminalSceneModel,
                              PuzzleMapTerminalSceneView>
{
    COMPONENT(PuzzleMapTerminalSceneLifeTimeScope)

protected:
    void Configure(Container& builder) override;
};

} // namespace k7n::PuzzleMap
