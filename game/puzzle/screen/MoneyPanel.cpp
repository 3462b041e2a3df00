/*
 * Shows the play's money, a moment after it has changed, and makes the coin and the number jump;
 * Update does it all by comparing money with shownMoney.
 */
#include "game/puzzle/screen/MoneyPanel.h"

#include "client/frame/UtilText.h"
#include "engine/text/Label.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(MoneyPanel, engine::Component, coin, moneyText)

void MoneyPanel::Initialize(Play* newPlay, bool showMoney)
{
    play = newPlay;
    GetNode().SetActive(showMoney);
}

void MoneyPanel::Update()
{
    if (!play)
        return;
    const double now = play->Now();
    if (play->board->money != shownMoney && now >= countAt) {
        constexpr double FlightSeconds = 0.1;
        // 0 means that no wait is running. The money is read again when the wait ends, so gains at
        // 5.0 and 5.05 appear together at about 5.1.
        if (countAt == 0) {
            countAt = now + FlightSeconds;
            return;
        }
        countAt = 0;
        shownMoney = play->board->money;
        moneyText->SetText(Util::GroupDigits(shownMoney));
        jump.Set({0, -10});
        jump.Play({{0.1F, {}}}, now);
        scale.Play({{0.08F, {1.25F, 1.25F}}, {0.22F, {1, 1}}}, now);
    }
    moneyText->GetNode().SetAnchoredPosition(jump.At(now));
    coin->SetScale(scale.At(now));
}

} // namespace k7n::Puzzle
