/*
 * Runs the desktop phone against a temporary folder and checks purchases, music, secrets, sharing,
 * system facts and crash reports. What must outlast a run is tested with Restart, which makes a
 * second phone over the same folder. Purchases and song loads are looked at only after a
 * loop.Frame(), which gives their answers a chance to arrive.
 */
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/io/Files.h"
#include "engine/sound/Sound.h"
#include "tests/harness/TemporaryFolder.h"
#include "tools/media/MediaWriter.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <thread>

using namespace engine;
namespace fs = std::filesystem;

namespace {

// Notes each answer of the shop as a line of text, so that a test can compare their order at once.
// Failures carry the number of their reason.
struct Customer final : PurchaseListener
{
    std::vector<std::string> events;
    std::vector<StoreProduct> paid;
    void OnInitialized() override { events.push_back("initialized"); }
    void OnInitializeFailed(std::string_view reason) override { events.push_back(std::string(reason)); }
    void OnPurchased(const StoreProduct& product) override
    {
        events.push_back("paid " + product.id);
        paid.push_back(product);
    }
    void OnPurchaseFailed(const StoreProduct& product, PurchaseFailure reason, std::string_view) override
    {
        events.push_back("failed " + product.id + " " + std::to_string(static_cast<int>(reason)));
    }
    void OnPurchaseDeferred(const StoreProduct& product, PurchaseDelay) override
    {
        events.push_back("deferred " + product.id);
    }
};

struct DesktopPhone : testing::Test
{
    k7n::TemporaryFolder folder;
    Loop loop;
    // Declared after the folder and the loop: members are built in this order and destroyed in
    // reverse, so the phone finds its folder and is gone before the folder is.
    Own<Phone> phone = Make();

    Own<Phone> Make() const
    {
        fs::create_directories(folder);
        return MakeDesktopPhone({.data = folder, .appVersion = "1.2.3", .isHeadless = true});
    }
    void Restart()
    {
        // The old phone goes first, so that two never share the folder.
        phone = nullptr;
        phone = Make();
    }
};

} // namespace

TEST_F(DesktopPhone, DeliversAPurchaseInEachRunUntilItIsConfirmed)
{
    const auto customer = New<Customer>();
    const std::vector<StoreProduct> catalogue{{.id = "crystal/1"}, {.id = "pass/2"}};
    phone->purchases->Initialize(catalogue, customer.Get());
    loop.Frame();
    phone->purchases->Buy("crystal/1", "player 7");
    phone->purchases->Buy("crystal/1", "player 7");
    phone->purchases->Buy("none", "");
    loop.Frame();
    using Events = std::vector<std::string>;
    // The second Buy fails with reason 1, as it comes while the first is paid but not confirmed;
    // an id outside the catalogue fails with 2.
    EXPECT_EQ(customer->events,
              (Events{"initialized", "paid crystal/1", "failed crystal/1 1", "failed none 2"}));
    EXPECT_NE(customer->paid[0].receipt.find("player 7"), std::string::npos);

    Restart();
    customer->events.clear();
    phone->purchases->Initialize(catalogue, customer.Get());
    loop.Frame();
    EXPECT_EQ(customer->events, (Events{"initialized", "paid crystal/1"}));
    ASSERT_EQ(customer->paid.size(), 2U);
    // The unconfirmed purchase comes again with the receipt it had, so both deliveries can be told
    // to be one.
    EXPECT_EQ(customer->paid[0].receipt, customer->paid[1].receipt);
    phone->purchases->Confirm(customer->paid[1].transactionId);

    Restart();
    customer->events.clear();
    phone->purchases->Initialize(catalogue, customer.Get());
    loop.Frame();
    EXPECT_EQ(customer->events, Events{"initialized"});
}

TEST_F(DesktopPhone, PlaysTheSongChosenLastWhicheverComesLast)
{
    const auto song = [](int seconds) {
        k7n::MediaWriter writer({.container = "flac", .soundCodec = "flac"});
        // 96000 values make one second of sound, so song(1) lasts the 1000 that GetDuration gives
        // below.
        writer.AddSound(std::vector<float>(static_cast<std::size_t>(seconds) * 96000));
        return writer.Finish();
    };
    const auto audio = AudioSystem::Make(AudioSystem::Driver::Silent);
    const fs::path slow = folder / "slow";
    // Opening a pipe to read waits until somebody opens it to write. The slow song therefore can't
    // finish loading before the thread below writes it, 50 milliseconds later, when the quick one
    // has been chosen.
    ASSERT_EQ(::mkfifo(slow.c_str(), 0600), 0);
    WriteFile(folder / "quick", song(1));
    MusicPlayer& music = *phone->music;
    music.AddMediaItem(0, {.address = slow});
    music.AddMediaItem(1, {.address = folder / "quick"});
    music.PlayAtIndex(0);
    music.PlayAtIndex(1);
    std::thread writer([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        const Bytes bytes = song(5);
        std::ofstream(slow).write(reinterpret_cast<const char*>(bytes.data()),
                                  static_cast<std::streamsize>(bytes.size()));
    });
    loop.Frame();
    writer.join();
    // The late song of five seconds would give 5000 here.
    EXPECT_EQ(music.GetDuration(), 1000);
    music.SeekTo(0);
    // 90 frames are 1.5 seconds at 60 a second: past the end of the one-second song, but not of
    // the other.
    for (int i = 0; i < 90; ++i) {
        loop.Frame();
        phone->Tick();
    }
    EXPECT_FALSE(music.IsPlaying());
}

TEST_F(DesktopPhone, KeepsSecretsForTheOwnerAlone)
{
    phone->secrets->Save("token", "秘密");
    phone->secrets->Save("other", "x");
    phone->secrets->Save("other", "");
    Restart();
    EXPECT_EQ(phone->secrets->Load("token"), "秘密");
    EXPECT_EQ(phone->secrets->Load("other"), "");
    EXPECT_EQ(fs::status(folder / "secrets").permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

TEST_F(DesktopPhone, SharesIntoAFolder)
{
    WriteFile(folder / "picture.png", "png");
    phone->shareSheet->Share("見て！", "https://example.com/", folder / "picture.png");
    std::map<std::string, std::string> shared;
    for (const auto& entry : fs::directory_iterator(folder / "shared"))
        shared[entry.path().extension()] = ReadTextFile(entry.path());
    EXPECT_EQ(shared, (std::map<std::string, std::string>{{".png", "png"},
                                                          {".txt", "見て！\nhttps://example.com/\n"}}));
}

TEST_F(DesktopPhone, TellsAboutItself)
{
    EXPECT_GT(phone->system->FreeSpace().value_or(0), 0);
    EXPECT_TRUE(phone->system->SystemText().starts_with("Linux "));
    EXPECT_NE(phone->system->DeviceModel(), "");
    EXPECT_EQ(phone->system->AppVersion(), "1.2.3");
    phone->system->CopyText("コピー");
    EXPECT_EQ(phone->system->PasteText(), "コピー");
}

TEST_F(DesktopPhone, KeepsAReportOfACrashForTheNextRun)
{
    // The crash ends its process, so a child takes it and the test lives on. The report is looked
    // for in the folder, which both share.
    const pid_t child = ::fork();
    if (child == 0) {
        ::close(STDERR_FILENO);
        phone->diagnostics->ForceCrash(Diagnostics::Crash::Abort);
    }
    int status = 0;
    ::waitpid(child, &status, 0);
    // True only if a signal ended the child; a plain exit wouldn't count.
    EXPECT_TRUE(WIFSIGNALED(status));
    Restart();
    const auto reports = phone->diagnostics->CrashReports();
    ASSERT_EQ(reports.size(), 1U);
    EXPECT_EQ(reports[0].text.substr(0, 8), "Aborted\n");
    EXPECT_LT((DateTime::UtcNow() - reports[0].time).TotalMinutes(), 1);
    phone->diagnostics->RemoveCrashReports();
    EXPECT_TRUE(phone->diagnostics->CrashReports().empty());
}
