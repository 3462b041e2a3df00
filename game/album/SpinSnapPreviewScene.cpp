/*
 * Shows one snapshot in a pop-up and carries out what the player chooses for it: share, delete,
 * move, mark as favourite or hide its notes. The kind of SpinSnapPreviewData, found by
 * dynamic_cast, decides which of these are offered and which request is sent. A delete or a move
 * goes from the view through a confirming pop-up and a delegate set by the presenter into the
 * model, where Change sends it. Sharing, the favourite and the notes don't pass through the model.
 */
#include "game/album/SpinSnapPreviewScene.h"

#include "client/frame/TextUtil.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/TouchBlock.h"
#include "engine/core/Once.h"
#include "game/album/SnapPopUps.h"
#include "schema/ITable.h"
#include "schema/master/SpinScenes.h"
#include "schema/messages/SpinAlbum.h"

#include <utility>

namespace k7n::Spin {

REGISTER_COMPONENT(SpinSnapPreviewSceneView, PopUpBase, returnButton, albumMoveButton, shareButton,
                   deleteButton, tagOffButton, favoriteToggle, spinSnapContent, popUpContainer,
                   spinSnapForSnsManager)
REGISTER_COMPONENT(SpinSnapPreviewSceneLifeTimeScope, MVPLifetimeScope)

// The model

Task<> SpinSnapPreviewSceneModel::SnapDeleteAPI(Delegate<void()> afterApi)
{
    // Only a filed snapshot has the album and position that the request needs. For another kind
    // nothing is sent and afterApi isn't called.
    const auto* filed = dynamic_cast<const AlbumSnapPreviewData*>(&Snap());
    if (!filed)
        return {};
    return Change(engine::New<SpinSnapshotDeleteAPI>(SpinSnapshotDeleteInParam{
                      .AlbumNo = filed->AlbumNo, .DeleteSnapshotPositionNo = filed->PositionNo}),
                  std::move(afterApi));
}

Own<ApiCall> SpinSnapPreviewSceneModel::MakeMove(AlbumNo albumNo)
{
    // A kept snapshot is added to the album by its KeepNo; a filed one is moved out of its source
    // album by its position. Any other kind gives an empty call, which Change drops.
    if (const auto* kept = dynamic_cast<const AlbumKeepSnapPreviewData*>(&Snap()))
        return engine::New<SpinAlbumAddAPI>(SpinAlbumAddInParam{.KeepNo = kept->KeepNo, .AlbumNo = albumNo});
    if (const auto* filed = dynamic_cast<const AlbumSnapPreviewData*>(&Snap()))
        return engine::New<SpinAlbumMoveAPI>(SpinAlbumMoveInParam{.SourceAlbumNo = filed->AlbumNo,
                                                                  .MoveSnapshotPositionNo = filed->PositionNo,
                                                                  .DestinationAlbumNo = albumNo});
    return {};
}

Task<> SpinSnapPreviewSceneModel::MoveToAlbum(AlbumNo albumNo, Delegate<void()> afterApi)
{
    return Change(MakeMove(albumNo), std::move(afterApi));
}

Task<> SpinSnapPreviewSceneModel::Change(Own<ApiCall> call, Delegate<void()> afterApi)
{
    if (!call)
        co_return;
    // A second request while the first is under way ends here, without its afterApi. Otherwise two
    // quick deletes of position 5 could take two snapshots, the second being the one that moved
    // up.
    const engine::Once turn(isBusy);
    if (!turn)
        co_return;
    // Lives until the coroutine ends, so it covers the request and also the leaving of the screen.
    const TouchBlock::Hold hold;
    const ApiResult result = co_await apiManager->Send(std::move(call), {.findsOutWhatIsLost = true});
    // After a lost answer, another picture may have this place.
    if (!result && result.outcome != ApiOutcome::Lost)
        co_return;
    // Reached on success and also when the answer was lost; other failures return above and leave
    // the screen open. The caller's callback comes first, then the screen below is refreshed, so
    // that it is up to date by the time this one has gone.
    afterApi();
    if (const auto below = ScreenBelow())
        below->Refresh();
    co_await LeaveScreen();
}

// The view

void SpinSnapPreviewSceneView::Initialize()
{
    PopUpBase::Initialize();
    popUpContainer->CreatePopup<SpinSnapPreviewSceneView>();
    // AfterBind and the button handlers all read snap, so it has to be set here, before them.
    snap = sceneDataPack->GetData<SpinSnapPreviewSceneDataPack>().SpinSnapPreviewData;
    const bool isKept = dynamic_cast<const AlbumKeepSnapPreviewData*>(snap.Get()) != nullptr;
    textUtil->SetMainButtonText(albumMoveButton.Get(), isKept ? 40000034 : 40000020);
    // The label for notes that are shown, which fits isShowTag starting as true. SwitchTagVisible
    // changes both together.
    textUtil->SetMainButtonText(tagOffButton.Get(), 40000021);
}

void SpinSnapPreviewSceneView::AfterBind()
{
    returnButton->OnClick.Set(Bind(this, &SpinSnapPreviewSceneView::CurtainCallBack));
    albumMoveButton->OnClick.Set(Bind(this, &SpinSnapPreviewSceneView::OpenSpinAlbumMovePopUp));
    shareButton->OnClick.Set(Bind(this, &SpinSnapPreviewSceneView::ShareToSns));
    deleteButton->OnClick.Set(Bind(this, &SpinSnapPreviewSceneView::DeleteSnap));
    tagOffButton->OnClick.Set(Bind(this, &SpinSnapPreviewSceneView::SwitchTagVisible));
    favoriteToggle->Onclick = Bind(this, &SpinSnapPreviewSceneView::OnClickFavoriteToggle);
    spinSnapContent->SetInfo({snap->SpinSnapshotDetail, SnapContentLayout::Default});
    ShowActions();
    // Comes last, so that the window opens with its content and the right buttons already in
    // place.
    Begin(OpenWindow());
}

bool SpinSnapPreviewSceneView::HasNotes() const
{
    // The notes belong to the master row and not to the player's snapshot. One of the four is
    // enough: with only StickyNoteId3 set the answer is true.
    const MstSpinSnapshot& row =
        table->MstSpinSnapshotTable->FindBySnapshotId(snap->SpinSnapshotDetail->SnapshotId);
    return row.StickyNoteId1 != StickyNoteId::None || row.StickyNoteId2 != StickyNoteId::None ||
           row.StickyNoteId3 != StickyNoteId::None || row.StickyNoteId4 != StickyNoteId::None;
}

void SpinSnapPreviewSceneView::ShowActions()
{
    const auto* filed = dynamic_cast<const AlbumSnapPreviewData*>(snap.Get());
    const bool isKept = dynamic_cast<const AlbumKeepSnapPreviewData*>(snap.Get()) != nullptr;
    // A filed snapshot can be deleted, marked and moved, a kept one only moved, and any other kind
    // none of these. The button for notes depends on the notes alone.
    deleteButton->GetNode().SetActive(filed != nullptr);
    favoriteToggle->GetNode().SetActive(filed != nullptr);
    albumMoveButton->GetNode().SetActive(filed || isKept);
    tagOffButton->GetNode().SetActive(HasNotes());
    if (filed)
        favoriteToggle->SetIsOn(filed->IsFavorite);
}

void SpinSnapPreviewSceneView::SwitchTagVisible()
{
    isShowTag = !isShowTag;
    textUtil->SetMainButtonText(tagOffButton.Get(), isShowTag ? 40000021 : 40000022);
    spinSnapContent->SetLayout(isShowTag ? SnapContentLayout::Default : SnapContentLayout::RemoveTag);
}

void SpinSnapPreviewSceneView::ShareToSns()
{
    // Uses the layouts with a shadow, but follows isShowTag, so notes hidden on screen are also
    // missing from the shared picture. The task isn't awaited; CreateSnsSnap itself ignores a
    // second tap while it runs.
    spinSnapForSnsManager
        ->CreateSnsSnap({snap->SpinSnapshotDetail,
                         isShowTag ? SnapContentLayout::Shadow : SnapContentLayout::RemoveTagShadow})
        .Forget();
}

/// The album tells the server when it is left.
void SpinSnapPreviewSceneView::OnClickFavoriteToggle(bool isOn)
{
    const auto* filed = dynamic_cast<const AlbumSnapPreviewData*>(snap.Get());
    auto* album = sceneLoader->FindScreen<ISpinAlbumScenePresenter>();
    // Switching on position 7 passes 7, switching it off passes 0 in place of a position. Nothing
    // happens when the album's screen isn't loaded or the snapshot isn't filed.
    if (filed && album)
        album->SetSnapshotFavorite(isOn ? filed->PositionNo : 0);
}

void SpinSnapPreviewSceneView::DeleteSnap()
{
    // The pop-up gets the delegate and not the model, so nothing is sent until it calls that
    // delegate with its own callback.
    popUpContainer->CreatePopup<SpinSnapDeleteConfirmPopup>()->Init(SnapDeleteAPIAction);
}

void SpinSnapPreviewSceneView::OpenSpinAlbumMovePopUp()
{
    popUpContainer->CreatePopup<SpinAlbumMovePopUp>()->Init(*snap, MoveToAlbumAction);
}

// Connecting

void SpinSnapPreviewScenePresenter::BindToView()
{
    // The delegates return nothing, so the tasks are let go with Forget. The callback that comes
    // with each travels on to Change, which runs it after the server's answer.
    view->SnapDeleteAPIAction = Bind(
        model, [model = model](Delegate<void()> then) { model->SnapDeleteAPI(std::move(then)).Forget(); });
    view->MoveToAlbumAction = Bind(model, [model = model](AlbumNo album, Delegate<void()> then) {
        model->MoveToAlbum(album, std::move(then)).Forget();
    });
}

} // namespace k7n::Spin
