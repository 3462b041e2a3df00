#pragma once

#include "client/frame/services/Spin.h"
#include "engine/draw/Image.h"

namespace k7n {
class ITable;
}

namespace k7n::Spin {

/// A snapshot's picture. It is drawn by the screen's photographer; until then a stand-in shows.
class SpinSnapImageContent : public engine::Component
{
    COMPONENT(SpinSnapImageContent)

public:
    using Snapshot = ISpinUtil::Snapshot;
    /// None, or one without an id, shows the stand-in.
    void SetInfo(Snapshot snapshotCreateData);

protected:
    void OnEnable() override;
    void OnDisable() override { ctsAtShowSnapImage.Cancel(); }

private:
    Task<> ShowSnapshotImage(CancellationToken token);

    Inject<ISpinUtil> spinUtil;
    Ref<engine::Image> snapImage;
    Own<engine::Sprite> defaultImage;

    Snapshot snapshotCreateData;
    engine::CancellationSource ctsAtShowSnapImage;
};

/// A small card for lists: the picture in the frame of its rarity.
class DeformedSnapContent : public engine::Component
{
    COMPONENT(DeformedSnapContent)

public:
    void SetInfo(SpinSnapImageContent::Snapshot snapshotCreateData);

private:
    Inject<ITable> table;
    Ref<engine::Node> frame_N;
    Ref<engine::Node> frame_R;
    Ref<engine::Node> frame_SR;
    Ref<SpinSnapImageContent> spinSnapImageContent;
};

} // namespace k7n::Spin
