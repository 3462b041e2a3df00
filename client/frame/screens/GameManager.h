#pragma once

#include "client/frame/AppParts.h"
#include "client/frame/SingletonComponent.h"
#include "engine/math/Math.h"

#include <optional>
#include <vector>

namespace k7n {

class CharacterResourceData;
class IDownLoadUtil;
class IErrorManager;
class ILocalNotificationManager;
class ISceneLoader;
class SceneLoaderManager;

/// The frame around all screens: curtains and indicators, blocked touches, the game day and long pauses.
class IGameManager
{
public:
    virtual ~IGameManager() = default;

    /// Starts the parts of the frame, in their order.
    virtual void Initialize() = 0;

    /// Shows or hides an indicator at once.
    virtual void ShowLoading(bool active, ShortDownLoadType type) = 0;
    virtual void ShowProgressBar(float progress, bool isActive, bool isShowBar) = 0;
    /// What the curtain of the next scene change looks like; of that one only.
    virtual void SetShortDownLoadTypeBySceneLoad(ShortDownLoadType type) = 0;
    virtual Task<> ShowLoadingCurtain() = 0;
    virtual Task<> HideLoadingCurtain() = 0;
    /// True adds one blocker, false takes one away; the screen takes touches again when there is none.
    virtual void SetScreenBlocker(bool value) = 0;

    /// True when a new game day has begun, or the app has slept too long: then the pop-up that leads to the
    /// title screen is up, and whatever was about to happen must not.
    virtual bool DateChangeCheck() = 0;
    /// Whether a new game day has begun; asking changes nothing.
    virtual bool CheckDateIsChangedWithoutResetTime() = 0;
    virtual void UpdateDate() = 0;
    virtual bool DateCampaignCheck() = 0;

    virtual void SetIsShowableLongPressEffect(bool value) = 0;
    /// What ships with the app about its cast.
    virtual CharacterResourceData* GetDownLoadResourceData() = 0;
};

/// Shows an indicator as long as it lives.
class LoadingIndicator
{
public:
    explicit LoadingIndicator(IGameManager& game, ShortDownLoadType type = ShortDownLoadType::Loading)
        : game(game), type(type)
    {
        game.ShowLoading(true, type);
    }
    ~LoadingIndicator() { game.ShowLoading(false, type); }
    LoadingIndicator(const LoadingIndicator&) = delete;
    LoadingIndicator& operator=(const LoadingIndicator&) = delete;

private:
    IGameManager& game;
    ShortDownLoadType type;
};

/// The game's days: one begins at four in the morning, by the server's clock.
struct GameDay
{
    static constexpr engine::TimeSpan Start = engine::TimeSpan::FromHours(4);

    std::optional<engine::DateTime> seen; ///< When the day was last looked at.

    /// Whether another day has begun since. A new month counts at once, whatever the hour.
    bool HasChanged(engine::DateTime now) const;
    bool HasMonthChanged(engine::DateTime now) const;
};

class GameManager : public SingletonComponent<GameManager>, public IGameManager
{
    COMPONENT(GameManager)

public:
    static constexpr double LongestPause = 3 * 3600; ///< In seconds.

    Own<CharacterResourceData> characterResourceData;

    void Initialize() override;
    void ShowLoading(bool active, ShortDownLoadType type) override;
    void ShowProgressBar(float progress, bool isActive, bool isShowBar) override;
    void SetShortDownLoadTypeBySceneLoad(ShortDownLoadType type) override
    {
        shortDownLoadTypeBySceneLoad = type;
    }
    Task<> ShowLoadingCurtain() override;
    Task<> HideLoadingCurtain() override;
    void SetScreenBlocker(bool value) override;
    bool DateChangeCheck() override;
    bool CheckDateIsChangedWithoutResetTime() override { return CheckDate(&GameDay::HasChanged, false); }
    void UpdateDate() override { CheckDate(&GameDay::HasChanged, true); }
    bool DateCampaignCheck() override { return CheckDate(&GameDay::HasMonthChanged, true); }
    void SetIsShowableLongPressEffect(bool value) override;
    CharacterResourceData* GetDownLoadResourceData() override;

protected:
    void OnAppPause(bool paused) override;

private:
    void PreLoad(const std::string& sceneName, bool isSingle);
    void PostLoad(const std::string& sceneName);
    void ScreensHaveChanged();
    bool CheckDate(bool (GameDay::*hasChanged)(engine::DateTime) const, bool resetInnerTime);
    bool WasPausedTooLong() const;

    Inject<IDownLoadUtil> downLoadUtil;
    Inject<IErrorManager> errorManager;
    Inject<IFrameAudio> audio;
    Inject<IFrameResources> resources;
    Inject<ILocalNotificationManager> notifications;
    Inject<IPuppetManager> puppetManager;
    Inject<ISceneLoader> sceneLoader;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<IShortDownLoadView> shortDownLoadView;
    Inject<ITapEffectManager> tapEffectManager;
    Inject<ITouchBlock> touchBlock;

    Ref<engine::Node> popupParent; ///< Below it come the system's pop-ups.
    ShortDownLoadType shortDownLoadTypeBySceneLoad = ShortDownLoadType::Tips_Loading;
    std::vector<ShortDownLoadType> curtains; ///< What scene changes have raised and not lowered yet.
    GameDay gameDay;
    std::optional<double> pauseTime; ///< While the app is in the background: since when, in the loop's time.
};

} // namespace k7n
