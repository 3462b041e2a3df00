#pragma once

#include <exception>
#include <string>

namespace engine {

/// What a failure says of itself, for the log.
std::string ReasonOf(const std::exception_ptr& error);

} // namespace engine
