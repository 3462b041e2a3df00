/*
 * Turns files from the cache, the server or the app's own content into typed resource objects.
 * Awaited loads may go to the server, while direct ones never download and do their reading on the
 * caller's thread. Records are built anew for each request; stages stay in a map, so that later
 * requests get the same object; sounds and movies are merely made present when awaited, and read
 * only by the direct calls. The catalogue is the one kind that is decompressed and decoded here,
 * on the thread pool when awaited.
 */
#include "client/assets/Loaders.h"

#include "client/assets/CompressionManager.h"
#include "client/assets/FileIOExtension.h"
#include "client/assets/ResourceManager.h"
#include "engine/core/Log.h"
#include "schema/runtime/Document.h"

#include <stdexcept>

namespace k7n {

using engine::Object;

// Records

template <class T>
Task<Own<Object>> RecordLoader<T>::LoadAsync(ResourceType type, std::string filename, bool /*isPermanent*/,
                                             bool save, CancellationToken cancellationToken)
{
    if (filename.empty() || !type.Is<T>())
        co_return Own<Object>();
    const FileBytes bytes = co_await LoadFromCacheOrServer(filename, save, std::move(cancellationToken));
    // Null bytes are passed on too, so a caller has to check the data inside the record, not just
    // the record. Only an empty name or a foreign type gives no object at all.
    co_return Record(filename, bytes);
}

template <class T>
Own<Object> RecordLoader<T>::LoadDirect(ResourceType type, std::string_view filename)
{
    if (!IsFileName(filename) || !type.Is<T>())
        return {};
    // A missing, unreadable or empty file comes back as null bytes and still makes a record.
    return Record(std::string(filename), FileIOExtension::ReadAllBytesDirect(Folder() / filename));
}

// The member templates are defined in this source file, so other files can link only against the
// types instantiated here. A new record type needs its own line.
template class RecordLoader<ScriptResource>;
template class RecordLoader<TableResource>;
template class RecordLoader<ColorSetResource>;
template class RecordLoader<JukeboxResource>;

Own<ScriptResource> ScriptLoader::Record(const std::string& filename, FileBytes bytes) const
{
    auto script = engine::New<ScriptResource>();
    script->ScriptData = std::move(bytes);
    // Of the four records, the script alone keeps its file's name.
    script->FileName = filename;
    return script;
}

Own<TableResource> TableLoader::Record(const std::string& /*filename*/, FileBytes bytes) const
{
    auto table = engine::New<TableResource>();
    table->tableData = std::move(bytes);
    return table;
}

Own<ColorSetResource> ColorSetLoader::Record(const std::string& /*filename*/, FileBytes bytes) const
{
    auto colorSet = engine::New<ColorSetResource>();
    colorSet->colorSetData = std::move(bytes);
    return colorSet;
}

Own<JukeboxResource> JukeboxLoader::Record(const std::string& /*filename*/, FileBytes bytes) const
{
    auto song = engine::New<JukeboxResource>();
    song->JukeboxData = std::move(bytes);
    return song;
}

std::filesystem::path JukeboxLoader::JukeboxPath()
{
    // The same folder name goes to the base class in the constructor; change both together.
    return ResourceManager::LocalPath() / "Jukebox";
}

std::vector<std::filesystem::path> JukeboxLoader::GetJukeboxCache()
{
    auto files = FileIOExtension::FilesBelow(JukeboxPath());
    // The search goes down into subfolders, but only files lying directly in the folder count:
    // Jukebox/a stays in the list, Jukebox/x/b is dropped.
    std::erase_if(files, [](const auto& file) { return file.parent_path() != JukeboxPath(); });
    return files;
}

// Stages

std::filesystem::path StageLoader::StagesPath()
{
    return ResourceManager::LocalPath() / "Stages";
}

Task<Own<Object>> StageLoader::LoadAsync(ResourceType type, std::string filename, bool /*isPermanent*/,
                                         bool save, CancellationToken cancellationToken)
{
    if (filename.empty() || !type.Is<StageResource>())
        co_return Own<Object>();
    // The map's keys have no ending; only the file does. A request for "s1" looks up "s1" here and
    // then fetches "s1.k7nStage".
    if (const auto known = stageDict.find(filename); known != stageDict.end())
        co_return known->second;
    const FileBytes bytes =
        co_await LoadFromCacheOrServer(filename + std::string(extension), save, std::move(cancellationToken));
    // Two requests for one stage can both miss the map before either has its bytes. The later one
    // then finds the entry in Keep and refills that same object, so both callers hold one stage.
    co_return Keep(filename, bytes);
}

Own<Object> StageLoader::LoadDirect(ResourceType type, std::string_view filename)
{
    if (!IsFileName(filename) || !type.Is<StageResource>())
        return {};
    if (const auto known = stageDict.find(filename); known != stageDict.end())
        return known->second;
    const std::string name(filename);
    return Keep(name, FileIOExtension::ReadAllBytesDirect(Folder() / (name + std::string(extension))));
}

Own<Object> StageLoader::Keep(const std::string& filename, FileBytes bytes)
{
    // Checked before the map is touched, since the lookup by index below would leave an empty
    // entry behind, and later requests would take that for a known stage.
    if (!bytes)
        return {};
    Own<StageResource>& stage = stageDict[filename];
    if (!stage)
        stage = engine::New<StageResource>();
    stage->stageData = std::move(bytes);
    stage->loadingPhase = LoadingPhase::Loaded;
    return stage;
}

// Drops the stage from memory under its plain name, then lets the base class discard the file
// under its full name. With the first step alone missing, the next load would still return the old
// object.
void StageLoader::Discard(std::string_view filename)
{
    if (const auto known = stageDict.find(filename); known != stageDict.end())
        stageDict.erase(known);
    ResourceLoader::Discard(std::string(filename) + std::string(extension));
}

void StageLoader::ClearCache()
{
    stageDict.clear();
    std::error_code error;
    // Takes the folder itself along with its content. A folder that doesn't exist is no error, so
    // clearing twice logs nothing.
    std::filesystem::remove_all(StagesPath(), error);
    if (error)
        engine::LogError("the cached stages can't be deleted: " + error.message());
}

// Files that only have to be there

Task<Own<Object>> PresenceLoader::LoadAsync(ResourceType /*type*/, std::string filename, bool /*isPermanent*/,
                                            bool save, CancellationToken cancellationToken)
{
    // The download runs under the token that `loads` hands in; the caller's own goes to Join.
    const auto fetch = [&](CancellationToken shared) {
        return Download(filename, save, true, std::move(shared));
    };
    // Whoever finds a file damaged deletes it: so each time the disk has the last word.
    if (IsFileName(filename) && !IsBuiltIn(filename) && !IsThere(Folder() / filename))
        co_await loads.Join(filename, fetch, std::move(cancellationToken));
    // The same empty result follows a download, a file already there and a name that was refused,
    // so it tells nothing about success.
    co_return Own<Object>();
}

bool PresenceLoader::IsThere(const std::filesystem::path& path)
{
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error);
    // On failure the size is the largest possible number, which would pass as greater than zero,
    // so the error must be tested as well. An empty file counts as missing and is fetched again.
    return !error && size > 0;
}

void PresenceLoader::ClearCache(std::string_view prefix)
{
    std::error_code ignored;
    // The list is complete before the first file is deleted, so deleting can't disturb the search.
    // Subfolders are included, an empty prefix matches every file, and a file that can't be
    // removed is silently left.
    for (const auto& file : FileIOExtension::FilesBelow(Folder(), prefix))
        std::filesystem::remove(file, ignored);
}

std::filesystem::path SoundLoader::SoundPath()
{
    // Appending an empty part ends the path with a separator, so a file name can be put straight
    // after its text.
    return ResourceManager::LocalPath() / "Sound" / "";
}

std::vector<std::string> SoundLoader::GetVoiceStoryCache()
{
    std::vector<std::string> names;
    for (const auto& file : FileIOExtension::FilesBelow(SoundPath(), VoiceStoryFilePrefix))
        names.push_back(file.filename());
    return names;
}

Own<Object> SoundLoader::LoadDirect(ResourceType type, std::string_view filename)
{
    return Read(type, SoundPath(), filename);
}

Own<Object> SoundLoader::LoadLocalResource(ResourceType type, std::string_view filename)
{
    return Read(type, ResourceManager::LocalPath(), filename);
}

Own<Object> SoundLoader::Read(const ResourceType& type, const std::filesystem::path& folder,
                              std::string_view filename)
{
    if (!IsFileName(filename) || !type.Is<SoundResource>())
        return {};
    auto sound = engine::New<SoundResource>();
    // The data is null when the file can't be read, yet the object is still returned.
    sound->soundData = FileIOExtension::ReadAllBytesDirect(folder / filename);
    return sound;
}

std::filesystem::path MovieLoader::CachePath()
{
    return ResourceManager::LocalPath() / "Movie" / "";
}

bool MovieLoader::IsBuiltIn(const std::string& filename) const
{
    // True keeps LoadAsync from downloading a movie that the app already contains.
    return engine::HasContent("movies/" + filename);
}

Own<Object> MovieLoader::LoadDirect(ResourceType type, std::string_view filename)
{
    if (!IsFileName(filename) || !type.Is<MovieResource>())
        return {};
    auto movie = engine::New<MovieResource>();
    movie->IsLocalResource = true;
    movie->FilePath = CachePath() / filename;
    movie->MovieData = FileIOExtension::ReadAllBytesDirect(movie->FilePath);
    // A cached movie wins over a built-in one of the same name. If neither can be read, the path
    // is left pointing at the built-in place and the data is null.
    if (!movie->MovieData) {
        movie->FilePath = engine::ContentPath("movies/" + std::string(filename));
        movie->MovieData = FileIOExtension::ReadAllBytesDirect(movie->FilePath);
    }
    return movie;
}

Own<Object> MovieLoader::LoadLocalResource(ResourceType type, std::string_view filename)
{
    if (!IsFileName(filename) || !type.Is<MovieResource>())
        return {};
    auto movie = engine::New<MovieResource>();
    movie->IsLocalResource = true;
    // Looks in the root of the local folder, not in its movie subfolder, and has no built-in file
    // to fall back on.
    movie->FilePath = ResourceManager::LocalPath() / filename;
    movie->MovieData = FileIOExtension::ReadAllBytesDirect(movie->FilePath);
    return movie;
}

// The catalogue

namespace {

FileAssetListFile ReadCatalogue(const FileBytes& bytes)
{
    if (!bytes)
        throw std::runtime_error("there is no file catalogue");
    return Decode<FileAssetListFile>(CompressionManager::Decompress(CompressionType::Deflate, *bytes));
}

} // namespace

Task<Own<Object>> FileAssetListLoader::LoadAsync(ResourceType type, std::string filename,
                                                 bool /*isPermanent*/, bool save,
                                                 CancellationToken cancellationToken)
{
    if (!type.Is<FileAssetList>())
        co_return Own<Object>();
    const FileBytes bytes = co_await LoadFromCacheOrServer(filename, save, std::move(cancellationToken));
    // Shared with the background work, which thus holds its own reference to the place it writes
    // to. It is read only after the await, when that work is done.
    const auto file = std::make_shared<FileAssetListFile>();
    co_await engine::InBackground([bytes, file] { *file = ReadCatalogue(bytes); });
    co_return Own<Object>(engine::New<FileAssetList>(std::move(*file)));
}

// No object for a foreign type, a refused name or a missing file; a damaged catalogue throws
// instead. Decompressing and decoding happen on the caller's thread and hold it up meanwhile.
Own<Object> FileAssetListLoader::LoadDirect(ResourceType type, std::string_view filename)
{
    const FileBytes bytes = type.Is<FileAssetList>() && IsFileName(filename)
                                ? FileIOExtension::ReadAllBytesDirect(Folder() / filename)
                                : nullptr;
    return bytes ? Own<Object>(engine::New<FileAssetList>(ReadCatalogue(bytes))) : Own<Object>();
}

} // namespace k7n
