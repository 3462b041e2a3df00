/*
 * Charges one automatic skill per card and runs it when it is full. Points reach AddSkillPoint by
 * colour or for all cards at once; those that fill an icon start ActivateSkill, which sets active,
 * does the effect in Use and clears both charge and active at the end. The effect queries keep no
 * totals: they scan the icons at each call, so a bonus ends with its icon. The pointers in active
 * lead into icons, a fixed array that Init has to fill first.
 */
#include "game/puzzle/rules/play/PassiveSkillController.h"

#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/PuzzleActionTimerController.h"
#include "game/puzzle/rules/play/PuzzleLifeController.h"
#include "game/puzzle/rules/play/SpSkillController.h"

namespace k7n::Puzzle {

namespace {

/// Sun cards charge faster than the others, on every stage.
constexpr float SunFactor = 1.3F;
// Recovery heals at once; its icon just stays active for this time.
constexpr int RecoveryMs = 1000;
constexpr int MostPicks = 3;

PassiveSkillType ShowerOf(CardAttributeCode attribute)
{
    using enum PassiveSkillType;
    // The attribute itself is the index, so the order here must follow CardAttributeCode. Codes
    // below All are raised to it, as a negative one would turn into a huge index.
    constexpr std::array Showers{None, SunShower, MoonShower, StarShower};
    return Showers[static_cast<std::size_t>(std::max(attribute, CardAttributeCode::All))];
}

} // namespace

void PassiveSkillController::Init(const PuzzleParty& party)
{
    for (std::size_t i = 0; i < icons.size(); ++i) {
        const PuzzleParty::Card& card = party.cards[i];
        icons[i] = {.skill = card.autoSkill,
                    .attribute = card.attribute,
                    .cost = static_cast<int>(card.AutoSkillCost)};
    }
}

// Charging

void PassiveSkillController::AddPoint(PieceColor color, float point)
{
    const CardAttributeCode attribute = PuzzleUtil::GetAttribute(color);
    if (attribute < CardAttributeCode::Sun)
        return;
    for (std::size_t i = 0; i < icons.size(); ++i) {
        // Each card of the attribute gets the full points: a sun block of 5 gives 1.3 * 5 = 6.5 to
        // every sun card.
        if (icons[i].attribute == attribute)
            AddSkillPoint(i, attribute == CardAttributeCode::Sun ? SunFactor * point : point);
    }
}

void PassiveSkillController::ChargeAutoSkill(int addition)
{
    for (std::size_t i = 0; i < icons.size(); ++i)
        AddSkillPoint(i, static_cast<float>(addition));
}

void PassiveSkillController::AddSkillPoint(std::size_t order, float point)
{
    PassiveSkillIcon& icon = icons[order];
    const auto cost = static_cast<float>(icon.cost);
    // A full one saves nothing for later, and one without a cost never works.
    if (icon.skillPoint >= cost || icon.IsActivated() ||
        icon.skill.passiveSkillType == PassiveSkillType::None)
        return;
    // With 95 of 100 points, 6.5 more stop at 100 and the rest is lost. The icon stays full until
    // its skill is over, which keeps it from starting twice.
    icon.skillPoint = std::min(icon.skillPoint + point, cost);
    if (icon.skillPoint >= cost)
        ActivateSkill(order).Forget();
}

// Working

Task<> PassiveSkillController::ActivateSkill(std::size_t order)
{
    PassiveSkillIcon& icon = icons[order];
    const engine::Finally isOver([&icon] {
        icon.active = nullptr;
        icon.skillPoint = 0;
    });
    // Set before the event, so that listeners find the icon activated.
    icon.active = &icon.skill;
    activated(static_cast<int>(order));
    if (icon.skill.passiveSkillType == PassiveSkillType::Repeat)
        icon.active = ChooseRepeated(order);
    if (icon.active)
        co_await Use(order);
}

/// Left to chance, which may find none: that of another card, and not one that repeats, too.
const PassiveSkill* PassiveSkillController::ChooseRepeated(std::size_t order)
{
    // Only the skill is borrowed: the other card keeps its charge. If no pick fits, the activation
    // ends with the points spent.
    for (int i = 0; i < MostPicks; ++i) {
        const auto pick = static_cast<std::size_t>(play->random.Range(0, PuzzleParty::OwnCards));
        const PassiveSkillType type = icons[pick].skill.passiveSkillType;
        if (pick != order && type != PassiveSkillType::None && type != PassiveSkillType::Repeat)
            return &icons[pick].skill;
    }
    return nullptr;
}

Task<> PassiveSkillController::Use(std::size_t order)
{
    const PassiveSkill& skill = *icons[order].active;
    const int value = skill.values[0];
    switch (skill.passiveSkillType) {
    case PassiveSkillType::DamageGuard:
        // The guard runs beside the timer below, which keeps the icon active for as many seconds.
        play->life->DamageGuard(value * 1000).Forget();
        [[fallthrough]];
    case PassiveSkillType::Score:
    case PassiveSkillType::ComboBonus:
    case PassiveSkillType::SunShower:
    case PassiveSkillType::MoonShower:
    case PassiveSkillType::StarShower:
        co_return co_await play->timers->StartTimerAsync(static_cast<float>(value), DestroyToken());
    case PassiveSkillType::Recovery:
        play->life->Recover(static_cast<float>(value));
        co_return co_await engine::Delay(RecoveryMs, DestroyToken());
    case PassiveSkillType::Recast:
        for (std::size_t i = 0; i < icons.size(); ++i) {
            // When a Repeat card has borrowed this skill, order is the borrower, so the card that
            // owns the skill can be charged too.
            if (i != order)
                AddSkillPoint(i, static_cast<float>(value));
        }
        co_return;
    case PassiveSkillType::Haste:
        // A value of 30 means a chance of 30 in 100, and also 30 SP when it hits.
        if (play->random.Range(0, 100) < value)
            play->spSkill->AddSp(static_cast<float>(value));
        co_return;
    case PassiveSkillType::None:
    case PassiveSkillType::Repeat:
        co_return;
    }
}

// Effects

template <class F>
void PassiveSkillController::VisitActive(PassiveSkillType type, F visit) const
{
    // Looks at active, not at skill, so a repeated skill counts under the type that was borrowed.
    for (const PassiveSkillIcon& icon : icons) {
        if (icon.active && icon.active->passiveSkillType == type)
            visit(icon.active->values[1]);
    }
}

int PassiveSkillController::AddBonusScore(int score) const
{
    int bonus = 0;
    VisitActive(PassiveSkillType::Score, [&](int percent) {
        // The product needs 64 bits: 30,000,000 * 100 exceeds a 32-bit int. Each share is cut to a
        // whole number by itself, so two of 15% on 150 give 22 + 22 = 44.
        bonus += static_cast<int>(static_cast<std::int64_t>(score) * percent / 100);
    });
    return bonus;
}

float PassiveSkillController::ComboBonusPSCoeff() const
{
    float factor = 1;
    // Shares add up and don't multiply: 20 and 30 give 1.5.
    VisitActive(PassiveSkillType::ComboBonus,
                [&](int percent) { factor += static_cast<float>(percent) / 100; });
    return factor;
}

bool PassiveSkillController::ShowerIsActive() const
{
    using enum PassiveSkillType;
    return IsTargetSkillContinued(SunShower) || IsTargetSkillContinued(MoonShower) ||
           IsTargetSkillContinued(StarShower);
}

float PassiveSkillController::GetShowerRate(PieceColor color) const
{
    float rate = 1;
    const PassiveSkillType shower = ShowerOf(PuzzleUtil::GetAttribute(color));
    // Here the value is a whole addition, not a percentage: 2 makes the rate 3.
    if (shower != PassiveSkillType::None)
        VisitActive(shower, [&](int addition) { rate += static_cast<float>(addition); });
    return rate;
}

bool PassiveSkillController::IsTargetSkillContinued(PassiveSkillType type) const
{
    return std::ranges::any_of(icons, [type](const PassiveSkillIcon& icon) {
        return icon.active && icon.active->passiveSkillType == type;
    });
}

} // namespace k7n::Puzzle
