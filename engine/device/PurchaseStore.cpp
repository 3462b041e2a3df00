/*
 * Keeps the catalogue and finds products in it by id, and builds a pretended store's receipt.
 */
#include "engine/device/PurchaseStore.h"

#include "engine/io/Json.h"

#include <algorithm>

namespace engine {

void PurchaseStore::Initialize(std::vector<StoreProduct> products, Ref<PurchaseListener> target)
{
    catalogue = std::move(products);
    listener = target;
    Start().Forget();
}

const StoreProduct* PurchaseStore::Find(std::string_view id) const
{
    const auto found = std::ranges::find(catalogue, id, &StoreProduct::id);
    // Points into `catalogue`, so it holds only until the next `Initialize` replaces the list.
    return found == catalogue.end() ? nullptr : &*found;
}

std::string MakeReceipt(std::string_view store, std::string_view transaction, std::string_view product,
                        std::string_view payload)
{
    // Dumped to text first: "Payload" is a string holding JSON, not a nested object.
    const Json content{{"productId", product}, {"developerPayload", payload}};
    return Json{{"Store", store}, {"TransactionID", transaction}, {"Payload", content.dump()}}.dump();
}

} // namespace engine
