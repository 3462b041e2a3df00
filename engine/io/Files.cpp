/*
 * Reads and writes whole files and finds those of the app's content. Both readers share one loop
 * that goes on until the end of the file, whatever size was reported. Both writers go through
 * Replace, which fills a temporary file beside the target and renames it over the target; they
 * differ in access rights and in when they wait for the disk. Content paths are checked, then
 * looked up in the folders that Folders::Get holds.
 */
#include "engine/io/Files.h"

#include "engine/core/Loop.h"
#include "engine/io/CacheFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <system_error>
#include <utility>

namespace engine {

namespace fs = std::filesystem;

namespace {

// The default for `error` is evaluated at the call, so errno is read before anything in here can
// change it.
[[noreturn]] void Fail(const char* what, const fs::path& path, int error = errno)
{
    throw fs::filesystem_error(what, path, std::error_code(error, std::generic_category()));
}

// Copying is forbidden, for two owners would close the same number twice, and by then it could
// belong to another file.
class Descriptor
{
public:
    explicit Descriptor(int number) : number(number) {}
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;
    ~Descriptor()
    {
        if (number >= 0)
            ::close(number);
    }
    int Get() const { return number; }
    explicit operator bool() const { return number >= 0; }

private:
    int number;
};

template <class Buffer>
Buffer ReadWhole(const fs::path& path)
{
    const Descriptor file(::open(path.c_str(), O_RDONLY | O_CLOEXEC));
    if (!file)
        Fail("cannot read the file", path);
    struct stat status
    {
    };
    if (::fstat(file.Get(), &status) != 0)
        Fail("cannot read the file", path);
    if (S_ISDIR(status.st_mode))
        Fail("cannot read the file", path, EISDIR);

    // For 10 bytes the buffer has 11: the first read takes 10, the second finds the end in the
    // spare byte, and nothing grows.
    Buffer content(static_cast<std::size_t>(status.st_size) + 1, {}); // Room to see the end.
    std::size_t size = 0;
    // Only a read of 0 bytes marks the end. A full buffer would ask for 0 bytes and get the same
    // answer, hence the growth before the read.
    while (true) {
        // The size is a hint only: some files have none, others grow meanwhile.
        if (size == content.size())
            content.resize(size + 4096);
        const ssize_t count = ::read(file.Get(), content.data() + size, content.size() - size);
        if (count < 0 && errno == EINTR)
            continue;
        if (count < 0)
            Fail("cannot read the file", path);
        if (count == 0)
            break;
        size += static_cast<std::size_t>(count);
    }
    content.resize(size);
    return content;
}

// A write may take less than it is given, so the rest is offered again. On false, errno holds the
// reason.
bool WriteAll(int file, std::span<const std::uint8_t> bytes)
{
    while (!bytes.empty()) {
        const ssize_t count = ::write(file, bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR)
            continue;
        if (count < 0)
            return false;
        bytes = bytes.subspan(static_cast<std::size_t>(count));
    }
    return true;
}

constexpr std::string_view TemporaryMark = ".writing-";

/// A name beside the file that no other writer uses, in this process or another one.
fs::path TemporaryPath(const fs::path& path)
{
    static std::atomic<unsigned> next = 0;
    fs::path temporary = path;
    // In process 812, the first name for a.json is a.json.writing-812-0. It lies in the same
    // folder, so the rename stays within one file system.
    temporary += std::string(TemporaryMark) + std::to_string(::getpid()) + "-" + std::to_string(next++);
    return temporary;
}

/// Under another name first, so that nobody ever meets half a file.
void Replace(const fs::path& path, std::span<const std::uint8_t> bytes, mode_t access, bool waitsForDisk)
{
    if (path.has_parent_path())
        fs::create_directories(path.parent_path());
    const fs::path temporary = TemporaryPath(path);
    // The error comes as a value, read before unlink can overwrite errno.
    const auto fail = [&](int error) {
        ::unlink(temporary.c_str());
        Fail("cannot write the file", path, error);
    };

    const Descriptor file(::open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, access));
    if (!file)
        Fail("cannot write the file", path);
    // The content must be on the disk before the new name is, or a power cut could leave an empty file.
    if (!WriteAll(file.Get(), bytes) || (waitsForDisk && ::fdatasync(file.Get()) != 0))
        fail(errno);
    if (::rename(temporary.c_str(), path.c_str()) != 0)
        fail(errno);
}

/// The nearest folder `content`, beside the program or above it, in which there is such a folder; or none.
fs::path FindContent(const char* part)
{
    std::error_code ignored;
    // An unreadable link gives an empty path, and the loop does not start. Otherwise the last
    // folder tried is the root.
    for (fs::path at = fs::read_symlink("/proc/self/exe", ignored); at.has_relative_path();) {
        at = at.parent_path();
        if (fs::is_directory(at / "content" / part, ignored))
            return at / "content";
    }
    return {};
}

} // namespace

Folders& Folders::Get()
{
    // The empty part accepts any folder `content`, the first search only one with shaders. So a
    // program in /a/build/bin can take /a/content as the content and the nearer /a/build/content
    // as the built one.
    static Folders folders{FindContent("shaders"), FindContent(""), {}};
    return folders;
}

fs::path ContentPath(std::string_view path)
{
    const fs::path relative(path);
    const fs::path normal = relative.lexically_normal();
    // Normalising first sees through detours: a/../../b becomes ../b and is refused, a/../b
    // becomes b and passes.
    if (path.empty() || relative.is_absolute() || *normal.begin() == "..")
        throw std::invalid_argument("not a path within the content: " + std::string(path));
    const Folders& folders = Folders::Get();
    std::error_code ignored;
    // The built folder steps in only where the content lacks the file. If both lack it, the path
    // within the content is returned.
    if (!folders.builtContent.empty() && !fs::exists(folders.content / normal, ignored) &&
        fs::exists(folders.builtContent / normal, ignored))
        return folders.builtContent / normal;
    return folders.content / normal;
}

Bytes ReadFile(const fs::path& path)
{
    return ReadWhole<Bytes>(path);
}

std::string ReadTextFile(const fs::path& path)
{
    return ReadWhole<std::string>(path);
}

void WriteFile(const fs::path& path, std::span<const std::uint8_t> bytes, FileAccess access)
{
    Replace(path, bytes, access == FileAccess::OwnerOnly ? 0600 : 0666, true);
}

void WriteCacheFile(const fs::path& path, std::span<const std::uint8_t> bytes)
{
    // Large ones reach the disk in pieces. Waiting for them costs little beside bringing them here.
    constexpr std::size_t large = 256U << 10;
    Replace(path, bytes, 0666, bytes.size() >= large);
}

void RemoveTemporaryFiles(const fs::path& folder)
{
    // The closing dash matters: process 12 looks for .writing-12- and so does not take
    // .writing-123-0 for its own.
    const std::string ours = std::string(TemporaryMark) + std::to_string(::getpid()) + "-";
    std::error_code ignored;
    for (fs::recursive_directory_iterator i(folder, ignored), end; i != end; i.increment(ignored)) {
        const std::string name = i->path().filename();
        if (name.find(TemporaryMark) != std::string::npos && name.find(ours) == std::string::npos)
            fs::remove(i->path(), ignored);
    }
}

Task<Bytes> ReadFileAsync(fs::path path)
{
    return InBackground([path = std::move(path)] { return ReadFile(path); });
}

Task<> WriteFileAsync(fs::path path, Bytes bytes)
{
    return InBackground([path = std::move(path), bytes = std::move(bytes)] { WriteFile(path, bytes); });
}

Bytes ReadContent(std::string_view path)
{
    return ReadFile(ContentPath(path));
}

// A missing file or a folder gives false, but a path that leads out of the content throws.
bool HasContent(std::string_view path)
{
    std::error_code ignored;
    return fs::is_regular_file(ContentPath(path), ignored);
}

} // namespace engine
