/*
 * Declares the screen that lists the home banners and sends the player on to one of them. The
 * banners travel as pointers from the model to the view's list, and the chosen one takes the same
 * route back through the presenter's delegates. A null pointer on that way back means that the
 * player just closed the screen. What the banner opens is decided in the model, after the screen
 * has left.
 */
#pragma once

#include "client/ui/LatePicture.h"
#include "client/ui/QuestionPopUp.h"
#include "client/ui/lists/LoopList.h"
#include "client/ui/pages/Destinations.h"

namespace k7n {
class ICharacterUtil;
class ITable;
struct MstHomeBanner;
} // namespace k7n

/// What is worth a look, in a list that slides in from the left.
namespace k7n::Home {

// One banner in the list. A tap reports the record itself, so the view can look at its type before
// it decides what to do.
class HomebannerContent : public LoopContentBase<const MstHomeBanner*>
{
    COMPONENT(HomebannerContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData();

private:
    Ref<MainButton> btn;
    Ref<engine::Image> image;
    Ref<engine::Node> newMark;
    Own<engine::Sprite> defaultSprite;
    LatePicture picture;
};
class HomeBannerContentLoop : public ShowingList<ContentLoopVertical<const MstHomeBanner*>, HomebannerContent>
{
    COMPONENT(HomeBannerContentLoop)
};

/// Before the browser opens.
class HomeBannerBrowserConfirmPopUp : public QuestionPopUp
{
    COMPONENT(HomeBannerBrowserConfirmPopUp)

public:
    void Init(Action onOk);
};

class HomeBannerSceneModel : public Model
{
public:
    Delegate<void(std::vector<const MstHomeBanner*>)> OnSetHomeBanner;

    void Initialize() override {}
    void AfterBind() override;
    /// Back home; then to where the banner leads, if one was chosen.
    void Close(const MstHomeBanner* chosen) { Leave(chosen).Forget(); }

private:
    // Does nothing more if the screen couldn't be left, so a banner's target never opens over it.
    Task<> Leave(const MstHomeBanner* chosen);

    Inject<ITable> table;
    Inject<ICharacterUtil> characterUtil;
    // Opens the targets inside the game; external banners go to the phone's browser instead.
    Destinations destinations;
};

class HomeBannerSceneView : public View
{
    COMPONENT(HomeBannerSceneView)

public:
    // Called with null by the close button and the curtain.
    Delegate<void(const MstHomeBanner*)> OnClose;

    void Initialize() override;
    void SetHomeBanner(std::vector<const MstHomeBanner*> banners);

private:
    // Passes the banner on to OnClose, directly or after the question for external ones.
    void SelectBanner(const MstHomeBanner* banner);
    Task<> BeforeLeaving() override;

    Ref<PopUpContainer> popUpContainer;
    Ref<HomeBannerContentLoop> homeBannerContentLoop;
    Ref<engine::Node> panel;
    Ref<MainButton> closeBtn;
    Ref<MainButton> curtain;
};

class HomeBannerScenePresenter : public Presenter<HomeBannerSceneView, HomeBannerSceneModel>
{
public:
    explicit HomeBannerScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override { model->OnSetHomeBanner = Bind(view, &HomeBannerSceneView::SetHomeBanner); }
    void BindToView() override { view->OnClose = Bind(model, &HomeBannerSceneModel::Close); }
};
class HomeBannerSceneLifeTimeScope
    : public MVPLifetimeScope<HomeBannerScenePresenter, HomeBannerSceneModel, HomeBannerSceneView>
{
    COMPONENT(HomeBannerSceneLifeTimeScope)
};

} // namespace k7n::Home
