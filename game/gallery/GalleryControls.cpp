/*
 * Runs a pop-up over a blurred screen, and a volume slider that drives a number and some gauges.
 * GalleryControls ties its button to the pop-up's Open, which resets the figure, fades the content
 * in and raises the blur; Close does the reverse and switches the node off at the end. The chosen
 * toggle decides up to which figure the label counts.
 */
#include "game/gallery/GalleryControls.h"

#include "engine/anim/Particles.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Renderer.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "game/gallery/GallerySound.h"

#include <cmath>

namespace k7n {

using namespace engine;

REGISTER_COMPONENT(GalleryPopUp, Component, content, window, choices, afterText, cancelButton, okButton,
                   outside, celebration)
REGISTER_COMPONENT(GalleryControls, Component, openButton, popUp, volumeSlider, volumeText, gauges)

namespace {

constexpr int Before = 86;
constexpr float OpenTime = 0.2F;

} // namespace

void GalleryPopUp::Awake()
{
    // The pop-up's canvas lies on the layer before which the pass runs.
    blur = Renderer::Get().AddPass(MakeBlurPass("GalleryBlur", "UI", 0));
    blur->material->SetColor("_Color", Color{0.06F, 0.06F, 0.1F, 0.5F});
    cancelButton->onClick.Add(Bind(this, &GalleryPopUp::Close));
    outside->onClick.Add(Bind(this, &GalleryPopUp::Close));
    okButton->onClick.Add(Bind(this, &GalleryPopUp::Take));
    for (const Choice& choice : choices)
        choice.toggle->onValueChanged.Add(Delegate<void(bool)>(this, [this](bool) { ShowGain(); }));
}

void GalleryPopUp::OnDestroy()
{
    // The renderer holds the pass too, so it must be taken out there. At shutdown the renderer may
    // already be gone, and blur is null if Awake never ran.
    if (blur && Renderer::Exists())
        Renderer::Get().RemovePass(blur);
}

void GalleryPopUp::Open()
{
    content->GetNode().SetActive(true);
    // Set before ShowGain, whose count starts from this value.
    after = Before;
    ShowGain();
    GallerySound::PlayEffect("open");
    // A fade-out still running from Close would switch the node off at its end, under the pop-up
    // that has just been opened.
    Tweens::Kill(content);
    content->SetAlpha(0);
    content->SetInteractable(true);
    // OutBack carries the scale a little past 1 before it settles.
    window->SetScale(0.9F);
    Tweens::Fade(content, 1, OpenTime).SetEase(Ease::OutQuad);
    Tweens::Scale(window, 1, OpenTime).SetEase(Ease::OutBack);
    Blur(1);
}

void GalleryPopUp::Close()
{
    GallerySound::PlayEffect("close");
    // Cut off at once rather than after the fade, so the buttons can't be pressed a second time
    // meanwhile. Open allows input again.
    content->SetInteractable(false);
    Tweens::Fade(content, 0, OpenTime).OnComplete([node = Ref<Node>(&content->GetNode())] {
        node->SetActive(false);
    });
    Blur(0);
}

void GalleryPopUp::Blur(float wanted)
{
    // The pass has to be on for the blur to be seen rising; the setter below switches it off when
    // the density is back at 0.
    blur->isActive = true;
    Tweens::To<float>([this] { return density; },
                      [this](float value) {
                          density = value;
                          blur->material->SetFloat("_BlurDensityRatio", value);
                          blur->isActive = value > 0;
                      },
                      wanted, OpenTime)
        .SetTarget(this);
}

void GalleryPopUp::ShowGain()
{
    // Counts from the figure now shown, not from Before. If the label has reached 91 and a choice
    // with a gain of 30 is switched on, it runs from 91 to 116. Toggles that are off are passed
    // over, so with none on the label stays as it is.
    for (const Choice& choice : choices) {
        if (!choice.toggle->IsOn())
            continue;
        Tweens::Kill(afterText);
        Tweens::To<int>([this] { return after; },
                        [this](int value) {
                            after = value;
                            afterText->SetText(std::to_string(value));
                        },
                        Before + choice.gain, 0.35F)
            .SetTarget(afterText);
    }
}

void GalleryPopUp::Take()
{
    Close();
    GallerySound::PlayEffect("achieve");
    celebration->Play();
}

void GalleryControls::Start()
{
    openButton->onClick.Add(Bind(popUp, &GalleryPopUp::Open));
    const auto follow = [this](float value) {
        volumeText->SetText(std::to_string(std::lround(value * 100)));
        for (const auto& gauge : gauges)
            gauge->SetValue(value);
    };
    volumeSlider->onValueChanged.Add(Delegate<void(float)>(this, follow));
    // Called once by hand, so that the number and the gauges match the slider before it is first
    // moved: 0.25 shows as 25.
    follow(volumeSlider->Value());
}

} // namespace k7n
