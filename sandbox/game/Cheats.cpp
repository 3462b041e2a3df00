#include "schema/messages/Cheats.h"

#include "sandbox/game/Features.h"

namespace k7n::sandbox {

namespace {

ResetExchangeExchangedCountOutParam ResetExchangedCounts(Call&, Player& player,
                                                         const ResetExchangeExchangedCountInParam&)
{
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
    AnsweredBy<ResetExchangedCounts>("debug/ResetExchangeExchangedCount"),
    AnsweredBy<ResetPurchaseCounts>("debug/ResetShopPurchaseCount"),
};

} // namespace

const Feature CheatFeature{.endpoints = Rows};

} // namespace k7n::sandbox
