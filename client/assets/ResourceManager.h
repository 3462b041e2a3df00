#pragma once

#include "client/assets/ResourceLoader.h"
#include "client/frame/services/Downloads.h"

#include <concepts>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace k7n {

/// The one place through which the game obtains downloadable files. The type tells the kind of file:
///
///     const auto picture = co_await ResourceManager::LoadAsync<engine::Sprite>("card_icon_101001", token);
///
/// Pictures, texts, models and whatever else lies in bundles come by the names of their files; scripts,
/// stages, sounds and the rest as the records of `Resources.h`. The answer comes from memory, from the cache
/// folder, or from the asset server. It is none when the file can't be had. When the player gives a download
/// up, all that wait for it end, as with a cancelled token: he is on his way to the title screen.
class ResourceManager
{
public:
    /// Makes the loaders and loads what ships with the app for good. All is undone when the loop ends.
    static void Init();
    static void AddLoaders(std::vector<Own<ResourceLoader>> resourceLoaders);

    /// None before `Init`.
    template <class T>
    static ResourceLoader* GetLoader()
    {
        return FindLoader(ResourceType::Of<T>());
    }
    /// The cache folder of a kind of files.
    template <class T>
    static std::filesystem::path GetLocalPath()
    {
        const ResourceLoader* loader = GetLoader<T>();
        return loader ? loader->Folder() : LocalPath();
    }
    static std::filesystem::path LocalPath();
    template <class T>
    static bool CheckHasCache(std::string_view fileName)
    {
        return std::filesystem::exists(GetLocalPath<T>() / fileName);
    }

    /// What isn't permanent is let go of with the next single scene load; who still holds it keeps it.
    template <class T>
    static Task<Own<T>> LoadAsync(std::string filename, bool isPermanent, bool save,
                                  CancellationToken cancellationToken)
    {
        const auto type = ResourceType::Of<T>();
        co_return As<T>(co_await Load(type, std::move(filename), isPermanent, save, cancellationToken));
    }
    template <class T>
    static Task<Own<T>> LoadAsync(std::string filename, CancellationToken cancellationToken = {})
    {
        return LoadAsync<T>(std::move(filename), false, true, cancellationToken);
    }
    /// Loads many files into memory and cache, with the loading overlay if wanted.
    template <class T>
    static Task<> LoadAsync(std::vector<std::string> filenames, bool isShowLoading, bool isShowProgress,
                            bool isPermanent, bool save, CancellationToken cancellationToken)
    {
        ResourceLoader* loader = GetLoader<T>();
        return loader ? loader->LoadAsync(ResourceType::Of<T>(), std::move(filenames), isShowLoading,
                                          isShowProgress, isPermanent, save, cancellationToken)
                      : Task<>();
    }
    /// At once: what was loaded before, never a download.
    template <class T>
    static Own<T> LoadDirect(std::string_view filename)
    {
        ResourceLoader* loader = GetLoader<T>();
        return loader && !filename.empty() ? As<T>(loader->LoadDirect(ResourceType::Of<T>(), filename))
                                           : nullptr;
    }
    /// What ships with the app.
    template <class T>
    static Own<T> LoadLocalResource(std::string_view resourceName)
    {
        return As<T>(LoadLocal(ResourceType::Of<T>(), resourceName));
    }
    template <class T>
    static Task<> DownloadNotCachedResources(std::vector<std::string> filenames,
                                             CancellationToken cancellationToken, bool showProgress)
    {
        return GetLoader<T>()->DownloadNotCachedResources(std::move(filenames), showProgress,
                                                          cancellationToken);
    }

    /// For who finds a downloaded file damaged: whoever wants it next gets it anew.
    template <class T>
    static void Discard(std::string_view filename)
    {
        if (ResourceLoader* loader = GetLoader<T>())
            loader->Discard(filename);
    }

    static void LoadPermanentLocalResources();
    static void LoadSceneLocalResources(std::string_view sceneName);
    static void UnloadSceneResources(std::string_view sceneName);
    static void UnloadResource(std::string_view filename);
    static void UnloadResource(const std::vector<std::string>& filenames);
    static void Reset();

    using UpdateProgressBar = k7n::UpdateProgressBar;
    static void SetProgressBarMethod(UpdateProgressBar updateProgressBar);
    static void ShowProgress(float progress, bool active, bool isShowBar);

private:
    template <class T>
    static Own<T> As(const Own<engine::Object>& object)
    {
        return Own<T>(dynamic_cast<T*>(object.Get()));
    }
    static ResourceLoader* FindLoader(const ResourceType& type);
    static Task<Own<engine::Object>> Load(ResourceType type, std::string filename, bool isPermanent,
                                          bool save, CancellationToken cancellationToken);
    static Own<engine::Object> LoadLocal(ResourceType type, std::string_view resourceName);
};

} // namespace k7n
