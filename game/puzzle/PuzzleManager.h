#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/SingletonComponent.h"
#include "client/frame/packs/Plays.h"
#include "engine/core/Container.h"
#include "game/puzzle/rules/play/Play.h"
#include "schema/master/PuzzleStages.h"

#include <stdexcept>

namespace engine {
class Image;
}

namespace k7n {
class AudioManager;
class IApiManager;
class ICardUtil;
class ICharacterUtil;
class ICostumeUtil;
class IErrorManager;
class IEventUtil;
class IMissionUtil;
class IParamUtil;
class IPuzzleMapUtil;
class ITable;
class ITutorialUtil;
class IUserData;
class MainButton;
class SceneLoaderManager;
} // namespace k7n

namespace k7n::Puzzle {

class AutoSelectController;
class BoardLayer;
class BoardView;
class CounterTexts;
class PuzzleCoinStageUIAdjuster;
class PuzzleHud;
class PuzzleMenuController;
class PuzzleMusic;
class PuzzleParticles;
class PuzzlePuppetCharacter;
class StoryPuzzleController;
class TutorialPuzzleController;
enum class LoopFinishType : std::int32_t;
struct PuzzleResultAnimationInfo;
class ResultMaker;
class ScorePanel;
class ScreenAnimationController;
class SeekBarView;
class SelectionController;
class SessionBar;
class StageController;
class TargetPanel;

enum class PuzzleCategory : std::int32_t
{
    Normal = 0,
    Story = 1,
    Tutorial = 2,
    Debug = 3
};

/// A stage that can't be played. The message says why, for the log.
class BadStage : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// Leads the player through one play: makes the rules' `Play` of what the screen was opened with, shows it,
/// plays its music, and brings it to its end. Whatever belongs to the rules stands in `rules/`.
class PuzzleManager final : public SingletonComponent<PuzzleManager>, public engine::ILateUpdate
{
    COMPONENT(PuzzleManager)

public:
    PuzzleManager();
    ~PuzzleManager() override;

    /// Everything is loaded and stands ready when it ends. Throws `BadStage`.
    Task<> Init(Own<SceneDataPack> arguments);
    Task<> TellOfBadStage();
    Task<> ShowInitialTutorialSlides();
    /// Until the music runs.
    Task<> StartPuzzle();
    /// Leads through the first puzzle of all; other plays need no leading.
    Task<> PlayTutorial();

    void Pause();
    void Unpause(bool restartBgm);
    bool IsPaused = false;

    // The board plays by itself: in this play, or in one after another until something stops them. One mode
    // takes the place of the other.

    bool isAuto = false;
    bool isLoop = false;
    void ChangeAutoMode(bool value);
    void StartLoopMode(bool useSameItems);
    /// Ends when the player has seen what the loop has brought.
    Task<> ChangeLoopMode(bool value);
    Task<> ForceFinishLoopMode(LoopFinishType type);

    /// The play stands still until the player goes on, or gives up.
    Task<> OpenPauseMenu();

    // The ways out of a play. Each of them is gone once.

    /// The same stage with the same team, on a fresh screen.
    Task<> PlayAgain();
    bool CheckStaminaIsEnough() const;
    void LeavePuzzleScene(bool isClear);

    k7n::Puzzle::PuzzleCategory PuzzleCategory = k7n::Puzzle::PuzzleCategory::Normal;
    bool IsCoinStage = false;

    /// None for stages outside of the puzzle maps.
    const MstPuzzleStage* GetMstPuzzleStage() const;
    /// None but for the puzzles of stories.
    const MstPuzzleStoryStage* GetMstPuzzleStoryStage() const;
    CardAttributeCode GetStageAttribute() const;
    std::string GetStageBackgroundName() const;
    void PlayPuzzleSE(std::string_view seName);

    Own<Play> play;

    // What the screen's model does.

    /// The play is over; the screen may go.
    Delegate<void(bool isClear)> leavePuzzleSceneAction;
    /// Offers to follow those who have lent their cards, and leaves.
    Delegate<void(Delegate<void()> onClose)> followAction;
    Delegate<bool()> CheckDateIsChangedFunc;

protected:
    void LateUpdate() override;
    void OnAppPause(bool paused) override;
    void OnDestroy() override;

private:
    // PuzzleManagerInit.cpp
    void ChooseCategory();
    Task<> LoadStories();
    bool IsPieceDarkMode() const;
    Play::Setup MakeSetup(PieceInfos pieces) const;
    Task<> LoadResources(const PieceInfos& pieces);
    void SwitchTone();
    Task<> LoadBackground();
    void ShowPlay();
    void ShowSkills();

    void ApplyModes();
    void ShowMenuButtons();
    Task<> AskForLoop();
    Task<> AskToEndLoop();
    Task<> ShowGimmickTutorials();

    // PuzzleManagerEnd.cpp
    void FinishPuzzle();
    /// Shows a fault and leaves, so that nobody is left on a dead screen.
    Task<> Guard(Task<> way);
    Task<> CompletePuzzle(bool isLoopChapter);
    Task<> FailPuzzle(GameOverType type);
    Task<> EndTutorial();
    Task<bool> ReportClear();
    Task<bool> TellClear();
    Task<bool> CallPuzzleClearAPI();
    void AfterPuzzleClearAPI(const PuzzleClearOutParam& outParam);
    void ChangeCostumeMissionCompleteAPI();
    Task<> WaitForEndOfStory();
    Task<> WaitForEndOfMusic();
    void BindResult(PuzzleResultAnimationInfo& info);
    Task<> ShowResult(Own<PuzzleResultAnimationInfo> info);
    Task<> AskToPlayAgain();
    Own<PuzzleMap::PuzzleMapStageData> SidesOf(const PuzzleStageData& played) const;
    Task<> OpenPuzzleMapAchievementScene(Delegate<void()> closeCallback, bool withAnimation);
    /// False when the play is over already.
    bool BreakOff();
    /// Tells the game server.
    Task<bool> GiveUp();
    Task<> Retire();
    Task<> Retry();
    void PuzzleEnd(bool isClear);
    void StopSounds();

    // PuzzleManagerAgain.cpp
    Task<bool> ChooseSupportCard();
    Task<bool> CallPuzzleStartAPI();
    void DropMissingBoostItems();
    void LoadSamePuzzleStage();

    PuzzleSceneDataPack& Pack() const { return sceneDataPack->GetData<PuzzleSceneDataPack>(); }
    const PuzzlePrototype::StageInfo& StageInfo() const { return *Pack().stageData->StageInfo; }

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ICardUtil> cardUtil;
    Inject<IApiManager> apiManager;
    Inject<ICharacterUtil> characterUtil;
    Inject<ICostumeUtil> costumeUtil;
    Inject<IErrorManager> errorManager;
    Inject<IEventUtil> eventUtil;
    Inject<IMissionUtil> missionUtil;
    Inject<IParamUtil> paramUtil;
    Inject<IPuzzleMapUtil> puzzleMapUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<AudioManager> audio;
    Own<SceneDataPack> sceneDataPack;

    Ref<StageController> stageController;
    Ref<SelectionController> selectionController;
    Ref<SeekBarView> seekBarView;
    Ref<PuzzleParticles> particles;
    Ref<ScorePanel> scorePanel;
    Ref<TargetPanel> targetPanel;
    Ref<SessionBar> sessionBar;
    Ref<PuzzleCoinStageUIAdjuster> coinStageUIAdjuster;
    Ref<PuzzleHud> puzzleHud;
    Ref<CounterTexts> counterTexts;
    Ref<engine::Image> backgroundImage;
    Ref<engine::Image> backgroundFlare;       ///< The same once more: its lights flare with the beat.
    Ref<engine::Node> dimmer;                 ///< For dark pieces.
    std::vector<Ref<engine::Node>> playParts; ///< Whatever needs a play.
    Ref<PuzzlePuppetCharacter> puppetCharacter;
    Ref<ScreenAnimationController> screenAnimationController;
    Ref<engine::Node> resultParent;
    Ref<engine::Node> autoLabel; ///< While the board plays by itself.
    Ref<MainButton> pauseButton;
    Ref<MainButton> autoButton;
    Ref<MainButton> loopButton;
    Ref<MainButton> loopOffButton; ///< On the result, which covers the other buttons.
    Ref<PuzzleMenuController> puzzleMenuController;
    Ref<StoryPuzzleController> storyPuzzleController;
    Ref<TutorialPuzzleController> tutorialPuzzleController;
    std::vector<Ref<BoardLayer>> layers; ///< Back to front, as `BoardView::Layers` has them.

    Own<AutoSelectController> autoSelectController;
    Ref<BoardView> boardView;
    Ref<PuzzleMusic> music;

    int oldHighScore = 0;
    float countDownSeconds = 0;
    bool isEventPuzzleStage = false; ///< Of an event's own map.
    bool isCompleting = false;
    bool hasFailed = false;
    bool isDecided = false;                            ///< To play again.
    engine::Shared<k7n::PuzzleStageInfo> oldStageInfo; ///< The player's record before this play.
    Own<ResultMaker> resultMaker;
};

} // namespace k7n::Puzzle
