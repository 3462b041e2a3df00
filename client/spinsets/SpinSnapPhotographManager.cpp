/*
 * Photographs spin snapshots one after another with a camera of its own and hands the textures to
 * ISpinUtil. CaptureSnap sets up the studio through Init, picks the target size, then awaits Take
 * for each snapshot; Take poses and renders, and Develop compresses and stores. The studio, camera
 * and render texture are shared by all pictures of a component, so a round works strictly in
 * sequence. Cancellation ends a round between its steps and empties the studio, while a picture
 * already read back still gets stored.
 */
#include "client/spinsets/SpinSnapPhotographManager.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/PreparedTexture.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"
#include "schema/ITable.h"
#include "schema/master/SpinScenes.h"

namespace k7n {

using engine::NextFrame;

REGISTER_COMPONENT(SpinSnapPhotographManager, engine::Component)

namespace {

constexpr int DefaultSize = 1024;
constexpr int ShareSize = 1040;

/// "spin_snap_57_DXT1_[12, 40]"
std::string NameOf(const SnapshotCreateData& snapshot, bool isCompressed)
{
    std::string costumes;
    // The separator comes before each id but the first, and ids follow the order of
    // CostumeMiniDict.
    for (const auto& [character, costume] : snapshot.CostumeMiniDict)
        costumes += (costumes.empty() ? "" : ", ") + std::to_string(static_cast<std::uint32_t>(costume));
    return "spin_snap_" + std::to_string(static_cast<std::uint32_t>(snapshot.SnapshotId)) +
           (isCompressed ? "_DXT1_[" : "_RGB24_[") + costumes + "]";
}

} // namespace

void SpinSnapPhotographManager::Init()
{
    // CaptureSnap calls this again on each round, so a studio that exists is kept.
    if (studio)
        return;
    studio = engine::Instantiate("spinSnapStudio", GetScene()->AddRoot("SpinSnapStudio"));
    captureCamera = studio->GetInChildren<engine::Camera>(true);
    spinMiniCharaDirectingPlayer = studio->GetInChildren<SpinMiniCharaDirectingPlayer>(true);
    spinMiniCharaDirectingPlayer->Init();
    // The stage stays off until Take needs it, and ClearStudio turns it off again.
    spinMiniCharaDirectingPlayer->GetNode().SetActive(false);
}

void SpinSnapPhotographManager::OnDestroy()
{
    // Init put the studio under a scene root of its own, which doesn't go with this component's
    // node. Destroying that root takes the studio along; if Init never ran there is nothing to
    // remove.
    if (studio)
        studio->Parent()->Destroy();
}

void SpinSnapPhotographManager::SetTextureSize(SnapshotSizeType sizeType)
{
    // Custom without a positive size falls back to the default: Custom with 700 gives 700, Custom
    // with 0 gives 1024.
    const int size = sizeType == SnapshotSizeType::Share                             ? ShareSize
                     : sizeType == SnapshotSizeType::Custom && customTextureSize > 0 ? customTextureSize
                                                                                     : DefaultSize;
    // Targets are square, so comparing the width is enough to know whether the old one can be used
    // again.
    if (!renderTexture || renderTexture->Width() != size)
        renderTexture = engine::Texture::MakeTarget(size, size, true);
    captureCamera->target = renderTexture;
}

Task<> SpinSnapPhotographManager::CaptureSnap(Snapshots snapshotCreateDatas, SnapshotSizeType sizeType,
                                              int newCustomTextureSize)
{
    Init();
    customTextureSize = newCustomTextureSize;
    // One to share is taken while lists go on with theirs, so its studio lies apart.
    const bool isShared = sizeType == SnapshotSizeType::Share;
    studio->Parent()->SetLocalPosition({isShared ? 30'000.0F : 0, 0});
    // The older round is cancelled before this one fetches its token below; in the other order
    // this round could cancel itself.
    if (!isShared)
        spinUtil->CancelSnapCapture();
    // A share round gets an empty token in place of the common one, so a new list can't stop it.
    // The destruction of this component ends either kind.
    const auto source = engine::CancellationSource::Linked(
        {isShared ? CancellationToken() : spinUtil->GetCtsAtSnapCapture(), DestroyToken()});
    // A newer round finds an empty studio, whatever this one still waits for.
    const auto end = source.Token().Register([this] { ClearStudio(); });
    SetTextureSize(sizeType);
    for (const ISpinUtil::Snapshot& snapshot : snapshotCreateDatas) {
        // A picture to share is taken even if a list picture is kept, because it is stored
        // separately. The check is made when an item's turn comes, so it also sees pictures added
        // while the round was waiting.
        const bool isKept = !isShared && snapshot && spinUtil->ContaintsKeySpinSnapTexture(*snapshot);
        if (!snapshot || snapshot->SnapshotId == SnapshotId::None || isKept)
            continue;
        // The try lies inside the loop so that one failed picture doesn't cost the rest.
        // Cancellation may arrive as an exception too and is then not reported as a failure.
        try {
            co_await Take(snapshot, {sizeType, source.Token()});
        } catch (const std::exception& error) {
            if (!source.IsCancellationRequested())
                engine::LogWarning(std::string("画像生成失敗です\n") + error.what());
        }
        // Asked after each picture, also when nothing was thrown: Develop takes no token, so a
        // round cancelled during it comes back normally. The registered callback does the
        // clearing, hence the plain return.
        if (source.IsCancellationRequested()) {
            engine::LogInfo("画像生成がキャンセルされました");
            co_return;
        }
    }
    // The studio is emptied before listeners run, so that one of them may start another round.
    // They are told even if the list was empty or pictures failed.
    ClearStudio();
    OnCompleteGenerateTexture();
}

void SpinSnapPhotographManager::ClearStudio()
{
    // The callback for cancellation can come here while the component is being torn down, when the
    // player may be gone already.
    if (!spinMiniCharaDirectingPlayer)
        return;
    spinMiniCharaDirectingPlayer->DeleteCurrentDirecting();
    spinMiniCharaDirectingPlayer->GetNode().SetActive(false);
}

Task<> SpinSnapPhotographManager::Take(ISpinUtil::Snapshot snapshot, Round round)
{
    const MstSpinSnapshot& row = table->MstSpinSnapshotTable->FindBySnapshotId(snapshot->SnapshotId);
    engine::Node& stage = spinMiniCharaDirectingPlayer->GetNode();
    stage.SetActive(true);
    // What the picture is about lies before the middle of the camera.
    stage.SetLocalPosition(
        {-static_cast<float>(row.SnapshotXPosition), -static_cast<float>(row.SnapshotYPosition)});
    // The camera takes half of the extent in the row: a SnapshotScale of 12 gives 6.
    captureCamera->orthographicSize = static_cast<float>(row.SnapshotScale) / 2;
    spinMiniCharaDirectingPlayer->DeleteCurrentDirecting();
    // Lets a frame pass between removing the last pose and building the next, and stops a
    // cancelled round before it builds anything.
    co_await NextFrame(round.token);
    co_await spinMiniCharaDirectingPlayer->PlaySnap(row.SpinSetId, snapshot->CostumeMiniDict,
                                                    static_cast<float>(row.ExtractTime));
    // PlaySnap gets no token, so this wait is where a cancellation during posing takes effect,
    // before anything is rendered.
    co_await engine::DelayFrames(2, round.token);
    stage.SetLayerMask(studio->LayerMask());
    captureCamera->Render();
    // The pixels are read out before Develop starts waiting, so a later round may draw into the
    // render texture or replace it without spoiling this picture.
    co_await Develop(std::move(snapshot), round.sizeType, renderTexture->Read());
}

/// The picture is the player's, whatever becomes of the round: it is finished in any case.
Task<> SpinSnapPhotographManager::Develop(ISpinUtil::Snapshot snapshot, SnapshotSizeType sizeType,
                                          engine::Bitmap picture)
{
    // The task's closure copies what it captures; through shared pointers it copies two handles
    // and not the pixels, and both sides see the same result.
    const auto held = std::make_shared<const engine::Bitmap>(std::move(picture));
    const auto prepared = std::make_shared<std::optional<engine::PreparedTexture>>();
    // Taken before the wait because this component may be destroyed during it. Nothing after the
    // wait may touch a member; the service itself is checked again, as it can be gone as well.
    const Ref<ISpinUtil> pictures = spinUtil.Get();
    co_await engine::InBackground([=] { *prepared = engine::PreparedTexture::Compress(*held); });
    if (!pictures)
        co_return;
    auto texture = (*prepared)->Make();
    if (sizeType == SnapshotSizeType::Share)
        pictures->SetSpinSnapTextureForShare(std::move(texture));
    else
        pictures->AddSpinSnapTexture(snapshot, texture, NameOf(*snapshot, texture->IsCompressed()));
}

} // namespace k7n
