/*
 * Draws each automatic skill as a ring that fills with its points and glows while the skill works.
 * The panel gives every icon its skill once, passes activations on by index and hands over the
 * current state each frame. Init must come first, since SetSkill makes the material that Animate
 * writes to; until then Update does nothing. All times are on the play's clock.
 */
#include "game/puzzle/screen/AutoSkillPanel.h"

#include "client/assets/ResourceManager.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/screen/Paint.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(AutoSkillIcon, engine::Component, ring, iconImage, attributeImage, caption, skillNameText)
REGISTER_COMPONENT(AutoSkillPanel, engine::Component, passiveSkillIcons)

namespace {

/// A skill that works at once is seen for a moment, too.
constexpr double ShownSeconds = 1;

engine::Color ColorOf(CardAttributeCode attribute)
{
    using engine::Color;
    constexpr std::array Colors{Color{1, 1, 1, 1}, Color{1, 0.5764F, 0.8156F, 1},
                                Color{0.5961F, 0.8824F, 1, 1}, Color{0.8431F, 1, 0.4275F, 1}};
    // Codes below All are treated as All before the cast, as a negative one would turn into a huge
    // index.
    return Colors[static_cast<std::size_t>(std::max(attribute, CardAttributeCode::All))];
}

void Show(engine::Image& image, const std::string& name)
{
    image.GetNode().SetActive(!name.empty());
    if (!name.empty())
        image.SetSprite(ResourceManager::LoadDirect<engine::Sprite>(name));
}

} // namespace

void AutoSkillIcon::SetSkill(const PassiveSkillController::PassiveSkillIcon& icon)
{
    GetNode().SetActive(!icon.skill.iconFileName.empty());
    material = Paint(*ring, "Puzzle/SkillRing");
    material->SetColor("_Color", ColorOf(icon.attribute));
    Show(*iconImage, icon.skill.iconFileName);
    Show(*attributeImage, icon.skill.SkillIconFileName);
    skillNameText->SetText(icon.skill.skillName);
    caption->SetActive(false);
}

void AutoSkillIcon::OnActivated(double now)
{
    shownUntil = now + ShownSeconds;
    scale.Play({{0.12F, {1.2F, 1.2F}}, {0.35F, {1, 1}, engine::Ease::OutBack}}, now);
    fill.Play({{0.1F, {1, 0}}}, now);
    // Forces Animate to see a change once the glow is over, so the ring fills again from the 0 set
    // above even if the points are the same as before.
    shownPoint = -1;
}

void AutoSkillIcon::Animate(const PassiveSkillController::PassiveSkillIcon& icon, double now)
{
    const bool isShown = icon.IsActivated() || now < shownUntil;
    if (icon.skillPoint != shownPoint && !isShown) {
        shownPoint = icon.skillPoint;
        // 3 points at a cost of 12 fill the ring to 0.25 within half a second. The lower limit of
        // 1 keeps a cost of 0 from dividing by zero.
        fill.Play({{0.5F, {icon.skillPoint / static_cast<float>(std::max(icon.cost, 1)), 0}}}, now);
    }
    material->SetFloat("_Range", isShown ? 1 : fill.At(now).x);
    // All of them breathe together.
    material->SetFloat("_Glow", isShown ? 0.75F + 0.25F * std::sin(static_cast<float>(now) * 5) : 0);
    caption->SetActive(isShown);
    GetNode().SetScale(scale.At(now));
}

void AutoSkillPanel::Init(Play* newPlay)
{
    play = newPlay;
    const auto& icons = play->passiveSkill->PassiveSkillIcons();
    // The scene must hold at least as many icons as there are skills.
    for (std::size_t i = 0; i < icons.size(); ++i)
        passiveSkillIcons[i]->SetSkill(icons[i]);
    play->passiveSkill->activated.Add(Bind(this, [this](int order) {
        passiveSkillIcons[static_cast<std::size_t>(order)]->OnActivated(play->Now());
    }));
}

void AutoSkillPanel::Update()
{
    if (!play)
        return;
    const auto& icons = play->passiveSkill->PassiveSkillIcons();
    for (std::size_t i = 0; i < icons.size(); ++i)
        passiveSkillIcons[i]->Animate(icons[i], play->Now());
}

} // namespace k7n::Puzzle
