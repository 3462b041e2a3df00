#pragma once

#include "client/frame/Mvp.h"

namespace engine {
class Label;
class Scene;
} // namespace engine

namespace k7n {

class IRestartUtil;
class MainButton;
class SceneLoaderManager;

/// Stands in for a screen that isn't there yet: it says its name, and leads back.
class PlaceholderSceneView : public View
{
    COMPONENT(PlaceholderSceneView)

public:
    engine::Delegate<void()> Close;

    void Initialize() override;
    void SetShow(bool value) override;
    void Refresh() override { SetShow(true); }

private:
    Ref<engine::Label> titleText;
    Ref<MainButton> closeButton;
    Ref<engine::Node> content;
};

class PlaceholderSceneModel : public Model
{
public:
    void Initialize() override {}
    /// Goes on as the real screen would at its end. False when that is the screen below.
    bool GoOn();
    /// The screen below is there again.
    void AfterReturn();

private:
    Inject<IRestartUtil> restartUtil;
};

class PlaceholderScenePresenter : public Presenter<PlaceholderSceneView, PlaceholderSceneModel>
{
public:
    explicit PlaceholderScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override
    {
        view->Close = Bind(this, [this] { Close().Forget(); });
    }

private:
    Task<> Close();
};

class PlaceholderSceneLifeTimeScope
    : public MVPLifetimeScope<PlaceholderScenePresenter, PlaceholderSceneModel, PlaceholderSceneView>
{
    COMPONENT(PlaceholderSceneLifeTimeScope)
};

/// Builds a scene from its file, or a placeholder where there is none.
void BuildSceneOrPlaceholder(engine::Scene& scene);

} // namespace k7n
