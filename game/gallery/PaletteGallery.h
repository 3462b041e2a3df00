#pragma once

#include "client/frame/GradientUtil.h"
#include "client/frame/Mvp.h"

#include <string>

namespace engine {
class Label;
}

namespace k7n {

class SimpleGradientImage;

/// One colour or gradient with its name.
class PaletteSwatch : public engine::Component
{
    COMPONENT(PaletteSwatch)

public:
    void Show(const std::string& name, engine::Color color);
    /// Scene files choose a gradient by the number that stands beside its name.
    void Show(GradientType gradient);

private:
    Ref<SimpleGradientImage> paint;
    Ref<engine::Label> nameText;
};

/// The gallery's page of all colours and gradients that the game is painted with.
class PaletteGallery : public engine::Component
{
    COMPONENT(PaletteGallery)

protected:
    void Start() override;

private:
    PaletteSwatch& AddTo(engine::Node& group) const;
    /// All of a kind, which follow its value.
    void AddGradients(engine::Node& group, GradientType kind) const;

    Ref<PaletteSwatch> swatch;
    Ref<engine::Node> surfaces;
    Ref<engine::Node> meanings;
    Ref<engine::Node> cast;
    Ref<engine::Node> castOnStages;
    Ref<engine::Node> twoColors;
    Ref<engine::Node> threeColors;
};

} // namespace k7n
