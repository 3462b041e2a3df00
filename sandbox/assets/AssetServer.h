#pragma once

#include "sandbox/assets/Workshop.h"
#include "schema/files/Catalogue.h"

#include <atomic>
#include <future>
#include <mutex>
#include <stop_token>
#include <thread>
#include <vector>

namespace k7n {

/// The asset server without its HTTP. What somebody has made by hand comes first; the rest is made when it is
/// asked for, always the same by its name.
class AssetServer
{
public:
    struct Settings
    {
        std::shared_ptr<const MemoryDatabase> master;
        std::filesystem::path masterFile;
        std::filesystem::path stories;  ///< Scripts and voices as the build has made them.
        std::filesystem::path authored; ///< Folders like the server's own, with files that aren't packed yet.
        std::filesystem::path drawings;
        std::filesystem::path songs;
        std::filesystem::path made; ///< Keeps what took long.
        int version = 1;
        std::size_t catalogueLength = 0; ///< 0: all files.
        int makersAhead = 0;             ///< Threads.
    };
    explicit AssetServer(Settings settings);

    /// By a path such as "Stages/Stage1_1_1.k7nStage": packed as the client expects it. Null if there is no
    /// such file. Any thread.
    std::shared_ptr<const engine::Bytes> Find(const std::string& path);

    /// Makes all files that aren't kept yet, on all cores. False, and logged, if one can't be made.
    bool MakeAhead() const;

    /// Songs and films that clients had to wait for, because `MakeAhead` doesn't know them: "Movies/opening".
    std::vector<std::string> MadeLate();

private:
    using File = std::shared_ptr<const engine::Bytes>;
    using Job = std::shared_future<std::map<std::string, File, std::less<>>>;

    /// All that is made together with this name.
    Job StartJob(std::string_view folder, const std::string& name);
    static std::string_view UnwrittenStory(std::string_view folder, std::string_view name);
    MadeFiles MakeAll(std::string_view folder, const std::string& name) const;
    MadeFiles MakeTable(const std::string& name) const;
    FileAssetListFile Catalogue() const;
    void AddVoices(FileAssetListFile& catalogue) const;
    void AddScripts(FileAssetListFile& catalogue) const;
    /// Folders and names.
    std::vector<std::pair<std::string, std::string>> NamesOfAll() const;
    void MakeAheadOfClients(const std::stop_token& stop);

    Settings settings;
    Workshop workshop;
    std::mutex mutex;
    std::map<std::string, Job> jobs; ///< By folder and name without ending.
    std::atomic<std::size_t> nextAhead = 0;
    std::vector<std::jthread> makers; ///< Last: they use all of the above.
};

} // namespace k7n
