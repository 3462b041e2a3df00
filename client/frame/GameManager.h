#pragma once

#include "client/frame/AppParts.h"
#include "engine/math/Math.h"

namespace k7n {

struct OverScenePopUpData;
class ITableDataManager;
class CharacterResourceData;

/// The frame around all screens: curtains and indicators, blocked touches, the game day, long pauses, and the
/// balloon that lies over the screens.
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

    /// A balloon over all screens, beside the point that was touched (in pixels).
    virtual Task<> OpenOverScenePopUp(engine::Vec2 screenPos, const OverScenePopUpData& popUpData,
                                      engine::Node* duplicatedOverBlurObj) = 0;
    virtual Task<> CloseOverScenePopUp() = 0;

    virtual void SetIsShowableLongPressEffect(bool value) = 0;
};

} // namespace k7n
