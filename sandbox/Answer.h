#pragma once

#include "engine/core/Values.h"

#include <string>

namespace k7n {

/// What goes back over HTTP.
struct Answer
{
    int httpStatus = 200;
    std::string contentType;
    engine::Bytes body;
};

inline constexpr const char* MessagePackType = "application/x-msgpack";

} // namespace k7n
