#include "tests/fuzz/Targets.h"

#include <algorithm>
#include <cstddef>

extern "C" std::size_t LLVMFuzzerMutate(std::uint8_t* data, std::size_t size, std::size_t maxSize);

/// What the fuzzer calls: the first byte chooses the reader.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
    if (size == 0)
        return 0;
    const std::span<const FuzzTarget> targets = FuzzTargets();
    targets[data[0] % targets.size()].run({data + 1, size - 1});
    return 0;
}

/// Starts again from a sound document now and then, as chance alone would hardly write one.
extern "C" std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size, std::size_t maxSize,
                                               unsigned int seed)
{
    if (size > 1 && seed % 256 != 0)
        return LLVMFuzzerMutate(data, size, maxSize);
    seed /= 256;
    const std::span<const FuzzTarget> targets = FuzzTargets();
    const std::size_t target = seed % targets.size();
    const std::vector<engine::Bytes> seeds = targets[target].seeds();
    const engine::Bytes& sound = seeds[seed / targets.size() % seeds.size()];
    if (sound.size() + 1 > maxSize)
        return LLVMFuzzerMutate(data, size, maxSize);
    data[0] = static_cast<std::uint8_t>(target);
    std::ranges::copy(sound, data + 1);
    return sound.size() + 1;
}
