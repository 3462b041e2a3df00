#pragma once

#include "client/spinsets/SpinMiniCharaDirectingPlayer.h"
#include "engine/draw/Camera.h"

namespace k7n {

enum class SnapshotSizeType : std::int32_t
{
    Default = 0,
    Share = 1,
    Custom = 2
};

/// Takes pictures of snapshots: it lets the scene be posed out of sight and photographs it. The pictures go
/// to `ISpinUtil`, where they stay until the screens that show them are left.
///
///     <SpinSnapPhotographManager/>
///
///     spinSnapPhotographManager->Init();
///     spinSnapPhotographManager->CaptureSnap(snapshots).Forget();
///
/// Lists have one round of pictures under way in the whole app: the newest wins. What has a picture already
/// needs no other.
class SpinSnapPhotographManager : public engine::Component
{
    COMPONENT(SpinSnapPhotographManager)

public:
    using Snapshots = std::vector<ISpinUtil::Snapshot>;

    Delegate<void()> OnCompleteGenerateTexture; ///< Not when a newer round has taken over.

    void Init();
    /// Ends when all pictures are there. One that can't be taken is logged and left out.
    Task<> CaptureSnap(Snapshots snapshotCreateDatas, SnapshotSizeType sizeType = SnapshotSizeType::Default,
                       int newCustomTextureSize = 0);

protected:
    void OnDestroy() override;

private:
    struct Round
    {
        SnapshotSizeType sizeType;
        CancellationToken token;
    };
    void SetTextureSize(SnapshotSizeType sizeType);
    void ClearStudio();
    Task<> Take(ISpinUtil::Snapshot snapshot, Round round);
    Task<> Develop(ISpinUtil::Snapshot snapshot, SnapshotSizeType sizeType, engine::Bitmap picture);

    Inject<ITable> table;
    Inject<ISpinUtil> spinUtil;

    Ref<engine::Node> studio; ///< Stands beside the screen, where only its own camera sees.
    Ref<engine::Camera> captureCamera;
    Ref<SpinMiniCharaDirectingPlayer> spinMiniCharaDirectingPlayer;
    Own<engine::Texture> renderTexture;
    int customTextureSize = 0;
};

} // namespace k7n
