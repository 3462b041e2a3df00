#pragma once

#include "client/frame/packs/News.h"
#include "client/ui/PopUp.h"
#include "client/ui/pages/UILayout.h"

#include <vector>

namespace engine {
class Label;
class ScrollView;
} // namespace engine

namespace k7n {
class CardDetailContent;
class IGachaUtil;
class SimpleToggle;
} // namespace k7n

/// Pages in windows: what a season pass offers, and how likely each card of a gacha is.
namespace k7n::News {

/// A window with a page. With it goes its screen.
class NewsDetailPopUp : public PopUpBase
{
    COMPONENT(NewsDetailPopUp)

public:
    /// Builds the page. False when there is nothing to show.
    virtual Task<bool> Setup(const NewsDetailSceneDataPack& pack);
    void CurtainCallBack() override { LeaveWithScreen().Forget(); }

protected:
    Ref<MainButton> closeBtn;
    Ref<Pages::UILayout> uiLayout;
};

/// Shows the cards that a gacha introduces, too; then there are tabs.
class GachaDetailWindow : public NewsDetailPopUp
{
    COMPONENT(GachaDetailWindow)

public:
    enum class ViewType
    {
        GachaDetail = 0,
        GachaPercentage = 1,
        All = 2
    };
    Task<bool> Setup(const NewsDetailSceneDataPack& pack) override;

private:
    /// False when there is none.
    bool CreateGachaDetail(const MstGacha& gacha);
    void HandleViewType(ViewType type);
    void SwitchViews(std::size_t index);

    Inject<ITable> table;
    Inject<IGachaUtil> gachaUtil;
    Ref<engine::Node> _tabsParent;
    std::vector<Ref<SimpleToggle>> _viewTabs;
    std::vector<Ref<engine::Node>> _viewWindows; ///< The cards, and the page.
    Ref<engine::Label> _singleViewTitle;
    Ref<CardDetailContent> _cardDetailPrefab;
    Ref<engine::ScrollView> _staffDetailScrollRect;
};

class NewsDetailSceneModel : public Model
{
public:
    void Initialize() override {}
};

class NewsDetailSceneView : public View
{
    COMPONENT(NewsDetailSceneView)

public:
    void Initialize() override;
    void AfterBind() override { Begin(OpenPage()); }

private:
    Task<> OpenPage();

    Inject<IGameManager> gameManager;
    Ref<MainButton> returnButton; ///< Behind the window, until that is there.
    Ref<PopUpContainer> popUpContainer;
};

class NewsDetailScenePresenter : public Presenter<NewsDetailSceneView, NewsDetailSceneModel>
{
public:
    explicit NewsDetailScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override {}
};

class NewsDetailSceneLifeTimeScope
    : public MVPLifetimeScope<NewsDetailScenePresenter, NewsDetailSceneModel, NewsDetailSceneView>
{
    COMPONENT(NewsDetailSceneLifeTimeScope)
};

} // namespace k7n::News
