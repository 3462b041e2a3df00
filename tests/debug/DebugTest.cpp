#include "client/frame/Settings.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/models/LipSyncManager.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Finally.h"
#include "engine/draw/Canvas.h"
#include "schema/messages/Items.h"
#include "tests/play/GameTest.h"

#include <httplib.h>

#include <thread>

using namespace k7n;

namespace {

struct DebugScreens : GameTest
{
    DebugScreens() { Settings::Get().hasDebugMenu = true; }
    ~DebugScreens() override { Settings::Get().hasDebugMenu = false; }

    void OpenMenu()
    {
        Start("TitleScene");
        WaitForScene("TitleScene");
        LogIn();
        Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::SecondTutorialEnd);
        Tap("DebugButton");
        WaitForScene("DebugHomeScene");
        Wait(0.5);
    }
    void OpenScreen(const std::string& scene)
    {
        Reveal("DebugHomeScene/" + scene);
        Tap("DebugHomeScene/" + scene);
        WaitForScene(scene);
        screen = scene;
        Wait(0.5);
    }
    void Leave(const std::string& scene)
    {
        Screenshot(scene);
        Tap(scene + "/BackButton");
        WaitForScene("DebugHomeScene");
        screen = "DebugHomeScene";
    }
    void Reveal(const Target& target)
    {
        for (int i = 0; i < 60; ++i) {
            const engine::Node* node = Find(target);
            const float y = engine::LocalToScreen(*node, node->LocalRect().Center()).y;
            if (y > 50 && y < 770)
                return;
            Scroll(screen + "/Fields", y < 150 ? -3.0F : 3.0F);
            Wait(0.05);
        }
    }
    /// Presses a button of the column and waits for the answer.
    void Use(const std::string& caption)
    {
        Reveal(WithText(caption));
        const std::string before = TextOf("MessageText");
        Tap(WithText(caption));
        WaitUntil(caption, [&] { return TextOf("MessageText") != before; });
    }
    std::string screen = "DebugHomeScene";
    IUserData& Player() { return Service<IUserData>(); }
};

} // namespace

TEST_F(DebugScreens, GiveThePlayerWhateverTheyAreAskedFor)
{
    OpenMenu();
    Screenshot("menu");
    OpenScreen("DebugCheatScene");
    Use("設定");
    EXPECT_EQ(Player().UserItemTable->FindById(ItemId{1})->ItemCount, 100U);
    Leave("DebugCheatScene");

    OpenScreen("DebugRankScene");
    Tap("DebugRankScene/IncrementButton[1]");
    Use("ランクを設定");
    EXPECT_EQ(Service<IParamUtil>().GetRank(), 2U);
    Leave("DebugRankScene");
}

/// Each one is opened from the menu, does what it is for, and leads back.
TEST_F(DebugScreens, AreAllOfUse)
{
    OpenMenu();
    struct Screen
    {
        const char* scene;
        std::vector<const char*> buttons;
    };
    const Screen screens[] = {
        {"DebugCardScene", {"付与する", "強化する"}},
        {"DebugNiceScene", {"設定"}},
        {"DebugZembriScene", {"足す"}},
        {"DebugStaminaScene", {"設定"}},
        {"DebugTutorialScene", {"設定"}},
        {"DebugShopScene", {"交換所の交換回数をリセット", "ショップの購入回数をリセット"}},
        {"DebugUnlockStoryScene", {"解放"}},
        {"DebugCheatPuzzleClearStatusScene", {"記録する"}},
        {"DebugPuppetAdjustmentScene", {"保存 1"}},
    };
    for (const auto& [scene, buttons] : screens) {
        SCOPED_TRACE(scene);
        OpenScreen(scene);
        for (const char* button : buttons)
            Use(button);
        Leave(scene);
    }
    for (const char* scene : {"DebugCheatOtherItemScene", "DebugVoicePopupScene", "DebugPuzzleVoiceScene",
                              "DebugCostumeScene", "DebugTimeScaleScene"}) {
        OpenScreen(scene);
        Wait(2);
        Leave(scene);
    }
}

TEST_F(DebugScreens, TryOutServicesAndMedia)
{
    OpenMenu();
    OpenScreen("WebRequestCheckScene");
    Use("すぐに取り消し");
    Leave("WebRequestCheckScene");

    OpenScreen("TestRefundScene");
    Use("リストから消す");
    Leave("TestRefundScene");

    OpenScreen("TestUILayoutScene");
    Tap(WithText("お知らせのページを開く"));
    WaitForScene("NewsOverviewScene");
    Wait(2);
    Screenshot("page");
    Tap("NewsOverviewScene/BackButton");
    WaitForScene("TestUILayoutScene");
    Leave("TestUILayoutScene");

    OpenScreen("CrashReportScene");
    Tap(WithText("クラッシュさせる"));
    Wait(0.5);
    Tap("CloseButton");
    Wait(0.5);
    Leave("CrashReportScene");

    OpenScreen("AudioVisualizeScene");
    Tap(WithText("再生"));
    Wait(3);
    Leave("AudioVisualizeScene");

    OpenScreen("MovieTestHomeScene");
    Use("再生");
    Wait(1);
    Leave("MovieTestHomeScene");
}

TEST_F(DebugScreens, OpenTheGreetingsOfAnyDay)
{
    OpenMenu();
    OpenScreen("TestScene");
    Use("10秒後と15秒後の通知");
    Reveal(WithText("ログインボーナスを開く"));
    Tap(WithText("ログインボーナスを開く"));
    Wait(4);
    Screenshot("bonus");
}

TEST_F(DebugScreens, ShowWhatStoriesOpenAndPutThePlayersOwnBack)
{
    OpenMenu();
    const auto* own = Player().UserStoryTable.Get();
    OpenScreen("StoryUnlockTestScene");
    Tap(WithText("開く"));
    WaitForScene("StoryUnlockScene");
    Wait(2);
    Screenshot("unlock");
    Tap("OkButton");
    WaitForScene("StoryUnlockTestScene");
    Wait(0.5);
    Leave("StoryUnlockTestScene");
    EXPECT_EQ(Player().UserStoryTable.Get(), own);
}

TEST_F(DebugScreens, ShowHowModelsTalkAndMove)
{
    OpenMenu();
    OpenScreen("PuppetLipSyncScene");
    Wait(3);
    Reveal(WithText("話す"));
    Tap(WithText("話す"));
    Wait(1);
    Screenshot("talk");
    EXPECT_EQ(TextOf("StatusText").find("口の開き 0.00"), std::string::npos);
    Reveal(WithText("無音で話す"));
    Tap(WithText("無音で話す"));
    Wait(1);
    Leave("PuppetLipSyncScene");
    EXPECT_FALSE(LipSyncManager::IsCheckScene());

    OpenScreen("PuppetMotionVoiceCheckScene");
    Wait(3);
    Use("リストに追加");
    Reveal(WithText("再生"));
    Tap(WithText("再生"));
    Wait(2);
    Screenshot("play");
    Tap("StopButton");
    Wait(0.1);
    EXPECT_FALSE(Find("StopButton"));
    Leave("PuppetMotionVoiceCheckScene");
}

TEST_F(DebugScreens, ActOutTheScenesOfTheReel)
{
    OpenMenu();
    OpenScreen("SpinMiniCharaDirectingTestScene");
    Tap(WithText("演出を再生"));
    Wait(3);
    Screenshot("directing");
    Tap(WithText("スナップを表示"));
    Wait(1);
    Screenshot("snap");
    Reveal(WithText("頭上の演出を再生"));
    Tap(WithText("頭上の演出を再生"));
    Wait(1);
    Leave("SpinMiniCharaDirectingTestScene");

    OpenScreen("SpinSnapListTestScene");
    Tap(WithText("スナップを作る"));
    Wait(2);
    Leave("SpinSnapListTestScene");
}

TEST_F(DebugScreens, SendPeopleOutAndShowAllParts)
{
    OpenMenu();
    OpenScreen("GyroCheckScene");
    Leave("GyroCheckScene");
    OpenScreen("SkeletalSimulationScene");
    Wait(1);
    Leave("SkeletalSimulationScene");

    OpenScreen("OrderPrototypeScene");
    Tap(WithText("おまかせ"));
    Use("オーダー開始");
    Screenshot("order");
    EXPECT_NE(TextOf("StatusText").find("あと"), std::string::npos);
    Use("すぐに終える");
    Leave("OrderPrototypeScene");

    Reveal("DebugHomeScene/UiGallery");
    Tap("DebugHomeScene/UiGallery");
    WaitForScene("UiGallery", 30);
    Wait(1);
    Tap("UiGallery/BackButton");
    WaitForScene("DebugHomeScene", 30);
}

TEST_F(DebugScreens, PlayAPuzzleWithCardsThatNobodyOwns)
{
    OpenMenu();
    Reveal("DebugHomeScene/PuzzleStageSelect");
    Tap("DebugHomeScene/PuzzleStageSelect");
    WaitForScene("PuzzleStageSelect", 30);
    Wait(2);
    Screenshot("prototype");
    Tap(WithText("START"));
    WaitForScene("PuzzleScene", 60);
    Wait(8);
    Screenshot("puzzle");
    Tap("PauseButton");
    Wait(1);
    Tap("RetireButton");
    Wait(1);
    Tap("OkBtn");
    WaitForScene("PuzzleStageSelect", 30);
    Wait(1);
    Tap("PuzzleStageSelect/BackButton");
    WaitForScene("TitleScene", 30);
}

TEST_F(DebugScreens, ReportAProblemWithAPicture)
{
    httplib::Server tracker;
    std::mutex lock;
    std::vector<std::string> got;
    tracker.Post(".*", [&](const httplib::Request& request, httplib::Response& response) {
        const std::scoped_lock held(lock);
        got.push_back(
            request.path + " " + request.get_header_value("Authorization") + " " +
            (request.is_multipart_form_data() ? request.get_file_value("file").filename : request.body));
        response.status = got.size() == 1 ? 201 : 200;
        response.set_content(R"({"data":{"gid":"4711"}})", "application/json");
    });
    const int port = tracker.bind_to_any_port("127.0.0.1");
    std::thread serving([&] { tracker.listen_after_bind(); });
    const engine::Finally end([&] {
        tracker.stop();
        serving.join();
        Settings::Get().trackerUrl.clear();
    });
    while (!tracker.is_running())
        std::this_thread::yield();
    Settings::Get().trackerUrl = "http://127.0.0.1:" + std::to_string(port) + "/";

    OpenMenu();
    OpenScreen("DebugScreenShotSettingsScene");
    Tap("DebugScreenShotSettingsScene/Input[0]");
    Type("secret");
    Press("Return");
    Tap("DebugScreenShotSettingsScene/Switch");
    Wait(0.5);
    Leave("DebugScreenShotSettingsScene");
    engine::LogInfo("what happened before");
    Tap("ReportButton");
    WaitForScene("DebugScreenShotPostScene");
    Wait(0.5);
    Screenshot("report");
    Tap(WithText("送信"));
    WaitUntilGone("DebugScreenShotPostScene");
    const std::scoped_lock held(lock);
    ASSERT_EQ(got.size(), 2U);
    EXPECT_TRUE(got[0].starts_with("/api/1.0/tasks Bearer secret {\"data\":{\"name\":\"DebugHomeScene\""))
        << got[0];
    EXPECT_NE(got[0].find("what happened before"), std::string::npos);
    EXPECT_EQ(got[1], "/api/1.0/tasks/4711/attachments Bearer secret screenshot.png");
}
