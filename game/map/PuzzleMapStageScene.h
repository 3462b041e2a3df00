/*
 * Declares the screen that lists the stages of one map, split into a model, a view and the
 * presenter that ties their delegates together. The model decides what is shown and in which
 * order, and awaits the view through delegates that return tasks. The view reports back through
 * its own delegates when the player wants to go elsewhere. Both read one scene data pack, which
 * also remembers whether the UI is hidden and whether the first fade-in has been played. Inside
 * the view, a chosen stage leads to a chosen side and that to puzzleStageData, and a newer choice
 * cancels the loads of the older one.
 */
#pragma once

#include "client/frame/packs/Puzzle.h"
#include "client/ui/LatePicture.h"
#include "game/map/StageList.h"

namespace k7n {
class AudioManager;
class AudioSpectrumVisualizer;
class DefaultCanvasFadeController;
class ICampaignUtil;
class ICardUtil;
class ICharacterUtil;
class IEventUtil;
class IGameInfo;
class IMovieManager;
class IResultUtil;
class IStageUtil;
class IStoryUtil;
class ITutorialUtil;
class IUserData;
class LabelReturnButton;
class PopUpContainer;
class SceneLoaderManager;
struct MstPuzzleMap;
struct MstPuzzleStage;
namespace Event {
struct EventData;
}
namespace Home {
class HomeInfoBar;
}
} // namespace k7n

namespace k7n::PuzzleMap {

class PuzzleMapStageDetails;
class PuzzleMapStageEventStaminaInfo;
class PuzzleMapStageHighScore;
class SideToggle;

/// The stages of a map. What is new there is told when it opens.
class PuzzleMapStageSceneModel : public Model
{
public:
    // The opening awaits these in turn: the map, the list, then whatever is new and the fade-in.
    // The presenter has to bind them before AfterBind starts that sequence.
    Delegate<Task<>(const MstPuzzleMap&)> OnShowMap;
    Delegate<Task<>(std::vector<Stage>, PuzzleStageNo, PuzzleType)> OnOpenPuzzleMapStageList;
    Delegate<Task<>(PuzzleStageNo, PuzzleType)> OnSetPuzzleStageNo;
    Delegate<Task<>(MusicId)> OnTellPersonalSong;
    Delegate<Task<>(const PuzzleStageInfo&)> OnTellCoinStage;
    Delegate<Task<>()> OnPlayCoinStageUnlockAnimation;
    // True if a song or a coin stage was announced first; the view then leaves out its initial
    // delay.
    Delegate<Task<>(bool isPlayedUnlockPopUp)> OnFadeIn;

    // The opening starts in AfterBind instead, as it needs the delegates above.
    void Initialize() override {}
    Task<> LoadSceneResource() override;
    void AfterBind() override;

    void OpenPuzzleMapAchievementScene(Stage stage, PuzzleType side);
    Task<> OpenSupportCardSelectScene(Own<PuzzleStageData> stage);
    void OpenEventHome();

private:
    PuzzleMapStageSceneDataPack& Pack() { return sceneDataPack->GetData<PuzzleMapStageSceneDataPack>(); }
    // Leaves out stages without an open side, so each listed stage has at least one entry in
    // PuzzleTypeList. The view relies on that when it falls back to the first side.
    std::vector<Stage> ListStages();
    Task<> InitPuzzleStageList(std::vector<Stage> stages);
    Task<> InitStageListDirecting();
    // These three return whether there was something to tell. The first two results decide how the
    // fade-in runs; the third is not used.
    Task<bool> InitPersonalSongUnlockPopUp();
    Task<bool> InitCoinStageUnlockPopUp();
    Task<bool> InitStoryUnlockPopUp();

    Inject<IGameInfo> gameInfo;
    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IPuzzleMapUtil> puzzleMapUtil;
    Inject<IStoryUtil> storyUtil;
    Inject<IResultUtil> resultUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

/// Tells of taps on a button that is greyed out.
class GreyTap : public engine::Component, public engine::IPointerClick
{
    COMPONENT(GreyTap)

public:
    Delegate<void()> onTap;
    void OnPointerClick(engine::PointerEvent& event) override;
};

// Holds one chosen stage and one of its sides, and redraws buttons, score and details from them.
// The list reports the stage, the toggles report the side, and both paths end in SetPuzzleType.
class PuzzleMapStageSceneView : public View
{
    COMPONENT(PuzzleMapStageSceneView)

public:
    Delegate<void(Stage, PuzzleType)> OpenPuzzleMapAchievement;
    Delegate<Task<>(Own<PuzzleStageData>)> PlayPuzzleStageData;
    Delegate<void()> OnTransToEventHome;

    void Initialize() override;
    /// The screen above has closed.
    void Refresh() override { SetShowUi(true); }
    // PlayStage hides the UI and so sets IsHidding, and FadeIn shows nothing while it is set.
    // Clearing it once the puzzle starts lets a later fade-in with this pack run normally.
    void OnPlayPuzzle() { Pack().IsHidding = false; }

    Task<> ShowMap(const MstPuzzleMap& map);
    Task<> OpenPuzzleMapStageList(std::vector<Stage> stages, PuzzleStageNo no, PuzzleType side);
    Task<> SetPuzzleStageNo(PuzzleStageNo no, PuzzleType side);
    Task<> FadeIn(bool isPlayedUnlockPopUp);
    Task<> TellPersonalSong(MusicId music);
    Task<> TellCoinStage(const PuzzleStageInfo& stage);
    Task<> PlayCoinStageUnlockAnimation();

protected:
    void OnRectChanged() override;

private:
    PuzzleMapStageSceneDataPack& Pack() { return sceneDataPack->GetData<PuzzleMapStageSceneDataPack>(); }
    void SetUpButtons();
    void ShowCharacter(CharacterId id);
    void ShowEvent(EventId id);
    Task<> ShowEventCharacter(EventId id);
    void SetColor(const engine::Color& ground, const engine::Color& spectrum);
    Task<> SetVideoBackground(CharacterId id);
    void PlaceMovie();
    // Also writes IsHidding to the pack, so the state outlasts the call and FadeIn can honour it.
    void SetShowUi(bool value);

    // The chosen stage, and one of its sides.
    void PuzzleStageDataOnSelected(const Stage& stage);
    // Needs a selected stage, whose numbers it copies into the new puzzleStageData.
    void SetPuzzleType(PuzzleType side);
    Task<> InitPuzzleStageData(CancellationToken token);
    void ShowStage();
    // Null if the table has no row for the chosen side; callers have to check.
    const MstPuzzleStage* Row() const;
    Own<Event::EventData> EventOfMap() const;
    bool HasEventStamina() const;
    Task<> ShowEventStamina(CancellationToken token);
    Task<> InitCoolTimeText();

    void PlayBGM();
    Task<> PlayMusic(MusicPuzzleStageId music, CancellationToken token);

    void OpenAchievement();
    Task<> PlayStage();
    Task<> BackBtn_OnClick();

    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<IStageUtil> stageUtil;
    Inject<IMusicUtil> musicUtil;
    Inject<IPuzzleMapUtil> puzzleMapUtil;
    Inject<IEventUtil> eventUtil;
    Inject<ICampaignUtil> campaignUtil;
    Inject<IMovieManager> movieManager;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<ICharacterUtil> characterUtil;
    Inject<ICardUtil> cardUtil;
    Inject<AudioManager> audio;

    Ref<PuzzleMapStageHighScore> highScore;
    Ref<PuzzleMapStageDetails> details;
    Ref<PuzzleMapStageEventStaminaInfo> eventStaminaInfo;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController; ///< All but the ground.
    Ref<engine::Node> puzzleMapStageRectTransform;                ///< The panel that opens from a line.
    Ref<PuzzleMapStageContentsLoop> puzzleMapStageContentsLoop;
    Ref<engine::Node> movieTransform;
    Ref<engine::Image> backgroundImage;
    Ref<engine::Image> eventCharacterImage;
    Ref<AudioSpectrumVisualizer> audioSpectrumVisualizer;
    Ref<engine::Label> sideText;
    std::vector<Ref<SideToggle>> sideToggles; ///< A to D.
    Ref<Home::HomeInfoBar> homeInfoBar;
    Ref<engine::Graphic> gradientImage;
    Ref<MainButton> achivementBtn;
    Ref<MainButton> startBtn;
    Ref<MainButton> eventBtn;
    Ref<MainButton> campaignBtn;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<engine::Node> coolTimeArea;
    Ref<engine::Label> coolTimeText;
    Ref<k7n::PopUpContainer> popUpContainer;

    // Set by the list's callback, not by the methods that ask the list to move.
    Stage selected;
    // Kept when the stage changes, as long as the new stage offers this side too.
    PuzzleType selectedPuzzleType = PuzzleType::A;
    Own<PuzzleStageData> puzzleStageData; ///< The chosen side, with its file once that is there.
    bool isFileMissing = false;           ///< To choose the stage again is to try again.
    // While set, PlayBGM does nothing, so the announcement's music is not replaced by that of the
    // stage.
    bool isCoinStageUnlockDirecting = false;
    CharacterId filmed{}; ///< None on an event's map.
    LatePicture background;
    LatePicture eventCharacter;
    engine::CancellationSource loading; ///< Of the chosen side.
    // Renewed whenever other music is to start and cancelled on leaving, so a slow load can't
    // start its music late.
    engine::CancellationSource music;
};

// Besides binding, it passes the start of a puzzle on to the view, which others reach through the
// interface.
class PuzzleMapStageScenePresenter : public Presenter<PuzzleMapStageSceneView, PuzzleMapStageSceneModel>,
                                     public IPuzzleMapStageScenePresenter
{
public:
    explicit PuzzleMapStageScenePresenter(Container& scope) : Presenter(scope) {}
    void OnPlayPuzzle() override { view->OnPlayPuzzle(); }

protected:
    void BindToModel() override;
    void BindToView() override;
};

class PuzzleMapStageSceneLifeTimeScope
    : public MVPLifetimeScope<PuzzleMapStageScenePresenter, PuzzleMapStageSceneModel, PuzzleMapStageSceneView>
{
    COMPONENT(PuzzleMapStageSceneLifeTimeScope)

protected:
    void Configure(Container& builder) override;
};

} // namespace k7n::PuzzleMap
