#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/SingletonComponent.h"
#include "client/frame/packs/Plays.h"
#include "engine/core/Container.h"
#include "game/puzzle/rules/Play.h"
#include "schema/master/PuzzleStages.h"

#include <stdexcept>

namespace engine {
class Image;
}

namespace k7n {
class ICardUtil;
class ITable;
class IUserData;
} // namespace k7n

namespace k7n::Puzzle {

class AutoSelectController;
class BoardLayer;
class BoardView;
class PuzzleMusic;
class PuzzleParticles;
class ScorePanel;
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
    /// Until the music runs.
    Task<> StartPuzzle();

    void Pause();
    void Unpause(bool restartBgm);
    bool IsPaused = false;

    bool isAuto = false;
    bool isLoop = false;
    void ChangeAutoMode(bool value);

    k7n::Puzzle::PuzzleCategory PuzzleCategory = k7n::Puzzle::PuzzleCategory::Normal;
    bool IsCoinStage = false;

    /// None for stages outside of the puzzle maps.
    const MstPuzzleStage* GetMstPuzzleStage() const;
    CardAttributeCode GetStageAttribute() const;
    std::string GetStageBackgroundName() const;
    void PlayPuzzleSE(std::string_view seName);

    Own<Play> play;

    /// The play is over; the screen may go.
    Delegate<void(bool isClear)> leavePuzzleSceneAction;

protected:
    void LateUpdate() override;
    void OnAppPause(bool paused) override;
    void OnDestroy() override;

private:
    // PuzzleManagerInit.cpp
    void ChooseCategory();
    bool IsPieceDarkMode() const;
    Play::Setup MakeSetup(PieceInfos pieces) const;
    int OldHighScore() const;
    Task<> LoadPictures(const PieceInfos& pieces);
    Task<> LoadBackground();
    void ShowPlay();

    void StartBeat();
    void FinishPuzzle();
    Task<> End(bool isClear);

    PuzzleSceneDataPack& Pack() const { return sceneDataPack->GetData<PuzzleSceneDataPack>(); }
    const PuzzlePrototype::StageInfo& StageInfo() const { return *Pack().stageData->StageInfo; }

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ICardUtil> cardUtil;
    Own<SceneDataPack> sceneDataPack;

    Ref<StageController> stageController;
    Ref<SelectionController> selectionController;
    Ref<SeekBarView> seekBarView;
    Ref<PuzzleParticles> particles;
    Ref<ScorePanel> scorePanel;
    Ref<TargetPanel> targetPanel;
    Ref<SessionBar> sessionBar;
    Ref<engine::Image> backgroundImage;
    std::vector<Ref<BoardLayer>> layers; ///< Back to front, as `BoardView::Layers` has them.

    Own<AutoSelectController> autoSelectController;
    Ref<BoardView> boardView;
    Ref<PuzzleMusic> music;
};

} // namespace k7n::Puzzle
