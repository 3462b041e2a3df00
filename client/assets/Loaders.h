#pragma once

#include "client/assets/FileAssetList.h"
#include "client/assets/ResourceLoader.h"
#include "engine/core/Semaphore.h"

#include <functional>
#include <map>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {

/// Everything that lies in bundles: pictures, texts, models, whatever has a reader. An object is found by its
/// own name and by that of its file.
class AssetLoader final : public ResourceLoader
{
public:
    AssetLoader();

    /// Turns one kind of file into an object; a kind is a file's ending. The reader runs on the thread pool
    /// and does the heavy part; what it returns runs on the main thread and makes the object. Both may throw
    /// for damaged data.
    using Finish = std::function<Own<engine::Object>()>;
    using Reader = std::function<Finish(const std::string& name, std::span<const std::uint8_t> data)>;
    static void AddReader(std::string kind, Reader reader);

    void Reset() override
    {
        assetDict.clear();
        icons.clear();
    }
    using ResourceLoader::LoadAsync;
    Task<Own<engine::Object>> LoadAsync(ResourceType type, std::string filename, bool isPermanent, bool save,
                                        CancellationToken cancellationToken) override;
    Own<engine::Object> LoadDirect(ResourceType type, std::string_view filename) override;
    Own<engine::Object> LoadLocalResource(ResourceType type, std::string_view filename) override;
    using ResourceLoader::UnloadResource;
    void UnloadResource(std::string_view filename) override;
    void UnloadSceneResources(std::string_view scene) override;
    void LoadPermanentLocalResources() override;
    void LoadSceneLocalResources(std::string_view sceneName) override;

private:
    struct AssetResource
    {
        Own<engine::Object> obj;
        bool isPermanent = false;
        std::string bundle;
    };
    Own<engine::Object> Find(const ResourceType& type, std::string_view name);
    Task<bool> Fill(std::string filename, bool isWhole, bool isPermanent, bool save,
                    CancellationToken cancellationToken);
    Task<bool> Open(std::string filename, FileBytes bytes, bool isWhole, bool isPermanent);
    static Own<engine::Object> LoadBuiltIn(const ResourceType& type, const std::string& path);
    /// A list of thousands of cards may not fill the memory: icons that nobody has looked for lately go.
    void NoteIcon(const std::string& filename);

    std::multimap<std::string, AssetResource, std::less<>> assetDict;
    std::map<std::string, std::uint64_t, std::less<>> icons; ///< Their files, and when they were wanted last.
    std::uint64_t wishes = 0;
    SharedLoads<bool> loads;
    /// Unpacked pictures are large, and wait for frames with time for them: so few are unpacked ahead.
    engine::Semaphore openings{4};
    std::set<std::string> localFolders; ///< Of built-in pictures that are at hand by their plain names.
};

/// Files that are given as they lie in the cache, in a record of their own type.
template <class T>
class RecordLoader : public ResourceLoader
{
public:
    using ResourceLoader::LoadAsync;
    /// Also when the file can't be had: then the record is empty.
    Task<Own<engine::Object>> LoadAsync(ResourceType type, std::string filename, bool isPermanent, bool save,
                                        CancellationToken cancellationToken) override;
    Own<engine::Object> LoadDirect(ResourceType type, std::string_view filename) override;

protected:
    explicit RecordLoader(std::string subFolder = {}) : ResourceLoader({typeid(T)}, std::move(subFolder)) {}
    virtual Own<T> Record(const std::string& filename, FileBytes bytes) const = 0;
};

class ScriptLoader final : public RecordLoader<ScriptResource>
{
protected:
    Own<ScriptResource> Record(const std::string& filename, FileBytes bytes) const override;
};

class TableLoader final : public RecordLoader<TableResource>
{
protected:
    Own<TableResource> Record(const std::string& filename, FileBytes bytes) const override;
};

class ColorSetLoader final : public RecordLoader<ColorSetResource>
{
public:
    ColorSetLoader() : RecordLoader("ColorSet") {}

protected:
    Own<ColorSetResource> Record(const std::string& filename, FileBytes bytes) const override;
};

/// The songs of the jukebox and their lyrics.
class JukeboxLoader final : public RecordLoader<JukeboxResource>
{
public:
    JukeboxLoader() : RecordLoader("Jukebox") {}
    static std::filesystem::path JukeboxPath();
    static std::vector<std::filesystem::path> GetJukeboxCache();

protected:
    Own<JukeboxResource> Record(const std::string& filename, FileBytes bytes) const override;
};

/// Puzzle stages, which stay in memory. Callers name them without the ending.
class StageLoader final : public ResourceLoader
{
public:
    static constexpr std::string_view extension = ".k7nStage";

    StageLoader() : ResourceLoader({typeid(StageResource)}, "Stages") {}
    static std::filesystem::path StagesPath();

    using ResourceLoader::LoadAsync;
    Task<Own<engine::Object>> LoadAsync(ResourceType type, std::string filename, bool isPermanent, bool save,
                                        CancellationToken cancellationToken) override;
    Own<engine::Object> LoadDirect(ResourceType type, std::string_view filename) override;
    void Discard(std::string_view filename) override;
    /// Forgets all stages, on the disk too.
    void ClearCache();

private:
    /// None for no bytes: a stage that couldn't be had is asked for again.
    Own<engine::Object> Keep(const std::string& filename, FileBytes bytes);

    std::map<std::string, Own<StageResource>, std::less<>> stageDict;
};

/// Files that are played from where they lie. Loading one only sees to it that it is there.
class PresenceLoader : public ResourceLoader
{
public:
    using ResourceLoader::LoadAsync;
    /// Gives no object.
    Task<Own<engine::Object>> LoadAsync(ResourceType type, std::string filename, bool isPermanent, bool save,
                                        CancellationToken cancellationToken) override;

protected:
    using ResourceLoader::ResourceLoader;
    /// Whether the app brings the file with it.
    virtual bool IsBuiltIn(const std::string& /*filename*/) const { return false; }
    /// Deletes the cached files whose names start like this.
    void ClearCache(std::string_view prefix);

private:
    static bool IsThere(const std::filesystem::path& path);

    SharedLoads<FileBytes> loads;
};

/// Sound banks and their wave files.
class SoundLoader final : public PresenceLoader
{
public:
    static constexpr std::string_view VoiceStoryFilePrefix = "voice_story_";

    SoundLoader() : PresenceLoader({typeid(SoundResource)}, "Sound") {}
    static std::filesystem::path SoundPath();
    /// The names of the cached story voices.
    static std::vector<std::string> GetVoiceStoryCache();
    void ClearStoryVoiceCache() { ClearCache(VoiceStoryFilePrefix); }

    Own<engine::Object> LoadDirect(ResourceType type, std::string_view filename) override;
    Own<engine::Object> LoadLocalResource(ResourceType type, std::string_view filename) override;

private:
    static Own<engine::Object> Read(const ResourceType& type, const std::filesystem::path& folder,
                                    std::string_view filename);
};

class MovieLoader final : public PresenceLoader
{
public:
    static constexpr std::string_view Del_Card_Gacha_Cutin = "card_gacha_cutin_";

    MovieLoader() : PresenceLoader({typeid(MovieResource)}, "Movie") {}
    static std::filesystem::path CachePath();
    void ClearCache() { PresenceLoader::ClearCache(Del_Card_Gacha_Cutin); }

    Own<engine::Object> LoadDirect(ResourceType type, std::string_view filename) override;
    Own<engine::Object> LoadLocalResource(ResourceType type, std::string_view filename) override;

protected:
    bool IsBuiltIn(const std::string& filename) const override;
};

/// The file catalogue: cached as served, and decompressed whenever it is read.
class FileAssetListLoader final : public ResourceLoader
{
public:
    FileAssetListLoader() : ResourceLoader({typeid(FileAssetList)}) {}

    using ResourceLoader::LoadAsync;
    /// Throws when there is none, or a damaged one.
    Task<Own<engine::Object>> LoadAsync(ResourceType type, std::string filename, bool isPermanent, bool save,
                                        CancellationToken cancellationToken) override;
    Own<engine::Object> LoadDirect(ResourceType type, std::string_view filename) override;
};

} // namespace k7n
