#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Values.h"
#include "sandbox/game/Request.h"

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {

enum class ErrorStatusCode : std::uint32_t;
enum class ApiFunctionCode : std::uint8_t;

/// Something that goes wrong on demand. The first of these that is set decides the answer; a delay comes
/// before any of them.
struct SandboxFault
{
    enum class Cut
    {
        None,
        BeforeWork, ///< The request changes nothing.
        AfterWork   ///< The request is done, but its answer is lost, or has made room for `httpStatus`.
    };

    std::chrono::milliseconds delay{};
    Cut cut = Cut::None;
    ErrorStatusCode status{};                   ///< A refusal in the game server's own form.
    std::optional<ApiFunctionCode> maintenance; ///< Of this feature, in the game server's own form.
    bool isClosed = false;                      ///< Maintenance of everything: HTTP 503 with its JSON body.
    engine::Bytes refusal;                      ///< A refusal with this body, sensible or not.
    int httpStatus = 0;                         ///< With a page that only a browser understands.
    bool hasWrongBytes = false;                 ///< HTTP 200, but the body is damaged.

    int times = 1; ///< How many requests it hits; -1: all from now on.
    int oneIn = 1; ///< It spares the others by chance.
};

/// What the build made of sandbox/master/ and sandbox/stories/, the folders sandbox/files/ and
/// sandbox/pictures/, and one that keeps what was made for all build folders of this user.
std::filesystem::path BuiltMasterData();
std::filesystem::path BuiltStories();
std::filesystem::path AuthoredFiles();
std::filesystem::path AuthoredPictures();
std::filesystem::path AuthoredSongs();
std::filesystem::path KeptFiles();

struct SandboxOptions
{
    /// Where the players live. Empty: in memory only.
    std::filesystem::path dataFile;
    /// "master_data.k7n"; the build's own unless another one is named.
    std::filesystem::path masterData = BuiltMasterData();
    std::filesystem::path stories = BuiltStories();
    /// Its files come before all that the sandbox makes by itself; see its README.
    std::filesystem::path files = AuthoredFiles();
    /// What artists have drawn.
    std::filesystem::path pictures = AuthoredPictures();
    /// What composers have written.
    std::filesystem::path songs = AuthoredSongs();
    /// Keeps pictures, songs and movies that took long to make. Empty: nowhere.
    std::filesystem::path madeFiles = KeptFiles();
    int port = 0;          ///< 0: any free one.
    std::string oldestApp; ///< Older versions of the app are refused; empty: none.
    /// Of the master data; whoever has older ones has to download these first. 0: they get a higher one
    /// whenever they are built.
    int fileVersion = 0;
    /// How many files the catalogue lists; 0: all. Clients download them all in the end.
    std::size_t catalogueLength = 0;
    /// Threads that make the catalogue's files before anybody asks for them.
    int makersAhead = 0;
    /// Decides all draws: players who do the same have the same luck.
    std::uint32_t seed = 1;
    /// What the server's clock shows at the start; it runs on from there. None: the computer's own time.
    std::optional<engine::DateTime> clock;
    std::size_t bytesPerSecond = 0; ///< Of each file that is sent; 0: as fast as it goes.
    bool logsRequests = false;      ///< One line each, without what they carry.
};

/// Makes all files that clients can ask for, if they aren't kept yet. False, and logged, if one can't be
/// made.
bool MakeAllFiles(const SandboxOptions& options);

/// Stands in for the game server and the asset server: the whole outside world of a client, in one object. It
/// listens from its construction to its end, on this machine only, with threads of its own.
///
///     Sandbox sandbox({.clock = DateTime::FromDate(2026, 4, 1, 12)});
///     sandbox.Fail("api/Login", {.status = ErrorStatusCode::DualLogin});
///
/// All operations may be called from any thread.
class Sandbox
{
public:
    explicit Sandbox(SandboxOptions options = {});
    ~Sandbox();
    Sandbox(const Sandbox&) = delete;
    Sandbox& operator=(const Sandbox&) = delete;

    /// The game server's address, such as "http://127.0.0.1:41234/".
    std::string Url() const;
    /// The asset server's.
    std::string AssetUrl() const { return Url() + "assets/"; }

    /// The next requests to this path go wrong; "api/" stands for all that start with it. Later faults wait
    /// for earlier ones with the same path, unless those spare the request.
    void Fail(std::string_view path, SandboxFault fault);
    void ClearFaults();

    engine::DateTime Now() const;
    void SetClock(engine::DateTime now);
    void SetBytesPerSecond(std::size_t bytes);

    /// All requests so far, oldest first.
    std::vector<SandboxRequest> Requests() const;
    int CountRequests(std::string_view path) const;
    void ForgetRequests();

    /// Songs and films that clients had to wait for, because `MakeAllFiles` doesn't make them.
    std::vector<std::string> FilesMadeLate() const;

private:
    struct Impl;
    std::unique_ptr<Impl> impl;
};

} // namespace k7n
