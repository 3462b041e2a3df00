/*
 * Turns a folder of text files into a checked database. Each file is matched to a table by its
 * name, split into tokens and read record by record into cells, with columns, defaults and
 * formulas filling in what a record leaves out. The collected cells are then encoded, read back
 * through each table's own reader and checked for validity and for references between tables.
 * Mistakes from all these stages gather in one list, which is thrown as a single error at the end.
 */
#include "tools/masterdata/MasterText.h"

#include "engine/codec/Reader.h"
#include "engine/codec/Writer.h"
#include "engine/io/Files.h"
#include "schema/master/Database.h"
#include "tools/masterdata/Cells.h"
#include "tools/masterdata/Formulas.h"

#include <algorithm>
#include <map>
#include <set>

namespace k7n {

namespace {

/// The fields that a record's text gives, or that have a default; the rest stays as the record type has it.
using Cells = std::map<int, Cell>;

struct TextRecord
{
    Cells cells;
    std::string place; ///< "MstMusic.txt:12"
};

/// What the lines `columns` and `default` say.
struct Layout
{
    std::vector<int> columns;
    Cells defaults;
    /// Defaults that build on a record's other values: `Name=...`, to be filled in.
    std::map<int, std::vector<Token>> formulas;
};

struct TextTable
{
    const MetaTable* meta;
    std::vector<TextRecord> records;
    Layout layout; ///< At the end of the table's main file; the others start with it.
};

using Mistakes = std::vector<std::string>;

std::string Joined(const Mistakes& mistakes)
{
    std::string text;
    for (const std::string& mistake : mistakes)
        text += (text.empty() ? "" : "\n") + mistake;
    return text;
}

/// "MstText.txt", not "MstText.home.txt".
bool IsMain(const std::filesystem::path& file)
{
    // stem() drops only the last extension, so a second dot in the name is what marks a file as an
    // additional one.
    return !file.stem().has_extension();
}

/// Reads one file into its table.
class FileReader
{
public:
    // The layout is a copy: a file starts with what the table's main file left, and its own
    // changes stay its own unless Read stores them back.
    FileReader(std::string name, TextTable& table, Mistakes& mistakes)
        : name(std::move(name)), table(table), mistakes(mistakes), layout(table.layout)
    {
    }

    void Read(const std::string& text)
    {
        std::vector<TextMistake> broken;
        const std::vector<Token> tokens = Tokenize(text, broken);
        for (const TextMistake& mistake : broken)
            mistakes.push_back(Place(mistake.line) + ": " + mistake.what);
        for (auto start = tokens.begin(); start != tokens.end();) {
            // The search starts behind the first token, which usually starts a record itself and
            // would otherwise give an empty range.
            const auto end =
                std::find_if(start + 1, tokens.end(), [](const Token& t) { return t.startsRecord; });
            rest = {start, end};
            try {
                ReadLine();
            } catch (const std::runtime_error& error) {
                // `rest` shrinks as cells are read, so its first token is where reading stopped.
                // When nothing is left, the record's last token gives the line.
                mistakes.push_back(Place(rest.empty() ? (end - 1)->line : rest[0].line) + ": " +
                                   error.what());
            }
            start = end;
        }
        // Additional files build on this layout, so the main file has to be read before them;
        // ReadMasterText sorts the paths that way.
        if (IsMain(name))
            table.layout = layout;
    }

private:
    std::string Place(int line) const { return name + ":" + std::to_string(line); }

    void ReadLine()
    {
        // Only a bare word can be a keyword: a record whose first value is the quoted text
        // "default" is still read as a record.
        const std::string word = rest[0].kind == Token::Kind::Word ? rest[0].text : "";
        if (word == "columns") {
            // A new `columns` line replaces the earlier order as a whole, while `default` lines
            // add up field by field.
            layout.columns.clear();
            for (rest = rest.subspan(1); !rest.empty(); rest = rest.subspan(1))
                layout.columns.push_back(PropertyOf(rest[0].text));
        } else if (word == "default") {
            rest = rest.subspan(1);
            ReadDefaults();
        } else if (word == "each") {
            // Kept in a member because `rest` points into it, and Read still looks at `rest` for
            // the line after an exception has left this method. The first combination that fails
            // ends the loop, so one faulty `each` line gives one mistake and not one for each
            // number.
            repeated = Repeat(rest.subspan(1));
            for (const std::vector<Token>& record : repeated) {
                rest = record;
                ReadRecord();
            }
        } else {
            ReadRecord();
        }
    }

    void ReadRecord()
    {
        // Starts from a copy of the plain defaults, which the record's own cells then overwrite.
        // The place is taken now, as ReadCells uses up `rest`.
        TextRecord record{layout.defaults, Place(rest[0].line)};
        ReadCells(record.cells, layout.columns);
        // Formulas see the record's own cells and the plain defaults. The values are collected
        // once, before the loop below, so a formula doesn't see what another formula gave.
        Values values;
        if (!layout.formulas.empty())
            for (const auto& [property, cell] : record.cells)
                values[Property(property).name] = cell.text;
        for (const auto& [property, formula] : layout.formulas) {
            if (!record.cells.contains(property)) {
                // A member, like `repeated`, so that `rest` stays valid when an exception passes
                // through to Read.
                filled = Fill(formula, values);
                rest = filled;
                // The stored formula still begins with `Name=`, so no column order is needed to
                // place it.
                ReadCells(record.cells, {});
            }
        }
        table.records.push_back(std::move(record));
    }

    void ReadDefaults()
    {
        while (!rest.empty()) {
            // A default reaches to the name of the next one.
            std::size_t length = 1;
            // Looks one token ahead for `=`, so that a value of several tokens stays with its
            // name. In `Type=1 Name=a` the length stops at 3, because the token at index 4 is the
            // second `=`; `Name` then begins the next default.
            while (length < rest.size() && (length + 1 >= rest.size() || !rest[length + 1].IsSign('=')))
                ++length;
            const std::span<const Token> next = rest.subspan(length);
            rest = rest.first(length);
            const int property = PropertyOf(rest[0].text);
            // Both kinds are cleared, so that the later line wins. A plain default left behind
            // would be copied into each record and keep a new formula for the same field from ever
            // being used.
            layout.defaults.erase(property);
            layout.formulas.erase(property);
            // A `$` anywhere in a token is enough, in quoted text too.
            const auto isFormula = [](const Token& token) {
                return token.text.find('$') != std::string::npos;
            };
            // A formula is kept as tokens and only becomes a cell once a record supplies its
            // values.
            if (std::ranges::any_of(rest, isFormula))
                layout.formulas[property].assign(rest.begin(), rest.end());
            else
                ReadCells(layout.defaults, {});
            rest = next;
        }
    }

    const MetaProperty& Property(int property) const
    {
        return table.meta->properties[static_cast<std::size_t>(property)];
    }

    // Gives the index into the table's properties, which is the key of the cells, columns and
    // formulas. An unknown name throws, and Read turns that into a mistake.
    int PropertyOf(const std::string& property) const
    {
        const auto found = std::ranges::find(table.meta->properties, property, &MetaProperty::name);
        if (found == table.meta->properties.end())
            throw std::runtime_error(std::string(table.meta->recordName) + " has no field " + property);
        return static_cast<int>(found - table.meta->properties.begin());
    }

    // Reads cells until `rest` is empty, each either `Name=value` or a bare value for the next
    // column of `inOrder`. Named cells don't use up a column: with the columns `Id Level`, the
    // record `7 Name=a 3` gives Id 7 and Level 3.
    void ReadCells(Cells& cells, const std::vector<int>& inOrder)
    {
        std::set<int> given;
        for (std::size_t next = 0; !rest.empty();) {
            int property = 0;
            if (rest.size() > 1 && rest[1].IsSign('=')) {
                property = PropertyOf(rest[0].text);
                rest = rest.subspan(2);
            } else if (next < inOrder.size()) {
                property = inOrder[next++];
            } else {
                throw std::runtime_error("\"" + rest[0].text + "\" belongs to no column");
            }
            const MetaProperty& meta = Property(property);
            // `given` knows only this call's cells, so overwriting a default is fine. With Id as
            // the first column, `7 Id=8` is refused.
            if (!given.insert(property).second)
                throw std::runtime_error(std::string(meta.name) + " stands twice in one record");
            try {
                cells[property] = ReadCell(meta.type, rest);
            } catch (const std::runtime_error& error) {
                throw std::runtime_error(std::string(meta.name) + ": " + error.what());
            }
        }
    }

    std::string name;
    TextTable& table;
    Mistakes& mistakes;
    std::span<const Token> rest; ///< Of the record that is being read.
    std::vector<std::vector<Token>> repeated;
    std::vector<Token> filled;
    Layout layout;
};

/// Builds the tables from their texts, and checks what no single line can tell.
class Builder
{
public:
    Builder(std::map<std::string, TextTable> texts, Mistakes& mistakes)
        : texts(std::move(texts)), mistakes(mistakes)
    {
    }

    // All tables are made first, because Make notes the places that the validation failures are
    // looked up by. The database is built even when reading has already found mistakes, so that
    // one run reports as many as possible.
    std::shared_ptr<const MemoryDatabase> Run()
    {
        Tables tables;
        for (const MetaTable* meta : MemoryDatabase::GetMetaDatabase().All())
            tables.push_back(Make(texts.at(meta->tableName)));
        auto database = std::make_shared<const MemoryDatabase>(std::move(tables));
        for (const auto& failure : database->Validate().failures)
            mistakes.push_back(places.at(failure.record) + ": " + failure.message);
        for (const auto& [name, text] : texts)
            CheckReferences(text);
        return database;
    }

private:
    /// Through the same bytes and reader as the game's own file.
    std::shared_ptr<const TableBase> Make(const TextTable& text)
    {
        // Each record is written as a map from field name to value, holding just the cells it has.
        // A field without a cell is absent from the bytes, and so keeps the value of the record
        // type.
        engine::codec::Writer writer;
        writer.Array(text.records.size());
        for (const TextRecord& record : text.records) {
            writer.Map(record.cells.size());
            for (const auto& [property, cell] : record.cells) {
                writer.String(text.meta->properties[static_cast<std::size_t>(property)].name);
                writer.Raw(cell.bytes);
            }
        }
        engine::codec::Reader reader(writer.View(), engine::codec::Reader::Negative::Fails);
        Records records = text.meta->read(reader);
        // Relies on the reader giving the records in the order they were written. The address of a
        // record is what a validation failure carries, and it stays the same when the records move
        // into the table.
        for (std::size_t i = 0; i < records.items.size(); ++i)
            places[records.items[i]] = text.records[i].place;
        return text.meta->make(std::move(records));
    }

    // Looks at the cells from the text, defaults and formulas included. A field that no cell sets
    // isn't checked.
    void CheckReferences(const TextTable& text)
    {
        for (const TextRecord& record : text.records)
            for (const auto& [property, cell] : record.cells)
                for (const Reference& reference : cell.references)
                    if (!IdsOf(reference.table).contains(reference.id))
                        mistakes.push_back(record.place + ": " +
                                           text.meta->properties[static_cast<std::size_t>(property)].name +
                                           ": " + texts.at(reference.table).meta->recordName +
                                           " has no record " + std::to_string(reference.id));
    }

    /// The ids that a table's keys start with.
    const std::set<std::int64_t>& IdsOf(const std::string& tableName)
    {
        // Collected at the first question about a table and kept for later ones. The returned
        // reference stays valid while other tables are added, as a std::map doesn't move its
        // entries.
        const auto [ids, isNew] = idsOf.try_emplace(tableName);
        if (isNew) {
            const TextTable& text = texts.at(tableName);
            // Takes the first field of the table's first index. Records that share it, such as the
            // levels of one card, give a single id; a record without that cell gives none.
            for (const TextRecord& record : text.records)
                if (const auto cell = record.cells.find(text.meta->indexes[0].properties[0]);
                    cell != record.cells.end())
                    ids->second.insert(cell->second.number);
        }
        return ids->second;
    }

    std::map<std::string, TextTable> texts;
    std::map<const void*, std::string> places;
    std::map<std::string, std::set<std::int64_t>> idsOf;
    Mistakes& mistakes;
};

} // namespace

MasterTextError::MasterTextError(const std::vector<std::string>& mistakes)
    : std::runtime_error(Joined(mistakes))
{
}

std::shared_ptr<const MemoryDatabase> ReadMasterText(const std::filesystem::path& folder)
{
    std::map<std::string, TextTable> texts;
    // Every table gets an entry, even without a file: it is then built empty, and Builder can look
    // up each name with at().
    for (const MetaTable* meta : MemoryDatabase::GetMetaDatabase().All())
        texts[meta->tableName].meta = meta;

    std::vector<std::filesystem::path> paths;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".txt")
            paths.push_back(entry.path());
    // false sorts before true, so all main files come first. The path decides the rest, since a
    // directory iterator promises no order.
    std::ranges::sort(paths, {}, [](const auto& path) { return std::pair(!IsMain(path), path); });

    Mistakes mistakes;
    for (const auto& path : paths) {
        const std::string name = path.lexically_relative(folder).string();
        const std::string file = path.filename().string();
        // The name up to its first dot picks the table: "MstText.home.txt" belongs to `MstText`,
        // whatever folder it lies in.
        const auto text = std::ranges::find_if(texts, [&](const auto& t) {
            return file.substr(0, file.find('.')) == t.second.meta->recordName;
        });
        if (text == texts.end())
            mistakes.push_back(name + ": there is no such record type");
        else
            FileReader(name, text->second, mistakes).Read(engine::ReadTextFile(path));
    }
    // Runs even after mistakes. A record that couldn't be read is missing here, so references to
    // it are reported as well.
    auto database = Builder(std::move(texts), mistakes).Run();
    if (!mistakes.empty())
        throw MasterTextError(mistakes);
    return database;
}

} // namespace k7n
