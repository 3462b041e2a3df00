/*
 * Declares a model, a view, a presenter and a scope that together make one screen of notices. The
 * model keeps the notices and speaks outwards through delegates whose signatures fit the view's
 * methods; the view reports taps through delegates that fit the model's. The presenter's two
 * overrides are the place to join them, so model and view need not know each other.
 */
#pragma once

#include "client/frame/packs/News.h"
#include "client/ui/Curtains.h"
#include "game/news/NewsLists.h"
#include "schema/Forward.h"

#include <vector>

namespace k7n {
class SceneLoaderManager;
class SimpleToggle;
} // namespace k7n

/// All notices of these days, by their kinds, and the most important ones with large pictures.
namespace k7n::News {

using Notices = std::vector<Own<NewsInfo>>;

class NewsTopSceneModel : public Model
{
public:
    Delegate<void()> ShowWindow;
    Delegate<void(int)> OnSwitchMenu;
    Delegate<void(Notices)> OnRefreshNewsContentLoop;
    Delegate<void(NoticeId)> OnRefreshNews;
    Delegate<void(std::vector<NewsBannerInfo>)> OnStartNewsBannerContentLoop;

    void Initialize() override {}
    // Initialize stays empty and the work begins here, so the delegates can be bound before Start
    // has anything to send.
    void AfterBind() override { Begin(Start()); }

    void OnToggleAction(int tab);
    void OnTransitionNewsViewerScene(NoticeId id);
    void Close();

private:
    // Begins at tab 0, for which NewsUtil gives the wildcard kind that lets every notice through
    // its filter.
    struct ShownTab
    {
        int index = 0;
    };
    Task<> Start();
    Notices CreateNewsInfo() const;
    std::vector<NewsBannerInfo> CreateNewsBannerInfo() const;
    /// The most important ones first, then the newest.
    static void AfterSortList(Notices& list);
    const NewsInfo* Find(NoticeId id) const;

    Inject<INewsUtil> newsUtil;
    Inject<ITable> table;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Notices newsInfoList;
};

class NewsTopSceneView : public View
{
    COMPONENT(NewsTopSceneView)

public:
    Delegate<void()> OnClose;
    Delegate<void(int)> OnToggle;
    Delegate<void(NoticeId)> OnOpen;

    void Initialize() override;
    // The fade is not awaited; the screen goes on while it runs.
    void AfterBind() override { fadeController->Show().Forget(); }
    void OnShowWindow();
    void SwitchMenu(int tab);
    void RefreshNewsContentLoop(Notices list);
    // Hands on an id and no list, unlike RefreshNewsContentLoop.
    void RefreshNews(NoticeId id) { newsContentLoop->Refresh(id); }
    void StartNewsBannerContentLoop(std::vector<NewsBannerInfo> list);

private:
    Ref<engine::CanvasGroup> canvasGroup;
    Ref<MainButton> closeBtn;
    Ref<DefaultCanvasFadeController> fadeController;
    Ref<NewsContentLoop> newsContentLoop;
    Ref<NewsBannerContentLoop> newsBannerContentLoop;
    Ref<engine::Node> bannerArea;
    Ref<engine::Node> listArea;
    std::vector<Ref<SimpleToggle>> toggles;
    Ref<engine::Node> notNewsAnnotation;
};

class NewsTopScenePresenter : public Presenter<NewsTopSceneView, NewsTopSceneModel>
{
public:
    explicit NewsTopScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class NewsTopSceneLifeTimeScope
    : public MVPLifetimeScope<NewsTopScenePresenter, NewsTopSceneModel, NewsTopSceneView>
{
    COMPONENT(NewsTopSceneLifeTimeScope)
};

} // namespace k7n::News
