/*
 * Routes requests for resources to the loader that serves the wanted type and passes app-wide
 * events on to all loaders. The loaders, the progress callback and the `init` flag live in one
 * static `Manager`, which is emptied when the loop ends. `Init` fills it; until then `FindLoader`
 * finds nothing, and loads answer with none. Loading overlays of the loaders come back through
 * `ShowProgress` to the callback that was set.
 */
#include "client/assets/ResourceManager.h"

#include "client/assets/Loaders.h"
#include "client/assets/ResourceInitializer.h"
#include "client/frame/UtilDevice.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <algorithm>

namespace k7n {

namespace {

struct Manager
{
    // In order of preference: the first loader that serves a type gets the request.
    std::vector<Own<ResourceLoader>> loaders;
    ResourceManager::UpdateProgressBar updateProgressBar;
    bool init = false;
};
Manager manager;

} // namespace

void ResourceManager::Init()
{
    // What the loaders hold belongs to the app's other parts, which end with its loop.
    engine::Loop::Get().AtEnd([] { manager = {}; });
    engine::LogInfo("LocalPath: " + LocalPath().string());
    // A repeated `Init` replaces the loaders. Those added before it are dropped.
    manager.loaders.clear();
    AddLoaders(ResourceInitializer::GetResourceLoader());
    // Goes over the loaders directly, so it works although `init` is still false. Requests that go
    // through `FindLoader` get none until the flag is set.
    LoadPermanentLocalResources();
    std::filesystem::create_directories(LocalPath());
    manager.init = true;
}

void ResourceManager::AddLoaders(std::vector<Own<ResourceLoader>> resourceLoaders)
{
    // Added at the end: for a type that an earlier loader serves, that one keeps precedence.
    for (auto& loader : resourceLoaders)
        manager.loaders.push_back(std::move(loader));
}

std::filesystem::path ResourceManager::LocalPath()
{
    return Util::CachePath();
}

ResourceLoader* ResourceManager::FindLoader(const ResourceType& type)
{
    if (!manager.init)
        return nullptr;
    const auto find = [](const ResourceType& wanted) -> ResourceLoader* {
        for (const auto& loader : manager.loaders) {
            if (loader->CheckResourceType(wanted))
                return loader.Get();
        }
        return nullptr;
    };
    // A type that no loader lists falls to the bundle loader. The answer is null only if that is
    // missing, too.
    ResourceLoader* loader = find(type);
    return loader ? loader : find(ResourceType::Of<AssetBundle>()); // Pictures and all else that lies there.
}

Task<Own<engine::Object>> ResourceManager::Load(ResourceType type, std::string filename, bool isPermanent,
                                                bool save, CancellationToken cancellationToken)
{
    // An empty name gives none without any loader being asked.
    ResourceLoader* loader = filename.empty() ? nullptr : FindLoader(type);
    if (!loader)
        co_return Own<engine::Object>();
    // The loader gets the type the caller wanted, even where it was chosen as the fallback.
    co_return co_await loader->LoadAsync(type, std::move(filename), isPermanent, save,
                                         std::move(cancellationToken));
}

Own<engine::Object> ResourceManager::LoadLocal(ResourceType type, std::string_view resourceName)
{
    // The bundle loader answers for local resources of every type; `type` only tells it what is
    // wanted.
    ResourceLoader* loader = FindLoader(ResourceType::Of<AssetBundle>());
    return loader ? loader->LoadLocalResource(type, resourceName) : nullptr;
}

void ResourceManager::LoadPermanentLocalResources()
{
    for (const auto& loader : manager.loaders)
        loader->LoadPermanentLocalResources();
}

void ResourceManager::LoadSceneLocalResources(std::string_view sceneName)
{
    for (const auto& loader : manager.loaders)
        loader->LoadSceneLocalResources(sceneName);
}

void ResourceManager::UnloadSceneResources(std::string_view sceneName)
{
    for (const auto& loader : manager.loaders)
        loader->UnloadSceneResources(sceneName);
}

void ResourceManager::UnloadResource(std::string_view filename)
{
    // There is no type here, so each loader is told, and the name goes from all that hold it.
    for (const auto& loader : manager.loaders)
        loader->UnloadResource(filename);
}

void ResourceManager::UnloadResource(const std::vector<std::string>& filenames)
{
    for (const auto& loader : manager.loaders)
        loader->UnloadResource(filenames);
}

void ResourceManager::Reset()
{
    for (const auto& loader : manager.loaders)
        loader->Reset();
    // Only after all loaders are reset, so that no later reset drops what is loaded here.
    LoadPermanentLocalResources();
}

void ResourceManager::SetProgressBarMethod(UpdateProgressBar updateProgressBar)
{
    manager.updateProgressBar = std::move(updateProgressBar);
}

void ResourceManager::ShowProgress(float progress, bool active, bool isShowBar)
{
    // Without a callback, progress is simply not shown.
    if (manager.updateProgressBar)
        manager.updateProgressBar(progress, active, isShowBar);
}

} // namespace k7n
