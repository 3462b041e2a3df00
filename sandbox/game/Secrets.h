#pragma once

#include <string>
#include <string_view>

namespace k7n::sandbox {

/// Letters drawn from the system's secure source.
std::string RandomText(std::string_view letters, std::size_t length);

/// With a salt of its own: the same password never has the same hash.
std::string HashPassword(const std::string& password);
/// False also when there is no hash.
bool IsPassword(const std::string& password, const std::string& hash);

} // namespace k7n::sandbox
