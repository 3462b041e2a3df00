/*
 * Turns the plain text of a page into a list of parts, each with its components and the place of
 * the part it lies in. Decrypt cuts the text into blocks at the "##" lines, BlockReader makes
 * entries of keys and values from a block, and ReadComponents finds the reader for an entry by its
 * "Name" in Kinds. ParentInfo carries the open fold and row from one block to the next, so blocks
 * must be handled in order. A mistake in a component is logged and costs that component alone,
 * whereas GetVersion throws to its caller.
 */
#include "client/ui/pages/LayoutDocument.h"

#include "client/frame/UtilText.h"
#include "client/ui/pages/LayoutText.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace k7n::Pages {

using namespace WUNStringOperation;

namespace {

// From the text to its entries

/// A component as it is written: keys with their values, in the order of the keys' first lines.
struct Entry
{
    using Pair = std::pair<std::string, std::string>;
    std::vector<Pair> pairs;

    /// A key that is there already keeps its place.
    void Set(std::string_view key, std::string value)
    {
        // A key written twice keeps its first place but takes the later value.
        const auto found = std::ranges::find(pairs, key, &Pair::first);
        if (found == pairs.end())
            pairs.emplace_back(key, std::move(value));
        else
            found->second = std::move(value);
    }
    // Gives null for a missing key. The pointer leads into `pairs`, so it holds only until the
    // next Set.
    const std::string* Find(std::string_view key) const
    {
        const auto found = std::ranges::find(pairs, key, &Pair::first);
        return found == pairs.end() ? nullptr : &found->second;
    }
};
using Entries = std::vector<Entry>;

/// Those between the lines with "##". Before the first there is only the version.
std::vector<std::string> ExtractMainBlocks(std::string_view text)
{
    // Drops the version line, which GetVersion reads on its own.
    TakeLine(text);
    std::vector<std::string> blocks;
    bool isStarted = false;
    std::string block;
    while (const auto line = TakeLine(text)) {
        if (Trim(*line) != "##") {
            if (isStarted)
                block.append(*line) += '\n';
        } else if (std::exchange(isStarted, true)) {
            // Reached from the second "##" on, because the first one only starts a block. The
            // lines "1", "##", "A", "##", "B" give the blocks "A" and "B".
            blocks.emplace_back(TrimEnd(block));
            block.clear();
        }
    }
    // The last block has no "##" after it. A text without any yields one empty block, which
    // Decrypt drops for having no components.
    blocks.emplace_back(TrimEnd(block));
    return blocks;
}

/// Reads the lines of a block, one after another.
class BlockReader
{
public:
    void Read(std::string_view line)
    {
        // The line goes on to be read as a key, since "- Name: Image" both begins an entry and
        // holds its first pair.
        if (line.starts_with("- "))
            StartEntry();
        // The first colon divides, so a value may contain more of them. A line with a colon counts
        // as a key even while a text in brackets is open, and ends that text.
        if (const std::size_t colon = line.find(':'); colon != line.npos)
            ReadKey(line.substr(0, colon), Trim(line.substr(colon + 1)));
        else if (isOpen)
            Continue(line);
    }

    Entries Finish()
    {
        // No further key or entry comes to close what is open, so a text without its "]" is stored
        // as far as it got.
        StoreIfOpen();
        if (!current.pairs.empty())
            entries.push_back(std::move(current));
        return std::move(entries);
    }

private:
    void StartEntry()
    {
        // Keeps a first "- ", before which nothing was read, from producing an empty entry.
        if (!current.pairs.empty()) {
            StoreIfOpen();
            entries.push_back(std::exchange(current, {}));
        }
        // Without this a stray text could still be filed under a key of the entry before.
        key.reset();
    }
    void ReadKey(std::string_view name, std::string_view value)
    {
        StoreIfOpen();
        name = Trim(name);
        // Removes the dash of "- Name". For a name of nothing but dashes the search finds no
        // place, and the smaller value, the size, empties it.
        name.remove_prefix(std::min(name.find_first_not_of('-'), name.size()));
        key = Trim(name);
        isOpen = value.starts_with('[') || isOpen;
        // A bracket opens a text that may run over several lines. It is gathered in `buffer` and
        // set under the key once it ends.
        if (value.starts_with('['))
            buffer += value.substr(1);
        else
            current.Set(*key, std::string(value));
    }
    void Continue(std::string_view line)
    {
        // Only a "]" at the end of a line closes the text, spaces after it aside. The lines "Text:
        // [", "a" and "b]" give "a" and "b" with a line break between.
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
        // Emptied in the same step, so that the next text starts afresh.
        std::string text = std::exchange(buffer, {});
        if (key)
            current.Set(*key, std::move(text));
        else
            WUNError::CustomLog("a text in brackets belongs to nothing: " + text);
    }

    Entries entries;
    Entry current;
    std::optional<std::string> key;
    bool isOpen = false; ///< A text in brackets goes on.
    std::string buffer;  ///< What there is of it.
    int count = 0;       ///< Its lines so far, without the first.
};

Entries ExtractSubBlocks(std::string_view block)
{
    BlockReader reader;
    for (const std::string_view line : engine::Split(block, "\n")) {
        // Empty lines are left out everywhere, so they don't survive within a text in brackets
        // either.
        if (!line.empty())
            reader.Read(line);
    }
    return reader.Finish();
}

// From the entries to components

/// Reads the values of an entry. What must be there and isn't, or is no number, throws.
class Values
{
public:
    explicit Values(const Entry& entry) : entry(entry) {}

    std::string Text(std::string_view key, std::string otherwise = {}) const
    {
        const std::string* text = entry.Find(key);
        return text ? *text : std::move(otherwise);
    }
    std::string RequiredText(std::string_view key) const
    {
        // Only a missing key throws here; one with an empty value passes.
        if (!entry.Find(key))
            throw BadPage(std::string(key) + " is missing");
        return Text(key);
    }
    template <class T>
    T RequiredNumber(std::string_view key) const
    {
        return ToNumber<T>(key, RequiredText(key));
    }
    template <class T>
    T Number(std::string_view key, T otherwise) const
    {
        // The default is for a missing key. A value that is there but is no number throws, so a
        // typing mistake gets logged instead of passing for the default.
        return entry.Find(key) ? RequiredNumber<T>(key) : otherwise;
    }
    AlignType Align() const
    {
        // More lenient than the other numbers: a missing or unreadable value means centred, and
        // one out of range means the first alignment.
        return ToEnum(ParseNumber<int>(Text("Align")).value_or(static_cast<int>(AlignType::CENTER)),
                      AlignType::RIGHT);
    }

    template <class T>
    static T ToNumber(std::string_view key, std::string_view text)
    {
        const auto value = ParseNumber<T>(text);
        if (!value)
            throw BadPage(std::string(key) + " is no number: " + std::string(text));
        return *value;
    }
    /// A number that isn't among the values stands for the first.
    template <class T>
    static T ToEnum(int value, T last)
    {
        // Counts on values that run from 0 to `last` without gaps. A new value at the end of an
        // enum needs the callers' `last` moved along.
        return value >= 0 && value <= static_cast<int>(last) ? static_cast<T>(value) : T{};
    }

private:
    const Entry& entry;
};

ComponentNodeData ReadButton(const Values& values)
{
    // Only the type is required. An id of -1 means that none was given, and "TRUE" must be written
    // in just these capitals.
    return ComponentNodeDataForButton{
        ._buttonType = Values::ToEnum(values.RequiredNumber<int>("Type"), ButtonType::BANNER),
        ._text = values.Text("Text"),
        ._transitionID = values.Number("TransitionID", -1),
        ._targetID = values.Number("TargetID", -1),
        ._isTransition = values.Text("IsTransition") == "TRUE",
        ._fileName = values.Text("FileName"),
        ._url = values.Text("URL")};
}

ComponentNodeData ReadTable(const Values& values)
{
    ComponentNodeDataForTable table{._align = values.Align()};
    const std::string rows = values.RequiredText("Table");
    // Commas part the rows and bars the cells: "a|b,c|d" is two rows of two cells.
    for (const std::string_view row : engine::Split(rows, ",")) {
        const auto cells = engine::Split(row, "|");
        table._matrixList.emplace_back(cells.begin(), cells.end());
    }
    constexpr std::string_view sizesKey = "OverrideSize";
    const std::string sizes = values.Text(sizesKey);
    // Here the signs change roles: "100,40|80,40" is two sizes, each a width and a height. An
    // empty text is caught first, so that having no sizes isn't taken for a faulty one.
    for (const std::string_view size :
         sizes.empty() ? std::vector<std::string_view>() : engine::Split(sizes, "|")) {
        const auto numbers = engine::Split(size, ",");
        // Numbers after the second are ignored.
        if (numbers.size() < 2)
            throw BadPage("a size has a width and a height, not: " + std::string(size));
        table._overrideSizes.push_back(
            {Values::ToNumber<float>(sizesKey, numbers[0]), Values::ToNumber<float>(sizesKey, numbers[1])});
    }
    return table;
}

struct Kind
{
    std::string_view name;
    ComponentNodeData (*read)(const Values& values);
};
// A new component needs a row here, with its name spelled exactly as pages write it, and a reader
// that returns its data.
constexpr Kind Kinds[] = {
    {"Image",
     [](const Values& values) -> ComponentNodeData {
         return ComponentNodeDataForImage{values.Text("FileName"), values.Align()};
     }},
    {"Button", ReadButton},
    {"Text",
     [](const Values& values) -> ComponentNodeData {
         // A page writes a line break within a value as a backslash and an "n"; here it becomes a
         // real one.
         return ComponentNodeDataForText{Util::ReplaceAll(values.RequiredText("Text"), "\\n", "\n"),
                                         values.Text("Style", "Normal")};
     }},
    {"RichTextAssist",
     [](const Values&) -> ComponentNodeData { return ComponentNodeDataForRichTextAssist{}; }},
    {"HyperLinkAssistant",
     [](const Values& values) -> ComponentNodeData {
         return ComponentNodeDataForHyperLinkAssistant{values.Text("Style")};
     }},
    {"MarkDownText",
     [](const Values& values) -> ComponentNodeData {
         return ComponentNodeDataForMarkDownText{
             Values::ToEnum(values.RequiredNumber<int>("StyleModeID"), StyleMode::Replace)};
     }},
    {"DividingLine",
     [](const Values& values) -> ComponentNodeData {
         return ComponentNodeDataForDividingLine{values.Text("Text")};
     }},
    {"Accordion",
     [](const Values& values) -> ComponentNodeData {
         return ComponentNodeDataForAccordion{values.Text("Text")};
     }},
    {"CardDetail",
     [](const Values& values) -> ComponentNodeData {
         return ComponentNodeDataForCardDetail{
             static_cast<CharacterCardId>(values.RequiredNumber<int>("ID"))};
     }},
    {"Horizontal",
     [](const Values& values) -> ComponentNodeData {
         return ComponentNodeDataForHorizontal{values.Number("Space", -800.0F)};
     }},
    {"Table", ReadTable},
};

/// What a text needs beside itself.
void AutoAttachTextNode(std::string text, std::vector<ComponentNodeData>& components)
{
    // `text` is a copy for a reason: the caller's string lies inside `components`, and adding to
    // the vector may move its elements.
    components.emplace_back(ComponentNodeDataForRichTextAssist{});
    if (text.find("<link=") != text.npos) {
        components.emplace_back(ComponentNodeDataForHyperLinkAssistant{"Link"});
        components.emplace_back(ComponentNodeDataForMarkDownText{StyleMode::Replace});
    }
}

std::vector<ComponentNodeData> ReadComponents(const Entries& entries)
{
    std::vector<ComponentNodeData> components;
    for (const Entry& entry : entries) {
        const Values values(entry);
        // An entry without a name looks for an empty one, finds no kind and is skipped like an
        // unknown one.
        const auto kind = std::ranges::find(Kinds, values.Text("Name"), &Kind::name);
        if (kind == std::end(Kinds))
            continue; // Such as one that only closes a group.
        // Caught for each entry, so the components before and after a faulty one remain.
        try {
            components.push_back(kind->read(values));
        } catch (const BadPage& mistake) {
            WUNError::CustomLog("a mistake in " + std::string(kind->name) + ": " + mistake.what());
        }
    }
    // Decided by the first component alone; a text further back gets no additions.
    if (const auto* text =
            components.empty() ? nullptr : std::get_if<ComponentNodeDataForText>(&components.front()))
        AutoAttachTextNode(text->_text, components);
    return components;
}

// From the parts to the page

/// The fold and the row that are open, by their places; -1 for none. A row may lie in a fold.
struct ParentInfo
{
    int horizontal = -1;
    int accordion = -1;

    // The row comes first because it is the inner one; once it closes, the parts belong to the
    // fold again.
    int Current() const { return horizontal >= 0 ? horizontal : accordion; }
    /// What a part opens and closes.
    void Follow(const Entries& entries, int place)
    {
        for (const Entry& entry : entries) {
            // Goes through all values whatever their key, and in written order, so a later one
            // overrides an earlier one.
            for (const auto& [key, value] : entry.pairs)
                Follow(value, place);
        }
    }

private:
    void Follow(std::string_view value, int place)
    {
        if (value == "Horizontal")
            horizontal = place;
        else if (value == "Accordion")
            accordion = place;
        // Separate from the opening above, because "End" has to close both the row and the fold.
        if (value == "EndHorizontal" || value == "End")
            horizontal = -1;
        if (value == "EndAccordion" || value == "End")
            accordion = -1;
    }
};

} // namespace

WUNFile WUNStringOperation::Decrypt(std::string_view text)
{
    WUNFile page;
    ParentInfo parents;
    for (const std::string& block : ExtractMainBlocks(text)) {
        const Entries entries = ExtractSubBlocks(block);
        // The parent is taken before Follow, or a part that opens a group would lie in itself.
        // With a fold at place 0 and a row at 1, the parents are -1 for the fold, 0 for the row
        // and 1 for the part after it.
        UIListData part{parents.Current(), ReadComponents(entries)};
        const bool isSomething = !part.componentListData.empty();
        // The size is the place that the part is about to get. A part without components gets
        // none, so it can close a group but not open one.
        parents.Follow(entries, isSomething ? static_cast<int>(page.uiListData.size()) : -1);
        if (isSomething)
            page.uiListData.push_back(std::move(part));
    }
    return page;
}

int WUNStringOperation::GetVersion(std::string_view text)
{
    const auto line = TakeLine(text);
    // A text without any line has version 0; a first line that is no number is a mistake and
    // throws.
    if (!line)
        return 0;
    const auto version = ParseNumber<int>(*line);
    if (!version)
        throw BadPage("a page's first line is its version, not: " + std::string(*line));
    return *version;
}

} // namespace k7n::Pages
