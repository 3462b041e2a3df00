/*
 * Reads XML files from the content folder, parses them and keeps them in one cache for the
 * process. A template is found by its bare name through an index of the templates folder, built at
 * the first search; scenes and templates then go through the same Load. Line ends are noted at
 * parsing, so that messages can turn pugixml's offsets into line numbers.
 */
#include "engine/scene/SceneFile.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"

#include <algorithm>
#include <filesystem>
#include <map>

namespace engine {

namespace fs = std::filesystem;

namespace {

using FilePtr = std::shared_ptr<const SceneFile>;

struct Cache
{
    std::map<std::string, FilePtr, std::less<>> files;
    std::map<std::string, std::string, std::less<>> templatePaths; ///< By name.
    bool isIndexed = false;
};

Cache& GetCache()
{
    static Cache cache;
    return cache;
}

void IndexTemplates(Cache& cache)
{
    cache.isIndexed = true;
    const fs::path& content = Folders::Get().content;
    // With an error code, a missing folder yields an empty index instead of an exception.
    std::error_code error;
    std::vector<fs::path> paths;
    for (fs::recursive_directory_iterator i(content / "templates", error), end; i != end; i.increment(error))
        paths.push_back(i->path());
    // Directory order is unspecified; sorting settles which of two equal names wins.
    // `templates/a/card.xml` comes before `templates/b/card.xml`, so emplace keeps the first and
    // the second is logged.
    std::ranges::sort(paths);
    for (const auto& path : paths) {
        if (path.extension() != ".xml")
            continue;
        const auto [at, isNew] =
            cache.templatePaths.emplace(path.stem().string(), path.lexically_relative(content).string());
        if (!isNew)
            LogError("two templates have one name: " + at->second + " and " +
                     path.lexically_relative(content).string());
    }
}

} // namespace

FilePtr SceneFile::Parse(std::string path, std::string_view text)
{
    const auto file = std::make_shared<SceneFile>();
    file->path = std::move(path);
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '\n')
            file->lineEnds.push_back(static_cast<std::ptrdiff_t>(i));
    }
    // What stands before the mistake is kept, so that a screen with a broken end still shows its beginning.
    const auto result = file->document.load_buffer(text.data(), text.size(), pugi::parse_default);
    if (!result)
        LogError(file->PlaceOf(result.offset) + ": " + result.description());
    return file;
}

FilePtr SceneFile::Load(std::string path)
{
    auto& files = GetCache().files;
    const auto found = files.find(path);
    if (found != files.end())
        return found->second;
    // Read before an entry is made, so a read that throws leaves nothing in the cache.
    const std::string text = ReadTextFile(ContentPath(path));
    return files[path] = Parse(path, text);
}

FilePtr SceneFile::LoadScene(std::string_view name)
{
    return Load("scenes/" + std::string(name) + ".xml");
}

FilePtr SceneFile::FindTemplate(std::string_view name)
{
    Cache& cache = GetCache();
    if (!cache.isIndexed)
        IndexTemplates(cache);
    const auto found = cache.templatePaths.find(name);
    return found == cache.templatePaths.end() ? nullptr : Load(found->second);
}

void SceneFile::ClearCache()
{
    // Files still held elsewhere live on through their shared pointers; the next template search
    // indexes the folder again.
    GetCache() = {};
}

std::string_view SceneFile::Name() const
{
    const std::string_view all = path;
    // Without a slash, npos + 1 wraps to 0. For `scenes/HomeScene.xml` the start is 7 and the dot
    // 16, which leaves nine letters.
    const auto start = all.rfind('/') + 1;
    return all.substr(start, all.rfind('.') - start);
}

std::string SceneFile::PlaceOf(std::ptrdiff_t offset) const
{
    const auto line = std::ranges::lower_bound(lineEnds, offset) - lineEnds.begin() + 1;
    return path + ":" + std::to_string(line);
}

std::string SceneFile::Place(pugi::xml_node element) const
{
    return PlaceOf(element.offset_debug());
}

void SceneFile::Report(pugi::xml_node element, std::string_view problem) const
{
    LogError(Place(element) + ": " + std::string(problem));
}

} // namespace engine
