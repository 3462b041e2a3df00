#include "schema/runtime/Key.h"

namespace k7n {

void Append(TextKey& key, std::uint8_t field)
{
    key += static_cast<char>(field);
}

void Append(TextKey& key, std::uint32_t field)
{
    for (int shift = 24; shift >= 0; shift -= 8)
        key += static_cast<char>(field >> shift);
}

void Append(TextKey& key, const engine::Text& field)
{
    if (field.IsNull()) {
        key += '\0';
        return;
    }
    key += '\1';
    for (const char c : field) {
        auto byte = static_cast<std::uint8_t>(c);
        // UTF-8 has U+E000 to U+FFFF before the characters beyond, UTF-16 has them behind.
        if (byte == 0xee || byte == 0xef)
            byte += 0xf5 - 0xee;
        // One up, which leaves 0 for the end: a text stands before all that it begins.
        key += static_cast<char>(byte + 1);
    }
    key += '\0';
}

} // namespace k7n
