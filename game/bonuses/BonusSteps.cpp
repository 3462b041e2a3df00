/*
 * Builds a row of dots with arrows between them on a line, then animates it. Init creates the
 * parts and hides the dots, Draw starts the tweens on them, and Finish ends those tweens early, so
 * the calls belong in that order.
 */
#include "game/bonuses/BonusSteps.h"

#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "game/bonuses/BonusSheet.h"

namespace k7n::Home {

using engine::Tweens;

REGISTER_COMPONENT(BonusSteps, Component, line, dot, todayDot, arrow)

namespace {

constexpr float DrawingTime = 35.0F / 60;
constexpr float DotTime = 0.3F;

} // namespace

void BonusSteps::Init(const std::vector<LoginBonusInfo>& days, float distance)
{
    // The row is centred on 0. Three days at a distance of 100 give a length of 200, dots at -100,
    // 0 and 100, and arrows at -50 and 50.
    length = distance * static_cast<float>(days.size() - 1);
    line->SetAnchoredPosition({-length / 2, line->AnchoredPosition().y});
    line->SetSizeDelta({0, line->Size().y});
    for (std::size_t i = 0; i < days.size(); ++i) {
        const float x = distance * static_cast<float>(i) - length / 2;
        auto* made = engine::Instantiate(days[i].isToday ? todayDot : dot, &GetNode());
        made->GetNode().SetActive(true);
        made->GetNode().SetAnchoredPosition({x, line->AnchoredPosition().y});
        made->GetNode().SetScale(1.5F);
        made->SetAlpha(0);
        dots.emplace_back(made);
        if (i == 0)
            continue;
        engine::Node& way = engine::Instantiate(arrow, &GetNode())->GetNode();
        way.SetActive(true);
        way.SetAnchoredPosition({x - distance / 2, arrow->GetNode().AnchoredPosition().y});
    }
}

void BonusSteps::Draw()
{
    Tweens::Resize(line, {length, line->Size().y}, DrawingTime);
    for (std::size_t i = 0; i < dots.size(); ++i) {
        // The dots share DrawingTime evenly, so they follow the tip of the growing line. With
        // seven dots, one starts every twelfth of a second.
        const float delay = DrawingTime * static_cast<float>(i) / static_cast<float>(dots.size());
        Tweens::Fade(dots[i], 1, DotTime).SetDelay(delay);
        Tweens::Scale(&dots[i]->GetNode(), 1, DotTime).SetDelay(delay);
    }
}

void BonusSteps::Finish()
{
    Tweens::Kill(line.Get(), true);
    // Draw fades the group but scales its node, so both have to be ended.
    for (const auto& shown : dots) {
        Tweens::Kill(shown.Get(), true);
        Tweens::Kill(&shown->GetNode(), true);
    }
}

} // namespace k7n::Home
