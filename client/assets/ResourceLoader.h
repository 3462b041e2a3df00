#pragma once

#include "client/assets/Resources.h"
#include "client/assets/SharedLoads.h"
#include "client/frame/Mvp.h"

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

namespace k7n {

/// The type that a caller wants, as far as a loader must know it.
struct ResourceType
{
    std::type_index id;
    bool (*isOne)(const engine::Object& object);

    template <class T>
    static ResourceType Of()
    {
        return {typeid(T),
                [](const engine::Object& object) { return dynamic_cast<const T*>(&object) != nullptr; }};
    }
    template <class T>
    bool Is() const
    {
        return id == typeid(T);
    }
};

/// One kind of downloadable files: where they lie on the asset server and in the cache folder, and what
/// becomes of their bytes. A file is whole in the cache or it isn't there.
class ResourceLoader : public engine::Object
{
public:
    using DownloadTask = std::function<Task<FileBytes>(std::string filename, std::string serverPath,
                                                       CancellationToken cancellationToken)>;
    /// `written` is called on the thread pool, right after the file is in its place.
    using WriteAllBytes =
        std::function<Task<bool>(std::filesystem::path path, FileBytes bytes, std::function<void()> written)>;
    using ReadAllBytes = std::function<Task<FileBytes>(std::filesystem::path path)>;
    /// Runs on the thread pool. Throws when the bytes are damaged.
    using ByteProcess = std::function<engine::Bytes(const engine::Bytes&)>;

    struct Operations
    {
        DownloadTask downloadMethod;
        WriteAllBytes writeBytesMethod;
        ReadAllBytes readBytesMetod;
        std::vector<ByteProcess> downloadByteProcesses; ///< Before the file goes to the cache.
        std::vector<ByteProcess> loadByteProcesses;     ///< On its way to the caller.
    };
    void Init(std::string serverAssetPath, Operations operations);
    void ResetServerAssetPath(std::string serverAssetPath) { serverPath = std::move(serverAssetPath); }
    bool CheckResourceType(const ResourceType& type) const;
    const std::string& SubFolder() const { return subFolder; }
    /// The cache folder of this kind of files.
    std::filesystem::path Folder() const;

    virtual void Reset() {}
    virtual Task<Own<engine::Object>> LoadAsync(ResourceType type, std::string filename, bool isPermanent,
                                                bool save, CancellationToken cancellationToken) = 0;
    virtual Own<engine::Object> LoadDirect(ResourceType type, std::string_view filename) = 0;
    virtual Own<engine::Object> LoadLocalResource(ResourceType /*type*/, std::string_view /*filename*/)
    {
        return {};
    }
    virtual void UnloadResource(std::string_view /*filename*/) {}
    /// For who finds a file damaged: it goes from the cache, too, and whoever wants it next gets it anew.
    virtual void Discard(std::string_view filename);
    virtual void UnloadSceneResources(std::string_view /*scene*/) {}
    virtual void LoadPermanentLocalResources() {}
    virtual void LoadSceneLocalResources(std::string_view /*sceneName*/) {}

    /// Loads several at a time, for the memory and the cache. The token ends it quietly. Where the player
    /// gives one up, all of it ends, and who waits for it, too.
    Task<> LoadAsync(ResourceType type, std::vector<std::string> filenames, bool isShowLoading,
                     bool isShowProgress, bool isPermanent, bool save, CancellationToken cancellationToken);
    void UnloadResource(const std::vector<std::string>& filenames);
    Task<> DownloadNotCachedResources(std::vector<std::string> filenames, bool showProgress,
                                      CancellationToken cancellationToken);

    /// Fetches a file anew. None when it can't be had, or is damaged: then the cache keeps what it had.
    Task<FileBytes> Download(std::string filename, bool save, bool waitEndSave,
                             CancellationToken cancellationToken, std::function<void()> saved = {});

    /// Names come from servers and master data: none may lead out of the cache folder.
    static bool IsFileName(std::string_view name);

protected:
    ResourceLoader(std::vector<std::type_index> resourceType, std::string subFolder = {})
        : resourceType(std::move(resourceType)), subFolder(std::move(subFolder))
    {
    }
    /// None when it isn't there.
    Task<FileBytes> LoadFromCache(std::string filename);
    /// From the cache, or else from the server; callers who want the same file at once share one transfer.
    Task<FileBytes> LoadFromCacheOrServer(std::string filename, bool save,
                                          CancellationToken cancellationToken);

private:
    using Processes = std::vector<ByteProcess>;
    Task<FileBytes> Fetch(std::string filename, bool save, CancellationToken cancellationToken);
    static Task<FileBytes> Process(Processes processes, FileBytes bytes, std::string failure);

    std::vector<std::type_index> resourceType;
    std::string serverPath;
    std::string subFolder;
    Operations operations;
    SharedLoads<FileBytes> loads;
};

} // namespace k7n
