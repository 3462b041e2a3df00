/*
 * Runs the asset download and master data code against a local sandbox server that counts the
 * requests it gets. The fixture points the production URLs at that server; the tests then fill,
 * update or damage the cache and judge by the files on disk, the loaded tables and the request
 * count. That count runs on until it is cleared, so it is cleared before the step it should
 * measure.
 */
#include "client/assets/DownLoadUtil.h"
#include "client/assets/TableDataManager.h"
#include "sandbox/Server.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "tests/assets/AssetsTest.h"

#include <map>

using namespace engine;
using namespace k7n;

namespace {

/// The same, on the game's own local server.
struct SandboxFilesTest : AssetsTest
{
    Sandbox sandbox;

    SandboxFilesTest()
    {
        container->Register<ITable, ITable>(Lifetime::Single);
        container->Register<ServerToClientConverter, ServerToClientConverter>(Lifetime::Single);
        Settings::Get().production.files = sandbox.AssetUrl();
        Util::UseProductionUrls();
        ResourceInitializer::ResetServerAssetPath();
    }
    // A destructor's body runs before the members are destroyed, so the loop ends while the
    // sandbox still exists.
    ~SandboxFilesTest() override { app.GetLoop().End(); }

    /// A few entries of each kind; the pictures and sounds of all would take long to make.
    std::vector<FileAssetList::Info> SomeOfEachKind(const FileAssetList& list, int most)
    {
        std::map<AssetType, int> counts;
        std::vector<FileAssetList::Info> some;
        for (const auto& info : list.Files()) {
            // Only normal entries raise the count, since the left side is tested first. With most
            // = 2, a type's first two entries see 0 and 1 and pass; the third sees 2 and is left
            // out.
            if (info->actionType == ActionType::Normal && counts[info->type]++ < most)
                some.push_back(info);
        }
        return some;
    }
};

} // namespace

TEST_F(SandboxFilesTest, AnEmptyCacheFillsOnceAndThenNeedsNoRequest)
{
    const auto list = Await(FileAssetListManager::GetFileAssetList(true));
    ASSERT_TRUE(list);
    const auto some = SomeOfEachKind(*list, 2);
    // A type gives two entries at most, so seven or more mean at least four types.
    EXPECT_GT(some.size(), 6U);
    std::vector<float> shown;
    const auto progress = engine::Lasting([&](float value, bool, bool) { shown.push_back(value); });
    const auto batch = FileAssetListManager::StartBatchDownload(some, 5, {}, progress);
    WaitUntil(
        "the batch", [&] { return batch.IsDone(); }, 600);
    batch.Result();
    EXPECT_TRUE(std::ranges::is_sorted(shown));
    EXPECT_EQ(shown.back(), 1);
    for (const auto& info : some)
        EXPECT_TRUE(FileNamesBelow(Util::CachePath()).contains(info->filename)) << info->filename;

    ASSERT_TRUE(Await(container->Resolve<ITableDataManager>().LoadMasterData(false)));
    EXPECT_EQ(container->Resolve<ITable>().MstCharacterTable->All().Count(), 21);
    const auto picture =
        std::ranges::find(some, AssetType::AssetBundle, [](const auto& i) { return i->type; });
    ASSERT_NE(picture, some.end());
    // Drops the downloads from the count, so the 0 below speaks for the sprite alone: it came from
    // the cache.
    sandbox.ForgetRequests();
    EXPECT_TRUE(Load<Sprite>(std::string((*picture)->filename)));
    EXPECT_EQ(sandbox.CountRequests("assets/"), 0);
}

TEST_F(SandboxFilesTest, AnUpdateReplacesTheStoriesThatWereRead)
{
    const std::string read = "main_1_1_1.k7nscript";
    const auto scripts = [&] {
        std::vector<FileAssetList::Info> found;
        for (const auto& info : Await(FileAssetListManager::GetFileAssetList(true))->GetDownloadFiles()) {
            if (info->type == AssetType::Script)
                found.push_back(info);
        }
        return found;
    };
    EXPECT_TRUE(scripts().empty()) << "a new player gets them when he reads them";

    // The copy on disk is what makes this story due once the file version is set; without one, the
    // list above held no script at all.
    WriteFile(Cached(read), "old");
    Util::SetFileVer(1);
    const auto old = scripts();
    ASSERT_EQ(old.size(), 1U);
    const auto batch = FileAssetListManager::StartBatchDownload(old, 5, {}, {});
    WaitUntil("the batch", [&] { return batch.IsDone(); });
    EXPECT_EQ(ReadFile(Cached(read)), ReadFile(BuiltStories() / "Scripts" / read));
}

TEST_F(SandboxFilesTest, DamagedMasterDataAreToldAndFetchedAnew)
{
    auto& tables = container->Resolve<ITableDataManager>();
    // Clears the count first, so a check covers just the latest load: 0 for a repeated one, 1 for
    // a forced one.
    const auto load = [&](bool isForced) {
        sandbox.ForgetRequests();
        return Await(tables.LoadMasterData(isForced));
    };
    const char* path = "assets/Tables/master_data.k7n";
    EXPECT_TRUE(load(false));
    EXPECT_TRUE(load(false));
    EXPECT_EQ(sandbox.CountRequests(path), 0);
    EXPECT_TRUE(load(true));
    EXPECT_EQ(sandbox.CountRequests(path), 1);

    const std::string whole = ReadTextFile(Util::MasterPath());
    // Half a file can still be opened but not used. The load fails and leaves the tables alone,
    // and the next unforced load makes one request instead of failing on the same copy again.
    WriteFile(Util::MasterPath(), std::string_view(whole).substr(0, whole.size() / 2));
    ExpectError("マスタデータの初期化に失敗しました。");
    EXPECT_FALSE(load(false));
    EXPECT_EQ(errors->questions, 1);
    EXPECT_EQ(container->Resolve<ITable>().MstCharacterTable->All().Count(), 21)
        << "the game keeps what it had";
    EXPECT_TRUE(load(false));
    EXPECT_EQ(sandbox.CountRequests(path), 1);
}

TEST_F(SandboxFilesTest, MasterDataThatCannotBeSavedAreUsedAllTheSame)
{
    // A file below the master path makes that path a directory, so the download can't be stored
    // there.
    WriteFile(Util::MasterPath() / "in the way", "x");
    ExpectError("cannot write the file");
    EXPECT_TRUE(Await(container->Resolve<ITableDataManager>().LoadMasterData(false)));
    EXPECT_EQ(errors->questions, 1);
}
