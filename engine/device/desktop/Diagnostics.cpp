/*
 * Leaves a text file behind when the program dies of a signal, and reads those files back as crash
 * reports in a later run. `CrashWriter` prepares all it can while the program is well, since its
 * handler may not take memory. The two halves meet in the folder "crashes" and in the file name,
 * which is the Unix time of the crash. Memory figures and deliberate crashes for trying this out
 * are here too.
 */
#include "engine/device/Diagnostics.h"

#include "engine/device/desktop/DesktopPhone.h"
#include "engine/io/Files.h"

#include <cxxabi.h>
#include <execinfo.h>
#include <fcntl.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <csignal>
#include <cstring>
#include <ctime>
#include <exception>

namespace fs = std::filesystem;

namespace engine::desktop {

namespace {

constexpr std::array Signals{SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT};

/// Writes a report when the program dies. In the handler, nothing may be used that takes memory.
class CrashWriter
{
public:
    explicit CrashWriter(const fs::path& folder)
    {
        void* frame = nullptr;
        // The first `backtrace` may take memory while loading its library, which would be too late
        // in `Write`.
        backtrace(&frame, 1); // Loads what it needs.
        const std::string start = (folder / "").string();
        // Leaves 32 bytes for the file name: a 64-bit time has at most 20 characters, and ".txt"
        // with its closing zero has 5.
        length = std::min(start.size(), path.size() - 32);
        std::copy_n(start.data(), length, path.data());
        struct sigaction action = {};
        action.sa_handler = Write;
        // The handler is dropped on entry, so a second signal of the same kind doesn't start
        // `Write` over again.
        action.sa_flags = static_cast<int>(SA_RESETHAND);
        for (std::size_t i = 0; i < Signals.size(); ++i)
            sigaction(Signals[i], &action, &before[i]);
    }
    ~CrashWriter()
    {
        for (std::size_t i = 0; i < Signals.size(); ++i)
            sigaction(Signals[i], &before[i], nullptr);
    }
    CrashWriter(const CrashWriter&) = delete;
    CrashWriter& operator=(const CrashWriter&) = delete;

private:
    static void Write(int signal)
    {
        // Puts the time right behind the folder: second 1700000000 gives "crashes/1700000000.txt",
        // whose stem `CrashReports` turns back into the time.
        char* end =
            std::to_chars(path.data() + length, path.data() + path.size() - 5, std::time(nullptr)).ptr;
        // Five bytes, because `open` needs the closing zero and `to_chars` writes none.
        std::memcpy(end, ".txt", 5);
        const int file = open(path.data(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
        if (file >= 0) {
            const char* name = sigdescr_np(signal);
            [[maybe_unused]] auto written = write(file, name, std::strlen(name));
            written = write(file, "\n", 1);
            std::array<void*, 64> frames;
            backtrace_symbols_fd(frames.data(), backtrace(frames.data(), static_cast<int>(frames.size())),
                                 file);
            close(file);
        }
        // Whoever would have got the signal gets it now.
        sigaction(signal,
                  &before[static_cast<std::size_t>(std::ranges::find(Signals, signal) - Signals.begin())],
                  nullptr);
        // The signal is blocked while its handler runs, so this one arrives after `Write` returns
        // and meets the handler just restored.
        raise(signal);
    }

    // Static, since a signal handler is given no object; two writers at once would overwrite each
    // other's state.
    inline static std::array<char, 4096> path;
    inline static std::size_t length = 0;
    inline static std::array<struct sigaction, Signals.size()> before;
};

class DesktopDiagnostics final : public Diagnostics
{
public:
    explicit DesktopDiagnostics(const fs::path& data) : folder(data / "crashes"), writer(folder)
    {
        // Without the folder `Write` can't open its file and just passes the signal on.
        std::error_code ignored;
        fs::create_directories(folder, ignored);
    }

    std::vector<CrashReport> CrashReports() const override
    {
        std::vector<CrashReport> reports;
        std::error_code error;
        // A missing folder gives an empty list, and an error midway ends the list early; neither
        // throws.
        for (fs::directory_iterator i(folder, error), end; !error && i != end; i.increment(error)) {
            const std::string name = i->path().stem().string();
            std::int64_t time = 0;
            if (std::from_chars(name.data(), name.data() + name.size(), time).ec == std::errc())
                reports.push_back({DateTime::FromUnixSeconds(time), ReadTextFile(i->path())});
        }
        std::ranges::sort(reports, {}, &CrashReport::time);
        return reports;
    }
    void RemoveCrashReports() override
    {
        std::error_code ignored;
        fs::remove_all(folder, ignored);
        // Made again at once, because `Write` creates files but no folders.
        fs::create_directories(folder, ignored);
    }
    void ForceCrash(Crash kind) override
    {
        switch (kind) {
        case Crash::AccessViolation:
            raise(SIGSEGV);
            break;
        case Crash::FatalError:
            std::terminate();
        case Crash::Abort:
            std::abort();
        case Crash::PureVirtualFunction:
            __cxxabiv1::__cxa_pure_virtual();
        }
    }
    Memory MemoryInUse() const override
    {
        // Blocks mapped on their own aren't in the arena's figures, so they are added to both: 10
        // MB used of a 12 MB arena and 4 MB mapped give 14 and 16.
        const struct mallinfo2 info = mallinfo2();
        return {static_cast<std::int64_t>(info.uordblks + info.hblkhd),
                static_cast<std::int64_t>(info.arena + info.hblkhd)};
    }

private:
    // Must stay before `writer`, which is built from it.
    fs::path folder;
    CrashWriter writer;
};

} // namespace

Own<Diagnostics> MakeDiagnostics(const DesktopPhoneSettings& settings)
{
    return New<DesktopDiagnostics>(settings.data);
}

} // namespace engine::desktop
