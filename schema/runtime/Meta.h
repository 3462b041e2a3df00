#pragma once

#include "schema/runtime/Table.h"

#include <map>
#include <string>

/// Descriptions of the master tables, for tools that check, edit or print them.
namespace k7n {

struct MetaType
{
    enum class Kind : std::uint8_t
    {
        Bool,
        U8,
        U32,
        I32,
        F64,
        Text,
        Time,
    };
    Kind kind;
    int listDepth = 0;
    /// Of an enumeration: its members, and the table in which its ids have to exist, if there is one.
    std::span<const EnumMember> (*members)() = nullptr;
    const char* target = nullptr;
};

struct MetaProperty
{
    const char* name;
    MetaType type;
};

struct MetaIndex
{
    /// "Key", or "(CampaignId, DisplayOrderNo)".
    const char* name;
    std::span<const int> properties;
    bool isPrimary;
    bool isUnique;
    /// The key of a record as a text. Equal texts are equal keys.
    std::string (*keyText)(const void* record);
    /// All records in this index's order.
    std::span<const void* const> (*records)(const TableBase& table);
};

struct MetaTable
{
    const char* tableName;
    const char* recordName;
    std::span<const MetaProperty> properties;
    std::span<const MetaIndex> indexes;

    std::shared_ptr<const TableBase> (*make)(Records records);
    Records (*read)(Reader& reader);
    void (*write)(Writer& writer, const void* record);
};

} // namespace k7n
