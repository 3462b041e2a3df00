/*
 * Declares the screen on which a notice is read, split into model, view and presenter. The
 * presenter links the header's close button to the model, and both sides read the same scene data
 * pack.
 */
#pragma once

#include "client/frame/packs/News.h"
#include "client/frame/services/News.h"
#include "client/ui/Buttons.h"
#include "client/ui/pages/UILayout.h"

namespace k7n {
class IGameManager;
}

/// A notice to read.
namespace k7n::News {

// Its AfterBind marks the notice as read before the base class goes on.
class NewsOverviewSceneModel : public Model
{
public:
    void Initialize() override {}
    void AfterBind() override;
    void Close();

private:
    Inject<INewsUtil> newsUtil;
};

class NewsOverviewSceneView : public View
{
    COMPONENT(NewsOverviewSceneView)

public:
    Delegate<void()> OnClose;

    void Initialize() override;
    void AfterBind() override { Begin(ShowPage()); }

private:
    // Kept with the scene's data and not in the view, so a newly created view can go on from it.
    struct Place
    {
        float fromEnd = 1; ///< Of the page's length.
    };
    Task<> ShowPage();

    Inject<IGameManager> gameManager;
    Ref<LabelReturnButton> header;
    Ref<Pages::UILayout> uiLayout;
};

class NewsOverviewScenePresenter : public Presenter<NewsOverviewSceneView, NewsOverviewSceneModel>
{
public:
    explicit NewsOverviewScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    // Must run before the header is used, since its handler calls OnClose.
    void BindToView() override { view->OnClose = Bind(model, &NewsOverviewSceneModel::Close); }
};

class NewsOverviewSceneLifeTimeScope
    : public MVPLifetimeScope<NewsOverviewScenePresenter, NewsOverviewSceneModel, NewsOverviewSceneView>
{
    COMPONENT(NewsOverviewSceneLifeTimeScope)
};

} // namespace k7n::News
