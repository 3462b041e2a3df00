#pragma once

#include "client/frame/packs/Spin.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "game/spin/SpinFever.h"
#include "game/spin/SpinScreen.h"

namespace k7n {
class AudioManager;
class IApiManager;
class IGameManager;
class ILoginUtil;
class IParamUtil;
class IResultUtil;
class ISceneLoader;
class ITable;
class IUserData;
struct MstConstant;
struct MstSpinFilm;
struct SpinClearOutParam;
} // namespace k7n

namespace k7n::Spin {

/// Plays films turn by turn. What there is to win was drawn before the first one; the player's stops choose
/// among it.
///
/// All that was done is noted on the device at once, so that a play that is cut off goes on where it was.
class SpinSceneModel : public Model
{
public:
    static constexpr std::string_view AutoKey = "spin_auto_state";
    static constexpr std::string_view SpeedUpKey = "spin_speed_up_state";

    Ref<SpinScreen> screen;

    void Initialize() override {}
    void AfterBind() override;

    // What the player does.
    /// Stops the reel, once it runs.
    void SwitchIsPlayReel();
    /// Keeps the picture of this turn, once.
    void TakeSnap();
    void SetDirectingStartTime();
    void SetIsAuto(bool value);
    void SetIsLoop(bool value) { SwitchLoop(value); }
    void OnSaveSpeedUpState(bool value);
    void SpinGiveUpAPI(Delegate<void()> afterApi);
    void OpenSpinSelectScene() { Leave().Forget(); }

    // Plays in a row.
    /// Shows what they have brought so far, and goes on when it was seen; at once when there is nothing.
    void LoadSpinLoopResultScene(Delegate<void()> afterResult);
    void OnCloseLoopResult();
    void RestartSpinGame() { Restart().Forget(); }

    bool IsAuto() const { return isAuto; }
    bool IsLoop() const { return isLoop; }
    bool IsSpeedUp() const { return isSpeedUp; }
    float DirectingSpeed() const { return isSpeedUp ? 1.5F : 1; }
    const SpinFever& Fever() const { return fever; }

protected:
    void OnDestroy() override { game.Cancel(); }

private:
    using Hits = engine::List<engine::Shared<SpinSelectResult>>;

    /// The play as it stands. Who comes back to this screen finds it so.
    SpinSceneDataPack& Play() { return sceneDataPack->GetData<SpinSceneDataPack>(); }
    const MstConstant& Constants() const;
    int MaxTurn() const;
    int AdditionalFeverGauge(const MstSpinFilm& film) const;
    int StopFilmCountAtAutoStop() const { return isSpeedUp ? 1 : 2; }

    void SwitchAuto(bool value);
    void SwitchLoop(bool value);
    void ShowSwitches() { screen->ShowSwitches(isAuto, isLoop, isSpeedUp); }
    void PlayMusic();

    Task<> Start();
    Task<> PlayGame();
    Task<> MainGameProcess(CancellationToken token);
    Task<> PlayTurn(CancellationToken token);
    /// Whatever goes wrong with something that is only seen, or breaks it off, the play goes on.
    Task<> Shown(Task<> effect);

    void OnTurnStart();
    std::vector<FilmData> GenerateFilmData();
    Task<> PlayReel(CancellationToken token);
    Task<> AutoStopReel(CancellationToken token);
    void UpdateHitFilmIdList();
    Task<> PlayDirecting();
    Task<> Flash(const MstSpinSnapshot* snapshot, float wait, CancellationToken token);
    Task<> OnTurnFinish();
    Task<> OnTurnFinishInFeverGauge();

    void SaveSpinIntermediateDataBeforeTurnEnd();
    static void SaveSpinIntermediateData(const SpinIntermediateData& record);
    static void DeleteSpinIntermediateData();

    void NoteWhatWasBefore();
    Task<> SpinClearAPI();
    Task<> LeaveUnreported();
    void LoadSpinResultScene(const SpinClearOutParam& result);
    Task<> Restart();
    Task<> Leave();

    Inject<IApiManager> apiManager;
    Inject<IGameManager> gameManager;
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IParamUtil> paramUtil;
    Inject<IResultUtil> resultUtil;
    Inject<ILoginUtil> loginUtil;
    Inject<ISceneLoader> sceneLoader;
    Inject<ISceneLoaderManager> sceneLoaderManager;
    Inject<AudioManager> audio;

    SpinFever fever;
    SpinResultSceneDataPack results; ///< As things stood before the end of the play.
    engine::CancellationSource game;

    // The turn.
    Reel reel;
    RareConfirmedDirectingType announced{};
    FilmData hitFilmData;
    engine::Shared<SpinSelectResult> hitFilmSelectResult;
    bool isPlayReel = false;
    bool hasMoved = false; ///< Since the turn began: from then on a touch stops it.
    bool isAutoStopping = false;
    bool isDirecting = false;
    double directingStartTime = 0;
    float directingSpeed = 1;

    // Switches.
    bool isAuto = false;
    bool isLoop = false;
    bool isSpeedUp = false;
    std::vector<DropItems> totalDropItems; ///< Of the plays in a row.
    Delegate<void()> afterLoopResult;
    bool isSending = false; ///< A call that ends this play or begins the next one.
};

} // namespace k7n::Spin
