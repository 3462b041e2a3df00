/*
 * Gives a pop-up its camera and canvas, and works out from the main camera's stack which blur and
 * curtain the screen gets. SetPopUpBase fills the frame and puts its camera on that stack; it must
 * run before SetPopUpActive, which needs the canvas. Each switch sorts the stack anew, and
 * destroying the frame takes its camera off again. The tags of the stacked cameras carry the wish
 * for a curtain from SetPopUpBase to ApplyCameraStackBlur.
 */
#include "client/ui/PopUpFrame.h"

#include "client/frame/RenderFeatureManager.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"

namespace k7n {

using engine::Camera;
using engine::Canvas;
using engine::Node;

REGISTER_COMPONENT(PopUpFrame, Component, popUpCamera, canvasBase)
REGISTER_COMPONENT(NoticesKeepOff)

namespace {

/// The camera below all pop-ups. A screen that needs no other one gets this.
Camera* MainCamera()
{
    if (Camera* main = Camera::Main())
        return main;
    // Made in the persistent scene, so it does not belong to the screen that happened to ask
    // first.
    auto* camera = engine::SceneManager::Get().Persistent().AddRoot("MainCamera")->AddComponent<Camera>();
    camera->depth = -100;
    return camera;
}

std::string_view TagFor(const RebuildData& data)
{
    // Without a black curtain, IsSpin has no effect.
    if (!data.IsBlackCurtain)
        return PopUpFrame::Default;
    return data.IsSpin ? PopUpFrame::SpinColorCurtain : PopUpFrame::NormalColorCurtain;
}

} // namespace

void ApplyCameraStackBlur(const Camera* leaving)
{
    constexpr BlurLayer Ours = BlurLayer::UI | BlurLayer::ColorCurtain;
    const Camera* main = Camera::Main();
    bool hasAny = false;
    bool hasNormal = false;
    bool hasSpin = false;
    for (const auto& camera : main ? main->Stack() : std::vector<Ref<Camera>>()) {
        if (!camera || camera.Get() == leaving)
            continue;
        hasAny = true;
        hasNormal = hasNormal || camera->tag == PopUpFrame::NormalColorCurtain;
        hasSpin = hasSpin || camera->tag == PopUpFrame::SpinColorCurtain;
    }
    // The normal curtain wins over the spinning one when the stack holds both. An empty stack, or
    // no main camera, wants nothing.
    const BlurLayer wanted = (hasAny ? BlurLayer::UI : BlurLayer::None) | (hasNormal ? BlurLayer::NormalColor
                                                                           : hasSpin ? BlurLayer::SpinColor
                                                                                     : BlurLayer::None);
    auto& manager = RenderFeatureManager::Instance();
    // First what comes, then what goes: so a change of colour is no fade.
    manager.SetEnableBlur(wanted);
    // Touches only the layers handled here. With UI and Overlay on and the last camera leaving,
    // wanted is None: UI goes off, while Overlay stays under the care of SetOverlay.
    manager.SetDisableBlur(manager.BlurType() & Ours & ~wanted);
}

PopUpBase* PopUpFrame::SetPopUpBase(PopUpBase* popUpBase, std::string_view templateName,
                                    const RebuildData& data)
{
    mainCameraData = MainCamera();
    PopUpBase* popUp = popUpBase;
    if (popUpBase && popUpBase->GetIsRootPopUp()) {
        TakeRootPopUp(popUpBase);
    } else {
        canvas = canvasBase;
        if (data.IsOverlay)
            LieAboveAll();
        Node* made = popUpBase ? Instantiate(popUpBase->GetNode(), &canvas->GetNode())
                               : engine::Instantiate(templateName, &canvas->GetNode());
        // Null if the template's node has no PopUpBase; MakeInFrame then destroys this frame.
        popUp = made->Get<PopUpBase>();
    }
    popUpCamera->tag = TagFor(data);
    mainCameraData->AddToStack(popUpCamera);
    canvas->SetCamera(popUpCamera);
    if (popUp)
        popUp->SetPopUpFrame(this);
    return popUp;
}

/// The screen's own view moves in as it is, with its canvas.
void PopUpFrame::TakeRootPopUp(PopUpBase* popUpBase)
{
    canvasBase->GetNode().Destroy();
    // The pop-up has no frame yet, so this gives the view's own canvas. Both fields must then
    // point to it, as the frame's first canvas is being destroyed.
    canvas = popUpBase->GetCanvas();
    canvasBase = canvas;
    canvas->GetNode().SetParent(&GetNode());
}

void PopUpFrame::LieAboveAll()
{
    constexpr int AboveBlockedTouches = 32768; // Errors can be answered while nothing else can be touched.
    canvas->SetMode(Canvas::Mode::Overlay);
    canvas->SetSorting("Error", AboveBlockedTouches);
}

void PopUpFrame::SetPopUpActive(bool enable)
{
    popUpCamera->GetNode().SetActive(enable);
    canvas->GetNode().SetActive(enable);
    // Opening restores full opacity and touch, whatever values the group was left with.
    if (auto* group = enable ? canvas->Get<engine::CanvasGroup>() : nullptr) {
        group->SetAlpha(1);
        group->SetBlocksRaycasts(true);
    }
    // Comes after the switching, because Sort looks for the topmost camera that is active.
    Sort();
}

void PopUpFrame::Sort()
{
    if (!mainCameraData)
        return;
    mainCameraData->SortStack();
    // The last active camera in the sorted stack wins. Of three with the third switched off, the
    // second gets PopUpRender and the others DefaultRender.
    Camera* top = nullptr;
    for (const auto& camera : mainCameraData->Stack()) {
        camera->rendererIndex = DefaultRender;
        if (camera->IsActiveAndEnabled())
            top = camera;
    }
    if (top)
        top->rendererIndex = PopUpRender;
}

void PopUpFrame::OnDestroy()
{
    // The camera goes first, so that the sorting picks a new top and the blur is worked out
    // without it.
    if (mainCameraData)
        mainCameraData->RemoveFromStack(popUpCamera);
    Sort();
    ApplyCameraStackBlur();
}

} // namespace k7n
