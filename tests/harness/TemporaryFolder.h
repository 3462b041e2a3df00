#pragma once

#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <system_error>

namespace k7n {

/// An empty folder for the files of one test, gone with it. Declared first, it outlives whoever writes there.
class TemporaryFolder : public std::filesystem::path
{
public:
    TemporaryFolder() : path(Make()) {}
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    ~TemporaryFolder()
    {
        std::error_code ignored;
        std::filesystem::remove_all(*this, ignored);
    }

private:
    /// In memory if possible: the game waits for the disk whenever it saves.
    static std::filesystem::path Place()
    {
        constexpr const char* memory = "/dev/shm";
        const bool isFree = !std::getenv("TMPDIR") && ::access(memory, W_OK) == 0;
        return isFree ? memory : std::filesystem::temp_directory_path();
    }
    static std::string Make()
    {
        std::string name = (Place() / "k7n-test-XXXXXX").string();
        if (!::mkdtemp(name.data()))
            throw std::runtime_error("no folder for the test's files: " + name);
        return name;
    }
};

} // namespace k7n
