/*
 * Declares the result screen of one play and the state it keeps between its steps. The view owns
 * the windows, the timed pauses and the cancel source; the model owns the reasons for ending a row
 * and the flags that tell how far the steps have got. They talk through the public delegates,
 * which the presenter fills in, and both work on one SpinResultSceneDataPack, so a change of
 * IsLoopContinue on either side counts for the other.
 */
#pragma once

#include "client/frame/packs/Spin.h"
#include "client/spinui/LobbyScreen.h"
#include "client/spinui/SnapList.h"
#include "game/spinlobby/ResultItems.h"
#include "game/spinlobby/SpinCharaPanel.h"

namespace k7n {
class AudioManager;
class IGameManager;
class ILoginUtil;
class IParamUtil;
class IResultUtil;
class IStoryUtil;
class PopUpContainer;
class SceneLoaderManager;
} // namespace k7n

/// What a play has brought: first for the cards and their characters, then for the player.
namespace k7n::Spin {

/// Why plays in a row end here. Several may hold; the first counts.
struct LoopEnd
{
    bool isStaminaZero = false;
    bool isRankUp = false;
    bool isStoryLvUpToMax = false;
    bool isFinishOnDebugMenu = false;
    // Being explicit, it works in if (loopEnd) but keeps a LoopEnd from slipping into arithmetic
    // or an int parameter.
    explicit operator bool() const
    {
        return isStaminaZero || isRankUp || isStoryLvUpToMax || isFinishOnDebugMenu;
    }
    LoopResultSceneLayoutType Layout() const;
};

class SpinResultSceneModel : public Model
{
public:
    Delegate<void(bool)> SetButtonActiveAction;
    Delegate<void(bool)> SetTouchBlockAction;
    Delegate<void(bool isLoopContinue)> OnOpenSpinReusltAction;

    void Initialize() override {}
    void AfterBind() override;

    void LoadSpinLoopResultScene(LoopResultSceneLayoutType layoutType, Delegate<void()> afterClose);
    // Ends the row and shows the buttons before it runs the delegate that was given to
    // LoadSpinLoopResultScene.
    void OnCloseLoopResult();
    /// What comes after every play: a new rank, and new stories.
    void LoadResultProcess(bool isAuto);
    // Callback of LoadResultProcess, and the one place from which a row goes on to its next play.
    void OnFinishResultProcess();
    void LoadSpinSnapPreviewScene(const KeptSnap& snap);
    void LoadSpinAlbumTerminalScene();
    void ReturnSpinSelectScene();

private:
    SpinResultSceneDataPack& Pack() { return sceneDataPack->GetData<SpinResultSceneDataPack>(); }
    LoopEnd FindLoopEnd();
    Task<> ReturnSpinScene();
    bool BeginLeaving();
    void RemoveSpinSe();

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IGameManager> gameManager;
    Inject<ICardUtil> cardUtil;
    Inject<IParamUtil> paramUtil;
    Inject<IStoryUtil> storyUtil;
    Inject<ISpinUtil> spinUtil;
    Inject<IResultUtil> resultUtil;
    Inject<ILoginUtil> loginUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<ISceneLoader> sceneLoader;
    Inject<AudioManager> audio;

    // Filled in AfterBind; isStaminaZero alone is worked out again in OnFinishResultProcess.
    LoopEnd loopEnd;
    bool isFinishResultProcess = false;
    // Holds the answer of CheckNewStory, so at the end of a row it can be true before the story
    // scene has been opened.
    bool isOpenedStoryUnlockScene = false;
    bool isLeaving = false;
    Delegate<void()> afterCloseLoopResult;
};

class SpinResultSceneView : public View
{
    // REGISTER_COMPONENT in the .cpp lists the Ref fields below by name, so a field renamed here
    // has to be renamed there too.
    COMPONENT(SpinResultSceneView)

public:
    Delegate<void(LoopResultSceneLayoutType, Delegate<void()>)> LoadSpinLoopResultSceneAction;
    Delegate<void(const KeptSnap&)> LoadSpinSnapPreviewSceneAction;
    Delegate<void()> LoadSpinAlbumTerminalSceneAction;
    Delegate<void(bool)> LoadResultProcessAction;
    Delegate<void()> ReturnSpinSelectSceneAction;

    void Initialize() override;
    void AfterBind() override;
    void SetButtonActive(bool value);
    void SetTouchBlock(bool value) { coverImage->SetActive(value); }
    void OnOpenSpinReuslt(bool isLoopContinue);

protected:
    void OnDestroy() override;

private:
    static constexpr float IncreaseStoryExpDuration = 1;
    static constexpr int ResultSkipDuration = 2000; ///< Milliseconds, for each of the screen's own pauses.

    void InitCharaPanels();
    void InitUserParam();
    void SetLoop(bool value);
    void IncleaseCharaExp();
    Task<> Opened(bool isLoopContinue);
    // The caller brings the token because the two ways here end differently: GoOn passes the
    // screen's own, AutoResultProcess the one that stopping the row cancels.
    void ShowUserResult(CancellationToken token);
    Task<> GoOn();
    Task<> AutoResultProcess();
    void AskToStopLoop();
    Task<> PlayResultVoice(CancellationToken token);

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IParamUtil> paramUtil;
    Inject<AudioManager> audio;

    Ref<DefaultCanvasFadeController> charaResultWindow;
    Ref<DefaultCanvasFadeController> userResultWindow;
    std::vector<Ref<SpinCharaPanel>> spinCharaPanels;
    Ref<MainButton> characterResultOkBtn;
    Ref<MainButton> userResultOkBtn;
    Ref<MainButton> albumButton;
    Ref<MainButton> loopStopButton;
    Ref<engine::Node> coverImage; ///< Lies over all but the button that stops plays in a row.
    Ref<engine::Label> coinText;
    Ref<engine::Label> additionCoinText;
    Ref<engine::Label> expText;
    Ref<engine::Label> rankText;
    Ref<engine::Node> rankExpFillArea;
    Ref<engine::Node> noDropItemTag;
    Ref<engine::Node> noSnapTag;
    Ref<engine::Node> loopLabel;
    Ref<KeptSnapContentLoop> spinResultSnapContentLoop;
    Ref<SpinResultItemContentLoop> spinResultItemContentLoop;
    Ref<PopUpContainer> popUpContainer;

    // Points into sceneDataPack and is null until Initialize, so no method that reads it may run
    // earlier.
    SpinResultSceneDataPack* dataPack = nullptr;
    // Full width of rankExpFillArea, measured before the bar is first narrowed.
    float maxRankExpWidth = 0;
    engine::CancellationSource ctsAtLoopCancel;
    bool isAutoProcess = false; ///< Only then it can be stopped.
};

class SpinResultScenePresenter : public Presenter<SpinResultSceneView, SpinResultSceneModel>,
                                 public ILoopResultOpener
{
public:
    explicit SpinResultScenePresenter(Container& scope) : Presenter(scope) {}
    // Through ILoopResultOpener the caller can report the closing without knowing this presenter's
    // type.
    void OnCloseLoopResult() override { model->OnCloseLoopResult(); }

protected:
    void BindToModel() override;
    void BindToView() override;
};

class SpinResultSceneLifeTimeScope
    : public MVPLifetimeScope<SpinResultScenePresenter, SpinResultSceneModel, SpinResultSceneView>
{
    COMPONENT(SpinResultSceneLifeTimeScope)
};

} // namespace k7n::Spin
