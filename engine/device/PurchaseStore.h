#pragma once

#include "engine/core/Task.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class ProductKind
{
    Consumable,
    NonConsumable,
    Subscription
};

/// A product of the catalogue, and what the store says of its latest purchase.
struct StoreProduct
{
    std::string id;
    std::string title; ///< For who is asked to pay.
    ProductKind kind = ProductKind::Consumable;
    std::map<std::string, std::string> storeIds; ///< Its id in each platform's store, by the store's name.

    bool isAvailable = false;
    std::string transactionId;
    std::string payload; ///< That of `Buy`; empty where the platform doesn't keep it.
    std::string receipt; ///< JSON with "Store", "TransactionID" and "Payload"; the game's server checks it.
};

enum class PurchaseFailure
{
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    Unknown
};

/// Whom a purchase waits for.
enum class PurchaseDelay
{
    Approval, ///< Of the parents.
    Payment   ///< At a till somewhere else.
};

/// The receipt of a store that only pretends: what real ones give, too.
std::string MakeReceipt(std::string_view store, std::string_view transaction, std::string_view product,
                        std::string_view payload);

/// What the store reports, on the main thread.
class PurchaseListener : public Object
{
public:
    virtual void OnInitialized() = 0;
    virtual void OnInitializeFailed(std::string_view reason) = 0;
    /// A product is paid, now or in an earlier run. The store keeps the purchase until it is confirmed.
    virtual void OnPurchased(const StoreProduct& product) = 0;
    virtual void OnPurchaseFailed(const StoreProduct& product, PurchaseFailure reason,
                                  std::string_view message) = 0;
    /// `OnPurchased` follows, perhaps in another run.
    virtual void OnPurchaseDeferred(const StoreProduct& product, PurchaseDelay delay) = 0;
};

/// The platform's store. It takes the money; what was bought is given out by the game's server.
class PurchaseStore : public Object
{
public:
    /// Registers the catalogue. After `OnInitialized` come the purchases that were never confirmed.
    void Initialize(std::vector<StoreProduct> products, Ref<PurchaseListener> target);
    bool IsInitialized() const { return isInitialized; }
    /// None if the catalogue has no such product.
    const StoreProduct* Find(std::string_view id) const;
    /// Asks the player for the money. The payload comes back within the receipt.
    virtual void Buy(std::string_view id, std::string_view payload) = 0;
    /// The purchase is given out and over.
    virtual void Confirm(std::string_view transactionId) = 0;
    /// Fetches the account's whole receipt anew, where the platform keeps one; none if that failed.
    virtual Task<std::optional<std::string>> RefreshReceipt() = 0;

protected:
    /// Asks the platform what of the catalogue it has, and tells the listener.
    virtual Task<> Start() = 0;

    std::vector<StoreProduct> catalogue;
    Ref<PurchaseListener> listener;
    bool isInitialized = false;
};

} // namespace engine
