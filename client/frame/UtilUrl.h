#pragma once

#include <string>
#include <string_view>

namespace k7n::Util {

/// A text as a part of an address: all but plain letters, digits and "-_.~" becomes "%" and two
/// digits, with large letters, on which signatures count.
std::string EscapeForUrl(std::string_view text);

} // namespace k7n::Util
