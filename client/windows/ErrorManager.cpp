/*
 * Turns refusals of the server, maintenance, newer data and failures of this device into pop-ups,
 * and carries out what their buttons choose. The Check functions pick the texts and a way out,
 * which Leave makes into the action of a button, and hand both to ShowWindow. Questions that a
 * coroutine waits for go through Ask or AskForDownload, where Answer ties each button to a result.
 * These windows hang below PopUpParent, which is how CloseAllErrorWin and WaitForAnswers find
 * them.
 */
#include "client/windows/ErrorManager.h"

#include "client/assets/DownLoadUtil.h"
#include "client/assets/FileAssetListManager.h"
#include "client/downloads/DownLoadStaffDetailScene.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilApp.h"
#include "client/frame/UtilDevice.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/MaintenanceUtil.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/Endpoints.h"
#include "client/net/Errors.h"
#include "client/ui/PopUp.h"
#include "client/ui/PopUpWindow.h"
#include "client/windows/ErrorLog.h"
#include "client/windows/ErrorTable.h"
#include "client/windows/TitleDataDownloadPopup.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Templates.h"
#include "schema/ITable.h"
#include "schema/enums/System.h"
#include "schema/master/Home.h"
#include "schema/master/System.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/Spin.h"

#include <algorithm>

namespace k7n {

namespace {

constexpr auto TitleScene = "TitleScene";
constexpr auto HomeScene = "HomeScene";
// GoToTargetScene only compares with this name: the profile has an opening function of its own and
// doesn't go through the scene loader.
constexpr auto ProfileScene = "ProfileScene";

/// Up to this many megabytes, new data come without a question; up to the other, without a screen of their
/// own.
constexpr float SmallDownload = 1;
constexpr float LargeDownload = 25;

/// For a button: answers the question, and then does what goes with it. Only the pop-up may hold the way to
/// an answer, so that the question ends with it.
template <class T>
IErrorManager::Action Answer(engine::CompletionSource<T> question, T answer, IErrorManager::Action action)
{
    // The question is captured by value, so each button holds its own way to the same answer. The
    // result is set before the action runs, and a question that already has an answer keeps the
    // first one.
    return Lasting([question, answer, action]() mutable {
        question.TrySetResult(answer);
        if (action)
            action();
    });
}

/// The player's answer; false or 0 when the question was taken away without one.
template <class T>
Task<T> AnswerTo(Task<T> question)
{
    try {
        co_return co_await question;
    } catch (const engine::OperationCanceled&) {
        co_return T();
    }
}

/// The notice of a new version names the store that its button opens.
int BodyOf(const StatusPopUp& row)
{
    constexpr int AppStoreBody = 400004;
    const bool isAndroid = Util::OsCode() == static_cast<int>(OsCode::Android);
    // Only the store exit on a device other than Android gets the other text; every other row
    // keeps its own body.
    return row.exit == ErrorExit::Store && !isAndroid ? AppStoreBody : row.body;
}

bool IsOnTitle()
{
    return HistoryManager::GetActualSingleSceneName() == TitleScene;
}

template <class E>
std::string NameOf(E value)
{
    return std::string(EnumName(value));
}

} // namespace

// Windows

void ErrorManager::Initialize(engine::Node* value)
{
    popupParent = value;
}

engine::Node& ErrorManager::PopUpParent()
{
    // Also makes a new parent when the one from Initialize is gone. It is a persistent root, so
    // the pop-ups outlast a change of scene.
    if (!popupParent)
        popupParent = engine::SceneManager::Get().Persistent().AddRoot("SystemPopUps");
    return *popupParent;
}

void ErrorManager::ShowWindow(PopUpType type, PopUpWinInfo WindowInfo, PopUpWindowExtension* extension)
{
    auto* holder = engine::Instantiate("popUpWindow", &PopUpParent())->Get<PopUpWindow>();
    holder->SetContainer(Scope());
    try {
        holder->SetWindow(type, WindowInfo, extension);
    } catch (const std::exception& e) {
        engine::LogError(std::string("a system window can't be shown: ") + e.what());
        // The window may be half built by now. Left open, it would also keep WaitForAnswers
        // waiting, which ends only when no pop-up container is left.
        holder->CloseWindow();
        // ShowError mostly comes back here with WarningError. Without this condition, an error
        // window that can't be shown would ask for another one without end.
        if (type != PopUpType::WarningError) // That is the one in which the error shows.
            ShowError(std::current_exception()).Forget();
        // The caller has to learn of it too: Ask, for one, must not go on to wait for a button
        // that nobody can press.
        throw;
    }
}

void ErrorManager::CloseAllErrorWin()
{
    // Questions that are still open end with their windows: ShowDownloadWin then gives false and
    // Ask gives 0, and no action of a button runs.
    for (auto* popUps : PopUpParent().AllInChildren<PopUpContainer>(true))
        popUps->GetNode().Destroy();
}

Task<> ErrorManager::WaitForAnswers()
{
    co_await engine::WaitUntil([this] { return PopUpParent().AllInChildren<PopUpContainer>(true).empty(); });
    co_await engine::NextFrame(); // By then an answer that leads elsewhere has begun to.
}

ErrorLog* ErrorManager::errorLog()
{
    constexpr float Step = 60;
    // A log destroys its node when its time is over, which leaves an empty reference here. These
    // must go before the loop below, which uses each entry unchecked.
    std::erase_if(logList, [](const auto& log) { return !log; });
    // Makes room for one more line. With logs at heights 0 and 60, these move to 60 and 120, and
    // the new one takes the place that its template gives it.
    for (const auto& log : logList)
        log->GetNode().SetLocalPosition(log->GetNode().LocalPosition() + engine::Vec2{0, Step});
    if (!logCanvas)
        logCanvas = engine::Instantiate("errorLogs", &PopUpParent());
    return logList.emplace_back(engine::Instantiate("errorLog", logCanvas)->Get<ErrorLog>());
}

std::string ErrorManager::Text(int textId) const
{
    return textUtil->GetText(textId);
}

std::string ErrorManager::Text(int textId, int number) const
{
    // Puts the number wherever the text has {0}: "Error {0}" with 503 becomes "Error 503".
    return Util::ReplaceAll(Text(textId), "{0}", std::to_string(number));
}

std::string ErrorManager::Stake() const
{
    // Brings its own line break, so that it can be added to any text, and adds nothing when
    // nothing is at stake. Callers add it last, because setting the text afterwards would drop it.
    return atStake.empty() ? std::string() : "\n" + atStake;
}

void ErrorManager::GoToTargetScene(std::string sceneName)
{
    // The scene that is left may have slowed or stopped the time; the next one has to start at
    // normal speed.
    engine::Loop::Get().SetTimeScale(1);
    // Who waits for a screen that never gets ready would block the screen for ever.
    if (!HistoryManager::IsFirstTimeScene() && !HistoryManager::IsSceneLoadEnd())
        HistoryManager::CancelSceneLoad();
    if (sceneName == ProfileScene)
        sceneLoaderManager->OpenUserProfileScene();
    else
        sceneLoader->LoadSceneAsync(std::move(sceneName), LoadSceneMode::Single).Forget();
}

// Makes the action for a button from the exit that a table row names. The callback counts only for
// ErrorExit::Callback and is dropped for the others. An empty action means that the button has
// nothing more to do than close the window.
PopUpWinInfo::Action ErrorManager::Leave(ErrorExit exit, Action callback)
{
    const auto to = [this](const char* scene) {
        // Keeps the pointer and not the text, so the name must live as long as the button. The
        // scene constants above do.
        return Bind(this, [this, scene] { GoToTargetScene(scene); });
    };
    switch (exit) {
    case ErrorExit::Close:
        return {};
    case ErrorExit::Callback:
        return callback;
    case ErrorExit::Title:
        return to(TitleScene);
    case ErrorExit::Home:
        return to(HomeScene);
    case ErrorExit::Profile:
        return to(ProfileScene);
    case ErrorExit::Store:
        return [] { engine::Phone::Get().system->OpenUrl(Util::StoreURL()); };
    case ErrorExit::GiveUpPuzzle:
        return Bind(this, [this] { GiveUp<PuzzleGiveUpAPI>().Forget(); });
    case ErrorExit::GiveUpSpin:
        return Bind(this, [this] { GiveUp<SpinGiveUpAPI>("spin_intermediate_data").Forget(); });
    case ErrorExit::GiveUpStoryPuzzle:
        return Bind(this, [this] { GiveUp<PuzzleWithStoryGiveUpAPI>().Forget(); });
    }
    return {};
}

template <class TApi>
Task<> ErrorManager::GiveUp(std::string_view storedPlay)
{
    const ApiResult result = co_await apiManager->Send(engine::New<TApi>(), {.findsOutWhatIsLost = true});
    // A lost answer goes on like a success. After any other failure, the stored play and the scene
    // stay as they are.
    if (!result && result.outcome != ApiOutcome::Lost)
        co_return;
    if (!storedPlay.empty())
        Util::Delete(storedPlay);
    GoToTargetScene(TitleScene);
}

// Refusals of the server

void ErrorManager::CheckApiStatusCode(ErrorStatusCode errorStatusCode, Action callback)
{
    engine::LogWarning("サーバーAPI Error 発生 " + NameOf(errorStatusCode));
    // This refusal is only logged; whoever sent the request has to tell the player.
    if (errorStatusCode == ErrorStatusCode::FriendSelfSearch)
        return;
    PopUpWinInfo info{.errorNum = errorStatusCode};
    // Maintenance doesn't use the table of pop-ups, since its window may get a second button that
    // leads to the notice.
    if (errorStatusCode == ErrorStatusCode::UnderServerMaintenance) {
        SetAllMaintenanceWinInfo(info);
        info.wintext += Stake();
        return ShowWindow(PopUpType::WarningError, std::move(info));
    }
    if (errorStatusCode == ErrorStatusCode::SandboxAppVersion) {
        // The switch comes first, because ForceSecondRoundTutorial looks at the addresses in use
        // and does nothing unless they need the header.
        Util::SwitchURLToStg();
        ForceSecondRoundTutorial();
    }
    const StatusPopUp& row = FindStatusPopUp(errorStatusCode);
    const int number = static_cast<int>(errorStatusCode);
    // Title 0 stands for a window without a title, not for a text to look up.
    if (row.title != 0)
        info.titleText = Text(row.title);
    info.wintext = Text(BodyOf(row), number) + Stake();
    info.Button2Text = Text(row.button);
    info.func2 = Leave(row.exit, std::move(callback));
    info.DisableCurtain = row.disablesCurtain;
    ShowWindow(row.window, std::move(info));
}

/// A player of the staging server starts behind the tutorials, apart from the steps that make an account.
void ErrorManager::ForceSecondRoundTutorial()
{
    if (!Util::Urls().NeedS3SecurityHeader)
        return;
    // First everything counts as done, then single steps are taken out again. The other way round,
    // the full set would cover the removed steps.
    tutorialUtil->SetTutorialProgress(TutorialProgress::AllTutorial);
    using enum TutorialProgress;
    for (const auto step : {UserCreate, SrCardSelect, InitializeTutorialClear, SecondTutorialEnd})
        tutorialUtil->RemoveTutorialProgress(step);
}

// Maintenance

Task<> ErrorManager::CheckIsMaintenance(ApiFunctionCode function)
{
    return maintenanceUtil->CheckIsMaintenance(function);
}

// Overwrites title, text, both button texts and the second action, so callers make their own
// changes afterwards. The first button appears only on the title screen, and only if a notice is
// found.
void ErrorManager::SetAllMaintenanceWinInfo(PopUpWinInfo& winInfo)
{
    winInfo.titleText = Text(400009);
    winInfo.wintext = Text(400010);
    winInfo.Button1Text.clear();
    winInfo.Button2Text = Text(400101);
    winInfo.func2 = Leave(ErrorExit::Title);
    winInfo.errorNum = ErrorStatusCode::UnderServerMaintenance;
    if (IsOnTitle())
        AddNoticeButton(winInfo);
}

/// The window in which the player was when an error came, if any.
static PopUpBase* FrontPopUp()
{
    PopUpBase* front = nullptr;
    for (const PopUpContainer* stack : engine::SceneManager::Get().FindAll<PopUpContainer>()) {
        for (const auto& popUp : stack->PopUps()) {
            // Later finds replace earlier ones, so the last open pop-up of the last stack wins.
            // One that is already leaving doesn't count, as it can't make room for anything.
            if (popUp && popUp->GetRebuildData().IsOpened && !popUp->IsLeaving())
                front = popUp;
        }
    }
    return front;
}

/// The notice that announces the maintenance; the pop-up comes back when the player has read it.
void ErrorManager::AddNoticeButton(PopUpWinInfo& winInfo)
{
    const auto* periods = table->MstMaintenanceTable.Data();
    const auto* notices = table->MstNoticeTable.Data();
    const auto* period =
        periods ? periods->TryFindByMaintenanceFunction(NameOf(ApiFunctionCode::All)) : nullptr;
    // Both tables may be without data, and the period may name a notice that isn't there. In each
    // case the window simply stays without this button.
    const auto* notice = period && notices ? notices->TryFindByNoticeId(period->NoticeId) : nullptr;
    if (!notice)
        return;
    winInfo.Button1Text = Text(400104);
    winInfo.Button1Se = CommonSE::Open;
    // The action takes copies of the notice's texts, so it doesn't depend on the table row when
    // the player presses the button later. Closing the preview asks for the maintenance window
    // again.
    const Delegate<void()> open =
        Bind(this, [this, id = notice->NoticeId, text = std::string(notice->FileDesc),
                    title = std::string(notice->TitleName)] {
            sceneLoaderManager->OpenNewsPreview(
                id, text, title, Bind(this, [this] { CheckApiStatusCode(ApiFunctionCode::All); }));
        });
    // An open window would be in the way of the notice, so it is asked to make room and gets the
    // opening as its next step. Without one, the notice opens at once.
    winInfo.func1 = Bind(this, [open] {
        if (PopUpBase* popUp = FrontPopUp())
            popUp->MakeRoom(open);
        else
            open();
    });
}

void ErrorManager::CheckApiStatusCode(ApiFunctionCode apiFunctionCode)
{
    engine::LogWarning("Maintenance：" + NameOf(apiFunctionCode));
    // A code without a name is treated like All, as there is no area that it could stand for.
    const bool isArea = apiFunctionCode != ApiFunctionCode::All && !NameOf(apiFunctionCode).empty();
    const bool isNewPlayer =
        !HasAll(tutorialUtil->GetTutorialProgressData(), TutorialProgress::SecondHalfTutorial);
    PopUpWinInfo info;
    // Only players past the tutorial may go home while a single area is closed. For a new player,
    // the same area leads to the title with a text of its own, as does maintenance of everything.
    if (isArea && !isNewPlayer) {
        info = {.titleText = Text(400009),
                .wintext = Text(400026),
                .func2 = Leave(ErrorExit::Home),
                .Button2Text = Text(400102),
                .errorNum = ErrorStatusCode::UnderServerMaintenance};
    } else {
        SetAllMaintenanceWinInfo(info);
        if (isNewPlayer)
            info.wintext = Text(400050);
    }
    info.wintext += Stake();
    ShowWindow(PopUpType::WarningError, std::move(info));
}

void ErrorManager::CheckOtherStatusCode(OtherStatusCode otherStatusCode)
{
    // Every code other than Session gets the texts for the incoming event. Both lead to the title.
    const bool isSession = otherStatusCode == OtherStatusCode::Session;
    engine::LogWarning(isSession ? "Maintenance：Session" : "Maintenance：InCommingEvent");
    ShowWindow(PopUpType::WarningError, {.titleText = Text(isSession ? 400046 : 400048),
                                         .wintext = Text(isSession ? 400047 : 400049),
                                         .func2 = Leave(ErrorExit::Title),
                                         .Button2Text = Text(400101),
                                         .errorNum = ErrorStatusCode::UnderServerMaintenance});
}

// Newer data

Task<> ErrorManager::CheckForceDownloadData()
{
    const Own<FileAssetList> fileList = co_await FileAssetListManager::GetFileAssetList(true);
    if (!fileList)
        co_return GoToTargetScene(TitleScene);
    const float size = fileList->DownloadSize();
    engine::LogInfo("ダウンロードサイズ：" + std::to_string(size));

    // This action and the one for the screen each hold the list, since they may run after this
    // function has ended.
    const auto download = Bind(this, [this, fileList] { DownloadInBackground(fileList).Forget(); });
    if (size < SmallDownload) {
        ShowWindow(PopUpType::WarningError,
                   {.titleText = Text(400006),
                    .wintext = IsOnTitle() ? "追加データをダウンロードします" : Text(400007),
                    .func2 = download,
                    .Button2Text = Text(400101)});
        co_return;
    }
    const auto openScreen = Bind(this, [this, fileList] {
        sceneLoaderManager->OpenDownLoadStaffDetail(
            Download::DownLoadStaffDetailSceneDataPack{CharacterId(1), HomeScene, fileList});
    });
    // At 12 megabytes, accepting loads in the background; at exactly 25, it opens the screen.
    // Refusing leads to the title, but a question that is taken away leads nowhere.
    co_await ShowDownloadWin(size, size < LargeDownload ? Action(download) : Action(openScreen),
                             Leave(ErrorExit::Title), false);
}

Task<> ErrorManager::DownloadInBackground(Own<FileAssetList> fileList)
{
    gameManager->ShowLoading(true, ShortDownLoadType::Tips_Loading);
    try {
        co_await downLoadUtil->StartBatchDownload(fileList, ResourceManager::ShowProgress, {});
    } catch (const std::exception& e) {
        // A failure is only logged, and the way to the title is the same as after a success. The
        // loading display goes last, when the change of scene has been asked for.
        engine::LogWarning(std::string("the new data did not come: ") + e.what());
    }
    GoToTargetScene(TitleScene);
    gameManager->ShowLoading(false, ShortDownLoadType::Tips_Loading);
}

Task<bool> ErrorManager::ShowDownloadWin(float downloadSize, Action OnOkActon, Action OnCancel,
                                         bool isBackground)
{
    // Each question has a node of its own, so that removing it takes nothing else along.
    // CloseAllErrorWin may have destroyed it during the wait, hence the check below.
    const Ref<engine::Node> holder = PopUpParent().AddChild("DownloadQuestion");
    const bool isAccepted = co_await AnswerTo(
        AskForDownload(*holder, downloadSize, std::move(OnOkActon), std::move(OnCancel), isBackground));
    if (holder)
        holder->Destroy();
    co_return isAccepted;
}

Task<bool> ErrorManager::AskForDownload(engine::Node& holder, float size, Action OnOkActon, Action OnCancel,
                                        bool isBackground)
{
    // This function must not become a coroutine: its frame would keep the question alive during
    // the wait. As it is, the local copy goes on return and only the buttons hold the question.
    const engine::CompletionSource<bool> question;
    const Container::Use use(Scope());
    auto* popUps = holder.AddComponent<PopUpContainer>();
    auto* popUp = popUps->CreatePopup<Title::TitleDataDownloadPopup>({.IsOverlay = true});
    popUp->Open(size, Answer(question, true, std::move(OnOkActon)),
                Answer(question, false, std::move(OnCancel)), isBackground);
    return question.GetTask();
}

// Failures of this device and on the way to the server

Task<bool> ErrorManager::ShowError(std::exception_ptr error)
{
    // Gives true in two cases: when the player chose to try again, and after a purchase notice,
    // however that was closed. With Retry, button 1 leads to the title and gives false, button 2
    // gives true, and 0 gives false without a change of scene.
    const FailurePopUp row = FindFailurePopUp(error);
    PopUpWinInfo info{.titleText = Text(row.title), .wintext = Text(row.body, row.number)};
    switch (row.choice) {
    case FailureChoice::Retry:
        info.Button1Text = Text(400101);
        info.Button2Text = Text(400106);
        break;
    case FailureChoice::Title:
        info.Button2Text = Text(400101);
        break;
    case FailureChoice::Close:
        info.Button2Text = Text(400105);
        break;
    case FailureChoice::ClosePurchase:
        info.wintext += "\n" + Text(100110, row.number);
        info.Button1Text = Text(80000020);
        co_await Ask(PopUpType::Default, std::move(info));
        co_return true;
    }
    if (row.choice != FailureChoice::Close) // With a lost answer, the new state tells.
        info.wintext += Stake();
    info.isFailure = true;
    const int button = co_await Ask(PopUpType::WarningError, std::move(info));
    if (row.choice == FailureChoice::Retry && button == 2)
        co_return true;
    if (row.choice != FailureChoice::Close && button != 0)
        GoToTargetScene(TitleScene);
    co_return false;
}

/// Gives the number of the button that closed the pop-up; 0 when a tap beside it did, or a scene change took
/// it away.
Task<int> ErrorManager::Ask(PopUpType type, PopUpWinInfo info)
{
    const engine::CompletionSource<int> question;
    // Buttons count from 1, because 0 is what AnswerTo gives for a question without an answer. As
    // in AskForDownload, only the buttons may hold the question once this returns.
    info.func1 = Answer(question, 1, std::move(info.func1));
    info.func2 = Answer(question, 2, std::move(info.func2));
    ShowWindow(type, std::move(info));
    return AnswerTo(question.GetTask());
}

void RegisterWindows(Container& container)
{
    // One object serves both interfaces, so callers of either share the same parent for pop-ups
    // and the same list of logs.
    container.Register<ErrorManager, IErrorManager, IErrorPopUps>(engine::Lifetime::Single);
}

} // namespace k7n
