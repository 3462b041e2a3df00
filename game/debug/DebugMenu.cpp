/*
 * Builds the menu that opens the debug scenes, a screen that sets the speed of game time, and the
 * button that brings the menu up. The menu walks a fixed table from top to bottom: a row without a
 * scene starts a new group, and the rows after it become buttons in that group. Each of these
 * buttons carries a condition that the base class checks at every Refresh, so the login and a
 * running puzzle decide what can be opened. At startup an entry point puts the debug tools into
 * the persistent scene if the settings allow it.
 */
#include "client/frame/Feature.h"
#include "client/frame/Settings.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilApp.h"
#include "client/frame/UtilStore.h"
#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Slider.h"
#include "game/debug/DebugScreen.h"
#include "game/debug/PuzzlePrototype.h"
#include "game/debug/TouchRects.h"
#include "schema/messages/Profile.h"

#include <algorithm>
#include <cmath>

namespace k7n::DebugMode {

namespace {

constexpr const char* MenuScene = "DebugHomeScene";

struct Entry
{
    const char* caption;
    const char* scene = nullptr; ///< None: a heading.
    LoadSceneMode mode = LoadSceneMode::Additive;
    bool needsPlayer = true; ///< Of a heading: all below it open after the login only.
};
// The order counts: a row belongs to the nearest heading above it, so the table has to begin with
// a heading. On a row with a scene, needsPlayer has no effect, because only the heading's is read.
constexpr Entry Entries[] = {
    {"アカウント"},
    {"アイテム", "DebugCheatScene"},
    {"衣装・背景・ピン・称号・BGM", "DebugCheatOtherItemScene"},
    {"カード", "DebugCardScene"},
    {"ランク", "DebugRankScene"},
    {"ナイス", "DebugNiceScene"},
    {"パスポイント", "DebugZembriScene"},
    {"スタミナ", "DebugStaminaScene"},
    {"チュートリアル", "DebugTutorialScene"},
    {"ショップ", "DebugShopScene"},
    {"ログインボーナスと通知", "TestScene"},
    {"ゲームの時刻", "DebugTimeMachineScene"},
    {"ストーリーとパズル"},
    {"ストーリー解放", "DebugUnlockStoryScene"},
    {"ストーリー再生", "DebugPlayStoryScene"},
    {"ストーリー解放の演出", "StoryUnlockTestScene"},
    {"パズルの記録と解放", "DebugCheatPuzzleClearStatusScene"},
    {"パズルのプロトタイプ", "PuzzleStageSelect", LoadSceneMode::Single},
    {"キャラクター"},
    {"ボイス", "DebugVoicePopupScene"},
    {"パズルのボイスとモーション", "DebugPuzzleVoiceScene"},
    {"衣装を見る", "DebugCostumeScene"},
    {"モデルの配置", "DebugPuppetAdjustmentScene"},
    {"カードイラストの配置", "DebugCardDetailsScene"},
    {"口パク", "PuppetLipSyncScene"},
    {"モーションとボイス", "PuppetMotionVoiceCheckScene"},
    {"モデルの撮影", "PuppetFilmingScene"},
    {"プロフィールの動き", "TimeLineTestScene", LoadSceneMode::Single},
    {"ミニキャラの動き", "SkeletalSimulationScene"},
    {"フィルムリールの演出", "SpinMiniCharaDirectingTestScene"},
    {"スナップ", "SpinSnapListTestScene"},
    {"映像と音"},
    {"ムービー", "MovieTestHomeScene"},
    {"音楽とスペクトラム", "AudioVisualizeScene"},
    {"マップの音楽", "AudioManagerCheckScene"},
    {"バックグラウンドの音楽", "BackgroundMusicScene"},
    {"ジュークボックス", "JukeboxTopScene", LoadSceneMode::Single},
    {"音の確認", "SoundCheckScene"},
    {"画面の部品", nullptr, {}, false},
    {"すべての部品", "UiGallery", LoadSceneMode::Single},
    {"ポップアップ", "PopUpTestScene"},
    {"現れるリスト", "TestFadeInContentLoopHorizontalScene"},
    {"高さの違うリスト", "TestMultiSizeContentLoopScene"},
    {"自動でめくるバナー", "AutoSwipeTestScene"},
    {"お知らせのページ", "TestUILayoutScene"},
    {"文字の確認", "EmojiCheckScene"},
    {"アプリと端末", nullptr, {}, false},
    {"ゲームの速さ", "DebugTimeScaleScene"},
    {"問題の報告", "DebugScreenShotSettingsScene"},
    {"クラッシュレポート", "CrashReportScene"},
    {"通信", "WebRequestCheckScene"},
    {"未処理の取引", "TestRefundScene"},
    {"保存データの削除", "DataDeleteScene"},
    {"ジャイロ", "GyroCheckScene"},
    {"プロトタイプ", nullptr, {}, false},
    {"オーダー", "OrderPrototypeScene"},
};

/// They replace the music, by which a running puzzle goes.
constexpr std::string_view MusicScreens[] = {"AudioVisualizeScene",  "AudioManagerCheckScene",
                                             "BackgroundMusicScene", "PuppetMotionVoiceCheckScene",
                                             "PuppetFilmingScene",   "DebugPlayStoryScene"};

} // namespace

/// All screens of the makers.
class DebugHomeSceneView : public DebugScreen
{
    COMPONENT(DebugHomeSceneView)

protected:
    void Build() override
    {
        for (const Entry& entry : Entries) {
            if (entry.scene) {
                AddEntry(entry);
            } else {
                AddTitle(entry.caption);
                // Both members hold for the entries that follow, until the next heading replaces
                // them.
                needsPlayer = entry.needsPlayer;
                group = &AddRow("debugMenuGroup", {});
            }
        }
        AddTitle("表示");
        // The state lives in TouchRects and not in this screen, so the switch starts from what is
        // set there.
        AddSwitch("タッチ範囲を表示", TouchRects::IsShown(), &TouchRects::Show);
    }

    std::string Status() override
    {
        // Without a login there is no profile, so name and number are read only when it is there.
        // The server time below is that of the call and changes only with the next Refresh.
        const auto& profile = userData->ProfileInfo;
        return "サーバー: " + Settings::Get().production.api +
               "\nサーバーの時刻: " + TimeManager::GetActualServerTime().Format("yyyy/MM/dd HH:mm:ss") +
               "\nバージョン: " + Util::Version() + " (" + std::to_string(Util::FileVer()) + ")" +
               (profile ? "\nプレイヤー: " + profile->UserName + " " + profile->FriendNo
                        : "\nログインしていません");
    }

private:
    void AddEntry(const Entry& entry)
    {
        // The parent is the current group, which AddRow can't give: it always puts its rows
        // straight into the column.
        engine::Node& node =
            *engine::Instantiate("quietButton", group.Get(), {{"text", entry.caption}, {"fontSize", "20"}});
        node.SetName(entry.scene);
        const bool needsMusic = std::ranges::count(MusicScreens, std::string_view(entry.scene)) > 0;
        // The condition runs long after the loop has moved on, so it takes its own copy of
        // needsPlayer. The last heading leaves the member false, yet the entries under the first
        // one still have to ask for a login.
        SetCondition(*node.Get<MainButton>(), [=, this, needed = needsPlayer] {
            const bool isPlay = HistoryManager::GetActualSingleSceneName() == "PuzzleScene";
            return (!needed || userData->ProfileInfo) && !(needsMusic && isPlay);
        });
        // Copies the whole Entry into the handler. Its pointers lead to string literals, which
        // last as long as the program.
        node.Get<MainButton>()->OnClick.Set(
            Bind(this, [=, this] { sceneLoaderManager->OpenScene(entry.scene, entry.mode); }));
    }

    Inject<IUserData> userData;
    Ref<engine::Node> group;
    bool needsPlayer = true;
};
REGISTER_COMPONENT(DebugHomeSceneView, DebugScreen)

/// How fast the game's time runs.
class DebugTimeScaleSceneView : public DebugScreen
{
    COMPONENT(DebugTimeScaleSceneView)

protected:
    void Build() override
    {
        slider = AddRow("debugSlider", {{"caption", "速さ"}}).GetInChildren<engine::Slider>();
        // The slider counts in tenths, so a speed of 1.5 stands at 15. It is set before the
        // listener is added, so this first value calls no Refresh.
        slider->SetValue(static_cast<float>(std::round(engine::Loop::Get().TimeScale() * 10)));
        slider->onValueChanged.Add(Bind(this, [this](float) { Refresh(); }));
        AddButton("適用", [this] {
            // Moving the slider changes only the status text; the game's speed follows when this
            // button is pressed.
            engine::Loop::Get().SetTimeScale(Speed());
            Say("変更しました");
        });
    }
    std::string Status() override
    {
        // Rounded instead of cut off, so that a product a hair under a whole number doesn't lose a
        // tenth. A slider at 15 gives 15 / 10 = 1 and 15 % 10 = 5, shown as "x 1.5".
        const int tenths = static_cast<int>(std::lround(Speed() * 10));
        return "x " + std::to_string(tenths / 10) + "." + std::to_string(tenths % 10);
    }

private:
    // Counts as normal speed until Build has found the slider, so Status can be asked before that.
    double Speed() const { return slider ? static_cast<double>(slider->Value()) / 10 : 1; }

    Ref<engine::Slider> slider;
};
REGISTER_COMPONENT(DebugTimeScaleSceneView, DebugScreen)

/// The button over all screens that leads to the menu.
class DebugButton : public engine::Component
{
    COMPONENT(DebugButton)

protected:
    void Start() override
    {
        button->OnClick.Set(Bind(this, [this] {
            // Keeps a second menu from being opened on top when the menu was the last scene
            // loaded.
            if (HistoryManager::GetLastLoadedSceneName() != MenuScene)
                sceneLoaderManager->OpenScene(MenuScene, LoadSceneMode::Additive);
        }));
    }

private:
    Inject<SceneLoaderManager> sceneLoaderManager;
    Ref<MainButton> button;
};
REGISTER_COMPONENT(DebugButton, engine::Component, button)

namespace {

class DebugTools : public engine::Object, public engine::IStartable
{
public:
    void Start() override
    {
        // Stands before the check because it has to run without the debug menu as well.
        PrototypeVolumes::GiveBack(*audio);
        if (Settings::Get().hasDebugMenu)
            engine::Instantiate("debugTools", engine::SceneManager::Get().Persistent().AddRoot("DebugTools"));
    }

private:
    Inject<AudioManager> audio;
};

// The class is local to this namespace and nothing else here names it, so this registration is
// what brings it into the container and gets Start called.
const Feature debug([](engine::Container& container) { container.RegisterEntryPoint<DebugTools>(); });

} // namespace

} // namespace k7n::DebugMode
