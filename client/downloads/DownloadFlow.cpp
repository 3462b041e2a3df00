/*
 * Runs the download flow behind both screens. StartDownload shows an empty bar, fetches the files
 * under the view's cancel token, logs in again and only then opens a scene. Cancellation is passed
 * on, a failed download shows its error and stops there, and a failed login leads to the title
 * unless the player's answer already leads elsewhere.
 */
#include "client/downloads/DownloadFlow.h"

#include "client/assets/BaseSystem.h"
#include "client/frame/ErrorManager.h"

namespace k7n::Download {

Task<> DownloadFlowModel::StartDownload(Own<FileAssetList> fileAssetList, std::string nextScene)
{
    UpdateProgress(0, false);
    // RefreshProgress takes two values only, so the flag that tells a bar from a plain display is
    // dropped here.
    const auto progress = Bind(
        this, [this](float value, bool isActive, bool /*isShowBar*/) { UpdateProgress(value, isActive); });
    try {
        co_await downLoadUtil->StartBatchDownload(std::move(fileAssetList), progress,
                                                  GetCancelToken ? GetCancelToken() : DestroyToken());
    } catch (const engine::OperationCanceled&) {
        throw; // The player has left, or is on the way to the title screen.
    } catch (const std::exception&) {
        BaseSystem::ShowError(std::current_exception()).Forget();
        co_return;
    }
    // Holds the model by Ref, as the delegate may be called after this coroutine has ended.
    const auto open = [model = Ref(this)](const std::string& scene) {
        return Delegate<void()>(Bind(model, [model, scene] {
            model->sceneLoader->LoadSceneAsync(scene, LoadSceneMode::Single).Forget();
        }));
    };
    const auto toTitle = open("TitleScene");
    const IAccountUtil::Session session = co_await accountUtil->Login(false);
    if (!session.result) {
        // First the player reads what has gone wrong. Most answers lead elsewhere by themselves.
        co_await errorManager->WaitForAnswers();
        if (HistoryManager::IsStaying())
            toTitle();
        co_return;
    }
    restartUtil->CheckInGame(session.PlayingInGames, Lasting([toTitle](Home::InGameType) { toTitle(); }),
                             open(nextScene), toTitle);
}

void DownloadFlowModel::UpdateProgress(float progress, bool isActive) const
{
    if (RefreshProgress)
        RefreshProgress(progress, isActive);
}

} // namespace k7n::Download
