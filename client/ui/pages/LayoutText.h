#pragma once

#include "client/ui/pages/LayoutDocument.h"
#include "engine/core/Strings.h"

#include <cmath>
#include <map>
#include <type_traits>
#include <utility>

/// What an author writes (WUN): the page's version in the first line, then blocks between lines with "##".
/// Each block is a part of the page, made of components, which are lines with "Key: value":
///
///     3
///     ##
///     - Name: Image
///     FileName: top_banner
///     ##
///     - Name: Text
///     Text: [
///     First line
///     Second line]
namespace k7n::Pages {

namespace WUNStringOperation {

/// Without the blanks of any kind at its ends.
std::string_view Trim(std::string_view text);

/// The whole text as a number, with blanks around it or a plus before it.
template <class T>
std::optional<T> ParseNumber(std::string_view text)
{
    text = Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    const auto value = engine::ToNumber<T>(text);
    // No page is that large, and none of its numbers infinite.
    if constexpr (std::is_floating_point_v<T>) {
        if (value && !(std::abs(*value) < 1'000'000))
            return {};
    }
    return value;
}

/// Keys with their values in the order of the keys' first lines.
class Entry
{
public:
    using Pair = std::pair<std::string, std::string>;

    Entry() = default;
    Entry(std::initializer_list<Pair> pairs) : pairs(pairs) {}
    /// A key that is there already keeps its place.
    void Set(std::string_view key, std::string value);
    const std::string* Find(std::string_view key) const;
    const std::vector<Pair>& Pairs() const { return pairs; }

private:
    std::vector<Pair> pairs;
};
using Entries = std::vector<Entry>;

struct MainBlocks
{
    std::optional<std::string> version; ///< None for a text without any line.
    std::vector<std::string> blocks;
};
MainBlocks ExtractMainBlocks(std::string_view text);
/// By the numbers of the blocks; one without entries is missing.
std::map<int, Entries> ExtractSubBlocks(const std::vector<std::string>& blocks,
                                        Mistakes mistakes = Mistakes::Throw);
/// What a text needs beside itself.
Entries AutoAttachTextNode(std::string_view text);
WUNDocument StringConvertToWUN(std::optional<std::string> version, const std::map<int, Entries>& blocks,
                               Mistakes mistakes = Mistakes::Throw);

/// Reads a page.
WUNFile Decrypt(std::string_view text, Mistakes mistakes = Mistakes::Throw);
/// The page's version alone; 0 for an empty text. Throws when the first line is no number.
int GetVersion(std::string_view text);

} // namespace WUNStringOperation

} // namespace k7n::Pages
