#pragma once

#include "schema/runtime/Database.h"

#include <filesystem>
#include <string>
#include <vector>

namespace k7n {

class MemoryDatabase;

/// Mistakes in the text files of the master data, a line each: "MstMusic.txt:12: ...".
class MasterTextError final : public std::runtime_error
{
public:
    explicit MasterTextError(const std::vector<std::string>& mistakes);
};

/// Reads a folder of master data as text: its form is told in sandbox/master/README.md. Finds all mistakes
/// before it throws.
std::shared_ptr<const MemoryDatabase> ReadMasterText(const std::filesystem::path& folder);

} // namespace k7n
