#include "sandbox/game/Features.h"
#include "sandbox/game/Records.h"
#include "schema/Constants.h"
#include "schema/master/Shops.h"
#include "schema/messages/Shops.h"

namespace k7n::sandbox {

namespace {

int AgeAt(engine::DateTime now, engine::DateTime birthday)
{
    const bool isBeforeBirthday =
        std::pair(now.Month(), now.Day()) < std::pair(birthday.Month(), birthday.Day());
    return now.Year() - birthday.Year() - (isBeforeBirthday ? 1 : 0);
}

PurchaseAgeCategory CategoryOf(int age)
{
    if (age < 16)
        return PurchaseAgeCategory::Under16;
    return age < 18 ? PurchaseAgeCategory::Under18 : PurchaseAgeCategory::Unlimited;
}

/// What may be spent in a month, in yen.
std::int32_t LimitOf(PurchaseAgeCategory category)
{
    switch (category) {
    case PurchaseAgeCategory::Under16:
        return PurchaseConstants::Under16PurchasePriceLimit;
    case PurchaseAgeCategory::Under18:
        return PurchaseConstants::Under18PurchasePriceLimit;
    default:
        return PurchaseConstants::PurchasePriceUnlimited;
    }
}

PurchaseBirthdaySetOutParam PurchaseBirthdaySet(Call& call, Player& player,
                                                const PurchaseBirthdaySetInParam& request)
{
    if (request.PurchaseBirthday >= call.now || request.PurchaseBirthday.Year() < 1900)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "nobody has this birthday");
    PurchaseInfo& info = *player.state.PurchaseInfo;
    info.IsSetPurchaseBirthday = true;
    info.PurchaseAgeCategory = CategoryOf(AgeAt(call.now, request.PurchaseBirthday));
    info.PurchaseLimit = LimitOf(info.PurchaseAgeCategory);
    return {.PurchaseInfo = player.state.PurchaseInfo};
}

void CatchUp(const Call& call, Player& player)
{
    if (!player.state.PurchaseInfo)
        player.state.PurchaseInfo = PurchaseInfo{.PurchaseAgeCategory = PurchaseAgeCategory::Unlimited,
                                                 .PurchaseLimit = PurchaseConstants::PurchasePriceUnlimited};
    ForEachActive(call.master.MstPurchaseProductTable(), [&](const MstPurchaseProduct& product) {
        FindOrAdd(player.state.PurchaseProductInfos,
                  Key{&PurchaseProductInfo::PurchaseProductId, product.PurchaseProductId})
            ->PurchaseProductType = product.PurchaseProductType;
    });
}

void StartDay(const Call&, Player& player, DayChange change)
{
    if (change.isNewMonth)
        player.state.PurchaseInfo->PurchaseLimit = LimitOf(player.state.PurchaseInfo->PurchaseAgeCategory);
}

constexpr Endpoint Rows[] = {
    AnsweredBy<PurchaseBirthdaySet>("api/PurchaseBirthdaySet"),
};

} // namespace

const Feature PurchaseFeature{.endpoints = Rows, .catchUp = CatchUp, .startDay = StartDay};

} // namespace k7n::sandbox
