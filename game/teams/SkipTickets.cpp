/*
 * Runs the popups for skipping plays with tickets, and a ribbon that closes by itself. Init keeps
 * the offer, wires the buttons and opens the window; SetInfo redraws the costs from the offer and
 * skipCount. In SkipTicketPass every button changes the count through Choose, which limits it and
 * then redraws. The skip button leads either to the skip or to recovering stamina, depending on
 * the count at the tap.
 */
#include "game/teams/SkipTickets.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/packs/Menu.h"
#include "client/frame/services/EventUtil.h"
#include "client/ui/Buttons.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/ItemBars.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"

namespace k7n::TeamSetting {

COMPONENT_FIELDS(SkipticketBase, PopUpBase, errorText, closeBtn, skipBtn, infoButton, skipTicketBar,
                 staminaIcon, currentStaminaText, afterStaminaText)
REGISTER_COMPONENT(SkipTicketNormal, SkipticketBase)
REGISTER_COMPONENT(SkipTicketPass, SkipticketBase, skipTicketText, skipCountText, minusBtn, plusBtn, maxBtn)
REGISTER_COMPONENT(SkipTicketRibbon, PopUpBase)

std::uint32_t SkipticketBase::Tickets() const
{
    return userData->UserItemTable->FindById(ItemId::SkipTicketAutoRecovery)->ItemCount;
}

void SkipticketBase::Init(Offer value)
{
    offer = std::move(value);
    closeBtn->OnClick.Set(Bind(this, &SkipticketBase::CurtainCallBack));
    skipBtn->OnClick.Set(Bind(this, [this] {
        // Decided at the tap, with the count chosen by then. The callback carries copies of skip
        // and the count, so it needs nothing from the popup once that has left.
        Leave(offer.cost.Covers(skipCount)
                  ? Delegate<void()>(Lasting([skip = offer.skip, count = skipCount] { skip(count); }))
                  : offer.recoverStamina)
            .Forget();
    }));
    infoButton->UpdateButtonType(ViewType::Pazzle, HelpViewScene::SkipTicketPopup);
    infoButton->RefreshButtonCallBack();
    // A default id means no event, and the stamina icon stays as it is.
    if (offer.event != EventId{})
        ShowStaminaIcon(offer.event).Forget();
    SetInfo();
    OpenWindow().Forget();
}

void SkipticketBase::SetInfo()
{
    skipTicketBar->SetItem(ItemId::SkipTicketAutoRecovery, skipCount);
    // Signed and 64 bits wide, so a shortage shows as a negative number: 30 available at 20 each
    // for 2 plays gives -10, which also brings up the error text.
    const std::int64_t after = std::int64_t{offer.cost.available} - std::int64_t{offer.cost.each} * skipCount;
    currentStaminaText->SetText(std::to_string(offer.cost.available));
    afterStaminaText->SetText(std::to_string(after));
    afterStaminaText->SetColor(after < 0 ? ColorUtil::SuppressionColor : ColorUtil::AccentColor);
    errorText->GetNode().SetActive(after < 0);
}

Task<> SkipticketBase::ShowStaminaIcon(EventId event)
{
    if (const auto icon = co_await eventUtil->GetStaminaIconSprite(event))
        staminaIcon->SetSprite(icon);
}

void SkipTicketPass::Init(Offer offer)
{
    // Wired before the base's Init, which opens the window.
    minusBtn->OnClick.Set(Bind(this, [this] { Choose(skipCount - 1); }));
    plusBtn->OnClick.Set(Bind(this, [this] { Choose(skipCount + 1); }));
    maxBtn->OnClick.Set(Bind(this, [this] { Choose(Most()); }));
    SkipticketBase::Init(std::move(offer));
}

void SkipTicketPass::Choose(std::uint32_t count)
{
    // The inner max keeps the upper limit from falling below 1, as clamp requires. With Most() at
    // 3, a count of 4 becomes 3; with Most() at 0 the count stays 1.
    skipCount = std::clamp(count, 1U, std::max(Most(), 1U));
    SetInfo();
}

void SkipTicketPass::SetInfo()
{
    const auto enable = [](const Ref<MainButton>& button, bool can) {
        can ? button->ShowButton() : button->HideButton();
    };
    skipTicketText->SetText(std::to_string(Tickets()) + "/" + std::to_string(skipTicketMax));
    skipCountText->SetText(std::to_string(skipCount));
    enable(minusBtn, skipCount > 1);
    // At the limit both ways up are hidden. With a count of 1 and Most() at 0, all three buttons
    // are.
    enable(plusBtn, skipCount < Most());
    enable(maxBtn, skipCount < Most());
    // The base then redraws the bar and the stamina for the same count.
    SkipticketBase::SetInfo();
}

void SkipTicketRibbon::Init()
{
    OpenWindow().Forget();
    // Started without waiting for the opening, so the delay includes the time that takes.
    Run().Forget();
}

Task<> SkipTicketRibbon::Run()
{
    // Bound to the ribbon's own life through its token, so the wait doesn't outlast it.
    co_await engine::Delay(1000, DestroyToken());
    CurtainCallBack();
}

} // namespace k7n::TeamSetting
