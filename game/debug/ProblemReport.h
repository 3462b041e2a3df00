#pragma once

#include "client/frame/Mvp.h"
#include "engine/core/Log.h"

#include <deque>
#include <memory>
#include <mutex>
#include <string>

namespace k7n {
class ISceneLoader;
class MainButton;
} // namespace k7n

/// Testers report problems from the device: a picture of the screen, its name and the last lines of the log
/// become a task of the makers' tracker.
namespace k7n::DebugMode {

/// Where reports go and who sends them. The token lies where credentials do.
struct TrackerSettings
{
    static constexpr std::string_view TokenKey = "debug_tracker_personal_token";
    static constexpr std::string_view WorkspaceKey = "debug_tracker_workspace";
    static constexpr std::string_view ProjectKey = "debug_tracker_project";
    static constexpr std::string_view SwitchKey = "debug_screenshot";
};

/// The last lines that were logged, by whichever thread.
class LogLines
{
public:
    LogLines();
    ~LogLines();
    LogLines(const LogLines&) = delete;
    LogLines& operator=(const LogLines&) = delete;
    /// The oldest first. Afterwards there are none.
    std::string Take();

private:
    static constexpr std::size_t Most = 10;
    std::mutex lock;
    std::deque<std::string> lines;
    int listener;
};

struct DebugScreenShotPostSceneDataPack
{
    std::string sceneName;
    std::string fileName; ///< Of the picture.
    std::string log;
};

/// The button over all screens that begins a report. It is there while the function is switched on.
class TaskPostController : public engine::Component
{
    COMPONENT(TaskPostController)

public:
    static TaskPostController* Find();
    void SetActive(bool isActive);

protected:
    void Start() override;

private:
    Task<> TakeScreenshot();

    Inject<ISceneLoader> sceneLoader;
    Ref<MainButton> button;
    std::unique_ptr<LogLines> log;
};

} // namespace k7n::DebugMode
