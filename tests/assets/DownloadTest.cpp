/*
 * Drives the download of assets from the catalogue to the files in the cache. A test fills the
 * server, gets the list of what is missing with `GetList`, starts a batch on it and runs frames
 * until it has ended. The progress shown, the calls to the phone and the requests at the server
 * are recorded and compared afterwards. Batches are also cancelled, failed, overtaken and cut
 * short by the end of the app, and each time the display and the screen's sleep must be as before.
 */
#include "client/assets/DownLoadUtil.h"
#include "client/assets/TableDataManager.h"
#include "client/frame/TimeManager.h"
#include "engine/core/Log.h"
#include "tests/assets/AssetsTest.h"

using namespace engine;
using namespace k7n;

namespace {

FileAssetListInfo Entry(std::string name, int ver, AssetType type = AssetType::Music,
                        ActionType action = ActionType::Normal)
{
    FileAssetListInfo info;
    info.filename = std::move(name);
    info.ver = ver;
    info.type = type;
    info.actionType = action;
    // A half is exact in binary, so sums can be compared exactly: two files make 1.
    info.size = 0.5F;
    return info;
}

struct DownloadTest : AssetsTest
{
    std::vector<std::pair<float, bool>> shown;

    // The content of each file is its own name, which tells later whether the right bytes came.
    // The catalogue replaces the former one, but files put earlier stay on the server.
    void PutSounds(int count)
    {
        std::vector<FileAssetListInfo> infos;
        for (int i = 0; i < count; ++i) {
            const std::string name = "song_" + std::to_string(i) + ".acb";
            infos.push_back(Entry(name, 1));
            server.Put("Musics/" + name, BytesOf(name));
        }
        server.PutCatalogue(infos);
    }
    Own<FileAssetList> GetList(bool isFresh = true)
    {
        auto list = Await(FileAssetListManager::GetFileAssetList(isFresh));
        // Forgets the request for the catalogue, so that a later `Take` holds only what came after
        // it.
        server.Take();
        return list;
    }
    Task<> Start(Own<FileAssetList> list, CancellationToken token = {})
    {
        return FileAssetListManager::StartBatchDownload(
            std::move(list), 5, std::move(token),
            Lasting([this](float progress, bool active, bool) { shown.emplace_back(progress, active); }));
    }
    void End(const Task<>& batch)
    {
        WaitUntil("the batch", [&] { return batch.IsDone(); });
    }
    static std::vector<std::string> Names(const FileAssetList& list)
    {
        std::vector<std::string> names;
        for (const auto& info : list.GetDownloadFiles())
            names.emplace_back(info->filename);
        return names;
    }
    /// Whatever ended the batch: the display is gone, the screen may sleep, failures go where they went.
    void ExpectNothingLeft()
    {
        ASSERT_FALSE(shown.empty());
        EXPECT_FALSE(shown.back().second);
        EXPECT_FALSE(FileAssetListManager::IsDownloading());
        // Taking the calls also empties the record, so a test with several batches sees those of
        // the latest one only.
        const auto calls = phone->Take();
        ASSERT_FALSE(calls.empty());
        EXPECT_EQ(calls.back(), "SetScreenSleep(1)");
    }
};

} // namespace

TEST_F(DownloadTest, TheCatalogueTellsWhatIsMissing)
{
    FileAssetListInfo reserved = Entry("next_wexoreservation", 9);
    // An hour in the past, so the reservation is due and its file takes the place of `next`.
    reserved.reservationDate = TimeManager::GetActualServerTime() - TimeSpan::FromHours(1);
    WriteFile(Cached("Movie/held.usm"), "x");
    server.PutCatalogue({
        Entry("old", 3),
        Entry("new", 4),
        Entry("new", 5),
        Entry("held.usm", 4, AssetType::Movie, ActionType::Replace),
        Entry("not_held.usm", 4, AssetType::Movie, ActionType::Replace),
        Entry("gone", 4, AssetType::Script, ActionType::Delete),
        Entry("next", 2),
        reserved,
        Entry("../escape", 8),
    });
    // With version 3 held, `old` at 3 is left out, while `new` at 4 and 5 is wanted once.
    Util::SetFileVer(3);
    ExpectError("../escape");
    const auto list = GetList();
    // A file to be replaced counts only if the cache has it, so `held.usm` is listed and
    // `not_held.usm` is not. The deletion is listed although the cache has no such file.
    EXPECT_EQ(Names(*list), (std::vector<std::string>{"new", "held.usm", "gone"}));
    // This comes from the reserved file, which raises the version without being among the
    // downloads.
    EXPECT_EQ(list->MaxVer(), 9);
    EXPECT_EQ(list->DownloadSize(), 1) << "what is only deleted costs nothing";
    std::string name = "next";
    list->ReplaceFilename(name);
    EXPECT_EQ(name, "next_wexoreservation");
}

TEST_F(DownloadTest, ABrokenCatalogueIsToldAndFetchedAnew)
{
    int failures = 0;
    server.Put("Tables/FileAssetList.k7nwexo", BytesOf("no catalogue"));
    ExpectError("");
    ExpectError("the file catalogue can't be used");
    EXPECT_FALSE(Await(FileAssetListManager::GetFileAssetList(false, [&] { ++failures; })));
    EXPECT_EQ(failures, 1);
    // Both calls pass `false`, so this one can only succeed if the broken catalogue was not kept.
    PutSounds(1);
    EXPECT_TRUE(GetList(false));
}

TEST_F(DownloadTest, ABatchFetchesReplacesAndDeletes)
{
    PutSounds(3);
    server.Put("Movies/held.usm", BytesOf("new"));
    // Takes the place of the catalogue from `PutSounds`. The server has no `missing.acb` and
    // answers 404, yet the batch must go on to its end.
    server.PutCatalogue({Entry("song_0.acb", 1), Entry("song_1.acb", 1), Entry("missing.acb", 1),
                         Entry("held.usm", 1, AssetType::Movie, ActionType::Replace),
                         Entry("old.usm", 1, AssetType::Movie, ActionType::Delete)});
    WriteFile(Cached("Movie/held.usm"), "old");
    WriteFile(Cached("Movie/old.usm"), "old");
    WriteFile(Cached("Sound/missing.acb"), "old");
    End(Start(GetList()));
    EXPECT_EQ(ReadTextFile(Cached("Sound/song_1.acb")), "song_1.acb");
    EXPECT_EQ(ReadTextFile(Cached("Movie/held.usm")), "new");
    EXPECT_FALSE(std::filesystem::exists(Cached("Movie/old.usm")));
    EXPECT_FALSE(std::filesystem::exists(Cached("Sound/missing.acb"))) << "a stale copy is worse than none";
    // The start at 0, one step for each of the five entries, and the end with the display off make
    // 7. A deletion or a missing file is a step as well, each worth 1/5.
    ASSERT_EQ(shown.size(), 7U);
    EXPECT_EQ(shown.front(), (std::pair{0.0F, true}));
    EXPECT_EQ(shown[1], (std::pair{0.2F, true}));
    EXPECT_EQ(shown.back(), (std::pair{1.0F, false}));
    ExpectNothingLeft();
}

TEST_F(DownloadTest, AnUpdateRaisesTheVersionOnlyWhenAllIsThere)
{
    constexpr std::size_t all = 200;
    PutSounds(all);
    auto& util = container->Resolve<IDownLoadUtil>();
    CancellationSource source;
    const auto leaveEarly = Lasting([&](float progress, bool active, bool) {
        shown.emplace_back(progress, active);
        // Cancels from within the progress call, as a screen might that is left in the middle. Of
        // 200 files, 61 give 0.305 and are the first to pass the mark.
        if (progress > 0.3F)
            source.Cancel();
    });
    const auto cancelled = util.StartBatchDownload(GetList(), leaveEarly, source.Token());
    End(cancelled);
    EXPECT_EQ(cancelled.Status(), TaskStatus::Canceled);
    // The version stays unset, or the next list would leave out the files that never came.
    EXPECT_EQ(Util::FileVer(), -1);
    ExpectNothingLeft();
    const std::size_t before = FileNamesBelow(Cached("Sound")).size();
    EXPECT_LT(before, all);

    // The same catalogue goes on where the batch was left.
    const auto rest = GetList(false);
    EXPECT_EQ(rest->GetDownloadFiles().size(), all - before);
    ExpectError("マスタデータの初期化に失敗しました。"); // This server has none.
    const auto done = util.StartBatchDownload(rest, {}, {});
    End(done);
    EXPECT_EQ(done.Status(), TaskStatus::Succeeded);
    EXPECT_EQ(Util::FileVer(), 1);
    EXPECT_EQ(FileNamesBelow(Cached("Sound")).size(), all);
    // One that the cancelled batch had sent may come late; it is one of those that were missing.
    const auto paths = server.Take();
    // A set, so that a late request from the cancelled batch and its repetition count once.
    std::set<std::string> fetched;
    std::ranges::copy_if(paths, std::inserter(fetched, fetched.end()),
                         [](const auto& path) { return path.starts_with("Musics/"); });
    EXPECT_EQ(fetched.size(), all - before);
}

TEST_F(DownloadTest, WorkersThatFailTogetherAskOnce)
{
    for (const bool answer : {true, false}) {
        SCOPED_TRACE(answer);
        // The second round must not find the files that the first one fetched.
        std::filesystem::remove_all(Cached(""));
        PutSounds(10);
        errors->questions = 0;
        errors->answer = answer;
        // Sets the count of failures to 0, so the server works again before the question is
        // answered. With `true` all 10 files then arrive; with `false` none may, though they
        // could.
        errors->beforeAnswer = [this] { server.Fail("", 0, 0); };
        const auto list = GetList();
        server.Fail("Musics", 500, 1000);
        const auto batch = Start(list);
        End(batch);
        EXPECT_EQ(errors->questions, 1);
        EXPECT_EQ(batch.Status(), answer ? TaskStatus::Succeeded : TaskStatus::Canceled);
        EXPECT_EQ(FileNamesBelow(Cached("Sound")).size(), answer ? 10U : 0U);
        ExpectNothingLeft();
    }
}

TEST_F(DownloadTest, ANewerBatchWaitsForTheEndOfTheOlder)
{
    PutSounds(10);
    const auto list = GetList();
    const auto older = Start(list);
    EXPECT_TRUE(FileAssetListManager::IsDownloading());
    const auto newer = Start(list);
    End(newer);
    // Starting the second batch is enough to cancel the first; the test never does so itself.
    EXPECT_EQ(older.Status(), TaskStatus::Canceled);
    EXPECT_EQ(newer.Status(), TaskStatus::Succeeded);
    ExpectNothingLeft();
}

TEST_F(DownloadTest, QuittingInTheMiddleKeepsWhatWasThere)
{
    PutSounds(100);
    WriteFile(Cached("Sound/song_0.acb"), "old");
    const auto batch = Start(GetList());
    // No frame has run since the start, so ending the loop must itself bring the batch to its end,
    // display and sleep included.
    app.GetLoop().End();
    EXPECT_EQ(batch.Status(), TaskStatus::Canceled);
    EXPECT_EQ(ReadTextFile(Cached("Sound/song_0.acb")), "old");
    ExpectNothingLeft();
}

TEST_F(DownloadTest, SizesAreShownInTheLargerUnitFromAThousandOn)
{
    auto& util = container->Resolve<IDownLoadUtil>();
    for (const auto& [size, text] : std::vector<std::pair<float, std::string>>{
             {0, "0.00MB"}, {999.99F, "999.99MB"}, {1000, "1.00GB"}, {1536, "1.54GB"}})
        EXPECT_EQ(util.GetDownloadSizeDisplayText(size), text);
}

TEST_F(DownloadTest, TheFirstDownloadHoldsWhatIsOfferedAndMissing)
{
    WriteFile(Cached("card_puzzle_icon_7"), "x");
    server.PutCatalogue({Entry("prologue_b.k7nscript", 1, AssetType::Script, ActionType::Delete),
                         Entry("bg_1_n", 1, AssetType::AssetBundle), Entry("unrelated", 1),
                         Entry("extra", 1)});
    InitializeDownLoadResourceData first(*container);
    const auto list = Await(first.GetFileAssetList({"extra", "bg_1_n"}));
    std::vector<std::string> names;
    for (const auto& info : list)
        names.emplace_back(info->filename);
    // The prologue comes without being asked for, and `unrelated` is left out. The order here is
    // that of the catalogue, not that of the names passed.
    EXPECT_EQ(names, (std::vector<std::string>{"prologue_b.k7nscript", "bg_1_n", "extra"}));
    // The catalogue said to delete it, but a first download has to fetch it.
    EXPECT_EQ(list.front()->actionType, ActionType::Normal);
}
