/*
 * Turns a store's receipts into rewards and keeps account of what a player may still spend in a
 * month. CatchUp creates the PurchaseInfo that all the rest dereferences, so it has to run first.
 * PurchaseBirthdaySet stores the birthday in the player's counts and derives category and limit
 * from it; StartDay brings both up to date as he grows older and months pass. PurchaseProduct
 * reads a receipt, marks it as used, books the purchase and grants the content, by way of OpenPass
 * for a pass. PurchaseLimit is what is left of the month's limit, not the limit itself.
 */
#include "engine/io/Json.h"
#include "sandbox/game/Features.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "schema/Constants.h"
#include "schema/master/Missions.h"
#include "schema/master/Shops.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Shops.h"

#include <charconv>

namespace k7n::sandbox {

namespace {

/// The name under which the server counts the day on which a player was born.
constexpr const char* Birthday = "purchaseBirthday";

/// A day as a number, such as 20100401: two of them are as many years apart as their ten thousands tell.
std::uint32_t NumberOf(engine::DateTime day)
{
    // Month and day make 1231 at most, so they never spill over into the year, and a later day
    // always has the greater number.
    return static_cast<std::uint32_t>(day.Year() * 10'000 + day.Month() * 100 + day.Day());
}

PurchaseAgeCategory CategoryOf(const Call& call, std::uint32_t birthday)
{
    // For 20100401 the difference on 20260331 is 159930, which gives 15, and on 20260401 it is
    // 160000, which gives 16. The numbers are unsigned, so the birthday must not lie after today.
    const std::uint32_t age = (NumberOf(call.now) - birthday) / 10'000;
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
    // A birthday in the future would make the unsigned subtraction in CategoryOf wrap around to a
    // huge age.
    if (request.PurchaseBirthday >= call.now || request.PurchaseBirthday.Year() < 1900)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "nobody has this birthday");
    PurchaseInfo& info = *player.state.PurchaseInfo;
    if (info.IsSetPurchaseBirthday) // Nobody grows older, or gets a new allowance, by saying it again.
        return {.PurchaseInfo = player.state.PurchaseInfo};
    info.IsSetPurchaseBirthday = true;
    const std::uint32_t birthday = NumberOf(request.PurchaseBirthday);
    // The PurchaseInfo keeps only the category. GrowUp needs the day itself to notice when the
    // next category begins.
    player.counts[Birthday] = birthday;
    info.PurchaseAgeCategory = CategoryOf(call, birthday);
    info.PurchaseLimit = LimitOf(info.PurchaseAgeCategory);
    return {.PurchaseInfo = player.state.PurchaseInfo};
}

/// What a store's receipt says, as far as it says something.
struct Receipt
{
    std::string transaction;
    PurchaseProductType type{};
    PurchaseProductId product{};
};

Receipt ReadReceipt(const std::string& text)
{
    const auto refuse = [] { return Refusal(ErrorStatusCode::InvalidPostParameter, "this is no receipt"); };
    try {
        const auto receipt = engine::ParseJson(text, "a receipt");
        // The payload is a text that holds JSON of its own, so it has to be parsed a second time.
        const auto content =
            engine::ParseJson(engine::JsonValue<std::string>(receipt, "Payload"), "its content");
        // The catalogue's ids are a type and a number, such as "1/101".
        const auto id = engine::JsonValue<std::string>(content, "productId");
        std::uint8_t type = 0;
        std::uint32_t number = 0;
        const char* const end = id.data() + id.size();
        // For "1/101" this reads 1 and stops at the slash, and the second call reads 101. A type
        // above 255 doesn't fit and is refused like a text that has no number. The end is checked
        // before the slash is dereferenced, because an id may stop after its type.
        const auto [slash, wrongType] = std::from_chars(id.data(), end, type);
        if (wrongType != std::errc() || slash == end || *slash != '/' ||
            std::from_chars(slash + 1, end, number).ec != std::errc())
            throw refuse();
        return {engine::JsonValue<std::string>(receipt, "TransactionID"),
                static_cast<PurchaseProductType>(type), static_cast<PurchaseProductId>(number)};
    } catch (const std::runtime_error&) {
        // A Refusal is a runtime_error as well, so the one thrown above passes through here, too.
        // Every failure of that kind reaches the client with the same status and words.
        throw refuse();
    }
}

/// A pass ends with its season.
bool HasPass(const Call& call, const Player& player)
{
    return std::ranges::any_of(player.state.PurchaseProductInfos, [&call](const auto& bought) {
        // CatchUp adds a record for every active product, so the record alone doesn't mean that
        // the player bought it; the count does.
        if (bought->PurchaseProductType != PurchaseProductType::ZembriPass || bought->PurchaseCount == 0)
            return false;
        const auto* product =
            call.master.MstPurchaseProductTable().TryFindByPurchaseProductTypeAndPurchaseProductId(
                bought->PurchaseProductType, bought->PurchaseProductId);
        return product && IsRunning(*product, call.now);
    });
}

/// The season that a pass is sold for.
const MstZembriPassMission* SeasonOf(const Call& call, const MstPurchaseProduct& pass)
{
    for (const MstZembriPassMission& season : call.master.MstZembriPassMissionTable().All()) {
        // The season is looked up by the day on which the sale of the pass began, not by today.
        // That way a payment that arrives late still finds its own season.
        if (IsRunning(season, pass.StartTime))
            return &season;
    }
    return nullptr;
}

/// From now on the better rewards count, too: also for what was reached before. When a payment comes through
/// after the season's end, nothing can be claimed any more, so they come at once.
void OpenPass(const Call& call, Player& player, const MstPurchaseProduct& product,
              RewardCategoryInfo& changed)
{
    // PurchaseProduct has raised the PurchaseCount before it comes here; otherwise HasPass
    // wouldn't see this very purchase.
    player.state.PurchaseInfo->IsZembriPassUser = HasPass(call, player);
    const MstZembriPassMission* season = SeasonOf(call, product);
    if (!season)
        return;
    const bool isOver = !IsRunning(*season, call.now);
    for (const auto& step : player.state.ZembriPassMissionInfos) {
        // Only locked steps are opened. A step whose better reward is already open or received
        // keeps its status, so it isn't granted twice.
        if (step->ZembriPassMissionId != season->ZembriPassMissionId ||
            step->PremiumMissionStatus != MissionStatus::Locked)
            continue;
        // A normal reward that is complete or already received means that the step was reached.
        // Such a step becomes Complete, or Received with its reward granted if the season is over;
        // one still in progress goes to InProgress and brings nothing now.
        const bool isReached = step->NormalMissionStatus != MissionStatus::InProgress;
        step->PremiumMissionStatus = isReached ? MissionStatus::Complete : MissionStatus::InProgress;
        const auto* row = call.master.MstZembriPassMissionSequenceTable()
                              .TryFindByZembriPassMissionIdAndZembriPassMissionSequenceNo(
                                  step->ZembriPassMissionId, step->ZembriPassMissionSequenceNo);
        if (isOver && isReached && row) {
            step->PremiumMissionStatus = MissionStatus::Received;
            Grant(call, player, row->PremiumDirectRewardGroupId, changed);
        }
    }
    // The pass has a reward of its own besides those of the steps, and it comes whether or not the
    // season is over.
    if (const auto* pass =
            call.master.MstZembriPassTable().TryFindByZembriPassMissionId(season->ZembriPassMissionId))
        Grant(call, player, pass->DirectRewardGroupId, changed);
}

/// Whoever has paid gets it, whatever has changed since. The same receipt may come again and again: it counts
/// once, for one player, who gets to know what he has.
PurchaseProductOutParam PurchaseProduct(Call& call, Player& player, const PurchaseProductInParam& request)
{
    const Receipt receipt = ReadReceipt(std::string(request.PurchaseReceipt));
    const auto* product =
        call.master.MstPurchaseProductTable().TryFindByPurchaseProductTypeAndPurchaseProductId(
            receipt.type, receipt.product);
    if (!product || receipt.transaction.empty())
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "nobody sells this");

    // The prefix keeps transactions apart from the other names in the same counts, such as that of
    // the birthday.
    const engine::Text mark = "receipt/" + receipt.transaction;
    const auto hasUsed = [&mark](const Player& who) { return who.counts.Contains(mark); };
    PurchaseInfo& info = *player.state.PurchaseInfo;
    RewardCategoryInfo changed;
    if (hasUsed(player)) {
        // What the first answer reported isn't kept, so a repeat reports all items as they are now
        // and grants nothing.
        changed.ItemInfos = player.state.ItemInfos;
    } else {
        // The player himself has been asked already, so whoever is found here is somebody else.
        if (call.players.Find(hasUsed))
            throw Refusal(ErrorStatusCode::InvalidPostParameter, "somebody else has used this receipt");
        player.counts[mark] = 1;
        // The unlimited value is a mark and not an amount, so nothing is taken from it. Otherwise
        // the rest stops at zero: with 3000 left, a price of 4800 leaves 0, and the purchase goes
        // through because it is paid.
        if (info.PurchaseLimit != PurchaseConstants::PurchasePriceUnlimited)
            info.PurchaseLimit = std::max(info.PurchaseLimit - product->Price, 0);
        // CatchUp adds records for active products only, so one that was switched off before its
        // payment came through may have none yet.
        const auto record = FindOrAdd(player.state.PurchaseProductInfos,
                                      Key{&PurchaseProductInfo::PurchaseProductType, receipt.type},
                                      Key{&PurchaseProductInfo::PurchaseProductId, receipt.product});
        ++record->PurchaseCount;
        record->TransactionId = receipt.transaction;
        record->IsSandbox = true;
        if (receipt.type == PurchaseProductType::ZembriPass)
            OpenPass(call, player, *product, changed);
        else if (const auto* detail =
                     call.master.MstPurchaseProductDetailTable().TryFindByPurchaseProductId(receipt.product))
            Grant(call, player, detail->DirectRewardGroupId, changed);
    }
    return {.RewardCategoryInfo = changed,
            .PurchaseInfo = player.state.PurchaseInfo,
            .PurchaseProductInfos = player.state.PurchaseProductInfos};
}

void CatchUp(const Call& call, Player& player)
{
    if (!player.state.PurchaseInfo)
        player.state.PurchaseInfo = PurchaseInfo{.PurchaseAgeCategory = PurchaseAgeCategory::Unlimited,
                                                 .PurchaseLimit = PurchaseConstants::PurchasePriceUnlimited};
    ForEachActive(call.master.MstPurchaseProductTable(), [&](const MstPurchaseProduct& product) {
        // A new record starts with a count of zero; one that is there keeps its count.
        FindOrAdd(player.state.PurchaseProductInfos,
                  Key{&PurchaseProductInfo::PurchaseProductType, product.PurchaseProductType},
                  Key{&PurchaseProductInfo::PurchaseProductId, product.PurchaseProductId});
    });
}

/// Who turns 16 or 18 may spend more from that day on. What he has spent this month counts all the same.
void GrowUp(const Call& call, Player& player)
{
    const std::uint32_t* birthday = player.counts.Find(Birthday);
    PurchaseInfo& info = *player.state.PurchaseInfo;
    if (!birthday || CategoryOf(call, *birthday) == info.PurchaseAgeCategory)
        return;
    // This has to be worked out before the category changes, as it needs the old limit. If the
    // limits were 5000 and 10000 and 2000 were left, 3000 are spent and 7000 are left afterwards.
    const std::int32_t spent = LimitOf(info.PurchaseAgeCategory) - info.PurchaseLimit;
    info.PurchaseAgeCategory = CategoryOf(call, *birthday);
    info.PurchaseLimit = LimitOf(info.PurchaseAgeCategory);
    if (info.PurchaseLimit != PurchaseConstants::PurchasePriceUnlimited)
        info.PurchaseLimit -= spent;
}

void StartDay(const Call& call, Player& player, DayChange change)
{
    GrowUp(call, player);
    PurchaseInfo& info = *player.state.PurchaseInfo;
    // In a new month the spending that GrowUp carried over no longer counts, and the limit is full
    // again for the category of today.
    if (change.isNewMonth)
        info.PurchaseLimit = LimitOf(info.PurchaseAgeCategory);
    // A pass runs out without any call from the player, so the flag is worked out anew here.
    info.IsZembriPassUser = HasPass(call, player);
}

constexpr Endpoint Rows[] = {
    AnsweredBy<PurchaseBirthdaySet>("api/PurchaseBirthdaySet"),
    AnsweredBy<PurchaseProduct>("api/PurchaseProduct"),
};

} // namespace

const Feature PurchaseFeature{.endpoints = Rows, .catchUp = CatchUp, .startDay = StartDay};

} // namespace k7n::sandbox
