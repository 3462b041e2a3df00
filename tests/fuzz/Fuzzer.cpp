#include "tests/fuzz/Targets.h"

#include <cstdlib>
#include <stdexcept>

/// What the fuzzer calls: the first byte chooses the reader.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
    if (size == 0)
        return 0;
    const std::span<const FuzzTarget> targets = FuzzTargets();
    targets[data[0] % targets.size()].run({data + 1, size - 1});
    return 0;
}
