/*
 * Checks that the settings store gives back what was saved, after a plain restart, a cut or
 * damaged file, a full disk and a killed process. The fixture keeps one store on one file in a
 * temporary folder; closing the store and opening it again stands for the restart. Changes count
 * as saved after Flush or once the store has ended, and the tests rewrite the file only while no
 * store holds it. A copy named settings.damaged is expected for real damage, not for a write that
 * was merely cut short.
 */
#include "engine/io/Store.h"

#include "engine/io/Files.h"
#include "tests/harness/TemporaryFolder.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

using namespace engine;
namespace fs = std::filesystem;

namespace {

struct StoreTest : testing::Test
{
    k7n::TemporaryFolder folder;
    fs::path file = folder / "settings";
    Own<Store> store = New<Store>(file);
    void Reopen()
    {
        // The old store has to be gone, with its changes written, before the new one reads the
        // same file; a plain assignment would open the new one first.
        store = nullptr;
        store = New<Store>(file);
    }
};

} // namespace

TEST_F(StoreTest, KeepsValuesOfAllKindsOverARestart)
{
    store->SetInt("user_id", -7);
    store->SetFloat("bgm_volume_system", 0.1F);
    store->SetText("a\tkey\n", "日本語\n\t\\n\\ end");
    store->SetText("gone", "x");
    store->SetText("empty", "");
    store->Flush();
    store->Delete("gone");
    store->SetInt("user_id", 8);
    Reopen();
    EXPECT_EQ(store->GetInt("user_id"), 8);
    EXPECT_EQ(store->GetFloat("bgm_volume_system", 1), 0.1F);
    EXPECT_EQ(store->GetText("a\tkey\n"), "日本語\n\t\\n\\ end");
    EXPECT_EQ(store->GetText("gone", "fallback"), "fallback");
    EXPECT_TRUE(store->Has("empty"));
    EXPECT_EQ(store->GetInt("bgm_volume_system", 3), 3) << "a value of another kind is none";
    store->DeleteAll();
    Reopen();
    EXPECT_FALSE(store->Has("user_id"));
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

TEST_F(StoreTest, AFileCutAnywhereLosesTheLastFlushAtMost)
{
    store->SetInt("a", 1);
    store->SetText("b", "two");
    store->Flush();
    const std::string before = ReadTextFile(file);
    store->SetInt("a", 2);
    store->SetInt("c", 3);
    store->Flush();
    const std::string after = ReadTextFile(file);
    ASSERT_TRUE(after.starts_with(before));
    for (std::size_t length = before.size(); length <= after.size(); ++length) {
        store = nullptr;
        WriteFile(file, std::string_view(after).substr(0, length));
        store = New<Store>(file);
        // With 100 bytes in all, lengths 99 and 100 show both new values and 98 still shows
        // neither: a flush counts whole or not at all.
        const bool isWhole = length + 1 >= after.size(); // The last byte is one to spare.
        EXPECT_EQ(store->GetInt("a"), isWhole ? 2 : 1) << length;
        EXPECT_EQ(store->Has("c"), isWhole) << length;
        EXPECT_EQ(store->GetText("b"), "two") << length;
        EXPECT_FALSE(fs::exists(folder / "settings.damaged"));
    }
}

TEST_F(StoreTest, DamageCostsOnlyTheLinesItHits)
{
    for (int i = 0; i < 10; ++i)
        store->SetInt("key" + std::to_string(i), i);
    store = nullptr;
    std::string content = ReadTextFile(file);
    content[content.find("key5")] = '\0';
    WriteFile(file, content);
    store = New<Store>(file);
    EXPECT_FALSE(store->Has("key5"));
    EXPECT_EQ(store->GetInt("key4"), 4);
    EXPECT_EQ(store->GetInt("key9"), 9);
    EXPECT_EQ(ReadTextFile(folder / "settings.damaged"), content);
}

TEST_F(StoreTest, AFullDiskCostsNothingThatIsSavedLater)
{
    store->SetText("long", std::string(100, 'a'));
    store->Flush();
    // Writing past this limit raises SIGXFSZ, which would end the process; ignored, it leaves a
    // failed write as on a full disk. Only the soft limit is lowered, so it can be raised again.
    rlimit before{};
    ::getrlimit(RLIMIT_FSIZE, &before);
    ::signal(SIGXFSZ, SIG_IGN);
    const auto fill = [&](std::uintmax_t size) {
        const rlimit full{size, before.rlim_max};
        ::setrlimit(RLIMIT_FSIZE, &full);
    };
    fill(10);
    Reopen();
    EXPECT_EQ(store->GetText("long").size(), 100U);
    // Leaves room for 5 more bytes, so the new entry can't be written whole; the flush after the
    // limit is lifted has to save it.
    fill(fs::file_size(file) + 5);
    store->SetInt("count", 1);
    EXPECT_THROW(store->Flush(), fs::filesystem_error);
    ::setrlimit(RLIMIT_FSIZE, &before);
    store->SetInt("another", 2);
    store->Flush();
    Reopen();
    EXPECT_EQ(store->GetInt("count"), 1);
    EXPECT_EQ(store->GetInt("another"), 2);
    EXPECT_FALSE(fs::exists(folder / "settings.damaged"));
}

TEST_F(StoreTest, StaysSmallWhenAKeyIsWrittenOften)
{
    for (int i = 0; i < 3000; ++i) {
        store->SetText("story_bookmark", std::string(100, 'a') + std::to_string(i));
        store->Flush();
    }
    // 3000 values of over 100 bytes make more than 300,000, so the file must have been rewritten
    // without old values on the way.
    EXPECT_LT(fs::file_size(file), 80000U);
    Reopen();
    EXPECT_EQ(store->GetText("story_bookmark"), std::string(100, 'a') + "2999");
}

// A child process writes without pause and is killed at some moment: each flush that it reported must be
// there.
TEST_F(StoreTest, SurvivesAKillAtAnyMoment)
{
    store = nullptr;
    int reported = 0;
    for (int round = 0; round < 40; ++round) {
        int ends[2];
        ASSERT_EQ(::pipe(ends), 0);
        const pid_t child = ::fork();
        if (child == 0) {
            const auto mine = New<Store>(file);
            for (int i = reported + 1;; ++i) {
                mine->SetInt("count", i);
                // Begins with the same number as count and is saved by the same flush, so the two
                // must agree: 5003 gives "5003xxx", of which stoi reads 5003.
                mine->SetText("same",
                              std::to_string(i) + std::string(static_cast<std::size_t>(i % 5000), 'x'));
                mine->Flush();
                if (::write(ends[1], &i, sizeof(i)) != sizeof(i))
                    ::_exit(1);
            }
        }
        ::close(ends[1]);
        int first = 0;
        ASSERT_EQ(::read(ends[0], &first, sizeof(first)), static_cast<ssize_t>(sizeof(first)));
        ::usleep(static_cast<useconds_t>(round * 137));
        ::kill(child, SIGKILL);
        ::waitpid(child, nullptr, 0);
        reported = first;
        // Reads on to the last number reported; the end comes because the child is dead and the
        // parent has closed its own writing end.
        while (::read(ends[0], &reported, sizeof(reported)) > 0) {
        }
        ::close(ends[0]);

        store = New<Store>(file);
        EXPECT_GE(store->GetInt("count"), reported);
        EXPECT_EQ(std::stoi(store->GetText("same", "0")), store->GetInt("count"));
        store = nullptr;
        EXPECT_FALSE(fs::exists(folder / "settings.damaged"));
    }
    EXPECT_GT(reported, 100);
}
