/*
 * Reads and writes bundles: a list of names and sizes, followed by all the data. `BundleReader` is
 * a cursor that checks each step against what is left, and the constructor of `Bundle` uses it
 * twice over: first for the whole list, then for the data, which become views into the bundle's
 * own bytes. Reader and writer share `IsPlainPath` and both refuse a name that comes twice, so
 * what one writes passes the other's checks on names. Bad input throws `std::runtime_error` when
 * reading and `std::invalid_argument` when writing.
 */
#include "engine/io/Bundle.h"

#include <algorithm>
#include <cstring>
#include <limits>
#include <set>
#include <stdexcept>

namespace engine {

namespace {

// "K7NB", then for each file the lengths of its name and of its data, both 32 bits with the low byte first,
// and the name; a name without length ends the list. The data follow in the same order.
constexpr std::string_view Mark = "K7NB";
constexpr std::size_t MaxNameLength = 255;

/// Such names are safe to join to a folder.
bool IsPlainPath(std::string_view name)
{
    if (name.empty() || name.size() > MaxNameLength)
        return false;
    // Takes `unsigned char`, as the bytes of UTF-8 letters could be negative as `char` and would
    // then count as control characters.
    if (std::ranges::any_of(name,
                            [](unsigned char c) { return c < ' ' || c == '\\' || c == ':' || c == 0x7f; }))
        return false;
    // The `<=` gives a name that ends in '/' one more, empty part: for "a/", the second round
    // begins at 2, the size, and refuses it.
    for (std::size_t begin = 0; begin <= name.size();) {
        const std::size_t end = std::min(name.find('/', begin), name.size());
        const std::string_view part = name.substr(begin, end - begin);
        if (part.empty() || part == "." || part == "..")
            return false;
        begin = end + 1;
    }
    return true;
}

[[noreturn]] void Refuse(const std::string& reason)
{
    throw std::runtime_error("not a bundle: " + reason);
}

class BundleReader
{
public:
    explicit BundleReader(std::span<const std::uint8_t> rest) : rest(rest) {}

    // Everything is read through here, so no length from the file can lead past its end.
    std::span<const std::uint8_t> Take(std::size_t size)
    {
        if (size > rest.size())
            Refuse("it ends too early");
        const auto taken = rest.first(size);
        rest = rest.subspan(size);
        return taken;
    }
    std::string_view Text(std::size_t size)
    {
        const auto taken = Take(size);
        return {reinterpret_cast<const char*>(taken.data()), taken.size()};
    }
    std::uint32_t Number()
    {
        std::uint32_t number = 0;
        std::memcpy(&number, Take(sizeof number).data(), sizeof number);
        return number;
    }
    bool IsAtEnd() const { return rest.empty(); }

private:
    std::span<const std::uint8_t> rest;
};

} // namespace

std::string_view BundleFile::Stem() const
{
    // Without a '/', `rfind` gives `npos`, and adding 1 wraps to 0: the whole name. "a/b.tar.gz"
    // has the stem "b.tar".
    const std::string_view last = std::string_view(name).substr(name.rfind('/') + 1);
    return last.substr(0, last.rfind('.'));
}

std::string_view BundleFile::Extension() const
{
    const std::string_view last = std::string_view(name).substr(name.rfind('/') + 1);
    const std::size_t dot = last.rfind('.');
    // Needs its own case for a name without a dot: `npos + 1` would be 0 and give the whole name
    // as the extension.
    return dot == std::string_view::npos ? std::string_view() : last.substr(dot + 1);
}

Bundle::Bundle(Bytes from) : bytes(std::move(from))
{
    BundleReader reader(bytes);
    // The size is tested first, so that a file shorter than the mark gets this message and not the
    // one of `Take`.
    if (bytes.size() < Mark.size() || reader.Text(Mark.size()) != Mark)
        Refuse("it starts in another way");
    // The data begin only after the whole list, so the sizes wait here for the second pass.
    std::vector<std::size_t> sizes;
    // These views point into `bytes`, not into `files`, whose strings may move when the vector
    // grows.
    std::set<std::string_view> names;
    while (const std::uint32_t nameLength = reader.Number()) {
        sizes.push_back(reader.Number());
        const std::string_view name = reader.Text(nameLength);
        if (!IsPlainPath(name) || !names.insert(name).second)
            Refuse("a name is no good");
        files.push_back({.name = std::string(name)});
    }
    for (std::size_t i = 0; i < files.size(); ++i)
        files[i].data = reader.Take(sizes[i]);
    if (!reader.IsAtEnd())
        Refuse("it goes on behind its end");
}

const BundleFile* Bundle::Find(std::string_view name) const
{
    const auto found = std::ranges::find(files, name, &BundleFile::name);
    return found == files.end() ? nullptr : &*found;
}

Bytes WriteBundle(std::span<const BundleFile> files)
{
    Bytes bytes(Mark.begin(), Mark.end());
    const auto number = [&](std::size_t value) {
        for (int shift = 0; shift < 32; shift += 8)
            bytes.push_back(static_cast<std::uint8_t>(value >> shift));
    };
    std::set<std::string_view> names;
    for (const BundleFile& file : files) {
        if (!IsPlainPath(file.name) || !names.insert(file.name).second)
            throw std::invalid_argument("no name for a file in a bundle: " + file.name);
        // The length of the name needs no such test: `IsPlainPath` allows 255 at most.
        if (file.data.size() > std::numeric_limits<std::uint32_t>::max())
            throw std::invalid_argument("too large for a bundle: " + file.name);
        number(file.name.size());
        number(file.data.size());
        bytes.insert(bytes.end(), file.name.begin(), file.name.end());
    }
    // Ends the list. No file can be mistaken for it, since empty names are refused above.
    number(0);
    for (const BundleFile& file : files)
        bytes.insert(bytes.end(), file.data.begin(), file.data.end());
    return bytes;
}

} // namespace engine
