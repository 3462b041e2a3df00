/*
 * Plays the opening movie, then loads the title scene. Run opens the movie, lifts the loading
 * curtain, starts playback and waits for its end; the button can leave earlier if skipping is
 * allowed. Both ways meet in MoveToNextScene.
 */
#include "client/media/MovieSceneController.h"

#include "client/frame/screens/GameManager.h"
#include "engine/core/Loop.h"

namespace k7n {

REGISTER_COMPONENT(MovieSceneController, engine::Component, vp, endButton)

void MovieSceneController::Start()
{
    endButton->onClick.Add(Bind(this, &MovieSceneController::OnClickMovieEndButton));
    PlayOpeningMovie(true);
}

void MovieSceneController::PlayOpeningMovie(bool isSkippable)
{
    canSkip = isSkippable;
    Run().Forget();
}

Task<> MovieSceneController::Run()
{
    co_await SetUpVideoPlayer();
    if (gameManager)
        gameManager->HideLoadingCurtain().Forget();
    vp->Play();
    // An error counts as the end, so a movie that fails doesn't keep the player from the title.
    const auto isOver = [this] {
        return vp->Status() == engine::MovieStatus::PlayEnd || vp->Status() == engine::MovieStatus::Error;
    };
    co_await engine::WaitUntil(isOver, DestroyToken());
    MoveToNextScene();
}

Task<> MovieSceneController::SetUpVideoPlayer()
{
    engine::Movie& movie = vp->GetMovie();
    movie.SetSoundOn(false);
    movie.Prepare();
    const auto isReady = [this] {
        vp->Refresh();
        const auto status = vp->Status();
        return status == engine::MovieStatus::Ready || status == engine::MovieStatus::Error;
    };
    // A movie that takes long to open starts late, not the game.
    co_await engine::WaitUntil(isReady, engine::Within(0.5), DestroyToken());
}

void MovieSceneController::OnClickMovieEndButton()
{
    if (canSkip)
        MoveToNextScene();
}

void MovieSceneController::MoveToNextScene()
{
    // Run goes on waiting after a skip and may come here again; isLeaving lets only the first call
    // load the scene.
    if (!std::exchange(isLeaving, true))
        sceneLoader->LoadSceneAsync("TitleScene", LoadSceneMode::Single).Forget();
}

} // namespace k7n
