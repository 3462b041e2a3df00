#pragma once

#include "schema/runtime/Meta.h"

#include <string_view>

namespace k7n {

/// The master-data file can't be used. Says which table is at fault.
class MasterDataError final : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// All master tables of one load, in their fixed order.
using Tables = std::vector<std::shared_ptr<const TableBase>>;

/// The descriptions of all tables, in the same order.
class MetaDatabase
{
public:
    explicit MetaDatabase(std::vector<const MetaTable*> tables) : tables(std::move(tables)) {}

    const std::vector<const MetaTable*>& All() const { return tables; }
    /// By the table's name in the file; null for any other text.
    const MetaTable* Find(std::string_view tableName) const;
    std::size_t NumberOf(const MetaTable& table) const;

private:
    std::vector<const MetaTable*> tables;
};

/// Writes a master-data file, table by table.
class DatabaseBuilder
{
public:
    /// A table can be appended once. Its records are sorted by their primary key; equal keys are not refused.
    template <class R>
    DatabaseBuilder& Append(std::vector<R> records)
    {
        return Append(*R::Table::CreateMetaTable().make(Records::Of(std::move(records))));
    }
    DatabaseBuilder& Append(const TableBase& table);

    /// The whole file; more tables may follow for the next one.
    engine::Bytes Build() const;

private:
    struct Block
    {
        const MetaTable* table;
        engine::Bytes bytes;
    };
    std::vector<Block> blocks;
};

/// What `MemoryDatabase` adds its named tables to.
class DatabaseBase
{
public:
    const Tables& All() const { return tables; }
    const TableBase* Find(std::string_view tableName) const;
    /// Looks for keys that a table holds twice.
    ValidateResult Validate() const;

protected:
    /// Reads a master-data file: a map from table names to places, then the tables' blocks. A table that the
    /// file lacks is empty; one that we don't know is left alone.
    DatabaseBase(const MetaDatabase& meta, std::span<const std::uint8_t> databaseBinary);
    DatabaseBase(const MetaDatabase& meta, Tables tables);

    DatabaseBuilder BuilderOfAll() const;

private:
    const MetaDatabase* meta;
    Tables tables;
};

/// A table without the records at some positions. Like all edits it shares the records it keeps.
std::shared_ptr<const TableBase> WithoutPositions(const TableBase& table, std::vector<int> positions);
/// A table with records added, or put in the place of those with their keys. Two for one place are an error.
std::shared_ptr<const TableBase> WithRecords(const TableBase& table, const Records& records);

/// What `ImmutableBuilder` adds its named operations to. Each makes a new database with one new table; a
/// failed one leaves the current database as it is.
template <class Database>
class ImmutableBuilderBase
{
public:
    explicit ImmutableBuilderBase(std::shared_ptr<const Database> memory) : memory(std::move(memory)) {}

    std::shared_ptr<const Database> Build() const { return memory; }

    template <class R>
    void ReplaceAll(std::vector<R> data)
    {
        const MetaTable& table = R::Table::CreateMetaTable();
        Put(NumberOf(table), table.make(Records::Of(std::move(data))));
    }
    template <class R>
    void Diff(std::vector<R> addOrReplaceData)
    {
        const std::size_t number = NumberOf(R::Table::CreateMetaTable());
        Put(number, WithRecords(*memory->All()[number], Records::Of(std::move(addOrReplaceData))));
    }

protected:
    template <class Table>
    void Remove(std::size_t number, const std::vector<typename Table::Key>& keys)
    {
        const auto& table = static_cast<const Table&>(*memory->All()[number]);
        std::vector<int> positions;
        for (const auto& key : keys)
            positions.push_back(table.PositionOfKey(key));
        Put(number, WithoutPositions(table, std::move(positions)));
    }

private:
    static std::size_t NumberOf(const MetaTable& table)
    {
        return Database::GetMetaDatabase().NumberOf(table);
    }
    void Put(std::size_t number, std::shared_ptr<const TableBase> table)
    {
        Tables tables = memory->All();
        tables[number] = std::move(table);
        memory = std::make_shared<const Database>(std::move(tables));
    }

    std::shared_ptr<const Database> memory;
};

} // namespace k7n
