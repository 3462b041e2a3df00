#pragma once

#include <bit>
#include <cstdint>

namespace engine {

/// Mixes values into one number that differs when one of them does.
class Digest
{
public:
    template <class... T>
    void Add(const T&... values)
    {
        (Mix(values), ...);
    }
    std::uint64_t Value() const { return value; }

private:
    void Mix(const void* pointer) { Mix(reinterpret_cast<std::uintptr_t>(pointer)); }
    void Mix(float number) { Mix(std::uint64_t{std::bit_cast<std::uint32_t>(number)}); }
    void Mix(std::uint64_t number) { value = (std::rotl(value, 7) ^ number) * 0x9E3779B97F4A7C15U; }
    std::uint64_t value = 1;
};

} // namespace engine
