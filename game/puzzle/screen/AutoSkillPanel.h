#pragma once

#include "engine/scene/Component.h"
#include "game/puzzle/rules/play/PassiveSkillController.h"
#include "game/puzzle/screen/Track.h"

#include <vector>

namespace engine {
class Graphic;
class Image;
class Label;
class Material;
} // namespace engine

namespace k7n::Puzzle {

/// A card with the gauge of its automatic skill. While the skill works, it glows and tells its name.
class AutoSkillIcon final : public engine::Component
{
    COMPONENT(AutoSkillIcon)

public:
    void SetSkill(const PassiveSkillController::PassiveSkillIcon& icon);
    void OnActivated(double now);
    void Animate(const PassiveSkillController::PassiveSkillIcon& icon, double now);

private:
    engine::Own<engine::Material> material;
    float shownPoint = -1;
    Track fill;
    double shownUntil = 0;
    Track scale{{1, 1}};

    Ref<engine::Graphic> ring;
    Ref<engine::Image> iconImage;
    Ref<engine::Image> attributeImage;
    Ref<engine::Node> caption;
    Ref<engine::Label> skillNameText;
};

/// The four of them. What they change elsewhere shines there, too.
class AutoSkillPanel final : public engine::Component, public engine::IUpdate
{
    COMPONENT(AutoSkillPanel)

public:
    /// Once the cards' pictures are loaded.
    void Init(Play* play);
    void Update() override;

private:
    Ref<Play> play;
    std::vector<Ref<AutoSkillIcon>> passiveSkillIcons;
};

} // namespace k7n::Puzzle
