/*
 * Declares the plain download screen, which adds little to the shared flow: the model takes the
 * file list and the next scene from its pack, and the view supplies a bar and a cancel token.
 * DownloadFlowPresenter joins the two, so the presenter here has nothing to bind.
 */
#pragma once

#include "client/downloads/DownloadFlow.h"

#include <string>
#include <vector>

/// The plain download screen: a bar, and the story's characters on top.
namespace k7n::Download {

struct DownloadSceneDataPack
{
    std::string nextScene;
    Own<FileAssetList> fileAssetList;
    std::vector<std::string> downloadAssetBundleNames;
    std::vector<std::string> downloadTableNames;
};

class DownloadSceneModel : public DownloadFlowModel
{
public:
    DownloadSceneDataPack dataPack;

    void Initialize() override { dataPack = sceneDataPack->GetData<DownloadSceneDataPack>(); }
    void AfterBind() override;
};

class DownloadSceneView : public View
{
    COMPONENT(DownloadSceneView, View, loadingBar, nowLoading, nowLoading_Dot)

public:
    // Linked to the destruction of the view, so a view that goes away cancels both the download
    // and the dots. It has to be set before the model asks for the token in AfterBind.
    void Initialize() override { cts = engine::CancellationSource::Linked({DestroyToken()}); }
    void AfterBind() override;
    LoadingBarContent* GetLoadingBar() const { return loadingBar; }
    CancellationToken GetCancelToken() const { return cts.Token(); }

private:
    Ref<LoadingBarContent> loadingBar;
    Ref<engine::Label> nowLoading;
    Ref<engine::Label> nowLoading_Dot;
    engine::CancellationSource cts;
};

class DownloadScenePresenter : public DownloadFlowPresenter<DownloadSceneView, DownloadSceneModel>
{
public:
    explicit DownloadScenePresenter(Container& container) : DownloadFlowPresenter(container) {}

protected:
    void BindToView() override {}
};

class DownloadSceneLifeTimeScope
    : public MVPLifetimeScope<DownloadScenePresenter, DownloadSceneModel, DownloadSceneView>
{
    COMPONENT(DownloadSceneLifeTimeScope, MVPLifetimeScope)
};

} // namespace k7n::Download
