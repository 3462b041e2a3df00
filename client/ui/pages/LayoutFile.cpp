/*
 * Turns the text of a stored page into a tree of nodes, and a tree back into text. A `Reader`
 * moves through the text without stepping back and finds the structure by columns: sequences and
 * mappings are handed their own column, and leave content that stands further left to their
 * caller. Its position, line and column are shared by its methods, and a mistake throws a
 * `BadPage` that names the place. The `Writer` descends through a tree in the same manner,
 * appending to one string. The functions at the end join these two to documents and files.
 */
#include "client/ui/pages/LayoutFile.h"

#include <array>
#include <cstdio>
#include <fstream>
#include <iterator>
#include <utility>

namespace k7n::Pages {

namespace {

constexpr int MostLetters = 28'672;
// Each level of nesting is a call within the last, so this also bounds the recursion.
constexpr int MostLevels = 500;

// The order counts: "\r\n" has to be tried before "\r", or it would make two breaks. The last
// entry is only the beginning that U+2028 and U+2029 share.
constexpr std::array<std::string_view, 5> Breaks{"\r\n", "\r", "\n", "\xC2\x85", "\xE2\x80"};

/// How long the line break is with which the text begins; 0 for none.
std::size_t BreakLength(std::string_view text)
{
    for (const std::string_view known : Breaks) {
        if (!text.starts_with(known))
            continue;
        if (known.size() != 2 || known[0] != '\xE2')
            return known.size();
        // Other letters begin with the same two bytes, such as the closing quote E2 80 99, so the
        // third one decides.
        return text.size() > 2 && (text[2] == '\xA8' || text[2] == '\xA9') ? 3 : 0;
    }
    return 0;
}

bool IsBlank(char letter)
{
    return letter == ' ' || letter == '\t';
}

// In UTF-8 the further bytes of a letter look like 10xxxxxx. Counting the others makes "あ" one
// letter, though it has three bytes.
bool StartsLetter(char byte)
{
    return (static_cast<unsigned char>(byte) & 0xC0) != 0x80;
}

// Reading

class Reader
{
public:
    // Keeps a view, so the text must outlive the reader. The nodes copy what they need.
    explicit Reader(std::string_view text) : text(text)
    {
        if (std::ranges::count_if(text, StartsLetter) > MostLetters)
            throw BadPage("ページが長すぎます");
    }

    NodePtr ReadAll()
    {
        SkipToContent();
        if (IsEnd())
            return std::make_shared<MappingNode>();
        // With a parent in column -1, content in column 0 counts as inside.
        NodePtr root = ReadNode(-1);
        SkipToContent();
        // What is left belongs to no node, such as "b: 2" in column 0 below a root that began in
        // column 2.
        if (!IsEnd())
            Fail("解析できるノードタイプがありませんでした");
        return root;
    }

private:
    bool IsEnd() const { return at == text.size(); }
    std::string_view Rest() const { return text.substr(at); }
    // Counted from 0, unlike the place told to authors.
    int Column() const { return place.Column - 1; }

    [[noreturn]] void Fail(std::string_view problem) const
    {
        throw BadPage(std::string(problem) + " (at " + place.ToString() + ")");
    }

    /// Within a line.
    void Advance(std::size_t bytes)
    {
        const auto letters = static_cast<int>(std::ranges::count_if(text.substr(at, bytes), StartsLetter));
        place.Index += letters;
        place.Column += letters;
        at += bytes;
    }

    /// Over blanks and breaks. What begins a line is indented by spaces only.
    void SkipToContent()
    {
        for (;;) {
            while (!IsEnd() && IsBlank(text[at])) {
                // Columns decide what belongs where, and a tab would count as just one. After a
                // dash or a key's colon `isLineStart` is off, and tabs pass as blanks.
                if (text[at] == '\t' && isLineStart)
                    Fail("無効なインデントです");
                Advance(1);
            }
            const std::size_t length = BreakLength(Rest());
            if (length == 0)
                break;
            at += length;
            // "\r\n" is two letters; the other breaks are one, whatever their bytes. `at` has
            // moved already, so the break's first byte lies behind it.
            place.Index += length == 2 && text[at - 2] == '\r' ? 2 : 1;
            ++place.Line;
            place.Column = 1;
            isLineStart = true;
        }
    }

    /// Whether this sign stands here for itself: before a blank, a break or the end.
    bool IsSign(char sign, std::size_t from) const
    {
        if (from >= text.size() || text[from] != sign)
            return false;
        const std::string_view after = text.substr(from + 1);
        return after.empty() || IsBlank(after.front()) || BreakLength(after) > 0;
    }

    /// Where a text that begins here ends.
    std::size_t EndOfText() const
    {
        // Stops at a key's colon, a break or the end of everything; callers learn which by asking
        // for the sign there. Blanks before that point stay in the text.
        std::size_t end = at;
        while (end < text.size() && BreakLength(text.substr(end)) == 0 && !IsSign(':', end))
            ++end;
        return end;
    }

    // Gives each node its places and counts the levels. A throw ends the whole reading, so `level`
    // needn't be restored then. Sequences and mappings have already skipped to the next content
    // when they finish, so their `End` lies there and not right behind their last text.
    template <class T, class F>
    NodePtr Read(F fill)
    {
        const auto node = std::make_shared<T>();
        node->Start = place;
        if (++level > MostLevels)
            Fail("ノードが深すぎます");
        fill(*node);
        --level;
        node->End = place;
        return node;
    }

    /// What stands further to the right than its parent; an empty text when there is nothing.
    NodePtr ReadNode(int parentColumn, bool isValue = false)
    {
        // Taken before the skip, to tell below whether a value stands on its key's line.
        const int line = place.Line;
        SkipToContent();
        const int column = Column();
        const bool isEntry = IsSign('-', at);
        // A key's entries may stand below the key itself.
        const bool isInside = column > parentColumn || (isValue && isEntry && column == parentColumn);
        // Only blanks and breaks have been passed, so the parent goes on with what follows: in
        // "a:" above "b: 1", a is empty and b is the next key. A new `ScalarNode` holds "null" and
        // has to be cleared.
        if (IsEnd() || !isInside)
            return Read<ScalarNode>([](ScalarNode& node) { node.Value.clear(); });
        if (isEntry)
            return ReadSequence(column);
        if (IsSign(':', EndOfText())) {
            // "a: b: c" fails here. "- a: b" doesn't, because an entry of a sequence isn't a
            // value.
            if (isValue && place.Line == line)
                Fail("現在のコンテキストでは Mapping に値を設定できません");
            return ReadMapping(column);
        }
        return ReadText();
    }

    // For keys as well as values. It stops before a colon, which `ReadMapping` checks and takes.
    NodePtr ReadText()
    {
        return Read<ScalarNode>([this](ScalarNode& node) {
            const std::size_t end = EndOfText();
            node.Value = text.substr(at, end - at);
            node.Style = ScalarStyle::Plain;
            isLineStart = false;
            Advance(end - at);
        });
    }

    NodePtr ReadSequence(int column)
    {
        return Read<SequenceNode>([&](SequenceNode& node) {
            while (!IsEnd() && Column() == column && IsSign('-', at)) {
                isLineStart = false;
                Advance(1);
                // In "- a: 1" the dash is in column 0 and the mapping in column 2, so a line with
                // "b: 2" after two spaces continues that mapping.
                node.Add(ReadNode(column));
                SkipToContent();
            }
            // A key in the same column, or anything to the left, ends the sequence and is the
            // caller's. Content further right fits nowhere.
            if (!IsEnd() && Column() > column)
                Fail("シーケンスの解析中に '-' インジケータが見つかりませんでした");
        });
    }

    NodePtr ReadMapping(int column)
    {
        return Read<MappingNode>([&](MappingNode& node) {
            while (!IsEnd() && Column() == column && !IsSign('-', at)) {
                NodePtr key = ReadText();
                // A line without a colon among the keys.
                if (!IsSign(':', at))
                    Fail("キーの後にトークン ':' が見つかりませんでした");
                Advance(1);
                node.Add(std::move(key), ReadNode(column, true));
                SkipToContent();
            }
            // Texts have one line, so an indented second line below "a: x" ends up here.
            if (!IsEnd() && Column() > column)
                Fail("解析できるノードタイプがありませんでした");
        });
    }

    std::string_view text;
    std::size_t at = 0;
    Seek place;
    bool isLineStart = true;
    int level = 0;
};

// Writing

/// The letter after the backslash; 0 for letters that need none.
char EscapeOf(std::string_view letter)
{
    // The zero needs its length, since a view made from a C string would end before it.
    static constexpr std::pair<std::string_view, char> known[] = {
        {{"\0", 1}, '0'}, {"\a", 'a'},       {"\b", 'b'},       {"\t", 't'},           {"\n", 'n'},
        {"\v", 'v'},      {"\f", 'f'},       {"\r", 'r'},       {"\x1B", 'e'},         {"\"", '"'},
        {"\\", '\\'},     {"\xC2\x85", 'N'}, {"\xC2\xA0", '_'}, {"\xE2\x80\xA8", 'L'}, {"\xE2\x80\xA9", 'P'}};
    for (const auto& [text, escape] : known) {
        if (text == letter)
            return escape;
    }
    return 0;
}

// Goes by whole letters, because some escapes stand for letters of two or three bytes. A tab
// becomes \t, the byte 1 becomes \x01, and "あ" stays as it is.
std::string DoubleQuoted(std::string_view text)
{
    std::string quoted = "\"";
    while (!text.empty()) {
        std::size_t length = 1;
        while (length < text.size() && !StartsLetter(text[length]))
            ++length;
        const std::string_view letter = text.substr(0, length);
        std::array<char, 8> number{};
        const auto code = static_cast<unsigned char>(letter.front());
        if (const char escape = EscapeOf(letter))
            quoted += {'\\', escape};
        else if (code < 0x20 || code == 0x7F)
            quoted.append(number.data(), static_cast<std::size_t>(
                                             std::snprintf(number.data(), number.size(), "\\x%02X", code)));
        else
            quoted += letter;
        text.remove_prefix(length);
    }
    return quoted + "\"";
}

// Such texts need double quotes, where they are escaped. Between single ones a break would split
// the line.
bool HasControls(std::string_view text)
{
    for (std::size_t i = 0; i < text.size(); ++i) {
        const auto code = static_cast<unsigned char>(text[i]);
        if (code < 0x20 || code == 0x7F || BreakLength(text.substr(i)) > 0)
            return true;
    }
    return false;
}

/// Whether the reader gets the same text back.
bool IsPlain(std::string_view text, bool isKey)
{
    // Nothing after a colon or a dash is read as an empty text, so a value needs no quotes.
    if (text.empty())
        return !isKey;
    // The reader skips blanks in front, takes "- a" for an entry, and "a: b" or "a:" for a key.
    // "a:b" and "-5" are plain.
    return !IsBlank(text.front()) && !IsBlank(text.back()) && text != "-" && !text.starts_with("- ") &&
           text.find(": ") == std::string_view::npos && text.back() != ':';
}

class Writer
{
public:
    explicit Writer(const EmitterSettings& settings) : step(static_cast<std::size_t>(settings.BestIndent)) {}

    /// The first line goes on where the text stands.
    void Write(const WUNNode& node, std::size_t indent)
    {
        if (const auto* const sequence = dynamic_cast<const SequenceNode*>(&node))
            return WriteAll(sequence->Children(), indent, [&](const NodePtr& entry) {
                // The entry's content begins `step` columns after the dash, and its further lines
                // are indented to match.
                text += "-" + std::string(step - 1, ' ');
                Write(*entry, indent + step);
            });
        if (const auto* const mapping = dynamic_cast<const MappingNode*>(&node))
            return WriteAll(mapping->Children(), indent, [&](const MappingNode::Pair& pair) {
                const auto* const key = dynamic_cast<const ScalarNode*>(pair.first.get());
                if (!key)
                    throw BadPage("a key must be a text");
                text += TextOf(*key, true) + ":";
                WriteValue(*pair.second, indent);
            });
        text += TextOf(dynamic_cast<const ScalarNode&>(node), false) + "\n";
    }

    std::string text;

private:
    // The first child gets no indent, as the caller has already brought the line to that column.
    // Each child closes its own line; where there is none, it is closed here.
    template <class T, class F>
    void WriteAll(const std::vector<T>& children, std::size_t indent, F write)
    {
        bool isFirst = true;
        for (const T& child : children) {
            if (!std::exchange(isFirst, false))
                text += std::string(indent, ' ');
            write(child);
        }
        if (children.empty())
            text += "\n";
    }

    // With a step of 2, a sequence under a key in column 0 gives "Key:" and then "- a"; a mapping
    // gives "Key:" and then "  x: 1". `ReadNode` accepts the first form for values only.
    void WriteValue(const WUNNode& value, std::size_t indent)
    {
        if (dynamic_cast<const ScalarNode*>(&value)) {
            text += ' ';
            return Write(value, indent);
        }
        // Entries stand below their key; the keys of a mapping further to the right.
        const std::size_t inner = dynamic_cast<const SequenceNode*>(&value) ? indent : indent + step;
        text += "\n" + std::string(inner, ' ');
        Write(value, inner);
    }

    static std::string TextOf(const ScalarNode& node, bool isKey)
    {
        const bool isSimple = !HasControls(node.Value);
        const bool wantsQuotes =
            node.Style == ScalarStyle::SingleQuoted || node.Style == ScalarStyle::DoubleQuoted;
        if (isSimple && !wantsQuotes && IsPlain(node.Value, isKey))
            return node.Value;
        // Nothing is escaped between single quotes, so an apostrophe or a control calls for double
        // ones: "a: b" gets single quotes, "it's: b" double.
        const bool canBeSingle = isSimple && node.Value.find('\'') == std::string::npos;
        return canBeSingle && node.Style != ScalarStyle::DoubleQuoted ? "'" + node.Value + "'"
                                                                      : DoubleQuoted(node.Value);
    }

    std::size_t step;
};

} // namespace

EmitterSettings::EmitterSettings(int bestIndent) : BestIndent(bestIndent)
{
    // With less than 2 no blank would follow a dash, and the reader wouldn't take it for a sign.
    if (bestIndent < 2 || bestIndent > 9)
        throw std::out_of_range("BestIndent には 2〜9 の値を設定してください");
}

WUNDocument LoadDocument(std::string_view text)
{
    return {Reader(text).ReadAll()};
}

std::string SaveDocument(const WUNDocument& document, const EmitterSettings& settings)
{
    Writer writer(settings);
    writer.Write(*document.RootNode, 0);
    return std::move(writer.text);
}

// Null when the root is a sequence or a single text. A blank page gives an empty mapping instead.
std::shared_ptr<MappingNode> WUNSerializer::FileLoadToString(std::string_view text)
{
    return std::dynamic_pointer_cast<MappingNode>(LoadDocument(text).RootNode);
}

WUNFile WUNSerializer::LoadString(std::string_view text)
{
    return WUNFile(FileLoadToString(text));
}

void WUNStringOperation::Save(const WUNDocument& document, std::filesystem::path file)
{
    // The ending is appended, not replaced: "a.b" becomes "a.b.wun". Binary keeps the line ends as
    // written.
    std::ofstream stream(file += ".wun", std::ios::binary);
    // Flushing brings out write errors while they can still be thrown. A file that didn't open
    // fails the same test.
    if (!(stream << SaveDocument(document)).flush())
        throw std::runtime_error("can't write " + file.string());
}

std::string WUNStringOperation::FileLoad(std::filesystem::path file)
{
    // Reads a .txt, so not what `Save` has written. An empty file gives an empty string.
    std::ifstream stream(file += ".txt", std::ios::binary);
    if (!stream)
        throw std::runtime_error("can't read " + file.string());
    return {std::istreambuf_iterator<char>(stream), {}};
}

} // namespace k7n::Pages
