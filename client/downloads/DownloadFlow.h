#pragma once

#include "client/assets/DownLoadUtil.h"
#include "client/downloads/ShortDownLoadView.h"
#include "client/frame/SceneLoader.h"
#include "client/net/AccountUtil.h"
#include "client/net/RestartUtil.h"

#include <string>

namespace k7n::Download {

/// What both download screens do: fetch the files, log the player in again, and go on to the next scene, or
/// to the title screen when that fails or an interrupted spin can go on.
class DownloadFlowModel : public Model
{
public:
    Delegate<void(float progress, bool isActive)> RefreshProgress;
    Delegate<CancellationToken()> GetCancelToken;

protected:
    Task<> StartDownload(Own<FileAssetList> fileAssetList, std::string nextScene);

private:
    void UpdateProgress(float progress, bool isActive) const;

    Inject<IAccountUtil> accountUtil;
    Inject<IDownLoadUtil> downLoadUtil;
    Inject<IErrorManager> errorManager;
    Inject<IRestartUtil> restartUtil;
    Inject<ISceneLoader> sceneLoader;
};

/// Shows the progress on the view's bar, and ends the download with the view.
template <class TView, class TModel>
class DownloadFlowPresenter : public Presenter<TView, TModel>
{
protected:
    using Presenter<TView, TModel>::Presenter;

    void BindToModel() override
    {
        this->model->RefreshProgress =
            Lasting([bar = Ref(this->view->GetLoadingBar())](float progress, bool isActive) {
                if (bar)
                    bar->RefreshProgress(progress, isActive);
            });
        this->model->GetCancelToken = Bind(this->view, &TView::GetCancelToken);
    }
};

} // namespace k7n::Download
