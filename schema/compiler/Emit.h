#pragma once

#include "schema/compiler/Schema.h"

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

namespace schema {

/// A piece of C++ with `$name` in the places of the given values.
std::string Fill(std::string_view text,
                 std::initializer_list<std::pair<std::string_view, std::string>> values);

/// "Lighting.BlendType" as `k7n::Lighting::BlendType`.
std::string Qualified(const Declaration& declaration);
/// The C++ type of a field.
std::string CppType(const Type& type);
/// A text as a C++ literal.
std::string Literal(std::string_view text);
/// A key as MessagePack writes it, for use in a literal.
std::string EncodedKey(std::string_view name);

/// Opaque declarations of all enumerations and records.
std::string EmitForward(const Schema& schema);
std::string EmitHeader(const Schema& schema, const File& file);
std::string EmitSource(const Schema& schema, const File& file);
/// Names for the fields of the file's records.
std::string EmitFields(const Schema& schema, const File& file);

// The parts of a header and source that belong to master tables.
std::string EmitTableClass(const Declaration& record);
std::string EmitTableSource(const Declaration& record);
std::string EmitDatabaseHeader(const Declaration& database);
std::string EmitDatabaseSource(const Schema& schema, const Declaration& database);
std::string EmitRecordTypes(const Declaration& database);
/// The registry through which the game reaches the tables.
std::string EmitRegistryHeader(const Declaration& database);
std::string EmitRegistrySource(const Schema& schema, const Declaration& database);

} // namespace schema
