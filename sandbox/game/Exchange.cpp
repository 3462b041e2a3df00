#include "sandbox/game/Features.h"
#include "sandbox/game/Records.h"
#include "schema/master/Shops.h"

namespace k7n::sandbox {

namespace {

void CatchUp(const Call& call, Player& player)
{
    ForEachActive(call.master.MstExchangeProductTable(), [&](const MstExchangeProduct& product) {
        const auto exchange =
            FindOrAdd(player.state.ExchangeInfos, Key{&ExchangeInfo::ExchangeId, product.ExchangeId});
        FindOrAdd(exchange->ExchangeProductInfos,
                  Key{&ExchangeProductInfo::ExchangeProductNo, product.ExchangeProductNo});
    });
}

void StartDay(const Call&, Player& player, DayChange change)
{
    if (!change.isNewMonth)
        return;
    for (const auto& exchange : player.state.ExchangeInfos) {
        for (const auto& product : exchange->ExchangeProductInfos)
            product->MonthExchangedCount = 0;
    }
}

} // namespace

const Feature ExchangeFeature{.catchUp = CatchUp, .startDay = StartDay};

} // namespace k7n::sandbox
