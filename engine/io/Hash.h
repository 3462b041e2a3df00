#pragma once

#include "engine/io/Files.h"

namespace engine {

/// 32 bytes each.
Bytes Sha256(std::span<const std::uint8_t> data);
Bytes HmacSha256(std::span<const std::uint8_t> key, std::span<const std::uint8_t> data);

/// Two small digits for each byte.
std::string ToHex(std::span<const std::uint8_t> data);

} // namespace engine
