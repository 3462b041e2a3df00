/*
 * Opens one costume on a screen of its own, with controls that can be hidden. The model looks up
 * the costume that the scene data names and sends its file name and character through OnInit; the
 * view then generates the puppet, fades it in and hands it to the pinch control. Position and face
 * distance are looked up by character, and the placement also depends on the shape of the screen.
 */
#include "game/encyclopedia/PuppetSidewaysScene.h"

#include "client/frame/UtilDevice.h"
#include "client/models/PuppetManager.h"
#include "client/models/PuppetPlacement.h"
#include "client/models/PuppetSidewaysPuppetMoveController.h"
#include "client/ui/Curtains.h"
#include "client/ui/MainButton.h"
#include "engine/draw/Renderer.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

namespace k7n::StaffData {

REGISTER_COMPONENT(PuppetSidewaysSceneView, View, defaultCanvasFadeController, parent, hideUIBtn, showUIBtn,
                   returnBtn, sliderObj, pinchInPinchOut, puppetCharacterPosAndScaleData,
                   puppetFaceDistanceFromCenterData)
REGISTER_COMPONENT(PuppetSidewaysSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// Both long shapes share one placement, and a shape that isn't named here falls back to the plain
// sideways one.
PuppetScene SceneOf(Util::DisplayShape shape)
{
    switch (shape) {
    case Util::DisplayShape::Long:
    case Util::DisplayShape::Long_21_9:
        return PuppetScene::SidewaysIsLongDisplayResolution;
    case Util::DisplayShape::Large:
        return PuppetScene::SidewaysIsLargeDisplayResolution;
    default:
        return PuppetScene::Sideways;
    }
}

} // namespace

void PuppetSidewaysSceneModel::AfterBind()
{
    const MstCostumeModel& costume = table->MstCostumeModelTable->FindByCostumeModelId(
        sceneDataPack->GetData<PuppetSidewaysSceneDataPack>().CostumeModelId);
    // The view's loading starts from here, so OnInit must be bound before AfterBind runs.
    OnInit(std::string(costume.CostumeModelFileName), costume.CharacterId);
    Model::AfterBind();
}

void PuppetSidewaysSceneView::Initialize()
{
    hideUIBtn->OnClick.Set(Bind(this, [this] { ShowControls(false); }));
    showUIBtn->OnClick.Set(Bind(this, [this] { ShowControls(true); }));
    ShowControls(true);
}

void PuppetSidewaysSceneView::AfterBind()
{
    defaultCanvasFadeController->Show().Forget();
}

// The button that brings the controls back is shown just when they are hidden, so there is a way
// out of either state.
void PuppetSidewaysSceneView::ShowControls(bool areShown)
{
    returnBtn->SetActive(areShown);
    hideUIBtn->GetNode().SetActive(areShown);
    sliderObj->SetActive(areShown);
    showUIBtn->GetNode().SetActive(!areShown);
}

Task<> PuppetSidewaysSceneView::Show(std::string fileName, CharacterId id)
{
    constexpr float seconds = 0.3F;
    PuppetController* puppet = co_await PuppetManager::GetOrMake().GeneratePuppetAsync(
        std::move(fileName), parent.Get(), puppetCharacterPosAndScaleData->GetPosByCharacterId(id),
        SceneOf(Util::ShapeOf(engine::Renderer::Get().ScreenSize())), true, true, DestroyToken());
    if (!puppet)
        co_return;
    puppet->Get<engine::Canvas>()->SetOverrideSorting(false); // Behind the controls.
    puppet->Fade(1, seconds);
    // The pinch control needs the finished puppet, so it can't be set up in Initialize.
    pinchInPinchOut->Init(puppet, puppetFaceDistanceFromCenterData->GetDistanceByCharacterId(id));
}

} // namespace k7n::StaffData
