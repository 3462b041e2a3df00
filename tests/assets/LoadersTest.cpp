/*
 * Loads assets of each kind through `ResourceManager` and checks the path they take: from the
 * server, unpacked into the cache, and from there into memory. The number of requests at the
 * server tells whether a load was shared, came from the cache or had to be fetched. The other
 * tests disturb that path with broken archives, damaged or unwritable cache files, names that lead
 * elsewhere, cancellations and a server that fails. After each of these a later load must still
 * work, and the player must not be asked more than once.
 */
#include "client/assets/FileIOExtension.h"
#include "client/assets/StagingSignature.h"
#include "tests/assets/AssetsTest.h"
#include "tests/harness/TemporaryFolder.h"

using namespace engine;
using namespace k7n;

namespace {

struct LoadersTest : AssetsTest
{
    /// What the server has, and how it looks in the cache.
    void PutOfEachKind()
    {
        // Pictures and scripts are packed with LZMA and tables are deflated; the other kinds go
        // over the wire as they are.
        server.Put("Files/Windows/card_icon_1", PictureBundle("card_icon_1"));
        server.Put("Scripts/main_1_1_1.k7nscript", EncodeLzma(BytesOf("script")));
        server.Put("Stages/stage_1.k7nStage", BytesOf("stage"));
        server.Put("Tables/extra.table", Deflate(BytesOf("table")));
        server.Put("Musics/song.acb", BytesOf("sound"));
        server.Put("Movies/festival.usm", BytesOf("movie"));
        server.Put("Jukebox/song.mp3", BytesOf("jukebox"));
        server.Put("LightingSets/evening", BytesOf("colours"));
    }
    void LoadOfEachKind()
    {
        const auto picture = Load<Sprite>("card_icon_1");
        ASSERT_TRUE(picture);
        EXPECT_EQ(picture->name, "card_icon_1");
        // The sprite and the texture share one picture; asking for the other type must not make a
        // second.
        EXPECT_EQ(Load<Texture>("card_icon_1"), picture->texture);
        EXPECT_EQ(Content(Load<ScriptResource>("main_1_1_1.k7nscript")->ScriptData), "script");
        // The name goes without its ending, which both the server's path and the cache file have.
        EXPECT_EQ(Content(Load<StageResource>("stage_1")->stageData), "stage");
        EXPECT_EQ(Content(Load<TableResource>("extra.table")->tableData), "table");
        EXPECT_EQ(Content(Load<JukeboxResource>("song.mp3")->JukeboxData), "jukebox");
        EXPECT_EQ(Content(Load<ColorSetResource>("evening")->colorSetData), "colours");
        // For sound and films the load only brings the file into the cache and gives null.
        // `LoadDirect` below then reads it, so these two lines must come first.
        EXPECT_FALSE(Load<SoundResource>("song.acb"));
        EXPECT_FALSE(Load<MovieResource>("festival.usm"));
        EXPECT_EQ(Content(ResourceManager::LoadDirect<SoundResource>("song.acb")->soundData), "sound");
        EXPECT_EQ(Content(ResourceManager::LoadDirect<MovieResource>("festival.usm")->MovieData), "movie");
    }
};

} // namespace

TEST_F(LoadersTest, EveryKindComesFromTheServerOnceAndThenFromTheCache)
{
    PutOfEachKind();
    LoadOfEachKind();
    // One request for each file, although the picture was asked for as two types and sound and
    // film were each loaded twice.
    EXPECT_EQ(server.Take().size(), 8U);
    for (const char* file : {"card_icon_1", "main_1_1_1.k7nscript", "Stages/stage_1.k7nStage", "extra.table",
                             "Sound/song.acb", "Movie/festival.usm", "Jukebox/song.mp3", "ColorSet/evening"})
        EXPECT_TRUE(std::filesystem::exists(Cached(file))) << file;
    EXPECT_EQ(ReadTextFile(Cached("main_1_1_1.k7nscript")), "script") << "the cache holds unpacked files";

    ResourceManager::Init(); // As after a restart.
    LoadOfEachKind();
    EXPECT_EQ(server.Take(), std::vector<std::string>{});
}

TEST_F(LoadersTest, WhatCannotBeHadLeavesNoTrace)
{
    struct Case
    {
        // Each case has a name for the trace, a way to spoil the good file, and the errors that
        // must be logged for it.
        const char* name;
        std::function<void()> spoil;
        std::vector<const char*> errors;
    };
    const Bytes good = PictureBundle("icon");
    const std::vector<Case> cases{
        {"the server has trouble", [&] { server.Fail("icon", 500, 2); }, {}},
        {"the archive is cut off",
         [&] { server.Put("Files/Windows/icon", Bytes(good.begin(), good.end() - 20)); },
         {"ダウンロード用復号"}},
        {"the archive claims to be huge",
         [&] {
             Bytes huge = good;
             // In a plain LZMA header bytes 5 to 12 give the unpacked size, lowest first. Filling
             // all but the highest claims far more than any memory holds, so the loader must
             // refuse before it reserves that much.
             std::fill(huge.begin() + 5, huge.begin() + 12, 0x7F);
             server.Put("Files/Windows/icon", huge);
         },
         {"ダウンロード用復号"}},
        {"there is nothing in it", [&] { server.Put("Files/Windows/icon", {}); }, {}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        // Each case starts from the good file and spoils that, so none depends on the one before.
        server.Put("Files/Windows/icon", good);
        c.spoil();
        for (const char* error : c.errors)
            ExpectError(error);
        const auto load = ResourceManager::LoadAsync<Sprite>("icon");
        WaitUntil("the end", [&] { return load.IsDone(); });
        // A load may end cancelled or with null. The status is asked first, because a cancelled
        // task has no result to look at.
        EXPECT_TRUE(load.Status() == TaskStatus::Canceled || !load.Result());
        EXPECT_FALSE(std::filesystem::exists(Cached("icon")));
        server.Put("Files/Windows/icon", good);
        EXPECT_TRUE(Load<Sprite>("icon")) << "the next try must find it";
        // The good load just above left the picture in memory and in the cache; both must go, or
        // the next case would never ask the server.
        ResourceManager::Reset();
        std::filesystem::remove(Cached("icon"));
    }
}

TEST_F(LoadersTest, WhatCannotBeSavedIsLoadedAllTheSame)
{
    std::vector<Task<Own<Sprite>>> loads;
    for (const std::string name : {"a", "b", "c"}) {
        server.Put("Files/Windows/" + name, PictureBundle(name));
        // Writing a file below it makes a folder of that name, and no file can be saved where a
        // folder stands.
        WriteFile(Cached(name) / "in the way", "x");
        ExpectError("cannot write the file");
        // All three start before any is awaited, so their failures fall close together and can
        // share one pop-up.
        loads.push_back(ResourceManager::LoadAsync<Sprite>(name));
    }
    for (const auto& load : loads)
        EXPECT_TRUE(Await(load));
    // Gives a second pop-up the time to appear, if there were one.
    Wait(0.5);
    EXPECT_EQ(errors->questions, 1) << "one pop-up tells of them all";
}

TEST_F(LoadersTest, ADamagedCacheFileIsFetchedAnew)
{
    server.Put("Files/Windows/icon", PictureBundle("icon"));
    server.Put("Scripts/text", EncodeLzma(BytesOf("script")));
    WriteFile(Cached("icon"), "half a bundle");
    WriteFile(Cached("text"), "");
    EXPECT_TRUE(Load<Sprite>("icon"));
    EXPECT_EQ(Content(Load<ScriptResource>("text")->ScriptData), "script");
    // One request for each: the damaged copy is noticed, and the fresh one is taken without a
    // further try.
    EXPECT_EQ(server.Count(), 2U);
}

TEST_F(LoadersTest, NamesNeverLeadOutOfTheCache)
{
    // Lies right beside the cache, where `../secret` would lead if names were simply joined to the
    // folder.
    const auto outside = Folders::Get().data / "secret";
    WriteFile(outside, "secret");
    for (const std::string name : {"../secret", "a/../../secret", "..", "/etc/passwd", "a\\b", "a\nb"}) {
        SCOPED_TRACE(name);
        ExpectError("is no name for a file");
        // A script load gives an object even for a bad name, so its data is compared; a direct
        // load of a sound gives null.
        EXPECT_FALSE(Content(Load<ScriptResource>(name)->ScriptData) == "secret");
        EXPECT_EQ(ResourceManager::LoadDirect<SoundResource>(name), nullptr);
    }
    // The names are refused before any transfer, so not even the server hears of them.
    EXPECT_EQ(server.Count(), 0U);
    EXPECT_EQ(ReadTextFile(outside), "secret");
}

TEST_F(LoadersTest, WhoWantsTheSameFileSharesOneTransfer)
{
    server.Put("Files/Windows/icon", PictureBundle("icon"));
    CancellationSource impatient;
    const auto first = ResourceManager::LoadAsync<Sprite>("icon", impatient.Token());
    const auto second = ResourceManager::LoadAsync<Sprite>("icon");
    // Cancelled while both wait for the same transfer: the first load ends at once, without a
    // frame, but the transfer must go on for the second.
    impatient.Cancel();
    EXPECT_EQ(first.Status(), TaskStatus::Canceled);
    // The same object, not just an equal one, since the third load finds what the second left in
    // memory.
    EXPECT_EQ(Await(second), Await(ResourceManager::LoadAsync<Sprite>("icon")));
    EXPECT_EQ(server.Count(), 1U);
}

TEST_F(LoadersTest, ACancelledLoadBlocksNoLaterOne)
{
    server.Put("Files/Windows/icon", PictureBundle("icon"));
    server.Put("Stages/one.k7nStage", BytesOf("stage"));
    CancellationSource source;
    const auto icon = ResourceManager::LoadAsync<Sprite>("icon", source.Token());
    const auto stage = ResourceManager::LoadAsync<StageResource>("one", source.Token());
    source.Cancel();
    EXPECT_EQ(icon.Status(), TaskStatus::Canceled);
    // A new load without the cancelled token must not hang on the transfer that was given up, nor
    // take over its cancellation.
    EXPECT_TRUE(Load<Sprite>("icon"));
    EXPECT_TRUE(Load<StageResource>("one"));
}

TEST_F(LoadersTest, ASceneChangeLetsGoOfAllButThePermanent)
{
    server.Put("Files/Windows/a", PictureBundle("a"));
    server.Put("Files/Windows/b", PictureBundle("b"));
    const auto held = Load<Sprite>("a");
    Await(ResourceManager::LoadAsync<Sprite>("b", true, true, {}));
    ResourceManager::UnloadSceneResources("");
    // For a picture a direct load only finds what is in memory, so null shows that the scene
    // change let it go.
    EXPECT_FALSE(ResourceManager::LoadDirect<Sprite>("a"));
    EXPECT_TRUE(held->texture) << "who still shows it keeps it";
    EXPECT_TRUE(ResourceManager::LoadDirect<Sprite>("b"));
}

TEST_F(LoadersTest, ABundleAnswersToItsOwnNameAndToThoseOfItsFiles)
{
    // One pixel is enough here, since only the size and the identity of the picture matter.
    const auto png = Bitmap{1, 1, {1, 2, 3, 255}}.EncodePng();
    const Bytes words = BytesOf("hello");
    const auto bundle =
        WriteBundle(std::vector{BundleFile{"words.txt", words}, BundleFile{"face@2x.png", png}});
    server.Put("Files/Windows/set", EncodeLzma(bundle));
    EXPECT_EQ(Load<TextAsset>("set")->Text(), "hello");
    // Asked by the bundle's name, the sprite is the picture in it; its own name is the file's
    // without the ending and the `@2x`.
    EXPECT_EQ(Load<Sprite>("set"), ResourceManager::LoadDirect<Sprite>("face"));
    // The `@2x` means two pixels to a unit, so one pixel measures a half.
    EXPECT_EQ(Load<Sprite>("face")->NativeSize(), (Vec2{0.5F, 0.5F}));
    EXPECT_EQ(Load<AssetBundle>("set")->bundle.Files().size(), 2U);
    EXPECT_EQ(server.Count(), 1U);
}

TEST_F(LoadersTest, ABatchShowsItsProgressAndTakesItDownHoweverItEnds)
{
    std::vector<std::pair<float, bool>> shown;
    ResourceManager::SetProgressBarMethod(
        Lasting([&](float progress, bool active, bool) { shown.emplace_back(progress, active); }));
    for (const char* name : {"a", "b"})
        server.Put(std::string("Scripts/") + name, EncodeLzma(BytesOf(name)));
    const auto load = [](CancellationToken token) {
        // `a` is named twice on purpose; it must count once.
        return ResourceManager::LoadAsync<ScriptResource>({"a", "b", "a"}, true, true, false, true, token);
    };
    Await(load({}));
    // Two different names make steps of 1/2: 0.5, then 1, and at last the same value with the bar
    // off.
    EXPECT_EQ(shown, (std::vector<std::pair<float, bool>>{{0.5F, true}, {1, true}, {1, false}}));
    shown.clear();
    CancellationSource source;
    // Cancelled before the load begins, so the batch stops after its first step.
    source.Cancel();
    Await(load(source.Token()));
    // The bar goes down at the value it had reached, and never jumps to 1.
    EXPECT_EQ(shown, (std::vector<std::pair<float, bool>>{{0.5F, true}, {0.5F, false}}));
}

TEST_F(LoadersTest, WhatIsWantedTogetherLoadsTogether)
{
    for (const char* name : {"a", "b", "c"})
        server.Put(std::string("Files/Windows/") + name, PictureBundle(name));
    // Long enough for the requests to meet at the server; quick answers might be over before the
    // next request arrives, even if all were sent together.
    server.SetDelay(std::chrono::milliseconds(200));
    Await(ResourceManager::LoadAsync<Sprite>({"a", "b", "c"}, false, false, false, true, {}));
    EXPECT_GT(server.MostAtOnce(), 1);
    EXPECT_TRUE(ResourceManager::LoadDirect<Sprite>("c"));
}

TEST_F(LoadersTest, ADownloadThatIsGivenUpEndsWhatWantedIt)
{
    std::vector<std::string> names;
    for (int i = 0; i < 30; ++i)
        names.push_back("icon_" + std::to_string(i));
    server.Fail("", 500, 1000);
    // Many pictures and a script of another kind, so that the one question must hold across
    // loaders and not just within a batch.
    const auto batch = ResourceManager::LoadAsync<Sprite>(names, true, true, false, true, {});
    const auto single = ResourceManager::LoadAsync<ScriptResource>("text");
    WaitUntil("the end", [&] { return batch.IsDone() && single.IsDone(); });
    EXPECT_EQ(batch.Status(), TaskStatus::Canceled);
    EXPECT_EQ(single.Status(), TaskStatus::Canceled);
    // Time for further questions to come up, which the count below would then show.
    Wait(1);
    EXPECT_EQ(errors->questions, 1) << "who has given up isn't asked for each file";
}

TEST_F(LoadersTest, ClearingTheCacheKeepsWhatIsDearToFetch)
{
    // Both lists have files in Sound and in Movie, so the name must decide and not the folder.
    const std::vector<std::string> cleared{"Sound/voice_story_1.acb", "Movie/card_gacha_cutin_7.usm",
                                           "Stages/one.k7nStage"};
    const std::vector<std::string> kept{"Sound/song.acb", "Movie/festival.usm", "icon",
                                        "FileAssetList.k7nwexo"};
    for (const auto& files : {cleared, kept}) {
        for (const auto& file : files)
            WriteFile(Cached(file), "x");
    }
    // Asked before the clearing, while the file is still there; the names come without their
    // folder.
    EXPECT_EQ(SoundLoader::GetVoiceStoryCache(), std::vector<std::string>{"voice_story_1.acb"});
    ResourceInitializer::ClearAllCache();
    for (const auto& file : cleared)
        EXPECT_FALSE(std::filesystem::exists(Cached(file))) << file;
    for (const auto& file : kept)
        EXPECT_TRUE(std::filesystem::exists(Cached(file))) << file;
}

TEST(FileIOExtensionTest, WritesWhatATaskStillHasWhenTheAppEnds)
{
    const TemporaryFolder folder;
    const auto path = folder / "last";
    {
        // Its destructor at the end of the block cancels the delay below. The write that starts
        // only then must be done before the loop is gone, because the file is read right after.
        const Loop loop;
        // Without captures and with the path by value: the coroutine runs on after the call, and
        // references to the caller's temporaries would no longer hold.
        const auto save = [](std::filesystem::path file) -> Task<> {
            try {
                co_await Delay(1000);
            } catch (const OperationCanceled&) {
                FileIOExtension::WriteAllBytes(file, std::make_shared<const Bytes>(Bytes{7}), {}).Forget();
            }
        };
        save(path).Forget();
    }
    EXPECT_EQ(ReadFile(path), Bytes{7});
}

TEST(StagingSignatureTest, SignsAsTheStorageExpects)
{
    const StagingSignature::Credentials credentials{"AKIDEXAMPLE", "secret", "token", {}};
    // The time is passed in and not taken from the clock, so the signature is the same in each
    // run.
    const auto headers = StagingSignature::Sign("https://files.example/Tables/list", credentials,
                                                "ap-northeast-1", DateTime::FromDate(2026, 4, 1, 12, 30, 5));
    ASSERT_EQ(headers.size(), 4U);
    EXPECT_EQ(headers[1], (std::pair<std::string, std::string>{"x-amz-date", "20260401T123005Z"}));
    // The day in the scope must be that of `x-amz-date`, and the signed names stand in
    // alphabetical order. The session token is signed too, so leaving it out or reordering the
    // names would change the signature.
    EXPECT_EQ(headers[3].second,
              "AWS4-HMAC-SHA256 Credential=AKIDEXAMPLE/20260401/ap-northeast-1/s3/aws4_request, "
              "SignedHeaders=host;x-amz-content-sha256;x-amz-date;x-amz-security-token, "
              "Signature=67baf61d21ec4c5b473ee804fc9a18703bc5eb8dc004249f4741bbf3a9204b41");
}
