/*
 * Checks which vibration calls reach the phone. A pattern that is still playing swallows whatever
 * is asked for meanwhile, while the gacha goes on pulsing by itself. Taking the phone's calls also
 * empties its list, so each check sees what came since the last one.
 */
#include "client/media/VibrationUtil.h"
#include "tests/harness/AppTest.h"

using namespace k7n;

namespace {

class VibrationTest : public AppTest
{
protected:
    using Calls = std::vector<std::string>;
    engine::Own<VibrationUtil> vibration = engine::New<VibrationUtil>();
};

TEST_F(VibrationTest, WhatComesDuringAPatternIsLeftOut)
{
    vibration->PlayPuzzleTargetVibration().Forget();
    EXPECT_TRUE(vibration->PlayPuzzleTargetVibration().IsDone());
    vibration->PlayTerminalVibration();
    Wait(0.2);
    EXPECT_EQ(phone->Take(), (Calls{"Vibrate(30)", "Vibrate(30)"}));
    const auto full = vibration->PlayPuzzleSpMaxVibration();
    Wait(0.4);
    // The pattern still runs after 0.4 s and is over after 0.6 s, so the terminal vibration that
    // follows gets through.
    EXPECT_FALSE(full.IsDone());
    Wait(0.2);
    vibration->PlayTerminalVibration();
    EXPECT_EQ(phone->Take(), (Calls{"Vibrate(500)", "Vibrate(30)"}));
}

TEST_F(VibrationTest, TheGachaPulsesByItself)
{
    vibration->PlayPuzzleSpMaxVibration().Forget();
    phone->Take();
    vibration->GachaVibration(3);
    // GachaVibration(3) gives one pulse per 0.6 s step and then stops: 1, 1, 1, 0.
    for (const std::size_t pulses : {1U, 1U, 1U, 0U}) {
        EXPECT_EQ(phone->Take().size(), pulses);
        Wait(0.6);
    }
    phone->canVibrate = false;
    vibration->GachaVibration(3);
    EXPECT_TRUE(phone->Take().empty());
}

} // namespace
