/*
 * Sets the monthly spending limit from the player's birthday, and resets the counts of exchanges
 * and purchases for the debug paths. The handlers change the player's records in place and answer
 * with those same records. ShopEndpoints hands the table of paths to whoever routes the requests.
 */
#include "schema/messages/Shops.h"

#include "sandbox/game/Endpoints.h"
#include "schema/messages/Cheats.h"

namespace k7n {

namespace {

/// What the young may spend in a month, in yen.
struct AgeLimit
{
    // Exclusive: someone of exactly this age falls into a later row.
    int belowAge;
    PurchaseAgeCategory category;
    std::int32_t limit;
};
// Must stay sorted by age, because the first row that fits is taken. Age 15 gets 5'000, age 16
// gets 20'000, and from 18 on there is no limit, written as -1.
constexpr AgeLimit AgeLimits[] = {{16, PurchaseAgeCategory::Under16, 5'000},
                                  {18, PurchaseAgeCategory::Under18, 20'000},
                                  {1'000, PurchaseAgeCategory::Unlimited, -1}};

// Full years. For a birthday on 15 June 2008, the 14th of June 2024 gives 2024 - 2008 - 1 = 15 and
// the next day 16.
int AgeAt(engine::DateTime now, engine::DateTime birthday)
{
    const bool isBeforeBirthday =
        std::pair(now.Month(), now.Day()) < std::pair(birthday.Month(), birthday.Day());
    return now.Year() - birthday.Year() - (isBeforeBirthday ? 1 : 0);
}

PurchaseBirthdaySetOutParam PurchaseBirthdaySet(Call& call, Player& player,
                                                const PurchaseBirthdaySetInParam& request)
{
    // Checked before anything is written, so a refused birthday leaves the old category and limit.
    // A date in the future would give a negative age.
    if (request.PurchaseBirthday >= call.now || request.PurchaseBirthday.Year() < 1900)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "nobody has this birthday");
    const int age = AgeAt(call.now, request.PurchaseBirthday);
    PurchaseInfo& info = *player.state.PurchaseInfo;
    info.IsSetPurchaseBirthday = true;
    for (const AgeLimit& row : AgeLimits) {
        if (age < row.belowAge) {
            info.PurchaseAgeCategory = row.category;
            info.PurchaseLimit = row.limit;
            break;
        }
    }
    return {.PurchaseInfo = player.state.PurchaseInfo};
}

ResetExchangeExchangedCountOutParam ResetExchangedCounts(Call&, Player& player,
                                                         const ResetExchangeExchangedCountInParam&)
{
    // The products are changed through shared records, so the player's state and the answer both
    // see the zeros.
    for (const auto& exchange : player.state.ExchangeInfos) {
        for (const auto& product : exchange->ExchangeProductInfos)
            product->TotalExchangedCount = product->MonthExchangedCount = 0;
    }
    return {.ExchangeInfos = player.state.ExchangeInfos};
}

ResetShopPurchaseCountOutParam ResetPurchaseCounts(Call&, Player& player,
                                                   const ResetShopPurchaseCountInParam&)
{
    for (const auto& product : player.state.PurchaseProductInfos)
        product->PurchaseCount = 0;
    ResetShopPurchaseCountOutParam answer;
    answer.PurchaseProductInfos = player.state.PurchaseProductInfos;
    answer.PurchaseInfo = player.state.PurchaseInfo;
    return answer;
}

constexpr Endpoint Rows[] = {
    AnsweredBy<PurchaseBirthdaySet>("api/PurchaseBirthdaySet"),
    AnsweredBy<ResetExchangedCounts>("debug/ResetExchangeExchangedCount"),
    AnsweredBy<ResetPurchaseCounts>("debug/ResetShopPurchaseCount"),
};

} // namespace

std::span<const Endpoint> ShopEndpoints()
{
    // The table has static storage, so the span stays valid after the return.
    return Rows;
}

} // namespace k7n
