/*
 * Pretends to be a shop: a dialog asks how each purchase shall end, and the listener hears of it
 * as from a real store. `Buy` starts `Sell`, which writes a paid or deferred purchase to a JSON
 * file before anyone is told. Only `Confirm` takes it out again, so whatever is left is delivered
 * by `Start` in the next run. Until `Start` has set `isInitialized`, every purchase fails as an
 * unknown product.
 */
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/device/desktop/DesktopPhone.h"
#include "engine/device/desktop/Question.h"
#include "engine/io/Files.h"
#include "engine/io/Json.h"

#include <algorithm>
#include <array>
#include <random>

namespace engine::desktop {

namespace {

/// A store without money. It keeps a purchase in a file from the payment to the confirmation, as the real
/// ones do, so that a player who loses the connection in between still gets what was paid.
class SimulatedStore final : public PurchaseStore
{
public:
    SimulatedStore(std::filesystem::path path, bool isHeadless)
        : path(std::move(path)), isHeadless(isHeadless)
    {
    }

    void Buy(std::string_view id, std::string_view payload) override
    {
        // Copied into strings, because `Sell` waits a frame and the caller's texts may be gone by
        // then.
        Sell(std::string(id), std::string(payload)).Forget();
    }
    void Confirm(std::string_view transactionId) override
    {
        // An unknown transaction removes nothing, so confirming twice does no harm.
        std::erase_if(purchases,
                      [&](const Purchase& purchase) { return purchase.transaction == transactionId; });
        Save();
    }
    // There is no account with a receipt here, so callers get the same answer as after a failed
    // refresh.
    Task<std::optional<std::string>> RefreshReceipt() override { co_return std::nullopt; }

protected:
    Task<> Start() override;

private:
    struct Purchase
    {
        std::string product;
        std::string transaction;
        std::string payload;
    };

    Task<> Sell(std::string id, std::string payload);
    PurchaseFailure AskForFailure() const;
    void Deliver(const Purchase& purchase);
    void Load();
    void Save() const;

    std::filesystem::path path;
    bool isHeadless;
    std::vector<Purchase> purchases; ///< Paid and not yet confirmed.
};

Task<> SimulatedStore::Start()
{
    // Lets `Initialize` return first, so that the listener isn't called from within it.
    co_await NextFrame(DestroyToken());
    Load();
    for (StoreProduct& product : catalogue)
        product.isAvailable = true;
    isInitialized = true;
    if (listener)
        listener->OnInitialized();
    // A copy, since the listener may call `Confirm` from `OnPurchased`, which erases from
    // `purchases` during the loop.
    const auto waiting = purchases;
    for (const Purchase& purchase : waiting)
        Deliver(purchase);
}

/// All that can go wrong at a real till.
PurchaseFailure SimulatedStore::AskForFailure() const
{
    using enum PurchaseFailure;
    // In the order of the answers below, whose index picks the reason: 4, the invalid signature,
    // gives `SignatureInvalid`.
    constexpr std::array reasons{PaymentDeclined,
                                 PurchasingUnavailable,
                                 ExistingPurchasePending,
                                 ProductUnavailable,
                                 SignatureInvalid,
                                 DuplicateTransaction,
                                 Unknown};
    const int answer = Ask(isHeadless, "テスト用ストア", "どのように失敗させますか？",
                           {"支払いの拒否", "購入の停止中", "前の購入が処理中", "商品がない", "署名が無効",
                            "二重の取引", "その他"});
    // An index outside 0 to 6 throws here; a negative one becomes huge by the cast and throws too.
    return reasons.at(static_cast<std::size_t>(answer));
}

Task<> SimulatedStore::Sell(std::string id, std::string payload)
{
    co_await NextFrame(DestroyToken());
    const StoreProduct* found = isInitialized ? Find(id) : nullptr;
    // An unknown id still gets a product with that id, so the listener can tell which purchase
    // failed.
    const StoreProduct product = found ? *found : StoreProduct{.id = id};
    const auto fail = [&](PurchaseFailure reason, const char* message) {
        if (listener)
            listener->OnPurchaseFailed(product, reason, message);
    };
    if (!found)
        co_return fail(PurchaseFailure::ProductUnavailable, "no such product");
    // One open purchase for each product. A deferred one counts as well, so the product can't be
    // bought again until a later start delivers it and it is confirmed.
    if (std::ranges::find(purchases, id, &Purchase::product) != purchases.end())
        co_return fail(PurchaseFailure::ExistingPurchasePending, "the last purchase is not confirmed");

    // Has to follow the order of the buttons in the question below, since `Ask` gives back the
    // button's index.
    enum Answer
    {
        Pay,
        PayLater,
        AskParents,
        Fail,
        Cancel
    };
    const std::string name = product.title.empty() ? id : product.title;
    const int answer = Ask(isHeadless, "テスト用ストア", name + "\nを購入しますか？ お金はかかりません。",
                           {"購入する", "あとで支払う", "承認を待つ", "失敗させる", "キャンセル"});
    // Nothing has been recorded yet, so a failed or cancelled purchase leaves no trace in the
    // file.
    if (answer == Fail)
        co_return fail(AskForFailure(), "as the player wants it");
    if (answer == Cancel)
        co_return fail(PurchaseFailure::UserCancelled, "cancelled");

    std::random_device random;
    // Two random numbers make a repeat unlikely; `Confirm` would remove every purchase with the
    // same transaction.
    const std::string transaction = std::to_string(random()) + "-" + std::to_string(random());
    const Purchase purchase{id, transaction, payload};
    purchases.push_back(purchase);
    // Saved before the listener hears of it: if the program ends during delivery, the next start
    // delivers the purchase again.
    Save();
    if (answer == Pay)
        Deliver(purchase);
    else if (listener)
        // Paid by the time of the next start.
        listener->OnPurchaseDeferred(product,
                                     answer == PayLater ? PurchaseDelay::Payment : PurchaseDelay::Approval);
}

void SimulatedStore::Deliver(const Purchase& purchase)
{
    // A purchase whose product has left the catalogue stays in the file, unconfirmed, and is tried
    // again at each start.
    const StoreProduct* found = Find(purchase.product);
    if (!found || !listener)
        return;
    // The receipt goes into a copy, so the catalogue's entry, and thus `Find`, shows nothing of
    // the purchase.
    StoreProduct product = *found;
    product.transactionId = purchase.transaction;
    product.payload = purchase.payload;
    product.receipt = MakeReceipt("fake", purchase.transaction, purchase.product, purchase.payload);
    listener->OnPurchased(product);
}

void SimulatedStore::Load()
{
    purchases.clear();
    if (!std::filesystem::exists(path))
        return;
    // A damaged file costs purchases but doesn't keep the store from starting; entries read before
    // the bad one stay.
    try {
        for (const Json& entry : ParseJson(ReadTextFile(path), path.string()))
            purchases.push_back({JsonValue<std::string>(entry, "product"),
                                 JsonValue<std::string>(entry, "transaction"),
                                 JsonValue<std::string>(entry, "payload")});
    } catch (const std::exception& e) {
        LogWarning(std::string("the simulated store has lost its purchases: ") + e.what());
    }
}

void SimulatedStore::Save() const
{
    Json entries = Json::array();
    for (const Purchase& purchase : purchases)
        entries.push_back({{"product", purchase.product},
                           {"transaction", purchase.transaction},
                           {"payload", purchase.payload}});
    // Writes the whole list each time; without purchases that is "[]", which `Load` reads as none.
    WriteFile(path, entries.dump(2), FileAccess::OwnerOnly);
}

} // namespace

Own<PurchaseStore> MakePurchaseStore(const DesktopPhoneSettings& settings)
{
    return New<SimulatedStore>(settings.data / "purchases.json", settings.isHeadless);
}

} // namespace engine::desktop
