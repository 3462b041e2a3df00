#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/packs/Bonuses.h"

namespace engine {
class Graphic;
class RawImage;
} // namespace engine

namespace k7n {
class ISceneLoader;
class ITable;
class SceneLoaderManager;
} // namespace k7n

/// The bonuses of a login, one after another over the home screen, on a black ground of their own.
namespace k7n::Home {

/// What a bonus screen tells those before and after it.
class ILoginBonusSequence
{
public:
    using FadeOut = Delegate<Task<>()>;

    virtual ~ILoginBonusSequence() = default;
    /// The screen is about to appear: the one before it may go.
    virtual void PreLoginBonusFadeOut() = 0;
    /// The player is done with the screen. It stays until the next one comes, and then fades out that way.
    virtual void OpenNextLoginBonus(FadeOut preLoginBonusFadeOut) = 0;
};
/// None while no bonuses are shown.
ILoginBonusSequence* FindLoginBonusSequence(ISceneLoader& loader);

class LoginBonusSceneModel : public Model
{
public:
    static constexpr float BackgroundFadeTime = 1.0F / 3;

    Delegate<Task<>(float)> OnFadeInBlackBackground;
    Delegate<Task<>(float)> OnFadeOutBlackBackground;
    Delegate<Task<>()> OnKeepPicture;
    Delegate<Task<>(float)> OnFadeOutPicture;

    void Initialize() override {}
    void AfterBind() override;

    void PreLoginBonusFadeOut();
    void OpenNextLoginBonus(ILoginBonusSequence::FadeOut value);

private:
    LoginBonusSceneDataPack& Pack() { return sceneDataPack->GetData<LoginBonusSceneDataPack>(); }
    Task<> Run();
    Task<> ShowSpecials();
    /// Ends when the player is done with the screen, or when it couldn't be opened.
    Task<> Show(std::string scene, std::function<void()> open);
    Task<> CoverAll();
    Task<> Close();

    Inject<ITable> table;
    Inject<ISceneLoader> sceneLoader;
    Inject<SceneLoaderManager> sceneLoaderManager;
    ILoginBonusSequence::FadeOut preLoginBonusFadeOut;
    std::vector<std::string> openScenes;
    bool isReported = false;
};

class LoginBonusSceneView : public View
{
    COMPONENT(LoginBonusSceneView)

public:
    void Initialize() override {}
    Task<> FadeBlackBackground(float alpha, float seconds);
    /// What is seen now, for as long as the next bonus isn't there.
    Task<> KeepPicture();
    Task<> FadeOutPicture(float seconds);

private:
    Ref<engine::Graphic> blackBackground;
    Ref<engine::RawImage> lastPicture;
};

class LoginBonusScenePresenter : public Presenter<LoginBonusSceneView, LoginBonusSceneModel>,
                                 public ILoginBonusSequence
{
public:
    explicit LoginBonusScenePresenter(Container& scope) : Presenter(scope) {}
    void PreLoginBonusFadeOut() override { model->PreLoginBonusFadeOut(); }
    void OpenNextLoginBonus(FadeOut value) override { model->OpenNextLoginBonus(std::move(value)); }

protected:
    void BindToModel() override;
    void BindToView() override {}
};

class LoginBonusSceneLifeTimeScope
    : public MVPLifetimeScope<LoginBonusScenePresenter, LoginBonusSceneModel, LoginBonusSceneView>
{
    COMPONENT(LoginBonusSceneLifeTimeScope)
};

} // namespace k7n::Home
