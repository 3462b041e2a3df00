/*
 * Declares the screen for kept snapshots: a model that reads them, a view that shows them and a
 * presenter that ties the two by delegates. Neither side holds the other, so each works only once
 * the presenter has bound it.
 */
#pragma once

#include "game/album/SpinAlbumTerminalScene.h"

/// All snapshots that lie in no album yet.
namespace k7n::Spin {

// Empty, because the screen needs no arguments: its list comes from the player's data.
struct SpinAlbumKeepSceneDataPack
{
};

class SpinAlbumKeepSceneModel : public LobbyModel
{
public:
    Delegate<void(std::vector<KeptSnap>)> RefreshInfoListAction;

    void Initialize() override {}
    void AfterBind() override;
    // Builds a new sorted list on each call, so it serves both the first showing and each later
    // Refresh. RefreshInfoListAction has to be bound by then.
    void UpdateInfoList() { RefreshInfoListAction(KeptSnapsOf(*userData)); }
    void OpenSpinSnapPreviewScene(const KeptSnap& snap);

private:
    Inject<IUserData> userData;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class SpinAlbumKeepSceneView : public LobbyView
{
    COMPONENT(SpinAlbumKeepSceneView)

public:
    Delegate<void()> UpdateInfoListAction;
    Delegate<void(const KeptSnap&)> OpenSpinSnapPreviewSceneAction;
    Delegate<void()> ReturnSceneAction;

    void Initialize() override;
    void AfterBind() override;
    void Refresh() override;
    // Taken by value so that the list can be moved on into the loop.
    void RefreshInfoList(std::vector<KeptSnap> keeps);

private:
    Ref<LabelReturnButton> labelReturnButton;
    Ref<KeptSnapContentLoop> albumKeepSnapContentLoop;
    Ref<engine::Node> noSnapObj;
};

class SpinAlbumKeepScenePresenter : public Presenter<SpinAlbumKeepSceneView, SpinAlbumKeepSceneModel>
{
public:
    explicit SpinAlbumKeepScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->RefreshInfoListAction = Bind(view, &SpinAlbumKeepSceneView::RefreshInfoList);
    }
    void BindToView() override;
};

class SpinAlbumKeepSceneLifeTimeScope
    : public MVPLifetimeScope<SpinAlbumKeepScenePresenter, SpinAlbumKeepSceneModel, SpinAlbumKeepSceneView>
{
    COMPONENT(SpinAlbumKeepSceneLifeTimeScope)
};

} // namespace k7n::Spin
