#pragma once

#include "client/frame/ErrorPopUps.h"
#include "client/frame/Mvp.h"
#include "client/frame/Sounds.h"
#include "engine/core/UntilCalled.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Node;
}

namespace k7n {

enum class ApiFunctionCode : std::uint8_t;
enum class ErrorStatusCode : std::uint32_t;

enum class PopUpType : std::int32_t
{
    Default = 0,
    Download = 1,
    Error = 2,
    WarningError = 3
};

enum class PopUpSize : std::int32_t
{
    None = 0,
    SS = 1,
    SM = 2,
    SL = 3,
    MS = 4,
    MM = 5,
    ML = 6,
    L = 7,
    Error = 8
};

/// What a system pop-up says and does. A button without a text isn't shown.
struct PopUpWinInfo
{
    using Action = Delegate<void()>;

    std::string titleText;
    std::string wintext; ///< May hold tags.
    /// Called once the window has closed.
    Action func1;
    Action func2;
    Action func3;
    Action curtainCallBack; ///< For a tap beside a `Default` window.
    std::string Button1Text;
    std::string Button2Text;
    std::string Button3Text;
    CommonSE Button1Se = CommonSE::Close;
    CommonSE Button2Se = CommonSE::Decision;
    CommonSE Button3Se = CommonSE::Decision;
    PopUpSize WindowSize = PopUpSize::SS; ///< Of `Default` and `Download` windows.
    ErrorStatusCode errorNum{};
    bool isFailure = false;       ///< A warning of something that doesn't work; any other is told calmly.
    bool DisableCurtain = false;  ///< A tap beside the window does nothing.
    CancellationToken closeToken; ///< Closes the window without an answer.
};

/// Another size for a `Default` window, within what a screen can show.
struct PopUpWindowExtension
{
    engine::Vec2 windowSize;
};

enum class OtherStatusCode : std::int32_t
{
    Session = 0,
    InCommingEvent = 1
};

/// Shows every system pop-up: refusals of the server, maintenance, failures of this device. They work at any
/// time: before there is master data, while touches are blocked, in the middle of a scene load.
class IErrorManager : public IErrorPopUps
{
public:
    using Action = Delegate<void()>;

    /// What the player may lose with the call under way: the pop-ups of its failure say so, too.
    std::string atStake;

    /// The pop-ups come below this object, which outlives all scenes.
    virtual void Initialize(engine::Node* popupParent) = 0;

    /// The pop-up of a server's status. `callback` is for those who followed too many, or too popular a
    /// player.
    virtual void CheckApiStatusCode(ErrorStatusCode errorStatusCode, Action callback = {}) = 0;
    /// The pop-up of a feature under maintenance.
    virtual void CheckApiStatusCode(ApiFunctionCode apiFunctionCode) = 0;
    virtual void CheckOtherStatusCode(OtherStatusCode otherStatusCode) = 0;

    /// Brings the downloaded files up to date, asking first when they are large.
    virtual Task<> CheckForceDownloadData() = 0;
    /// True when the player accepted. The size is in megabytes.
    virtual Task<bool> ShowDownloadWin(float downloadSize, Action OnOkActon, Action OnCancel,
                                       bool isBackground) = 0;

    virtual void ShowWindow(PopUpType type, PopUpWinInfo WindowInfo,
                            PopUpWindowExtension* extension = nullptr) = 0;
    /// Ends when the player has closed the window, with whichever button.
    Task<> Tell(PopUpWinInfo info)
    {
        return engine::UntilCalled([&](const Action& close) {
            info.func1 = info.func2 = info.curtainCallBack = close;
            ShowWindow(PopUpType::Default, std::move(info));
        });
    }
    /// Leaves whatever is going on for the title, the home or the profile screen.
    virtual void GoToTargetScene(std::string sceneName) = 0;
    virtual void CloseAllErrorWin() = 0;
    /// Completes when no pop-up is left: whatever comes next mustn't take it from the player.
    virtual Task<> WaitForAnswers() = 0;
};

} // namespace k7n
