/*
 * Builds the C++ text of the master tables: a table class with its lookups and metadata for a
 * record, and the database class, its builder and the registry for a database. `Lookups` turns a
 * record's indexes into ready strings, and both the class and its source are filled from them, so
 * declarations and definitions agree. The first index is the primary key. A table's number is its
 * place among the database's fields, and accessors, removals and the registry use it to find their
 * table. The schema has to be resolved first, since types and fields are followed through
 * pointers.
 */
#include "schema/compiler/Emit.h"

#include <algorithm>

namespace schema {

namespace {

/// How an index's key is packed: see `schema/runtime/Key.h`.
std::string KeyKind(const Index& index)
{
    // Adds up the bits of the key's fields; an enumeration counts with its declared width. Two i32
    // fields make 64 bits and still fit a NarrowKey, while u8 with two u32 makes 72 and needs a
    // WideKey.
    int bits = 0;
    for (const Field* field : index.fields) {
        const std::string& type = field->type.declaration ? field->type.declaration->width : field->type.name;
        // A single text field decides for the whole key, whatever stands beside it.
        if (type == "string")
            return "TextKey";
        bits += type == "u8" || type == "bool" ? 8 : 32;
    }
    return bits <= 64 ? "NarrowKey" : bits <= 128 ? "WideKey" : "TextKey";
}

// The separator is left out while `out` is empty. Fields Id and Level give "IdAndLevel" with ""
// and "And", and "value.Id, value.Level" with "value." and ", ".
std::string Joined(const Index& index, const std::string& before, const std::string& between)
{
    std::string out;
    for (const Field* field : index.fields)
        out += (out.empty() ? "" : between) + before + field->name;
    return out;
}

// Lowers the first letter alone: "TextId" becomes "textId". The name must not be empty, which the
// parser ensures by taking it as a word.
std::string ParameterName(const Field& field)
{
    std::string name = field.name;
    name[0] = static_cast<char>(tolower(name[0]));
    return name;
}

/// An index with everything that its lookups are made of.
struct Lookup
{
    // Index 0 becomes `primary`, index 1 `secondaryIndex0`, index 2 `secondaryIndex1`. The
    // generated class declares the secondary ones itself; `primary` has to come from its base.
    explicit Lookup(const Index& index, std::size_t number)
        : isUnique(index.isUnique), kind(KeyKind(index)),
          member(number == 0 ? "primary" : "secondaryIndex" + std::to_string(number - 1)),
          name(Joined(index, "", "And")), recordFields(Joined(index, "value.", ", "))
    {
        for (const Field* field : index.fields) {
            const std::string type = CppType(field->type);
            const std::string parameter = ParameterName(*field);
            keyType += (keyType.empty() ? "" : ", ") + type;
            // Texts are passed by const reference, the other types by value. The names here and in
            // `arguments` come from the same `parameter`, so a generated body can pass on what its
            // signature declares.
            parameters += (parameters.empty() ? "" : ", ") +
                          (type == "engine::Text" ? "const engine::Text&" : type) + " " + parameter;
            arguments += (arguments.empty() ? "" : ", ") + parameter;
        }
        // Fields of types A and B give `std::tuple<A, B>`; a single field keeps its bare type, so
        // callers needn't wrap it.
        if (index.fields.size() > 1)
            keyType = "std::tuple<" + keyType + ">";
    }

    bool isUnique;
    std::string kind;
    std::string member;
    std::string name;
    // These expressions read from a local named `value`, so a template that uses `$fields` for
    // them has to declare `value` first.
    std::string recordFields;
    std::string keyType;
    std::string parameters;
    std::string arguments;

    std::string Fill(std::string_view text, const Declaration& record) const
    {
        // The qualification is needed: inside this struct a plain `Fill` would find this method
        // instead of the free function. The templates' `$recordTable` is `$record` with "Table"
        // behind it, not a value of its own.
        return schema::Fill(text, {{"record", record.name},
                                   {"kind", kind},
                                   {"member", member},
                                   {"name", name},
                                   {"fields", recordFields},
                                   {"keyType", keyType},
                                   {"parameters", parameters},
                                   {"arguments", arguments}});
    }
};

// The size before each insertion is the new entry's number, so `lookups[i]` belongs to
// `record.indexes[i]`. `EmitMeta` walks both side by side and relies on that.
std::vector<Lookup> Lookups(const Declaration& record)
{
    std::vector<Lookup> lookups;
    for (const Index& index : record.indexes)
        lookups.emplace_back(index, lookups.size());
    return lookups;
}

// Peels off the lists and counts them, then describes what is inside: a list of lists of u32 gives
// `{MetaType::Kind::U32, 2}`. An enumeration goes by its width. An inner type that isn't in the
// map, such as u64, ends in std::out_of_range from `at`.
std::string MetaTypeOf(const Type& type)
{
    static const std::map<std::string, std::string> kinds = {
        {"bool", "Bool"}, {"u8", "U8"},       {"u32", "U32"},      {"i32", "I32"},
        {"f64", "F64"},   {"string", "Text"}, {"datetime", "Time"}};
    const Type* inner = &type;
    int depth = 0;
    for (; inner->kind == Type::Kind::List; inner = &inner->of[0])
        ++depth;
    const Declaration* id = inner->declaration;
    std::string out =
        "{MetaType::Kind::" + kinds.at(id ? id->width : inner->name) + ", " + std::to_string(depth);
    // For an enumeration two more values follow: a way to its members, and the table its ids point
    // to, or nullptr where the resolver found no target. The lambda captures nothing, so it can
    // stand in the constexpr array that `EmitMeta` writes.
    if (id)
        out += ", [] { return MembersOf(" + Qualified(*id) + "()); }, " +
               (id->target ? Literal(id->target->table) : "nullptr");
    return out + "}";
}

/// What a record with all its keys takes at least in the file.
std::size_t FullSize(const Declaration& record)
{
    // One byte for the map's header, then for each field one for the key's header, the key itself
    // and at least one for the value. Fields Id and Name give 1 + 4 + 6 = 11.
    std::size_t size = 1;
    for (const Field& field : record.fields)
        size += field.name.size() + 2;
    return size;
}

// Writes `CreateMetaTable`, from which the database learns a table's properties and indexes and
// how to read, write and build it.
std::string EmitMeta(const Declaration& record)
{
    std::string properties;
    for (const Field& field : record.fields)
        properties += "        {" + Literal(field.name) + ", " + MetaTypeOf(field.type) + "},\n";
    std::string numbers;
    std::string indexes;
    const std::vector<Lookup> lookups = Lookups(record);
    for (std::size_t i = 0; i < lookups.size(); ++i) {
        const Index& index = record.indexes[i];
        const std::string names = Joined(index, "", ", ");
        numbers += "    static constexpr int index" + std::to_string(i) + "[] = {";
        // The subtraction gives the field's position in the record, so the index has to point into
        // this very `record.fields`, not into a copy. A key on the third and then the first field
        // gives `index0[] = {2, 0}`.
        for (const Field* field : index.fields)
            numbers += (field == index.fields[0] ? "" : ", ") + std::to_string(field - record.fields.data());
        numbers += "};\n";
        // An index over several fields shows its names in brackets, "(Id, Level)", one over a
        // single field just "Id". `index$number` refers to the array written above under the same
        // number.
        indexes += Fill(R"(        {$name, index$number, $isPrimary, $isUnique,
         [](const void* record) {
             const auto& value = *static_cast<const $record*>(record);
             return KeyText($fields);
         },
         [](const TableBase& table) { return static_cast<const $recordTable&>(table).$member.Records(); }},
)",
                        {{"name", Literal(index.fields.size() > 1 ? "(" + names + ")" : names)},
                         {"number", std::to_string(i)},
                         {"isPrimary", i == 0 ? "true" : "false"},
                         {"isUnique", index.isUnique ? "true" : "false"},
                         {"record", record.name},
                         {"fields", lookups[i].recordFields},
                         {"member", lookups[i].member}});
    }
    // The number arrays come before `indexes`, which refers to them. All are static because the
    // constexpr `meta` refers to them in turn, and only objects with static storage have addresses
    // that count as constants.
    return Fill(R"(
const MetaTable& $recordTable::CreateMetaTable()
{
    static constexpr MetaProperty properties[] = {
$properties    };
$numbers    static constexpr MetaIndex indexes[] = {
$indexes    };
    static constexpr MetaTable meta = {
        $tableName, "$record", properties, indexes,
        [](Records records) -> std::shared_ptr<const TableBase> {
            return std::make_shared<const $recordTable>(std::move(records));
        },
        [](Reader& reader) { return ReadRecords<$record>(reader, $fullSize); },
        [](Writer& writer, const void* record) { Write(writer, *static_cast<const $record*>(record)); }};
    return meta;
}
)",
                {{"record", record.name},
                 {"properties", properties},
                 {"numbers", numbers},
                 {"indexes", indexes},
                 {"tableName", Literal(record.table)},
                 {"fullSize", std::to_string(FullSize(record))}});
}

// Fills the text once per table, in the order of the database's fields; the second table gets
// `$number` 1. Each field has to be a plain record type, and each record needs a key, which the
// resolver checks. Other names, such as the database's, aren't filled here.
std::string ForEachTable(const Declaration& database, std::string_view text)
{
    std::string out;
    for (std::size_t i = 0; i < database.fields.size(); ++i) {
        const Declaration& record = *database.fields[i].type.declaration;
        out += Fill(text, {{"record", record.name},
                           {"number", std::to_string(i)},
                           {"keyType", Lookup(record.indexes[0], 0).keyType}});
    }
    return out;
}

// One include per file that holds a record, however many it holds. The generated casts to table
// classes need the full definitions, not just the forward declarations.
std::string TableIncludes(const Schema& schema)
{
    std::string out;
    for (const File& file : schema.files)
        if (std::ranges::any_of(file.declarations,
                                [](const auto& d) { return d->kind == Declaration::Kind::Record; }))
            out += "#include \"schema/" + file.path + ".h\"\n";
    return out;
}

} // namespace

std::string EmitTableClass(const Declaration& record)
{
    const std::vector<Lookup> lookups = Lookups(record);
    std::string finds;
    std::string members;
    for (const Lookup& lookup : lookups) {
        finds += "\n";
        // A unique index finds one record: the first form throws on a missing key, the second
        // returns null. Other indexes can match several records and so return a range.
        finds += lookup.Fill(lookup.isUnique ? R"(    const $record& FindBy$name($parameters) const;
    const $record* TryFindBy$name($parameters) const;
    const $record* FindClosestBy$name($parameters, bool selectLower = true) const;
)"
                                             : R"(    RecordRange<$record> FindBy$name($parameters) const;
    RecordRange<$record> FindClosestBy$name($parameters, bool selectLower = true) const;
)",
                             record);
        finds += lookup.Fill("    RecordRange<$record> FindRangeBy$name(const $keyType& min, const $keyType& "
                             "max, bool ascendant = true) const;\n",
                             record);
        // The address tells the primary index from the others. It gets neither a `SortBy` nor a
        // member, because the table itself is kept in that order by its base.
        if (&lookup != &lookups[0]) {
            finds += lookup.Fill("    RecordRange<$record> SortBy$name() const;\n", record);
            members += lookup.Fill("    Index<$kind> $member;\n", record);
        }
    }
    // A table with nothing but its primary key gets no private section.
    if (!members.empty())
        members = "\nprivate:\n" + members;
    // `lookups[0]` supplies the base's key kind and the `Key` type, so both follow the primary
    // key.
    return lookups[0].Fill(R"(
class $recordTable final : public SortedTable<$record, $kind>
{
public:
    using Key = $keyType;
    explicit $recordTable(Records records = {});
    static const MetaTable& CreateMetaTable();
    const MetaTable& Meta() const override { return CreateMetaTable(); }
    int PositionOfKey(const Key& key) const;
)",
                           record) +
           finds + members + "};\n";
}

std::string EmitTableSource(const Declaration& record)
{
    const std::vector<Lookup> lookups = Lookups(record);
    std::string keys;
    // The text stays open after the base's initializer, so that the loop can append the secondary
    // indexes; the body is added at the end. The base is constructed before members, so `Items()`
    // already has the records when the indexes are made from it.
    std::string constructor = lookups[0].Fill("\n$recordTable::$recordTable(Records records)\n"
                                              "    : SortedTable(std::move(records), &PrimaryKeyOf$record)",
                                              record);
    std::string finds;
    for (const Lookup& lookup : lookups) {
        const bool isPrimary = &lookup == &lookups[0];
        // The names carry the record's name because tables of one schema file share a source file,
        // where two static functions of the same name and signature would clash.
        const std::string keyOf =
            isPrimary ? "PrimaryKeyOf" + record.name : "KeyOf" + record.name + lookup.name;
        keys += Fill(R"(static $kind $keyOf(const void* record)
{
    const auto& value = *static_cast<const $record*>(record);
    return PackKey<$kind>($fields);
}
)",
                     {{"kind", lookup.kind},
                      {"keyOf", keyOf},
                      {"record", record.name},
                      {"fields", lookup.recordFields}});
        if (!isPrimary)
            constructor += ",\n      " + lookup.member + "(MakeIndex(Items(), &" + keyOf + "))";
        // Records and arguments are packed with the same kind and in the same field order, which
        // is what makes the two keys comparable. `FindBy` goes through `TryFindBy`, so the lookup
        // itself is written once.
        finds += lookup.Fill(lookup.isUnique ? R"(
const $record& $recordTable::FindBy$name($parameters) const
{
    if (const $record* record = TryFindBy$name($arguments))
        return *record;
    throw KeyNotFound(Meta(), KeyText($arguments));
}
const $record* $recordTable::TryFindBy$name($parameters) const
{
    return At($member, $member.Find(PackKey<$kind>($arguments)));
}
const $record* $recordTable::FindClosestBy$name($parameters, bool selectLower) const
{
    return At($member, $member.Closest(PackKey<$kind>($arguments), selectLower));
}
)"
                                             : R"(
RecordRange<$record> $recordTable::FindBy$name($parameters) const
{
    return View($member, $member.Equal(PackKey<$kind>($arguments)));
}
RecordRange<$record> $recordTable::FindClosestBy$name($parameters, bool selectLower) const
{
    return ClosestGroup($member, PackKey<$kind>($arguments), selectLower);
}
)",
                             record);
        // The bounds arrive as whole keys, perhaps tuples, hence `PackWhole` instead of `PackKey`
        // with separate arguments. The default of `ascendant` stands in the class alone, as C++
        // forbids repeating it in the definition.
        finds += lookup.Fill(
            R"(RecordRange<$record> $recordTable::FindRangeBy$name(const $keyType& min, const $keyType& max, bool ascendant) const
{
    return View($member, $member.Between(PackWhole<$kind>(min), PackWhole<$kind>(max)), ascendant);
}
)",
            record);
        // Shows all records in the order of a secondary index. Both ends belong to the range:
        // three records give {0, 2}.
        if (!isPrimary)
            finds += lookup.Fill(R"(RecordRange<$record> $recordTable::SortBy$name() const
{
    return View($member, {0, Count() - 1});
}
)",
                                 record);
    }
    // The key functions go first, since the constructor takes their addresses.
    return "\n" + keys + constructor + "\n{\n}\n" +
           lookups[0].Fill(R"(int $recordTable::PositionOfKey(const Key& key) const
{
    return primary.Find(PackWhole<$kind>(key));
}
)",
                           record) +
           finds + EmitMeta(record);
}

std::string EmitDatabaseHeader(const Declaration& database)
{
    // The builders are only declared ahead, which is enough for return types. Accessors and
    // removals each end with a line break, so the closing brace lands on its own line.
    return Fill(
        R"(#pragma once

#include "schema/Forward.h"
#include "schema/runtime/Database.h"

namespace k7n {

class DatabaseBuilder;
class ImmutableBuilder;

/// The master data of one load: all tables, unchanging.
class $name final : public DatabaseBase, public std::enable_shared_from_this<$name>
{
public:
    /// Reads a whole master-data file.
    explicit $name(std::span<const std::uint8_t> databaseBinary);
    explicit $name(Tables tables);

    /// The table of this name in the file ("mst_text"), or null.
    static const TableBase* GetTable(const $name& db, std::string_view tableName) { return db.Find(tableName); }
    static const MetaDatabase& GetMetaDatabase();
    ImmutableBuilder ToImmutableBuilder() const;
    DatabaseBuilder ToDatabaseBuilder() const;

$accessors};

/// Makes edited versions of a database. Those that exist already never change.
class ImmutableBuilder final : public ImmutableBuilderBase<$name>
{
public:
    using ImmutableBuilderBase::ImmutableBuilderBase;

$removes};

} // namespace k7n
)",
        {{"name", database.name},
         {"accessors", ForEachTable(database, "    const k7n::$recordTable& $recordTable() const;\n")},
         {"removes",
          ForEachTable(database, "    void Remove$record(const std::vector<$keyType>& keys);\n")}});
}

std::string EmitDatabaseSource(const Schema& schema, const Declaration& database)
{
    // The metadata list and `$number` both follow the database's fields, and the unchecked casts
    // in the accessors depend on that match. `ToImmutableBuilder` uses `shared_from_this`, so the
    // database must be owned by a shared_ptr, or std::bad_weak_ptr is thrown. The database's name
    // is joined into the accessor text by hand because `ForEachTable` doesn't fill `$name`.
    return Fill(
        R"(#include "schema/master/Database.h"

$includes
namespace k7n {

const MetaDatabase& $name::GetMetaDatabase()
{
    static const MetaDatabase metaTable({
$metas    });
    return metaTable;
}

$name::$name(std::span<const std::uint8_t> databaseBinary)
    : DatabaseBase(GetMetaDatabase(), databaseBinary)
{
}

$name::$name(Tables tables) : DatabaseBase(GetMetaDatabase(), std::move(tables))
{
}

ImmutableBuilder $name::ToImmutableBuilder() const
{
    return ImmutableBuilder(shared_from_this());
}

DatabaseBuilder $name::ToDatabaseBuilder() const
{
    return BuilderOfAll();
}

$accessors
$removes
} // namespace k7n
)",
        {{"name", database.name},
         {"includes", TableIncludes(schema)},
         {"metas", ForEachTable(database, "        &$recordTable::CreateMetaTable(),\n")},
         {"accessors", ForEachTable(database, "const k7n::$recordTable& " + database.name +
                                                  "::$recordTable() const\n{\n    return static_cast<const "
                                                  "k7n::$recordTable&>(*All()[$number]);\n}\n")},
         {"removes",
          ForEachTable(database, "void ImmutableBuilder::Remove$record(const std::vector<$keyType>& "
                                 "keys)\n{\n    Remove<$recordTable>($number, keys);\n}\n")}});
}

std::string EmitRecordTypes(const Declaration& database)
{
    // The word `template` in the call is required, because the type of `action` depends on `F` and
    // the `<` would otherwise be read as a comparison.
    return Fill(R"(
namespace k7n {

/// Calls `action.operator()<R>()` for the record type of each table.
template <class F>
void ForEachRecordType(F&& action)
{
$calls}

} // namespace k7n
)",
                {{"calls", ForEachTable(database, "    action.template operator()<k7n::$record>();\n")}});
}

std::string EmitRegistryHeader(const Declaration& database)
{
    // `SetData` takes the database by reference, so a forward declaration of it is enough here and
    // the header stays free of the tables' definitions.
    return Fill(
        R"(#pragma once

#include "engine/core/Object.h"
#include "schema/Forward.h"
#include "schema/runtime/ClientMasterTable.h"

namespace k7n {

class $name;

/// The game's way to the master data: `table->MstTextTable->FindById(id)`. The entries stay the same for the
/// life of the app; each load gives them new tables.
class ITable : public engine::Object
{
public:
    void SetData(const $name& database);

$entries};

} // namespace k7n
)",
        {{"name", database.name},
         {"entries", ForEachTable(database, "    ClientMasterTable<k7n::$recordTable> $recordTable;\n")}});
}

std::string EmitRegistrySource(const Schema& schema, const Declaration& database)
{
    // Hands each entry a pointer that shares ownership with the database's own. The cast isn't
    // checked at run time: it holds because `tables` and `$number` follow the same order.
    return Fill(R"(#include "schema/ITable.h"

#include "schema/master/Database.h"
$includes
namespace k7n {

void ITable::SetData(const $name& database)
{
    const Tables& tables = database.All();
$entries}

} // namespace k7n
)",
                {{"name", database.name},
                 {"includes", TableIncludes(schema)},
                 {"entries", ForEachTable(database, "    $recordTable.SetData(std::static_pointer_cast<const "
                                                    "k7n::$recordTable>(tables[$number]));\n")}});
}

} // namespace schema
