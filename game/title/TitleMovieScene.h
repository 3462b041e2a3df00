/*
 * Declares the movie scene's model, view and presenter, and the pop-up that asks whether to stop.
 * The presenter ties model and view together with delegates: the model tells the view to prepare
 * and play, and the view reports the end. These must be bound before the model's AfterBind, which
 * begins to use them at once.
 */
#pragma once

#include "client/frame/packs/Transition.h"
#include "client/ui/PopUp.h"

namespace k7n {
class AudioManager;
class IGameManager;
class IMovieManager;
class ITutorialUtil;
class MoviePlayer;
class SceneLoaderManager;
} // namespace k7n

/// Plays the opening movie: as a step of the tutorial, to its end and on until the downloads are done; or
/// again for those who have seen it, as long as they like.
namespace k7n::Title {

/// Whether to stop the movie, which waits meanwhile.
class MovieStopConfirmPopUp : public PopUpBase
{
    COMPONENT(MovieStopConfirmPopUp)

public:
    // Both answers are set by the view between creating the pop-up and opening it.
    engine::Delegate<Task<>()> EndMovie;
    engine::Delegate<Task<>()> ReleasePause;

    void Initialize() override;
    // A tap beside the pop-up counts as cancelling, so the movie doesn't stay paused.
    void CurtainCallBack() override { Answer(ReleasePause).Forget(); }

private:
    Task<> Answer(engine::Delegate<Task<>()> answer);

    Ref<MainButton> cancelButton;
    Ref<MainButton> okButton;
};

class TitleMovieSceneModel : public Model
{
public:
    engine::Delegate<void()> PlayMovie;
    engine::Delegate<Task<>()> OnPrepareMovie;

    // A copy is kept, because NextScene is needed only when the movie is over.
    void Initialize() override { dataPack = sceneDataPack->GetData<TitleMovieSceneDataPack>(); }
    void AfterBind() override { Begin(Start()); }
    void EndMovieScene();

private:
    Task<> Start();

    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<ITutorialUtil> tutorialUtil;
    TitleMovieSceneDataPack dataPack;
};

class TitleMovieSceneView : public View
{
    COMPONENT(TitleMovieSceneView)

public:
    engine::Delegate<void()> EndMovieScene;

    void Initialize() override;
    Task<> PrepareMovie();
    void PlayMovie() { Play().Forget(); }
    // May be called more than once; calls after the first do nothing.
    Task<> EndMovie();
    Task<> PauseMovie(bool isPause);

private:
    static constexpr std::string_view MovieFileName = "QXL_OP_2100";

    Task<> Play();
    Task<> OpenMovieStopConfirmPopUp();
    Task<> CheckBackGroundDownLoadIsCompleted();
    Task<> PlayDummyLoopMovie();

    Inject<AudioManager> audio;
    Inject<IGameManager> gameManager;
    Inject<IMovieManager> movieManager;
    Ref<engine::Node> movieTransform;
    Ref<MainButton> endMovieBtn;
    Ref<k7n::PopUpContainer> PopUpContainer;
    // Null until PrepareMovie has succeeded, and still null if it failed; each use checks for
    // that.
    Ref<MoviePlayer> moviePlayer;
    // Set as soon as EndMovie begins, also when the movie has simply run out.
    bool isMovieEndedEarly = false;
    bool isTutorial = false;
    engine::CancellationSource ctsAtBackGroundDownLoad; ///< Cancelled when the files are all there.
};

class TitleMovieScenePresenter : public Presenter<TitleMovieSceneView, TitleMovieSceneModel>
{
public:
    explicit TitleMovieScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->PlayMovie = Bind(view, &TitleMovieSceneView::PlayMovie);
        model->OnPrepareMovie = Bind(view, &TitleMovieSceneView::PrepareMovie);
    }
    void BindToView() override { view->EndMovieScene = Bind(model, &TitleMovieSceneModel::EndMovieScene); }
};

class TitleMovieSceneLifeTimeScope
    : public MVPLifetimeScope<TitleMovieScenePresenter, TitleMovieSceneModel, TitleMovieSceneView>
{
    COMPONENT(TitleMovieSceneLifeTimeScope)
};

} // namespace k7n::Title
