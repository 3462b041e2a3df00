/*
 * Builds the loaders for downloadable files from one table and gives them their network, disk and
 * unpacking functions. `GetResourceLoader` passes the loaders to its caller and keeps a reference
 * to each under its table index. Through these references a change of server hands out new
 * addresses, and the cache clearing finds the loaders it needs. The same call hooks up the scene
 * and address events, so it has to come first. `DownloadTask` is the network step that these
 * loaders run for a file.
 */
#include "client/assets/ResourceInitializer.h"

#include "client/assets/CompressionManager.h"
#include "client/assets/FileIOExtension.h"
#include "client/assets/ResourceManager.h"
#include "client/frame/Settings.h"
#include "client/frame/UtilDevice.h"
#include "client/frame/UtilUrl.h"
#include "client/net/WebRequest.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"

#include <array>
#include <cctype>

namespace k7n {

namespace {

using Address = std::string Util::Addresses::*;
using Process = engine::Bytes (*)(const engine::Bytes&);

/// One kind of files: who loads it, from where, and what it is unpacked with before it goes to the cache.
struct Kind
{
    Own<ResourceLoader> (*make)();
    // A pointer to member and not a string: it is applied to `Util::Urls()` at each use, so the
    // table stays constant while the addresses change.
    Address address;
    // Null means that the file goes to the cache as it came from the server.
    Process unpack;
};

template <class T>
Own<ResourceLoader> Make()
{
    return engine::New<T>();
}

// The order counts: `GetResourceLoader` hands the loaders out in it, and
// `ResourceManager::FindLoader` takes the first one that serves a type.
const std::array<Kind, 9> Kinds{{
    {Make<AssetLoader>, &Util::Addresses::FILES_URL, CompressionManager::DecompressLZMABytes},
    {Make<ScriptLoader>, &Util::Addresses::SCRIPTS_URL, CompressionManager::DecompressLZMABytes},
    {Make<StageLoader>, &Util::Addresses::STAGE_URL, nullptr},
    {Make<TableLoader>, &Util::Addresses::TABLES_URL, CompressionManager::DecompressTableBytes},
    {Make<SoundLoader>, &Util::Addresses::SOUND_URL, nullptr},
    {Make<MovieLoader>, &Util::Addresses::MOVIE_URL, nullptr},
    {Make<JukeboxLoader>, &Util::Addresses::JUKEBOX_URL, nullptr},
    {Make<ColorSetLoader>, &Util::Addresses::COLORSET_URL, nullptr},
    {Make<FileAssetListLoader>, &Util::Addresses::TABLES_URL, nullptr},
}};

// Runs parallel to `Kinds`: entry i belongs to row i. The entries are empty until
// `GetResourceLoader` has run.
std::array<Ref<ResourceLoader>, Kinds.size()> loaders;

/// The only one of its class.
template <class T>
T* Find()
{
    for (const auto& loader : loaders) {
        if (auto* found = dynamic_cast<T*>(loader.Get()))
            return found;
    }
    return nullptr;
}

void OnSceneLoaded(engine::Scene* scene, engine::LoadSceneMode mode)
{
    if (mode == engine::LoadSceneMode::Single)
        ResourceManager::LoadSceneLocalResources(scene->Name());
}

} // namespace

std::vector<Own<ResourceLoader>> ResourceInitializer::GetResourceLoader()
{
    std::vector<Own<ResourceLoader>> made;
    for (std::size_t i = 0; i < Kinds.size(); ++i) {
        const Kind& kind = Kinds[i];
        auto loader = kind.make();
        // The two empty lists are the download and the load processes. Only the first can get
        // `unpack`, so the cache holds unpacked files and reading them back needs no further step.
        ResourceLoader::Operations operations{
            DownloadTask, FileIOExtension::WriteAllBytes, FileIOExtension::ReadAllBytes, {}, {}};
        if (kind.unpack)
            operations.downloadByteProcesses.emplace_back(kind.unpack);
        loader->Init(Util::Urls().*kind.address, std::move(operations));
        // Has to come before `loader` is moved from.
        loaders[i] = loader;
        made.push_back(std::move(loader));
    }
    engine::SceneManager::Get().sceneLoaded.Add(OnSceneLoaded);
    Util::urlsChanged.Set(ResetServerAssetPath);
    return made;
}

void ResourceInitializer::ResetServerAssetPath()
{
    for (std::size_t i = 0; i < Kinds.size(); ++i) {
        // Empty before the loaders are made. A download under way keeps the old address, because
        // it got its server path by value.
        if (loaders[i])
            loaders[i]->ResetServerAssetPath(Util::Urls().*Kinds[i].address);
    }
}

Task<FileBytes> ResourceInitializer::DownloadTask(std::string filename, std::string serverPath,
                                                  CancellationToken cancellationToken)
{
    constexpr int stallSeconds = 10;
    const Settings& settings = Settings::Get();
    const std::string& agent =
        Util::Urls().NeedS3SecurityHeader ? settings.stagingUserAgent : settings.userAgent;
    // Nothing is put between the two parts, so the server path has to bring its own separator.
    const std::string uri = serverPath + Util::EscapeForUrl(filename);
    try {
        auto bytes = co_await WebRequest::Get(uri, {{"User-Agent", agent}}, stallSeconds, cancellationToken);
        // Caught by the handler below, which passes it on unless the token is cancelled. A request
        // that failed without being declined gives none instead.
        if (!bytes && WebRequest::WasDeclined(uri))
            throw engine::OperationCanceled();
        // An empty answer counts as no file.
        co_return bytes && !bytes->empty() ? std::make_shared<const engine::Bytes>(std::move(*bytes))
                                           : nullptr;
    } catch (const engine::OperationCanceled&) {
        if (!cancellationToken.IsCancellationRequested())
            throw; // The player has given up, or the app ends.
        co_return nullptr;
    }
}

void ResourceInitializer::ClearVoiceCache()
{
    if (auto* sounds = Find<SoundLoader>())
        sounds->ClearStoryVoiceCache();
}

void ResourceInitializer::ClearAllCache()
{
    ClearVoiceCache();
    if (auto* movies = Find<MovieLoader>())
        movies->ClearCache();
    if (auto* stages = Find<StageLoader>())
        stages->ClearCache();
}

} // namespace k7n
