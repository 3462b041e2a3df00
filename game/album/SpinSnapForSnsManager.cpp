/*
 * Turns one snapshot into a bitmap and hands it to the system's share sheet. CreateSnsSnap runs
 * the steps in order: SetUp dresses the stage, TakeSnapshot puts a larger picture of the snapshot
 * on the card, and TakePicture lets shareCamera draw it all into a texture and reads that back.
 * The stage, the camera's target and the share texture are shared by all steps, so only one run at
 * a time may use them; isSharing sees to that.
 */
#include "game/album/SpinSnapForSnsManager.h"

#include "client/frame/TextUtil.h"
#include "client/media/ShareSheetWrapper.h"
#include "client/spinsets/SpinSnapPhotographManager.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "schema/ITable.h"
#include "schema/master/SpinScenes.h"
#include "schema/messages/SpinAlbum.h"

#include <utility>

namespace k7n::Spin {

REGISTER_COMPONENT(SpinSnapForSnsManager, engine::Component, bgArray, stage, shareCamera, snapContent,
                   snapshotImage, defaultImage, spinSnapPhotographManager)

Task<> SpinSnapForSnsManager::CreateSnsSnap(SpinSnapData snapData)
{
    if (std::exchange(isSharing, true))
        co_return;
    // However it ends, nothing of the picture stays.
    const Ref<SpinSnapForSnsManager> self = this;
    // Made after the check of isSharing, so a second call that returns early can't clear the flag
    // of the first or tear down its stage. It also runs when a step throws; self is tested because
    // the component may be gone by then.
    const engine::Finally end([self] {
        if (!self)
            return;
        self->isSharing = false;
        self->stage->SetActive(false);
        self->shareCamera->target = nullptr;
        self->spinUtil->ReleaseSpinSnapTextureForShare();
    });
    const std::string text = textUtil->GetText(ShareSheetWrapper::snapShareTextId);
    SetUp(snapData);
    co_await TakeSnapshot(snapData);
    engine::Bitmap picture = co_await TakePicture();
    co_await ShareSheetWrapper::ShareScreenShot(text, std::move(picture));
}

void SpinSnapForSnsManager::SetUp(const SpinSnapData& snapData)
{
    const MstSpinSnapshot& snapshot =
        table->MstSpinSnapshotTable->FindBySnapshotId(snapData.SpinSnapshotDetail->SnapshotId);
    const SpinBaseCode base = table->MstSpinSetTable->FindBySpinSetId(snapshot.SpinSetId).SpinBaseCode;
    // Each backdrop is set on or off, as an earlier share may have left another one on. With no
    // matching BaseCode none is shown.
    for (const SnsSnapBg& bg : bgArray)
        bg.BgImage->SetActive(bg.BaseCode == base);
    stage->SetActive(true);
    snapContent->SetInfo(snapData);
}

Task<> SpinSnapForSnsManager::TakeSnapshot(const SpinSnapData& snapData)
{
    co_await spinSnapPhotographManager->CaptureSnap(
        {spinUtil->SnapshotDetailToSnapshotCreateData(*snapData.SpinSnapshotDetail)},
        SnapshotSizeType::Share);
    // Without a texture the card shows defaultImage, and the share still goes on.
    const auto texture = spinUtil->GetSpinSnapTextureForShare();
    snapshotImage->SetSprite(texture ? engine::Sprite::Make(texture) : defaultImage);
}

Task<engine::Bitmap> SpinSnapForSnsManager::TakePicture()
{
    constexpr int Width = 1600;
    constexpr int Height = 900;
    shareCamera->target = engine::Texture::MakeTarget(Width, Height, true);
    co_await engine::DelayFrames(2, DestroyToken()); // Texts find their places.
    shareCamera->Render();
    co_return shareCamera->target->Read();
}

} // namespace k7n::Spin
