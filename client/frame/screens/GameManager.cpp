#include "client/frame/screens/GameManager.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/LocalNotificationManager.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Downloads.h"
#include "engine/core/Loop.h"
#include "schema/enums/System.h"

#include <utility>

namespace k7n {

REGISTER_COMPONENT(GameManager, SingletonComponent, popupParent)

namespace {

using VolumeKeys = IFrameAudio::VolumeKeys;
constexpr std::array volumeKeys{
    VolumeKeys{VolumeType::System, "mute_volume_system", "bgm_volume_system", "se_volume_system",
               "voice_volume_system"},
    VolumeKeys{VolumeType::Puzzle, "mute_volume_puzzle", "bgm_volume_puzzle", "se_volume_puzzle",
               "voice_volume_puzzle"},
    VolumeKeys{VolumeType::Story, "mute_volume_story", "bgm_volume_story", "", "voice_volume_story"},
};

/// Some screens are a continuation of the one before: what is being said goes on.
bool KeepsVoices(const std::string& sceneName)
{
    return sceneName == "HomeBannerScene" ||
           (sceneName == "SpinScene" && HistoryManager::GetLastLoadedSceneName() == "SpinSelectScene");
}

} // namespace

void GameManager::Initialize()
{
    downLoadUtil->SetDownLoadResourceData(characterResourceData);
    errorManager->Initialize(popupParent.Get());
    sceneLoaderManager->Init();
    shortDownLoadView->Init(*Scope());
    sceneLoader->Initialize(
        [this](const auto& load) { PreLoad(load.SceneName, load.Mode == LoadSceneMode::Single); },
        [this](const auto& load) { PostLoad(load.SceneName); },
        // A screen may still be on its way when the app ends.
        Delegate<Task<>()>(this, &GameManager::ShowLoadingCurtain),
        Delegate<Task<>()>(this, &GameManager::HideLoadingCurtain));
    touchBlock->Initialize();
    engine::SceneManager::Get().sceneUnloaded.Add({this, [this](engine::Scene*) { ScreensHaveChanged(); }});
    resources->SetUpdateProgressBar(Bind(this, &GameManager::ShowProgressBar));
    resources->LoadSceneLocalResources(HistoryManager::GetActualSingleSceneName());
    audio->Initialize(25, volumeKeys);
    puppetManager->Initialize(false);
    ShowLoading(false, ShortDownLoadType::Loading);
    notifications->Initialize();
    PushNotification::Initialize();
    tapEffectManager->Initialize();
}

// Scene changes

void GameManager::PreLoad(const std::string& sceneName, bool isSingle)
{
    if (!KeepsVoices(sceneName))
        audio->StopAllVoices(0.3F);
    touchBlock->AddBlocker();
    // The system's pop-ups stay until somebody answers them: they may be the way out of this very load.
    if (isSingle)
        resources->UnloadSceneResources(sceneName);
}

void GameManager::PostLoad(const std::string& sceneName)
{
    touchBlock->ReduceBlocker();
    ScreensHaveChanged();
    if (sceneName != "TitleScene")
        return;
    // The title is where everything starts afresh, whatever went wrong before.
    errorManager->CloseAllErrorWin();
    shortDownLoadView->ResetStatus();
    touchBlock->Reset();
    resources->ResetFailDownloadNames();
}

/// A double click's second one belongs to the screen that was there before. And whatever the player has
/// chosen or seen on that is saved now: the app may be killed at any time.
void GameManager::ScreensHaveChanged()
{
    touchBlock->Rest();
    Util::Save();
}

Task<> GameManager::ShowLoadingCurtain()
{
    const auto type = std::exchange(shortDownLoadTypeBySceneLoad, ShortDownLoadType::Tips_Loading);
    curtains.push_back(type);
    return shortDownLoadView->Show(type, true);
}

Task<> GameManager::HideLoadingCurtain()
{
    if (curtains.empty())
        return {};
    const auto type = curtains.front();
    curtains.erase(curtains.begin());
    return shortDownLoadView->Show(type, false);
}

void GameManager::ShowLoading(bool active, ShortDownLoadType type)
{
    shortDownLoadView->Show(type, active).Forget();
}

void GameManager::ShowProgressBar(float progress, bool isActive, bool isShowBar)
{
    shortDownLoadView->ProgressBar(progress, isActive, isShowBar);
}

void GameManager::SetScreenBlocker(bool value)
{
    if (value)
        touchBlock->AddBlocker();
    else
        touchBlock->ReduceBlocker();
}

void GameManager::SetIsShowableLongPressEffect(bool value)
{
    tapEffectManager->SetIsShowableLongPressEffect(value);
}

CharacterResourceData* GameManager::GetDownLoadResourceData()
{
    return characterResourceData.Get();
}

// The game day

bool GameDay::HasMonthChanged(DateTime now) const
{
    return seen && (seen->Year() != now.Year() || seen->Month() != now.Month());
}

bool GameDay::HasChanged(DateTime now) const
{
    const auto dayOf = [](DateTime time) { return DateTime{time.ticks - Start.ticks}.Date(); };
    return HasMonthChanged(now) || (seen && dayOf(*seen) != dayOf(now));
}

bool GameManager::CheckDate(bool (GameDay::*hasChanged)(DateTime) const, bool resetInnerTime)
{
    if (!TimeManager::HasServerTime())
        return false; // This device may be in another day.
    const DateTime now = TimeManager::GetActualServerTime();
    const bool isChanged = (gameDay.*hasChanged)(now);
    if (!gameDay.seen || (isChanged && resetInnerTime))
        gameDay.seen = now;
    return isChanged;
}

bool GameManager::DateChangeCheck()
{
    if (CheckDate(&GameDay::HasChanged, true)) {
        errorManager->CheckApiStatusCode(ErrorStatusCode::DayOverTitleBack);
        return true;
    }
    if (WasPausedTooLong()) {
        errorManager->CheckOtherStatusCode(OtherStatusCode::Session);
        return true;
    }
    return false;
}

bool GameManager::WasPausedTooLong() const
{
    return pauseTime && engine::Loop::Get().RealtimeSinceStartup() - *pauseTime >= LongestPause;
}

void GameManager::OnAppPause(bool paused)
{
    if (paused) {
        pauseTime = engine::Loop::Get().RealtimeSinceStartup();
        notifications->SetFullStaminaRecoveryLocalNotification();
        return;
    }
    // A puzzle can't go on after a login: the call that follows it tells of a new day.
    const bool isInPuzzle = HistoryManager::GetActualSingleSceneName() == "PuzzleScene";
    if (!isInPuzzle || WasPausedTooLong())
        DateChangeCheck();
    pauseTime.reset();
    notifications->CancelSpecificNotification(LocalNotificationType::Stamina);
    notifications->CancelDisplayedNotifications();
}

} // namespace k7n
