/*
 * Declares the gacha screen: the model decides what is open, chosen and drawable, the view shows
 * it, and the presenter ties their delegates together. The model never calls the view directly; it
 * reports through its delegates, which must be bound before AfterBind uses them. Player input
 * travels back the same way. Choice and wish are kept in data packs outside the model, while
 * NearPictures ties the large pictures to the model's lifetime.
 */
#pragma once

#include "client/frame/packs/Gacha.h"
#include "client/media/MoviePlayer.h"
#include "client/ui/Curtains.h"
#include "client/ui/HomeInfoBar.h"
#include "client/ui/QuestionPopUp.h"
#include "game/gacha/GachaBars.h"
#include "game/gacha/GachaDraw.h"
#include "game/gacha/GachaList.h"
#include "game/gacha/GachaOptions.h"

#include <set>

namespace k7n {
class IErrorManager;
class IMovieManager;
class IResourceUtil;
class ISceneLoader;
class ITutorialUtil;
class SceneLoaderManager;
} // namespace k7n

/// Where the player chooses a gacha and draws.
namespace k7n::Gacha {

/// Greets whoever comes for the first time.
class GachaTutorialWindow : public QuestionPopUp
{
    COMPONENT(GachaTutorialWindow)

public:
    // The delegate is handed to the window as its answer and leads on to the slides.
    void Init(Delegate<void()> showTutorialSlide);
};

/// The large pictures of the chosen gacha and its neighbours: what is one tap away is there before the tap,
/// and what is far takes no memory.
class NearPictures
{
public:
    NearPictures() = default;
    // A copy would know the same names, and its end would unload pictures that the other still
    // shows.
    NearPictures(const NearPictures&) = delete;
    NearPictures& operator=(const NearPictures&) = delete;
    // Wanting nothing unloads all known pictures and cancels what is still loading.
    ~NearPictures() { Keep({}).Forget(); }

    /// Lets go of all others. Done when these are there; cancelled when others are wanted.
    Task<> Keep(std::vector<std::string> names);

private:
    static Task<> Load(std::vector<std::string> names, CancellationToken token);

    std::set<std::string> known; ///< All that were ever wanted: one may come after it was let go of.
    // Renewed by each Keep, so one loading at most is current.
    engine::CancellationSource loading;
};

class GachaHomeSceneModel : public Model
{
public:
    explicit GachaHomeSceneModel(Container& container) : container(container) {}

    // What the view shows.
    Delegate<void(const std::vector<GachaIconInfo>&)> OnInitGachaList;
    // For a list that has changed, or a ticket that is wished for, while the screen is already
    // open.
    Delegate<void(const std::vector<GachaIconInfo>&)> OnRefreshGachaList;
    // A place in the list handed over last, so it must follow OnInitGachaList or
    // OnRefreshGachaList.
    Delegate<void(int)> OnSetGachaListIndex;
    // The last value is false for a gacha without an exchange; the points are then 0 and the name
    // is empty.
    Delegate<void(std::uint32_t exchangePt, const std::string& exchangePtName, bool isExchangPt)>
        OnUpdateExchangePoint;
    Delegate<void(const MstGacha&)> OnUpdateGachaInfo;
    // Gets empty options while the guide is leading the player home.
    Delegate<void(const DrawOptions&)> OnUpdateGachaButtons;
    // Takes the place of OnUpdateGachaButtons until the gacha tutorial is done.
    Delegate<void()> OnInitTutorialGachaBtn;
    // For an empty list, and also for a selected gacha that has no master data.
    Delegate<void()> OnShowNoGacha;
    Delegate<void()> OnShowCanvasAnimation;
    Delegate<void(Delegate<void()>)> OnShowTutorialPopUp;
    // Gets what is to follow the slides.
    Delegate<void(Delegate<void()>)> OnShowTutorialSlide;

    void Initialize() override;
    Task<> LoadSceneResource() override;
    void AfterBind() override;
    /// A draw that the player has confirmed; or a ticket whose gacha is wanted.
    void ReceiveData(const std::any& data) override;

    void GachaSelect(GachaId gacha);
    // Draws at once, without asking, so it is meant for a button already confirmed.
    void GachaRun(GachaButtonId button) { Draw(button).Forget(); }
    void TutorialGachaRun();
    /// After the exchange shop.
    void RefreshGacha();
    // Without a ticket the selection changes only if the list did.
    void RefreshGachaList(ItemId ticket) { Refresh(ticket).Forget(); }

    void ShowGachaConfirmation(GachaButtonId button);
    void ShowExchangeShop();
    void ShowCostume();
    void ShowGachaDetail();
    void ShowGachaHistory();
    void ShowStepUpInfo();
    void Close() { Leave().Forget(); }

private:
    // Holds the chosen gacha and the wished ticket. Looked up on each call, so no reference to it
    // has to be kept.
    GachaHomeSceneDataPack& Pack() { return sceneDataPack->GetData<GachaHomeSceneDataPack>(); }
    const MstGacha* Selected() const;
    std::vector<GachaIconInfo> GetGachaIconList() const;
    bool IsInTutorial() const;
    void ShowButtons();
    /// The gacha that takes this ticket, if the player wishes for one.
    void FindGachaOf(ItemId ticket);
    // Forces a full update, even if the same gacha is chosen again.
    void SelectWished();
    std::size_t PlaceOf(GachaId gacha) const;
    // Needs at least one gacha in the list.
    std::vector<std::string> PicturesOf(std::initializer_list<std::size_t> places) const;
    void ShowExchangePoint(const MstGacha& gacha);
    Task<> Draw(GachaButtonId button);
    Task<> Refresh(ItemId ticket);
    // Waits until the player has dealt with the error before asking the server again.
    Task<> RefreshAfterFailure();
    Task<> ConvertPoints();
    Task<> Leave();
    void ShowHome(bool isShown) const;

    // Only a reference: the container has to outlive the model.
    Container& container;
    Inject<ITable> table;
    Inject<IApiManager> apiManager;
    Inject<IErrorManager> errorManager;
    Inject<IUserData> userData;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<IResourceUtil> resourceUtil;
    Inject<ISceneLoader> sceneLoader;
    Inject<SceneLoaderManager> sceneLoaderManager;
    GachaOptions options;
    Own<GachaDraw> gachaDraw = engine::New<GachaDraw>();
    // Sorted as shown. Refresh replaces it, so a place found earlier may then mean another gacha.
    std::vector<GachaIconInfo> gachas;
    NearPictures pictures;
    // Zero until the first selection and while the list is empty. The id is kept rather than the
    // place, so it stays right when the list changes.
    GachaId selected{};
    struct Visit
    {
        // True from opening the exchange shop until the return from it.
        bool isOfShop = false;
    };
};

// Knows nothing of the model: it is handed finished values and reports taps through the delegates
// below.
class GachaHomeSceneView : public View
{
    COMPONENT(GachaHomeSceneView)

public:
    Delegate<void()> OnExchangeButtonClick;
    Delegate<void()> OnCostumeButtonClick;
    Delegate<void()> OnDetailButtonClick;
    Delegate<void()> OnHistoryButtonClick;
    Delegate<void(GachaId)> OnGachaSelect;
    Delegate<void(GachaButtonId)> OnGachaButtonClick;
    Delegate<void()> OnOpenStepUpInfo;
    Delegate<void()> OnClose;
    Delegate<void()> OnRefresh;

    void Initialize() override;
    void Refresh() override;

    void InitGachaList(const std::vector<GachaIconInfo>& infos);
    void RefreshGachaList(const std::vector<GachaIconInfo>& infos);
    // Passes the place straight on to the list, which must already hold the gachas it counts.
    void SetGachaListIndex(int index) { gachaListContentLoop->OnSetIndex(index); }
    void UpdateExchangePoint(std::uint32_t exchangePt, const std::string& exchangePtName, bool isExchangPt);
    void UpdateGachaInfo(const MstGacha& gacha);
    void UpdateGachaButtons(const DrawOptions& options);
    void InitTutorialGachaBtn();
    void ShowNoGacha();
    void ShowCanvasAnimation();
    void ShowTutorialPopUp(Delegate<void()> showSlide);
    // The delegate is what comes after the slides: the window about converted points.
    Task<> ShowTutorialSlide(Delegate<void()> ShowGachaPtConfirm);

private:
    struct ListPlace
    {
        bool isOutside = false;
    };

    void PlayGuide();
    MainButton& AddButton(const engine::Node& prefab, int textId, int cards);
    void ClearButtons();
    Task<> ShowLogo(std::string name);
    Task<> ShowBackground(std::string name);
    Task<> PlayMovie(std::string name);
    void HideList();
    void ShowList();
    void MoveList(bool isShown, float seconds = 0.3F);

    Inject<ITextUtil> textUtil;
    Inject<IMovieManager> movieManager;
    Inject<ITutorialUtil> tutorialUtil;

    Ref<DefaultCanvasFadeController> canvasFadeController;
    Ref<k7n::PopUpContainer> popUpContainer;
    Ref<GachaListContentLoop> gachaListContentLoop;
    Ref<engine::Node> gachaList;
    Ref<MainButton> gachaListButton;
    Ref<Home::HomeInfoBar> infoBar;
    Ref<MainButton> closeBtn;
    Ref<MainButton> costumeButton;
    Ref<MainButton> detailButton;
    Ref<MainButton> historyButton;
    Ref<GachaExchangeInfoBar> gachaExchangeInfoBar;
    Ref<engine::Node> gachaButtonParents;
    Ref<engine::Node> gachaButtonTemplate;
    Ref<engine::Node> mainGachaButtonTemplate; ///< For the largest draw.
    Ref<engine::Node> tutorialGachaButtonTemplate;
    Ref<StepGachaInfoBar> stepGachaInfoBarTemplate;
    Ref<engine::Image> logoImage;
    Own<engine::Sprite> defaultLogoSprite;
    Ref<engine::Image> bg;
    Ref<engine::Image> oldBg; ///< Shows through while the new one comes.
    Own<engine::Sprite> defaultBgSprite;
    Ref<engine::Node> deadLine;
    Ref<engine::Label> deadLineText;
    Ref<engine::Label> salesText;
    Ref<engine::Node> movieParent;
    Ref<engine::Node> noGacha;

    float listX = 0; ///< Where the list and its button rest while they are shown.
    float listButtonX = 0;
    engine::CancellationSource loadingLogo;
    engine::CancellationSource loadingBackground;
    std::string bgName;
    Ref<MoviePlayer> moviePlayer;
    Ref<engine::Node> stepBar;
};

// Also serves as ITutorialGacha, so that the tutorial can start the fixed first draw without
// knowing the model.
class GachaHomeScenePresenter : public Presenter<GachaHomeSceneView, GachaHomeSceneModel>,
                                public ITutorialGacha
{
public:
    explicit GachaHomeScenePresenter(Container& scope) : Presenter(scope) {}
    void TutorialGachaRun() override { model->TutorialGachaRun(); }

protected:
    void BindToModel() override;
    void BindToView() override;
};

// Names the three classes that make up the screen; the scene holds this component.
class GachaHomeSceneLifeTimeScope
    : public MVPLifetimeScope<GachaHomeScenePresenter, GachaHomeSceneModel, GachaHomeSceneView>
{
    COMPONENT(GachaHomeSceneLifeTimeScope)
};

} // namespace k7n::Gacha
