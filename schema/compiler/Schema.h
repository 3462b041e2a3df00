#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

namespace schema {

struct Declaration;

/// A mistake in a schema file: "schema/messages/Login.schema:12: ...".
class SchemaError : public std::runtime_error
{
public:
    SchemaError(const std::string& file, int line, const std::string& what)
        : std::runtime_error(file + ":" + std::to_string(line) + ": " + what)
    {
    }
};

/// A field's type: `u32`, `ItemInfo[]`, `map<CharacterId, i32>`.
struct Type
{
    enum class Kind
    {
        Scalar,
        Declared, ///< An enumeration or a record.
        List,
        Set,
        Map,
        Pair,
        Optional,
    };
    Kind kind = Kind::Scalar;
    std::string name; ///< Of a scalar or declared type.
    std::vector<Type> of;
    const Declaration* declaration = nullptr;
};

struct Field
{
    int position = 0; ///< In arrays: the element that holds the field.
    Type type;
    std::string name;
    std::string initial;    ///< The value of a field that the data don't hold.
    bool neverNone = false; ///< A list that reads nil as empty.
    std::string comment;
    int line = 0;
};

struct Member
{
    std::string name;
    long long value = 0;
    std::string comment;
};

struct Index
{
    std::vector<std::string> names;
    std::vector<const Field*> fields;
    bool isUnique = true;
    int line = 0;
};

struct Declaration
{
    enum class Kind
    {
        Enum,
        Message,  ///< A map keyed by name.
        Record,   ///< The same, and a row of a master table.
        Array,    ///< An array by position.
        Union,    ///< One of several messages.
        Database, ///< The order of the master tables.
    };
    Kind kind = Kind::Enum;
    std::string name; ///< With its namespaces: "Lighting.BlendType".
    std::string comment;
    std::string file;
    int line = 0;

    std::string width; ///< Of an enumeration: u8, u32 or i32.
    std::vector<Member> members;
    std::string table;          ///< A record's table in the master-data file.
    bool isValue = false;       ///< An array that is held by value and can't be nil.
    std::vector<Field> fields;  ///< Of a union its cases, of a database its records: types without names.
    std::vector<Index> indexes; ///< The primary key first.
    /// Of an id: the record that it names, which has to exist for a value to be right.
    std::string targetName;
    const Declaration* target = nullptr;

    /// Without its namespaces.
    std::string ShortName() const { return name.substr(name.rfind('.') + 1); }
    bool IsRecord() const { return kind == Kind::Message || kind == Kind::Record || kind == Kind::Array; }
};

struct File
{
    std::string path; ///< Below the schema folder, without its ending: "messages/Login".
    std::vector<std::unique_ptr<Declaration>> declarations;
};

struct Schema
{
    std::vector<File> files;
    std::map<std::string, const Declaration*> names;
    const Declaration* database = nullptr;
};

/// Reads all .schema files below a folder and resolves their names.
Schema ReadSchema(const std::filesystem::path& folder);

} // namespace schema
