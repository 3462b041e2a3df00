/*
 * Checks that a wanted band count becomes a power of two from 64 to 1024, and that bars move
 * between heights 15 and 425.
 */
#include "game/debug/Spectrum.h"

#include <gtest/gtest.h>

using namespace k7n::DebugMode;

TEST(SpectrumTest, HasPowersOfTwoBands)
{
    for (const auto& [wanted, given] : {std::pair{100, 128}, {2000, 1024}, {10, 64}, {512, 512}})
        EXPECT_EQ(AudioVisualizer_Visual::ClosestSampling(wanted), given);
}

TEST(SpectrumTest, BarsFollowWithinTheirLimits)
{
    EXPECT_FLOAT_EQ(AudioVisualizer_Visual::NextHeight(15, 1, 1), 425);
    EXPECT_FLOAT_EQ(AudioVisualizer_Visual::NextHeight(425, 0, 1), 15);
    // Half the way from 215 down to 15: 215 - 200 * 0.5 = 115.
    EXPECT_FLOAT_EQ(AudioVisualizer_Visual::NextHeight(215, 0, 0.5F), 115);
    EXPECT_FLOAT_EQ(AudioVisualizer_Visual::NextHeight(215, 1, 0), 215);
}
