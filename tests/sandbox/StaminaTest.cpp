/*
 * Checks how stamina grows with time, one table row per situation. Each row puts a count and the
 * time of the next point into a ParamInfo, lets RecoverStamina bring it up to "now" and compares
 * both fields afterwards.
 */
#include "sandbox/game/Stamina.h"

#include "schema/master/System.h"

#include <gtest/gtest.h>

using namespace k7n;
using engine::DateTime;
using engine::TimeSpan;

namespace {

TEST(SandboxStaminaTest, ComesBackPointByPoint)
{
    DatabaseBuilder builder;
    // One point every 5 minutes, up to 10: every expected value below follows from these two
    // numbers.
    builder.Append(std::vector{
        MstConstant{.ConstantKey = 1, .MinutesForStaminaAutoRecovery = 5, .AutoRecoveredMaxStamina = 10}});
    const MemoryDatabase master(builder.Build());
    const DateTime noon = DateTime::FromDate(2026, 4, 1, 12);
    const auto at = [&](double minutes) { return noon + TimeSpan::FromMinutes(minutes); };

    struct Case
    {
        const char* what;
        std::uint32_t before;
        DateTime next;
        DateTime now;
        std::uint32_t after;
        DateTime nextAfter;
    };
    // With the next point due at minute 5, minute 17.5 has passed 5, 10 and 15: 4 becomes 7 and
    // the next is due at 20. An empty time means that nothing is due, as at 10 or above.
    const Case cases[] = {
        {"just spent", 4, {}, noon, 4, at(5)},
        {"not yet", 4, at(5), at(4.9), 4, at(5)},
        {"the first point", 4, at(5), at(5), 5, at(10)},
        {"three points and a half", 4, at(5), at(17.5), 7, at(20)},
        {"the last point", 9, at(5), at(5), 10, {}},
        {"long away", 4, at(5), at(5000), 10, {}},
        {"full", 10, {}, noon, 10, {}},
        {"more than full", 25, {}, noon, 25, {}},
    };
    for (const Case& c : cases) {
        ParamInfo param{.NowStamina = c.before, .NextStaminaAutoRecoveryTime = c.next};
        sandbox::RecoverStamina(param, master, c.now);
        EXPECT_EQ(param.NowStamina, c.after) << c.what;
        EXPECT_EQ(param.NextStaminaAutoRecoveryTime, c.nextAfter) << c.what;
    }
}

} // namespace
