/*
 * Fills the two preview screens, one with a home background and one with a costume, from the data
 * pack the screen was opened with. The background is shown as soon as the view is bound, while the
 * costume is loaded by a coroutine that picks between a small skeletal figure and a full puppet.
 * Both leave through the shared Close.
 */
#include "game/home/PreviewScenes.h"

#include "client/frame/services/Home.h"
#include "client/models/PuppetController.h"
#include "client/models/SkeletalManager.h"
#include "client/ui/MainButton.h"
#include "engine/core/Log.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

namespace k7n::Home {

COMPONENT_FIELDS(PreviewSceneView, View, backBtn)
REGISTER_COMPONENT(BackgroundPreviewSceneView, PreviewSceneView, bgImage)
REGISTER_COMPONENT(BackgroundPreviewSceneLifeTimeScope, MVPLifetimeScope)
REGISTER_COMPONENT(CostumePreviewSceneView, PreviewSceneView, costumeParent)
REGISTER_COMPONENT(CostumePreviewSceneLifeTimeScope, MVPLifetimeScope)

void PreviewSceneView::Initialize()
{
    backBtn->OnClick.Set(Bind(this, [this] { OnBack(); }));
}

void PreviewSceneView::Close(const Action& after)
{
    // Asked before LeaveScreen starts, so a second tap while the screen is already leaving doesn't
    // run the action again.
    if (!IsLeaving())
        after();
    LeaveScreen().Forget();
}

void BackgroundPreviewSceneView::AfterBind()
{
    const BackgroundId id = sceneDataPack->GetData<BackgroundPreviewSceneDataPack>().BackgroundId;
    picture.Show(bgImage, backgroundUtil->GetHomeBackgroundFileName(id));
}

Task<> CostumePreviewSceneView::Show()
{
    const auto& pack = sceneDataPack->GetData<CostumePreviewSceneDataPack>();
    try {
        if (pack.CostumeType == CostumeType::Mini) {
            co_await SkeletalManager::GenerateCharacterSkeletal(
                *GetScene()->GetContainer(), pack.CostumeMiniId, costumeParent, {0, -300}, 0.2F, "Default", 1,
                "Idle_Loop", true, DestroyToken());
            // The small figure needs neither the model table nor the fade below.
            co_return;
        }
        const MstCostumeModel& costume =
            table->MstCostumeModelTable->FindByCostumeModelId(pack.CostumeModelId);
        PuppetController* puppet = co_await PuppetManager::GetOrMake().GeneratePuppetAsync(
            std::string(costume.CostumeModelFileName), costumeParent, {}, PuppetScene::CostumePreview, false,
            true, DestroyToken());
        if (puppet)
            puppet->Fade(1, 0.3F);
    } catch (const engine::OperationCanceled&) {
        // Caught ahead of the general handler, so that a load cancelled with the view isn't logged
        // as a failed one.
        throw;
    } catch (const std::exception& e) {
        // A failed load ends here: the screen stays open without a costume, and the back button
        // still works.
        engine::LogWarning(std::string("Puppetのロードに失敗しました: ") + e.what());
    }
}

} // namespace k7n::Home
