#pragma once

#include "client/frame/Mvp.h"
#include "client/ui/TouchBlock.h"
#include "engine/device/PurchaseStore.h"
#include "schema/Forward.h"
#include "schema/enums/Shops.h"

#include <deque>
#include <set>

namespace k7n {

class IApiManager;
class IErrorManager;
class ITable;
class ITextUtil;

/// What the game server made of a receipt.
enum class ReceiptAnswer
{
    Granted,
    Refused,
    None ///< It couldn't be reached: nor could it for the next one.
};

/// Stands between the game and the platform's store, for the whole run.
///
/// Whatever is paid waits here until the game server has given the goods; only then the store is told that
/// the purchase is over. Until that, the store delivers it again in every run. So a payment survives a kill,
/// a refusal and a lost answer, and still counts once.
class PurchaserManager : public engine::PurchaseListener
{
public:
    using OnFinished = Delegate<void(const engine::StoreProduct&)>;
    /// Without a reason, the player knows already.
    using OnFailed = Delegate<void(std::optional<engine::PurchaseFailure>)>;

    /// Starts the store, or looks once more after what has been waiting since.
    void InitPurchaser(std::vector<engine::StoreProduct> catalogue);
    bool IsInitialized() const;
    /// For purchases of earlier times that come through now; called with the last of them.
    void SetOnFinishedCallback(OnFinished callback) { OnFinishedCallback = std::move(callback); }
    /// Lets the player pay. Exactly one of the two is called, once.
    void Purchase(std::string productId, const std::string& uid, OnFinished finishCallback,
                  OnFailed purchaseFailedCallback);
    /// Asks for everything that still waits, and tells the player when there is nothing.
    Task<> Refresh();

protected:
    /// Somebody else may have paid on this device: that waits until he is back.
    virtual bool IsOwn(const engine::StoreProduct& product) const = 0;
    virtual Task<ReceiptAnswer> PostProductBuyAPI(engine::StoreProduct product) = 0;
    virtual void OnPaymentApiFinish(const engine::StoreProduct& product) = 0;
    virtual void NotFoundPaymentNotification() = 0;
    virtual void OnDeferredPurchase(const engine::StoreProduct& product, engine::PurchaseDelay delay) = 0;

    void OnInitialized() override;
    void OnInitializeFailed(std::string_view reason) override;
    void OnPurchased(const engine::StoreProduct& product) override;
    void OnPurchaseFailed(const engine::StoreProduct& product, engine::PurchaseFailure reason,
                          std::string_view message) override;
    void OnPurchaseDeferred(const engine::StoreProduct& product, engine::PurchaseDelay delay) override;

private:
    /// The purchase that the player is waiting for.
    struct Current
    {
        std::string productId;
        OnFinished finished;
        OnFailed failed;
        std::string transactionId{}; ///< Once it is paid.
        TouchBlock::Hold hold{};     ///< Ends with it, however it ends.
    };

    Task<> ProcessProductQueue();
    void Accept(const engine::StoreProduct& product);
    void FinishAllPayment();
    /// Whether the store's answer is the one for which the player waits. The same product may have been paid
    /// before, too, and still be in the queue.
    bool IsAwaited(const engine::StoreProduct& product) const
    {
        return current && current->productId == product.id && current->transactionId.empty();
    }
    bool IsCurrent(const engine::StoreProduct& product) const
    {
        return current && current->transactionId == product.transactionId;
    }

    std::deque<engine::StoreProduct> productQueue;       ///< Paid, and not given out yet.
    std::set<std::string> granted;                       ///< Transactions of this run that are over.
    std::optional<engine::StoreProduct> completeProduct; ///< The last one of an earlier purchase.
    OnFinished OnFinishedCallback;
    std::unique_ptr<Current> current;
    bool isInitializing = false;
    bool isRunning = false;
};

/// The game's own: its catalogue, its server and what it says.
class K7NPurchaserManager : public PurchaserManager
{
public:
    void Initialize();
    static std::string IdOf(PurchaseProductType type, PurchaseProductId id);
    /// None for an id that isn't ours.
    const MstPurchaseProduct* FindProduct(const engine::StoreProduct& product) const;

protected:
    bool IsOwn(const engine::StoreProduct& product) const override;
    Task<ReceiptAnswer> PostProductBuyAPI(engine::StoreProduct product) override;
    void OnPaymentApiFinish(const engine::StoreProduct& product) override;
    void NotFoundPaymentNotification() override;
    void OnDeferredPurchase(const engine::StoreProduct& product, engine::PurchaseDelay delay) override;

private:
    void Tell(int titleId, std::string text, int buttonId);

    Inject<ITable> table;
    Inject<IApiManager> api;
    Inject<ITextUtil> textUtil;
    Inject<IErrorManager> errorManager;
};

} // namespace k7n
