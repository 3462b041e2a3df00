#pragma once

#include "client/spinui/SnapCard.h"
#include "engine/draw/Camera.h"

namespace k7n {
class ITextUtil;
class SpinSnapPhotographManager;
} // namespace k7n

namespace k7n::Spin {

/// Makes a picture to share of a snapshot: its card on a backdrop of its stage, which a camera of its own
/// sees.
class SpinSnapForSnsManager : public engine::Component
{
    COMPONENT(SpinSnapForSnsManager)

public:
    /// Opens the system's share sheet. Another one meanwhile does nothing.
    Task<> CreateSnsSnap(SpinSnapData snapData);

private:
    struct SnsSnapBg
    {
        SpinBaseCode BaseCode{};
        Ref<engine::Node> BgImage;
        FIELDS(BaseCode, BgImage)
    };
    void SetUp(const SpinSnapData& snapData);
    Task<> TakeSnapshot(const SpinSnapData& snapData);
    Task<engine::Bitmap> TakePicture();

    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<ISpinUtil> spinUtil;

    std::vector<SnsSnapBg> bgArray;
    Ref<engine::Node> stage;
    Ref<engine::Camera> shareCamera;
    Ref<SpinSnapContent> snapContent;
    Ref<engine::Image> snapshotImage; ///< The card's picture, finer than lists need it.
    Own<engine::Sprite> defaultImage;
    Ref<SpinSnapPhotographManager> spinSnapPhotographManager;
    bool isSharing = false;
};

} // namespace k7n::Spin
