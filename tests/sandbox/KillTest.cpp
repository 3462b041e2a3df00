/*
 * Kills a server process while devices sign up and checks that no answered player is lost. Six
 * rounds share one data folder. Each begins by asking for everyone answered so far.
 */
#include "schema/messages/Account.h"
#include "tests/harness/Process.h"
#include "tests/harness/TemporaryFolder.h"
#include "tests/sandbox/Caller.h"

#include <gtest/gtest.h>

#include <map>
#include <thread>

using namespace k7n;

namespace {

TEST(SandboxKillTest, LosesNobodyWhoGotAnAnswer)
{
    engine::Loop loop;
    const k7n::TemporaryFolder folder;
    std::map<std::string, std::string> players; ///< Ids by device.
    constexpr int rounds = 6;
    for (int round = 0; round < rounds; ++round) {
        Process process({K7N_SANDBOX, "--data", folder.string()}, folder / "address");
        const std::string address = process.FirstLine();
        for (const auto& [device, id] : players) {
            Caller caller(address, device);
            EXPECT_EQ(std::string(caller.Call<SignUpOutParam>("SignUp", SignUpInParam{}).UserId), id);
        }
        std::thread killer; // Comes some time after the first answer.
        while (true) {
            // The round keeps a name whose answer was lost from being used again.
            const std::string device = std::to_string(round) + "-" + std::to_string(players.size());
            Caller caller(address, device);
            const auto response = caller.Post("api/SignUp", Encode(SignUpInParam{}, Compression::Lz4Block));
            if (response.outcome != engine::HttpOutcome::Success)
                break;
            // Noted after the answer; without one, the player may be lost.
            players[device] = Decode<SignUpOutParam>(response.body).UserId;
            if (killer.joinable())
                continue;
            killer = std::thread([&process, round] {
                // Later each round, from 1 to 66 ms, to hit different moments of the work.
                std::this_thread::sleep_for(std::chrono::milliseconds(1 + 13 * round));
                process.Kill();
            });
        }
        // Joining a thread that never started would throw.
        ASSERT_TRUE(killer.joinable()) << "no answer at all";
        killer.join();
    }
}

} // namespace
