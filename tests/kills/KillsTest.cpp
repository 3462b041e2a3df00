/*
 * Kills a playing client at random moments and checks that the next start goes on with nothing
 * lost or doubled. A Life holds the folder, the sandbox server and the diary, which outlast the
 * client; the client is this same program, started again with a filter for the disabled test.
 * After each kill three accounts are compared: the diary of taps, the purchases file on the phone
 * and the server's players file. The sets of payments and receipts grow over all kills of a life,
 * and Settle at last lets a client end by itself and demands that nothing is left open.
 */
#include "engine/io/Files.h"
#include "engine/io/Json.h"
#include "sandbox/Server.h"
#include "sandbox/game/Player.h"
#include "tests/harness/Process.h"
#include "tests/harness/Sanitizers.h"
#include "tests/harness/Setting.h"
#include "tests/harness/TemporaryFolder.h"
#include "tests/kills/Survivor.h"

#include <cmath>
#include <iostream>
#include <map>
#include <random>
#include <set>

namespace k7n {

using std::chrono::milliseconds;

/// Runs in a process of its own: see below.
TEST_F(Survivor, DISABLED_PlaysOn)
{
    Live(Setting("K7N_ERRANDS", 1000));
}

namespace {

/// A player from the first start on, with his phone and the server. All of it stays when he is killed.
class Life
{
public:
    explicit Life(std::uint32_t seed) : random(seed)
    {
        std::filesystem::create_directory(folder / "game");
        if (HasBadConnection())
            LoseAnswers();
    }

    void StartAndKill()
    {
        sandbox.ForgetRequests();
        sandbox.SetBytesPerSecond(random() % 4 == 0 ? 2'000'000 : 0);
        // Far more errands than fit before the kill, so a client that has ended by itself has
        // failed.
        Process player = Start(1000);
        WaitForSomeMoment(player);
        EXPECT_TRUE(player.IsRunning()) << "it has ended by itself";
        player.Kill();
        player.Wait();
        ++kills;
        CheckLog();
        CheckBooks();
        CountDownloads();
    }
    /// Nobody kills him this time.
    void Settle()
    {
        sandbox.SetBytesPerSecond(0);
        sandbox.ClearFaults();
        EXPECT_EQ(Start(3).Wait(), 0);
        CheckLog();
        CheckBooks();
        EXPECT_TRUE(Unconfirmed().empty()) << "a payment waits for ever";
        EXPECT_EQ(receipts, payments) << "what was paid has come";
        EXPECT_FALSE(isPlaying) << "a play was never ended";
        std::size_t downloaded = 0;
        for (const auto& [file, count] : downloads)
            downloaded += count;
        // A kill may spoil up to 8 files under way: 300 files and 40 kills allow 300 + 320 = 620
        // requests. With a bad connection files are asked for again anyway, so no such bound
        // holds.
        if (!HasBadConnection())
            EXPECT_LE(downloaded, downloads.size() + kills * MostAtOnce)
                << "what was complete has come again";
        std::cout << "killed " << kills << " times, played " << diary.Count("played") << ", drew "
                  << diary.Count("drawn") << ", bought " << receipts.size() << std::endl;
    }

private:
    static constexpr std::size_t MostAtOnce = 8; ///< Files on their way at a kill.

    Process Start(int errands) const
    {
        return Process({"/proc/self/exe", "--gtest_filter=Survivor.*", "--gtest_also_run_disabled_tests"},
                       folder / "log",
                       {"K7N_LIFE=" + folder.string(), "K7N_SERVER=" + sandbox.Url(),
                        "K7N_ERRANDS=" + std::to_string(errands),
                        "TMPDIR=" + folder.string()}); // He can't clear up any more.
    }

    /// A tenth of all calls and files: lost on the way there or back, damaged or late.
    void LoseAnswers()
    {
        using Cut = SandboxFault::Cut;
        for (const char* path : {"api/", "assets/"}) {
            for (SandboxFault fault :
                 {SandboxFault{.cut = Cut::BeforeWork}, SandboxFault{.cut = Cut::AfterWork},
                  SandboxFault{.hasWrongBytes = true}, SandboxFault{.delay = milliseconds(500)}}) {
                fault.times = -1;
                // Four kinds of fault at one in 40 each make the tenth.
                fault.oneIn = 40;
                sandbox.Fail(path, fault);
            }
        }
    }

    /// Any time, or while a call is on its way.
    void WaitForSomeMoment(Process& player)
    {
        constexpr double Mean = 2000;
        constexpr auto Longest = std::chrono::seconds(20);
        if (random() % 2 == 0) {
            // Between 1/1001 and 1000/1001, never 0, whose logarithm is infinite. The wait is
            // spread exponentially: 0.5 gives 1386 ms, the smallest value about 13.8 s, so early
            // moments are met most often.
            const double chance = (static_cast<double>(random() % 1000) + 1) / 1001;
            std::this_thread::sleep_for(milliseconds(static_cast<int>(-Mean * std::log(chance))));
            return;
        }
        const char* const kind = random() % 4 == 0 ? "assets/" : "api/";
        const int number = 1 + static_cast<int>(random() % 40);
        const auto end = std::chrono::steady_clock::now() + Longest;
        // The number may never be reached, for instance when few files are left to load; then the
        // end of the client or 20 seconds ends the wait.
        while (sandbox.CountRequests(kind) < number && player.IsRunning() &&
               std::chrono::steady_clock::now() < end)
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        // Up to 5 ms more, so the kill can fall before, during or after the server's work on that
        // request.
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 5000));
    }

    void CheckLog() const
    {
        // A killed process leaves no exit code to judge by, so the log is searched for the word
        // that GoogleTest prints with a failed check.
        const std::string log = engine::ReadTextFile(folder / "log");
        EXPECT_EQ(log.find("Failure"), log.npos) << log;
    }

    /// What he has done, what his phone knows, and what the server has written down.
    void CheckBooks()
    {
        const sandbox::Players everybody(folder / "players");
        const sandbox::Player* player = nullptr;
        for (const auto& somebody : everybody.All()) {
            if (somebody->deviceId.empty())
                continue; // Nobody plays him.
            EXPECT_EQ(player, nullptr) << "he has become another player";
            player = somebody.get();
        }
        if (!player)
            return;
        isPlaying = !player->playing.empty();
        CheckPurchases(*player);
        std::uint32_t draws = 0;
        for (const auto& gacha : player->state.GachaInfos) {
            for (const auto& button : gacha->GachaButtonInfos)
                draws += button->GachaRunCount;
        }
        // The diary notes "draw" before the tap and "drawn" at the result, so the server's count
        // lies between: after 5 and 4, it may be 4 or 5.
        EXPECT_LE(draws, diary.Count("draw"));
        EXPECT_GE(draws, diary.Count("drawn"));
    }

    void CheckPurchases(const sandbox::Player& player)
    {
        constexpr std::string_view Mark = "receipt/";
        for (const auto& [name, count] : player.counts) {
            if (std::string_view(name).starts_with(Mark))
                receipts.insert(std::string(name).substr(Mark.size()));
        }
        // A payment is known from the server's receipt or, until confirmed, from the phone. As a
        // set holds a transaction once, one found in both places isn't counted twice.
        payments.insert(receipts.begin(), receipts.end());
        for (const auto& purchase : Unconfirmed())
            payments.insert(engine::JsonValue<std::string>(purchase, "transaction"));
        EXPECT_LE(payments.size(), diary.Count("buy")) << "he has paid without a tap";
        std::size_t delivered = 0;
        for (const auto& product : player.state.PurchaseProductInfos)
            delivered += product->PurchaseCount;
        // One delivery for each receipt: more would be doubled, fewer lost.
        EXPECT_EQ(delivered, receipts.size());
    }

    void CountDownloads()
    {
        for (const SandboxRequest& request : sandbox.Requests()) {
            if (request.path.starts_with("assets/") && !request.path.starts_with("assets/Tables/"))
                ++downloads[request.path];
        }
    }

    engine::Json Unconfirmed() const
    {
        const auto file = folder / "game/purchases.json";
        return std::filesystem::exists(file) ? engine::ParseJson(engine::ReadTextFile(file), file.string())
                                             : engine::Json::array();
    }

    // Stands first because the sandbox and the diary build their paths from it, and so it is also
    // the last to go.
    const TemporaryFolder folder;
    std::mt19937 random;
    Sandbox sandbox{{.dataFile = folder / "players",
                     .catalogueLength = 150,
                     .clock = engine::DateTime::FromDate(2026, 12, 24, 19)}};
    const Diary diary{folder / "diary"};
    std::set<std::string> payments;
    std::set<std::string> receipts;
    std::map<std::string, std::size_t> downloads; ///< How often each file was asked for.
    std::size_t kills = 0;
    bool isPlaying = false;
};

} // namespace

/// A longer trial: K7N_KILLS=200 K7N_SEED=7 build/tests/kills/test_kills
/// With K7N_BAD_CONNECTION=1, a tenth of all answers goes wrong.
TEST(KillsTest, EachNextStartGoesOnWithNothingLostOrDoubled)
{
    constexpr int KillsInALife = 40;
    const int kills = Setting("K7N_KILLS", HasSanitizers ? 4 : 10);
    std::uint32_t seed = static_cast<std::uint32_t>(Setting("K7N_SEED", 1));
    // 200 kills make five lives of 40, with seeds 7 to 11 if K7N_SEED is 7; the first failure ends
    // the trial, and the trace names its seed.
    for (int kill = 0; kill < kills && !testing::Test::HasFailure(); ++seed) {
        SCOPED_TRACE("K7N_SEED=" + std::to_string(seed));
        Life life(seed);
        for (int i = 0; i < KillsInALife && kill < kills && !testing::Test::HasFailure(); ++i, ++kill)
            life.StartAndKill();
        if (!testing::Test::HasFailure())
            life.Settle();
    }
}

} // namespace k7n
