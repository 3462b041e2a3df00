#pragma once

namespace k7n {

/// With the sanitizers, everything takes many times as long: long trials are shorter there.
#if __has_feature(address_sanitizer)
constexpr bool HasSanitizers = true;
#else
constexpr bool HasSanitizers = false;
#endif

} // namespace k7n
