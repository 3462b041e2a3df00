/*
 * Reads a folder of `.schema` files into one `Schema`. `Line` cuts a line into words, and the
 * parse functions take them from the left: a line at the margin opens a declaration, an indented
 * one adds to the latest. Names stay plain text until all files are read; then `Resolver` ties
 * them to declarations, so a type may be used before it is declared or from another file. The
 * resolved pointers lead into the declarations' field lists, which must not change afterwards.
 * Mistakes in the text end the run with a `SchemaError` that names file and line.
 */
#include "schema/compiler/Schema.h"

#include <algorithm>
#include <charconv>
#include <fstream>
#include <set>

namespace schema {

namespace {

// A type name that isn't here and takes no types in angle brackets counts as declared, and the
// resolver has to find it.
const std::set<std::string> scalars = {"bool", "u8",  "u32", "i32",    "u64",
                                       "i64",  "f32", "f64", "string", "datetime"};

/// The words and signs of one line, taken from the left.
class Line
{
public:
    const std::string file;
    const int number;
    std::string comment;
    // Only a space counts, not a tab. It decides whether the line opens a declaration or belongs
    // to one.
    bool isIndented = false;

    Line(std::string text, std::string file, int number) : file(std::move(file)), number(number)
    {
        // A sign opens a comment at the start of the line or after a space, so one inside a word
        // stays part of the text.
        for (std::size_t hash = text.find('#'); hash != std::string::npos; hash = text.find('#', hash + 1))
            if (hash == 0 || text[hash - 1] == ' ') {
                // Drops the signs and spaces in front: "## the key" gives "the key". With nothing
                // behind the sign the search returns npos, and `min` turns that into an empty
                // comment instead of an exception.
                comment = text.substr(std::min(text.size(), text.find_first_not_of("# ", hash)));
                text.resize(hash);
                break;
            }
        isIndented = !text.empty() && text[0] == ' ';
        for (std::size_t at = 0; at < text.size();) {
            // A quoted name is one word with its quotes, a run of word characters is one, and any
            // other sign stands alone: `map<u32,TextId>[]` gives eight words. Without a closing
            // quote the word runs to the end of the line, and `Quoted` refuses it later.
            std::size_t end = at + 1;
            if (text[at] == '"')
                end = std::min(text.size(), text.find('"', end)) + 1;
            else if (IsWord(text[at]))
                while (end < text.size() && IsWord(text[end]))
                    ++end;
            // Whitespace separates words and is dropped, including the carriage return that a
            // Windows line ending leaves behind.
            if (!isspace(static_cast<unsigned char>(text[at])))
                words.push_back(text.substr(at, end - at));
            at = end;
        }
    }

    bool AtEnd() const { return next == words.size(); }
    bool Take(std::string_view word)
    {
        // Moves on only when the word matches, so callers can try one alternative after another
        // without losing their place.
        const bool isNext = !AtEnd() && words[next] == word;
        next += isNext;
        return isNext;
    }
    void Expect(std::string_view word)
    {
        if (!Take(word))
            Fail("expected " + std::string(word) + ", found " + Next());
    }
    std::string Word(const char* what)
    {
        // Numbers pass as words too; `Number` builds on that.
        if (AtEnd() || !IsWord(words[next][0]))
            Fail(std::string("expected ") + what + ", found " + Next());
        return words[next++];
    }
    std::string Quoted()
    {
        // The shortest name is one letter between two quotes, so fewer than three characters, and
        // with them an empty name, are refused.
        if (AtEnd() || words[next].size() < 3 || words[next][0] != '"' || words[next].back() != '"')
            Fail("expected a name in quotes, found " + Next());
        const std::string& word = words[next++];
        return word.substr(1, word.size() - 2);
    }
    long long Number()
    {
        const std::string word = Word("a number");
        long long value = 0;
        const char* end = word.data() + word.size();
        // The conversion has to use up the whole word: "-1" passes, while "12a" stops at the
        // letter and fails.
        if (std::from_chars(word.data(), end, value).ptr != end)
            Fail("\"" + word + "\" is not a number");
        return value;
    }
    std::string Rest()
    {
        // Joins the words without the spaces between them, "A | B" becoming "A|B", and leaves the
        // line at its end.
        std::string rest;
        while (!AtEnd())
            rest += words[next++];
        return rest;
    }
    [[noreturn]] void Fail(const std::string& what) const { throw SchemaError(file, number, what); }

private:
    static bool IsWord(char c)
    {
        // The minus keeps "-1" in one piece, the dot does so for "0.5" and dotted names. The cast
        // is needed because `isalnum` is undefined for negative values, which a plain char can
        // have.
        return isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '.' || c == '-';
    }
    std::string Next() const { return AtEnd() ? "the end of the line" : words[next]; }

    std::vector<std::string> words;
    std::size_t next = 0;
};

Type Around(Type::Kind kind, Type inner)
{
    Type type;
    type.kind = kind;
    type.of.push_back(std::move(inner));
    return type;
}

// Reads a name, then types in angle brackets, then suffixes. A `map` without brackets isn't caught
// here: it counts as a declared type, and the resolver looks for one of that name.
Type ParseType(Line& line)
{
    Type type;
    type.name = line.Word("a type");
    if (line.Take("<")) {
        const std::map<std::string, Type::Kind> generics = {
            {"map", Type::Kind::Map}, {"set", Type::Kind::Set}, {"pair", Type::Kind::Pair}};
        if (!generics.contains(type.name))
            line.Fail("\"" + type.name + "\" takes no types: map, set and pair do");
        type.kind = generics.at(type.name);
        // The types inside may be of any form, so this calls itself; their number is checked once
        // the bracket is closed.
        do
            type.of.push_back(ParseType(line));
        while (line.Take(","));
        line.Expect(">");
        if (type.of.size() != (type.kind == Type::Kind::Set ? 1u : 2u))
            line.Fail("a map and a pair take two types, a set takes one");
    } else if (!scalars.contains(type.name)) {
        type.kind = Type::Kind::Declared;
    }
    // Suffixes wrap from left to right: `u32[]?` is an optional list of u32, `u32?[]` a list of
    // optional ones.
    for (;;) {
        if (line.Take("[")) {
            line.Expect("]");
            type = Around(Type::Kind::List, std::move(type));
        } else if (line.Take("?")) {
            type = Around(Type::Kind::Optional, std::move(type));
        } else {
            return type;
        }
    }
}

void ParseHead(Line& line, Declaration& out)
{
    using Kind = Declaration::Kind;
    static const std::map<std::string, Kind> kinds = {{"enum", Kind::Enum},     {"message", Kind::Message},
                                                      {"record", Kind::Record}, {"array", Kind::Array},
                                                      {"union", Kind::Union},   {"database", Kind::Database}};
    const std::string word = line.Word("a declaration");
    if (!kinds.contains(word))
        line.Fail("\"" + word + "\" starts no declaration");
    out.kind = kinds.at(word);
    out.name = line.Word("a name");
    out.file = line.file;
    out.line = line.number;
    // A line such as `enum TextId : u32 names MstText` sets the width and the wanted target;
    // without `names` the resolver looks for a target itself.
    if (out.kind == Kind::Enum) {
        line.Expect(":");
        out.width = line.Word("a width");
        if (out.width != "u8" && out.width != "u32" && out.width != "i32")
            line.Fail("an enumeration is u8, u32 or i32");
        if (line.Take("names"))
            out.targetName = line.Word("a record");
    } else if (out.kind == Kind::Record) {
        out.table = line.Quoted();
    } else if (out.kind == Kind::Array) {
        // One of the two words has to be there, so a missing one is an error and not a silent
        // default.
        out.isValue = line.Take("struct");
        if (!out.isValue)
            line.Expect("class");
    } else if (out.kind == Kind::Message && line.Take(":")) {
        // The fields themselves tell what messages have in common; its name is for the reader.
        do
            line.Word("a name");
        while (line.Take(","));
    }
}

// Returns false without having taken a word when the line is no index, so that `ParseField` can
// read it from the start.
bool ParseIndex(Line& line, Declaration& out)
{
    Index index;
    index.line = line.number;
    const bool isKey = line.Take("key");
    index.isUnique = isKey || line.Take("unique");
    if (!index.isUnique && !line.Take("index"))
        return false;
    // The first index has to be the key and no later one may be: either mistake makes the two
    // sides differ. Code that takes `indexes[0]` as the primary key depends on this.
    if (isKey != out.indexes.empty())
        line.Fail("a record has one key, which stands before its other indexes");
    // Reads at least one name, so a resolved index has a first field. The names are looked up
    // later, since the fields may stand below.
    do
        index.names.push_back(line.Word("a field"));
    while (!line.AtEnd());
    out.indexes.push_back(std::move(index));
    return true;
}

void ParseField(Line& line, Declaration& out, const std::string& comment)
{
    Field field;
    field.line = line.number;
    field.comment = comment;
    if (out.kind == Declaration::Kind::Array || out.kind == Declaration::Kind::Union) {
        field.position = static_cast<int>(line.Number());
        // Positions start at 0 or above and rise strictly; gaps are fine. 0, 1, 5 passes, while a
        // repeated 1 fails.
        if (field.position <= (out.fields.empty() ? -1 : out.fields.back().position))
            line.Fail("positions have to rise");
    }
    field.type = ParseType(line);
    // The order is type, `!`, name, initial value, as in `u8! Level = 3`. Where `IsRecord()` is
    // false a field has no name, and the line ends after its type.
    if (out.IsRecord()) {
        field.neverNone = line.Take("!");
        field.name = line.Word("a name");
        if (line.Take("="))
            field.initial = line.Rest();
    }
    out.fields.push_back(std::move(field));
}

// A member of an enumeration needs its value written out. In a record the line is tried as an
// index first, so `key`, `unique` and `index` can't open a field there.
void ParseBody(Line& line, Declaration& out, const std::string& comment)
{
    if (out.kind == Declaration::Kind::Enum) {
        Member member;
        member.name = line.Word("a member");
        line.Expect("=");
        member.value = line.Number();
        member.comment = comment;
        out.members.push_back(std::move(member));
    } else if (out.kind != Declaration::Kind::Record || !ParseIndex(line, out)) {
        ParseField(line, out, comment);
    }
}

void ParseFile(std::istream& in, const std::string& name, File& out)
{
    std::string text;
    std::string comment;
    for (int number = 1; std::getline(in, text); ++number) {
        Line line(text, name, number);
        if (line.AtEnd()) {
            // A comment belongs to what stands right below it; an empty line cuts it loose.
            if (line.comment.empty())
                comment.clear();
            else
                comment += (comment.empty() ? "" : " ") + line.comment;
            continue;
        }
        // A comment on the line itself replaces the one gathered above it.
        if (!line.comment.empty())
            comment = line.comment;
        if (!line.isIndented) {
            // Each declaration lives on the heap, so the pointers that the resolver hands out stay
            // valid while the lists around it grow or move.
            auto declaration = std::make_unique<Declaration>();
            declaration->comment = comment;
            ParseHead(line, *declaration);
            out.declarations.push_back(std::move(declaration));
        } else if (out.declarations.empty()) {
            line.Fail("a field without a type around it");
        } else {
            ParseBody(line, *out.declarations.back(), comment);
        }
        // The parse functions stop where their own grammar ends; leftover words are caught here
        // for all of them.
        if (!line.AtEnd())
            line.Fail("\"" + line.Rest() + "\" is too much here");
        // Keeps a comment from passing on to the next declaration or field.
        comment.clear();
    }
}

/// Gives names their meaning.
class Resolver
{
public:
    explicit Resolver(Schema& schema) : schema(schema) {}

    // The passes can't be swapped or merged: types are looked up once all names are known, the
    // checks read the types found, and targets need the resolved keys of all records.
    void Run()
    {
        ForEach([&](Declaration& declaration) {
            // Names are shared by all files, so the same name in two of them is an error.
            // `emplace` keeps the first declaration, which the message then points to.
            if (!schema.names.emplace(declaration.name, &declaration).second)
                throw SchemaError(declaration.file, declaration.line,
                                  declaration.name + " is declared already, in " +
                                      schema.names.at(declaration.name)->file);
            if (declaration.kind == Declaration::Kind::Database)
                schema.database = &declaration;
        });
        ForEach([&](Declaration& declaration) {
            for (Field& field : declaration.fields)
                Resolve(field.type, declaration, field.line);
            for (Index& index : declaration.indexes)
                Resolve(index, declaration);
        });
        ForEach([&](Declaration& declaration) { Check(declaration); });
        ForEach([&](Declaration& declaration) {
            if (declaration.kind == Declaration::Kind::Enum)
                FindTarget(declaration);
        });
    }

private:
    template <class F>
    void ForEach(F action)
    {
        for (File& file : schema.files)
            for (auto& declaration : file.declarations)
                action(*declaration);
    }

    void Resolve(Type& type, const Declaration& in, int line)
    {
        // Goes down to the innermost types. In a list of TextId the declaration is set on the
        // element, while the list itself has none.
        for (Type& inner : type.of)
            Resolve(inner, in, line);
        if (type.kind != Type::Kind::Declared)
            return;
        const auto found = schema.names.find(type.name);
        if (found == schema.names.end())
            throw SchemaError(in.file, line, "there is no type " + type.name);
        type.declaration = found->second;
    }

    /// What would otherwise fail in the C++, or go unnoticed.
    void Check(const Declaration& declaration) const
    {
        std::set<std::string> names;
        for (const Field& field : declaration.fields) {
            if (declaration.IsRecord() && !names.insert(field.name).second)
                throw SchemaError(declaration.file, field.line,
                                  declaration.name + " has two fields " + field.name);
            const Declaration* type = field.type.declaration;
            // Looks only at fields whose own type is declared; the initial value of a number or a
            // list isn't checked here. A declaration without members accepts no initial value at
            // all.
            if (!field.initial.empty() && type && !HasMember(*type, field.initial))
                throw SchemaError(declaration.file, field.line,
                                  type->name + " has no member " + field.initial);
        }
        if (declaration.kind != Declaration::Kind::Record)
            return;
        // The table emitter takes the first index without asking, so a record without a key has to
        // stop here.
        if (declaration.indexes.empty())
            throw SchemaError(declaration.file, declaration.line, declaration.name + " has no key");
        // Once the schema has a database, a record left out of it would get a table class that no
        // accessor reaches. Without a database there is nothing to compare.
        if (schema.database && std::ranges::none_of(schema.database->fields, [&](const Field& field) {
                return field.type.declaration == &declaration;
            }))
            throw SchemaError(declaration.file, declaration.line,
                              declaration.name + " is missing from " + schema.database->name);
    }
    static bool HasMember(const Declaration& type, const std::string& name)
    {
        return std::ranges::any_of(type.members, [&](const Member& member) { return member.name == name; });
    }

    void Resolve(Index& index, const Declaration& record)
    {
        for (const std::string& name : index.names) {
            const auto field = std::find_if(record.fields.begin(), record.fields.end(),
                                            [&](const Field& f) { return f.name == name; });
            if (field == record.fields.end())
                throw SchemaError(record.file, index.line, record.name + " has no field " + name);
            // Keeps the order in which the index names its fields, which becomes the order of the
            // key's parts. The pointer leads into `record.fields`.
            index.fields.push_back(&*field);
        }
    }

    /// An id names the record whose key it starts: of several the one that bears its name, else the one
    /// of which it is the whole key. Where that leaves a choice, it names nothing.
    void FindTarget(Declaration& id)
    {
        if (id.targetName == "nothing" || !id.name.ends_with("Id"))
            return;
        // TextId looks for MstText, unless `names` gives another record.
        const std::string wanted =
            id.targetName.empty() ? "Mst" + id.name.substr(0, id.name.size() - 2) : id.targetName;
        std::vector<const Declaration*> whole;
        std::vector<const Declaration*> leading;
        ForEach([&](const Declaration& record) {
            // The first field of the key has to be of this type itself; a list of it has no
            // declaration and doesn't match.
            if (record.kind != Declaration::Kind::Record || record.indexes.empty() ||
                record.indexes[0].fields[0]->type.declaration != &id)
                return;
            if (record.name == wanted)
                id.target = &record;
            (record.indexes[0].fields.size() == 1 ? whole : leading).push_back(&record);
        });
        // A record asked for with `names` must exist, while a name that was merely derived may be
        // missing.
        if (!id.target && !id.targetName.empty())
            throw SchemaError(id.file, id.line,
                              "no record " + wanted + " has a key that starts with " + id.name);
        // Records whose whole key is this id go before those where it just comes first. One of the
        // former and three of the latter give the one; two of the former give no target.
        const auto& candidates = whole.empty() ? leading : whole;
        if (!id.target && candidates.size() == 1)
            id.target = candidates[0];
    }

    Schema& schema;
};

} // namespace

Schema ReadSchema(const std::filesystem::path& folder)
{
    std::vector<std::filesystem::path> paths;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".schema")
            paths.push_back(entry.path().lexically_relative(folder));
    // The order in which a folder is walked isn't specified, so sorting makes the order of files
    // and output the same on each run.
    std::sort(paths.begin(), paths.end());

    Schema schema;
    for (const auto& path : paths) {
        std::ifstream in(folder / path);
        if (!in)
            throw std::runtime_error("can't read " + (folder / path).string());
        // This reference holds until the next `emplace_back`, which may move the files.
        File& file = schema.files.emplace_back();
        // "ui/Shop.schema" becomes "ui/Shop", to which the emitters add the ending they need.
        file.path = path.parent_path() / path.stem();
        ParseFile(in, (folder.filename() / path).string(), file);
    }
    // Runs once, after the last file, because names may refer to any of them.
    Resolver(schema).Run();
    return schema;
}

} // namespace schema
