/*
 * Runs the steps that the download screens share. The batch download comes first, then the login,
 * then the request for the game info, and last a check for a game still in progress, which decides
 * between the title scene and the next one. Each answer starts the following step, and a failed
 * request leads to the title scene.
 */
#include "client/assets/screens/DownloadFlow.h"

#include "engine/core/Log.h"
#include "schema/messages/GameInfo.h"

namespace k7n::Download {

Task<> DownloadFlowModel::StartDownload(Own<FileAssetList> fileAssetList, std::string scene)
{
    nextScene = std::move(scene);
    UpdateProgress(0, false);
    const auto progress = [model = Ref(this)](float value, bool isActive, bool /*isShowBar*/) {
        if (model)
            model->UpdateProgress(value, isActive);
    };
    // Without a token from the screen, the download lasts at most as long as the model.
    co_await downLoadUtil->StartBatchDownload(std::move(fileAssetList), progress,
                                              GetCancelToken ? GetCancelToken() : DestroyToken());
    // Reached when the download ends without an exception. The login isn't awaited, so this task
    // ends before its answer comes.
    Login();
}

void DownloadFlowModel::UpdateProgress(float progress, bool isActive) const
{
    if (RefreshProgress)
        RefreshProgress(progress, isActive);
}

void DownloadFlowModel::Login()
{
    apiManager
        ->Post(
            engine::New<LoginAPI>(LoginInParam(), loginUtil.Get()),
            [model = Ref(this)](const LoginOutParam& login) { model->GameInfo(login); },
            [model = Ref(this)](auto status) { model->APIError(status); })
        .Forget();
}

void DownloadFlowModel::GameInfo(const LoginOutParam& login)
{
    // Kept in the model, because it is needed after the next request, when the login's answer is
    // no longer at hand.
    playingInGames = login.PlayingInGames;
    apiManager
        ->Post(
            engine::New<GameInfoAPI>(GameInfoInParam{GetLoginGameInfoCode()}),
            std::function<void()>([model = Ref(this)] { model->AfterGameInfoApi(); }),
            [model = Ref(this)](auto status) { model->APIError(status); }, true)
        .Forget();
}

void DownloadFlowModel::AfterGameInfoApi()
{
    restartUtil->CheckInGame(
        playingInGames, [model = Ref(this)](Home::InGameType) { model->OpenSingle("TitleScene"); },
        [model = Ref(this)] { model->OpenSingle(model->nextScene); });
}

void DownloadFlowModel::APIError(std::optional<ErrorStatusCode> status)
{
    // The status may be absent; then the message ends after the colon.
    engine::LogWarning("API Error: " +
                       (status ? std::to_string(static_cast<std::uint32_t>(*status)) : std::string()));
    OpenSingle("TitleScene");
}

void DownloadFlowModel::OpenSingle(const std::string& scene)
{
    sceneLoader->LoadSceneAsync(scene, LoadSceneMode::Single).Forget();
}

} // namespace k7n::Download
