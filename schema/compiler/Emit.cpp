/*
 * Writes C++ text for a parsed schema: forward declarations, and for each file a header, a source
 * with the codecs, and a header that lists the fields of its records. The four functions at the
 * end assemble these from the smaller Emit functions, which fill templates through Fill and name
 * types through CppType and Qualified. Namespaces opens and closes the nested namespaces between
 * declarations. A file whose only declaration is a database is handed to functions of its own.
 * Nothing is written to disk here; each function returns its text.
 */
#include "schema/compiler/Emit.h"

#include <algorithm>
#include <set>

namespace schema {

namespace {

using Kind = Declaration::Kind;

// From the schema's names to C++ types, for fields and for the widths of enums. Lookups use at(),
// so an unknown name throws std::out_of_range.
const std::map<std::string, std::string> scalarTypes = {
    {"bool", "bool"},           {"u8", "std::uint8_t"},
    {"u32", "std::uint32_t"},   {"i32", "std::int32_t"},
    {"u64", "std::uint64_t"},   {"i64", "std::int64_t"},
    {"f32", "float"},           {"f64", "double"},
    {"string", "engine::Text"}, {"datetime", "engine::DateTime"}};

/// Puts declarations into their namespace: `k7n`, or one inside of it.
class Namespaces
{
public:
    // Keeps a reference: the callers append their declarations to the same string between two
    // calls of Enter.
    explicit Namespaces(std::string& out) : out(out) {}
    // Closes a nested namespace that is still open. The callers give this object a block of its
    // own, so that this happens before they append the closing brace of k7n.
    ~Namespaces() { Enter("k7n"); }

    // Cuts the last part off the qualified name: a declaration named "A.B" is "k7n::A::B" and
    // belongs into "k7n::A".
    void Enter(const Declaration& declaration)
    {
        const std::string name = Qualified(declaration);
        Enter(name.substr(0, name.rfind("::")));
    }

private:
    // Neighbours in the same namespace share one block. substr(5) drops the leading "k7n::",
    // because the text already stands inside of k7n.
    void Enter(const std::string& name)
    {
        if (name == current)
            return;
        if (current != "k7n")
            out += "\n} // namespace " + current.substr(5) + "\n";
        if (name != "k7n")
            out += "\nnamespace " + name.substr(5) + " {\n";
        current = name;
    }

    std::string& out;
    std::string current = "k7n";
};

// The text has to be a single line, as only its start gets the slashes.
std::string Comment(const std::string& text, const std::string& indent = "")
{
    return text.empty() ? "" : indent + "/// " + text + "\n";
}

// True for declared types that aren't records, and for records marked isValue. CppType wraps the
// other records in engine::Shared, for which a forward declaration is enough.
bool HoldsByValue(const Type& type)
{
    return type.kind == Type::Kind::Declared && (!type.declaration->IsRecord() || type.declaration->isValue);
}

// Numbers, bools and enums would hold an indeterminate value without an initializer, so Initial
// gives them "{}". Strings and datetimes are left to their default initialization.
bool StartsAtZero(const Type& type)
{
    return type.kind == Type::Kind::Scalar
               ? type.name != "string" && type.name != "datetime"
               : type.kind == Type::Kind::Declared && type.declaration->kind == Kind::Enum;
}

// The part of a field's declaration after its name. A list of u32 that is never none gets " =
// std::vector<std::uint32_t>()", so it starts empty rather than null. An initial value of a
// declared type is qualified: "X" of the enum "E" becomes " = k7n::E::X", while a scalar's is
// copied as it is.
std::string Initial(const Field& field)
{
    if (field.neverNone || field.initial == "[]")
        return " = std::vector<" + CppType(field.type.of.at(0)) + ">()";
    if (field.initial.empty())
        return StartsAtZero(field.type) ? "{}" : "";
    const Declaration* declaration = field.type.declaration;
    return " = " + (declaration ? Qualified(*declaration) + "::" : "") + field.initial;
}

// Visits the declared type itself and those nested in it at any depth: a map from u32 to lists of
// a record reaches that record. The action is copied at each level, so it must keep its results by
// reference.
template <class F>
void ForEachType(const Type& type, F action)
{
    if (type.declaration)
        action(*type.declaration);
    for (const Type& inner : type.of)
        ForEachType(inner, action);
}

// Finds the file by the address of the declaration, not by its name. The result is empty if no
// file owns it.
std::string HeaderOf(const Schema& schema, const Declaration& declaration)
{
    for (const File& file : schema.files)
        for (const auto& own : file.declarations)
            if (own.get() == &declaration)
                return "schema/" + file.path + ".h";
    return "";
}

/// The other files whose types this one uses.
std::set<std::string> Includes(const Schema& schema, const File& file, bool onlyRecords = false)
{
    // A set, so each header is named once and the order doesn't depend on that of the fields.
    std::set<std::string> includes;
    for (const auto& declaration : file.declarations)
        for (const Field& field : declaration->fields)
            ForEachType(field.type, [&](const Declaration& used) {
                // EmitFields asks for records only, because enums and unions have no field headers
                // to include.
                if (used.IsRecord() || !onlyRecords)
                    includes.insert(HeaderOf(schema, used));
            });
    // Declarations of one file may use each other, and a header must not include itself.
    includes.erase("schema/" + file.path + ".h");
    return includes;
}

/// A file's records such that one held by value stands before its holder.
std::vector<const Declaration*> InOrder(const File& file)
{
    std::vector<const Declaration*> order;
    std::set<const Declaration*> own;
    std::set<const Declaration*> done;
    for (const auto& declaration : file.declarations)
        own.insert(declaration.get());
    // Goes depth first: a record is appended only after the value records that its fields name. If
    // A holds B by value and stands first in the schema, the result is B, A. Other files' types
    // are passed over, as they come in through includes. Marking a record as done before its
    // fields are visited ends the recursion if records refer to each other in a circle. The lambda
    // receives itself as an argument since it can't name itself.
    const auto visit = [&](const auto& self, const Declaration& declaration) -> void {
        if (!own.contains(&declaration) || !done.insert(&declaration).second)
            return;
        for (const Field& field : declaration.fields)
            ForEachType(field.type, [&](const Declaration& used) {
                // Other records are held through engine::Shared, so their order doesn't matter.
                if (used.isValue)
                    self(self, used);
            });
        order.push_back(&declaration);
    };
    for (const auto& declaration : file.declarations)
        visit(visit, *declaration);
    return order;
}

// Besides the enum this declares its MembersOf, which EmitMembers defines in the source. The
// overloads differ only in the type of their unnamed parameter.
std::string EmitEnum(const Declaration& declaration)
{
    std::string out = "\n" + Comment(declaration.comment) + "enum class " + declaration.ShortName() + " : " +
                      scalarTypes.at(declaration.width) + "\n{\n";
    for (const Member& member : declaration.members)
        out += "    " + member.name + " = " + std::to_string(member.value) + "," +
               (member.comment.empty() ? "" : " ///< " + member.comment) + "\n";
    return out + "};\nstd::span<const EnumMember> MembersOf(" + declaration.ShortName() + ");\n";
}

// Declares the struct and its Write and Read; EmitSource adds their definitions. The alias Table
// names a class that Forward.h has already declared, so it may stand before the class is defined.
std::string EmitStruct(const Declaration& declaration)
{
    std::string out = "\n" + Comment(declaration.comment) + "struct " + declaration.ShortName() + "\n{\n";
    if (declaration.kind == Kind::Record)
        out += "    using Table = k7n::" + declaration.name + "Table;\n\n";
    for (const Field& field : declaration.fields)
        out += Comment(field.comment, "    ") + "    " + CppType(field.type) + " " + field.name +
               Initial(field) + ";\n";
    return out + "};\n" +
           Fill("void Write(Writer& writer, const $type& value);\n"
                "void Read(Reader& reader, $type& value);\n",
                {{"type", declaration.ShortName()}});
}

// std::monostate comes first, so a new value holds no case, and the case at position n has index n
// + 1 in the variant. EmitUnionCodec relies on this, which requires the fields to be listed by
// position, from 0 without gaps.
std::string EmitUnion(const Declaration& declaration)
{
    std::string cases;
    for (const Field& field : declaration.fields)
        cases += ", " + CppType(field.type);
    return Fill(
        R"(
$comment/// One of its cases, or none.
using $type = std::variant<std::monostate$cases>;
void Write(Writer& writer, const $type& value);
void Read(Reader& reader, $type& value);
)",
        {{"comment", Comment(declaration.comment)}, {"type", declaration.ShortName()}, {"cases", cases}});
}

/// A map keyed by name. Fields usually come in their own order, so each pass over them takes all that are
/// left; only what no field wanted costs another one.
std::string EmitMapCodec(const Declaration& declaration)
{
    const std::string type = declaration.ShortName();
    // Without fields the parameters stay unnamed, as nothing would use them, and reading skips the
    // whole value.
    if (declaration.fields.empty())
        return Fill(R"(
void Write(Writer& writer, const $type&)
{
    writer.Map(0);
}
void Read(Reader& reader, $type&)
{
    reader.Skip();
}
)",
                    {{"type", type}});
    std::string writes;
    std::string reads;
    for (const Field& field : declaration.fields) {
        const std::string key = "\"" + EncodedKey(field.name) + "\"";
        writes += "    WriteField(writer, " + key + ", value." + field.name + ");\n";
        // The bool counts as 1, so a match lowers left by one, and testing left first keeps the
        // reader from going past the last entry. With fields A, B, C and the entries A, C, X, the
        // first pass takes left from 3 to 1. The second matches nothing, so SkipEntry deals with
        // X.
        reads += "        left -= left && ReadField(reader, " + key + ", value." + field.name + ");\n";
    }
    // Both $writes and $reads end with a line break of their own, which is why the next text
    // follows them directly.
    return Fill(R"(
void Write(Writer& writer, const $type& value)
{
    writer.Map($count);
$writes}
void Read(Reader& reader, $type& value)
{
    for (std::uint32_t left = reader.EnterMap(); left > 0;) {
        const std::uint32_t before = left;
$reads        if (left == before)
            left -= reader.SkipEntry();
    }
    reader.Leave();
}
)",
                {{"type", type},
                 {"count", std::to_string(declaration.fields.size())},
                 {"writes", writes},
                 {"reads", reads}});
}

/// An array by position; a position without a field is nil, and is skipped whatever it holds.
std::string EmitArrayCodec(const Declaration& declaration)
{
    std::string writes;
    std::string reads;
    int position = 0;
    for (const Field& field : declaration.fields) {
        // Fills the gap before a field. With fields at 0 and 2, position 1 is written as nil and
        // skipped on reading, and the array has 3 elements. The fields must be sorted by position.
        for (; position < field.position; ++position) {
            writes += "    writer.Nil();\n";
            reads += "    if (count > " + std::to_string(position) + ")\n        reader.Skip();\n";
        }
        writes += "    Write(writer, value." + field.name + ");\n";
        // The check of count lets a shorter array pass: fields beyond its end keep the value they
        // had.
        reads += "    if (count > " + std::to_string(position) + ")\n        Read(reader, value." +
                 field.name + ");\n";
        // A nil may still arrive for such a list, so the emitted Read calls clear() on one that
        // came out null.
        if (field.neverNone)
            reads +=
                "    if (value." + field.name + ".IsNull())\n        value." + field.name + ".clear();\n";
        ++position;
    }
    // Elements after the last known position are skipped, so a longer array can be read too.
    return Fill(R"(
void Write(Writer& writer, const $type& value)
{
    writer.Array($count);
$writes}
void Read(Reader& reader, $type& value)
{
    const std::uint32_t count = EnterRecord(reader);
$reads    for (std::uint32_t i = $count; i < count; ++i)
        reader.Skip();
    reader.Leave();
}
)",
                {{"type", declaration.ShortName()},
                 {"count", std::to_string(position)},
                 {"writes", writes},
                 {"reads", reads}});
}

// The emitted Read first resets the value to none. It stays so for a nil and for an unknown case,
// whose content is skipped.
std::string EmitUnionCodec(const Declaration& declaration)
{
    std::string cases;
    // The number in the data is the field's position; the variant's index is one higher because of
    // std::monostate.
    for (const Field& field : declaration.fields)
        cases += "    case " + std::to_string(field.position) + ":\n        Read(reader, value.emplace<" +
                 std::to_string(field.position + 1) + ">());\n        break;\n";
    return Fill(R"(
void Write(Writer& writer, const $type& value)
{
    WriteUnion(writer, value);
}
void Read(Reader& reader, $type& value)
{
    value = std::monostate();
    if (reader.TakeNil())
        return;
    switch (EnterUnion(reader, "$name")) {
$cases    default:
        reader.Skip();
    }
    reader.Leave();
}
)",
                {{"type", declaration.ShortName()}, {"name", declaration.ShortName()}, {"cases", cases}});
}

// The emitted array is static, so the returned span stays valid after the call. An enum without
// members needs a function of its own, since C++ has no arrays of size zero.
std::string EmitMembers(const Declaration& declaration)
{
    std::string members;
    for (const Member& member : declaration.members)
        members += "        {" + Literal(member.name) + ", " + std::to_string(member.value) + "},\n";
    if (members.empty())
        return "\nstd::span<const EnumMember> MembersOf(" + declaration.ShortName() +
               ")\n{\n    return {};\n}\n";
    return Fill(R"(
std::span<const EnumMember> MembersOf($type)
{
    static constexpr EnumMember members[] = {
$members    };
    return members;
}
)",
                {{"type", declaration.ShortName()}, {"members", members}});
}

} // namespace

// Replaces each $name in the text by its value. Values are copied without being searched, so a
// dollar sign inside of one stays as it is. The template itself can't contain a plain dollar sign:
// a mark without a value throws std::logic_error.
std::string Fill(std::string_view text,
                 std::initializer_list<std::pair<std::string_view, std::string>> values)
{
    std::string out;
    while (!text.empty()) {
        const std::size_t mark = std::min(text.find('$'), text.size());
        out += text.substr(0, mark);
        text.remove_prefix(mark);
        if (text.empty())
            break;
        // The first name that the text starts with wins, whatever follows it. If one name begins
        // another, such as "type" and "types", the longer one must be listed first.
        const auto value = std::find_if(values.begin(), values.end(),
                                        [&](const auto& v) { return text.substr(1).starts_with(v.first); });
        if (value == values.end())
            throw std::logic_error("no value for " + std::string(text.substr(0, 20)));
        out += value->second;
        text.remove_prefix(1 + value->first.size());
    }
    return out;
}

// Dots separate namespaces in the schema: "A.B" becomes "k7n::A::B".
std::string Qualified(const Declaration& declaration)
{
    std::string name = "k7n::";
    for (const char c : declaration.name)
        name += c == '.' ? "::" : std::string(1, c);
    return name;
}

// Builds the name from the inside out: a map from u32 to lists of strings gives
// "engine::Dictionary<std::uint32_t, engine::List<engine::Text>>".
std::string CppType(const Type& type)
{
    switch (type.kind) {
    case Type::Kind::Scalar:
        return scalarTypes.at(type.name);
    case Type::Kind::Declared:
        return HoldsByValue(type) ? Qualified(*type.declaration)
                                  : "engine::Shared<" + Qualified(*type.declaration) + ">";
    // Sets become lists as well, so the C++ type doesn't keep duplicates out.
    case Type::Kind::List:
    case Type::Kind::Set:
        return "engine::List<" + CppType(type.of[0]) + ">";
    case Type::Kind::Map:
        return "engine::Dictionary<" + CppType(type.of[0]) + ", " + CppType(type.of[1]) + ">";
    case Type::Kind::Pair:
        return "std::pair<" + CppType(type.of[0]) + ", " + CppType(type.of[1]) + ">";
    case Type::Kind::Optional:
        return "std::optional<" + CppType(type.of[0]) + ">";
    }
    return "";
}

// Nothing is escaped: the text must be free of quotes, backslashes and line breaks.
std::string Literal(std::string_view text)
{
    return "\"" + std::string(text) + "\"";
}

// Puts MessagePack's string header before the name, as escapes for a C++ literal. "Id" has 2
// bytes, so its header is 0xa0 | 2 = 0xa2 and the result is \242Id. From 32 bytes on, 0xd9 and a
// byte for the length take its place: 40 bytes give \331\050. That byte limits a name to 255
// bytes.
std::string EncodedKey(std::string_view name)
{
    // Octal with exactly three digits, because such an escape ends there. A hexadecimal one would
    // swallow following letters of the name such as "A".
    const auto octal = [](std::size_t byte) {
        return std::string{'\\', static_cast<char>('0' + (byte >> 6)),
                           static_cast<char>('0' + (byte >> 3 & 7)), static_cast<char>('0' + (byte & 7))};
    };
    return (name.size() < 32 ? octal(0xa0 | name.size()) : octal(0xd9) + octal(name.size())) +
           std::string(name);
}

std::string EmitForward(const Schema& schema)
{
    std::string out = "#pragma once\n\n#include <cstdint>\n\nnamespace k7n {\n";
    {
        Namespaces namespaces(out);
        for (const File& file : schema.files)
            for (const auto& declaration : file.declarations) {
                // A union is an alias of std::variant, which can't be declared ahead.
                if (declaration->kind != Kind::Enum && !declaration->IsRecord())
                    continue;
                namespaces.Enter(*declaration);
                // With its underlying type given, an enum is complete from here on and can be held
                // by value without its header.
                out += declaration->kind == Kind::Enum ? "enum class " + declaration->ShortName() + " : " +
                                                             scalarTypes.at(declaration->width)
                                                       : "struct " + declaration->ShortName();
                out += ";\n";
                if (declaration->kind == Kind::Record)
                    out += "class " + declaration->name + "Table;\n";
            }
    }
    return out + "\n} // namespace k7n\n";
}

std::string EmitHeader(const Schema& schema, const File& file)
{
    if (file.declarations.size() == 1 && file.declarations[0]->kind == Kind::Database)
        return EmitDatabaseHeader(*file.declarations[0]);
    std::string out = "#pragma once\n\n";
    // Kept as a set, so that the runtime headers added below are sorted in among those of the
    // schema.
    std::set<std::string> includes = Includes(schema, file);
    includes.insert({"schema/Forward.h", "schema/runtime/Enum.h", "schema/runtime/Types.h"});
    if (std::ranges::any_of(file.declarations, [](const auto& d) { return d->kind == Kind::Record; }))
        includes.insert("schema/runtime/Table.h");
    for (const std::string& include : includes)
        out += "#include \"" + include + "\"\n";
    if (std::ranges::any_of(file.declarations, [](const auto& d) { return d->kind == Kind::Union; }))
        out += "\n#include <variant>\n";
    out += "\nnamespace k7n {\n";
    {
        Namespaces namespaces(out);
        // A member held by value needs its complete type, so the order of the schema won't do
        // here.
        for (const Declaration* declaration : InOrder(file)) {
            namespaces.Enter(*declaration);
            out += declaration->kind == Kind::Enum    ? EmitEnum(*declaration)
                   : declaration->kind == Kind::Union ? EmitUnion(*declaration)
                                                      : EmitStruct(*declaration);
            if (declaration->kind == Kind::Record)
                out += EmitTableClass(*declaration);
        }
    }
    return out + "\n} // namespace k7n\n";
}

std::string EmitSource(const Schema& schema, const File& file)
{
    if (file.declarations.size() == 1 && file.declarations[0]->kind == Kind::Database)
        return EmitDatabaseSource(schema, *file.declarations[0]);
    std::string out = "#include \"schema/" + file.path +
                      ".h\"\n\n#include \"schema/runtime/RecordCodec.h\"\n\n" + "namespace k7n {\n";
    {
        Namespaces namespaces(out);
        // The order of the schema is good enough here, as the header has declared everything
        // already.
        for (const auto& declaration : file.declarations) {
            namespaces.Enter(*declaration);
            switch (declaration->kind) {
            case Kind::Enum:
                out += EmitMembers(*declaration);
                break;
            case Kind::Array:
                out += EmitArrayCodec(*declaration);
                break;
            case Kind::Union:
                out += EmitUnionCodec(*declaration);
                break;
            default:
                out += EmitMapCodec(*declaration);
            }
            if (declaration->kind == Kind::Record)
                out += EmitTableSource(*declaration);
        }
    }
    return out + "\n} // namespace k7n\n";
}

// Writes a specialization of Fields for each record, whose ForEach calls back with the name and
// the value of each field in the schema's order. V is deduced, so the same function serves const
// and mutable records.
std::string EmitFields(const Schema& schema, const File& file)
{
    std::string fields;
    for (const auto& declaration : file.declarations) {
        if (!declaration->IsRecord())
            continue;
        std::string calls;
        for (const Field& field : declaration->fields)
            calls += "        field(" + Literal(field.name) + ", value." + field.name + ");\n";
        // The qualified names let all specializations stand directly in k7n, even for records of
        // nested namespaces, so Namespaces isn't needed.
        fields += Fill(R"(
template <>
struct Fields<$type>
{
    static constexpr int Count = $count;
    template <class V, class F>
    static void ForEach([[maybe_unused]] V& value, [[maybe_unused]] F&& field)
    {
$calls    }
};
)",
                       {{"type", Qualified(*declaration)},
                        {"count", std::to_string(declaration->fields.size())},
                        {"calls", calls}});
    }
    std::string out =
        "#pragma once\n\n#include \"schema/" + file.path + ".h\"\n#include \"schema/runtime/Fields.h\"\n";
    // Each included header is exchanged for its companion: "schema/enums/Home.h" loses its last
    // two characters and becomes "schema/enums/HomeFields.h".
    for (const std::string& include : Includes(schema, file, true))
        out += "#include \"" + include.substr(0, include.size() - 2) + "Fields.h\"\n";
    if (file.declarations.size() == 1 && file.declarations[0]->kind == Kind::Database)
        return out + EmitRecordTypes(*file.declarations[0]);
    // A file without records still gets its header, just without the namespace, so the includes
    // that name it can be resolved.
    return out + (fields.empty() ? "" : "\nnamespace k7n {\n" + fields + "\n} // namespace k7n\n");
}

} // namespace schema
