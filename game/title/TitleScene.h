#pragma once

#include "client/frame/Mvp.h"
#include "client/ui/MainButton.h"
#include "engine/draw/Texture.h"

#include <string>
#include <vector>

namespace engine {
class CanvasGroup;
class Image;
class Label;
} // namespace engine

namespace k7n {

class AudioManager;
class DefaultCanvasFadeController;
class IAccountUtil;
class IErrorManager;
class IFrameAudio;
class IGameManager;
class IMaintenanceUtil;
class IRestartUtil;
class ITable;
class ITableDataManager;
class ITutorialUtil;
class IUserData;
class PopUpContainer;
class SceneLoaderManager;

/// Shows the title's parts one after another: the picture, the logo, and at last the call to tap.
class TitleAnimationController : public engine::Component
{
    COMPONENT(TitleAnimationController)

public:
    Task<> PlayTitleAnimation(Delegate<Task<>()> playVoice);
    void InitAlpha();
    void SetTapToStartCanvasGroupAlpha(float alpha);

private:
    static constexpr float BackgroundScaleDuration = 0.8333333F;
    static constexpr float BackgroundFadeDuration = 0.5F;
    static constexpr int WaitMilliSecondsBeforeTitleLogoFadeIn = 300;
    static constexpr float TitleLogoFadeInDuration = 0.3F;
    static constexpr int WaitMilliSecondsBeforeTapToStartFadeIn = 550;
    static constexpr float TapToStartFadeInDuration = 0.6666667F;

    Ref<engine::CanvasGroup> backgroundCanvasGroup;
    Ref<engine::CanvasGroup> titleLogoCanvasGroup;
    Ref<engine::CanvasGroup> tapToStartCanvasGroup;
    engine::Vec2 StartBackGroundScale{1.1F, 1.1F};
};

/// Lets the particles fill screens of any shape.
class TitleParticleScaler : public engine::Component
{
    COMPONENT(TitleParticleScaler, engine::Component)

protected:
    void Start() override;
};

} // namespace k7n

/// The first screen of the game. One tap leads every player to where he belongs.
namespace k7n::Title {

struct TitleSceneDataPack
{
};

/// What a screen on top of the title calls when it has brought an account to this device.
class IAccountLoginResult
{
public:
    virtual ~IAccountLoginResult() = default;
    virtual void OnSuccess() = 0;
};

/// The id by which support finds a player. It shows after a tap, and only on a device that has an account.
class TitleIdContent : public engine::Component
{
    COMPONENT(TitleIdContent)

public:
    void UpdateChange();

protected:
    void Start() override;

private:
    void Show(bool value);

    Ref<MainButton> tabBtn;
    Ref<engine::Label> idText;
    Ref<engine::Node> tabTextOnj;
    bool isShowId = false;
};

class TitleSceneModel : public Model
{
public:
    engine::Delegate<void()> APIErrorAction;

    void Initialize() override;
    Task<> LoadSceneResource() override;
    void AfterBind() override;
    void LoginApi() { Login().Forget(); }
    void OpenTitleMovie();
    /// One of the makers' screens.
    void OpenDeveloperScene(const std::string& scene);

private:
    Task<> Login();
    void OpenHomeScene();

    Inject<IAccountUtil> accountUtil;
    Inject<IErrorManager> errorManager;
    Inject<IRestartUtil> restartUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<ITableDataManager> tableDataManager;
    Inject<IUserData> userData;
};

class TitleSceneView : public View
{
    COMPONENT(TitleSceneView)

public:
    engine::Delegate<void()> LoginAPI;
    engine::Delegate<void()> PlayMovie;
    engine::Delegate<void(const std::string&)> OpenDeveloperScene;

    void Initialize() override;
    void AfterBind() override { Begin(Open()); }
    void Refresh() override;

    /// The screen takes taps again. Every road that doesn't leave it ends here.
    void ClearIsLoadingFlag();
    void AccountLoginOnSuccess();

private:
    /// A button to one of the makers' screens.
    struct DeveloperEntry
    {
        Ref<MainButton> button;
        std::string scene;
        FIELDS(button, scene)
    };

    void SetUIActive(bool value);
    Task<> Open();
    Task<> PlayIntro();
    Task<> PlayTitleVoice();
    Task<> ShowTitleArt();

    Task<> OnClickStartButton();
    Task<> TakeRoad();
    void MovieButton_OnClick();
    void OpenTitleMenu();

    // The road of a new player.
    void OpenTermsConfirmationPopUp();
    Task<> OpenUserRegister();
    Task<bool> DownloadFirstFiles();
    void OpenUserRegisterPopUp();
    void OpenUserRegisterConfirmPopUp(std::string userName, std::string heroinName);
    void ConfirmUserRegister();
    void StartTutorial();
    Task<> GoToSelectSrCard();

    Delegate<void()> Free()
    {
        return Bind(this, [this] { ClearIsLoadingFlag(); });
    }

    Inject<AudioManager> audio;
    Inject<IErrorManager> errorManager;
    Inject<IFrameAudio> frameAudio;
    Inject<IGameManager> gameManager;
    Inject<IMaintenanceUtil> maintenanceUtil;
    Inject<ITable> table;
    Inject<ITutorialUtil> tutorialUtil;

    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<engine::Node> particles;
    Ref<k7n::PopUpContainer> PopUpContainer;
    Ref<TitleAnimationController> titleAnimationController;
    Ref<engine::CanvasGroup> tapToStartCanvasGroup;
    Ref<MainButton> tapToStartButton;
    Ref<MainButton> menuButton;
    Ref<MainButton> movieButton;
    Ref<engine::Image> backgroundImage;
    std::vector<Own<engine::Sprite>> backgroundSprites;
    Ref<engine::Label> verText;
    Ref<TitleIdContent> titleIdContent;
    std::vector<DeveloperEntry> developerEntries;
    bool isLoading = true; ///< A road is taken, or the screen isn't ready: taps don't count.
};

class TitleScenePresenter : public Presenter<TitleSceneView, TitleSceneModel>, public IAccountLoginResult
{
public:
    explicit TitleScenePresenter(Container& scope) : Presenter(scope) {}
    void OnSuccess() override { view->AccountLoginOnSuccess(); }

protected:
    void BindToModel() override { model->APIErrorAction = Bind(view, &TitleSceneView::ClearIsLoadingFlag); }
    void BindToView() override
    {
        view->LoginAPI = Bind(model, &TitleSceneModel::LoginApi);
        view->PlayMovie = Bind(model, &TitleSceneModel::OpenTitleMovie);
        view->OpenDeveloperScene = Bind(model, &TitleSceneModel::OpenDeveloperScene);
    }
};

class TitleSceneLifeTimeScope : public MVPLifetimeScope<TitleScenePresenter, TitleSceneModel, TitleSceneView>
{
    COMPONENT(TitleSceneLifeTimeScope)
};

} // namespace k7n::Title
