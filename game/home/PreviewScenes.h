/*
 * Declares two full-screen previews on one common base, which owns the back button and the way
 * out. Each derived view reads its own data pack directly, so the model is empty and the
 * presenters have nothing to bind. The back button calls OnBack, which hands the pack's closing
 * action to Close.
 */
#pragma once

#include "client/frame/packs/Home.h"
#include "client/ui/LatePicture.h"

namespace k7n {
class IBackgroundUtil;
class ITable;
class MainButton;
} // namespace k7n

/// A look at something that the player has received for his home.
namespace k7n::Home {

/// Both screens only show, and lead back.
class PreviewSceneView : public View
{
    COMPONENT_BASE(PreviewSceneView)

public:
    void Initialize() override;

protected:
    void Close(const Action& after);
    // Left to the derived views because the closing action sits in a different pack type for each
    // screen.
    virtual void OnBack() = 0;

private:
    Ref<MainButton> backBtn;
};
// Shared by both previews: it keeps no state and only fills the model's place in presenter and
// scope.
class PreviewSceneModel : public Model
{
public:
    void Initialize() override {}
};

class BackgroundPreviewSceneView : public PreviewSceneView
{
    COMPONENT(BackgroundPreviewSceneView)

public:
    void AfterBind() override;

protected:
    void OnBack() override { Close(sceneDataPack->GetData<BackgroundPreviewSceneDataPack>().OnCloseAction); }

private:
    Inject<IBackgroundUtil> backgroundUtil;
    Ref<engine::Image> bgImage;
    LatePicture picture;
};
class BackgroundPreviewScenePresenter : public Presenter<BackgroundPreviewSceneView, PreviewSceneModel>
{
public:
    explicit BackgroundPreviewScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override {}
};
class BackgroundPreviewSceneLifeTimeScope
    : public MVPLifetimeScope<BackgroundPreviewScenePresenter, PreviewSceneModel, BackgroundPreviewSceneView>
{
    COMPONENT(BackgroundPreviewSceneLifeTimeScope)
};

class CostumePreviewSceneView : public PreviewSceneView
{
    COMPONENT(CostumePreviewSceneView)

public:
    // Loading takes time, so it is started as a task here and the view is bound without waiting
    // for it.
    void AfterBind() override { Begin(Show()); }

protected:
    void OnBack() override { Close(sceneDataPack->GetData<CostumePreviewSceneDataPack>().OnCloseAction); }

private:
    Task<> Show();
    Inject<ITable> table;
    Ref<engine::Node> costumeParent;
};
class CostumePreviewScenePresenter : public Presenter<CostumePreviewSceneView, PreviewSceneModel>
{
public:
    explicit CostumePreviewScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override {}
};
class CostumePreviewSceneLifeTimeScope
    : public MVPLifetimeScope<CostumePreviewScenePresenter, PreviewSceneModel, CostumePreviewSceneView>
{
    COMPONENT(CostumePreviewSceneLifeTimeScope)
};

} // namespace k7n::Home
