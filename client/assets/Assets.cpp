#include "client/assets/Assets.h"

#include "client/assets/DownLoadUtil.h"
#include "client/assets/ResourceManager.h"
#include "client/assets/ResourceUtil.h"
#include "client/assets/TableDataManager.h"
#include "client/frame/AppParts.h"
#include "client/net/WebRequest.h"
#include "engine/draw/Texture.h"

namespace k7n {

namespace {

class FrameResources final : public IFrameResources
{
public:
    void LoadSceneLocalResources(const std::string& sceneName) override
    {
        ResourceManager::LoadSceneLocalResources(sceneName);
    }
    void UnloadSceneResources(const std::string& sceneName) override
    {
        ResourceManager::UnloadSceneResources(sceneName);
    }
    void SetUpdateProgressBar(UpdateProgressBar callback) override
    {
        ResourceManager::SetProgressBarMethod(std::move(callback));
    }
    Task<> LoadPicture(std::string fileName) override
    {
        return engine::WithoutResult(ResourceManager::LoadAsync<engine::Sprite>(std::move(fileName)));
    }
    void ResetFailDownloadNames() override { WebRequest::ResetFailDownloadNames(); }
};

} // namespace

void RegisterAssets(engine::Container& container)
{
    container.Register<FrameResources, IFrameResources>(engine::Lifetime::Single);
    RegisterDownLoadUtil(container);
    RegisterTableDataManager(container);
    RegisterResourceUtil(container);
}

} // namespace k7n
