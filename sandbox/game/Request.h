#pragma once

#include "engine/core/Values.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace k7n {

/// What came in over HTTP.
struct SandboxRequest
{
    std::string path; ///< "api/Login", "assets/..."
    std::vector<std::pair<std::string, std::string>> headers;
    engine::Bytes body;
    /// Header names know no case. Empty if absent.
    std::string_view Header(std::string_view name) const;
};

/// What goes back.
struct Answer
{
    int httpStatus = 200;
    std::string contentType;
    engine::Bytes body;
};

inline constexpr const char* MessagePackType = "application/x-msgpack";

} // namespace k7n
