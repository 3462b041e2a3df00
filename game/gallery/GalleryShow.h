#pragma once

#include "engine/ui/Button.h"

#include <string>
#include <vector>

namespace engine {
class Animator;
class Label;
class MovieSurface;
class ParticleSystem;
class Toggle;
} // namespace engine

namespace k7n {

/// Texts: one whose links can be tapped, one that appears letter by letter, figures that count.
class GalleryTexts : public engine::Component, public engine::IPointerClick
{
    COMPONENT(GalleryTexts)

public:
    void OnPointerClick(engine::PointerEvent& event) override;

protected:
    void OnEnable() override;

private:
    void ShowLine();

    engine::Ref<engine::Label> tagText;
    engine::Ref<engine::Label> linkText;
    engine::Ref<engine::Label> speechText;
    engine::Ref<engine::Label> countText;
    std::vector<std::string> lines;
    std::size_t line = 0;
};

/// All icons of the app, each with its name.
class GalleryIcons : public engine::Component
{
    COMPONENT(GalleryIcons)

protected:
    void Awake() override;

private:
    engine::Ref<engine::Node> icon; ///< The template for each.
};

/// Things that move: effects, an animator's states, a movie.
class GalleryMotion : public engine::Component
{
    COMPONENT(GalleryMotion)

protected:
    void Start() override;

private:
    struct Effect
    {
        engine::Ref<engine::Button> button;
        std::string effect;
        FIELDS(button, effect)
    };
    std::vector<Effect> effects;
    engine::Ref<engine::ParticleSystem> particles;
    engine::Ref<engine::Animator> animator;
    engine::Ref<engine::Button> leaveButton;
    engine::Ref<engine::MovieSurface> movie;
    engine::Ref<engine::Toggle> movieSwitch;
};

} // namespace k7n
