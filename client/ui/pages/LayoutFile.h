#pragma once

#include "client/ui/pages/LayoutDocument.h"

#include <filesystem>
#include <string>
#include <string_view>

/// The form in which pages are stored while somebody works on them: mappings and sequences as in YAML, and
/// texts of one line. Nothing else of YAML is known: quotes, brackets and number signs are letters.
namespace k7n::Pages {

struct EmitterSettings
{
    EmitterSettings() = default;
    /// Throws unless it is between 2 and 9.
    explicit EmitterSettings(int bestIndent);
    int BestIndent = 2;
};

/// Throws a `BadPage` for a text that can't be read, or of more than 28,672 letters.
WUNDocument LoadDocument(std::string_view text);
/// Texts that couldn't be read as they are stand between quotes, and are read back with them.
std::string SaveDocument(const WUNDocument& document, const EmitterSettings& settings = {});

namespace WUNSerializer {

/// The root, if it is a mapping.
std::shared_ptr<MappingNode> FileLoadToString(std::string_view text);
WUNFile LoadString(std::string_view text);

} // namespace WUNSerializer

namespace WUNStringOperation {

/// As FILE.wun.
void Save(const WUNDocument& document, std::filesystem::path file);
/// Gives the text of FILE.txt.
std::string FileLoad(std::filesystem::path file);

} // namespace WUNStringOperation

} // namespace k7n::Pages
