/*
 * Declares the window that chooses an album for a snapshot, with its list of albums, and the
 * window that confirms a deletion. Both take a delegate in Init and pass it a callback when OK is
 * pressed. Whoever gets that callback must run it when the work is done, or the window stays open
 * until it is cancelled.
 */
#pragma once

#include "client/frame/packs/Spin.h"
#include "client/ui/PopUp.h"
#include "client/ui/lists/LoopList.h"
#include "schema/messages/SpinAlbum.h"

namespace engine {
class Label;
}

namespace k7n {
class IUserData;
} // namespace k7n

/// Windows over a snapshot. They stay until the server has done what they ask for.
namespace k7n::Spin {

struct AlbumSelectButtonData : engine::Object
{
    explicit AlbumSelectButtonData(engine::Shared<k7n::SpinAlbumInfo> album) : SpinAlbumInfo(std::move(album))
    {
    }
    // The pointer is fixed, but the album behind it is shared, so IsFull counts the snapshots it
    // has at the time of the call.
    const engine::Shared<k7n::SpinAlbumInfo> SpinAlbumInfo;
    // Kept with the entry, not the card, so a card shows the right frame for whichever entry it is
    // given.
    bool IsSelect = false;
    bool IsFull() const;
};

class AlbumSelectButtonContent : public LoopContentBase<Own<AlbumSelectButtonData>>
{
    COMPONENT(AlbumSelectButtonContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData();

private:
    Ref<MainButton> albumButton;
    Ref<engine::Label> albumTitle;
    Ref<engine::Label> snapCountText;
    Ref<engine::Node> selectFrame;
    Ref<engine::Node> fullObj; ///< Over an album that takes no more.
};

class AlbumSelectButtonContentLoop
    : public ShowingList<ContentLoopVertical<Own<AlbumSelectButtonData>>, AlbumSelectButtonContent>
{
    COMPONENT(AlbumSelectButtonContentLoop)
};

/// Into which album a snapshot goes.
class SpinAlbumMovePopUp : public PopUpBase
{
    COMPONENT(SpinAlbumMovePopUp)

public:
    using MoveToAlbum = Delegate<void(AlbumNo, Delegate<void()>)>;
    void Init(const SpinSnapPreviewData& snapData, MoveToAlbum moveToAlbum);
    // Serves both the cancel button and the callback that reports the move as done.
    void CurtainCallBack() override { Leave().Forget(); }

private:
    void OnClickAlbumInfoButton(const Own<AlbumSelectButtonData>& info);
    void OnClickOkButton();

    Inject<IUserData> userData;
    // Gets the number of the chosen album and the callback that closes the window.
    MoveToAlbum MoveToAlbumAction;
    Ref<engine::Label> snapMaxAttentionText;
    Ref<MainButton> cancelButton;
    Ref<MainButton> okButton;
    Ref<AlbumSelectButtonContentLoop> albumSelectButtonContentLoop;
    // Empty until the first tap. It is the same object as the list's entry, so changing IsSelect
    // here changes what the list shows.
    Own<AlbumSelectButtonData> selected;
};

class SpinSnapDeleteConfirmPopup : public PopUpBase
{
    COMPONENT(SpinSnapDeleteConfirmPopup)

public:
    using SnapDelete = Delegate<void(Delegate<void()>)>;
    void Init(SnapDelete snapDelete);
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Ref<MainButton> cancelButton;
    Ref<MainButton> okButton;
};

} // namespace k7n::Spin
