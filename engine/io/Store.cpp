#include "engine/io/Store.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/io/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zlib.h>

#include <cassert>
#include <cerrno>
#include <charconv>
#include <cstring>
#include <map>
#include <optional>
#include <set>
#include <variant>

namespace engine {

namespace fs = std::filesystem;

namespace {

Store* current = nullptr;

using Value = std::variant<int, float, std::string>;

// The file is a journal of lines, each one change: a checksum of what follows, the kind (i, f, t; "-" for
// deleted), the key, a tab, the value. A later line wins, and an empty line ends each flush. A second one
// follows, so that nothing is lost with the file's last byte. A flush appends what has changed in one write,
// so a kill can only cut off the last one, and damage costs no more than the lines that it hits.

constexpr std::size_t ChecksumLength = 8;
constexpr std::string_view EndOfFlush = "\n\n";

std::string Checksum(std::string_view text)
{
    const auto sum = crc32(0, reinterpret_cast<const Bytef*>(text.data()), static_cast<uInt>(text.size()));
    char hex[ChecksumLength + 1];
    std::snprintf(hex, sizeof(hex), "%08lx", sum);
    return hex;
}

void AppendEscaped(std::string& line, std::string_view text)
{
    for (const char c : text) {
        switch (c) {
        case '\\':
            line += "\\\\";
            break;
        case '\n':
            line += "\\n";
            break;
        case '\t':
            line += "\\t";
            break;
        default:
            line += c;
        }
    }
}

std::string Unescape(std::string_view text)
{
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '\\' || i + 1 == text.size())
            plain += text[i];
        else if (const char c = text[++i]; c == 'n')
            plain += '\n';
        else
            plain += c == 't' ? '\t' : c;
    }
    return plain;
}

std::string Line(std::string_view key, const Value* value)
{
    std::string line(1, value ? "ift"[value->index()] : '-');
    AppendEscaped(line, key);
    line += '\t';
    if (value && std::holds_alternative<std::string>(*value)) {
        AppendEscaped(line, std::get<std::string>(*value));
    } else if (value) {
        char digits[32];
        const auto write = [&](auto number) { return std::to_chars(digits, std::end(digits), number).ptr; };
        const int* integer = std::get_if<int>(value);
        line.append(digits, integer ? write(*integer) : write(std::get<float>(*value)));
    }
    return Checksum(line) + line + "\n";
}

} // namespace

struct Store::Impl
{
    fs::path file;
    std::map<std::string, Value, std::less<>> values;
    std::set<std::string, std::less<>> changed;
    std::size_t fileSize = 0;
    std::size_t compactSize = 0; ///< What the file measured when each key stood in it once.
    bool mustRewrite = true;     ///< It isn't there, or ends in half a line.

    bool ReadLine(std::string_view line);
    void Load();
    void Rewrite();
    void Append(std::string_view lines);

    template <class T>
    void Set(std::string_view key, T value)
    {
        const auto found = values.find(key);
        if (found == values.end())
            values.emplace(key, std::move(value));
        else if (found->second == Value(value))
            return;
        else
            found->second = std::move(value);
        changed.emplace(key);
    }
    template <class T>
    const T* Get(std::string_view key) const
    {
        const auto found = values.find(key);
        return found == values.end() ? nullptr : std::get_if<T>(&found->second);
    }
};

bool Store::Impl::ReadLine(std::string_view line)
{
    const auto tab = line.find('\t');
    if (tab == std::string_view::npos || tab <= ChecksumLength ||
        line.substr(0, ChecksumLength) != Checksum(line.substr(ChecksumLength)))
        return false;
    const char kind = line[ChecksumLength];
    std::string key = Unescape(line.substr(ChecksumLength + 1, tab - ChecksumLength - 1));
    const std::string_view text = line.substr(tab + 1);
    std::optional<Value> value;
    if (kind == '-')
        return values.erase(key), true;
    if (kind == 'i')
        value = ToNumber<int>(text);
    else if (kind == 'f')
        value = ToNumber<float>(text);
    else if (kind == 't')
        value = Unescape(text);
    if (!value)
        return false;
    values.insert_or_assign(std::move(key), std::move(*value));
    return true;
}

void Store::Impl::Load()
{
    if (!fs::exists(file))
        return Rewrite();
    const std::string content = ReadTextFile(file);
    // What follows the last empty line is a flush that was killed: it never happened.
    int damaged = 0;
    for (const std::string_view line :
         Words(std::string_view(content).substr(0, content.rfind("\n\n")), "\n"))
        damaged += ReadLine(line) ? 0 : 1;
    try {
        if (damaged > 0) {
            fs::path aside = file;
            aside += ".damaged";
            WriteFile(aside, content, FileAccess::OwnerOnly);
            LogWarning("the settings in " + file.string() + " are damaged: " + std::to_string(damaged) +
                       " lines are lost; the old file is kept as " + aside.string());
        }
        Rewrite();
    } catch (const std::exception& e) {
        // They have been read: a full disk must not keep the player out.
        LogWarning(std::string("the settings can't be written at present: ") + e.what());
    }
}

void Store::Impl::Rewrite()
{
    std::string content = "\n";
    for (const auto& [key, value] : values)
        content += Line(key, &value);
    content += EndOfFlush;
    WriteFile(file, content, FileAccess::OwnerOnly);
    fileSize = compactSize = content.size();
    mustRewrite = false;
    changed.clear();
}

void Store::Impl::Append(std::string_view lines)
{
    const int descriptor = ::open(file.c_str(), O_WRONLY | O_APPEND | O_CLOEXEC);
    const auto written = descriptor < 0 ? -1 : ::write(descriptor, lines.data(), lines.size());
    const int error = errno;
    if (descriptor >= 0)
        ::close(descriptor);
    if (written == static_cast<ssize_t>(lines.size())) {
        fileSize += lines.size();
        changed.clear();
        return;
    }
    // The file is gone, or the disk took half a line: the whole anew, or an error that says why not.
    mustRewrite = true;
    LogWarning("the settings are written anew: " +
               std::string(written < 0 ? std::strerror(error) : "disk full"));
    Rewrite();
}

Store::Store(fs::path file) : impl(std::make_unique<Impl>())
{
    assert(!current);
    impl->file = std::move(file);
    impl->Load();
    current = this;
}

Store::~Store()
{
    current = nullptr;
    try {
        Flush();
    } catch (const std::exception& e) {
        LogError(std::string("the settings are not saved: ") + e.what());
    }
}

Store& Store::Get()
{
    assert(current);
    return *current;
}

bool Store::Has(std::string_view key) const
{
    return impl->values.find(key) != impl->values.end();
}

int Store::GetInt(std::string_view key, int fallback) const
{
    const int* value = impl->Get<int>(key);
    return value ? *value : fallback;
}

float Store::GetFloat(std::string_view key, float fallback) const
{
    const float* value = impl->Get<float>(key);
    return value ? *value : fallback;
}

std::string Store::GetText(std::string_view key, std::string_view fallback) const
{
    const std::string* value = impl->Get<std::string>(key);
    return value ? *value : std::string(fallback);
}

void Store::SetInt(std::string_view key, int value)
{
    impl->Set(key, value);
}

void Store::SetFloat(std::string_view key, float value)
{
    impl->Set(key, value);
}

void Store::SetText(std::string_view key, std::string_view value)
{
    impl->Set(key, std::string(value));
}

void Store::Delete(std::string_view key)
{
    const auto found = impl->values.find(key);
    if (found == impl->values.end())
        return;
    impl->changed.insert(found->first);
    impl->values.erase(found);
}

void Store::DeleteAll()
{
    while (!impl->values.empty())
        Delete(impl->values.begin()->first);
}

void Store::Flush()
{
    if (impl->changed.empty())
        return;
    std::string lines;
    for (const std::string& key : impl->changed) {
        const auto found = impl->values.find(key);
        lines += Line(key, found == impl->values.end() ? nullptr : &found->second);
    }
    lines += EndOfFlush;
    // Old values pile up; past a few times the size that is needed, the file is made anew.
    if (impl->mustRewrite || impl->fileSize + lines.size() > 4 * impl->compactSize + (64U << 10))
        impl->Rewrite();
    else
        impl->Append(lines);
}

} // namespace engine
