#pragma once

#include <string>

namespace k7n {

/// A text of the system's own windows as it ships with the app, for the time before there is master data.
/// Empty for any other.
std::string SystemText(int textId);

} // namespace k7n
