/*
 * Runs two windows over a snapshot: one picks an album to move it to, the other asks before
 * deleting it. Each Init wires the buttons and opens the window. OK doesn't close it; it hands the
 * caller's delegate a callback that does, so the window stays until the caller runs it. In the
 * album list the choice is kept in the entries, and the cards are redrawn from them.
 */
#include "game/album/SnapPopUps.h"

#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "schema/Constants.h"

namespace k7n::Spin {

REGISTER_COMPONENT(AlbumSelectButtonContent, LoopContent, albumButton, albumTitle, snapCountText, selectFrame,
                   fullObj)
REGISTER_COMPONENT(AlbumSelectButtonContentLoop, BasicLoopList)
REGISTER_COMPONENT(SpinAlbumMovePopUp, PopUpBase, snapMaxAttentionText, cancelButton, okButton,
                   albumSelectButtonContentLoop)
REGISTER_COMPONENT(SpinSnapDeleteConfirmPopup, PopUpBase, cancelButton, okButton)

// An album

bool AlbumSelectButtonData::IsFull() const
{
    // An album over the limit counts as full too.
    return SpinAlbumInfo->SpinSnapshotDetails.size() >= SpinConstants::AddToAlbumCountMaximum;
}

void AlbumSelectButtonContent::Init(const Callbacks& funcList)
{
    albumButton->OnClick.Set(Bind(this, [this, choose = funcList.front()] { choose(info); }));
}

void AlbumSelectButtonContent::ShowData()
{
    if (!info)
        return;
    albumTitle->SetPlainText(info->SpinAlbumInfo->AlbumName);
    snapCountText->SetText(std::to_string(info->SpinAlbumInfo->SpinSnapshotDetails.size()) + "/" +
                           std::to_string(SpinConstants::AddToAlbumCountMaximum));
    selectFrame->SetActive(info->IsSelect);
    fullObj->SetActive(info->IsFull());
}

// The choice

void SpinAlbumMovePopUp::Init(const SpinSnapPreviewData& snapData, MoveToAlbum moveToAlbum)
{
    MoveToAlbumAction = std::move(moveToAlbum);
    // Null if the snapshot wasn't opened from an album; then every album is offered. Otherwise its
    // own album is left out, as moving it there would change nothing.
    const auto* filed = dynamic_cast<const AlbumSnapPreviewData*>(&snapData);
    std::vector<Own<AlbumSelectButtonData>> albums;
    for (const auto& album : userData->UserSpinSnapTable->GetAllSpinAlbumInfoData()) {
        if (!filed || album->AlbumNo != filed->AlbumNo)
            albums.push_back(engine::New<AlbumSelectButtonData>(album));
    }
    albumSelectButtonContentLoop->Init(std::move(albums),
                                       {Bind(this, &SpinAlbumMovePopUp::OnClickAlbumInfoButton)});
    cancelButton->OnClick.Set(Bind(this, &SpinAlbumMovePopUp::CurtainCallBack));
    okButton->OnClick.Set(Bind(this, &SpinAlbumMovePopUp::OnClickOkButton));
    snapMaxAttentionText->GetNode().SetActive(false);
    // There is nothing to confirm until an album is chosen.
    okButton->HideButton();
    OpenWindow().Forget();
}

void SpinAlbumMovePopUp::OnClickAlbumInfoButton(const Own<AlbumSelectButtonData>& info)
{
    // Cleared before the new one is set, so tapping the same album twice leaves it selected.
    if (selected)
        selected->IsSelect = false;
    selected = info;
    selected->IsSelect = true;
    // The frame is drawn from IsSelect, so the cards of both the old and the new choice need a
    // redraw.
    albumSelectButtonContentLoop->UpdateContentList();
    snapMaxAttentionText->GetNode().SetActive(info->IsFull());
    // A full album can be selected, which shows the notice, but not confirmed.
    info->IsFull() ? okButton->HideButton() : okButton->ShowButton();
}

void SpinAlbumMovePopUp::OnClickOkButton()
{
    // Ignored while the window is closing, so a late tap doesn't ask for the move again.
    if (selected && !IsLeaving())
        MoveToAlbumAction(selected->SpinAlbumInfo->AlbumNo, Bind(this, &SpinAlbumMovePopUp::CurtainCallBack));
}

// The question

void SpinSnapDeleteConfirmPopup::Init(SnapDelete snapDelete)
{
    cancelButton->OnClick.Set(Bind(this, &SpinSnapDeleteConfirmPopup::CurtainCallBack));
    // The button's handler keeps the delegate, since Init has long returned when it is pressed.
    okButton->OnClick.Set(Bind(this, [this, snapDelete = std::move(snapDelete)] {
        if (!IsLeaving())
            snapDelete(Bind(this, &SpinSnapDeleteConfirmPopup::CurtainCallBack));
    }));
    OpenWindow().Forget();
}

} // namespace k7n::Spin
