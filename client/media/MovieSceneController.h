#pragma once

#include "client/frame/SceneLoader.h"
#include "engine/movie/MovieSurface.h"
#include "engine/ui/Button.h"

namespace k7n {

class IGameManager;

/// Shows one opening movie on the whole screen, without its sound, and goes on to the title.
class MovieSceneController : public engine::Component
{
    COMPONENT(MovieSceneController)

public:
    void PlayOpeningMovie(bool isSkippable);
    void OnClickMovieEndButton();

protected:
    void Start() override;

private:
    Task<> Run();
    Task<> SetUpVideoPlayer();
    void MoveToNextScene();

    Ref<engine::MovieSurface> vp;
    Ref<engine::Button> endButton;
    Inject<ISceneLoader> sceneLoader;
    Inject<IGameManager> gameManager;
    bool canSkip = true;
    bool isLeaving = false; ///< The title comes once.
};

} // namespace k7n
