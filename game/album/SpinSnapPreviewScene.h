/*
 * Declares the model, view and presenter of the snapshot preview and the scope that ties them
 * together. The view knows only two delegates for changes on the server; the presenter fills them
 * with calls to the model. Results come back through the callback handed along with each call, not
 * through a binding from model to view. Both sides read the same SpinSnapPreviewSceneDataPack,
 * which must therefore be filled before the scene starts.
 */
#pragma once

#include "client/frame/packs/Spin.h"
#include "client/net/Api.h"
#include "client/spinui/LobbyScreen.h"
#include "client/ui/PopUp.h"
#include "game/album/SpinSnapForSnsManager.h"

namespace k7n {
class SimpleToggle;
}

/// A snapshot to look at, and what can be done with it where it lies.
namespace k7n::Spin {

class SpinSnapPreviewSceneModel : public Model
{
public:
    void Initialize() override {}
    /// Each calls back, and leaves, once the server has done it.
    Task<> SnapDeleteAPI(Delegate<void()> afterApi);
    Task<> MoveToAlbum(AlbumNo albumNo, Delegate<void()> afterApi);

private:
    /// Empty for a snapshot that can't go anywhere.
    Own<ApiCall> MakeMove(AlbumNo albumNo);
    // The common path of delete and move: one request at a time, then afterApi, a refresh of the
    // screen below and the leaving. An empty call does nothing.
    Task<> Change(Own<ApiCall> call, Delegate<void()> afterApi);
    // Looks into the data pack at each call and dereferences what it finds, so the pack must hold
    // a snapshot.
    const SpinSnapPreviewData& Snap()
    {
        return *sceneDataPack->GetData<SpinSnapPreviewSceneDataPack>().SpinSnapPreviewData;
    }

    Inject<IApiManager> apiManager;
    bool isBusy = false; ///< The same place may hold the next snapshot already.
};

class SpinSnapPreviewSceneView : public PopUpBase
{
    COMPONENT(SpinSnapPreviewSceneView)

public:
    // Set by the presenter in BindToView. The inner delegate is what the caller wants run once the
    // change is through.
    Delegate<void(Delegate<void()>)> SnapDeleteAPIAction;
    Delegate<void(AlbumNo, Delegate<void()>)> MoveToAlbumAction;

    void Initialize() override;
    void AfterBind() override;
    void CurtainCallBack() override { Leave().Forget(); }

private:
    bool HasNotes() const;
    void ShowActions();
    void ShareToSns();
    void DeleteSnap();
    void OnClickFavoriteToggle(bool isOn);
    void SwitchTagVisible();
    void OpenSpinAlbumMovePopUp();

    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<ISceneLoader> sceneLoader;

    Ref<MainButton> returnButton;
    Ref<MainButton> albumMoveButton;
    Ref<MainButton> shareButton;
    Ref<MainButton> deleteButton;
    Ref<MainButton> tagOffButton;
    Ref<SimpleToggle> favoriteToggle;
    Ref<SpinSnapContent> spinSnapContent;
    Ref<PopUpContainer> popUpContainer;
    Ref<SpinSnapForSnsManager> spinSnapForSnsManager;
    Own<SpinSnapPreviewData> snap;
    // Decides the label of tagOffButton, the layout on screen and the layout of a shared picture,
    // so these three stay in step.
    bool isShowTag = true;
};

class SpinSnapPreviewScenePresenter : public Presenter<SpinSnapPreviewSceneView, SpinSnapPreviewSceneModel>
{
public:
    explicit SpinSnapPreviewScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override;
};

class SpinSnapPreviewSceneLifeTimeScope
    : public MVPLifetimeScope<SpinSnapPreviewScenePresenter, SpinSnapPreviewSceneModel,
                              SpinSnapPreviewSceneView>
{
    COMPONENT(SpinSnapPreviewSceneLifeTimeScope)
};

} // namespace k7n::Spin
