/*
 * Declares the manager behind the system pop-ups and the short messages that stack up on the
 * screen. The public functions each stand for an occasion, such as a refusal or new data, and the
 * private ones build texts, buttons and questions for them. Windows that return a Task<bool>
 * report the player's choice; ShowWindow returns at once and leaves the rest to the buttons.
 */
#pragma once

#include "client/frame/ErrorManager.h"

#include <string>
#include <string_view>
#include <vector>

namespace k7n {

class ErrorLog;
class FileAssetList;
class IApiManager;
class IDownLoadUtil;
class IGameManager;
class IMaintenanceUtil;
class ISceneLoader;
class ITable;
class ITextUtil;
class ITutorialUtil;
class SceneLoaderManager;
enum class ErrorExit;

class ErrorManager : public IErrorManager
{
public:
    void Initialize(engine::Node* popupParent) override;
    void CheckApiStatusCode(ErrorStatusCode errorStatusCode, Action callback = {}) override;
    void CheckApiStatusCode(ApiFunctionCode apiFunctionCode) override;
    void CheckOtherStatusCode(OtherStatusCode otherStatusCode) override;
    Task<> CheckIsMaintenance(ApiFunctionCode function) override;
    Task<> CheckForceDownloadData() override;
    Task<bool> ShowDownloadWin(float downloadSize, Action OnOkActon, Action OnCancel,
                               bool isBackground) override;
    Task<bool> ShowError(std::exception_ptr error) override;
    void ShowWindow(PopUpType type, PopUpWinInfo WindowInfo,
                    PopUpWindowExtension* extension = nullptr) override;
    void GoToTargetScene(std::string sceneName) override;
    void CloseAllErrorWin() override;
    Task<> WaitForAnswers() override;

    /// A new message at the lowest place; the others move up.
    ErrorLog* errorLog();

private:
    engine::Node& PopUpParent();
    std::string Text(int textId) const;
    std::string Text(int textId, int number) const;
    std::string Stake() const;
    // The callback is used only when the exit asks for it.
    PopUpWinInfo::Action Leave(ErrorExit exit, Action callback = {});
    // The name, if given, is that of a stored play, deleted once the server no longer holds it or
    // the answer was lost.
    template <class TApi>
    Task<> GiveUp(std::string_view storedPlay = {});
    void ForceSecondRoundTutorial();
    void SetAllMaintenanceWinInfo(PopUpWinInfo& winInfo);
    void AddNoticeButton(PopUpWinInfo& winInfo);
    Task<> DownloadInBackground(Own<FileAssetList> fileList);
    Task<bool> AskForDownload(engine::Node& holder, float size, Action OnOkActon, Action OnCancel,
                              bool isBackground);
    // Gives 1 or 2 for the button, 0 for none.
    Task<int> Ask(PopUpType type, PopUpWinInfo info);

    Inject<IApiManager> apiManager;
    Inject<IDownLoadUtil> downLoadUtil;
    Inject<IGameManager> gameManager;
    Inject<IMaintenanceUtil> maintenanceUtil;
    Inject<ISceneLoader> sceneLoader;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Inject<ITutorialUtil> tutorialUtil;

    // May be empty; go through PopUpParent(), which fills it.
    Ref<engine::Node> popupParent;
    Ref<engine::Node> logCanvas;
    // Oldest first. Entries turn empty when their message ends and are removed when the next one
    // comes.
    std::vector<Ref<ErrorLog>> logList;
};

void RegisterWindows(Container& container);

} // namespace k7n
