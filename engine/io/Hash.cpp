/*
 * Computes SHA-256 digests and keyed HMACs with OpenSSL, and writes bytes as hexadecimal text. The
 * digests come back as raw bytes, so ToHex is a step of its own for the caller.
 */
#include "engine/io/Hash.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <stdexcept>

namespace engine {

Bytes Sha256(std::span<const std::uint8_t> data)
{
    Bytes hash(32);
    if (!EVP_Digest(data.data(), data.size(), hash.data(), nullptr, EVP_sha256(), nullptr))
        throw std::runtime_error("SHA-256 is not available");
    return hash;
}

Bytes HmacSha256(std::span<const std::uint8_t> key, std::span<const std::uint8_t> data)
{
    Bytes hash(32);
    if (!HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), data.data(), data.size(), hash.data(),
              nullptr))
        throw std::runtime_error("SHA-256 is not available");
    return hash;
}

// The high half of a byte comes first: 0xA7 gives "a7", and 5 gives "05".
std::string ToHex(std::span<const std::uint8_t> data)
{
    constexpr std::string_view digits = "0123456789abcdef";
    std::string text;
    text.reserve(data.size() * 2);
    for (const std::uint8_t byte : data) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

} // namespace engine
