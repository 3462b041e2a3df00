/*
 * Shows a snapshot's picture once ISpinUtil has it. SetInfo puts up the default image and starts a
 * wait that asks again each frame; a newer SetInfo or disabling ends it.
 */
#include "client/spinui/SnapImage.h"

#include "engine/core/Loop.h"
#include "schema/ITable.h"
#include "schema/master/SpinScenes.h"

namespace k7n::Spin {

REGISTER_COMPONENT(SpinSnapImageContent, engine::Component, snapImage, defaultImage)
REGISTER_COMPONENT(DeformedSnapContent, engine::Component, frame_N, frame_R, frame_SR, spinSnapImageContent)

void SpinSnapImageContent::SetInfo(Snapshot value)
{
    snapshotCreateData = std::move(value);
    snapImage->SetSprite(defaultImage);
    // Renewed even while disabled, so an older wait can't set its picture over this one; OnEnable
    // starts the new wait later.
    const CancellationToken token = ctsAtShowSnapImage.Renew();
    if (IsActiveAndEnabled())
        ShowSnapshotImage(token).Forget();
}

/// A screen that comes back may have lost its pictures meanwhile.
void SpinSnapImageContent::OnEnable()
{
    if (snapshotCreateData)
        SetInfo(snapshotCreateData);
}

Task<> SpinSnapImageContent::ShowSnapshotImage(CancellationToken token)
{
    const Snapshot wanted = snapshotCreateData;
    if (!wanted || wanted->SnapshotId == SnapshotId::None)
        co_return;
    ISpinUtil::Texture texture;
    // There is no time limit: a picture that never comes leaves the default image until the token
    // is cancelled.
    while (!(texture = spinUtil->GetSpinSnapTexture(*wanted)))
        co_await engine::NextFrame(token);
    snapImage->SetSprite(engine::Sprite::Make(std::move(texture)));
}

void DeformedSnapContent::SetInfo(SpinSnapImageContent::Snapshot snapshotCreateData)
{
    // Unlike the picture inside it, this card needs a snapshot, because its row decides the frame.
    const SnapshotRarityCode rarity =
        table->MstSpinSnapshotTable->FindBySnapshotId(snapshotCreateData->SnapshotId).SnapshotRarityCode;
    frame_N->SetActive(rarity == SnapshotRarityCode::N);
    frame_R->SetActive(rarity == SnapshotRarityCode::R);
    frame_SR->SetActive(rarity == SnapshotRarityCode::SR);
    spinSnapImageContent->SetInfo(std::move(snapshotCreateData));
}

} // namespace k7n::Spin
