/*
 * Works out what the question before a draw says, from the button and from what the player owns.
 * `Make` picks one of four ways by the button's cost item, and each fills a fresh `Confirmation`
 * with text ids, their values, and what is used or missing. Nothing is spent here: the counts are
 * only read, at the moment of the call.
 */
#include "game/gacha/GachaConfirmation.h"

#include "client/user/UserData.h"
#include "schema/ITable.h"
#include "schema/master/Gacha.h"
#include "schema/master/Items.h"
#include "schema/messages/Items.h"

#include <algorithm>

namespace k7n::Gacha {

namespace {

// The placeholder's name depends on how many values there are: a single one replaces `val`,
// several replace `val1`, `val2` and so on, in the order given. So {3, 2100, 10} gives 3 for
// `val1`, 2100 for `val2` and 10 for `val3`.
Confirmation::Line Say(int textId, std::initializer_list<std::int64_t> values)
{
    Confirmation::Line line{.textId = textId, .values = {}};
    const bool isOne = values.size() == 1;
    int number = 0;
    for (const std::int64_t value : values) {
        ++number;
        line.values.push_back(
            {isOne ? "<val>" : "<val" + std::to_string(number) + ">", std::to_string(value)});
    }
    return line;
}

} // namespace

std::int64_t ConfirmationMaker::CountOf(ItemId item) const
{
    return userData->UserItemTable->FindById(item)->ItemCount;
}

Confirmation ConfirmationMaker::Make(const MstGachaButton& button) const
{
    if (button.CostItemId == ItemId{})
        return ForFree(button);
    if (button.CostItemId == ItemId::FreeCrystal)
        return WithCrystals(button);
    return button.CostItemId == ItemId::PaidCrystal ? WithPaidCrystals(button) : WithItem(button);
}

/// Tickets pay for as many cards as there are, except in a step-up gacha; crystals for the others.
Confirmation ConfirmationMaker::WithCrystals(const MstGachaButton& button) const
{
    const std::int64_t cards = button.ReturnCardCount;
    const bool isStep = button.GachaStepNo != GachaStepNo{};
    const std::int64_t tickets = isStep ? 0 : std::min(CountOf(ItemId::GachaTicket), cards);
    // Each ticket takes one card's share off the price. With 3000 crystals for 10 cards and 3
    // tickets, `each` is 300 and the cost 2100.
    const std::int64_t each = cards > 0 ? button.CostItemCount / cards : 0;
    // The division rounds down, so having a ticket for each card is a case of its own: at 100
    // crystals for 3 cards `each` is 33, and 3 tickets would still leave 1 to pay.
    const std::int64_t cost = tickets >= cards && tickets > 0 ? 0 : button.CostItemCount - each * tickets;
    const std::int64_t total = CountOf(ItemId::FreeCrystal) + CountOf(ItemId::PaidCrystal);

    Confirmation result;
    result.subTitle = cost == 0     ? Say(70000026, {cards})
                      : tickets > 0 ? Say(70000025, {tickets, cost, cards})
                                    : Say(70000027, {cost, cards});
    // Free and paid crystals count together. With 2000 against a cost of 2100 the note says 100,
    // and the crystals go last into `owned`, because the last entry is the one that is missing.
    if (total < cost) {
        result.canDraw = false;
        result.leadsToShop = true;
        result.note = Say(70000032, {cost - total});
        if (tickets > 0)
            result.owned.push_back({ItemId::GachaTicket, tickets});
        result.owned.push_back({ItemId::FreeCrystal, total});
        return result;
    }
    if (tickets > 0)
        result.used = {ItemId::GachaTicket, tickets};
    if (cost > 0) {
        result.usedCrystals = cost;
        result.note = Say(70000024, {});
        result.hasNotice = true;
    }
    return result;
}

Confirmation ConfirmationMaker::WithPaidCrystals(const MstGachaButton& button) const
{
    const std::int64_t cost = button.CostItemCount;
    const std::int64_t owned = CountOf(ItemId::PaidCrystal);
    Confirmation result;
    result.subTitle = Say(70000020, {cost, button.ReturnCardCount});
    if (owned < cost) {
        result.canDraw = false;
        result.leadsToShop = true;
        result.note = Say(70000023, {cost - owned});
        result.owned = {{ItemId::PaidCrystal, owned}};
        return result;
    }
    result.note = Say(70000022, {});
    result.used = {ItemId::PaidCrystal, cost};
    result.hasNotice = true;
    return result;
}

Confirmation ConfirmationMaker::WithItem(const MstGachaButton& button) const
{
    const MstItem* item = table->MstItemTable->TryFindByItemId(button.CostItemId);
    Confirmation result;
    // `Say` takes only numbers, so the line with the item's name is put together by hand. An
    // unknown item gives an empty name.
    result.subTitle = {70000056,
                       {{"<val1>", item ? std::string(item->ItemName) : std::string()},
                        {"<val2>", std::to_string(button.ReturnCardCount)}}};
    result.used = {button.CostItemId, button.CostItemCount};
    result.canDraw = CountOf(button.CostItemId) >= button.CostItemCount;
    return result;
}

/// Of a campaign with several free draws, the player gets only one.
Confirmation ConfirmationMaker::ForFree(const MstGachaButton& button) const
{
    const auto same = table->MstGachaButtonTable->FindByCampaignId(button.CampaignId);
    // All three must hold: no step-up gacha, a campaign, and at least two buttons that share it.
    const bool isOneOfMany = button.GachaStepNo == GachaStepNo{} && button.CampaignId != CampaignId{} &&
                             std::ranges::distance(same.begin(), same.end()) > 1;
    Confirmation result;
    result.subTitle = Say(isOneOfMany ? 70000028 : 70000051, {button.ReturnCardCount});
    result.note = Say(isOneOfMany ? 70000029 : 70000031, {});
    return result;
}

} // namespace k7n::Gacha
