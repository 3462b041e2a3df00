/*
 * Carries a purchase from the store to the game server and back to whoever waits for it. Purchase
 * remembers the caller in current and asks the store, whose answers arrive in the On... methods. A
 * paid purchase joins productQueue, and ProcessProductQueue sends the receipts one by one; the
 * store gets its confirmation only after the server has granted the goods. Purchases nobody waits
 * for take the same way and end in OnFinishedCallback instead. K7NPurchaserManager adds the game's
 * part: the catalogue, the request to the server and the messages.
 */
#include "game/shops/Purchaser.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilApp.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/net/Endpoints.h"
#include "client/net/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Once.h"
#include "engine/device/Phone.h"
#include "schema/ITable.h"
#include "schema/master/Shops.h"
#include "schema/messages/Shops.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace k7n {

using engine::PurchaseFailure;
using engine::StoreProduct;

namespace {

std::string_view NameOf(PurchaseFailure reason)
{
    // The value of the reason is the index, so the names have to stand in the order of the enum. A
    // value past the eighth name makes at() throw.
    constexpr std::array<std::string_view, 8> Names{
        "PurchasingUnavailable", "ExistingPurchasePending", "ProductUnavailable",   "SignatureInvalid",
        "UserCancelled",         "PaymentDeclined",         "DuplicateTransaction", "Unknown"};
    return Names.at(static_cast<std::size_t>(reason));
}

} // namespace

// The store

bool PurchaserManager::IsInitialized() const
{
    return engine::Phone::Get().purchases->IsInitialized();
}

void PurchaserManager::InitPurchaser(std::vector<StoreProduct> catalogue)
{
    // The store is ready already: the new catalogue isn't used, but the visit is a chance to retry
    // what still waits in the queue.
    if (IsInitialized())
        return ProcessProductQueue().Forget();
    // A second call while the store is still starting does nothing. Both OnInitialized and
    // OnInitializeFailed clear the flag.
    if (std::exchange(isInitializing, true))
        return;
    engine::LogInfo("we init the purchaser");
    engine::Phone::Get().purchases->Initialize(std::move(catalogue), this);
}

void PurchaserManager::OnInitialized()
{
    isInitializing = false;
    engine::LogInfo("PurchaserManager_OnInitialized");
}

void PurchaserManager::OnInitializeFailed(std::string_view reason)
{
    isInitializing = false; // The next visit tries again.
    engine::LogWarning("PurchaserManager_OnInitializeFailed : " + std::string(reason));
}

void PurchaserManager::Purchase(std::string productId, const std::string& uid, OnFinished finishCallback,
                                OnFailed purchaseFailedCallback)
{
    engine::LogInfo("Purchase()");
    // Only one caller can wait at a time. current stays taken until the purchase is granted,
    // fails, is deferred or is refused by the server.
    if (current)
        return purchaseFailedCallback(PurchaseFailure::ExistingPurchasePending);
    const StoreProduct* product = IsInitialized() ? engine::Phone::Get().purchases->Find(productId) : nullptr;
    if (!product || !product->isAvailable) {
        engine::LogWarning("PurchaseProductError");
        return purchaseFailedCallback(PurchaseFailure::ProductUnavailable);
    }
    // Set before Buy, so that an answer which comes at once already finds its caller.
    current.reset(new Current{productId, std::move(finishCallback), std::move(purchaseFailedCallback)});
    engine::Phone::Get().purchases->Buy(productId, uid);
}

void PurchaserManager::OnPurchaseFailed(const StoreProduct& product, PurchaseFailure reason,
                                        std::string_view description)
{
    engine::LogWarning(std::string(NameOf(reason)) + " : " + std::string(description));
    // A failure nobody waits for is only logged.
    if (!IsAwaited(product))
        return;
    // current is emptied before the callback runs, so the callback may start the next purchase;
    // otherwise that one would fail with ExistingPurchasePending.
    const auto failed = std::exchange(current, nullptr);
    failed->failed(reason);
}

/// It may take days.
void PurchaserManager::OnPurchaseDeferred(const StoreProduct& product, engine::PurchaseDelay delay)
{
    OnDeferredPurchase(product, delay);
    if (IsAwaited(product)) {
        const auto waiting = std::exchange(current, nullptr);
        // No reason is given, since OnDeferredPurchase has just told the player. If the payment
        // comes through later, OnPurchased queues it like any other, with no caller waiting.
        waiting->failed(std::nullopt);
    }
}

/// Stores may deliver a purchase more than once, and also answer with an old one.
void PurchaserManager::OnPurchased(const StoreProduct& product)
{
    engine::LogInfo("ProcessPurchase");
    // The server has given this out already, so the receipt isn't sent again; only the
    // confirmation is repeated. A caller who waits for this product is released through the
    // failure.
    if (granted.contains(product.transactionId)) {
        engine::Phone::Get().purchases->Confirm(product.transactionId);
        return OnPurchaseFailed(product, PurchaseFailure::DuplicateTransaction, "granted before");
    }
    if (IsAwaited(product))
        current->transactionId = product.transactionId;
    // A transaction that is delivered again while it still waits is queued once.
    if (std::ranges::count(productQueue, product.transactionId, &StoreProduct::transactionId) == 0)
        productQueue.push_back(product);
    // If a run is going on, this call ends at once and that run reaches the new entry, as it
    // checks the size of the queue on each round.
    ProcessProductQueue().Forget();
}

// The queue

/// One after another. What is refused waits until somebody asks again, and holds nobody up.
Task<> PurchaserManager::ProcessProductQueue()
{
    // Lets one run through at a time. A second would send the same receipts and shift the indices
    // of the first.
    const engine::Once turn(isRunning);
    if (!turn)
        co_return;
    // While it runs, others only add to the end.
    for (std::size_t i = 0; i < productQueue.size();) {
        // A copy, because the queue can grow during the wait and move its elements.
        const StoreProduct product = productQueue[i];
        ReceiptAnswer answer = ReceiptAnswer::Refused;
        // A purchase of another account isn't sent; it counts as refused and stays in the queue.
        if (IsOwn(product))
            answer = co_await PostProductBuyAPI(product);
        // No answer about the receipt: the run stops, and this entry and those after it stay for
        // the next one.
        if (answer == ReceiptAnswer::None)
            break;
        if (answer == ReceiptAnswer::Granted) {
            // i stays where it is, since the next entry moves into this place. With A refused and
            // B granted in A, B, C, i goes to 1, B is erased and C is next at 1; A remains.
            productQueue.erase(productQueue.begin() + static_cast<std::ptrdiff_t>(i));
            Accept(product);
        } else {
            ++i;
        }
    }
    FinishAllPayment();
}

void PurchaserManager::Accept(const StoreProduct& product)
{
    // Noted before the store is told, so that a repeated delivery is recognised from here on.
    // Until Confirm the store counts the purchase as unfinished and can deliver it again, which is
    // why this comes only after the grant.
    granted.insert(product.transactionId);
    engine::Phone::Get().purchases->Confirm(product.transactionId);
    OnPaymentApiFinish(product);
    if (IsCurrent(product)) {
        completeProduct.reset(); // One result at a time: that for which the player waits.
        const auto bought = std::exchange(current, nullptr);
        bought->finished(product);
    } else {
        // Reported at the end of the run by FinishAllPayment. A later one replaces it, so of two
        // old purchases X and Y only Y is reported, though both are granted.
        completeProduct = product;
    }
}

void PurchaserManager::FinishAllPayment()
{
    engine::LogInfo("FinishAllPayment");
    // Paid, but not given out yet: the player has been told, and it comes with the next visit.
    const auto isPaid = [this](const StoreProduct& product) { return IsCurrent(product); };
    // The caller's purchase is still in the queue after the run, so it was refused or not reached.
    // The caller is released without a reason, and the entry stays for a retry.
    if (std::ranges::any_of(productQueue, isPaid)) {
        const auto refused = std::exchange(current, nullptr);
        refused->failed(std::nullopt);
    }
    // Taken out as it is read, so the same purchase isn't reported again after the next run.
    if (const auto product = std::exchange(completeProduct, std::nullopt))
        OnFinishedCallback(*product);
}

Task<> PurchaserManager::Refresh()
{
    // Where the platform keeps a receipt of the whole account, this delivers what got lost.
    if (IsInitialized())
        co_await engine::Phone::Get().purchases->RefreshReceipt();
    // Purchases of other accounts don't count: with only those in the queue, the player hears that
    // nothing was found.
    if (std::ranges::any_of(productQueue, [this](const StoreProduct& product) { return IsOwn(product); }))
        co_await ProcessProductQueue();
    else
        NotFoundPaymentNotification();
}

// The game's own

std::string K7NPurchaserManager::IdOf(PurchaseProductType type, PurchaseProductId id)
{
    // Type and id, such as 1/42. Initialize gives this id to the store and FindProduct compares
    // with it, so both depend on the same form.
    return std::to_string(static_cast<int>(type)) + "/" + std::to_string(static_cast<std::uint32_t>(id));
}

// Null if no row has this id any more; callers have to expect that for old purchases.
const MstPurchaseProduct* K7NPurchaserManager::FindProduct(const StoreProduct& product) const
{
    for (const MstPurchaseProduct& row : table->MstPurchaseProductTable->All()) {
        if (IdOf(row.PurchaseProductType, row.PurchaseProductId) == product.id)
            return &row;
    }
    return nullptr;
}

void K7NPurchaserManager::Initialize()
{
    std::vector<StoreProduct> catalogue;
    for (const MstPurchaseProduct& product : table->MstPurchaseProductTable->All()) {
        // Only these two types are announced to the store. Their sale times aren't looked at, so
        // products out of season are in the catalogue as well.
        if (product.PurchaseProductType != PurchaseProductType::Goods &&
            product.PurchaseProductType != PurchaseProductType::ZembriPass)
            continue;
        catalogue.push_back(
            {.id = IdOf(product.PurchaseProductType, product.PurchaseProductId),
             .title = std::string(product.Name) + "（¥" + Util::GroupDigits(product.Price) + "）",
             .kind = engine::ProductKind::Consumable,
             .storeIds = {{"AppleAppStore", std::string(product.AppleId)},
                          {"GooglePlay", std::string(product.GoogleId)}}});
    }
    InitPurchaser(std::move(catalogue));
}

bool K7NPurchaserManager::IsOwn(const StoreProduct& product) const
{
    // A purchase that names no player counts as the current one's; otherwise the payload has to
    // match the uid.
    return product.payload.empty() || product.payload == Util::Uid();
}

/// A new day or a new event doesn't keep a payment waiting.
Task<ReceiptAnswer> K7NPurchaserManager::PostProductBuyAPI(StoreProduct product)
{
    // Only a dropped request is tried again, a frame later. A grant or a refusal is final, and any
    // other outcome gives None at once. Three drops also give None, which stops the whole run in
    // ProcessProductQueue.
    constexpr int attempts = 3;
    for (int i = 0; i < attempts; ++i) {
        const PurchaseProductInParam receipt{.PurchaseReceipt = product.receipt};
        const ApiResult result =
            co_await api->Send(engine::New<PurchaseProductAPI>(receipt), {.checksDateChange = false});
        if (result)
            co_return ReceiptAnswer::Granted;
        if (result.outcome == ApiOutcome::Refused)
            co_return ReceiptAnswer::Refused;
        if (result.outcome != ApiOutcome::Dropped)
            co_return ReceiptAnswer::None;
        co_await engine::NextFrame(DestroyToken());
    }
    co_return ReceiptAnswer::None;
}

void K7NPurchaserManager::OnPaymentApiFinish(const StoreProduct& product)
{
    const MstPurchaseProduct* row = FindProduct(product);
    // The goods are granted by now; without a row only the saved flag and the analytics event are
    // skipped.
    if (!row)
        return;
    if (row->PurchaseProductType == PurchaseProductType::ZembriPass)
        Util::SaveBool("is_subscription_notifi", true);
    Util::SendAnalyticsPurchaseEvent(std::string(row->Name), row->Price);
    engine::LogInfo("success callback!!!");
}

void K7NPurchaserManager::Tell(int titleId, std::string text, int buttonId)
{
    errorManager->ShowWindow(PopUpType::Default, {.titleText = textUtil->GetText(titleId),
                                                  .wintext = std::move(text),
                                                  .Button1Text = textUtil->GetText(buttonId),
                                                  .WindowSize = PopUpSize::MS});
}

void K7NPurchaserManager::NotFoundPaymentNotification()
{
    if (!IsInitialized()) { // Nobody could be asked: a payment may well be waiting there.
        const auto error = std::make_exception_ptr(PurchasePurchasingUnavailableException());
        return engine::WithoutResult(errorManager->ShowError(error)).Forget();
    }
    engine::LogInfo(
        "中断された購入処理は見つかりませんでした。\nすでに購入処理が完了している可能性があります。\n"
        "コイン所持数を確認してください。");
    Tell(80100026, textUtil->GetText(80100027), 100005);
}

void K7NPurchaserManager::OnDeferredPurchase(const StoreProduct& product, engine::PurchaseDelay delay)
{
    // A delayed payment gets a general text. For other delays the product's name is put after the
    // text, or nothing if its row isn't found.
    if (delay == engine::PurchaseDelay::Payment)
        return Tell(89999998, textUtil->GetText(89999999), 100005);
    const MstPurchaseProduct* row = FindProduct(product);
    Tell(89999992, textUtil->GetText(89999993) + (row ? std::string(row->Name) : std::string()), 89999994);
}

} // namespace k7n
