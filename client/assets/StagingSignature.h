#pragma once

#include "client/frame/Mvp.h"
#include "engine/core/DateTime.h"

#include <string>
#include <utility>
#include <vector>

namespace k7n {

/// Signs requests to the staging asset storage, as it demands, with credentials that are fetched when needed.
class StagingSignature
{
public:
    using Headers = std::vector<std::pair<std::string, std::string>>;

    /// What a GET of this address has to carry. Throws `SecurityException` when there are no credentials.
    static Task<Headers> AddS3SecurityHeader(std::string uri);

    struct Credentials
    {
        std::string accessKeyId;
        std::string secretAccessKey;
        std::string sessionToken;
        engine::DateTime expiration;
    };
    static Headers Sign(const std::string& uri, const Credentials& credentials, const std::string& region,
                        engine::DateTime now);
};

} // namespace k7n
