#include "schema/messages/Account.h"
#include "tests/harness/TemporaryFolder.h"
#include "tests/sandbox/Caller.h"

#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <csignal>
#include <filesystem>
#include <map>
#include <thread>

using namespace k7n;

namespace {

/// The program k7n-sandbox, which can be killed.
class Process
{
public:
    explicit Process(const std::filesystem::path& folder)
    {
        std::array<int, 2> output{};
        if (pipe(output.data()) != 0)
            throw std::runtime_error("no pipe");
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, output[1], STDOUT_FILENO);
        posix_spawn_file_actions_addclose(&actions, output[0]);
        std::string program = K7N_SANDBOX;
        std::string data = folder;
        const std::array<char*, 4> arguments = {program.data(), const_cast<char*>("--data"), data.data(),
                                                nullptr};
        if (posix_spawn(&id, program.c_str(), &actions, nullptr, arguments.data(), environ) != 0)
            throw std::runtime_error("can't start " + program);
        posix_spawn_file_actions_destroy(&actions);
        close(output[1]);
        char letter = 0;
        while (read(output[0], &letter, 1) == 1 && letter != '\n')
            address += letter;
        close(output[0]);
    }
    Process(const Process&) = delete;
    Process& operator=(const Process&) = delete;
    ~Process()
    {
        Kill();
        waitpid(id, nullptr, 0);
    }
    void Kill() const { kill(id, SIGKILL); }

    std::string address;

private:
    pid_t id = 0;
};

TEST(SandboxKillTest, LosesNobodyWhoGotAnAnswer)
{
    engine::Loop loop;
    const k7n::TemporaryFolder folder;
    std::map<std::string, std::string> players; ///< Ids by device.
    constexpr int rounds = 6;
    for (int round = 0; round < rounds; ++round) {
        const Process process(folder);
        for (const auto& [device, id] : players) {
            Caller caller(process.address, device);
            EXPECT_EQ(std::string(caller.Call<SignUpOutParam>("SignUp", SignUpInParam{}).UserId), id);
        }
        std::thread killer; // Comes some time after the first answer.
        while (true) {
            const std::string device = std::to_string(round) + "-" + std::to_string(players.size());
            Caller caller(process.address, device);
            const auto response = caller.Post("api/SignUp", Encode(SignUpInParam{}, Compression::Lz4Block));
            if (response.outcome != engine::HttpOutcome::Success)
                break;
            players[device] = Decode<SignUpOutParam>(response.body).UserId;
            if (killer.joinable())
                continue;
            killer = std::thread([&process, round] {
                std::this_thread::sleep_for(std::chrono::milliseconds(1 + 13 * round));
                process.Kill();
            });
        }
        ASSERT_TRUE(killer.joinable()) << "no answer at all";
        killer.join();
    }
}

} // namespace
