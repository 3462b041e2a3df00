/*
 * Offers a pop-up with choices over a blurred screen, and the controls that open it and set a
 * volume. Who opens the pop-up needs only Open; it closes itself by its own buttons.
 */
#pragma once

#include "engine/ui/Toggle.h"

#include <vector>

namespace engine {
class Button;
class CanvasGroup;
class Label;
class ParticleSystem;
class RenderPass;
class Slider;
} // namespace engine

namespace k7n {

/// A pop-up, over a screen that gets blurred.
class GalleryPopUp : public engine::Component
{
    COMPONENT(GalleryPopUp)

public:
    void Open();
    void Close();

protected:
    void Awake() override;
    // Gives the blur pass back to the renderer.
    void OnDestroy() override;

private:
    struct Choice
    {
        engine::Ref<engine::Toggle> toggle;
        // Added to a fixed starting figure when this toggle is on.
        int gain = 0;
        FIELDS(toggle, gain)
    };
    void ShowGain();
    void Take();
    void Blur(float density);

    engine::Ref<engine::CanvasGroup> content;
    engine::Ref<engine::Node> window;
    std::vector<Choice> choices;
    engine::Ref<engine::Label> afterText;
    engine::Ref<engine::Button> cancelButton;
    engine::Ref<engine::Button> okButton;
    engine::Ref<engine::Button> outside;
    engine::Ref<engine::ParticleSystem> celebration;
    // Made once in Awake and then only switched on and off.
    engine::Ref<engine::RenderPass> blur;
    // The blur's present strength, from 0 to 1, from which the next change starts.
    float density = 0;
    // The figure now on the label, kept so that a new count can go on from it.
    int after = 0;
};

/// Everything that a finger can work.
class GalleryControls : public engine::Component
{
    COMPONENT(GalleryControls)

protected:
    void Start() override;

private:
    engine::Ref<engine::Button> openButton;
    engine::Ref<GalleryPopUp> popUp;
    engine::Ref<engine::Slider> volumeSlider;
    engine::Ref<engine::Label> volumeText;
    std::vector<engine::Ref<engine::Slider>> gauges;
};

} // namespace k7n
