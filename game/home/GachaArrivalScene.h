#pragma once

#include "client/frame/packs/Gacha.h"
#include "client/media/AudioManager.h"
#include "client/media/MovieManager.h"
#include "client/ui/LatePicture.h"
#include "client/ui/illust/GachaFix.h"
#include "client/user/UserData.h"

namespace k7n {
class CardContent;
class IGachaUtil;
class ISceneLoader;
class ITable;
class MainButton;
struct MstGachaArrival;
} // namespace k7n

/// New gachas introduce themselves, each once: their cards, then all of them together.
namespace k7n::Home {

class GachaArrivalSceneModel : public Model
{
public:
    Delegate<void()> OnStart;

    void Initialize() override {}
    void AfterBind() override;
    void Close() { Leave().Forget(); }

private:
    Task<> Leave();
    Inject<ISceneLoader> sceneLoader;
};

class GachaArrivalSceneView : public View
{
    COMPONENT(GachaArrivalSceneView)

public:
    Delegate<void()> OnClose;

    void Initialize() override;
    void StartGachaArrival() { Run().Forget(); }

protected:
    void OnDestroy() override;

private:
    Task<> Run();
    Task<> ShowOpening(const MstGachaArrival& arrival);
    Task<> ShowCard(CharacterCardId id);
    Task<> PlayCutIn(CharacterCardId id);
    Task<> StopFilm(Ref<MoviePlayer> last);
    Task<> ShowTogether(const MstGachaArrival& arrival);
    /// Until that time is over, or the player is faster.
    Task<bool> Pause(double seconds);
    void ShowStep(engine::Node* step);

    Inject<ITable> table;
    Inject<IGachaUtil> gachaUtil;
    Inject<IMovieManager> movieManager;
    Inject<AudioManager> audio;

    Ref<MainButton> screenBtn;
    Ref<MainButton> skipBtn;
    Ref<engine::Node> opening;
    std::vector<Ref<CardContent>> faces; ///< Of the new cards; the first one stands in front.
    Ref<engine::Node> cardFix;
    Ref<engine::Node> lineup;
    Ref<engine::Node> transition;
    Ref<engine::Node> movieTransform;
    Ref<Gacha::GachaFix> gachaFix;
    Ref<engine::Image> lineupImage;

    LatePicture picture;
    std::string voiceSheet;
    engine::CancellationSource shownCard; ///< Ends with the tap that sends the card away, and its voice too.
    Ref<MoviePlayer> shownFilm;           ///< That of the card before, until the next picture covers it.
    bool isTapped = false;
    double nextTap = 0;
    bool isSkipped = false;
};

class GachaArrivalScenePresenter : public Presenter<GachaArrivalSceneView, GachaArrivalSceneModel>
{
public:
    explicit GachaArrivalScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override { model->OnStart = Bind(view, &GachaArrivalSceneView::StartGachaArrival); }
    void BindToView() override { view->OnClose = Bind(model, &GachaArrivalSceneModel::Close); }
};
class GachaArrivalSceneLifeTimeScope
    : public MVPLifetimeScope<GachaArrivalScenePresenter, GachaArrivalSceneModel, GachaArrivalSceneView>
{
    COMPONENT(GachaArrivalSceneLifeTimeScope)
};

} // namespace k7n::Home
