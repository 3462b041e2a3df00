#include "client/frame/Feature.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/Settings.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilApp.h"
#include "client/frame/UtilStore.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Slider.h"
#include "game/debug/DebugScreen.h"
#include "game/debug/TouchRects.h"
#include "schema/messages/Profile.h"

#include <cmath>

namespace k7n::DebugMode {

namespace {

constexpr const char* MenuScene = "DebugHomeScene";

struct Entry
{
    const char* caption;
    const char* scene; ///< None: a heading.
};
constexpr Entry Entries[] = {
    {"アカウント", nullptr},
    {"アイテム", "DebugCheatScene"},
    {"衣装・背景・ピン・称号・BGM", "DebugCheatOtherItemScene"},
    {"カード", "DebugCardScene"},
    {"ランク", "DebugRankScene"},
    {"ナイス", "DebugNiceScene"},
    {"パスポイント", "DebugZembriScene"},
    {"スタミナ", "DebugStaminaScene"},
    {"チュートリアル", "DebugTutorialScene"},
    {"ショップ", "DebugShopScene"},
    {"ストーリーとパズル", nullptr},
    {"ストーリー解放", "DebugUnlockStoryScene"},
    {"ストーリー再生", "DebugPlayStoryScene"},
    {"パズルの記録と解放", "DebugCheatPuzzleClearStatusScene"},
    {"キャラクター", nullptr},
    {"ボイス", "DebugVoicePopupScene"},
    {"パズルのボイスとモーション", "DebugPuzzleVoiceScene"},
    {"衣装を見る", "DebugCostumeScene"},
    {"モデルの配置", "DebugPuppetAdjustmentScene"},
    {"口パク", "PuppetLipSyncScene"},
    {"モーションとボイス", "PuppetMotionVoiceCheckScene"},
    {"アプリ", nullptr},
    {"ゲームの速さ", "DebugTimeScaleScene"},
    {"問題の報告", "DebugScreenShotSettingsScene"},
    {"クラッシュレポート", "CrashReportScene"},
    {"テスト", nullptr},
    {"ログインボーナスと通知", "TestScene"},
    {"お知らせのページ", "TestUILayoutScene"},
    {"通信", "WebRequestCheckScene"},
    {"未処理の取引", "TestRefundScene"},
    {"ストーリー解放の演出", "StoryUnlockTestScene"},
    {"ムービー", "MovieTestHomeScene"},
    {"音楽とスペクトラム", "AudioVisualizeScene"},
    {"ジャイロ", "GyroCheckScene"},
    {"ミニキャラの動き", "SkeletalSimulationScene"},
    {"フィルムリールの演出", "SpinMiniCharaDirectingTestScene"},
    {"スナップのメモリ", "SpinSnapListTestScene"},
};

} // namespace

/// All screens of the makers.
class DebugHomeSceneView : public DebugScreen
{
    COMPONENT(DebugHomeSceneView)

protected:
    void Build() override
    {
        for (const Entry& entry : Entries) {
            if (!entry.scene) {
                AddTitle(entry.caption);
                continue;
            }
            AddEntry(entry.caption, entry.scene, LoadSceneMode::Additive);
        }
        AddTitle("プロトタイプと部品");
        AddEntry("オーダーのプロトタイプ", "OrderPrototypeScene", LoadSceneMode::Additive);
        // These take the place of all others.
        AddEntry("パズルのプロトタイプ", "PuzzleStageSelect", LoadSceneMode::Single);
        AddEntry("画面の部品", "UiGallery", LoadSceneMode::Single);
        AddSwitch("タッチ範囲を表示", TouchRects::IsShown(), &TouchRects::Show);
    }

    std::string Status() override
    {
        const auto& profile = userData->ProfileInfo;
        return "サーバー: " + Settings::Get().production.api +
               "\nサーバーの時刻: " + TimeManager::GetActualServerTime().Format("yyyy/MM/dd HH:mm:ss") +
               "\nバージョン: " + Util::Version() + " (" + std::to_string(Util::FileVer()) + ")" +
               (profile ? "\nプレイヤー: " + profile->UserName + " " + profile->FriendNo
                        : "\nログインしていません");
    }

private:
    void AddEntry(const char* caption, const char* scene, LoadSceneMode mode)
    {
        AddButton(caption, [=, this] { sceneLoader->LoadSceneAsync(scene, mode).Forget(); })
            .GetNode()
            .SetName(scene);
    }

    Inject<ISceneLoader> sceneLoader;
    Inject<IUserData> userData;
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
        slider->SetValue(static_cast<float>(std::round(engine::Loop::Get().TimeScale() * 10)));
        slider->onValueChanged.Add(Bind(this, [this](float) { Refresh(); }));
        AddButton("適用", [this] {
            engine::Loop::Get().SetTimeScale(Speed());
            Say("変更しました");
        });
    }
    std::string Status() override
    {
        const int tenths = static_cast<int>(std::lround(Speed() * 10));
        return "x " + std::to_string(tenths / 10) + "." + std::to_string(tenths % 10);
    }

private:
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
            if (HistoryManager::GetLastLoadedSceneName() != MenuScene)
                sceneLoader->LoadSceneAsync(MenuScene, LoadSceneMode::Additive).Forget();
        }));
    }

private:
    Inject<ISceneLoader> sceneLoader;
    Ref<MainButton> button;
};
REGISTER_COMPONENT(DebugButton, engine::Component, button)

namespace {

class DebugTools : public engine::Object, public engine::IStartable
{
public:
    void Start() override
    {
        if (Settings::Get().hasDebugMenu)
            engine::Instantiate("debugTools", engine::SceneManager::Get().Persistent().AddRoot("DebugTools"));
    }
};

const Feature debug([](engine::Container& container) { container.RegisterEntryPoint<DebugTools>(); });

} // namespace

} // namespace k7n::DebugMode
