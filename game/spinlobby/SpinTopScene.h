/*
 * Declares the entrance screen of the mode as model, view and presenter, joined by a lifetime
 * scope. The view knows nothing of the model: it calls its three delegates, which the presenter
 * fills in BindToView. Other screens reach the reels through ISpinTopScenePresenter, whose
 * SetBgParent is passed on to the view.
 */
#pragma once

#include "client/frame/packs/Spin.h"
#include "client/spinui/LobbyScreen.h"

namespace engine {
class Image;
}

namespace k7n {
class AudioManager;
class IGameManager;
class IRestartUtil;
class HistoryBackButton;
class ITutorialUtil;
class MainButton;
class PopUpContainer;
class SceneLoaderManager;
} // namespace k7n

/// From the lobby to the reel: who acts, in which clothes, and what came of it.
namespace k7n::Spin {

/// Plays the lobby's music; what plays already goes on.
Task<> PlaySpinMusic(Ref<AudioManager> audio, std::string cue);

class SpinTopSceneModel : public LobbyModel
{
public:
    void Initialize() override {}
    void AfterBind() override;
    void OpenSpinSelectScene();
    void OpenSpinAlbumTerminalScene();

private:
    // A coroutine of its own, because AfterBind can't wait for the curtain or the report.
    Task<> Start();
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<IGameManager> gameManager;
    Inject<IRestartUtil> restartUtil;
};

class SpinTopSceneView : public LobbyView
{
    COMPONENT(SpinTopSceneView)

public:
    Delegate<void()> OpenSpinSelectSceneAction;
    Delegate<void()> OpenSpinAlbumTerminalSceneAction;
    Delegate<void()> ReturnSceneAction;

    void Initialize() override;
    void AfterBind() override;
    void SetShow(bool value) override;
    void Refresh() override;
    // Moves the reels under the given node, or makes them there if none exist.
    void SetBgParent(engine::Node* parent);

protected:
    void OnDestroy() override;
    bool IsHideUI() const override { return dataPack->IsHideUI; }
    void KeepIsHideUI(bool value) override { dataPack->IsHideUI = value; }
    // Brings the reels home, under this screen's own parent.
    void SetBg() override { SetBgParent(bgParent); }

private:
    void ShowLock();
    void SetButtonEnable(bool enable);
    Task<> OnClickButton(Ref<MainButton> button, Delegate<void()> action);
    Task<> PlayButtonAnimation(engine::Node& button);

    Inject<ITutorialUtil> tutorialUtil;
    Inject<AudioManager> audio;

    Ref<HistoryBackButton> returnButton;
    Ref<MainButton> spinAlbumButton;
    Ref<MainButton> spinSelectButton;
    Ref<engine::Image> charaImage;
    // May be empty; charaImage then keeps the sprite it has.
    std::vector<std::string> charaImages; ///< Pictures of the cast, of whom one is there.
    Ref<PopUpContainer> popUpContainer;
    Ref<engine::Node> bgCanvasObj;
    // Set in Initialize, which must run before IsHideUI or KeepIsHideUI is called.
    SpinTopSceneDataPack* dataPack = nullptr;
    // Held by OnClickButton from the tap until its action has been called.
    bool isTransitioning = false;
};

class SpinTopScenePresenter : public Presenter<SpinTopSceneView, SpinTopSceneModel>,
                              public ISpinTopScenePresenter
{
public:
    explicit SpinTopScenePresenter(Container& scope) : Presenter(scope) {}
    void SetBgParent(engine::Node* parent) override { view->SetBgParent(parent); }

protected:
    // Empty, since the model reports nothing back to the view.
    void BindToModel() override {}
    void BindToView() override;
};

class SpinTopSceneLifeTimeScope
    : public MVPLifetimeScope<SpinTopScenePresenter, SpinTopSceneModel, SpinTopSceneView>
{
    COMPONENT(SpinTopSceneLifeTimeScope)
};

} // namespace k7n::Spin
