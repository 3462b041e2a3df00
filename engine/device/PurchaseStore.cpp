#include "engine/device/PurchaseStore.h"

#include "engine/io/Json.h"

namespace engine {

std::string MakeReceipt(std::string_view store, std::string_view transaction, std::string_view product,
                        std::string_view payload)
{
    const Json content{{"productId", product}, {"developerPayload", payload}};
    return Json{{"Store", store}, {"TransactionID", transaction}, {"Payload", content.dump()}}.dump();
}

} // namespace engine
