/*
 * Runs the sandbox server from the command line. Parse turns the arguments into Settings, and main
 * then shows the help, makes the files or calls Serve, in that order of precedence. Serve blocks
 * the ending signals, creates a Sandbox, hands it the faults, prints its address and sleeps in
 * WaitForEnd until a signal comes or the companion process ends. Wrong arguments travel as
 * std::invalid_argument up to main, which prints the message and the help text.
 */
#include "engine/core/Strings.h"
#include "sandbox/Server.h"
#include "schema/messages/Errors.h"

#include <poll.h>
#include <sys/signalfd.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <map>
#include <random>
#include <span>
#include <stdexcept>
#include <string>
#include <thread>

namespace {

using k7n::Sandbox;
using k7n::SandboxFault;

// Goes to stdout for --help, and to stderr below the message when an argument is wrong. A new
// option needs a line here besides its branch or entry in Parse.
constexpr const char* Help = R"(Usage: k7n-sandbox [OPTION...]
Stands in for the game server and the asset server. Writes its address, then serves until it is ended.

  --port N           listens there (any free port)
  --data DIR         where the players are kept (~/.local/share/k7n-sandbox)
  --clock TIME       what the server's clock shows at the start, such as 2026-12-24T18:00
  --seed N           decides the draws (another one each time)
  --fileVersion N    of the master data: a higher one makes clients download them anew
  --oldestApp X.Y.Z  refuses older versions of the app
  --slow BYTES       sends files with so many bytes a second
  --fail PATH=FAULT  lets all requests to a path go wrong, such as api/Login=status:30004; "api/" means all below it
  --while PID        ends together with this process
  --verbose          tells of each request
  --make             only makes the pictures, sounds and films that clients can ask for
  --help             shows this text

Faults: status:N  http:N  maintenance:N (a feature)  closed (maintenance of everything)
        delay:MS  cut (before the work)  lost (after it)  damaged
)";

// Throws std::invalid_argument for text that ToNumber can't convert and for anything negative; 0
// passes.
template <class T>
T Number(std::string_view text)
{
    const auto value = engine::ToNumber<T>(text);
    if (!value || *value < 0)
        throw std::invalid_argument("no sensible number: " + std::string(text));
    return *value;
}

// Splits at the first colon: "status:30004" gives the kind "status" and the number 30004. Without
// a colon the whole text is the kind, and the text of the number is empty.
SandboxFault ParseFault(std::string_view text)
{
    const std::size_t colon = std::min(text.find(':'), text.size());
    const std::string_view kind = text.substr(0, colon);
    // Called only for the kinds that take a number, so "closed" doesn't fail for lack of one.
    const auto number = [&] { return Number<int>(text.substr(std::min(colon + 1, text.size()))); };
    SandboxFault fault{.times = -1};
    if (kind == "status")
        fault.status = static_cast<k7n::ErrorStatusCode>(number());
    else if (kind == "http")
        fault.httpStatus = number();
    else if (kind == "maintenance")
        fault.maintenance = static_cast<k7n::ApiFunctionCode>(number());
    else if (kind == "delay")
        fault.delay = std::chrono::milliseconds(number());
    else if (kind == "closed")
        fault.isClosed = true;
    else if (kind == "cut" || kind == "lost")
        fault.cut = kind == "cut" ? SandboxFault::Cut::BeforeWork : SandboxFault::Cut::AfterWork;
    else if (kind == "damaged")
        fault.hasWrongBytes = true;
    else
        throw std::invalid_argument("there is no fault " + std::string(text));
    return fault;
}

// An empty variable counts as an unset one. If HOME is missing too, the folder lies below the
// working directory.
std::filesystem::path DefaultFolder()
{
    if (const char* folder = std::getenv("XDG_DATA_HOME"); folder && *folder)
        return std::filesystem::path(folder) / "k7n-sandbox";
    const char* home = std::getenv("HOME");
    return std::filesystem::path(home && *home ? home : ".") / ".local/share/k7n-sandbox";
}

// What the command line decides. The faults are kept beside the server's options because Serve can
// pass them on only once the Sandbox exists.
struct Settings
{
    k7n::SandboxOptions server;
    std::filesystem::path folder = DefaultFolder();
    std::vector<std::pair<std::string, SandboxFault>> faults;
    // 0 means none: WaitForEnd then watches the signals alone.
    int companion = 0; ///< A process.
    bool showsHelp = false;
    bool makesFiles = false;
};

// Defaults come first and options overwrite them, so the last of a repeated option wins, while
// each --fail adds one more fault. hardware_concurrency() may return 0: the cast to int lets the
// subtraction reach -2, which max raises to 1. With 8 threads the result is 6.
Settings Parse(std::span<char* const> arguments)
{
    Settings settings;
    settings.server.seed = std::random_device()();
    // Somebody is about to play: a new player downloads everything during the tutorial.
    settings.server.makersAhead = std::max(static_cast<int>(std::thread::hardware_concurrency()) - 2, 1);
    // The options that take a value. Their handlers write to the local settings by reference, so
    // the map must not outlive this call.
    const std::map<std::string_view, std::function<void(std::string_view)>> values{
        {"--port", [&](auto text) { settings.server.port = Number<std::uint16_t>(text); }},
        {"--data", [&](auto text) { settings.folder = text; }},
        {"--clock",
         [&](auto text) {
             settings.server.clock = engine::DateTime::Parse(text);
             if (!settings.server.clock)
                 throw std::invalid_argument("no time: " + std::string(text));
         }},
        {"--seed", [&](auto text) { settings.server.seed = Number<std::uint32_t>(text); }},
        {"--fileVersion", [&](auto text) { settings.server.fileVersion = Number<int>(text); }},
        {"--oldestApp", [&](auto text) { settings.server.oldestApp = text; }},
        {"--slow", [&](auto text) { settings.server.bytesPerSecond = Number<std::size_t>(text); }},
        {"--while", [&](auto text) { settings.companion = Number<int>(text); }},
        {"--fail",
         [&](auto text) {
             // "api/Login=status:30004" is split at index 9. Without an equals sign the index is
             // that of the last character, so the fault's text is empty and ParseFault refuses it.
             // For an empty argument the index wraps to the largest size_t, and adding 1 brings it
             // back to 0, with the same refusal.
             const std::size_t equals = std::min(text.find('='), text.size() - 1);
             settings.faults.emplace_back(text.substr(0, equals), ParseFault(text.substr(equals + 1)));
         }},
    };
    // The ++i in the chain steps on to the value, so a value is never taken for an option, even if
    // it starts with dashes. --help doesn't end the loop: a wrong option after it is still an
    // error.
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view name = arguments[i];
        if (name == "--help")
            settings.showsHelp = true;
        else if (name == "--make")
            settings.makesFiles = true;
        else if (name == "--verbose")
            settings.server.logsRequests = true;
        else if (const auto value = values.find(name); value == values.end())
            throw std::invalid_argument("unknown option " + std::string(name));
        else if (++i == arguments.size())
            throw std::invalid_argument(std::string(name) + " needs a value");
        else
            value->second(arguments[i]);
    }
    // Only now is the folder final, as --data may stand anywhere among the arguments.
    settings.server.dataFile = settings.folder / "players";
    return settings;
}

/// Until somebody ends this program, or the companion is gone.
void WaitForEnd(const sigset_t& signals, int companion)
{
    // The signals must be blocked already, or they would end the process instead of making this
    // descriptor readable. poll ignores an entry whose descriptor is negative, so the second one
    // stays silent without a companion.
    pollfd ends[2] = {{signalfd(-1, &signals, SFD_CLOEXEC), POLLIN, 0}, {-1, POLLIN, 0}};
    if (companion > 0) {
        // A pidfd becomes readable when its process ends.
        ends[1].fd = static_cast<int>(syscall(SYS_pidfd_open, companion, 0));
        if (ends[1].fd < 0)
            return; // It is gone already.
    }
    // There is no time limit. A negative result, as after an interruption, starts the wait again.
    while (poll(ends, 2, -1) < 0) {
    }
}

int Serve(const Settings& settings)
{
    // Before the first thread starts: all of them leave these signals to us.
    sigset_t signals;
    // A new thread inherits the signal mask of the one that creates it, which is why the mask must
    // be set before the Sandbox is constructed.
    sigemptyset(&signals);
    sigaddset(&signals, SIGINT);
    sigaddset(&signals, SIGTERM);
    sigprocmask(SIG_BLOCK, &signals, nullptr);

    // Lives until the return below, so its destructor also runs when a signal ends the program.
    Sandbox sandbox(settings.server);
    // Done before the address is printed, so whoever waits for that line meets the faults from the
    // first request on.
    for (const auto& [path, fault] : settings.faults)
        sandbox.Fail(path, fault);
    std::printf("%s\n", sandbox.Url().c_str());
    // On a pipe stdout is normally buffered in blocks; without this, a process waiting for the
    // address would not see it while we serve.
    std::fflush(stdout);
    WaitForEnd(signals, settings.companion);
    return EXIT_SUCCESS;
}

} // namespace

// std::invalid_argument is itself a std::exception, so its handler has to stand first for the help
// text to appear.
int main(int count, char** arguments)
{
    try {
        const Settings settings = Parse({arguments + 1, arguments + count});
        if (settings.showsHelp) {
            std::fputs(Help, stdout);
            return EXIT_SUCCESS;
        }
        if (settings.makesFiles)
            return k7n::MakeAllFiles({}) ? EXIT_SUCCESS : EXIT_FAILURE;
        return Serve(settings);
    } catch (const std::invalid_argument& e) {
        std::fprintf(stderr, "%s\n\n%s", e.what(), Help);
    } catch (const std::exception& e) {
        std::fprintf(stderr, "k7n-sandbox: %s\n", e.what());
    }
    return EXIT_FAILURE;
}
