#pragma once

#include <stdexcept>
#include <string>

/// What can go wrong between the app, its servers, its files and the store. `IErrorManager::ShowError` has a
/// pop-up for each.
namespace k7n {

/// No answer came in time.
class TimeoutException : public std::runtime_error
{
public:
    TimeoutException() : std::runtime_error("Request timeout") {}
};

/// The server couldn't be reached, or the connection was cut.
class NetworkException : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// A call that spends something was sent, and no answer came: nobody here knows whether it was carried out.
class LostReplyError : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// A server answered with a status that says nothing to the game.
class HttpException : public std::runtime_error
{
public:
    explicit HttpException(int httpCode)
        : std::runtime_error("HTTP status " + std::to_string(httpCode)), httpCode(httpCode)
    {
    }
    const int httpCode;
};

/// What was asked for is forbidden for reasons of safety.
class SecurityException : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// Why a purchase in the platform's store failed, in the order of the store's own reasons.
class PurchaseException : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};
#define PURCHASE_EXCEPTION(Name, text)                                                                       \
    class Name : public PurchaseException                                                                    \
    {                                                                                                        \
    public:                                                                                                  \
        Name() : PurchaseException(text) {}                                                                  \
    };
PURCHASE_EXCEPTION(PurchasePurchasingUnavailableException, "purchases are not available")
PURCHASE_EXCEPTION(PurchaseExistingPurchasePendingException, "another purchase is under way")
PURCHASE_EXCEPTION(PurchaseProductUnavailableException, "the product is not available")
PURCHASE_EXCEPTION(PurchaseSignatureInvalidException, "the receipt's signature is not valid")
PURCHASE_EXCEPTION(PurchaseUserCancelledException, "the player cancelled the purchase")
PURCHASE_EXCEPTION(PurchasePaymentDeclinedException, "the payment was declined")
PURCHASE_EXCEPTION(PurchaseDuplicateTransactionException, "the purchase was made already")
PURCHASE_EXCEPTION(PurchaseUnknownException, "the purchase failed")
#undef PURCHASE_EXCEPTION

} // namespace k7n
