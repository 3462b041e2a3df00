/*
 * Draws random text, and makes and checks password hashes with the system's crypt library. A hash
 * names its own method and salt, so IsPassword needs nothing but the string that HashPassword
 * returned.
 */
#include "sandbox/game/Secrets.h"

#include <crypt.h>

#include <memory>
#include <random>
#include <stdexcept>

namespace k7n::sandbox {

std::string RandomText(std::string_view letters, std::size_t length)
{
    std::random_device source;
    // Both bounds are inclusive, hence the minus one. The letters must not be empty.
    std::uniform_int_distribution<std::size_t> choice(0, letters.size() - 1);
    std::string text(length, ' ');
    for (char& letter : text)
        letter = letters[choice(source)];
    return text;
}

std::string HashPassword(const std::string& password)
{
    char setting[CRYPT_GENSALT_OUTPUT_SIZE];
    // The library's work area is large, so it lies on the heap.
    const auto work = std::make_unique<crypt_data>();
    // Without a prefix, the library takes its best method.
    const char* hash = crypt_gensalt_rn(nullptr, 0, nullptr, 0, setting, sizeof setting)
                           ? crypt_rn(password.c_str(), setting, work.get(), sizeof(crypt_data))
                           : nullptr;
    if (!hash)
        throw std::runtime_error("the system can't hash passwords");
    return hash;
}

bool IsPassword(const std::string& password, const std::string& hash)
{
    const auto work = std::make_unique<crypt_data>();
    // The old hash serves as the setting, which repeats its method and salt.
    const char* again =
        hash.empty() ? nullptr : crypt_rn(password.c_str(), hash.c_str(), work.get(), sizeof(crypt_data));
    return again && hash == again;
}

} // namespace k7n::sandbox
