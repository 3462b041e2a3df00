#include "sandbox/assets/AssetServer.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "sandbox/assets/Catalogue.h"
#include "schema/runtime/Document.h"

#include <algorithm>
#include <chrono>
#include <iostream>
#include <set>

namespace k7n {

namespace fs = std::filesystem;
using engine::Bytes;

namespace {

enum class Packing
{
    None,
    Deflate,
    Lzma
};
// One top folder of the server's paths. `packing` is applied to files read from disk, not to what
// `make` returns.
struct Folder
{
    std::string_view name;
    Packing packing; ///< Makers see to that themselves.
    MadeFiles (*make)(const Workshop& workshop, const std::string& name);
};
constexpr Folder Folders[] = {
    {"Files", Packing::Lzma, MakeObject},  {"Scripts", Packing::Lzma, nullptr},
    {"Stages", Packing::None, MakeStage},  {"Tables", Packing::Deflate, nullptr},
    {"Musics", Packing::None, MakeSounds}, {"Movies", Packing::None, MakeMovie},
    {"Jukebox", Packing::None, MakeSong},  {"LightingSets", Packing::None, MakeLighting},
};

std::string FolderOf(AssetType type)
{
    switch (type) {
    case AssetType::AssetBundle:
        return "Files";
    case AssetType::Script:
        return "Scripts";
    case AssetType::Table:
        return "Tables";
    case AssetType::ColorSet:
        return "LightingSets";
    case AssetType::Movie:
        return "Movies";
    case AssetType::Music:
        return "Musics";
    case AssetType::Jukebox:
        return "Jukebox";
    }
    // Reached by a type outside the cases above, such as a number cast to the enum.
    return "Files";
}

// Points into the constant table, so the result stays valid; null means that there is no such
// folder.
const Folder* FindFolder(std::string_view name)
{
    const auto found = std::ranges::find(Folders, name, &Folder::name);
    return found == std::end(Folders) ? nullptr : found;
}

Bytes Pack(Bytes plain, Packing packing)
{
    switch (packing) {
    case Packing::Deflate:
        return engine::Deflate(plain);
    case Packing::Lzma:
        return engine::EncodeLzma(plain);
    case Packing::None:
        break;
    }
    return plain;
}

/// Letters, figures and what file names usually hold besides: nothing that leads anywhere else.
bool IsPlainName(std::string_view name)
{
    return !name.empty() && !name.starts_with('.') && std::ranges::all_of(name, [](unsigned char c) {
        return std::isalnum(c) || c == '_' || c == '-' || c == '.' || c == '@';
    });
}

} // namespace

// The threads start in the body, when the workshop and the jobs are complete. At the end the
// jthreads are asked to stop and joined before the other members go.
AssetServer::AssetServer(Settings from)
    : settings(std::move(from)), workshop(settings.master, settings.drawings, settings.songs, settings.made)
{
    for (int i = 0; i < settings.makersAhead; ++i)
        makers.emplace_back([this](const std::stop_token& stop) { MakeAheadOfClients(stop); });
}

/// Whoever comes to a file first makes it; the others wait for it.
void AssetServer::MakeAheadOfClients(const std::stop_token& stop)
{
    const auto files = Catalogue().Files;
    // The threads share one counter, so no two take the same entry. A stop is noticed between
    // files: one that has been begun is finished first.
    for (std::size_t i = nextAhead++; i < files.size() && !stop.stop_requested(); i = nextAhead++) {
        try {
            // Using Find leaves the result where clients look for it, and a client who asks
            // meanwhile waits for this very job.
            Find(FolderOf(files[i]->type) + "/" + files[i]->filename);
        } catch (const std::exception&) {
            // Whoever asks for it is told.
        }
    }
}

// Names are without endings, because MakeAll makes everything that shares one. A film listed in
// two files with different endings is thus one entry in the set.
std::vector<std::pair<std::string, std::string>> AssetServer::NamesOfAll() const
{
    std::set<std::pair<std::string, std::string>> names;
    // The catalogue has films and songs in several files that are made together.
    for (const auto& file : Catalogue().Files)
        names.emplace(FolderOf(file->type), fs::path(std::string(file->filename)).stem());
    for (const std::string& name : SoundNames(workshop))
        names.emplace("Musics", name);
    for (const std::string& name : MovieNames(workshop))
        names.emplace("Movies", name);
    for (const auto& entry : fs::directory_iterator(settings.authored / "Musics"))
        names.emplace("Musics", entry.path().stem());
    for (const std::string& name : workshop.Drawn().Names())
        names.emplace("Files", name);
    // Songs and films take longest: whoever begins with them doesn't end with one core at work.
    std::vector<std::pair<std::string, std::string>> sorted(names.begin(), names.end());
    // Everything outside "Files" moves to the front, and both groups keep their order.
    std::ranges::stable_partition(sorted, [](const auto& name) { return name.first != "Files"; });
    return sorted;
}

// Goes through the names with one thread per core. A failure is logged and clears the result, but
// the other files are still made.
bool AssetServer::MakeAhead() const
{
    const auto names = NamesOfAll();
    std::atomic<std::size_t> next = 0;
    std::atomic<bool> isGood = true;
    const auto make = [&] {
        // Each thread takes one number past the end before it stops: 8 threads and 100 names leave
        // the counter at 108. That is why the progress line below limits it.
        for (std::size_t i = next++; i < names.size(); i = next++) {
            const auto& [folder, name] = names[i];
            try {
                MakeAll(folder, name);
            } catch (const std::exception& e) {
                engine::LogError(folder + "/" + name + " can't be made: " + e.what());
                isGood = false;
            }
        }
    };
    std::vector<std::future<void>> threads;
    for (unsigned i = 0; i < std::thread::hardware_concurrency(); ++i)
        threads.push_back(std::async(std::launch::async, make));
    for (const auto& thread : threads) {
        // The first time takes minutes.
        while (thread.wait_for(std::chrono::seconds(10)) == std::future_status::timeout)
            std::cout << std::min(next.load(), names.size()) << " of " << names.size() << " made"
                      << std::endl;
    }
    // All futures are ready here, so none of these threads uses the workshop any longer.
    workshop.TidyUp();
    return isGood;
}

// Takes the films and songs that have a job and strikes out those that MakeAhead would make. A job
// counts by having been started, whatever came of it.
std::vector<std::string> AssetServer::MadeLate()
{
    std::set<std::string> late;
    {
        // Held just for reading the jobs: NamesOfAll goes through folders and builds a catalogue,
        // which would keep clients waiting.
        const std::lock_guard lock(mutex);
        for (const auto& [name, job] : jobs) {
            const std::string_view folder = std::string_view(name).substr(0, name.find('/'));
            if (folder == "Movies" || folder == "Musics" || folder == "Jukebox")
                late.insert(name);
        }
    }
    for (const auto& [folder, name] : NamesOfAll())
        late.erase(folder + "/" + name);
    return {late.begin(), late.end()};
}

// Built anew at each call, so it shows the story folders as they are at that moment.
FileAssetListFile AssetServer::Catalogue() const
{
    FileAssetListFile catalogue =
        MakeCatalogue(*settings.master, workshop.Drawn(), settings.version, VersionOfMusic(settings.songs));
    AddVoices(catalogue);
    AddScripts(catalogue);
    return catalogue;
}

/// Players may fetch the voices of a story before they read it.
void AssetServer::AddVoices(FileAssetListFile& catalogue) const
{
    const fs::path folder = settings.stories / "Musics";
    // The test for an empty path matters: without it, "Musics" in the working directory would be
    // read instead.
    if (settings.stories.empty() || !fs::is_directory(folder))
        return;
    for (const auto& entry : fs::directory_iterator(folder)) {
        // The synthesiser needs about 16 KB for a line.
        const auto lines = static_cast<float>(fs::file_size(entry)) / 150;
        // The folder's own ending is replaced by the one that clients ask for; Find drops it again
        // and gets to the same name.
        catalogue.Files.push_back(FileAssetListInfo{.filename = entry.path().stem().string() + ".acb",
                                                    .ver = 1,
                                                    .type = AssetType::Music,
                                                    .size = lines * 0.016F});
    }
}

/// Players get a story when they read it; an update only replaces what they have. The prologue isn't listed:
/// new players would download it ahead.
void AssetServer::AddScripts(FileAssetListFile& catalogue) const
{
    const fs::path folder = settings.stories / "Scripts";
    if (settings.stories.empty() || !fs::is_directory(folder))
        return;
    // A script isn't listed as newer than the whole catalogue: stories at 9 under a fixed version
    // 5 are listed as 5.
    const int version = std::min(VersionOfScripts(settings.stories), settings.version);
    for (const auto& entry : fs::directory_iterator(folder)) {
        const std::string name = entry.path().filename();
        if (!name.starts_with("prologue_"))
            catalogue.Files.push_back(
                FileAssetListInfo{.filename = name,
                                  .ver = version,
                                  .type = AssetType::Script,
                                  .actionType = ActionType::Replace,
                                  .size = static_cast<float>(fs::file_size(entry)) / 1e6F});
    }
}

// The first and last parts of the path count, and what lies between is ignored: "Files/x/y/name"
// is looked up as "Files" and "name". An exception from the making comes out of here for whoever
// asks.
std::shared_ptr<const Bytes> AssetServer::Find(const std::string& path)
{
    // Pictures have a folder for each platform; ours look the same on all.
    const std::size_t folderEnd = path.find('/');
    // Without a slash, npos + 1 wraps to 0 and the name is the whole path; the next check then
    // turns it away.
    const std::size_t nameStart = path.rfind('/') + 1;
    const std::string name = path.substr(nameStart);
    // Checked before a job is started, so a refused path leaves no entry behind and MakeAll can
    // rely on a known folder.
    if (folderEnd == std::string::npos || !FindFolder(path.substr(0, folderEnd)) || !IsPlainName(name))
        return nullptr;
    // "Stage1_1_1.k7nStage" is split into "Stage1_1_1" and ".k7nStage". Without a dot the minimum
    // gives the name's length, and the ending is empty.
    const std::size_t dot = std::min(name.rfind('.'), name.size());
    const auto files = StartJob(path.substr(0, folderEnd), name.substr(0, dot)).get();
    const auto found = files.find(name.substr(dot));
    if (found != files.end())
        return found->second;
    // A name without its ending means the only file of that name.
    return dot == name.size() && files.size() == 1 ? files.begin()->second : nullptr;
}

// Gives the future for a name and, for its first caller, fulfils it before returning. Entries are
// never removed, so a result stays in memory and a failure is given again instead of being tried
// anew.
AssetServer::Job AssetServer::StartJob(std::string_view folder, const std::string& name)
{
    std::promise<std::map<std::string, File, std::less<>>> promise;
    const Job job = promise.get_future();
    {
        // Whoever gets the entry in becomes the maker. The lock ends before the making, so other
        // names can be made at the same time.
        const std::lock_guard lock(mutex);
        const auto [known, isNew] = jobs.try_emplace(std::string(folder) + "/" + name, job);
        if (!isNew)
            return known->second;
    }
    try {
        std::map<std::string, File, std::less<>> files;
        // Shared pointers let Find hand out a file without copying it.
        for (auto& [ending, bytes] : MakeAll(folder, name))
            files[ending] = std::make_shared<const Bytes>(std::move(bytes));
        promise.set_value(std::move(files));
    } catch (...) {
        // Passes the failure on to those who wait; otherwise they would just get a broken promise.
        promise.set_exception(std::current_exception());
    }
    return job;
}

/// Master data lists more stories than anybody has written: another one plays in their place.
std::string_view AssetServer::UnwrittenStory(std::string_view folder, std::string_view name)
{
    constexpr std::string_view kinds[] = {"main_", "personal_", "card_", "event_"};
    if (folder == "Musics" && name.starts_with("voice_story_"))
        return "voice_story_unwritten";
    if (folder != "Scripts")
        return {};
    if (name.starts_with("puzzle_"))
        return "puzzle_unwritten";
    return std::ranges::any_of(kinds, [name](auto kind) { return name.starts_with(kind); }) ? "unwritten"
                                                                                            : "";
}

// Gives files by their endings, dot included; an empty map means that there is no such file.
// `folder` has to be in the table, because the pointer isn't checked.
MadeFiles AssetServer::MakeAll(std::string_view folder, const std::string& name) const
{
    const Folder& kind = *FindFolder(folder);
    MadeFiles files;
    // The authored folder comes second, so its file replaces a built one with the same ending.
    for (const fs::path& root : {settings.stories, settings.authored}) {
        if (root.empty() || !fs::is_directory(root / folder))
            continue;
        for (const auto& entry : fs::directory_iterator(root / folder)) {
            if (entry.path().stem() == name)
                files[entry.path().extension()] = Pack(engine::ReadFile(entry.path()), kind.packing);
        }
    }
    // Sound banks may lie there as texts.
    if (const auto text = files.find(".xml"); text != files.end() && folder == "Musics")
        return MakeBank(workshop, std::string(text->second.begin(), text->second.end()));
    if (!files.empty())
        return files;
    if (folder == "Tables")
        return MakeTable(name);
    if (const std::string_view other = UnwrittenStory(folder, name); !other.empty() && other != name)
        return MakeAll(folder, std::string(other));
    return kind.make ? kind.make(workshop, name) : files;
}

MadeFiles AssetServer::MakeTable(const std::string& name) const
{
    if (name == "FileAssetList") {
        FileAssetListFile catalogue = Catalogue();
        // Cut after voices and scripts have been added at the end, so a short catalogue loses
        // these first.
        if (settings.catalogueLength > 0 && catalogue.Files.size() > settings.catalogueLength)
            catalogue.Files.resize(settings.catalogueLength);
        // Packed here, since Pack isn't applied to what is made.
        return {{".k7nwexo", engine::Deflate(Encode(catalogue))}};
    }
    // Clients get the file from disk, not the loaded database; if there is none, the empty result
    // below makes Find return null.
    if (name == "master_data" && fs::exists(settings.masterFile))
        return {{".k7n", engine::Deflate(engine::ReadFile(settings.masterFile))}};
    return {};
}

} // namespace k7n
