/*
 * Turns a press of the report button into a task at the tracker, with a screenshot attached.
 * `TaskPostController` hides its button, captures the screen, writes the picture to a file and
 * opens the report scene with the scene's name, the file's path and the collected log. That scene
 * stops time and music while it is open, and `Post` first creates the task and then attaches the
 * picture to the id it got back. The settings scene stores what `Request` and `CreateTask` read.
 * Whether the button is there depends on the stored switch, which is read again when the report
 * scene closes.
 */
#include "game/debug/ProblemReport.h"

#include "client/frame/SceneLoader.h"
#include "client/frame/Settings.h"
#include "client/frame/UtilStore.h"
#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "engine/core/DateTime.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "engine/core/Once.h"
#include "engine/device/Phone.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Http.h"
#include "engine/scene/Scene.h"
#include "engine/ui/InputField.h"
#include "game/debug/DebugScreen.h"

#include <nlohmann/json.hpp>
#include <utility>

namespace k7n::DebugMode {

REGISTER_COMPONENT(TaskPostController, engine::Component, button)

using Tracker = TrackerSettings;

// The log

LogLines::LogLines()
    : listener(engine::AddLogListener([this](engine::LogLevel, std::string_view text) {
          // The lock and the lines are declared before `listener`, so both exist by the time the
          // first line can come in. With ten lines held, the eleventh pushes out the oldest.
          const std::scoped_lock held(lock);
          if (lines.size() >= Most)
              lines.pop_front();
          lines.push_back(engine::DateTime::LocalNow().Format("yyyy/MM/dd HH:mm:ss") + " : " +
                          std::string(text) + "\n\n");
      }))
{
}

LogLines::~LogLines()
{
    // The listener holds a bare `this`, so it has to be taken off before the members go.
    engine::RemoveLogListener(listener);
}

std::string LogLines::Take()
{
    const std::scoped_lock held(lock);
    std::string all;
    // The exchange empties the member at once and the loop walks over the old lines, which live
    // until it ends. The next report thus begins with lines logged after this one.
    for (const std::string& line : std::exchange(lines, {}))
        all += line;
    return all;
}

// The button

TaskPostController* TaskPostController::Find()
{
    // May find nothing, so callers check for null.
    return engine::SceneManager::Get().Persistent().FindComponent<TaskPostController>(true);
}

void TaskPostController::Start()
{
    button->OnClick.Set(Bind(this, [this] { TakeScreenshot().Forget(); }));
    SetActive(Util::LoadBool(Tracker::SwitchKey));
}

void TaskPostController::SetActive(bool isActive)
{
    // Switching off also drops the log, which ends the listening and loses the lines held.
    // Switching on twice keeps the log that is there.
    button->GetNode().SetActive(isActive);
    if (!isActive)
        log = nullptr;
    else if (!log)
        log = std::make_unique<LogLines>();
}

/// The button stays away until the report is done with, or can't begin.
Task<> TaskPostController::TakeScreenshot()
{
    // Held so that `end` can tell, after the waits, whether the controller still exists.
    const Ref<TaskPostController> self = this;
    bool isOpen = false;
    // Runs however the coroutine ends. If the scene wasn't opened, the button comes back here; if
    // it was, the scene's `OnDestroy` brings it back.
    const engine::Finally end([&isOpen, self] {
        if (self && !isOpen)
            self->SetActive(true);
    });
    // Hides just the node. `SetActive(false)` would also throw away the log that goes into the
    // report below. The frames that follow let the screen be drawn without the button before it is
    // captured.
    button->GetNode().SetActive(false);
    co_await engine::DelayFrames(2, DestroyToken());
    const auto file = engine::Folders::Get().data / "screenshots" / "screenshot.png";
    DebugScreenShotPostSceneDataPack pack{.sceneName = HistoryManager::GetLastLoadedSceneName(),
                                          .fileName = file.string(),
                                          .log = log ? log->Take() : ""};
    engine::Bitmap picture = engine::Renderer::Get().Capture();
    // Encoding and writing run in the background, but are waited for: the report scene reads the
    // file as soon as it is built.
    co_await engine::InBackground(
        [file, picture = std::move(picture)] { engine::WriteFile(file, picture.EncodePng()); });
    co_await sceneLoader->LoadSceneAsync("DebugScreenShotPostScene", LoadSceneMode::Additive,
                                         std::move(pack));
    isOpen = true;
}

// The settings

class DebugScreenShotSettingsSceneView : public DebugScreen
{
    COMPONENT(DebugScreenShotSettingsSceneView)

protected:
    void Build() override
    {
        // The token goes to the secret store, while the other entries go through `Util`. The
        // lambda below refers to the store itself, not to this local name, so it may outlive
        // `Build`.
        engine::SecretStore& secrets = *engine::Phone::Get().secrets;
        auto& token = AddField("パーソナルトークン", secrets.Load(Tracker::TokenKey));
        token.SetPassword(true);
        token.onEndEdit.Add(
            Bind(this, [&secrets](const std::string& text) { secrets.Save(Tracker::TokenKey, text); }));
        AddStored("ワークスペース", Tracker::WorkspaceKey);
        AddStored("プロジェクト", Tracker::ProjectKey);
        // The switch is stored for the next `Start` and also applied at once to the button, if
        // there is one.
        AddSwitch("スクリーンショットのボタン", Util::LoadBool(Tracker::SwitchKey), [](bool value) {
            Util::SaveBool(Tracker::SwitchKey, value);
            if (TaskPostController* controller = TaskPostController::Find())
                controller->SetActive(value);
        });
    }

private:
    void AddStored(const std::string& caption, std::string_view key)
    {
        // `key` is a view that the lambda keeps, so it must point at text that stays, as the
        // constants in `TrackerSettings` do.
        AddField(caption, Util::LoadString(key)).onEndEdit.Add(Bind(this, [key](const std::string& text) {
            Util::SaveString(key, text);
        }));
    }
};
REGISTER_COMPONENT(DebugScreenShotSettingsSceneView, DebugScreen)

// The report

class DebugScreenShotPostSceneView : public DebugScreen
{
    COMPONENT(DebugScreenShotPostSceneView)

protected:
    void Build() override;
    void OnDestroy() override;
    std::string Status() override { return pack.log; }

private:
    Task<> Post();
    /// The new task's id; empty when the tracker has refused it.
    Task<std::string> CreateTask();
    Task<bool> Attach(std::string task);
    static engine::HttpRequest Request(const std::string& path, std::string type, std::string_view body);

    DebugScreenShotPostSceneDataPack pack;
    // Null until `Build` has added the field; `CreateTask` reads it.
    const engine::InputField* title = nullptr;
    Ref<engine::Image> picture;
    Inject<AudioManager> audio;
    double timeScale = 1;
    bool hasPausedMusic = false;
    bool isBusy = false;
};
REGISTER_COMPONENT(DebugScreenShotPostSceneView, DebugScreen, picture)

/// The game stands still meanwhile, and the music with it: a puzzle goes by that.
void DebugScreenShotPostSceneView::Build()
{
    pack = sceneDataPack->GetData<DebugScreenShotPostSceneDataPack>();
    timeScale = engine::Loop::Get().TimeScale();
    engine::Loop::Get().SetTimeScale(0);
    const SoundPlayerInfo* music = audio->CurrentMusic();
    // Remembers only music that was really playing, so that `OnDestroy` doesn't start what someone
    // else had paused.
    hasPausedMusic = music && !music->Player->IsPaused();
    if (hasPausedMusic)
        audio->PauseBGM();
    title = &AddField("タイトル", pack.sceneName);
    AddButton("送信", [this] { Post().Forget(); });
    picture->SetSprite(
        engine::Sprite::Make(engine::Texture::Make(engine::Bitmap::Decode(engine::ReadFile(pack.fileName)))));
}

void DebugScreenShotPostSceneView::OnDestroy()
{
    // The loop may be gone already when the program shuts down. Otherwise the former speed
    // returns, which need not be 1.
    if (engine::Loop::Exists())
        engine::Loop::Get().SetTimeScale(timeScale);
    if (hasPausedMusic)
        audio->UnPauseBGM();
    // Goes by the stored switch rather than plain true, since it may have been turned off
    // meanwhile.
    if (TaskPostController* controller = TaskPostController::Find())
        controller->SetActive(Util::LoadBool(Tracker::SwitchKey));
    DebugScreen::OnDestroy();
}

// `path` is put right behind "tasks": empty to create one, "/12/attachments" to add to task 12.
// The tracker's address must end in a slash, because "api" follows it directly. The body is
// copied, so the caller's text needn't outlive the call.
engine::HttpRequest DebugScreenShotPostSceneView::Request(const std::string& path, std::string type,
                                                          std::string_view body)
{
    constexpr int Patience = 30;
    return {.method = "POST",
            .url = Settings::Get().trackerUrl + "api/1.0/tasks" + path,
            .headers = {{"Authorization", "Bearer " + engine::Phone::Get().secrets->Load(Tracker::TokenKey)},
                        {"Content-Type", std::move(type)}},
            .body = engine::Bytes(body.begin(), body.end()),
            .timeoutSeconds = Patience,
            .isSentOnce = true};
}

Task<std::string> DebugScreenShotPostSceneView::CreateTask()
{
    // The inner braces around the project make a list with one element. All members are read
    // before the request is awaited; after that only locals are used, so the screen may close
    // meanwhile.
    const nlohmann::ordered_json task{{"data",
                                       {{"name", title->Text()},
                                        {"projects", {Util::LoadString(Tracker::ProjectKey)}},
                                        {"workspace", Util::LoadString(Tracker::WorkspaceKey)},
                                        {"notes", pack.log}}}};
    // The log may hold bytes that aren't valid UTF-8. By default `dump` throws on them; this way
    // they are replaced.
    const auto replace = nlohmann::json::error_handler_t::replace;
    const engine::HttpResponse answer = co_await engine::Send(
        Request("", "application/json", task.dump(-1, ' ', false, replace)), DestroyToken());
    constexpr int Created = 201;
    // With exceptions off, broken JSON gives a discarded value, which isn't an object and so ends
    // below as a refusal.
    const auto document = nlohmann::json::parse(answer.Text(), nullptr, false);
    if (answer.status != Created || !document.is_object())
        co_return "";
    const auto& data = document.contains("data") ? document["data"] : document;
    const auto gid = data.find("gid");
    if (gid == data.end())
        co_return "";
    // The id may come as text or as a number: "12" and 12 both give 12. Anything but digits, such
    // as "12/a", counts as no id, because `Attach` puts it into a path.
    const std::string id = gid->is_string() ? gid->get<std::string>() : gid->dump();
    co_return id.find_first_not_of("0123456789") == std::string::npos ? id : "";
}

Task<bool> DebugScreenShotPostSceneView::Attach(std::string task)
{
    constexpr std::string_view Boundary = "k7n-problem-report-7b1f6c";
    // Taken before the first wait, so that no member is needed once the file has been read.
    const CancellationToken token = DestroyToken();
    const engine::Bytes file = co_await engine::ReadFileAsync(pack.fileName);
    // The parts are separated by "--" and the boundary, and two more dashes after the last one end
    // the body. The boundary must be the same as in the content type below.
    std::string body = "--" + std::string(Boundary) +
                       "\r\nContent-Type: image/png\r\nContent-Disposition: form-data; name=\"file\"; "
                       "filename=\"screenshot.png\"\r\n\r\n";
    body.append(file.begin(), file.end());
    body += "\r\n--" + std::string(Boundary) + "--\r\n";
    const engine::HttpResponse answer = co_await engine::Send(
        Request("/" + task + "/attachments", "multipart/form-data; boundary=" + std::string(Boundary), body),
        token);
    co_return answer.outcome == engine::HttpOutcome::Success;
}

Task<> DebugScreenShotPostSceneView::Post()
{
    // A second press while a report is being sent gets no turn and does nothing.
    const engine::Once turn(isBusy);
    if (!turn)
        co_return;
    const Ref<DebugScreenShotPostSceneView> self = this;
    // Without an address nothing is sent, and the task stays empty just as after a refusal. Both
    // lead to the hint about the settings; the other message means that the task exists but the
    // picture didn't get there.
    const std::string task = Settings::Get().trackerUrl.empty() ? "" : co_await CreateTask();
    const bool isDone = self && !task.empty() && co_await Attach(task);
    if (!self)
        co_return;
    if (isDone)
        Leave();
    else
        Say(task.empty() ? "スクショ機能設定を行ってください" : "画像送信に失敗しました");
}

} // namespace k7n::DebugMode
