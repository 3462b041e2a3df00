#pragma once

#include "client/assets/DownLoadUtil.h"
#include "client/frame/SceneLoader.h"
#include "client/net/AccountUtil.h"
#include "client/user/RestartUtil.h"

#include <functional>
#include <string>

namespace k7n::Download {

/// What both download screens do: fetch the files, log the player in again, and go on to the next scene, or
/// to the title screen when that fails or an interrupted spin can go on.
class DownloadFlowModel : public Model
{
public:
    std::function<void(float progress, bool isActive)> RefreshProgress;
    std::function<CancellationToken()> GetCancelToken;

protected:
    Task<> StartDownload(Own<FileAssetList> fileAssetList, std::string nextScene);

private:
    void UpdateProgress(float progress, bool isActive) const;

    Inject<IAccountUtil> accountUtil;
    Inject<IDownLoadUtil> downLoadUtil;
    Inject<IRestartUtil> restartUtil;
    Inject<ISceneLoader> sceneLoader;
};

} // namespace k7n::Download
