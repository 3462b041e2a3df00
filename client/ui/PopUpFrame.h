#pragma once

#include "client/frame/RenderFeatures.h"
#include "client/ui/PopUp.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"

#include <string_view>

namespace k7n {

/// Blurs and tints the screen as the stacked cameras want it; the one that is leaving has no say.
void ApplyCameraStackBlur(const engine::Camera* leaving = nullptr);

/// What holds one pop-up: a camera of its own on top of the main one, and a canvas. Until it is opened, it
/// can neither be seen nor touched.
class PopUpFrame : public engine::Component
{
    COMPONENT(PopUpFrame)

public:
    // The passes that run for a stacked camera: only the topmost one blurs what lies behind it.
    static constexpr int PopUpRender = RendererFeatures::PopUpRender;
    static constexpr int DefaultRender = RendererFeatures::DefaultRender;

    // The cameras' tags tell which of them want a curtain of colour.
    static constexpr std::string_view Default = "PopUpCamera";
    static constexpr std::string_view ColorCurtain = "ColorCurtainPopUp";
    static constexpr std::string_view NormalColorCurtain = "NormalColorCurtainPopUp";
    static constexpr std::string_view SpinColorCurtain = "SpinColorCurtainPopUp";

    /// Takes a copy of the template, or the screen's own view as it is; without one, a copy of the template
    /// file of this name. Gives the pop-up it now holds, if there is one.
    PopUpBase* SetPopUpBase(PopUpBase* popUpBase, std::string_view templateName, const RebuildData& data);
    void SetPopUpActive(bool enable);
    void Sort();
    engine::Canvas* GetCanvas() const { return canvas; }
    engine::Camera* PopUpCamera() const { return popUpCamera; }

protected:
    void OnDestroy() override;

private:
    void TakeRootPopUp(PopUpBase* popUpBase);
    void LieAboveAll();

    Ref<engine::Camera> popUpCamera;
    Ref<engine::Canvas> canvasBase;
    Ref<engine::Camera> mainCameraData;
    Ref<engine::Canvas> canvas;
};

/// Marks a window, whose edge no notice may cross.
class NoticesKeepOff : public engine::Component
{
    COMPONENT(NoticesKeepOff, engine::Component)
};

} // namespace k7n
