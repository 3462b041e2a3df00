/*
 * Declares the preview screen for XML pages. The view does the building with the injected tool,
 * and the model resets that tool on closing. Unlike other screens, the model's own AfterBind does
 * nothing, and the base version runs when the view reports through OnBuilt.
 */
#pragma once

#include "client/frame/packs/News.h"
#include "client/frame/services/News.h"
#include "client/ui/Buttons.h"
#include "game/news/NewsCreateToolUtil.h"

namespace engine {
class CanvasGroup;
class ScrollView;
} // namespace engine

namespace k7n::News {

/// Shows the page of an XML document to whoever writes it.
class NewsPreViewSceneModel : public Model
{
public:
    void Initialize() override {}
    /// The curtain lifts once the view has built the page.
    void AfterBind() override {}
    // Calls the base version by name, because the override above is empty.
    void OnPreView() { Model::AfterBind(); }
    void Close();

private:
    Inject<INewsCreateToolUtil> newsCreateToolUtil;
};

class NewsPreViewSceneView : public View
{
    COMPONENT(NewsPreViewSceneView)

public:
    // Called at the end of ShowPage, whether or not the page could be built.
    Delegate<void()> OnBuilt;
    Delegate<void()> OnClose;

    void Initialize() override;
    void AfterBind() override { Begin(ShowPage()); }

private:
    Task<> ShowPage();
    // May throw; ShowPage is there to catch it.
    Task<> Build();

    Inject<INewsUtil> newsUtil;
    Inject<INewsCreateToolUtil> newsCreateToolUtil;
    Ref<LabelReturnButton> header;
    Ref<engine::Node> noNewsDescription;
    Ref<engine::Node> newsContentParent;
    Ref<engine::ScrollView> scrollRect;
    Ref<engine::CanvasGroup> canvasGroup;
    Ref<NewsCreateToolPrefabDataList> prefabDataList;
    Ref<NewsCreateToolResourcesDataList> resourcesDataList;
};

class NewsPreViewScenePresenter : public Presenter<NewsPreViewSceneView, NewsPreViewSceneModel>
{
public:
    explicit NewsPreViewScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    // Both delegates have to be set before the view starts, or OnBuilt would find no model and the
    // base AfterBind wouldn't run.
    void BindToView() override
    {
        view->OnBuilt = Bind(model, &NewsPreViewSceneModel::OnPreView);
        view->OnClose = Bind(model, &NewsPreViewSceneModel::Close);
    }
};

class NewsPreViewSceneLifeTimeScope
    : public MVPLifetimeScope<NewsPreViewScenePresenter, NewsPreViewSceneModel, NewsPreViewSceneView>
{
    COMPONENT(NewsPreViewSceneLifeTimeScope)
};

} // namespace k7n::News
