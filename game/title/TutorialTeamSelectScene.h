/*
 * Declares a scene made of a model, a view, a presenter and the scope that ties the three
 * together. The model takes its input from a data pack and opens the team selection; the view only
 * loads its background.
 */
#pragma once

#include "client/frame/CardData.h"
#include "client/frame/StageData.h"

namespace engine {
class Image;
}

namespace k7n {
class IBackgroundUtil;
class SceneLoaderManager;
} // namespace k7n

/// The team screen of a story, on a background of its own.
namespace k7n::Tutorial {

// Has to be in place before the model is initialized, which reads it and passes both parts on.
struct TutorialTeamSelectSceneDataPack
{
    Own<SupportCardData> supportCardData;
    Own<StoryStageData> storyStageData;
};

class TutorialTeamSelectSceneModel : public Model
{
public:
    void Initialize() override;

private:
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class TutorialTeamSelectSceneView : public View
{
    COMPONENT(TutorialTeamSelectSceneView)

public:
    // Doesn't wait for the picture, so the view is initialized before its background is there.
    void Initialize() override { ShowBackground().Forget(); }

private:
    Task<> ShowBackground();

    Inject<IBackgroundUtil> backgroundUtil;
    Ref<engine::Image> backgroundImage;
    BackgroundId defaultBackgroundDetailId{1};
};

class TutorialTeamSelectScenePresenter
    : public Presenter<TutorialTeamSelectSceneView, TutorialTeamSelectSceneModel>
{
public:
    explicit TutorialTeamSelectScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    // Both bindings are empty because the model and the view do their work in `Initialize` and
    // exchange nothing.
    void BindToModel() override {}
    void BindToView() override {}
};

class TutorialTeamSelectSceneLifeTimeScope
    : public MVPLifetimeScope<TutorialTeamSelectScenePresenter, TutorialTeamSelectSceneModel,
                              TutorialTeamSelectSceneView>
{
    COMPONENT(TutorialTeamSelectSceneLifeTimeScope)
};

} // namespace k7n::Tutorial
