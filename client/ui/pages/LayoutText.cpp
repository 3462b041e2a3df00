#include "client/ui/pages/LayoutText.h"

#include "engine/math/Random.h"
#include "engine/text/Utf.h"

#include <algorithm>

namespace k7n::Pages {

namespace {

bool IsWhite(char32_t c)
{
    return (c >= 9 && c <= 13) || c == ' ' || c == 0x85 || c == 0xA0 || c == 0x1680 ||
           (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F ||
           c == 0x3000;
}

std::string_view TrimStart(std::string_view text)
{
    while (!text.empty()) {
        std::string_view rest = text;
        if (!IsWhite(engine::TakeCharacter(rest)))
            break;
        text = rest;
    }
    return text;
}

std::string_view TrimEnd(std::string_view text)
{
    while (!text.empty()) {
        std::size_t last = text.size() - 1;
        while (last > 0 && (text[last] & 0xC0) == 0x80)
            --last;
        std::string_view character = text.substr(last);
        if (!IsWhite(engine::TakeCharacter(character)) || !character.empty())
            break;
        text = text.substr(0, last);
    }
    return text;
}

/// The next line, without its end; none after the last.
std::optional<std::string_view> TakeLine(std::string_view& text)
{
    if (text.empty())
        return {};
    const std::size_t end = std::min(text.find_first_of("\r\n"), text.size());
    const std::string_view line = text.substr(0, end);
    text.remove_prefix(end);
    if (text.starts_with("\r\n"))
        text.remove_prefix(2);
    else if (!text.empty())
        text.remove_prefix(1);
    return line;
}

} // namespace

namespace WUNStringOperation {

std::string_view Trim(std::string_view text)
{
    return TrimEnd(TrimStart(text));
}

void Entry::Set(std::string_view key, std::string value)
{
    const auto found = std::ranges::find(pairs, key, &Pair::first);
    if (found == pairs.end())
        pairs.emplace_back(key, std::move(value));
    else
        found->second = std::move(value);
}

const std::string* Entry::Find(std::string_view key) const
{
    const auto found = std::ranges::find(pairs, key, &Pair::first);
    return found == pairs.end() ? nullptr : &found->second;
}

MainBlocks ExtractMainBlocks(std::string_view text)
{
    MainBlocks result;
    if (const auto version = TakeLine(text))
        result.version = *version;
    bool isStarted = false;
    std::string block;
    while (const auto line = TakeLine(text)) {
        if (Trim(*line) != "##") {
            if (isStarted)
                block.append(*line) += '\n';
        } else if (std::exchange(isStarted, true)) {
            result.blocks.emplace_back(TrimEnd(block));
            block.clear();
        }
    }
    if (!block.empty())
        result.blocks.emplace_back(TrimEnd(block));
    return result;
}

namespace {

/// Reads the lines of a block, one after another.
class BlockReader
{
public:
    explicit BlockReader(Mistakes mistakes) : mistakes(mistakes) {}

    void Read(std::string_view line)
    {
        if (line.starts_with("- "))
            StartEntry();
        if (const std::size_t colon = line.find(':'); colon != line.npos)
            ReadKey(line.substr(0, colon), Trim(line.substr(colon + 1)));
        else if (isOpen)
            Continue(line);
    }

    Entries Finish()
    {
        StoreIfOpen();
        if (!current.Pairs().empty())
            entries.push_back(std::move(current));
        if (!entries.empty() && entries[0].Pairs()[0].second == "Text")
            AttachToText();
        return std::move(entries);
    }

private:
    void StartEntry()
    {
        if (!current.Pairs().empty()) {
            StoreIfOpen();
            entries.push_back(std::exchange(current, {}));
        }
        key.reset();
    }
    void ReadKey(std::string_view name, std::string_view value)
    {
        StoreIfOpen();
        name = Trim(name);
        name.remove_prefix(std::min(name.find_first_not_of('-'), name.size()));
        key = Trim(name);
        isOpen = value.starts_with('[') || isOpen;
        if (value.starts_with('['))
            buffer += value.substr(1);
        else
            current.Set(*key, std::string(value));
    }
    void Continue(std::string_view line)
    {
        if (!TrimEnd(line).ends_with(']')) {
            buffer.append(line) += '\n';
            ++count;
            return;
        }
        const std::string_view text = TrimEnd(line);
        buffer.append(count == 0 ? "\n" : "").append(text.substr(0, text.size() - 1));
        count = 0;
        Store();
    }
    void StoreIfOpen()
    {
        if (key && isOpen)
            Store();
    }
    void Store()
    {
        isOpen = false;
        std::string text = std::exchange(buffer, {});
        if (key)
            current.Set(*key, std::move(text));
        else
            Fail("a text in brackets belongs to nothing");
    }
    void AttachToText()
    {
        if (const std::string* const text = entries[0].Find("Text"))
            std::ranges::copy(AutoAttachTextNode(*text), std::back_inserter(entries));
        else
            Fail("a text without Text");
    }
    void Fail(const char* what) const
    {
        const BadPage mistake(what);
        if (mistakes == Mistakes::Throw)
            throw mistake;
        LogMistake(mistake);
    }

    Mistakes mistakes;
    Entries entries;
    Entry current;
    std::optional<std::string> key;
    bool isOpen = false; ///< A text in brackets goes on.
    std::string buffer;  ///< What there is of it.
    int count = 0;       ///< Its lines so far, without the first.
};

} // namespace

std::map<int, Entries> ExtractSubBlocks(const std::vector<std::string>& blocks, Mistakes mistakes)
{
    std::map<int, Entries> result;
    for (int number = 0; const std::string& block : blocks) {
        BlockReader reader(mistakes);
        for (const std::string_view line : engine::Split(block, "\n")) {
            if (!line.empty())
                reader.Read(line);
        }
        if (Entries entries = reader.Finish(); !entries.empty())
            result.emplace(number, std::move(entries));
        ++number;
    }
    return result;
}

Entries AutoAttachTextNode(std::string_view text)
{
    Entries entries{{{"Name", "RichTextAssist"}}};
    if (text.find("<link=") != text.npos) {
        entries.push_back({{"Name", "HyperLinkAssistant"}, {"Style", "Link"}});
        entries.push_back({{"Name", "MarkDownText"}, {"StyleModeID", "2"}});
    }
    return entries;
}

namespace {

/// 32 hexadecimal digits, never the same twice.
std::string NewInstanceId()
{
    std::string id;
    for (int i = 0; i < 32; ++i)
        id += engine::Random::Common().OneOf(std::string_view("0123456789abcdef"));
    return id;
}

/// The group that later blocks belong to.
struct ParentInfo
{
    bool isParentProcess = false;
    std::string parentInstanceId = "0";
};

struct Parents
{
    ParentInfo horizontal;
    ParentInfo accordion;

    const std::string& Current() const
    {
        return horizontal.isParentProcess ? horizontal.parentInstanceId : accordion.parentInstanceId;
    }
    /// What a value opens and closes. Gives whether it is part of the page.
    bool Follow(std::string_view value, const std::string& id)
    {
        if (value == "Horizontal")
            horizontal = {true, id};
        else if (value == "Accordion")
            accordion = {true, id};
        if (value == "EndHorizontal" || value == "End")
            horizontal = {};
        if (value == "EndAccordion" || value == "End")
            accordion = {};
        return value != "EndHorizontal" && value != "EndAccordion";
    }
};

NodePtr MakeElement(const Entries& entries, const std::string& kind, Parents& parents)
{
    const std::string id = NewInstanceId();
    const auto info = std::make_shared<MappingNode>();
    info->Add("InstanceId", id);
    info->Add("ParentInstanceID", parents.Current());
    info->Add("ObjectID", std::to_string(static_cast<int>(WUNConverter::StringConvertToObjectIdType(kind))));

    const auto components = std::make_shared<SequenceNode>();
    for (const Entry& entry : entries) {
        const auto component = std::make_shared<MappingNode>();
        for (const auto& [key, value] : entry.Pairs()) {
            if (parents.Follow(value, id))
                component->Add(key, value);
        }
        if (!component->Children().empty())
            components->Add(component);
    }
    const auto ui = std::make_shared<MappingNode>();
    ui->Add("SystemInfo", info);
    ui->Add("Components", components);
    const auto element = std::make_shared<MappingNode>();
    element->Add("UI", ui);
    return element;
}

} // namespace

WUNDocument StringConvertToWUN(std::optional<std::string> version, const std::map<int, Entries>& blocks,
                               Mistakes mistakes)
{
    const bool isStrict = mistakes == Mistakes::Throw;
    Parents parents;
    const auto list = std::make_shared<SequenceNode>();
    for (int expected = 0; const auto& [number, entries] : blocks) {
        const std::string* const name = entries[0].Find("Name");
        if (isStrict && number != expected)
            throw BadPage("block " + std::to_string(expected) + " is empty");
        if (isStrict && !name)
            throw BadPage("block " + std::to_string(number) + " has no Name");
        list->Add(MakeElement(entries, name ? *name : std::string(), parents));
        ++expected;
    }
    const auto root = std::make_shared<MappingNode>();
    root->Add("Version", std::make_shared<ScalarNode>(std::move(version)));
    root->Add("UIList", list);
    return {root};
}

WUNFile Decrypt(std::string_view text, Mistakes mistakes)
{
    MainBlocks main = ExtractMainBlocks(text);
    const auto blocks = ExtractSubBlocks(main.blocks, mistakes);
    return WUNFile(StringConvertToWUN(std::move(main.version), blocks, mistakes).RootNode, mistakes);
}

int GetVersion(std::string_view text)
{
    const auto line = TakeLine(text);
    if (!line)
        return 0;
    const auto version = ParseNumber<int>(*line);
    if (!version)
        throw BadPage("a page's first line is its version, not: " + std::string(*line));
    return *version;
}

} // namespace WUNStringOperation

} // namespace k7n::Pages
