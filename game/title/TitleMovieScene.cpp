/*
 * Prepares the opening movie, plays it and then leads on to the next scene or back into the
 * tutorial. The model's Start has the view prepare the movie and then start it; the view's
 * EndMovie hands control back to the model, which opens what follows. A movie that fails takes the
 * same way out as one that has run to its end. In the tutorial, EndMovie first keeps the screen
 * busy until the remaining files are downloaded. Outside it, the player can pause and stop the
 * movie through a pop-up.
 */
#include "game/title/TitleMovieScene.h"

#include "client/assets/FileAssetListManager.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/media/MovieManager.h"
#include "client/ui/MainButton.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"

namespace k7n::Title {

REGISTER_COMPONENT(MovieStopConfirmPopUp, PopUpBase, cancelButton, okButton)
REGISTER_COMPONENT(TitleMovieSceneView, View, movieTransform, endMovieBtn, PopUpContainer)
REGISTER_COMPONENT(TitleMovieSceneLifeTimeScope, MVPLifetimeScope)

// The question

void MovieStopConfirmPopUp::Initialize()
{
    PopUpBase::Initialize();
    okButton->OnClick.Set({this, [this] { Answer(EndMovie).Forget(); }});
    cancelButton->OnClick.Set({this, [this] { Answer(ReleasePause).Forget(); }});
}

Task<> MovieStopConfirmPopUp::Answer(engine::Delegate<Task<>()> answer)
{
    // A second tap, or one on the curtain while the pop-up leaves, must not give a second answer.
    if (IsLeaving())
        co_return;
    // Leaving isn't awaited, so the movie reacts while the pop-up closes. The delegate came by
    // value and doesn't depend on the pop-up's own fields any more.
    Leave().Forget();
    co_await answer();
}

// The model

Task<> TitleMovieSceneModel::Start()
{
    try {
        // A failure ends here, because PlayMovie has to be called in any case: without a player
        // the view goes straight to EndMovie, and the scene still moves on.
        co_await OnPrepareMovie();
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("the opening movie can't be had: ") + e.what());
    }
    Model::AfterBind();
    PlayMovie();
}

void TitleMovieSceneModel::EndMovieScene()
{
    // Captures the manager and a copy of the scene's name instead of this, as the tutorial may
    // call it much later.
    const SceneLoaderManager::Action openNext =
        Lasting([manager = sceneLoaderManager.Get(), scene = dataPack.NextScene] {
            manager->OpenScene(scene, LoadSceneMode::Single);
        });
    // Has to be asked before the step is saved below. Those who had the movie already go directly
    // to the next scene; for the others the tutorial gets openNext as its callback.
    if (tutorialUtil->HasOpeningMovie())
        return openNext();
    tutorialUtil->SaveTutorialProgress(TutorialProgress::OpeningMovie);
    tutorialUtil->ResumeFirstHalfTutorialProcess(openNext).Forget();
}

// The view

void TitleMovieSceneView::Initialize()
{
    isTutorial = sceneDataPack->GetData<TitleMovieSceneDataPack>().IsTutorial;
    endMovieBtn->OnClick.Set({this, [this] { OpenMovieStopConfirmPopUp().Forget(); }});
    endMovieBtn->GetNode().SetActive(!isTutorial);
    audio->StopBGM();
}

Task<> TitleMovieSceneView::PrepareMovie()
{
    MoviePlayerToCreate player;
    player.MoviesToPlay = {MovieFileName, MovieFileName}; // Twice, so that it can follow itself.
    player.MiddlewareSettings.HasAudio = true;
    moviePlayer =
        co_await movieManager->PrepareMovie(std::move(player), movieTransform.Get(), DestroyToken(), {});
}

/// A movie that can't be played counts as seen: nobody may be held up by it.
Task<> TitleMovieSceneView::Play()
{
    if (moviePlayer) {
        try {
            co_await movieManager->PlayMovie(moviePlayer);
            if (moviePlayer) // The screen may be left before the first picture.
                co_await movieManager->WaitUntilMovieFinished(moviePlayer, DestroyToken());
        } catch (const std::exception& e) {
            engine::LogWarning(std::string("the opening movie has stopped: ") + e.what());
        }
    }
    // When the player stops the movie, EndMovie has set the flag already and the wait above merely
    // runs out.
    if (!isMovieEndedEarly && !IsDestroyed())
        co_await EndMovie();
}

Task<> TitleMovieSceneView::EndMovie()
{
    // Play and the pop-up can both arrive here; the first one does the work, so EndMovieScene is
    // called once.
    if (std::exchange(isMovieEndedEarly, true))
        co_return;
    if (moviePlayer)
        co_await movieManager->StopMovie(moviePlayer, false);
    if (isTutorial) {
        // Must run beside the loop below, since it cancels the token that cuts the last round
        // short.
        CheckBackGroundDownLoadIsCompleted().Forget();
        co_await PlayDummyLoopMovie();
    }
    EndMovieScene();
}

Task<> TitleMovieSceneView::PauseMovie(bool isPause)
{
    return moviePlayer ? movieManager->PauseMovie(moviePlayer, isPause) : Task<>();
}

Task<> TitleMovieSceneView::OpenMovieStopConfirmPopUp()
{
    // The movie stands still before the question appears; ReleasePause lets it go on.
    co_await PauseMovie(true);
    auto* popUp = PopUpContainer->CreatePopup<MovieStopConfirmPopUp>();
    popUp->EndMovie = Bind(this, &TitleMovieSceneView::EndMovie);
    popUp->ReleasePause = {this, [this] { return PauseMovie(false); }};
    popUp->OpenWindow().Forget();
}

// The rest of the files

Task<> TitleMovieSceneView::CheckBackGroundDownLoadIsCompleted()
{
    // What is left of the download began where nobody was to see it.
    FileAssetListManager::ShowProgress(
        Lasting([game = gameManager.Get()](float progress, bool active, bool isShowBar) {
            game->ShowProgressBar(progress, active, isShowBar);
        }));
    co_await engine::WaitUntil([] { return !FileAssetListManager::IsDownloading(); }, DestroyToken());
    ctsAtBackGroundDownLoad.Cancel();
}

/// The movie starts over and over, and is cut short when the last file has come.
Task<> TitleMovieSceneView::PlayDummyLoopMovie()
{
    const auto end = engine::CancellationSource::Linked({ctsAtBackGroundDownLoad.Token(), DestroyToken()});
    while (FileAssetListManager::IsDownloading()) {
        // Without a player there is no movie to wait for, and the loop would spin without a pause.
        if (!moviePlayer) {
            co_await engine::WaitUntil([] { return !FileAssetListManager::IsDownloading(); }, DestroyToken());
            co_return;
        }
        movieManager->PlayNextMovie(moviePlayer).Forget();
        co_await movieManager->WaitUntilMovieFinished(moviePlayer, end.Token());
        // Throwing here also keeps EndMovie from calling EndMovieScene for a screen that is gone.
        DestroyToken().ThrowIfCancellationRequested(); // The downloads may outlive this screen.
    }
}

} // namespace k7n::Title
