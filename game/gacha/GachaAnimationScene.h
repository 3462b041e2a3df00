#pragma once

#include "client/frame/packs/Gacha.h"
#include "client/media/MoviePlayer.h"
#include "client/ui/illust/GachaFix.h"
#include "game/gacha/GachaStaging.h"

#include <memory>

namespace k7n {
class AudioManager;
class IGachaUtil;
class IMovieManager;
class IVibrationUtil;
class MainButton;
} // namespace k7n

/// Presents drawn cards: the curtain opens, a film builds up, a board hints at what is coming, and then each
/// card comes in its full picture. What was drawn is the player's already: whatever can't be shown is left
/// out, and the way always leads on.
namespace k7n::Gacha {

/// The place of a card on the board.
class TouchAnnounceIcon : public engine::Component
{
    COMPONENT(TouchAnnounceIcon)

public:
    void Clear();
    void Show(StaffAnnounceIconType type);

private:
    Ref<engine::Node> plain;
    Ref<engine::Node> sr;
    Ref<engine::Node> ssr;
};

class GachaAnimationSceneModel : public Model
{
public:
    Delegate<void(std::vector<GachaResultData>, std::shared_ptr<GachaStaging>, GachaAnimationOpenType)>
        OnStartGachaAnimation;

    void Initialize() override {}
    Task<> LoadSceneResource() override;
    void AfterBind() override;
    void Close();

private:
    GachaAnimationSceneDataPack& Pack() { return sceneDataPack->GetData<GachaAnimationSceneDataPack>(); }

    Inject<ITable> table;
    Inject<IGachaUtil> gachaUtil;
};

class GachaAnimationSceneView : public View
{
    COMPONENT(GachaAnimationSceneView)

public:
    Delegate<void()> OnClose;

    void Initialize() override;
    void StartAnimation(std::vector<GachaResultData> cards, std::shared_ptr<GachaStaging> staging,
                        GachaAnimationOpenType openType);
    void SkipAnimation();

protected:
    void OnDestroy() override;

private:
    using Rarity = CardRarityCode;

    Task<> Run(GachaAnimationOpenType openType);
    Task<> OpenCurtain(GachaAnimationOpenType openType);
    Task<> ShowBoard();
    Task<> ShowCharacter(std::size_t index);
    Task<> PlayMovies(const GachaResultData& card);
    Task<> StartMovie(std::string name);
    Task<> WatchMovie();
    void EndMovie();
    Task<> PlayVoice(CharacterCardId card);
    Task<> AddVoices();

    /// Until the time is over, or the player skips.
    Task<> Pause(double seconds);
    /// Ends with a skip, too. What comes before that many seconds is a hasty finger's.
    Task<> WaitForTap(double earliest);
    void PlaySE(std::string_view cue);
    void PlayMusic(std::string cue);
    void Flash(const engine::Color& color);

    Inject<AudioManager> audio;
    Inject<IMovieManager> movieManager;
    Inject<IGachaUtil> gachaUtil;
    Inject<IVibrationUtil> vibrationUtil;

    Ref<MainButton> touch; ///< Takes taps anywhere.
    Ref<MainButton> skipButton;
    Ref<engine::Node> movieTransform;
    Ref<engine::Graphic> flash;
    Ref<engine::Node> opening;
    Ref<engine::Node> openingHint;
    std::vector<Ref<engine::Node>> promises; ///< The light before the curtain opens: for R, SR and SSR.
    Ref<engine::Node> leftCurtain;
    Ref<engine::Node> rightCurtain;
    std::vector<Ref<engine::Node>> butterflies;
    Ref<engine::Node> announce;
    Ref<engine::Label> count;
    Ref<engine::Label> text;
    std::vector<Ref<TouchAnnounceIcon>> iconParent;
    Ref<GachaFix> gachaFix;

    std::vector<GachaResultData> gachaResultDataList;
    std::shared_ptr<GachaStaging> staging;
    std::vector<std::string> cueSheetList;
    Ref<MoviePlayer> shownMovie;
    engine::CancellationSource voices; ///< Until a skip.
    int taps = 0;
    int skips = 0; ///< From the board on, they leave out all but the best cards.
    bool isOnlyBest = false;
    bool hasBoard = false;
};

class GachaAnimationScenePresenter : public Presenter<GachaAnimationSceneView, GachaAnimationSceneModel>
{
public:
    explicit GachaAnimationScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OnStartGachaAnimation = Bind(view, &GachaAnimationSceneView::StartAnimation);
    }
    void BindToView() override { view->OnClose = Bind(model, &GachaAnimationSceneModel::Close); }
};

class GachaAnimationSceneLifeTimeScope
    : public MVPLifetimeScope<GachaAnimationScenePresenter, GachaAnimationSceneModel, GachaAnimationSceneView>
{
    COMPONENT(GachaAnimationSceneLifeTimeScope)

protected:
    void Configure(Container& builder) override;
};

} // namespace k7n::Gacha
