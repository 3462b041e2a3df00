/*
 * Runs each reader from FuzzTargets on its sound seeds and then on spoiled copies of them. A
 * reader may refuse data by returning; an exception that leaves run fails the test. Spoiler draws
 * both the choice of seed and the changes from one fixed random sequence, so a failure comes back
 * on the next run.
 */
#include "tests/codec/Hex.h"
#include "tests/fuzz/Targets.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

namespace {

/// Spoils data the way that faults and attackers do. The same every time.
class Spoiler
{
public:
    engine::Bytes Spoil(engine::Bytes data)
    {
        for (std::size_t changes = 1 + Below(4); changes > 0; --changes) {
            // May equal the size: inserting at the end is allowed, while overwriting there has to
            // be ruled out below.
            const std::size_t at = Below(data.size() + 1);
            const auto place = data.begin() + static_cast<std::ptrdiff_t>(at);
            // Heads of long and deep values, nil, the ends of the integer ranges.
            static constexpr std::uint8_t telling[] = {0x00, 0x7f, 0x80, 0x81, 0x90, 0x91, 0xa0, 0xbf,
                                                       0xc0, 0xc1, 0xc6, 0xc7, 0xc9, 0xcb, 0xcc, 0xcf,
                                                       0xd3, 0xd4, 0xd8, 0xdb, 0xdd, 0xdf, 0xff};
            const std::uint8_t byte =
                Below(2) ? telling[Below(std::size(telling))] : static_cast<std::uint8_t>(random());
            switch (Below(5)) {
            case 0:
                data.insert(place, byte);
                break;
            case 1:
                data.resize(at);
                break;
            case 2:
                // The length runs from 0 to what is left after the place, so the erasure can reach
                // the end but not pass it.
                data.erase(place, place + static_cast<std::ptrdiff_t>(Below(data.size() - at + 1)));
                break;
            case 3:
                data.insert(place, Below(200), byte);
                break;
            default:
                if (at < data.size())
                    data[at] = byte;
            }
        }
        return data;
    }
    // The limit must not be 0, as it divides.
    std::size_t Below(std::size_t limit) { return random() % limit; }

private:
    std::mt19937 random{20'240'131};
};

class Fuzz : public testing::TestWithParam<FuzzTarget>
{
};

} // namespace

/// `fuzz_readers` goes on for as long as one likes, and finds its way by coverage.
TEST_P(Fuzz, SpoiledDataIsReadOrRefused)
{
    const FuzzTarget& target = GetParam();
    const std::vector<engine::Bytes> seeds = target.seeds();
    // Spoiled copies tell little if the reader already fails on sound data.
    for (const engine::Bytes& seed : seeds)
        ASSERT_NO_THROW(target.run(seed));

    Spoiler spoiler;
    for (int i = 0; i < target.rounds; ++i) {
        const engine::Bytes data = spoiler.Spoil(seeds[spoiler.Below(seeds.size())]);
        try {
            target.run(data);
        } catch (const std::exception& error) {
            // Ends at the first failure and prints its bytes, so that they can be tried alone.
            FAIL() << error.what() << "\n" << ToHex(data);
        }
    }
}

// The names become parts of test names, so they must be unique and hold only letters, digits and
// underscores.
INSTANTIATE_TEST_SUITE_P(Readers, Fuzz, testing::ValuesIn(FuzzTargets().begin(), FuzzTargets().end()),
                         [](const auto& info) { return std::string(info.param.name); });
