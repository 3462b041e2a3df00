/*
 * Turns what happens in a play into pictures and sounds, and hands the player's touches back
 * through delegates. The calls inherited from SpinScreen drive it. A turn's calls build on each
 * other: ShowTurnStartMotions clears the last hit and starts the reel, HitFilmMotion shows the
 * film, ShowRareCutIn covers it, and ShowMiniCharaDirecting plays the scene, which
 * CloseMiniCharaDirecting ends behind a cover. The nodes are shared between these steps, so each
 * step also puts away what an earlier one left on.
 */
#pragma once

#include "client/spinsets/SpinMiniCharaDirectingPlayer.h"
#include "client/ui/Curtains.h"
#include "client/ui/MainButton.h"
#include "client/ui/PopUp.h"
#include "client/ui/SimpleToggle.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/TouchArea.h"
#include "game/spin/ReelController.h"
#include "game/spin/SpinScreen.h"

namespace k7n {
// A name is enough here, as the class holds these types only inside Inject and Ref.
class AudioManager;
class IUserData;
} // namespace k7n

namespace k7n::Spin {

class SpinPauseMenu;

/// Where a finger stops the reel: as it comes down, for a tap would be too late.
class ReelStopArea : public engine::TouchArea, public engine::IPointerDown
{
    COMPONENT(ReelStopArea, engine::TouchArea)

public:
    Delegate<void()> onTouch;
    void OnPointerDown(engine::PointerEvent&) override { onTouch(); }
};

/// Small characters side by side, over the whole picture.
struct CharaCutIn
{
    Ref<engine::Animator> animator;
    // Addressed by fixed positions up to 5 in FillCutIn, so a cut-in for five characters needs six
    // slots, each with a node "Picture" somewhere below it.
    std::vector<Ref<engine::Node>> slots;
    FIELDS(animator, slots)
};
/// One for each size of pictures.
struct ScopeImage
{
    // Compared with a snapshot's SnapshotScale to find the nearest picture; the frame is then
    // stretched to the exact size.
    int Size = 0;
    Ref<engine::Animator> Animator;
    FIELDS(Size, Animator)
};

class SpinSceneView : public SpinScreen
{
    COMPONENT(SpinSceneView)

public:
    // What the player does.
    Delegate<void()> SwitchIsPlayReelAction;
    Delegate<void()> TakeSnapAction;
    // Called when the scene opens, right after the snap gauge has been filled again.
    Delegate<void()> SetDirectingStartTimeAction;
    Delegate<void(bool)> SetIsAutoAction;
    Delegate<void(bool)> SetIsLoopAction;
    Delegate<void(bool)> OnSaveSpeedUpStateAction;
    Delegate<void(Delegate<void()>)> LoadSpinLoopResultSceneAction;
    Delegate<void(Delegate<void()>)> SpinGiveUpAPIAction;
    Delegate<void()> OpenSpinSelectSceneAction;

    void Initialize() override;
    void AfterBind() override;

    void InitTurnText(int turn) override;
    Task<> SetTurnText(int turn) override;
    void InitDropItemCountText(int count) override;
    void SetDropItemCountText(int count) override;
    void ShowSwitches(bool isAuto, bool isLoop, bool isSpeedUp) override;
    void SetInteractablePlayButton(bool isInteractable) override;

    Task<> ShowSpinStartMotions() override;
    Task<> ShowFinishCutIn() override;
    Task<> ShowTransitionCurtain(bool isShow) override;
    void HideUiCanvas() override;
    Task<bool> AskToReportAgain() override;

    void SetupReel(const Reel& reel) override { reelController->SetupReel(reel); }
    void ShowReel(const Reel& reel) override { reelController->ShowReel(reel); }
    // Also called by HitFilmMotion, which replaces the turn's background by one that fits the
    // film.
    void SetBg(RareConfirmedDirectingType type) override;
    void ShowTurnStartMotions(RareConfirmedDirectingType type) override;
    void ShowHitEffect() override;
    // Ends after the film's motion and, at normal speed, a short pause.
    Task<> HitFilmMotion(const FilmData& hit, bool isSpeedUp) override;
    Task<> ShowRareCutIn(std::vector<CharacterId> charaIds, FilmRarityCode filmRarityCode,
                         float speed) override;
    // Turns both cut-ins off. ShowRareCutIn leaves its own active when it ends, so this has to put
    // it away.
    void SetupCharacterCutIn() override;

    // The lists come by value because they are moved on into the player of the scene.
    Task<> ShowMiniCharaDirecting(SpinSetId setId, std::vector<CharacterId> itemDropCharaList,
                                  StoryExps storyExpDict, float speed) override;
    // Returns at once, while the cover is still fading in; the scene itself is closed only after
    // that.
    void CloseMiniCharaDirecting() override;
    void DecreaseSnapGauge(float duration) override;
    Task<> PlaySnapshotFlashDirecting(const MstSpinSnapshot& snapshot, float preFlash, float postFlash,
                                      float speed) override;

    void SetFeverUi(bool isFever) override;
    void UpdateFeverGaugeOutFever(int gauge, int maxGauge, bool isAnimation) override;
    void UpdateFeverGaugeInFever(int remaining, int max, bool isAnimation, float speed) override;
    Task<> ShowFeverStartCutIn() override;
    Task<> ShowFeverContinuesCutIn(float speed) override;
    Task<> ShowFeverFinishCutIn() override;

private:
    void PlaySE(std::string_view cue) const;
    void SetMenuButtonEnable(bool isEnabled);
    Task<> ShowUiCanvasFadeAnimation();
    Task<> PlayCutInAnimator(Ref<engine::Animator> animator, std::string state);
    void ShowTicks(int count);
    Task<> RefillFeverGauge(float speed);
    // Takes away the glow of a hit but leaves the frame and the reel as they are.
    void HideHitEffect();
    // Goes further than HideHitEffect: the hit frame and the reel disappear as well.
    void HideFilmAtBeforeGame();

    // Menus.
    void OnClickAutoToggle(bool isOn);
    void OnClickLoopToggle(bool isOn);
    void OpenSpinPauseMenu();
    void OpenSpinGiveUpMenu();
    void OpenSpinLoopStartMenu();
    void OpenSpinLoopFinishMenu();
    Delegate<void()> GoOn();

    // The small characters.
    void OnOpenMiniCharaDirecting();
    // Switches the button by its own show and hide calls. Whether its node is active at all is
    // decided apart from this, when a scene opens and closes.
    void SetSnapButtonEnable(bool isEnabled);
    // Holds the waiting part of CloseMiniCharaDirecting, which is a plain call and can't wait
    // itself.
    Task<> CloseDirecting();
    // Loads and places the pictures before the cut-in is seen. Characters beyond the fifth are
    // left out.
    Task<> FillCutIn(const CharaCutIn& cutIn, std::vector<CharacterId> charaIds);

    Inject<IUserData> userData;
    Inject<AudioManager> audio;

    Ref<k7n::PopUpContainer> popUpContainer;
    Ref<DefaultCanvasFadeController> uiCanvasFadeController;
    Ref<ReelStopArea> playButton; ///< All over the screen.
    Ref<SimpleToggle> autoToggle;
    Ref<SimpleToggle> speedUpToggle;
    Ref<SimpleToggle> loopToggle;
    Ref<MainButton> pauseButton;
    Ref<SpinPauseMenu> pauseMenu;

    Ref<engine::Node> usualTurnFeverGaugeUi;
    Ref<engine::Node> feverTurnFeverGaugeUi;
    Ref<engine::Label> usualTurnText;
    Ref<engine::Label> feverTurnText;
    Ref<engine::Image> feverGaugeImageOutFever;
    Ref<engine::Image> feverGaugeImageInFever;
    Ref<engine::Node> ticks;
    Ref<engine::Label> itemCountText;
    Ref<engine::Node> dropItemIcon;

    Ref<ReelController> reelController;
    // The position in each of these three lists is the number of a RareConfirmedDirectingType, so
    // their order must follow that type.
    std::vector<Ref<engine::Node>> bgPatterns;           ///< For each of what a turn lets hope for,
    std::vector<Ref<engine::Node>> bgOnScreenPatterns;   ///< on the cover, too, which comes after a scene,
    std::vector<Ref<engine::Animator>> spinTapAnimators; ///< and its prompt.
    Ref<engine::Animator> spinHitFrameAnimator;
    // Lit by ShowHitEffect whatever the film is, whereas the two below depend on its rarity.
    Ref<engine::Node> hitEffect;
    Ref<engine::Node> hitREffect;
    Ref<engine::Node> hitSREffect;
    // Serves every rarity other than SR.
    CharaCutIn charaCutInR;
    CharaCutIn charaCutInSR;

    Ref<SpinMiniCharaDirectingPlayer> spinMiniCharaDirectingPlayer;
    Ref<MainButton> snapButton;
    Ref<engine::Image> snapGauge;
    // Scaled and raised together with the stage, so that a snapshot's position means the same
    // place on both.
    Ref<engine::Node> scopes; ///< Has the stage's measures.
    // Needs no order, since the nearest size is searched for. When it is empty, a snapshot shows
    // no frame and makes no sound.
    std::vector<ScopeImage> scopeImageList;
    Ref<engine::CanvasGroup> bgOnScreenCanvasGroup;
    Ref<engine::Animator> spinTransitionCurtain;

    Ref<engine::Animator> spinFeverAnimator;
    Ref<engine::Animator> spinFeverContinuesAnimator;
    Ref<engine::Animator> spinFeverFinishAnimator;
    Ref<engine::Animator> spinFeverFrameAnimator;
    Ref<engine::Graphic> feverFrame;
    bool isFeverShown = false;
};

} // namespace k7n::Spin
