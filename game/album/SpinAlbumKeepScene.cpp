/*
 * Lists the snapshots that KeptSnapsOf gives and opens a preview of the one the player picks. The
 * model reads the list from the player's data and hands it to the view through a delegate, and the
 * view's callbacks go back the same way. Refresh asks the model for the list again.
 */
#include "game/album/SpinAlbumKeepScene.h"

#include "client/frame/screens/SceneLoaderManager.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/user/UserData.h"

namespace k7n::Spin {

REGISTER_COMPONENT(SpinAlbumKeepSceneView, LobbyView, labelReturnButton, albumKeepSnapContentLoop, noSnapObj)
REGISTER_COMPONENT(SpinAlbumKeepSceneLifeTimeScope, MVPLifetimeScope)

// The model

void SpinAlbumKeepSceneModel::AfterBind()
{
    UpdateInfoList();
    Model::AfterBind();
}

void SpinAlbumKeepSceneModel::OpenSpinSnapPreviewScene(const KeptSnap& snap)
{
    // The keep number goes along with the picture, since such a snapshot has no album number or
    // position to name it by.
    sceneLoaderManager->OpenSpinSnapPreviewScene(SpinSnapPreviewSceneDataPack{
        engine::New<AlbumKeepSnapPreviewData>(snap->SpinSnapshotDetail, snap->KeepNo)});
}

// The view

void SpinAlbumKeepSceneView::Initialize()
{
    labelReturnButton->SetCallBack(Bind(this, [this] { ReturnSceneAction(); }));
    albumKeepSnapContentLoop->Init(
        {}, {Bind(this, [this](const KeptSnap& snap) { OpenSpinSnapPreviewSceneAction(snap); })});
    SetBg();
}

void SpinAlbumKeepSceneView::AfterBind()
{
    LobbyView::AfterBind();
    defaultCanvasFadeController->Show().Forget();
}

void SpinAlbumKeepSceneView::Refresh()
{
    UpdateInfoListAction();
    SetBg();
}

void SpinAlbumKeepSceneView::RefreshInfoList(std::vector<KeptSnap> keeps)
{
    // This has to stand before the move below, after which keeps can no longer tell whether there
    // was anything to show.
    noSnapObj->SetActive(keeps.empty());
    albumKeepSnapContentLoop->RefreshInfoList(std::move(keeps));
}

// Connecting

void SpinAlbumKeepScenePresenter::BindToView()
{
    using Model = SpinAlbumKeepSceneModel;
    view->UpdateInfoListAction = Bind(model, &Model::UpdateInfoList);
    view->OpenSpinSnapPreviewSceneAction = Bind(model, &Model::OpenSpinSnapPreviewScene);
    view->ReturnSceneAction = Bind(model, [model = model] { model->ReturnScene().Forget(); });
}

} // namespace k7n::Spin
